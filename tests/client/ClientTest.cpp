#include "Site/Site.h"
#include "Support/FullDisk.h"
#include "Support/Messages.h"
#include "client/DashboardWindow.h"
#include "client/StartWindow.h"
#include "client/StateFile.h"
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonValue>
#include <QProcess>
#include <QProcessEnvironment>
#include <QPushButton>
#include <QScreen>
#include <QTest>
#include <QTimer>
#include <QWindow>
#include <csignal>

static QStringList calls;

class Dashboard : public hubstore::IAIWidget {
public:
    using IAIWidget::IAIWidget;

private:
    void note(const QString& call) const { calls << call + (isVisible() ? "" : " while hidden"); }
    void saveState() override
    {
        note("saveState");
        m_vecState = {{"door", {}}, {"", {}}, {"Tür", {1, 2}}};
    }
    void readState() override { note("readState"); }
    void onConfigBtnClicked() override { note("configure"); }
    void onMinmumBtnClicked() override { note("minimize"); }
    void onCloseBtnClicked() override { note("close"); }
};

struct Plugin : hubstore::IAIInterface {
    QString getObjectName() const override { return {}; }
    QString getAIName() const override { return "Dashboard"; }
    QString getAIIconUrl() const override { return {}; }
    hubstore::IAIWidget* getAIWidget(QWidget*) override { return nullptr; }
    QString getAIDllName() const override { return {}; }
};

class ClientTest : public QObject {
    Q_OBJECT

    const QTemporaryDir m_data;

    static hubstore::IAIWidget* makeDashboard(QWidget* parent) { return new Dashboard(parent); }
    static QStringList cameras(const DashboardWindow& window)
    {
        QStringList cameras;
        for (const auto& record : window.findChild<hubstore::IAIWidget*>()->m_vecState)
            cameras << QString::fromStdString(record.text) + QString("+").repeated(int(record.values.size()));
        return cameras;
    }
    static void write(const QString& path, const QByteArray& text)
    {
        QFile file(path);
        QVERIFY(file.open(QIODevice::WriteOnly));
        file.write(text);
    }

private slots:
    void initTestCase() { site::Site::Instance()->SetSetting("dataFolder", m_data.path()); }

    void camerasComeBackInTheNextRun()
    {
        QCOMPARE(cameras(DashboardWindow(makeDashboard)), QStringList());
        DashboardWindow(makeDashboard).close();
        QCOMPARE(cameras(DashboardWindow(makeDashboard)), QStringList({"door", "", "Tür++"}));
        write(m_data.filePath("cameras.json"), R"(["door", "", "lift"])"); // by an earlier version
        QCOMPARE(cameras(DashboardWindow(makeDashboard)), QStringList({"door", "", "lift"}));
        for (const char* damaged : {"", "{\"door\": 1}", "[\"door\", ", "\xff\0["}) {
            write(m_data.filePath("cameras.json"), damaged);
            QCOMPARE(cameras(DashboardWindow(makeDashboard)), QStringList());
        }
        const QStringList kept = QDir(m_data.path()).entryList({"cameras.json damaged *"});
        QCOMPARE(kept.size(), 2);
        QCOMPARE(QFileInfo(m_data.filePath(kept[0])).size(), 9);
        QVERIFY(takeMessages().value(0).endsWith(kept[0]));
    }

    void whatHasNoRoomIsWrittenLater()
    {
        const QJsonDocument door(QJsonArray{"door"}), lift(QJsonArray{"lift"});
        {
            const FullDisk full(0);
            WriteState("full.json", door);
        }
        QCOMPARE(takeMessages().size(), 1);
        QCOMPARE(ReadState("full.json"), door);
        QVERIFY(!QFile::exists(m_data.filePath("full.json")));
        WriteState("other.json", lift);
        QVERIFY(QFile::exists(m_data.filePath("full.json")));
        QCOMPARE(ReadState("full.json"), door);
    }

    void camerasThatHadNoRoomAreWrittenWhenItCloses()
    {
        QFile::remove(m_data.filePath("cameras.json"));
        DashboardWindow window(makeDashboard);
        window.findChild<hubstore::IAIWidget*>()->m_vecState = {{"door", {}}, {"", {}}, {"Tür", {1, 2}}};
        {
            const FullDisk full(0);
            QTRY_COMPARE(findMessages().size(), 1);
        }
        takeMessages();
        window.close();
        QVERIFY(QFile::exists(m_data.filePath("cameras.json")));
    }

