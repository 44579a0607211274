// The panel's page of patrols: what a camera keeps is listed, runs, and is edited and deleted, however late it answers.
#include "KestGUIToolkit/BaseDialog.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/MultiPairData.h"
#include "Support/ButtonOrder.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/PtzTables.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include "ui/PTZ/PatrolLimits.h"
#include <QComboBox>
#include <QHeaderView>
#include <QLabel>
#include <QPushButton>
#include <QToolButton>

using Points = std::vector<site::Dome::PatrolPoint>;

// Drives the patrol page of a CPTZControlWnd with real clicks and checks what it shows against
// what the simulated site holds. Before a test slot runs, init loads the site afresh; the test
// then opens a panel, clicks in its table or editor, and waits with the QTRY macros, since answers
// come back through the event loop. Faults added to the site delay or refuse a named call for a
// named camera, which is how late and failed answers are staged. The helpers rows, shownPoints and
// kept turn the table, the editor and the camera's own data into short texts, so that one
// comparison covers a whole state. Provoked messages have to be taken by the test, as cleanup
// accepts none left over.
class PatrolPageTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Owned here and replaced whenever a test opens another camera. The new panel is built before
    // the assignment destroys the old one, so for a moment both exist; cleanup destroys the last.
    std::unique_ptr<CPTZControlWnd> m_panel;

    // Finds a child by type and object name and gives null when there is none. The helpers below
    // use the result unchecked, so the names written in these tests have to match those in the
    // panel.
    template <class Widget> Widget* find(const char* name) const { return m_panel->findChild<Widget*>(name); }
    QTreeView& table() const { return *find<QTreeView>("m_pPatrolView"); }
    QTreeView& points() const { return *find<QTreeView>("m_pPatrolEditView"); }
    void click(const char* button) const { find<QAbstractButton>(button)->click(); }
    // Waits for the first reading to end before it returns. Cameras whose patrol page is disabled
    // must be opened with openPtzPanel directly, because this wait would run out on them.
    void open(const char* camera)
    {
        m_panel = openPtzPanel(camera, "m_pTabCruise");
        QTRY_VERIFY(isReady());
    }
    // Rows are needed as well as an enabled table. A failed first reading still counts as ready:
    // the numbers are there, with no patrol listed among them.
    bool isReady() const { return table().isEnabled() && table().model()->rowCount(); }
    bool isEditing() const { return points().isVisible() && points().isEnabled(); }

    // Builds a text such as "01* 03 of 4": patrols 1 and 3 have points, 1 runs, and the table has
    // four rows. With no patrol kept the text starts with a blank, as in " of 16", because the
    // joined part is empty.
    QString rows(const CPTZControlWnd& panel) const // those with points, * runs
    {
        const QAbstractItemModel& model = *panel.findChild<QTreeView*>("m_pPatrolView")->model();
        QStringList all;
        for (int row = 0; row < model.rowCount(); ++row) {
            // The cell of buttons in column 2 carries both states: role 1257 decides whether the
            // number is listed at all, role 1256 adds the star.
            const QModelIndex buttons = model.index(row, 2);
            const QString number = model.index(row, 0).data().toString();
            if (buttons.data(1257).toBool()) all += number + (buttons.data(1256).toBool() ? "*" : "");
        }
        return all.join(' ') + QString(" of %1").arg(model.rowCount());
    }
    QString rows() const { return rows(*m_panel); }
    // Reads the editor as the user sees it, in the order preset, speed, dwell. Hidden columns are
    // left out, so a fisheye point comes out as "Preset 5 2" where another camera gives "Gate 20
    // 5".
    QString shownPoints() const
    {
        QStringList all;
        for (int row = 0; row < points().model()->rowCount(); ++row) {
            QStringList cells;
            for (int column = 0; column < 3; ++column)
                if (!points().isColumnHidden(column)) cells += points().model()->index(row, column).data().toString();
            all += cells.join(' ');
        }
        return all.join(", ");
    }
    // Reads the site and not the panel, so it proves what was really saved. The order is that of
    // the editor, whereas a PatrolPoint is written preset, dwell, speed: {7, 2, 5} becomes "7 5
    // 2". Points with preset 0 are skipped, and a patrol the camera lacks gives an empty text.
    QString kept(const char* camera, int patrol) const
    {
        QStringList all;
        const site::Dome dome = m_site->Get<site::Dome>(camera);
        const auto points = dome.patrols.find(patrol);
        if (points == dome.patrols.end()) return {};
        for (const auto& point : points->second)
            if (point.preset) all += QString("%1 %2 %3").arg(point.preset).arg(point.speed).arg(point.dwell);
        return all.join(", ");
    }

