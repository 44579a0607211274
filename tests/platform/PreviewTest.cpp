/*
 * Drives live previews through LivePane and checks their return values, their notices and the
 * pixels in their windows. init loads two devices before each test, "cloud" with another access
 * mode than "recorder". A test starts a pane, changes the site with faults, SetOnline or Change,
 * and waits until the text of notices is as expected. That text grows over the whole life of a
 * pane, so each comparison repeats all that came before. After each test, idleFaults must return
 * an empty text.
 */
#include "Featurix/StreamKeyCheck.h"
#include "Livecast/StreamKeys.h"
#include "QXNetSDK/QXNetSDK.h"
#include "Site/LiveStream.h"
#include "Site/ShownPictures.h"
#include "Support/LivePane.h"
#include "Support/LoadSite.h"
#include <QPainter>
#include <QTest>
#include <set>

using Pane = LivePane;

class PreviewTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

private slots:
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"},
                                   {"id": "cloud", "name": "Cloud", "accessMode": 1}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Door", "deviceID": "recorder"},
                           {"id": "desk", "name": "Desk", "deviceID": "recorder"},
                           {"id": "yard", "name": "Yard", "deviceID": "cloud"}]}]})"),
            QString());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void refusedStart()
    {
        // Without a delay the refusal is the result of Start itself: no preview exists afterwards
        // and no notice is sent.
        m_site->AddFault({"StartPreview", "door", 0, {50, 23}, 1});
        Pane pane("door");
        QVERIFY(!pane.Start());
        QCOMPARE(Fundo::Error::GetLastError().code, 23);
        QVERIFY(!pane.preview.IsPreview());
        QCOMPARE(pane.notices.Text(), QString());
    }

    void failedConnection()
    {
        // Two faults in a row: the start takes 300 ms, then the first connection fails. Start has
        // returned long before either, and the preview connects again by itself. IsPreview is true
        // from the start, GetStateFlag only once the second connection has succeeded.
        m_site->AddFault({"StartPreview", "door", 300, {}, 1});
        m_site->AddFault({"Connect", "door", 0, {50, 10}, 1});
        Pane pane("door");
        QElapsedTimer timer;
        timer.start();
        QVERIFY(pane.Start());
        QVERIFY(timer.elapsed() < 300); // the device's delay is not the caller's
        QVERIFY(pane.preview.IsPreview());
        QTRY_COMPARE(pane.notices.Text(), QString("0 8(50,10)"));
        QVERIFY(!pane.preview.GetStateFlag());
        QTRY_COMPARE(pane.notices.Text(), QString("0 8(50,10) 13 9 17"));
        QVERIFY(pane.preview.GetStateFlag());
    }

    void lostStream()
    {
        Pane pane("door");
        QVERIFY(pane.Start());
        QString expected = "0 13 9 17";
        // Adds to the whole expected text and waits for it, so each argument begins with a space:
        // "0 13 9 17" and " 7(50,7)" make "0 13 9 17 7(50,7)". The empty one waits for the start
        // alone.
        const auto tells = [&](const char* notices) {
            expected += notices;
            return QTest::qWaitFor([&] { return pane.notices.Text() == expected; });
        };
        QVERIFY(tells(""));
        m_site->AddFault({"Stream", "door", 0, {50, 10}, 1});
        QVERIFY(tells(" 7(50,10) 6 13 9 17"));
        // A stream that breaks is resumed at once, but with the camera offline nothing follows the
        // 7 until it is online again. Even a removed camera leaves the preview in place until
        // StopPreview.
        m_site->SetOnline("door", false);
        QVERIFY(tells(" 7(50,7)"));
        m_site->SetOnline("door", true);
        QVERIFY(tells(" 6 13 9 17"));
        m_site->RemoveCamera("door");
        QVERIFY(tells(" 7(17,4514)"));
        QVERIFY(pane.preview.IsPreview());
        pane.preview.StopPreview();
        QVERIFY(tells(" 1"));
    }

    void theChosenStreamPlays()
    {
        Pane pane("door"), cloud("yard");
        const auto start = [](Pane& pane, int chosen) {
            pane.preview.GetPreviewCamera()->SetSelectedStreamType(chosen);
            // The 100 stands for no stream of its own: it makes the type selected at the camera
            // count. Starting again replaces what the pane played before, so one pane can go
            // through all types.
            pane.preview.StartPreview(pane.winId(), 100, 0, false);
            return pane.preview.GetLastStreamTypeOfRealStream();
        };
        for (const int type : {0, 1, 2, 3, 4, 5, 7, 8, 9, 10}) QCOMPARE(start(pane, type), type);
        // The cloud camera numbers its streams differently: a chosen 1 plays as 10, 2 as 11, and
        // both 0 and -1 as 12.
        for (const auto& [chosen, type] : {std::pair(-1, 12), {0, 12}, {1, 10}, {2, 11}})
            QCOMPARE(start(cloud, chosen), type);
        pane.preview.GetPreviewCamera()->SetAutoStream(true);
        // With the automatic choice on, the selected 1 is passed over and 0 plays.
        QCOMPARE(start(pane, 1), 0);
    }

    void anotherStreamTakesOver()
    {
        Pane pane("door");
        pane.show();
        QVERIFY(!pane.preview.SetStreamType(1, false));
        QVERIFY(pane.Start());
        QTRY_COMPARE(pane.notices.Text(), QString("0 13 9 17"));
        const int port = pane.preview.GetPlayPort();
        const auto draw = [](int, HDC context, void*) {
            context->painter->fillRect(context->width - 10, context->height - 10, 10, 10, Qt::red);
        };
        QVERIFY(pane.preview.RegisterDrawFun(draw, nullptr) && pane.preview.OpenSound());
        // A refused change must leave the present stream playing, so the type is still 0.
        m_site->AddFault({"SetStreamType", "door", 0, {50, 23}, 1});
        QVERIFY(!pane.preview.SetStreamType(1, false));
        QCOMPARE(pane.preview.GetLastStreamTypeOfRealStream(), 0);
        pane.preview.GetPreviewCamera()->SetSelectedStreamType(1);
        // 100 leads to the selected type 1, and the second call asks for what is playing already.
        // Both succeed, yet the notices "10 13 17" come only once.
        QVERIFY(pane.preview.SetStreamType(100, false) && pane.preview.SetStreamType(1, false)); // the same
        QTRY_COMPARE(pane.notices.Text(), QString("0 13 9 17 10 13 17"));
        int width = 0, height = 0;
        QVERIFY(pane.preview.GetPictureSize(width, height));
        QCOMPARE(QSize(width, height), QSize(640, 360));
        // Sound, port and drawing belong to the preview, not to the stream, and survive the
        // change.
        QVERIFY(pane.preview.IsOpenSound() && pane.preview.GetPlayPort() == port);
        // The square covers the last 10 pixels each way. In a window of 320 by 180 these are 310
        // to 319 and 170 to 179, so the pixel lies inside.
        QTRY_COMPARE(pane.Picture().pixelColor(315, 175), QColor(Qt::red));
    }

    void encryptedVideo()
    {
        m_site->Change<site::LiveStream>("recorder", [](auto& stream) { stream.key = "right"; });
        Pane pane("door");
        QVERIFY(pane.Start());
        QTRY_COMPARE(pane.notices.Text(), QString("0 15"));
        auto* camera = pane.preview.GetPreviewCamera();
        camera->SetStreamKey("wrong", true);
        QTRY_COMPARE(pane.notices.Text(), QString("0 15 14"));
        // Asking whether a key is right changes nothing: no notice comes from it, as the next
        // comparison shows.
        QVERIFY(!camera->IsStreamKeyCorrect("wrong"));
        QVERIFY(camera->IsStreamKeyCorrect("right"));
        QElapsedTimer timer;
        timer.start();
        camera->SetStreamKey("right", true);
        QTRY_COMPARE(pane.notices.Text(), QString("0 15 14 13 9 17"));
        // The right key must take effect on the running preview at once, without the delay of a
        // new attempt to connect.
        QVERIFY(timer.elapsed() < 300);
        QCOMPARE(camera->GetDeviceData().streamKey, std::string("right"));
    }

    void streamKeysAreChecked()
    {
        for (const char* device : {"recorder", "cloud"})
            m_site->Change<site::LiveStream>(device, [](auto& stream) { stream.key = "right"; });
        const int login = m_site->FindCamera("door")->GetUserID(0);
        uint32_t error = 0;
        Featurix::NetworkCap ability;
        QVERIFY(Featurix::ConfigCapXML::GetCheckInfoCfg(ability, error, login) && ability.supportCheckInfo);
        // Sends a digest of the key instead of the key itself. It is made from the first 32
        // characters of a new id followed by the key, so the same key gives another digest each
        // time. The error is read directly after the failed call, before another call can replace
        // it.
        const auto check = [&](const std::string& key) {
            Featurix::CheckInfoCfg info{Fundo::GuidUtil::CreateGuid(), {}};
            Featurix::ResponseStatus status;
            Livecast::SHAEncrypt(info.digest, info.id.substr(0, 32) + key, 1);
            return Featurix::ConfigCapXML::SetCheckInfoCfg(info, status, error, login) ? 0 : NET_DVR_GetLastError();
        };
        QCOMPARE(check("right"), 0u);
        QCOMPARE(check("wrong"), 1111u);
        m_site->SetOnline("recorder", false);
        // Offline the answer is 7 and tells nothing about the key.
        QCOMPARE(check("wrong"), 7u);

        Pane pane("yard");
        QVERIFY(pane.Start());
        const std::string stream = pane.preview.GetPlinqStreamGUID();
        auto* cloud = Fundo::CSingleton<Livecast::CPlinqDataMgr>::Instance();
        QVERIFY(cloud->findTackStreamPlinq(stream) && !cloud->findTackStreamPlinq("another"));
        for (const char* key : {"right", "wrong"}) {
            // The result belongs to the stream, so it is reset before each key. The order is
            // fixed: connect, wait for the answer, then ask whether the key was correct.
            cloud->createOrReset(stream);
            QVERIFY(cloud->connect(stream, key, 0) && cloud->wait(stream, 2000));
            QCOMPARE(cloud->isStreamKeyCorrect(stream), key == std::string("right"));
        }
        // The answer comes after 5 seconds, so a wait of 10 ms has to end with false instead of
        // staying until then.
        m_site->AddFault({"CPlinqDataMgr", "yard", 5000, {}, 1});
        QVERIFY(!cloud->wait(stream, 10));
    }

    void orderedNotices()
    {
        m_site->Change<site::LiveStream>("yard", [](auto& stream) { stream.timeLimit = 1; });
        Pane pane("yard"), other("yard");
        QVERIFY(pane.Start() && other.Start());
        for (Pane* each : {&pane, &other}) QTRY_COMPARE(each->notices.Text(), QString("0 13 9 17"));
        // Both notices are queued in one change and must reach each of the two panes in the order
        // in which they were pushed.
        m_site->Change<site::LiveStream>("yard", [](auto& stream) {
            stream.notices.push_back({24, 1, {}});
            stream.notices.push_back({19, 0, {50, 10}});
        });
        for (Pane* each : {&pane, &other}) QTRY_COMPARE(each->notices.Text(), QString("0 13 9 17 24 19(50,10) 25"));
        pane.preview.StopPreview();
        // Compared without waiting: the 1 is there when StopPreview returns. The other pane goes
        // on.
        QCOMPARE(pane.notices.Text(), QString("0 13 9 17 24 19(50,10) 25 1"));
    }

    void aFaultThatComesAndGoes()
    {
        site::Fault fault{"Stream", "door", 0, {50, 10}, -1, false, 3, 1};
        m_site->AddFault(fault);
        Pane pane("door");
        QVERIFY(pane.Start());
        // The stream breaks again and again, so the text never comes to rest and can only be
        // searched for two full rounds. These may take longer than the usual 5 seconds of a QTRY
        // macro.
        QTRY_VERIFY_WITH_TIMEOUT(pane.notices.Text().contains("7(50,10) 6 13 9 17 7(50,10) 6 13 9"), 15000);
    }

    // Four coloured corners drawn on the picture are where they were drawn, whatever part of it is shown.
    void drawingsAndRegions()
    {
        Pane pane("door");
        pane.show();
        // There is nothing to draw on before the start, so even registering nothing is refused.
        QVERIFY(!pane.preview.RegisterDrawFun(nullptr, nullptr));
        QVERIFY(pane.Start());
        QTRY_VERIFY(pane.preview.GetStateFlag());
        std::atomic<int> calls{0};
        const auto draw = [](int, HDC context, void* user) {
            ++*static_cast<std::atomic<int>*>(user);
            context->painter->fillRect(context->width - 10, context->height - 10, 10, 10, ColorFromRef(0x0000FF));
        };
        QVERIFY(pane.preview.RegisterDrawFun(draw, &calls));
        const auto corner = [&] { return pane.Picture().pixelColor(315, 175); };
        QTRY_COMPARE(corner(), QColor(Qt::red));
        const QImage before = pane.Picture();
        QVERIFY(pane.preview.SetDisplayRegion(.5f, .5f, .75f, .75f));
        // The part compared leaves out the last pixels on the right and below, where the red
        // square is. It is drawn after the enlargement and must stay in its corner.
        QTRY_VERIFY(pane.Picture().copy(0, 0, 300, 170) != before.copy(0, 0, 300, 170));
        QCOMPARE(corner(), QColor(Qt::red));
        QVERIFY(pane.preview.RegisterDrawFun(nullptr, nullptr));
        // Read directly after unregistering: from then on the function must not be called any
        // more, since its counter is a local variable.
        const int last = calls;
        QTRY_VERIFY(corner() != QColor(Qt::red));
        QCOMPARE(calls, last);
        // Refused are, in order, a width of zero, a left edge below 0, a right edge above 1 and
        // edges in the wrong order.
        for (const auto& [left, right] : {std::pair{.5f, .5f}, {-.1f, .5f}, {.5f, 1.1f}, {.6f, .5f}})
            QVERIFY(!pane.preview.SetDisplayRegion(left, 0, right, 1));
        QVERIFY(pane.preview.SetDisplayRegion(1, 1, 0, 0));
    }

    // The text in the lower right corner is four times as high when a quarter of the picture's height is shown, and as
    // sharp as the camera's picture, not the window's.
    void aRegionIsEnlargedFromTheCamerasResolution()
    {
        Pane pane("door");
        pane.resize(160, 90);
        pane.show();
        QVERIFY(pane.Start());
        QTRY_VERIFY(pane.preview.GetStateFlag());
        // A tenth of each side is shown. From the camera's 1920 by 1080 that is 192 by 108 pixels,
        // more than the window's 160 by 90, so the text stays sharp. Cut from the window's own
        // picture it would be 16 by 9 pixels, and enlarging those gives only soft steps.
        QVERIFY(pane.preview.SetDisplayRegion(.9f, .9f, 1, 1));
        const auto sharpest = [&] { // step between neighbours
            const QImage picture = pane.Picture();
            int step = 0;
            for (int y = 0; y < picture.height(); ++y)
                for (int x = 1; x < picture.width(); ++x)
                    step = qMax(step, qAbs(qGray(picture.pixel(x, y)) - qGray(picture.pixel(x - 1, y))));
            return step;
        };
        QTRY_VERIFY(sharpest() > 100);
    }

    void theWholePictureComesBack()
    {
        Pane pane("door");
        pane.resize(640, 360);         // as large as the stream
        // With the widget's own painting off, a change on the screen can come only from the
        // preview.
        pane.setUpdatesEnabled(false); // only pictures are seen
        pane.show();
        QVERIFY(pane.preview.StartPreview(pane.winId(), 1, 0, false));
        QTRY_VERIFY(pane.preview.GetStateFlag());
        const auto corner = [&] { return pane.Picture().copy(0, 0, 100, 20); }; // nobody walks there
        // The state flag may be set before anything is drawn, so the first picture in the window
        // is awaited too; otherwise the reference could be an empty corner.
        QTRY_VERIFY(site::GetPictureCount(pane.winId()) > 0);
        const QImage before = corner();
        pane.preview.SetDisplayRegion(.4f, .4f, .8f, .8f);
        QTRY_VERIFY(corner() != before);
        pane.preview.SetDisplayRegion(0, 0, 1, 1);
        QTRY_COMPARE(corner(), before);
    }

    void picturesAreCounted()
    {
        Pane pane("door"), hidden("desk");
        pane.show();
        QVERIFY(pane.Start() && hidden.Start());
        QTRY_VERIFY(site::GetPictureCount(pane.winId()) > 0);
        const int before = site::GetPictureCount(pane.winId());
        QTest::qWait(1000);
        const int shown = site::GetPictureCount(pane.winId()) - before;
        // The upper bound is 25 pictures and one that falls on the edge of the second. The lower
        // one leaves room for a slow machine.
        QVERIFY2(shown > 15 && shown <= 26, qPrintable(QString::number(shown)));
        // Started like the other but never shown: its pictures are not drawn and must not be
        // counted.
        QCOMPARE(site::GetPictureCount(hidden.winId()), 0);
    }

    void pictures()
    {
        Pane pane("door");
        pane.setUpdatesEnabled(false);
        pane.show();
        QVERIFY(pane.Start());
        // Watches for half a second whether the picture changes.
        const auto isMoving = [&] {
            const QImage before = pane.Picture();
            return QTest::qWaitFor([&] { return pane.Picture() != before; }, 500);
        };
        QTRY_VERIFY(isMoving());
        int width = 0, height = 0;
        QVERIFY(pane.preview.GetPictureSize(width, height));
        QCOMPARE(QSize(width, height), QSize(1920, 1080));

        pane.preview.Display(false);
        QTRY_VERIFY(!isMoving()); // one picture may be on its way
        pane.preview.Display(true);
        QTRY_VERIFY(isMoving());

        pane.preview.StopPreview();
        // Checked without a second try: unlike after Display(false), no picture may still arrive
        // once StopPreview has returned.
        QVERIFY(!isMoving());
        QVERIFY(pane.notices.Text().endsWith(" 1"));
    }

    void everyPlaceIsSeen()
    {
        std::vector<std::unique_ptr<Pane>> panes;
        // The cameras differ only in id and name, so it is the name that has to lead to a detailed
        // picture. More than 1000 colours rule out an empty or plain one.
        for (const char* name : {"Loading bay", "Gate 1", "Parking level 1", "Tunnel north", "Ring road west",
                 "Station square", "Bus stop", "Corridor", "Main hall"}) {
            site::Channel camera;
            camera.id = camera.name = name;
            camera.groupID = "hall";
            camera.deviceID = "recorder";
            m_site->AddCamera(camera);
            panes.push_back(std::make_unique<Pane>(name));
            panes.back()->show();
            QVERIFY(panes.back()->Start());
        }
        for (const auto& pane : panes) {
            const auto countColours = [&] {
                const QImage picture = pane->Picture().convertToFormat(QImage::Format_RGB32);
                const auto* pixels = reinterpret_cast<const QRgb*>(picture.constBits());
                // The pixels can be read as one block because lines of 32-bit pixels have no
                // padding between them.
                return std::set<QRgb>(pixels, pixels + picture.width() * picture.height()).size();
            };
            QTRY_VERIFY(countColours() > 1000);
        }
    }

    void anOldPictureDoesNotLookLive()
    {
        Pane pane("door");
        pane.show();
        QVERIFY(QTest::qWaitForWindowExposed(&pane));
        // The reference for a window without a picture, painted before the start so that nothing
        // of the stream can be in it.
        pane.repaint();
        const QImage empty = pane.Picture();
        QVERIFY(pane.Start());
        QTRY_VERIFY(pane.Picture() != empty);
        m_site->SetOnline("door", false);
        QTRY_VERIFY(pane.notices.Text().endsWith("7(50,7)"));
        pane.repaint();
        // Repainting and refreshing are the two ways by which the last picture could come back
        // after the loss. The window must look as before the start, while playback keeps its last
        // picture.
        pane.preview.RefreshPlay();
        QTest::qWait(100);
        QCOMPARE(pane.Picture(), empty);
        m_site->SetOnline("door", true);
        QTRY_VERIFY(pane.Picture() != empty);
    }

    // Windows are hidden, resized, given to others and closed at any moment.
    void restlessWindows()
    {
        // The order of declaration matters. A parent widget deletes its children, but the panes
        // belong to the vector; as the vector is destroyed first, they leave their parents before
        // these go.
        QWidget first, second;
        first.show();
        second.show();
        std::vector<std::unique_ptr<Pane>> panes;
        std::vector<std::unique_ptr<Livecast::CPreviewICamera>> orphans;
        for (int i = 0; i < 60; ++i) {
            auto pane = std::make_unique<Pane>(i % 2 ? "door" : "desk", QSize(320, 180), &first);
            pane->show();
            QVERIFY(pane->Start());
            panes.push_back(std::move(pane));
            QTest::qWait(7);
            // Picks a pane that jumps about in the list, often not the one just started, so
            // windows change in different stages of their preview.
            Pane& other = *panes[size_t(i) * 7 % panes.size()];
            switch (i % 5) {
            case 0: other.hide(); break;
            case 1: other.resize(200 + i, 100 + i); break;
            case 2:
                other.setParent(i % 2 ? &first : &second);
                other.show();
                break;
            case 3: panes.erase(panes.begin() + i * 3 % int(panes.size())); break;
            // The label is destroyed at the end of this block, while its preview lives on in
            // orphans until the end of the test and must cope with a window that no longer exists.
            case 4: { // the widget goes before its preview
                QLabel window(&first);
                window.show();
                orphans.push_back(std::make_unique<Livecast::CPreviewICamera>());
                orphans.back()->SetParam(m_site->FindCamera("yard"));
                QVERIFY(orphans.back()->StartPreview(window.winId(), 100, 0, false));
                QTest::qWait(7);
                break;
            }
            }
        }
        // The oldest orphan has been without a window for most of the loop, yet it still counts as
        // a preview and keeps its session.
        QVERIFY(orphans.front()->IsPreview());
        QVERIFY(!orphans.front()->GetPlinqSession().empty());
    }
};

QTEST_MAIN(PreviewTest)
#include "PreviewTest.moc"
