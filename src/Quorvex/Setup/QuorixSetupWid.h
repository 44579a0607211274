// The settings dialog, which also holds the settings. QuorixSetupWid.cpp loads and saves them,
// QuorixSetupWidAttributes.cpp has the attributes that cards show.
#pragma once
#include "Quorvex/Setup/AttributeConfigInfo.h"
#include "Quorvex/Setup/CheckButtonWithAttr.h"
#include "Quorvex/Setup/TargetType.h"
#include <QDialog>
#include <memory>

class Ui_QuorixSetupWid;

namespace quorvex {

class CCameraConfigModel;

class CQuorixSetupWid : public QDialog {
    Q_OBJECT

public:
    // Settings that can't be read are replaced by the current ones or, without these, by the defaults.
    explicit CQuorixSetupWid(QWidget* parent, const AttributeConfigInfo* current = nullptr);
    ~CQuorixSetupWid() override;
    AttributeConfigInfo GetConfig() const { return m_config; }
    void ApplyScreenSize();

signals:
    void SignalSaved(); // the settings have changed

private slots:
    void OnAttrBtnSignalClicked(CCheckButtonWithAttr::AttrStruct attr);
    void OnShowObjChanged(bool bOpen);
    void OnBtnCancelCameraSet();
    void OnBtnSaveBasic();
    void OnBtnSaveProp();
    void OnBtnSaveCameraSet();
    void OnCancel();
    void OnPicPathClicked();
    void OnShowPropChanged();
    void OnShowSubPropChanged();

private:
    void InitBasicTab();
    void InitAttributeTab();
    void InitCameraTab();

    AttributeConfigInfo DefaultSettings();
    bool Load();
    void ShowSettings(const AttributeConfigInfo& config);
    void ShowAttributes(const AttributeConfigInfo& config);

    using ReadTab = void (CQuorixSetupWid::*)(AttributeConfigInfo&) const; // what the user has chosen on a tab
    void ReadBasic(AttributeConfigInfo& config) const;
    void ReadAttributes(AttributeConfigInfo& config) const;
    void ReadCameras(AttributeConfigInfo& config) const;
    void Save(ReadTab readTab, const QString& done, const QString& failed);
    void ApplyPictureSaving();

    int CheckedBelow() const; // kinds of alarms below the video
    void UpdateLayoutPreview();
    int CheckedAttributes(int targetType) const;
    void UpdateAttributeLabels();

    std::unique_ptr<Ui_QuorixSetupWid> m_ui;
    CCameraConfigModel* m_cameras;
    AttributeConfigInfo m_config; // as last read or saved
    bool m_isStored = false;      // else m_config stands in for settings that could not be read
};

} // namespace quorvex
