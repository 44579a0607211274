#include "Site/Doors.h"
#include "Site/JsonNode.h"
#include "Site/Tree.h"
#include <algorithm>
#include <stdexcept>

namespace site {

bool Door::Obey(const std::string& command)
{
    static constexpr struct {
        const char* command;
        State state;
    } commands[] = {{"OPEN", Open}, {"CLOSE", Closed}, {"ALWAYSOPEN", HeldOpen}, {"ALWAYSCLOSE", HeldClosed}};
    for (const auto& known : commands) {
        if (command != known.command) continue;
        m_state = known.state;
        m_since = std::chrono::steady_clock::now();
        return true;
    }
    return false;
}

Door::State Door::GetState() const
{
    const bool isShut = m_state == Open && std::chrono::steady_clock::now() - m_since > openFor;
    return isShut ? Closed : m_state;
}

Door* DoorStore::Find(const std::string& id)
{
    const auto door = std::find_if(doors.begin(), doors.end(), [&](const Door& each) { return each.id == id; });
    return door == doors.end() ? nullptr : &*door;
}

DoorStore ReadDoorStore(const JsonNode& node)
{
    DoorStore store;
    for (const JsonNode& item : node["doors"].Items()) {
        Door door;
        door.id = item["id"].Identifier();
        door.name = item["name"].Identifier();
        door.groupID = item["groupID"].Text();
        if (item["lock"].IsThere()) door.lock = item["lock"].Identifier();
        door.openFor = std::chrono::seconds(item["openSeconds"].Number(5));
        store.doors.push_back(door);
    }
    for (const JsonNode& command : node["commands"].Items()) store.commands.push_back(command.Identifier());
    store.hasIntercom = node["intercom"].Flag(false);
    store.tellsResults = node["tellsResults"].Flag(true);
    return store;
}

std::vector<DoorPlace> FindDoors()
{
    std::vector<DoorPlace> places;
    for (const Device& device : Site::Instance()->Devices())
        for (const Door& door : Site::Instance()->Get<DoorStore>(device.id).doors) places.push_back({device.id, door});
    return places;
}

void AddDoor(const std::string& deviceID, const Door& door)
{
    Site::Instance()->Change<DoorStore>(deviceID, [&](DoorStore& store) { store.doors.push_back(door); });
    Site::Instance()->Report({Change::PartAdded, door.id, deviceID});
}

void RemoveDoor(const std::string& deviceID, const std::string& doorID)
{
    Site::Instance()->Change<DoorStore>(deviceID, [&](DoorStore& store) {
        if (const Door* door = store.Find(doorID)) store.doors.erase(store.doors.begin() + (door - store.doors.data()));
    });
    Site::Instance()->Report({Change::PartRemoved, doorID, deviceID});
}

bool FillLink(CameraDoorRecord& link, const std::vector<DoorPlace>& doors, const std::vector<Group>& groups)
{
    link.groupName = link.route = link.doorName = link.doorID = {};
    if (link.groupKey.empty() && link.pointKey.empty()) return true;
    for (const Group& group : groups)
        if (group.id == link.groupKey) link.groupName = group.name;
    for (const DoorPlace& place : doors) {
        if (place.door.id != link.pointKey || place.door.groupID != link.groupKey) continue;
        link.route = place.deviceID;
        link.doorName = place.door.name;
        link.doorID = place.door.id;
        return true;
    }
    return false;
}

CameraDoorRecord ReadLink(const JsonNode& node)
{
    CameraDoorRecord link;
    link.groupKey = node["groupID"].Identifier();
    link.pointKey = node["id"].Identifier();
    return link;
}

void FillLinks(Content& content)
{
    std::vector<DoorPlace> doors;
    for (const auto& device : content.devices)
        for (const Door& door : content.topics.Get<DoorStore>(device->data.id).doors)
            doors.push_back({device->data.id, door});
    for (const std::string& id : content.topics.Keepers<CameraDoorRecord>())
        if (!FillLink(content.topics.Get<CameraDoorRecord>(id), doors, content.groups))
            throw std::runtime_error("no such door for \"" + id + "\"");
}

} // namespace site
