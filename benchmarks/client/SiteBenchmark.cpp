// What a site of 30,000 cameras costs the GUI thread: until the windows that list it are there, while it changes under
// them, and while it is searched. All figures are its busy time.
#include "../../tests/Support/LoadSite.h"
#include "../Figures.h"
#include "../Pulse.h"
#include "../Quorvex/Plugin.h"
#include "Livecast/CameraAlarms.h"
#include "Site/Host.h"
#include "client/VideoWindow.h"
#include <QApplication>
#include <QCheckBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QTreeView>
#include <functional>
#include <unistd.h>

// Builds a site of 300 groups with 100 cameras each, opens the dashboard and the client's window
// on it, and reports the GUI thread's time for opening, changing, searching and emptying it. Most
// figures come from Measure, which adds what follows the work in the event loop; MeasureRows looks
// for the longest stretch instead. The order counts: MeasureChanges needs the windows standing and
// puts back the cameras it takes out. The removal of nearly all groups comes late, because the
// last figure compares a window on the small site with one on the full site.
static constexpr int groupCount = 300, camerasEach = 100;

static site::Channel Camera(int number)
{
    // The number alone settles everything: camera 2950 is in group 29, on recorder 29, as channel
    // 2950 % 100 + 1 = 51. Channels count from 1.
    const int group = number / camerasEach;
    site::Channel camera;
    camera.id = "camera" + std::to_string(number);
    camera.name = "Camera " + std::to_string(number);
    camera.groupID = "group" + std::to_string(group);
    camera.deviceID = "recorder" + std::to_string(group);
    camera.no = number % camerasEach + 1;
    return camera;
}

static void LoadLargeSite()
{
    // The recorders are loaded first, as the cameras added below refer to them by ID.
    QJsonArray devices;
    for (int i = 0; i < groupCount; ++i)
        devices << QJsonObject{{"id", "recorder" + QString::number(i)}, {"name", "Recorder " + QString::number(i)}};
    const QString error = LoadSite(QJsonDocument(QJsonObject{{"devices", devices}}).toJson());
    if (!error.isEmpty()) qFatal("%s", qPrintable(error));
    std::vector<site::Group> groups;
    std::vector<site::Channel> cameras;
    for (int group = 0; group < groupCount; ++group) {
        groups.push_back({"group" + std::to_string(group), "Floor " + std::to_string(group)});
        for (int i = 0; i < camerasEach; ++i) cameras.push_back(Camera(group * camerasEach + i));
    }
    // One call for all 30,000.
    site::Site::Instance()->Add(groups, cameras);
}

static double Measure(const std::function<void()>& work) // ms, with all that follows, such as painting
{
    const double begin = ThreadTime();
    work();
    // Idle waiting in these 200 ms costs nothing, as only the thread's busy time is read. Work
    // that starts later than that isn't counted.
    RunFor(200);
    return ThreadTime() - begin;
}

static double MeasureWindow()
{
    // Declared outside the lambda, so that the window lives through the 200 ms in Measure and its
    // destruction isn't measured.
    std::unique_ptr<VideoWindow> window;
    return Measure([&] {
        window = std::make_unique<VideoWindow>();
        window->Open();
    });
}

static void MeasureChanges() // while the windows stand
{
    site::Site& site = *site::Site::Instance();
    std::vector<site::Channel> cameras, renamed;
    std::vector<std::string> ids;
    for (int i = 0; i < 1000; ++i) { // in all groups
        // Steps of 30 reach number 29970, which puts three or four cameras into each of the 300
        // groups.
        cameras.push_back(Camera(i * 30));
        ids.push_back(cameras.back().id);
        renamed.push_back(cameras.back());
        // Only the name differs. The ID stays, so the lists of cameras, renamed ones and IDs all
        // refer to the same thousand.
        renamed.back().name = "Renamed " + std::to_string(i);
    }
    const auto add = [&](const site::Channel& camera) { site.AddCamera(camera); };
    const auto remove = [&](const site::Channel& camera) { site.RemoveCamera(camera.id); };
    const auto rename = [&](const site::Channel& camera) { // as the site tells it: another one takes its place
        remove(camera);
        add(camera);
    };
    // The order of the entries is part of the test: each leaves the site as the next one needs it.
    // Removing requires that the cameras are there, and adding comes last and brings them back. An
    // entry without changeAll is skipped in the second pass.
    const struct {
        const char* what;
        const std::vector<site::Channel>& cameras;
        std::function<void(const site::Channel&)> change;
        std::function<void()> changeAll = nullptr;
    } changes[] = {
        {"gone offline", cameras, [&](const auto& camera) { site.SetOnline(camera.id, false); }},
        {"renamed", renamed, rename,
            [&] {
                site.Remove(ids);
                site.Add({}, renamed);
            }},
        {"removed", cameras, remove, [&] { site.Remove(ids); }},
        {"added", cameras, add, [&] { site.Add({}, cameras); }},
    };
    for (const auto& [what, changed, change, changeAll] : changes) {
        const std::string name = std::string(" cameras ") + what;
        // Before C++20 a lambda can't capture structured bindings, hence the references made in
        // the capture list.
        const double slowly = Measure([&, &change = change, &changed = changed] {
            for (size_t i = 0; i < 20; ++i) {
                change(changed[i]);
                // Lets the windows react to each change by itself, so a twentieth of the total is
                // the price of a single one.
                QCoreApplication::processEvents();
            }
        });
        Tell("one of 20" + name, slowly / 20, "ms", AtMost(20));
        const double quickly = Measure([&, &change = change, &changed = changed] {
            // The other 980 follow without a turn of the event loop, so the windows may deal with
            // them together.
            for (size_t i = 20; i < changed.size(); ++i) change(changed[i]);
        });
        Tell("980" + name + " one by one", quickly, "ms", AtMost(500));
    }
    for (const auto& [what, changed, change, changeAll] : changes)
        if (changeAll) Tell(std::string("1,000 cameras ") + what + " at once", Measure(changeAll), "ms", AtMost(100));
}