    void camerasOutliveASignal_data()
    {
        QTest::addColumn<QStringList>("options");
        QTest::addColumn<QString>("file");
        QTest::addColumn<QByteArray>("before");
        QTest::addColumn<QJsonArray>("after");
        const QJsonArray four{"", "cam-01", "", ""};
        QTest::newRow("dashboard") << QStringList() << "cameras.json" << QByteArray(R"(["", "cam-01"])") << four;
        QTest::newRow("live view") << QStringList{"--video", "cam-02"} << "live.json"
                                   << QByteArray(R"({"windows": 4, "shown": ["cam-01"]})")
                                   << QJsonArray{"cam-01", "cam-02", "", ""};
    }
    void camerasOutliveASignal()
    {
        QFETCH(QStringList, options);
        QFETCH(QString, file);
        QFETCH(QByteArray, before);
        QFETCH(QJsonArray, after);
        const QTemporaryDir data;
        QVERIFY(QDir(data.path()).mkdir("Quorvex"));
        QFile state(data.filePath("Quorvex/" + file));
        write(state.fileName(), before);
        QProcess client;
        client.setProcessChannelMode(QProcess::MergedChannels);
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("XDG_DATA_HOME", data.path());
        client.setProcessEnvironment(environment);
        client.start(QCoreApplication::applicationDirPath() + "/client",
            options << "--shot"
                    << "none.png"
                    << "--after"
                    << "99");
        QByteArray log;
        QTRY_VERIFY_WITH_TIMEOUT((log += client.readAll()).contains("\"cam-0"), 20000); // it shows them
        client.terminate();
        QVERIFY(client.waitForFinished());
        QCOMPARE(client.exitCode(), 128 + SIGTERM);
        QVERIFY(state.open(QIODevice::ReadOnly));
        const QJsonDocument cameras = QJsonDocument::fromJson(state.readAll());
        const QJsonArray shown = cameras.isArray() ? cameras.array() : cameras["shown"].toArray();
        for (int place = 0; place < after.size(); ++place) {
            const QJsonValue window = shown[place];
            QCOMPARE(window.isObject() ? window["camera"] : window, after[place]);
        }
    }

    void noWindowLosesDownloads_data() // the last one that closes asks, but nobody who ends the program waits for that
    {
        QTest::addColumn<QStringList>("options");
        QTest::addColumn<QString>("closed");
        const QStringList unattended{"--shot", "none.png", "--after", "99"};
        QTest::newRow("start page") << QStringList() << "DashboardWindow VideoWindow"; // which it has opened
        QTest::newRow("dashboard") << unattended << "DashboardWindow";
        QTest::newRow("live view") << unattended + QStringList{"--video", "cam-01"} << "VideoWindow";
    }
    void noWindowLosesDownloads()
    {
        QFETCH(QStringList, options);
        QFETCH(QString, closed);
        QProcess client;
        client.setWorkingDirectory(QCoreApplication::applicationDirPath());
        client.start("./client", options + QStringList{"--library", "./libClosingPlugin.so"});
        QByteArray said;
        QTRY_VERIFY_WITH_TIMEOUT((said += client.readAllStandardError()).contains("It asks"), 20000);
        client.terminate();
        QVERIFY(client.waitForFinished());
        QCOMPARE(client.exitCode(), 128 + SIGTERM);
        said += client.readAllStandardError();
        for (const QString& window : closed.split(' ')) QVERIFY2(said.contains(window.toUtf8()), said);
        QCOMPARE(
            said.count("It is saved"), closed.count("Dashboard")); // one that is closed has no cameras left to save
    }

    void whoeverDrawsLosesNothingWithTheScreen() // Qt ends the program then, while cameras still use its libraries
    {
        QProcess screen, client;
        screen.start("Xvfb", {"-displayfd", "1"});
        QVERIFY(screen.waitForReadyRead());
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("DISPLAY", ':' + QString(screen.readAll()).trimmed());
        environment.insert("QT_QPA_PLATFORM", "xcb");
        client.setProcessEnvironment(environment);
        client.setWorkingDirectory(QCoreApplication::applicationDirPath());
        client.start("./client", {"--library", "./libClosingPlugin.so"});
        QByteArray said;
        QTRY_VERIFY_WITH_TIMEOUT((said += client.readAllStandardError()).contains("It asks"), 20000);
        screen.terminate();
        QVERIFY(client.waitForFinished() && screen.waitForFinished());
        QCOMPARE(client.exitCode(), 1);
        QVERIFY(!client.readAllStandardError().contains("It was taken away"));
    }

