/*
 * Drives a CPlaybackCamera through its public calls and checks what they return, which notices it
 * sends and what its window shows. init loads a site from JSON before each test; a test then makes
 * a Pane, which gives the player three records and registers Notices as its observer. Tests start,
 * seek and stop through the Pane and use Hears to wait for an exact sequence of notices, each
 * written as its state number, with the error in brackets where there is one. Times are seconds
 * after noon, so 0 to 120 and 720 to 780 are recorded. Faults and settings given to the shared
 * Site decide how device and disk behave.
 */
#include "Domeview/Domeview.h"
#include "Livecast/Scene.h"
#include "Mediora/EagleEyeCtrl.h"
#include "Mediora/PlayLocalFile.h"
#include "Rewindo/Playback.h"
#include "Support/FullDisk.h"
#include "Support/HangingDrive.h"
#include "Support/Heard.h"
#include "Support/LoadSite.h"
#include <QLabel>
#include <QPainter>
#include <QScreen>
#include <QTemporaryDir>
#include <QTest>
#include <QtEndian>
#include <future>

static const int64_t noon = 1767268800; // 2026-01-01 12:00 UTC

// Divides the duration in the mvhd box by its time scale, both big-endian: a duration of 5000 at a
// scale of 1000 gives 5 seconds. The offsets 16 and 20 count from the letters "mvhd" and fit
// version 0 of the box, with its 32-bit times. A file that cannot be opened gives 0.
static double VideoSeconds(const std::string& path) // as the file's head tells it
{
    QFile file(QString::fromStdString(path));
    if (!file.open(QIODevice::ReadOnly)) return 0;
    const QByteArray bytes = file.readAll();
    const char* head = bytes.constData() + bytes.indexOf("mvhd");
    return double(qFromBigEndian<quint32>(head + 20)) / qFromBigEndian<quint32>(head + 16);
}

// Turns the player's state changes into the text that Hears compares, and keeps the file
// information that comes with state 20. m_clip has its own mutex because the player may report
// from another thread than the one that calls Clip.
class Notices : public Rewindo::CPlaybackObserver, public Heard {
public:
    Mediora::VideoFileInfo Clip() const
    {
        std::lock_guard lock(m_mutex);
        return m_clip;
    }

private:
    void UpdatePlaybackState(const Param& param) override
    {
        // State 32 would turn up at unpredictable places between the others, and no exact sequence
        // could be expected any more.
        if (param.state == 32) return; // every two seconds
        Add(param.state, param.error);
        std::lock_guard lock(m_mutex);
        if (param.state == 20) m_clip = param.fileInfo;
    }

    mutable std::mutex m_mutex;
    Mediora::VideoFileInfo m_clip;
};

