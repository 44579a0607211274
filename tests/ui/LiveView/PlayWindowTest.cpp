// A play window with simulated cameras: what it tells of its live picture, and that it may go at any moment.
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/LiveStream.h"
#include "Site/SavedFiles.h"
#include "Support/BothKinds.h"
#include "Support/Drop.h"
#include "Support/LoadSite.h"
#include "Support/Logged.h"
#include "Support/Messages.h"
#include "Support/SetRight.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QLabel>
#include <QLineEdit>
#include <QMetaMethod>
#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>
#include <random>

using KestPlayWindow::CLiveViewEvent;

// Plays simulated cameras in a window and checks the picture, the title, the signals, the messages
// and the log that result, and that the window can be destroyed at awkward moments. Each test
// makes its own windows on the site that init() loads anew, and plans failures there as faults
// that strike when the window asks a device. cleanup() fails a test whose planned fault was never
// used, so every fault has to be met or cleared. The last tests destroy windows inside their own
// signals, first one by one and then in a long random run that ends by comparing starts with ends
// and files with their records.
class PlayWindowTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

    // Sets the position as well as sending the event, so both agree for code that asks either. The
    // event is delivered before the call returns; 5 lies inside the window, -5 just outside.
    static void move(QWidget* window, QEvent::Type type) // the mouse into it, or out of it
    {
        QCursor::setPos(window->mapToGlobal({type == QEvent::Enter ? 5 : -5, 50}));
        QEvent event(type);
        QCoreApplication::sendEvent(window, &event);
    }

