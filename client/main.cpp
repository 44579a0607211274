// A small host client: it loads the dashboard plug-in as any other host does, and shows it.
#include "ClosingQuestion.h"
#include "DashboardWindow.h"
#include "SimulatedSite.h"
#include "StaleHover.h"
#include "StartWindow.h"
#include "VideoSettings.h"
#include "VideoWindow.h"
#include "controller/LiveView/CameraVoiceTalk/CameraVoiceTalkController.h"
#include <QApplication>
#include <QCommandLineParser>
#include <QFile>
#include <QMessageBox>
#include <QRegularExpression>
#include <QScreen>
#include <QSocketNotifier>
#include <QTimer>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <dlfcn.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

template <class Function> static bool Resolve(void* library, const char* name, Function*& function)
{
    function = reinterpret_cast<Function*>(dlsym(library, name));
    return function;
}

static std::map<int32_t, double> ReadKinds(const QString& text)
{
    std::map<int32_t, double> shares;
    for (const QString& kind : text.split(',', Qt::SkipEmptyParts))
        shares[kind.section(':', 0, 0).toInt()] = kind.contains(':') ? kind.section(':', 1).toDouble() : 1;
    return shares;
}

// Whatever still waits for a device, or draws a picture, uses what a usual end would take away from it.
[[noreturn]] static void End(int result, void* = nullptr)
{
    std::fflush(nullptr);
    std::_Exit(result);
}

static int s_signals[2]{-1, -1}; // a pipe from the handler, which may do next to nothing, to the event loop

static void CatchSignals()
{
    if (pipe2(s_signals, O_CLOEXEC | O_NONBLOCK) != 0) return;
    struct sigaction action {};
    action.sa_handler = [](int signal) {
        const char number = char(signal);
        [[maybe_unused]] const ssize_t written = write(s_signals[1], &number, 1);
    };
    action.sa_flags = SA_RESTART | SA_RESETHAND; // a second one ends a client that hangs
    for (const int signal : {SIGHUP, SIGINT, SIGTERM}) sigaction(signal, &action, nullptr);
}

static void Refuse(const QString& mistake)
{
    fprintf(stderr, "%s See --help.\n", qPrintable(mistake));
    std::exit(1);
}

// Ends the program when somebody asks for help, or has mistyped something.
static void ReadOptions(QCommandLineParser& options)
{
    const QString folder = QCoreApplication::applicationDirPath();
    options.addHelpOption();
    options.addOptions({
        {"site", "The simulated site with its cameras.", "FILE", folder + "/site.json"},
        {"library", "The dashboard plug-in.", "FILE", folder + "/libQuorvex.so"},
        {"alarms", "How many alarms the site raises; 0 for none.", "A SECOND", "0.5"},
        {"kinds", "Only alarms with these codes, and how often, such as 100103,100501:3.", "CODES"},
        {"video", "Open \"Live view and playback\" at once, with this camera.", "CAMERA"},
        {"shot", "Open the dashboard, or what else was asked for, write a picture of the whole screen, and quit.",
            "FILE"},
        {"after", "Wait so long before the picture.", "SECONDS", "1"},
    });
    options.process(QCoreApplication::arguments());
    if (!options.positionalArguments().isEmpty())
        Refuse(QString("\"%1\" belongs to no option.").arg(options.positionalArguments()[0]));
    const QString number = "\\d{1,6}(\\.\\d+)?", kind = "\\d{1,9}(:" + number + ")?";
    const struct {
        const char *name, *takes;
        QString pattern;
    } numbers[] = {
        {"alarms", "a number", number},
        {"after", "a number", number},
        {"kinds", "codes of alarms, such as 100103,100501:3", kind + "(," + kind + ")*"},
    };
    for (const auto& option : numbers) {
        const QString given = options.value(option.name);
        const QRegularExpression valid(QRegularExpression::anchoredPattern(option.pattern));
        if ((options.isSet(option.name) || !given.isEmpty()) && !valid.match(given).hasMatch())
            Refuse(QString("--%1 takes %2, not \"%3\".").arg(option.name, option.takes, given));
    }
}

static bool AsksForHelp(int argc, char** argv)
{
    return std::any_of(argv + 1, argv + argc,
        [](const QByteArray& argument) { return argument == "-h" || argument.startsWith("--help"); });
}

