#include "controller/Playback/PlaybackClips.h"
#include "Device/Errors.h"
#include "KestGUIToolkit/Windows.h"
#include "PlayWindow/DiskSpace.h"
#include "PlayWindow/InBackground.h"
#include <QGuiApplication>
#include <ctime>

namespace KestPlayWindow {

namespace OperationLogStruct = kest7310::OperationLogStruct;

static QString ClipText(const char* key)
{
    return QCoreApplication::translate("KestPlayWindow::CBaseCameraPlaybackController", key);
}

PlaybackClips::PlaybackClips(Rewindo::CBasePlayback& player, QObject* parent) : QObject(parent), m_player(player)
{
    m_watch.setInterval(300);
    connect(&m_watch, &QTimer::timeout, this, &PlaybackClips::WatchDisk);
    m_next.setInterval(40);
    connect(&m_next, &QTimer::timeout, this, &PlaybackClips::BeginNext);
}

PlaybackClips::~PlaybackClips() { Leave(); }

QWidget* PlaybackClips::Window() const { return KestGUIToolkit::GetParentWindow(parent()); }

bool PlaybackClips::Start(const kest7310::IElement& element)
{
    const QPointer<QObject> self = this;
    const bool hasRoom = disk::HasRoom(disk::clip, 100); // the film plays on
    if (!self) return false;
    if (!hasRoom) {
        disk::ShowFull(Window(), disk::clip);
        return false;
    }
    if (BeginFile(MediaOwner(element))) {
        Follow();
        return true;
    }
    const char* reason = m_player.IsPause() ? "Kest-7310_Client.gdvssdb855df.msg" : "StartingRecordingFailed";
    TellFailure(Window(), element, ClipText(reason));
    return false;
}

bool PlaybackClips::BeginFile(const MediaOwner& media)
{
    Leave();
    m_media = media;
    const auto record = Fundo::CSingleton<MediaFiler>::Instance()->Open(
        {media, {}, {}, std::time(nullptr), 0, Window(), OperationLogStruct::ClipStart, OperationLogStruct::ClipStop});
    m_record = record;
    m_notice = record->GetNotice();
    return m_player.StartClips([record](const std::string& path) { record->File(path); });
}

void PlaybackClips::EndFile()
{
    if (!m_player.IsClips()) return;
    Leave();
    m_player.StopClips();
    m_next.start();
}

void PlaybackClips::BeginNext()
{
    const bool isDragged = QGuiApplication::mouseButtons(); // along a time line: nobody has arrived yet
    if (isDragged || m_player.IsAbortToPlayback() || m_player.IsPause() || !m_player.IsPlaybacking()) return;
    const bool isBegun = BeginFile(MediaOwner(m_media));
    if (!isBegun && Fundo::Error::GetLastError() == device::playerBusy) return; // there is no picture yet
    m_next.stop();
    if (!isBegun) TellFailure(Window(), m_media.name, ClipText("ClippingFailed"));
    Follow();
}

void PlaybackClips::Stop()
{
    m_next.stop();
    Leave();
    m_player.StopClips();
    Follow();
}

void PlaybackClips::Leave()
{
    if (const auto record = m_record.lock()) record->End();
}

void PlaybackClips::Follow()
{
    if (IsRunning() == m_isRunning) return;
    m_isRunning = !m_isRunning;
    if (m_isRunning) {
        m_watch.start();
    } else {
        m_watch.stop();
        Leave();
    }
    emit SignalChanged(m_isRunning);
}

void PlaybackClips::TellLoss(const CPlaybackRemoteEvent& event)
{
    const device::Error error{event.GetFirstErrorCode(), event.GetSecondErrorCode()};
    if (error == device::fileNotWritten) return disk::ShowLost(Window(), disk::clip, event.GetFileRecord().name);
    InBackground(this, disk::Question(disk::clip), [=](bool hasRoom) {
        if (!hasRoom) return disk::ShowFull(Window(), disk::clip);
        TellFailure(Window(), event.GetFileRecord().name, ClipText("ClippingFailed"), error);
    });
}

void PlaybackClips::WatchDisk() // a drive may take its time to answer
{
    if (std::exchange(m_isDiskAsked, true)) return;
    InBackground(this, disk::Question(disk::clip), [=](bool hasRoom) {
        m_isDiskAsked = false;
        if (hasRoom || !IsRunning()) return;
        const QString full = disk::TextOf(disk::clip);
        Messages()->ShowEventInformation(full);
        TellEnds(DescribeEnd(m_media.name, full));
        Stop();
    });
}

} // namespace KestPlayWindow
