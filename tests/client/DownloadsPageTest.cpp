/*
 * Drives a whole client window with mouse and key events and checks how downloads are ordered,
 * shown, steered and removed. Some tests order recordings of a loaded site and wait for the files
 * in a temporary folder; others feed made-up progress messages through report(), which needs no
 * site to deliver anything. Both ways end in the one CDownloadCentre, whose rows outlive a window,
 * so cleanup() has to empty it after each test. Window finds the widgets by name and reads a row
 * through DownloadDelegate, as the same words that the user sees.
 */
#include "Hubstore/Hubstore.h"
#include "KestGUIToolkit/TimeSlider.h"
#include "Panelstore/DownloadCentre.h"
#include "Site/Host.h"
#include "Site/HttpAccess.h"
#include "Site/Recordings.h"
#include "Site/SavedFiles.h"
#include "Support/FirstPane.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "client/DownloadList.h"
#include "client/VideoWindow.h"
#include "Support/PlayWindow.h"
#include "Support/SetRight.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include <QComboBox>
#include <QDateTimeEdit>
#include <QDesktopServices>
#include <QDialog>
#include <QLabel>
#include <QPushButton>
#include <QStandardItemModel>
#include <QStyleHints>
#include <QTemporaryDir>
#include <QTest>
#include <QToolTip>
#include <QTreeView>
#include <QUrl>

struct Window : VideoWindow {
    Window()
    {
        Open();
        click("btnRecordings");
        // The recordings that init() sets up lie on this day, so choosing a camera later finds
        // them in the list.
        findChild<QDateTimeEdit*>("editDay")->setDate({2026, 1, 1});
        click("btnLive");
    }
    template <class Widget> Widget* find(const char* name) const { return findChild<Widget*>(name); }
    void click(const char* button) { QTest::mouseClick(find<QPushButton>(button), Qt::LeftButton); }
    bool choose(int camera) // and what was recorded of it
    {
        click("btnRecordings");
        auto* tree = find<QTreeView>("cameraTree");
        // The cameras are children of the first top-level row, in the order in which init() loads
        // them: 0 is the door, 1 the yard, 3 the microphone of the door, 4 the counting.
        const QModelIndex row = tree->model()->index(camera, 0, tree->model()->index(0, 0));
        QTest::mouseClick(tree->viewport(), Qt::LeftButton, {}, tree->visualRect(row).center());
        return QTest::qWaitFor([this] { return find<QPushButton>("btnDownload")->isEnabled(); });
    }
    QString offer() const { return find<QPushButton>("btnDownload")->text(); }
    QString pageButton() const { return find<QPushButton>("btnDownloads")->text(); }
    DownloadList* list() const { return find<DownloadList>("listDownloads"); }
    QModelIndex row(int row) const { return list()->model()->index(row, 0); }
    // Joins name, size and state with bars. An empty part keeps its place, as in "b |  | Paused",
    // so the state is still the last section.
    QString text(int row) const
    {
        const QModelIndex download = this->row(row);
        const QStringList texts{DownloadDelegate::GetName(download), DownloadDelegate::DescribeSize(download),
            DownloadDelegate::Describe(download)};
        return texts.join(" | ");
    }
    QString tip(const QPoint& place) const // in the list
    {
        // A tooltip from an earlier call may still be on the screen, and its text would be taken
        // for the answer of this place.
        for (QWidget* other : QApplication::topLevelWidgets())
            if (other->inherits("QTipLabel")) other->hide();
        QHelpEvent event(QEvent::ToolTip, place, list()->viewport()->mapToGlobal(place));
        QCoreApplication::sendEvent(list()->viewport(), &event);
        return QToolTip::isVisible() ? QToolTip::text() : QString();
    }
    // The buttons of a row are found by their tooltips: the search starts in the middle of the row
    // and goes right in steps of 10 pixels until the text fits. A failed check leaves this helper
    // and marks the test as failed, but the calling test goes on.
    void click(int row, const char* tip) // the button that tells this
    {
        // visualRect() is relative to the viewport, so the row has to be scrolled into view before
        // its place is asked for.
        list()->scrollTo(this->row(row));
        const QRect room = list()->visualRect(this->row(row));
        QPoint place = room.center();
        while (place.x() < room.right() && this->tip(place) != tip) place += QPoint(10, 0);
        QVERIFY2(room.contains(place), tip);
        QTest::mouseClick(list()->viewport(), Qt::LeftButton, {}, place);
    }
};

class DownloadsPageTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    QTemporaryDir m_folder;
    // It is 11:00 UTC, and Berlin is an hour ahead in winter; with the zone that initTestCase()
    // sets, the texts and file names say 12:00:00.
    static constexpr int64_t noon = 1767265200; // 2026-01-01 in Berlin

    QStringList m_opened; // by the desktop

    // The name serves as guid, too, so calls with the same name are about the same download. The
    // tests send "add" first, then "update" for progress or "autoStop" for the end.
    static void report(
        const std::string& name, const char* updateType, const QString& path = {}, int percent = 0) // of a download
    {
        protocol::ShowDownloadProgressRequestData message;
        message.progressDList.emplace_back();
        protocol::ProgressD& progress = message.progressDList[0];
        progress.guid = progress.name = name;
        progress.updateType = updateType;
        progress.filePath = path.toStdString();
        progress.progress = percent;
        Panelstore::DownloadComm::DownloadProgress(message);
    }
    // Sorted by name and without folders, so the alarm pictures, which get a folder, don't show up
    // here.
    QStringList files() const { return QDir(m_folder.path()).entryList(QDir::Files, QDir::Name); }

public slots:
    // QDesktopServices calls this by its name, which takes a slot. It is not among the private
    // slots because Qt Test would run it as a test there.
    void open(const QUrl& file) { m_opened += file.toLocalFile(); }

