// The doors of a device, how they stand, and what the device lets a client do with them.
#pragma once
#include "Kest7310/Records.h"
#include <chrono>
#include <string>
#include <vector>

namespace site {

class JsonNode;
struct Content;
struct Group;

struct Door {
    enum State { Closed, Open, HeldOpen, HeldClosed };
    std::string id, name;
    std::string groupID;         // in which it is offered for cameras to be linked to; empty: in none
    std::string lock = "online"; // as the device tells of it, or "offline"
    std::chrono::seconds openFor{5};

    bool Obey(const std::string& command); // "OPEN", "CLOSE", "ALWAYSOPEN", "ALWAYSCLOSE"; false: it knows no such one
    State GetState() const;                // an open door falls shut by itself

private:
    State m_state = Closed;
    std::chrono::steady_clock::time_point m_since;
};

struct DoorStore {
    std::vector<Door> doors;
    std::vector<std::string> commands; // told by the device: "open", "close", "alwaysOpen", "resume" and others
    bool hasIntercom = false;          // clients show controls for calls
    bool tellsResults = true;          // false: its replies to commands are empty

    Door* Find(const std::string& id); // null when unknown
};
DoorStore ReadDoorStore(const JsonNode& node); // throws std::runtime_error with the place and the reason

struct DoorPlace {
    std::string deviceID;
    Door door;
};
std::vector<DoorPlace> FindDoors();                          // of all devices
void AddDoor(const std::string& deviceID, const Door& door); // both are told by Site::changed
void RemoveDoor(const std::string& deviceID, const std::string& doorID);

// Takes what else a link tells from the door that it names, or empties it when it names none. False: no such door.
bool FillLink(CameraDoorRecord& link, const std::vector<DoorPlace>& doors, const std::vector<Group>& groups);
CameraDoorRecord ReadLink(const JsonNode& node); // of a camera, in its site's file; both throw std::runtime_error
void FillLinks(Content& content);

} // namespace site
