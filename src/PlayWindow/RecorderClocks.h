// What time it is for recorders: their records go by their own clocks, which may be wrong.
#pragma once
#include "PlayWindow/AskDevice.h"
#include <QDate>
#include <QObject>
#include <map>
#include <set>

namespace KestPlayWindow {

// Each recorder is asked once in some minutes, for all windows, and again when it was logged in anew. GUI thread.
class RecorderClocks : public QObject {
    Q_OBJECT

public:
    using Clock = std::function<int64_t()>; // ms, from any moment on; any thread
    explicit RecorderClocks(Clock uptime);
    static RecorderClocks* Instance();

    // Seconds since 1970, as it was when you asked. It waits for a recorder whose clock isn't known.
    DeviceAnswer<int64_t> Ask(QWidget* parent, const std::string& deviceID);
    void AskEarly(const std::string& deviceID);                         // in the background: somebody may want it soon
    std::optional<int64_t> GetAhead(const std::string& deviceID) const; // seconds before our clock, as it told last
    QDate GetToday(const std::string& deviceID) const;                  // our day, unless it has told its time

signals:
    void Answered(); // a question that was asked early

private:
    struct Answer {
        int login;
        int64_t time, uptime; // when it came
        int64_t ahead;        // of our clock then
    };
    static std::optional<Answer> ReadDeviceTime(int login, const Clock& uptime); // waits for the device
    std::optional<int64_t> Find(const std::string& deviceID, int login) const;

    const Clock m_uptime;
    std::map<std::string, Answer> m_answers; // by device
    std::set<std::string> m_asked;           // early, and it hasn't answered yet
};

} // namespace KestPlayWindow
