#include "Site/Dome.h"
#include "QXNetSDK/PtzRecords.h"
#include "Site/JsonNode.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include "Site/Walkers.h"
#include <algorithm>
#include <atomic>
#include <cmath>

namespace site {

using namespace std::chrono_literals;

constexpr Fundo::Error::ErrorCode nobodyThere{50, 3601}, noPresetThere{50, 3602};

constexpr double lowest = 90, farthest = 8; // it looks down to its foot, and so many times closer
constexpr double recordStep = .05;          // seconds
constexpr double quickly = 120;             // degrees a second
constexpr auto pastStep = 100ms;            // between two views of a movement that are remembered

static std::atomic<int64_t> s_passed; // ms that nobody has waited for

void LetPass(std::chrono::milliseconds time) { s_passed += time.count(); }

static std::vector<Walker> FindWalkers(Dome::Time time)
{
    return FindWalkers(std::chrono::duration<double>(time.time_since_epoch()).count());
}

void Dome::Advance(Time now)
{
    now += std::chrono::milliseconds(s_passed);
    if (m_time != Time() && now - m_time > 2min) Move(m_time + 1min); // nobody has looked for long: it has come to rest
    m_time = std::max(m_time, now - 1min);
    Move(now);
}

void Dome::Move(Time until)
{
    while (m_time < until) {
        Remember();
        const Time next = IsStill() ? until : std::min(until, m_time + 10ms);
        const double seconds = std::chrono::duration<double>(next - m_time).count();
        m_time = next;
        if (!IsStill()) Step(seconds);
    }
}

static bool IsSame(const View& a, const View& b) { return a.pan == b.pan && a.tilt == b.tilt && a.zoom == b.zoom; }

void Dome::Place(const View& view)
{
    m_view = view;
    m_past.clear();
}

void Dome::Remember()
{
    const size_t most = 100'000; // nearly three hours of movement
    if (!m_past.empty()) {
        const auto& [time, view] = m_past.back();
        if (IsSame(view, m_view) || (!IsStill() && m_time - time < pastStep)) return;
    }
    if (m_past.size() == most) m_past.erase(m_past.begin() + 1, m_past.begin() + most / 2);
    m_past.emplace_back(m_time, m_view);
}

View Dome::LookBack(Time time) const
{
    const auto next = std::upper_bound(
        m_past.begin(), m_past.end(), time, [](Time moment, const auto& past) { return moment < past.first; });
    if (m_past.empty()) return m_view;
    if (next == m_past.begin()) return next->second;
    if (next == m_past.end()) return m_past.back().second;
    const auto& [begin, from] = *(next - 1);
    const auto& [end, to] = *next;
    if (end - begin > 2 * pastStep) return from; // it stood still
    const double part = std::chrono::duration<double>(time - begin) / (end - begin);
    return {
        {std::fmod(from.pan + TurnTo(from.pan, to.pan) * part + 360, 360), from.tilt + (to.tilt - from.tilt) * part},
        from.zoom + (to.zoom - from.zoom) * part};
}

bool Dome::IsStill() const
{
    return !m_right && !m_down && !m_closer && !m_nearer && !m_brighter && !m_goal && !m_round && !m_recording
        && m_hunting <= 0 && m_measuring <= 0 && !m_parkAfter;
}

void Dome::Step(double seconds)
{
    m_focus = std::clamp(m_focus + m_nearer * seconds / 7, -1., 1.);
    m_iris = std::clamp(m_iris + m_brighter * seconds / 4, -2., 2.);
    m_hunting = std::max(0., m_hunting - seconds);
    m_measuring = std::max(0., m_measuring - seconds);

    if (m_right || m_down || m_closer) {
        const double degrees = 10 * seconds / m_view.zoom; // at speed 1
        m_view.pan = std::fmod(m_view.pan + m_right * degrees + 360, 360);
        m_view.tilt = std::clamp(m_view.tilt + m_down * degrees, 0., lowest);
        m_view.zoom = std::clamp(m_view.zoom * std::exp2(m_closer * seconds / 4), 1., farthest);
        m_idle = 0;
    } else if (m_goal) {
        if (Approach(*m_goal, quickly * seconds)) m_goal.reset();
    } else {
        GoOn(seconds);
    }

    if (m_recording && (m_recorded += seconds) >= recordStep) {
        m_recorded -= recordStep;
        patterns[m_recording].push_back(m_view);
    }
    m_idle = m_goal || m_round ? 0 : m_idle + seconds;
    if (m_parkAfter && m_idle >= m_parkAfter) m_goal = m_home;
}

// At most so many degrees in each direction. True: it is there.
bool Dome::Approach(const View& view, double degrees)
{
    const auto limit = [degrees](double way) { return std::clamp(way, -degrees, degrees); };
    const double right = TurnTo(m_view.pan, view.pan), down = view.tilt - m_view.tilt;
    const double closer = std::log2(view.zoom / m_view.zoom), steps = degrees / 40;
    if (std::abs(right) <= degrees && std::abs(down) <= degrees && std::abs(closer) <= steps) {
        m_view = view;
        return true;
    }
    m_view.pan = std::fmod(m_view.pan + limit(right) + 360, 360);
    m_view.tilt += limit(down);
    m_view.zoom *= std::exp2(std::clamp(closer, -steps, steps));
    return false;
}

void Dome::GoOn(double seconds)
{
    switch (m_round) {
    case None: return;
    case Patrolling: {
        const auto& points = m_patrol ? patrols[m_patrol] : m_points; // somebody may have changed it
        if (points.empty()) return;
        const PatrolPoint& point = points[m_next % points.size()];
        const auto preset = presets.find(uint32_t(point.preset));
        const double degrees = 4 * std::max(1, point.speed) * seconds;
        const bool isThere = preset == presets.end() || Approach(preset->second.view, degrees);
        if (!isThere) return;
        m_waited += seconds;
        if (preset != presets.end() && m_waited < point.dwell) return;
        ++m_next;
        m_waited = 0;
        return;
    }
    case Repeating: {
        const View& recorded = m_repeated[m_next % m_repeated.size()];
        const bool isFar = std::abs(TurnTo(m_view.pan, recorded.pan)) + std::abs(m_view.tilt - recorded.tilt) > 8;
        Approach(recorded, quickly * seconds);
        if (isFar || (m_waited += seconds) < recordStep) return;
        ++m_next;
        m_waited -= recordStep;
        return;
    }
    case Following: {
        const Walker walker = FindWalkers(m_time)[m_next];
        const double zoom = .18 * walker.distance; // the person fills half of the picture's height
        Approach({walker.middle, std::clamp(zoom, 1., farthest)}, quickly * seconds);
    }
    }
}

DomeLook Dome::Look() const
{
    DomeLook look{m_view, std::abs(m_focus), std::exp2(m_iris), m_exposed, running};
    if (m_hunting > 0) look.blur = std::abs(std::sin(6 * m_hunting)) * std::min(1., m_hunting);
    if (running.count("Light")) look.brightness *= 1.2;
    if (m_isScanning) look.running.insert("Scan");
    if (m_round) look.running.insert(m_name);
    if (m_recording) look.running.insert("Records pattern " + std::to_string(m_recording));
    if (m_measuring > 0) {
        const double metres = DomeHeight / std::tan(std::clamp(m_view.tilt, 1., 89.) * M_PI / 180);
        look.running.insert("Distance " + std::to_string(int(metres)) + " m");
    }
    if (m_parkAfter) look.running.insert("Parks after " + std::to_string(int(m_parkAfter)) + " s");
    return look;
}

void Dome::Switch(const std::string& name, bool on)
{
    if (on) running.insert(name);
    else running.erase(name);
}

bool Dome::Steer(uint32_t command, bool isStop, int speed)
{
    if (!turns.empty()) return false; // it is fixed
    const double rate = isStop ? 0 : std::clamp(speed, 1, 7);
    m_idle = 0;
    if (!isStop && command >= PtzCommand::ZoomIn && command <= PtzCommand::Scan) {
        if (m_isScanning) m_right = 0;
        m_isScanning = false;
        m_goal.reset();
        if (m_round == Following) m_round = None;
    }
    switch (command) {
    case PtzCommand::Light: Switch("Light", !isStop); return true;
    case PtzCommand::Wiper: Switch("Wiper", !isStop); return true;
    case PtzCommand::ZoomIn:
    case PtzCommand::ZoomOut: m_closer = command == PtzCommand::ZoomIn ? rate : -rate; return true;
    case PtzCommand::FocusNear:
    case PtzCommand::FocusFar: m_nearer = command == PtzCommand::FocusNear ? rate : -rate; return true;
    case PtzCommand::IrisOpen:
    case PtzCommand::IrisClose: m_brighter = command == PtzCommand::IrisOpen ? rate : -rate; return true;
    case PtzCommand::Menu: Switch("Menu", !running.count("Menu")); return true;
    default:
        if (command < PtzCommand::Up || command > PtzCommand::Scan) return false;
        static const int right[]{0, 0, -1, 1, -1, 1, -1, 1, 1}, down[]{-1, 1, 0, 0, -1, -1, 1, 1, 0};
        m_right = rate * right[command - PtzCommand::Up];
        m_down = rate * down[command - PtzCommand::Up];
        m_isScanning = command == PtzCommand::Scan && !isStop;
        return true;
    }
}

bool Dome::Turn(const View& view)
{
    if (!turns.empty()) return false;
    Halt();
    m_goal =
        View{{std::fmod(view.pan + 360, 360), std::clamp(view.tilt, 0., lowest)}, std::clamp(view.zoom, 1., farthest)};
    return true;
}

bool Dome::GoTo(uint32_t preset)
{
    const auto found = presets.find(preset);
    return found != presets.end() && Turn(found->second.view);
}

void Dome::Halt()
{
    m_round = None;
    m_goal.reset();
    m_right = m_down = m_closer = 0;
    m_isScanning = false;
    m_idle = m_waited = 0;
    m_next = 0;
}

void Dome::Begin(Round round, const std::string& name)
{
    Halt();
    m_round = round;
    m_name = name;
}

void Dome::StopRound(const std::string& name)
{
    if (m_name == name || m_name.rfind(name + " ", 0) == 0) m_round = None;
}

bool Dome::Patrol(int number)
{
    const auto isSet = [this](const PatrolPoint& point) { return presets.count(uint32_t(point.preset)) > 0; };
    const auto patrol = patrols.find(number);
    if (patrol == patrols.end() || std::none_of(patrol->second.begin(), patrol->second.end(), isSet)) return false;
    Begin(Patrolling, "Patrol " + std::to_string(number));
    m_patrol = number;
    return true;
}

bool Dome::PatrolPresets(const std::string& name)
{
    if (presets.empty()) return Site::Fail(noPresetThere);
    Begin(Patrolling, name);
    m_patrol = 0;
    m_points.clear();
    for (const auto& preset : presets) m_points.push_back({int(preset.first), 3, 20});
    return true;
}

bool Dome::Pattern(int number)
{
    const auto pattern = patterns.find(number);
    if (pattern == patterns.end() || pattern->second.empty()) return false;
    Begin(Repeating, "Pattern " + std::to_string(number));
    m_repeated = pattern->second;
    return true;
}

void Dome::Record(int pattern)
{
    m_recording = pattern;
    m_recorded = 0;
    if (pattern) patterns[pattern] = {m_view};
}

bool Dome::Fill(const View& seen, double x1, double y1, double x2, double y2)
{
    const double part = std::max(std::abs(x2 - x1), std::abs(y2 - y1));
    const double closer = part < .01 ? 1 : x2 < x1 ? part : 1 / part;
    return Turn({LookThrough(seen, (x1 + x2) / 2, (y1 + y2) / 2), seen.zoom * closer});
}

bool Dome::Follow(double x1, double y1, double x2, double y2)
{
    if (!turns.empty()) return false;
    const bool isPoint = std::max(std::abs(x2 - x1), std::abs(y2 - y1)) < .01;
    const auto walkers = FindWalkers(m_time);
    for (size_t i = 0; i < walkers.size(); ++i) {
        const PicturePoint point = Project(m_view, walkers[i].middle);
        const double tall = isPoint ? 1.4 * m_view.zoom / walkers[i].distance : 0, wide = tall / 6; // half of the body
        const bool isFramed = point.isAhead && point.x + wide > std::min(x1, x2) && point.x - wide < std::max(x1, x2)
            && point.y + tall > std::min(y1, y2) && point.y - tall < std::max(y1, y2);
        if (!isFramed) continue;
        Begin(Following, "Follows a person");
        m_next = i;
        return true;
    }
    return Site::Fail(nobodyThere);
}

void Dome::Focus()
{
    m_focus = 0;
    m_hunting = 1.5;
}

void Dome::ResetLens() // it goes on turning
{
    if (turns.empty()) m_view.zoom = 1;
    Focus();
    m_iris = 0;
    m_exposed = {};
}

void Dome::Park(int seconds)
{
    m_parkAfter = seconds;
    m_idle = 0;
    m_home = m_view;
}

bool Turns(const std::string& cameraID)
{
    bool does = false;
    Site::Instance()->Change<Dome>(cameraID, [&](const Dome& dome) { does = dome.isThere && dome.turns.empty(); });
    return does;
}

std::optional<DomeLook> FindLook(const std::string& cameraID)
{
    std::optional<DomeLook> look;
    Site::Instance()->Change<Dome>(cameraID, [&](Dome& dome) {
        dome.Advance(std::chrono::system_clock::now());
        if (dome.isThere) look = dome.Look();
    });
    return look;
}

std::optional<DomeLook> FindLook(const std::string& cameraID, int64_t time)
{
    const std::chrono::milliseconds age(CameraTime(cameraID) - time);
    if (age < 1s) return FindLook(cameraID);
    std::optional<DomeLook> look;
    Site::Instance()->Change<Dome>(cameraID, [&](Dome& dome) {
        const auto now = std::chrono::system_clock::now();
        dome.Advance(now);
        if (dome.isThere) look.emplace().view = dome.LookBack(now + std::chrono::milliseconds(s_passed) - age);
    });
    return look;
}

bool AskDome(DomeOrder order, const std::string& cameraID, const std::function<bool(Dome&)>& obey)
{
    Site* const site = Site::Instance();
    bool hasArrived = false;
    const auto log = [&](const std::function<bool(Dome&)>& act) {
        site->Change<Dome>(cameraID, [&](Dome& dome) {
            order.time = std::chrono::system_clock::now();
            dome.Advance(order.time);
            order.isDone = dome.isThere && !dome.lacks.count(order.call) && act(dome);
            dome.orders.push_back(order);
            if (dome.orders.size() > 100'000) dome.orders.erase(dome.orders.begin(), dome.orders.begin() + 50'000);
        });
    };
    const bool isDone = site->Apply(order.call, cameraID, [&] {
        hasArrived = true;
        Fundo::Error::SetLastError({});
        log(obey);
        const bool isExplained = Fundo::Error::GetLastError().code;
        return order.isDone || (!isExplained && Site::Fail(notSupported));
    });
    if (!hasArrived) log([](Dome&) { return false; });
    return isDone;
}

static View ReadView(const JsonNode& node)
{
    return {{double(node["pan"].Number(0)), double(node["tilt"].Number(15))}, double(node["zoom"].Number(1))};
}

Dome ReadDome(const JsonNode& node)
{
    Dome dome;
    dome.isThere = true;
    dome.Place(ReadView(node));
    dome.turns = node["turns"].Text();
    for (const JsonNode& call : node["lacks"].Items()) dome.lacks.insert(call.Identifier());
    for (const JsonNode& preset : node["presets"].Items())
        dome.presets[uint32_t(preset["no"].Number(1))] = {ReadView(preset), preset["name"].Text()};
    for (const JsonNode& patrol : node["patrols"].Items())
        for (const JsonNode& point : patrol["points"].Items())
            dome.patrols[patrol["no"].Number(1)].push_back(
                {point["preset"].Number(1), point["dwell"].Number(5), point["speed"].Number(20)});
    return dome;
}

} // namespace site
