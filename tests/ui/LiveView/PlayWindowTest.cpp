// A play window with simulated cameras: what it tells of its live picture, and that it may go at any moment.
#include "Support/LoadSite.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include <QLabel>
#include <QtTest>
#include <random>

using KestPlayWindow::CLiveViewEvent;

struct Cameras : CLiveViewControllerPlugin {
    kest7310::IElement* FindElement(const std::string& id) override { return site::Site::Instance()->FindCamera(id); }
};

class PlayWindowTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    Cameras m_cameras;

    std::unique_ptr<CStreamPlayWindowWithTask> window(QWidget* parent = nullptr)
    {
        const QList<CLiveViewMenuMgr::LiveViewActionType> liveActions;
        const QList<KestPlayWindow::PlaybackMenuParam::PlaybackActionType> playbackActions;
        auto window = std::make_unique<CStreamPlayWindowWithTask>(
            liveActions, playbackActions, &m_cameras, nullptr, parent, true, 1, false);
        window->resize(320, 180);
        window->show();
        return window;
    }

private slots:
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"},
                                   {"id": "cloud", "name": "Cloud", "accessMode": 1}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Door", "deviceID": "recorder"},
                           {"id": "desk", "name": "Desk", "deviceID": "recorder"},
                           {"id": "zero", "name": "Zero", "deviceID": "recorder", "kind": 2},
                           {"id": "yard", "name": "Yard", "deviceID": "cloud"}]}],
                       "deniedRights": [{"module": 2, "right": 1, "id": "desk"}]})"),
            QString());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void aCameraIsToldOfInOrder()
    {
        const auto pane = window();
        QString told;
        connect(pane.get(), &CStreamPlayWindowWithTask::SignalUpdateLiveViewState, [&](const CLiveViewEvent& event) {
            const int state = event.GetState();
            if (state == CLiveViewEvent::Started || state == CLiveViewEvent::Stopped
                || state == CLiveViewEvent::Playing)
                told += QString("%1 %2, ").arg(event.GetCameraID().c_str()).arg(state);
        });
        QVERIFY(pane->StartPreview("door", 100, false));
        QTRY_COMPARE(told, QString("door 0, door 9, "));
        QVERIFY(pane->StartPreview("yard", 100, false));
        QTRY_COMPARE(told, QString("door 0, door 9, door 1, yard 0, yard 9, "));

        m_site->RemoveCamera("yard");
        pane->StopCamera("door");
        QVERIFY(pane->GetPreviewCamera());
        pane->StopCamera("yard");
        QVERIFY(!pane->GetPreviewCamera());
    }

    void onlyWhatIsAllowedIsShown()
    {
        const auto pane = window();
        QVERIFY(!pane->StartPreview("desk", 100, false));
        QVERIFY(!pane->StartPreview("unknown", 100, false));
        QVERIFY(pane->StartPreview("door", 100, false));
        pane->ClearHostPlugins();
        QSignalSpy told(pane.get(), &CStreamPlayWindowWithTask::SignalUpdateLiveViewState);
        QVERIFY(!pane->StartPreview("yard", 100, false));
        QTest::qWait(50);
        QCOMPARE(told.count(), 0);
    }

    void aZeroChannelHasOnlyItsMainStream()
    {
        const auto pane = window();
        for (const auto& [camera, type] : {std::pair("door", 1), std::pair("zero", 0)}) {
            QVERIFY(pane->StartPreview(camera, 1, false));
            QCOMPARE(pane->ui.preview->GetLastStreamType(), type);
        }
    }

    // A device that can't give the stream is asked for another one, but not for ever.
    void anotherStreamIsTriedOnce()
    {
        const struct {
            int selected, current, times;
            QList<int> streams; // that were started
        } cases[] = {
            {3, 0, 1, {2, 3}},
            {3, 0, -1, {2, 3}},
            {-1, 1, 1, {2, 0}},
            {-1, 0, 1, {2}},
        };
        for (const auto& c : cases) {
            const auto pane = window();
            m_site->FindCamera("door")->SetSelectedStreamType(c.selected);
            m_site->FindCamera("door")->SetCurrentStreamType(c.current);
            QList<int> streams;
            int losses = 0;
            connect(
                pane.get(), &CStreamPlayWindowWithTask::SignalUpdateLiveViewState, [&](const CLiveViewEvent& event) {
                    if (event.GetState() == CLiveViewEvent::Started)
                        streams.append(pane->ui.preview->GetLastStreamType());
                    if (event.GetState() == CLiveViewEvent::ConnectFailed) ++losses;
                });
            m_site->AddFault({"Connect", "door", 0, {50, 23}, c.times});
            QVERIFY(pane->StartPreview("door", 2, false));
            QTRY_COMPARE(losses, c.times == 1 ? 1 : 2);
            QTRY_COMPARE(streams, c.streams);
            QCOMPARE(idleFaults(), QString());
        }
    }

    void nothingIsShownUntilAPictureComes()
    {
        const auto pane = window();
        const auto showsPicture = [&] { return !pane->ui.live->updatesEnabled(); }; // else the label shows itself
        QVERIFY(pane->StartPreview("door", 100, false));
        QTRY_VERIFY(showsPicture());
        m_site->AddFault({"Connect", "yard", 0, {50, 7}, 1});
        QVERIFY(pane->StartPreview("yard", 100, false));
        QTRY_VERIFY(!showsPicture());
        QTRY_VERIFY(showsPicture()); // connected at last
        m_site->AddFault({"Stream", "yard", 0, {50, 7}, 1});
        QTRY_VERIFY(!showsPicture());
        QTRY_VERIFY(showsPicture());
    }

    void theMouseBringsTitleAndCloseButton()
    {
        const auto pane = window();
        const auto move = [&](QEvent::Type type) {
            QEvent event(type);
            QCoreApplication::sendEvent(pane.get(), &event);
        };
        move(QEvent::Enter);
        QVERIFY(!pane->ui.title->isVisible());
        QVERIFY(pane->StartPreview("door", 100, false));
        QTRY_VERIFY(pane->ui.title->isVisible());
        move(QEvent::Leave);
        QVERIFY(!pane->ui.title->isVisible() && !pane->ui.close->isVisible());

        move(QEvent::Enter);
        QSignalSpy closed(pane.get(), &CStreamPlayWindowWithTask::SignalPlayClosedByBtn);
        QTest::mouseClick(pane->ui.close, Qt::LeftButton);
        QCOMPARE(closed.count(), 1);
        QVERIFY(!pane->GetPreviewCamera());
        QTRY_VERIFY(!pane->ui.title->isVisible());
    }

    void pictureShapes()
    {
        const auto pane = window();
        const struct {
            int mode;
            QRect picture;
        } cases[] = {{0, {1, 1, 318, 178}}, {1, {41, 1, 237, 178}}, {2, {2, 1, 316, 178}}, {3, {1, 1, 318, 178}}};
        for (const auto& c : cases) {
            pane->SetDisplayScale(c.mode);
            QCOMPARE(pane->ui.live->geometry(), c.picture);
        }
        QVERIFY(pane->StartPreview("door", 0, false)); // 1920 x 1080
        QTRY_COMPARE(pane->ui.live->geometry(), QRect(2, 1, 316, 178));
    }

    void windowsMayGoAtAnyMoment()
    {
        QWidget wall;
        wall.resize(700, 400);
        wall.show();
        std::minstd_rand random(11);
        const auto roll = [&](int sides) { return int(random() % unsigned(sides)); };
        std::unique_ptr<CStreamPlayWindowWithTask> panes[4];
        int goneInSignal = 0;
        for (int round = 0; round < 300; ++round) {
            auto& pane = panes[roll(4)];
            switch (roll(4)) {
            case 0:
                pane = window(&wall);
                connect(pane.get(), &CStreamPlayWindowWithTask::SignalUpdateLiveViewState, [&] {
                    if (roll(6)) return;
                    pane.reset();
                    ++goneInSignal;
                });
                break;
            case 1: pane.reset(); break;
            default:
                if (pane) pane->StartPreview(roll(2) ? "door" : "yard", 100, false);
            }
            QTest::qWait(roll(8));
        }
        QVERIFY(goneInSignal > 0);
    }
};

QTEST_MAIN(PlayWindowTest)
#include "PlayWindowTest.moc"
