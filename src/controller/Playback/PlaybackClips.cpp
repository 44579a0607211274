#include "controller/Playback/PlaybackClips.h"
#include "Device/Errors.h"
#include "KestGUIToolkit/Windows.h"
#include "PlayWindow/DiskSpace.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/Leftovers.h"
#include "PlayWindow/PlainText.h"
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
    m_player.RegisterObserver(this);
}

PlaybackClips::~PlaybackClips() { m_player.AsyncUnregisterObserver(this); }

QWidget* PlaybackClips::Window() const { return KestGUIToolkit::GetParentWindow(parent()); }

bool PlaybackClips::Start(const kest7310::IElement& element)
{
    if (BeginFile(MediaOwner(element))) {
        Follow();
        return true;
    }
    const char* reason = m_player.IsPause() ? "Kest-7310_Client.gdvssdb855df.msg" : "StartingRecordingFailed";
    showFailure(Window(), element, ClipText(reason));
    return false;
}

bool PlaybackClips::BeginFile(const MediaOwner& media)
{
    std::unique_lock lock(m_mutex);
    m_job = {media, {}, {}, std::time(nullptr), 0, Window(), OperationLogStruct::ClipStart,
        OperationLogStruct::ClipStop, NoteRecord(media)};
    lock.unlock();
    return m_player.StartClips();
}

void PlaybackClips::EndFile()
{
    if (!m_player.IsClips()) return;
    m_player.StopClips();
    m_next.start();
}

void PlaybackClips::BeginNext()
{
    const bool isDragged = QGuiApplication::mouseButtons(); // along a time line: nobody has arrived yet
    if (isDragged || m_player.IsAbortToPlayback() || m_player.IsPause() || !m_player.IsPlaybacking()) return;
    const MediaOwner media = m_job.media;
    const bool isBegun = BeginFile(media);
    if (!isBegun && Fundo::Error::GetLastError() == device::playerBusy) return; // there is no picture yet
    m_next.stop();
    if (!isBegun) showFailure(Window(), media.name, ClipText("ClippingFailed"));
    Follow();
}

void PlaybackClips::Stop()
{
    m_next.stop();
    m_player.StopClips();
    Follow();
}

void PlaybackClips::UpdatePlaybackState(const Param& notice) // on the player's thread, also while the window closes
{
    const int state = CPlaybackRemoteEvent(notice).GetState();
    const bool isThere = state == CPlaybackRemoteEvent::ClipSaved || state == CPlaybackRemoteEvent::ClipNotSaved;
    if (!isThere || notice.fileInfo.path.empty()) return; // what a full disk has taken counts, too
    RecordJob job;
    {
        std::lock_guard lock(m_mutex);
        job = m_job;
        m_job.note = nullptr;
    }
    job.path = notice.fileInfo.path;
    job.closed = std::time(nullptr);
    Fundo::CSingleton<MediaFiler>::Instance()->FinishRecord(job);
}

void PlaybackClips::Follow()
{
    if (IsRunning() == m_isRunning) return;
    m_isRunning = !m_isRunning;
    if (m_isRunning) m_watch.start();
    else m_watch.stop();
    emit SignalChanged(m_isRunning);
}

void PlaybackClips::TellFailure(const CPlaybackRemoteEvent& event)
{
    InBackground(this, disk::Question(disk::clip), [=](bool hasRoom) {
        if (!hasRoom) return disk::ShowFull(Window(), disk::clip);
        showFailure(Window(), event.GetFileRecord().name, ClipText("ClippingFailed"),
            {event.GetFirstErrorCode(), event.GetSecondErrorCode()});
    });
}

void PlaybackClips::WatchDisk() // a drive may take its time to answer
{
    if (std::exchange(m_isDiskAsked, true)) return;
    InBackground(this, disk::Question(disk::clip), [=](bool hasRoom) {
        m_isDiskAsked = false;
        if (hasRoom || !IsRunning()) return;
        disk::ShowFull(Window(), disk::clip);
        const QString name = plainText(m_job.media.name);
        showInfo(Window(), name + ": " + QObject::tr("The recording has ended"));
        Stop();
    });
}

} // namespace KestPlayWindow
