#pragma once
#include "Quorvex/PersonFrequency/PersonDetailWindow.h"

namespace quorvex {

class CLFPDShowDetailWid : public PersonDetailWindow { // of a rare visitor
    Q_OBJECT

public:
    CLFPDShowDetailWid(QWidget* parent, PersonVisits visits)
        : PersonDetailWindow(parent, tr("LowFrequencyAlarmDetails"), std::move(visits))
    {
    }
};

} // namespace quorvex