private slots:
    // LoadSite answers with an empty text on success. Only "dome" states patrol limits: 4 patrols
    // of 3 points, with speed 20 and dwell 5 for a new point. The others fall back on the usual
    // ones. Points written here without speed or dwell read back as 20 and 5 whatever the camera,
    // which is why "other" later shows 20 5 beside a new 30 15.
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [
                {"id": "one", "name": "One by one"}, {"id": "web", "name": "Web",
                    "abilities": {"DeviceCap": {"patrolList": true}}}, {"id": "cloud", "name": "Cloud", "accessMode": 1}],
            "groups": [{"id": "yard", "name": "Yard", "channels": [
                {"id": "dome", "name": "Dome", "deviceID": "one", "no": 1, "hostPresets": ["Gate", "Dock"], "dome": {
                    "presets": [{"no": 1, "pan": 0}, {"no": 2, "pan": 90}],
                    "patrols": [{"no": 1, "points": [{"preset": 1, "dwell": 2, "speed": 5}]},
                        {"no": 3, "points": [{"preset": 2}, {"preset": 1, "speed": 9}]}]}, "abilities": {"PTZAbility": {
                    "preset": {"count": 3, "special": [3]}, "patrol": {"count": [1, 4, 1], "points": [1, 3, 1], "dwell": [1, 60, 5],
                        "speed": [1, 40, 20]}}}},
                {"id": "list", "name": "List", "deviceID": "web", "hostPresets": ["", "Dock"], "dome": {"presets": [{"no": 1}],
                    "patrols": [{"no": 2, "points": [{"preset": 1}]}]}},
                {"id": "other", "name": "Other", "deviceID": "one", "no": 2, "dome": {
                    "patrols": [{"no": 4, "points": [{"preset": 1}]}]}},
                {"id": "own", "name": "Own", "deviceID": "one", "no": 5, "dome": {"presets": [{"no": 1, "name": "Gate"}],
                    "patrols": [{"no": 1, "points": [{"preset": 2}, {"preset": 1}]}]},
                    "abilities": {"PTZAbility": {"preset": {"ownNameTable": true}}}},
                {"id": "mast", "name": "Mast", "deviceID": "cloud", "dome": {}},
                {"id": "fourth", "name": "Fourth", "deviceID": "one", "no": 4, "kind": 4, "dome": {}},
                {"id": "eye", "name": "Eye", "deviceID": "one", "no": 3, "features": ["fisheye"]},
                {"id": "eye2", "name": "Eye 2", "deviceID": "one", "no": 6, "features": ["fisheye"]}]}]})"),
            QString());
    }
    // The panel goes first, so that nothing it still does can add to the lists checked after it.
    // Both must be empty: a message that a test provokes and does not take makes it fail here.
    void cleanup()
    {
        m_panel.reset();
        QCOMPARE(idleFaults(), QString());
        QCOMPARE(takeMessages(), QStringList());
    }

    void eachCameraListsItsPatrols()
    {
        // The row count comes from the camera's ability where it states one, 4 for "dome", and is
        // 16 otherwise.
        const std::pair<const char*, QString> cameras[] = {
            {"dome", "01 03 of 4"}, {"list", "02 of 16"}, {"other", "04 of 16"}};
        for (const auto& [camera, expected] : cameras) {
            open(camera);
            QCOMPARE(rows(), expected);
        }
        // The site is changed behind the panel's back; the signal is what makes the page read the
        // patrols again.
        m_site->Change<site::Dome>("other", [](site::Dome& dome) { dome.patrols.clear(); }); // with their presets
        emit CPTZWndSyncManager::Instance()->PresetsChanged("other");
        QTRY_COMPARE(rows(), QString(" of 16"));
        // The page must be disabled and also not be the current one, although the panel was asked
        // to open on it. The reason stands on the last line of the tab's tooltip.
        for (const char* withoutPatrols : {"mast", "fourth"}) {
            m_panel = openPtzPanel(withoutPatrols, "m_pTabCruise");
            const auto* pages = find<QTabWidget>("m_pTabWidget");
            QTRY_VERIFY(!pages->isTabEnabled(2) && pages->currentIndex() != 2);
            QVERIFY(pages->tabToolTip(2).endsWith("\nItIsNotSupportedByTheDevice"));
        }

        // The two cameras are read through different calls, as the device of "list" has the
        // patrolList ability, so both failures are staged. In a fault the third figure delays the
        // answer in milliseconds; the error {50, 10} is told as NoAnswer, and with {} in its place
        // the call is merely late.
        for (const auto& [camera, call] : {std::pair("dome", "getCruise"), std::pair("list", "getCruiseByKorva")}) {
            m_site->AddFault({call, camera, 0, {50, 10}, 1});
            m_panel = openPtzPanel(camera, "m_pTabCruise");
            QTRY_VERIFY(!findMessages().isEmpty());
            QVERIFY(takeMessages().join("").endsWith(": FailedToGetPatrolInformation NoAnswer"));
            QVERIFY(isReady() && rows().startsWith(" of "));
        }
        // A failed reading after a good one differs from a failed first one: the message is the
        // same, but the rows already known stay.
        open("dome");
        m_site->AddFault({"getCruise", "dome", 0, {50, 10}, 1});
        emit CPTZWndSyncManager::Instance()->PresetsChanged("dome");
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Dome: FailedToGetPatrolInformation NoAnswer"));
        QCOMPARE(rows(), QString("01 03 of 4")); // they can still be run
    }

    // Two panels show the same camera, so that starts and stops made in one can be seen in the
    // other.
    void aPatrolRunsUntilSomethingElseTurnsTheCamera()
    {
        const auto another = openPtzPanel("dome", "m_pTabCruise");
        open("dome");
        kest7310::IPTZState* state = m_site->FindCamera("dome")->GetPTZState();
        // Set by hand so that the check after the click proves that starting a patrol clears it.
        state->Set(kest7310::IPTZState::AutoScan, 1);
        clickTable(table(), 0, FirstButton);
        QTRY_COMPARE(rows(), QString("01* 03 of 4"));
        QVERIFY(!state->Get(kest7310::IPTZState::AutoScan));
        // Row 2 is patrol 3. The star moves in one step, and the orders compared further down hold
        // no StopPatrol:1 between the two runs.
        clickTable(table(), 2, FirstButton); // takes its place
        QTRY_COMPARE(rows(), QString("01 03* of 4"));
        QCOMPARE(rows(*another), rows());
        clickTable(table(), 2, FirstButton);
        QTRY_COMPARE(rows(), QString("01 03 of 4"));

        clickTable(table(), 0, FirstButton);
        QTRY_COMPARE(rows(*another), QString("01* 03 of 4"));
        // Counts the ends told by the first panel while the second one steers. The patrol must be
        // stopped before the camera turns, hence StopPatrol:1 ahead of Right:4 in the orders, and
        // the end must be told exactly once.
        const QSignalSpy ends(m_panel.get(), &CPTZControlWnd::SinalStopPratrol);
        another->KeyboardPTZControl(CPTZControlWnd::Right, false, -1, 0, false, {});
        QTRY_COMPARE(findOrders("dome", {"Cruise", "Control"}),
            QString("RunPatrol:1 RunPatrol:3 StopPatrol:3 RunPatrol:1 StopPatrol:1 Right:4"));
        another->KeyboardPTZControl(CPTZControlWnd::Right, true, -1, 0, false, {});
        QTRY_COMPARE(rows(), QString("01 03 of 4"));
        QCOMPARE(ends.size(), 1);

        // A refusal with this error leaves the row without a star, so the next click on it starts
        // the patrol again instead of stopping it.
        m_site->AddFault({"Cruise", "dome", 0, {50, 7}, 1});
        clickTable(table(), 0, FirstButton);
        QTRY_VERIFY(!findMessages().isEmpty());
        QVERIFY(takeMessages().value(0).startsWith("Dome: ControllingPTZFailed"));
        QCOMPARE(rows(), QString("01 03 of 4"));
        // This fault touches only the answer, so the order may well have been carried out. The row
        // gets its star in spite of the message, and the click after it is therefore a stop. That
        // stop fails as well, and the star has to stay.
        site::Fault lost{"Cruise", "dome", 0, {50, 10}, 1};
        lost.onlyAnswer = true;
        m_site->AddFault(lost);
        clickTable(table(), 0, FirstButton);
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Dome: ControllingPTZFailed NoAnswer"));
        QCOMPARE(rows(), QString("01* 03 of 4")); // for all we know: whoever steers must end it
        m_site->AddFault({"Cruise", "dome", 0, {50, 10}, 1});
        clickTable(table(), 0, FirstButton); // it goes on
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Dome: ControllingPTZFailed NoAnswer"));
        QCOMPARE(rows(), QString("01* 03 of 4"));
    }

    // Patrol 1 visits preset 1 alone, so erasing that preset leaves it no place to go, and the
    // start ends in a message. Patrol 3 visits 2 and 1 and still runs with 2 left. The refused
    // patrol remains listed.
    void aPatrolThatLeadsNowhereIsTold()
    {
        open("dome");
        m_site->Change<site::Dome>("dome", [](site::Dome& dome) { dome.presets.erase(1); });
        clickTable(table(), 0, FirstButton);
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Dome: NoPresetOfThePatrolIsSet"));
        QCOMPARE(rows(), QString("01 03 of 4"));
        clickTable(table(), 2, FirstButton); // one of its places is left
        QTRY_COMPARE(rows(), QString("01 03* of 4"));
    }

    void theEditorKeepsWithinWhatTheCameraCan()
    {
        open("dome");
        // The middle button reads the patrol before the editor opens. Leaving the page during
        // these 100 ms gives that up, and the wait of 150 ms lets the late answer arrive, which
        // must not open the editor after all.
        m_site->AddFault({"getCruise", "dome", 100, {}, 1});
        clickTable(table(), 0, MiddleButton);
        for (const int page : {0, 2}) find<QTabWidget>("m_pTabWidget")->setCurrentIndex(page);
        QTest::qWait(150);
        QVERIFY(isReady() && !isEditing()); // nobody waits for it any more
        clickTable(table(), 2, MiddleButton);
        QTRY_VERIFY(isEditing());
        QCOMPARE(find<QLabel>("m_pPtrolName")->text(), QString("Patrol3"));
        // Patrol 3 holds preset 2 without figures and preset 1 with speed 9; the names are the
        // host's, and the gaps show as speed 20 and dwell 5.
        QCOMPARE(shownPoints(), QString("Dock 20 5, Gate 9 5"));
        // Writes the enabled buttons as the letter after "m_p", in the order delete, up, down,
        // confirm, with a dash for a disabled one. "DU-C" is thus the last row being chosen: it
        // can be deleted, moved up and confirmed, but not moved down.
        const auto buttons = [&] {
            QString all;
            for (const char* name : {"m_pDelBtn", "m_pUpBtn", "m_pDownBtn", "m_pConfirmBtn"})
                all += find<QAbstractButton>(name)->isEnabled() ? name[3] : '-';
            return all;
        };
        // No point is chosen when the editor opens, so there is nothing to delete or move, yet the
        // patrol can be confirmed.
        QCOMPARE(buttons(), QString("---C"));
        // The patrol has two points and the camera allows three: the first click adds one and
        // chooses it, the second is turned down with a message.
        click("m_pAddBtn");
        click("m_pAddBtn");
        QCOMPARE(takeMessages(), QStringList("NoMoreKeyPointIsAllowed"));
        QCOMPARE(buttons(), QString("DU-C"));
        // The new point climbs from the last row to the middle, where both directions are open,
        // and then to the top, where up is disabled. The choice has to follow the point, or the
        // second click would move another one.
        click("m_pUpBtn");
        QCOMPARE(buttons(), QString("DUDC"));
        click("m_pUpBtn");
        QCOMPARE(shownPoints(), QString("Gate 20 5, Dock 20 5, Gate 9 5"));
        QCOMPARE(buttons(), QString("D-DC"));
        click("m_pDownBtn");
        QCOMPARE(shownPoints(), QString("Dock 20 5, Gate 20 5, Gate 9 5"));
        // Three clicks empty the list only if a remaining row is chosen after each deletion,
        // because a click on a disabled button does nothing.
        for (int i = 0; i < 3; ++i) click("m_pDelBtn");
        QCOMPARE(buttons(), QString("----"));
        // With no points left, confirm is disabled too, and both buttons give the reason in their
        // tooltips.
        for (const char* name : {"m_pDelBtn", "m_pConfirmBtn"})
            QCOMPARE(find<QAbstractButton>(name)->toolTip(), QString("ThePatrolIsEmpty"));
        // A further widget that could take the focus. When the focused list is hidden, Qt passes
        // the focus on to the next candidate, so without this button the check after the cancel
        // would prove little. The window must be active first, or the list could not get the focus
        // at all.
        QPushButton next(m_panel.get()); // of the window
        next.show();
        m_panel->activateWindow();
        points().setFocus();
        QTRY_VERIFY(points().hasFocus());
        QVERIFY(confirmsAtTheEnd(*m_panel, "m_pCancelBtn", "m_pConfirmBtn"));
        click("m_pCancelBtn");
        QVERIFY(!next.hasFocus()); // the arrow keys steer again
        QVERIFY(table().isVisible() && !points().isVisible());
        // All points were deleted in the editor, but cancel sends nothing, so the camera still has
        // both.
        QCOMPARE(kept("dome", 3), QString("2 20 5, 1 9 5"));
        // Losing control of the camera moves the panel from the patrols to its first page, as no
        // change is pending here.
        m_panel->SetPTZControlEnabled(false);
        QCOMPARE(find<QTabWidget>("m_pTabWidget")->currentIndex(), 0);
    }

    void aRefusedPatrolStaysInTheEditor()
    {
        // Opened beforehand to prove at the end that a save made in one panel reaches the table of
        // another.
        const auto another = openPtzPanel("dome", "m_pTabCruise");
        open("dome");
        clickTable(table(), 1, MiddleButton);
        QTRY_VERIFY(isEditing());
        click("m_pAddBtn");
        // Role 366 gives the choices of a cell: texts for the speed, pairs for the preset. The
        // camera counts three presets, but 3 is marked special, so two are offered.
        const QModelIndex speed = points().model()->index(0, 1);
        QVERIFY(speed.data(366).toStringList().contains("7")); // which the user can choose
        const QVariant presets = speed.siblingAtColumn(0).data(366);
        QCOMPARE(presets.value<QList<KestGUIToolkit::CMultiPairData>>().size(), 2); // the third is no place
        points().model()->setData(speed, "7");
        // The answer comes later even without a delay, which leaves time to see the button read
        // "Saving". Unlike a reading, a save is not given up when the page is left.
        m_site->AddFault({"setCruise", "dome", 0, {50, 10}, 1});
        click("m_pConfirmBtn");
        for (const int page : {0, 2})
            find<QTabWidget>("m_pTabWidget")->setCurrentIndex(page); // it waits for the answer
        QCOMPARE(find<QPushButton>("m_pConfirmBtn")->text(), QString("Saving"));
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Dome: FailedToModifyPatrol NoAnswer"));
        // After the failure the editor is usable again with the changed speed in it, and no
        // question appears. The fault held for one call, so simply confirming again succeeds.
        QVERIFY(!isAskedSoon() && isEditing());
        QCOMPARE(shownPoints(), QString("Gate 7 5"));
        click("m_pConfirmBtn");
        QTRY_VERIFY(isReady());
        QCOMPARE(kept("dome", 2), QString("1 7 5"));
        QCOMPARE(rows(), QString("01 02 03 of 4"));
        QTRY_COMPARE(rows(*another), rows());
    }

    void aNewPointHasTheFirstPreset()
    {
        // Written as preset, dwell, speed. Preset 7 lies beyond the three this camera counts and
        // has no name, so it shows as "Preset 7". It must survive the save unchanged, while a new
        // point starts from Gate and not from the preset above it.
        m_site->Change<site::Dome>("dome", [](site::Dome& dome) { dome.patrols[1] = {{7, 2, 5}, {1, 3, 6}}; });
        open("dome");
        clickTable(table(), 0, MiddleButton);
        QTRY_VERIFY(isEditing());
        QCOMPARE(shownPoints(), QString("Preset 7 5 2, Gate 6 3")); // others have made it, and it stays
        click("m_pAddBtn");
        QCOMPARE(shownPoints(), QString("Preset 7 5 2, Gate 6 3, Gate 20 5"));
        click("m_pConfirmBtn");
        QTRY_COMPARE(kept("dome", 1), QString("7 5 2, 1 6 3, 1 20 5"));
        // Row 0 is patrol 1, which has no points here, so the added one stands alone. Speed 30 and
        // dwell 15 are the usual figures, since this camera states none.
        open("list");
        clickTable(table(), 0, MiddleButton);
        QTRY_VERIFY(isEditing());
        click("m_pAddBtn");
        QCOMPARE(shownPoints(), QString("Dock 30 15")); // the first that is set
    }

    void onlyACameraThatListsItsPresetsTellsWhichAreMissing()
    {
        // "own" keeps a name table that lists preset 1 alone, so its preset 2 can be called
        // missing. "other" keeps none, so an unlisted preset gets just its number. The rows differ
        // because the patrols do: 1 is in row 0, 4 in row 3.
        for (const auto& [camera, expected] : {std::pair("own", "Missing: 2 20 5, Gate 20 5, Gate 30 15"),
                 std::pair("other", "Preset 1 20 5, Preset 1 30 15")}) { // which somebody else has set
            open(camera);
            clickTable(table(), camera == QByteArray("own") ? 0 : 3, MiddleButton);
            QTRY_VERIFY(isEditing());
            click("m_pAddBtn");
            QCOMPARE(shownPoints(), QString(expected));
            // Faint text and tooltip apply to both cameras, whether or not the name says
            // "Missing". The known preset of "own" in the next row has no tooltip.
            QVERIFY(points().model()->index(0, 0).data(Qt::ForegroundRole).isValid()); // faint: nobody knows its place
            const auto tip = [&](int row) { return points().model()->index(row, 0).data(Qt::ToolTipRole).toString(); };
            QCOMPARE(tip(0), QString("No place is known for this preset"));
            if (camera == QByteArray("own")) QCOMPARE(tip(1), QString());
            click("m_pCancelBtn");
        }
    }

    void onlyALongWaitIsTold()
    {
        open("dome");
        const auto* sign = find<QLabel>("labelWaiting");
        // Starts patrol 1 with a delayed answer and polls until the star appears. It returns when
        // the waiting sign was first seen, 0 if it was not, and when the patrol was shown as
        // running. Afterwards it stops the patrol and waits for the sign to go, so that the next
        // measurement starts clean.
        const auto watch = [&](int delay) { // how long nothing is told, how long it is
            m_site->AddFault({"Cruise", "dome", delay, {}, 1});
            clickTable(table(), 0, FirstButton);
            std::pair<int, int> times;
            QElapsedTimer clock;
            clock.start();
            // The limit of five seconds ends the loop even if the star does not come.
            while (!rows().contains("*") && clock.elapsed() < 5000) {
                if (sign->isVisible() && !times.first) times.first = int(clock.elapsed());
                QTest::qWait(5);
            }
            times.second = int(clock.elapsed());
            clickTable(table(), 0, FirstButton);
            // On failure QTRY_VERIFY returns without a value, which a lambda returning a pair does
            // not allow; the inner lambda gives it a void function to return from.
            [&] { QTRY_VERIFY(!rows().contains("*") && !sign->isVisible()); }();
            return times;
        };
        // A wait of 100 ms passes without a sign. One of 1200 ms shows it, not before 400 ms and
        // still ahead of the answer.
        QCOMPARE(watch(100).first, 0);
        const auto [begin, end] = watch(1200);
        QVERIFY(begin >= 400 && begin < end);

        // Two late readings: one for this click, the other for the panel opened at the end, whose
        // empty table must say that it is reading.
        m_site->AddFault({"getCruise", "dome", 1200, {}, 2});
        clickTable(table(), 2, MiddleButton); // which only asks
        QTRY_VERIFY(sign->isVisible());
        QTRY_VERIFY(isEditing());
        QVERIFY(!sign->isVisible());
        // The check after 600 ms falls between the 400 ms at which a sign could appear and the 700
        // ms at which the answer comes. A sign would be due by then, and only the open editor
        // holds it back.
        m_site->AddFault({"Control", "dome", 700, {}, 1});
        m_panel->KeyboardPTZControl(CPTZControlWnd::Light, false, -1, 0, false, {});
        QTest::qWait(600);
        QVERIFY(!sign->isVisible()); // it would lie over what is edited
        m_panel = openPtzPanel("dome", "m_pTabCruise");
        QTRY_COMPARE(table().property("blankText").toString(), QString("ReadingThePatrols"));
        QTRY_VERIFY(isReady());
    }

    void oneClickOnAnArrowOpensItsChoices()
    {
        open("dome");
        clickTable(table(), 2, MiddleButton);
        QTRY_VERIFY(isEditing());
        // Patrol 3 has two points, one for each click position, so the second click meets a cell
        // that has not been opened yet.
        int row = 0;
        // Pixels from the right edge of the cell, one to either side of the arrow. A single click
        // must both create the field and open its list; Escape closes the list before the next
        // round.
        for (const int fromRight : {30, 4}) { // it is drawn between them
            const QModelIndex speed = points().model()->index(row++, 1);
            const QRect cell = points().visualRect(speed);
            QTest::mouseClick(
                points().viewport(), Qt::LeftButton, {}, QPoint(cell.right() - fromRight, cell.center().y()));
            QTRY_VERIFY2(points().indexWidget(speed), qPrintable(QString::number(fromRight)));
            QTRY_VERIFY(QApplication::activePopupWidget()); // later than the field itself
            QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_Escape);
        }
    }

    // The first point of patrol 3 is preset 2 with speed 20 and dwell 5, so writing 1 changes
    // whichever column is tried. That the editor is still open after the page was left and chosen
    // again shows that the change was noticed. Cancel drops it, and the next round starts from the
    // same figures.
    void everyFigureOfAPointIsAChange()
    {
        open("dome");
        for (const int column : {0, 1, 2}) { // preset, speed, and how long it stays
            clickTable(table(), 2, MiddleButton);
            QTRY_VERIFY(isEditing());
            // The preset is set by its number through NumberRole, whereas speed and dwell are set
            // through the text of the cell.
            const int role = column ? int(Qt::DisplayRole) : int(KestGUIToolkit::NumberRole);
            QVERIFY(points().model()->setData(points().model()->index(0, column), 1, role));
            for (const int page : {0, 2}) find<QTabWidget>("m_pTabWidget")->setCurrentIndex(page);
            QVERIFY2(isEditing(), qPrintable(QString::number(column)));
            click("m_pCancelBtn");
        }
    }

    // A row pairs a way of leaving the editor with an answer to the question. The expected text
    // joins what patrol 2 then holds and what is shown, such as "1 20 5; presets" after saving or
    // "; nothing" after discarding and closing.
    void changesAreLeftOnlyByTheUsersWill_data()
    {
        QTest::addColumn<QString>("way");
        QTest::addColumn<QString>("answer");
        QTest::addColumn<QString>("expected"); // points that the camera has; what is shown then
        const char *const saved = "1 20 5", *const none = "";
        const struct {
            const char *way, *answer, *kept, *shown;
        } cases[] = {
            {"camera", "save", saved, "presets"},
            {"camera", "discard", none, "presets"},
            {"camera", "escape, then save", saved, "presets"}, // there is no way back
            {"close", "save", saved, "nothing"},
            {"close", "discard", none, "nothing"},
            {"close", "stay", none, "editor"},
            {"fail", "save", saved, "presets"},
        };
        // The name joins way and answer, so a failing case can be told from the report.
        for (const auto& each : cases)
            QTest::addRow("%s, %s", each.way, each.answer)
                << each.way << each.answer << QString("%1; %2").arg(each.kept, each.shown);
    }
    // Changes patrol 2, which was empty, and then chooses another camera or closes the panel.
    // Pages and lost control are tried before that and must neither ask nor lose anything.
    void changesAreLeftOnlyByTheUsersWill()
    {
        QFETCH(const QString, way);
        QFETCH(const QString, answer);
        QFETCH(const QString, expected);
        open("dome");
        clickTable(table(), 1, MiddleButton);
        QTRY_VERIFY(isEditing());
        click("m_pAddBtn");
        auto* pages = find<QTabWidget>("m_pTabWidget");
        for (const int page : {0, 2}) pages->setCurrentIndex(page);                          // which loses nothing
        for (const bool isSteered : {false, true}) m_panel->SetPTZControlEnabled(isSteered); // nor a lost picture
        QVERIFY(isEditing());
        QCOMPARE(shownPoints(), QString("Gate 20 5"));

        // Plays the user from a timer, which goes on firing while a modal question is open. The
        // count tells later whether the question came once or again.
        int asked = 0;
        QTimer user;
        connect(&user, &QTimer::timeout, this, [&] {
            auto* question = qobject_cast<KestGUIToolkit::CBaseDialogWithBottom*>(QApplication::activeModalWidget());
            if (!question) return;
            ++asked;
            // Rejecting means staying when the panel was to be closed. When the camera was changed
            // it only brings the question back, so the "escape" case rejects the first and answers
            // the second.
            if (answer == "stay" || (answer.startsWith("escape") && asked == 1)) question->reject();
            else (answer.endsWith("save") ? question->GetConfirmBtn() : question->GetCancelBtn())->click();
        });
        user.start(20);
        // The save fails once, so the question has to come a second time, and saving then
        // succeeds.
        if (way == "fail") m_site->AddFault({"setCruise", "dome", 0, {50, 10}, 1});
        if (way == "close") m_panel->close();
        else m_panel->SetCamera(m_site->FindCamera("other"), {});
        // Tells the camera's data and the visible page in the form used by the expected column.
        // The editor is named only while it can be used.
        const auto now = [&] {
            const char* page = !pages->currentIndex() ? "presets" : isEditing() ? "editor" : "patrols";
            return QString("%1; %2").arg(kept("dome", 2), m_panel->isVisible() ? page : "nothing");
        };
        QTRY_VERIFY(asked);
        QTRY_COMPARE(now(), expected);
        // The expected state may be reached in passing; after 50 ms, more than two beats of the
        // timer, it must still hold and no further question may have come.
        QTest::qWait(50);
        QCOMPARE(now(), expected);
        QCOMPARE(asked, way == "fail" || answer.startsWith("escape") ? 2 : 1);
        if (way == "fail") QCOMPARE(takeMessages(), QStringList("Dome: FailedToModifyPatrol NoAnswer"));
    }

    void theRightCameraChangesWhicheverIsChosenMeanwhile()
    {
        open("dome");
        clickTable(table(), 1, MiddleButton);
        QTRY_VERIFY(isEditing());
        click("m_pAddBtn");
        // Holds the save back long enough for another camera to be chosen while it is under way.
        m_site->AddFault({"setCruise", "dome", 100, {}, 1});
        click("m_pConfirmBtn");
        // The page is chosen anew because a change of camera leads back to the first one.
        const auto choose = [&](const char* camera) {
            m_panel->SetCamera(m_site->FindCamera(camera), {});
            find<QTabWidget>("m_pTabWidget")->setCurrentIndex(2);
        };
        choose("other");
        QTRY_VERIFY(isReady());
        QCOMPARE(rows(), QString("04 of 16"));
        QTRY_COMPARE(kept("dome", 2), QString("1 20 5"));
        // Gives the answer for "dome" time to arrive at a page that now shows "other", whose rows
        // must not change.
        QTest::qWait(20);
        QCOMPARE(rows(), QString("04 of 16"));

        choose("dome");
        QTRY_COMPARE(rows(), QString("01 02 03 of 4"));
        clickTable(table(), 2, FirstButton);
        QTRY_COMPARE(rows(), QString("01 02 03* of 4"));
        // Patrol 3 of "dome" runs, so deleting it also has to stop it. The camera is changed while
        // the question is still open, yet both orders must go to "dome", and patrol 4 of "other"
        // must keep its point.
        m_site->AddFault({"Cruise", "dome", 20, {}, 3});
        answerQuestion([&] { choose("other"); });
        clickTable(table(), 2, LastButton);
        QTRY_COMPARE(kept("dome", 3), QString());
        QTRY_VERIFY(site::FindLook("dome")->running.empty()); // it ran
        QCOMPARE(rows(), QString("04 of 16"));
        QCOMPARE(kept("other", 4), QString("1 20 5"));

        // The reverse case: the deletion fails after the camera was changed. The message names
        // "Other", to which the order went, and the list of "dome" is not disturbed.
        m_site->AddFault({"Cruise", "other", 50, {50, 10}, 1});
        answerQuestion();
        clickTable(table(), 3, LastButton);
        QTRY_VERIFY(!table().isEnabled()); // it waits for the answer
        choose("dome");
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Other: FailedToDelete NoAnswer"));
        QTRY_COMPARE(rows(), QString("01 02 of 4"));

        // The click was made for "dome", so its question must not appear once "other" is chosen.
        clickTable(table(), 0, LastButton);
        choose("other"); // before the table has done with the click
        QVERIFY(!isAskedSoon());
    }

    void aPatrolIsListedOnceItsCameraHasIt() // also when that was left and chosen again
    {
        open("dome");
        clickTable(table(), 1, MiddleButton);
        QTRY_VERIFY(isEditing());
        click("m_pAddBtn");
        // The save outlasts the way to "other" and back. The list is therefore first read without
        // patrol 2, and has to be brought up to date when the save is done, with no further click.
        m_site->AddFault({"setCruise", "dome", 300, {}, 1});
        click("m_pConfirmBtn");
        for (const char* camera : {"other", "dome"}) m_panel->SetCamera(m_site->FindCamera(camera), {});
        find<QTabWidget>("m_pTabWidget")->setCurrentIndex(2);
        QTRY_VERIFY(isReady());
        QCOMPARE(rows(), QString("01 03 of 4"));
        QTRY_COMPARE(rows(), QString("01 02 03 of 4"));
    }

    void anotherPatrolGoesOn()
    {
        open("dome");
        clickTable(table(), 0, FirstButton);
        QTRY_VERIFY(rows().startsWith("01*"));
        // Deleting patrol 3 must not stop patrol 1. The wait of 200 ms gives a stop sent by
        // mistake time to show.
        answerQuestion();
        clickTable(table(), 2, LastButton);
        QTRY_COMPARE(kept("dome", 3), QString());
        QTest::qWait(200);
        QVERIFY(rows().startsWith("01*"));
        // Now the running patrol itself is deleted and the order fails, so it stays both listed
        // and starred.
        m_site->AddFault({"Cruise", "dome", 0, {50, 10}, 1});
        answerQuestion();
        clickTable(table(), 0, LastButton);
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Dome: FailedToDelete NoAnswer"));
        QCOMPARE(rows(), QString("01* of 4")); // it is still there
    }

    void noQuestionComesBetweenPressAndRelease() // whoever waits for the release would never hear of it
    {
        open("dome");
        clickTable(table(), 1, MiddleButton);
        QTRY_VERIFY(isEditing());
        click("m_pAddBtn");
        // Noted at the moment the question appears. That the point is saved in the end proves that
        // the question did come, and this flag that it came after the release.
        bool isHeld = false;
        answerQuestion([&] { isHeld = QApplication::mouseButtons(); });
        // The button is held down on the window itself while the camera changes, and for another
        // 50 ms, in which an early question would appear.
        QTest::mousePress(m_panel->windowHandle(), Qt::LeftButton, {}, {1, 1});
        m_panel->SetCamera(m_site->FindCamera("other"), {});
        QTest::qWait(50);
        QTest::mouseRelease(m_panel->windowHandle(), Qt::LeftButton, {}, {1, 1});
        QTRY_COMPARE(kept("dome", 2), QString("1 20 5"));
        QVERIFY(!isHeld);
    }

    void aFisheyePatrolLeadsThroughItsViews()
    {
        kest7310::ICamera* camera = m_site->FindCamera("eye");
        // Writes to the camera directly, as another program part would. It counts from 0, so its
        // preset 4 is the panel's "Preset 5".
        Livecast::CFishEyePTZCtrlStream host;
        host.SetStream(camera);
        QVERIFY(host.AddPreset({4, 30, 40, 2000, 0}));
        m_panel = openPtzPanel("eye", "m_pTabCruise");
        m_panel->UpdatePatternTab(true);
        QVERIFY(!find<QTabWidget>("m_pTabWidget")->isTabVisible(1)); // it has no patterns
        QTRY_COMPARE(rows(), QString(" of 32"));
        clickTable(table(), 1, MiddleButton);
        QTRY_VERIFY(isEditing());
        click("m_pAddBtn");
        click("m_pAddBtn");
        click("m_pAddBtn");
        // Saving first removes the old points. This error means there was none to remove and must
        // not end the save, whereas {50, 10} further down is a real failure that keeps the editor
        // open.
        m_site->AddFault({"RemovePresetFromCurisePt", "eye", 0, {50, 17}, 1}); // as there is none yet
        click("m_pConfirmBtn");
        QTRY_COMPARE(rows(), QString("02 of 32"));
        clickTable(table(), 1, MiddleButton);
        QTRY_COMPARE(shownPoints(), QString("Preset 5 2, Preset 5 2, Preset 5 2"));
        QTRY_VERIFY(isEditing());
        // Delete needs a chosen row, and none is chosen when the editor opens.
        points().setCurrentIndex(points().model()->index(0, 0));
        click("m_pDelBtn");
        m_site->AddFault({"RemovePresetFromCurisePt", "eye", 0, {50, 10}, 1});
        click("m_pConfirmBtn");
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Eye: FailedToModifyPatrol NoAnswer"));
        QTRY_VERIFY(isEditing());
        click("m_pConfirmBtn");
        QTRY_VERIFY(isReady());
        QTRY_COMPARE(rows(), QString("02 of 32"));

        // The points carry their own pan, tilt and zoom, so the patrol can still be saved, and its
        // path read below, after the preset is gone.
        QVERIFY(host.RemovePreset({4, 30, 40, 2000, 0})); // by somebody else: a patrol keeps its views
        clickTable(table(), 1, MiddleButton);
        QTRY_VERIFY(isEditing());
        click("m_pConfirmBtn");
        QTRY_VERIFY(isReady() && !isEditing());

        // For a fisheye the page only signals that a patrol should start or stop; the test stands
        // in for the window that turns the view and reports back through PlaySelectedPattern.
        int started = 0, stopped = 0;
        connect(m_panel.get(), &CPTZControlWnd::SignalRunPratrol, this, [&] { ++started; });
        connect(m_panel.get(), &CPTZControlWnd::SinalStopPratrol, this, [&] { ++stopped; });
        clickTable(table(), 1, FirstButton);
        QTRY_COMPARE(started, 1);
        std::vector<Livecast::FishEyeCruisePoint> path;
        m_panel->GetSelectedFishEyeCruisePath(path);
        // Three points were added and one deleted. Speed 30 and dwell 2 are the usual figures for
        // a fisheye.
        QCOMPARE(path.size(), size_t(2));
        QVERIFY(path[1].preset.pan == 30 && path[1].preset.tilt == 40 && path[1].preset.zoom == 2000);
        QVERIFY(path[1].speed == 30 && path[1].dwell == 2);
        // The star comes with this report and not with the click.
        m_panel->PlaySelectedPattern(true);
        QCOMPARE(rows(), QString("02* of 32"));
        // Chooses a camera whose view is already turning: the report follows at once, before the
        // page is opened.
        const auto choose = [&](const char* other) {
            m_panel->SetCamera(m_site->FindCamera(other), {});
            m_panel->PlaySelectedPattern(true);
            find<QTabWidget>("m_pTabWidget")->setCurrentWidget(find<QWidget>("m_pTabCruise"));
        };
        host.SetStream(m_site->FindCamera("eye2"));
        // Cruise 0 is the row "01", just as cruise 4 below becomes "05".
        QVERIFY(host.AddPresetToCruise(0, 0, {4, 30, 40, 2000, 0}, true));
        QVERIFY(host.SetCruisePtDwell(0, 0, 2, true) && host.SetCruisePtSpeed(0, 0, 30, true));
        choose("eye2");
        QTRY_COMPARE(rows(), QString("01 of 32"));
        clickTable(table(), 0, FirstButton);
        QTRY_COMPARE(started, 2);
        host.SetStream(camera);
        QVERIFY(host.AddPresetToCruise(4, 0, {4, 30, 40, 2000, 0}, true));
        QVERIFY(host.SetCruisePtDwell(4, 0, 2, true) && host.SetCruisePtSpeed(4, 0, 30, true));
        // The running patrol is remembered for its own camera: "eye" shows 02 again, although a
        // patrol was started on "eye2" since. Deleting 05 must then leave it alone and signal no
        // stop.
        choose("eye"); // where another one still runs
        QTRY_COMPARE(rows(), QString("02* 05 of 32"));
        answerQuestion();
        clickTable(table(), 4, LastButton);
        QTRY_COMPARE(rows(), QString("02* of 32"));
        QCOMPARE(stopped, 0);
        for (const char* other : {"eye2", "eye"}) m_panel->SetCamera(m_site->FindCamera(other), {});
        find<QTabWidget>("m_pTabWidget")->setCurrentWidget(find<QWidget>("m_pTabCruise"));
        QTRY_COMPARE(rows(), QString("02 of 32")); // until its window tells that the view turns
        m_panel->PlaySelectedPattern(true);
        // The click signals a stop, but the star stays until the window reports the end. Deleting
        // the patrol in between therefore signals a second stop.
        clickTable(table(), 1, FirstButton);
        QCOMPARE(stopped, 1);
        answerQuestion();
        clickTable(table(), 1, LastButton); // it still runs
        QTRY_COMPARE(stopped, 2);
        m_panel->PlaySelectedPattern(false);
        QCOMPARE(rows(), QString(" of 32"));
    }

    void limitsAreThoseOfTheCameraOrUsual()
    {
        // Writes patrols, points, then speed and dwell as lowest-highest:usual. "16 32 1-40:30
        // 15-30:15" is a camera that states nothing.
        const auto limits = [](const char* ability, bool isFishEye) {
            const KestPlayWindow::PatrolLimits found(Featurix::Patrol(ability), isFishEye);
            return QString("%1 %2 %3-%4:%5 %6-%7:%8")
                .arg(found.patrols)
                .arg(found.points)
                .arg(found.speed.min)
                .arg(found.speed.max)
                .arg(found.speed.usual)
                .arg(found.dwell.min)
                .arg(found.dwell.max)
                .arg(found.dwell.usual);
        };
        QCOMPARE(limits("{}", false), QString("16 32 1-40:30 15-30:15"));
        QCOMPARE(limits("{}", true), QString("32 32 1-40:30 1-30:2"));
        // An ability lists lowest, highest and usual. A usual of 0 counts as not given: speed
        // falls back on 30, cut to the highest, 20, and dwell on 15. A lowest dwell of 0 becomes
        // 1.
        QCOMPARE(
            limits(R"({"count": [1, 8, 1], "points": [1, 9, 1], "dwell": [0, 30, 0], "speed": [1, 20, 0]})", false),
            QString("8 9 1-20:20 1-30:15"));
        // The fallback is also raised where needed: dwell 15 lies below the lowest, 20, and
        // becomes 20. A usual speed that is given, here 4, is kept.
        QCOMPARE(limits(R"({"dwell": [20, 60, 0], "speed": [1, 9, 4]})", false), QString("16 32 1-9:4 20-60:20"));
        // Counts and speeds beyond 255 are cut to 255, which bounds the number of rows in the
        // table.
        QCOMPARE(limits(R"({"count": [1, 99999, 1], "points": [1, 99999, 1], "speed": [1, 99999, 1]})", false),
            QString("255 255 1-255:1 15-30:15"));
    }
};

QTEST_MAIN(PatrolPageTest)
#include "PatrolPageTest.moc"
