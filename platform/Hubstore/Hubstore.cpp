#include "Hubstore/Hubstore.h"
#include "Site/Site.h"

namespace hubstore {

IAIWidget::IAIWidget(QWidget* parent) : QWidget(parent) {}

namespace {

class VideoSystemConfig final
    : public kest7310::IVideoSystemConfig,
      public Fundo::CObserverableWrap<VideoSystemConfig, kest7310::IVideoSystemConfigObserver> {
    using Observers = Fundo::CObserverableWrap<VideoSystemConfig, kest7310::IVideoSystemConfigObserver>;

public:
    VideoSystemConfig()
    {
        site::Site* site = site::Site::Instance();
        QObject::connect(site, &site::Site::changed, site, [this](const site::Change& change) {
            if (change.kind != site::Change::SettingChanged || change.id != "scaleMode") return;
            Notify([](auto& observer) { observer.OnVideoSystemConfigChanged({0}); });
        });
    }
    void RegisterObserver(kest7310::IVideoSystemConfigObserver* observer) override
    {
        Observers::RegisterObserver(observer);
    }
    void UnregisterObserver(kest7310::IVideoSystemConfigObserver* observer) override
    {
        SyncUnregisterObserver(observer);
    }
    int GetPictureScaleMode() const override { return site::Site::Instance()->Setting("scaleMode").toInt(); }
};

} // namespace

kest7310::IVideoSystemConfig* CLocalDataManagerDelegate::GetVideoSystemConfig()
{
    static VideoSystemConfig* const config = new VideoSystemConfig;
    return config;
}

} // namespace hubstore

template <> hubstore::AlarmTransfer* Fundo::CSingleton<hubstore::AlarmTransfer>::Instance()
{
    static hubstore::AlarmTransfer* const transfer = new hubstore::AlarmTransfer;
    return transfer;
}
