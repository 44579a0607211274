// From an alarm for a frequent or a rare visitor to the captures of a person.
#include "Quorvex/PersonFrequency/HFPDPicLabelList.h"
#include "Quorvex/PersonFrequency/HFPDShowDetailWid.h"
#include "Quorvex/PersonFrequency/LFPDAlarmReportTip.h"
#include "Quorvex/PersonFrequency/LFPDAlarmReportWidget.h"
#include "Quorvex/PersonFrequency/LFPDNoAppearanceDetails.h"
#include "Quorvex/PersonFrequency/LFPDShowDetailWid.h"
#include "Quorvex/Pictures/PictureWidget.h"
#include "Quorvex/Public/QuorixPropItem.h"
#include "Quorvex/ShowCard/AddFace/AddFaceWnd.h"
#include "Quorvex/ShowCard/SceneWindow.h"
#include "Site/Host.h"
#include "Support/Controls.h"
#include "Support/EncodedPicture.h"
#include "Support/ListeningDashboard.h"
#include "Support/Messages.h"
#include "Support/PlayWindow.h"
#include "Support/Seen.h"
#include "Support/TextKeys.h"
#include "Support/Visitors.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QCheckBox>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QScreen>
#include <QSignalSpy>
#include <QTest>
#include <numeric>

using namespace quorvex;

// Drives the real dialog against a simulated recorder. A test fills m_visitors, raises an alarm,
// opens the window through its card or tip as a user would, and then reads labels, pictures and
// messages. Widgets are found by their object names, so renaming one in the program breaks the
// lookups here. Windows are filled by answers that arrive later, which is why many checks wait
// with QTRY_COMPARE while plain QCOMPARE is kept for what must hold at that very moment.
class VisitorWindowsTest : public QObject {
    Q_OBJECT

    std::unique_ptr<Visitors> m_visitors;
    // Declared after m_visitors, so it is also destroyed first if a test object ends without
    // cleanup().
    std::unique_ptr<CQuorvexDlg> m_dialog;

    // A missing label and a hidden one both read as "-", which keeps them apart from a visible
    // label without text.
    static QString text(const QWidget* parent, const char* label)
    {
        const auto* found = parent->findChild<QLabel*>(label);
        return found && found->isVisible() ? seen(found->text()).simplified() : "-";
    }
    // Takes the labels' raw texts, hidden ones included, in the order in which findChildren meets
    // them. It doesn't wait.
    static QStringList texts(const QWidget* parent, const char* labels)
    {
        QStringList texts;
        for (const QLabel* label : parent->findChildren<QLabel*>(labels)) texts << label->text();
        return texts;
    }
    // Pictures arrive after their texts, so this waits up to two seconds. The answer "none" means
    // that no picture came, not that it has no colour.
    static QString colour(const CPictureWidget* view) // in its middle, once it shows something
    {
        if (!QTest::qWaitFor([view] { return !view->pixmap(Qt::ReturnByValue).isNull(); }, 2000)) return "none";
        const QImage image = view->pixmap(Qt::ReturnByValue).toImage();
        return image.pixelColor(image.rect().center()).name();
    }
    // Taking the messages empties their store, so the batch that ends the wait is kept by the
    // assignment inside the condition. After two seconds without a message the result is empty.
    static QString nextMessage()
    {
        QStringList texts;
        (void)QTest::qWaitFor([&] { return !(texts = takeMessages()).isEmpty(); }, 2000);
        return texts.join(", ");
    }
    // Gives null if there is no such window after two seconds, but also gives a window that exists
    // and is still hidden. Callers that need it visible at once have to check that themselves.
    template <class Window> Window* wait() const // for the window
    {
        Window* window = nullptr;
        (void)QTest::qWaitFor([&] { return (window = m_dialog->findChild<Window*>()) && window->isVisible(); }, 2000);
        return window;
    }
    // The notice is read from the accessible description of the grid. As soon as the grid holds a
    // picture widget the result is "-", so a notice can't be mistaken for one that is still shown
    // beside captures.
    static QString notice(const QWidget* window) // that stands in place of the pictures
    {
        const auto* grid = window->findChild<PicLabelList*>("m_pPictureFrame");
        return grid->findChildren<CPictureWidget*>().isEmpty() ? grid->accessibleDescription() : "-";
    }

    // Opens the window of a frequent visitor by way of the card. The values 23 and 2 come back in
    // the tests as "Visits 23" and "Female". Cards of earlier alarms stay in the column, so the
    // number from before is needed to notice the new one, and the last card is the one to click.
    void raiseFrequent(const std::string& index, const std::string& name = {}) const
    {
        protocol::IntelAlarmInfoStruct alarm;
        alarm.FaceContrast.RecordDataIndex = index;
        alarm.FaceContrast.Occurrences = 23;
        alarm.FaceContrast.IntelAlarmPeopleInfo.Name = name;
        alarm.FaceContrast.IntelAlarmPeopleInfo.Sex = 2;
        const int before = cards(*m_dialog, "m_pHFPDScrollArea").size();
        raise(100112, alarm);
        (void)QTest::qWaitFor([&] { return cards(*m_dialog, "m_pHFPDScrollArea").size() > before; });
        QTest::mouseClick(cards(*m_dialog, "m_pHFPDScrollArea").last(), Qt::LeftButton);
        QCoreApplication::processEvents(); // the former window goes
    }
    // Raises the alarm without opening anything: a rare visitor is announced by a tip, and
    // clickTip() then opens the report.
    void raiseRare(const std::string& time) const
    {
        protocol::IntelAlarmInfoStruct alarm;
        alarm.LFPD.time = time;
        alarm.LFPD.LFPDFacelibDataIndex = "task";
        raise(100117, alarm, 0, "a camera without cards");
    }
    // Goes through QPushButton::click(), which needs neither a visible button nor the mouse but
    // does nothing on a disabled one.
    static void click(const QWidget* window, const char* button)
    {
        window->findChild<QPushButton*>(button)->click();
        QCoreApplication::processEvents();
    }
    void clickTip() const { click(m_dialog.get(), "m_pbtLFPDAlarm"); }
    // The position counts the picture widgets that the grid holds now, so it starts again at 0 on
    // another page. Without the layout before it, the click could meet a picture that hasn't got
    // its place.
    static void clickPicture(const QWidget* window, int position)
    {
        QCoreApplication::processEvents(); // the page is laid out
        const auto* grid = window->findChild<QWidget*>("m_pPictureFrame");
        QTest::mouseClick(grid->findChildren<CPictureWidget*>()[position], Qt::LeftButton);
    }

