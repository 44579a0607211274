#include "controller/LiveView/GetDeviceRecordStateManager.h"
#include "Hubrix/Hubrix.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "QXNetSDK/QXNetSDK.h"
#include <QTimer>
#include <cstring>

template <> KestPlayWindow::CGetDeviceRecordStateManager*
KestGUIToolkit::CUiSingleton<KestPlayWindow::CGetDeviceRecordStateManager>::Instance()
{
    static KestPlayWindow::CGetDeviceRecordStateManager instance;
    return &instance;
}

namespace KestPlayWindow {

static std::set<int> FindRecorded(const std::string& deviceID) // waits for the recorder; a failure finds nobody
{
    constexpr uint32_t recordStates = 6189, questionSize = 2252, answerSize = 490264;
    constexpr size_t firstState = 404, stateSize = 892, channels = 512;
    std::vector<char> question(questionSize), answer(answerSize);
    std::memcpy(question.data(), &questionSize, sizeof questionSize);
    uint32_t status = 0;
    std::set<int> recorded;
    const int login = Fundo::CSingleton<hubrix::CDeviceUserIDManager>::Instance()->getDeviceUserID(deviceID);
    if (login == -1
        || !NET_DVR_GetDeviceConfig(
            login, recordStates, 0, question.data(), questionSize, &status, answer.data(), answerSize))
        return recorded;
    for (size_t channel = 0; channel < channels; ++channel)
        if (answer[firstState + channel * stateSize] == 1) recorded.insert(int(channel) + 1);
    return recorded;
}

void CGetDeviceRecordStateManager::AddChannel(int channel, const std::string& deviceID)
{
    if (channel < 1 || deviceID.empty()) return;
    const auto [recorder, isNew] = m_recorders.try_emplace(deviceID);
    ++recorder->second.watched[channel];
    if (isNew) Ask(deviceID);
}

void CGetDeviceRecordStateManager::RemoveChannel(int channel, const std::string& deviceID)
{
    const auto recorder = m_recorders.find(deviceID);
    if (recorder == m_recorders.end()) return;
    auto& watched = recorder->second.watched;
    const auto found = watched.find(channel);
    if (found != watched.end() && --found->second == 0) watched.erase(found);
}

bool CGetDeviceRecordStateManager::GetRecordState(int channel, const std::string& deviceID) const
{
    const auto recorder = m_recorders.find(deviceID);
    return recorder != m_recorders.end() && recorder->second.watched.count(channel)
        && recorder->second.recorded.count(channel);
}

void CGetDeviceRecordStateManager::Ask(const std::string& deviceID)
{
    if (m_recorders[deviceID].watched.empty()) return void(m_recorders.erase(deviceID));
    const auto askAgain = [=] { QTimer::singleShot(5000, this, [=] { Ask(deviceID); }); };
    if (!FollowSettings()) return askAgain();
    InBackground(
        this, [deviceID] { return FindRecorded(deviceID); },
        [=](const std::set<int>& recorded) {
            askAgain();
            if (m_isShown) onUpdateDeviceRecordState(deviceID, recorded);
        });
}

bool CGetDeviceRecordStateManager::FollowSettings()
{
    const auto* settings = Fundo::CSingleton<CPlayWndHostContext>::Instance()->GetVideoSystemConfig();
    if (!settings) return false;
    const bool isShown = settings->IsRecordStateShown();
    if (std::exchange(m_isShown, isShown) == isShown) return isShown;
    if (!isShown)
        for (const auto& [deviceID, recorder] : std::map(m_recorders)) onUpdateDeviceRecordState(deviceID, {});
    emit signalCameraShowChange(isShown);
    return isShown;
}

void CGetDeviceRecordStateManager::onUpdateDeviceRecordState(const std::string& deviceID, const std::set<int>& recorded)
{
    Recorder& recorder = m_recorders[deviceID];
    const std::set<int> before = std::exchange(recorder.recorded, recorded);
    for (const auto& [channel, times] : std::map(recorder.watched)) // whoever hears of it may change them
        if (before.count(channel) != recorded.count(channel))
            emit signalDeviceRecordStateChange(recorded.count(channel), channel, deviceID);
}

} // namespace KestPlayWindow
