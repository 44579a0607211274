// Microphones in a window for cameras: heard, silenced, recorded, and in the way of nobody who comes next.
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/SoundLevels.h"
#include "Support/Filed.h"
#include "Support/LiveMenu.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/PlayWindow.h"
#include "Support/SetRight.h"
#include "controller/LiveView/AudioPlayController.h"
#include "ui/AudioDection/AudioRecordTimer.h"
#include "ui/AudioDection/AudioStreamPlayWnd.h"
#include "ui/AudioDection/AudioWaveWidget.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/StreamPlayStateBarSupportTimeSlider.h"
#include "ui/LiveView/StreamPlayWindow.h"
#include <QTest>
#include <QToolButton>
#include <functional>

// QFETCH and addColumn need this, because aRecordEnds_data() keeps a function in a column of its
// table.
Q_DECLARE_METATYPE(std::function<void()>)

using KestPlayWindow::AudioRecordTimer;
using KestPlayWindow::AudioStreamPlayWnd;

class PaneAudioTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<CStreamPlayWindow> m_pane;
    // The number of files that were saved before the test; filed() lists just those that came
    // after it.
    size_t m_filedBefore = 0;

    // Takes the ID of a camera or of a microphone, and returns when the source that the window has
    // chosen for it is playing. QVERIFY leaves just this function, not the test that called it.
    void play(const char* elementID)
    {
        QVERIFY(m_pane->StartPreview(elementID));
        QTRY_VERIFY(inside(*m_pane).ui.source->IsPlaying());
    }
    // Goes through the menu as a user would, finding the entry by its present text.
    void chooseEntry(int number)
    {
        choose(openMenu(m_pane.get()), inside(*m_pane).ui.liveMenu->FindEntry(number)->text());
    }
    // Leaves a recording running. "00:00" shows that it has begun, and the 200 ms more give it
    // some sound before a test ends it.
    void record()
    {
        play("desk-sound");
        chooseEntry(Live::RecordSound);
        QTRY_COMPARE(time(), QString("00:00"));
        QTest::qWait(200);
    }
    // Gives null for a widget that is hidden as well as for one that doesn't exist, so callers can
    // test for both at once.
    template <class Widget> Widget* shown() const
    {
        auto* widget = m_pane->findChild<Widget*>();
        return widget && widget->isVisible() ? widget : nullptr;
    }
    // Compares pictures of the wave until one differs from the first. It gives false when no wave
    // is shown or nothing changes within the time that qWaitFor() allows.
    bool isMoving() const // what is seen of the sound
    {
        auto* window = shown<KestPlayWindow::CAudioWaveWidget>();
        const QImage before = window ? window->grab().toImage() : QImage();
        return window && QTest::qWaitFor([=] { return window->grab().toImage() != before; });
    }
    QString time() const // of the running record
    {
        const auto* timer = shown<AudioRecordTimer>();
        return timer ? timer->findChild<QLabel*>("labelTime")->text() : QString();
    }
    QStringList filed() const { return filedSince(m_filedBefore); }

