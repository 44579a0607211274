#include "Rewindo/Playback.h"
#include "Livecast/HeatScene.h"
#include "Livecast/PlayPort.h"
#include "Livecast/Snapshot.h"
#include "Livecast/Workers.h"
#include "Rewindo/Errors.h"
#include "Rewindo/Player.h"
#include "Site/OpenStream.h"
#include <mutex>

namespace Rewindo {

constexpr Fundo::Error::ErrorCode notPlaying{54, 1}, nothingRecorded{54, 12}, busy{54, 31};

static Player::State StateOf(const std::shared_ptr<Player>& player)
{
    return player ? player->GetState() : Player::State();
}

CBasePlayback::CBasePlayback(bool)
    : m_magnifier(std::make_unique<Livecast::Magnifier>()), m_hits(std::make_shared<Hits>())
{
    static std::once_flag loading;
    std::call_once(loading, [] { Livecast::Workers().start(Livecast::LoadFigures); }); // before the first picture
}
CBasePlayback::~CBasePlayback() { DisableParams(); }

void CBasePlayback::Bind(HWND window, const kest7310::IElement& element, const PlaybackFiles& files)
{
    DisableParams();
    auto source = std::make_shared<PlayerJob>();
    source->window = window;
    source->camera = element.GetPlaybackFileRecord();
    if (const auto* task = dynamic_cast<const kest7310::ITask*>(&element)) source->task = task->GetTaskRecord();
    for (const CPlaybackFile* file : files) source->files.push_back({file->GetFileBegTime(), file->GetFileEndTime()});
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(&element);
    if (camera && camera->GetPlaybackRecord().kind == 8) {
        source->minSpeed = 0;
        source->maxSpeed = 3;
    }
    std::lock_guard lock(m_mutex);
    m_source = source;
}

void CBasePlayback::DisableParams()
{
    std::lock_guard starting(m_starting);
    StopPlayback(false, 4, 0, false);
    std::lock_guard lock(m_mutex);
    m_source.reset();
    m_player.reset();
}

bool CBasePlayback::Start(const PlaybackParam& param, bool isReverse)
{
    std::lock_guard starting(m_starting);
    std::unique_lock lock(m_mutex);
    const auto source = m_source;
    const auto former = m_player;
    lock.unlock();
    if (!source) return site::Site::Fail(notPlaying);
    if (!FindRecord(source->files, double(param.startTime) * 1000, isReverse)) return site::Site::Fail(nothingRecorded);
    PlayerJob job = *source;
    job.param = param;
    job.isReverse = isReverse;
    if (!site::Site::Instance()->Apply("StartPlayback", job.camera.cameraID, &job.delayMs)) {
        if (!job.delayMs) return false; // a late failure is a notice
        job.error = Fundo::Error::GetLastError();
    }

    if (former && !former->HasEnded()) job.further = former->GetState().further;
    if (former) former->Stop(false);
    const auto tell = [this](const CPlaybackObserver::Param& notice) {
        Notify([&notice](CPlaybackObserver& observer) { observer.UpdatePlaybackState(notice); });
    };
    lock.lock(); // whoever hears the first notice finds the player
    job.hits = m_hits;
    m_player = std::make_shared<Player>(job, *m_magnifier, tell, [this](float level) { m_level(level); });
    return true;
}

bool CBasePlayback::ChangeHits(const std::function<void(Hits&)>& change)
{
    std::unique_lock lock(m_mutex);
    const auto former = m_hits;
    const auto hits = std::make_shared<Hits>(*former);
    change(*hits);
    m_hits = hits;
    const auto player = m_player;
    lock.unlock();
    if (!player || player->HasEnded() || (!hits->isOn && !former->isOn)) return true;
    const bool isNormal = hits->isOn || player->GetState().speed == hits->speed;
    const auto follow = [&](Player::State& state) {
        state.hits = hits;
        if (!hits->isOn) state.speed = hits->speed;
    };
    player->Change(follow, isNormal ? std::nullopt : std::optional(Player::SpeedChanged));
    return true;
}

bool CBasePlayback::SetSmartPlayControl(const PlaybackFiles& hits)
{
    return ChangeHits([&](Hits& next) {
        next.spans.clear();
        for (const CPlaybackFile* hit : hits) next.spans.push_back({hit->GetFileBegTime(), hit->GetFileEndTime()});
    });
}

bool CBasePlayback::SetSmartPlayControlMode(bool on)
{
    return ChangeHits([=](Hits& next) { next.isOn = on; });
}

bool CBasePlayback::SetSmartPlayControlSpeed(int ofHits, int between)
{
    return ChangeHits([=](Hits& next) {
        next.speed = ofHits;
        next.speedBetween = between;
    });
}

void CBasePlayback::CancelSmartPlayControl()
{
    ChangeHits([](Hits& next) { next = {}; });
}

std::shared_ptr<Player> CBasePlayback::GetPlayer() const
{
    std::lock_guard lock(m_mutex);
    return m_player;
}

std::shared_ptr<Player> CBasePlayback::GetRunning() const
{
    auto player = GetPlayer();
    return player && !player->HasEnded() ? player : nullptr;
}

std::shared_ptr<Player> CBasePlayback::NeedRunning() const
{
    auto player = GetRunning();
    if (!player) site::Site::Fail(notPlaying);
    return player;
}

std::shared_ptr<Player> CBasePlayback::GetSeen() const
{
    auto player = GetPlayer();
    return player && player->IsSeen() ? player : nullptr;
}

std::shared_ptr<Livecast::PlayedStream> CBasePlayback::GetPlayed() const { return GetRunning(); }
std::shared_ptr<Livecast::PlayedStream> CBasePlayback::GetShown() const { return GetSeen(); }

bool CBasePlayback::DisplayOnAnotherWindow(uint32_t index, HWND window, bool on)
{
    const auto player = NeedRunning();
    if (player) player->ShowIn(index, on ? window : 0);
    return player != nullptr;
}

void CBasePlayback::StopPlayback(bool, int, int, bool)
{
    if (const auto player = GetPlayer()) player->Stop(true);
}

bool CBasePlayback::SetPlaybackTime(int64_t time, bool, bool)
{
    const auto player = NeedRunning();
    if (!player) return false;
    const PlayerJob& job = player->GetJob();
    if (!FindRecord(job.files, double(time) * 1000, job.isReverse)) return site::Site::Fail(nothingRecorded);
    return player->Seek(time * 1000) || site::Site::Fail(busy);
}

bool CBasePlayback::Pause(bool pause)
{
    const auto player = NeedRunning();
    if (!player) return false;
    const auto change = [pause](Player::State& state) {
        state.isPaused = pause;
        state.isStepping = false;
    };
    player->Change(change, pause ? Player::Paused : Player::Resumed);
    return true;
}

bool CBasePlayback::Normal()
{
    const auto player = NeedRunning();
    if (!player) return false;
    if (player->GetState().speed) SetSpeedTo(0, false);
    player->Change([](Player::State& state) { state.isPaused = state.isStepping = false; }, Player::NormalSpeed);
    return true;
}

bool CBasePlayback::Fast() { return SetSpeedTo(GetPlaybackSpeed() + 1, false); }
bool CBasePlayback::Slow() { return SetSpeedTo(GetPlaybackSpeed() - 1, false); }

int CBasePlayback::SetSpeedTo(int level, bool)
{
    const auto player = NeedRunning();
    if (!player) return 0;
    const int fastest = player->GetJob().maxSpeed;
    if (level > fastest && level < player->GetState().speed) level = fastest; // between hits it is faster still
    if (level < player->GetJob().minSpeed || level > fastest) return site::Site::Fail(site::invalidRequest);
    player->Change([level](Player::State& state) { state.speed = level; }, Player::SpeedChanged);
    return 1;
}

bool CBasePlayback::Frame()
{
    const auto player = NeedRunning();
    m_isDeviceFrame = false;
    return player && (player->Step() || site::Site::Fail(busy));
}

void CBasePlayback::SetFrameStatus(bool on)
{
    const auto change = [on](Player::State& state) {
        state.isPaused = false;
        state.isStepping = on;
    };
    if (const auto player = GetRunning()) player->Change(change, on ? Player::SingleFrame : Player::NormalSpeed);
}

bool CBasePlayback::SDKFrame(int64_t& time)
{
    const int64_t left = GetOSDTime();
    if (!Frame()) return false;
    m_isDeviceFrame = true;
    time = left;
    return true;
}

bool CBasePlayback::SetPlaybackByFile(uint64_t file, bool)
{
    const auto player = NeedRunning();
    if (!player) return false;
    const auto& files = player->GetJob().files;
    return file < files.size() ? SetPlaybackTime(files[file].begin, false, false) : site::Site::Fail(nothingRecorded);
}

bool CBasePlayback::SetPlaySmartFileIndex(uint64_t hit)
{
    std::unique_lock lock(m_mutex);
    const auto hits = m_hits;
    lock.unlock();
    return hit < hits->spans.size() ? SetPlaybackTime(hits->spans[hit].begin, false, false)
                                    : site::Site::Fail(nothingRecorded);
}

void CBasePlayback::ChangeSource(const std::function<void(PlayerJob&)>& change)
{
    std::lock_guard lock(m_mutex);
    if (!m_source) return;
    const auto next = std::make_shared<PlayerJob>(*m_source);
    change(*next);
    m_source = next;
}

void CBasePlayback::clearFileByTime(int64_t begin, int64_t end)
{
    ChangeSource([=](PlayerJob& job) {
        const auto isWithin = [=](const site::Recording& file) { return file.begin >= begin && file.end <= end; };
        job.files.erase(std::remove_if(job.files.begin(), job.files.end(), isWithin), job.files.end());
    });
}

void CBasePlayback::SetPlaybackCamera(const kest7310::IElement* camera)
{
    if (camera) ChangeSource([=](PlayerJob& job) { job.camera = camera->GetPlaybackFileRecord(); });
}

bool CBasePlayback::GetPTZInfo(Mediora::PTZInfo&) const { return site::Site::Fail(site::notSupported); }

bool CBasePlayback::Rotate(int quarterTurns)
{
    m_magnifier->quarterTurns = quarterTurns;
    if (const auto player = GetPlayer()) player->Refresh();
    return true;
}

bool CBasePlayback::IsEnable() const
{
    std::lock_guard lock(m_mutex);
    return m_source != nullptr;
}

bool CBasePlayback::IsPlaybacking() const { return GetRunning() != nullptr; }

bool CBasePlayback::IsAbortToPlayback() const
{
    const auto player = GetPlayer();
    return player && player->IsBusy();
}

bool CBasePlayback::IsPause() const { return StateOf(GetRunning()).isPaused; }
bool CBasePlayback::IsFrame() const { return StateOf(GetRunning()).isStepping; }

bool CBasePlayback::IsReversePlaybacking() const
{
    const auto player = GetRunning();
    return player && player->GetJob().isReverse;
}

bool CBasePlayback::IsSequencePlaybacking() const
{
    const auto player = GetRunning();
    return player && !player->GetJob().isReverse;
}

bool CBasePlayback::IsConvertPlaybacking() const
{
    const auto player = GetRunning();
    return player && !player->GetJob().isReverse && player->GetJob().param.option;
}

int64_t CBasePlayback::GetOSDTime() const
{
    const auto player = GetPlayer();
    const int64_t time = player ? player->GetTime() : -1;
    return time < 0 ? -1 : time / 1000;
}

int CBasePlayback::GetPlaybackSpeed() const { return StateOf(GetRunning()).speed; }

int CBasePlayback::GetPort() const
{
    const auto player = GetRunning();
    return player ? player->GetPort() : -1;
}

int CBasePlayback::GetCurrentFileType() const { return IsPlaybacking() ? 1 : 0; }

bool CBasePlayback::TakePicture(std::optional<Mediora::SnapshotType> type, const Written& written)
{
    const auto player = GetSeen();
    if (!player) return site::Site::Fail(notPlaying);
    const PlayerJob& job = player->GetJob();
    const int64_t time = player->GetTime();
    if (time < 0) return site::Site::Fail(busy);
    if (player->GetSize().isEmpty()) return site::Site::Fail(site::notSupported);
    int delayMs = 0;
    if (!site::Site::Instance()->Apply("Snapshot", job.camera.cameraID, &delayMs)) return false;
    const auto port = Livecast::PlayPort::Find(player->GetPort()); // the player's own
    const auto paint = [time, camera = job.camera, param = job.param, parts = port->GetParts()] {
        Footage footage(camera, param);
        footage.GetPort().scene->SetParts(parts);
        return footage.Paint(footage.GetSize(), time);
    };
    Livecast::TakeSnapshot({job.camera.name, time, paint, type}, delayMs, KeepPath(written));
    return true;
}

bool CBasePlayback::StartClips(const Written& written)
{
    const auto player = NeedRunning();
    if (!player) return false;
    if (player->GetTime() < 0 || player->GetState().isPaused) return site::Site::Fail(busy);
    if (player->GetSize().isEmpty()) return site::Site::Fail(site::notSupported);
    int delayMs = 0; // the file is here
    if (!site::Site::Instance()->Apply("StartClips", player->GetElementID(), &delayMs)) return false;
    return player->StartClip(written) || site::Site::Fail(notPlaying);
}

bool CBasePlayback::StopClips()
{
    const auto player = NeedRunning();
    if (player) player->StopClip();
    return player != nullptr;
}

bool CBasePlayback::IsClips() const
{
    const auto clip = StateOf(GetRunning()).clip;
    return clip && clip->IsRunning();
}

bool CBasePlayback::GetPictureSize(uint32_t& width, uint32_t& height) const
{
    const auto player = GetSeen();
    if (!player || player->GetTime() < 0 || player->GetSize().isEmpty()) return false;
    width = uint32_t(player->GetSize().width());
    height = uint32_t(player->GetSize().height());
    return true;
}

bool CBasePlayback::RegisterDrawFun(void (*callback)(long port, HDC context, void* user), void* user, uint32_t)
{
    m_magnifier->recordDrawing.Set(callback, user);
    if (const auto player = GetPlayer()) player->Refresh();
    return true;
}

bool CBasePlayback::RegisterAudioDBCBFun(void (*callback)(float level, void* user), void* user)
{
    m_level.Set(callback, user);
    return true;
}

// The scene lives as long as the player.
static Livecast::HeatScene* FindHeat(const std::shared_ptr<Player>& player, const char* call)
{
    return player ? Livecast::FindHeat(Livecast::PlayPort::Find(player->GetPort()).get(), player->GetElementID(), call)
                  : nullptr;
}

bool CBasePlayback::ShowRules(const char* call, bool on)
{
    const auto player = NeedRunning();
    Livecast::HeatScene* scene = FindHeat(player, call);
    if (!scene) return false;
    scene->ShowMarks(Livecast::HeatScene::Rules, on);
    player->Refresh();
    return true;
}

bool CBasePlayback::GetTemperatureData(Mediora::TemperatureData& data, int width, int height, float x, float y) const
{
    const auto player = NeedRunning();
    const Livecast::HeatScene* scene = FindHeat(player, "GetTemperatureData");
    return scene
        && (scene->GetTemperature({x, y}, QSizeF(width, height), data) || site::Site::Fail(site::notSupported));
}

bool CBasePlayback::ReisterPlaybackThermometricDataFun(
    int port, void (*callback)(int port, AdditionDataInfo* data, void* user), void* user)
{
    const auto player = NeedRunning();
    Livecast::HeatScene* scene = FindHeat(player, callback ? "ReisterPlaybackThermometricDataFun" : nullptr);
    if (!scene) return false;
    scene->SetReceiver(port, callback, user);
    player->Refresh();
    return true;
}

bool CPlaybackCamera::SetParams(HWND window, kest7310::IElement* element, const PlaybackFiles& files)
{
    if (!window || !element) return site::Site::Fail(elementGone);
    Bind(window, *element, files);
    return true;
}

bool CPlaybackTask::SetParams(HWND window, kest7310::ITask* task, const PlaybackFiles& files)
{
    if (!window || !task) return site::Site::Fail(elementGone);
    Bind(window, *task, files);
    return true;
}

bool CAccessDevicePlaybackCamera::startPlaybackForAccessDeviceByTime(
    const kest7310::ICamera* camera, const int64_t& begin, const int64_t& end, HWND window)
{
    if (!window || !camera) return site::Site::Fail(elementGone);
    std::vector<CPlaybackFile> files;
    for (const site::Recording& recording : site::FindRecordings(camera->GetID(), begin, end))
        files.emplace_back(0, std::string(), 1, recording.begin, std::min(recording.end, end), 0);
    PlaybackFiles played;
    for (CPlaybackFile& file : files) played.push_back(&file);
    Bind(window, *camera, played);
    PlaybackParam param;
    param.startTime = begin;
    if (!site::OpenStream(camera->GetDeviceID()).IsOpen())
        return site::Site::Fail(tooManyStreams); // no notice tells it
    return StartSequencePlayback(param, true);
}

} // namespace Rewindo
