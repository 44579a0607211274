#pragma once
#include "KestGUIToolkit/YearMonthDayEdit.h"

namespace quorvex {

class BirthDateEdit : public KestGUIToolkit::CYearMonthDayEdit { // unknown, unless a whole date is typed or chosen
    Q_OBJECT

public:
    explicit BirthDateEdit(QWidget* parent = nullptr);
    bool IsKnown() const { return date() != minimumDate(); }
    void Forget();
    bool TakeMistake(); // true, once: what the user has typed was no date of the past, and was dropped
    void stepBy(int steps) override;

private:
    QDate Read(const QString& typed) override;
    void mousePressEvent(QMouseEvent* event) override;

    bool m_hasDropped = false;
};

} // namespace quorvex
