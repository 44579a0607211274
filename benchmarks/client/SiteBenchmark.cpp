// What a site of 30,000 cameras costs its user: until the windows that list it are there, while it changes under them,
// and while it is searched.
#include "../../tests/Support/LoadSite.h"
#include "../Figures.h"
#include "../Pulse.h"
#include "../Quorvex/Plugin.h"
#include "Livecast/CameraAlarms.h"
#include "Site/Host.h"
#include "client/VideoWindow.h"
#include <QApplication>
#include <QLineEdit>
#include <QTreeView>
#include <unistd.h>

static constexpr int groupCount = 300, camerasEach = 100;

static site::Channel Camera(int number, int group)
{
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
    QJsonArray devices;
    for (int i = 0; i < groupCount; ++i)
        devices << QJsonObject{{"id", "recorder" + QString::number(i)}, {"name", "Recorder " + QString::number(i)}};
    const QString error = LoadSite(QJsonDocument(QJsonObject{{"devices", devices}}).toJson());
    if (!error.isEmpty()) qFatal("%s", qPrintable(error));
    std::vector<site::Group> groups;
    std::vector<site::Channel> cameras;
    for (int group = 0; group < groupCount; ++group) {
        groups.push_back({"group" + std::to_string(group), "Floor " + std::to_string(group)});
        for (int i = 0; i < camerasEach; ++i) cameras.push_back(Camera(group * camerasEach + i, group));
    }
    site::Site::Instance()->Add(groups, cameras);
}

class Stopwatch {
public:
    Stopwatch() { m_time.start(); }
    void Tell(const std::string& what, double budget)
    {
        const double busy = ThreadTime() - m_begin, passed = double(m_time.nsecsElapsed()) / 1e6;
        ::Tell(what, busy, "ms", AtMost(budget));
        ::Tell(what + " wall", passed, "ms");
        m_begin = ThreadTime();
        m_time.start();
    }

private:
    QElapsedTimer m_time;
    double m_begin = ThreadTime();
};

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::InstallLook();
    LoadLargeSite();
    const auto settle = [] {
        for (int i = 0; i < 5; ++i) RunFor(20);
    };
    settle();

    Stopwatch watch;
    const auto plugin = LoadPlugin();
    QWidget host;
    hubstore::IAIWidget* dashboard = plugin->getAIWidget(&host);
    host.showFullScreen();
    dashboard->readState();
    QCoreApplication::processEvents();
    watch.Tell("the dashboard", 350);
    settle();
    watch = {};
    dashboard->onConfigBtnClicked();
    QCoreApplication::processEvents();
    watch.Tell("its settings", 290);
    settle();
    watch = {};
    VideoWindow video;
    watch.Tell("the client's window", 350);
    video.Open();
    QCoreApplication::processEvents();
    watch.Tell("the client's window shown", 350);
    settle();

    auto* site = site::Site::Instance();
    watch = {};
    for (int i = 0; i < 100; ++i) site->SetOnline("camera" + std::to_string(i * 300), false);
    settle();
    watch.Tell("100 go offline", 350);
    for (int i = 0; i < 100; ++i) site->RemoveCamera("camera" + std::to_string(i * 300));
    settle();
    watch.Tell("100 removed", 350);
    for (int i = 0; i < 100; ++i) site->AddCamera(Camera(i * 300, 7));
    settle();
    watch.Tell("100 added", 350);
    auto* line = video.findChild<QWidget*>("cameraSearch")->findChild<QLineEdit*>();
    for (const QString text : {"c", "ca", "cam", "camera 2", "camera 29", ""}) {
        line->setText(text);
        settle();
        watch.Tell("search " + text.toStdString(), 16);
    }
    Livecast::CameraAlarms alarms;
    watch = {};
    RunFor(2000);
    watch.Tell("alarms 2 s", 16);
    std::fflush(stdout);
    _exit(0);
}
