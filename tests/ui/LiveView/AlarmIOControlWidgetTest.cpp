// The panel that switches horns and lamps of a device: what it shows, and what a click does.
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/TableView.h"
#include "Site/Outputs.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/SetRight.h"
#include "ui/LiveView/AlarmIOControlWidget.h"
#include "ui/LiveView/SirensAndLights.h"
#include <QAbstractButton>
#include <QElapsedTimer>
#include <QScrollBar>
#include <QTest>
#include <QTimer>

using KestPlayWindow::AlarmOutput;
using KestPlayWindow::CAlarmIOControlWidget;
using KestPlayWindow::SirensAndLights;

// Drives the panel with mouse clicks against a simulated site and compares two views: rows() reads
// what the panel shows, switchedOn() what the device has done. open() loads a device's outputs,
// whose states arrive later, so tests wait with QTRY until they are known before they click.
// AddFault makes the next matching calls to a device late, failing or both. The siren's state
// lives in SirensAndLights, outside the panel, so init() resets it and builds a fresh panel for
// each test.
class AlarmIOControlWidgetTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Rebuilt by init() for each test. A test may delete it in the middle of a click and then has
    // to make a new one before the next open().
    std::unique_ptr<CAlarmIOControlWidget> m_panel;

    void open(const char* device)
    {
        m_panel->SetDeviceGUID(device);
        m_panel->LoadAlarmOutputList(true, false);
        m_panel->ShowAt({400, 400});
    }
    QString rows() const // a question mark: no state is shown
    {
        const QAbstractItemModel* model = m_panel->findChild<KestGUIToolkit::CTableView*>()->model();
        QStringList rows;
        for (int row = 0; row < model->rowCount(); ++row) {
            const QModelIndex state = model->index(row, 2);
            const QVariant value = state.data(KestGUIToolkit::StateRole);
            // The picture has to be there exactly when the state is known; a row where the two
            // disagree reads " is broken" and fails the comparison.
            const bool isSeen = !state.data(KestGUIToolkit::RightPixmapRole).isNull();
            rows += model->index(row, 0).data().toString()
                + (value.isValid() != isSeen ? " is broken"
                        : !value.isValid()   ? " ?"
                        : value.toInt() == 0 ? " on"
                                             : " off");
        }
        return rows.join(", ");
    }
    void click(int row, int column = 2, int times = 1) // comes back when the device has answered
    {
        auto* view = m_panel->findChild<KestGUIToolkit::CTableView*>();
        // Taken once before the clicks: a second click hits the same spot at once, and nothing
        // here touches the panel after the last one, which may have deleted it.
        const QRect cell = view->visualRect(view->model()->index(row, column));
        while (times--) QTest::mouseClick(view->viewport(), Qt::LeftButton, {}, cell.center());
        QCoreApplication::processEvents();
    }
    QString switchedOn(const char* device = "recorder") const
    {
        // Read from the site itself, not from the panel: ids in the device's order, then siren and
        // light, as in "o2 siren".
        const auto store = m_site->Get<site::OutputStore>(device);
        QStringList on;
        for (const site::Output& output : store.outputs)
            if (output.isOn) on += QString::fromStdString(output.id);
        if (store.isSirenOn) on += "siren";
        if (store.isLightOn) on += "light";
        return on.join(" ");
    }