private slots:
    void initTestCase()
    {
        qputenv("TZ", "Europe/Berlin");
        site::InstallLook();
    }
    void init()
    {
        // LoadHall returns an empty text on success. The slash in the first name is there for the
        // file names, where it has to become an underscore, and both cameras have a sound element
        // so that a mix-up would be noticed.
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Gate 1/2", "no": 1}, {"id": "yard", "name": "Yard", "no": 2},
                             {"id": "other", "name": "Yard, sound", "hears": "yard", "no": 2},
                             {"id": "sound", "name": "Gate, sound", "hears": "door", "no": 1},
                             {"id": "count", "name": "Counting", "analyses": "yard"})"),
            QString());
        m_site->SetSetting("downloadFolder", m_folder.path());
        for (const char* element : {"door", "yard", "sound", "count"})
            m_site->Change<site::Recordings>(element, [](site::Recordings& recordings) {
                // Two short recordings, at 12:00:00 and 12:01:00, can be fetched completely within
                // a test; the third lasts from 13:00 to 14:00. The element "other" gets none.
                recordings.list = {{noon, noon + 2, 0}, {noon + 60, noon + 62, 1}, {noon + 3600, noon + 7200, 0}};
            });
    }
    void cleanup()
    {
        m_site->ClearFaults();
        // Deleting a row moves the next one up, so it is the first row that is deleted until none
        // is left.
        auto* centre = Panelstore::CDownloadCentre::Instance();
        while (centre->rowCount()) centre->Operate(centre->index(0), "delete");
        for (const QString& name : files()) QFile::remove(m_folder.filePath(name));
        takeMessages();
    }

    void chosenRecordings()
    {
        Window window;
        QCOMPARE(window.offer(), QString("Download"));
        QVERIFY(!window.find<QPushButton>("btnDownload")->isEnabled());
        QCOMPARE(
            window.find<QLabel>("labelDownloads")->text(), "No downloads. New ones are saved in " + m_folder.path());
        QVERIFY(window.choose(0));
        auto* list = window.find<QTreeView>("viewFiles");
        list->setCurrentIndex(list->model()->index(0, 0));
        QCOMPARE(window.offer(), QString("Download 12:00:00 – 12:00:02"));
        const QPoint second = list->visualRect(list->model()->index(1, 0)).center();
        QTest::mouseClick(list->viewport(), Qt::LeftButton, Qt::ControlModifier, second);
        QCOMPARE(window.offer(), QString("Download 2 recordings"));
        for (int i = 0; i < 3; ++i) window.click("btnDownload"); // quick clicks are one order
        // The wait is longer than a double click, so what follows can't be taken for a part of the
        // quick clicks.
        QTest::qWait(QGuiApplication::styleHints()->mouseDoubleClickInterval() + 50);
        auto* button = window.find<QPushButton>("btnDownload");
        QTest::mouseDClick(button, Qt::LeftButton); // also when the program was busy meanwhile
        QTest::mouseRelease(button, Qt::LeftButton);
        // Two recordings are chosen, so a count of two tells that neither the three clicks nor the
        // double click has ordered them again.
        QCOMPARE(window.pageButton(), QString("Downloads 2"));
        QTRY_COMPARE_WITH_TIMEOUT(window.pageButton(), QString("Downloads"), 20000);
        // In file names the times have dots, while the rows below show the same times with colons.
        QCOMPARE(files(),
            QStringList(
                {"Gate 1_2, 2026-01-01 12.00.00 – 12.00.02.mp4", "Gate 1_2, 2026-01-01 12.01.00 – 12.01.02.mp4"}));
        QVERIFY(window.text(0).startsWith("Gate 1_2, 2026-01-01 12:00:00 – 12:00:02 | "));
        QVERIFY(window.text(0).contains("B | Done "));

        window.find<QComboBox>("boxDownload")->setCurrentIndex(2);
        QTest::mouseClick(list->viewport(), Qt::LeftButton, {}, second);
        window.click("btnDownload");
        // The file bears the name of the microphone that hears the door, not that of the camera.
        // It is the last one because a comma sorts after the space in "Gate 1_2".
        QTRY_COMPARE(files().last(), QString("Gate, sound, 2026-01-01 12.01.00 – 12.01.02.wav"));
        QVERIFY(window.choose(3)); // the microphone itself, at the same time
        QVERIFY(!window.find<QComboBox>("boxDownload")->isVisible());
        window.click("btnDownload");
        // The name is taken by the file from the camera's own page, so the second one gets "-1"
        // instead of replacing it.
        QTRY_VERIFY(files().contains("Gate, sound, 2026-01-01 12.01.00 – 12.01.02-1.wav"));
    }

    void whatElseCanBeFetched()
    {
        m_site->Change<site::HttpAccess>("recorder", [](site::HttpAccess& access) { access.user = "operator"; });
        Window window;
        auto* box = window.find<QComboBox>("boxDownload");
        const auto offers = [&] {
            QStringList texts;
            for (int i = 0; i < box->count(); ++i) texts += box->itemText(i);
            return texts.join(", ");
        };
        QVERIFY(window.choose(0));
        QCOMPARE(offers(), QString("Video, Video with sound, Sound, Video over HTTP, Alarm pictures"));
        auto* list = window.find<QTreeView>("viewFiles");
        list->setCurrentIndex(list->model()->index(0, 0));
        box->setCurrentText("Video over HTTP");
        window.click("btnDownload");
        QTRY_COMPARE(files(), QStringList("Gate 1_2, 2026-01-01 12.00.00 – 12.00.02, over HTTP.mp4"));

        box->setCurrentText("Alarm pictures");
        // With nothing to fetch, the button gives the reason in place of an offer and can't be
        // clicked.
        QCOMPARE(window.offer(), QString("No alarm at that time"));
        QVERIFY(!window.find<QPushButton>("btnDownload")->isEnabled());
        // The window is open and its list filled while this changes; the offer has to follow
        // without a new choice of the camera.
        m_site->Change<site::Recordings>("door", [](site::Recordings& recordings) { recordings.list->at(1).type = 2; });
        list->selectAll();
        QCOMPARE(window.offer(), QString("Download 1 picture"));
        setRight(Right::RemoteDownload, "door", false);
        window.click("btnDownload");
        // Without the right the click leads to a message and adds no row: the one row is still
        // that of the download over HTTP.
        QVERIFY(!takeMessages().isEmpty());
        QCOMPARE(window.list()->model()->rowCount(), 1);
        setRight(Right::RemoteDownload, "door", true);
        QTest::qWait(QGuiApplication::styleHints()->mouseDoubleClickInterval()); // else it is the same order
        window.click("btnDownload");
        QTRY_VERIFY(window.text(1).contains("Done"));
        // The span covers all three chosen recordings, from 12:00 to 14:00, and names a folder.
        // The picture in it is called after the beginning of the alarm, 12:01:00. The row has no
        // size, hence the empty part between the bars.
        const QString name = "Gate 1_2, 2026-01-01 12.00 – 14.00, alarms";
        const QString shown = "Gate 1_2, 2026-01-01 12:00 – 14:00, alarms |  | Done ";
        QVERIFY2(window.text(1).startsWith(shown), qPrintable(window.text(1)));
        QCOMPARE(QDir(m_folder.filePath(name)).entryList(QDir::Files), QStringList("2026-01-01 12.01.00.jpg"));

        QVERIFY(window.choose(0));
        box->setCurrentText("Sound");
        window.click("btnDownload");
        QTRY_VERIFY(!files().filter("Gate, sound,").isEmpty()); // not the yard's

        QVERIFY(window.choose(4));
        QVERIFY(!box->isVisible());
        window.click("btnDownload");
        QTRY_COMPARE(files().first(), QString("Counting, 2026-01-01 12.00.00 – 12.00.02.mp4"));
    }

    void theSpanBetweenTwoMarks()
    {
        Window window;
        QVERIFY(window.choose(1));
        auto* list = window.find<QTreeView>("viewFiles");
        list->setCurrentIndex(list->model()->index(2, 0)); // 13:00 to 14:00
        auto* line = window.findChild<KestGUIToolkit::CMultiTimeSlider*>();
        // The width of the line stands for 24 hours: at 960 pixels, 14:00 is at 960 * 14 / 24 =
        // 560.
        const auto at = [line](double hour) { return QPoint(int(line->width() * hour / 24), 15); };
        QTest::mousePress(line, Qt::LeftButton, {}, at(14));
        // The move is sent by hand so that it surely carries the held left button; without it this
        // would be no drag.
        QMouseEvent move(QEvent::MouseMove, at(13.5), Qt::NoButton, Qt::LeftButton, {});
        QCoreApplication::sendEvent(line, &move);
        QTest::mouseRelease(line, Qt::LeftButton, {}, at(13.5));
        // The later digits stay open because a pixel is more than a second: at a width of 1000 it
        // is 86400 / 1000, about 86 seconds.
        QVERIFY2(window.offer().startsWith("Download 13:00:00 – 13:2"), qPrintable(window.offer()));
        // Dragging a mark drops the choice in the list, so the order below is for the span between
        // the marks and not for the whole hour.
        QVERIFY(!list->selectionModel()->hasSelection());
        window.click("btnDownload");
        QVERIFY(window.text(0).startsWith("Yard, 2026-01-01 13:00:00 – 13:2"));
    }

    void asMuchAsWasLookedBackFromTheChosenPlace()
    {
        const int seconds = 8;
        m_site->Change<site::Recordings>(
            "yard", [](site::Recordings& recordings) { recordings.list.reset(); }); // always
        Window window;
        auto* pane = firstPane(window);
        pane->StartInstantPlayback(m_site->FindCamera("yard"), seconds);
        QTRY_VERIFY(pane->IsInstantPlaybacking());
        auto& player = inside(*pane).ui.playback->GetPlayer();
        const int64_t start = player.GetOSDTime();
        // The three places are where playback starts, ten minutes before, and six seconds after
        // the start, where fewer than eight seconds may exist yet.
        for (const int64_t place :
            {start, start - 600, start + seconds - 2}) { // from the last one on, less is recorded
            if (place != start) player.GoTo(place);
            // The player goes on while this is polled, so a few seconds past the place are
            // accepted.
            QTRY_VERIFY(player.GetOSDTime() >= place && player.GetOSDTime() < place + 4);
            inside(*pane).ui.playbackMenu->GetAction(KestPlayWindow::PlaybackMenuParam::Download)->trigger();
            const int64_t now = QDateTime::currentSecsSinceEpoch();
            QTRY_COMPARE(window.pageButton(), QString("Downloads 1"));
            QTRY_COMPARE_WITH_TIMEOUT(window.pageButton(), QString("Downloads"), 20000);
            const site::SavedFile file = site::GetSavedFiles().back();
            const QString found = QString("%1 s from %2 s on").arg(file.end - file.begin).arg(file.begin - place);
            QVERIFY2(qAbs(file.begin - place) <= 1, qPrintable(found));
            // The file lasts eight seconds or ends at the present. If now is 9 seconds after
            // start, the third place, start + 6, would reach start + 14 and is cut at start + 9.
            QVERIFY2(qAbs(file.end - qMin(place + seconds, now)) <= 1, qPrintable(found));
            const QString day = QLocale::c().toString(QDateTime::fromSecsSinceEpoch(place), "yyyy-MM-dd HH.mm");
            QVERIFY2(files().last().startsWith("Yard, " + day), qPrintable(files().last()));
            // The next round looks at the last file name, which must not be one from this round.
            for (const QString& name : files()) QFile::remove(m_folder.filePath(name));
        }
    }

    void rowsShowAndSteer()
    {
        m_site->AddFault({"Download", {}, 60'000, {}, -1});
        auto window = std::make_unique<Window>();
        QVERIFY(window->choose(1));
        auto* list = window->find<QTreeView>("viewFiles");
        for (int i = 0; i < 18; ++i) {
            // Passing over row 1 changes the choice, so the return to row 2 makes the next click
            // an order of its own and not a repeated one. Each order is for the hour from 13:00.
            for (const int row : {1, 2}) list->setCurrentIndex(list->model()->index(row, 0)); // a new order
            window->click("btnDownload");
        }
        // The new window is made before the old one is destroyed. It has ordered nothing itself,
        // so its 18 rows come from the shared centre.
        window = std::make_unique<Window>(); // another one shows the same
        window->click("btnDownloads");
        QCOMPARE(window->pageButton(), QString("Downloads 18"));
        QVERIFY(!window->find<QWidget>("frameTree")->isVisible());
        const auto state = [&](int row) { return window->text(row).section(" | ", -1); };
        const auto areNamedAsFiles = [&] { // each has its own
            QStringList names, files;
            // The first 16 rows are those that run and thus have a file already; rows 16 and 17
            // wait.
            for (int row = 0; row < 16; ++row) names += window->row(row).data().toString();
            for (const QString& name : QDir(m_folder.path()).entryList({".*.mp4.part"}, QDir::Files | QDir::Hidden))
                files += name.mid(1).chopped(9);
            names.sort();
            files.sort();
            // removeDuplicates() returns how many it took out, so 0 means that no two rows share a
            // name, although the 16 orders are for the same hour of the same camera.
            return names.removeDuplicates() == 0 && names == files;
        };
        QTRY_COMPARE(state(0), QString("Downloading, 944 MB"));
        QTRY_VERIFY(areNamedAsFiles());
        QCOMPARE(window->text(17), QString("Yard, 2026-01-01 13:00 – 14:00 |  | Waits for a free place"));
        QTest::mouseClick(
            window->list()->viewport(), Qt::LeftButton, {}, window->list()->visualRect(window->row(0)).center());
        QCOMPARE(state(0), QString("Downloading, 944 MB")); // only the buttons change that
        window->click(0, "Pause");
        QCOMPARE(state(0), QString("Paused. 944 MB"));
        // Row 17 is paused while it waits, so it can't take the place that row 0 has left; row 16
        // gets it.
        window->click(17, "Pause");
        QCOMPARE(state(17), QString("Paused"));
        QTRY_COMPARE(state(16), QString("Downloading, 944 MB")); // it has the free place
        m_site->RemoveCamera("yard");
        window->click(17, "Continue");
        QTRY_COMPARE(state(17), QString("The camera or device was removed. Continue to try again"));

        const auto answer = [](bool yes) {
            // The click on Delete doesn't return before the question is answered, so the answer is
            // set up first and comes from the event loop of the dialog.
            QTimer::singleShot(50, [yes] {
                auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
                yes ? dialog->accept() : dialog->reject();
            });
        };
        answer(false);
        window->click(17, "Delete");
        // The number counts what isn't done, not just what runs: one paused, 16 running and one
        // failed.
        QCOMPARE(window->pageButton(), QString("Downloads 18"));
        answer(true);
        window->click(17, "Delete");
        QCOMPARE(window->pageButton(), QString("Downloads 17"));
    }

    void keysAndClicksDoTheSame()
    {
        const QString film = m_folder.filePath("Yard.mp4");
        for (const char* download : {"a", "b", "c", "d"}) report(download, "add");
        report("a", "autoStop", film);
        // Opening needs a file that exists; for a missing one the user gets a message instead.
        QVERIFY(QFile(film).open(QIODevice::WriteOnly));
        // From here on file addresses go to open() instead of the desktop. That holds beyond this
        // test, until the handler is unset.
        QDesktopServices::setUrlHandler("file", this, "open");
        Window window;
        window.click("btnDownloads");
        QVERIFY(QTest::qWaitForWindowActive(&window));
        window.list()->setFocus(Qt::TabFocusReason);
        const auto press = [&](std::initializer_list<Qt::Key> keys) {
            // The focus is asked for anew with each key, as a Tab before may have moved it to
            // another widget.
            for (const Qt::Key key : keys) QTest::keyClick(window.focusWidget(), key);
        };
        const auto answerYes = [] {
            QTimer::singleShot(50, [] { qobject_cast<QDialog*>(QApplication::activeModalWidget())->accept(); });
        };
        // One step back leaves the list from the row itself. Forwards it takes three: to the first
        // button, to the second, and out.
        for (const auto& way : {std::vector{Qt::Key_Backtab}, std::vector(3, Qt::Key_Tab)}) { // row, and two buttons
            for (const Qt::Key key : way) press({key});
            QVERIFY(!window.list()->hasFocus());
            window.list()->setFocus(Qt::TabFocusReason);
        }
        press({Qt::Key_Return}); // the first row is finished

        // The last argument marks the key as repeated by being held down. Such a Delete must not
        // remove the next row, and the count of four below checks that.
        QKeyEvent held(QEvent::KeyPress, Qt::Key_Delete, {}, {}, true);
        QCoreApplication::sendEvent(window.list(), &held); // it has deleted another row
        const QRect first = window.list()->visualRect(window.row(0));
        const QPoint cross(first.right() - 30, first.center().y());
        QCOMPARE(window.tip(cross), QString("Remove from this list"));
        // A press on the cross counts only if it is released there, and only with the left button;
        // neither attempt here removes the row.
        QTest::mousePress(window.list()->viewport(), Qt::LeftButton, {}, cross);
        QTest::mouseRelease(window.list()->viewport(), Qt::LeftButton, {}, first.center()); // thought better of it
        QTest::mouseClick(window.list()->viewport(), Qt::RightButton, {}, cross);
        QCOMPARE(window.list()->model()->rowCount(), 4);
        press({Qt::Key_Backtab, Qt::Key_Backtab});
        QTest::mouseDClick(
            window.list()->viewport(), Qt::LeftButton, {}, window.list()->visualRect(window.row(0)).center());
        // One is from the Return key and one from the double click, so both ways open the same
        // file.
        QTRY_COMPARE(m_opened, QStringList({film, film}));
        press({Qt::Key_Tab, Qt::Key_Return});
        const auto showsFocus = [&] {
            const QRect row = window.list()->visualRect(window.row(0));
            const QImage shown = window.list()->viewport()->grab(row).toImage();
            const QColor accent = QGuiApplication::palette().color(QPalette::Highlight);
            int found = 0;
            // The buttons are in the last 100 pixels of the row. The focus shows as more than 50
            // pixels there in exactly the highlight colour.
            for (int x = row.width() - 100; x < row.width(); ++x)
                for (int y = 0; y < row.height(); ++y) found += shown.pixelColor(x, y) == accent;
            return found > 50;
        };
        QVERIFY(showsFocus()); // of the first button
        window.click(0, "Show in folder");
        QVERIFY(!showsFocus());
        QTRY_COMPARE(m_opened.mid(2), QStringList({m_folder.path(), m_folder.path()}));

        // Going down keeps the chosen button, so Space pauses row 1 and Return, on the same
        // button, lets it go on.
        press({Qt::Key_Down, Qt::Key_Space}); // still on the first button
        QCOMPARE(window.text(1), QString("b |  | Paused"));
        press({Qt::Key_Return});
        QCOMPARE(window.text(1), QString("b |  | Waits for a free place"));
        answerYes();
        // The Tab goes on to the button that deletes. Once b is gone, c moves up into row 1.
        press({Qt::Key_Tab, Qt::Key_Return});
        QCOMPARE(window.text(1), QString("c |  | Waits for a free place"));
        answerYes();
        press({Qt::Key_Delete});
        // This comes after 20 ms, while the question is still open, and the yes after 50 ms. By
        // then d is done, so the yes for an unfinished download must not remove it.
        QTimer::singleShot(20, [&] { report("d", "autoStop", film); });
        answerYes();
        press({Qt::Key_Delete});
        QCOMPARE(window.list()->model()->rowCount(), 2); // it was done before the answer
        // For a finished download the key removes the row without a question, so no answer is set
        // up here.
        press({Qt::Key_Delete});
        QCOMPARE(window.list()->model()->rowCount(), 1);
        press({Qt::Key_Tab});
        QVERIFY(!window.list()->hasFocus());
        window.list()->setFocus();
        QTest::mouseClick(
            window.list()->viewport(), Qt::LeftButton, {}, window.list()->visualRect(window.row(0)).center());
        // The first key takes the last row away and the list with it. The two Return keys go to
        // whatever has the focus then, and must not set off an order or open another page.
        press({Qt::Key_Delete, Qt::Key_Return, Qt::Key_Return}); // too often
        QVERIFY(window.find<QLabel>("labelDownloads")->isVisible());
        QCOMPARE(window.focusWidget(), window.find<QWidget>("btnDownloads")); // and no button of another page
    }

    void rowsTellWhereTheirFilesAre()
    {
        // The name has a dot of its own in "12.05", which has to stay, while the dots in the times
        // are shown as colons. The file itself is never made.
        const QString film = m_folder.filePath("Dock 12.05, 2026-01-01 13.00 – 14.00-1.mp4");
        report("a", "add");
        report("a", "autoStop", film);
        QDesktopServices::unsetUrlHandler("file"); // there is no program for files here
        Window window;
        window.click("btnDownloads");
        QVERIFY(window.text(0).startsWith("Dock 12.05, 2026-01-01 13:00 – 14:00-1 | "));
        const QRect row = window.list()->visualRect(window.row(0));
        QCOMPARE(window.tip(row.center()), film);
        // Messages from before would spoil the counts below, so they are dropped first.
        takeMessages();
        window.click(0, "Show in folder");
        QTRY_COMPARE(findMessages().size(), 1);
        QVERIFY(takeMessages().join("").endsWith(film));
        QTest::mouseDClick(window.list()->viewport(), Qt::LeftButton, {}, row.center());
        QTRY_COMPARE(findMessages().size(), 1);
        QVERIFY(takeMessages()[0].startsWith("This was moved or deleted"));
        for (const char* event : {"add", "autoStop"}) report("b", event, film);
        window.click(0, "Remove from this list");
        const QRect next = window.list()->visualRect(window.row(0));
        const QPoint cross(next.right() - 30, next.center().y());
        QCOMPARE(window.tip(cross), QString("Remove from this list"));
        // Once a row is removed, the next one slides under the mouse, and the second half of a
        // double click would hit its cross. So a double click there removes nothing, while a new
        // click does.
        QMouseEvent second(QEvent::MouseButtonDblClick, cross, Qt::LeftButton, Qt::LeftButton, {});
        QCoreApplication::sendEvent(window.list()->viewport(), &second); // it spares the next one
        QCOMPARE(window.list()->model()->rowCount(), 1);
        window.click(0, "Remove from this list");
        // The folder for recordings comes from the program's settings. cleanPath() brings it into
        // the form in which the message shows it.
        const std::string records = hubstore::CLocalDataManagerDelegate().GetVideoSystemConfig()->GetCaptureFolder();
        const std::pair<const char*, QString> folders[] = {{"btnDownloadFolder", m_folder.path()},
            {"btnRecordFolder", QDir::cleanPath(QString::fromStdString(records))}};
        for (const auto& [button, folder] : folders) {
            window.click(button);
            QTRY_COMPARE(findMessages().size(), 1);
            const QString told = takeMessages().join("");
            QVERIFY2(told.endsWith(folder), qPrintable(told));
        }
    }

    void aRowTellsHowFarItIs()
    {
        using Centre = Panelstore::CDownloadCentre;
        const qint64 size = 2'000'000;
        // A size of 0 or a remaining time of -1 means unknown, and the text leaves that part out.
        // Otherwise 50 percent of 2'000'000 bytes is 1 of 2 MB. Parts of a unit are cut off: 119 s
        // is 1 minute and 7259 s is 120 minutes; from 121 minutes on, 7260 s, hours are told.
        const struct {
            qint64 size;
            int percent, secondsLeft;
            const char* text;
        } cases[] = {
            {0, 50, -1, "Downloading"},
            {size, 0, -1, "Downloading, 2 MB"},
            {size, 50, 59, "1 of 2 MB, less than a minute left"},
            {size, 50, 119, "1 of 2 MB, 1 minute left"},
            {size, 50, 7259, "1 of 2 MB, 120 minutes left"},
            {size, 50, 7260, "1 of 2 MB, 2 hours left"},
        };
        // The delegate reads nothing but roles of an index, so a plain model with one item can
        // take the place of the centre.
        QStandardItemModel downloads(1, 1);
        for (const auto& c : cases) {
            const QMap<int, QVariant> download{{Centre::StateRole, Centre::Running}, {Centre::SizeRole, c.size},
                {Centre::ProgressRole, c.percent}, {Centre::LeftRole, c.secondsLeft}};
            downloads.setItemData(downloads.index(0, 0), download);
            QCOMPARE(DownloadDelegate::Describe(downloads.index(0, 0)), QString(c.text));
        }
    }

    void progressPaintsItsOwnRow()
    {
        struct Painted : QObject {
            bool eventFilter(QObject*, QEvent* event) override
            {
                // The regions are added up over several paint events, and false lets the list
                // paint as usual.
                if (event->type() == QEvent::Paint) region += static_cast<QPaintEvent*>(event)->region();
                return false;
            }
            QRegion region;
        } painted;
        Window window;
        window.click("btnDownloads");
        for (const char* download : {"a", "b", "c", "d"}) report(download, "add");
        // These three get their first update now, so that the later one for b changes its progress
        // and nothing else.
        for (const char* download : {"a", "b", "c"}) report(download, "update");
        // Painting that is still due for the new rows has to be over before the filter starts to
        // collect.
        QTest::qWait(100);
        window.list()->viewport()->installEventFilter(&painted);
        report("b", "update", {}, 50);
        // The region has to match row 1 exactly. If a neighbour or the whole list were painted as
        // well, it would be larger and never shrink again, and the check would run into its
        // timeout.
        QTRY_COMPARE(painted.region, QRegion(window.list()->visualRect(window.row(1))));
    }
};

QTEST_MAIN(DownloadsPageTest)
#include "DownloadsPageTest.moc"
