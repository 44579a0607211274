#pragma once
#include "KestGUIToolkit/YearMonthDayEdit.h"
#include <utility>

namespace quorvex {

class BirthDateEdit : public KestGUIToolkit::CYearMonthDayEdit { // unknown, unless a whole date is typed or chosen
    Q_OBJECT

public:
    explicit BirthDateEdit(QWidget* parent = nullptr);
    bool IsKnown() const { return date() != minimumDate(); }
    void Forget();
    bool HasDropped() const { return m_hasDropped; } // what the user has typed, for it was no date of the past
    bool TakeMistake() { return std::exchange(m_hasDropped, false); } // the same, once
    void stepBy(int steps) override;

private:
    QDate Read(const QString& typed) override;
    void mousePressEvent(QMouseEvent* event) override;

    bool m_hasDropped = false;
};

} // namespace quorvex
