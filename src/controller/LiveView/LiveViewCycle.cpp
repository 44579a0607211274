// Cameras that take turns in a play window.
#include "PlayWindow/OperationLog.h"
#include "controller/LiveView/LiveViewController.h"

using KestPlayWindow::HasRight;
using KestPlayWindow::Right;
namespace OperationLogStruct = kest7310::OperationLogStruct;

kest7310::ICamera* CLiveViewController::FindForCycle(const std::string& cameraID) const
{
    kest7310::ICamera* camera = FindCamera(cameraID);
    return camera && HasRight(cameraID, Right::LiveView, m_parent, false) ? camera : nullptr;
}

bool CLiveViewController::StartCycle(
    const std::vector<std::string>& cameraIDs, const std::vector<int>& streamTypes, int seconds)
{
    if (cameraIDs.size() != streamTypes.size()) return false;
    std::vector<kest7310::ICamera*> cameras;
    std::vector<int> streams;
    for (size_t i = 0; i < cameraIDs.size(); ++i) {
        kest7310::ICamera* camera = FindForCycle(cameraIDs[i]);
        if (!camera || std::find(cameras.begin(), cameras.end(), camera) != cameras.end()) continue;
        cameras.push_back(camera);
        streams.push_back(NameStream(*camera, streamTypes[i]));
    }
    if (cameras.empty()) return false;
    const QPointer<QObject> self = this;
    emit SignalCycleSteps();
    if (self) StopLiveView();
    if (!self) return true; // whoever has closed the window needs no message
    DrawOn(0);
    m_cycle.SetParams({m_video->winId()}, streams, {&m_cameraPreview}, cameras, seconds);
    m_cycle.StartCycle();
    m_isCyclePaused = false;
    m_cycleStream = streamTypes.front();
    m_clock.start();
    WriteCycleLog(OperationLogStruct::CycleStart);
    NextCycle();
    if (self) emit SignalUpdateCycleState(Cycling);
    return true;
}

void CLiveViewController::StopCycle()
{
    const Cameras cameras = GetCycleQueue();
    m_clock.stop();
    Stop();
    m_cycle.StopCycle();
    m_cycle.Clear();
    if (!cameras.empty())
        KestPlayWindow::WriteCameraLog(
            OperationLogStruct::CycleStop, cameras.front()->GetDeviceData(), *cameras.front());
    emit SignalUpdateCycleState(CycleStopped);
}

CLiveViewController::Cameras CLiveViewController::GetCycleQueue() const
{
    Cameras cameras;
    m_cycle.GetICameraQue(cameras);
    return cameras;
}

void CLiveViewController::WriteCycleLog(OperationLogStruct::LogType type) const // of the group
{
    const Cameras cameras = GetCycleQueue();
    const auto found = std::find_if(
        cameras.begin(), cameras.end(), [](const kest7310::ICamera* camera) { return !camera->GetParentID().empty(); });
    if (found == cameras.end()) return;
    const kest7310::ICamera& camera = **found;
    const kest7310::CameraDeviceData device = camera.GetDeviceData();
    Fundo::CSingleton<Panelstore::CLocalLogManager>::Instance()->writeOperationLog(type, device.deviceID,
        device.category, camera.GetParentName(), camera.GetParentName(), kest7310::LocalLog::Group,
        camera.GetParentID(), {}, {}, {});
}

bool CLiveViewController::PauseOrResumeCycle()
{
    if (!IsCycling()) return false;
    m_isCyclePaused = !m_isCyclePaused;
    m_turn.start();
    WriteCycleLog(m_isCyclePaused ? OperationLogStruct::CyclePause : OperationLogStruct::CycleResume);
    emit SignalUpdateCycleState(m_isCyclePaused ? CyclePaused : Cycling);
    return true;
}

void CLiveViewController::SetCycleTime(int seconds)
{
    m_cycle.SetCycleTime(std::max(seconds, 1)); // else no camera would ever show its picture
    m_turn.start();
}

void CLiveViewController::OnClock()
{
    const bool isUsed = m_isUsed && m_isUsed();
    if (isUsed || m_isCyclePaused) m_turn.start();
    else if (m_turn.hasExpired(m_cycle.GetCycleTime() * 1000)) NextCycle();
}

bool CLiveViewController::NextCycle() { return Step(&Livecast::CPreviewStreamCycle::NextCycle); }
bool CLiveViewController::PrevCycle() { return Step(&Livecast::CPreviewStreamCycle::PrevCycle); }

bool CLiveViewController::Step(bool (Livecast::CPreviewStreamCycle::*step)())
{
    Cameras others = GetCycleQueue(), forbidden; // since they got their turns
    others.remove(GetPreviewCamera());
    for (kest7310::ICamera* camera : others)
        if (!HasRight(camera->GetID(), Right::LiveView, m_parent, false)) forbidden.push_back(camera);
    if (forbidden.size() == others.size()) return IsCycling(); // what is seen goes on
    for (kest7310::ICamera* camera : forbidden) m_cycle.RemoveCamera(camera);
    return ShowInCycle([=] { return (m_cycle.*step)(); });
}

bool CLiveViewController::IsAlone() const
{
    return GetPreviewCamera() && GetCycleQueue() == Cameras{GetPreviewCamera()};
}

bool CLiveViewController::TemporaryPreview(const std::string& cameraID, int streamType)
{
    kest7310::ICamera* camera = FindForCycle(cameraID);
    if (!camera) return false;
    if (camera != GetPreviewCamera())
        return ShowInCycle(
            [=] { return m_cycle.TemporaryPreview(camera, m_video->winId(), NameStream(*camera, streamType)); });
    m_turn.start(); // a whole one
    return true;
}

bool CLiveViewController::ShowInCycle(const std::function<bool()>& show)
{
    if (!IsCycling()) return false;
    SetCycleTime(m_cycle.GetCycleTime()); // each turn is a whole one
    const QPointer<QObject> self = this;
    emit SignalCycleSteps();
    if (!self) return true;
    Stop();
    m_draw = nullptr;
    m_errorReported = m_otherStreamTried = false;
    if (!show()) {
        TellRefusal(Fundo::Error::GetLastError());
        return false;
    }
    kest7310::CameraChannelData channel;
    GetPreviewRecords(channel, m_device);
    return true;
}

bool CLiveViewController::InsertCycleCamera(const std::string& cameraID, int streamType)
{
    kest7310::ICamera* camera = FindForCycle(cameraID);
    return IsCycling() && camera && m_cycle.InsertCamera(camera, NameStream(*camera, streamType));
}

bool CLiveViewController::RemoveCamera(const std::string& cameraID)
{
    const Cameras cameras = GetCycleQueue();
    const auto found = std::find_if(
        cameras.begin(), cameras.end(), [&](const kest7310::ICamera* camera) { return camera->GetID() == cameraID; });
    const kest7310::ICamera* shown = GetPreviewCamera();
    if (found != cameras.end() && cameras.size() == 1) return false;
    const QPointer<QObject> self = this;
    const bool isShown = shown && shown->GetID() == cameraID; // also one that is only here for a while
    if (isShown) NextCycle();
    if (!self) return true;
    if (isShown && GetPreviewCamera() == shown) return false; // nobody else may be seen
    if (found != cameras.end()) m_cycle.RemoveCamera(*found);
    return true;
}