    // 23 visits: the 22nd has a picture of its own
    std::vector<site::Visit> visits() const
    {
        // One page holds 20 captures, so 23 fill a page and leave three. Index 21 is therefore the
        // second capture of the second page, the one that tests reach to prove that page and
        // position are added up correctly.
        const std::string green = m_visitors->Picture("green", Qt::green);
        std::vector<site::Visit> visits(23, Visitors::Visit("33", "2026-01-02T00:00:00Z", green));
        visits[21] = Visitors::Visit("34", "2026-01-01T00:00:00Z", m_visitors->Picture("red", Qt::red));
        return visits;
    }

private slots:
    void initTestCase() { site::InstallLook(); }
    void init()
    {
        m_visitors = std::make_unique<Visitors>();
        QCOMPARE(m_visitors->Error(), QString());
        m_dialog = listening();
        QVERIFY(m_dialog);
    }
    void cleanup()
    {
        // The dialog goes first, while the recorder that it talks to still exists. Messages that
        // it leaves behind are dropped so that the next test doesn't take them for its own.
        m_dialog.reset();
        takeMessages();
        // A fault that nothing ran into would mean that the test didn't exercise what it claims
        // to, so it fails here.
        QCOMPARE(idleFaults(), QString());
    }

    void frequentVisitor()
    {
        m_visitors->Add("ada", visits());
        raiseFrequent("ada", "Ada <b>Morris");
        auto* window = wait<CHFPDShowDetailWid>();
        QVERIFY(window);
        // The window opens with what the alarm knows. The name "Main door" comes from the alarm,
        // "Door" from the recorder's newest capture, and so the label tells which of the two is
        // shown.
        QCOMPARE(text(window, "m_pCameraLabel1920"), QString("Main door")); // of the alarm
        // Maps the button into the window's coordinates, so that its place can be compared before
        // and after the captures have filled the window.
        const auto findButton = [&] { return window->findChild<QWidget*>("m_pCameraBtn")->mapTo(window, QPoint()); };
        const QPoint button = findButton(); // a hand may be on its way there
        QTRY_COMPARE(text(window, "m_pCameraLabel1920"), QString("Door"));
        QCOMPARE(text(window, "m_pTimeLabel1920"), QString("2026-01-02 00:00:00"));
        QCOMPARE(text(window, "m_pPrequencyLabel1920"), QString("Visits 23"));
        QCOMPARE(text(window, "m_pLabelNameValue1920"), QString("Ada <b>Morris"));
        QCOMPARE(text(window, "m_pLabelGenderValue1920"), QString("Female"));
        // The first page has 20 of the 23 visits, although the count above comes from the alarm.
        QCOMPARE(texts(window, "m_pTimeLine").size(), 20);
        QCoreApplication::processEvents(); // the window is laid out
        QCOMPARE(findButton(), button);
        auto* scene = window->findChild<CPictureWidget*>("m_pImageLabel");
        QCOMPARE(colour(scene), QString("#00ff00"));
        QCOMPARE(findCoveredInside(*window), QString());
        // Both sides of the comparison are screen coordinates: the left edge of the column of
        // cards, and the right edge of the window.
        const int column = m_dialog->findChild<QWidget*>("m_pHFPDScrollArea")->mapToGlobal({}).x();
        QVERIFY(window->geometry().right() < column); // the widest window leaves it free

        // The second page has the captures 20 to 22, and the one in the middle is the visit from
        // the other camera.
        click(window, "pNextBtn");
        QCOMPARE(texts(window, "m_pCameraLine"), QStringList({"Door", "Desk", "Door"}));
        QCOMPARE(text(window, "m_pCameraLabel1920"), QString("Door")); // until another one is chosen
        // Position 1 on the second page is 20 + 1 = 21, the visit with the red scene. Text and
        // picture are waited for separately because the picture is downloaded later.
        clickPicture(window, 1);
        QTRY_COMPARE(text(window, "m_pCameraLabel1920"), QString("Desk"));
        QTRY_COMPARE(colour(scene), QString("#ff0000"));
        // The enlarged scene has to be that of the chosen capture, not the green one with which
        // the window began.
        QTest::mouseClick(scene, Qt::LeftButton);
        QVERIFY(window->findChild<SceneWindow*>());
        QCOMPARE(colour(window->findChild<SceneWindow*>()->findChild<CPictureWidget*>()), QString("#ff0000"));
        QCOMPARE(takeMessages(), QStringList());

        // A second alarm replaces the window instead of adding another one.
        raiseFrequent("ada");
        QTRY_COMPARE(m_dialog->findChildren<CHFPDShowDetailWid*>().size(), 1);
    }

    void anAlarmsPictureKeepsItsTextsUntilTheNewestVisitsComes()
    {
        m_visitors->Add("ada", visits());
        // The delay of 300 milliseconds covers 21 downloads, one scene and 20 faces. That leaves
        // time to see the captures' texts in place while the large picture and its texts are still
        // those of the alarm.
        site::Site::Instance()->AddFault({"CDeviceDownloadsComm", "", 300, {}, 21}); // the scene, and a page of faces
        raiseFrequent("ada");
        const auto* window = wait<CHFPDShowDetailWid>();
        QTRY_COMPARE(texts(window, "m_pTimeLine").size(), 20);
        QCOMPARE(text(window, "m_pCameraLabel1920"), QString("Main door"));
        QVERIFY(window->findChild<QPushButton*>("m_pCameraBtn")->isEnabled());
        QTRY_COMPARE(text(window, "m_pCameraLabel1920"), QString("Door"));
        // Waits until the delay has been used up by the downloads, since cleanup() accepts no
        // fault that is still idle.
        QTRY_VERIFY(site::Site::Instance()->FindIdleFaults().empty());
    }

    void textsAreAskedForAsHostsHaveThem()
    {
        // While this object lives, a text shows its translation context and key instead of a
        // wording. A host's translations are found by exactly these two, so a renamed class or a
        // changed source text would lose them.
        const TextKeys keys;
        m_visitors->Add("ada", visits());
        raiseFrequent("ada", "Ada");
        const auto* window = wait<CHFPDShowDetailWid>();
        QVERIFY(window);
        // The form's own label has the context without a namespace, whereas texts set in code have
        // it with one.
        QCOMPARE(text(window, "label_3"), QString("HFPDShowDetailWid DetailsOfFrequentlyAppearedPersonDetection"));
        QCOMPARE(text(window, "m_pLabelGenderValue1920"), QString("quorvex::CHFPDShowDetailWid Female"));
        const auto tip = [window](const char* button) { return window->findChild<QPushButton*>(button)->toolTip(); };
        QCOMPARE(tip("m_pHFPDShowDetailBtnClose"), QString("quorvex::CHFPDShowDetailWid Close"));
        QTRY_VERIFY(window->findChild<QPushButton*>("m_pAddBtn"));
        QCOMPARE(tip("m_pAddBtn"), QString("quorvex::CHFPDPicLabel AddToFacePictureLibrary"));

        // One failed request is enough to bring up the text of a failed search, whose context is
        // the search controller and not the window.
        site::Site::Instance()->AddFault({"korvaRequest", "", 0, {50, 7}, 1});
        raiseRare({});
        clickTip();
        const auto* report = m_dialog->findChild<CLFPDAlarmReportWidget*>();
        QTRY_VERIFY(notice(report).startsWith("quorvex::CLFPDFileSearchController SearchFailed"));
        m_visitors->Add("rosa", {});
        clickTip();
        // Looked up once more because the second click on the tip opens the report anew.
        report = m_dialog->findChild<CLFPDAlarmReportWidget*>();
        QTRY_COMPARE(texts(report, "m_pLabelVisits"), QStringList("quorvex::CLFPDShowDetailWid Frequency"));
    }

