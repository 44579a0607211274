// A guard gives three cameras orders in a hurry, and they answer late: in the end each does what it was told last.
#include "Hubstore/Hubstore.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/Dome.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/PlayWindow.h"
#include "ui/PTZ/LightHouseConfig.h"
#include "ui/PTZ/PTZCloud.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <QCheckBox>
#include <QLineEdit>
#include <QTest>
#include <random>

using KestPlayWindow::CLightHouseConfig;
using KestPlayWindow::CPTZControl;
using Panel = CPTZControlWnd;

// Random orders go through one shared panel to three cameras whose calls are slowed down. Each
// order also updates m_wanted, a plain record of what its camera should end up doing, and the test
// compares this record with the simulated domes once all queues are empty.
class LastOrderTest : public QObject {
    Q_OBJECT

    static constexpr int count = 3;
    site::Site* const m_site = site::Site::Instance();
    QWidget m_window;
    Panel* m_panel = nullptr;
    // Children of m_window, which deletes them; the same goes for the panel.
    PaneWindow* m_panes[count]{};
    std::mt19937 m_random;

    // A plain remainder of mt19937, whose sequence the C++ standard fixes, so a seed gives the
    // same numbers with every library. pick(3) is 0, 1 or 2; most must be above 0.
    int pick(int most) { return int(m_random() % uint32_t(most)); } // below it
    static std::string camera(int pane) { return "dome" + std::to_string(pane); }

    // A preset and a round exclude each other: whoever sets one clears the other, and steering
    // clears both. Parking is separate and lasts until park changes it. For preset and park, 0
    // means none.
    struct Wanted {
        QString runs; // empty: it stands still
        int preset = 0, park = 0;
        QString Name() const { return runs + (park ? QString(" Parks after %1 s").arg(park) : ""); }
    } m_wanted[count];
    // Puts the parking last, whatever its place in the list, to match Wanted::Name: "Parks after
    // 100 s" and "Patrol 1" give "Patrol 1 Parks after 100 s". Parking alone keeps its leading
    // space in both. Two rounds at once would be joined and match no name.
    static QString runs(int pane)
    {
        QString round, park;
        const std::optional<site::DomeLook> look = site::FindLook(camera(pane));
        for (const std::string& each : look->running)
            (each.rfind("Parks", 0) == 0 ? park : round) +=
                (each.rfind("Parks", 0) == 0 ? " " : "") + QString::fromStdString(each);
        return round + park;
    }
    // Compares two looks 30 ms apart, so a dome on its way to a preset does not count as still.
    static bool standsStill(int pane)
    {
        const site::View before = site::FindLook(camera(pane))->view;
        QTest::qWait(30);
        return isAt(before, site::FindLook(camera(pane))->view);
    }
    static bool isAt(const site::View& view, const site::View& other)
    {
        return view.pan == other.pan && view.tilt == other.tilt && view.zoom == other.zoom;
    }

