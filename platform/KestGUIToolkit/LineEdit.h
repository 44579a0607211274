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
    void mouseReleaseEvent(QMouseEvent* event) override;
};

class CValidateLineEditAdd : public CLineEdit { // a name of its own for style sheets
    Q_OBJECT

public:
    using CLineEdit::CLineEdit;
};

} // namespace KestGUIToolkit
