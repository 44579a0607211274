// What the user has begun in a play window of the page "Live" goes on, whatever else changes there: a table.
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/PictureZoom.h"
#include "Site/Host.h"
#include "Site/LiveStream.h"
#include "Site/Site.h"
#include "Site/Voice.h"
#include "Support/Drop.h"
#include "Support/Messages.h"
#include "Support/PlayWindow.h"
#include "client/CameraWall.h"
#include "client/VideoWindow.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QTemporaryDir>
#include <QTest>

using Live = CLiveViewMenuMgr;

// What whatRuns() demands of each outcome: GoesOn must run right after the change and after
// changeBack(); Rests must stop and then run again; Ends and Leaves must stay stopped even after
// changeBack(). Ends must raise exactly one message that it has ended, the other three none.
enum Becomes {
    GoesOn,
    Rests, // until it is seen again
    Ends,  // which is told, with the camera's name
    Leaves // the user has put something else in its place
};

// The order here is the order of the columns in the table below, and the words are the keys that
// change() and whatRuns() look for. A new entry needs a value in each row: a row that is one short
// still compiles, and its last value becomes 0, which is GoesOn.
static const char* const changes[] = {"one window", "page filled", "another page", "exchanged", "another camera",
    "a task", "a microphone", "another camera on a full page", "another stream", "time limit", "stream refused",
    "full disk"};

// The name of a row is the key for begin() and runs(). Eight rows by twelve changes give 96 runs
// of whatRuns(). For example, "talk" under "time limit" is Ends, so it must stop with one message
// and not come back.
static const struct {
    const char* what;
    Becomes becomes[std::size(changes)];
} table[] = {
    {"recording", {GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, Ends, GoesOn, Ends}},
    {"talk", {Ends, Ends, Ends, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, Ends, GoesOn, GoesOn}},
    {"sound", {Rests, Rests, Rests, GoesOn, Leaves, Leaves, Leaves, Leaves, GoesOn, Leaves, GoesOn, GoesOn}},
    {"turns", {GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn}},
    {"zoom", {GoesOn, GoesOn, GoesOn, GoesOn, Leaves, Leaves, Leaves, Leaves, GoesOn, Leaves, GoesOn, GoesOn}},
    {"look back", {GoesOn, GoesOn, GoesOn, GoesOn, Leaves, Leaves, Leaves, Leaves, GoesOn, GoesOn, GoesOn, GoesOn}},
    {"its sound", {Rests, Rests, Rests, GoesOn, Leaves, Leaves, Leaves, Leaves, GoesOn, GoesOn, GoesOn, GoesOn}},
    {"clip", {GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, GoesOn, Ends}},
};

class GoesOnTest : public QObject {
    Q_OBJECT

    using Notice = site::LiveStream::Notice;
    site::Site* const m_site = site::Site::Instance();
    const QTemporaryDir m_folder;
    std::unique_ptr<VideoWindow> m_window;
    CameraWall* m_wall = nullptr;
    CStreamPlayWindow *m_pane = nullptr, *m_other = nullptr; // in the first two places of four

    void click(const char* button) { QTest::mouseClick(m_window->findChild<QWidget*>(button), Qt::LeftButton); }
    void show(CStreamPlayWindow& pane, const char* camera)
    {
        QVERIFY(pane.StartPreview(camera, 0));
        QTRY_VERIFY(pane.IsLiveViewRunning());
    }
    void lookBack()
    {
        m_pane->StartInstantPlayback(m_pane->GetPreviewCamera(), 60);
        QTRY_VERIFY(m_pane->IsInstantPlaybacking());
    }

    // The lines are asked one after the other, not as a choice, so one name can take several
    // steps: "zoom" sets the mode and then turns the wheel, "its sound" and "clip" first need the
    // past that lookBack() opens.
    void begin(const QString& what)
    {
        PaneWidgets& ui = inside(*m_pane).ui;
        if (what == "recording") QVERIFY(m_pane->DoLiveViewAction(Live::StartRecording));
        if (what == "talk") m_pane->OnLiveViewActionTriggered(Live::StartAudio, -1, 1);
        if (what == "sound") QVERIFY(m_pane->OpenSound());
        if (what == "turns") QVERIFY(m_pane->StartTurns({"cam-front", "cam-03"}, {0, 0}, 1000));
        if (what == "zoom") ui.gestures->SetMode(COnScreenPtzController::DigitalZoom);
        if (what == "zoom") ui.gestures->ZoomByWheel({50, 50}, 120);
        if (what == "look back" || what == "its sound" || what == "clip") lookBack();
        if (what == "its sound") QVERIFY(m_pane->OpenSound());
        if (what == "clip") QVERIFY(m_pane->DoPlaybackAction(KestPlayWindow::PlaybackMenuParam::Recording));
    }
    // The last return is meant for "clip", but an unknown name ends there, too. ui.playback is
    // tested before it is used, as it may be null while nothing has been looked back at.
    bool runs(const QString& what) const
    {
        const PaneWidgets& ui = inside(*m_pane).ui;
        if (what == "recording") return ui.source->IsLocalRecording();
        if (what == "talk") return site::IsTalkSeen(*m_site->FindCamera("cam-front"));
        if (what == "sound") return ui.preview->IsOpenSound();
        if (what == "turns") return ui.preview->IsCycling();
        if (what == "zoom") return ui.gestures->GetRegion() != KestPlayWindow::wholePicture;
        if (what == "look back") return m_pane->IsInstantPlaybacking();
        if (what == "its sound") return ui.playback && ui.playback->GetPlayer().IsOpenSound();
        return ui.playback && ui.playback->GetPlayer().IsClips();
    }