// A window with its own player and observer. The player draws into the label's native window, so
// show() and winId() come before anything is played.
struct Pane : QLabel {
    explicit Pane(const char* cameraID = "door")
    {
        resize(640, 360);
        show();
        // Two records that follow each other, and one after a gap of ten minutes.
        Rewindo::CDVRContinuousFile first(0, "1", 1, noon, noon + 60, 0), second(1, "2", 1, noon + 60, noon + 120, 0),
            third(2, "3", 1, noon + 720, noon + 780, 0);
        player.SetParams(winId(), site::Site::Instance()->FindElement(cameraID), {&first, &second, &third});
        player.RegisterObserver(&notices);
    }
    ~Pane() override
    {
        // Stopping and unregistering happen here, while both members still live. notices is
        // declared after player and is therefore destroyed before it, so the player must not
        // report to it any longer by then.
        player.StopPlayback(false, 4, 0, false);
        player.AsyncUnregisterObserver(&notices);
    }
    bool Start(int second, bool isReverse = false)
    {
        Rewindo::PlaybackParam param;
        param.startTime = noon + second;
        return isReverse ? player.StartReversePlayback(param) : player.StartSequencePlayback(param, true);
    }
    bool Seek(int second) { return player.SetPlaybackTime(noon + second, false, false); }
    int Second() const { return int(player.GetOSDTime() - noon); }
    // Appends what Take returns to the text so far until it equals the expected one, or gives up
    // after 15 seconds. With "1" and then "28 2" the text grows to "1 28 2" and matches. A notice
    // too many, or one out of order, can never match again. Notices that come after the match are
    // left for the next call, so a test has to account for each of them.
    bool Hears(const QString& expected)
    {
        QString heard;
        const bool isHeard =
            QTest::qWaitFor([&] { return (heard = (heard + " " + notices.Take()).trimmed()) == expected; }, 15000);
        if (!isHeard) qWarning("%s instead of %s", qPrintable(heard), qPrintable(expected));
        return isHeard;
    }
    // Asks for a snapshot and blocks until the callback has told its path. The error is read
    // inside the callback and set again here, so that a test can ask for it on its own thread.
    QString Snapshot() // its path; empty: it has failed, the last error is set
    {
        std::promise<std::pair<std::string, Fundo::Error::ErrorCode>> written;
        const auto tell = [&](const std::string& path) { written.set_value({path, Fundo::Error::GetLastError()}); };
        if (!player.Snapshot(tell)) return {};
        // Read while the file may still be being written: the answer may be empty or already the
        // new path, but an older path would end the whole run in qFatal.
        const std::string early = player.GetLastSnapshotPath(); // never that of the one before
        // get() runs no event loop, so the callback has to come during the call of Snapshot or
        // from another thread; waiting for this thread would never end.
        const auto [path, error] = written.get_future().get();
        Fundo::Error::SetLastError(error);
        if ((!early.empty() && early != path) || player.GetLastSnapshotPath() != path)
            qFatal("another one is the last");
        return QString::fromStdString(path);
    }
    // Takes the pixels from the screen, so what the player draws past the widget is in it too. One
    // fixed format makes pictures comparable with each other.
    QImage Picture() { return screen()->grabWindow(winId()).toImage().convertToFormat(QImage::Format_RGB32); }

    Rewindo::CPlaybackCamera player{false};
    Notices notices;
};

class PlaybackTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Shared by all tests of the run, so files of earlier tests are still in it. A test that
    // counts files has to compare with a count of its own.
    QTemporaryDir m_folder;

