/*
 * Drives the page of recordings in a whole window, with mouse and keys: a camera is chosen in the
 * tree, its day is searched, and the list, the time line, the player and the download button have
 * to agree. Window does the clicks and reads back what the user sees. init() loads a small site
 * with known recordings before each test; a test replaces them with record(), and makes calls to
 * the device late or fail with AddFault(). Answers come through the event loop, so checks that
 * depend on the device wait with QTRY, while a plain check after a click demands that the page
 * reacts at once.
 */
#include "KestGUIToolkit/TagEditDialog.h"
#include "KestGUIToolkit/TimeSlider.h"
#include "PlayWindow/ClockText.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include "Site/Host.h"
#include "Site/LiveStream.h"
#include "Site/Recordings.h"
#include "Site/Tags.h"
#include "Support/FirstPane.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/SetRight.h"
#include "client/RecordingsModel.h"
#include "client/VideoWindow.h"
#include "controller/Playback/InstantPlaybackController.h"
#include "ui/LiveView/StreamKeyConfigWindow.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/PaneWindow.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include "ui/Playback/StreamPlayBackStateBarSupportTimeSlider.h"
#include <QCalendarWidget>
#include <QComboBox>
#include <QDateTimeEdit>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QScopeGuard>
#include <QScrollBar>
#include <QStyledItemDelegate>
#include <QSignalSpy>
#include <QTest>
#include <QToolButton>
#include <QToolTip>
#include <QTreeView>
#include <thread>

using KestPlayWindow::CInstantPlaybackController;
using KestPlayWindow::CPlaybackMenuManager;

// The window with shorthands for what a user does and sees. Its members look up widgets by name or
// type at each call, so nothing is kept that a change of page could make stale.
struct Window : VideoWindow {
    // The fixed day makes the expected times the same whenever the tests run. With a null date the
    // window stays on the page "Live", so that a test can show a camera there before the page of
    // recordings is opened for the first time.
    explicit Window(const QDate& day = {2026, 1, 1}) // none: the page isn't open yet
    {
        Open();
        if (day.isNull()) return;
        click("btnRecordings");
        findChild<QDateTimeEdit*>("editDay")->setDate(day);
    }
    void click(const char* button) { QTest::mouseClick(findChild<QPushButton*>(button), Qt::LeftButton); }
    // The click goes to the middle of the row as it is laid out now. A row that is scrolled out of
    // sight isn't hit, so a long list has to be scrolled first.
    static void clickRow(QTreeView* view, const QModelIndex& row)
    {
        QTest::mouseClick(view->viewport(), Qt::LeftButton, {}, view->visualRect(row).center());
    }
    // The number is the place in the first group of init(): 0 is door, 1 yard, 2 secret, 3 steps,
    // 4 count and 5 gate. Tests rely on this order. The camera "lonely" is in the second group and
    // can't be reached from here.
    void choose(int camera)
    {
        auto* tree = findChild<QTreeView*>("cameraTree");
        clickRow(tree, tree->model()->index(camera, 0, tree->model()->index(0, 0)));
    }
    // The label is asked with isHidden(), which tells whether it was hidden itself, so the answer
    // also holds while another page covers it. simplified() joins a reason of several lines into
    // one, as the expected texts have it. Recordings are joined with commas, which some tests
    // count: two commas are three recordings.
    QString list() const // what is found, or why there is nothing
    {
        const auto* reason = findChild<QLabel*>("labelFiles");
        if (!reason->isHidden()) return reason->text().simplified();
        QStringList texts;
        const QAbstractItemModel* files = findChild<QTreeView*>("viewFiles")->model();
        for (int row = 0; row < files->rowCount(); ++row) texts += files->index(row, 0).data().toString();
        return texts.join(", ");
    }
    // A task plays in a picture of its own, so the player may be another one after choose(). On
    // the page "Live" no picture is visible, and the first player found answers. A reference that
    // is kept, as some tests do, stays right only while cameras of the same player are chosen.
    CInstantPlaybackController& player() const // that is seen, or the cameras'
    {
        for (const auto* picture : findChildren<KestPlayWindow::CInstantPlaybackDisplayWnd*>())
            if (picture->isVisible()) return picture->GetPlayer();
        return *findChild<CInstantPlaybackController*>();
    }
    QString offer() const { return findChild<QPushButton*>("btnDownload")->text(); }
    KestGUIToolkit::CMultiTimeSlider* line() const { return findChild<KestGUIToolkit::CMultiTimeSlider*>(); }
    // A day of 86400 seconds is spread over the width: at 1200 pixels, 15:00 is second 54000 and
    // lies at x = 750. One pixel is then 72 seconds, so a test can expect a time only roughly. On
    // a day when the clocks change this doesn't fit.
    void clickLine(int64_t second) const // of the day
    {
        QTest::mouseClick(line(), Qt::LeftButton, {}, {int(line()->width() * second / 86400), 20});
    }
    // Playback counts as begun before there is a picture; until then the time is -1. The camera is
    // compared as well, because the one before it may still be playing while the new one is
    // searched.
    bool plays(const char* cameraID) const
    {
        return player().IsPlaybacking() && player().GetOSDTime() != -1 && player().GetElement()->GetID() == cameraID;
    }
};

class RecordingsPageTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // This is 11:00 UTC and noon only in the zone that initTestCase() sets. The tests count from
    // it: noon - 12 * 3600 is the midnight at which the day begins, noon + 1800 is 12:30.
    static constexpr int64_t noon = 1767265200; // 2026-01-01 in Berlin

    // Replaces the whole list of a camera, it doesn't add to it. An empty list means that nothing
    // was recorded; that isn't the same as no list, which itBeginsWithWhatWasJustSeen() sets.
    void record(const char* cameraID, std::vector<site::Recording> list)
    {
        m_site->Change<site::Recordings>(cameraID, [&](site::Recordings& recordings) { recordings.list = list; });
    }

