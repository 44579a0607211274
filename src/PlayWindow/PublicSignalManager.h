// Tells play windows that the user has changed a setting of theirs.
#pragma once
#include "Kest7310/Kest7310.h"
#include "KestGUIToolkit/Singletons.h"
#include <QMetaType>

namespace KestPlayWindow {

class CPublicSignalManager : public QObject, // through CObjectSingleton, from InitPlayWindowHost on
                             private kest7310::IVideoSystemConfigObserver,
                             private kest7310::IToolbarConfigObserver {
    Q_OBJECT

public:
    explicit CPublicSignalManager(QObject* parent = nullptr);
    ~CPublicSignalManager() override;

signals:
    void SignalCustomPlayWindowToolBarChanged(const kest7310::ToolbarStruct& struToolbar);
    void SignalScaleTypeChanged(); // the mode stands in the settings
    void SignalEnablePlayWindowToolBarChanged(bool bEnable);

private:
    void OnVideoSystemConfigChanged(const kest7310::IVideoSystemConfigObserver::Param& param) override;
    void OnToolbarConfigChanged(const kest7310::IToolbarConfigObserver::Param& param) override;

    kest7310::IVideoSystemConfig* const m_video; // both may be null
    kest7310::IToolbarConfig* const m_toolbar;
};

} // namespace KestPlayWindow
Q_DECLARE_METATYPE(kest7310::ToolbarStruct)
template <> QPointer<KestPlayWindow::CPublicSignalManager>
    KestGUIToolkit::CObjectSingleton<KestPlayWindow::CPublicSignalManager>::s_object;
