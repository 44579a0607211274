#pragma once
#include "KestGUIToolkit/BaseDialog.h"
#include <memory>

class Ui_CLightHouseConfig;

namespace KestPlayWindow {

class CLightHouseConfig : public KestGUIToolkit::CBaseDialogWithBottom { // asks when an unsteered camera is to go back
    Q_OBJECT

public:
    explicit CLightHouseConfig(QWidget* parent);
    ~CLightHouseConfig() override;
    int GetParkTime() const; // seconds
    void accept() override;

private:
    const std::unique_ptr<Ui_CLightHouseConfig> m_ui;
};

} // namespace KestPlayWindow