    void keysGoThroughTheCaptures()
    {
        m_visitors->Add("ada", visits());
        raiseFrequent("ada");
        auto* window = wait<CHFPDShowDetailWid>();
        QVERIFY(window);
        QTRY_COMPARE(texts(window, "m_pTimeLine").size(), 20);
        // The focus widget is asked for before each key, as a key may move the focus or turn the
        // page.
        const auto press = [window](std::initializer_list<Qt::Key> keys) {
            for (const Qt::Key key : keys) QTest::keyClick(window->focusWidget(), key);
        };
        // Left and Up at the first capture change nothing. With five captures in a row, four times
        // Down goes 0, 5, 10, 15, 20 and so onto the second page, and Right then gives 21.
        press({Qt::Key_Left, Qt::Key_Up, Qt::Key_Down, Qt::Key_Down, Qt::Key_Down, Qt::Key_Down, Qt::Key_Right});
        QTRY_COMPARE(text(window, "m_pCameraLabel1920"), QString("Desk")); // the 22nd
        QCOMPARE(texts(window, "m_pTimeLine").size(), 3);
        QCOMPARE(window->findChild<QLineEdit*>("pPageEdit")->text(), QString("2"));
        press({Qt::Key_Up});
        QTRY_COMPARE(text(window, "m_pCameraLabel1920"), QString("Door"));
        QCOMPARE(texts(window, "m_pTimeLine").size(), 20);
        // Up leads from 21 to 16, back on the first page. Positions count through the whole list
        // and not from the start of a page.
        QCOMPARE(window->findChild<PicLabelList*>("m_pPictureFrame")->GetSelectedLshs(), QVector<int>{16});
    }

    void theFrameFollowsItsCapture()
    {
        CHFPDPicLabelList grid(nullptr);
        grid.resize(900, 800);
        grid.setProperty("m_colorBoxSel", QColor(Qt::magenta));
        grid.show();
        QVERIFY(QTest::qWaitForWindowExposed(&grid));
        grid.AddPictures(std::vector<PicTexts>(7));
        grid.SelectLabel(0);
        // Paints the frame at a moment when the layout hasn't run. If that frame stayed behind
        // when the captures move to their places, the screen would differ from a fresh rendering.
        grid.repaint(); // before the captures have their places
        QCoreApplication::processEvents();
        // Both pictures are brought into one format, so that the comparison is about colours and
        // not about how a pixel is stored.
        const auto read = [](const QPixmap& picture) {
            return picture.toImage().convertToFormat(QImage::Format_RGB32);
        };
        // The left side is what the screen really shows, the right side is painted anew for this
        // call. They agree once no outdated part is left.
        QTRY_COMPARE(read(grid.screen()->grabWindow(grid.winId())), read(grid.grab()));
    }

    void capturesLeadToTheirCameras()
    {
        // The time must lie in the past to be played back, and an hour leaves room for that. The
        // offset appended below is ignored by the window, which shows the clock's own digits.
        const QDateTime seen = QDateTime::currentDateTime().addSecs(-3600); // as the recorder's clock has it
        const std::string time = seen.toString("yyyy-MM-ddTHH:mm:ss").toStdString() + "-05:00";
        const std::string picture = m_visitors->Picture("green", Qt::green);
        // The wanted camera comes second, so open() must press Right, and playback that took the
        // first capture would lead to the other camera.
        m_visitors->Add("ada", {Visitors::Visit("34", time, picture), Visitors::Visit("33", time, picture)});
        auto* pane = m_dialog->findChild<CStreamPlayWindowWithTask*>(); // the selected one
        // The checks in here leave only this lambda when they fail; the test function goes on
        // after it.
        const auto open = [&](const QString& camera) {
            raiseFrequent("ada");
            auto* window = wait<CHFPDShowDetailWid>();
            QTRY_COMPARE(texts(window, "m_pTimeLine").size(), 2);
            QTest::keyClick(window->focusWidget(), Qt::Key_Right);
            QTRY_COMPARE(text(window, "m_pCameraLabel1920"), camera);
        };
        const auto click = [&](int button) { // live, or the past
            QTest::mouseClick(m_dialog->findChild<DetailWindow*>()->findChildren<QPushButton*>("m_pCameraBtn")[button],
                Qt::LeftButton);
        };
        open("Door");
        QCOMPARE(text(wait<CHFPDShowDetailWid>(), "m_pTimeLabel1920"), seen.toString("yyyy-MM-dd HH:mm:ss"));
        click(1);
        QTRY_VERIFY(m_dialog->findChild<DetailWindow*>()->isHidden()); // it would cover the picture
        QTRY_VERIFY(pane->IsInstantPlaybacking());
        QCOMPARE(pane->GetWantedCamera(), std::string("door"));
        // Playback has to begin about ten seconds before the visit. For a visit at 12:00:00 the
        // player may stand between 11:59:50 and 11:59:52, which leaves two seconds for what has
        // been played before the question.
        const int64_t played = inside(*pane).ui.playback->GetPlayer().GetOSDTime() - seen.toSecsSinceEpoch();
        QVERIFY(played >= -10 && played <= -8);
        // Returning to live view brings the hidden window back with the same capture chosen, and
        // the live button then works from there.
        pane->ReturnToLiveView();
        QTRY_VERIFY(m_dialog->findChild<DetailWindow*>()->isVisible());
        QCOMPARE(text(wait<CHFPDShowDetailWid>(), "m_pCameraLabel1920"), QString("Door")); // for the next visit
        click(0);
        QTRY_VERIFY(!pane->IsInstantPlaybacking());
        QCOMPARE(pane->GetWantedCamera(), std::string("door"));

        // The recorder still has captures of this camera when the site no longer knows it. The
        // visit stays visible, and the attempt to play it ends in a message.
        site::Site::Instance()->RemoveCamera("door");
        // Removing the camera may cause messages of its own, which nextMessage() below would
        // otherwise return.
        takeMessages();
        open("Camera removed");
        click(1);
        QCOMPARE(nextMessage(), QString("The camera was not found"));
        QVERIFY(m_dialog->findChild<DetailWindow*>());
    }

