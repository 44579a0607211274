#pragma once
#include "KestGUIToolkit/Singletons.h"
#include <map>
#include <set>
#include <string>

namespace KestPlayWindow {

// Asks recorders whether they record the channels that are watched here. Each is asked for all of them at once, and
// again five seconds after its answer: one that hangs delays nobody else. GUI thread.
class CGetDeviceRecordStateManager : public QObject { // through KestGUIToolkit::CUiSingleton
    Q_OBJECT

public:
    void AddChannel(int channel, const std::string& deviceID);
    void RemoveChannel(int channel, const std::string& deviceID); // once for each AddChannel
    bool GetRecordState(int channel, const std::string& deviceID) const;
    bool IsShowState() const { return m_isShown; } // the user's settings want the states to be seen

signals:
    void signalCameraShowChange(bool bShowState);
    void signalDeviceRecordStateChange(bool bRecording, int iResourceNo, const std::string& strDeviceGUID);

private:
    struct Recorder {
        std::map<int, int> watched; // channels, and how often each was added
        std::set<int> recorded;     // channels that it records, by its last answer
    };
    void Ask(const std::string& deviceID);
    bool FollowSettings();
    void onUpdateDeviceRecordState(const std::string& deviceID, const std::set<int>& recorded);

    std::map<std::string, Recorder> m_recorders; // by device; those that are asked again and again
    bool m_isShown = true;
};

} // namespace KestPlayWindow
template <> KestPlayWindow::CGetDeviceRecordStateManager*
KestGUIToolkit::CUiSingleton<KestPlayWindow::CGetDeviceRecordStateManager>::Instance();