private slots:
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [
                {"id": "recorder", "name": "Recorder", "address": "192.0.2.1", "outputs": [{"id": "o1", "name": "Horn"},
                    {"id": "o2", "name": "Horn"}, {"id": "o3", "name": "Lamp", "on": true}]},
                {"id": "other", "name": "Other", "outputs": [{"id": "x1", "name": "Gate"}]},
                {"id": "guarded", "name": "Guarded", "outputs": [{"id": "g1", "name": "Gate"}]},
                {"id": "strange", "name": "Strange", "outputs": [{"id": "s1", "name": "Gate"}]}],
            "groups": []})"),
            QString());
        // Two different rights are withdrawn, one for each device, because lacking either has to
        // stop a click on a wired output.
        setRight(Right::WiredAlarmOutput, "guarded", false);
        setRight(Right::AlarmOutputs, "strange", false);
        // SirensAndLights outlives the panel, so a siren left on by the last test would still be
        // shown.
        SirensAndLights::Instance()->Set("recorder", AlarmOutput::AudibleWarning, AlarmOutput::Off); // a new site
        m_panel = std::make_unique<CAlarmIOControlWidget>(nullptr);
    }
    void cleanup()
    {
        m_panel.reset();
        takeMessages();
        QCOMPARE(idleFaults(), QString());
    }

    void eachOutputIsSwitchedByItsOwnRow()
    {
        open("recorder");
        QTRY_COMPARE(rows(), QString("Horn (1) off, Horn (2) off, Lamp on, AudibleWarning off"));
        const auto* view = m_panel->findChild<KestGUIToolkit::CTableView*>();
        m_panel->setStyleSheet("QTreeView::item { height: 60px; }"); // as on a large screen
        // Opened again so that the panel fits itself to the taller rows: four of 60 pixels have to
        // show without scrolling.
        open("recorder");
        QCOMPARE(view->visualRect(view->model()->index(0, 0)).height(), 60);
        QCOMPARE(view->verticalScrollBar()->maximum(), 0);
        QTRY_VERIFY(rows().contains("Lamp on")); // until then a click does nothing
        click(1, 0);
        QCOMPARE(switchedOn(), QString("o3"));
        click(1);
        QCOMPARE(switchedOn(), QString("o2 o3"));
        click(2);
        click(3);
        QCOMPARE(switchedOn(), QString("o2 siren"));
        QCOMPARE(rows(), QString("Horn (1) off, Horn (2) on, Lamp off, AudibleWarning on"));
        open("recorder"); // the siren's state can't be read: it is as it was left
        QTRY_COMPARE(rows(), QString("Horn (1) off, Horn (2) on, Lamp off, AudibleWarning on"));
        open("other");
        QTRY_COMPARE(rows(), QString("Gate off, AudibleWarning off"));
        m_panel = std::make_unique<CAlarmIOControlWidget>(nullptr); // another window's
        open("recorder");
        QTRY_COMPARE(rows(), QString("Horn (1) off, Horn (2) on, Lamp off, AudibleWarning on"));
        click(3);
        QCOMPARE(switchedOn(), QString("o2"));
        QVERIFY(findMessages().isEmpty());
    }

    void aDevicesLightIsSwitchedLikeItsSiren()
    {
        open("recorder");
        // The second argument asks for the light as well, which becomes row 4, after three outputs
        // and the siren.
        m_panel->LoadAlarmOutputList(true, true);
        const QString light = "AudibleWarning off, Kest-7310_Client.792bab7e3cf644ddb72e7041ec6ce569.msg ";
        QTRY_VERIFY(rows().endsWith("Lamp on, " + light + "off"));
        click(4);
        QCOMPARE(switchedOn(), QString("o3 light"));
        QVERIFY(rows().endsWith(light + "on"));
        m_site->AddFault({"SetLightAlarmConfig", "recorder", 0, {50, 23}, 1});
        click(4);
        QCOMPARE(takeMessages(), QStringList("Kest-7310_Client.9a218f69c45a418cb9eb0518e78cc342.msg"));
        QVERIFY(rows().endsWith(light + "on"));
    }

    void anUnknownStateTakesNoClick()
    {
        // The state request fails after 100 ms, so the outputs stay unknown, while the siren is
        // known at once from SirensAndLights.
        m_site->AddFault({"requestSingleDeviceAlarmoutput", "recorder", 100, {50, 10}, 1});
        open("recorder");
        const QString unknown = "Horn (1) ?, Horn (2) ?, Lamp ?, AudibleWarning ";
        QCOMPARE(rows(), unknown + "off");
        QTRY_COMPARE(findMessages().size(), 1);
        QCOMPARE(takeMessages(), QStringList("NoAnswer"));
        // A click on an output of unknown state gives no order, since it could not tell whether to
        // switch on or off: o3 stays on.
        click(2);
        QCOMPARE(rows(), unknown + "off");
        QCOMPARE(switchedOn(), QString("o3"));
        click(3); // that is known, and the others are asked for once more
        QTRY_COMPARE(rows(), QString("Horn (1) off, Horn (2) off, Lamp on, AudibleWarning on"));

        // The request fails after 50 ms, when the panel is already hidden; the wait of 100 ms
        // gives a message time to appear if there were one.
        m_site->AddFault({"requestSingleDeviceAlarmoutput", "recorder", 50, {50, 10}, 1});
        open("recorder");
        m_panel->hide();
        QTest::qWait(100);
        QVERIFY(findMessages().isEmpty()); // nobody waits for it
    }

    void anAnswerOlderThanTheLastClickIsDropped()
    {
        open("recorder");
        QTRY_VERIFY(rows().contains("Lamp on"));
        site::Fault late{"requestSingleDeviceAlarmoutput", "recorder", 300, {}, 1};
        // The device reads its states at once and only the answer is 300 ms late, so it still says
        // that the lamp is on.
        late.onlyAnswer = true;
        m_site->AddFault(late);
        site::AddOutput("recorder", {"o4", "Door"});
        QTRY_VERIFY(rows().contains("Door ?"));
        QTest::qWait(50); // the states have been read, but are still under way
        click(2);
        QCOMPARE(switchedOn(), QString());
        QTRY_VERIFY(rows().contains("Door off"));
        // 40 times 10 ms are longer than the 300 ms of the late answer, so it has arrived by then
        // and must not turn the row back to on.
        for (int i = 0; i < 40; ++i, QTest::qWait(10)) QVERIFY(rows().contains("Lamp off"));
    }

    void rowsFollowTheDeviceThatIsShown()
    {
        open("other");
        open("recorder");
        QTRY_VERIFY(rows().contains("Lamp on"));
        const int height = m_panel->height();
        site::RemoveOutput("recorder", "o1");
        QTRY_VERIFY(m_panel->height() < height);
        site::AddOutput("other", {"x2", "Elsewhere"});
        site::AddOutput("recorder", {"o4", "Horn", true});
        // The new output is added at the end, behind the siren, and the numbers follow the rows:
        // o2 becomes Horn (1), o4 Horn (2).
        QTRY_COMPARE(rows(), QString("Horn (1) off, Lamp on, AudibleWarning off, Horn (2) on"));
        QCOMPARE(m_panel->height(), height);
        // Row 0 was o1 and is now o2, so the click has to follow the row to its present output.
        click(0);
        QCOMPARE(switchedOn(), QString("o2 o3 o4"));
    }

    void aRefusalIsToldAndChangesNothing()
    {
        const struct {
            const char* call;
            int row;
            const char* told;
        } cases[] = {
            {"requestControl", 0, "NotSupported"},
            {"SetAudioAlarmInfo", 3, "Kest-7310_Client.d30356f5e80d41b09e21b072f68988d0.msg"},
        };
        open("recorder");
        QTRY_VERIFY(rows().contains("Lamp on"));
        const QString before = rows();
        for (const auto& c : cases) {
            // Fails at once and for one call only: requestControl with {50, 23} is told as
            // NotSupported, the siren's call with a text of its own.
            m_site->AddFault({c.call, "recorder", 0, {50, 23}, 1});
            click(c.row);
            QCOMPARE(takeMessages(), QStringList(c.told));
            QCOMPARE(rows(), before);
        }
        m_site->AddFault({"requestControl", "recorder", 50, {50, 23}, 1});
        // The second click falls into the 50 ms of the first. Had it been an order, it would have
        // met no fault, as that one is used up, and the row would have changed.
        click(0, 2, 2); // faster than the program: the second one is no order
        QCOMPARE(takeMessages(), QStringList("NotSupported"));
        QCOMPARE(rows(), before);
        for (const char* device : {"guarded", "strange"}) {
            open(device);
            QTRY_VERIFY(rows().contains("Gate off"));
            click(0);
            QCOMPARE(takeMessages(), QStringList("TheUserHasNoPermission"));
            QCOMPARE(switchedOn(device), QString());
        }
        open("guarded");
        QTRY_VERIFY(rows().contains("Gate off"));
        click(1);
        QCOMPARE(switchedOn("guarded"), QString("siren")); // which no wire leads to
    }

    void aLostAnswerHidesNoHornThatSounds()
    {
        open("recorder");
        QTRY_VERIFY(rows().contains("Lamp on"));
        // With {50, 10} the order counts as unanswered, not as refused: the device may have
        // obeyed, as the change below makes it do.
        m_site->AddFault({"requestControl", "recorder", 0, {50, 10}, 1});
        m_site->AddFault({"SetAudioAlarmInfo", "recorder", 0, {50, 10}, 1});
        m_site->Change<site::OutputStore>("recorder", [](auto& store) { // it obeys all the same
            store.outputs[0].isOn = store.isSirenOn = true;
        });
        click(0);
        // The output's state is asked for again and found on. The siren's cannot be read, so after
        // a lost answer it is taken to be as ordered.
        QTRY_COMPARE(rows(), QString("Horn (1) on, Horn (2) off, Lamp on, AudibleWarning off"));
        click(3);
        QTRY_COMPARE(rows(), QString("Horn (1) on, Horn (2) off, Lamp on, AudibleWarning on"));
        QCOMPARE(takeMessages(), QStringList("NoAnswer"));
        click(0);
        click(3);
        QCOMPARE(switchedOn(), QString("o3"));
    }

    void aSilentDeviceIsLeftAndItsOutputsStayTrue()
    {
        // Each case names what the row shows while the answer is pending and what it shows
        // afterwards. A wired output keeps its real state until it has switched; a siren is shown
        // as ordered at once and falls back on a refusal. The second case leaves the siren off,
        // which is where the third starts.
        const struct {
            const char* call;
            int row;
            Fundo::Error::ErrorCode error;
            const char *meanwhile, *afterwards;
            QStringList told;
        } cases[] = {
            {"requestControl", 0, {}, "Horn (1) off", "Horn (1) on", {}},
            {"SetAudioAlarmInfo", 3, {50, 23}, "AudibleWarning on", "AudibleWarning off",
                {"Kest-7310_Client.d30356f5e80d41b09e21b072f68988d0.msg"}},
            {"SetAudioAlarmInfo", 3, {50, 10}, "AudibleWarning on", "AudibleWarning on", {"NoAnswer"}},
        };
        open("recorder");
        QTRY_VERIFY(rows().contains("Lamp on"));
        for (const auto& c : cases) {
            m_site->AddFault({c.call, "recorder", 1000, c.error, 1});
            QTimer::singleShot(100, this,
                [] { QApplication::activeModalWidget()->findChild<QAbstractButton*>("m_pCancelBtn")->click(); });
            QElapsedTimer clock;
            clock.start();
            click(c.row);
            // Well below the 1000 ms of the answer, so it was the cancel after 100 ms that ended
            // the wait.
            QVERIFY(clock.elapsed() < 700);
            QTRY_VERIFY_WITH_TIMEOUT(rows().contains(c.meanwhile), 200);
            QVERIFY(findMessages().isEmpty());
            QTest::qWait(int(1200 - clock.elapsed()));
            QTRY_VERIFY(rows().contains(c.afterwards));
            QCOMPARE(takeMessages(), c.told);
        }
    }

    void aSirenRunsUntilItsDeviceHasEndedIt()
    {
        open("recorder");
        QTRY_VERIFY(rows().contains("Lamp on"));
        click(3);
        QTRY_VERIFY(rows().contains("AudibleWarning on"));
        // The order to end the siren goes unanswered, so the row has to stay on: the siren may
        // still be sounding.
        m_site->AddFault({"SetAudioAlarmInfo", "recorder", 0, {50, 10}, 1});
        click(3);
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("NoAnswer"));
        QVERIFY(rows().contains("AudibleWarning on"));
        m_site->AddFault({"SetAudioAlarmInfo", "recorder", 500, {}, 1});
        QTimer::singleShot(
            50, this, [] { QApplication::activeModalWidget()->findChild<QAbstractButton*>("m_pCancelBtn")->click(); });
        click(3); // off, but nobody waits for it
        // The row still shows on, because the device has not confirmed the end; had it shown off,
        // this click would start the siren again.
        click(3); // and off again, in its turn
        QTRY_COMPARE(switchedOn(), QString("o3"));
        QVERIFY(rows().contains("AudibleWarning off"));
    }

    void whileItSwitchesItStaysOrMayBeClosed()
    {
        QWidget other;
        other.show();
        open("recorder");
        QTRY_VERIFY(rows().contains("Lamp on"));
        // Used twice: by the click on the lamp below and by the later one during which the panel
        // is deleted.
        m_site->AddFault({"requestControl", "recorder", 200, {}, 2});
        bool isSeen = false;
        QTimer::singleShot(100, m_panel.get(), [&] {
            isSeen = QApplication::activeModalWidget() && m_panel->isVisible();
            site::RemoveOutput("recorder", "o1"); // its row moves up
        });
        click(2);
        QVERIFY(isSeen);
        QVERIFY(m_panel->isVisible());
        // Horn loses its number once it is the only one, and the lamp that was clicked is off
        // although its row moved from 2 to 1 meanwhile.
        QCOMPARE(rows(), QString("Horn off, Lamp off, AudibleWarning off"));
        other.activateWindow();
        QTRY_VERIFY(!m_panel->isVisible());
        open("recorder");
        QCursor::setPos(m_panel->geometry().center());
        QEvent leave(QEvent::Leave);
        QCoreApplication::sendEvent(m_panel.get(), &leave); // for a message that covers it
        QTest::keyClick(m_panel.get(), Qt::Key_Down);       // through the rows
        QVERIFY(m_panel->isVisible());
        QTest::keyClick(m_panel.get(), Qt::Key_Escape);
        QVERIFY(!m_panel->isVisible());

        open("recorder");
        QTRY_VERIFY(rows().contains("Lamp off"));
        m_site->AddFault({"SetAudioAlarmInfo", "recorder", 200, {}, 1});
        // Shows another device while the siren's order runs: the order still has to reach the
        // recorder, and its result must not land in the rows of the other.
        QTimer::singleShot(100, this, [&] { open("other"); });
        click(2);
        QCOMPARE(switchedOn(), QString("siren"));
        QTRY_COMPARE(rows(), QString("Gate off, AudibleWarning off")); // which has its own

        open("recorder");
        QTRY_VERIFY(rows().contains("Lamp off"));
        // The panel is deleted while its order runs; the order has to reach the device all the
        // same.
        QTimer::singleShot(100, this, [&] { m_panel.reset(); });
        click(1);
        QVERIFY(!m_panel);
        QTRY_COMPARE(switchedOn(), QString("o3 siren")); // it was ordered

        m_panel = std::make_unique<CAlarmIOControlWidget>(nullptr);
        open("recorder");
        QTRY_VERIFY(rows().contains("Lamp on"));
        m_site->AddFault({"requestControl", "recorder", 200, {50, 10}, 1});
        QTimer::singleShot(100, this, [&] { m_panel.reset(); });
        click(1);
        // Even without a panel the lost answer is told.
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("NoAnswer"));
    }
};

QTEST_MAIN(AlarmIOControlWidgetTest)
#include "AlarmIOControlWidgetTest.moc"
