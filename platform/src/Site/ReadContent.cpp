/*
 * Turns the JSON of a site into a Content, and holds the lookups and edits of a Content that the
 * Site uses later. Devices are read before groups, because each channel goes through Content::Add,
 * which demands that its device and its group are known. Elements are indexed three times, by
 * group and type, by id, and by device and channel number, and Add and Remove have to keep these
 * indexes in step. Nothing here locks: the Site holds its mutex around the calls once a Content is
 * in use.
 */
#include "Site/Abilities.h"
#include "Site/Dome.h"
#include "Site/Doors.h"
#include "Site/Fisheye.h"
#include "Site/HttpAccess.h"
#include "Site/Intelligence.h"
#include "Site/JsonNode.h"
#include "Site/LiveStream.h"
#include "Site/Outputs.h"
#include "Site/PtzMemory.h"
#include "Site/Recordings.h"
#include "Site/Tags.h"
#include "Site/Thermometry.h"
#include "Site/Tree.h"
#include "Site/Voice.h"
#include <QtEndian>
#include <algorithm>
#include <set>
#include <stdexcept>

namespace site {

std::shared_ptr<DeviceState> Content::FindDevice(const std::string& id) const
{
    for (const auto& device : devices)
        if (device->data.id == id) return device;
    return nullptr;
}

const Content::Elements& Content::Find(int type, const std::string& groupID) const
{
    // Gives the returned reference something lasting to refer to when the group has no element of
    // this type.
    static const Elements none;
    const auto found = elements.find({groupID, type});
    return found == elements.end() ? none : found->second;
}

Element* Content::FindElement(const std::string& id) const
{
    const auto found = elementByID.find(id);
    return found == elementByID.end() ? nullptr : found->second;
}

// All three checks come before the first change, so a channel that is refused leaves the indexes
// as they were. The group has to be entered before its channels, since the element is made with
// the group's name.
void Content::Add(const Channel& channel)
{
    const auto device = FindDevice(channel.deviceID);
    if (!device) throw std::runtime_error("no device \"" + channel.deviceID + "\"");
    if (FindElement(channel.id)) throw std::runtime_error("a second \"" + channel.id + "\"");
    const auto group =
        std::find_if(groups.begin(), groups.end(), [&](const Group& g) { return g.id == channel.groupID; });
    if (group == groups.end()) throw std::runtime_error("no group \"" + channel.groupID + "\"");
    const auto element = MakeElement(channel, group->name, device);
    elements[{channel.groupID, channel.type}].push_back(element);
    // This index and the next hold bare pointers; the element is kept alive by its entry in
    // elements.
    elementByID[channel.id] = element.get();
    // Several elements may share one channel of a device. They keep the order in which they were
    // added, on which Site::FindCamera relies.
    elementByChannel.insert({{channel.deviceID, channel.no}, element.get()});
}

// An id may name an element or a group, and a group takes its elements with it. The elements are
// first marked and their places noted, then taken out of those places, and last out of the two
// indexes of pointers. An unknown id is passed over, and an element that is named both by itself
// and by its group still goes only once. The caller has to keep what is returned for as long as
// pointers to it are about.
Content::Elements Content::Remove(const std::vector<std::string>& ids)
{
    std::set<std::pair<std::string, int>> places;
    const auto mark = [&](Element& element) {
        element.removed = true;
        places.emplace(element.Get()->GetParentID(), element.Get()->GetType());
    };
    for (const std::string& id : ids) {
        if (Element* element = FindElement(id)) mark(*element);
        // The keys are sorted by group and then by type, so the lists of one group lie side by
        // side, from type 0 on.
        for (auto ofGroup = elements.lower_bound({id, 0}); ofGroup != elements.end() && ofGroup->first.first == id;
             ++ofGroup)
            for (const auto& element : ofGroup->second) mark(*element);
    }
    const std::set<std::string> going(ids.begin(), ids.end());
    const auto isGoing = [&](const Group& group) { return going.count(group.id) > 0; };
    groups.erase(std::remove_if(groups.begin(), groups.end(), isGoing), groups.end());

    Elements gone;
    for (const auto& place : places) {
        Elements& there = elements[place];
        // Moves the marked elements to the back, while both parts keep their order: of A, B, C, D
        // with B and D marked it makes A, C, B, D.
        const auto firstGone =
            std::stable_partition(there.begin(), there.end(), [](const auto& element) { return !element->removed; });
        gone.insert(gone.end(), firstGone, there.end());
        there.erase(firstGone, there.end());
    }
    for (const auto& element : gone) {
        elementByID.erase(element->Get()->GetID());
        const auto [first, end] = elementByChannel.equal_range(element->GetChannel());
        // Other elements may have the same channel, so the entry is picked by its pointer. That
        // pointer is still valid here, because gone holds the element.
        elementByChannel.erase(std::find_if(first, end, [&](const auto& at) { return at.second == element.get(); }));
    }
    return gone;
}

namespace {

// One line for each topic: its key in the site's file, at a device or a camera, and who reads it.
void ReadTopics(const JsonNode& node, const std::string& id, Topics& topics)
{
    // A topic whose key is missing is not touched, here and in the lines below.
    if (node["faces"].IsThere()) topics.Get<FaceStore>(id) = ReadFaceStore(node["faces"]);
    // Either key is enough to enter the stream; a missing time limit becomes 0.
    if (node["streamKey"].IsThere() || node["timeLimit"].IsThere())
        topics.Get<LiveStream>(id) = {node["streamKey"].Text(), node["timeLimit"].Number(0), {}};
    if (node["http"].IsThere()) topics.Get<HttpAccess>(id) = ReadHttpAccess(node["http"]);
    if (node["recorder"].IsThere()) topics.Get<Recorder>(id) = ReadRecorder(node["recorder"]);
    if (node["recordings"].IsThere()) topics.Get<Recordings>(id) = ReadRecordings(node["recordings"]);
    if (node["tags"].IsThere()) topics.Get<Tags>(id) = ReadTags(node["tags"]);
    if (node["finds"].IsThere()) topics.Get<Intelligence>(id) = ReadIntelligence(node["finds"]);
    if (node["access"].IsThere()) topics.Get<DoorStore>(id) = ReadDoorStore(node["access"]);
    if (node["outputs"].IsThere()) topics.Get<OutputStore>(id) = ReadOutputStore(node["outputs"]);
    if (node["voice"].IsThere()) topics.Get<VoiceStore>(id) = ReadVoiceStore(node["voice"]);
    if (node["voiceChannels"].IsThere()) topics.Get<CameraVoice>(id) = ReadCameraVoice(node["voiceChannels"]);
    if (node["door"].IsThere()) topics.Get<CameraDoorRecord>(id) = ReadLink(node["door"]);
    if (node["dome"].IsThere()) topics.Get<Dome>(id) = ReadDome(node["dome"]);
    if (node["thermometry"].IsThere()) topics.Get<Thermometry>(id) = ReadThermometry(node["thermometry"]);
    if (node["hostPresets"].IsThere()) topics.Get<PtzMemory>(id) = ReadPtzMemory(node["hostPresets"]);
    if (node["abilities"].IsThere()) topics.Get<Abilities>(id) = ReadAbilities(node["abilities"]);
}

std::string ModelBlock(uint16_t model) // what the device SDK tells of a device as its block 1100
{
    // All zero but for bytes 172 and 173, which hold the model with its low byte first on any
    // machine: 300, which is 0x012C, is stored as 0x2C and 0x01.
    std::string block(180, '\0');
    qToLittleEndian(model, &block[172]);
    return block;
}

void ReadGroup(const JsonNode& node, Content& content)
{
    const Group group{node["id"].Identifier(), node["name"].Identifier()};
    content.groups.push_back(group);
    for (const JsonNode& item : node["channels"].Items()) {
        Channel channel{item["id"].Identifier(), item["name"].Identifier(), group.id, item["deviceID"].Identifier(),
            item["no"].Number(1), item["online"].Flag(true), item["enabled"].Flag(true), item["kind"].Number(0), {},
            item["playbackKind"].Number(0)};
        if (channel.no < 1 || channel.no > 65535) item["no"].Fail("not a channel's number"); // devices count on from it
        // The key that is there decides the type, and of several the last one tested wins. Without
        // any of them the channel keeps its default type.
        if (item["hears"].IsThere()) channel.type = kest7310::AudioElement;
        if (item["analyses"].IsThere()) channel.type = kest7310::TaskElement;
        if (item["task"].IsThere()) channel.type = kest7310::AnalyzeChannelElement;
        // The two texts are joined, so an item should have only one of these keys for the result
        // to be an id.
        channel.cameraID = item["hears"].Text() + item["analyses"].Text();
        channel.taskID = item["task"].Text();
        for (const JsonNode& feature : item["features"].Items()) channel.features.insert(feature.Identifier());
        // Content::Add knows the reason but not the place in the file, so its error is passed on
        // through the item.
        try {
            content.Add(channel);
            ReadTopics(item, channel.id, content.topics);
            // The device is there for certain, since Add would have thrown without it.
            if (channel.features.count("fisheye"))
                content.FindDevice(channel.deviceID)->blocks[{fisheyeBlock, channel.no}] = FisheyeBlock(Ceiling);
        } catch (const std::runtime_error& error) {
            item.Fail(error.what());
        }
    }
}

} // namespace

Content ReadContent(const QByteArray& json)
{
    Content content;
    const JsonNode root = ReadJson(json);
    for (const JsonNode& node : root["devices"].Items()) {
        auto device = std::make_shared<DeviceState>();
        device->data = {node["id"].Identifier(), node["name"].Identifier(), node["address"].Text(),
            node["serialNo"].Text(), node["version"].Text(), true, node["category"].Number(0), node["type"].Number(0),
            node["accessMode"].Number(2), node["reverseMode"].Number(1), node["linkType"].Number(0)};
        device->online = node["online"].Flag(true);
        // A model of 0, which also stands for a missing one, gives the device no such block.
        if (const int model = node["modelCode"].Number(0)) device->blocks[{1100, 0}] = ModelBlock(uint16_t(model));
        // A device without a serial number goes by its id instead.
        if (device->data.serialNo.empty()) device->data.serialNo = device->data.id;
        ReadTopics(node, device->data.id, content.topics);
        content.devices.push_back(device);
    }
    for (const JsonNode& node : root["groups"].Items()) ReadGroup(node, content);
    FillLinks(content);
    for (const JsonNode& node : root["faults"].Items()) {
        const std::vector<JsonNode> code = node["error"].Items();
        // A fault may do without an error: it can still delay a call, and Site::IsReached then
        // goes by whether the target is online.
        if (!code.empty() && code.size() != 2) node["error"].Fail("not a module and a code");
        // The default of -1 times never runs out, because Site::TakeFault counts down only from
        // numbers above 0.
        content.faults.push_back({{node["call"].Text(), node["target"].Text(), node["delayMs"].Number(0),
            code.empty() ? Fundo::Error::ErrorCode{} : Fundo::Error::ErrorCode{code[0].Number(0), code[1].Number(0)},
            node["times"].Number(-1), node["onlyAnswer"].Flag(false), node["everySeconds"].Number(0),
            node["forSeconds"].Number(0)}});
    }
    content.settings = root["settings"].Map();
    content.pictures = QString::fromStdString(root["pictures"].Text());
    content.visitors = QString::fromStdString(root["visitors"].Text());
    for (const JsonNode& node : root["deniedRights"].Items())
        content.deniedRights.emplace_back(node["module"].Number(0), node["right"].Number(0), node["id"].Text());
    return content;
}

} // namespace site
