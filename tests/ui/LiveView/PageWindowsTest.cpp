// Which window of a page the next camera comes into, with two windows, as a host may have them.
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Support/Drop.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/PlayWindow.h"
#include "Support/SetRight.h"
#include "ui/LiveView/PageWindows.h"
#include <QHBoxLayout>
#include <QJsonArray>
#include <QTest>

// A page with real play windows, driven by words. Do() carries out one step and waits until the
// cameras run, and Seen() writes the state of all places as one text to compare.
struct Page : QWidget {
    explicit Page(bool movesOn, int places = 2)
    {
        new QHBoxLayout(this);
        windows.reset(new PageWindows(this, {places, movesOn}, [this](int, auto* site) { return Make(site); }));
        // It is the frame around a window that is hidden or shown, so a window that leaves the
        // page keeps its camera and its recording. Seen() then finds it invisible through its
        // parent.
        connect(windows.get(), &PageWindows::arranged, this, [this] {
            for (PaneWindow* window : windows->Windows())
                window->parentWidget()->setVisible(windows->Seen().contains(window));
        });
        windows->SetCount(places);
        resize(640, 200);
        show();
    }
    PaneWindow* Make(CLiveViewControllerPlugin* site)
    {
        auto* frame = new QWidget;
        layout()->addWidget(frame);
        // The window is a child of its own frame. PageWindows gets just the window, and the rest
        // of this class reaches the frame as its parentWidget().
        return new CStreamPlayWindow({}, {}, site, nullptr, frame);
    }
    // A step that is no known word is taken as the ID of a camera to show. "click0" selects the
    // window at place 0; the steps for recording, zoom, playback and exchange act on the first
    // place, whichever is selected.
    void Do(const QString& step)
    {
        using Past = KestPlayWindow::PlaybackMenuParam;
        PaneWindow& first = *windows->Windows()[0];
        if (step == "one") windows->SetCount(1);
        else if (step.startsWith("click")) QTest::mouseClick(windows->Windows()[step[5].digitValue()], Qt::LeftButton);
        else if (step == "waits") windows->SetState({{"shown", QJsonArray{{}, "desk"}}}); // from the last run
        else if (step == "record") QVERIFY(first.DoLiveViewAction(CLiveViewMenuMgr::StartRecording));
        else if (step == "zoom") first.OnLiveViewActionTriggered(CLiveViewMenuMgr::OpenDigitalZoom, 0, 0);
        else if (step == "past") first.StartInstantPlayback(first.GetPreviewCamera(), 60);
        else if (step == "live") first.ReturnToLiveView();
        else if (step == "exchange") emit first.SignalExchangePlayWindow(0, 1);
        else if (step == "group") windows->ShowTurns(&first, {"door", "vault"}); // which the user may not see
        else if (step == "clip") QVERIFY(first.DoPlaybackAction(Past::Recording));
        else windows->Show(step.toStdString());
        if (step == "past") QTRY_VERIFY(first.IsInstantPlaybacking());
        // The next step must meet a settled page: a camera that is still connecting could not be
        // recorded, for example.
        for (const PaneWindow* window : windows->Windows())
            if (window->GetPreviewCamera()) QTRY_VERIFY(window->IsLiveViewRunning());
    }
    QString Seen() const // by place: the cameras that run, in capitals when they can be seen; the selected in brackets
    {
        QStringList texts;
        for (const PaneWindow* window : windows->Windows()) {
            const kest7310::ICamera* camera = window->GetPreviewCamera();
            QString text = camera ? QString::fromStdString(camera->GetID()) : "-";
            if (window->isVisible()) text = text.toUpper();
            if (window->IsInstantPlaybacking()) text += "'s past";
            if (window->IsInUse()) text += " recorded";
            // The selection is read from the property "bSelected" of the frame. "door recorded,
            // [LIFT]" thus means that the door is out of sight but still recording, and the lift
            // is seen and selected.
            texts += window->parentWidget()->property("bSelected").toBool() ? "[" + text + "]" : text;
        }
        return texts.join(", ");
    }
    std::unique_ptr<PageWindows> windows;
};

class PageWindowsTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        KestPlayWindow::InitPlayWindowHost(
            std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Door"}, {"id": "desk", "name": "Desk"},
            {"id": "lift", "name": "Lift"}, {"id": "vault", "name": "Vault"})"),
            QString());
        // The group of "door" and "vault" in the tests below therefore has one camera that can be
        // shown and one that cannot.
        setRight(Right::LiveView, "vault", false);
    }

    // The name of a row is its script, and nullptr stands for the same result in both modes.
    // "door" ends as "[DOOR], -", or as "DOOR, [-]" when the selection moves on to the empty
    // place. After "door desk" both places are taken and both modes end at "DOOR, [DESK]". A
    // window that records or is zoomed keeps its camera: "door record click0 desk" puts the desk
    // beside the door although the door was selected.
    void theNextCameraComesWhereItEndsLeast_data()
    {
        QTest::addColumn<QString>("shown");
        QTest::addColumn<QString>("whenItMovesOn");
        const struct {
            const char *steps, *shown, *whenItMovesOn;
        } rows[] = {
            {"door", "[DOOR], -", "DOOR, [-]"},
            {"door desk", "DOOR, [DESK]", nullptr},
            {"door desk door", "[DOOR], DESK", "DOOR, [DOOR]"},
            {"door click0 desk", "[DESK], -", "DESK, [-]"},
            {"door click0 door", "[DOOR], -", nullptr},
            {"door past click0 door", "[DOOR], -", "DOOR, [-]"},
            {"door past click0 live desk", "DOOR, [DESK]", nullptr},
            {"door click0 exchange desk", "[DESK], DOOR", nullptr},
            {"door past clip click0 door", "DOOR's past recorded, [DOOR]", nullptr},
            {"door desk door zoom lift", "DOOR, [LIFT]", nullptr},
            {"door record click0 desk", "DOOR recorded, [DESK]", nullptr},
            {"door record click0 one desk", "door recorded, [DESK]", nullptr},
            {"door record click0 one desk click1 door", "[DOOR recorded], desk", nullptr},
            {"door desk record click0 one lift", "door recorded, [LIFT]", nullptr},
            {"group record group door", "[DOOR recorded], -", "DOOR recorded, [DOOR]"},
            {"one waits door record lift", "door recorded, [LIFT]", nullptr},
        };
        for (const auto& row : rows)
            QTest::newRow(row.steps) << row.shown << (row.whenItMovesOn ? row.whenItMovesOn : row.shown);
    }
    void theNextCameraComesWhereItEndsLeast()
    {
        QFETCH(QString, shown);
        QFETCH(QString, whenItMovesOn);
        // Each script runs on a new page per mode, so nothing of the first run, such as a
        // selection or a recording, reaches the second.
        for (const bool movesOn : {false, true}) {
            Page page(movesOn);
            for (const QString& step : QString(QTest::currentDataTag()).split(' ')) page.Do(step);
            QTRY_COMPARE(page.Seen(), movesOn ? whenItMovesOn : shown);
        }
    }

    void aGroupTellsWhoIsMissing()
    {
        Page page(false);
        takeMessages();
        // The first group is complete and must cause no message. The one message that is expected
        // comes from the second group, where the vault is missing.
        for (const std::vector<std::string>& group : {std::vector<std::string>{"door"}, {"door", "vault"}})
            page.windows->ShowTurns(page.windows->Windows().first(), group);
        QCOMPARE(takeMessages(), QStringList("You have the right to see 1 of these 2 cameras"));
    }

    // Place 5 is the last of six. Whether 4, 5, 1 or 6 windows are asked for, it has to be among
    // those seen, as the last one. Asking for 9 gives no more than the 6 there are.
    void theSelectedPlaceIsSeenWithEveryCount()
    {
        Page page(false, 6);
        for (const int count : {4, 5, 1, 6, 9}) {
            page.windows->SetCount(count, 5);
            QCOMPARE(page.windows->Seen().size(), qMin(count, 6));
            QCOMPARE(page.windows->Seen().last(), page.windows->Windows().last());
        }
    }

    void aWindowIsDraggedWithinItsPage()
    {
        // A window dropped on the first place of its own page is accepted and changes the order.
        // One that comes from the page with three windows is refused, and the order stays as it
        // was.
        Page page(false), other(false, 3);
        for (const Page* from : {&page, &other}) {
            PaneWindow* dragged = from->windows->Windows().last();
            QMimeData content;
            content.setProperty(inside(*dragged).traits.dragProperty, inside(*dragged).index);
            const auto before = page.windows->Windows();
            QCOMPARE(drop(before.first(), dragged, content), from == &page);
            QCOMPARE(page.windows->Windows() != before, from == &page);
        }
    }

    void thePastOfAnotherCameraComesBeside()
    {
        Page page(false);
        for (const char* step : {"door", "past"}) page.Do(step);
        // The door already plays its past at place 0, so more of its past goes there again. The
        // desk gets place 1 and leaves that playback alone.
        for (const auto& [camera, place] : {std::pair("door", 0), std::pair("desk", 1)})
            QCOMPARE(page.windows->FindRoom(camera, PageWindows::For::Past), page.windows->Windows()[place]);
    }
};

QTEST_MAIN(PageWindowsTest)
#include "PageWindowsTest.moc"
