#pragma once
#include "KestGUIToolkit/BaseDialog.h"

class QLineEdit;

namespace KestGUIToolkit {

class CTagEditDialog : public CBaseDialogWithBottom { // asks for the name of a tag; modal
    Q_OBJECT

public:
    explicit CTagEditDialog(QWidget* parent = nullptr);
    void SetTagTime(const QString& time);
    void SetInputText(const QString& name);
    void accept() override;

signals:
    void SignalSaveInput(const QString& time, const QString& name); // when the dialog is confirmed

private:
    QLabel* const m_time;
    QLineEdit* const m_name;
};

} // namespace KestGUIToolkit