private slots:
    // Runs before each test. The recorder's two streams are the limit that fewStreams reaches, and
    // maskPercent covers the left half of "hidden" for privacyAndTranscoding. The cameras "round"
    // and "above" serve wideViews, "slow" the speeds and "steps" the sound without a picture.
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder", "recorder": {"streams": 2}}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Gate", "deviceID": "recorder"},
                           {"id": "round", "name": "Gate", "deviceID": "recorder", "no": 2, "features": ["eagleEye"]},
                           {"id": "above", "name": "Gate", "deviceID": "recorder", "no": 3, "features": ["fisheye"]},
                           {"id": "slow", "name": "Gate", "deviceID": "recorder", "playbackKind": 8},
                           {"id": "steps", "name": "Gate: sound", "deviceID": "recorder", "hears": "door"},
                           {"id": "hidden", "name": "Gate", "deviceID": "recorder",
                               "recordings": {"maskPercent": [0, 0, 50, 100]}}]}]})"),
            QString());
        m_site->SetSetting("captureFolder", m_folder.path());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void refusals()
    {
        Pane pane;
        const auto code = [] { return Fundo::Error::GetLastError().code; };
        QVERIFY(!pane.Seek(10) && code() == 1);
        // The end of a record is exclusive: 780 is where the last one stops, so there is nothing
        // to play from there.
        QVERIFY(!pane.Start(780) && code() == 12);     // nothing is recorded behind it
        QVERIFY(!pane.Start(0, true) && code() == 12); // nor before it
        // A fault without delay makes Start itself fail and leaves no notice, as the empty Take
        // shows. With a delay, as in lateFailures, Start succeeds and the error follows as a
        // notice.
        m_site->AddFault({"StartPlayback", "door", 0, {50, 10}, 1});
        QVERIFY(!pane.Start(0) && code() == 10);
        QCOMPARE(pane.notices.Take(), QString());

        QVERIFY(pane.Start(0));
        QVERIFY(pane.Hears("1 28 2"));
        QVERIFY(!pane.Seek(780) && code() == 12);
        QVERIFY(pane.player.IsPlaybacking());
        // The answer to the first seek takes 200 ms. Until it is there, a further seek or a single
        // step is refused with 31, and the refused one must not change the target: the time ends
        // at 30, or 31 if a second has passed meanwhile.
        m_site->AddFault({"SeekRecord", "door", 200, {}, 1});
        QVERIFY(pane.Seek(30));
        QVERIFY(!pane.Seek(40) && code() == 31);
        QVERIFY(!pane.player.Frame() && code() == 31);
        QVERIFY(pane.Hears("4"));
        QVERIFY(pane.Second() == 30 || pane.Second() == 31);
    }

    void directionsAndFiles()
    {
        Pane pane;
        // One second before the end of the second record, so playback soon has to jump from 120 to
        // 720. The pair "3 4" is what each change of record brings.
        QVERIFY(pane.Start(119));
        QVERIFY(pane.Hears("1 28 2 3 4")); // behind the gap
        QVERIFY(pane.Second() >= 720);
        QVERIFY(pane.Start(721, true));
        QVERIFY(pane.player.IsReversePlaybacking());
        QVERIFY(pane.Hears("1 28 2 3 4"));
        QVERIFY(pane.Second() <= 120);
        // Now backwards from about 120 to 0. At 16 seconds each second this takes about 7.5
        // seconds, well within the limit of Hears; "3 4" marks the change of record at 60 and 6
        // the end.
        QVERIFY(pane.player.SetSpeedTo(4, false));
        QVERIFY(pane.Hears("11 3 4 6")); // 16 seconds each second, over the first record
        QVERIFY(!pane.player.IsPlaybacking());
        QVERIFY(pane.Second() < 2); // where the picture stood
    }

    void speedsAndPauses()
    {
        Pane pane;
        QVERIFY(pane.Start(0));
        QVERIFY(pane.Hears("1 28 2"));
        // A speed n stands for 2 to the power of n: 3 is eightfold, 4 sixteenfold, and 5 is
        // refused.
        QVERIFY(pane.player.SetSpeedTo(3, false) && !pane.player.SetSpeedTo(5, false));
        QTRY_VERIFY(pane.Second() >= 8);
        QVERIFY(pane.player.Pause(true));
        QVERIFY(pane.Hears("11 8"));
        const int second = pane.Second();
        // At eightfold speed 200 ms would move the time by 1.6 seconds, so a pause that doesn't
        // hold shows in whole seconds.
        QTest::qWait(200);
        QCOMPARE(pane.Second(), second);

        QVERIFY(pane.Seek(30)); // the pause stays, the speed doesn't
        QVERIFY(pane.Hears("4"));
        QTest::qWait(200);
        QCOMPARE(pane.Second(), 30);
        QVERIFY(pane.player.IsPause() && pane.player.GetPlaybackSpeed() == 0);

        for (int i = 0; i < 25; ++i)
            while (!pane.player.Frame()) QTest::qWait(1);
        QTRY_COMPARE(pane.Second(), 31);
        QVERIFY(pane.player.IsFrame() && !pane.player.IsPause());
        QVERIFY(pane.Hears(QString("12 ").repeated(25).trimmed()));
        QVERIFY(pane.player.Normal());
        QVERIFY(pane.Hears("13"));
        QCOMPARE(pane.player.GetPlaybackSpeed(), 0);

        Pane slow("slow");
        QVERIFY(slow.Start(0));
        // The order matters: Fast is asked while the speed is 3, from where "slow" goes no
        // further, although "door" accepts 4.
        QVERIFY(slow.player.SetSpeedTo(3, false) && !slow.player.SetSpeedTo(-1, false) && !slow.player.Fast());
    }

    void hitsAreShownAndTheRestPassesQuickly()
    {
        Pane pane;
        Rewindo::CPlaybackFile first(0, "", 6, noon + 60, noon + 62, 0), second(1, "", 6, noon + 730, noon + 732, 0);
        const int fast = 2, veryFast = 6;
        QVERIFY(pane.player.SetSmartPlayControl({&first, &second}));
        QVERIFY(pane.player.SetSmartPlayControlSpeed(fast, veryFast) && pane.player.SetSmartPlayControlMode(true));
        QVERIFY(pane.Start(0));
        QTRY_COMPARE(pane.player.GetPlaybackSpeed(), veryFast);
        QTRY_COMPARE(pane.player.GetPlaybackSpeed(), fast);
        QVERIFY(pane.Second() >= 60 && pane.Second() < 62);
        // The first 11 is the change to the very fast speed. "3 4" is the record that begins at
        // 60, where the first hit begins too, so 11 for the fast speed follows. Behind 62 comes 11
        // for very fast, then "3 4" at 720, 11 at the hit at 730, and 16 when the last hit ends at
        // 732, though the record goes on to 780.
        QVERIFY(pane.Hears("1 28 2 11 3 4 11 11 3 4 11 16")); // each speed twice, over three records to the end
        QCOMPARE(pane.Second(), 732);

        QVERIFY(pane.Start(740)); // there are none left: it plays as usual
        QTRY_COMPARE(pane.Second(), 741);
        // Jumping back before the hits puts the control in force again; only cancelling it brings
        // back the normal speed 0.
        QVERIFY(pane.Seek(0));
        QTRY_COMPARE(pane.player.GetPlaybackSpeed(), veryFast);
        pane.player.CancelSmartPlayControl();
        QCOMPARE(pane.player.GetPlaybackSpeed(), 0);
    }

    void aMicrophoneGivesLevelsAndNoPicture()
    {
        Pane pane("steps");
        // Static because the callback captures nothing, and atomic because it may run on another
        // thread. It keeps its value between calls, so it is set to 0 first.
        static std::atomic<int> count;
        count = 0;
        pane.player.RegisterAudioDBCBFun([](float level, void*) { count += level > 0 && level < 60; }, nullptr);
        QVERIFY(pane.Start(0));
        QTRY_VERIFY(count > 10);
        uint32_t width = 0, height = 0;
        QVERIFY(!pane.player.GetPictureSize(width, height) && !pane.player.Snapshot() && !pane.player.StartClips());
        pane.player.RegisterAudioDBCBFun(nullptr, nullptr);
        // Read directly after unregistering: once that call has returned, not a single level may
        // arrive any more.
        const int last = count;
        QTest::qWait(100);
        QCOMPARE(int(count), last);
    }

    void lateFailures()
    {
        Pane pane;
        m_site->AddFault({"StartPlayback", "door", 10, {50, 10}, 1});
        QVERIFY(pane.Start(0));
        QVERIFY(pane.Hears("1 7(50,10)"));
        // This error pair comes as state 29 without brackets, not as 7. After either failure the
        // same player can be started again without being stopped first.
        m_site->AddFault({"StartPlayback", "door", 10, {65, 104}, 1}); // the stream key is wrong
        QVERIFY(pane.Start(0));
        QVERIFY(pane.Hears("1 29"));
        QVERIFY(pane.Start(0));
        QVERIFY(pane.Hears("1 28 2"));
    }

    void lostStream()
    {
        Pane pane;
        QVERIFY(pane.Start(10));
        QVERIFY(pane.Hears("1 28 2"));
        m_site->SetOnline("door", false);
        QVERIFY(pane.Hears("7(50,7)"));
        QVERIFY(!pane.player.IsPlaybacking());
        // The time of the last picture stays readable after the loss. The loss follows the start
        // so closely that it is still second 10.
        QCOMPARE(pane.Second(), 10);
    }

    void silentDevice()
    {
        // The device would answer after a minute. Start returns at once, IsAbortToPlayback tells
        // that the start is pending, and both its end and StopPlayback must come without waiting
        // for the device, all within 2 seconds.
        m_site->AddFault({"StartPlayback", "door", 60000, {}, 1});
        Pane pane;
        QElapsedTimer timer;
        timer.start();
        QVERIFY(pane.Start(10));
        QVERIFY(pane.player.IsAbortToPlayback());
        QTRY_VERIFY(!pane.player.IsAbortToPlayback());
        pane.player.StopPlayback(false, 4, 0, false);
        QVERIFY(timer.elapsed() < 2000);
        QCOMPARE(pane.notices.Take(), QString("1 5"));
    }

    void fewStreams()
    {
        Pane first, second, third;
        QVERIFY(first.Start(0) && second.Start(0));
        QVERIFY(first.Hears("1 28 2") && second.Hears("1 28 2"));
        QVERIFY(third.Start(0));
        // The limit isn't known when Start returns, so the third one succeeds at first and fails
        // with a notice. Stopping one of the others frees its stream.
        QVERIFY(third.Hears("1 7(50,5)"));
        first.player.StopPlayback(false, 4, 0, false);
        QVERIFY(third.Start(0));
        QVERIFY(third.Hears("1 28 2"));
    }

    void thePastLooksAsTheLivePictureDid()
    {
        Livecast::Scene live("door", "Gate"), past("door", "Gate");
        const QDateTime moment = QDateTime::fromSecsSinceEpoch(noon);
        // One scene paints 101 pictures, from 4 seconds before the moment up to it in steps of 40
        // ms; the other paints only the last. Equal results mean that a picture depends on its
        // moment alone and not on those painted before.
        for (int picture = -100; picture <= 0; ++picture) live.Paint({640, 360}, moment.addMSecs(picture * 40));
        past.Paint({640, 360}, moment);
        QCOMPARE(past.GetPicture(), live.GetPicture());
    }

    // What a window shows of a moment does not depend on how one came there.
    void pictures()
    {
        Pane pane;
        QVERIFY(pane.Start(30));
        QVERIFY(pane.player.Pause(true));
        // A seek is refused while another is pending, so it is repeated until it is accepted, then
        // awaited. The last 50 ms leave time to draw. Being paused, the picture then stands still
        // and can be compared pixel by pixel.
        const auto show = [&](int second) {
            while (!pane.Seek(second)) QTest::qWait(5);
            while (pane.player.IsAbortToPlayback()) QTest::qWait(5);
            QTest::qWait(50);
            return pane.Picture();
        };
        const QImage first = show(30), other = show(50);
        QVERIFY(first != other);
        QCOMPARE(show(30), first);

        QVERIFY(pane.player.SetDisplayRegion(.5f, 0, 1, .5f));
        QTRY_VERIFY(pane.Picture() != first);
        const QImage enlarged = pane.Picture();
        // The region outlives seeking to another moment and back; four times -1 restores the whole
        // picture.
        show(50);
        QCOMPARE(show(30), enlarged);
        QVERIFY(pane.player.SetDisplayRegion(-1, -1, -1, -1));
        QTRY_COMPARE(pane.Picture(), first);

        QColor colour = Qt::red;
        const auto draw = [](long, HDC context, void* user) {
            context->painter->fillRect(0, 0, 20, 20, *static_cast<QColor*>(user));
        };
        // In the pause no new picture arrives, so registering and unregistering must each have the
        // present one drawn anew.
        QVERIFY(pane.player.RegisterDrawFun(draw, &colour, 0));
        QTRY_COMPARE(pane.Picture().pixelColor(10, 10), colour);
        QVERIFY(pane.player.RegisterDrawFun(nullptr, nullptr, 0));
        QTRY_COMPARE(pane.Picture(), first);
    }

    void theLastPictureStays()
    {
        Pane pane;
        // The last second of the last record: playback ends by itself with 6. Its last picture
        // must still serve snapshots, regions and a resized window, until StopPlayback drops it
        // and both calls fail.
        QVERIFY(pane.Start(779));
        QVERIFY(pane.Hears("1 28 2 6"));
        QVERIFY(!pane.player.IsPlaybacking());
        QVERIFY(!pane.Snapshot().isEmpty());
        const QImage whole = pane.Picture();
        QVERIFY(pane.player.SetDisplayRegion(.5f, 0, 1, .5f));
        QTRY_VERIFY(pane.Picture() != whole);
        QVERIFY(pane.player.SetDisplayRegion(-1, -1, -1, -1));
        QTRY_COMPARE(pane.Picture(), whole);
        pane.resize(960, 540);
        QTRY_COMPARE(pane.Picture().size(), pane.size()); // drawn anew
        pane.player.StopPlayback(false, 4, 0, false);
        QCOMPARE(pane.Snapshot(), QString());
        QVERIFY(!pane.player.SetDisplayRegion(.5f, 0, 1, .5f));
    }

    void privacyAndTranscoding()
    {
        Pane pane("hidden");
        // Counts the different colours in a part of the window after a fresh start. A masked area
        // has exactly one, a detailed one over a thousand, and a coarser stream has fewer than a
        // fine one.
        const auto countColours = [&](const Rewindo::PlaybackParam& param, QRect area) {
            pane.player.StartSequencePlayback(param, true);
            while (pane.player.IsAbortToPlayback()) QTest::qWait(5);
            QTest::qWait(50);
            const QImage picture = pane.Picture().copy(area);
            QSet<QRgb> colours;
            for (int i = 0; i < picture.width() * picture.height(); ++i)
                colours.insert(picture.pixel(i % picture.width(), i / picture.width()));
            return colours.size();
        };
        // In the window of 640 pixels the mask ends at 320, so the first area, 10 to 209, lies
        // wholly under it and the second, 400 to 599, wholly beside it.
        const QRect left(10, 60, 200, 200), right(400, 60, 200, 200);
        Rewindo::PlaybackParam param;
        param.startTime = noon;
        QCOMPARE(countColours(param, left), 1);
        const int fine = countColours(param, right);
        QVERIFY(fine > 1000);
        // param keeps what was set before, so the last count has privacy and transcoding together.
        // That doesn't disturb the comparison with fine, as the right area was never masked.
        param.privacy = true;
        QVERIFY(countColours(param, left) > 1000);
        param.option = true;
        param.resolution = 1;
        const int coarse = countColours(param, right);
        QVERIFY2(coarse < fine * 3 / 4, qPrintable(QString("%1 of %2").arg(coarse).arg(fine)));
        uint32_t width = 0, height = 0;
        QVERIFY(pane.player.GetPictureSize(width, height) && width == 352 && height == 288);
    }

    void snapshot()
    {
        Pane pane;
        QVERIFY(pane.Start(30));
        QVERIFY(pane.Hears("1 28 2"));
        // The snapshot has the size of the recorded picture, not that of the window with its 640
        // by 360.
        QCOMPARE(QImage(pane.Snapshot()).size(), QSize(1920, 1080));
        m_site->SetSetting("snapshotFormat", 1);
        const QString bitmap = pane.Snapshot();
        QVERIFY(bitmap.endsWith(".bmp") && QFile::exists(bitmap));
        m_site->SetSetting("diskFull", true);
        QCOMPARE(pane.Snapshot(), QString());
        QCOMPARE(Fundo::Error::GetLastError().code, 3);
    }

    void aSnapshotWaitsForNobody() // and is that of its moment, whatever is played when the drive answers
    {
        auto pane = std::make_unique<Pane>();
        QVERIFY(pane->Start(30));
        QVERIFY(pane->Hears("1 28 2"));
        QVERIFY(pane->player.Pause(true));
        const QImage expected(pane->Snapshot());
        // Declared outside the block because the callback comes only after the drive is released,
        // when the pane no longer exists.
        std::promise<std::string> written;
        std::future<std::string> path = written.get_future();
        {
            const HangingDrive drive;
            QElapsedTimer timer;
            timer.start();
            QVERIFY(pane->player.Snapshot([&](const std::string& file) { written.set_value(file); }));
            // Neither seeking elsewhere nor destroying the player may wait for the drive, or
            // change the picture that is to be written.
            pane->Seek(50);
            pane.reset();
            QVERIFY(timer.elapsed() < 200);
            QVERIFY(path.wait_for(std::chrono::milliseconds(300)) == std::future_status::timeout);
        }
        QCOMPARE(QImage(QString::fromStdString(path.get())), expected);
    }

    void aSnapshotOfAMomentThatWasSavedBefore() // in another run, or by another client
    {
        Pane pane;
        QVERIFY(pane.Start(45));
        QVERIFY(pane.Hears("1 28 2"));
        QVERIFY(pane.player.Pause(true));
        const QDateTime moment = QDateTime::fromSecsSinceEpoch(pane.player.GetOSDTime());
        const QString name = moment.toString("'Gate', yyyy-MM-dd HH.mm.ss"), path = m_folder.filePath(name);
        QFile saved(path + ".jpg");
        // NewOnly fails if the file exists already, so the test is sure to have put it there
        // itself. The snapshot must then take the next free name and leave this content alone.
        QVERIFY(saved.open(QIODevice::WriteOnly | QIODevice::NewOnly) && saved.write("evidence") > 0);
        saved.close();
        const int before = int(QDir(m_folder.path()).count());
        QCOMPARE(pane.Snapshot(), path + " 2.jpg");
        QVERIFY(saved.open(QIODevice::ReadOnly) && saved.readAll() == "evidence");
        {
            const FullDisk disk(10'000);
            QCOMPARE(pane.Snapshot(), QString());
        }
        QVERIFY(pane.player.Pause(false));
        // The 8 is from the pause further up, which no Hears has taken yet, and the 10 from its
        // end. The snapshots in between, failed or not, have sent nothing.
        QVERIFY(pane.Hears("8 10"));
        {
            const FullDisk disk(0);
            QVERIFY(pane.player.StartClips());
            QVERIFY(pane.Hears("22(4,112)"));
        }
        // before includes the file written by hand, so the one addition is " 2.jpg".
        QCOMPARE(int(QDir(m_folder.path()).count()), before + 1); // what failed has left nothing
    }

    void wideViews() // what is seen of a panorama or a fisheye is kept, in snapshots and clips
    {
        for (const char* camera : {"round", "above"}) {
            // A new pane for each camera, so that its notices start without a clip and the wait
            // for a path below can't end on the previous one's.
            Pane pane(camera);
            QVERIFY(pane.Start(30));
            QVERIFY(pane.Hears("1 28 2"));
            QVERIFY(pane.player.Pause(true));
            const QImage whole(pane.Snapshot());
            QVERIFY(!whole.isNull());
            const int port = pane.player.GetPort();
            domeview::Domeview dome(port, nullptr);
            int32_t block[]{1, 0, 1, 0, 1};
            if (camera == QString("round")) QVERIFY(Mediora::CEagleEyeCtrl().EagleEyeSetParam(port, 1177, block));
            else dome.SetMode({1, {{domeview::DisplayMode::Ptz, {0, 0, 1, 1}}}}, domeview::MountType::Ceiling);
            if (camera == QString("above")) QVERIFY(dome.enableFishEye(port));
            const QImage view(pane.Snapshot());
            QVERIFY(whole != view);

            QVERIFY(pane.player.Pause(false));
            QVERIFY(pane.player.StartClips());
            QTest::qWait(200);
            QVERIFY(pane.player.StopClips());
            QTRY_VERIFY(!pane.notices.Clip().path.empty());
            Mediora::CPlayLocalFile file;
            QVERIFY(file.StartPlay(pane.notices.Clip().path, 0, {}));
            const QString picture = m_folder.path() + "/clip.jpg";
            QVERIFY(file.SnapshotByCBFunc(picture.toStdString(), 0));
            // Sums the differences in grey over 16 by 9 cells. The clip is a little later and
            // compressed differently, so equality can't be asked for; at this size such details
            // average out. If the view differs by 200, the whole picture must differ by more than
            // 600.
            const auto distance = [clip = QImage(picture).scaled(16, 9)](const QImage& other) {
                int sum = 0;
                const QImage small = other.scaled(16, 9);
                for (int i = 0; i < 16 * 9; ++i)
                    sum += qAbs(qGray(clip.pixel(i % 16, i / 16)) - qGray(small.pixel(i % 16, i / 16)));
                return sum;
            };
            QVERIFY(distance(view) * 3 < distance(whole));
        }
    }

    void sound()
    {
        Pane pane;
        QVERIFY(!pane.player.OpenSound() && !pane.player.SetVolume(20));
        QVERIFY(pane.Start(0));
        QVERIFY(pane.Hears("1 28 2"));
        QVERIFY(pane.player.OpenSound() && pane.player.OpenSound() && pane.player.SetVolume(20));
        QVERIFY(pane.player.CloseSound());
        // Four successful calls, three notices: opening the sound when it is already open tells
        // nothing more.
        QVERIFY(pane.Hears("24 26 25"));
        QVERIFY(pane.player.OpenSound());
        QVERIFY(pane.Start(10)); // closes it
        QVERIFY(!pane.player.IsOpenSound());
        QCOMPARE(int(pane.player.GetVolume()), 20);
    }

    // Over two records and a gap, at four times the speed.
    void clip()
    {
        Pane pane;
        QVERIFY(pane.Start(115));
        QVERIFY(pane.Hears("1 28 2"));
        // The clip begins at some moment during StartClips, so the time is read on both sides of
        // the call to bracket it.
        const int before = pane.Second();
        QVERIFY(pane.player.StartClips());
        const int after = pane.Second();
        QVERIFY(pane.Hears("18"));
        QVERIFY(pane.player.SetSpeedTo(2, false));
        QVERIFY(pane.Hears("11 3 4"));
        QTRY_VERIFY(pane.Second() > 725); // a picture has its time before it is in the clip
        QVERIFY(pane.player.StopClips() && !pane.player.IsClips());
        QVERIFY(pane.Hears("19 20"));
        const Mediora::VideoFileInfo clip = pane.notices.Clip();
        QVERIFY(clip.begin >= noon + before && clip.begin <= noon + after);
        QVERIFY(clip.end >= noon + 725);
        // The gap from 120 to 720 isn't in the clip, hence the 600: from 115 to 726 it should last
        // 11 seconds, whatever the speed of playing. begin and end are whole seconds, so the
        // length can be off by about one.
        const double seconds = VideoSeconds(clip.path), played = double(clip.end - clip.begin - 600);
        QVERIFY2(std::abs(seconds - played) < 1.3, qPrintable(QString("%1 instead of %2").arg(seconds).arg(played)));
    }

    void aClipThatIsDeletedGoesOn()
    {
        // A folder of its own, since it is deleted below and the other tests still need theirs.
        const QTemporaryDir folder;
        m_site->SetSetting("captureFolder", folder.path());
        Pane pane;
        QVERIFY(pane.Start(0));
        QVERIFY(pane.Hears("1 28 2"));
        std::promise<std::string> written;
        QVERIFY(pane.player.StartClips([&](const std::string& path) { written.set_value(path); }));
        QVERIFY(pane.Hears("18"));
        QVERIFY(QDir(folder.path()).removeRecursively());
        QVERIFY(pane.Hears("23(54,3)"));
        QVERIFY(pane.player.IsClips());
        pane.player.StopPlayback(false, 4, 0, false);
        QVERIFY(pane.notices.Take().startsWith("19 ")); // whether it hears of the file depends on the disk
        // Blocks until the callback has the path. A length above 0 means that a readable video
        // exists there in spite of the deletion.
        QVERIFY(VideoSeconds(written.get_future().get()) > 0);
    }

    void restlessPlayer()
    {
        const auto clips = std::make_shared<int>(); // each holds it until it is written
        {
            Pane pane;
            for (int i = 0; i < 200; ++i) {
                // Results are ignored, as many calls meet one that is still pending. The seconds
                // stay in the records: starts go from 0 to 45, odd seeks from 0 to 99, even ones
                // from 720 to 769. The first start is forwards, because nothing lies before 0.
                if (i % 20 == 0) pane.Start(i / 4, i % 40 == 0 && i);
                pane.Seek(i % 2 ? i / 2 : 720 + i / 4);
                if (i % 7 == 0) pane.player.Pause(i % 2);
                if (i % 11 == 0) pane.player.SetDisplayRegion(0, 0, .5f, .5f);
                if (i % 13 == 0) pane.resize(300 + i, 200);
                if (i % 17 == 0) pane.setVisible(i % 2);
                if (i % 50 == 49) pane.player.StartClips([clips](const std::string&) {});
                QTest::qWait(3);
            }
            QVERIFY(pane.player.IsPlaybacking());
        }
        // The pane goes while clips may still be being written. The count falls back to 1 only
        // when each callback has been released, so a clip that never finishes is noticed here.
        QTRY_COMPARE(clips.use_count(), 1L);
    }
};

QTEST_MAIN(PlaybackTest)
#include "PlaybackTest.moc"
