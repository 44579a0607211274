// The host's public data: the interfaces that a plug-in implements, what raises alarms, the user's settings.
#pragma once
#include "Fundo/Fundo.h"
#include "Kest7310/Kest7310.h"
#include <QWidget>

struct AIWidgetStateRecord { // one for each play window
    std::string text;        // identifier of its camera, empty when idle
    std::vector<int> values; // the dashboard has none
};

namespace hubstore {

class IAIWidget : public QWidget { // virtual operations in this order
    Q_OBJECT

public:
    explicit IAIWidget(QWidget* parent = nullptr);
    virtual void saveState() = 0; // the dashboard is about to be hidden
    virtual void readState() = 0; // the dashboard is shown; alternates with saveState
    // The host's own configure, minimise and close buttons were clicked.
    virtual void onConfigBtnClicked() = 0;
    virtual void onMinmumBtnClicked() = 0;
    virtual void onCloseBtnClicked() = 0;

    std::vector<AIWidgetStateRecord> m_vecState; // written by saveState, read by readState; the host may keep it
};

struct IAIInterface { // virtual operations in this order
    virtual ~IAIInterface() = default;
    virtual QString getObjectName() const = 0;
    virtual QString getAIName() const = 0;
    virtual QString getAIIconUrl() const = 0;
    virtual IAIWidget* getAIWidget(QWidget* parent) = 0;
    virtual QString getAIDllName() const = 0;
};

class AlarmTransfer : public QObject {
    Q_OBJECT

signals:
    void signalAlarmEventInfo(
        void* alarm); // an IAlarmEvent of AlarmEvent.h, valid until the emission returns; on the GUI thread
};

struct CLocalDataManagerDelegate : kest7310::ILocalDataManager { // any number of instances; what they hand out lives on
    kest7310::IVideoSystemConfig* GetVideoSystemConfig() override;
    kest7310::IToolbarConfig* GetToolbarConfig() override;
    kest7310::ILocalFileCatalogue* GetLocalFileCatalogue() override;
    kest7310::ILocalFileCatalogue* GetDownloadFileCatalogue() override; // the one of GetLocalFileCatalogue
};

struct CDeviceInfoManger {
    // The name of a camera by its device's channel, as the HTTP API counts it; empty when unknown.
    std::string getGroupCameraName(const std::string& channelNo, const std::string& deviceID) const;
};

} // namespace hubstore

template <> hubstore::CDeviceInfoManger* Fundo::CSingleton<hubstore::CDeviceInfoManger>::Instance();
template <> hubstore::AlarmTransfer* Fundo::CSingleton<hubstore::AlarmTransfer>::Instance();
