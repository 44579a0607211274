/*
 * Runs the live preview of one source: starts and stops its stream, switches the stream type,
 * records, takes snapshots and sets what is drawn over the picture. A derived class says through
 * GetSource which element and camera that is, and Site can refuse a call before it takes effect.
 * Methods that work on the running stream take their own shared pointer from GetStream, so m_mutex
 * is held only for access to m_stream and m_records. Settings and callbacks are stored in the
 * stream or its scene, so they need a started preview and go with it.
 */
#include "Livecast/Livecast.h"
#include "Livecast/HeatScene.h"
#include "Livecast/MakeScene.h"
#include "Livecast/Recorder.h"
#include "Livecast/Snapshot.h"
#include "Livecast/Stream.h"
#include "Site/Intelligence.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <algorithm>

namespace Livecast {

void InitLivecast(void*, kest7310::ILocalDataManager*) {}

std::string CRealStreamWrapper::GetHeader() const
{
    // Pads to exactly 40 characters: "KSTM1" gets 35 spaces. A negative type has no header, just
    // an empty string.
    const int type = streamType;
    return type < 0 ? std::string() : ("KSTM" + std::to_string(type)).append(40, ' ').substr(0, 40);
}

CBasePreview::CBasePreview() = default;
// The derived part is already gone here, so nothing that StopPreview runs may need GetSource.
CBasePreview::~CBasePreview() { StopPreview(); }

std::shared_ptr<Stream> CBasePreview::GetStream() const
{
    // The caller's copy keeps the stream alive even if StopPreview resets m_stream in the
    // meantime.
    std::lock_guard lock(m_mutex);
    return m_stream;
}

std::shared_ptr<PlayedStream> CBasePreview::GetPlayed() const { return GetStream(); }

bool CBasePreview::StartPreview(HWND window, int streamType, int, bool)
{
    // The old preview ends before the site is asked, so a refused start leaves no preview at all.
    StopPreview();
    const Source source = GetSource();
    int delayMs = 0;
    if (!site::Site::Instance()->Apply("StartPreview", source.id, &delayMs)) return false;

    // Holds a bare this, so it must not run once this object is gone.
    const auto tell = [this](const CPreviewObserver::Param& param) {
        Notify([&param](CPreviewObserver& observer) { observer.UpdatePreviewState(param); });
    };
    const int type = Choose(streamType);
    std::lock_guard lock(m_mutex); // whoever hears the first notice finds the stream
    m_stream = std::make_shared<Stream>(source.id, source.cameraID, source.name, type, window, delayMs, tell);
    // The cast gives null for any other kind of scene. A heat scene starts with no marks; these
    // three make 1 + 4 + 8 = 13, while Rules and Shielded wait for a client's call.
    if (auto* heat = dynamic_cast<HeatScene*>(m_stream->GetPort().scene.get()))
        heat->ShowMarks(HeatScene::FireRegion | HeatScene::HottestPlace | HeatScene::FireTarget, true);
    return true;
}

// Tells the sound, the recorders and the stream to end but keeps m_stream, so IsPreview stays true
// until StopPreview.
void CBasePreview::LeavePreview()
{
    const auto stream = GetStream();
    if (!stream) return;
    CloseSound();
    // The list is emptied under the lock and the recorders are told after it is released. A second
    // call, such as the one from StopPreview, finds none left.
    const auto records = [this] {
        std::lock_guard lock(m_mutex);
        return std::exchange(m_records, {});
    }();
    for (const auto& record : records) record->Leave(); // it closes its file by itself: a disk may take its time
    stream->Leave();
}

void CBasePreview::StopPreview()
{
    const auto stream = GetStream();
    if (!stream) return;
    LeavePreview();
    // Runs without the lock, so other threads can still call GetStream meanwhile.
    stream->Stop();
    std::lock_guard lock(m_mutex);
    // Another thread may have put a new stream here since; that one must stay.
    if (m_stream == stream) m_stream.reset();
}

bool CBasePreview::IsPreview() const { return GetStream() != nullptr; }

// Turns 100 into the source's chosen type, passes other values through and notes the result for
// GetLastStreamTypeOfRealStream. With a chosen type of 1, 100 gives 1 and 2 stays 2.
int CBasePreview::Choose(int streamType)
{
    const int automatic = 100;
    return m_realStream.streamType = streamType == automatic ? GetSource().chosenType : streamType;
}

bool CBasePreview::SetStreamType(int streamType, bool)
{
    const auto stream = GetStream();
    if (!stream) return site::Site::Fail(site::noConnection);
    int delayMs = 0; // nobody waits for the other stream's first picture
    if (!site::Site::Instance()->Apply("SetStreamType", stream->GetElementID(), &delayMs)) return false;
    // Choose comes after Apply, so a refused switch leaves the noted type as it was.
    stream->SetType(Choose(streamType));
    return true;
}

int CBasePreview::GetLastStreamTypeOfRealStream() const { return std::max<int>(m_realStream.streamType, 0); }
void CBasePreview::SetDeviceIsEagle(bool) {}

bool CBasePreview::GetStateFlag() const
{
    const auto stream = GetStream();
    return stream && stream->HasPlayed();
}

// On false, width and height are left as they were.
bool CBasePreview::GetPictureSize(int& width, int& height) const
{
    const auto stream = GetStream();
    if (!stream || !stream->IsSizeKnown()) return false;
    width = int(stream->GetInformation().width);
    height = int(stream->GetInformation().height);
    return true;
}

void CBasePreview::Display(bool on)
{
    if (const auto stream = GetStream()) stream->Display(on);
}

std::string CBasePreview::GetPlinqSession() const
{
    const Source source = GetSource();
    // The source is asked afresh, so the text follows the current camera or task and not the one
    // the stream was started with.
    return source.cloud && IsPreview() ? "session-" + source.id : std::string();
}

std::string CBasePreview::GetPlinqStreamGUID() const
{
    const Source source = GetSource();
    return source.cloud && IsPreview() ? "stream-" + source.id : std::string();
}

bool CBasePreview::StartRecord(const Written& written)
{
    const auto stream = GetStream();
    if (!stream || !stream->IsPlaying()) return site::Site::Fail(site::noConnection);
    // A recording that already runs counts as success; the new path is not used.
    if (IsRecord()) return true;
    int delayMs = 0;
    if (!site::Site::Instance()->Apply("StartRecord", stream->GetElementID(), &delayMs)) return false;
    std::lock_guard lock(m_mutex);
    // Stopped recorders stay listed until they have ended and are dropped here. The newest is at
    // the back, where StopRecord and IsRecord look.
    m_records.erase(std::remove_if(m_records.begin(), m_records.end(), [](auto& record) { return record->HasEnded(); }),
        m_records.end());
    m_records.push_back(Recorder::Start(stream, delayMs, written));
    return true;
}

void CBasePreview::StopRecord()
{
    std::lock_guard lock(m_mutex);
    if (!m_records.empty()) m_records.back()->Stop();
}

bool CBasePreview::IsRecord() const
{
    std::lock_guard lock(m_mutex);
    return !m_records.empty() && m_records.back()->IsRecording();
}

bool CBasePreview::Snapshot(const Written& written)
{
    const auto stream = GetStream();
    if (!stream || !stream->IsPlaying()) return site::Site::Fail(site::noConnection);
    int delayMs = 0;
    if (!site::Site::Instance()->Apply("Snapshot", stream->GetElementID(), &delayMs)) return false;
    // The camera's time is fixed now, so the delay does not shift the moment that the picture
    // shows.
    const int64_t now = site::CameraTime(stream->GetCameraID());
    const StreamInfo information = stream->GetInformation();
    const QSize size(int(information.width), int(information.height));
    // Paints a new scene in the camera's own size, independent of the window. It captures copies
    // only and so needs neither the stream nor this object when it runs.
    const auto paint = [=, parts = stream->GetPort().GetParts(), id = stream->GetCameraID(), name = stream->GetName()] {
        const std::unique_ptr<Scene> scene = MakeScene(id, name);
        scene->SetParts(parts);
        scene->Paint(size, QDateTime::fromMSecsSinceEpoch(now));
        // Returned by value, so the picture outlives the scene.
        return scene->GetPicture();
    };
    TakeSnapshot({stream->GetName(), now, paint}, delayMs, KeepPath(written));
    return true;
}

bool CBasePreview::RegisterDrawFun(DrawFun callback, void* user)
{
    const auto stream = GetStream();
    if (stream) stream->GetMagnifier().drawing.Set(callback, user);
    return stream != nullptr;
}

int CBasePreview::GetPlayPort() const
{
    const auto stream = GetStream();
    return stream ? stream->GetPort().number : -1;
}

bool CBasePreview::OpenSmartRule(bool on)
{
    const auto stream = GetStream();
    if (!stream) return site::Site::Fail(site::noConnection);
    // Without rules the call fails for on and off alike.
    if (site::Site::Instance()->Get<site::Intelligence>(stream->GetCameraID()).rules.empty())
        return site::Site::Fail(site::notSupported);
    stream->GetDrawings().showsRules = on;
    return true;
}

bool CBasePreview::SetEnableShowWasteGasInfo(bool on, int)
{
    const auto stream = GetStream();
    if (!stream) return site::Site::Fail(site::noConnection);
    if (!site::Site::Instance()->Get<site::Intelligence>(stream->GetCameraID()).measuresExhaust)
        return site::Site::Fail(site::notSupported);
    if (!site::Site::Instance()->ApplyHere("SetEnableShowWasteGasInfo", stream->GetCameraID())) return false;
    stream->GetDrawings().showsExhaust = on;
    return true;
}

bool CBasePreview::RegisterGoodsInfoDataFun(int port, GoodsInfoFun callback, void* user)
{
    const auto stream = GetStream();
    // A port that is not this stream's counts as no connection.
    if (!stream || stream->GetPort().number != port) return site::Site::Fail(site::noConnection);
    stream->GetDrawings().targets.Set(callback, user);
    return true;
}

static HeatScene* FindHeat(const std::shared_ptr<Stream>& stream, const char* call)
{
    // A missing stream goes on as a null port, so the error is set in the same place as for a
    // camera that is not thermal.
    return stream ? FindHeat(&stream->GetPort(), stream->GetElementID(), call) : FindHeat(nullptr, {}, call);
}

bool CBasePreview::ShowMarks(const char* call, int marks, bool on)
{
    // The scene belongs to the stream, so this pointer must be held until the scene has been used.
    const auto stream = GetStream();
    HeatScene* scene = FindHeat(stream, call);
    if (scene) scene->ShowMarks(marks, on);
    return scene;
}

bool CBasePreview::OpenShowRegion() { return ShowMarks("OpenShowRegion", HeatScene::Rules, true); }
bool CBasePreview::CloseShowRegion() { return ShowMarks("CloseShowRegion", HeatScene::Rules, false); }
// The kinds pass unchanged as bits of Mark: 5 means FireRegion (1) and HottestPlace (4).
bool CBasePreview::SetFirePointInfo(int kinds, bool on) { return ShowMarks("SetFirePointInfo", kinds, on); }
bool CBasePreview::SetEnableShowShieldedArea(bool on, int)
{
    return ShowMarks("SetEnableShowShieldedArea", HeatScene::Shielded, on);
}

bool CBasePreview::RegisterThermometricDataFun(int port, ThermometricFun callback, void* user)
{
    const auto stream = GetStream();
    HeatScene* scene = FindHeat(stream, callback ? "RegisterThermometricDataFun" : nullptr); // null is never refused
    if (scene) scene->SetReceiver(port, callback, user);
    return scene;
}

bool CBasePreview::GetTemperatureData(Mediora::TemperatureData& data, int width, int height, float x, float y) const
{
    const auto stream = GetStream();
    const HeatScene* scene = FindHeat(stream, "GetTemperatureData");
    // With no scene, FindHeat has set the error already; notSupported is for a scene that has no
    // temperature at that place.
    return scene
        && (scene->GetTemperature({x, y}, QSizeF(width, height), data) || site::Site::Fail(site::notSupported));
}

// Only the pointer is kept and GetSource reads through it at each call, so the camera must live as
// long as it is set here.
void CPreviewICamera::SetParam(kest7310::ICamera* camera) { m_camera = camera; }
kest7310::ICamera* CPreviewICamera::GetPreviewCamera() const { return m_camera; }

bool CPreviewICamera::getCameraDeviceData(
    kest7310::CameraChannelData& channel, kest7310::CameraDeviceData& device) const
{
    if (!m_camera) return false;
    channel = m_camera->GetChannelData();
    device = m_camera->GetDeviceData();
    return true;
}

CBasePreview::Source CPreviewICamera::GetSource() const
{
    if (!m_camera) return {};
    const kest7310::CameraStreamRecord stream = m_camera->GetStreamRecord();
    const bool isCloud = m_camera->GetDeviceData().accessMode == 1;
    // Automatic and negative types count as 0. For a cloud camera 1 becomes 10, 2 becomes 11 and
    // the rest 12, so a selected type of -1 ends as 12. StartPreview and SetStreamType use the
    // result when they are given 100.
    int type = stream.automatic ? 0 : std::max(stream.selectedType, 0);
    if (isCloud) type = type == 1 ? 10 : type == 2 ? 11 : 12;
    return {m_camera->GetID(), m_camera->GetID(), m_camera->GetName(), isCloud, type};
}

void CPreviewITask::SetParamWithAnalyzeChannel(kest7310::ITask* task, kest7310::IAnalyzeChannel* channel)
{
    m_task = task;
    m_channel = channel;
}

CBasePreview::Source CPreviewITask::GetSource() const
{
    // The channel, if there is one, decides which camera is shown. The cast gives both branches a
    // common type.
    const kest7310::IElement* analysed = m_channel ? static_cast<kest7310::IElement*>(m_channel) : m_task;
    const kest7310::ICamera* camera = analysed ? site::Site::Instance()->FindCameraOf(analysed->GetID()) : nullptr;
    if (!camera) return {};
    // Calls are applied to the task's ID while the picture is the camera's. A channel therefore
    // needs its task set too. Cloud and type keep their defaults.
    return {m_task->GetID(), camera->GetID(), camera->GetName()};
}

} // namespace Livecast
