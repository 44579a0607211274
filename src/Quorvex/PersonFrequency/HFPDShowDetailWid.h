#pragma once
#include "Quorvex/PersonFrequency/PersonDetailWindow.h"

namespace quorvex {

class CHFPDShowDetailWid : public PersonDetailWindow { // of a frequent visitor
    Q_OBJECT

public:
    CHFPDShowDetailWid(QWidget* parent, PersonVisits visits)
        : PersonDetailWindow(parent, tr("DetailsOfFrequentlyAppearedPersonDetection"), std::move(visits))
    {
    }
};

} // namespace quorvex