    void selectsByClickingAndDragging()
    {
        CHFPDPicLabelList grid(nullptr);
        grid.resize(500, 400);
        grid.AddPictures(std::vector<PicTexts>(7)); // five in the first row, of 100 by 100 pixels each
        grid.setProperty("m_colorBoxSel", QColor(Qt::magenta));
        grid.show();
        QCoreApplication::processEvents();
        QSignalSpy clicked(&grid, &PicLabelList::SignalPicLabelClickedWithLsh);
        // Returns the reported position, or "-" if nothing was reported, and then a mark for each
        // capture: x with a frame, a dot without. The move is built by hand because it has to
        // carry the held button and the modifier keys.
        const auto drag = [&](QPoint from, QPoint to, Qt::KeyboardModifiers keys = {}) {
            QTest::mousePress(&grid, Qt::LeftButton, keys, from);
            QMouseEvent move(QEvent::MouseMove, to, Qt::LeftButton, Qt::LeftButton, keys);
            QCoreApplication::sendEvent(&grid, &move);
            QTest::mouseRelease(&grid, Qt::LeftButton, keys, to);
            QString told = clicked.isEmpty() ? "-" : clicked.takeFirst()[0].toString();
            const QImage image = grid.grab().toImage();
            for (const QWidget* label : grid.findChildren<QFrame*>("CHFPDPicLabel")) { // with or without a frame
                // The frame is drawn around the capture, so one pixel to the left of its edge, at
                // half its height, tells whether it is there.
                const QPoint edge(label->x() - 1, label->geometry().center().y());
                told += image.pixelColor(edge) == QColor(Qt::magenta) ? " x" : " .";
            }
            return told;
        };
        // A move of one pixel still counts as a click. The x of 150 lies in the second capture,
        // which spans 100 to 199.
        QCOMPARE(drag({150, 50}, {151, 50}), QString("1 . x . . . . ."));
        QCOMPARE(drag({150, 50}, {151, 50}), QString("1 . x . . . . .")); // again
        // The rectangle from 50 to 150 in both directions touches 0 and 1 in the first row and 5
        // and 6 in the second. Captures that are merely touched count, and the first of them is
        // reported.
        QCOMPARE(drag({150, 50}, {50, 150}), QString("0 x x . . . x x"));
        // With Ctrl the click takes 0 out and leaves the others. What is reported is 1, the first
        // capture still selected, and not the one that was clicked.
        QCOMPARE(drag({50, 50}, {51, 50}, Qt::ControlModifier), QString("1 . x . . . x x"));
        QCOMPARE(drag({450, 390}, {250, 150}), QString("- . . . . . . .")); // nothing there

        // Positions that don't exist, on either side of the range, are ignored by the calls for
        // frames and for ticks.
        grid.SelectAll();
        grid.SetLabelSelected(1, false);
        for (const int missing : {-1, 7}) grid.SetLabelSelected(missing, true);
        QCOMPARE(grid.GetSelectedLshs(), QVector<int>({0, 2, 3, 4, 5, 6}));
        for (const int position : {2, -1, 7}) grid.SetCheckStateByLsh(position, true); // there are seven
        grid.SetCheckBoxVisible(true);
        // The tick for 2 was set before the boxes were visible and is still there afterwards.
        // Ticks are kept apart from the selection, which has other positions.
        QTest::mouseClick(grid.findChildren<QCheckBox*>()[4], Qt::LeftButton, {}, {8, 8});
        QCOMPARE(grid.GetChckLshs(), QVector<int>({2, 4}));
        grid.SetNoAddButton(true);
        grid.AddPictures(std::vector<PicTexts>(1));
        QVERIFY(grid.findChild<QPushButton*>("m_pAddBtn")->isHidden());
        const auto* rectangle = grid.findChild<QRubberBand*>();
        QTest::mousePress(&grid, Qt::LeftButton, {}, {450, 390});
        // The pointer leaves the grid on the left at -9, but the rectangle ends at 0. It is also
        // normalised: the drag goes up and to the left, and its corners come out as top left and
        // bottom right.
        QMouseEvent move(QEvent::MouseMove, {-9, 50}, Qt::LeftButton, Qt::LeftButton, {});
        QCoreApplication::sendEvent(&grid, &move);
        QVERIFY(rectangle->isVisible());
        QCOMPARE(rectangle->palette().color(QPalette::Highlight), QColor(Qt::magenta));
        QCOMPARE(rectangle->geometry(), QRect(QPoint(0, 50), QPoint(450, 390)));
        QTest::mouseRelease(&grid, Qt::LeftButton);
        QVERIFY(rectangle->isHidden());
    }

    void moreCapturesThanThereIsRoomForHavePages()
    {
        CHFPDPicLabelList grid(nullptr);
        grid.resize(704, 700);
        grid.show();
        QSignalSpy pages(&grid, &PicLabelList::SignalSetPageInfo);
        QSignalSpy clicked(&grid, &PicLabelList::SignalPicLabelClickedWithLsh);
        // The signal carries the number of pages first and the current page second, so "1/2" is
        // page 1 of 2. Reading removes the entries, and several of them show that the signal came
        // several times.
        const auto told = [&pages] { // since the last question
            QStringList all;
            for (; !pages.isEmpty(); pages.removeFirst()) all << pages[0][1].toString() + '/' + pages[0][0].toString();
            return all.join(' ');
        };
        const auto shown = [&grid] {
            QCoreApplication::processEvents(); // the page is laid out
            const auto labels = grid.findChildren<QFrame*>("CHFPDPicLabel");
            return std::count_if(labels.begin(), labels.end(), [](const QWidget* label) { return label->isVisible(); });
        };
        grid.AddPictures(std::vector<PicTexts>(23));
        QCOMPARE(told(), QString("1/2"));
        QCOMPARE(shown(), 20);
        grid.SelectAll();
        // Page 2 is shown with the remaining three captures, and the requests for 0 and 3 leave it
        // there. The selection made on the first page doesn't survive the change.
        for (const uint page : {2, 0, 3}) grid.OnShowPage(page); // there are two
        QCOMPARE(shown(), 3);
        QCOMPARE(grid.GetSelectedLshs(), QVector<int>());
        // With five columns in 704 pixels, an x of 200 is in the second one, which makes 20 + 1 =
        // 21 on the second page.
        QTest::mouseClick(&grid, Qt::LeftButton, {}, {200, 50});
        QCOMPARE(clicked.takeFirst()[0].toInt(), 21);
        // Twenty captures are left, so the second page no longer exists and the grid goes back to
        // the first.
        grid.RemovePictures({0, 1, 2});
        QCOMPARE(told(), QString("1/1"));

        grid.SetSpacing(4);
        grid.SetItemSize({125, 169});
        grid.resize(704, 400);
        // Spacing, item size and height each report once. Five items of 125 with four gaps of 4
        // need 641 of the 704 pixels, and a sixth wouldn't fit. Two rows need 342 of the 400
        // pixels, so ten captures fit and twenty make two pages.
        QCOMPARE(told(), QString("1/1 1/1 1/2"));
        QCOMPARE(shown(), 10);
        QCOMPARE(grid.findChild<QFrame*>("CHFPDPicLabel")->size(), QSize(125, 169));
        grid.AddPictures({});
        QCOMPARE(told(), QString("0/0"));
    }

