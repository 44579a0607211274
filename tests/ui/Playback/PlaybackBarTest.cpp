/*
 * Drives the playback bar as a user would, with clicks on its buttons and time line, and checks
 * what bar, player and line then show. A Page puts picture, player and bar together and starts
 * playing at once; the tests find the widgets of the bar by object name. Clicks become orders to
 * the player, whose answers come back through the event loop, so results are mostly polled with
 * the QTRY macros. Where a test compares without polling, the effect has to be there at once. The
 * cameras and their recordings are loaded anew before each test function.
 */
#include "KestGUIToolkit/TimeSlider.h"
#include "Site/Recordings.h"
#include "Site/Tags.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "ui/Playback/BasePlayDisplayWnd.h"
#include "ui/Playback/StreamPlayBackStateBarSupportTimeSlider.h"
#include <QComboBox>
#include <QLabel>
#include <QPushButton>
#include <QSignalSpy>
#include <QSlider>
#include <QTest>
#include <QToolButton>

using namespace KestPlayWindow;

// Recordings and expected places are written as offsets from this second. As initTestCase sets TZ
// to UTC, 14:00 on the time line is noon + 7200.
static const int64_t noon = 1767268800; // 2026-01-01 12:00 UTC

// The player is declared after the picture and is therefore destroyed before it. The bar is a
// child on the heap: the QWidget base deletes it only after both members have gone.
struct Page : QWidget {
    explicit Page(const char* cameraID = "door")
    {
        resize(960, 600);
        picture.setGeometry(0, 0, 960, 540);
        picture.SetPlaybackController(&player);
        bar = new CStreamPlayBackStateBarSupportTimeSlider(&picture, false, this);
        bar->setGeometry(0, 540, 960, 60);
        show();
        // The whole day is asked for, from 0:00:00 to 23:59:59, but playing starts in its middle.
        // So second() is close to 0 once the page plays.
        const int64_t midnight = noon - 12 * 3600;
        bar->SetStartTime(QDateTime::fromSecsSinceEpoch(noon));
        player.StartPlayback(&picture, site::Site::Instance()->FindCamera(cameraID), midnight, midnight + 86399, noon);
    }
    void click(const char* button) // once it can be: buttons follow the player a little later
    {
        // Looked up again at each poll, so the button may also appear later.
        const auto find = [=] { return findChild<QPushButton*>(button); };
        // QVERIFY2 returns from this helper only. After a failure the calling test runs on until
        // one of its own checks stops it.
        QVERIFY2(QTest::qWaitFor([=] { return find() && find()->isEnabled(); }), button);
        QTest::mouseClick(find(), Qt::LeftButton);
    }
    QString buttons() const // that can be used, from left to right, and the speed
    {
        // Keyed by the x position, so that values() yields the names as they stand on the bar. Of
        // two enabled buttons at the same x only the later one in the list would be kept.
        QMap<int, QString> texts;
        for (const char* name : {"m_pRevFrameBtn", "m_pReverseBtn", "m_pReverseBtnPause", "m_pStopBtn",
                 "m_pSequenceBtn", "m_pSequenceBtnPause", "m_pFrameBtn", "m_pSpeedDownBtn", "m_pSpeedUpBtn"})
            if (const auto* button = findChild<QPushButton*>(name); button && button->isEnabled())
                texts[button->x()] = QString(name).remove("m_p").remove("Btn");
        // With no button enabled the list is empty and the blank remains: " 1x" means that nothing
        // can be clicked.
        return QStringList(texts.values()).join(' ') + ' ' + findChild<QLabel*>("m_pSpeedLabel")->text();
    }
    // Negative before noon: 3:00 is -9 * 3600.
    int second() const { return int(player.GetOSDTime() - noon); }
    void clickLine(int hour)
    {
        auto* line = findChild<KestGUIToolkit::CMultiTimeSlider*>();
        QTest::mouseClick(line, Qt::LeftButton, {}, {hour * line->width() / 24, 12});
    }

