// Asks for the name of a preset, or for the number of a view into a fisheye picture.
#pragma once
#include "KestGUIToolkit/BaseDialog.h"
#include <memory>

class Ui_CInputPresetInfoClass;

class CInputPresetInfoDlg : public KestGUIToolkit::CBaseDialogWithBottom {
    Q_OBJECT

public:
    CInputPresetInfoDlg(QWidget* panel, bool isFishEye); // opens beside the panel
    ~CInputPresetInfoDlg() override;
    void SetNameMaxLength(int length);
    void SetNumber(int number); // from 1, that is offered first
    void accept() override; // tells what was entered; whoever can use it closes the dialog

signals:
    void ClickedOKSig(const QString& strPresetName, int iPresert); // the number from 0

private:
    const std::unique_ptr<Ui_CInputPresetInfoClass> m_ui;
};
