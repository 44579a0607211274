// What the client asks of the simulated site, beside the host's libraries. With a real host, SimulatedSite.cpp is the
// one file to replace: no other knows of the simulation.
#pragma once
#include "Kest7310/Kest7310.h"
#include <QVariant>
#include <functional>
#include <map>
#include <vector>

class QObject;

namespace SimulatedSite {

// The first thing that the client does with its QApplication: devices and cameras, what the alarms are made of, and the
// host's look. False: error tells the file and the place in it.
bool Load(const QString& file, const QString& alarmFolder, QString* error);

// Raises alarms for the dashboard. Kinds: how often each code comes; empty: all codes. False: none fits a camera.
bool StartAlarms(double perSecond, const std::map<int32_t, double>& kinds);
void StopAlarms();

// Calls heard for each alarm that begins or ends at a camera, such as motion, as long as the listener lives.
using AlarmHeard = std::function<void(const kest7310::StrGUID& cameraID, const std::string& alarmID,
    kest7310::Alarm::AlarmType type, bool begins, const QString& name)>;
void ListenToAlarms(QObject* listener, const AlarmHeard& heard);

// The user's settings. The host's libraries read them, too, by the same names.
QVariant GetSetting(const QString& name); // invalid until it is set
void SetSetting(const QString& name, const QVariant& value);
void ListenToSetting(const QString& name, QObject* listener, const std::function<void()>& changed);

std::vector<kest7310::ICamera*> FindCameras(const std::string& groupID);
bool CanTurn(const std::string& cameraID);
// The element itself, or a microphone of its device: if there is one, of its channel. Null: none.
kest7310::IAudioInput* FindMicrophone(kest7310::IElement& element);

// What recorders offer. Times are seconds since 1970.
bool ServesHttp(const std::string& deviceID);
std::string FindHttpAddress(const kest7310::ICamera& camera, int64_t begin, int64_t end); // where a record is fetched
std::vector<std::string> FindAlarmPictures(const std::string& cameraID, int64_t begin, int64_t end);

} // namespace SimulatedSite
