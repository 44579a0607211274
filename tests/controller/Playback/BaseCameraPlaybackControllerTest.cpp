/*
 * Drives a camera playback controller through a real window, as a user and a host program would,
 * and checks what it shows, signals, saves, logs and tells. Before a test the site is loaded anew,
 * and tests then change its rights, faults, settings and connection while the player runs. Pane
 * ties one window to one player and writes chosen signals as words into a list. Its play() and
 * hears() wait until that list equals an expected text and then empty it, so words left over from
 * an earlier step make the next wait fail. Messages to the user gather outside the panes, and
 * takeMessages() has to drain them before the next count.
 */
#include "Hubstore/Hubstore.h"
#include "Mediora/PlayLocalFile.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/LiveStream.h"
#include "Site/Recordings.h"
#include "Site/SavedFiles.h"
#include "Support/FullDisk.h"
#include "Support/HangingDrive.h"
#include "Support/LoadSite.h"
#include "Support/Logged.h"
#include "Support/Messages.h"
#include "Support/SetRight.h"
#include "controller/Playback/BaseCameraWithSearchController.h"
#include "controller/Playback/SearchCameraFileController.h"
#include <QScreen>
#include <QSignalSpy>
#include <QTest>

using namespace KestPlayWindow;

// Times in the tests are seconds after this one, so 2400 means 12:40 UTC.
static const int64_t noon = 1767268800; // 2026-01-01 12:00 UTC

// A window that plays an hour of a camera, and a gap in it.
struct Pane : QWidget {
    // The camera is looked up in the loaded site, so a Pane can only be made after init(). The
    // signals are connected before anything plays, so that no start is missed.
    explicit Pane(const char* cameraID = "door") : camera(site::Site::Instance()->FindCamera(cameraID))
    {
        resize(640, 360);
        show();
        player.SetDisplayWnd(this);
        hear(&CBaseCameraPlaybackController::SignalPlaybackStarted, "started");
        hear(&CBaseCameraPlaybackController::SignalSwitchFile, "there");
        hear(&CBaseCameraPlaybackController::SignalPlaybackStopped, "stopped");
    }
    // Adds one word for each emission and drops the signal's arguments. A test may call it later
    // for a further signal, whose words then land in the same list and must be counted by the next
    // hears().
    template <class Signal> void hear(Signal signal, const char* text)
    {
        connect(&player, signal, this, [=] { heard += text; });
    }
    bool bind()
    {
        // The records cover 0 to 1800 and 2400 to 3600, which leaves a gap of ten minutes. Tests
        // pick their seconds by these borders: 1799 is the end of the first file, 2000 lies in the
        // gap, and 3600 is already behind everything.
        Rewindo::CDVRContinuousFile first(0, "1", 1, noon, noon + 1800, 0),
            second(1, "2", 1, noon + 2400, noon + 3600, 0);
        return player.SetPlaybackParams(camera, {&first, &second}, false, true);
    }
    bool play(int second, bool isReverse = false)
    {
        // Binds on first use only. A test that needs a bound player which doesn't play yet calls
        // bind() itself.
        if (!player.IsEnable() && !bind()) return false;
        const time_t time = noon + second;
        // An accepted order is not enough: the start must also be the one word heard since the
        // list was last emptied. A "there" or "stopped" that nobody has waited for makes this
        // false.
        return (isReverse ? player.StartReversePlayback(time, false) : player.StartSequencePlayback(time, true))
            && hears("started");
    }
    bool hears(const QString& text)
    {
        // The whole list has to match, so "time time" means two signals and no other. The
        // condition is tested before events are run, and then again while the event loop delivers
        // queued signals, for up to 15 seconds.
        const bool isHeard = QTest::qWaitFor([&] { return heard.join(' ') == text; }, 15000);
        if (!isHeard) qWarning("%s instead of %s", qPrintable(heard.join(' ')), qPrintable(text));
        // Emptied after a failure too, so each wait starts from nothing.
        heard.clear();
        return isHeard;
    }
    bool hurry() { return player.SetPlaybackSpeed(4); } // nobody has to see what comes until then
    int second() const { return int(player.GetOSDTime() - noon); }
    bool standsStill() const // at the picture that was ordered
    {
        // An accepted order may still be under way, so this waits until a picture can be taken, no
        // abort is pending and the player is paused or in single frames. It gives up after the
        // five seconds that qWaitFor has by default.
        return QTest::qWaitFor([this] {
            const bool isThere = canUse(PlaybackMenuParam::Screenshot) && !player.IsAbortToPlayback();
            return isThere && (player.IsPause() || player.IsFrame());
        });
    }
    QImage look() const
    {
        // Gives the picture time to reach the screen, since the grab below reads the screen and
        // not the player.
        QTest::qWait(50);
        return screen()->grabWindow(winId()).toImage();
    }
    bool canUse(int control) const { return player.IsControlVisible(control) && player.IsControlEnabled(control); }

    kest7310::ICamera* const camera;
    CBaseCameraWithSearchController player{this, false};
    QStringList heard;
};

// Qt Test runs the private slots one after another, with init() before and cleanup() after each of
// them and each data row. A slot ending in _data only supplies the rows for the test of the same
// name.
class BaseCameraPlaybackControllerTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

