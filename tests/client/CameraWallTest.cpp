// The client's page of live pictures: how cameras come into its windows, and what becomes of them when others come.
#include "PlayWindow/MediaFiler.h"
#include "Site/Dome.h"
#include "Site/Host.h"
#include "Site/SavedFiles.h"
#include "Site/Site.h"
#include "Site/Voice.h"
#include "Support/Drop.h"
#include "client/CameraWall.h"
#include "client/VideoWindow.h"
#include "Support/PlayWindow.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <QPushButton>
#include <QTemporaryDir>
#include <QtTest>

class CameraWallTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    const QTemporaryDir m_folder;
    std::unique_ptr<VideoWindow> m_window;
    CameraWall* m_wall = nullptr;

    PaneWindow* at(int place) const { return m_wall->Windows()[place]; }
    void choose(const char* count) { QTest::mouseClick(m_window->findChild<QPushButton*>(count), Qt::LeftButton); }
    void show(const QStringList& cameras)
    {
        for (const QString& camera : cameras) m_window->ShowCamera(camera.toStdString());
        for (const QString& camera : cameras) QTRY_VERIFY(playing().contains(camera));
    }
    QString playing() const // by place
    {
        QStringList cameras;
        for (const PaneWindow* pane : m_wall->Windows())
            cameras += pane->IsLiveViewRunning() ? pane->GetWantedCamera().c_str() : "free";
        return cameras.join(" ");
    }
    void exchange(int from, int to)
    {
        QMimeData dragged;
        dragged.setProperty(inside(*at(from)).traits.dragProperty, inside(*at(from)).index);
        QVERIFY(drop(at(to), at(from), dragged));
    }