    void change(const QString& how)
    {
        // In these two cases the other pane is selected, so that m_pane with its running work is
        // the one that gets hidden. In all others the user is in m_pane itself, where the next
        // camera is to go.
        const bool isHidden = how == "one window" || how == "page filled";
        (isHidden ? m_other : m_pane)->SetSelected(true); // the user is there
        if (how == "one window") click("btnOne");
        if (how == "page filled") m_wall->Fill(true);
        if (how == "another page") click("btnRecordings");
        if (how == "exchanged") {
            QMimeData dragged;
            dragged.setProperty(inside(*m_pane).traits.dragProperty, inside(*m_pane).index);
            QVERIFY(drop(m_other, m_pane, dragged));
        }
        // Both columns that begin so take this step. They differ in whatRuns(), which fills the
        // last two panes beforehand for the full page.
        if (how.startsWith("another camera")) m_window->ShowCamera("cam-05");
        if (how == "a task") m_window->ShowCamera("archive-count");
        if (how == "a microphone") m_window->ShowCamera("archive-sound-1");
        if (how == "another stream") m_pane->onStreamTypeActionTriggered(Live::SubStream);
        if (how == "full disk") m_site->SetSetting("diskFull", true);
        if (how == "stream refused") m_site->FindCamera("cam-front")->SetSelectedStreamType(1); // which is tried
        const Notice notice = how == "time limit" ? Notice{25, 3} : Notice{7, 0, {50, 23}};
        if (how == "time limit" || how == "stream refused")
            m_site->Change<site::LiveStream>("cam-front", [&](auto& stream) { stream.notices.push_back(notice); });
    }
    // Fits every row, since undoing what wasn't done changes nothing. The disk must be free again
    // because the next rows use the same site. It ends on the page "Live" with four windows, where
    // what rests can be seen again.
    void changeBack()
    {
        m_site->SetSetting("diskFull", false);
        if (m_wall->IsFilled()) m_wall->Fill(false);
        click("btnLive");
        click("btnFour");
        QVERIFY(m_pane->isVisible());
    }

private slots:
    // The site is loaded before the window is built on it, and four windows are asked for before
    // the first two are taken. Both pointers serve all rows, so no row may replace the window.
    void initTestCase()
    {
        site::InstallLook();
        QString error;
        QVERIFY2(m_site->Load(QCoreApplication::applicationDirPath() + "/site.json", &error), qPrintable(error));
        m_site->SetSetting("captureFolder", m_folder.path());
        m_window = std::make_unique<VideoWindow>();
        m_wall = m_window->findChild<CameraWall*>();
        m_window->Open();
        click("btnFour");
        m_pane = m_wall->Seen()[0];
        m_other = m_wall->Seen()[1];
    }
    void cleanupTestCase() { m_window.reset(); }

    void whatRuns_data()
    {
        QTest::addColumn<QString>("what");
        QTest::addColumn<QString>("how");
        QTest::addColumn<int>("becomes");
        for (const auto& row : table)
            for (size_t i = 0; i < std::size(changes); ++i)
                QTest::newRow(qPrintable(QString("%1, %2").arg(row.what, changes[i])))
                    << row.what << changes[i] << int(row.becomes[i]);
    }
    void whatRuns()
    {
        QFETCH(QString, what);
        QFETCH(QString, how);
        QFETCH(int, becomes);
        for (CStreamPlayWindow* pane : m_wall->Windows()) pane->StopPreview();
        show(*m_pane, "cam-front");
        show(*m_other, "cam-02");
        if (how.endsWith("full page"))
            for (const int place : {2, 3}) show(*m_wall->Windows()[place], "cam-04");
        begin(what);
        QTRY_VERIFY(runs(what));
        // Files of earlier rows are finished and their messages thrown away, in this order, so
        // that the count below belongs to this change alone.
        Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance()->Finish();
        QCoreApplication::processEvents(); // which tell of earlier files
        takeMessages();

        change(how);
        // Waits for the expected state and looks again 50 ms later. For GoesOn the first look is
        // true at once, so the second is what catches a late stop; for the others it catches what
        // starts again by itself.
        QTRY_COMPARE(runs(what), becomes == GoesOn);
        QTest::qWait(50);
        QCOMPARE(runs(what), becomes == GoesOn);
        const QStringList told = takeMessages().filter(QRegularExpression("^Front entrance: The .* has ended"));
        QCOMPARE(told.size(), becomes == Ends ? 1 : 0);
        changeBack();
        QTRY_COMPARE(runs(what), becomes == GoesOn || becomes == Rests);
    }
};

QTEST_MAIN(GoesOnTest)
#include "GoesOnTest.moc"
