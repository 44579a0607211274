// What the user notices of devices that don't answer, twice as many as there are cores: pictures and settings go on,
// and the dashboard closes at once.
#include "../ClientSite.h"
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
        std::printf("%d devices hang: longest stall %lld ms (budget 50), %.0f pictures shown\n", devices,
            pulse.LongestStall(), CountPictures(*dashboard));
    }
    std::printf("settings saved in %lld ms, %lld ms while nothing hangs\n", Save(*dashboard), before);
    QElapsedTimer timer;
    timer.start();
    dashboard->onCloseBtnClicked();
    delete dashboard;
    std::printf("closed in %lld ms (budget 200)\n", timer.elapsed());
    std::fflush(stdout);
    std::_Exit(0); // what hangs is left behind
}
