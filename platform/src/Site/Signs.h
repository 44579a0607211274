// What a camera sees of the devices around it.
#pragma once
#include "Site/Doors.h"

namespace kest7310 {
struct ICamera;
}

namespace site {

struct Sign {
    enum Kind { Door, Lock, Output, Lamp, Siren, Loudspeaker } kind;
    std::string name;                             // empty: the kind says enough
    site::Door::State state = site::Door::Closed; // only of a door
};
// The doors of its device, and the one that it is linked to; all else as long as it is on.
std::vector<Sign> FindSigns(const kest7310::ICamera& camera);

} // namespace site