private slots:
    // The zone is set before the first window exists, since the bounds of a day and all the
    // expected texts depend on it.
    void initTestCase()
    {
        qputenv("TZ", "Europe/Berlin");
        site::InstallLook();
    }
    // Loads the site anew, so that cameras removed or recordings changed by one test are back for
    // the next. "steps" is a microphone that belongs to "door", "count" is a task and "gate" one
    // of its cameras. The order of the channels gives the numbers for choose().
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"}, {"id": "other", "name": "Other"}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Gate", "deviceID": "recorder"},
                           {"id": "yard", "name": "Yard", "deviceID": "recorder"},
                           {"id": "secret", "name": "Vault", "deviceID": "recorder"},
                           {"id": "steps", "name": "Steps", "deviceID": "recorder", "hears": "door"},
                           {"id": "count", "name": "Counting", "deviceID": "recorder", "analyses": "yard"},
                           {"id": "gate", "name": "Also", "deviceID": "recorder", "analyses": "door",
                               "task": "count"}]},
                           {"id": "roof", "name": "Roof", "channels": [
                               {"id": "lonely", "name": "Roof", "deviceID": "other"}]}]})"),
            QString());
        // The camera in row 2 is there for the tests of a missing right.
        setRight(Right::RemotePlayback, "secret", false);
        record("door", {{noon, noon + 3600, 0}});
        // The first recording runs from 23:00 on the day before to 01:00, across midnight, so each
        // of the two days must show its own half: 00:00 – 01:00 here and 23:00 – 00:00 there.
        // "yard" has the same one.
        record("steps", {{noon - 13 * 3600, noon - 11 * 3600, 0}, {noon, noon + 600, 0}});
        record("yard", {{noon - 13 * 3600, noon - 11 * 3600, 0}, {noon + 1800, noon + 7200, 2}});
        // Whatever loading has raised is thrown away, so that a test which counts messages begins
        // at none.
        takeMessages();
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void theUsualKindIsReadOnAllScreens()
    {
        std::vector<site::Recording> many; // with a scroll bar, and large sizes
        // Sixty recordings of ten minutes reach from 12:00 to 22:00, all on one day. Those with an
        // odd number end a second early: number 0 ends at noon + 600, where number 1 begins, and
        // that one ends at noon + 1199.
        for (int i = 0; i < 60; ++i) many.push_back({noon + i * 600, noon + i * 600 + 600 - i % 2, 0});
        record("door", many);
        for (const int screen : {1366, 1600, 1920, 2560, 3840}) {
            Window window;
            quorvex::SetScreenClass(screen);
            // The property is set before the sheet, because a style sheet in Qt doesn't look at a
            // property again by itself when it changes later.
            window.setProperty("screen", quorvex::ScreenSizes());
            window.setStyleSheet(KestPlayWindow::VideoSheet());
            window.choose(0);
            QTRY_VERIFY(window.list().startsWith("12:00"));
            const auto* list = window.findChild<QTreeView*>("viewFiles");
            QTRY_VERIFY(list->verticalScrollBar()->isVisible());
            const QModelIndex kind = list->model()->index(0, RecordingsModel::Kind);
            QStyleOptionViewItem option;
            option.initFrom(list);
            // What the delegate needs besides the text is found by taking the width of the present
            // text from its size hint. If the hint is 70 and the text 50, the margins are 20, and
            // a text of 80 needs a column of 100. So the column is measured for "Continuous"
            // whatever kind the first row has.
            option.font = list->font();
            const int margins = list->itemDelegate()->sizeHint(option, kind).width()
                - list->fontMetrics().horizontalAdvance(kind.data().toString());
            const int needed = margins + list->fontMetrics().horizontalAdvance("Continuous");
            QVERIFY2(list->columnWidth(RecordingsModel::Kind) >= needed,
                qPrintable(QString("%1: %2 < %3").arg(screen).arg(list->columnWidth(1)).arg(needed)));
        }
    }

    // The size of a recording has to be asked for, so the model may do it only for rows that are
    // drawn. The callback counts: after a jump to the end of 1000 rows it must have been called,
    // but fewer than 100 times.
    void sizesAreAskedForRowsThatAreSeen()
    {
        const int count = 1000;
        std::vector<Rewindo::CDVRContinuousFile> records;
        for (int i = 0; i < count; ++i) records.emplace_back(i, std::string(), 1, noon + i * 10, noon + i * 10 + 10, 0);
        // The pointers are taken after the vector is complete, since it moves its elements when it
        // grows. The model works on these pointers, so the records have to outlive it.
        Rewindo::PlaybackFiles files;
        for (auto& record : records) files.push_back(&record);
        int asked = 0;
        RecordingsModel model;
        // The last recording runs from noon + 9990 to noon + 10000, but the day given here ends at
        // noon + 9995. Five seconds at 1000 bytes each make the 5 kB that are expected below.
        model.Show(files, noon, noon + count * 10 - 5, [&](int64_t begin, int64_t end) {
            ++asked;
            return uint64_t(end - begin) * 1000;
        });
        // Declared after the model, so it is destroyed first and its list doesn't hold a model
        // that has gone.
        const Window window;
        auto* list = window.findChild<QTreeView*>("viewFiles");
        list->setModel(&model);
        list->show();
        list->scrollToBottom();
        QTest::qWait(200);
        QVERIFY2(0 < asked && asked < count / 10, qPrintable(QString::number(asked)));
        // The rest of the last one belongs to another day.
        QCOMPARE(model.index(count - 1, RecordingsModel::Size).data().toString(), QString("5 kB"));
    }

    // One long visit to the page in which each step builds on the one before: search, play by
    // double click, row and key, change camera, leave and come back, and a day without recordings.
    void aDayIsSearchedAndPlayed()
    {
        Window window;
        QCOMPARE(window.list(), QString("Choose a camera"));
        const auto* title = window.findChild<QWidget*>("paneRecording")->findChild<CLiveViewWndTitle*>();
        QVERIFY(!title->isVisible());
        window.choose(1);
        QVERIFY(title->isVisible());
        QTRY_COMPARE(window.list(), QString("00:00 – 01:00, 12:30 – 14:00")); // what belongs to this day
        auto* tree = window.findChild<QTreeView*>("cameraTree");
        QTest::mouseDClick(tree->viewport(), Qt::LeftButton, {}, tree->visualRect(tree->currentIndex()).center());
        // A double click in the tree means playing here; it must not open the camera in the page
        // "Live" as well.
        QVERIFY(!firstPane(window)->GetPreviewCamera());
        QTRY_VERIFY(window.plays("yard"));
        // The first recording begins at 23:00 on the day before, but the page plays from midnight,
        // where the chosen day begins.
        QCOMPARE(window.player().GetOSDTime(), noon - 12 * 3600);
        // Paused on purpose: the click on a row must not only go to its beginning but also let it
        // play.
        QVERIFY(window.player().Pause(true));
        auto* files = window.findChild<QTreeView*>("viewFiles");
        const QModelIndex second = files->model()->index(1, 0);
        Window::clickRow(files, second);
        QTRY_COMPARE(window.player().GetOSDTime(), noon + 1800);
        QVERIFY(window.player().IsNormalPlaying());
        // With Ctrl held, a click on the only selected row would normally take the selection away.
        QTest::mouseClick(files->viewport(), Qt::LeftButton, Qt::ControlModifier, files->visualRect(second).center());
        QVERIFY(files->selectionModel()->isSelected(second)); // one always is
        // The row that is playing is drawn in the colour of links. This may come a little later
        // than the selection, so it is waited for.
        QTRY_COMPARE(second.data(Qt::ForegroundRole).value<QBrush>(), QGuiApplication::palette().link());
        // A single step leaves the player standing at a picture, so it can be seen that Return
        // makes the selected row play normally again.
        QVERIFY(window.player().Frame());
        QTRY_VERIFY(window.player().IsFrame());
        QTest::keyClick(files, Qt::Key_Return); // once more
        QTRY_VERIFY(window.player().IsNormalPlaying());
        window.choose(0); // at the same time
        QTRY_VERIFY(window.plays("door"));
        // Changing the camera keeps the time of day. It was about 12:30 in "yard", and "door" has
        // a recording from 12:00 to 13:00, so it plays on from there and not from its beginning.
        QVERIFY(window.player().GetOSDTime() >= noon + 1800);
        QVERIFY(window.player().SetPlaybackTime(noon + 3000));
        QTRY_VERIFY(window.player().GetOSDTime() >= noon + 3000);
        window.showMinimized();
        QVERIFY(window.plays("door"));
        window.click("btnLive");
        QVERIFY(!window.player().IsPlaybacking());
        window.click("btnRecordings"); // it goes on where it was
        QTRY_VERIFY(window.plays("door"));
        QVERIFY(window.player().GetOSDTime() >= noon + 3000 && !window.player().IsPause());
        window.choose(1);
        QTRY_VERIFY(window.plays("yard"));
        // 13:30 is within the second recording of "yard", while "door" ends at 13:00. As the time
        // can't be kept, "door" begins at its first recording, and five minutes from 12:00 are
        // offered.
        window.player().GoTo(noon + 5400);
        QTRY_VERIFY(window.player().GetOSDTime() >= noon + 5400);
        window.choose(0); // which has nothing as late
        QTRY_VERIFY(window.plays("door"));
        QVERIFY(window.player().GetOSDTime() < noon + 1800);
        QCOMPARE(window.offer(), QString("Download 12:00:00 – 12:05:00"));
        // The list has the focus when it is replaced by a reason, so the focus has to go
        // somewhere. It must be the picture's pane and not the next button.
        files->setFocus();
        window.click("btnDayAfter");
        QTRY_COMPARE(window.list(), QString("No recordings on this day"));
        QCOMPARE(window.focusWidget(), window.findChild<QWidget*>("paneRecording")); // the next Enter presses no button
        QVERIFY(!window.player().IsPlaybacking());
        QVERIFY(window.findChild<KestPlayWindow::CBasePlayDisplayWnd*>()->isHidden()); // with the last picture
        QCOMPARE(takeMessages(), QStringList());
    }

    void thePictureKeepsItsShape()
    {
        Window window;
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        const auto* picture = window.findChild<KestPlayWindow::CInstantPlaybackDisplayWnd*>();
        // Compares the shape without dividing, and allows one pixel of height for rounding. For 16
        // to 9 and a width of 1000, a height of 562 gives 9000 - 8992 = 8 and is accepted, 561
        // gives 24 and is not.
        const auto is = [&](int width, int height) {
            return qAbs(picture->width() * height - picture->height() * width) <= width;
        };
        QVERIFY(is(16, 9));
        QVERIFY(window.player().StartConvertPlayback(1, 0, 0, noon)); // which is smaller
        QTRY_VERIFY(is(352, 288));
    }

    void itBeginsWithWhatWasJustSeen()
    {
        // Around noon, wherever that is: after midnight, an hour ago isn't on the same page.
        const int hour = QDateTime::currentDateTimeUtc().time().hour();
        // The zone is read when the guard is made, before the next line changes it, and put back
        // however the test ends, as a failed check returns early.
        const auto zone = qScopeGuard([before = qgetenv("TZ")] { qputenv("TZ", before); });
        // In such a zone text the number is subtracted from UTC. At 03 UTC it is "Noon-9", so the
        // local hour is 3 + 9 = 12; at 23 UTC it is "Noon11", and 23 - 11 = 12 again.
        qputenv("TZ", "Noon" + QByteArray::number(hour - 12));
        for (const char* camera : {"door", "yard"})
            m_site->Change<site::Recordings>(camera, [](site::Recordings& recordings) { recordings.list.reset(); });
        // Begins on the page "Live", because this is about the first visit to the recordings after
        // a camera was seen there.
        Window window{QDate()};
        const auto secondsAgo = [&] { return QDateTime::currentSecsSinceEpoch() - window.player().GetOSDTime(); };
        window.ShowCamera("yard");
        window.click("btnRecordings");
        QTRY_VERIFY(window.plays("yard"));
        // The first visit starts five minutes ago. A few seconds are allowed for the time the test
        // itself takes.
        QVERIFY2(qAbs(secondsAgo() - 300) < 5, qPrintable(QString::number(secondsAgo())));
        auto* tree = window.findChild<QTreeView*>("cameraTree");
        QCOMPARE(tree->currentIndex().data().toString(), QString("Yard"));
        // One hour further back makes a place that the page couldn't have chosen by itself: 300 +
        // 3600 seconds is more than the 3800 asked for here and after the return.
        QVERIFY(window.player().SetPlaybackTime(window.player().GetOSDTime() - 3600));
        QTRY_VERIFY(secondsAgo() > 3800);
        auto* search = window.findChild<QWidget*>("cameraSearch")->findChild<QLineEdit*>();
        search->setFocus();
        // The page follows the time on its list and line with each second. Somebody who is typing
        // in the search field must not lose the focus by that.
        emit window.player().SignalUpdateOSDTime(window.player().GetOSDTime()); // as each second does
        QCOMPARE(window.focusWidget(), search);
        window.click("btnLive");
        window.ShowCamera("door");
        // A camera shown in the page "Live" moves the mark in the tree. Back on the page of
        // recordings the player still has "yard" at its old place, so the mark has to follow the
        // player and not the other way round.
        QTRY_COMPARE(tree->currentIndex().data().toString(), QString("Gate"));
        window.click("btnRecordings"); // it goes on
        QTRY_VERIFY(window.plays("yard"));
        QVERIFY(secondsAgo() > 3800);
        QCOMPARE(tree->currentIndex().data().toString(), QString("Yard"));
        window.click("btnDayBefore");
        auto* dayAfter = window.findChild<QPushButton*>("btnDayAfter");
        dayAfter->setFocus();
        // The button is pressed by key while it has the focus. It is disabled by this very press,
        // because today is reached, and a disabled button can't keep the focus.
        QTest::keyClick(dayAfter, Qt::Key_Space);
        QVERIFY(!dayAfter->isEnabled()); // today is the last one
        QVERIFY(window.findChild<QWidget*>("paneRecording")->hasFocus());
        window.click("btnLive");
        // The camera goes while another page is shown. Nothing of it may be left: no list, no
        // answer to a click on the line, and no span on the download button.
        m_site->RemoveCamera("yard");
        window.click("btnRecordings");
        QCOMPARE(window.list(), QString("Choose a camera"));
        window.clickLine(15 * 3600);
        QCOMPARE(window.offer(), QString("Download"));
    }

    // The name of each row is also its script: it is split at the commas, and the parts are run
    // one after the other by whatIsChosenLastIsFetched(). The value is what the button must offer
    // in the end, or only its beginning where a pixel can't give the exact time.
    void whatIsChosenLastIsFetched_data()
    {
        QTest::addColumn<QString>("offer");
        // One step after the other.
        QTest::newRow("row") << "16:00:00 – 16:30:00";
        QTest::newRow("by itself") << "12:00:00 – 12:05:00";
        QTest::newRow("line") << "16:2"; // a pixel is minutes long
        QTest::newRow("tag") << "16:10:00 – 16:15:00";
        QTest::newRow("gap") << "16:00:00 – 16:05:00";         // it is jumped over
        QTest::newRow("place, late") << "16:20:00 – 16:25:00"; // after all recordings: it plays on
        QTest::newRow("line, key") << "18:00:00 – 18:01:00";
        QTest::newRow("line, key, place") << "16:20:00 – 16:25:00";
        // The second and the third recording are selected together, so a number is offered in
        // place of a time.
        QTest::newRow("row, more") << "2 recordings";
        QTest::newRow("row, more, line") << "16:2";
        QTest::newRow("row, more, tag") << "16:10:00 – 16:15:00";
        QTest::newRow("gap, drag") << "16:00:00 – 16:2";
        QTest::newRow("row, marks") << "12:00:00 – 12:00:01";
        QTest::newRow("row, marks, fetch") << "12:00:00 – 12:00:01";
        QTest::newRow("marks, row") << "16:00:00 – 16:30:00";
        QTest::newRow("marks, line") << "16:2";
        QTest::newRow("wide marks, place") << "16:00:00 – 16:25:00"; // which is looked at
        // The marks reach from 15:00 to 17:00, and only the part that is recorded is offered,
        // 16:00 to 16:30.
        QTest::newRow("place, too wide marks") << "16:00:00 – 16:30:00";
    }
    // There are three recordings: 12:00 – 13:00, 16:00 – 16:30 and 18:00 – 18:01. After the steps
    // the player has to be in the second one, and the button has to offer what the hand chose
    // last. What merely plays must not change that choice.
    void whatIsChosenLastIsFetched()
    {
        QFETCH(QString, offer);
        const int64_t second = noon + 4 * 3600;
        record("door", {{noon, noon + 3600, 0}, {second, second + 1800, 0}, {second + 7200, second + 7260, 0}});
        const QStringList steps = QString(QTest::currentDataTag()).split(", ");
        if (steps.contains("tag")) // else the line would lead there
            m_site->Change<site::Tags>("door", [=](site::Tags& tags) { tags.Add(second + 600, "Trolley"); });
        Window window;
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        QCOMPARE(window.offer(), QString("Download 12:00:00 – 12:05:00"));
        auto* files = window.findChild<QTreeView*>("viewFiles");
        const auto row = [&](int number) { return files->model()->index(number, 0); };
        const auto click = [&](int number, Qt::KeyboardModifiers keys) {
            QTest::mouseClick(files->viewport(), Qt::LeftButton, keys, files->visualRect(row(number)).center());
        };
        // The words that a row of the data may use. An unknown one makes at() throw, so a misspelt
        // step can't pass unnoticed. "by itself" moves the player without a choice, while "place"
        // goes through GoTo(), which counts as one: 16:20 and the five minutes after it.
        const std::map<QString, std::function<void()>> hands{
            {"row", [&] { click(1, {}); }},
            {"more", [&] { click(2, Qt::ControlModifier); }},
            {"by itself", [&] { window.player().SetPlaybackTime(second); }},
            {"line", [&] { window.clickLine(16 * 3600 + 1500); }},
            {"gap", [&] { window.clickLine(14 * 3600 + 1800); }},
            {"late", [&] { window.clickLine(20 * 3600); }},
            {"place", [&] { window.player().GoTo(second + 1200); }},
            {"marks", [&] { emit window.line()->SignalCutTimeChanged(noon, noon + 1); }},
            {"wide marks", [&] { emit window.line()->SignalCutTimeChanged(second, second + 1500); }},
            {"too wide marks", [&] { emit window.line()->SignalCutTimeChanged(second - 3600, second + 3600); }},
            {"key", [&] { QTest::keyClick(files, Qt::Key_Down); }},
            {"fetch",
                [&] {
                    // The right is taken away so that the download is refused and leaves no file.
                    // The message of the refusal is thrown away, and the marks must have survived
                    // the attempt.
                    setRight(Right::RemoteDownload, "door", false); // else it would outlive the test
                    window.click("btnDownload");
                    takeMessages();
                }},
            {"tag",
                [&] {
                    auto* tags = window.findChild<QTreeView*>("viewTags");
                    window.findChild<QTabWidget*>("tabFound")->setCurrentIndex(1);
                    QTRY_COMPARE(tags->model()->rowCount(), 1);
                    Window::clickRow(tags, tags->model()->index(0, 1));
                }},
            {"drag",
                [&] {
                    const auto at = [&](double hour) {
                        return QPoint(int(window.line()->width() * hour / 24) + 3, 15);
                    };
                    QTest::mousePress(window.line(), Qt::LeftButton, {}, at(16.1));
                    // The event is made by hand so that it says the left button is held, which
                    // makes the movement a drag.
                    QMouseEvent move(QEvent::MouseMove, at(16.5), Qt::NoButton, Qt::LeftButton, {});
                    QCoreApplication::sendEvent(window.line(), &move);
                    QTest::mouseRelease(window.line(), Qt::LeftButton, {}, at(16.5));
                }},
        };
        for (const QString& step : steps) hands.at(step)();
        // Waits until the time is from begin up to, but not including, end. The time is -1 while
        // there is no picture, so that counts as not there yet.
        const auto plays = [&](int64_t begin, int64_t end) {
            return QTest::qWaitFor(
                [&] { return window.player().GetOSDTime() >= begin && window.player().GetOSDTime() < end; });
        };
        QVERIFY(plays(second, second + 1800));
        QVERIFY2(window.offer().startsWith("Download " + offer), qPrintable(window.offer()));
        const QString offered = window.offer();
        // The same player now goes to 18:00 without a choice of the user; the offer has to stay
        // where it was.
        QVERIFY(window.player().SetPlaybackTime(second + 7200)); // nothing follows what plays
        QVERIFY(plays(second + 7200, second + 7260));
        QCOMPARE(window.offer(), offered);
    }

    // A search can end again while the page is in use, and the list is then filled anew. Three
    // kinds of choice have to survive it: a place that was gone to, several selected rows, and
    // marks on the time line. The signal is sent by hand to stand for such a search.
    void whatIsFoundLaterLeavesTheChoice()
    {
        record("door", {{noon, noon + 3600, 0}, {noon + 7200, noon + 9000, 0}});
        Window window;
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        window.player().GoTo(noon + 7260);
        QTRY_VERIFY(window.player().GetOSDTime() > noon + 7200);
        const QString list = window.list(), offer = window.offer();
        emit window.player().SignalSearchFileSucc(); // for instance, at the end of today
        QCOMPARE(window.list(), list);
        QCOMPARE(window.offer(), offer);
        auto* files = window.findChild<QTreeView*>("viewFiles");
        files->selectAll();
        emit window.player().SignalSearchFileSucc();
        QCOMPARE(window.offer(), QString("Download 2 recordings"));
        QCOMPARE(files->selectionModel()->selectedRows().size(), 2);
        emit window.line()->SignalCutTimeChanged(noon + 60, noon + 120);
        emit window.player().SignalSearchFileSucc();
        QCOMPARE(window.offer(), QString("Download 12:01:00 – 12:02:00"));
    }

    // Marks and the zoom of the line belong to the day, not to the camera. So they stay when the
    // camera or the page changes, and go when the day does.
    void whatSomebodyHasMarkedStays() // with the part of the day that is seen
    {
        Window window;
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        // The tip of the time line tells the time under the pointer. Asked near both edges, it
        // gives the part of the day that is seen; the first eight letters are the time itself. The
        // event is sent directly, so there is no delay to wait for.
        const auto look = [&] { // where the line begins and ends
            QStringList times;
            for (const int x : {40, window.line()->width() - 40}) {
                QHelpEvent help(QEvent::ToolTip, {x, 20}, window.line()->mapToGlobal({x, 20}));
                QCoreApplication::sendEvent(window.line(), &help);
                times += QToolTip::text().left(8);
            }
            return times.join(' ');
        };
        const QString day = look();
        for (int i = 0; i < 3; ++i) window.line()->OnSlotZoomIn();
        const QString seen = look();
        QVERIFY(seen != day);
        // 12:40 to 12:41 is recorded by both "door" and "yard", so the same offer holds for either
        // camera. "steps" ends at 12:10 and has nothing there.
        emit window.line()->SignalCutTimeChanged(noon + 2400, noon + 2460);
        const QString offer = "Download 12:40:00 – 12:41:00";
        QCOMPARE(window.offer(), offer);

        window.choose(1);
        QTRY_VERIFY(window.plays("yard"));
        QCOMPARE(window.offer(), offer);
        QCOMPARE(look(), seen);
        window.click("btnLive");
        window.click("btnRecordings");
        QTRY_VERIFY(window.plays("yard"));
        QCOMPARE(window.offer(), offer);
        QCOMPARE(look(), seen);

        window.choose(3); // which has a gap there
        QTRY_COMPARE(window.offer(), QString("Nothing recorded then"));
        window.choose(1);
        // On another day the marks mean nothing and the line shows the whole day again. "yard"
        // begins at 23:00 there. Going back doesn't restore the marks: the first recording of the
        // day is offered from midnight.
        window.findChild<QDateTimeEdit*>("editDay")->setDate({2025, 12, 31});
        QTRY_COMPARE(window.offer(), QString("Download 23:00:00 – 23:05:00"));
        QCOMPARE(look(), day);
        window.findChild<QDateTimeEdit*>("editDay")->setDate({2026, 1, 1});
        QTRY_COMPARE(window.offer(), QString("Download 00:00:00 – 00:05:00"));
    }

    // A player that is paused or stopped keeps its place while the page "Live" is shown, and a
    // clip goes on being written. The test goes through these states one after the other with the
    // same player, so each part first leaves the state of the last.
    void whatStandsStillWaits() // and what is kept goes on
    {
        Window window;
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        CInstantPlaybackController& player = window.player();
        const auto lookAtLive = [&] {
            window.click("btnLive");
            QTest::qWait(20);
            window.click("btnRecordings");
            QTest::qWait(20);
        };
        player.GoTo(noon + 900);
        QTRY_VERIFY(player.GetOSDTime() == noon + 900 && !player.IsAbortToPlayback());
        // The pause at 12:15 must still be one after the return, at exactly the same second, and
        // the list must be there as before.
        player.Pause(true);
        lookAtLive();
        QVERIFY(player.IsPause());
        QCOMPARE(player.GetOSDTime(), noon + 900);
        QCOMPARE(window.list(), QString("12:00 – 13:00"));
        player.Pause(false);
        QVERIFY(player.StartClips() && player.OpenSound());
        // The clip keeps the player going behind the other page, but its sound has to be closed
        // there and opened again on the return.
        window.click("btnLive");
        QVERIFY(!player.IsOpenSound()); // of what nobody sees
        window.click("btnRecordings");
        QVERIFY(player.IsClips() && player.IsOpenSound());
        player.StopClips();
        QTRY_COMPARE(findMessages().size(), 1);
        takeMessages();
        // Stopped, left and entered again, the page is about to bring "door" back standing still.
        // Choosing "yard" in that moment must not pass the standstill on to the new camera.
        for (const char* button : {"m_pStopBtn", "btnLive", "btnRecordings"}) window.click(button);
        window.choose(1); // before the one that was stopped is there again
        QTRY_VERIFY(window.plays("yard"));
        QVERIFY(!player.IsPause());
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        window.click("m_pStopBtn");
        const int64_t place = player.GetOSDTime();
        lookAtLive();
        // What was stopped comes back paused at the place where it was; one second is allowed for
        // rounding.
        QTRY_VERIFY(qAbs(player.GetOSDTime() - place) <= 1);
        QVERIFY(player.IsPause());
        window.click("m_pStopBtn");
        // The start is made 200 ms late, so that the click on the row below certainly comes while
        // the stopped picture is still being fetched. The click is the later wish, so it must end
        // up playing and not paused.
        m_site->AddFault({"StartPlayback", "door", 200, {}, 1});
        lookAtLive();
        QTRY_COMPARE(window.list(), QString("12:00 – 13:00"));
        auto* files = window.findChild<QTreeView*>("viewFiles");
        Window::clickRow(files, files->model()->index(0, 0)); // before the one that was stopped is there again
        QTRY_VERIFY(player.GetOSDTime() != -1 && !player.IsAbortToPlayback());
        QTest::qWait(50);
        QVERIFY(player.IsNormalPlaying());
        // Leaving the page keeps a standing picture, hiding the whole window doesn't.
        window.hide(); // for whom would it wait?
        QVERIFY(!player.IsPlaybacking());
    }

    // A clip and a pause are the two things that keep a player alive behind the page "Live".
    // Closing the window there must end both, although the page they belong to isn't seen.
    void nothingGoesOnInAClosedWindow() // whichever page it shows
    {
        for (const bool isClip : {true, false}) {
            Window window;
            window.choose(0);
            QTRY_VERIFY(window.plays("door"));
            CInstantPlaybackController& player = window.player();
            if (isClip) QVERIFY(player.StartClips());
            else QVERIFY(player.Pause(true));
            window.click("btnLive");
            QVERIFY(player.IsPlaybacking());
            window.close();
            QVERIFY(!player.IsPlaybacking() && !player.IsClips());
            // Only a clip leaves a file, and its one message may come later, as the file has to be
            // finished first.
            if (isClip) QTRY_COMPARE(findMessages().size(), 1); // where the file is
            takeMessages();
        }
    }

    // The waiting picture belongs to a camera that goes away meanwhile. Time is given for the news
    // to arrive on the hidden page; on the return there may be neither a picture nor a list.
    void aCameraIsRemovedWhileItsPictureWaits()
    {
        Window window;
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        window.player().Pause(true);
        window.click("btnLive");
        m_site->RemoveCamera("door");
        QTest::qWait(100);
        window.click("btnRecordings");
        QTRY_COMPARE(window.list(), QString("Choose a camera"));
        QVERIFY(!window.player().IsPlaybacking());
        takeMessages();
    }

    void aClickOnThePlayingTimeAsksForAnother()
    {
        Window window;
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        // The playing time is written in the middle of the line near its upper edge. A click there
        // opens a field, where a click elsewhere on the line would move the playback.
        const QPoint text(window.line()->width() / 2, 4);
        const auto tip = [&] {
            QHelpEvent help(QEvent::ToolTip, text, window.line()->mapToGlobal(text));
            QCoreApplication::sendEvent(window.line(), &help);
            return QToolTip::text();
        };
        QTRY_COMPARE(tip(), QString("Click to type a time"));
        QTest::mouseClick(window.line(), Qt::LeftButton, {}, text);
        QWidget* page = QApplication::activePopupWidget();
        QVERIFY(page);
        // Six digits are enough for 12:30:00, which is noon + 1800. The field has to close by
        // itself once Return has been pressed.
        QTest::keyClicks(page->focusWidget(), "123000");
        QTest::keyClick(page->focusWidget(), Qt::Key_Return);
        QTRY_VERIFY(qAbs(window.player().GetOSDTime() - noon - 1800) <= 1);
        QVERIFY(!QApplication::activePopupWidget());
    }

    void aLateRecorderFetchesNoOther()
    {
        record("door", {{noon, noon + 3600, 0}, {noon + 7200, noon + 9000, 0}});
        Window window;
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        // The seek takes 200 ms, and until it is done the old time still comes from the recorder.
        // The offer must be that of 14:15 at once and must not fall back to the old place
        // meanwhile, so it is compared before and after.
        m_site->AddFault({"SeekRecord", "door", 200, {}, 1});
        window.player().GoTo(noon + 8100);
        QCOMPARE(window.offer(), QString("Download 14:15:00 – 14:20:00"));
        QTRY_VERIFY(window.player().GetOSDTime() > noon + 7200);
        QCOMPARE(window.offer(), QString("Download 14:15:00 – 14:20:00"));
    }

    void aMomentPlaysInLiveWhereMoreToolsAre()
    {
        // Two seconds are left in the first recording at the place where it is paused, 12:15:00,
        // and the next begins at 12:30. So it soon shows whether the playback in "Live" goes on
        // over a gap.
        record("door", {{noon, noon + 902, 0}, {noon + 1800, noon + 3600, 0}});
        Window window;
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        window.player().GoTo(noon + 900);
        QVERIFY(window.player().Pause(true));
        // The recorder gives just one stream from now on, so the page has to let go of its own
        // before the pane can play.
        m_site->Change<site::Recorder>("recorder", [](site::Recorder& recorder) { recorder.streams = 1; });
        auto* menu = window.findChild<QWidget*>("paneRecording")->findChild<CPlaybackMenuManager*>();
        menu->findChild<QAction*>("playInLive")->trigger();
        auto* pane = firstPane(window);
        QTRY_VERIFY(pane->isVisible() && pane->IsInstantPlaybacking());
        auto& player = *pane->findChild<CInstantPlaybackController*>();
        QVERIFY(qAbs(player.GetOSDTime() - noon - 900) <= 1);
        player.Fast();
        QTRY_VERIFY(player.GetOSDTime() >= noon + 1800); // it goes on, as it would here
        // The stream is given back first. The page then has its own place again, paused at 12:15,
        // whatever was seen in the pane meanwhile.
        pane->StopPreview();
        window.click("btnRecordings");
        QTRY_VERIFY(window.plays("door") && window.player().IsPause());
        QVERIFY(qAbs(window.player().GetOSDTime() - noon - 900) <= 1);
        window.close(); // the next one opens without this camera
    }

    void aClipShowsItsSign()
    {
        Window window;
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        const auto* sign = window.findChild<QWidget*>("pageRecordings")->findChild<QWidget*>("m_pLabRecordState");
        QVERIFY(!sign->isVisible());
        QVERIFY(window.player().StartClips());
        QTRY_VERIFY(sign->isVisible());
        const QWidget* bar = sign->parentWidget();
        // The sign is of no use if the bar it stands on is cut off, so the bar has to lie wholly
        // within its parent.
        QVERIFY(bar->parentWidget()->rect().contains(bar->geometry()));
        QVERIFY(window.player().Pause(true));
        // A clip must not be lost by a look into "Live", even when it is paused. Choosing another
        // camera does end it, and then the sign goes and a message comes.
        window.findChild<QWidget*>("paneRecording")->findChild<QAction*>("playInLive")->trigger();
        QVERIFY(window.player().IsClips());
        window.click("btnRecordings");
        QTest::qWait(200); // something is in it
        window.choose(1);  // it ends
        QTRY_VERIFY(!sign->isVisible());
        QTRY_VERIFY(!findMessages().isEmpty());
    }

    void escapeEndsWhatTheMouseDoes()
    {
        Window window;
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        const auto* picture = window.findChild<KestPlayWindow::CInstantPlaybackDisplayWnd*>();
        const auto isZoomed = [&] {
            return picture->IsDrawDelegateAttached(KestPlayWindow::CAbstractDrawDelegate::DigitalZoom);
        };
        const auto* menu = window.findChild<QWidget*>("paneRecording")->findChild<CPlaybackMenuManager*>();
        menu->FindEntry(KestPlayWindow::PlaybackMenuParam::DigitalZoom)->trigger();
        QTRY_VERIFY(isZoomed());
        QVERIFY(takeMessages().join("").startsWith("Draw a frame")); // once
        // The events go to the window and not to a widget, so Qt itself decides who gets them, as
        // with a real mouse and keyboard. The click moves the focus to where a user would have it
        // when pressing Escape.
        QTest::mouseClick(window.windowHandle(), Qt::LeftButton, {}, picture->mapTo(&window, QPoint(50, 50)));
        QTest::keyClick(window.windowHandle(), Qt::Key_Escape); // to whatever has the focus
        QTRY_VERIFY(!isZoomed());
    }

    // The buttons are useful only with a picture, so their state is checked before a camera is
    // chosen, while one plays and after the playback has stopped.
    void toolsOfThePictureStandBelowIt()
    {
        const QTemporaryDir folder;
        m_site->SetSetting("captureFolder", folder.path());
        Window window;
        const auto* picture = window.findChild<KestPlayWindow::CInstantPlaybackDisplayWnd*>();
        auto *zoom = window.findChild<QToolButton*>("m_pPictureZoomBtn"),
             *snapshot = window.findChild<QToolButton*>("m_pSnapshotBtn");
        QTRY_VERIFY(zoom->isVisible() && snapshot->isVisible());
        QVERIFY(!zoom->isEnabled() && !snapshot->isEnabled()); // there is no picture
        window.choose(0);
        QTRY_VERIFY(window.plays("door") && zoom->isEnabled());
        QTRY_VERIFY(window.findChild<QPushButton*>("m_pOstraSearchBtn")->isVisible());
        window.click("m_pOstraSearchBtn"); // the rules that can be searched
        QVERIFY(QApplication::activePopupWidget());
        QApplication::activePopupWidget()->close();
        const QString tip = zoom->toolTip();
        QTest::mouseClick(snapshot, Qt::LeftButton);
        QTRY_COMPARE(QDir(folder.path()).entryList(QDir::Files).size(), 1);
        // A double click counts as one press: the first round switches the zoom on, the second
        // off. If each click counted, the two of a quick hand would cancel each other out. The tip
        // differs while the zoom is on.
        for (const bool isOn : {true, false}) {
            QTest::mouseClick(zoom, Qt::LeftButton);
            QTest::mouseDClick(zoom, Qt::LeftButton); // a quick hand means the same
            QTest::mouseRelease(zoom, Qt::LeftButton);
            QTRY_COMPARE(picture->IsDrawDelegateAttached(KestPlayWindow::CAbstractDrawDelegate::DigitalZoom), isOn);
            QCOMPARE(zoom->toolTip() != tip, isOn);
        }
        const int64_t place = window.player().GetOSDTime();
        QTest::mouseClick(window.findChild<QToolButton*>("m_pGoToTimeBtn"), Qt::LeftButton);
        QVERIFY(QApplication::activePopupWidget());
        QTest::keyClicks(QApplication::activePopupWidget()->focusWidget(), "123000");
        // Typing alone must not move the playback; Return does. Five seconds are allowed for what
        // plays on meanwhile.
        QVERIFY(window.player().GetOSDTime() - place < 5);
        QTest::keyClick(QApplication::activePopupWidget()->focusWidget(), Qt::Key_Return);
        QTRY_VERIFY(qAbs(window.player().GetOSDTime() - noon - 1800) <= 1);
        // The qualified name calls the function of the base class even if a derived class has its
        // own. The field for a time has to stay usable after it, while zoom and snapshot need a
        // picture.
        window.player().CBaseCameraPlaybackController::StopPlayback();
        QVERIFY(window.findChild<QToolButton*>("m_pGoToTimeBtn")->isEnabled()); // it plays from there
        QVERIFY(!zoom->isEnabled() && !snapshot->isEnabled());
        takeMessages();
    }

    void aRightClickOnThePictureOpensItsMenu()
    {
        Window window;
        auto* pane = window.findChild<QWidget*>("paneRecording");
        // Tells whether a menu came, and closes it at once, so that the next question isn't
        // answered by an old one. It is waited for only once the camera plays, as the menu may
        // need a moment to be ready.
        const auto opens = [&] {
            QContextMenuEvent click(QContextMenuEvent::Mouse, {50, 50}, pane->mapToGlobal({50, 50}));
            QCoreApplication::sendEvent(pane, &click);
            QWidget* menu = QApplication::activePopupWidget();
            return menu && menu->close();
        };
        QVERIFY(!opens()); // there is none
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        QTest::mouseClick(pane, Qt::LeftButton);
        QVERIFY(!QApplication::activePopupWidget());
        QTRY_VERIFY(opens());
    }

    void aClickAnywhereOpensTheMonth()
    {
        Window window;
        auto* field = window.findChild<QDateTimeEdit*>("editDay");
        // Presses at a place of the field, but through the window, and returns the popup that is
        // open afterwards, or null. So a second click can reach the popup itself and close it.
        const auto click = [&](int x, auto press) { // as the screen does it
            press(window.windowHandle(), Qt::LeftButton, Qt::KeyboardModifiers(),
                field->mapTo(&window, QPoint(x, field->height() / 2)), -1);
            return QApplication::activePopupWidget();
        };
        using Press = void (*)(QWindow*, Qt::MouseButton, Qt::KeyboardModifiers, QPoint, int);
        // Both functions have overloads for widgets and for windows; the declared type picks the
        // one for windows.
        const Press once = QTest::mouseClick, twice = QTest::mouseDClick;
        QVERIFY(click(30, once));
        QVERIFY(!click(30, once)); // and closes it
        QVERIFY(click(field->width() / 2, twice));
        QTest::keyClick(QApplication::activePopupWidget()->focusWidget(), Qt::Key_Escape);
        QVERIFY(!QApplication::activePopupWidget());
        QVERIFY(field->hasFocus());
        // With the popup closed, the field can still be used by keys: an arrow steps the day, and
        // digits alone give a day of the month shown. 2026-01-17 is a Saturday.
        field->setSelectedSection(QDateTimeEdit::DaySection);
        QTest::keyClick(field, Qt::Key_Up);
        QCOMPARE(field->date(), QDate(2026, 1, 2));
        QTest::keyClicks(field, "17");
        QTest::keyClick(field, Qt::Key_Return);
        QCOMPARE(field->text(), QString("Sat 2026-01-17"));
    }

    // A day may be typed in several forms, and only the closing key may make a search of it.
    // Something that is no day, or none that can be shown, puts back the day from before.
    void aTypedDayIsTakenWhole()
    {
        const QDate before(2026, 1, 5);
        const struct {
            const char* keys;
            QDate day;
        } cases[] = {
            {"2025-12-24\r", {2025, 12, 24}},
            {"2025-12-24\t", {2025, 12, 24}},
            {"20251224\r", {2025, 12, 24}},
            {"2025/1\b-2-3\r", {2025, 2, 3}},
            {"17\r", {2026, 1, 17}},
            {"3\r", {2026, 1, 3}},
            {"32\r", before},
            {"2025\r", before},
            {"2025-02-30\r", before},
            {"1752-09-14\r", before},
            {"2999-01-01\r", before},
        };
        Window window;
        auto* field = window.findChild<QDateTimeEdit*>("editDay");
        for (const auto& c : cases)
            for (const bool closesMonth : {false, true}) {
                field->setDate(before);
                QTest::mouseClick(window.windowHandle(), Qt::LeftButton, Qt::KeyboardModifiers(),
                    field->mapTo(&window, QPoint(30, field->height() / 2)));
                QVERIFY(QApplication::activePopupWidget());
                if (closesMonth) QTest::keyClick(QApplication::activePopupWidget()->focusWidget(), Qt::Key_Escape);
                // The spy is made after the date was set, so it counts only what the keys do.
                // Before each key the count must still be 0; after the last it is 1, or 0 if the
                // day from before came back.
                QSignalSpy searches(field, &QDateTimeEdit::dateChanged);
                for (const char key : QByteArray(c.keys)) {
                    QCOMPARE(searches.size(), 0);
                    // Looked up for each key, because a key may close the month and the next one
                    // then belongs to the field.
                    QWidget* month = QApplication::activePopupWidget();
                    QTest::keyClick(month ? month->focusWidget() : field, key);
                }
                QVERIFY2(field->text() == c.day.toString("ddd yyyy-MM-dd"), qPrintable(c.keys + field->text()));
                QCOMPARE(searches.size(), int(c.day != before));
            }
        // Here Return is left out. The month that opens must already show the typed day.
        QTest::keyClicks(field, "2025-12-24");
        QTest::mouseClick(field, Qt::LeftButton);
        QCOMPARE(field->calendarWidget()->selectedDate(), QDate(2025, 12, 24));
        // Return ends the typing of the year and Escape closes the month. When the month is opened
        // again, a digit must go to the field and not to the year.
        field->calendarWidget()->findChild<QToolButton*>("qt_calendar_yearbutton")->click();
        for (const auto key : {Qt::Key_Return, Qt::Key_Escape}) // the year is typed, then the month closed
            QTest::keyClick(QApplication::activePopupWidget()->focusWidget(), key);
        QTest::mouseClick(field, Qt::LeftButton);
        QTest::keyClick(QApplication::activePopupWidget()->focusWidget(), '7');
        QCOMPARE(field->text(), QString("7"));

        field->setDate(before);
        QTest::mouseClick(field, Qt::LeftButton);
        // The month is turned back to December 2025 while the day is still 2026-01-05. The first
        // digit is typed into the open month, the rest into the field, and together they are the
        // 24th of the month that was turned to.
        field->calendarWidget()->showPreviousMonth();
        QTest::keyClick(QApplication::activePopupWidget()->focusWidget(), '2');
        QTest::keyClicks(field, "4\r");
        QCOMPARE(field->date(), QDate(2025, 12, 24)); // of the month that was shown
        // No Return here either: the button first takes the typed 17 and then goes one day back,
        // so it is the 16th.
        QTest::keyClicks(field, "17");
        window.click("btnDayBefore");
        QCOMPARE(field->date(), QDate(2025, 12, 16));
    }

    void noDayIsSearchedForEver()
    {
        Window window;
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        // Times before 1970 are negative, and -1 also stands for no time at all. Whatever is
        // found, the search has to come to an end.
        window.findChild<QDateTimeEdit*>("editDay")->setDate({1960, 1, 1});
        QTRY_VERIFY(window.list() != "Searching…");
    }

    // Goes through the life of tags: they are found, asked for by name, gone to, renamed, deleted,
    // missing and unreadable. The later parts count on the tags that the earlier ones have left.
    void tagsStandBesideThePicture()
    {
        m_site->Change<site::Tags>("door", [](site::Tags& tags) {
            tags.Add(noon + 600, "Trolley");
            tags.Add(noon + 1800, "Visitor");
        });
        // The search for tags takes 300 ms, so that its label can be seen before the answer comes.
        m_site->AddFault({"SearchLabelFiles", "door", 300, {}, 1});
        Window window;
        window.choose(0);
        QTRY_COMPARE(window.findChild<QLabel*>("labelTags")->text(), QString("Searching…"));
        QTRY_VERIFY(window.plays("door"));
        auto* tabs = window.findChild<QTabWidget*>("tabFound");
        QTRY_COMPARE(tabs->tabText(1), QString("Tags 2"));
        tabs->setCurrentIndex(1);
        bool isAsked = false;
        // The timer is set before the click, since the button may not return until its dialog is
        // closed. The dialog is left without a name, so no third tag is made.
        QTimer::singleShot(100, &window, [&] {
            auto* dialog = window.findChild<KestGUIToolkit::CTagEditDialog*>();
            isAsked = dialog;
            if (dialog) dialog->reject();
        });
        window.click("btnTag");
        QTRY_VERIFY(isAsked);
        auto* tags = window.findChild<QTreeView*>("viewTags");
        // Finds the row by the name in column 1 and clicks the wanted column of it, so it doesn't
        // depend on the order. The name itself goes to the tag, columns 3 and 4 hold the buttons
        // to edit and to delete.
        const auto click = [&](const char* text, int column) {
            const auto rows = tags->model()->match(tags->model()->index(0, 1), Qt::DisplayRole, text);
            Window::clickRow(tags, rows.value(0).siblingAtColumn(column));
        };
        click("Visitor", 1);
        QTRY_VERIFY(window.player().GetOSDTime() >= noon + 1800);
        QTimer::singleShot(100, [&] { // as soon as it asks
            auto* dialog = window.findChild<KestGUIToolkit::CTagEditDialog*>();
            QTest::keyClicks(dialog->findChild<QLineEdit*>(), "Fitter");
            QTest::keyClick(dialog, Qt::Key_Return);
        });
        click("Trolley", 3);
        QTRY_COMPARE(m_site->Get<site::Tags>("door").tags[0].name, std::string("Fitter"));
        QTRY_COMPARE(tags->model()->index(0, 1).data().toString(), QString("Fitter"));
        // "Trolley" is at 12:10, so a playback that is still after 12:30 shows that the button
        // only edits and doesn't go to the tag.
        QVERIFY(window.player().GetPlace() >= noon + 1800); // it isn't gone to
        // Taken once, before anything is deleted. When the first row goes, the next one moves up
        // to this same point.
        const QPoint firstButton = tags->visualRect(tags->model()->index(0, 4)).center();
        QString question;
        // The answer is given from a timer, as the dialog may hold up the click. It keeps the text
        // with the question mark and then presses the button with the wanted caption; the wait
        // ends when the question was read and the dialog has gone.
        const auto remove = [&](const QString& answer) {
            QTimer::singleShot(100, [&question, answer] {
                const QWidget* dialog = QApplication::activeModalWidget();
                for (const auto* label : dialog->findChildren<QLabel*>())
                    if (label->text().contains('?')) question = label->text();
                for (auto* button : dialog->findChildren<QPushButton*>())
                    if (button->text() == answer) return button->click();
            });
            QTest::mouseClick(tags->viewport(), Qt::LeftButton, {}, firstButton);
            QTRY_VERIFY(!question.isEmpty() && !QApplication::activeModalWidget());
        };
        remove("Cancel");
        QCOMPARE(question, QString("Delete \"Fitter\"?"));
        QCOMPARE(tabs->tabText(1), QString("Tags 2"));
        question.clear();
        remove("Delete");
        QTRY_COMPARE(tabs->tabText(1), QString("Tags 1"));
        QTest::mouseDClick(tags->viewport(), Qt::LeftButton, {}, firstButton); // its second click spares the next one
        QTest::mouseRelease(tags->viewport(), Qt::LeftButton, {}, firstButton);
        QTest::qWait(50);
        QCOMPARE(tabs->tabText(1), QString("Tags 1"));
        window.choose(1); // which has none
        QTRY_COMPARE(tabs->tabText(1), QString("Tags"));
        QVERIFY(tags->isHidden());
        const auto* reason = window.findChild<QLabel*>("labelTags");
        QTRY_COMPARE(reason->text(), QString("No tags on this day"));
        // This time the search fails after 20 ms. The label must give that reason and not say that
        // the day has no tags.
        m_site->AddFault({"SearchLabelFiles", "door", 20, {50, 10}, 1});
        window.choose(0);
        QTRY_VERIFY(reason->text().startsWith("The tags could not be read"));
        QCOMPARE(takeMessages().size(), 3);
    }

    // A search by a line drawn in the picture finds scenes, which get a tab of their own. The tab
    // may be seen only as long as they fit the camera and the day.
    void foundScenesStandBesideThePicture()
    {
        record("count", {{noon, noon + 600, 2}});
        record("door", {{noon - 25 * 3600, noon - 24 * 3600, 0}, {noon, noon + 3600, 0}});
        Window window;
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        const auto* tabs = window.findChild<QTabWidget*>("tabFound");
        QVERIFY(!tabs->isTabVisible(2));
        const QVector<QPointF> line{{.3, .6}, {.7, .6}};
        window.player().GetRules()->Search(line, KestPlayWindow::RuleSearch::Smart);
        QTRY_COMPARE(tabs->currentIndex(), 2);
        auto* scenes = window.findChild<QTreeView*>("viewScenes");
        QCOMPARE(tabs->tabText(2), QString("Scenes %1").arg(scenes->model()->rowCount()));
        // Accepts a time from two seconds before the beginning of the scene up to the beginning
        // itself: for a scene at 100, these are 98 to 100.
        const auto plays = [&](int row) { // from just before it
            const int64_t begin = scenes->model()->index(row, 0).data(BeginRole).toLongLong();
            return QTest::qWaitFor([&] { return qAbs(window.player().GetOSDTime() - begin + 1) <= 1; });
        };
        const QModelIndex scene = scenes->model()->index(3, 0);
        Window::clickRow(scenes, scene);
        QVERIFY(plays(3));
        QVERIFY(scenes->selectionModel()->isSelected(scene)); // which is offered
        // The offer has two seconds more on both sides. A scene from 12:00:10 to 12:00:20 is
        // offered as 12:00:08 to 12:00:22.
        const QString seen = KestPlayWindow::SpanText(
            scene.data(BeginRole).toLongLong() - 2, scene.data(EndRole).toLongLong() + 2, "HH:mm:ss");
        QCOMPARE(window.offer(), "Download " + seen);
        const QModelIndex last = scenes->model()->index(scenes->model()->rowCount() - 1, 0);
        // The other direction: when the playback goes to a scene, the list marks its row and
        // scrolls to it.
        window.player().GoTo(last.data(BeginRole).toLongLong() - 1);
        QCOMPARE(scenes->currentIndex(), last);
        QVERIFY(scenes->viewport()->rect().contains(scenes->visualRect(last)));
        scenes->setCurrentIndex(scene);
        QTest::keyClick(scenes, Qt::Key_Down); // as in the list of recordings, it only looks for the next one
        QTest::keyClick(scenes, Qt::Key_Return);
        QVERIFY(plays(4));
        const QString found = tabs->tabText(2);
        // The scenes have to come back after each look at "Live", with the same number, although
        // the playback is started again each time.
        for (const char* button : {"btnLive", "btnRecordings", "btnLive", "btnRecordings"}) window.click(button);
        QTRY_COMPARE(tabs->currentIndex(), 2);
        QCOMPARE(tabs->tabText(2), found);
        // The list was scrolled to its end before, and clickRow() can only hit what is in sight.
        scenes->scrollToTop();
        Window::clickRow(scenes, scenes->model()->index(0, 0));
        QVERIFY(plays(0));
        window.player().GoTo(scenes->model()->index(0, 0).data(BeginRole).toLongLong());
        QTRY_COMPARE(
            scenes->model()->index(0, 0).data(Qt::ForegroundRole).value<QBrush>(), QGuiApplication::palette().link());
        // Another camera or a task is chosen while the scenes of "door" are still being brought
        // back. If they arrive late, they must not appear beside the wrong picture, and the first
        // tab is shown again.
        for (const auto& [row, id] : {std::pair(1, "yard"), std::pair(4, "count")}) { // before they are there again
            window.choose(0);
            QTRY_VERIFY(window.plays("door"));
            window.player().GetRules()->Search(line, KestPlayWindow::RuleSearch::Smart);
            QTRY_VERIFY(tabs->isTabVisible(2));
            window.click("btnLive");
            window.click("btnRecordings");
            window.choose(row);
            QTRY_VERIFY(window.plays(id));
            QVERIFY(!tabs->isTabVisible(2));
            QCOMPARE(tabs->currentIndex(), 0);
        }
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        window.player().GetRules()->Search(line, KestPlayWindow::RuleSearch::Smart);
        QTRY_VERIFY(tabs->isTabVisible(2));
        // The same for the day: "door" also has an hour on the day before, so its list isn't
        // empty, and the tab has to go all the same.
        for (const char* button : {"btnLive", "btnRecordings", "btnDayBefore"}) window.click(button);
        QTRY_COMPARE(window.list(), QString("11:00 – 12:00"));
        QVERIFY(!tabs->isTabVisible(2)); // they are of another day
    }

    // A microphone is searched and played like a camera, but its sound is opened without being
    // asked for, and it has no way into "Live". The time of day is kept when the camera "door" is
    // chosen after it.
    void aMicrophonePlaysItsDay()
    {
        Window window;
        window.choose(3);
        QTRY_COMPARE(window.list(), QString("00:00 – 01:00, 12:00 – 12:10"));
        QTRY_VERIFY(window.plays("steps"));
        QTRY_VERIFY(window.player().IsOpenSound());
        const auto* toLive = window.findChild<QAction*>("playInLive");
        QVERIFY(!toLive->isVisible()); // another one would play there
        auto* files = window.findChild<QTreeView*>("viewFiles");
        Window::clickRow(files, files->model()->index(1, 0));
        QTRY_VERIFY(window.player().GetOSDTime() >= noon);
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        QVERIFY(window.player().GetOSDTime() >= noon); // at the same time
        QVERIFY(toLive->isVisible());
        window.choose(3);
        QTRY_VERIFY(window.plays("steps"));
        window.click("btnDayAfter");
        QTRY_COMPARE(window.list(), QString("No recordings on this day"));
        // Only this search fails, so the text must change from a day without recordings to one
        // that could not be read.
        m_site->AddFault({"SearchRecordFiles", "steps", 20, {50, 10}, 1});
        window.click("btnDayBefore");
        QTRY_VERIFY(window.list().startsWith("The recordings could not be read"));
    }

    // Both labels are read even if one of the tabs is hidden. Without the right, or without
    // recordings, both give the same reason; with recordings the second one speaks of tags.
    void bothListsTellWhyTheyAreEmpty()
    {
        record("count", {{noon, noon + 600, 2}});
        Window window;
        const auto reasons = [&] {
            QStringList all;
            for (const char* label : {"labelFiles", "labelTags"})
                all += window.findChild<QLabel*>(label)->text().simplified();
            return all.join(", ");
        };
        window.choose(2);
        const QString noRight = "You have no right to see recordings of this camera Ask your administrator";
        QCOMPARE(reasons(), noRight + ", " + noRight);
        window.choose(4); // has never any tags
        QTRY_VERIFY(window.list().startsWith("12:00"));
        QCOMPARE(window.findChild<QLabel*>("labelTags")->text(), QString("No tags on this day"));
        record("door", {});
        window.choose(0);
        QTRY_COMPARE(reasons(), QString("No recordings on this day, No recordings on this day"));
    }

    // Where nothing was recorded, the label for tags gives that as its reason, too. It must not be
    // left standing when the next day has recordings but no tags. This is tried with a task and
    // with a microphone.
    void aReasonForNoTagsEndsWithItsDay()
    {
        record("count", {{noon, noon + 600, 2}});
        Window window({2025, 12, 31});
        const auto* tags = window.findChild<QLabel*>("labelTags");
        window.choose(4);
        QTRY_COMPARE(window.list(), QString("No recordings on this day"));
        window.click("btnDayAfter");
        QTRY_VERIFY(window.list().startsWith("12:00"));
        QCOMPARE(tags->text(), QString("No tags on this day"));
        record("steps", {{noon, noon + 600, 0}});
        window.click("btnDayBefore");
        window.choose(3);
        QTRY_COMPARE(window.list(), QString("No recordings on this day"));
        window.click("btnDayAfter");
        QTRY_VERIFY(window.list().startsWith("12:00"));
        QCOMPARE(tags->text(), QString("No tags on this day"));
    }

    // The player of "door" has just been used, and now the microphone goes to a day on which
    // "door" has nothing.
    void aMicrophonePlaysAnotherDayThanACamera()
    {
        const int day = 24 * 3600;
        record("steps", {{noon - day, noon - day + 600, 0}, {noon, noon + 600, 0}});
        Window window;
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        window.choose(3);
        QTRY_COMPARE(window.list(), QString("12:00 – 12:10"));
        window.click("btnDayBefore");
        // Both days have the same text in the list, so a wait for it could be satisfied by the old
        // one. The end of the search is waited for in its place.
        QTRY_VERIFY(window.list() != "Searching…");
        QCOMPARE(window.list(), QString("12:00 – 12:10"));
        QTRY_VERIFY(window.plays("steps"));
    }

    // The clock of a recorder may differ from the one here, and "today" is then the day of the
    // recorder. In the last two rows it is a day behind.
    void todayGoesOn_data()
    {
        QTest::addColumn<int>("row");
        QTest::addColumn<QString>("element");
        QTest::addColumn<int>("ahead"); // the recorder's clock, in seconds
        QTest::newRow("camera") << 0 << "door" << 0;
        QTest::newRow("microphone") << 3 << "steps" << 0;
        QTest::newRow("microphone of a recorder that is a day behind") << 3 << "steps" << -86400;
        QTest::newRow("camera of such a recorder") << 0 << "door" << -86400;
    }
    // Plays to the end of what is recorded so far and then presses play again, when the recorder
    // has more. The page has to search anew, keep the old list if that fails, and go on where it
    // ended.
    void todayGoesOn()
    {
        QFETCH(int, row);
        QFETCH(QString, element);
        QFETCH(int, ahead);
        m_site->Change<site::Recorder>("recorder", [=](site::Recorder& recorder) { recorder.clockAhead = ahead; });
        // The recorder's own time, from which all recordings below are counted.
        const int64_t now = QDateTime::currentSecsSinceEpoch() + ahead;
        record(qPrintable(element), {{now - 60, now - 50, 0}});
        // The day of the end of the recording and not of now: at 00:00:30 that was 23:59:40 on the
        // day before.
        Window window(QDateTime::fromSecsSinceEpoch(now - 50).date());
        window.choose(row);
        QTRY_VERIFY(window.plays(qPrintable(element)));
        QVERIFY(window.player().SetPlaybackSpeed(4)); // the second that is left is soon over
        QVERIFY(window.player().SetPlaybackTime(now - 51));
        QTRY_VERIFY(!window.player().IsPlaybacking());
        QTRY_COMPARE(findMessages().size(), 1); // of the end
        takeMessages();
        // The recording has grown by ten seconds and a second one has been added. The first search
        // after that fails, so the list must still have its one entry, without a comma.
        record(qPrintable(element), {{now - 60, now - 40, 0}, {now - 30, now - 20, 0}});
        m_site->AddFault({"SearchRecordFiles", element.toStdString(), 20, {50, 10}, 1});
        window.player().Play(false);
        QTRY_COMPARE(findMessages().size(), 1);
        QVERIFY(takeMessages()[0].contains("The recordings could not be read"));
        QCOMPARE(window.list().count(','), 0); // what was found before stays
        // The second attempt is answered. It must go on at the old end, now - 50 or later, and not
        // at the beginning of the day.
        window.player().Play(false);
        QTRY_VERIFY(window.plays(qPrintable(element)));
        QVERIFY(window.player().GetOSDTime() >= now - 50);
        QCOMPARE(window.list().count(','), 1);
        window.player().StopPlayback();
        record(qPrintable(element), {{now - 60, now - 40, 0}, {now - 30, now - 20, 0}, {now - 15, now - 10, 0}});
        // Choosing the same camera once more also searches again: three recordings make two
        // commas.
        window.choose(row); // again
        QTRY_COMPARE(window.list().count(','), 2);
        QCOMPARE(takeMessages(), QStringList());
    }

    // The button for the next day follows the clock of the chosen camera's recorder. "lonely" is
    // on a recorder where it is already tomorrow, so the button must open one more day for it.
    void aRecorderThatIsAheadHasItsNewDay()
    {
        const int day = 86400;
        m_site->Change<site::Recorder>("other", [](site::Recorder& recorder) { recorder.clockAhead = day; });
        const int64_t there = QDateTime::currentSecsSinceEpoch() + day;
        record("lonely", {{there - 60, there - 50, 0}});
        const QDate today = QDate::currentDate();
        Window window(today);
        const auto* dayAfter = window.findChild<QPushButton*>("btnDayAfter");
        auto* tree = window.findChild<QTreeView*>("cameraTree");
        // The second group of the tree, which choose() doesn't reach.
        Window::clickRow(tree, tree->model()->index(0, 0, tree->model()->index(1, 0)));
        QTRY_VERIFY(dayAfter->isEnabled());
        window.click("btnDayAfter");
        QTRY_VERIFY(window.plays("lonely"));
        window.choose(0); // whose recorder has no such day yet
        // Changing to a recorder without this day has to go back to the last one it can have, at
        // once and without waiting for a search.
        QCOMPARE(window.findChild<QDateTimeEdit*>("editDay")->date(), today);
        QVERIFY(!dayAfter->isEnabled());
        QTRY_COMPARE(window.list(), QString("No recordings on this day"));
    }

    void theChosenKindOfDownloadComesBack()
    {
        Window window;
        auto* box = window.findChild<QComboBox*>("boxDownload");
        window.choose(0);
        // The place must be above 0: the first entry is there without being chosen, and going back
        // to it would prove nothing.
        QTRY_VERIFY(box->findText("Alarm pictures") > 0);
        box->setCurrentText("Alarm pictures");
        // The box is filled anew for a microphone, so the choice has to be kept elsewhere to be
        // there again for the camera.
        window.choose(3); // a microphone has none
        QTRY_COMPARE(box->currentText(), QString("Sound"));
        window.choose(0);
        QTRY_COMPARE(box->currentText(), QString("Alarm pictures"));
    }

    void theSoundOfAMicrophoneThatHasGone()
    {
        Window window;
        auto* box = window.findChild<QComboBox*>("boxDownload");
        record("lonely", {{noon, noon + 600, 0}});
        auto* tree = window.findChild<QTreeView*>("cameraTree");
        Window::clickRow(tree, tree->model()->index(0, 0, tree->model()->index(1, 0))); // its device has none
        QTRY_VERIFY(window.plays("lonely"));
        // "Sound" is offered only where the device has a microphone that can belong to the camera;
        // "lonely" is alone on its own.
        QCOMPARE(box->findText("Sound"), -1);
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        m_site->Remove({"steps"});
        for (const char* kind : {"Sound", "Video with sound"}) {
            box->setCurrentText(kind);
            // A box that can't be edited ignores a text it doesn't have. This shows that the entry
            // is still there after the microphone has gone, so that the refusal below comes from
            // the download itself.
            QCOMPARE(box->currentText(), QString(kind));
            window.click("btnDownload");
            QCOMPARE(takeMessages(), QStringList("Gate The microphone was not found"));
        }
    }

    // A task has a player and a time line of its own. Choosing the task or one of its cameras
    // leads to the same recordings, those of "count".
    void aTaskPlaysItsDay()
    {
        record("count", {{noon, noon + 600, 2}});
        Window window;
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        for (const int row : {5, 4}) { // one of its cameras, and the task itself
            window.choose(row);
            QTRY_COMPARE(window.list(), QString("12:00 – 12:10"));
            QTRY_VERIFY(window.plays("count"));
        }
        auto* line = window.findChild<KestPlayWindow::CStreamPlayBackStateBarSupportTimeSlider*>();
        // The line of the cameras has to make room while the task plays and come back with the
        // next camera.
        QVERIFY(line->isHidden()); // the cameras'
        window.click("btnLive");
        QVERIFY(!window.player().IsPlaybacking());
        window.click("btnRecordings");
        QTRY_VERIFY(window.plays("count"));
        window.choose(0);
        QTRY_VERIFY(window.plays("door"));
        QVERIFY(line->isVisible());
        QCOMPARE(takeMessages(), QStringList());
    }

    // The start of the playback is refused twice, once without a key and once with a wrong one;
    // the third attempt goes through. Each time the window that asks for the key must say what
    // fits.
    void theRightKeyBringsThePicture()
    {
        m_site->Change<site::LiveStream>("recorder", [](site::LiveStream& stream) { stream.key = "lighthouse"; });
        m_site->AddFault({"StartPlayback", "door", 1, {65, 104}, 2});
        Window window;
        window.choose(0);
        const auto key = [&] { return window.findChild<KestPlayWindow::CStreamKeyConfigWindow*>(); };
        QTRY_VERIFY(key() && key()->isVisible());
        const QString wrong = "Wrong key. Check it and try again";
        QVERIFY(key()->findChild<QLabel*>("m_pLabelInfo")->text() != wrong); // none was given
        // Another camera needs no answer to the question, so the window has to go with the camera
        // it was asked for.
        window.choose(1);
        QVERIFY(!key()->isVisible());
        // A key is known now, but it is the wrong one. The second refusal must therefore be told
        // as a wrong key, unlike the first.
        m_site->FindCamera("door")->SetStreamKey("candle", true);
        window.choose(0);
        QTRY_VERIFY(key()->isVisible());
        QCOMPARE(key()->findChild<QLabel*>("m_pLabelInfo")->text(), wrong);
        key()->findChild<QLineEdit*>()->setText("lighthouse");
        QTest::keyClick(key()->findChild<QLineEdit*>(), Qt::Key_Return);
        QTRY_VERIFY(window.plays("door"));
        QVERIFY(!key()->isVisible());
    }

    // The list gives its own reasons, so there must be no message beside it, as is checked after
    // the failed search. A missing right is told at once, without a call to the device.
    void anEmptyListSaysWhy()
    {
        Window window;
        const auto* play = window.findChild<QPushButton*>("m_pSequenceBtn");
        window.choose(2);
        QCOMPARE(window.list(), QString("You have no right to see recordings of this camera Ask your administrator"));
        m_site->AddFault({"SearchRecordFiles", "door", 50, {50, 10}, 1});
        window.choose(0);
        QCOMPARE(window.list(), QString("Searching…"));
        QTRY_COMPARE(window.list(),
            QString("The recordings could not be read The device did not answer in time Choose the camera again"));
        QCOMPARE(takeMessages(), QStringList());
        // The failure was for one search only. Choosing the same camera again is what the text
        // advises, so it has to start a new one.
        window.choose(0); // once more
        QTRY_COMPARE(window.list(), QString("12:00 – 13:00"));
        QTRY_VERIFY(window.plays("door"));
        window.findChild<QDateTimeEdit*>("editDay")->setDate({2025, 12, 30});
        window.findChild<QComboBox*>("boxDownload")->setCurrentText("Alarm pictures");
        QTRY_COMPARE(window.list(), QString("No recordings on this day"));
        QVERIFY(!play->isEnabled());
        // Marks on a day without recordings have nothing to offer, and the button has to say no
        // more than its name.
        emit window.line()->SignalCutTimeChanged(noon, noon + 60); // it can be marked all the same
        QCOMPARE(window.offer(), QString("Download"));
    }

    // The answer for "door" comes 200 ms late, when "yard" has long been chosen. The second time
    // both are chosen without a pause, and the wait of 300 ms is longer than the delay, so a late
    // answer that took over the page would be seen.
    void theCameraChosenLastIsShown()
    {
        m_site->AddFault({"SearchRecordFiles", "door", 200, {}, 1});
        Window window;
        window.choose(0);
        QTest::qWait(20); // it is searched
        window.choose(1);
        QTRY_VERIFY(window.plays("yard"));
        window.choose(0);
        window.choose(1); // at once
        QTest::qWait(300);
        QVERIFY(window.plays("yard"));
        QCOMPARE(window.list(), QString("00:00 – 01:00, 12:30 – 14:00"));
        auto* tree = window.findChild<QTreeView*>("cameraTree");
        // A click on a group chooses no camera. The day before is therefore still that of "yard",
        // whose recording is cut off at midnight.
        Window::clickRow(tree, tree->model()->index(0, 0)); // the group is none
        window.click("btnDayBefore");
        QTRY_COMPARE(window.list(), QString("23:00 – 00:00"));
        QCOMPARE(takeMessages(), QStringList());
    }

    void itIsLeftWhileTheDeviceIsSilent_data()
    {
        QTest::addColumn<QString>("call");
        for (const char* call : {"SearchRecordFiles", "StartPlayback", "PlayRecord"}) QTest::newRow(call) << call;
    }
    // One of the three calls takes a whole minute. Leaving the page, coming back, closing the
    // window and destroying it must all work without waiting for it, so the whole test has to be
    // over in two seconds.
    void itIsLeftWhileTheDeviceIsSilent()
    {
        QFETCH(QString, call);
        const int minute = 60'000;
        m_site->AddFault({call.toStdString(), "door", minute, {}, 1});
        auto window = std::make_unique<Window>();
        window->choose(0);
        // When the search itself is slow, there is no list to wait for yet.
        if (call != "SearchRecordFiles") QTRY_COMPARE(window->list(), QString("12:00 – 13:00"));
        // The call has to be under way before the page is left, otherwise nothing would be silent.
        QTest::qWait(50); // it is asked
        QElapsedTimer timer;
        timer.start();
        window->click("btnLive");
        QVERIFY(!window->player().IsPlaybacking());
        window->click("btnRecordings"); // the device answers again
        QTRY_VERIFY(window->plays("door"));
        QVERIFY(!window->player().IsPause());
        window->close();
        QVERIFY(!window->player().IsPlaybacking());
        window->Open();
        QTRY_VERIFY(window->plays("door"));
        // The destructor is part of the test: it must not wait for the slow call either, so the
        // time is taken after it.
        window.reset();
        QVERIFY(timer.elapsed() < 2000);
    }

    // The day begins at 00:00 CEST. Three hours later the clocks go back from 03:00 to 02:00, so
    // second 9000 is 02:30 CEST, second 12600 is 02:30 CET and second 14400 is 03:00. The day ends
    // at second 90000, which cuts the last recording off at 00:00. The zone is told only for times
    // that come twice.
    void clocksChange()
    {
        const int64_t begin = 1792879200; // 2026-10-25, a day of 25 hours
        record("door",
            {{begin + 9000, begin + 9600, 0}, {begin + 12600, begin + 13200, 1}, {begin + 89400, begin + 90600, 1}});
        Window window({2026, 10, 25});
        window.choose(0);
        QTRY_COMPARE(window.list(), QString("02:30 – 02:40 CEST, 02:30 – 02:40 CET, 23:50 – 00:00"));
        QTRY_VERIFY(window.plays("door"));
        auto* files = window.findChild<QTreeView*>("viewFiles");
        Window::clickRow(files, files->model()->index(1, 0));
        QTRY_COMPARE(window.player().GetOSDTime(), begin + 12600);
        QCOMPARE(window.offer(), QString("Download 02:30:00 – 02:40:00 CET"));
        const std::pair<int64_t, const char*> ends[] = {
            {begin + 12600, "02.30 CEST – 02.30 CET"}, {begin + 14400, "02.30 CEST – 03.00"}};
        for (const auto& [end, span] : ends)
            QCOMPARE(KestPlayWindow::NameBySpan("Gate", begin + 9000, end), QString("Gate, 2026-10-25 ") + span);
        // Another thread asks for the local time without a pause, while the name of the zone is
        // asked for 30000 times. If the two shared any state, some of the answers would be wrong.
        std::atomic<bool> goesOn{true};
        std::thread others([&] { // players and the log ask for the time, too
            tm time{};
            for (const time_t now = begin; goesOn;) localtime_r(&now, &time);
        });
        int named = 0;
        // The right answers are counted here and compared after join(): a failed check returns
        // from the test, and a thread that is destroyed before it is joined ends the program.
        for (int i = 0; i < 30000; ++i) named += KestPlayWindow::ZoneText(begin + 9000) == "CEST";
        goesOn = false;
        others.join();
        QCOMPARE(named, 30000);
        // The line shows 25 hours, so the place is a share of 90000 seconds and not of 86400 as in
        // clickLine(). Second 9300 is 02:35 CEST; at 900 pixels one pixel is 100 seconds, which is
        // the tolerance.
        QTest::mouseClick(window.line(), Qt::LeftButton, {}, {window.line()->width() * 9300 / 90000, 12});
        QTRY_VERIFY(qAbs(window.player().GetOSDTime() - begin - 9300) < 100);
    }

    void tagsOfAnHourThatComesTwiceTellTheirZone()
    {
        const int64_t begin = 1792879200; // 2026-10-25
        record("door", {{begin, begin + 90000, 0}});
        m_site->Change<site::Tags>("door", [=](site::Tags& tags) {
            // Seconds 9000 and 12600 are both 02:30 on the clock, one hour apart, and need their
            // zone to be told apart. Second 86400 is 23:00 on this long day and is unique, so it
            // has none.
            for (const int second : {9000, 12600, 86400}) tags.Add(begin + second, "Visitor");
        });
        Window window({2026, 10, 25});
        window.choose(0);
        auto* tags = window.findChild<QTreeView*>("viewTags");
        QTRY_COMPARE(tags->model()->rowCount(), 3);
        window.findChild<QTabWidget*>("tabFound")->setCurrentIndex(1);
        QStringList times;
        for (int row = 0; row < 3; ++row) {
            const QModelIndex time = tags->model()->index(row, 2);
            // The model holds the time as a value, and the delegate makes the text of it, so the
            // delegate is asked. The text with the zone is longer than usual and must still fit
            // into its column.
            const QString text =
                static_cast<QStyledItemDelegate*>(tags->itemDelegate(time))->displayText(time.data(), {});
            QVERIFY(tags->fontMetrics().horizontalAdvance(text) < tags->visualRect(time).width());
            times += text;
        }
        QCOMPARE(times.join(", "), QString("02:30 CEST, 02:30 CET, 23:00"));
    }
};

QTEST_MAIN(RecordingsPageTest)
#include "RecordingsPageTest.moc"
