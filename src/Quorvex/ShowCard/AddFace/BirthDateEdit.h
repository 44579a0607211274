#pragma once
#include "KestGUIToolkit/YearMonthDayEdit.h"

namespace quorvex {

class BirthDateEdit : public KestGUIToolkit::CYearMonthDayEdit { // unknown, unless a whole date is typed or chosen
    Q_OBJECT

public:
    explicit BirthDateEdit(QWidget* parent = nullptr);
    bool IsKnown() const { return date() != minimumDate(); }
    void Forget();
    bool TakeMistake(); // true, once: the user has typed a part of a date, which was dropped
    void stepBy(int steps) override;

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    void DropPart(); // of a date: Qt would make one of it that nobody has entered

    bool m_hasDropped = false, m_hasPartOfYear = false;
};

} // namespace quorvex
