// A simulated camera that turns: where it looks, how it moves, what it keeps, and what it was told.
#pragma once
#include "Site/View.h"
#include <array>
#include <chrono>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace site {

class JsonNode;

struct DomeOrder {        // a call to the camera, as it has arrived there
    const char* call;     // of its stream; "ControlStop" for a stop
    uint32_t command = 0; // of the device SDK; 0 in calls that have none
    int value = 0;        // speed, or number of the preset, patrol or pattern
    bool isDone = false;  // else it was refused
    std::chrono::system_clock::time_point time{};
};

struct DomeLook { // what its picture shows
    View view;
    double blur = 0;                 // 0 sharp to 1
    double brightness = 1;           // times
    std::array<double, 4> exposed{}; // region that the brightness follows: left, top, right, bottom, as fractions
    std::set<std::string> running;
};

class Dome { // Advance comes before everything else: whoever calls brings the camera up to date
public:
    using Time = std::chrono::system_clock::time_point;
    struct Preset {
        View view;
        std::string name; // empty where the host keeps the names
    };
    struct PatrolPoint {
        int preset = 0, dwell = 0, speed = 0; // seconds; 1 to 40
    };

    bool isThere = false;
    std::string turns;           // of a fixed camera: the dome that it turns to what is framed in its picture
    std::set<std::string> lacks; // calls of the stream that the camera does not know
    std::map<uint32_t, Preset> presets;
    std::map<int, std::vector<PatrolPoint>> patrols;
    std::map<int, std::vector<View>> patterns; // as it was steered, 20 views a second
    std::vector<DomeOrder> orders;
    std::set<std::string> running; // switches that are on, under the names that the picture shows

    void Advance(Time now);
    DomeLook Look() const;
    View LookBack(Time time) const; // where it looked then; before its first movement, at its home

    // With the numbers of the device SDK. Only a stop or a limit ends a movement. Patrols and patterns wait for its
    // end, then go on; whatever else turns the camera ends with its start. False: the camera does not know the command,
    // the preset, the patrol or the pattern, or no preset of the patrol.
    bool Steer(uint32_t command, bool isStop, int speed);
    bool GoTo(uint32_t preset);
    bool Patrol(int number);
    bool Pattern(int number);
    void Record(int pattern);                    // 0 ends it
    void StopRound(const std::string& name);     // "Patrol 2"; "Pattern": any
    bool PatrolPresets(const std::string& name); // all of them, in their order; false: there is none
    bool Runs(const std::string& name) const { return m_round && m_name == name; }
    int GetLockTime() const { return Runs("Automatic cruise") ? 300 : 0; } // seconds

    void Switch(const std::string& name, bool on);
    bool Turn(const View& view); // goes there and stops exactly there; false: it is fixed
    // With a part of what is seen; drawn backwards, the camera sees so much more than this.
    bool Fill(const View& seen, double x1, double y1, double x2, double y2);
    bool Follow(double x1, double y1, double x2, double y2); // whoever walks there, also at a point; false: nobody
    void Expose(double x1, double y1, double x2, double y2) { m_exposed = {x1, y1, x2, y2}; }
    void Measure(bool on) { m_measuring = on ? 5 : 0; } // tells the distance for some seconds
    void Focus();
    void ResetLens();
    void Park(int seconds); // unsteered for so long it goes back to where it looks now; 0: no more

    void Place(const View& view); // at once: its home

private:
    enum Round { None, Patrolling, Repeating, Following };
    void Move(Time until);
    void Halt();
    void Begin(Round round, const std::string& name);
    void Step(double seconds);
    void Remember();
    void GoOn(double seconds);
    bool Approach(const View& view, double degrees);
    bool IsStill() const;

    Time m_time{};
    View m_view;
    std::vector<std::pair<Time, View>> m_past; // where it has looked, each view from its time on; the first is its home
    double m_right = 0, m_down = 0, m_closer = 0, m_nearer = 0, m_brighter = 0; // speeds, -7 to 7
    bool m_isScanning = false;
    std::optional<View> m_goal;

    Round m_round = None;
    std::string m_name; // of the round
    int m_patrol = 0;   // 0: through m_points
    std::vector<PatrolPoint> m_points;
    std::vector<View> m_repeated;
    size_t m_next = 0;     // point, view or walker
    double m_waited = 0;   // there, in seconds
    int m_recording = 0;   // pattern
    double m_recorded = 0; // seconds since the last view

    double m_focus = 0, m_iris = 0;        // sharp at 0; steps of twice the light
    double m_hunting = 0, m_measuring = 0; // seconds to go
    std::array<double, 4> m_exposed{};
    double m_parkAfter = 0, m_idle = 0; // seconds
    View m_home;
};

void LetPass(std::chrono::milliseconds time); // for all domes at once: nobody waits until they are there
bool Turns(const std::string& cameraID);
std::optional<DomeLook> FindLook(const std::string& cameraID); // now; empty: the camera doesn't turn
// What a picture of that moment shows, in ms since 1970 by the recorder's clock.
std::optional<DomeLook> FindLook(const std::string& cameraID, int64_t time);
// A call to the camera, which may be late, refuse it, or not know it. Obey runs under the site's lock and returns false
// when it can't be done.
bool AskDome(DomeOrder order, const std::string& cameraID, const std::function<bool(Dome&)>& obey);
Dome ReadDome(const JsonNode& node);

} // namespace site
