// What a play window makes of its preview's notices: what it passes on, what the user hears, when it starts again.
#include "Site/LiveStream.h"
#include "Support/BothKinds.h"
#include "Support/LoadSite.h"
#include "Support/Logged.h"
#include "Support/Messages.h"
#include <QLabel>
#include <QRegularExpression>
#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>

using KestPlayWindow::CLiveViewEvent;

// Puts notices into the simulated stream of "door" and watches the events, messages and log lines
// that the window makes of them. A listener runs while a notice is being handled, so what it does,
// such as stopping or changing the camera, falls exactly between two notices.
class LiveViewNoticesTest : public QObject {
    Q_OBJECT

    using Notice = site::LiveStream::Notice;
    // The window passes it on as an event of the same number. In a list of notices it therefore
    // shows that those before it have been handled.
    static const int mark = 21; // a notice without a meaning

    site::Site* const m_site = site::Site::Instance();
    std::unique_ptr<PaneWindow> m_pane;

    template <class Hear> void listen(const Hear& hear)
    {
        connect(m_pane.get(), &PaneWindow::SignalUpdateLiveViewState, this, hear);
    }
    // Waits for the stream's details and not just for the start, so that the start's own events do
    // not mix with those a test orders.
    void play(const char* camera) // until it tells what is ordered
    {
        bool isPlaying = false;
        const auto listening = connect(m_pane.get(), &PaneWindow::SignalUpdateLiveViewState,
            [&](const CLiveViewEvent& event) { isPlaying |= event.GetState() == CLiveViewEvent::StreamInfoChanged; });
        QVERIFY(m_pane->StartPreview(camera, 2));
        QTRY_VERIFY(isPlaying);
        disconnect(listening);
    }
    // They go to "door" whatever the window plays, and in one change, so they are handled in the
    // given order.
    void tell(const std::vector<Notice>& notices) // all at once
    {
        m_site->Change<site::LiveStream>("door", [&](site::LiveStream& stream) {
            stream.notices.insert(stream.notices.end(), notices.begin(), notices.end());
        });
    }

private slots:
    void init()
    {
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Door"}, {"id": "desk", "name": "Desk"})"), QString());
        m_pane = makePlayWindow();
    }
    void cleanup()
    {
        m_pane.reset();
        takeMessages();
    }

    void ofAnEarlierStartOnlyEndsAndResultsArrive()
    {
        play("door");
        QString told;
        listen([&](const CLiveViewEvent& event) {
            // The value 1 sets this first mark apart from the plain 21 in the loop below, which
            // must be listed like the others. The text is cleared after the new start, as that may
            // send events of its own.
            if (event.GetState() == mark && event.GetValue() == 1) {
                m_pane->StartPreview("desk", 2);
                told.clear();
            } else if (event.GetCameraID() == "door") told += QString::number(event.GetState()) + " ";
            else if (event.GetState() == CLiveViewEvent::Playing) told += "desk";
        });
        std::vector<Notice> notices{{mark, 1}};
        for (int type = 0; type <= 25; ++type) notices.push_back({type});
        tell(notices);
        // Of the types 0 to 25 sent by the former start, ten get through; those that would tell of
        // a loss or of playing, such as 7 and 9, do not. One more 1 ends the old stream before
        // "desk" plays.
        QTRY_COMPARE(told, QString("1 2 3 4 5 18 19 20 21 22 1 desk"));
    }

    void aFailureIsToldOnce()
    {
        const QString lost = "Door Reconnecting", failed = "Door ConnectingToTheDevice";
        // The same failure in a row is told once, and so is one that follows without a reason.
        // Another reason, or the final 8 after a 7, is told again. The notices 13, 9 and 1 end the
        // trouble, so a later 7 counts as new, while a 6 then has nothing to report.
        const struct {
            Notice notice;
            QString told; // and whether it plays, if the window tells that
        } cases[] = {
            {{7, 0, {50, 7}}, lost + "NoConnection no"},
            {{7, 0, {50, 7}}, ""},
            {{7, 0, {50, 0}}, ""}, // without a reason: the same trouble
            {{7, 0, {4, 1633}}, "Door Kest-7310_Client.8e2cadb8763f48229e0844fb85515672.msg no"}, // it waits
            {{7, 0, {50, 10}}, lost + "NoAnswer no"},
            {{8, 0, {50, 10}}, failed + "NoAnswer no"}, // nobody could connect again
            {{6}, "DoorReconnected DoorReconnected"},   // by a message, too
            {{6}, ""},                                  // from what?
            {{7, 0, {50, 10}}, lost + "NoAnswer no"},
            {{13}, ""}, // a picture comes
            {{9}, "yes"},
            {{6}, ""},
            {{7, 0, {50, 10}}, lost + "NoAnswer no"},
            {{1}, ""},
            {{7, 0, {50, 10}}, lost + "NoAnswer no"},
            {{6}, "DoorReconnected"},
            {{8, 0, {50, 10}}, failed + "NoAnswer no"},
            {{6}, "DoorReconnected"},
        };
        play("door");
        std::vector<Notice> notices;
        QStringList told, expected;
        for (const auto& c : cases) {
            // A mark after each notice makes the listener write one entry per case, even an empty
            // one, so both lists stay in step.
            notices.insert(notices.end(), {c.notice, {mark}});
            expected += c.told;
        }
        QString result;
        Logged log;
        int read = 0;
        connect(m_pane.get(), &PaneWindow::signalPlayResult, [&](bool plays) { result = plays ? "yes" : "no"; });
        listen([&](const CLiveViewEvent& event) {
            if (event.GetState() != mark) return;
            // Only the log text added since the last mark counts; otherwise an old event would be
            // found again.
            QString events = log.Text().mid(read);
            read += events.size();
            events = QRegularExpression("event: ([^\n]*)").match(events).captured(1);
            // Messages and result are emptied as they are read, so each belongs to one case only.
            told += (takeMessages() << events << std::exchange(result, {})).join(" ").simplified();
        });
        tell(notices);
        // Waits for the number of entries first, so that a wrong text shows up in the comparison
        // and not as a timeout.
        QTRY_COMPARE(told.size(), expected.size());
        QCOMPARE(told, expected);
    }

    void anOldPictureDoesNotLookLive()
    {
        for (const int failure : {7, 8}) {
            play("door");
            // While the stream draws on the widget, its updates are off and Qt does not paint over
            // the picture. When the stream fails they must come on again, so that the widget
            // covers the last picture.
            QTRY_VERIFY(!inside(*m_pane).ui.live->updatesEnabled());
            tell({{failure}});
            QTRY_VERIFY(inside(*m_pane).ui.live->updatesEnabled()); // it shows itself, and no picture
            QVERIFY(m_pane->IsCovered() && !inside(*m_pane).ui.preview->IsPlaying());
            tell({{6}}); // it is back, and no other notice tells that it plays
            QTRY_VERIFY(!m_pane->IsCovered() && !inside(*m_pane).ui.live->updatesEnabled());
            QVERIFY(inside(*m_pane).ui.preview->IsPlaying());
        }
    }

    void aStreamThatIsRefusedWhileItPlaysIsReplaced()
    {
        // play asks for type 2, so a change to 3 shows that the window has fallen back to the type
        // selected for the camera.
        m_site->FindCamera("door")->SetSelectedStreamType(3);
        const QSignalSpy restarts(inside(*m_pane).ui.preview, &CLiveViewController::SignalStartsAgain);
        for (const Fundo::Error::ErrorCode refused : {Fundo::Error::ErrorCode{50, 23}, {72, 0x100103}}) {
            play("door");
            QVERIFY(inside(*m_pane).ui.preview->GetLastStreamType() != 3);
            tell({{7, 0, refused}});
            QTRY_COMPARE(inside(*m_pane).ui.preview->GetLastStreamType(), 3);
        }
        // After a 7 the stream is replaced without this signal; after an 8 the preview starts
        // again and sends it.
        QCOMPARE(restarts.size(), 0); // a recording goes on
        play("door");
        QVERIFY(inside(*m_pane).ui.preview->OpenSound());
        tell({{8, 0, {50, 23}}}); // it starts again
        QTRY_COMPARE(inside(*m_pane).ui.preview->GetLastStreamType(), 3);
        QVERIFY(inside(*m_pane).ui.preview->IsOpenSound());
        // The second refusal counts as a new one only if the preview has played in between.
        // Otherwise the second restart would not be expected.
        QTRY_VERIFY(inside(*m_pane).ui.preview->IsPlaying());
        tell({{8, 0, {50, 23}}}); // since then it has played
        QTRY_COMPARE(restarts.size(), 2);
    }

    void itStartsAgainWhenItShould()
    {
        play("door");
        QString told;
        listen([&](const CLiveViewEvent& event) {
            if (event.GetState() == mark) told += inside(*m_pane).ui.preview->IsPlaying() ? "plays on, " : "stopped, ";
            if (event.GetState() == CLiveViewEvent::Started) told += "starts";
        });
        const QTemporaryDir folder;
        m_site->SetSetting("captureFolder", folder.path());
        QVERIFY(inside(*m_pane).ui.preview->StartRecord());
        QTest::qWait(200);
        // The value decides: 24 with 0 leaves the preview running, as the mark after it shows, and
        // 24 with 1 starts it again. The recording ends with that, and the user is told both the
        // file and the reason.
        tell({{24, 0}, {mark}, {24, 1}});
        QTRY_COMPARE(told, QString("plays on, starts"));
        QTRY_VERIFY(!findMessages().isEmpty() && findMessages()[0]->text().contains(".mp4"));
        QVERIFY(findMessages()[0]->text().contains("The picture had to start again"));
    }

    void theFormerCamerasRecordIsNotTheNextOnes()
    {
        play("door");
        listen([&](const CLiveViewEvent& event) {
            if (event.GetState() == mark) m_pane->StartPreview("desk");
        });
        // Type 5 still arrives from an earlier start. When these two are handled the window
        // already shows "desk", so the message must take its name from the stream that was
        // recorded.
        tell({{mark}, {5, 0, {54, 3}}, {5}}); // its file was deleted, and then the disk is full
        QTRY_VERIFY(inside(*m_pane).ui.preview->IsPlaying());
        QTRY_VERIFY(!findMessages().isEmpty());
        const QString told = takeMessages().join(' ');
        QVERIFY2(told.contains("Door: The recording has ended") && !told.contains("Desk"), qPrintable(told));
    }

    void whatTheUserHasClosedStaysClosed()
    {
        play("door");
        QString told;
        listen([&](const CLiveViewEvent& event) {
            if (event.GetState() == mark) m_pane->StopPreview();
            else told += QString::number(event.GetState()) + " ";
        });
        // Gives the refusal below another stream to try, so that only the closing keeps the window
        // from starting it.
        m_site->FindCamera("door")->SetSelectedStreamType(3);
        // Another stream might do; it plays; it is lost, wants a key, asks for a new start, or its time is up.
        tell({{mark}, {8, 0, {50, 23}}, {9}, {7, 0, {50, 10}}, {15}, {24, 1}, {25, 3}});
        QTRY_VERIFY(told.contains("1 "));
        // Only the end of the stream is told. Each later notice would make an open window act, but
        // here nothing may follow and no camera may come back.
        QCOMPARE(told, QString("1 "));
        QVERIFY(!m_pane->GetPreviewCamera());
    }
};

int main(int argc, char** argv) { return testBothKinds<LiveViewNoticesTest>(argc, argv); }
#include "LiveViewNoticesTest.moc"
