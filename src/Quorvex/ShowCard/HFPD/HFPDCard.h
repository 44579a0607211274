// What the two cards of a frequent visitor have in common: the face, and how often, where and when it was seen. Their
// forms have the same names.
#pragma once
#include "Quorvex/ShowCard/AlarmCard.h"

namespace quorvex {

template <class Form> class HFPDCard : public AlarmCard {
public:
    ~HFPDCard() override;

protected:
    explicit HFPDCard(QWidget* parent);
    void Arrange() override { ScaleRoom(); }
    void ShowContent() override;

    std::unique_ptr<Form> m_ui;
};

} // namespace quorvex
