// Tags are found, added, renamed and deleted; their list follows.
#include "Site/Recordings.h"
#include "Site/Tags.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "controller/Playback/TagFileModels.h"
#include <QAbstractButton>
#include <QApplication>
#include <QElapsedTimer>
#include <QTest>
#include <QTimer>
#include <QWidget>

using namespace KestPlayWindow;

// The tests count in seconds from here, so noon + 90 is shown as 12:01:30.
static const int64_t noon = 1767268800; // 2026-01-01 12:00 UTC

// A window for the tests, holding a search for tags, the model over it and one record of an hour.
// The body of the constructor runs once the members below are initialised in their order, so
// search() can use them. The model takes the address of found and therefore has to stay behind it.
struct Tags : QWidget {
    Tags() { search(); }
    // The answer comes later, through the event loop, so the tests wait for the list with QTRY
    // macros. Calling it again has the list read anew.
    void search() { found.SearchLabelFiles(site::Site::Instance()->FindCamera("door"), {&record}); }
    QString list() const // as it is shown
    {
        QStringList texts;
        // A row becomes its number, its name and the last eight characters of its third column,
        // the time of day: "1 Trolley 12:01:00".
        for (int row = 0; row < model.rowCount(); ++row)
            texts +=
                model.item(row)->text() + ' ' + model.item(row, 1)->text() + ' ' + model.item(row, 2)->text().right(8);
        return texts.join(", ");
    }
    Rewindo::CPlaybackFile record{0, "", 1, noon, noon + 3600, 0};
    CSearchLabelFileController found{this};
    CEditTagFileModel model{&found, this};
};

class SearchLabelFileControllerTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

