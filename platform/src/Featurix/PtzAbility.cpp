/*
 * Answers what a device or one of its cameras can do, chiefly in turning and zooming, and passes
 * some orders on to domes. Questions with a user ID go through Ask, which finds the device of the
 * login and parses the JSON text kept for the record. Questions with a serial number and version
 * go through Find, which looks in a cache first and fills it from the same texts. The Save methods
 * write to that cache directly. Orders to a dome go through AskDome, and Tell turns each outcome
 * into the error number.
 */
#include "Featurix/PtzAbility.h"
#include "Featurix/JsonConfigApp.h"
#include "Featurix/ParseJson.h"
#include "Site/Abilities.h"
#include "Site/Dome.h"
#include "Site/Fisheye.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <QJsonArray>
#include <any>
#include <map>
#include <typeindex>

namespace Featurix {

// The part is written out as text again because its record is built from a text. A key that is
// missing or holds no object gives the empty text.
template <class R> static void ParsePart(R& record, const QJsonValue& json) // not valid when it is not there
{
    record = R(json.isObject() ? QJsonDocument(json.toObject()).toJson().toStdString() : std::string());
}

static void Read(const QJsonValue& json, Track& track) { track.supported = json["supported"].toBool(); }
static void Read(const QJsonValue& json, EventAbility& ability) { ParsePart(ability.track, json["track"]); }
static void Read(const QJsonValue& json, Preset& preset)
{
    // The count is 0 both when it is missing and when 0 was sent; this flag tells the two apart.
    preset.hasCount = !json["count"].isUndefined();
    preset.count = json["count"].toInt();
    preset.ownNameTable = json["ownNameTable"].toBool();
    preset.nameMaxLength = json["nameMaxLength"].toInt();
    preset.hasSpecialList = json["special"].isArray();
    for (const QJsonValue& number : json["special"].toArray()) preset.specialPresets.push_back(number.toInt());
}
// The first value tells whether there was an array at all. [1, 8, 4] gives true, 1, 8, 4; a
// missing key gives false and three zeros, and an array that is too short leaves zeros at its end.
static Patrol::Range ReadRange(const QJsonValue& json) // [min, max, default]
{
    return {json.isArray(), json[0].toInt(), json[1].toInt(), json[2].toInt()};
}
static void Read(const QJsonValue& json, Patrol& patrol)
{
    patrol.count = ReadRange(json["count"]);
    patrol.points = ReadRange(json["points"]);
    patrol.dwell = ReadRange(json["dwell"]);
    patrol.speed = ReadRange(json["speed"]);
}
static void Read(const QJsonValue& json, Pattern& pattern)
{
    pattern.min = json["min"].toInt();
    pattern.max = json["max"].toInt();
}
static void Read(const QJsonValue& json, PTZAbility& ability)
{
    ParsePart(ability.preset, json["preset"]);
    ParsePart(ability.patrol, json["patrol"]);
    ParsePart(ability.pattern, json["pattern"]);
    ability.isFixed = json["fixed"].toBool();
    // An empty array is present without options, which is not the same as a missing one.
    ability.wiperStatus.present = json["wiperStatus"].isArray();
    for (const QJsonValue& option : json["wiperStatus"].toArray())
        ability.wiperStatus.options.push_back(option.toString().toStdString());
}
static void Read(const QJsonValue& json, ChannelInfoAbility& ability) { ability.eagleEye = json["eagleEye"].toBool(); }
static void Read(const QJsonValue& json, ChannelInputAbility& ability)
{
    for (const QJsonValue& kind : json["kinds"].toArray()) ability.kinds.push_back(kind.toString().toStdString());
}
static void Read(const QJsonValue& json, BasicCapability& ability) { ability.support3DPTZ = json["3D"].toBool(); }
static void Read(const QJsonValue& json, DynChannelAbility& ability) { ability.support3DPTZ = json["3D"].toBool(); }
static void Read(const QJsonValue& json, DeviceCap& ability)
{
    ability.patrolListByKorva = json["patrolList"].toBool();
}
static void Read(const QJsonValue& json, ManualPersonTrackCap& cap) { cap.supported = json["supported"].toBool(); }

// Since ParseJson empties the record first, lists that a Read appends to, such as specialPresets,
// don't grow when a record is parsed twice.
bool Track::Parse(const std::string& text) { return ParseJson(*this, text); }
bool EventAbility::Parse(const std::string& text) { return ParseJson(*this, text); }
bool Preset::Parse(const std::string& text) { return ParseJson(*this, text); }
bool Patrol::Parse(const std::string& text) { return ParseJson(*this, text); }
bool Pattern::Parse(const std::string& text) { return ParseJson(*this, text); }
bool PTZAbility::Parse(const std::string& text) { return ParseJson(*this, text); }
bool ChannelInfoAbility::Parse(const std::string& text) { return ParseJson(*this, text); }
bool ChannelInputAbility::Parse(const std::string& text) { return ParseJson(*this, text); }
bool BasicCapability::Parse(const std::string& text) { return ParseJson(*this, text); }
bool DynChannelAbility::Parse(const std::string& text) { return ParseJson(*this, text); }
bool DeviceCap::Parse(const std::string& text) { return ParseJson(*this, text); }
bool ManualPersonTrackCap::Parse(const std::string& text) { return ParseJson(*this, text); }

// Without a channel the question is about the device itself.
static std::string FindElement(const std::string& deviceID, int channel)
{
    // An empty device ID is given back whatever the channel is. A channel without a camera gives a
    // text that is not empty, so the two cases stay apart.
    if (!channel || deviceID.empty()) return deviceID;
    const auto* camera = site::Site::Instance()->FindCamera(deviceID, channel);
    return camera ? camera->GetID() : "a camera that has gone";
}

// An element that doesn't turn and has no text for "PTZAbility" gets a small one that says so,
// which makes the parse succeed. For other records a missing text stays empty, and ParseJson then
// gives false.
static std::string FindText(const std::string& elementID, const char* record)
{
    const std::string text = site::Site::Instance()->Get<site::Abilities>(elementID).texts[record];
    const bool isFixed = text.empty() && std::string(record) == "PTZAbility" && !site::Turns(elementID);
    return isFixed ? R"({"fixed": true})" : text;
}

// The call has already run when its result is passed in here, so the last device error read is the
// one it left. Success sets the error to 0.
static bool Tell(bool isDone, uint32_t& error)
{
    error = isDone ? 0 : uint32_t(site::Site::LastDeviceError().code);
    return isDone;
}

// Asks on behalf of a login. The answer is parsed within Apply, and a text that is no JSON object
// ends in Fail with notSupported, so that Tell finds a reason. Channel 0, the default, asks the
// device itself.
template <class R>
static bool Ask(const char* call, const char* record, R& answer, uint32_t& error, int userID, int channel = 0)
{
    const std::string elementID = FindElement(site::Site::Instance()->FindLogin(userID), channel);
    return Tell(site::Site::Instance()->Apply(call, elementID,
                    [&] { return answer.Parse(FindText(elementID, record)) || site::Site::Fail(site::notSupported); }),
        error);
}

using Text = std::string;

// What the host remembers of a device. A record is also there when the camera can't do it, but empty.
using Cache = std::map<std::tuple<std::type_index, Text, int>, std::any>; // by kind, version and channel

// An unknown serial number gives a device of empty values instead of an error, so callers go on
// with an empty ID.
static site::Device FindDevice(const Text& serialNo)
{
    for (const site::Device& device : site::Site::Instance()->Devices())
        if (device.serialNo == serialNo) return device;
    return {{}, {}, {}, {}, {}, false};
}

// The type of the record is part of the key. Records of different kinds can so share a version and
// channel, and the any_cast in Find meets just the type that was put in. A record that is already
// there is replaced.
template <class R> static void Save(const R& record, const Text& serialNo, const Text& version, int channel)
{
    site::Site::Instance()->Change<Cache>(FindDevice(serialNo).id, [&](Cache& cache) {
        cache.insert_or_assign({typeid(R), version, channel}, record);
    });
}

// Looks in the cache first and falls back on the text of the device. False means that neither
// could answer, and then the record is left as it was.
template <class R> static bool Find(const char* name, R& record, const Text& serialNo, const Text& version, int channel)
{
    const site::Device device = FindDevice(serialNo);
    bool isThere = false;
    // The record is copied out here because the cache is only at hand within this function. Save
    // opens the cache again later, after this change has ended.
    site::Site::Instance()->Change<Cache>(device.id, [&](Cache& cache) {
        const auto found = cache.find({typeid(R), version, channel});
        isThere = found != cache.end();
        if (isThere) record = std::any_cast<R>(found->second);
    });
    // The texts describe the device with its present version. If version A is asked for while the
    // device has B, only a record cached for A can answer; reading the text would store what B can
    // do under A.
    if (isThere || !device.online || device.version != version) return isThere;
    // The result of the parse doesn't count: an empty text leaves a record that is not valid, and
    // this one is saved too, so the next question is answered from the cache.
    record.Parse(FindText(FindElement(device.id, channel), name)); // the host has asked it at its login
    Save(record, serialNo, version, channel);
    return true;
}

bool EventAbility::GetEventAbility(EventAbility& ability, uint32_t& error, int userID, int channel)
{
    return Ask("GetEventAbility", "EventAbility", ability, error, userID, channel);
}
// The track is overwritten even when nothing is found, then with an empty one, so look at the
// result first.
bool EventAbility::GetTrackAbility(Track& track, const Text& serialNo, const Text& version, int channel)
{
    EventAbility ability;
    const bool isThere = Find("EventAbility", ability, serialNo, version, channel);
    track = ability.track;
    return isThere;
}
// Tracks have no place of their own in the cache. They are wrapped in an EventAbility, the kind
// that GetTrackAbility looks for.
void EventAbility::SaveTrackAbility(const Track& track, const Text& serialNo, const Text& version, int channel)
{
    EventAbility ability;
    ability.track = track;
    Save(ability, serialNo, version, channel);
}

bool PTZAbility::GetPTZAbility(PTZAbility& ability, uint32_t& error, int userID, int channel)
{
    return Ask("GetPTZAbility", "PTZAbility", ability, error, userID, channel);
}
// The name matters beyond finding the text: with "PTZAbility" FindText also answers for cameras
// that don't turn.
bool PTZAbility::GetCachedAbility(PTZAbility& ability, const Text& serialNo, const Text& version, int channel)
{
    return Find("PTZAbility", ability, serialNo, version, channel);
}
void PTZAbility::SaveAbility(const PTZAbility& ability, const Text& serialNo, const Text& version, int channel)
{
    Save(ability, serialNo, version, channel);
}

bool ChannelInfoAbility::GetChannelInfoAbility(
    ChannelInfoAbility& ability, uint32_t& error, int userID, int channel, const Text&)
{
    return Ask("GetChannelInfoAbility", "ChannelInfoAbility", ability, error, userID, channel);
}
bool ChannelInfoAbility::GetCachedAbility(ChannelInfoAbility& ability, const Text& serialNo, const Text& version)
{
    // Channel 0 stands for the device, in the key as well as in FindElement, so the text comes
    // from the device and not from one of its cameras. SaveAbility must use the same 0.
    return Find("ChannelInfoAbility", ability, serialNo, version, 0);
}
void ChannelInfoAbility::SaveAbility(const ChannelInfoAbility& ability, const Text& serialNo, const Text& version)
{
    Save(ability, serialNo, version, 0);
}

bool ChannelInputAbility::GetChannelInputAbility(
    ChannelInputAbility& ability, uint32_t& error, int userID, int channel, const Text&)
{
    return Ask("GetChannelInputAbility", "ChannelInputAbility", ability, error, userID, channel);
}

// No text is parsed here. True with supported false means that the camera was reached but is no
// fisheye; false means that the question itself failed.
bool FishEyeAbility::GetFishEyeAbility(FishEyeAbility& ability, uint32_t& error, int userID, int channel, const Text&)
{
    const std::string deviceID = site::Site::Instance()->FindLogin(userID);
    const bool isAnswered = site::Site::Instance()->Apply("GetFishEyeAbility", FindElement(deviceID, channel));
    ability.supported = isAnswered && site::IsFisheye(deviceID, channel);
    return Tell(isAnswered, error);
}

// For kinds of records that have support3DPTZ. When nothing is found, supported keeps the value
// the caller gave it.
template <class R>
static bool Find3D(const char* name, bool& supported, const Text& serialNo, const Text& version, int channel)
{
    R record;
    if (!Find(name, record, serialNo, version, channel)) return false;
    supported = record.support3DPTZ;
    return true;
}
// The record is built anew, so one that is already cached is replaced as a whole, not only in this
// flag.
template <class R> static void Save3D(bool supported, const Text& serialNo, const Text& version, int channel)
{
    R record;
    record.support3DPTZ = supported;
    Save(record, serialNo, version, channel);
}

bool BasicCapability::GetBasicCapability(BasicCapability& capability, uint32_t& error, int userID)
{
    const std::string deviceID = site::Site::Instance()->FindLogin(userID);
    if (!Tell(site::Site::Instance()->Apply("GetBasicCapability", deviceID), error)) return false;
    // This has to come before the next line, since ParseJson empties the whole record. A device
    // without such a text still gets an answer, with support3DPTZ false, which is why valid is set
    // by hand at the end.
    capability.Parse(FindText(deviceID, "BasicCapability"));
    capability.supportMotionSearch = site::Site::Instance()->Get<site::Recorder>(deviceID).motionSearch;
    return capability.valid = true;
}
bool BasicCapability::GetIsSupper3DPTZAbility(bool& supported, const Text& serialNo, const Text& version)
{
    return Find3D<BasicCapability>("BasicCapability", supported, serialNo, version, 0);
}
void BasicCapability::SaveIsSupper3DPTZAbility(bool supported, const Text& serialNo, const Text& version)
{
    Save3D<BasicCapability>(supported, serialNo, version, 0);
}

bool DynChannelAbility::GetDynChannelAbility(DynChannelAbility& ability, uint32_t& error, int userID, int channel)
{
    return Ask("GetDynChannelAbility", "DynChannelAbility", ability, error, userID, channel);
}
bool DynChannelAbility::GetIsSupper3DPTZAbilityWithChannel(
    bool& supported, const Text& serialNo, const Text& version, int channel)
{
    return Find3D<DynChannelAbility>("DynChannelAbility", supported, serialNo, version, channel);
}
void DynChannelAbility::SaveIsSupper3DPTZAbilityWithChannel(
    bool supported, const Text& serialNo, const Text& version, int channel)
{
    Save3D<DynChannelAbility>(supported, serialNo, version, channel);
}

bool DeviceCap::GetDeviceCapability(DeviceCap& capability, uint32_t& error, int userID)
{
    // Without a channel Ask takes 0, so the text is that of the device.
    return Ask("GetDeviceCapability", "DeviceCap", capability, error, userID);
}

bool ConfigCapXML::getManualPersonTrackCap(ManualPersonTrackCap& capability, uint32_t& error, int userID)
{
    return Ask("getManualPersonTrackCap", "ManualPersonTrackCap", capability, error, userID);
}

// Does for domes what Ask does for texts: it finds the camera of the login and tells the error,
// but the work is done by obey. That function may write into the caller's record, as GetLockPTZXML
// does.
static bool AskDome(
    const char* call, uint32_t& error, int userID, int channel, const std::function<bool(site::Dome&)>& obey)
{
    const std::string cameraID = FindElement(site::Site::Instance()->FindLogin(userID), channel);
    return Tell(site::AskDome({call}, cameraID, obey), error);
}

bool ConfigCapXML::SetManualRangingXML(bool on, uint32_t& error, int userID, int channel)
{
    return AskDome("SetManualRangingXML", error, userID, channel, [on](site::Dome& dome) {
        dome.Measure(on);
        return true;
    });
}

bool ConfigCapXML::GetLockPTZXML(LockPTZ& lock, uint32_t& error, int userID, int channel)
{
    return AskDome("GetLockPTZXML", error, userID, channel, [&lock](site::Dome& dome) {
        lock.lockTime = dome.GetLockTime();
        return true;
    });
}

bool JsonConfigApp::setManualPersonTrack(const ManualPersonArmingTrack& frame, uint32_t& error, int userID, int channel)
{
    // Heights are turned round, for the dome counts them from the other edge: startY 0.2 and endY
    // 0.6 arrive as 0.8 and 0.4, while x stays as it is. This needs fractions from 0 to 1.
    return AskDome("setManualPersonTrack", error, userID, channel,
        [&frame](site::Dome& dome) { return dome.Follow(frame.startX, 1 - frame.startY, frame.endX, 1 - frame.endY); });
}

} // namespace Featurix