    CBasePlayDisplayWnd picture{this};
    CInstantPlaybackController player{&picture};
    CStreamPlayBackStateBarSupportTimeSlider* bar;
};

class PlaybackBarTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { qputenv("TZ", "UTC"); }
    void init()
    {
        // An error text from LoadHall fails init, and QtTest then skips the test function.
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Gate"}, {"id": "slow", "name": "Yard", "playbackKind": 8},
                             {"id": "empty", "name": "Cellar", "recordings": {"list": []}})"),
            QString());
        for (const char* camera : {"door", "slow"})
            site::Site::Instance()->Change<site::Recordings>(camera, [](site::Recordings& recordings) {
                // Type 0 runs from 23:00 on the day before until 3:00, type 1 from 12:00 to 18:00.
                // This leaves hours 6 and 20 as places without a recording, and one recording that
                // begins before the day does.
                recordings.list = {{noon - 13 * 3600, noon - 9 * 3600, 0}, {noon, noon + 6 * 3600, 1}};
            });
        // Drops what loading has reported, since some tests expect an empty list of messages at
        // their end.
        takeMessages();
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void buttonsShowWhatAClickWillDo()
    {
        const QString playing = "RevFrame Reverse Stop SequencePause Frame SpeedDown SpeedUp 1x",
                      resting = "RevFrame Reverse Stop Sequence Frame 1x";
        Page page;
        // No event has been handled since the constructor asked for playback, so nothing can be
        // ordered yet.
        QCOMPARE(page.buttons(), QString(" 1x"));
        QTRY_COMPARE(page.buttons(), playing);
        for (const auto* tool : page.bar->findChildren<QToolButton*>()) QVERIFY(tool->isHidden()); // nobody has asked
        // One continuous session: the steps build on each other and can't be reordered. For
        // example, the speed of 2x is there so that the following stop can show that it falls back
        // to 1x, and the last step that playing backwards starts from there at 1x.
        const struct {
            const char* click;
            QString expected;
        } steps[]{{"m_pSequenceBtnPause", resting}, {"m_pFrameBtn", resting}, {"m_pFrameBtn", resting},
            {"m_pSequenceBtn", playing},
            {"m_pReverseBtn", "RevFrame ReversePause Stop Sequence Frame SpeedDown SpeedUp 1x"},
            {"m_pReverseBtnPause", resting}, {"m_pRevFrameBtn", resting}, {"m_pSequenceBtn", playing},
            {"m_pSpeedUpBtn", "RevFrame Reverse Stop SequencePause Frame SpeedDown SpeedUp 2x"},
            {"m_pStopBtn", "Reverse Sequence 1x"},
            {"m_pReverseBtn", "RevFrame ReversePause Stop Sequence Frame SpeedDown SpeedUp 1x"}};
        for (const auto& step : steps) {
            page.click(step.click);
            QTRY_COMPARE(page.buttons(), step.expected);
            // The next click has to wait for this too, because the buttons may already look right
            // while the player is still changing over.
            QTRY_VERIFY(!page.player.IsAbortToPlayback());
            // Only the two frame buttons lead to single frames; pausing looks the same on the bar
            // but must leave IsFrame false.
            QTRY_COMPARE(page.player.IsFrame(), QByteArray(step.click).contains("Frame"));
        }
        QCOMPARE(takeMessages(), QStringList());
    }

    void whereNothingIsRecordedNothingCanBePlayed()
    {
        Page page("empty");
        // The player has to have answered first. Before that the bar reads " 1x" for any camera,
        // and the comparison below would prove nothing. Note that the player itself would allow
        // Play here; it is the bar that offers nothing.
        QTRY_VERIFY(page.player.IsSupportReversePlayback() && page.player.IsControlEnabled(PlaybackMenuParam::Play));
        QCOMPARE(page.buttons(), QString(" 1x"));
        QVERIFY(!page.findChild<QToolButton*>("m_pGoToTimeBtn")->isEnabled());
    }

    void speeds_data()
    {
        QTest::addColumn<QString>("camera");
        QTest::addColumn<QString>("slowest");
        QTest::addColumn<QString>("fastest");
        QTest::newRow("all") << "door"
                             << "1/16x"
                             << "16x";
        // This camera has a playbackKind in init and offers fewer speeds. As it can't go below 1x,
        // the label has to stay there when slowing down is tried.
        QTest::newRow("few") << "slow"
                             << "1x"
                             << "8x";
    }
    void speeds()
    {
        QFETCH(QString, camera);
        Page page(qPrintable(camera));
        // Without this wait both buttons would still be disabled, and the loop would end at 1x
        // without a single click.
        QTRY_VERIFY(page.buttons().contains("SpeedUp"));
        for (const auto& [name, column] : {std::pair("m_pSpeedDownBtn", "slowest"), {"m_pSpeedUpBtn", "fastest"}}) {
            auto* button = page.findChild<QPushButton*>(name);
            // The comma operator clicks at each poll and then looks whether the button has gone
            // off, which it does at the last speed. A further click on a disabled button has no
            // effect. The second pass climbs from the slowest speed to the fastest.
            QTRY_VERIFY((button->click(), !button->isEnabled()));
            QTEST(page.findChild<QLabel*>("m_pSpeedLabel")->text(), column);
        }
    }

    void aStoppedPlaybackGoesOnWhereItStood()
    {
        Page page;
        QTRY_VERIFY(page.player.IsPlaybacking());
        page.clickLine(14);
        QTRY_VERIFY(qAbs(page.second() - 7200) < 60 && !page.player.IsAbortToPlayback());
        QTRY_COMPARE(page.player.GetPlace(), page.player.GetOSDTime());
        page.clickLine(20); // nothing is recorded there: it plays on
        // Read right after the click, without polling: the place may not have jumped to 20:00 even
        // for a moment.
        QVERIFY(qAbs(page.player.GetPlace() - noon - 7200) < 60);
        page.click("m_pStopBtn");
        const int second = page.second();
        page.click("m_pSequenceBtn");
        QTRY_VERIFY(page.player.IsPlaybacking() && !page.player.IsAbortToPlayback());
        // One second is allowed for what has played since the button was clicked. Starting again
        // from noon would give a value near 0 instead of 7200.
        QVERIFY(page.second() >= second && page.second() <= second + 1);

        page.click("m_pStopBtn");
        page.clickLine(16); // starts there
        // A click on a recorded hour is enough to start a stopped player; no button is needed.
        QTRY_VERIFY(page.player.IsPlaybacking() && qAbs(page.second() - 4 * 3600) < 60);
        page.click("m_pStopBtn");
        page.clickLine(20); // nothing is recorded there
        QVERIFY(!page.player.IsPlaybacking());
        QCOMPARE(takeMessages(), QStringList());
    }

    void aNewStartTimeHoldsAfterAStop()
    {
        Page page;
        QTRY_VERIFY(page.player.IsPlaybacking() && !page.player.IsAbortToPlayback());
        // Unlike in the test above, where playing goes on at the place of the stop, a start time
        // that was set in the meantime wins: it begins at 13:00.
        page.bar->SetStartTime(QDateTime::fromSecsSinceEpoch(noon + 3600));
        QVERIFY(page.second() < 60); // it plays on
        page.click("m_pStopBtn");
        page.click("m_pSequenceBtn");
        QTRY_VERIFY(page.player.IsPlaybacking() && !page.player.IsAbortToPlayback());
        QVERIFY(qAbs(page.second() - 3600) < 60);
    }

    void anEventWithinALongerRecordingIsNotItsEnd()
    {
        site::Site::Instance()->Change<site::Recordings>("door", [](site::Recordings& recordings) {
            // The event from 12:10 to 12:20 starts last but ends long before the recording around
            // it. Whoever takes the end of the last file for the end of everything would find
            // nothing at 15:00.
            recordings.list = {{noon, noon + 6 * 3600, 0}, {noon + 600, noon + 1200, 1}};
        });
        Page page;
        QTRY_VERIFY(page.player.IsPlaybacking());
        page.click("m_pStopBtn");
        page.clickLine(15);
        QTRY_VERIFY(page.player.IsPlaybacking() && qAbs(page.second() - 3 * 3600) < 60);
    }

    void atTheEndItBeginsAgain()
    {
        Page page;
        QTRY_VERIFY(page.player.IsPlaybacking() && !page.player.IsAbortToPlayback());
        auto* line = page.findChild<KestGUIToolkit::CMultiTimeSlider*>();
        const QImage before = line->grab().toImage();
        page.player.SetPlaybackTime(noon + 3 * 3600);
        QTRY_VERIFY(line->grab().toImage() != before); // it follows
        // One second before the last recording ends, so that the end is reached by playing and not
        // by a seek.
        page.player.SetPlaybackTime(noon + 6 * 3600 - 1);
        QTRY_COMPARE(page.buttons(), QString("Reverse Sequence 1x"));
        takeMessages();
        page.click("m_pSequenceBtn");
        QTRY_VERIFY(page.player.IsPlaybacking() && !page.player.IsAbortToPlayback());
        // The first recording began at 23:00 the day before, but the page asked for one day:
        // playing begins at midnight or later, and before 3:00, where that recording ends.
        QVERIFY(page.second() >= -12 * 3600 && page.second() < -9 * 3600); // on this day

        page.click("m_pReverseBtn");
        QTRY_VERIFY(page.player.IsReversePlaybacking() && !page.player.IsAbortToPlayback());
        // The same for the other direction: one second after the first recording begins, playing
        // backwards runs out. The next click on the reverse button starts from the far end, in the
        // last hour before 18:00.
        page.player.SetPlaybackTime(noon - 13 * 3600 + 1);
        QTRY_COMPARE(page.buttons(), QString("Reverse Sequence 1x"));
        page.click("m_pReverseBtn");
        QTRY_VERIFY(page.player.IsPlaybacking() && !page.player.IsAbortToPlayback());
        QVERIFY(page.second() > 5 * 3600);
    }

    void theLineShowsWhatWasFound()
    {
        Page page;
        auto* line = page.findChild<KestGUIToolkit::CMultiTimeSlider*>();
        // Samples a row near the lower edge at hours 1 (type 0), 6 (nothing), 14 (type 1) and 20
        // (nothing). The colours are compared with each other only, so a new colour scheme doesn't
        // break the test.
        const auto colours = [&] { // of some hours of the day
            const QImage picture = line->grab().toImage();
            QStringList names;
            for (const int hour : {1, 6, 14, 20})
                names += picture.pixelColor(hour * line->width() / 24, line->height() - 3).name();
            return names;
        };
        // Taken before the search for files has answered, this is the colour of an empty line.
        const QString nothing = colours()[0];
        QCOMPARE(colours(), QStringList({nothing, nothing, nothing, nothing}));
        QTRY_VERIFY(page.player.IsPlaybacking());
        const QString timed = colours()[0], motion = colours()[2];
        QVERIFY(timed != nothing && motion != nothing && timed != motion);
        QCOMPARE(colours(), QStringList({timed, nothing, motion, nothing}));
        for (const bool isTagged : {true, false}) {
            site::Site::Instance()->Change<site::Tags>("door", [=](site::Tags& tags) {
                tags.tags.clear();
                // Seven tags from 7100 to 7280 seconds, around 14:00, so that the sampled pixel is
                // covered. In the second pass the loop adds none, and the colour has to return to
                // that of the recording.
                for (int second = 7100; isTagged && second < 7300; second += 30) tags.Add(noon + second, "Trolley");
            });
            page.player.GetTags()->SearchLabelFiles(site::Site::Instance()->FindCamera("door"), page.player.GetFiles());
            QTRY_COMPARE(colours()[2] != motion, isTagged);
        }
        page.click("m_pZoonOutBtn"); // it has a plus
        // The samples stay at the same pixels while the line shows less time. If it showed 6:00 to
        // 18:00, they would lie at 6:30, 9:00, 13:00 and 16:00: twice nothing, then twice type 1.
        QCOMPARE(colours(), QStringList({nothing, nothing, motion, motion}));
        page.click("m_pZoonInBtn"); // this one has a minus
        QCOMPARE(colours(), QStringList({timed, nothing, motion, nothing}));
        page.bar->ResetBar();
        QVERIFY(!page.player.IsEnable());
        QCOMPARE(colours(), QStringList({nothing, nothing, nothing, nothing}));
    }

    void newFilesTakeThePlaceOfOthersOrAreAddedToThem()
    {
        for (const bool resets : {true, false}) {
            Page page;
            page.bar->SetResetSpanOnFiles(resets);
            QTRY_VERIFY(page.player.IsPlaybacking()); // also what was recorded in the night
            // Asks for the afternoon only, while the line still holds the files of the whole day.
            page.player.StartPlayback(
                &page.picture, site::Site::Instance()->FindCamera("door"), noon, noon + 6 * 3600, noon);
            QTRY_COMPARE(page.player.GetFiles().size(), size_t(1));
            QTRY_VERIFY(page.player.IsPlaybacking());
            auto* line = page.findChild<KestGUIToolkit::CMultiTimeSlider*>();
            // Span and middle are set by hand, as the colours below are again taken at hour *
            // width / 24.
            line->SetSpanType(9);
            line->SetCurrentTime(QDateTime::fromSecsSinceEpoch(noon));
            const QImage picture = line->grab().toImage();
            const auto colour = [&](int hour) { return picture.pixel(hour * line->width() / 24, line->height() - 3); };
            // Hour 1 belongs to the first search alone. It is empty like hour 20 if new files
            // replace the old ones, and still coloured if they are added.
            QCOMPARE(colour(1) == colour(20), resets); // as where nothing is recorded
            QVERIFY(colour(14) != colour(20));
        }
    }

    void hitsAreShownUntilTheyAreForgotten()
    {
        Page page;
        QTRY_VERIFY(page.player.IsPlaybacking() && !page.player.IsAbortToPlayback());
        // A line that follows a playing picture changes by itself, and the images couldn't be
        // compared.
        page.player.Pause(true);
        auto* line = page.findChild<KestGUIToolkit::CMultiTimeSlider*>();
        const QImage before = line->grab().toImage();
        const Rewindo::CPlaybackFile hit(0, {}, RuleSearch::Motion, noon + 3600, noon + 7200, 0);
        page.player.GetRules()->ShowAgain({RuleSearch::Motion, {}, {}, {hit}});
        QVERIFY(line->grab().toImage() != before);
        page.player.GetRules()->Clear();
        QCOMPARE(line->grab().toImage(), before);
    }

    void itIsClosedByWhoeverHearsOfAStep()
    {
        auto page = std::make_unique<Page>();
        QTRY_VERIFY(page->player.IsPlaybacking() && !page->player.IsAbortToPlayback());
        page->player.Pause(true);
        QObject listener;
        // The page is destroyed inside the click on its own button, so neither bar nor player may
        // touch a member after this signal. The listener is the context of the connection and dies
        // before page does, which ends the connection in time.
        connect(&page->player, &CInstantPlaybackController::SignalPlayStateChanged, &listener, [&] { page.reset(); });
        page->findChild<QPushButton*>("m_pFrameBtn")->click();
        QVERIFY(!page);
    }

    void aDragAfterALossTellsNothingMore()
    {
        Page page;
        QTRY_VERIFY(page.player.IsPlaybacking() && !page.player.IsAbortToPlayback());
        auto* line = page.findChild<KestGUIToolkit::CMultiTimeSlider*>();
        QTest::mousePress(line, Qt::LeftButton, {}, {500, 12});
        site::Site::Instance()->SetOnline("door", false);
        // Some 590 ms of dragging, during which the loss of the camera reaches the player. The
        // events are built by hand so that they carry the left button as held down.
        for (int x = 501; x < 560; ++x) {
            QMouseEvent event(QEvent::MouseMove, QPointF(x, 12), Qt::NoButton, Qt::LeftButton, {});
            QApplication::sendEvent(line, &event);
            QTest::qWait(10);
        }
        QTRY_VERIFY(!page.player.IsPlaybacking());
        QTest::mouseRelease(line, Qt::LeftButton, {}, {560, 12});
        // Leaves time for a late second message; just the one about the loss is expected.
        QTest::qWait(100);
        QCOMPARE(takeMessages().size(), 1);
    }

    void sound()
    {
        Page page;
        const auto isSwitchable = [&] { return page.findChild<QPushButton*>("m_pVoiceBtn")->isEnabled(); };
        QVERIFY(!isSwitchable());
        QTRY_VERIFY(isSwitchable());
        // On first, then off, so the slider below finds the sound closed and has to open it.
        for (const bool isOn : {true, false}) {
            page.click("m_pVoiceBtn");
            QTRY_COMPARE(page.player.IsOpenSound(), isOn);
            QTRY_COMPARE(page.findChild<QPushButton*>("m_pVoiceBtn")->property("opened").toBool(), isOn);
        }
        page.findChild<QSlider*>()->setValue(50000); // whoever turns it up wants to hear it
        QVERIFY(page.player.IsOpenSound());
        QCOMPARE(int(page.player.GetVolume()), 50000);
        page.player.SetVolume(20000); // elsewhere, for the same camera
        QTRY_COMPARE(page.findChild<QSlider*>()->value(), 20000);
        page.click("m_pReverseBtn");
        QTRY_VERIFY(!isSwitchable());
    }

    void timeToLookBack()
    {
        Page page;
        auto* times = page.findChild<QComboBox*>("m_pComboBox");
        QSignalSpy chosen(page.bar, &CStreamPlayBackStateBarSupportTimeSlider::SignalPlaybackTimeChanged);
        page.bar->SelectPlaybackTime(300);
        QCOMPARE(times->currentText(), QString("5min"));
        QCOMPARE(chosen.size(), 0);
        times->setCurrentIndex(4);
        // value(0) yields an empty default if no signal came, so the test fails with 0 instead of
        // reading past the end.
        QCOMPARE(chosen.value(0).value(0).toInt(), 900);
    }

    void hostsChooseWhatIsOffered()
    {
        using Bar = CStreamPlayBackStateBarSupportTimeSlider;
        Page page;
        QTRY_VERIFY(page.player.IsPlaybacking() && !page.player.IsAbortToPlayback());
        const std::pair<void (Bar::*)(bool), const char*> rows[]{{&Bar::SetPlaybackTimeVisible, "m_pComboBox"},
            {&Bar::SetFullScreenButtonVisible, "m_pFullScreenBtn"}, {&Bar::SetSpeedControlsVisible, "m_pSpeedUpBtn"}};
        // Hidden first, then shown again: the loop ends with the full screen button visible, which
        // the click below needs.
        for (const bool isOffered : {false, true}) {
            for (const auto& [offer, name] : rows) {
                (page.bar->*offer)(isOffered);
                QVERIFY2(page.findChild<QWidget*>(name)->isVisible() == isOffered, name);
            }
            page.player.SetSyncPlayback(!isOffered); // together with others it plays forwards only
            QCOMPARE(page.player.IsControlVisible(PlaybackMenuParam::BackPlay), isOffered);
        }
        QSignalSpy clicks(page.bar, &Bar::SignalClickedFullScreen);
        page.click("m_pFullScreenBtn");
        QCOMPARE(clicks.size(), 1);
    }
};

// The class with Q_OBJECT stands in a .cpp file, which is why its moc output has to be included
// after it.
QTEST_MAIN(PlaybackBarTest)
#include "PlaybackBarTest.moc"