private slots:
    void initTestCase()
    {
        InitPlayWindowHost(nullptr, std::make_shared<hubstore::CLocalDataManagerDelegate>()); // it has a catalogue
    }
    void init()
    {
        // LoadSite() answers with a text that must be empty. Three cameras share the name Gate, so
        // messages that begin with "Gate" show the name and not the ID. The door and the yard hang
        // on one recorder, which the test of backward playback needs.
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"},
                                          {"id": "short", "name": "Recorder",
                                           "recorder": {"timeLimit": 1, "tags": false, "motionSearch": false,
                                                        "lineCrossingSearch": true, "privacyMask": false}}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Gate", "deviceID": "recorder"},
                           {"id": "yard", "name": "Yard", "deviceID": "recorder"},
                           {"id": "limited", "name": "Gate", "deviceID": "short"},
                           {"id": "secret", "name": "Gate", "deviceID": "recorder"}]}]})"),
            QString());
        // The camera "secret" can't be played back at all, while "limited" plays but may not
        // capture, clip, sound or lift its mask. whatTheUserIsTold() rests on this split.
        setRight(Right::RemotePlayback, "secret", false);
        setRight(Right::Capture, "limited", false);
        setRight(Right::Clip, "limited", false);
        setRight(Right::Sound, "limited", false);
        setRight(Right::PrivacyMask, "limited", false);
        // Drops whatever loading has told, so that tests can count messages from zero.
        takeMessages();
    }
    void cleanup()
    {
        Fundo::CSingleton<MediaFiler>::Instance()->Finish(); // no file is told in the next test
        // Has to follow Finish(): the files are done first, and what they have queued is then
        // delivered here, while it still belongs to this test.
        QCoreApplication::processEvents();
        QCOMPARE(idleFaults(), QString());
    }

    void aHostDrawsBesideTheWindow()
    {
        // Static, so that the callback can reach it without capturing anything, and atomic, so
        // that it may be called from another thread.
        static std::atomic<int> drawn;
        Pane pane;
        QVERIFY(pane.play(0));
        pane.player.RegisterDrawFun([](long, HDC, void*) { ++drawn; }, nullptr, 0);
        Mediora::Sharp frame;
        frame.points = {{0, 0}, {9, 9}};
        // The host's drawing must go on both with a zoom frame and after the frame was taken away,
        // which is the empty list.
        for (const auto& shapes : {QVector<Mediora::Sharp>{frame}, QVector<Mediora::Sharp>{}}) {
            pane.player.OnDrawDigitalZoom(shapes);
            // Reset after the shapes were handed over, so that only a drawing that comes later
            // counts.
            drawn = 0;
            QTRY_VERIFY(drawn);
        }
    }

    void lastOfManySeeksWins_data()
    {
        QTest::addColumn<bool>("isPaused");
        QTest::newRow("playing") << false;
        QTest::newRow("paused") << true;
    }
    void lastOfManySeeksWins()
    {
        // One hundred seeks go out about 2 ms apart, to 10, 20 and so on up to 1000. Each has to
        // be accepted, but only the last must decide where the player ends.
        QFETCH(bool, isPaused);
        Pane pane;
        QVERIFY(pane.play(0));
        if (isPaused) QVERIFY(pane.player.Pause(true));
        QElapsedTimer timer;
        timer.start();
        for (int i = 1; i <= 100; ++i) {
            QVERIFY(pane.player.SetPlaybackTime(noon + i * 10));
            QTest::qWait(2);
        }
        // While it plays, the clock may already have moved on by a second when it is read.
        QTRY_VERIFY(pane.second() == 1000 || pane.second() == 1001);
        // The list was emptied by play(), so it holds the words of the seeks that were really
        // carried out. If 400 ms have passed, 400 / 40 + 2 allows 12 of them, and fewer than 4
        // would mean that the picture doesn't follow the drag.
        QVERIFY(pane.heard.size() >= 4 && pane.heard.size() <= timer.elapsed() / 40 + 2); // 25 a second
        // Long enough for a seek that was overtaken to show up late and pull the position back.
        QTest::qWait(400);
        QVERIFY(pane.second() >= 1000 && pane.second() < 1003);
        // Seeking must not change whether the player is paused, nor which of its controls can be
        // used.
        QCOMPARE(pane.player.IsPause(), isPaused);
        QCOMPARE(pane.canUse(PlaybackMenuParam::Pause), !isPaused);
    }

    void streamLostWhileTheLineIsDragged()
    {
        Pane pane;
        QVERIFY(pane.play(0));
        for (int i = 1; i <= 100; ++i) {
            // The camera goes away just before the order for second 500. The later orders may be
            // refused, so their results aren't checked.
            if (i == 50) m_site->SetOnline("door", false);
            pane.player.SetPlaybackTime(noon + i * 10);
            QTest::qWait(2);
        }
        QTRY_COMPARE(pane.heard.last(), QString("stopped"));
        // Fifty more orders follow the loss, yet the user is told once.
        QCOMPARE(takeMessages().size(), 1);
        const int second = pane.second();
        // The position must stay where pictures last came from. 510 leaves room for one step
        // beyond the loss, while 1000 would be the last order, which never was shown.
        QVERIFY(second > 0 && second <= 510);
        QVERIFY(pane.canUse(PlaybackMenuParam::Play));

        m_site->SetOnline("door", true);
        // Drops the words of the drag and of the stop, or play() would not find "started" alone.
        pane.heard.clear();
        QVERIFY(pane.play(pane.second())); // goes on where the picture stood
        QVERIFY(pane.second() - second <= 1);
    }

    void refusedSeeksChangeNothing()
    {
        Pane pane;
        // Nothing is bound yet, so there is nowhere to seek.
        QVERIFY(!pane.player.SetPlaybackTime(noon));
        QVERIFY(pane.play(0));
        // Connected only after the start, so that the times told while starting aren't counted.
        pane.hear(&CBaseCameraPlaybackController::SignalUpdateOSDTime, "time");
        QVERIFY(!pane.player.SetPlaybackTime(-1));
        // The end of a record is exclusive: 3599 can still be played, 3600 can't.
        QVERIFY(!pane.player.SetPlaybackTime(noon + 3600)); // behind the last record
        // Two refusals, two words: each one has to tell the present time again, though nothing has
        // moved. hears() looks before it runs the event loop, so times of the ongoing playback
        // don't get in between.
        QVERIFY(pane.hears("time time"));
        QCOMPARE(takeMessages(), QStringList());
    }

    void gapsAreJumpedOver()
    {
        Pane pane;
        QVERIFY(pane.play(0));
        // Second 2000 lies between the records, so the player must land on the begin of the next
        // one, 2400.
        QVERIFY(pane.player.SetPlaybackTime(noon + 2000));
        QVERIFY(pane.hears("there"));
        QCOMPARE(pane.second(), 2400);
        pane.hear(&CBaseCameraPlaybackController::SignalUpdateOSDTime, "time");
        QVERIFY(pane.hears("time")); // it goes on, and time lines with it
    }

    void orderOfABusyPlayerWaits()
    {
        Pane pane;
        QVERIFY(pane.play(0));
        // The next seek of this camera takes 300 ms, once. In a fault the call and its camera or
        // device come first, then the delay in milliseconds, then module and code of an error.
        m_site->AddFault({"SeekRecord", "door", 300, {}, 1});
        QVERIFY(pane.player.SetPlaybackTime(noon + 100));
        // The order is accepted while the seek still runs, but takes effect only when it is done.
        // That is why IsFrame() is false at first and true after "there".
        QVERIFY(pane.player.Frame());
        QVERIFY(!pane.player.IsFrame());
        QVERIFY(pane.hears("there"));
        QTRY_VERIFY(pane.player.IsFrame());
        QVERIFY(pane.second() == 100 || pane.second() == 101);
        QVERIFY(!pane.player.Pause(true)); // not in single frames
        // Leaves the single frames, which is needed before a pause is accepted again.
        QVERIFY(pane.player.Normal());
        QVERIFY(pane.player.IsNormalPlaying());

        // Stands still in the last second of the first record, so that a few frames lead over its
        // end.
        QVERIFY(pane.player.SetPlaybackTime(noon + 1799) && pane.hears("there") && pane.player.Pause(true));
        bool isOrdered = false;
        QSet<int> told;
        // Waits for the first state in which no picture can be taken, which is the moment the next
        // record is being opened, and orders a seek from within the signal. The exchange lets this
        // happen once only, and the states before it don't use it up.
        connect(&pane.player, &CBaseCameraPlaybackController::SignalPlayStateChanged, &pane, [&] {
            if (pane.canUse(PlaybackMenuParam::Screenshot) || std::exchange(isOrdered, true)) return;
            // Forgets the times told up to here. The set already holds 200, so the comparison
            // below fails as soon as another second is told after the order.
            told = {200}; // it opens the next record
            QVERIFY(pane.player.SetPlaybackTime(noon + 200));
        });
        connect(&pane.player, &CBaseCameraPlaybackController::SignalUpdateOSDTime, &pane,
            [&](time_t time) { told += int(time - noon); });
        // Opening takes 800 ms, which leaves time for the seek to arrive in the middle of it. The
        // 25 frames run past second 1800 and so make the player open the second record.
        m_site->AddFault({"OpenRecord", "door", 800, {}, 1});
        for (int i = 0; i < 25; ++i) QVERIFY(pane.player.Frame());
        QVERIFY(pane.hears("there"));
        // Neither 1799, where the picture still stood, nor 2400, where the opened record begins,
        // may be told once 200 was ordered.
        QCOMPARE(told, QSet<int>{200}); // not where it still was
        QCOMPARE(takeMessages(), QStringList());
    }

    void speedStaysAsItWasSetLast()
    {
        Pane pane;
        QVERIFY(pane.play(0));
        // The explicit speed replaces the one that Fast() has chosen, and the refused 5 leaves the
        // 3 in place.
        QVERIFY(pane.player.Fast() && pane.player.SetPlaybackSpeed(3));
        QVERIFY(!pane.player.SetPlaybackSpeed(5));
        QVERIFY(pane.player.SetPlaybackTime(noon + 100));
        QVERIFY(pane.hears("there"));
        QCOMPARE(pane.player.GetPlaybackSpeed(), 3);
        // Normal speed is 0, and it has to outlast a seek just as the 3 did.
        QVERIFY(pane.player.Normal());
        QVERIFY(pane.player.SetPlaybackTime(noon + 200));
        QVERIFY(pane.hears("there"));
        QCOMPARE(pane.player.GetPlaybackSpeed(), 0);
    }

    void framesAreSteppedFromAPause()
    {
        Pane pane;
        // Starts at 100, so that there are pictures on both sides to step to.
        QVERIFY(pane.play(100) && pane.hurry());
        QTRY_VERIFY(pane.second() >= 101);
        QVERIFY(pane.player.Normal());
        QTest::qWait(100); // somewhere in a second
        QVERIFY(pane.player.Pause(true));
        // Frames are compared as pictures, because the clock counts whole seconds and can't tell
        // two neighbours apart.
        const QImage first = pane.look();
        // Yields an empty picture if the step is refused or doesn't come to rest, so that a
        // failure can't pass for a frame.
        const auto step = [&](bool isReverse) {
            const bool isDone = pane.player.Step(isReverse) && pane.standsStill();
            return isDone ? pane.look() : QImage();
        };
        // Counted from the first picture as 0, the steps go to 1, 0, -1, 0 and 1. Each place must
        // show the same picture whichever side it is reached from.
        const QImage next = step(false);
        QVERIFY(!next.isNull() && next != first);
        QCOMPARE(step(true), first);
        const QImage before = step(true);
        QVERIFY(before != first && before != next);
        QCOMPARE(step(false), first);
        QCOMPARE(step(false), next);
        // Both orders are given without waiting: from 1 to 2 and back to 1, so the picture is
        // "next" again. None of the steps may get lost.
        QVERIFY(pane.player.Step(false) && pane.player.Step(true) && pane.standsStill()); // before the first is there
        QCOMPARE(pane.look(), next);

        // From 1 three steps back lead to -2, and the single step forward then to -1, which is
        // "before".
        QVERIFY(pane.player.Step(true) && pane.player.Step(true) && pane.player.Step(true)); // faster than it is
        QVERIFY(pane.standsStill() && pane.player.Step(false) && pane.standsStill());
        QCOMPARE(pane.look(), before);
        // The seek overtakes the step that is still under way, so the player ends at 300. The
        // direction of that step stays, as the last check shows.
        QVERIFY(pane.player.Step(true) && pane.player.SetPlaybackTime(noon + 300)); // which counts
        QVERIFY(pane.standsStill());
        QCOMPARE(pane.second(), 300);
        QVERIFY(pane.player.IsReversePlaybacking());
    }

    void aPausedPictureLosesOnlyItsMask_data()
    {
        QTest::addColumn<bool>("isReverse");
        QTest::newRow("forwards") << false;
        QTest::newRow("backwards") << true;
    }
    void aPausedPictureLosesOnlyItsMask()
    {
        QFETCH(bool, isReverse);
        // Covers the left half of the picture. It is set before the pane opens the record.
        m_site->Change<site::Recordings>("door", [](site::Recordings& recordings) { recordings.mask = {0, 0, .5, 1}; });
        Pane pane;
        QVERIFY(pane.play(100, isReverse));
        QTest::qWait(200);
        QVERIFY(pane.player.Pause(true));
        const QImage masked = pane.look();
        const int second = pane.second();
        // Plays the record anew without the mask from the place of the paused picture. It must be
        // the very same frame, or the uncovered half would differ as well.
        QVERIFY(pane.player.RestartPrivacyPlayback(true, pane.player.GetPlace()));
        // No second pause is ordered: the player has to find back to it by itself after the
        // restart.
        QTRY_VERIFY(pane.player.IsPause() && pane.standsStill());
        const QImage whole = pane.look();
        // The mask ends at column 320 of 640. The columns 318 to 321 are left out, since the edge
        // may be blurred there.
        const QRect left(0, 0, 318, 360), right(322, 0, 318, 360);
        QVERIFY(whole.copy(left) != masked.copy(left));
        QCOMPARE(whole.copy(right), masked.copy(right));
        QCOMPARE(pane.second(), second);
        QCOMPARE(pane.player.IsReversePlaybacking(), isReverse);
    }

    void furtherWindowsShowTheSamePicture()
    {
        Pane pane;
        QWidget further;
        further.resize(pane.size());
        further.show();
        // Refused while nothing plays, and accepted once it does.
        QVERIFY(!pane.player.AddDisplayWindow(1, &further));
        QVERIFY(pane.play(0));
        // Paused, so that both windows can be grabbed one after the other and still show the same
        // frame.
        QVERIFY(pane.player.Pause(true));
        QVERIFY(pane.player.AddDisplayWindow(1, &further));
        const auto look = [&] { return further.screen()->grabWindow(further.winId()).toImage(); };
        QTRY_COMPARE(look(), pane.look());
        // Second 2700 lies in the second record, so the further window has to survive a change of
        // file.
        QVERIFY(pane.player.SetPlaybackTime(noon + 2700)); // another one
        QVERIFY(pane.hears("there"));
        QTRY_COMPARE(look(), pane.look());
        QVERIFY(pane.player.RestartPrivacyPlayback(true, pane.player.GetPlace())); // by another player
        QTRY_VERIFY(pane.player.IsPause() && pane.standsStill());
        // Seeking must work while the further window is hidden, and the window must show the
        // present picture when it comes back, not the one it was hidden with.
        further.hide();
        QVERIFY(pane.player.SetPlaybackTime(noon + 900));
        QTRY_COMPARE(pane.second(), 900);
        QVERIFY(pane.standsStill());
        further.show();
        QTRY_COMPARE(look(), pane.look());
        // After this the further window gets no more pictures, so a seek makes the two differ.
        pane.player.RemoveDisplayWindows();
        QVERIFY(pane.player.SetPlaybackTime(noon + 300));
        QTRY_COMPARE(pane.second(), 300);
        QTRY_VERIFY(look() != pane.look());
        QVERIFY(pane.player.AddDisplayWindow(1, &further));
        pane.player.StopPlayback();
        // The stop must hand the window back, so that Qt may paint in it again.
        QTRY_VERIFY(further.updatesEnabled());
    }

    void anotherControllerGoesOn()
    {
        using Player = CBaseCameraPlaybackController;
        // Each order brings a player into another state: fast with sound and a clip, backwards,
        // paused, in single frames, or stopped.
        const std::function<bool(Player&)> orders[]{[](Player& player) {
                                                        return player.SetPlaybackSpeed(1) && player.OpenSound()
                                                            && player.SetVolume(500) && player.StartClips();
                                                    },
            [](Player& player) { return player.StartReversePlayback(noon + 900); },
            [](Player& player) { return player.Pause(true); }, [](Player& player) { return player.Frame(); },
            [](Player& player) {
                player.StopPlayback();
                return true;
            }};
        // Leaves out the time, which runs on while the two are compared, and the volume, which
        // only counts with sound. Both are checked on their own below.
        const auto look = [](const PlaybackStatus& is) {
            return QList<int>{is.bPlaying, is.bReverse, is.bPause, is.bFrame, is.bClips, is.bSound, is.iSpeed};
        };
        for (const auto& order : orders) {
            Pane first, next;
            // The second player is bound but doesn't play, so the restored status alone has to
            // start it.
            QVERIFY(first.play(900) && next.bind());
            first.player.SetFishEyeMountType(domeview::MountType::Wall);
            QVERIFY(order(first.player));
            // Waits until the order is carried out, or the status would describe a state between
            // two others.
            QTRY_VERIFY(!first.player.IsAbortToPlayback());
            const PlaybackStatus status = first.player.GetPlaybackStatus();
            // The first must stop before the second takes over, because backward playback is
            // refused while another pane on the recorder holds it.
            first.player.StopPlayback();
            QVERIFY(next.player.RestorePlaybackStatus(status));
            QTRY_COMPARE(look(next.player.GetPlaybackStatus()), look(status));
            // A stopped player has no time to compare. Otherwise five seconds are allowed for what
            // plays on during the handover.
            QTRY_VERIFY(!status.bPlaying || qAbs(next.player.GetOSDTime() - status.tmOSD) <= 5);
            if (status.bSound) QCOMPARE(next.player.GetVolume(), status.wVolume);
            // Holds for the stopped state too: the mount type belongs to the status, not to the
            // running playback.
            QCOMPARE(next.player.GetFishEyeMountType(), domeview::MountType::Wall);
        }
        PlaybackStatus status;
        status.bPlaying = status.bFrame = status.bSound = status.bClips = true;
        status.tmOSD = noon + 900;
        // The status needs several changes of state to restore, and the window is destroyed during
        // the first, the second and so on up to the fifth. The player dies inside its own signal,
        // and neither the emission nor RestorePlaybackStatus() may touch it afterwards.
        for (int change = 1; change <= 5; ++change) { // at which somebody closes the window
            auto next = std::make_unique<Pane>();
            QVERIFY(next->bind());
            int left = change;
            // The test object is the context here and not the pane, since the handler destroys the
            // pane.
            connect(&next->player, &Player::SignalPlayStateChanged, this, [&] {
                if (--left == 0) next.reset();
            });
            next->player.RestorePlaybackStatus(status);
            // Fails as well if there are fewer changes than counted on, for then the window is
            // never closed.
            QTRY_VERIFY(!next);
        }
        takeMessages();
    }

    void aRefusedHandoverLeavesNothing()
    {
        Pane pane;
        QVERIFY(pane.play(100));
        // Keeps the player busy for 300 ms, so that the handover has to wait for its turn.
        m_site->AddFault({"SeekRecord", "door", 300, {}, 1});
        QVERIFY(pane.player.SetPlaybackTime(noon + 200));
        // Once it has its turn, the start fails. The order itself was accepted before, so the
        // failure shows only as a message.
        m_site->AddFault({"StartPlayback", "door", 0, {50, 10}, 1});
        PlaybackStatus status;
        status.bPlaying = status.bClips = true;
        status.tmOSD = noon + 900;
        QVERIFY(pane.player.RestorePlaybackStatus(status)); // when the player isn't busy any more
        QTRY_VERIFY(!findMessages().isEmpty());
        takeMessages();
        pane.heard.clear();
        QVERIFY(pane.play(300, true));
        // The failed handover had wanted a clip. That wish must be gone and not take hold at the
        // next start.
        QVERIFY(!pane.player.IsClips());

        // Both lie far outside the speeds there are. The handover must still succeed, and the
        // status must then tell the speed the player really has, not the one that was asked for.
        for (const int speed : {-1000, 1000}) { // nothing plays like that
            status.iSpeed = speed;
            QVERIFY(pane.player.RestorePlaybackStatus(status) && pane.hears("started"));
            const auto tells = [&] { return pane.player.GetPlaybackStatus().iSpeed; };
            QTRY_COMPARE(tells(), pane.player.GetPlaybackSpeed());
        }
        // The clip begins some time after "started", so it is waited for.
        QTRY_VERIFY(pane.player.IsClips());
        // A status without a clip must also end one that is running.
        status.bClips = false;
        QVERIFY(pane.player.RestorePlaybackStatus(status) && pane.hears("started"));
        QVERIFY(!pane.player.IsClips());
        status.bClips = true;
        QVERIFY(pane.player.RestorePlaybackStatus(status));
        // The clip is still only a wish at this point, and stopping has to drop it, so that the
        // next start begins none.
        pane.player.StopPlayback(); // before its first picture
        QVERIFY(pane.hears("stopped") && pane.play(300));
        QVERIFY(!pane.player.IsClips());
    }

    void jumpsByNumberAndFramesOfTheDevice()
    {
        Pane pane;
        time_t seen = 0;
        // Both are refused while nothing plays.
        QVERIFY(!pane.player.SetPlaybackByFile(0) && !pane.player.SDKFrame(seen));
        QVERIFY(pane.play(0));
        // Files are counted from 0, so 1 is the second record, which begins at 2400.
        QVERIFY(pane.player.SetPlaybackByFile(1) && pane.hears("there"));
        QVERIFY(pane.second() >= 2400);
        // May be refused until the player is ready, hence the repeated tries. The time of the
        // frame comes back in "seen".
        QVERIFY(QTest::qWaitFor([&] { return pane.player.SDKFrame(seen); }));
        QVERIFY(seen >= noon + 2400 && pane.standsStill() && pane.player.IsSDKFrame());
        QVERIFY(pane.player.CancelSDKFrame());
        QTRY_VERIFY(pane.player.IsNormalPlaying());
        // Leaving the single frames may have added words, which would spoil the wait for "there".
        pane.heard.clear();
        QVERIFY(pane.player.SetPlaybackTime(noon + 2600) && pane.hears("there"));
        QVERIFY(pane.player.IsNormalPlaying());
        // There are only the files 0 and 1. The user is told once.
        QVERIFY(!pane.player.SetPlaybackByFile(2));
        QCOMPARE(takeMessages().size(), 1);
    }

    void whoeverPlaysSeveralTogetherChoosesTheSpeed()
    {
        Pane pane;
        QVERIFY(pane.play(0));
        pane.player.SetSyncPlayback(true);
        // Sets the speed on the playback object itself, past the controller, as a group does. The
        // controller must take it over, or the next seek would bring back its former speed.
        QVERIFY(pane.player.GetPlayback()->SetSpeedTo(2, true));
        pane.player.SetSyncPlayback(false); // alone it goes on as it was
        QVERIFY(pane.player.SetPlaybackTime(noon + 100) && pane.hears("there"));
        QCOMPARE(pane.player.GetPlaybackSpeed(), 2);
    }

    void soundComesBackOnceAfterAChangeOfDirection()
    {
        Pane pane;
        QVERIFY(pane.play(100));
        QVERIFY(pane.player.OpenSound() && pane.player.SetVolume(500));
        // Changing the direction takes the sound away but must not forget that it was open, nor
        // how loud.
        QVERIFY(pane.play(200, true));
        QVERIFY(!pane.player.IsSupportAudio()); // backwards nothing is heard
        QVERIFY(pane.play(100));
        QVERIFY(pane.player.IsOpenSound() && pane.player.IsSupportAudio());
        QCOMPARE(pane.player.GetVolume(), uint16_t(500));
        // Now it was closed on purpose, so the seek may not bring it back.
        pane.player.CloseSound();
        QVERIFY(pane.player.SetPlaybackTime(noon + 300));
        QVERIFY(pane.hears("there"));
        QVERIFY(!pane.player.IsOpenSound());
    }

    void oneCameraPlaysBackwards()
    {
        Pane yard("yard");
        {
            Pane door;
            QVERIFY(door.play(100, true));
            QVERIFY(yard.play(100));
            // A paused pane still holds the backward playback, so the other is refused in both
            // cases, each time with one message.
            for (const bool isPaused : {false, true}) { // the other one
                QVERIFY(door.player.Pause(isPaused));
                QVERIFY(!yard.player.StartReversePlayback(noon + 100, false));
                QCOMPARE(takeMessages().size(), 1);
            }
            // The refusal leaves both as they were: the yard goes on forwards.
            QVERIFY(yard.player.IsSequencePlaybacking() && door.player.IsReversePlaybacking());
        }
        QVERIFY(yard.play(100, true)); // the other one has gone
        Pane door;
        QVERIFY(yard.play(100));
        // From second 1 backwards the begin of the records is reached at once, which stops the
        // door. Its window stays open, yet the yard may play backwards again.
        QVERIFY(door.play(1, true) && door.hurry()); // the other one plays forwards again
        QVERIFY(door.hears("stopped"));
        QVERIFY(yard.play(100, true)); // the other one is at its beginning
    }

    void whatTheUserIsTold()
    {
        Pane secret("secret"), limited("limited"), door;
        QVERIFY(!secret.play(0));
        QCOMPARE(takeMessages().size(), 1); // no right

        QVERIFY(limited.play(0));
        QVERIFY(!limited.player.OpenSound());
        QCOMPARE(takeMessages().size(), 1);
        QVERIFY(!limited.player.Capture() && !limited.player.StartClips());
        QVERIFY(!takeMessages().isEmpty());
        QVERIFY(!limited.player.RestartPrivacyPlayback(true, noon));
        QCOMPARE(takeMessages().size(), 1);
        // Nothing here orders a pause. It comes on its own, with exactly one more message.
        QTRY_VERIFY(limited.player.IsPause());
        QCOMPARE(takeMessages(), QStringList("Gate Kest-7310_Client.35af2e5612ca495d85e468991fe1f653.msg"));
        // The right is asked for at each order and not only at the start, so both jumps are
        // refused from now on.
        setRight(Right::RemotePlayback, "limited", false); // while it plays
        QVERIFY(!limited.player.SetPlaybackTime(noon + 100) && !limited.player.SetPlaybackByFile(1));
        QVERIFY(!takeMessages().isEmpty());

        // Runs the last second out. The end of the records stops the playback and is told once.
        QVERIFY(door.play(3599) && door.hurry());
        QVERIFY(door.hears("stopped"));
        QCOMPARE(takeMessages(), QStringList("Gate PlaybackCompleted"));

        QVERIFY(!door.player.StartSequencePlayback(noon + 3600, true));
        const QStringList nothingThere = takeMessages();
        QVERIFY(nothingThere.size() == 1 && nothingThere[0].contains("NothingRecorded"));
    }

    void aLatePauseWithOthersHidesNoControl()
    {
        Pane pane;
        QVERIFY(pane.play(0) && pane.canUse(PlaybackMenuParam::Pause));
        // Sent straight through the player's own signal, as if a group that the pane no longer
        // belongs to had paused late.
        emit pane.player.SignalPlaybackEvent(CPlaybackRemoteEvent(CPlaybackRemoteEvent::SyncPaused));
        QVERIFY(pane.canUse(PlaybackMenuParam::Pause));
    }

    void consequencesOfALossAreNotTold()
    {
        Pane pane;
        QVERIFY(pane.bind());
        // Lets one start fail with the given error and counts what the user is told. It gives -1
        // if the start didn't end in "stopped", which no expected count can match.
        const auto messagesOf = [&](int module, int code) {
            m_site->AddFault({"StartPlayback", "door", 1, {module, code}, 1});
            const bool isFailed = pane.player.StartSequencePlayback(noon, true) && pane.hears("stopped");
            return isFailed ? takeMessages().size() : -1;
        };
        QCOMPARE(messagesOf(50, 2206), 1);
        // Right after 2206 the codes 1 and 2 of the same module say nothing new, so they stay
        // silent.
        for (const int consequence : {1, 2}) QCOMPARE(messagesOf(50, consequence), 0);
        // The same code from another module is a matter of its own and is told.
        QCOMPARE(messagesOf(4, 1), 1);
        QCOMPARE(messagesOf(50, 2206), 1);
        QCOMPARE(messagesOf(50, 3), 1);
        // Code 1 was silent above, but here code 3 came before it instead of 2206. What is told
        // depends on the order of the errors.
        QCOMPARE(messagesOf(50, 1), 1);
        QCOMPARE(messagesOf(62, 1), 0);
    }

    void asksForTheStreamKey()
    {
        Pane pane;
        QVERIFY(pane.bind());
        pane.hear(&CBaseCameraPlaybackController::signalInputStreamKey, "key");
        // This error leads to a question for the key: "key" is all that is heard, with no
        // "started" and no "stopped".
        m_site->AddFault({"StartPlayback", "door", 1, {65, 104}, 1});
        QVERIFY(pane.player.StartSequencePlayback(noon, true));
        QVERIFY(pane.hears("key"));
        emit pane.player.SignalPlaybackEvent(CPlaybackRemoteEvent(CPlaybackRemoteEvent::StreamKeyNeeded)); // of a cloud
        QVERIFY(pane.hears("key"));

        pane.camera->SetStreamKey("wrong", false);
        m_site->SetOnline("recorder", false); // it can't be asked about the key
        emit pane.player.SignalPlaybackEvent(CPlaybackRemoteEvent(CPlaybackRemoteEvent::StreamKeyRefused));
        // The user must be asked again even though the recorder is offline.
        QVERIFY(pane.hears("key"));
    }

    void pictureDoesNotWaitForAbilities()
    {
        const int late = 10000; // ms: a busy computer has its picture earlier
        // Each of the three answers takes ten seconds, once. play() still has to succeed, and the
        // tag control stays unusable meanwhile.
        for (const char* call : {"GetBasicCapability", "GetRecordAbility", "GetRecordPrivacyAbility"})
            m_site->AddFault({call, "recorder", late, {}, 1});
        {
            Pane pane;
            QVERIFY(pane.play(0));
            QVERIFY(!pane.canUse(PlaybackMenuParam::TagControl));
        }
        Pane pane;
        QVERIFY(pane.play(0));
        const auto isKnown = [&] {
            return pane.canUse(PlaybackMenuParam::TagControl) && pane.canUse(PlaybackMenuParam::PrivacyMask)
                && pane.canUse(PlaybackMenuParam::EnableMotionDetection);
        };
        // Allows five seconds. Asked for in turn, the three answers would need thirty.
        QVERIFY(QTest::qWaitFor(isKnown, late / 2)); // the first pane has asked for all at once, and met all delays

        // The answer for the door is delayed by 100 ms, so it arrives after the pane has changed
        // to the other camera. The 200 ms below outlast it.
        m_site->AddFault({"GetRecordAbility", "recorder", 100, {}, 1});
        pane.player.InitCameraAbility(pane.camera);
        pane.player.InitCameraAbility(m_site->FindCamera("limited"));
        QTest::qWait(200);
        QVERIFY(!pane.player.IsSupportTag()); // the answer of the former camera comes too late
        // Of the searches, the second recorder offers only the line crossing, so this control can
        // be used and those below can't.
        QVERIFY(pane.canUse(PlaybackMenuParam::EnableTraversingPlane));
        for (const int unknown : {PlaybackMenuParam::EnableIntrusionDetection, PlaybackMenuParam::EnableMotionDetection,
                 PlaybackMenuParam::PrivacyMask})
            QVERIFY2(!pane.canUse(unknown), qPrintable(QString::number(unknown)));
    }

    void eachStartIsLoggedWithItsStop()
    {
        Logged log;
        // Holds the starts in x and the stops in y.
        const auto count = [&] { return QPoint(log.Text().count("operation 802"), log.Text().count("operation 803")); };
        {
            Pane pane;
            QVERIFY(pane.play(100) && pane.play(100, true));
            // Turning round isn't a new playback: two calls of play() make one start and no stop.
            QCOMPARE(count(), QPoint(1, 0));
            pane.player.StopPlayback();
            QVERIFY(pane.hears("stopped"));
            QVERIFY(pane.play(100));
        } // closed while it plays
        // The second start is matched by closing the window, without any StopPlayback().
        QCOMPARE(count(), QPoint(2, 2));
    }

    void stoppedBeforeItHasStarted()
    {
        Pane pane;
        QVERIFY(pane.bind());
        QVERIFY(pane.player.StartSequencePlayback(noon, true));
        // Sleeps without running events. The start stays queued, and after the stop it must not be
        // heard any more.
        QTest::qSleep(200); // it has told its start, but nobody has heard it
        pane.player.StopPlayback();
        QVERIFY(pane.hears("stopped"));

        QVERIFY(pane.play(0));
        m_site->AddFault({"SeekRecord", "door", 300, {}, 1});
        QVERIFY(pane.player.SetPlaybackTime(noon + 100));
        // Accepted, but it waits behind the 300 ms seek. The stop comes after 50 ms and must take
        // this order with it, so that no playback begins afterwards.
        QVERIFY(pane.player.StartReversePlayback(noon + 100, false)); // when the player isn't busy any more
        QTest::qWait(50);
        pane.player.StopPlayback();
        QVERIFY(pane.hears("stopped"));
        QTest::qWait(50);
        QVERIFY(!pane.player.IsPlaybacking());
        QVERIFY(pane.updatesEnabled()); // nobody else paints there now
    }

    void closedByWhoeverHearsOfALoss()
    {
        auto pane = std::make_unique<Pane>();
        QVERIFY(pane->play(0));
        QObject listener;
        // The handler destroys the pane while its player is still emitting. The listener lives
        // outside the pane, so the connection doesn't depend on what is destroyed.
        connect(
            &pane->player, &CBaseCameraPlaybackController::signalPlaybackException, &listener, [&] { pane.reset(); });
        m_site->SetOnline("door", false);
        QTRY_VERIFY(!pane);
        m_site->SetOnline("door", true);
    }

    void picturesAndClipsBelongToTheCamera()
    {
        // Remembers how many files there were when it was made, so saved(2) means two more since
        // then.
        const auto saved = [known = site::GetSavedFiles().size()](size_t count) {
            return QTest::qWaitFor([=] { return site::GetSavedFiles().size() == known + count; }, 10000);
        };
        Logged log;
        {
            Pane pane;
            QVERIFY(!pane.player.Capture() && !pane.player.StartClips());
            // Two seconds before the gap, so that the clip begun here runs across it.
            QVERIFY(pane.play(1798) && pane.player.Pause(true));
            QVERIFY(pane.player.Capture());
            QVERIFY(saved(1));
            QCOMPARE(site::GetSavedFiles().back().path, pane.player.GetLastSnapshotPath());

            QSignalSpy clips(&pane.player, &CBaseCameraPlaybackController::SignalRecordChanged);
            // A second clip is refused while one is running.
            QVERIFY(pane.player.Pause(false) && pane.player.StartClips() && !pane.player.StartClips());
            QVERIFY(pane.hurry());
            QTRY_VERIFY(pane.second() >= 2401);                   // behind the gap
            QVERIFY(pane.hears("there") && pane.play(100, true)); // it goes on in another file
            // The picture and the first clip file. The change of direction has closed that file
            // and begun another.
            QVERIFY(saved(2));
            // One signal for both files: for the user the clip has never been off.
            QVERIFY(pane.player.IsClips() && clips.size() == 1);
            QTest::qWait(500);
        } // closed in a clip
        QVERIFY(saved(3));
        // The last but one is the first clip, as closing the pane has added the second behind it.
        const site::SavedFile clip = site::GetSavedFiles().end()[-2];
        QCOMPARE(clip.ownerID, std::string("door"));
        QVERIFY(clip.begin >= noon + 1798 && clip.begin <= noon + 1800 && QFile::exists(clip.path.c_str()));
        // One picture and two clip files, so the first entry occurs once and the other two twice.
        for (const char* entry : {"operation 806", "operation 807", "operation 808"})
            QTRY_COMPARE(log.Text().count(entry), entry == QByteArray("operation 806") ? 1 : 2);
        takeMessages();
    }

    void aClipOverJumps() // each file holds what was recorded from its begin to its end
    {
        const QTemporaryDir folder;
        // A folder of its own keeps files of earlier tests out of the list.
        m_site->SetSetting("captureFolder", folder.path());
        // Gives begin and end of each file in whole hundreds of seconds, so a clip from 1000 to
        // 1003 reads "10 10". A file that ran on over a jump would show two different numbers.
        const auto spans = [&] {
            QStringList spans;
            for (const auto& file : site::GetSavedFiles())
                if (QString::fromStdString(file.path).startsWith(folder.path()))
                    spans += QString("%1 %2").arg((file.begin - noon) / 100).arg((file.end - noon) / 100);
            spans.sort(); // whichever is written first
            return spans.join(", ");
        };
        Pane pane;
        QVERIFY(pane.play(1000) && pane.player.StartClips());
        QSignalSpy clips(&pane.player, &CBaseCameraPlaybackController::SignalRecordChanged);
        QTest::qWait(200);
        // The button stays down during the seeks from 900 to 300. They count as one drag, so no
        // file is begun for the places in between.
        QTest::mousePress(pane.windowHandle(), Qt::LeftButton, {}, {5, 5});
        for (int second = 900; second >= 300; second -= 100) { // along a time line
            QVERIFY(pane.player.SetPlaybackTime(noon + second));
            QTest::qWait(60);
        }
        QTest::mouseRelease(pane.windowHandle(), Qt::LeftButton, {}, {5, 5});
        QTest::qWait(200);
        QVERIFY(pane.player.Pause(true) && pane.player.SetPlaybackTime(noon + 2500));
        QTest::qWait(200);
        QVERIFY(pane.player.IsClips()); // and goes on with the playback
        QVERIFY(pane.player.Pause(false));
        QTest::qWait(200);
        QVERIFY(pane.player.SetPlaybackByFile(0));
        QTest::qWait(200);
        QVERIFY(pane.player.SetPlaybackTime(noon + 100));
        pane.player.StopClips(); // before the next file has begun
        // The start at 1000, the end of the drag at 300, the seek to 2500 and file 0 give one file
        // each. The seek to 100 gives none, as the clip was stopped first. The order is that of
        // text, so "25 25" comes before "3 3".
        QTRY_COMPARE(spans(), QString("0 0, 10 10, 25 25, 3 3"));
        QVERIFY(!pane.player.IsClips());
        // The spy was made after the clip had begun, so the one signal is the stop. Changes of
        // file aren't signalled.
        QCOMPARE(clips.size(), 1); // off, and only by the user
        // The folder is removed with this test, so the setting may not go on pointing to it.
        m_site->SetSetting("captureFolder", {});
        takeMessages();
    }

    void aClipEndsWithItsRecording() // also for whoever asks what closing its window would end
    {
        Pane pane;
        const auto running = [&] { return Fundo::CSingleton<MediaFiler>::Instance()->FindRunning(&pane, true).size(); };
        // Three seconds before the last record ends.
        QVERIFY(pane.play(3597));
        const HangingDrive drive; // which still writes it
        QVERIFY(pane.player.StartClips());
        QCOMPARE(running(), size_t(1));
        QVERIFY(pane.hurry() && pane.hears("stopped"));
        QVERIFY(!pane.player.IsClips());
        // The drive still hangs, so the file can't be finished, yet the clip no longer counts as
        // running for this window.
        QCOMPARE(running(), size_t(0));
    }

    void clipThatCannotBe()
    {
        Pane pane;
        QVERIFY(pane.play(0) && pane.player.Pause(true));
        QVERIFY(!pane.player.StartClips());
        QVERIFY(takeMessages().join(' ').contains("gdvssdb855df")); // while paused
        QVERIFY(pane.player.Pause(false) && pane.player.StartClips());
        QTest::qWait(400); // the disk is asked again and again
        // Set while the clip runs: it has to notice by itself, end and tell the reason.
        m_site->SetSetting("diskFull", true);
        QTRY_VERIFY(!findMessages().isEmpty());
        QVERIFY(!pane.player.IsClips() && takeMessages().join(' ').contains("NoEnoughHDDSpace"));
        Fundo::CSingleton<MediaFiler>::Instance()->Finish(); // the clip's file, if any, is told with the same reason
        QCoreApplication::processEvents();
        takeMessages();
        const size_t saved = site::GetSavedFiles().size();
        QVERIFY(!pane.player.StartClips()); // nor is one begun
        Fundo::CSingleton<MediaFiler>::Instance()->Finish();
        QCoreApplication::processEvents();
        // One message only, from the refusal, and no file.
        QCOMPARE(takeMessages(), QStringList("NoEnoughHDDSpace"));
        QCOMPARE(site::GetSavedFiles().size(), saved);
        // The order is accepted even with a full disk, and the failure is told later.
        QVERIFY(pane.player.Capture());
        const auto isTold = [](const char* text) {
            // Each try takes all messages away, so the text has to stand in one of the batches,
            // and others are lost.
            return QTest::qWaitFor([=] { return takeMessages().contains(text); });
        };
        QVERIFY(isTold("NoEnoughHDDSpace"));
        m_site->SetSetting("diskFull", false);
        m_site->SetSetting("captureFolder", "/proc/none"); // which nobody can make
        QVERIFY(pane.player.Capture());
        QVERIFY(isTold("Gate: CaptureFailed FileNotWritten"));
        m_site->AddFault({"Snapshot", "door", 0, {50, 5}, 1});
        // Here the picture itself can't be had, so the order is refused at once, unlike a file
        // that can't be written.
        QVERIFY(!pane.player.Capture());
        QVERIFY(isTold("Gate: CaptureFailed TooManyStreams"));
        m_site->SetSetting("captureFolder", {});
        QVERIFY(pane.player.StartClips());
        // Added after the clip has begun, so it meets the next file, the one that the seek makes
        // necessary.
        m_site->AddFault({"StartClips", "door", 0, {50, 5}, 1});
        QVERIFY(pane.player.SetPlaybackTime(noon + 100)); // where it can't go on
        QVERIFY(isTold("Gate: ClippingFailed TooManyStreams"));
        QVERIFY(!pane.player.IsClips());
    }

    void aClipOutlivesAFullDisk()
    {
        const QTemporaryDir folder;
        m_site->SetSetting("captureFolder", folder.path());
        Pane pane;
        QVERIFY(pane.play(0) && pane.player.StartClips() && pane.hurry());
        const auto findSaved = [&] { // earlier clips may still be on their way
            for (const auto& file : site::GetSavedFiles())
                if (QString::fromStdString(file.path).startsWith(folder.path()))
                    return QString::fromStdString(file.path);
            return QString();
        };
        // Opens the file to learn its length in seconds, and gives -1 if it can't be played. So it
        // also proves that the file is readable.
        const auto length = [](const QString& path) {
            Mediora::CPlayLocalFile clip;
            return clip.StartPlay(path.toStdString(), 0, {}) ? clip.GetEndTime() - clip.GetBegTime() : -1;
        };
        const auto path = [&] { return folder.filePath(QDir(folder.path()).entryList({"*.mp4"}).value(0)); };
        // Waits until the unfinished file holds two seconds, so that there is something to keep.
        QTRY_VERIFY_WITH_TIMEOUT(length(path()) >= 2, 10000);
        {
            // Leaves room for 100 bytes more than the file has now, so one of the next writes
            // fails.
            const FullDisk disk(rlim_t(QFileInfo(path()).size() + 100)); // another program has filled it
            QTRY_VERIFY(!pane.player.IsClips());
            QTRY_VERIFY(!findSaved().isEmpty());
            QStringList told;
            // Each try drains the messages, so they are gathered here and none is lost between two
            // tries.
            QTRY_VERIFY((told += takeMessages()).join(' ').contains("Gate: ClippingFailed"));
        }
        // What was written before the disk was full must still play.
        QVERIFY(length(findSaved()) >= 2);
        const QRegularExpression name("/Gate_\\d{14}_\\d{14}_1\\.mp4$"); // when it begins and ends
        QVERIFY2(name.match(findSaved()).hasMatch(), qPrintable(findSaved()));
        m_site->SetSetting("captureFolder", {});
        takeMessages();
    }

    void aDriveThatHangsHoldsUpNobody()
    {
        const size_t known = site::GetSavedFiles().size();
        auto pane = std::make_unique<Pane>();
        QVERIFY(pane->play(0) && pane->player.StartClips());
        QTest::qWait(500);
        // What a user can do in a row while the drive hangs. The order counts: a clip is stopped,
        // a new one begun, the direction changed, the playback stopped and the window closed.
        const std::function<void()> steps[]{
            [&] { pane->player.StopClips(); },
            [&] { pane->player.StartClips(); },
            [&] { pane->player.StartReversePlayback(noon + 100, false); },
            [&] { pane->player.StopPlayback(); },
            [&] { pane.reset(); },
        };
        {
            const HangingDrive drive;
            QTest::qWait(2200); // it is given two seconds at once
            for (const auto& step : steps) {
                QElapsedTimer timer;
                timer.start();
                step();
                // No step may wait for the drive. The address difference gives the number of the
                // step that did.
                QVERIFY2(timer.elapsed() < 200, qPrintable(QString("step %1").arg(&step - steps)));
                QTest::qWait(100);
            }
            QCOMPARE(site::GetSavedFiles().size(), known);
        }
        const auto finish = [] { Fundo::CSingleton<MediaFiler>::Instance()->Finish(); }; // as the program's end does
        // Finish() may give up before the drive has caught up, so each try calls it again before
        // it counts.
        QTRY_VERIFY((finish(), site::GetSavedFiles().size() >= known + 2)); // it waits for four seconds only
        const std::vector<site::SavedFile> files = site::GetSavedFiles();
        int64_t longest = 0;
        // New files follow the known ones, so the search begins at that index.
        for (size_t i = known; i < files.size(); ++i) longest = std::max(longest, files[i].end - files[i].begin);
        QVERIFY(longest >= 2); // of the first one, whose pictures waited
        takeMessages();
    }

    void closedWhileTheDeviceIsSilent()
    {
        // Answers take three seconds, so panes that are gone within 200 ms can't have waited for
        // one.
        m_site->AddFault({{}, {}, 3000, {}, -1});
        QElapsedTimer timer;
        {
            Pane searching, playing("yard");
            // Holds a pointer to the player of a pane. Declared after it, it is destroyed first.
            CSearchCameraFileController search(&searching.player);
            QVERIFY(search.SearchRecordFiles(searching.camera, noon, noon + 3600));
            QVERIFY(playing.bind());
            QVERIFY(playing.player.StartSequencePlayback(noon, true));
            QVERIFY(playing.player.SetPlaybackTime(noon + 100));
            QTest::qWait(50);
            // Started as the last step of the block, so that only the closing of the panes is
            // measured.
            timer.start();
        }
        QVERIFY(timer.elapsed() < 200);
    }
};

// Makes the application object that widgets need and runs the tests. The class is declared in a
// source file, so its moc output has to be included below.
QTEST_MAIN(BaseCameraPlaybackControllerTest)
#include "BaseCameraPlaybackControllerTest.moc"
