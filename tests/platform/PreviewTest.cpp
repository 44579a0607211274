#include "Livecast/Livecast.h"
#include "LoadSite.h"
#include <QLabel>
#include <QScreen>
#include <QtTest>
#include <mutex>
#include <set>

class Notices : public Livecast::CPreviewObserver { // as text: types, a failure with its error
public:
    explicit Notices(const Livecast::CBasePreview& preview) : m_preview(preview) {}
    QString Text() const
    {
        std::lock_guard lock(m_mutex);
        return m_notices.join(" ");
    }

private:
    void UpdatePreviewState(const Param& param) override
    {
        const bool isFailure = param.type == 7 || param.type == 8;
        int width = 0, height = 0;
        const bool isEarly = param.type == 13 && !m_preview.GetPictureSize(width, height);
        std::lock_guard lock(m_mutex);
        m_notices << QString::number(param.type)
                + (isFailure ? QString("(%1,%2)").arg(param.error.module).arg(param.error.code) : QString())
                + (isEarly ? "(without size)" : "");
    }

    const Livecast::CBasePreview& m_preview;
    mutable std::mutex m_mutex;
    QStringList m_notices;
};

struct Pane : QLabel {
    explicit Pane(const std::string& cameraID, QWidget* parent = nullptr) : QLabel(parent)
    {
        resize(320, 180);
        preview.SetParam(site::Site::Instance()->FindCamera(cameraID));
        preview.RegisterObserver(&notices);
    }
    ~Pane() override { preview.AsyncUnregisterObserver(&notices); }

    bool Start() { return preview.StartPreview(winId(), 0, 0, false); }
    QImage Picture() { return screen()->grabWindow(winId()).toImage(); }

    Livecast::CPreviewICamera preview;
    Notices notices{preview};
};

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

    void refusedStart()
    {
        m_site->AddFault({"StartPreview", "door", 0, {50, 23}, 1});
        Pane pane("door");
        QVERIFY(!pane.Start());
        QCOMPARE(Fundo::Error::GetLastError().code, 23);
        QVERIFY(!pane.preview.IsPreview());
        QCOMPARE(pane.notices.Text(), QString());
    }

    void failedConnection()
    {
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
        const auto tells = [&](const char* notices) {
            expected += notices;
            return QTest::qWaitFor(
                [&] { return pane.notices.Text().remove(QRegularExpression("(?<= 17)( 17)+")) == expected; });
        };
        QVERIFY(tells(""));
        m_site->AddFault({"Stream", "door", 0, {50, 10}, 1});
        QVERIFY(tells(" 7(50,10) 6 13 9 17"));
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

    void pictures()
    {
        Pane pane("door");
        pane.setUpdatesEnabled(false);
        pane.show();
        QVERIFY(pane.Start());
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
        QVERIFY(!isMoving());
        QVERIFY(pane.notices.Text().endsWith(" 1"));
    }

    void everyPlaceIsSeen()
    {
        std::vector<std::unique_ptr<Pane>> panes;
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
        pane.repaint();
        const QImage empty = pane.Picture();
        QVERIFY(pane.Start());
        QTRY_VERIFY(pane.Picture() != empty);
        m_site->SetOnline("door", false);
        QTRY_VERIFY(pane.notices.Text().endsWith("7(50,7)"));
        pane.repaint();
        pane.preview.RefreshPlay();
        QTest::qWait(100);
        QCOMPARE(pane.Picture(), empty);
        m_site->SetOnline("door", true);
        QTRY_VERIFY(pane.Picture() != empty);
    }

    // Windows are hidden, resized, given to others and closed at any moment.
    void restlessWindows()
    {
        QWidget first, second;
        first.show();
        second.show();
        std::vector<std::unique_ptr<Pane>> panes;
        std::vector<std::unique_ptr<Livecast::CPreviewICamera>> orphans;
        for (int i = 0; i < 60; ++i) {
            auto pane = std::make_unique<Pane>(i % 2 ? "door" : "desk", &first);
            pane->show();
            QVERIFY(pane->Start());
            panes.push_back(std::move(pane));
            QTest::qWait(7);
            Pane& other = *panes[size_t(i) * 7 % panes.size()];
            switch (i % 5) {
            case 0: other.hide(); break;
            case 1: other.resize(200 + i, 100 + i); break;
            case 2:
                other.setParent(i % 2 ? &first : &second);
                other.show();
                break;
            case 3: panes.erase(panes.begin() + i * 3 % int(panes.size())); break;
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
        QVERIFY(orphans.front()->IsPreview());
        QVERIFY(!orphans.front()->GetPlinqSession().empty());
    }
};

QTEST_MAIN(PreviewTest)
#include "PreviewTest.moc"
