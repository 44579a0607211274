// The user's settings for play windows, as the site has them.
#include "Hubstore/Hubstore.h"
#include "Site/Site.h"

namespace hubstore {
namespace {

// Tells the observers of Config's changes that come from the site.
template <class Config, class Observer> class ObservedConfig : public Config,
                                                               protected Fundo::CObserverableWrap<Config, Observer> {
    using Observers = Fundo::CObserverableWrap<Config, Observer>;

public:
    // A plain function pointer is enough, as the lambdas passed in capture nothing; notify turns a
    // setting's name into the observer's own call.
    explicit ObservedConfig(void (*notify)(Observer& observer, const std::string& setting))
    {
        site::Site* site = site::Site::Instance();
        // The connection hangs on the site and not on this object, which it captures. The config
        // must therefore live as long as the site can send changes.
        QObject::connect(site, &site::Site::changed, site, [this, notify](const site::Change& change) {
            if (change.kind != site::Change::SettingChanged) return;
            this->Notify([&](Observer& observer) { notify(observer, change.id); });
        });
    }
    // The list of observers is a protected base, so these two overrides are the way in for users
    // of the interface.
    void RegisterObserver(Observer* observer) override { Observers::RegisterObserver(observer); }
    void UnregisterObserver(Observer* observer) override { Observers::SyncUnregisterObserver(observer); }
};

using VideoObserver = kest7310::IVideoSystemConfigObserver;
struct VideoSystemConfig final : ObservedConfig<kest7310::IVideoSystemConfig, VideoObserver> {
    VideoSystemConfig()
        : ObservedConfig([](VideoObserver& observer, const std::string& setting) {
              // The number tells the observer which setting has changed: 0 for the scale mode, 1
              // for the tool bar. Other settings are passed over in silence.
              if (setting == "scaleMode") observer.OnVideoSystemConfigChanged({0});
              if (setting == "playWindowToolBar") observer.OnVideoSystemConfigChanged({1});
          })
    {
    }
    // A setting that was never stored gives 0.
    int GetPictureScaleMode() const override { return site::Site::Instance()->Setting("scaleMode").toInt(); }
    bool IsPlayWindowToolBarEnabled() const override
    {
        // A setting that was never stored counts as enabled; only a stored value that reads as
        // false turns the tool bar off.
        const QVariant enabled = site::Site::Instance()->Setting("playWindowToolBar");
        return !enabled.isValid() || enabled.toBool();
    }
};

using ToolbarObserver = kest7310::IToolbarConfigObserver;
struct ToolbarConfig final : ObservedConfig<kest7310::IToolbarConfig, ToolbarObserver> {
    ToolbarConfig()
        : ObservedConfig([](ToolbarObserver& observer, const std::string& setting) {
              if (setting == "toolBarButtons") observer.OnToolbarConfigChanged({0});
          })
    {
    }
    kest7310::ToolbarStruct GetToolbar() const override // the setting lists the buttons that are shown
    {
        kest7310::ToolbarStruct toolbar;
        const QVariant buttons = site::Site::Instance()->Setting("toolBarButtons");
        for (int position = 0; position < 26; ++position) {
            // Each button stands at the position that equals its ID, so one number serves for
            // both.
            toolbar.buttonID[position] = position;
            // Without a stored list, all buttons but 0 and 3 are shown. A stored list decides
            // alone: 1 and 5 in it show just these two, and an empty one hides them all.
            toolbar.show[position] =
                buttons.isValid() ? buttons.toList().contains(position) : position && position != 3;
        }
        return toolbar;
    }
};

} // namespace

kest7310::IVideoSystemConfig* CLocalDataManagerDelegate::GetVideoSystemConfig()
{
    // It is never deleted, since the connection to the site's changes goes on using it.
    static VideoSystemConfig* const config = new VideoSystemConfig;
    return config;
}

kest7310::IToolbarConfig* CLocalDataManagerDelegate::GetToolbarConfig()
{
    static ToolbarConfig* const config = new ToolbarConfig;
    return config;
}

} // namespace hubstore