    void capturesComeAndGoOneByOne() // the others keep their pictures, ticks and frames
    {
        CHFPDPicLabelList grid(nullptr);
        grid.resize(500, 400);
        grid.show();
        grid.ShowText("No captures yet");
        // The key has y before x, so the map puts the captures in reading order, row by row. Those
        // that have no place yet share a key, and their texts are joined instead of being lost.
        const auto cameras = [&grid] { // as a reader meets them
            std::map<std::pair<int, int>, QString> places;
            for (const auto* label : grid.findChildren<QFrame*>("CHFPDPicLabel"))
                places[{label->y(), label->x()}] += label->findChild<QLabel*>("m_pCameraLine")->text();
            return std::accumulate(places.begin(), places.end(), QString(),
                [](const QString& before, const auto& place) { return before + place.second; });
        };
        grid.AddPictures({{"a", {}}, {"b", {}}, {"c", {}}, {"d", {}}, {"e", {}}, {"f", {}}});
        grid.SetPicture(3, binary("of d"));
        for (const int position : {-1, 6}) grid.SetPicture(position, binary("of nobody"));
        for (const int position : {1, 4}) grid.SetCheckStateByLsh(position, true);
        grid.SelectLabel(5);
        // Position 1 puts a capture behind a, and 7 is then the length of the list, which appends.
        // The positions -1 and 9 are outside and do nothing.
        for (const int position : {-1, 1, 7, 9}) grid.InsertPicture(position, {"+", {}});
        for (const int position : {-1, 0, 8}) grid.SetPicTexts(position, {"A", {}});
        QTRY_COMPARE(cameras(), QString("A+bcdef+"));
        // The ticks were set at 1 and 4 on b and e, and the insertion has moved them to 2 and 5.
        // Removal has to find b and e there and must not shift the second position after taking
        // out the first.
        grid.RemovePictures(grid.GetChckLshs());
        // Six captures are left, so 5 takes away the last "+", while -1 and 6 don't exist.
        for (const int position : {-1, 5, 6}) grid.RemovePicture(position);
        QTRY_COMPARE(cameras(), QString("A+cdf"));
        // The frame stays with f, which started at 5, moved to 6 by the insertion and to 4 when b
        // and e went.
        QCOMPARE(grid.GetSelectedLshs(), QVector<int>({4}));

        // The signal's position goes straight into RemovePicture(), so the capture that disappears
        // shows which position was reported.
        connect(&grid, &CHFPDPicLabelList::SignalHFPDAddFDLibClicked, &grid, &CHFPDPicLabelList::RemovePicture);
        // The capture is looked for by its picture, which was given to d before others were
        // inserted and removed. If pictures didn't move with their captures, another letter would
        // vanish.
        for (const auto* label : grid.findChildren<QFrame*>("CHFPDPicLabel"))
            if (label->findChild<CPictureWidget*>()->GetPictureBuffer() == "of d")
                QTest::mouseClick(label->findChild<QPushButton*>("m_pAddBtn"), Qt::LeftButton);
        QTRY_COMPARE(cameras(), QString("A+cf"));
        // Removes captures in the middle of the click that ticks them, including the one whose box
        // is being handled.
        connect(&grid, &PicLabelList::SignalPicCheckStateChanged, &grid,
            [&grid] { grid.RemovePictures(grid.GetChckLshs()); });
        grid.SetCheckBoxVisible(true);
        while (auto* box = grid.findChild<QCheckBox*>()) {
            QTest::mouseClick(box, Qt::LeftButton, {}, {8, 8});
            QCoreApplication::processEvents();
        }
        QCOMPARE(cameras(), QString());
        // The notice went when captures were added, and emptying the grid afterwards doesn't bring
        // it back.
        QCOMPARE(grid.accessibleDescription(), QString());
    }

    // Handlers of the selection signal may change or even destroy the grid. After that signal the
    // grid has to find out whether the capture, and then whether it itself, still exists before it
    // goes on.
    void capturesMayGoWhenTheyAreChosen()
    {
        auto grid = std::make_unique<CHFPDPicLabelList>(nullptr);
        grid->AddPictures({{"a", {}}, {"b", {}}});
        grid->show();
        QSignalSpy clicked(grid.get(), &PicLabelList::SignalPicLabelClickedWithLsh);
        const auto choose = [&] {
            QCoreApplication::processEvents(); // which place the captures
            QTest::mouseClick(grid.get(), Qt::LeftButton, {}, {10, 10});
        };
        const auto changed = &PicLabelList::SignalPicSelectChanged;
        connect(grid.get(), changed, this, [&] { grid->RemovePictures(grid->GetSelectedLshs()); });
        choose();
        QVERIFY(clicked.isEmpty()); // it isn't there any more
        // Both handlers are connected now and run in the order of their connection: b is removed,
        // and then the grid is destroyed while it is still inside its own mouse handling.
        connect(grid.get(), changed, this, [&] { grid.reset(); });
        choose();
        QVERIFY(!grid);
    }

    void enrolsTheFaceWhoseButtonWasPressed()
    {
        m_visitors->Add("ada", visits());
        raiseFrequent("ada");
        auto* window = wait<CHFPDShowDetailWid>();
        QVERIFY(window);
        QTRY_COMPARE(texts(window, "m_pTimeLine").size(), 20);
        click(window, "pLastPageBtn");
        // The face must have arrived before its button is pressed, because without a picture no
        // enrolment opens, as the end of this test shows.
        QTRY_COMPARE(colour(window->findChild<QWidget*>("m_pPictureFrame")->findChildren<CPictureWidget*>()[1]),
            QString("#ff0000"));
        QString enrolled, device;
        const QDeadlineTimer late(10000);
        QTimer user;
        // The enrolment window is modal, so the key press below doesn't return until it is closed.
        // This timer runs inside that window's event loop, notes what it shows and closes it.
        // After ten seconds it closes it with whatever was noted, so that a failure ends in a
        // comparison and not in a hang.
        connect(&user, &QTimer::timeout, window, [&] { // it may take its time to open, and to show the picture
            auto* enrolment = qobject_cast<CAddFaceWnd*>(QApplication::activeModalWidget());
            if (!enrolment) return;
            enrolled = colour(enrolment->findChild<CPictureWidget*>());
            device = enrolment->findChild<QComboBox*>("m_pCboxDevice")->currentText();
            if (enrolled == "#ff0000" || late.hasExpired()) enrolment->close();
        });
        user.start(100);
        // The second button belongs to the red face. Its neighbours are green, so enrolling the
        // wrong face would be noticed.
        QPushButton* button = window->findChildren<QPushButton*>("m_pAddBtn")[1];
        button->setFocus();
        QTest::keyClick(button, Qt::Key_Space); // the mouse is elsewhere
        QCOMPARE(enrolled, QString("#ff0000"));
        QCOMPARE(device, QString("Recorder")); // that has seen the face

        // Slows down the downloads by half a second, so that the first page is there with its
        // buttons but without its faces.
        site::Site::Instance()->AddFault({"CDeviceDownloadsComm", "", 500, {}, -1});
        enrolled.clear();
        click(window, "pHomePageBtn");
        click(window->findChildren<QFrame*>("CHFPDPicLabel")[1], "m_pAddBtn"); // whose picture is still to come
        // The timer is still running and would have noted a colour if a window had opened.
        QCOMPARE(enrolled, QString());
    }