static void MeasureRows() // of one group, while the windows stand
{
    for (const auto& [what, type] : {std::pair("cameras", kest7310::CameraElement),
             std::pair("microphones", kest7310::AudioElement), std::pair("analysis tasks", kest7310::TaskElement)}) {
        const std::string id = std::string("rows of ") + what;
        std::vector<site::Channel> rows;
        for (int i = 0; i < 1000; ++i) {
            // All copies keep the recorder of camera 0, so one SetOnline with its ID reaches the
            // thousand. Their own IDs and group are replaced just below, which keeps them apart
            // from the real cameras.
            rows.push_back(Camera(0));
            rows.back().id = id + std::to_string(i);
            rows.back().groupID = id;
            rows.back().type = type;
        }
        const Pulse pulse;
        site::Site::Instance()->Add({{id, id}}, rows);
        RunFor(300);
        site::Site::Instance()->SetOnline(rows[0].deviceID, false); // all of them
        RunFor(300);
        site::Site::Instance()->SetOnline(rows[0].deviceID, true);
        RunFor(300);
        // Removing the group is enough; its rows go with it.
        site::Site::Instance()->Remove({id});
        RunFor(300);
        Tell(std::string("1,000 ") + what + " come, go offline, and go: at a stretch", pulse.LongestWork(), "ms",
            AtMost(16));
    }
}

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::InstallLook();
    LoadLargeSite();

    const auto plugin = LoadPlugin();
    QWidget host;
    hubstore::IAIWidget* dashboard = nullptr;
    const double first = Measure([&] {
        dashboard = plugin->getAIWidget(&host);
        host.showFullScreen();
        dashboard->readState();
    });
    Tell("the dashboard", first, "ms", AtMost(350));
    Tell("its settings", Measure([&] { dashboard->onConfigBtnClicked(); }), "ms", AtMost(290));

    auto* choice = dashboard->findChild<QTreeView*>("m_pCameraTreeView");
    dashboard->findChild<QCheckBox*>("checkBoxAllCameras")->click(); // else there is no choice
    // Row 150 at the top level is a group, not a camera. The space key below toggles the check
    // mark of the current row, so the first press checks it and the second unchecks it.
    choice->setCurrentIndex(choice->model()->index(groupCount / 2, 0));
    for (const char* what : {"a group is checked", "and unchecked"})
        Tell(what, Measure([&] {
            QKeyEvent press(QEvent::KeyPress, Qt::Key_Space, Qt::NoModifier);
            QCoreApplication::sendEvent(choice, &press);
        }),
            "ms", AtMost(16));

    MeasureWindow(); // the first one reads style sheets and pictures
    // Kept for the last figure. Only the dashboard stands beside it, as will be the case for the
    // window it is compared with.
    const double large = MeasureWindow();
    auto window = std::make_unique<VideoWindow>();
    window->Open();
    RunFor(200);
    MeasureChanges();
    auto* line = window->findChild<QWidget*>("cameraSearch")->findChild<QLineEdit*>();
    // Each text replaces the one before, so a figure is the step from the previous search and not
    // from the full tree.
    for (const QString text : {"c", "camera 2", "camera 29", "nobody", ""})
        Tell("searching for \"" + text.toStdString() + '"', Measure([&] { line->setText(text); }), "ms",
            AtMost(text.isEmpty() ? 40 : 25)); // then all come back at once
    {
        // Lives only in this block, so that it doesn't add to the figures after it. Two seconds
        // are run and halved.
        const Livecast::CameraAlarms alarms;
        const double begin = ThreadTime();
        RunFor(2000);
        Tell("a second of watching for motion", (ThreadTime() - begin) / 2, "ms", AtMost(10));
    }

    std::vector<std::string> groups;
    // Starts at 1 and leaves group 0, so 299 * 100 = 29,900 cameras go and a hundred remain.
    for (int group = 1; group < groupCount; ++group) groups.push_back("group" + std::to_string(group));
    Tell("29,900 cameras go with their groups", Measure([&] { site::Site::Instance()->Remove(groups); }), "ms",
        AtMost(200));
    MeasureRows();
    // The standing window must go first, or the final one would be measured under other conditions
    // than the large one. If they take 120 and 80 ms, the tree is charged with 40.
    window.reset();
    Tell("the client's camera tree", large - MeasureWindow(), "ms", AtMost(50));
    // _exit doesn't flush the standard streams, so figures still in the buffer would be lost.
    std::fflush(stdout);
    _exit(0); // without waiting for the dashboard's threads
}
