#include "Quorvex/Setup/AlarmSettings.h"
#include "PlayWindow/ShowInfo.h"
#include "Quorvex/Public/WaitChase.h"
#include "Quorvex/SavePicToLocal/QuorixSavePicMgr.h"
#include "Quorvex/Setup/AlarmSettingsStore.h"
#include "Quorvex/Setup/CameraConfigModel.h"
#include "Quorvex/Setup/SettingsColumns.h"
#include "UtiloLib/UtiloLib.h"
#include <QCoreApplication>
#include <QDir>
#include <QPointer>
#include <algorithm>

namespace quorvex {

static QString Text(const char* text) { return QCoreApplication::translate("quorvex::CQuorixSetupWid", text); }

static QString DefaultPictureFolder()
{
    const std::string data = Fundo::CSingleton<utilolib::CUserDataPath>::Instance()->componentPath();
    const QString folder = QString::fromLocal8Bit(data.c_str()) + "Alarm Data";
    QDir().mkpath(folder);
    return folder;
}

static AttributeConfigInfo DefaultSettings(const CQuorixCameraModel& site)
{
    AttributeConfigInfo config;
    config.SavePicPath = DefaultPictureFolder();
    for (const kest7310::IElement* camera : site.GetAllElements()) {
        if (config.Cameras.size() == CCameraConfigModel::limit) break;
        config.Cameras.push_back({camera->GetID(), camera->GetDeviceID()});
    }
    return config;
}

static bool IsSame(const AttributeConfigInfo& a, const AttributeConfigInfo& b)
{
    const auto isSame = [&](const SettingsColumn& column) {
        return std::visit([&](auto member) { return a.*member == b.*member; }, column.member);
    };
    return a.Cameras == b.Cameras && std::all_of(std::begin(settingsColumns), std::end(settingsColumns), isSame);
}

AlarmSettings::AlarmSettings(const CQuorixCameraModel& site, QWidget* dashboard)
    : QObject(dashboard), m_current(DefaultSettings(site))
{
    if (!Load()) KestPlayWindow::showInfo(dashboard, Text("LoadingSettingsFailed"));
    ApplyPictureSaving();
}

bool AlarmSettings::Load()
{
    if (AlarmSettingsStore::IsAttributeEmpty()) return m_isStored = AlarmSettingsStore::Save(m_current);
    AttributeConfigInfo stored;
    m_isStored = AlarmSettingsStore::Load(stored);
    if (!m_isStored) return false;
    if (stored.SavePicPath.isEmpty()) stored.SavePicPath = DefaultPictureFolder();
    if (!IsSame(stored, m_current)) Set(stored);
    return true;
}

bool AlarmSettings::Save(const AttributeConfigInfo& config, QWidget* parent)
{
    struct Saving {
        const AttributeConfigInfo& config;
        bool isDone = false;
        void Run() { isDone = AlarmSettingsStore::SaveAll(config); }
    } saving{config};
    const QPointer<AlarmSettings> self = this;
    KestGUIToolkit::CUiSingleton<CWaitChase>::Instance()->RunWithWaitDialog(
        &saving, &Saving::Run, parent, CWaitShowWid::s_loading, Text("SavingPleaseWait"));
    if (self && saving.isDone) Set(config);
    return saving.isDone;
}

void AlarmSettings::Set(const AttributeConfigInfo& config)
{
    m_current = config;
    ApplyPictureSaving();
    emit Changed();
}

void AlarmSettings::ApplyPictureSaving() const
{
    auto* pictures = KestGUIToolkit::CObjectSingleton<QuorixSavePicMgr>::Instance(qApp);
    pictures->SetSavePath(m_current.SavePicPath);
    pictures->SetSaveEnable(m_current.SavePicEnable);
}

} // namespace quorvex
