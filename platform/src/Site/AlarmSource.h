// Raises alarms as the site's devices would: each has its own pictures and comes from a camera where it fits.
#pragma once
#include <QObject>
#include <condition_variable>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <random>
#include <string>
#include <thread>
#include <vector>

namespace kest7310 {
struct ICamera;
}
namespace protocol {
struct AlarmPictureInfo;
struct IntelAlarmInfoStruct;
}

namespace site {

void ForEachPicture( // of the records that a dashboard shows
    protocol::IntelAlarmInfoStruct& alarm, const std::function<void(protocol::AlarmPictureInfo&)>& visit);

class AlarmSource : public QObject { // for the GUI thread, where the alarms arrive; another one prepares them
    Q_OBJECT

public:
    explicit AlarmSource(QObject* parent = nullptr);
    ~AlarmSource() override;

    // The folder holds a JSON file for each alarm, and its pictures under the names that its records give as "url":
    //     {"eventType": 100103, "cameras": "hall|lobby", "weight": 2, "alarm": {"FaceContrast": ...}}
    // "cameras" is a regular expression for the names of the cameras that may see it, any when it is missing; "alarm"
    // an IntelAlarmInfoStruct. False: nothing has changed, and error tells the file and the place in it.
    bool Load(const QString& folder, QString* error);
    QStringList Names() const; // of the files, without their ending

    // One alarm, soon, from any camera of the site. False: there is no such alarm or camera.
    bool Raise(const QString& name, const std::string& cameraID);

    // A stream of alarms from the cameras that the site now has, as often as the files' weights say; or only of some
    // kinds, in the given shares. The first ones may come at once. False: none of these fits a camera.
    bool Start(double alarmsASecond, const std::map<int32_t, double>& shareByEventType = {}, int atOnce = 0);
    void Stop(); // no alarm follows, neither of the stream nor a single one

signals:
    void prepared(); // by the thread

private:
    struct File;
    struct Event;
    struct Stream;
    struct Order {
        std::shared_ptr<const File> file;
        const kest7310::ICamera* camera = nullptr; // null: none can see it now
    };
    void Run();
    std::shared_ptr<Event> Prepare(const Order& order);
    void Deliver();

    std::vector<std::shared_ptr<const File>> m_files;
    std::mt19937 m_random; // the thread's
    std::mutex m_mutex;    // guards all members from m_isEnding to m_events
    std::condition_variable m_changed;
    bool m_isEnding = false;
    int m_round = 0; // grows with each stop
    std::deque<Order> m_orders;
    std::unique_ptr<Stream> m_stream;
    std::deque<std::shared_ptr<Event>> m_events; // for the GUI thread
    std::thread m_thread;
};

} // namespace site
