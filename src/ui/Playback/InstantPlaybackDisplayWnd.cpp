/*
 * Ties a recorded-picture window to its own player, menu and rule search, and passes the player's
 * news on as the window's signals. Playback starts either by a search over a span or, for segments
 * of something other than a camera, from a file list built here. Failures before the start pass
 * through OnNotStarted, which may add a message, or come straight from the search; later ones
 * arrive in OnPlaybackEvent. The player and the search tool serve for the window's whole life,
 * while the menu can be exchanged.
 */
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include "Device/Errors.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/ShowInfo.h"
#include "logical/DownloadInterface.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include "ui/Playback/RuleSearchTool.h"
#include <QPointer>

namespace KestPlayWindow {

CInstantPlaybackDisplayWnd::CInstantPlaybackDisplayWnd(CPlaybackMenuManager* menu, QWidget* parent, Player* player)
    : CBasePlaybackDisplayWnd(menu, parent), m_player(player ? player : new Player(this))
{
    // A player that was handed in becomes a child as well, and is deleted with the window.
    m_player->setParent(this);
    SetPlaybackController(m_player);
    menu->SetPlaybackController(m_player);
    // Not kept in a member: the other methods get it by findChild and use the result unchecked, so
    // it must stay a child of this window.
    new RuleSearchTool(this, menu, m_player);
    connect(m_player, &Player::SignalPlaySpeedChanged, this, &Window::SignalPlaySpeedChanged);
    connect(m_player, &Player::SignalSignalStartPlaybackFailed, this, &Window::OnNotStarted);
    connect(m_player, &Player::SignalSearchCameraFileFailed, this, &Window::SignalStartPlaybackFailed);
    connect(m_player, &Player::SignalPlaybackStopped, this, &Window::SignalPlaybackStopped);
    connect(m_player, &Player::SignalPlaybackStarted, this, &Window::SignalPlaybackStarted);
    connect(m_player, &Player::SignalRecordChanged, this, &Window::SignalRecordChanged);
    connect(m_player, &Player::SignalPictureSizeChanged, this, &Window::OnPictureSize);
    connect(m_player, &Player::signalInputStreamKey, this, &Window::signalInputStreamKey);
    connect(m_player, &Player::SignalPlaybackEvent, this, &Window::OnPlaybackEvent);
}

void CInstantPlaybackDisplayWnd::SetPlaybackMenuManager(CPlaybackMenuManager* menu)
{
    if (!menu) return;
    CBasePlaybackDisplayWnd::SetPlaybackMenuManager(menu);
    // The constructor introduced the player to the first menu only; the new one needs it too, and
    // so does the search tool need the new menu.
    menu->SetPlaybackController(m_player);
    findChild<RuleSearchTool*>()->SetMenu(menu);
}

bool CInstantPlaybackDisplayWnd::StartPlayback(kest7310::IElement* element, time_t begin, time_t end, time_t play)
{
    return m_player->StartPlayback(this, element, begin, end, play); // a refusal is told by the search's signal
}

void CInstantPlaybackDisplayWnd::DownloadPlaybackFiles(
    kest7310::IElement* element, time_t begin, time_t end, const std::string& component)
{
    if (!element) return;
    auto* downloads = Fundo::CSingleton<DownloadInterface>::Instance();
    const std::string name = NameBySpan(element->GetName(), begin, end).toStdString();
    // The window may be deleted while the download is queued. Afterwards no member is touched, and
    // self is null if the window has gone.
    const QPointer<QWidget> self = this;
    auto* task = dynamic_cast<kest7310::ITask*>(element);
    const bool isQueued = task
        ? downloads->addTaskVideoDownloadTask(task, begin, end, component, name, m_player->GetSearch())
        : downloads->addDownloadTask(
            dynamic_cast<kest7310::ICamera*>(element), begin, end, component, name, m_player->GetSearch(), true, {});
    if (isQueued) ShowInfo(self, tr("Downloading") + '\n' + QString::fromStdString(name)); // it may take long
}

bool CInstantPlaybackDisplayWnd::StartSegmentsPlayback(
    kest7310::IElement* element, const QList<CParsePlaybackFile::Segment>& segments, time_t play)
{
    const auto seconds = [](const QDateTime& time) { return time.toSecsSinceEpoch(); };
    if (segments.isEmpty()) {
        emit SignalStartPlaybackFailed();
        return false;
    }
    // The gaps are included: segments from 8:00 to 8:10 and from 9:00 to 9:05 make one search from
    // 8:00 to 9:05. The list must therefore be in order of time.
    if (auto* camera = dynamic_cast<kest7310::ICamera*>(element))
        return StartPlayback(camera, seconds(segments.first().begin), seconds(segments.last().end), play);
    const int recorded = 1;
    std::vector<Rewindo::CAudioContinuousFile> files;
    // The size is read before the entry is added, so the files are numbered 0, 1, 2 and so on.
    for (const CParsePlaybackFile::Segment& segment : segments)
        files.emplace_back(int(files.size()), std::string(), recorded, seconds(segment.begin), seconds(segment.end), 0);
    // After the swap, the local vector holds the former files and frees them on return, when the
    // start below is over.
    m_vecContinuousFiles.swap(files); // the player has the former ones until it starts
    return m_player->StartPlaybackWithFiles(this, element, PointTo(m_vecContinuousFiles), play);
}

void CInstantPlaybackDisplayWnd::EndSearch() { findChild<RuleSearchTool*>()->Close(); }
bool CInstantPlaybackDisplayWnd::EndGesture() { return findChild<RuleSearchTool*>()->EndGesture(); }

void CInstantPlaybackDisplayWnd::OnNotStarted()
{
    // The message needs an element and an empty file list; the signal below goes out in any case,
    // so that listeners learn of the failure.
    if (m_tellsOfNothing && m_player->GetElement() && m_player->GetFiles().empty()) // else the player has told why
        TellFailure(this, m_player->GetFileRecord().name, {}, device::nothingRecorded);
    emit SignalStartPlaybackFailed();
}

void CInstantPlaybackDisplayWnd::OnPictureSize()
{
    // Zero beforehand, so that the size counts as empty if the player fills in nothing.
    uint32_t width = 0, height = 0;
    m_player->GetPlayback()->GetPictureSize(width, height);
    // Stored before the signal, as its listeners may ask GetPictureSize() at once.
    m_pictureSize = QSize(int(width), int(height));
    emit SignalScaleTypeChanged();
}

void CInstantPlaybackDisplayWnd::OnPlaybackEvent(const CPlaybackRemoteEvent& event)
{
    switch (event.GetState()) {
    case CPlaybackRemoteEvent::Started:
        // Sound alone gives no picture, so its level is drawn instead.
        if (m_player->IsAudioElement()) AttachDrawDelegate(CAbstractDrawDelegate::AudioLevel);
        break;
    case CPlaybackRemoteEvent::Failed: emit SignalStartPlaybackFailed(); break;
    case CPlaybackRemoteEvent::Ended: emit SignalAutoStopPlay(); break;
    case CPlaybackRemoteEvent::SoundOpened: emit SignalSoundChanged(true); break;
    case CPlaybackRemoteEvent::SoundClosed: emit SignalSoundChanged(false); break;
    // The new volume is asked of the player, whereas the next case takes its flag from the event
    // itself.
    case CPlaybackRemoteEvent::VolumeChanged: emit SignalSoundValueChanged(m_player->GetVolume()); break;
    case CPlaybackRemoteEvent::SoundAllowed: emit SignalSoundEnable(event.GetSwitchFlag()); break;
    }
}

} // namespace KestPlayWindow
