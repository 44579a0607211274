// The panel's page of patterns: one is repeated or recorded at a time, and every panel of the camera shows which.
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/PtzTables.h"

// Clicks and key commands go to real PTZ panels on a simulated site, and three results are
// checked: the marks in the pattern rows, the orders that reached "dome", and the messages shown.
// QtTest runs init() and cleanup() around each test, so each starts with a freshly loaded hall and
// two panels of the same camera. Orders pile up during a test, so the checks compare either the
// whole list or its end. Messages have to be taken by the test that causes them, because cleanup()
// fails on leftovers.
class PatternPageTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    std::unique_ptr<CPTZControlWnd> m_panel, m_another;

    static QTreeView& table(const CPTZControlWnd& panel) { return *panel.findChild<QTreeView*>("m_pPatternView"); }
    // Pattern numbers start at 1 and table rows at 0, so this holds only for cameras whose range
    // begins at 1.
    void click(int number, TableButton button) { clickTable(table(*m_panel), number - 1, button); }
    // Puts all rows into one string, so a single comparison also proves that no other row is
    // marked: "12!3" is three rows with only the second being recorded.
    static QString rows(const CPTZControlWnd& panel) // * is repeated, ! recorded
    {
        const QAbstractItemModel& model = *table(panel).model();
        QString all;
        for (int row = 0; row < model.rowCount(); ++row) {
            const QModelIndex buttons = model.index(row, 2);
            all += buttons.data(1258).toString();
            if (buttons.data(1256).toBool()) all += '*';
            if (buttons.data(1257).toBool()) all += '!';
        }
        return all;
    }
    static QString orders() { return findOrders("dome", {"TrackEx", "Cruise", "Control", "ControlStop"}); }

