// The settings dialog. What the user chooses stays in its buttons until it is saved. QuorixSetupWidAttributes.cpp has
// the attributes that cards show.
#pragma once
#include "Quorvex/Setup/CheckButtonWithAttr.h"
#include "Quorvex/Setup/TargetType.h"
#include <QDialog>
#include <memory>

class Ui_QuorixSetupWid;
struct AttributeConfigInfo;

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
    void OnBtnSaveProp();
    void OnBtnSaveCameraSet();
    void OnPicPathClicked();
    void OnShowPropChanged();
    void OnShowSubPropChanged();

private:
    void InitBasicTab();
    void InitAttributeTab();
    void InitCameraTab();

    void ShowSettings(const AttributeConfigInfo& config);
    void ShowAttributes(const AttributeConfigInfo& config);

    using ReadTab = void (CQuorixSetupWid::*)(AttributeConfigInfo&) const; // what the user has chosen on a tab
    void ReadBasic(AttributeConfigInfo& config) const;
    void ReadAttributes(AttributeConfigInfo& config) const;
    void ReadCameras(AttributeConfigInfo& config) const;
    void Save(ReadTab readTab, const QString& done, const QString& failed);

    int CheckedBelow() const; // kinds of alarms below the video
    void UpdateLayoutPreview();
    int CheckedAttributes(int targetType) const;
    void UpdateAttributeLabels();

    std::unique_ptr<Ui_QuorixSetupWid> m_ui;
    AlarmSettings& m_settings;
    CCameraConfigModel* m_cameras;
};

} // namespace quorvex
