/*
 * Builds the AI widget's base and the one alarm transfer, which is made at first use and never
 * deleted.
 */
#include "Hubstore/Hubstore.h"

hubstore::IAIWidget::IAIWidget(QWidget* parent) : QWidget(parent) {}

template <> hubstore::AlarmTransfer* Fundo::CSingleton<hubstore::AlarmTransfer>::Instance()
{
    static hubstore::AlarmTransfer* const transfer = new hubstore::AlarmTransfer;
    return transfer;
}