private slots:
    void init()
    {
        // The ranges decide the rows: 1 to 3 gives "123", 1 to 2 gives "12", and "few", which has
        // no range, shows none.
        QCOMPARE(LoadHall(R"({"id": "dome", "name": "Dome", "dome": {
                "presets": [{"no": 1}, {"no": 2, "pan": 90}], "patrols": [{"no": 2, "points": [{"preset": 1}]}]},
                "abilities": {"PTZAbility": {"pattern": {"min": 1, "max": 3}}}},
            {"id": "few", "name": "Few", "no": 2, "dome": {}, "abilities": {"PTZAbility": {"pattern": {}}}},
            {"id": "late", "name": "Late", "no": 3, "dome": {},
                "abilities": {"PTZAbility": {"pattern": {"min": 1, "max": 2}}}})"),
            QString());
        m_panel = openPtzPanel("dome", "tab_2");
        m_another = openPtzPanel("dome", "tab_2");
        // The rows arrive after the panel opens, and a click before that would find no row to hit.
        QTRY_COMPARE(rows(*m_panel), QString("123"));
    }
    void cleanup()
    {
        // The panels go first, so the checks below also cover what closing them causes.
        m_panel.reset();
        m_another.reset();
        QCOMPARE(idleFaults(), QString());
        QCOMPARE(takeMessages(), QStringList());
    }

    void oneIsRecordedOrRepeatedAtATime()
    {
        // Each step starts from the state the one before it left, so steps can't be reordered or
        // removed alone.
        const struct {
            int number;
            TableButton button;
            const char *rows, *orders; // those that follow
        } steps[] = {
            {1, MiddleButton, "1!23", "RecordPattern:1"},
            {1, FirstButton, "1!23", ""}, // not while it is recorded
            {1, LastButton, "1!23", ""},
            {2, MiddleButton, "12!3", "EndPatternRecord:1 RecordPattern:2"},
            {1, FirstButton, "1*23", "EndPatternRecord:2 RunPattern:1"},
            {2, FirstButton, "12*3", "RunPattern:2"}, // takes its place
            {3, MiddleButton, "123!", "StopPattern:2 RecordPattern:3"},
            {3, MiddleButton, "123", "EndPatternRecord:3"},
            {3, FirstButton, "123*", "RunPattern:3"},
            {3, FirstButton, "123", "StopPattern:3"},
        };
        QString expected;
        for (const auto& step : steps) {
            click(step.number, step.button);
            QTRY_COMPARE(rows(*m_panel), QString(step.rows));
            // A step without orders adds only a space, which is trimmed, so the list must stay as
            // it was. Since the whole list is compared, an order that comes late still fails the
            // next step.
            expected = (expected + ' ' + step.orders).trimmed();
            QTRY_COMPARE(orders(), expected);
            // No waiting here: the second panel must already agree once the first one does.
            QCOMPARE(rows(*m_another), rows(*m_panel));
        }
        m_site->AddFault({"TrackEx", "dome", 0, {50, 7}, 1});
        click(1, FirstButton);
        // Looking leaves the messages in place, so the wait can repeat it; they are taken once,
        // below.
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Dome: ControllingPTZFailed NoConnection"));
        QCOMPARE(rows(*m_panel), QString("123"));
        m_site->Change<site::Dome>("dome", [](site::Dome& dome) { dome.patterns.erase(1); });
        click(1, FirstButton);
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Dome: ThePatternIsEmpty"));
    }

    void aRecordBeginsWithACameraThatStandsStill()
    {
        m_panel->KeyboardPTZControl(CPTZControlWnd::AutoScan, false, -1, 3, false, {});
        click(1, MiddleButton);
        QTRY_COMPARE(rows(*m_panel), QString("1!23"));
        // The second Scan has to come before RecordPattern, or the recording would begin with a
        // moving camera.
        QCOMPARE(orders(), QString("Scan:4 Scan:1 RecordPattern:1"));
        QVERIFY(!m_site->FindCamera("dome")->GetPTZState()->Get(kest7310::IPTZState::AutoScan));
    }

    void deletingOneLeavesTheOthers()
    {
        // Recording 2 ends the recording of 1, so both patterns exist afterwards.
        for (const auto& [number, expected] : {std::pair(1, "1!23"), std::pair(2, "12!3")}) {
            click(number, MiddleButton);
            QTRY_COMPARE(rows(*m_panel), QString(expected));
        }
        click(1, FirstButton);
        QTRY_COMPARE(rows(*m_panel), QString("1*23"));
        // The answer is prepared before the click, as the question is modal; the check runs while
        // it is open.
        answerQuestion([] { QCOMPARE(QApplication::activeModalWidget()->windowTitle(), QString("Pattern2")); });
        click(2, LastButton);
        QTRY_VERIFY(orders().endsWith("DeletePattern:2"));
        QCOMPARE(rows(*m_panel), QString("1*23"));
        // The panel changes camera while the question is open. The deletion must still reach
        // "dome", where pattern 1 is running and is stopped after it is deleted.
        answerQuestion([&] { m_panel->SetCamera(m_site->FindCamera("few"), {}); });
        click(1, LastButton); // it would go on
        QTRY_VERIFY(orders().endsWith("DeletePattern:1 StopPattern:1"));
        QTRY_COMPARE(rows(*m_another), QString("123"));
        QCOMPARE(rows(*m_panel), QString());
        clickTable(table(*m_another), 0, LastButton);
        m_another->SetCamera(m_site->FindCamera("late"), {}); // before the table has done with the click
        // The clicked row belonged to "dome"; a question now would concern a pattern of "late".
        QVERIFY(!isAskedSoon());
        m_another->SetCamera(m_site->FindCamera("dome"), {});
        m_another->findChild<QTabWidget*>()->setCurrentIndex(1);
        QTRY_COMPARE(rows(*m_another), QString("123"));

        clickTable(table(*m_another), 1, MiddleButton);
        QTRY_COMPARE(rows(*m_another), QString("12!3"));
        clickTable(table(*m_another), 1, MiddleButton);
        QTRY_COMPARE(rows(*m_another), QString("123"));
        // Pattern 2 is left running, so that clearing all has something to stop.
        clickTable(table(*m_another), 1, FirstButton);
        QTRY_COMPARE(rows(*m_another), QString("12*3"));
        CPTZControlWnd(nullptr).ClearAllPattern(); // without a camera nobody is asked
        answerQuestion();
        m_another->ClearAllPattern();
        QTRY_VERIFY(orders().endsWith("DeleteAllPatterns:1 StopPattern:2"));
    }

    void aCameraThatIsBackTellsWhatItCan()
    {
        // The recorder goes offline before the panel opens, so asking for the abilities fails.
        m_site->SetOnline("recorder", false);
        m_panel = openPtzPanel("late", "tab_2");
        m_panel->SetPTZControlEnabled(false);
        QTRY_COMPARE(table(*m_panel).property("blankText").toString(), QString("FailedToGetThePTZCapability"));
        QCOMPARE(takeMessages(), QStringList("Late: FailedToGetThePTZCapability NoConnection"));
        QVERIFY(m_panel->findChild<QTabWidget*>()->isTabEnabled(1)); // where it is told
        m_site->SetOnline("recorder", true);
        // Enabling the panel again is enough to fetch the rows, without choosing the camera anew.
        m_panel->SetPTZControlEnabled(true);
        QTRY_COMPARE(rows(*m_panel), QString("12"));
    }

    void keyboardsGoToPresetsAndRunPatrolsAndTheChosenPattern()
    {
        // Returns the result of the release only; that of the key going down is dropped.
        const auto press = [&](int key, int number) {
            m_panel->KeyboardPTZControl(key, true, number, -1, false, {});
            return m_panel->KeyboardPTZControl(key, false, number, -1, false, {});
        };
        using Panel = CPTZControlWnd;
        QCOMPARE(press(Panel::GoToPreset, 2), 1);
        QTRY_COMPARE(findOrders("dome", {"Preset"}), QString("CallPreset:2"));
        QCOMPARE(press(Panel::RunPatternInPlace, 1), 0); // none is chosen
        // The key is accepted although pattern 1 is empty; that comes out only as a message once
        // the queue has finished.
        QCOMPARE(press(Panel::RunPattern, 1), 1);
        QTRY_VERIFY(!PtzQueue::To(*m_panel->GetCamera()).IsBusy());
        QCOMPARE(takeMessages(), QStringList("Dome: ThePatternIsEmpty"));
        QCOMPARE(press(Panel::RunPatrol, 2), 1);
        QTRY_VERIFY(orders().endsWith("RunPatrol:2"));
        click(3, MiddleButton);
        QTRY_COMPARE(rows(*m_panel), QString("123!"));
        // Refused at once during a recording, and the full list below shows that no order was sent
        // for it.
        QCOMPARE(press(Panel::RunPattern, 1), 0);
        QCOMPARE(takeMessages(), QStringList("Dome: PleaseStopRecordingPatternBeforeProceeding"));
        // The number passed is 1, yet pattern 3 runs: the row chosen by the click decides, and its
        // recording is ended first.
        QCOMPARE(press(Panel::RunPatternInPlace, 1), 1);
        QTRY_COMPARE(orders(), QString("RunPatrol:2 StopPatrol:2 RecordPattern:3 EndPatternRecord:3 RunPattern:3"));
        QCOMPARE(press(Panel::RunPattern + 1, 1), 0);
        m_panel->SetPTZControlEnabled(false); // as one that nobody sees
        press(Panel::Light, -1);
        QTRY_VERIFY(m_site->FindCamera("dome")->GetPTZState()->Get(kest7310::IPTZState::Light));
        QCOMPARE(orders().count("Light"), 1); // a key that is released switches nothing
        QCOMPARE(m_panel->KeyboardPTZControl(Panel::RunPatrol, false, 2, -1, false, "session"), 0);
    }
};

QTEST_MAIN(PatternPageTest)
#include "PatternPageTest.moc"
