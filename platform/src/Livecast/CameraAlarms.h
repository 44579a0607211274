// Alarms that go on for a while at a camera, such as motion: where they begin and when they end. Those that come once,
// with pictures, are an AlarmSource's.
#pragma once
#include "Kest7310/Kest7310.h"
#include <QObject>
#include <QTimer>
#include <map>
#include <memory>

namespace Livecast {

class CameraAlarms : public QObject { // GUI thread
    Q_OBJECT

public:
    static constexpr kest7310::Alarm::AlarmType motion = 3; // by itself, while somebody moves where it is watched for

    explicit CameraAlarms(QObject* parent = nullptr);
    ~CameraAlarms() override;

    // False: the site has no such camera, or the alarm is on, or off, already.
    bool Begin(const std::string& cameraID, kest7310::Alarm::AlarmType type, const QString& name);
    bool End(const std::string& cameraID, kest7310::Alarm::AlarmType type);

signals:
    void changed(const kest7310::StrGUID& channelID, const std::string& alarmID, kest7310::Alarm::AlarmType type,
        bool begins, const QString& name);

private:
    struct Watched;
    void WatchMotion();
    void EndLost();

    std::map<std::pair<std::string, kest7310::Alarm::AlarmType>, QString> m_running; // by camera; the names
    std::map<std::string, std::unique_ptr<Watched>> m_watched;
    QTimer m_watch;
};

} // namespace Livecast
