// The user's settings for play windows, as the site has them.
#include "Hubstore/Hubstore.h"
#include "Site/HostDisk.h"
#include "Site/Site.h"

namespace hubstore {
namespace {

// Tells the observers of Config's changes that come from the site.
template <class Config, class Observer> class ObservedConfig : public Config,
                                                               protected Fundo::CObserverableWrap<Config, Observer> {
    using Observers = Fundo::CObserverableWrap<Config, Observer>;

public:
    explicit ObservedConfig(void (*notify)(Observer& observer, const std::string& setting))
    {
        site::Site* site = site::Site::Instance();
        QObject::connect(site, &site::Site::changed, site, [this, notify](const site::Change& change) {
            if (change.kind != site::Change::SettingChanged) return;
            this->Notify([&](Observer& observer) { notify(observer, change.id); });
        });
    }
    void RegisterObserver(Observer* observer) override { Observers::RegisterObserver(observer); }
    void UnregisterObserver(Observer* observer) override { Observers::SyncUnregisterObserver(observer); }
};

using VideoObserver = kest7310::IVideoSystemConfigObserver;
struct VideoSystemConfig final : ObservedConfig<kest7310::IVideoSystemConfig, VideoObserver> {
    VideoSystemConfig()
        : ObservedConfig([](VideoObserver& observer, const std::string& setting) {
              if (setting == "scaleMode") observer.OnVideoSystemConfigChanged({0});
              if (setting == "playWindowToolBar" || setting == "toolBarDocked")
                  observer.OnVideoSystemConfigChanged({1});
          })
    {
    }
    int GetPictureScaleMode() const override
    {
        const QVariant chosen = site::Site::Instance()->Setting("scaleMode");
        return chosen.isValid() ? chosen.toInt() : 3; // nobody wants a stretched picture unasked
    }
    bool IsPlayWindowToolBarEnabled() const override { return IsOn("playWindowToolBar", true); }
    bool IsToolBarDocked() const override { return IsOn("toolBarDocked", false); }
    bool IsWheelPTZEnabled() const override { return IsOn("wheelPTZ", false); }
    bool IsSmartRuleEnabled() const override { return IsOn("smartRules", false); }
    bool IsFisheyeDecodeEnabled() const override { return IsOn("fisheyeDecode", false); }
    bool IsRecordStateShown() const override { return IsOn("recordState", true); }
    int GetRecordFileFormat() const override { return site::Site::Instance()->Setting("recordFormat").toInt(); }
    int GetDownloadFileFormat() const override { return site::Site::Instance()->Setting("downloadFormat").toInt(); }
    std::string GetCaptureFolder() const override { return site::GetCaptureFolder(); }
    std::string GetDownloadFolder() const override { return site::GetDownloadFolder(); }
    std::string GetGraphicsRuntimePage(bool isChinese) const override
    {
        const QVariant page =
            site::Site::Instance()->Setting(isChinese ? "graphicsRuntimePageChinese" : "graphicsRuntimePage");
        return page.isValid() ? page.toString().toStdString() : "https://graphics.example/runtime";
    }

private:
    static bool IsOn(const char* name, bool missing)
    {
        const QVariant setting = site::Site::Instance()->Setting(name);
        return setting.isValid() ? setting.toBool() : missing;
    }
};

using ToolbarObserver = kest7310::IToolbarConfigObserver;
struct ToolbarConfig final : ObservedConfig<kest7310::IToolbarConfig, ToolbarObserver> {
    ToolbarConfig()
        : ObservedConfig([](ToolbarObserver& observer, const std::string& setting) {
              if (setting == "toolBarButtons" || setting == "toolBarOrder") observer.OnToolbarConfigChanged({0});
          })
    {
    }
    // One setting lists the buttons that are shown, the other those that stand first: the rest follows as it counts.
    kest7310::ToolbarStruct GetToolbar() const override
    {
        const QVariant shown = site::Site::Instance()->Setting("toolBarButtons");
        QVariantList order = site::Site::Instance()->Setting("toolBarOrder").toList();
        kest7310::ToolbarStruct toolbar;
        const int count = int(std::size(toolbar.buttonID)), stop = 0; // hidden until it is asked for
        // Zoom and talk, which some cameras lack: the bar ends at the right, where the others then keep their places.
        if (order.isEmpty()) order = {5, 4};
        for (int button = 0; button < count; ++button)
            if (!order.contains(button)) order.append(button);
        for (int position = 0; position < count; ++position) {
            toolbar.buttonID[position] = order[position].toInt();
            toolbar.show[position] =
                shown.isValid() ? shown.toList().contains(order[position]) : toolbar.buttonID[position] != stop;
        }
        return toolbar;
    }
};

} // namespace

kest7310::IVideoSystemConfig* CLocalDataManagerDelegate::GetVideoSystemConfig()
{
    static VideoSystemConfig* const config = new VideoSystemConfig;
    return config;
}

kest7310::IToolbarConfig* CLocalDataManagerDelegate::GetToolbarConfig()
{
    static ToolbarConfig* const config = new ToolbarConfig;
    return config;
}

} // namespace hubstore
