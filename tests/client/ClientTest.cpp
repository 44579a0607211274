#include "client/DashboardWindow.h"
#include <QPushButton>
#include <QtTest>

static QStringList calls;

class Dashboard : public hubstore::IAIWidget {
public:
    using IAIWidget::IAIWidget;

private:
    void note(const QString& call) const { calls << call + (isVisible() ? "" : " while hidden"); }
    void saveState() override { note("saveState"); }
    void readState() override { note("readState"); }
    void onConfigBtnClicked() override { note("configure"); }
    void onMinmumBtnClicked() override { note("minimize"); }
    void onCloseBtnClicked() override { note("close"); }
};

class ClientTest : public QObject {
    Q_OBJECT

private slots:
    void dashboardHearsOfEverything()
    {
        DashboardWindow window([](QWidget* parent) -> hubstore::IAIWidget* { return new Dashboard(parent); });
        const auto click = [&](const QString& name) {
            for (auto* button : window.findChildren<QPushButton*>())
                if (button->toolTip() == name) QTest::mouseClick(button, Qt::LeftButton);
        };
        const QStringList closing{"saveState", "close"}; // what closing stops must have been saved
        for (int round = 0; round < 2; ++round) {
            calls.clear();
            window.Open();
            click("Configure");
            QCOMPARE(calls, QStringList({"readState", "configure"}));
            click("Close");
            QCOMPARE(calls.mid(2), closing);
            QVERIFY(!window.isVisible());
        }
        window.Open();
        click("Minimize");
        QCOMPARE(calls.last(), QString("minimize"));
        QVERIFY(window.isMinimized());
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