static int Run(int argc, char** argv)
{
    umask(S_IRWXG | S_IRWXO); // pictures of people are their user's alone
    CatchSignals();
    QCommandLineParser options;
    if (AsksForHelp(argc, argv)) { // also where there is no display
        QCoreApplication app(argc, argv);
        ReadOptions(options);
    }
    // Qt would load OpenGL with the first window and ask it about each further one; nothing here paints with it.
    if (!qEnvironmentVariableIsSet("QT_XCB_GL_INTEGRATION")) qputenv("QT_XCB_GL_INTEGRATION", "none");
    QApplication app(argc, argv);
    const StaleHover hover;
    ReadOptions(options);
    const QString folder = QCoreApplication::applicationDirPath();
    const bool unattended = options.isSet("shot");

    QString error;
    if (!SimulatedSite::Load(options.value("site"), folder + "/alarms", &error)) {
        fprintf(stderr, "%s\n", qPrintable(error));
        return 1;
    }

    VideoSettings::Restore();

    hubstore::IAIInterface* (*getAIInterface)() = nullptr;
    hubstore::IAIWidget* (*getAIWidget)(QWidget*) = nullptr;
    void* library = dlopen(QFile::encodeName(options.value("library")), RTLD_NOW);
    if (!library || !Resolve(library, "getAIInterface", getAIInterface)
        || !Resolve(library, "getAIWidget", getAIWidget)) {
        const std::string reason = dlerror();
        FUNDO_LOG(Error, "%s", reason.c_str());
        if (!unattended) QMessageBox::critical(nullptr, "Quorvex", QString::fromStdString(reason));
        return 1;
    }

    const std::unique_ptr<hubstore::IAIInterface> plugin(getAIInterface());
    ClosingQuestion question;
    std::unique_ptr<DashboardWindow> dashboard; // built by the first click, as the other one
    StartWindow start(*plugin);
    start.installEventFilter(&question);
    std::unique_ptr<VideoWindow> video;
    const auto endTalk = [](QWidget* cover) {
        KestGUIToolkit::CObjectSingleton<CCameraVoiceTalkController>::Instance()->EndBehind(cover);
    };
    const auto openDashboard = [&] {
        const bool isOpen = dashboard && dashboard->isVisible(); // below another window, or minimised
        if (!dashboard) {
            dashboard = std::make_unique<DashboardWindow>(getAIWidget);
            dashboard->installEventFilter(&question);
            QObject::connect(dashboard.get(), &DashboardWindow::closing, SimulatedSite::StopAlarms);
        }
        dashboard->Open();
        endTalk(dashboard.get());
        if (isOpen) return;
        const double rate = options.value("alarms").toDouble();
        if (rate > 0 && !SimulatedSite::StartAlarms(rate, ReadKinds(options.value("kinds"))))
            fprintf(stderr, "The site has no alarms of these kinds.\n");
    };
    const auto openVideo = [&] {
        if (!video) {
            video = std::make_unique<VideoWindow>();
            video->installEventFilter(&question);
            QObject::connect(video.get(), &VideoWindow::dashboardClicked, openDashboard);
        }
        video->Open();
        endTalk(video.get());
    };
    QSocketNotifier signalled(s_signals[0], QSocketNotifier::Read);
    QObject::connect(&signalled, &QSocketNotifier::activated, &app, [&] {
        char number = 0;
        if (read(s_signals[0], &number, 1) != 1) return;
        question.Skip();
        if (dashboard && dashboard->isVisible()) dashboard->close(); // they keep their cameras for the next run
        if (video && video->isVisible()) video->close();
        app.exit(128 + number);
    });
    QObject::connect(&start, &StartWindow::dashboardClicked, openDashboard);
    QObject::connect(&start, &StartWindow::videoClicked, openVideo);
    QObject::connect(&question, &ClosingQuestion::downloadsKept, [&](const QWidget* window) {
        if (window == dashboard.get()) start.show(); // nothing else there leads to the page "Downloads"
    });
    if (!unattended) start.show(); // below what is opened: whoever minimises that can open the other
    if (options.isSet("video")) {
        openVideo();
        video->ShowCamera(options.value("video").toStdString());
    }
    on_exit(End, nullptr); // Qt exits when it has lost the screen
    if (!unattended) return app.exec();

    if (!video) openDashboard();
    QTimer::singleShot(int(options.value("after").toDouble() * 1000), &app, [&] {
        const QString file = options.value("shot");
        const bool written = app.primaryScreen()->grabWindow(0).save(file);
        if (!written) fprintf(stderr, "%s: the picture cannot be written\n", qPrintable(file));
        if (dashboard) dashboard->close();
        app.exit(written ? 0 : 1);
    });
    return app.exec();
}

int main(int argc, char** argv)
{
    End(Run(argc, argv)); // after the windows have gone, and all that was being written is on the disk
}