    void tellsWhyThereIsNothing()
    {
        // Waits for the expected notice but returns the one that is really shown, so that a failed
        // comparison names it.
        const auto notices = [this](const QString& expected) {
            raiseFrequent("nobody");
            const auto* window = wait<CHFPDShowDetailWid>();
            (void)QTest::qWaitFor([&] { return notice(window) == expected; }, 2000);
            return notice(window);
        };
        const QString none = "No details for this person", failed = "Could not load the details: ";
        QCOMPARE(notices(none), none);
        m_visitors->Answer("GET /Korva/SDT/HFPD/searchTask/result/recordData/nobody?format=json", "<html>");
        const QString senseless = failed + "The device's answer can't be read";
        QCOMPARE(notices(senseless), senseless);
        // The senseless answer above is still in place. The failed connection comes before it and
        // has to be told apart from it.
        site::Site::Instance()->AddFault({"korvaRequest", "", 0, {50, 7}, 1});
        QCOMPARE(notices(failed + "No connection to the device"), failed + "No connection to the device");
        // The reasons stand in the window itself and aren't repeated as messages.
        QCOMPARE(takeMessages(), QStringList());
    }

    void waitsWhileTheDeviceGathers()
    {
        m_visitors->Add("ada", visits());
        // The first of two questions finds the search half done, which is the 50 % below, and the
        // second one completes it.
        m_visitors->Change([](site::VisitorStore& store) { store.questions = 2; });
        raiseFrequent("ada");
        auto* window = wait<CHFPDShowDetailWid>();
        QVERIFY(window);
        QTRY_COMPARE(notice(window), QString("The device is still collecting the visits: 50 %"));
        QVERIFY(!QApplication::activeModalWidget());
        // The failure is shown, yet the window goes on asking, and the next answer brings the
        // captures. A single missed answer must not end the wait.
        site::Site::Instance()->AddFault({"korvaRequest", "", 0, {50, 10}, 1}); // it is too busy for one answer
        QTRY_COMPARE(notice(window), QString("Could not load the details: The device did not answer in time"));
        QTRY_COMPARE(texts(window, "m_pTimeLine").size(), 20);
        window->close();

        std::atomic<int> questions{0}; // the wait has an end
        const auto ask = [&questions] {
            ++questions;
            Captures captures;
            captures.progress = 99;
            return std::optional(captures);
        };
        QWidget parent;
        // Takes its own function for the question and its own timing: 5 milliseconds between
        // questions and 500 milliseconds as the limit. The search stays at 99 %, so only the limit
        // can end it.
        CHFPDShowDetailWid impatient(&parent, {}, ask, {std::chrono::milliseconds(5), std::chrono::milliseconds(500)});
        // The window lives on the stack, and deleting it on close would free memory that was never
        // allocated.
        impatient.setAttribute(Qt::WA_DeleteOnClose, false);
        CardContent content;
        content.alarm = std::make_shared<hubstore::IntelAlarmEventInfo>();
        impatient.Open(content, {1920, 1080});
        // The wording is fixed: it speaks of ten minutes although this window gave up after half a
        // second.
        QTRY_COMPARE(notice(&impatient), QString("The device hasn't collected the visits in ten minutes"));
        QVERIFY(questions > 2);
        const int asked = questions;
        // Fifty milliseconds are ten of the intervals, enough for a question to show if the window
        // still asked.
        QTest::qWait(50);
        QCOMPARE(int(questions), asked);
    }

    void nameGenderAndContact()
    {
        m_visitors->Add("", {Visitors::Visit("33", "2026-01-02")});
        raiseRare({});
        clickTip();
        auto* report = m_dialog->findChild<CLFPDAlarmReportWidget*>();
        QTRY_COMPARE(texts(report, "m_pLabelName").size(), 1);
        clickPicture(report, 0);
        // Joins three labels, and a hidden one adds "-". So "---" means that name, gender and
        // contact are all hidden.
        const auto known = [](const QWidget* window) {
            return text(window, "m_pLabelNameValue1920") + text(window, "m_pLabelGenderValue1920")
                + text(window, "m_pLabelTelValue1920");
        };
        // A person in the report without a name is shown as "/", and the other two are named as
        // unknown instead of being hidden.
        QCOMPARE(known(wait<CLFPDShowDetailWid>()), QString("/UnknownUnknown"));
        raiseFrequent("ada", "Ada");
        QCOMPARE(known(wait<CHFPDShowDetailWid>()), QString("AdaFemaleUnknown"));
        raiseFrequent("ada");
        // A frequent visitor without a name is a stranger, for whom the three lines are left out,
        // even though the alarm carries a gender.
        QCOMPARE(known(wait<CHFPDShowDetailWid>()), QString("---"));
    }

    void theGenderOfAStrangerIsThatOfTheCapture()
    {
        m_visitors->Add("ada", {Visitors::Visit("33", "2026-01-02")});
        // The store says male while raiseFrequent() sends the number for female, so the two
        // sources can be told apart. Without a name the capture decides, with a name the alarm
        // does.
        m_visitors->Change([](site::VisitorStore& store) { store.people[0].sex = "male"; });
        for (const auto& [name, gender] : {std::pair("", "Male"), {"Ada", "Female"}}) {
            raiseFrequent("ada", name);
            const auto* window = wait<CHFPDShowDetailWid>();
            QTRY_COMPARE(text(window, "m_pCameraLabel1920"), QString("Door"));
            QStringList attributes;
            for (const auto* item : window->findChildren<CQuorixPropItem*>()) attributes += item->toolTip();
            QVERIFY2(attributes.contains(gender), qPrintable(attributes.join(", ")));
        }
    }

