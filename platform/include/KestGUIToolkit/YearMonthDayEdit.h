#pragma once
#include <QDateTimeEdit>
#include <QWheelEvent>

namespace KestGUIToolkit {

// A date, typed or chosen in a calendar. What is typed is a plain text until Enter, or until the field is left: Qt's
// own editing makes a date of each part of one.
class CYearMonthDayEdit : public QDateTimeEdit {
    Q_OBJECT

public:
    explicit CYearMonthDayEdit(QWidget* parent = nullptr);
    void stepBy(int steps) override;
    void FinishText();

protected:
    virtual QDate Read(const QString& typed); // not valid: the date stays as it was
    bool eventFilter(QObject* object, QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;

private:
    QValidator::State validate(QString& text, int& position) const override;
    void keyPressEvent(QKeyEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void wheelEvent(QWheelEvent* event) override { event->ignore(); } // whoever scrolls past means no other year
    void BeginText(bool isErasing);

    bool m_isTyped = false;
};

} // namespace KestGUIToolkit