private slots:
    void initTestCase()
    {
        KestPlayWindow::InitPlayWindowHost(
            std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
    }
    void init()
    {
        // Three microphones hear the same camera, "desk". One of them may not be listened to and
        // one may not be recorded, as the rights below say.
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "desk", "name": "Desk", "deviceID": "recorder"},
                           {"id": "desk-sound", "name": "Desk: sound", "deviceID": "recorder", "hears": "desk"},
                           {"id": "door-sound", "name": "Door: sound", "deviceID": "recorder", "hears": "desk"},
                           {"id": "secret", "name": "Secret", "deviceID": "recorder", "hears": "desk"}]}]})"),
            QString());
        setRight(Right::LiveView, "secret", false);
        setRight(Right::Recording, "door-sound", false);
        m_folder = std::make_unique<QTemporaryDir>();
        // Recordings go to a folder of this test, which is deleted when the next test replaces it.
        m_site->SetSetting("captureFolder", m_folder->path());
        m_pane = makePlayWindow<CStreamPlayWindow>(
            nullptr, {Live::StopLiveView, Live::Screenshot, Live::StartRecording, Live::AudioOn, Live::RecordSound});
        m_filedBefore = site::GetSavedFiles().size();
        takeMessages();
    }
    void cleanup()
    {
        // The window goes first, so that whatever it ends on its way out has happened before the
        // faults are looked at. A fault that was set but never hit would mean that a test did not
        // reach what it is about.
        m_pane.reset();
        QCOMPARE(idleFaults(), QString());
    }

    void barsFillSevenEighths()
    {
        // Seven eighths of 800 pixels are 700. Bars stand 3 pixels apart, so 233 of them fit and
        // end at 699. A width of 7 still has one bar, which ends at 3.
        const struct {
            int width, bars, end;
        } cases[] = {{800, 233, 699}, {7, 1, 3}};
        for (const auto& c : cases) {
            KestPlayWindow::SoundLevels levels;
            levels.SetWidth(c.width);
            // 300 levels are more than either width can hold, so the oldest ones drop out and the
            // last one, 299, is the bar at the right. It reaches 299 up and down from the middle
            // at 400.
            for (int level = 0; level < 300; ++level) levels.AppendLevel(float(level));
            QCOMPARE(levels.GetBars(200).size(), c.bars);
            QCOMPARE(levels.GetBars(400).last(), QLine(c.end - 3, 400 - 299, c.end - 3, 400 + 299));
            QCOMPARE(levels.GetEnd(), c.end);
        }
    }

    void itIsSeenSilencedAndRecorded()
    {
        play("desk-sound");
        QCOMPARE(inside(*m_pane).ui.title->findChild<QLabel*>()->text(), QString("Desk: sound"));
        QTRY_VERIFY(isMoving());
        // The bar with the buttons appears with the mouse over the window.
        QCursor::setPos(m_pane->mapToGlobal({50, 50}));
        QTRY_VERIFY(inside(*m_pane).ui.bar && inside(*m_pane).ui.bar->isVisible());
        QList<QToolButton*> buttons;
        for (auto* button : inside(*m_pane).ui.bar->findChildren<QToolButton*>())
            if (button->isVisible()) buttons += button;
        // A microphone has a single button here, which starts a recording and also ends it.
        QCOMPARE(buttons.size(), 1);

        buttons[0]->click();
        QTRY_COMPARE(time(), QString("00:01"));
        // The entry turns the sound off, and the volume then reads 0. The wave must go on moving,
        // as silence concerns the listener and not the recording.
        chooseEntry(Live::AudioOn);
        QTRY_VERIFY(!m_pane->IsSoundOpen());
        QCOMPARE(m_pane->GetVolume(), uint16_t(0));
        QVERIFY(isMoving()); // and what is recorded is loud
        buttons[0]->click();
        QTRY_COMPARE(filed(), QStringList("desk-sound Desk: sound"));
        QCOMPARE(time(), QString());
        buttons[0]->click();
        QTRY_COMPARE(time(), QString("00:00")); // the next one counts anew
        QTest::qWait(200);
        buttons[0]->click();
        QTRY_COMPARE(filed().size(), 2);

        m_pane->StopPreview();
        QVERIFY(!shown<AudioStreamPlayWnd>());
        // The wave is hidden by now, so findChild() is used and not shown(), which would give
        // null.
        const QImage left = m_pane->findChild<KestPlayWindow::CAudioWaveWidget*>()->grab().toImage();
        // A picture filled with the colour of its own first pixel equals the original just when no
        // bar is left in it.
        QImage plain = left;
        plain.fill(left.pixelColor(0, 0));
        QCOMPARE(left, plain); // the next microphone shows its own
    }

    // A camera and a microphone have volumes of their own: the 1000 set for the camera is there
    // again at the end, after the microphones were set to 50000. The volume of one microphone goes
    // over to the next one, and its sound is on again even if it was closed before.
    void volumeAndSoundAreOfWhatIsShown()
    {
        play("desk");
        m_pane->OnLiveViewActionTriggered(Live::RecordSound, -1, 1);
        QVERIFY(!m_pane->IsInUse()); // the entry is a microphone's
        QVERIFY(m_pane->OpenSound() && m_pane->SetVolume(1000));
        play("desk-sound");
        QVERIFY(m_pane->IsSoundOpen() && m_pane->GetVolume() > 30000);
        QVERIFY(m_pane->SetVolume(50000));
        m_pane->CloseSound();
        QVERIFY(!m_pane->IsSoundOpen());
        QVERIFY(m_pane->OpenSound());
        // The volume may come back one step off from what was set.
        QVERIFY(qAbs(m_pane->GetVolume() - 50000) <= 1);
        m_pane->CloseSound();
        play("door-sound"); // whoever starts one wants to hear it
        QVERIFY(m_pane->IsSoundOpen() && m_pane->GetVolume() > 49000);
        m_pane->StopAudioWindowOfCamera("desk-sound"); // somebody else's
        QVERIFY(inside(*m_pane).ui.source->GetElement());
        m_pane->StopAudioPreview();
        QVERIFY(!inside(*m_pane).ui.source->GetElement());
        play("desk");
        // With a camera in the window this closes its sound and leaves the picture; with a
        // microphone, as above, it ends the source itself.
        m_pane->StopAudioPreview();
        QVERIFY(m_pane->GetPreviewCamera() && !m_pane->IsSoundOpen());
        QCOMPARE(m_pane->GetVolume(), uint16_t(1000));
    }

    void aRecordEnds_data()
    {
        QTest::addColumn<std::function<void()>>("end");
        QTest::addColumn<QString>("told"); // before its path
        // The last argument is what the message says before "Saved"; without it the message has to
        // begin with that word.
        const auto row = [](const char* name, const std::function<void()>& end, const QString& told = {}) {
            QTest::newRow(name) << end << told;
        };
        row("by its button", [this] { chooseEntry(Live::RecordSound); });
        // An interval of zero lets the hour of the timer run out without the test waiting for it.
        row(
            "after an hour", [this] { m_pane->findChild<AudioRecordTimer*>()->findChild<QTimer*>()->setInterval(0); },
            "Desk: sound: The recording has ended It has lasted an hour ");
        row(
            "on a full disk",
            [this] {
                m_site->AddFault({"WriteSound", "desk-sound", 0, {17, 1}, 1});
            },
            "Desk: sound: The recording has ended InsufficientHDDSpaceForFiles ");
        row(
            "with the picture of a camera", [this] { play("desk"); },
            "Desk: sound: The recording has ended Another picture took its place ");
        row("with the page", [this] { m_pane->StopPreview(); });
        // The only end that takes the window away, which is why aRecordEnds() checks m_pane before
        // it asks for the time.
        row("with the window", [this] { m_pane.reset(); });
    }
    void aRecordEnds()
    {
        QFETCH(std::function<void()>, end);
        QFETCH(QString, told);
        record();
        end();
        // However a recording ends, exactly one file must come of it, under the name of the
        // microphone, and one message with its path.
        QTRY_COMPARE(filed(), QStringList("desk-sound Desk: sound"));
        QTRY_VERIFY(!m_pane || time().isEmpty());
        QTRY_VERIFY(findMessages().size() == 1 && findMessages()[0]->text().contains(".wav"));
        QTRY_VERIFY2(seen(findMessages()[0]->text()).simplified().startsWith(told + "Saved"),
            qPrintable(findMessages()[0]->text()));
        // Counted again at the end, since a second message could have come while the text of the
        // first was awaited.
        QCOMPARE(takeMessages().size(), 1);
    }

    void aCameraIsChosenRightAfterwards()
    {
        // With 0 ms the microphone has connected, but the sleep keeps its notices in the queue
        // until the camera is started. With 100 ms the connection itself is answered after the
        // change. In both cases the camera must stay and the microphone must be gone.
        for (const int delayMs : {0, 100}) {
            m_site->AddFault({"ConnectSound", "desk-sound", delayMs, {}, 1});
            QVERIFY(m_pane->StartPreview("desk-sound"));
            if (!delayMs) QTest::qSleep(100); // its notices wait
            play("desk");
            QTest::qWait(200);
            QVERIFY(m_pane->GetPreviewCamera() && inside(*m_pane).ui.preview->IsPlaying());
            QVERIFY(!m_pane->findChild<AudioPlayController*>()->GetElement() && !shown<AudioStreamPlayWnd>());
            // A fault that was not used up would otherwise reach the next round.
            m_site->ClearFaults();
        }
    }

    void failures()
    {
        // Faults while connecting or receiving give a tip in the window, which tries again by
        // itself. A failure to play, a missing right or an unknown ID gives a message and no tip.
        const struct {
            const char *call, *id;
            QString tip, message;
        } cases[] = {
            {"StartAudioPreview", "desk-sound", "Reconnecting NoAnswer", {}},
            {"ConnectSound", "desk-sound", "Reconnecting NoAnswer", {}},
            {"Sound", "desk-sound", "Reconnecting NoAnswer", {}},
            {"PlaySound", "desk-sound", {}, "Desk: sound: PlayError NoAnswer"},
            {nullptr, "secret", {}, "TheUserHasNoPermission"},
            {nullptr, "gone", {}, "MicrophoneNotFound"},
        };
        for (const auto& c : cases) {
            if (c.call) m_pane->StopPreview(); // else the fault may still hit the last one
            if (c.call) m_site->AddFault({c.call, c.id, 0, {50, 10}, 1});
            m_pane->StartPreview(c.id);
            QTRY_COMPARE(findTip(*m_pane), c.tip);
            QTRY_COMPARE(findMessages().size(), c.message.isEmpty() ? 0 : 1);
            QCOMPARE(takeMessages().join("|"), c.message);
            // Each fault happens once, so the same window must be able to play right after it,
            // with no tip left over.
            play("desk-sound");
            QVERIFY(findTip(*m_pane).isEmpty() && isMoving());
        }
    }
};

QTEST_MAIN(PaneAudioTest)
#include "PaneAudioTest.moc"