private slots:
    void initTestCase() { site::InstallLook(); }
    void init()
    {
        QString error;
        QVERIFY2(m_site->Load(QCoreApplication::applicationDirPath() + "/site.json", &error), qPrintable(error));
        m_site->SetSetting("captureFolder", m_folder.path());
        m_window = std::make_unique<VideoWindow>();
        m_wall = m_window->findChild<CameraWall*>();
        m_window->Open();
    }
    void cleanup()
    {
        m_window.reset();
        Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance()->Finish(); // else the next one counts its records
    }

    void camerasComeIntoFreeWindows()
    {
        show({"cam-01"});
        choose("btnFour");
        show({"cam-02", "cam-03"});
        QTRY_COMPARE(playing(), QString("cam-01 cam-02 cam-03 free"));
        QTest::mousePress(at(1), Qt::LeftButton); // that one is meant
        show({"cam-04", "cam-05"});
        QTRY_COMPARE(playing(), QString("cam-01 cam-04 cam-03 cam-05"));
        choose("btnOne");
        QTRY_COMPARE(playing(), QString("cam-05")); // which came last
        choose("btnNine");
        QTRY_COMPARE(playing(), QString("cam-05 cam-04 cam-03 cam-01 free free free free free"));
        show({"archive-count"}); // a task
        QTRY_COMPARE(playing(), QString("archive-count"));
        choose("btnFour");
        QTRY_COMPARE(playing(), QString("cam-05 cam-04 cam-03 cam-01"));
    }

    void aMicrophoneIsOneOfMany()
    {
        show({"archive-1"});
        show({"archive-sound-1"});
        QCOMPARE(playing(), QString("archive-1 archive-sound-1 free free"));
        QMimeData dragged;
        dragged.setProperty("ViewID", 1);
        dragged.setProperty("CameraGUID", "archive-sound-2");
        QVERIFY(drop(at(3), m_window.get(), dragged));
        QTRY_COMPARE(playing(), QString("archive-1 archive-sound-1 free archive-sound-2"));
        choose("btnNine");
        QTRY_VERIFY(playing().startsWith("archive-1 archive-sound-1 free"));
        choose("btnOne");
        QTRY_COMPARE(playing(), QString("archive-1"));
    }

    void aDoubleClickFillsThePage()
    {
        choose("btnFour");
        show({"cam-01", "cam-02", "cam-03", "cam-04"});
        const auto seen = [this] {
            int seen = 0;
            for (const PaneWindow* pane : m_wall->Windows()) seen += pane->isVisible();
            return seen;
        };
        const auto doubleClick = [this] {
            QTest::mouseClick(at(2), Qt::LeftButton);
            QTest::mouseDClick(at(2), Qt::LeftButton);
        };
        for (const bool byKey : {false, true}) {
            doubleClick();
            QCOMPARE(seen(), 1);
            QTRY_VERIFY(at(2)->width() > m_window->width() - 10 && at(2)->height() > m_window->height() - 10);
            QCOMPARE(playing(), QString("cam-01 cam-02 cam-03 cam-04"));
            if (byKey) QTest::keyClick(at(2), Qt::Key_Escape);
            else doubleClick();
            QCOMPARE(seen(), 4);
        }
        doubleClick();
        m_window->close();
        m_window->Open();
        QCOMPARE(seen(), 4);
    }

    void exchangedWindowsGoOn() // one records, and the panel moves the other's camera
    {
        choose("btnFour");
        show({"cam-01", "dome-1", "cam-02", "cam-03"});
        QVERIFY(at(0)->DoLiveViewAction(CLiveViewMenuMgr::StartRecording));
        at(1)->SetSelected(true);
        auto* button = m_window->findChild<CPTZControlWnd*>()->findChild<QPushButton*>("m_pBtnFocusDistanceAdd");
        QTest::mousePress(button, Qt::LeftButton);
        const auto zoom = [] { return site::FindLook("dome-1")->view.zoom; };
        QTRY_VERIFY(zoom() > 1);
        QSignalSpy events(m_wall, &CameraWall::liveViewChanged);
        const QRect large = at(0)->parentWidget()->geometry();
        exchange(0, 1);
        QCOMPARE(at(0)->parentWidget()->geometry(), large);
        QCOMPARE(playing(), QString("dome-1 cam-01 cam-02 cam-03"));
        QVERIFY(inside(*at(1)).ui.source->IsLocalRecording());
        exchange(0, 2);
        QCOMPARE(playing(), QString("cam-02 cam-01 dome-1 cam-03"));
        const double before = zoom();
        QTRY_VERIFY(zoom() > before);
        QTest::mouseRelease(button, Qt::LeftButton);
        for (const auto& event : events)
            QVERIFY(event.first().value<KestPlayWindow::CLiveViewEvent>().GetState() > 1); // none starts or stops
    }

    void whatRunsInWindowsThatGoIsEnded()
    {
        const size_t before = site::GetSavedFiles().size();
        choose("btnSixteen");
        show({"cam-01", "cam-02", "cam-03", "cam-04", "cam-05", "cam-06", "cam-07", "cam-08", "cam-09", "cam-10",
            "cam-11", "cam-12", "cam-13", "cam-14", "cam-15", "cam-front"});
        for (PaneWindow* pane : m_wall->Windows()) QVERIFY(pane->DoLiveViewAction(CLiveViewMenuMgr::StartRecording));
        const kest7310::ICamera& camera = *at(15)->GetPreviewCamera();
        at(15)->OnLiveViewActionTriggered(CLiveViewMenuMgr::StartAudio, -1, 1);
        QTRY_VERIFY(site::IsTalkSeen(camera));
        for (const int place : {1, 6, 14}) at(place)->StartInstantPlayback(at(place)->GetPreviewCamera(), 60);
        QTRY_VERIFY(at(14)->IsInstantPlaybacking());
        at(0)->SetSelected(true);
        choose("btnFour");
        QTRY_VERIFY(!site::IsTalkSeen(camera));
        QTRY_COMPARE_WITH_TIMEOUT(site::GetSavedFiles().size(), before + 12, 30000);
        for (const PaneWindow* pane : m_wall->Windows()) QVERIFY(inside(*pane).ui.source->IsLocalRecording());
        QVERIFY(at(1)->IsInstantPlaybacking());
        m_window->close();
        QTRY_COMPARE_WITH_TIMEOUT(site::GetSavedFiles().size(), before + 16, 30000);
    }
};

QTEST_MAIN(CameraWallTest)
#include "CameraWallTest.moc"
