#pragma once
#include <QLineEdit>

namespace KestGUIToolkit {

class CLineEdit : public QLineEdit {
    Q_OBJECT

public:
    using QLineEdit::QLineEdit;

signals:
    void SignalCursorPosition(int position); // where the user has clicked

protected:
    void changeEvent(QEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
};

class CValidateLineEditAdd : public CLineEdit { // a name of its own for style sheets
    Q_OBJECT

public:
    using CLineEdit::CLineEdit;
};

class CValidateLineEdit : public CLineEdit { // a name of its own for style sheets
    Q_OBJECT

public:
    using CLineEdit::CLineEdit;
};

class CFancyPasswordLineEdit : public CLineEdit { // hides its text
    Q_OBJECT

public:
    explicit CFancyPasswordLineEdit(QWidget* parent = nullptr) : CLineEdit(parent) { setEchoMode(Password); }
};

} // namespace KestGUIToolkit