    void returnOpensWhatHasTheFocus()
    {
        StartWindow start{Plugin()};
        QStringList opened;
        connect(&start, &StartWindow::dashboardClicked, [&] { opened += "dashboard"; });
        connect(&start, &StartWindow::videoClicked, [&] { opened += "video"; });
        start.show();
        QVERIFY(QTest::qWaitForWindowActive(&start));
        for (const int key : {Qt::Key_Return, Qt::Key_Escape, Qt::Key_Tab, Qt::Key_Enter})
            QTest::keyClick(start.focusWidget(), Qt::Key(key));
        QCOMPARE(opened, QStringList({"dashboard", "video"}));
    }

    void dashboardHearsOfEverything()
    {
        DashboardWindow window(makeDashboard);
        const auto click = [&](const QString& name) {
            for (auto* button : window.findChildren<QPushButton*>())
                if (button->toolTip() == name) QTest::mouseClick(button, Qt::LeftButton);
        };
        const QStringList closing{"saveState", "close"}; // what closing stops must have been saved
        for (const bool isOrdered : {false, true}) {     // by the window system
            const QObject round;
            calls.clear();
            window.Open();
            click("Settings");
            QCOMPARE(calls, QStringList({"readState", "configure"}));
            QTimer::singleShot(0, &round, [&] { isOrdered ? void(window.windowHandle()->close()) : click("Close"); });
            QTimer::singleShot(5000, &round, [] { QApplication::exit(1); });
            QCOMPARE(QApplication::exec(), 0); // the program ends with its last window
            QCOMPARE(calls.mid(2), closing);
            QVERIFY(!window.isVisible() && window.windowHandle()->handle()); // those of its pictures go with it
        }
        window.Open();
        click("Minimize");
        QCOMPARE(calls.last(), QString("minimize"));
        QVERIFY(window.isMinimized());
        calls.clear();
        window.Open();
        QCOMPARE(calls, QStringList()); // its cameras have gone on
    }

    void whatItSavesIsItsUsersAlone()
    {
        const QTemporaryDir data;
        QProcess client;
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("XDG_DATA_HOME", data.path());
        client.setProcessEnvironment(environment);
        client.start(
            QCoreApplication::applicationDirPath() + "/client", {"--shot", "nowhere/screen.png", "--after", "0"});
        QVERIFY(client.waitForFinished());
        const QFileInfo settings(data.filePath("Quorvex/QuorletDetection"));
        QVERIFY(settings.isFile());
        QCOMPARE(settings.permissions() & (QFile::ReadGroup | QFile::ReadOther), QFile::Permissions());
    }

    void helpNeedsNoDisplay()
    {
        QProcess client;
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("QT_QPA_PLATFORM", "xcb");
        environment.insert("DISPLAY", ":nowhere");
        client.setProcessEnvironment(environment);
        client.start(QCoreApplication::applicationDirPath() + "/client", {"--help"});
        QVERIFY(client.waitForFinished());
        QCOMPARE(client.exitCode(), 0);
        QVERIFY(client.readAllStandardOutput().contains("--video <CAMERA>"));
    }

    void saysWhyItDoesNotStart_data()
    {
        QTest::addColumn<QStringList>("options");
        QTest::addColumn<QString>("reason");
        QTest::newRow("no site") << QStringList{"--site", "nowhere.json"} << "nowhere.json: No such file";
        QTest::newRow("no site file") << QStringList{"--site", "client"} << "client: line 1, column ";
        QTest::newRow("no plug-in") << QStringList{"--library", "./nothing.so"} << "./nothing.so: cannot open";
        QTest::newRow("another library") << QStringList{"--library", "./libFundo.so"} << "undefined symbol: getAIInter";
        QTest::newRow("no place for the picture") << QStringList{"--after", "0"} << "cannot be written";
        QTest::newRow("no number") << QStringList{"--alarms", "abc"}
                                   << "--alarms takes a number, not \"abc\". See --help.";
        QTest::newRow("no time") << QStringList{"--after", "-1"} << "--after takes a number, not \"-1\"";
        QTest::newRow("no code") << QStringList{"--kinds", "faces"} << "--kinds takes codes of alarms";
        QTest::newRow("no option") << QStringList{"dome-1"} << "\"dome-1\" belongs to no option.";
    }
    void saysWhyItDoesNotStart()
    {
        QFETCH(QStringList, options);
        QFETCH(QString, reason);
        QProcess client;
        client.setWorkingDirectory(QCoreApplication::applicationDirPath());
        client.start("./client",
            options << "--shot"
                    << "nowhere/picture.png");
        QVERIFY(client.waitForFinished());
        QCOMPARE(client.exitCode(), 1);
        const QString said = client.readAllStandardError();
        QVERIFY2(said.contains(reason), qPrintable(said));
    }
};

QTEST_MAIN(ClientTest)
#include "ClientTest.moc"
