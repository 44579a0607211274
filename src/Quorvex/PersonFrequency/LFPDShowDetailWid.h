#pragma once
#include "Quorvex/PersonFrequency/PersonDetailWindow.h"
#include <QCoreApplication>

namespace quorvex {

class CLFPDShowDetailWid : public PersonDetailWindow { // of a rare visitor
    Q_OBJECT

public:
    CLFPDShowDetailWid(QWidget* parent, const Person& person, const CaptureQuestion& ask, Patience patience = {})
        : PersonDetailWindow(parent, QCoreApplication::translate("CLFPDShowDetailWid", "LowFrequencyAlarmDetails"),
            person, ask, patience)
    {
    }
};

} // namespace quorvex
