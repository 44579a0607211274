// What the user notices of devices that don't answer, twice as many as there are cores: pictures and settings go on,
// and the dashboard closes at once.
#include "../ClientSite.h"
#include "../Figures.h"
#include "../Pulse.h"
#include "Plugin.h"
#include "PlayWindow/InBackground.h"
#include "Site/AlarmSource.h"
#include "Site/Host.h"
#include <QApplication>
#include <QLabel>
#include <QPushButton>
#include <QTemporaryDir>

static double CountPictures(const QWidget& dashboard)
{
    int pictures = 0;
    for (const QLabel* label : dashboard.findChildren<QLabel*>())
        pictures += label->inherits("quorvex::CPictureWidget") && !label->pixmap(Qt::ReturnByValue).isNull();
    return pictures;
}

static qint64 Save(hubstore::IAIWidget& dashboard) // ms until the user is told that it is done
{
    dashboard.onConfigBtnClicked();
    RunFor(200);
    QElapsedTimer timer;
    timer.start();
    dashboard.findChild<QPushButton*>("btnSaveBasic")->click(); // comes back when it is done
    return timer.elapsed();
}

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();
    site::AlarmSource alarms;
    QString error;
    if (!alarms.Load(QCoreApplication::applicationDirPath() + "/alarms", &error)) qFatal("%s", qPrintable(error));
    const QTemporaryDir settings;
    site::Site::Instance()->SetSetting("dataFolder", settings.path());

    const std::unique_ptr<hubstore::IAIInterface> plugin = LoadPlugin();
    QWidget window;
    hubstore::IAIWidget* dashboard = plugin->getAIWidget(&window);
    window.showFullScreen();
    dashboard->readState();
    RunFor(500);
    const qint64 before = Save(*dashboard);

    const int devices = 2 * QThread::idealThreadCount();
    for (int i = 0; i < devices; ++i)
        KestPlayWindow::InBackground([] { std::this_thread::sleep_for(std::chrono::minutes(5)); });
    {
        const Pulse pulse;
        alarms.Start(5);
        RunFor(5000);
        alarms.Stop();
        Tell("twice as many devices hang as there are cores, the longest stall", double(pulse.LongestStall()), "ms",
            AtMost(50));
        Tell("    pictures of alarms shown meanwhile", CountPictures(*dashboard), "", AtLeast(1));
    }
    Tell("    settings saved, to the time while nothing hangs", double(Save(*dashboard)) / double(before), "",
        AtMost(1.5));
    QElapsedTimer timer;
    timer.start();
    dashboard->onCloseBtnClicked();
    delete dashboard;
    Tell("    the dashboard closed in", double(timer.nsecsElapsed()) / 1e6, "ms", AtMost(200));
    std::_Exit(0); // what hangs is left behind
}
