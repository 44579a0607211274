// The settings dialog, which also holds the settings.
#pragma once
#include "Quorvex/Public/ScreenSized.h"
#include "Quorvex/Setup/AttributeConfigInfo.h"
#include <QDialog>
#include <memory>

class Ui_QuorixSetupWid;

namespace quorvex {

class CQuorixSetupWid : public QDialog, public ScreenSized<CQuorixSetupWid> {
    Q_OBJECT

public:
    explicit CQuorixSetupWid(QWidget* parent);
    ~CQuorixSetupWid() override;
    AttributeConfigInfo GetConfig() const { return m_config; }
    void ApplyScreenSize();

signals:
    void SignalSaved(); // the settings have changed

private:
    std::unique_ptr<Ui_QuorixSetupWid> m_ui;
    AttributeConfigInfo m_config;
};

} // namespace quorvex
