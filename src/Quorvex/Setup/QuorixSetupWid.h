// The settings dialog. What the user chooses stays in its buttons until it is saved, that of all tabs at once.
// QuorixSetupWidAttributes.cpp has the attributes that cards show.
#pragma once
#include "Quorvex/Setup/AttributeConfigInfo.h"
#include "Quorvex/Setup/CheckButtonWithAttr.h"
#include <QDialog>
#include <memory>

class Ui_QuorixSetupWid;

namespace quorvex {

class AlarmSettings;
class CCameraConfigModel;

class CQuorixSetupWid : public QDialog {
    Q_OBJECT

public:
    CQuorixSetupWid(QWidget* parent, AlarmSettings& settings);
    ~CQuorixSetupWid() override;
    void ApplyScreenSize();

private slots:
    void OnAttrBtnSignalClicked(CCheckButtonWithAttr::AttrStruct attr);
    void OnShowObjChanged(bool bOpen);
    void OnBtnSaveBasic();
    void OnSettingsChanged();
    void OnPicPathClicked();
    void OnCamerasChosen();
    void ShowCameras();
    void OnShowPropChanged();
    void OnShowSubPropChanged();

private:
    void keyPressEvent(QKeyEvent* event) override;
    void InitBasicTab();
    void InitAttributeTab();
    void InitCameraTab();

    void ShowStoredSettings();
    void ShowSettings(const AttributeConfigInfo& config);
    void ShowAttributes(const AttributeConfigInfo& config);
    AttributeConfigInfo ReadSettings() const;
    AttributeConfigInfo ChosenSettings() const; // those that hold, with the user's changes
    void ReadBasic(AttributeConfigInfo& config) const;
    void ReadAttributes(AttributeConfigInfo& config) const;

    void ShowCameraCount();
    int CheckedBelow() const; // kinds of alarms below the video
    void UpdateLayoutPreview();
    int CheckedAttributes(int targetType) const;
    void UpdateAttributeLabels();

    std::unique_ptr<Ui_QuorixSetupWid> m_ui;
    AlarmSettings& m_settings;
    QString m_loadingFailure;        // at first; empty: there was none
    AttributeConfigInfo m_unchanged; // what the dialog says as long as the user changes nothing
    CCameraConfigModel* m_cameras;
    std::vector<QuorletCameraInfo> m_chosenCameras; // also those that the site lacks now
};

} // namespace quorvex