    QString steer(Wanted& wanted, PaneWindow& pane)
    {
        wanted.preset = 0;
        wanted.runs.clear();
        // One of three ways to steer: the pad, an arrow key, or a press near the right edge of the
        // picture. The release comes after at most 59 ms, often before a slowed call has been
        // answered.
        const int way = pick(3), held = pick(60); // ms
        if (way == 0) {
            auto* pad = m_panel->findChild<CPTZCloud*>("m_pPTZCloud");
            QTest::mousePress(pad, Qt::LeftButton, {}, {111, 68});
            QTest::qWait(held);
            QTest::mouseRelease(pad, Qt::LeftButton, {}, {111, 68});
        } else if (way == 1) {
            QTest::keyPress(m_panel, Qt::Key_Left);
            QTest::qWait(held);
            QTest::keyRelease(m_panel, Qt::Key_Left);
        } else {
            QWidget* picture = inside(pane).ui.live;
            inside(pane).ui.gestures->SetMode(COnScreenPtzController::PTZControl);
            QTest::mousePress(picture, Qt::LeftButton, {}, {picture->width() * 9 / 10, picture->height() / 2});
            QTest::qWait(held);
            QTest::mouseRelease(picture, Qt::LeftButton, {}, {picture->width() * 9 / 10, picture->height() / 2});
        }
        return QStringList{"pad", "key", "picture"}[way];
    }
    QString callPreset(Wanted& wanted)
    {
        const int number = 1 + pick(3);
        // While the panel refuses the preset, nothing has been ordered, so the record must stay as
        // it is.
        if (!m_panel->KeyboardPTZControl(Panel::GoToPreset, false, number, -1, false, {})) return "no preset yet";
        wanted.preset = number;
        wanted.runs.clear();
        return "preset " + QString::number(number);
    }
    QString patrol(Wanted& wanted)
    {
        const int number = 1 + pick(2);
        m_panel->KeyboardPTZControl(Panel::RunPatrol, false, number, -1, false, {});
        wanted.preset = 0;
        return wanted.runs = "Patrol " + QString::number(number);
    }
    QString park(Wanted& wanted)
    {
        // Off in about one of three cases, otherwise 100 to 699 s. That is long enough for no dome
        // to start parking while the orders are given.
        wanted.park = pick(3) ? 100 + pick(600) : 0;
        m_panel->findChild<QPushButton*>("m_pBtnLighthouse")->click();
        // Dialogs of earlier orders may still be children of the window, hence the last one.
        auto* dialog = m_window.findChildren<CLightHouseConfig*>().last();
        dialog->findChild<QCheckBox*>()->setChecked(wanted.park != 0);
        if (wanted.park) dialog->findChild<QLineEdit*>()->setText(QString::number(wanted.park));
        dialog->GetConfirmBtn()->click();
        return "park " + QString::number(wanted.park);
    }
    // A button that switches what the panel shows as on or off. Off changes nothing else that was ordered since.
    QString change(Wanted& wanted, const char* round, bool isShown, const std::function<void()>& click)
    {
        click();
        if (!isShown) {
            wanted.preset = 0;
            wanted.runs = round;
        } else if (wanted.runs == round) {
            // If the panel still shows "Scan" as on although "Patrol 2" was ordered since, the
            // click means off for the scan only, and "Patrol 2" stays wanted.
            wanted.runs.clear();
        }
        return QString(round) + (isShown ? " off" : " on");
    }
    QString order(int index)
    {
        Wanted& wanted = m_wanted[index];
        kest7310::ICamera* camera = m_site->FindCamera(LastOrderTest::camera(index));
        // The panel steers the selected window, so this decides who gets the order. The short
        // random wait varies how far the panel has come when the order follows.
        m_panes[index]->SetSelected(true);
        QTest::qWait(pick(40));
        // Numbers 5 to 7 also steer, so that is three of eight orders.
        switch (pick(8)) {
        case 0: return callPreset(wanted);
        case 1: return patrol(wanted);
        case 2: return park(wanted);
        case 3: {
            CPTZControl control;
            control.SetCamera(camera, {});
            // The state is read before change clicks, because the click alters it and the state
            // decides whether the order means on or off.
            return change(wanted, "One-touch patrol", control.GetRunning(CPTZControl::OneTouch),
                [&] { m_panel->findChild<QPushButton*>("m_pBtnCurise")->click(); });
        }
        case 4:
            return change(wanted, "Scan", camera->GetPTZState()->Get(kest7310::IPTZState::AutoScan),
                [&] { m_panel->KeyboardPTZControl(Panel::AutoScan, false, -1, -1, false, {}); });
        default: return steer(wanted, *m_panes[index]);
        }
    }
    static bool areQueuesFree()
    {
        return std::none_of(
            PtzQueue::All().begin(), PtzQueue::All().end(), [](const auto& queue) { return queue.second.IsBusy(); });
    }

private slots:
    void initTestCase()
    {
        KestPlayWindow::InitPlayWindowHost(nullptr, std::make_shared<hubstore::CLocalDataManagerDelegate>());
        QByteArray channels;
        // Domes count from 0 but channels from 1: "dome0" is number 1. Each entry starts with a
        // comma, and the first comma is cut off below.
        for (int i = 0; i < count; ++i)
            channels += QString(R"(,{"id": "dome%1", "name": "Dome %1", "no": %2, "dome": {"tilt": 45,
                "presets": [{"no": 1, "pan": 20}, {"no": 2, "pan": 50, "tilt": 30}, {"no": 3, "pan": 350}],
                "patrols": [{"no": 1, "points": [{"preset": 1}, {"preset": 2}]},
                    {"no": 2, "points": [{"preset": 2}, {"preset": 3}]}]}})")
                            .arg(i)
                            .arg(i + 1)
                            .toUtf8();
        QCOMPARE(LoadHall(channels.mid(1)), QString());
        m_window.resize(1300, 700);
        m_panel = new Panel(&m_window, false, false, false);
        m_panel->SetPanelOpen(true);
        auto* manager = new CPlayWindowsPtzMgr(&m_window);
        manager->SetPTZControlWnd(m_panel);
        for (int i = 0; i < count; ++i) {
            m_panes[i] = makePlayWindow(&m_window).release();
            m_panes[i]->move(330 * i, 500);
        }
        setPlayWindows(*manager, {m_panes, m_panes + count});
        m_window.show();
        m_window.activateWindow();
        for (int i = 0; i < count; ++i) m_panes[i]->StartPreview(camera(i));
        for (PaneWindow* pane : m_panes) QTRY_VERIFY(inside(*pane).ui.preview->IsPlaying());
    }

    void eachCameraDoesWhatItWasToldLast()
    {
        const QByteArray chosen = qgetenv("ORDERS"); // to see the same ones again
        // The number of picks never depends on a camera's answer, so a seed repeats the same
        // choices. Whether a button then means on or off can still vary with the timing.
        const uint32_t seed = chosen.isEmpty() ? std::random_device()() : chosen.toUInt();
        m_random.seed(seed);
        QStringList orders{"ORDERS=" + QString::number(seed)};
        const char* const calls[] = {
            "Control", "ControlStop", "Preset", "Cruise", "OneTouchCurise", "OneTouchLightHouse"};
        for (int i = 0; i < count; ++i) {
            // One call per camera, drawn at random, gets a far longer delay than the others, so
            // that later orders overtake it.
            m_site->AddFault({calls[pick(6)], camera(i), 2000, {}, 1, pick(2) == 0});
            for (const char* call : calls)
                m_site->AddFault({call, camera(i), pick(100), {}, 1 + pick(10), pick(2) == 0});
        }
        for (int i = 0; i < 60; ++i) {
            const int index = pick(count);
            orders += QString("%1: %2").arg(index).arg(order(index));
        }
        const QByteArray told = orders.join(", ").toUtf8();
        // Free queues alone are not enough, as a finished call may lead to another. They must also
        // stay free for 150 ms.
        const auto isOver = [] { return areQueuesFree() && !QTest::qWaitFor([] { return !areQueuesFree(); }, 150); };
        QTRY_VERIFY2_WITH_TIMEOUT(isOver(), told, 20'000);
        m_site->ClearFaults();
        for (int i = 0; i < count; ++i) {
            const QByteArray name = camera(i).c_str();
            const Wanted& wanted = m_wanted[i];
            QVERIFY2(runs(i) == wanted.Name(), name + " runs " + runs(i).toUtf8() + ": " + told);
            // A dome may still be moving when its last call is done, so this waits. A wanted
            // preset implies that no round is wanted, so its view below is compared only after the
            // dome has come to rest.
            if (wanted.runs.isEmpty()) QTRY_VERIFY2(standsStill(i), name + " turns: " + told);
            const site::Dome dome = m_site->Get<site::Dome>(camera(i));
            const auto preset = dome.presets.find(uint32_t(wanted.preset));
            // Without a wanted preset the lookup may have found nothing, and the first condition
            // keeps it from being used.
            const bool isThere = !wanted.preset || isAt(site::FindLook(camera(i))->view, preset->second.view);
            QVERIFY2(isThere, name + " is elsewhere: " + told);
        }
        // Late answers are no failures, so the user must not have been told anything.
        QCOMPARE(takeMessages(), QStringList());
    }
};

QTEST_MAIN(LastOrderTest)
#include "LastOrderTest.moc"