private slots:
    // The list shows times of day, so without a fixed zone the expected texts would depend on the
    // machine.
    void initTestCase() { qputenv("TZ", "UTC"); }
    void init()
    {
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Gate"})"), QString());
        // "Before" lies a minute ahead of the record, so no list shows it, but it does count among
        // the tags that the site keeps.
        m_site->Change<site::Tags>("door", [](site::Tags& tags) {
            tags.Add(noon - 60, "Before");
            tags.Add(noon + 60, "Trolley");
            tags.Add(noon + 120, "Visitor");
        });
        // Drops what was told so far, as the tests count their own messages.
        takeMessages();
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void theListFollows()
    {
        Tags tags;
        QTRY_COMPARE(tags.list(), QString("1 Trolley 12:01:00, 2 Visitor 12:02:00"));
        // AddLabel returns the row of the new tag, counted from 0: 12:01:30 falls between the two
        // others, hence 1, while the list shows it as number 2.
        QCOMPARE(tags.found.AddLabel(noon + 90, 0, "Zoë"), 1u);
        QTRY_COMPARE(tags.list(), QString("1 Trolley 12:01:00, 2 Zoë 12:01:30, 3 Visitor 12:02:00"));
        QVERIFY(tags.model.ModifyTag(2, "Fitter"));
        QVERIFY(tags.model.RemoveTag(0));
        QTRY_COMPARE(tags.list(), QString("1 Zoë 12:01:30, 2 Fitter 12:02:00"));
        QCOMPARE(tags.found.AddLabel(noon + 5, 0, {}), 0u);
        QTRY_VERIFY(tags.list().startsWith("1 Tag ")); // the device names it
        // One for each change: two tags added, one renamed, one removed.
        QCOMPARE(takeMessages().size(), 4);
        tags.found.ClearSearch();
        QCOMPARE(tags.list(), QString());
        // Without a search there is no list that the tag could get a row in.
        QCOMPARE(tags.found.AddLabel(noon, 0, "late"), CSearchLabelFileController::noTag);
        QVERIFY(!tags.model.RemoveTag(0));
    }

    void whatTheDeviceRefusesIsTold()
    {
        Tags tags;
        QTRY_COMPARE(tags.model.rowCount(), 2);
        // A fault names the call, the device, a delay in milliseconds, an error pair and how often
        // it applies. Here each kind of change fails once.
        for (const char* call : {"InsertLabelFile", "ModifyLabelFile", "DeleteLabelFiles"})
            m_site->AddFault({call, "door", 20, {50, 23}, 1});
        QCOMPARE(tags.found.AddLabel(noon + 90, 0, "Fitter"), CSearchLabelFileController::noTag);
        QVERIFY(!tags.model.ModifyTag(0, "Fitter"));
        QVERIFY(!tags.model.RemoveTag(0));
        QCOMPARE(tags.list(), QString("1 Trolley 12:01:00, 2 Visitor 12:02:00"));
        const QStringList messages = takeMessages();
        QCOMPARE(messages.size(), 3);
        // The user is told the name of the camera, "Gate", and not its id.
        for (const QString& message : messages) QVERIFY2(message.contains("Gate"), qPrintable(message));
    }

    void changesWhileTheSearchRunsAnew_data()
    {
        QTest::addColumn<int>("change");
        QTest::addColumn<QString>("expected");
        // The number is the index into calls below, and picks the change as well.
        QTest::newRow("added") << 0 << "1 Trolley 12:01:00, 2 Fitter 12:01:30, 3 Visitor 12:02:00";
        QTest::newRow("renamed") << 1 << "1 Trolley 12:01:00, 2 Fitter 12:02:00";
        QTest::newRow("deleted") << 2 << "1 Trolley 12:01:00";
    }
    void changesWhileTheSearchRunsAnew()
    {
        QFETCH(int, change);
        QFETCH(QString, expected);
        const char* calls[]{"InsertLabelFile", "ModifyLabelFile", "DeleteLabelFiles"};
        Tags tags;
        QTRY_COMPARE(tags.model.rowCount(), 2);
        // No error pair, so the change succeeds, but 200 ms late. The call runs an event loop
        // meanwhile, which lets the timer start the new search after 50 ms.
        m_site->AddFault({calls[change], "door", 200, {}, 1});
        QTimer::singleShot(50, &tags, [&] { tags.search(); }); // while the device thinks about it
        if (change == 0) tags.found.AddLabel(noon + 90, 0, "Fitter");
        if (change == 1) tags.model.ModifyTag(1, "Fitter");
        if (change == 2) tags.model.RemoveTag(1);
        QTRY_COMPARE(tags.list(), expected);
        // An answer of the search that arrives late must not bring back the list from before the
        // change.
        QTest::qWait(100);
        QCOMPARE(tags.list(), expected);
    }

    void aFormerListChangesNothing() // its rows may be other tags by now
    {
        Tags tags;
        QTRY_COMPARE(tags.model.rowCount(), 2);
        m_site->AddFault({"InsertLabelFile", "door", 200, {}, 1});
        QTimer::singleShot(50, &tags, [&] { tags.search(); });
        tags.found.AddLabel(noon + 5, 0, "Fitter");
        takeMessages();
        QCOMPARE(tags.model.rowCount(), 2); // it is read anew, but the news is still on its way
        // Row 0 still shows Trolley, but Fitter at 12:00:05 is about to take that row. A change by
        // row number could hit the wrong tag, so both are refused, and without a message, as the
        // end of the test checks.
        QVERIFY(!tags.model.RemoveTag(0) && !tags.model.ModifyTag(1, "Guard"));
        QTRY_COMPARE(tags.list(), QString("1 Fitter 12:00:05, 2 Trolley 12:01:00, 3 Visitor 12:02:00"));
        QCOMPARE(takeMessages(), QStringList());
    }

    void thePlaybackEndsMeanwhile()
    {
        Tags tags;
        QTRY_COMPARE(tags.model.rowCount(), 2);
        m_site->AddFault({"ModifyLabelFile", "door", 200, {}, 1});
        QTimer::singleShot(50, &tags, [&] { tags.found.ClearSearch(); });
        // The change reaches the device although its list is dropped while the call waits, and the
        // call still reports success.
        QVERIFY(tags.model.ModifyTag(1, "Fitter"));
        QCOMPARE(m_site->Get<site::Tags>("door").tags.back().name, std::string("Fitter"));
        QCOMPARE(tags.list(), QString());
    }

    void oneChangeAtATime()
    {
        Tags tags;
        QTRY_COMPARE(tags.model.rowCount(), 2);
        m_site->AddFault({"InsertLabelFile", "door", 200, {}, 1});
        // Runs inside AddLabel, which moves Trolley from row 0 to row 1.
        QTimer::singleShot(50, &tags, [&] { QVERIFY(!tags.model.RemoveTag(0)); }); // it may soon be another one
        QCOMPARE(tags.found.AddLabel(noon + 5, 0, "Fitter"), 0u);
        QTRY_COMPARE(tags.model.rowCount(), 3);
    }

    void aTagIsAddedWhileItStillSearches()
    {
        m_site->AddFault({"SearchLabelFiles", "door", 100, {}, 1});
        Tags tags;
        tags.found.AddLabel(noon + 90, 0, "Fitter");
        QTRY_COMPARE(tags.model.rowCount(), 3);
        // Outlasts the search, whose answer may contain Fitter too; it must not be listed twice.
        QTest::qWait(200);
        QCOMPARE(tags.model.rowCount(), 3);

        for (const char* call : {"SearchLabelFiles", "InsertLabelFile"}) m_site->AddFault({call, "door", 100, {}, 1});
        tags.search();
        // Ends the search and the adding while both are under way. Neither may fill the list
        // afterwards.
        QTimer::singleShot(50, &tags, [&] { tags.found.ClearSearch(); });
        tags.found.AddLabel(noon + 100, 0, "Guard");
        QVERIFY(!tags.found.IsSearching());
        QCOMPARE(tags.list(), QString());
    }

    void aLostAnswerHidesNoTag()
    {
        Tags tags;
        QTRY_COMPARE(tags.model.rowCount(), 2);
        // The site gets the tag by hand and the call then fails, as if the recorder had obeyed but
        // its answer was lost. The list has to be read anew to show it.
        m_site->Change<site::Tags>("door", [](site::Tags& kept) { kept.Add(noon + 90, "Fitter"); }); // it obeys
        m_site->AddFault({"InsertLabelFile", "door", 0, {50, 10}, 1});
        tags.found.AddLabel(noon + 90, 0, "Fitter");
        const QString all = "1 Trolley 12:01:00, 2 Fitter 12:01:30, 3 Visitor 12:02:00";
        QTRY_COMPARE(tags.list(), all);

        m_site->AddFault({"ModifyLabelFile", "door", 0, {50, 10}, 1});
        // With the second reading lost as well, the former list stays instead of an empty one.
        m_site->AddFault({"SearchLabelFiles", "door", 20, {50, 10}, 1}); // nor does it tell them anew
        tags.model.ModifyTag(0, "Guard");
        QTRY_VERIFY(!tags.found.IsSearching());
        QTRY_COMPARE(tags.list(), all);
    }

    void aSilentRecorderIsLeft()
    {
        Tags tags;
        QTRY_COMPARE(tags.model.rowCount(), 2);
        m_site->AddFault({"InsertLabelFile", "door", 1000, {}, 1});
        QTimer::singleShot(100, &tags,
            [] { QApplication::activeModalWidget()->findChild<QAbstractButton*>("m_pCancelBtn")->click(); });
        QElapsedTimer clock;
        clock.start();
        QCOMPARE(tags.found.AddLabel(noon + 90, 0, "Fitter"), CSearchLabelFileController::noTag);
        // The cancel button is pressed after 100 ms and the answer takes 1000, so a call that
        // waited for the answer would exceed this.
        QVERIFY(clock.elapsed() < 700);
        QTRY_VERIFY(!tags.found.IsSearching());
        QCOMPARE(tags.list(), QString("1 Trolley 12:01:00, 2 Visitor 12:02:00"));
        QVERIFY(tags.model.RemoveTag(0)); // others can be changed
        QTRY_COMPARE(tags.list(), QString("1 Visitor 12:02:00"));
        QCOMPARE(takeMessages().size(), 1);
        // The abandoned call is answered in the end: its tag appears after all and is told then.
        QTRY_COMPARE(tags.list(), QString("1 Fitter 12:01:30, 2 Visitor 12:02:00"));
        QCOMPARE(takeMessages().size(), 1);
    }

    void itsWindowIsClosedMeanwhile()
    {
        // Held by a pointer, so that the timer can destroy the window while RemoveTag is still on
        // the stack. After its wait, that call must not touch the model or the search.
        auto tags = std::make_unique<Tags>();
        QTRY_COMPARE(tags->model.rowCount(), 2);
        m_site->AddFault({"DeleteLabelFiles", "door", 200, {}, 1});
        QTimer::singleShot(50, [&] { tags.reset(); });
        tags->model.RemoveTag(0);
        QVERIFY(!tags);
        // Three were kept, "Before" included.
        QTRY_COMPARE(m_site->Get<site::Tags>("door").tags.size(), size_t(2)); // it is deleted all the same
    }
};

// The class is declared in a .cpp file, so the output of moc has to be included below it.
QTEST_MAIN(SearchLabelFileControllerTest)
#include "SearchLabelFileControllerTest.moc"
