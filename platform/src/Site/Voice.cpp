/*
 * Keeps the talks that run through the loudspeakers of the devices. Starting one asks the site,
 * then claims the voice channel in the device's VoiceStore and enters the talk under a new number;
 * that number later attaches a listener, finds the device or ends the talk. The claimed channels
 * are also what IsTalkSeen looks at. The table of talks has one mutex, and a listener's thread is
 * never joined while that is held, because its function may call back into here.
 */
#include "Site/Voice.h"
#include "Site/JsonNode.h"
#include "Site/Site.h"
#include <algorithm>
#include <atomic>
#include <mutex>
#include <thread>

namespace site {

VoiceStore ReadVoiceStore(const JsonNode& node)
{
    VoiceStore store;
    store.channels = node["channels"].Number(1);
    store.firstCamera = node["firstCamera"].Number(0);
    store.firstCameraVoice = node["firstCameraVoice"].Number(0);
    return store;
}

CameraVoice ReadCameraVoice(const JsonNode& node)
{
    CameraVoice voice;
    for (const JsonNode& item : node.Items()) voice.channels.push_back(item.Number(0));
    return voice;
}

bool IsTalkSeen(const kest7310::ICamera& camera)
{
    const VoiceStore store = Site::Instance()->Get<VoiceStore>(camera.GetDeviceID());
    if (store.inUse.empty()) return false;
    std::vector<int> near = Site::Instance()->Get<CameraVoice>(camera.GetID()).channels;
    // Channel 1 counts as near every camera of the device, whatever the camera's own list says.
    near.push_back(1);
    // Network cameras have voice channels in the same order as their own. With firstCamera 33 and
    // firstCameraVoice 3, camera channel 34 gives 34 - 33 + 3 = 4. A firstCameraVoice of 0 means
    // that they have none.
    if (store.firstCameraVoice && camera.GetChannelData().channelKind == 1)
        near.push_back(camera.GetChannelNo() - store.firstCamera + store.firstCameraVoice);
    return std::any_of(near.begin(), near.end(), [&](int channel) { return store.inUse.count(channel) > 0; });
}

namespace {

constexpr Fundo::Error::ErrorCode inUse{50, 69};

class Listener { // calls a function with what a device hears: silence, for nobody speaks on this site
public:
    // The thread keeps its own copies of the function and of the shared flag, so it needs nothing
    // of this object and may outlive it.
    explicit Listener(const Hear& hear)
        : m_thread([hear, isEnding = m_isEnding] {
              const unsigned char silence[160]{};
              while (!*isEnding) {
                  hear(silence, sizeof silence);
                  std::this_thread::sleep_for(std::chrono::milliseconds(20));
              }
          })
    {
    }
    ~Listener()
    {
        *m_isEnding = true;
        // The heard function may itself end the talk, and then this runs on the listener's own
        // thread, which can't join itself. Detached, it leaves its loop when the function returns.
        if (m_thread.get_id() == std::this_thread::get_id()) m_thread.detach();
        else m_thread.join();
    }

private:
    // Declared before the thread, for members are made in this order and the thread copies it at
    // its start.
    const std::shared_ptr<std::atomic<bool>> m_isEnding = std::make_shared<std::atomic<bool>>(false);
    std::thread m_thread;
};

struct Talk {
    std::string deviceID;
    int channel;
    std::unique_ptr<Listener> listener;
};
struct Talks {
    std::mutex mutex;
    std::map<int, Talk> running;
    int last = 0;
};

Talks& AllTalks()
{
    static Talks* const talks = new Talks; // threads may still use it while the program ends
    return *talks;
}

} // namespace

int StartTalk(const char* call, const std::string& deviceID, int channel)
{
    channel = std::max(channel, 1);
    if (!Site::Instance()->Apply(call, deviceID)) return -1;
    bool isSupported = false, isFree = false;
    Site::Instance()->Change<VoiceStore>(deviceID, [&](VoiceStore& store) {
        isSupported = store.channels > 0;
        // The insertion is both test and claim in one change of the store: second is false if
        // somebody already talks there. Channel 0 has become 1 by now, so 0 and 1 exclude each
        // other.
        isFree = isSupported && store.inUse.insert(channel).second;
    });
    if (!isFree) {
        Site::Fail(isSupported ? inUse : notSupported);
        return -1;
    }
    Talks& talks = AllTalks();
    std::lock_guard lock(talks.mutex);
    talks.running[++talks.last] = {deviceID, channel, nullptr};
    return talks.last;
}

void HearTalk(int talk, const Hear& hear)
{
    Talks& talks = AllTalks();
    std::unique_ptr<Listener> former; // it ends once the lock is released
    std::lock_guard lock(talks.mutex);
    const auto found = talks.running.find(talk);
    if (found == talks.running.end()) return;
    // An empty function leaves the talk without a listener.
    former = std::exchange(found->second.listener, hear ? std::make_unique<Listener>(hear) : nullptr);
}

std::string FindTalk(int talk)
{
    Talks& talks = AllTalks();
    std::lock_guard lock(talks.mutex);
    const auto found = talks.running.find(talk);
    return found == talks.running.end() ? std::string() : found->second.deviceID;
}

bool StopTalk(const char* call, int talk)
{
    const std::string deviceID = FindTalk(talk);
    if (deviceID.empty()) return Site::Fail(invalidRequest);
    // Without a connection the talk has ended by itself.
    if (!Site::Instance()->Apply(call, deviceID) && Site::Instance()->GetLogin(deviceID) != -1) return false;
    std::map<int, Talk>::node_type ended; // it waits for its listener once the lock is released
    Talks& talks = AllTalks();
    std::lock_guard lock(talks.mutex);
    ended = talks.running.extract(talk);
    // Another thread may have ended the talk since FindTalk, as the lock was free in between. Only
    // the one that extracts it frees the channel.
    if (ended.empty()) return Site::Fail(invalidRequest);
    Site::Instance()->Change<VoiceStore>(
        deviceID, [&](VoiceStore& store) { store.inUse.erase(ended.mapped().channel); });
    return true;
}

} // namespace site
