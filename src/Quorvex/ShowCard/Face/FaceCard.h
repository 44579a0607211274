// What the two cards of a face have in common: the face, a second picture that depends on the kind of alarm, and lines
// of text. Their forms have the same names.
#pragma once
#include "Quorvex/ShowCard/AlarmCard.h"

namespace quorvex {

template <class Form> class FaceCard : public AlarmCard {
public:
    ~FaceCard() override;

protected:
    explicit FaceCard(QWidget* parent);
    void Arrange() override;
    void ShowContent() override;

    std::unique_ptr<Form> m_ui;

private:
    void ShowFaceAndLibrary();
    void ShowKind();
    void SetMEFInfo(bool shown);

    QLabel *m_similarity, *m_info;
};

} // namespace quorvex
