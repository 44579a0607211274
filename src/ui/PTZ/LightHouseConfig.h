#pragma once
#include "KestGUIToolkit/BaseDialog.h"
#include <memory>

class Ui_CLightHouseConfig;

namespace KestPlayWindow {

// Asks when a camera that nobody steers is to go back, if at all.
class CLightHouseConfig : public KestGUIToolkit::CBaseDialogWithBottom {
    Q_OBJECT

public:
    explicit CLightHouseConfig(QWidget* parent);
    ~CLightHouseConfig() override;
    int GetParkTime() const; // seconds; 0: never
    void accept() override;

private:
    const std::unique_ptr<Ui_CLightHouseConfig> m_ui;
};

} // namespace KestPlayWindow