    void aVisitMayLackItsTimeAndItsScene()
    {
        m_visitors->Add("ada",
            {Visitors::Visit("33", "2026-01-02T00:00:00Z", m_visitors->Picture("green", Qt::green)),
                Visitors::Visit("34", "yesterday")});
        raiseFrequent("ada");
        const auto* window = wait<CHFPDShowDetailWid>();
        const auto buttons = window->findChildren<QPushButton*>("m_pCameraBtn"); // live, and the moment
        QTRY_COMPARE(text(window, "m_pCameraLabel1920"), QString("Door"));
        QVERIFY(buttons[0]->isEnabled() && buttons[1]->isEnabled());
        QStringList told;
        // Messages can be taken once, so they are gathered over the repeated attempts; one that
        // came early would otherwise be lost to the later check.
        QTRY_VERIFY((told += takeMessages()).contains("Some pictures could not be opened"));
        QTest::keyClick(window->focusWidget(), Qt::Key_Right);
        // The buttons go off at once and not when the answer arrives, so during the change nothing
        // leads to the visit before.
        QVERIFY(!buttons[0]->isEnabled() && !buttons[1]->isEnabled()); // they would lead to the former visit
        QTRY_COMPARE(text(window, "m_pCameraLabel1920"), QString("Desk"));
        // The camera is known, so live view is possible. Playback needs a moment, and "yesterday"
        // gives none.
        QVERIFY(buttons[0]->isEnabled() && !buttons[1]->isEnabled());
        QTest::mouseClick(window->findChild<QWidget*>("m_pImageLabel"), Qt::LeftButton);
        QVERIFY(!window->findChild<SceneWindow*>()); // not that of the other visit
        QTRY_VERIFY((told += takeMessages()).contains("Could not download the picture"));
    }

    void rareVisitors()
    {
        // Forty-five persons make pages of 20, 20 and 5. Person 41 alone gets a visit, so the
        // third page has both kinds: those with captures and those without.
        for (int i = 0; i < 45; ++i) m_visitors->Add("Person " + std::to_string(i));
        m_visitors->Change([&](site::VisitorStore& store) {
            store.people[41].visits = {
                Visitors::Visit("34", "2026-01-01T00:00:00Z", m_visitors->Picture("red", Qt::red))};
            for (site::Visitor& visitor : store.people) visitor.picture = m_visitors->Picture("blue", Qt::blue);
        });
        raiseRare("2026-01-01T00:00:00Z");
        raiseRare("2026-01-02T03:04:05+08:00");
        const auto tips = m_dialog->findChildren<CLFPDAlarmReportTip*>();
        // Two alarms share one tip, which shows the time of the latter without its offset.
        QCOMPARE(tips.size(), 1);
        QVERIFY(tips[0]->isVisible());
        QCOMPARE(tips[0]->findChild<QPushButton*>("m_pbtLFPDAlarm")->text(),
            QString("2026-01-02 03:04:05: a rare visitor was seen"));

        // Delays the search so that the notice can be seen before the answer replaces it.
        site::Site::Instance()->AddFault({"korvaRequest", "", 300, {}, 1});
        clickTip();
        auto* report = m_dialog->findChild<CLFPDAlarmReportWidget*>();
        QVERIFY(report);
        QCOMPARE(notice(report), QString("Searching…"));
        QTRY_COMPARE(text(report, "pSumLabel"), QString("Total 45"));
        QCOMPARE(texts(report, "m_pLabelName").size(), 20);
        QCOMPARE(colour(report->findChild<QWidget*>("m_pPictureFrame")->findChildren<CPictureWidget*>()[19]),
            QString("#0000ff"));

        // The right button must not open a person; the click with the left one shows that the
        // place is right.
        QTest::mouseClick(report->findChild<QWidget*>("m_pPictureFrame"), Qt::RightButton, {}, {50, 50});
        QVERIFY(!m_dialog->findChild<CLFPDNoAppearanceDetails*>());
        clickPicture(report, 0);
        QVERIFY(wait<CLFPDNoAppearanceDetails>());
        QCOMPARE(text(wait<CLFPDNoAppearanceDetails>(), "m_pLabelTip"), QString("Person 0 was not seen"));

        auto* page = report->findChild<QLineEdit*>("pPageEdit");
        page->clear();
        QTest::keyClicks(page, "3");
        QTest::keyClick(page, Qt::Key_Return);
        QTRY_COMPARE(texts(report, "m_pLabelName"),
            QStringList({"Person 40", "Person 41", "Person 42", "Person 43", "Person 44"}));
        // Position 1 on the third page is person 40 + 1 = 41, whose visit opens the window with
        // captures.
        clickPicture(report, 1);
        auto* window = wait<CLFPDShowDetailWid>();
        QVERIFY(window);
        QTRY_COMPARE(text(window, "m_pCameraLabel1920"), QString("Desk"));
        QCOMPARE(colour(window->findChild<CPictureWidget*>("m_pImageLabel")), QString("#ff0000"));
        const QPoint distance = window->geometry().center() - report->geometry().center();
        QVERIFY(distance.manhattanLength() < 20); // in the place of the report
        for (const QWidget* open : std::initializer_list<QWidget*>{report, window})
            QCOMPARE(findCoveredInside(*open), QString());
        // Opening a person closes the small window of the person before.
        QVERIFY(!m_dialog->findChild<CLFPDNoAppearanceDetails*>());
        window->close();
        // Right goes from the clicked person 41 to 42, and Return opens that one.
        for (const Qt::Key key : {Qt::Key_Right, Qt::Key_Return}) QTest::keyClick(report->focusWidget(), key);
        QVERIFY(wait<CLFPDNoAppearanceDetails>()); // the keys go on where the click was
        QCOMPARE(text(wait<CLFPDNoAppearanceDetails>(), "m_pLabelTip"), QString("Person 42 was not seen"));

        site::Site::Instance()->AddFault({"korvaRequest", "", 0, {50, 7}, 1});
        // A page that can't be loaded leaves the old one as it is, number and persons alike, and
        // the reason comes as a message because the grid is still in use.
        click(report, "pHomePageBtn");
        QCOMPARE(nextMessage(), QString("The search failed: No connection to the device"));
        QCOMPARE(page->text(), QString("3")); // which is still shown
        QCOMPARE(texts(report, "m_pLabelName").size(), 5);

        site::Site::Instance()->AddFault({"korvaRequest", "", 100, {}, 1});
        click(report, "pHomePageBtn"); // the second answer comes first
        // Next counts from the page asked for last, which is 1, and not from page 3 that is still
        // shown. That makes page 2, which begins with person 20.
        click(report, "pNextBtn");
        QTRY_COMPARE(texts(report, "m_pLabelName").value(0), QString("Person 20"));
        // Waits beyond the delay of 100 milliseconds, so that the late answer for page 1 has
        // arrived and would have replaced page 2.
        QTest::qWait(150);
        QCOMPARE(texts(report, "m_pLabelName").value(0), QString("Person 20"));
        QCOMPARE(page->text(), QString("2"));

        // Page 3 is asked for, then page 2, then page 3 again, and the first question fails while
        // the last is still waiting. The page number is the same for both, so it can't tell whose
        // failure it is.
        site::Site::Instance()->AddFault({"korvaRequest", "", 100, {50, 7}, 1});
        click(report, "pNextBtn");
        click(report, "pPreviousBtn");
        site::Site::Instance()->AddFault({"korvaRequest", "", 300, {}, 1});
        click(report, "pNextBtn"); // once more: the failure of the first question concerns nobody
        QTRY_COMPARE(texts(report, "m_pLabelName").value(0), QString("Person 40"));
        QCOMPARE(takeMessages(), QStringList());
    }

