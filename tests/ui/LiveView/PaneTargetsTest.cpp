// What a camera finds in its picture by itself, as a play window shows it.
#include "Hubstore/Hubstore.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/Intelligence.h"
#include "Support/LiveMenu.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/PlayWindow.h"
#include "ui/LiveView/StreamPlayWindow.h"
#include <QTest>

// Checks what a live window draws and offers when the camera itself finds people, rule lines or
// exhaust gas. init() loads a fresh site and makes a pane before each test; show() starts a camera
// in that pane and waits until it plays. The tests then compare pixels of the picture and texts of
// the menu with what the camera has and is set to. Refusals are arranged with AddFault() on the
// shared site, before the step that is to meet them.
class PaneTargetsTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    const QString m_enable = "Kest-7310_Client.EnableSmartRule.button",
                  m_disable = "Kest-7310_Client.DisableSmartRule.button";
    std::unique_ptr<CStreamPlayWindow> m_pane;

    void makePane()
    {
        m_pane = makePlayWindow<CStreamPlayWindow>(nullptr, {Live::StopLiveView, Live::ExhaustGas, Live::SmartRule});
        m_pane->resize(482, 270);
    }
    void show(const char* camera)
    {
        QVERIFY(m_pane->StartPreview(camera, 0));
        QTRY_VERIFY(inside(*m_pane).ui.preview->IsPlaying());
    }
    bool hasRule() const // white, or red while somebody crosses it
    {
        // Tied to the size set in makePane() and to the hall's rule, a level line from 10 to 90 at
        // height 90: 90 % of 270 is row 243, and column 240 is near the middle of 482. Another
        // size or rule needs another pixel.
        const QColor middle = takePicture(*m_pane).pixelColor(240, 243);
        return middle == QColor("#F2F4F5") || middle == QColor("#FF7D66");
    }
    QString entries()
    {
        const QString texts = offered(openMenu(inside(*m_pane).ui.live));
        // The menu must not stay open, since callers go on with the window and open it again.
        inside(*m_pane).ui.liveMenu->HideMenu();
        return texts;
    }

