#pragma once
#include "Quorvex/PersonFrequency/PersonDetailWindow.h"
#include <QCoreApplication>

namespace quorvex {

class CHFPDShowDetailWid : public PersonDetailWindow { // of a frequent visitor
    Q_OBJECT

public:
    CHFPDShowDetailWid(QWidget* parent, const Person& person, const CaptureQuestion& ask, Patience patience = {})
        : PersonDetailWindow(parent,
            QCoreApplication::translate("HFPDShowDetailWid", "DetailsOfFrequentlyAppearedPersonDetection"), person, ask,
            patience)
    {
    }
};

} // namespace quorvex
