#pragma once
#include "KestGUIToolkit/YearMonthDayEdit.h"

namespace quorvex {

// Unknown, unless a whole date is typed or chosen. What is typed is a plain text until it is finished: Qt's own editing
// makes a date of each part of one.
class BirthDateEdit : public KestGUIToolkit::CYearMonthDayEdit {
    Q_OBJECT

public:
    explicit BirthDateEdit(QWidget* parent = nullptr);
    bool IsKnown() const { return date() != minimumDate(); }
    void Forget();
    bool TakeMistake(); // true, once: what the user has typed was no date of the past, and was dropped
    void stepBy(int steps) override;

protected:
    QValidator::State validate(QString& text, int& position) const override;
    void keyPressEvent(QKeyEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    void BeginText();
    void FinishText();

    bool m_hasDropped = false;
};

} // namespace quorvex