private slots:
    void initTestCase()
    {
        KestPlayWindow::InitPlayWindowHost(nullptr, std::make_shared<hubstore::CLocalDataManagerDelegate>());
    }
    void init()
    {
        QCOMPARE(
            LoadSite(
                R"({"devices": [{"id": "recorder", "name": "Recorder"}, {"id": "bell", "name": "Bell", "category": 14}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "hall", "name": "Hall", "deviceID": "recorder", "no": 1,
                               "finds": {"exhaust": true,
                                   "rules": [{"name": "Door", "points": [10, 90, 90, 90]}]}},
                           {"id": "stairs", "name": "Stairs", "deviceID": "recorder", "no": 2},
                           {"id": "porch", "name": "Porch", "deviceID": "bell"}]}]})"),
            QString());
        makePane();
    }
    void cleanup()
    {
        // The pane goes first, so that messages caused by its closing are taken as well and don't
        // count in the next test.
        m_pane.reset();
        takeMessages();
        QCOMPARE(idleFaults(), QString());
    }

    void labelsStayFromOneCameraToTheNext() // where they have room
    {
        // Two pixels decide: at 600 the labels have no room, at 602 they have.
        const int narrow = 600, wide = 602; // with the edges
        m_pane->resize(wide, 340);
        // Without a camera labels can't be switched on, while switching them off succeeds.
        QVERIFY(!m_pane->ShowTargetLabels(true));
        QVERIFY(m_pane->ShowTargetLabels(false));
        show("hall");
        QVERIFY(m_pane->ShowTargetLabels(true));
        QTRY_VERIFY_WITH_TIMEOUT(hasLabels(*m_pane), 30000); // somebody comes by
        m_pane->resize(narrow, 340);
        QTRY_VERIFY(!hasLabels(*m_pane));
        show("stairs");
        QVERIFY(m_pane->ShowTargetLabels(true)); // asked for again, they have no more room
        // QTRY_VERIFY would pass at once for something that is absent, so labels that come wrongly
        // get time to appear.
        QTest::qWait(200);
        QVERIFY(!hasLabels(*m_pane));
        // Nobody asks again here: the wish uttered while the window was narrow is kept and takes
        // effect with the room.
        m_pane->resize(wide, 340);
        QTRY_VERIFY_WITH_TIMEOUT(hasLabels(*m_pane), 30000);
        QVERIFY(m_pane->ShowTargetLabels(false));
        QTRY_VERIFY(!hasLabels(*m_pane));
        // Passing the limit with the labels switched off must not bring them back, and neither
        // must the next camera.
        for (const int width : {narrow, wide}) m_pane->resize(width, 340);
        QTest::qWait(200);
        QVERIFY(!hasLabels(*m_pane));
        show("hall");
        QTest::qWait(200);
        QVERIFY(!hasLabels(*m_pane));
    }

    void labelsLeaveShownTemperaturesReadable()
    {
        QStringList rules; // their values fill the height at which the first label usually lies
        // x runs from 0 to 975 in steps of 75, which gives 14 points side by side at the same
        // height.
        for (int x = 0; x < 1000; x += 75) rules += QString("[[%1, 80]]").arg(x);
        QCOMPARE(LoadHall(R"({"id": "warm", "name": "Hall", "no": 1, "features": ["thermal"],
                                 "thermometry": {"rules": [)"
                     + rules.join(',').toUtf8() + "]}}"),
            QString());
        m_pane->resize(962, 540);
        // Goes through the rows from the top, so the first pixel of this exact blue decides: 1
        // above row 50, 0 further down, -1 without any. The third value keeps an empty picture
        // from passing for either height.
        const auto areHigh = [this] { // the lines below the labels
            const QImage picture = takePicture(*m_pane);
            for (int y = 0; y < picture.height(); ++y)
                for (int x = 0; x < picture.width(); ++x)
                    if (picture.pixel(x, y) == qRgb(50, 115, 250)) return y < 50 ? 1 : 0;
            return -1; // nobody is there
        };
        const auto switchRules = [this] {
            m_pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::TemperatureInfo, -1, 1);
        };
        show("warm");
        // The fault meets one call only. The first switch is therefore refused, and values that
        // aren't shown must leave the labels high; the second switch shows them, and the labels
        // have to move down.
        m_site->AddFault({"OpenShowRegion", "warm", 0, {50, 10}, 1});
        switchRules();
        QCOMPARE(takeMessages().size(), 1);
        QTest::qWait(400); // their values have come nevertheless
        QVERIFY(m_pane->ShowTargetLabels(true));
        QTRY_COMPARE_WITH_TIMEOUT(areHigh(), 1, 30000);
        switchRules();
        QTRY_COMPARE_WITH_TIMEOUT(areHigh(), 0, 30000);
        show("warm"); // without them
        QTRY_COMPARE_WITH_TIMEOUT(areHigh(), 1, 30000);
    }

    void windowsCloseWhateverTheCameraSends()
    {
        m_site->Change<site::Intelligence>("hall", [](site::Intelligence& found) { found.isBroken = true; });
        for (int i = 0; i < 5; ++i) {
            makePane();
            m_pane->resize(640, 360);
            show("hall");
            QVERIFY(m_pane->ShowTargetLabels(true));
            QTRY_VERIFY(hasLabels(*m_pane));
            // Waits 0, 7, 14, 21 and 28 ms, so that the panes close at different moments of the
            // broken data. The next makePane() closes the former pane, cleanup() the last.
            QTest::qWait(i * 7);
        }
    }

    void rulesFollowTheCamera()
    {
        // The setting counts only for a camera whose rules nobody has switched: -1 with isWanted
        // starts at 1, but 0 stays 0 and 1 stays 1 whatever is wanted. A refused start leaves -1.
        const struct {
            int state; // of the camera; -1 unless somebody has switched its rules
            bool isWanted, isRefused;
            int started, chosen; // what becomes of it
        } cases[] = {
            {-1, false, false, 0, 1},
            {-1, true, false, 1, 0},
            {-1, true, true, -1, 0},
            {0, true, false, 0, 1},
            {1, false, false, 1, 0},
        };
        for (const auto& c : cases) {
            // Each case needs a newly loaded site, or the rule state of the case before would
            // still be there; this also replaces the pane.
            init();
            m_site->SetSetting("smartRules", c.isWanted);
            kest7310::ICamera* camera = m_site->FindCamera("hall");
            if (c.state != -1) camera->SetSmartRule(c.state);
            if (c.isRefused) m_site->AddFault({"SetSmartRule", "hall", 0, {50, 10}, 1});
            // Camera and menu have to agree. Only state 1 offers to disable; 0 and -1 both offer
            // to enable.
            const auto follows = [&](int state) {
                return camera->GetChannelRecord().smartRuleState == state
                    && entries().contains(state == 1 ? m_disable : m_enable);
            };
            show("hall");
            QVERIFY(follows(c.started));
            QTRY_COMPARE(hasRule(), c.started == 1);
            choose(openMenu(inside(*m_pane).ui.live), c.started == 1 ? m_disable : m_enable);
            QTRY_COMPARE(hasRule(), c.chosen == 1); // not only with the next menu
            QTRY_VERIFY(follows(c.chosen));
        }
    }

    void aRefusalChangesNothing()
    {
        m_site->FindCamera("hall")->SetSmartRule(true);
        show("hall");
        // Added once the camera plays, so that it is the choice in the menu that is refused.
        m_site->AddFault({"SetSmartRule", "hall", 0, {50, 10}, 1});
        choose(openMenu(inside(*m_pane).ui.live), m_disable);
        QTRY_COMPARE(findMessages().size(), 1);
        QVERIFY(takeMessages()[0].startsWith("Hall: OperationFailed"));
        QVERIFY(entries().contains(m_disable));
        QTRY_VERIFY(hasRule());
    }

    void theEntriesAreThereForWhomTheyFit()
    {
        const QString both = "DisplayExhaustGasInfUsXmWXnq " + m_enable;
        show("hall");
        QVERIFY(entries().contains(both));
        for (const char* other : {"porch", "stairs"}) { // it has no rules, and measures nothing
            show(other);
            // Separators are dropped, so exactly one entry may remain.
            QCOMPARE(entries().remove(" -"), QString("StopLiveView"));
        }
        show("hall");
        QVERIFY(entries().contains(both));
        // Opening the menu still offers both entries with this fault in place; the refusal shows
        // only when the entry is chosen.
        m_site->AddFault({"SetEnableShowWasteGasInfo", "hall", 0, {50, 10}}); // but it can
        QVERIFY(entries().contains(both));
        choose(openMenu(inside(*m_pane).ui.live), "DisplayExhaustGasInfUsXmWXnq");
        QTRY_COMPARE(findMessages().size(), 1);
        QCOMPARE(takeMessages(), QStringList("Hall: OperationFailed NoAnswer"));

        // Gets the same three entries and the same camera as the pane, so the missing two are due
        // to the kind of window alone.
        const auto other = makePlayWindow(
            nullptr, {Live::StopLiveView, Live::ExhaustGas, Live::SmartRule}); // of the kind that finds nobody
        QVERIFY(other->StartPreview("hall", 0));
        QTRY_VERIFY(inside(*other).ui.preview->IsPlaying());
        QCOMPARE(offered(openMenu(inside(*other).ui.live)), QString("StopLiveView -"));
    }
};

QTEST_MAIN(PaneTargetsTest)
#include "PaneTargetsTest.moc"
