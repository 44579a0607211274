// The plug-in as a host meets it: loaded at run time, reached through its exported functions.
#include "Hubrix/Hubrix.h"
#include "Hubstore/AlarmEvent.h"
#include "Hubstore/Hubstore.h"
#include "Support/LoadSite.h"
#include "Support/SetRight.h"
#include <QLabel>
#include <QLibrary>
#include <QPushButton>
#include <QTest>

// Resolves the plug-in's two entry points and walks it through a host's requests: making
// interfaces and widgets, saving and restoring cameras, closing and reopening the dashboard.
// initTestCase has to run first, since it loads the site and fills the function pointers that the
// other tests call. Cameras pass between host and plug-in in m_vecState, written by saveState and
// read by readState. Alarms and settings pass through singletons, which works only if both sides
// meet the same object.
class PluginTest : public QObject {
    Q_OBJECT

    hubstore::IAIInterface* (*getAIInterface)() = nullptr;
    // Null until initTestCase has resolved it. It stays valid after the QLibrary there is
    // destroyed, because QLibrary unloads a library only when unload() is called.
    hubstore::IAIWidget* (*getAIWidget)(QWidget*) = nullptr;

    // The cameras of the play windows, as the plug-in saves them. It stops them all.
    static QStringList savedCameras(hubstore::IAIWidget* widget)
    {
        widget->saveState();
        QStringList cameras;
        for (const AIWidgetStateRecord& window : widget->m_vecState) cameras << QString::fromStdString(window.text);
        return cameras;
    }

private slots:
    void initTestCase()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"}],
            "groups": [{"id": "gate", "name": "Gate", "channels": [
                {"id": "entrance", "name": "Entrance", "deviceID": "recorder"},
                {"id": "ramp", "name": "Ramp", "deviceID": "recorder"},
                {"id": "dark", "name": "Dark", "deviceID": "recorder", "online": false},
                {"id": "vault", "name": "Vault", "deviceID": "recorder"}]}]})"),
            QString());
        setRight(Right::LiveView, "vault", false);

        QLibrary library(QCoreApplication::applicationDirPath() + "/libQuorvex.so");
        getAIInterface = reinterpret_cast<decltype(getAIInterface)>(library.resolve("getAIInterface"));
        getAIWidget = reinterpret_cast<decltype(getAIWidget)>(library.resolve("getAIWidget"));
        QVERIFY2(getAIInterface && getAIWidget, qPrintable(library.errorString()));
        // The names are mangled and lack their leading _Z, which is added for the lookup. Changing
        // a class name, a namespace or a parameter type changes the symbol, and the lookup then
        // fails with the old name as its message.
        for (const char* member : {"N7quorvex16QuorbitInterfaceC1Ev", "N7quorvex16QuorbitInterfaceC1ERKS0_",
                 "N7quorvex16QuorbitInterfaceaSERKS0_", "N7quorvex7QuorbitC1EP7QWidget", "N7quorvex7QuorbitD1Ev",
                 "N7quorvex7Quorbit2trEPKcS2_i", "N7quorvex7Quorbit6trUtf8EPKcS2_i",
                 "N7quorvex7Quorbit18qt_static_metacallEP7QObjectN11QMetaObject4CallEiPPv", "N9OSL_GuardC1EP9OSL_Mutex",
                 "N9OSL_GuardD1Ev", "N9OSL_GuardaSERKS_", "N9OSL_Guard7ReleaseEv", "N9OSL_MutexaSERKS_",
                 "N8OSL_SemaaSERKS_"}) // as a host links them
            QVERIFY2(library.resolve(QByteArray("_Z") + member), member);
    }

    void interfacesAndWidgets()
    {
        QWidget host, otherHost;
        QVERIFY(!getAIWidget(&host));

        const std::unique_ptr<hubstore::IAIInterface> first(getAIInterface());
        QCOMPARE(first->getObjectName(), QString("m_pQuorbitBtn"));
        QCOMPARE(first->getAIDllName(), QString("Quorvex"));
        QVERIFY(!QPixmap(first->getAIIconUrl()).isNull());
        hubstore::IAIWidget* widget = first->getAIWidget(&host);
        QCOMPARE(widget->parentWidget(), &host);
        // An interface keeps one widget: a later call ignores the parent it is given and returns
        // the first one.
        QCOMPARE(first->getAIWidget(&otherHost), widget);

        std::unique_ptr<hubstore::IAIInterface> second(getAIInterface());
        // The exported function asks the interface made last, here the second one.
        hubstore::IAIWidget* otherWidget = getAIWidget(&otherHost);
        QVERIFY(otherWidget != widget);
        QCOMPARE(second->getAIWidget(&host), otherWidget);

        delete otherWidget; // as the host does with its parent
        QCOMPARE(second->getAIWidget(&host)->parentWidget(), &host);
        second.reset();
        // With the newest interface gone the function returns null; it does not fall back to the
        // first, which still holds its own widget.
        QVERIFY(!getAIWidget(&host));
        QCOMPARE(first->getAIWidget(&host), widget);
    }

    void camerasComeBack()
    {
        QWidget host;
        const std::unique_ptr<hubstore::IAIInterface> plugin(getAIInterface());
        hubstore::IAIWidget* widget = plugin->getAIWidget(&host);
        host.show();
        widget->readState();
        QCOMPARE(savedCameras(widget), QStringList({"", "", "", ""}));

        const QStringList two{"dark", "entrance", "", ""}; // the settings show no more; a dark one may be back by then
        // Only the first two of these six records come back: ramp, which fills the third to the
        // sixth, is missing from the result.
        widget->m_vecState = {{"dark", {}}, {"entrance", {}}, {"ramp", {}}, {"ramp", {}}, {"ramp", {}}, {"ramp", {}}};
        widget->readState();
        QCOMPARE(savedCameras(widget), two);
        widget->readState();
        QCOMPARE(savedCameras(widget), two);
        // An empty record holds its place: ramp returns to the second window and does not move up.
        widget->m_vecState = {{"", {}}, {"ramp", {}}};
        widget->readState();
        QCOMPARE(savedCameras(widget), QStringList({"", "ramp", "", ""}));

        // vault keeps its place although it may not be viewed, while unknown, which the site does
        // not have, is dropped.
        widget->m_vecState = {{"vault", {}}, {"unknown", {}}};
        widget->readState();
        QCOMPARE(savedCameras(widget), QStringList({"vault", "", "", ""})); // as may the right to see it
    }

    void aClosedDashboardOpensAgain()
    {
        QWidget host;
        const std::unique_ptr<hubstore::IAIInterface> plugin(getAIInterface());
        hubstore::IAIWidget* widget = plugin->getAIWidget(&host);
        host.show();
        widget->readState();
        const auto* content = widget->findChild<QWidget*>("frameContent");
        QVERIFY(content->isVisible());
        // Sends one alarm with one face and returns the count shown. The alarm lives on the stack
        // and the label is read straight after the emit, so the widget has to count within the
        // signal call.
        const auto countAfterAlarm = [widget] {
            struct : hubstore::IAlarmEvent {
                hubstore::IntelAlarmEventInfo GetAlarmEventInfo() const override
                {
                    hubstore::IntelAlarmEventInfo info;
                    info.eventType = 100101;
                    info.alarmInfo.IntelAlarmFaceInfoList.resize(1);
                    return info;
                }
            } alarm;
            emit Fundo::CSingleton<hubstore::AlarmTransfer>::Instance()->signalAlarmEventInfo(&alarm);
            return widget->findChild<QLabel*>("labelFace")->text();
        };
        QCOMPARE(countAfterAlarm(), QString("1"));
        widget->saveState(); // the host may put it away without closing it
        QCOMPARE(countAfterAlarm(), QString("1"));
        // The alarm sent after saveState was not counted and is not made up for: 1 before it, 2
        // after the next one.
        widget->readState();
        QCOMPARE(countAfterAlarm(), QString("2"));

        // Closing differs from saving: showing the host again does not bring the content back,
        // readState does, and the count starts again, so the next alarm gives 1.
        widget->onCloseBtnClicked();
        widget->saveState();
        host.hide();
        host.show();
        QVERIFY(!content->isVisible());
        widget->readState();
        QVERIFY(content->isVisible());
        QCOMPARE(countAfterAlarm(), QString("1"));
    }

    void hostAndPluginShareTheHostsObjects()
    {
        auto* config = Fundo::CSingleton<hubrix::CConfigMgr>::Instance();
        const std::unique_ptr<hubstore::IAIInterface> plugin(getAIInterface());
        const struct {
            int edition, skinVariant;
            const char* holder;
        } cases[] = {{0, 4, "m_pWidgetPreview4VZ"}, {0, 3, "m_pWidgetPreview4JQ"}, {1, 4, "widgetPreview4"}};
        // The host dies with each pass and takes the widget along, so getAIWidget builds a new one
        // that follows the new settings. Both settings matter: skinVariant 4 gives
        // m_pWidgetPreview4VZ with edition 0 but widgetPreview4 with edition 1.
        for (const auto& c : cases) {
            config->edition = c.edition;
            config->skinVariant = c.skinVariant;
            QWidget host;
            QVERIFY2(plugin->getAIWidget(&host)->findChild<QWidget*>(c.holder), c.holder);
        }
        *config = {};
    }
};

QTEST_MAIN(PluginTest)
#include "PluginTest.moc"
