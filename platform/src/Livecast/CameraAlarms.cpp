/*
 * Keeps the alarms that are going on at cameras and emits changed when one begins or ends. Alarms
 * enter and leave m_running only through Begin and End, whether these are called from outside or
 * by the motion watch. A timer runs that watch every 200 ms: it first ends the alarms of cameras
 * that aren't online, then compares the steps in each camera's scene with the area to be watched.
 */
#include "Livecast/CameraAlarms.h"
#include "Livecast/Scene.h"
#include "Site/Intelligence.h"
#include "Site/Site.h"

namespace Livecast {

using site::Site;

struct CameraAlarms::Watched {
    Scene scene;
    QDateTime lastMotion;
};

CameraAlarms::CameraAlarms(QObject* parent) : QObject(parent)
{
    connect(&m_watch, &QTimer::timeout, this, &CameraAlarms::WatchMotion);
    m_watch.start(200);
}

CameraAlarms::~CameraAlarms() = default;

// Made from the camera and the type alone, so the end of an alarm carries the same ID as its
// beginning.
static std::string NameAlarm(const std::string& cameraID, int type) { return cameraID + "-" + std::to_string(type); }

bool CameraAlarms::Begin(const std::string& cameraID, kest7310::Alarm::AlarmType type, const QString& name)
{
    // The insertion is also the test for a running alarm: it fails if there is one, and the first
    // name stays.
    if (!Site::Instance()->FindCamera(cameraID) || !m_running.insert({{cameraID, type}, name}).second) return false;
    emit changed(cameraID, NameAlarm(cameraID, type), type, true, name);
    return true;
}

bool CameraAlarms::End(const std::string& cameraID, kest7310::Alarm::AlarmType type)
{
    const auto alarm = m_running.find({cameraID, type});
    if (alarm == m_running.end()) return false;
    // Copied because the erasing destroys it. The signal comes after that, so whoever receives it
    // can begin the alarm again.
    const QString name = alarm->second;
    m_running.erase(alarm);
    emit changed(cameraID, NameAlarm(cameraID, type), type, false, name);
    return true;
}

void CameraAlarms::WatchMotion()
{
    EndLost();
    const QDateTime now = QDateTime::currentDateTime();
    std::vector<QLineF> steps;
    for (const std::string& id : Site::Instance()->Keepers<site::Intelligence>()) {
        const kest7310::ICamera* camera = Site::Instance()->FindCamera(id);
        const QRectF area = Site::Instance()->Get<site::Intelligence>(id).motionArea;
        if (!camera || area.isEmpty() || !camera->IsOnline()) continue;
        auto& watched = m_watched[id];
        // The scene is made once for a camera and kept for later rounds. lastMotion starts
        // invalid, for which msecsTo gives 0, so a camera without any motion yet doesn't reach
        // End.
        if (!watched) watched.reset(new Watched{Scene(id, camera->GetName()), {}});
        // Without the pictures of people, for which the GUI thread would wait.
        watched->scene.FindSteps(steps, double(now.toMSecsSinceEpoch()) / 1000);
        for (const QLineF& step : steps)
            if (area.contains(step.p2())) watched->lastMotion = now;
        // After a last step at 10.0 s the alarm lasts through 12.0 s and ends in the first round
        // later than that. Begin and End ignore repeated calls, so each round may call them.
        const int calmMs = 2000; // who pauses still counts as moving
        if (watched->lastMotion == now) Begin(id, motion, "Motion");
        else if (watched->lastMotion.msecsTo(now) > calmMs) End(id, motion);
    }
}

void CameraAlarms::EndLost() // whoever is gone or offline reports nothing more
{
    // Goes through a copy, because End erases from m_running during the loop.
    for (const auto& alarm : std::map(m_running))
        if (!Site::Instance()->IsOnline(alarm.first.first)) End(alarm.first.first, alarm.first.second);
}

} // namespace Livecast
