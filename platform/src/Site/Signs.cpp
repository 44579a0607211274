/*
 * Gathers what is to be seen around a camera at this moment from the topics of its device, from a
 * linked door and from one of the device's blocks. The stores are copied out of the Site one after
 * another, so the result is no single snapshot.
 */
#include "Site/Signs.h"
#include "Site/Outputs.h"
#include "Site/Site.h"
#include "Site/Voice.h"

std::vector<site::Sign> site::FindSigns(const kest7310::ICamera& camera)
{
    Site* const site = Site::Instance();
    const std::string deviceID = camera.GetDeviceID();
    std::vector<Sign> signs;

    const DoorStore own = site->Get<DoorStore>(deviceID);
    for (const Door& door : own.doors) signs.push_back({Sign::Door, door.name, door.GetState()});
    const CameraDoorRecord link = camera.GetDoorRecord();
    // The doors of the camera's own device are listed already, so a link to one of them must not
    // add it again.
    if (link.route != deviceID) {
        DoorStore linked = site->Get<DoorStore>(link.route);
        if (const Door* door = linked.Find(link.doorID)) signs.push_back({Sign::Door, door->name, door->GetState()});
    }

    const std::string alarmHost = site->Block(deviceID, 1191, -1);
    // A device without this block gives an empty string, and SetBlock takes any length, so the
    // size is checked before bytes 4 and 5 are read.
    if (alarmHost.size() > 5 && alarmHost[4]) signs.push_back({Sign::Lock, {}});
    if (alarmHost.size() > 5 && alarmHost[5]) signs.push_back({Sign::Lamp, {}});
    const OutputStore outputs = site->Get<OutputStore>(deviceID);
    if (outputs.isLightOn) signs.push_back({Sign::Lamp, {}});
    if (outputs.isSirenOn) signs.push_back({Sign::Siren, {}});
    for (const Output& output : outputs.outputs)
        if (output.isOn && !output.isRemoved) signs.push_back({Sign::Output, output.name});
    if (IsTalkSeen(camera)) signs.push_back({Sign::Loudspeaker, {}});
    return signs;
}