    void keysGoThroughRareVisitors()
    {
        for (int i = 0; i < 45; ++i) m_visitors->Add("Person " + std::to_string(i));
        // Keeps the grid empty while the first keys are pressed; they must neither open a window
        // nor count later.
        site::Site::Instance()->AddFault({"korvaRequest", "", 300, {}, 1});
        raiseRare({});
        clickTip();
        auto* report = m_dialog->findChild<CLFPDAlarmReportWidget*>();
        const auto press = [report](std::initializer_list<Qt::Key> keys) {
            for (const Qt::Key key : keys) QTest::keyClick(report->focusWidget(), key);
        };
        press({Qt::Key_Down, Qt::Key_Return}); // there is nobody yet
        QTRY_COMPARE(texts(report, "m_pLabelName").size(), 20);
        // Four times Down leads to position 20, which has to be fetched. Right is pressed without
        // waiting for it and still counts, so the choice ends at 21.
        press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Down, Qt::Key_Down, Qt::Key_Right});
        QTRY_COMPARE(texts(report, "m_pLabelName").value(0), QString("Person 20"));
        press({Qt::Key_Return});
        QVERIFY(wait<CLFPDNoAppearanceDetails>());
        QCOMPARE(text(wait<CLFPDNoAppearanceDetails>(), "m_pLabelTip"), QString("Person 21 was not seen"));
    }

    void capturesOfRareVisitorsLeadToTheirCameras()
    {
        m_visitors->Add("Eve", {Visitors::Visit("34", "2026-01-01T00:00:00Z")});
        m_visitors->Add("Ada", {Visitors::Visit("33", "2026-01-02T00:00:00Z")});
        m_visitors->Change([](site::VisitorStore& store) { store.people[0].picture = "gone"; });
        for (const char* time : {"2026-01-01T00:00:00Z", "2026-01-02T00:00:00Z"}) raiseRare(time);
        clickTip();
        const auto* report = wait<CLFPDAlarmReportWidget>();
        QTRY_COMPARE(texts(report, "m_pLabelName").size(), 2);
        // Eve's missing picture is reported, but both persons stay in the list.
        QCOMPARE(nextMessage(), QString("Some pictures could not be loaded: The device no longer has it"));
        const QRect smaller(0, 0, 1366, 768);
        m_dialog->SetScreenGeometry(smaller, smaller);
        // A change of the screen builds the report anew, so the former pointer must not be used
        // again. The new one searches again and reports the missing picture a second time.
        report = wait<CLFPDAlarmReportWidget>();
        QVERIFY(report && smaller.contains(report->geometry()));
        QTRY_COMPARE(texts(report, "m_pLabelName").size(), 2);
        QVERIFY(!nextMessage().isEmpty());
        site::Site::Instance()->AddFault({"korvaRequest", "", 300, {}, 1});
        // Ada is second in the list. A report that simply began with its first person would open
        // Eve and lead to the other camera.
        QTest::keyClick(report->focusWidget(), Qt::Key_Return); // the alarm tells of Ada
        const auto* window = wait<CLFPDShowDetailWid>();
        QVERIFY(!window->findChild<QPushButton*>("m_pCameraBtn")->isEnabled()); // where she was is still to come
        // The labels' names end in the width of the layout, which is 1366 on the smaller screen.
        QTRY_COMPARE(text(window, "m_pCameraLabel1366"), QString("Door"));
        QTest::mouseClick(window->findChild<QPushButton*>("m_pCameraBtn"), Qt::LeftButton);
        QTRY_COMPARE(m_dialog->findChild<CStreamPlayWindowWithTask*>()->GetWantedCamera(), std::string("door"));
    }

    void reportWithoutPersonsOrWithTooMany()
    {
        raiseRare({});
        clickTip();
        QTRY_COMPARE(notice(m_dialog->findChild<CLFPDAlarmReportWidget*>()), QString("Nobody found"));

        // Twenty repetitions and one more make 21 persons for a page of 20, and the last must not
        // be shown.
        const std::string persons = QString("{}, ").repeated(20).toStdString() + "{}"; // 20 were asked for
        const char* const search = "POST /Korva/SDT/LFPD/searchTask/result?format=json";
        m_visitors->Answer(search, R"({"status": "SEARCHING"})"); // it is asked again until it has finished
        clickTip();
        // Leaves time for several questions; an answer without an end state must keep the notice
        // and not count as an empty result.
        QTest::qWait(300);
        QCOMPARE(notice(m_dialog->findChild<CLFPDAlarmReportWidget*>()), QString("Searching…"));
        m_visitors->Answer(search, R"({"status": "OK", "totalMatches": 21, "persons": [)" + persons + "]}");
        QTRY_COMPARE(texts(m_dialog->findChild<CLFPDAlarmReportWidget*>(), "m_pLabelName").size(), 20);
    }

    void windowsMayGoWhileDevicesAnswer()
    {
        m_visitors->Add("ada", visits());
        // With 50 milliseconds per download the window is closed before its pictures come, and the
        // wait of 100 lets them arrive for a window that is gone. A crash is what would fail here.
        site::Site::Instance()->AddFault({"CDeviceDownloadsComm", "", 50, {}, -1});
        raiseFrequent("ada");
        auto* window = wait<CHFPDShowDetailWid>();
        QVERIFY(window);
        QTRY_COMPARE(texts(window, "m_pTimeLine").size(), 20);
        window->close(); // while its pictures arrive
        QTest::qWait(100);

        // Checked here as well, so that an idle delay for downloads isn't mixed up with the one
        // for requests that follows.
        QCOMPARE(idleFaults(), QString());
        site::Site::Instance()->AddFault({"korvaRequest", "", 200, {}, -1});
        raiseFrequent("ada");
        QVERIFY(wait<CHFPDShowDetailWid>());
        // Destroys the whole dialog during a request of 200 milliseconds. The wait of 300 lets the
        // answer come back while the test can still be blamed for it.
        m_dialog.reset();
        QTest::qWait(300);
    }
};

QTEST_MAIN(VisitorWindowsTest)
#include "VisitorWindowsTest.moc"
