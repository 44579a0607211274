// The menu of a recorded picture, and the bar over it: tool buttons and time line.
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "KestGUIToolkit/CalendarTimeWidget.h"
#include "KestGUIToolkit/TimeSlider.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/Recordings.h"
#include "Support/LiveMenu.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/PlaybackPane.h"
#include "ui/LiveView/StreamPlayStateBarSupportTimeSlider.h"
#include "ui/Playback/BasePlaybackDisplayWnd.h"
#include "ui/Playback/ConvertPlaybackMenuWidget.h"
#include <QComboBox>
#include <QLineEdit>
#include <QPushButton>
#include <QSignalSpy>
#include <QTableView>
#include <QTest>
#include <QToolButton>

using namespace KestPlayWindow;
using Bar = CStreamPlayStateBarSupportTimeSlider;

// Here the recordings lie before noon, so second() is negative in these tests.
static const int64_t noon = 1767268800; // 2026-01-01 12:00 UTC

// Puts picture, player, both menus and the bar together as a host would. The bar gets its tools
// from the live menu or the playback menu, depending on the type that is set.
struct Pane : QWidget {
    Pane()
    {
        resize(640, 360);
        picture.SetPlaybackController(&player);
        picture.setGeometry(rect());
        menu.CreateMenu(allPlaybackEntries());
        menu.SetPlaybackController(&player);
        // A single entry, which is why the tests expect just "Screenshot" in live view.
        liveMenu.CreateMenu({CLiveViewMenuMgr::Screenshot});
        bar = new Bar(&liveMenu, &menu, this);
        bar->SetToolbarConfig(hubstore::CLocalDataManagerDelegate().GetToolbarConfig()->GetToolbar());
        // Connected before the first SetPlayType, so the list of heights starts with the first
        // one. The handler does the part of the host: it keeps the bar at the lower edge of the
        // 360 pixels.
        connect(bar, &Bar::SignalChangedToolBarHeight, this, [this](int height) {
            heights += height;
            bar->setGeometry(0, 360 - height, 640, height);
        });
        bar->SetPlayType(Bar::LiveView);
        bar->show();
        show();
    }
    void play()
    {
        bar->SetPlayType(Bar::InstantPlayback);
        // Starts at 11:59:30. A test that doesn't seek has half a minute before the recording
        // ends.
        player.StartPlayback(&picture, site::Site::Instance()->FindCamera("door"), noon - 7200, noon, noon - 30);
        QTRY_VERIFY(player.IsControlEnabled(PlaybackMenuParam::Pause)); // it has told that it plays
    }

    QString tools() const // from left to right; in brackets: not now
    {
        // Sorted by position as on the screen. Buttons without a tool tip are not tools and are
        // left out.
        QMap<int, QString> texts;
        for (const auto* button : bar->findChildren<QToolButton*>())
            if (button->isVisible() && !button->toolTip().isEmpty())
                texts[button->x()] = button->isEnabled() ? button->toolTip() : "(" + button->toolTip() + ")";
        return QStringList(texts.values()).join(" ");
    }
    void click(const QString& tool) const
    {
        // Returns right after the click and doesn't go on with the loop: the click may have
        // destroyed the pane together with its buttons.
        for (auto* button : bar->findChildren<QToolButton*>())
            if (button->isVisible() && button->toolTip() == tool) return QTest::mouseClick(button, Qt::LeftButton);
        QFAIL(qPrintable(tool));
    }
    QMenu* openPage(const QString& entry) // of the menu
    {
        // The main menu has to be open first, because the entry is searched in the popup that is
        // active. The page belongs to the menu and must not be deleted by the caller.
        menu.ShowMenu({});
        QMenu* page = findEntry(qobject_cast<QMenu*>(QApplication::activePopupWidget()), entry)->menu();
        page->popup({});
        return page;
    }
    int second() const { return int(player.GetOSDTime() - noon); }

    CBasePlayDisplayWnd picture{this};
    CInstantPlaybackController player{&picture};
    CPlaybackMenuManager menu{this};
    CLiveViewMenuMgr liveMenu{this};
    Bar* bar;
    QList<int> heights;
};

class PlaybackToolsTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        qputenv("TZ", "UTC");
        // Done once, before the first pane is built.
        InitPlayWindowHost(
            std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
    }
    void init()
    {
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Gate"})"), QString());
        site::Site::Instance()->Change<site::Recordings>("door", [](site::Recordings& recordings) {
            // Type 0 from 10:00 to 11:50, type 1 from 11:55 to 12:00, with a gap of five minutes
            // between them.
            recordings.list = {{noon - 7200, noon - 600, 0}, {noon - 300, noon, 1}};
        });
        takeMessages();
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void toolsFollowThePlayer()
    {
        // Both texts are built from tool tips. The second list reuses the first, which therefore
        // begins with a blank.
        const QString picture = " Screenshot StartRecording OpenDigitalZoom Download SwitchToLiveView",
                      playing = "BackPlay Pause Stop SlowForward FastForward SingleFrame SingleFrameReverse" + picture;
        Pane pane;
        QCOMPARE(pane.tools(), QString("Screenshot"));
        pane.menu.AskForTime({}); // there is none to choose
        QVERIFY(!QApplication::activePopupWidget());
        pane.play();
        QTRY_COMPARE(pane.tools(), playing);
        pane.player.Pause(true);
        // Paused, the speeds stay visible but are off, and Play stands where Pause was.
        QTRY_COMPARE(
            pane.tools(), "BackPlay Play Stop (SlowForward) (FastForward) SingleFrame SingleFrameReverse" + picture);
        pane.player.Pause(false);
        QTRY_COMPARE(pane.tools(), playing);
        pane.player.StartReversePlayback(noon - 60, false);
        // Backwards, Play takes the place of BackPlay as the way to turn round, and Pause stays.
        QTRY_COMPARE(pane.tools(), "Play Pause Stop SlowForward FastForward SingleFrame SingleFrameReverse" + picture);
        pane.player.CBaseCameraPlaybackController::StopPlayback();
        // Compared without polling: after a stop from this side the tools have to be right at
        // once. Download and the way to live view don't need a running player.
        QCOMPARE(pane.tools(),
            QString("BackPlay Play (Stop) (SlowForward) (FastForward) (Screenshot) (StartRecording) (OpenDigitalZoom) "
                    "Download SwitchToLiveView"));
        pane.bar->SetPlayType(Bar::LiveView);
        QCOMPARE(pane.tools(), QString("Screenshot"));
    }

    void aToolIsAnEntry()
    {
        Pane pane;
        pane.play();
        QList<int> chosen;
        connect(&pane.menu, &CPlaybackMenuManager::SignalPlaybackMenuTriggered,
            [&](const PlaybackMenuParam& choice) { chosen += choice.action; });
        // Three choices through the bar and one through the menu have to arrive as the same
        // signal, once each and in the order of the clicks.
        for (const char* tool : {"Pause", "FastForward", "SwitchToLiveView"}) pane.click(tool);
        pane.menu.ShowMenu({});
        choose(qobject_cast<QMenu*>(QApplication::activePopupWidget()), "Stop");
        const QList<int> expected{PlaybackMenuParam::Pause, PlaybackMenuParam::FastForward,
            PlaybackMenuParam::SwitchToLiveView, PlaybackMenuParam::Stop};
        QTRY_COMPARE(chosen, expected);
    }

    void aHostMayOfferTheSettingsOfRules()
    {
        Pane pane;
        QAction* settings = pane.menu.GetAction(PlaybackMenuParam::VCAConfig);
        QVERIFY(!settings->isVisible()); // nobody here answers to it
        // The host's decision has to survive playing and opening the menu, both of which may set
        // the visibility of entries anew.
        settings->setVisible(true);
        pane.play();
        pane.menu.ShowMenu({});
        QVERIFY(settings->isVisible());
        QVERIFY(pane.menu.GetAction(PlaybackMenuParam::VCASearch)->menu()->actions().contains(settings));
        // The entry still has to report after the menu is closed.
        pane.menu.HideMenu();
        int chosen = 0;
        connect(&pane.menu, &CPlaybackMenuManager::SignalPlaybackMenuTriggered,
            [&](const PlaybackMenuParam& choice) { chosen = choice.action; });
        settings->trigger();
        QTRY_COMPARE(chosen, int(PlaybackMenuParam::VCAConfig));
    }

    void anotherPlayerTakesThePlaceOfTheFirst()
    {
        QWidget page;
        CPlaybackMenuManager menu(&page);
        menu.CreateMenu(allPlaybackEntries());
        CBasePlaybackDisplayWnd picture(&menu, &page);
        page.show();
        {
            // The players live in this inner block only. Picture and menu outlive them and have to
            // notice when each one goes.
            CInstantPlaybackController first(&page), second(&page);
            for (auto* player : {&first, &second}) {
                picture.SetPlaybackController(player);
                menu.SetPlaybackController(player);
                player->StartPlayback(
                    &picture, site::Site::Instance()->FindCamera("door"), noon - 7200, noon, noon - 30);
                QTRY_VERIFY(player->IsControlEnabled(PlaybackMenuParam::Pause));
                // The entry has to reach the player that was set last. For the second round this
                // means that the menu has let go of the first.
                menu.GetAction(PlaybackMenuParam::Pause)->trigger();
                QTRY_VERIFY(player->IsPause());
            }
        }
        // From here on there is nothing to compare: the order, the click and the events still
        // queued have to pass without reaching a destroyed player.
        emit menu.SignalPlaybackMenuTriggered({PlaybackMenuParam::Pause, {}}); // nobody plays any more
        QTest::mouseClick(&picture, Qt::LeftButton);
        QCoreApplication::processEvents();
    }

    void theWindowMayGoWithAChoice()
    {
        for (const bool isTool : {true, false}) {
            auto pane = std::make_unique<Pane>();
            pane->play();
            QObject listener;
            // The host may destroy the window as soon as it hears of a choice, while bar, menu or
            // page are still handling the click. Both ways are tried, a tool and the button on a
            // page of the menu.
            connect(&pane->menu, &CPlaybackMenuManager::SignalPlaybackMenuTriggered, &listener, [&] { pane.reset(); });
            if (isTool) pane->click("Pause");
            else pane->openPage("AccuratePositioning")->findChild<QPushButton*>()->click();
            QTRY_VERIFY(!pane);
        }
    }

    void settingsArrangeTheToolsOfThePicture()
    {
        Pane pane;
        pane.play();
        // Zeroed first, so places that aren't set below are not shown.
        kest7310::ToolbarStruct config{};
        // Pairs of place and button id. The order of the places decides the order of the tools;
        // the unused places 11 to 13 leave no gap.
        for (const auto& [position, id] : {std::pair(8, 11), {9, 4}, {10, 8}, {14, 9}, {15, 10}}) {
            config.buttonID[position] = id;
            config.show[position] = true;
        }
        pane.bar->SetToolbarConfig(config); // a place after 14 is none of a recorded picture
        // The controls for playing stay in front; the configuration arranges only what follows
        // them.
        QTRY_VERIFY(pane.tools().endsWith("SingleFrameReverse Download Screenshot StartRecording SwitchToLiveView"));
    }

    void height()
    {
        Pane pane;
        pane.play();
        pane.bar->SetPlayType(Bar::LiveView);
        site::Site::Instance()->SetSetting("playWindowToolBar", false);
        pane.bar->SetPlayType(Bar::InstantPlayback);
        site::Site::Instance()->SetSetting("playWindowToolBar", true);
        // Tools and time line take 24 pixels each. Live view has tools only (24), playback both
        // (48), live view again 24. Without tools nothing is left of it (0), playback keeps its
        // line (24), and with the tools back it is 48.
        QCOMPARE(pane.heights, QList<int>({24, 48, 24, 0, 24, 48}));
    }

    void theLineShowsWhatWasRecordedAndSeeks()
    {
        Pane pane;
        pane.play();
        auto* line = pane.findChild<KestGUIToolkit::CMultiTimeSlider*>();
        const int hour = line->width() - 50; // what it shows, with the playing time in its middle
        // The line shows an hour with the playing time, about -30, in its middle. If it is 640
        // wide, the hour takes 590 pixels: second -1200 lies 191 left of 295, at 104. A pixel is
        // then about six seconds, which the tolerance of 20 below allows for.
        const auto place = [&](int second) { return hour / 2 + (second + 30) * hour / 3600; };
        const auto colour = [&](int second) {
            return line->grab().toImage().pixelColor(place(second), line->height() - 3).name();
        };
        QTRY_VERIFY(colour(-1200) != colour(-450)); // recorded, not recorded
        // 11:56:40 is of the other type, so it differs from the gap and from the first recording.
        QVERIFY(colour(-200) != colour(-450) && colour(-200) != colour(-1200));
        QTest::mouseClick(line, Qt::LeftButton, {}, {place(-1200), 12});
        QTRY_VERIFY(qAbs(pane.second() + 1200) < 20);
        QTRY_VERIFY(pane.player.IsNormalPlaying());
        // The signal is emitted by hand; what counts is that the menu answers with a popup.
        emit line->SignalPlayTimeClicked({}); // whoever clicks it wants to type another
        QVERIFY(QApplication::activePopupWidget());
    }

    void aLineThatComesAfterTheEndShowsWhatHasPlayed() // the bar is made when somebody points at the picture
    {
        const int64_t end = noon - 7200;
        site::Site::Instance()->Change<site::Recordings>("door", [=](site::Recordings& recordings) {
            recordings.list = {{end - 3600, end, 0}};
        });
        Pane pane;
        // Two seconds before the recording ends, so the end comes quickly, and before the bar has
        // been told to show playback.
        pane.player.StartPlayback(&pane.picture, site::Site::Instance()->FindCamera("door"), end - 3600, end, end - 2);
        QTRY_COMPARE(pane.second(), -7201);
        QTRY_VERIFY(!pane.player.IsPlaybacking());
        pane.bar->SetPlayType(Bar::InstantPlayback);
        auto* line = pane.findChild<KestGUIToolkit::CMultiTimeSlider*>();
        const QImage seen = line->grab().toImage();
        // The line stands around the end of the recording: 3/10 of the width lies before it, 7/10
        // after it.
        const auto colour = [&](int part) { return seen.pixelColor(line->width() * part / 10, line->height() - 3); };
        QVERIFY(colour(3) != colour(7)); // recorded, not recorded
    }

    void transcoding_data()
    {
        QTest::addColumn<QString>("resolution"); // of the list
        QTest::addColumn<QString>("typed");
        QTest::addColumn<QList<int>>("expected"); // resolution, bit rate and frame rate; empty: it can't be started
        QTest::newRow("listed") << "small"
                                << "" << QList<int>{1, 5, 14};
        QTest::newRow("default") << "large"
                                 << "" << QList<int>{19, 19, 0};
        // 1999 isn't rounded up: it gives 22, whereas 2048 in the next row gives 23.
        QTest::newRow("between two") << "large"
                                     << "1999" << QList<int>{19, 22, 0};
        QTest::newRow("one of the list") << "large"
                                         << "2048" << QList<int>{19, 23, 0};
        // Below the lowest rate of this resolution, 32, so nothing may be asked for and the list
        // stays empty.
        QTest::newRow("too low") << "large"
                                 << "31" << QList<int>{};
    }
    void transcoding()
    {
        QFETCH(QString, resolution);
        QFETCH(QString, typed);
        CConvertPlaybackMenuWidget page(nullptr);
        // The first two let a bit rate be typed, within limits and with a default of their own;
        // the third has a list of rates instead. The row "default" expects 19, the code for 1024.
        const CConvertPlaybackMenuWidget::Resolutions offered{{19, "large", {0, 12}, {}, false, 32, 4096, 1024},
            {16, "medium", {0}, {}, false, 32, 2048, 512}, {1, "small", {14, 99}, {0, 5, 40}, true, 0, 0, 0}};
        page.SetConvertResolutions(offered);
        // Typed before the resolution is changed. If the 500 were carried over, the row "default"
        // would not get its 1024.
        page.findChild<QLineEdit*>()->setText("500"); // each resolution has its own
        page.findChild<QComboBox*>("m_pComboResolution")->setCurrentText("medium");
        QList<int> asked;
        connect(
            &page, &CConvertPlaybackMenuWidget::SignalStartConvertPlayback, [&](int size, int bitRate, int frameRate) {
                asked = {size, bitRate, frameRate};
            });
        page.findChild<QComboBox*>("m_pComboResolution")->setCurrentText(resolution);
        // Opening the page once more must keep the chosen resolution and not go back to the first
        // one.
        page.SetConvertResolutions(offered); // the page is opened again
        if (!typed.isEmpty()) page.findChild<QLineEdit*>()->setText(typed);
        // Confirmed in both ways, by the button and by the Return key.
        if (typed.isEmpty()) page.findChild<QPushButton*>()->click();
        else QTest::keyClick(page.findChild<QLineEdit*>(), Qt::Key_Return);
        QTEST(asked, "expected");
    }

    void anExactTime()
    {
        Pane pane;
        pane.play();
        QDateTime chosen;
        connect(&pane.menu, &CPlaybackMenuManager::SignalPlaybackMenuTriggered, [&](const PlaybackMenuParam& choice) {
            if (choice.action == PlaybackMenuParam::AccuratePositioning) chosen = choice.time;
        });
        QMenu* page = pane.openPage("AccuratePositioning");
        auto* time = page->findChild<QLineEdit*>();
        // The field holds only the time, so the day is put in front for the comparison.
        const QDateTime now = QDateTime::fromString("2026-01-01 " + time->text(), "yyyy-MM-dd HH:mm:ss");
        QVERIFY(qAbs(now.toSecsSinceEpoch() - pane.player.GetOSDTime()) <= 1);
        QVERIFY(page->height() < 100); // one day needs no month
        // Before the first record, and where the last one has ended.
        for (const char* unrecorded : {"09:00:00", "12:00:00"}) {
            QTest::keyClicks(time, unrecorded);
            QTest::keyClick(time, Qt::Key_Return);
            QCoreApplication::processEvents();
            QVERIFY(page->isVisible() && chosen.isNull());
            // The next keys replace the refused time instead of being added to it.
            time->selectAll();
        }
        QTest::keyClicks(time, "11:05:30");
        QTest::keyClick(time, Qt::Key_Return);
        // 11:05:30 is 54 minutes and 30 seconds before noon: 3270 seconds.
        QTRY_COMPARE(chosen.toSecsSinceEpoch(), noon - 3270);
        QVERIFY(!pane.menu.IsOpen());
    }

    void theMenuTellsWhatThePlayerDoes()
    {
        Pane pane;
        pane.play();
        QTRY_VERIFY(pane.player.IsSupportConvertPlayback());
        const auto* sizes = pane.openPage("TranscodingPlayback")->findChild<QComboBox*>("m_pComboResolution");
        QCOMPARE(sizes->count(), pane.player.GetConvertResolutions().size()); // of this recorder
        // Opened while the menu is on the screen: its entries have to follow the player then, too.
        QVERIFY(pane.player.OpenSound());
        QTRY_VERIFY(ActionSet::IsOn(*pane.menu.FindEntry(PlaybackMenuParam::Sound)));
        pane.player.CBaseCameraPlaybackController::StopPlayback();
        QTRY_VERIFY(!pane.menu.IsOpen()); // what somebody is about to choose may be gone
    }

    void aSmallerPictureIsAskedForAsItWasChosen()
    {
        Pane pane;
        pane.play();
        QTRY_VERIFY(pane.player.IsSupportConvertPlayback());
        QMenu* page = pane.openPage("TranscodingPlayback");
        // The page is watched as well as the menu, to compare what it asked for with what arrives
        // in the choice. The menu must pass the three values on unchanged and in this order.
        QSignalSpy asked(
            qobject_cast<CConvertPlaybackMenuWidget*>(page), &CConvertPlaybackMenuWidget::SignalStartConvertPlayback);
        QVariantList chosen;
        connect(&pane.menu, &CPlaybackMenuManager::SignalPlaybackMenuTriggered, [&](const PlaybackMenuParam& choice) {
            if (choice.action == PlaybackMenuParam::TranscodingPlayback)
                chosen = {choice.resolution, choice.bitRate, choice.frameRate};
        });
        page->findChild<QPushButton*>()->click();
        QTRY_COMPARE(chosen, asked.value(0));
        QVERIFY(!chosen.isEmpty() && !pane.menu.IsOpen());
    }

    void waysToTypeATime()
    {
        // Each case starts from 02:55:10. A click on a part replaces this part and keeps the
        // others: "h14m00" gives 14:00:10. Typing without a click replaces everything: "14:00"
        // gives 14:00:00. In "h++m+" the arrows count up, from 02 to 04 and from 55 to 56. An
        // empty time means that it is refused.
        const struct {
            const char* keys; // h, m, s: a click there; *: all is selected; <, >, +: arrows to the left, right and up
            const char* time; // of a day that is recorded until 14:38:12
        } cases[] = {
            {"14:00", "14:00:00"},
            {"140000", "14:00:00"},
            {"h14m00", "14:00:10"},
            {"m00h14", "14:00:10"},
            {"s05m07h14", "14:07:05"},
            {"h14\t00\t07", "14:00:07"},
            {"h14:00:07", "14:00:07"},
            {"h9\t5\t", "09:05:10"},
            {"h9>5", "09:05:10"},
            {"s7<<13", "13:55:07"},
            {"*9.30", "09:30:00"},
            {"s\b\b\b\b\b\b\b14:00", "14:00:00"},
            {"h++m+", "04:56:10"},
            {"14:38:12", "14:38:12"},
            {"14:38:13", ""},
            {"14:60", ""},
            {"h25", ""},
        };
        const QDate day(2026, 1, 1);
        for (const auto& c : cases) {
            KestGUIToolkit::CCalendarTimeWidget page;
            // The end itself may be chosen, one second later may not; the cases 14:38:12 and
            // 14:38:13 stand for this.
            page.SetDateTimeRange({day, {0, 0}}, {day, {14, 38, 12}});
            page.SetDateTime({day, {2, 55, 10}});
            page.show();
            auto* edit = page.findChild<QLineEdit*>();
            // Goes right pixel by pixel until the cursor would stand at the wanted character, so
            // it doesn't depend on the font.
            const auto click = [edit](int place) {
                int x = 0;
                while (edit->cursorPositionAt({x, edit->height() / 2}) < place) ++x;
                QTest::mouseClick(edit, Qt::LeftButton, {}, {x, edit->height() / 2});
            };
            const QMap<char, int> others{{'<', Qt::Key_Left}, {'>', Qt::Key_Right}, {'+', Qt::Key_Up},
                {'\t', Qt::Key_Tab}, {'\b', Qt::Key_Backspace}};
            // The index in "hms" gives characters 1, 4 and 7 of "02:55:10", the middle of each
            // pair of digits. Keys go to the widget with the focus, since a click or Tab may have
            // moved it.
            for (const char key : std::string(c.keys))
                if (const int part = QString("hms").indexOf(key); part >= 0) click(part * 3 + 1);
                else if (key == '*') edit->selectAll();
                else if (others.contains(key)) QTest::keyClick(page.focusWidget(), Qt::Key(others[key]));
                else QTest::keyClick(page.focusWidget(), key);
            // Stays empty unless the page confirms, which is how a refused time is recognised.
            QString chosen;
            connect(&page, &KestGUIToolkit::CCalendarTimeWidget::SignalClickedConfirmBtn,
                [&] { chosen = page.GetDateTime().toString("HH:mm:ss"); });
            QTest::keyClick(edit, Qt::Key_Return);
            QVERIFY2(chosen == c.time, qPrintable(QString("%1: %2").arg(c.keys, chosen)));
        }
    }

    void aTimeIsTypedAfterAClickOnADay()
    {
        KestGUIToolkit::CCalendarTimeWidget page;
        // Two days, so the page shows its month. 23:30 lies in this range only on the first of
        // them.
        page.SetDateTimeRange({QDate(2026, 1, 1), {23, 0}}, {QDate(2026, 1, 2), {1, 0}});
        page.SetDateTime({QDate(2026, 1, 2), {0, 30}});
        page.show();
        auto* days = page.findChild<QTableView*>();
        // 1 January 2026 is a Thursday, so both days stand next to each other in one row.
        const QModelIndex today = days->currentIndex(), yesterday = today.siblingAtColumn(today.column() - 1);
        QTest::mouseClick(days->viewport(), Qt::LeftButton, {}, days->visualRect(yesterday).center());
        // Typed without a click on the time: choosing a day has to lead the keys there.
        QTest::keyClicks(page.focusWidget(), "233000");
        QCOMPARE(page.GetDateTime(), QDateTime({2026, 1, 1}, {23, 30}));
    }
};

QTEST_MAIN(PlaybackToolsTest)
#include "PlaybackToolsTest.moc"