private slots:
    void initTestCase()
    {
        KestPlayWindow::InitPlayWindowHost(
            std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
    }
    void init()
    {
        // Desk may not be seen, yard lies in the cloud and offers other streams, zero is of kind
        // 2, safe is the only camera of its device, and bell hears door. An empty answer from
        // LoadSite() means success.
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder", "voice": {}},
                                   {"id": "cloud", "name": "Cloud", "accessMode": 1},
                                   {"id": "vault", "name": "Vault"}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Door", "deviceID": "recorder"},
                           {"id": "desk", "name": "Desk", "deviceID": "recorder"},
                           {"id": "zero", "name": "Zero", "deviceID": "recorder", "kind": 2},
                           {"id": "yard", "name": "Yard", "deviceID": "cloud"},
                           {"id": "safe", "name": "Safe", "deviceID": "vault"},
                           {"id": "bell", "name": "Bell", "deviceID": "recorder", "hears": "door"}]}]})"),
            QString());
        setRight(Right::LiveView, "desk", false);
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void hostsMayQueueWhatTheyAreTold()
    {
        using namespace KestPlayWindow;
        // QMetaType::type() knows a name only after its registration at run time, so one object of
        // each sort exists before the names are looked up.
        const auto pane = makePlayWindow();
        const CPTZControlWnd panel(nullptr);
        const CLiveViewEvent live;
        const CPlaybackRemoteEvent past;
        QStringList lost; // signals whose values nobody can copy
        for (const QMetaObject* type :
            {&CStreamPlayWindow::staticMetaObject, &CStreamPlayWindowWithTask::staticMetaObject,
                &CLiveViewController::staticMetaObject, &CLiveViewMenuMgr::staticMetaObject,
                &CInstantPlaybackDisplayWnd::staticMetaObject, &CInstantPlaybackController::staticMetaObject,
                &CPTZControlWnd::staticMetaObject, &CPTZCfgManager::staticMetaObject})
            for (int i = 0; i < type->methodCount(); ++i)
                for (const QByteArray& value : type->method(i).parameterTypes())
                    if (type->method(i).methodType() == QMetaMethod::Signal && !value.endsWith('*')
                        && !value.endsWith('&') && !QMetaType::type(value))
                        lost += type->method(i).methodSignature();
        QCOMPARE(lost.join(' '), QString());
    }

    void aCameraIsToldOfInOrder()
    {
        const auto pane = makePlayWindow();
        QString told;
        connect(pane.get(), &PaneWindow::SignalUpdateLiveViewState, [&](const CLiveViewEvent& event) {
            // Other states are ignored, as only the order of these three matters. In the text 0 is
            // the start, 9 the picture and 1 the end.
            const int state = event.GetState();
            if (state == CLiveViewEvent::Started || state == CLiveViewEvent::Stopped
                || state == CLiveViewEvent::Playing)
                told += QString("%1 %2, ").arg(event.GetCameraID().c_str()).arg(state);
        });
        QVERIFY(pane->StartPreview("door"));
        QTRY_COMPARE(told, QString("door 0, door 9, "));
        QVERIFY(pane->StartPreview("yard"));
        // Door's end is told before yard's start, so a listener never has two cameras open in one
        // window.
        QTRY_COMPARE(told, QString("door 0, door 9, door 1, yard 0, yard 9, "));

        // Yard is still in the window after it has left the site. Stopping door, which is not
        // shown, must leave it alone; only stopping yard empties the window.
        m_site->RemoveCamera("yard");
        pane->StopCamera("door");
        QVERIFY(pane->GetPreviewCamera());
        pane->StopCamera("yard");
        QVERIFY(!pane->GetPreviewCamera());
    }

    void itIsWrittenDownWhoWasWatched()
    {
        Logged log;
        const auto pane = makePlayWindow();
        pane->StartPreview("door");
        pane->StartPreview("yard");
        pane->StopPreview();
        // The second stop finds nothing running and must write nothing, or an end without a start
        // would stand in the log.
        pane->StopPreview();
        QString written;
        // The pattern takes the number of the operation and the quoted name from each line; mid(1)
        // drops the whole match, which comes first. 200 is the start and 201 the end, so each
        // camera must give one pair.
        auto lines = QRegularExpression("operation (\\d+).* (\"\\w+\") in").globalMatch(log.Text());
        while (lines.hasNext()) written += lines.next().capturedTexts().mid(1).join(" ") + " ";
        QCOMPARE(written, QString(R"(200 "Door" 201 "Door" 200 "Yard" 201 "Yard" )"));
    }

    void onlyWhatIsAllowedIsShown()
    {
        const struct {
            const char *camera, *reason, *besidePicture; // what is told in an idle window, and beside a picture
        } refused[] = {
            {"desk", "TheUserHasNoPermission", "Desk: TheUserHasNoPermission"},
            {"unknown", "CameraNotFound", "CameraNotFound"},
        };
        const auto pane = makePlayWindow();
        takeMessages();
        // An idle window has room for the reason, so it stands there as a tip.
        for (const auto& c : refused) {
            QVERIFY(!pane->StartPreview(c.camera));
            QCOMPARE(findTip(*pane), QString(c.reason));
        }
        QVERIFY(pane->StartPreview("yard"));
        QTRY_VERIFY(inside(*pane).ui.preview->IsPlaying());
        QCOMPARE(takeMessages(), QStringList());
        // Beside a running picture the reason becomes a message instead, with the name of the
        // camera if it is known. Yard has to stay wanted and playing.
        for (const auto& c : refused) {
            QVERIFY(!pane->StartPreview(c.camera));
            QCOMPARE(takeMessages(), QStringList(c.besidePicture));
            QCOMPARE(pane->GetWantedCamera(), std::string("yard"));
            QVERIFY(inside(*pane).ui.preview->IsPlaying());
            QCOMPARE(findTip(*pane), QString());
        }
        // The fault strikes once: the first start of door fails after yard has been given up, so
        // the window is empty and a tip tells the reason. The second start below succeeds.
        m_site->AddFault({"StartPreview", "door", 0, {50, 5}, 1});
        QVERIFY(!pane->StartPreview("door")); // the device is asked for it when yard has ended
        QCOMPARE(findTip(*pane), QString("ConnectingToTheDeviceTooManyStreams"));
        QCOMPARE(takeMessages(), QStringList());
        // Yard's end may be handled only now, in the event loop, and must not clear the tip for
        // door.
        QTest::qWait(20);
        QVERIFY(!findTip(*pane).isEmpty()); // yard's end does not take it away

        QVERIFY(pane->StartPreview("door"));
        // Without the plugins of the host nothing can be started, and no state may be told to
        // listeners either. The wait gives a late event the chance to show up.
        pane->ClearHostPlugins();
        QSignalSpy told(pane.get(), &PaneWindow::SignalUpdateLiveViewState);
        QVERIFY(!pane->StartPreview("yard"));
        QTest::qWait(50);
        QCOMPARE(told.count(), 0);
    }

    void theTitleTellsWhichStreamPlays()
    {
        const char* const mainStream = "Kest-7310_Client.3f0fe9311dfe46ff9ea7f16dab6eef2a.name";
        // The type is what is asked for; name and size are what must be played. Neighbouring cases
        // differ in size, so waiting for the new size can't be satisfied by the title of the case
        // before.
        const struct {
            const char* camera;
            int type;
            const char *name, *size;
        } cases[] = {
            {"door", 0, mainStream, "1920*1080"},
            {"door", 1, "Sub-stream", "640*360"},
            {"zero", 1, mainStream, "1920*1080"}, // it has no other
            {"yard", 1, "Fluent", "640*360"},
            {"yard", 2, "Balanced", "1280*720"},
            {"yard", 0, "HighDefinition", "1920*1080"},
        };
        const auto pane = makePlayWindow();
        pane->resize(2400, 1340); // with room for all that the title tells
        const auto* title = inside(*pane).ui.title->findChild<QLabel*>("m_pAnalyzeResultLabel");
        for (const auto& c : cases) {
            QVERIFY(pane->StartPreview(c.camera, c.type));
            // Split at the commas, the second piece is the size; the name is what stands before
            // the first bracket. The size is waited for first, and the name is then read from the
            // same text.
            QTRY_COMPARE(title->text().section(", ", 1, 1), QString(c.size));
            QCOMPARE(title->text().section('(', 0, 0).trimmed(), QString(c.name));
        }
    }

    // A device that can't give the stream is asked for another one, but not for ever.
    void anotherStreamIsTriedOnce()
    {
        // Each case starts with type 2. With 3 selected, one failure leads from 2 to 3. With
        // nothing selected (-1) and 1 as the current type, 0 is tried; if 0 is current already,
        // there is no second try. An automatic camera goes to 0 even with 3 selected. A count of
        // -1 makes the fault strike every time.
        const struct {
            int selected, current, times;
            QList<int> streams; // that were started
            bool automatic = false;
            Fundo::Error::ErrorCode error{50, 23};
        } cases[] = {
            {3, 0, 1, {2, 3}},
            {3, 0, -1, {2, 3}},
            {-1, 1, 1, {2, 0}},
            {-1, 0, 1, {2}},
            {3, 0, 1, {2, 0}, true},
            // a stream that no device has, and a failure that another stream doesn't mend
            {11, 0, 1, {2}},
            {3, 0, 1, {2}, false, {50, 7}},
        };
        const auto pane = makePlayWindow();
        QList<int> streams;
        int losses = 0;
        connect(pane.get(), &PaneWindow::SignalUpdateLiveViewState, [&](const CLiveViewEvent& event) {
            // The controller is asked at the moment of each start, so the list holds every type in
            // the order of the attempts.
            if (event.GetState() == CLiveViewEvent::Started) streams += inside(*pane).ui.preview->GetLastStreamType();
            if (event.GetState() == CLiveViewEvent::ConnectFailed) ++losses;
        });
        for (const auto& c : cases) {
            m_site->FindCamera("door")->SetSelectedStreamType(c.selected);
            m_site->FindCamera("door")->SetCurrentStreamType(c.current);
            m_site->FindCamera("door")->SetAutoStream(c.automatic);
            pane->StopPreview(); // which may try again, and take the next fault
            m_site->AddFault({"Connect", "door", 0, c.error, c.times});
            streams.clear();
            losses = 0;
            QVERIFY(pane->StartPreview("door", 2));
            // A fault that strikes once gives one loss. One that doesn't end gives two, for the
            // first stream and its replacement, and then the window must stop changing streams.
            QTRY_COMPARE(losses, c.times == 1 ? 1 : 2);
            QTRY_COMPARE(streams, c.streams);
            QCOMPARE(
                inside(*pane).ui.preview->GetLastStreamType(), c.streams.last()); // no further one has been asked for
            // In the third case nothing was selected before and 0 is afterwards. The automatic
            // camera is left out of this check.
            if (c.streams.size() > 1 && !c.automatic) // what has helped is chosen from now on
                QCOMPARE(m_site->FindCamera("door")->GetStreamRecord().selectedType, c.streams.last());
            QCOMPARE(idleFaults(), QString());
        }
    }

    void aThermalCameraGetsItsRulesAgain() // only then it measures by them
    {
        m_site->AddCamera({"heat", "Heat", "hall", "recorder", 5, true, true, 0, {"thermal"}});
        // The simulated device keeps what was written to it, by channel number. An empty block
        // means that nothing has been sent to that channel.
        const auto written = [&] { return !m_site->Block("recorder", 6771, 5).empty(); };
        const auto pane = makePlayWindow();
        QVERIFY(pane->StartPreview("door"));
        QVERIFY(pane->StartPreview("heat"));
        QTRY_VERIFY(written());
        // Door was started before heat, so once the rules of heat have arrived, door has had its
        // time as well.
        QVERIFY(m_site->Block("recorder", 6771, 1).empty()); // the others have none
    }

    void nothingIsShownUntilAPictureComes()
    {
        const auto pane = makePlayWindow();
        // While a picture is drawn, the label under it has its updates turned off, and that serves
        // as the sign here.
        const auto showsPicture = [&] {
            return !inside(*pane).ui.live->updatesEnabled();
        }; // else the label shows itself
        QVERIFY(pane->StartPreview("door"));
        QTRY_VERIFY(showsPicture());
        const auto* stream = inside(*pane).ui.title->findChild<QLabel*>("m_pAnalyzeResultLabel");
        QTRY_VERIFY(!stream->text().isEmpty());
        // The first try to connect fails once. The old picture and the text about its stream have
        // to go at once, and the window must then try again by itself.
        m_site->AddFault({"Connect", "yard", 0, {50, 7}, 1});
        QVERIFY(pane->StartPreview("yard"));
        QTRY_VERIFY(!showsPicture());
        QCOMPARE(stream->text(), QString());
        QTRY_VERIFY(showsPicture()); // connected at last
        // This breaks a stream that already plays, unlike the fault above, and the picture must
        // come back in the same way.
        m_site->AddFault({"Stream", "yard", 0, {50, 7}, 1});
        QTRY_VERIFY(!showsPicture());
        QTRY_VERIFY(showsPicture());
        // A window without a picture is painted in pure grays, so one coloured pixel is enough to
        // prove that a picture is there.
        const auto isPainted = [&] { return !takePicture(*pane).allGray(); };
        QTRY_VERIFY(isPainted());
        // After being hidden the window has no picture at first, so it must show its label again
        // until the stream draws anew.
        pane->hide(); // another page is seen
        pane->show();
        QVERIFY(!showsPicture());
        QTRY_VERIFY(showsPicture() && isPainted());
    }

    void theMouseBringsTitleAndCloseButton()
    {
        const auto pane = makePlayWindow();
        const auto shown = [&] { // the title, if the button is there, too
            const bool isTitled = inside(*pane).ui.title->isVisible();
            // The title and the close button must come and go together; a difference gives a text
            // that no comparison expects.
            if (isTitled != inside(*pane).ui.close->isVisible()) return QString("only one");
            return isTitled ? inside(*pane).ui.title->findChild<QLabel*>("m_pWndLabel")->text() : QString("nothing");
        };
        move(pane.get(), QEvent::Enter);
        // The mouse alone brings nothing in an empty window, as there is no camera to name or
        // close.
        QCOMPARE(shown(), QString("nothing"));
        QVERIFY(pane->StartPreview("door"));
        QTRY_COMPARE(shown(), QString("Door"));
        QVERIFY(pane->StartPreview("yard"));
        QTRY_COMPARE(shown(), QString("Yard"));
        QTRY_VERIFY(inside(*pane).ui.preview->IsPlaying());
        move(pane.get(), QEvent::Leave);
        QTRY_COMPARE(shown(), QString("nothing")); // once it plays
        QSignalSpy told(pane.get(), &PaneWindow::signalPlayResult);
        // The fault carries no error, so it only holds the connection back. That makes the time
        // before the picture long enough to be looked at.
        m_site->AddFault({"Connect", "door", 600, {}, 1});
        QVERIFY(pane->StartPreview("door"));
        // The new name is set while the title is still hidden. The title then appears only if the
        // picture is slow, and goes when it plays, since the mouse is outside.
        QTRY_COMPARE(inside(*pane).ui.title->findChild<QLabel*>("m_pWndLabel")->text(), QString("Door"));
        QCOMPARE(shown(), QString("nothing"));  // most pictures come at once
        QTRY_COMPARE(shown(), QString("Door")); // until its picture comes
        QTRY_COMPARE(told.count(), 1);
        QCOMPARE(shown(), QString("nothing"));

        move(pane.get(), QEvent::Enter);
        QCOMPARE(shown(), QString("Door"));
        for (const int width : {320, 400}) {
            pane->resize(width, 180);
            // The button is 24 wide and ends at the margin; the title takes the rest. With a
            // margin of 1 and a width of 320, the title is 295 wide and the button starts at 295.
            const int frame = pane->GetPictureMargin(), left = width - frame - 24;
            QCOMPARE(inside(*pane).ui.title->geometry(), QRect(0, frame, left, 24));
            QCOMPARE(inside(*pane).ui.close->geometry(), QRect(left, frame, 24, 24));
        }
        QSignalSpy selected(pane.get(), &PaneWindow::SignalPlayWindowSelected);
        QSignalSpy closed(pane.get(), &PaneWindow::SignalPlayClosedByBtn);
        QTest::mouseClick(inside(*pane).ui.close, Qt::LeftButton);
        // One click has to select the window and close its camera, each told once.
        QCOMPARE(selected.count() + closed.count(), 2);
        QCOMPARE(pane->focusWidget(), pane.get()); // not the button that goes
        QVERIFY(!pane->GetPreviewCamera());
        QTRY_COMPARE(shown(), QString("nothing"));
    }

    void pictureShapes()
    {
        const auto pane = makePlayWindow();
        const int frame = pane->GetPictureMargin();
        // Moves the picture up or down so that its top margin counts as 1. The expected numbers
        // then hold for both kinds of window, whatever their margin is.
        const auto seen = [&] { return inside(*pane).ui.live->geometry().translated(0, 1 - frame); };
        const struct {
            int mode;
            QRect picture;
        } cases[] = {{0, {1, 1, 318, 178}}, {1, {41, 1, 237, 178}}, {2, {2, 1, 316, 178}}, {3, {1, 1, 318, 178}}};
        // The room is 318 by 178. Mode 1 keeps 4:3, and 178 * 4 / 3 gives a width of 237; mode 2
        // keeps 16:9, which gives 316. Both are centred. Modes 0 and 3 fill the room while nothing
        // plays.
        for (const auto& c : cases) {
            pane->SetDisplayScale(c.mode);
            QCOMPARE(seen(), c.picture);
        }
        // Mode 3 is still set from the loop and now follows the shape of the stream, so it gives
        // the same place as 16:9.
        QVERIFY(pane->StartPreview("door", 0)); // 1920 x 1080
        QTRY_COMPARE(seen(), QRect(2, 1, 316, 178));
        QCOMPARE(inside(*pane).ui.live->text(), QString());
        // The room is now 320 by 400. A width of 320 allows a height of 180, and (400 - 180) / 2 =
        // 110 is left above it, so the picture begins at 111.
        pane->resize(322, 400 + 2 * frame);
        QCOMPARE(seen(), QRect(1, 111, 320, 180));
        pane->StopPreview();
        QTRY_COMPARE(seen(), QRect(1, 1, 320, 400)); // there is room for the hint
        QCOMPARE(inside(*pane).ui.live->text(), QString("DragCameraHere"));
    }

    void whatIsDropped()
    {
        const auto pane = makePlayWindow(), another = makePlayWindow();
        QWidget tree, elsewhere;
        // The number of this window is the second one in the exchange below, and the tree is
        // registered as a source that belongs to it.
        pane->SetIndex(0);
        pane->SetGroupWidgets({&tree});
        QMimeData plain, camera, window;
        camera.setProperty("ViewID", 7);
        window.setProperty(inside(*another).traits.dragProperty, 2);
        QString told;
        connect(pane.get(), &PaneWindow::SignalDropEvent, [&] { told += "camera "; });
        connect(pane.get(), &PaneWindow::SignalPlayWindowSelected, [&] { told += "selected "; });
        connect(pane.get(), &PaneWindow::SignalExchangePlayWindow,
            [&](int from, int to) { told += QString("%1 and %2 ").arg(from).arg(to); });
        // From the tree or another window, plain data counts as a camera and also selects the
        // window. A dragged window is exchanged: 2 comes from its property, 0 is the number of the
        // target. From a foreign widget only data with a view ID is taken. The window refuses
        // whatever comes from itself, and also a drag without a source.
        const struct {
            QObject* source;
            const QMimeData& dragged;
            QString told;
        } cases[] = {
            {&tree, plain, "camera selected "},
            {another.get(), plain, "camera selected "},
            {another.get(), window, "2 and 0 "},
            {&elsewhere, camera, "camera "},
            {&elsewhere, plain, "refused"},
            {pane.get(), window, "refused"},
            {pane.get(), camera, "refused"},
            {nullptr, plain, "refused"},
        };
        for (const auto& c : cases) {
            // The list of signals is cleared for each case, so one that wrongly comes along with a
            // refusal shows in the text as well.
            told.clear();
            if (!drop(pane.get(), c.source, c.dragged)) told += "refused";
            QCOMPARE(told, c.told);
        }
    }

    void aWindowMayGoUnderADrag()
    {
        auto pane = makePlayWindow();
        const auto another = makePlayWindow();
        const QMimeData dragged;
        s_dragSource = another.get();
        QDragEnterEvent enter({5, 5}, Qt::MoveAction, &dragged, Qt::LeftButton, {});
        QApplication::sendEvent(pane.get(), &enter);
        QVERIFY(enter.isAccepted());
        // The window goes between entering and the next move, while the drag is still under way.
        // Anything that remembered it must have let it go by then.
        pane.reset();
        QDragMoveEvent move({5, 5}, Qt::MoveAction, &dragged, Qt::LeftButton, {});
        QApplication::sendEvent(another.get(), &move); // Qt tells whoever was entered last
    }

    void aWindowMayGoInItsOwnSignals()
    {
        using Window = PaneWindow;
        const auto another = makePlayWindow();
        std::unique_ptr<Window> pane;
        QMimeData plain, window;
        window.setProperty(inside(*another).traits.dragProperty, 2);
        const auto press = [&] { QTest::mousePress(pane.get(), Qt::LeftButton); };
        const auto close = [&] { QTest::mouseClick(inside(*pane).ui.close, Qt::LeftButton); };
        const auto start = [&] { pane->StartPreview("door"); };
        int gone = 0;
        // Makes a new window for each signal and destroys it in the handler, while the method that
        // sent the signal is still running. The counter proves that the signal came at all, as
        // otherwise nothing would have been tested.
        const auto goIn = [&](auto signal, const auto& act) {
            pane = makePlayWindow();
            connect(pane.get(), signal, [&] {
                pane.reset();
                ++gone;
            });
            act();
        };
        goIn(&Window::SignalPlayWindowSelected, press);
        goIn(&Window::SignalPlayWindowSelected, close);
        goIn(&Window::SignalPlayClosedByBtn, close);
        goIn(&Window::SignalPlayWindowSelected, [&] { drop(pane.get(), another.get(), plain); });
        goIn(&Window::SignalDropEvent, [&] { drop(pane.get(), another.get(), plain); });
        goIn(&Window::SignalExchangePlayWindow, [&] { drop(pane.get(), another.get(), window); });
        // These six signals are sent during the action itself, so they are counted without
        // waiting. The two below depend on the stream and may come later from the event loop.
        QCOMPARE(gone, 6);
        goIn(&Window::SignalUpdateLiveViewState, start);
        QTRY_COMPARE(gone, 7);
        goIn(&Window::signalPlayResult, start);
        QTRY_COMPARE(gone, 8);
    }

    void windowsMayGoAtAnyMoment() // of both kinds: while they ask, tell of a failure, record, talk or show the past
    {
        // The random run below changes this shared flag, so its value is kept and put back for the
        // tests that follow.
        const bool kind = isForMany;
        const QTemporaryDir folder;
        m_site->SetSetting("captureFolder", folder.path());
        const auto records = [&] { // of cameras whose key nobody changes
            return QDir(folder.path()).entryInfoList({"Door*.mp4", "Yard*.mp4"});
        };
        Logged log;
        // The device now has a key, so safe asks for it. The rolls below type the right key or a
        // wrong one.
        m_site->Change<site::LiveStream>("vault", [](site::LiveStream& stream) { stream.key = "lighthouse"; });
        // Parent of all windows made here. It is declared before them, so they are destroyed
        // first; the other way round it would delete its children while their owners still point
        // to them.
        QWidget wall;
        wall.resize(700, 400);
        wall.show();
        // The fixed seed gives the same sequence of numbers in each run, though the timing of
        // streams and events still varies.
        std::minstd_rand random(11);
        const auto roll = [&](int sides) { return int(random() % unsigned(sides)); };
        std::unique_ptr<PaneWindow> panes[4];
        int goneInSignal = 0;
        // At least 300 rounds, and up to 3000 as long as no record has been written, because the
        // check of the files at the end needs one.
        for (int round = 0; round < 300 || (round < 3000 && records().isEmpty()); ++round) {
            auto& pane = panes[roll(4)];
            // Destroys the window in one of six cases. It refers to the place in the array, not to
            // the window, so it still works when it is called in a later round.
            const auto goSometimes = [&] {
                if (roll(6)) return;
                pane.reset();
                ++goneInSignal;
            };
            // Ten of the twelve sides have an action of their own; 10 and 11 fall to the default,
            // which starts a camera, so that happens more often than anything else.
            switch (roll(12)) {
            case 0:
                isForMany = roll(2);
                // The window that was in this place is destroyed by the assignment. The kind is
                // rolled each time, so both kinds stand side by side on the wall.
                pane = makePlayWindow(&wall);
                // The function that may destroy the window is copied into the handler, as the
                // local one ends with this round. It is called last, because the window may be
                // gone after it.
                connect(
                    pane.get(), &PaneWindow::SignalUpdateLiveViewState, [&, goSometimes](const CLiveViewEvent& event) {
                        if (event.GetState() == CLiveViewEvent::Playing) inside(*pane).ui.source->StartRecord();
                        goSometimes();
                    });
                connect(pane.get(), &PaneWindow::SignalPlayTypeChanged, goSometimes);
                connect(pane.get(), &PaneWindow::SignalExchangePlayWindow, goSometimes);
                connect(
                    inside(*pane).ui.gestures, &COnScreenPtzController::SignalOnScreenPtzCtrl, [=](int, bool isStop) {
                        if (!isStop) goSometimes();
                    });
                break;
            case 1: pane.reset(); break;
            case 2: m_site->AddFault({roll(2) ? "Connect" : "Stream", "door", 0, {50, 7}, 1}); break;
            case 3:
                // The question for the key may stand in the window itself or in a popup, so both
                // are searched. Either may be missing.
                for (QWidget* window : {static_cast<QWidget*>(pane.get()), QApplication::activePopupWidget()}) {
                    auto* key = window ? window->findChild<QLineEdit*>() : nullptr;
                    if (key) key->setText(roll(2) ? "lighthouse" : "candle");
                    if (key) emit key->returnPressed();
                }
                break;
            case 4:
                if (!pane) break;
                inside(*pane).ui.gestures->SetMode(roll(10));
                for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseMove, QEvent::MouseButtonDblClick,
                         QEvent::MouseMove, QEvent::MouseButtonRelease}) {
                    QMouseEvent event(type, QPoint(roll(400), roll(200)), Qt::LeftButton, Qt::LeftButton, {});
                    // The window is asked for again before each event, since the one before may
                    // have destroyed it. One in five is left out, so presses without release and
                    // other broken sequences come up.
                    if (pane && roll(5)) QCoreApplication::sendEvent(inside(*pane).ui.live, &event);
                }
                break;
            case 5:
                if (pane) pane->StartTurns({"door", "yard", "safe"}, {0, 0, 0}, 60);
                break;
            case 6:
                if (pane && roll(2)) inside(*pane).ui.preview->NextCycle();
                else if (pane) pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::StartAudio, -1, 1);
                break;
            case 7:
                if (pane) pane->DoLiveViewAction(CLiveViewMenuMgr::StartRecording);
                break;
            case 8:
                if (pane && pane->IsInstantPlaybacking()) pane->ReturnToLiveView();
                else if (pane && pane->GetPreviewCamera()) pane->StartInstantPlayback(pane->GetPreviewCamera(), 60);
                break;
            case 9: {
                // This may be the same window as the target or an empty place; both must do no
                // harm.
                PaneWindow* from = panes[roll(4)].get();
                QMimeData dragged;
                if (from) dragged.setProperty(inside(*from).traits.dragProperty, 0);
                if (from && pane) drop(pane.get(), from, dragged);
                break;
            }
            default:
                if (pane) pane->StartPreview(std::array{"door", "yard", "safe", "bell"}[size_t(roll(4))]);
            }
            // A wait of 0 to 7 ms often ends while a stream is still connecting, so the next
            // action meets the window in the middle of something.
            QTest::qWait(roll(8));
        }
        // If no window has gone in a signal, the run has missed its purpose, even without a crash.
        QVERIFY(goneInSignal > 0);
        m_site->ClearFaults();
        // All windows go before anything is counted, so that what was started is also told to end.
        for (auto& pane : panes) pane.reset();
        // Put back before the checks, because a failing one leaves the test at once.
        isForMany = kind;
        const auto count = [&](const char* operation) { return log.Text().count(operation); };
        // Each preview and each talk that was begun must also have ended in the log. The
        // comparison is repeated, as the last ends may be written a little later.
        QTRY_COMPARE(count("operation 201 "), count("operation 200 ")); // previews
        QTRY_COMPARE(count("operation 401 "), count("operation 400 ")); // talks
        // Takes every known saved file away from those found in the folder. What remains was
        // recorded but is known to nobody.
        const auto lost = [&] {
            QStringList names;
            for (const QFileInfo& record : records()) names += record.filePath();
            for (const site::SavedFile& file : site::GetSavedFiles()) names.removeAll(file.path.c_str());
            return names.join(" ");
        };
        // Without a single record the next comparison would succeed with nothing to compare.
        QVERIFY(!records().isEmpty());
        QTRY_COMPARE(lost(), QString());
    }
};

// Runs the class once for each kind of window, so every test above has to hold for both.
int main(int argc, char** argv) { return testBothKinds<PlayWindowTest>(argc, argv); }
#include "PlayWindowTest.moc"
