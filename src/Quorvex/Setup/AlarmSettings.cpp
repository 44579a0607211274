#include "Quorvex/Setup/AlarmSettings.h"
#include "PlayWindow/ShowInfo.h"
#include "Quorvex/Public/WaitChase.h"
#include "Quorvex/SavePicToLocal/QuorixSavePicMgr.h"
#include "Quorvex/SavePicToLocal/SetupText.h"
#include "Quorvex/Setup/AlarmSettingsStore.h"
#include "Quorvex/Setup/CameraConfigModel.h"
#include "Quorvex/Setup/SettingsColumns.h"
#include "UtiloLib/UtiloLib.h"
#include <QDir>
#include <QPointer>

namespace quorvex {

static QString DefaultPictureFolder()
{
    const std::string data = Fundo::CSingleton<utilolib::CUserDataPath>::Instance()->componentPath();
    const QString folder = QString::fromLocal8Bit(data.c_str()) + "Alarm Data";
    QDir().mkpath(folder);
    return folder;
}

static std::vector<QuorletCameraInfo> FirstCameras(const CQuorixCameraModel& site)
{
    std::vector<QuorletCameraInfo> cameras;
    for (const kest7310::IElement* camera : site.GetAllElements()) {
        if (cameras.size() == CCameraConfigModel::limit) break;
        cameras.push_back({camera->GetID(), camera->GetDeviceID()});
    }
    return cameras;
}

static QString Message(const char* failure, const StoreResult& result)
{
    static constexpr const char* obstacles[] = {"", "SettingsInUse", "SettingsDamaged", "SettingsOfNewerVersion",
        "DriveFull", "NoAccessToSettings", "SettingsAreFolder"};
    return result ? QString() : SetupText(failure).arg(SetupText(obstacles[result.obstacle]));
}

AlarmSettings::AlarmSettings(const CQuorixCameraModel& site, QWidget* dashboard) : QObject(dashboard), m_site(site)
{
    m_nextTry.setSingleShot(true);
    m_nextTry.setInterval(1000);
    connect(&m_nextTry, &QTimer::timeout, this, [this] {
        if (Load().isEmpty()) emit Changed(); // also if they are the same: somebody was told that they can't be read
    });
    const QString failure = Load();
    if (!failure.isEmpty()) KestPlayWindow::ShowInfo(dashboard, failure);
}

static bool Has(const std::vector<QuorletCameraInfo>& cameras, const std::string& id)
{
    return std::any_of(cameras.begin(), cameras.end(), [&](const auto& camera) { return camera.ChannelGUID == id; });
}

bool AlarmSettings::ShowsCamera(const std::string& cameraID) const
{
    return Has(m_current.Cameras, cameraID) || ShowsEveryCamera(m_current.Cameras);
}

bool AlarmSettings::ShowsEveryCamera(const std::vector<QuorletCameraInfo>& chosen) { return Has(chosen, everyCamera); }

QString AlarmSettings::Load()
{
    AttributeConfigInfo config = m_current;
    const StoreResult loaded = AlarmSettingsStore::Load(config);
    if (loaded.obstacle == StoreResult::Locked) m_nextTry.start();
    if (config.SavePicPath.isEmpty()) config.SavePicPath = DefaultPictureFolder();

    const bool isNoChoice = config.Cameras.empty();
    if (isNoChoice) config.Cameras = AttributeConfigInfo().Cameras;
    if (!IsSame(config, m_current)) Set(config);
    if (loaded && isNoChoice)
        return Message("SavingSettingsFailed%1", AlarmSettingsStore::SaveAll(config, FirstCameras(m_site)));
    return Message("LoadingSettingsFailed%1", loaded);
}

QString AlarmSettings::Save(const AttributeConfigInfo& config, QWidget* parent)
{
    struct Saving {
        const AttributeConfigInfo before;
        AttributeConfigInfo config;
        const std::vector<QuorletCameraInfo> site;
        StoreResult result;
        void Run() { result = AlarmSettingsStore::SaveChanges(before, config, site); }
    } saving{m_current, config, FirstCameras(m_site), {}};
    const QPointer<AlarmSettings> self = this;
    KestGUIToolkit::CUiSingleton<CWaitChase>::Instance()->RunWithWaitDialog(
        &saving, &Saving::Run, parent, CWaitShowWid::s_loading, SetupText("SavingPleaseWait"));
    if (self && saving.result) Set(saving.config);
    return Message("SavingSettingsFailed%1", saving.result);
}

void AlarmSettings::Set(const AttributeConfigInfo& config)
{
    m_current = config;
    auto* pictures = KestGUIToolkit::CObjectSingleton<QuorixSavePicMgr>::Instance(qApp);
    pictures->SetSavePath(config.SavePicPath);
    pictures->SetSaveEnable(config.SavePicEnable);
    emit Changed();
}

} // namespace quorvex
