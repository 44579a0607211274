#include "Rewindo/Playback.h"
#include "Rewindo/Player.h"
#include "Site/HostDisk.h"
#include "Site/Site.h"
#include <future>

namespace Rewindo {

constexpr Fundo::Error::ErrorCode notPlaying{54, 1}, nothingRecorded{54, 12}, busy{54, 31};

struct CBasePlayback::Source {
    PlaybackFileRecord camera;
    std::vector<site::Recording> files;
    HWND window;
    int minSpeed = -4, maxSpeed = 4;
};

CBasePlayback::CBasePlayback(bool) : m_magnifier(std::make_unique<Livecast::Magnifier>())
{
    static const auto loading = std::async(std::launch::async, Livecast::LoadFigures); // before the first picture
}
CBasePlayback::~CBasePlayback() { DisableParams(); }

void CBasePlayback::Bind(HWND window, kest7310::IElement* element, const PlaybackFiles& files)
{
    DisableParams();
    auto source = std::make_shared<Source>();
    source->camera = element->GetPlaybackFileRecord();
    source->window = window;
    for (const CPlaybackFile* file : files) source->files.push_back({file->GetFileBegTime(), file->GetFileEndTime()});
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(element);
    if (camera && camera->GetPlaybackRecord().kind == 8) {
        source->minSpeed = 0;
        source->maxSpeed = 3;
    }
    std::lock_guard lock(m_mutex);
    m_source = source;
}

void CBasePlayback::DisableParams()
{
    StopPlayback(false, 4, 0, false);
    std::lock_guard lock(m_mutex);
    m_source.reset();
    m_player.reset();
}

bool CBasePlayback::Start(const PlaybackParam& param, bool isReverse)
{
    std::unique_lock lock(m_mutex);
    const auto source = m_source;
    const auto former = m_player;
    lock.unlock();
    if (!source) return site::Site::Fail(notPlaying);
    if (!FindRecord(source->files, double(param.startTime) * 1000, isReverse)) return site::Site::Fail(nothingRecorded);
    PlayerJob job{source->camera, source->files, param, isReverse, source->window, 0, {}};
    if (!site::Site::Instance()->Apply("StartPlayback", source->camera.cameraID, &job.delayMs)) {
        if (!job.delayMs) return false; // a late failure is a notice
        job.error = Fundo::Error::GetLastError();
    }

    if (former) former->Stop(false);
    const auto tell = [this](const CPlaybackObserver::Param& notice) {
        Notify([&notice](CPlaybackObserver& observer) { observer.UpdatePlaybackState(notice); });
    };
    lock.lock(); // whoever hears the first notice finds the player
    m_player = std::make_shared<Player>(job, *m_magnifier, tell);
    return true;
}

std::shared_ptr<Player> CBasePlayback::GetPlayer() const
{
    std::lock_guard lock(m_mutex);
    return m_player;
}

std::shared_ptr<Player> CBasePlayback::GetRunningPlayer() const
{
    const auto player = GetPlayer();
    if (player && !player->HasEnded()) return player;
    site::Site::Fail(notPlaying);
    return nullptr;
}

void CBasePlayback::StopPlayback(bool, int, int, bool)
{
    if (const auto player = GetPlayer()) player->Stop(true);
}

bool CBasePlayback::SetPlaybackTime(int64_t time, bool, bool)
{
    const auto player = GetRunningPlayer();
    if (!player) return false;
    const PlayerJob& job = player->GetJob();
    if (!FindRecord(job.files, double(time) * 1000, job.isReverse)) return site::Site::Fail(nothingRecorded);
    return player->Seek(time * 1000) || site::Site::Fail(busy);
}

bool CBasePlayback::Pause(bool pause)
{
    const auto player = GetRunningPlayer();
    if (!player) return false;
    player->Change(pause ? 8 : 10, [pause](Player::State& state) {
        state.isPaused = pause;
        state.isStepping = false;
    });
    return true;
}

bool CBasePlayback::Normal()
{
    const auto player = GetRunningPlayer();
    if (!player) return false;
    if (player->GetState().speed) SetSpeedTo(0, false);
    player->Change(13, [](Player::State& state) { state.isPaused = state.isStepping = false; });
    return true;
}

bool CBasePlayback::Fast() { return SetSpeedTo(GetPlaybackSpeed() + 1, false); }
bool CBasePlayback::Slow() { return SetSpeedTo(GetPlaybackSpeed() - 1, false); }

int CBasePlayback::SetSpeedTo(int level, bool)
{
    const auto player = GetRunningPlayer();
    if (!player) return 0;
    std::unique_lock lock(m_mutex);
    const bool isKnown = m_source && level >= m_source->minSpeed && level <= m_source->maxSpeed;
    lock.unlock();
    if (!isKnown) return site::Site::Fail({50, 17});
    player->Change(11, [level](Player::State& state) { state.speed = level; });
    return 1;
}

bool CBasePlayback::Frame()
{
    const auto player = GetRunningPlayer();
    return player && (player->Step() || site::Site::Fail(busy));
}

bool CBasePlayback::IsEnable() const
{
    std::lock_guard lock(m_mutex);
    return m_source != nullptr;
}

bool CBasePlayback::IsPlaybacking() const
{
    const auto player = GetPlayer();
    return player && !player->HasEnded();
}

bool CBasePlayback::IsAbortToPlayback() const
{
    const auto player = GetPlayer();
    return player && player->IsBusy();
}

bool CBasePlayback::IsPause() const { return IsPlaybacking() && GetPlayer()->GetState().isPaused; }
bool CBasePlayback::IsFrame() const { return IsPlaybacking() && GetPlayer()->GetState().isStepping; }
bool CBasePlayback::IsReversePlaybacking() const { return IsPlaybacking() && GetPlayer()->GetJob().isReverse; }
bool CBasePlayback::IsSequencePlaybacking() const { return IsPlaybacking() && !GetPlayer()->GetJob().isReverse; }
bool CBasePlayback::IsConvertPlaybacking() const
{
    return IsSequencePlaybacking() && GetPlayer()->GetJob().param.option;
}

int64_t CBasePlayback::GetOSDTime() const
{
    const auto player = GetPlayer();
    return player && player->GetTime() >= 0 ? player->GetTime() / 1000 : -1;
}

int CBasePlayback::GetPlaybackSpeed() const { return IsPlaybacking() ? GetPlayer()->GetState().speed : 0; }
int CBasePlayback::GetPort() const { return IsPlaybacking() ? GetPlayer()->GetPort() : -1; }
int CBasePlayback::GetCurrentFileType() const { return IsPlaybacking() ? 1 : 0; }

bool CBasePlayback::Snapshot()
{
    const auto player = GetRunningPlayer();
    if (!player) return false;
    const PlayerJob& job = player->GetJob();
    const int64_t time = player->GetTime();
    if (time < 0) return site::Site::Fail(busy);
    if (!site::Site::Instance()->Apply("Snapshot", job.camera.cameraID)) return false;
    const std::string path = site::CreateCaptureFile(job.camera.name, time, ".jpg");
    Footage footage(job.camera, job.param);
    if (!footage.Paint(footage.GetSize(), time).save(QString::fromStdString(path), nullptr, 92))
        return site::Site::Fail({54, 16});
    SetLastSnapshotPath(path);
    return true;
}

std::string CBasePlayback::GetLastSnapshotPath() const
{
    std::lock_guard lock(m_mutex);
    return m_snapshotPath;
}

void CBasePlayback::SetLastSnapshotPath(const std::string& path)
{
    std::lock_guard lock(m_mutex);
    m_snapshotPath = path;
}

bool CBasePlayback::StartClips()
{
    const auto player = GetRunningPlayer();
    if (!player) return false;
    if (player->GetTime() < 0 || player->GetState().isPaused) return site::Site::Fail(busy);
    if (!site::Site::Instance()->Apply("StartClips", player->GetJob().camera.cameraID)) return false;
    player->Change(0, [](Player::State& state) { state.isClipping = true; });
    return true;
}

bool CBasePlayback::StopClips()
{
    const auto player = GetRunningPlayer();
    if (player) player->Change(0, [](Player::State& state) { state.isClipping = false; });
    return player != nullptr;
}

bool CBasePlayback::IsClips() const { return IsPlaybacking() && GetPlayer()->GetState().isClipping; }

bool CBasePlayback::OpenSound()
{
    const auto player = GetRunningPlayer();
    if (!player || !site::Site::Instance()->Apply("OpenSound", player->GetJob().camera.cameraID)) return false;
    player->Change(24, [](Player::State& state) { state.isSoundOpen = true; });
    return true;
}

bool CBasePlayback::CloseSound()
{
    const auto player = GetRunningPlayer();
    if (player) player->Change(25, [](Player::State& state) { state.isSoundOpen = false; });
    return player != nullptr;
}

bool CBasePlayback::IsOpenSound() const { return IsPlaybacking() && GetPlayer()->GetState().isSoundOpen; }

bool CBasePlayback::SetVolume(uint16_t volume)
{
    const auto player = GetRunningPlayer();
    if (player) player->Change(26, [volume](Player::State& state) { state.volume = volume; });
    return player != nullptr;
}

uint16_t CBasePlayback::GetVolume() const { return IsPlaybacking() ? GetPlayer()->GetState().volume : 0; }

bool CBasePlayback::GetPictureSize(uint32_t& width, uint32_t& height) const
{
    const auto player = GetRunningPlayer();
    if (!player || player->GetTime() < 0) return false;
    width = uint32_t(player->GetSize().width());
    height = uint32_t(player->GetSize().height());
    return true;
}

bool CBasePlayback::RefreshPlay()
{
    const auto player = GetRunningPlayer();
    if (player) player->Refresh();
    return player != nullptr;
}

bool CBasePlayback::SetDisplayRegion(float left, float top, float right, float bottom)
{
    QRectF region(QPointF(left, top), QPointF(right, bottom));
    if (left == -1 && top == -1 && right == -1 && bottom == -1) region = {0, 0, 1, 1};
    if (region.isEmpty() || !QRectF(0, 0, 1, 1).contains(region)) return site::Site::Fail({50, 17});
    m_magnifier->SetRegion(region);
    return RefreshPlay();
}

bool CBasePlayback::RegisterDrawFun(void (*callback)(long port, HDC context, void* user), void* user, uint32_t)
{
    m_magnifier->recordDrawing.Set(callback, user);
    if (const auto player = GetPlayer()) player->Refresh();
    return true;
}

bool CPlaybackCamera::SetParams(HWND window, kest7310::IElement* element, const PlaybackFiles& files)
{
    if (!window || !element) return site::Site::Fail({17, 4514});
    Bind(window, element, files);
    return true;
}

} // namespace Rewindo
