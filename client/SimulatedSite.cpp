/*
 * Gives the client static functions for a simulated site, so that callers needn't know its parts.
 * Calls are passed on to the shared Site and AlarmSource or to helpers of the site; FindMicrophone
 * adds a search of its own. Load reads both the site and the alarms, so it belongs before the
 * calls that rely on them.
 */
#include "SimulatedSite.h"
#include "Livecast/CameraAlarms.h"
#include "Site/AlarmSource.h"
#include "Site/Dome.h"
#include "Site/Host.h"
#include "Site/HttpAccess.h"
#include "Site/Recordings.h"
#include "Site/Site.h"

using site::Site;

static site::AlarmSource& Alarms() { return *Fundo::CSingleton<site::AlarmSource>::Instance(); }

bool SimulatedSite::Load(const QString& file, const QString& alarmFolder, QString* error)
{
    // The alarms are loaded only once the site is, and the look is installed only when both have
    // succeeded.
    if (!Site::Instance()->Load(file, error) || !Alarms().Load(alarmFolder, error)) return false;
    site::InstallLook();
    return true;
}

bool SimulatedSite::StartAlarms(double perSecond, const std::map<int32_t, double>& kinds)
{
    const int atOnce = 24; // fill the dashboard's strips
    return Alarms().Start(perSecond, kinds, atOnce);
}

void SimulatedSite::StopAlarms() { Alarms().Stop(); }

void SimulatedSite::ListenToAlarms(QObject* listener, const AlarmHeard& heard)
{
    auto* alarms = new Livecast::CameraAlarms(listener);
    QObject::connect(alarms, &Livecast::CameraAlarms::changed, listener, heard);
}

QVariant SimulatedSite::GetSetting(const QString& name) { return Site::Instance()->Setting(name); }
void SimulatedSite::SetSetting(const QString& name, const QVariant& value)
{
    Site::Instance()->SetSetting(name, value);
}

void SimulatedSite::ListenToSetting(const QString& name, QObject* listener, const std::function<void()>& changed)
{
    // The lambda copies name and changed, so neither has to outlive this call. With listener as
    // its context, the connection ends when that is destroyed.
    QObject::connect(Site::Instance(), &Site::changed, listener, [=](const site::Change& change) {
        if (change.kind == site::Change::SettingChanged && change.id == name.toStdString()) changed();
    });
}

std::vector<kest7310::ICamera*> SimulatedSite::FindCameras(const std::string& groupID)
{
    return Site::Instance()->Cameras(groupID);
}

bool SimulatedSite::CanTurn(const std::string& cameraID) { return site::Turns(cameraID); }

// Gives the element itself if it is a microphone, else one of the same device: preferably that
// with the same channel number, otherwise the first found. For a camera on channel 3, microphones
// on 1 and 3 give the one on 3, while those on 1 and 2 give the one on 1. Null if the device has
// none, which callers have to expect.
kest7310::IAudioInput* SimulatedSite::FindMicrophone(kest7310::IElement& element)
{
    auto* found = dynamic_cast<kest7310::IAudioInput*>(&element);
    if (found) return found;
    for (const site::Group& group : Site::Instance()->Groups())
        for (kest7310::IElement* other : Site::Instance()->Elements(kest7310::AudioElement, group.id)) {
            if (other->GetDeviceID() != element.GetDeviceID()) continue;
            const bool isNearest = other->GetChannelRecord().channelNo == element.GetChannelRecord().channelNo;
            if (!found || isNearest) found = dynamic_cast<kest7310::IAudioInput*>(other);
            if (isNearest) return found;
        }
    return found;
}

bool SimulatedSite::ServesHttp(const std::string& deviceID)
{
    return !Site::Instance()->Get<site::HttpAccess>(deviceID).user.empty();
}

std::string SimulatedSite::FindHttpAddress(const kest7310::ICamera& camera, int64_t begin, int64_t end)
{
    return site::PlaybackAddress(camera, begin, end);
}

std::vector<std::string> SimulatedSite::FindAlarmPictures(const std::string& cameraID, int64_t begin, int64_t end)
{
    return site::FindAlarmPictures(cameraID, begin, end);
}
