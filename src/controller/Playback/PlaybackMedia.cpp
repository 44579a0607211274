// What users keep of a playback: pictures and clips.
#include "PlayWindow/DiskSpace.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/Leftovers.h"
#include "controller/Playback/PlaybackController.h"
#include <ctime>

namespace KestPlayWindow {

namespace OperationLogStruct = kest7310::OperationLogStruct;
using Controller = CBaseCameraPlaybackController;

std::string CBaseCameraPlaybackController::TakePicture()
{
    if (!m_element || !IsPlaybacking() || !IsAllowed(CheckCapturePermission)) return {};
    if (m_player.Snapshot()) return GetLastSnapshotPath();
    const Fundo::Error::ErrorCode error = Fundo::Error::GetLastError();
    if (!disk::Question(disk::recordedPicture)()) disk::ShowFull(Window(), disk::recordedPicture);
    else {
        Fundo::Error::SetLastError(error);
        ShowFailure("CaptureFailed");
    }
    return {};
}

bool CBaseCameraPlaybackController::Capture()
{
    const std::string path = TakePicture();
    if (path.empty()) return false;
    Fundo::CSingleton<MediaFiler>::Instance()->FilePicture(
        MediaOwner(*m_element), path, OperationLogStruct::PlaybackCapture, Window());
    return true;
}

bool CBaseCameraPlaybackController::StartClips()
{
    if (!m_element || !IsPlaybacking() || IsClips() || !IsAllowed(CheckClipPermission)) return false;
    {
        std::lock_guard lock(m_listener.mutex);
        m_listener.clip = {MediaOwner(*m_element), {}, {}, std::time(nullptr), 0, Window(),
            OperationLogStruct::ClipStart, OperationLogStruct::ClipStop, NoteRecord(MediaOwner(*m_element))};
    }
    if (m_player.StartClips()) {
        TellClips();
        return true;
    }
    ShowFailure(IsPause() ? "Kest-7310_Client.gdvssdb855df.msg" : "StartingRecordingFailed");
    return false;
}

void Controller::Listener::UpdatePlaybackState(const Notice& notice)
{
    // From here: a window that is closed hears of nothing any more.
    const int state = CPlaybackRemoteEvent(notice).GetState();
    const bool isThere = state == CPlaybackRemoteEvent::ClipSaved || state == CPlaybackRemoteEvent::ClipNotSaved;
    if (isThere && !notice.fileInfo.path.empty()) FileClip(notice.fileInfo.path); // what a full disk has taken, too
    notices.Post(notice);
}

void Controller::Listener::FileClip(const std::string& path)
{
    RecordJob job;
    {
        std::lock_guard lock(mutex);
        job = clip;
        clip.note = nullptr;
    }
    job.path = path;
    job.closed = std::time(nullptr);
    Fundo::CSingleton<MediaFiler>::Instance()->FinishRecord(job);
}

void CBaseCameraPlaybackController::TellClips() // a new start ends the old one's clip, and nothing else tells it
{
    if (IsClips() == m_isClipTold) return;
    m_isClipTold = !m_isClipTold;
    emit SignalRecordChanged(m_isClipTold);
}

void CBaseCameraPlaybackController::OnClipFailure(const CPlaybackRemoteEvent& event)
{
    InBackground(this, disk::Question(disk::clip), [=](bool hasRoom) {
        if (hasRoom) ShowFailure("ClippingFailed", event);
        else disk::ShowFull(Window(), disk::clip);
    });
}

void CBaseCameraPlaybackController::WatchDisk() // a drive may take its time to answer
{
    if (std::exchange(m_isDiskAsked, true)) return;
    InBackground(this, disk::Question(disk::clip), [=](bool hasRoom) {
        m_isDiskAsked = false;
        if (hasRoom || !IsClips()) return;
        disk::ShowFull(Window(), disk::clip);
        const QString name = QString::fromStdString(m_element->GetName());
        showInfo(Window(), name + ": " + QObject::tr("The recording has ended"));
        StopClips();
    });
}

void CBaseCameraPlaybackController::OnDrawDigitalZoom(const QVector<Mediora::Sharp>& vsSharp)
{
    m_overlay.Set(vsSharp);
    void (*const draw)(long, HDC, void*) = Overlay::Draw;
    m_player.RegisterDrawFun(vsSharp.isEmpty() ? nullptr : draw, &m_overlay, 0);
}

void CBaseCameraPlaybackController::ShowTemperatures(bool on)
{
    const int port = GetPort();
    const bool isDone = on
        ? m_player.ReisterPlaybackThermometricDataFun(port, CThermometricData::Receive, &m_temperatures)
            && m_player.OpenShowRegion()
        : m_player.CloseShowRegion() && m_player.ReisterPlaybackThermometricDataFun(port, nullptr, nullptr);
    if (isDone) m_showsTemperatures = on;
    else ShowFailure(nullptr);
    emit SignalPlayStateChanged();
}

} // namespace KestPlayWindow
