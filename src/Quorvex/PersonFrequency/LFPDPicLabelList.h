// Persons whom a device has seen seldom. Enter does the same as a click.
#pragma once
#include "Quorvex/PersonFrequency/PersonSearch.h"
#include "Quorvex/PersonFrequency/PicLabelList.h"

namespace quorvex {

class CLFPDPicLabelList : public PicLabelList {
    Q_OBJECT

public:
    using PicLabelList::PicLabelList;
    void AddPersonCards(const std::vector<HFPDSearchTaskInfo>& persons); // a new page; the pictures follow

protected:
    void keyPressEvent(QKeyEvent* event) override;
};

} // namespace quorvex
