// Each function button does its work at the camera, tells why it can't, and shows what runs there.
#include "KestGUIToolkit/BaseDialog.h"
#include "Site/Dome.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "ui/PTZ/LightHouseConfig.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include <QCheckBox>
#include <QLineEdit>
#include <QPushButton>
#include <QSignalSpy>
#include <QTest>
#include <QTimer>

using KestPlayWindow::CLightHouseConfig;
using Question = KestGUIToolkit::CBaseDialogWithBottom;

// Drives a real CPTZControlWnd against the simulated site and compares three things: what the
// camera does (running, orders), what the panel shows (shown) and what the user is told (the
// messages). Before a test, init loads a fresh site and opens a panel on "dome"; a test then
// injects faults, clicks, and polls until the expected state arrives, because answers come through
// the event loop. Questions about heaters are answered by a timer through m_answer. Afterwards
// cleanup demands that no injected fault stays unused and no message unread, so a test has to take
// the messages it causes.
class FunctionButtonsTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // The panel is a child widget of this window but is also owned by m_panel. It must therefore
    // go first, or the window would delete it and the pointer would delete it again. Declaring the
    // window before the panel gives that order at destruction too.
    std::unique_ptr<QWidget> m_window;
    std::unique_ptr<CPTZControlWnd> m_panel;
    QTimer m_look;
    // Counts the heater questions answered since init, or since a test set it back to 0.
    int m_questions = 0;
    std::function<void(Question&)> m_answer;

    // Panels opened here share m_window as parent, so a caller has to drop the returned pointer
    // before the window goes. Locals of a test do so when it returns.
    std::unique_ptr<CPTZControlWnd> open(const char* camera) const
    {
        auto panel = std::make_unique<CPTZControlWnd>(m_window.get(), false, false, false);
        panel->SetPanelOpen(true);
        panel->show();
        choose(*panel, camera);
        return panel;
    }
    void choose(CPTZControlWnd& panel, const char* camera) const
    {
        panel.SetCamera(m_site->FindCamera(camera), {});
        panel.SetPTZControlEnabled(true);
    }
    // Finds the button by object name and uses the result unchecked, so a wrong name crashes. The
    // automatic cruise button has the name used here only while it is off; to click it while it is
    // on, keep a pointer to it, as aCruiseTellsWhatItDidNot does.
    void click(const char* button) const { m_panel->findChild<QPushButton*>(button)->click(); }
    void answerQuestion() // of a heater, as soon as it is asked
    {
        // The lighthouse dialog is a Question by type as well, so it is left out by name;
        // otherwise the timer would confirm it while a test is still typing into it.
        auto* question = qobject_cast<Question*>(QApplication::activeModalWidget());
        if (!question || qobject_cast<CLightHouseConfig*>(question)) return;
        // Counted before the answer is given, because an answer may close the panel or the window.
        ++m_questions;
        m_answer(*question);
    }
    static void confirm(Question& question) { question.GetConfirmBtn()->click(); }

    // What the camera itself does, whatever the panel shows. The look is used without a check, so
    // the camera must exist on the site. Tests compare the joined text, for example "Face capture,
    // Light", where the names stand in alphabetical order whatever the order of the clicks.
    QString running(const char* camera = "dome") const
    {
        QStringList all;
        const std::optional<site::DomeLook> look = site::FindLook(camera);
        for (const std::string& each : look->running) all += QString::fromStdString(each);
        return all.join(", ");
    }
    // Values of the orders with this call, oldest first. A refused order is listed too: a patrol
    // refused, started, stopped and started again reads "1 1 0 1".
    QString orders(const char* call, const char* camera = "dome") const // their values
    {
        QStringList all;
        for (const site::DomeOrder& order : m_site->Get<site::Dome>(camera).orders)
            if (order.call == QByteArray(call)) all += QString::number(order.value);
        return all.join(' ');
    }
    // Names what the panel shows as on, in a fixed order: Light, Wiper, Deicing, PTDeicing,
    // Curise, FaceSnap, Cruise. Curise is the one-touch patrol and Cruise the automatic cruise, so
    // the two spellings must stay apart.
    static QString shown(const CPTZControlWnd& panel) // in a frame, or in the accent colour
    {
        static constexpr const char* pictures[][2] = {{"m_pBtnDeicing", "Deicing"},
            {"m_pBtnPTDeicing", "PTDeicingRight"}, {"m_pBtnCurise", "OneTouchPatrol_sli"}};
        QStringList all;
        // The state comes from the isOn property, since the picture of a blinking button changes
        // while it is on. Adding 6 skips the prefix "m_pBtn", so "m_pBtnLight" gives "Light".
        for (const char* blinking : {"m_pBtnLight", "m_pBtnWiper"})
            if (panel.findChild<QPushButton*>(blinking)->property("isOn").toBool()) all += blinking + 6;
        // An icon doesn't tell which file it came from, so both are drawn at 24 pixels and
        // compared as images.
        for (const auto& [button, picture] : pictures) {
            const QIcon on(QString(":/Kest7310/PTZ/Images/Public/Component/PTZ/%1.svg").arg(picture));
            const QIcon icon = panel.findChild<QPushButton*>(button)->icon();
            if (icon.pixmap(24).toImage() == on.pixmap(24).toImage()) all += button + 6;
        }
        if (panel.findChild<QPushButton*>("m_pBtnManualFaceSnap")->isChecked()) all += "FaceSnap";
        // The button bears this name only while the automatic cruise is shown as on, so finding it
        // is enough.
        if (panel.findChild<QPushButton*>("m_pBtnAutomaticCruiseSel")) all += "Cruise";
        return all.join(' ');
    }

private slots:
    void initTestCase()
    {
        connect(&m_look, &QTimer::timeout, this, &FunctionButtonsTest::answerQuestion);
        // Polling also works if a click doesn't return before its question is closed, because the
        // timer goes on firing in the event loop of the dialog.
        m_look.start(5);
    }
    void init()
    {
        // An empty string from LoadSite means that the site was loaded. The four cameras differ on
        // purpose: dome has two presets and a patrol, other has a single preset, wall has a PTZ
        // ability but no dome behind it, and mast belongs to the cloud device.
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"},
                                  {"id": "cloud", "name": "Cloud", "accessMode": 1}],
                      "groups": [{"id": "hall", "name": "Hall", "channels": [
                          {"id": "dome", "name": "Dome", "deviceID": "recorder", "no": 1,
                              "dome": {"presets": [{"no": 1}, {"no": 2, "pan": 90}],
                                  "patrols": [{"no": 1, "points": [{"preset": 1}, {"preset": 2}]}]}},
                          {"id": "other", "name": "Other", "deviceID": "recorder", "no": 2,
                              "dome": {"presets": [{"no": 1}]}},
                          {"id": "wall", "name": "Wall", "deviceID": "recorder", "no": 3,
                              "abilities": {"PTZAbility": {"preset": {}}}},
                          {"id": "mast", "name": "Mast", "deviceID": "cloud", "dome": {}}]}]})"),
            QString());
        m_questions = 0;
        // whoeverAnswersTooLateHeatsNothing puts its own answer here, so the plain confirmation
        // has to be restored.
        m_answer = confirm;
        m_panel.reset();
        m_window = std::make_unique<QWidget>();
        m_window->show();
        m_panel = open("dome");
    }
    void cleanup()
    {
        // The panel goes before the checks, so that a message it causes while closing is noticed
        // as well.
        m_panel.reset();
        QCOMPARE(idleFaults(), QString());
        QCOMPARE(takeMessages(), QStringList());
    }

    void eachButtonWorksOrTellsWhyNot()
    {
        static constexpr struct {
            const char *button, *order, *runs, *refusal;
        } cases[] = {
            {"m_pBtnKeyFocus", "FocusOnePush", "", "AuxiliaryFocusFailed"},
            {"m_pBtnResetPos", "ResetLens", "", "LensInitializationFailed"},
            {"m_pBtnLight", "Control", "Light", "ControllingPTZFailed"},
            {"m_pBtnWiper", "Control", "Wiper", "ControllingPTZFailed"},
            {"m_pBtnMenu", "Control", "Menu", "ControllingPTZFailed"},
            {"m_pBtnCurise", "OneTouchCurise", "One-touch patrol", "ControllingPTZFailed"},
            {"m_pBtnManualFaceSnap", "SetManualFaceSnap", "Face capture", "ControllingPTZFailed"},
            {"m_pBtnSynchronizeFOV", "SetSynchronizeFOV", "", "ControllingPTZFailed"},
            {"m_pBtnAutomaticCruise", "SetAutomaticCruise", "Automatic cruise", "ControllingPTZFailed"},
            {"m_pBtnManualRanging", "SetManualRangingXML", "Distance",
                "Kest-7310_Client.56273f04728b47c8ab498605e029bc4f.msg"},
            {"m_pBtnDeicing", "SetManualDeicingStatus", "Lens heater", "LensDeicingFailedToOevwIEkfl"},
            {"m_pBtnPTDeicing", "SetManualPTDeicingStatus", "Pan-tilt heater", "YuntaiDeicingFailedTnJJIwHrJ"},
        };
        for (const auto& c : cases) {
            click(c.button);
            // Light, wiper and menu share the call "Control", so after the first of them the order
            // alone proves nothing and the running name decides. An empty name is contained in any
            // text, so those buttons need only their order.
            QTRY_VERIFY2(!orders(c.order).isEmpty() && running().contains(c.runs), c.button);
        }
        // One question for each of the two heaters; no other button asks.
        QCOMPARE(m_questions, 2);
        QCOMPARE(takeMessages(), QStringList());

        choose(*m_panel, "wall"); // it can do nothing of it
        // The cruise still runs at the dome, but choosing the wall must have given its button the
        // plain name back, or click would not find it.
        for (const auto& c : cases) {
            click(c.button);
            QTRY_VERIFY2(!findMessages().isEmpty(), c.button);
            QVERIFY2(takeMessages().value(0).startsWith(QString("Wall: ") + c.refusal), c.button);
        }
        QCOMPARE(shown(*m_panel), QString());

        choose(*m_panel, "mast"); // too far away to be heated
        // The refusal is expected as soon as the click returns, without waiting for a camera.
        for (const char* heater : {"m_pBtnDeicing", "m_pBtnPTDeicing"}) {
            click(heater);
            QCOMPARE(takeMessages(), QStringList("Mast: ControllingPTZFailed NotSupported"));
        }
    }

    void aHeaterTellsWhyItRefuses()
    {
        const char *const start = "ManualDe-icingHeaterIsNotSupportedSwitchPOEModeToPOE+24VACOr12VDCPowerSupplyMode",
                          *const stop = "TheDe-icingHeaterIsOnlySupportedUnderPOE+24VACOr12VDCPowerSupply";
        // The same error reads differently by direction: 3001 tells start when the heater was off
        // and stop when it was on. Error 10, no answer, has a text of its own for switching on and
        // the general one for switching off.
        const struct {
            bool wasOn;
            int error;
            const char* told;
        } cases[] = {
            {false, 3001, start},
            {false, 3003, "TheCurrentTemperaturVpxWstJO"},
            {false, 10, "FailedToEnableManualDe-icingHeaterNoAnswer"},
            {true, 3001, stop},
            {true, 10, "ControllingPTZFailed NoAnswer"},
        };
        const char* const heaters[][3] = {{"m_pBtnDeicing", "SetManualDeicingStatus", "Lens heater"},
            {"m_pBtnPTDeicing", "SetManualPTDeicingStatus", "Pan-tilt heater"}};
        for (const auto& [button, call, name] : heaters)
            for (const auto& c : cases) {
                // Puts the camera into the starting state directly, without an order. The name is
                // copied in the capture because C++17 lambdas can't capture a structured binding.
                m_site->Change<site::Dome>("dome", [&, name = name](site::Dome& dome) {
                    dome.running.clear();
                    dome.Switch(name, c.wasOn);
                });
                // The fault strikes one call and then is used up, so each round needs its own.
                m_site->AddFault({call, "dome", 0, {50, c.error}, 1});
                m_questions = 0;
                click(button);
                QTRY_VERIFY(!findMessages().isEmpty());
                QCOMPARE(takeMessages(), QStringList(QString("Dome: ") + c.told));
                // Switching on asks first and switching off doesn't. As the order is refused, the
                // camera must be left as it was.
                QCOMPARE(m_questions, c.wasOn ? 0 : 1);
                QCOMPARE(running(), QString(c.wasOn ? name : ""));
            }
    }

    void aCruiseTellsWhatItDidNot()
    {
        auto* button = m_panel->findChild<QPushButton*>("m_pBtnAutomaticCruise"); // it has another name while it is on
        // Clicks once under the given fault and returns what was told. If no message comes before
        // the wait runs out, it returns "nothing", so the comparison fails with a readable text.
        const auto refuse = [&](const site::Fault& fault) {
            m_site->AddFault(fault);
            button->click();
            const bool isTold = QTest::qWaitFor([] { return !findMessages().isEmpty(); });
            return isTold ? takeMessages().join(", ") : "nothing";
        };
        const char *const notStarted = "Dome: Kest-7310_Client.MVbddkf121zza.msg NoAnswer",
                          *const notStopped = "Dome: Kest-7310_Client.csknskasq22.msg NoAnswer",
                          *const notNow = "Dome: Kest-7310_Client.pspadffkvb3434.msg";
        QCOMPARE(refuse({"SetAutomaticCruise", "dome", 0, {50, 4502}, 1}), QString(notNow));
        QCOMPARE(shown(*m_panel), QString());
        const site::Fault denial{"SetAutomaticCruise", "dome", 0, {50, 10}, 1, true}; // it has obeyed all the same
        // The same fault is told in two ways because the click changes its meaning: the first one
        // starts the cruise, which then runs despite the error, so the second one is an order to
        // stop.
        QCOMPARE(refuse(denial), QString(notStarted));
        QTRY_COMPARE(shown(*m_panel), QString("Cruise")); // as the camera then tells
        QCOMPARE(refuse(denial), QString(notStopped));
        QTRY_COMPARE(shown(*m_panel), QString());
    }

    void whatRunsIsShownAlsoWhenTheAnswerIsLost()
    {
        const char* const cases[][3] = {{"m_pBtnLight", "Control", "Light"},
            {"m_pBtnDeicing", "SetManualDeicingStatus", "Deicing"},
            {"m_pBtnManualFaceSnap", "SetManualFaceSnap", "FaceSnap"}};
        for (const auto& [button, call, name] : cases) {
            m_site->AddFault({call, "dome", 0, {50, 10}, 1, true});
            click(button);
            QTRY_VERIFY2(!findMessages().isEmpty(), button);
            takeMessages();
            // What an earlier case switched on stays on, so the name is looked for within the
            // text: by the last case it reads "Light Deicing FaceSnap".
            QTRY_VERIFY2(shown(*m_panel).contains(name), button);
        }
    }

    void whoeverAnswersTooLateHeatsNothing()
    {
        const std::pair<const char*, std::function<void()>> events[] = {
            {"refused", [] {}},
            {"another camera", [&] { choose(*m_panel, "other"); }},
            {"camera removed",
                [&] {
                    m_site->RemoveCamera("dome");
                    m_panel->SetCamera(nullptr, {});
                }},
            {"panel closed", [&] { m_panel.reset(); }},
            {"window closed",
                [&] {
                    m_panel.reset();
                    m_window.reset();
                }},
        };
        for (const auto& [name, happens] : events) {
            // Qt calls init once for the whole test, but each event needs a site without orders
            // and an open panel. It must come before m_answer is set, since it resets that.
            init();
            m_answer = [&, name = name, happens = happens](Question& question) {
                // The event may destroy the question along with the panel or window, so the
                // pointer is checked before a button is clicked. Except in the "refused" case the
                // late answer is a yes, which must have no effect.
                const QPointer<Question> open(&question);
                happens();
                if (open) (name == QByteArray("refused") ? open->GetCancelBtn() : open->GetConfirmBtn())->click();
            };
            click("m_pBtnDeicing");
            QTRY_COMPARE(m_questions, 1);
            // Gives a wrong order time to arrive. Both cameras are looked at, since a yes meant
            // for the dome must not heat the one chosen meanwhile either.
            QTest::qWait(30);
            for (const char* camera : {"dome", "other"})
                QVERIFY2(orders("SetManualDeicingStatus", camera).isEmpty(), name);
        }
    }

    void allPanelsShowWhatRuns()
    {
        const auto another = open("dome"), ofOther = open("other");
        for (const char* button : {"m_pBtnLight", "m_pBtnDeicing", "m_pBtnManualFaceSnap", "m_pBtnAutomaticCruise"})
            click(button);
        // The clicks went to m_panel, so the other panel on the same camera can know of them only
        // through the notification or the camera.
        QTRY_COMPARE(shown(*another), QString("Light Deicing FaceSnap Cruise"));
        QCOMPARE(shown(*m_panel), shown(*another));
        QCOMPARE(shown(*ofOther), QString());
        QVERIFY(!another->findChild<QPushButton*>("m_pBtnManualPersonTrack")->isEnabled());
        QCOMPARE(shown(*open("dome")), QString("Light")); // until the camera has told the rest

        m_site->AddFault({"GetLockPTZXML", "dome", 0, {50, 10}, 2});
        // Waiting until the fault is used up means that the camera was asked twice in vain. A lost
        // answer tells nothing, so what was shown has to stay.
        QTRY_VERIFY(m_site->FindIdleFaults().empty());
        QCOMPARE(shown(*m_panel), QString("Light Deicing FaceSnap Cruise"));
        m_site->Change<site::Dome>("dome", [](site::Dome& dome) { dome.StopRound("Automatic cruise"); }); // by itself
        QTRY_COMPARE(shown(*m_panel), QString("Light Deicing FaceSnap"));
    }

    void whatRunsIsShownHoweverLateTheCameraTellsIt()
    {
        const auto notify = [] { emit CPTZWndSyncManager::Instance()->NotifyWnds("dome"); }; // as another panel does
        // Otherwise a question left from opening the panel could use up the fault meant for the
        // next one.
        QTest::qWait(50); // until it has told what runs
        // The camera forms this answer now, with the heater off, but delivers it 200 ms later. The
        // second notification asks again once the heater is on and is answered sooner; the wait of
        // 250 ms lets the outdated "off" arrive, which must be dropped.
        m_site->AddFault({"GetManualDeicingStatus", "dome", 200, {}, 1, true});
        notify();
        QTest::qWait(50);
        m_site->Change<site::Dome>("dome", [](site::Dome& dome) { dome.Switch("Lens heater", true); });
        notify();
        QTRY_COMPARE(shown(*m_panel), QString("Deicing"));
        QTest::qWait(250);
        QCOMPARE(shown(*m_panel), QString("Deicing")); // the first answer came last

        // Without the last flag the camera obeys only when the 200 ms are over. Going to another
        // camera and back meanwhile reads the heater as still on, and the panel must yet notice
        // when it goes off.
        m_site->AddFault({"SetManualDeicingStatus", "dome", 200, {}, 1});
        click("m_pBtnDeicing");
        QTest::qWait(50);
        for (const char* camera : {"other", "dome"}) choose(*m_panel, camera);
        QTRY_COMPARE(shown(*m_panel), QString("Deicing")); // it has yet to obey
        QTRY_COMPARE(shown(*m_panel), QString());
        QCOMPARE(running(), QString());
    }

    void aCameraCapturesFacesBeforeItAnswers()
    {
        m_site->AddFault({"SetManualFaceSnap", "dome", 300, {}, 1, true});
        // The spies show when the panel acts on the answer: FaceSnap is shown from what the camera
        // tells, while the signals are waited for separately.
        QSignalSpy opened(m_panel.get(), &CPTZControlWnd::SignalOpen3DPos),
            followed(m_panel.get(), &CPTZControlWnd::signalOpenManualPersonTrack);
        m_panel->SetManualPersonTrackState(true);
        click("m_pBtnManualFaceSnap");
        click("m_pBtnLight"); // after which the panel looks what runs
        QTRY_COMPARE(shown(*m_panel), QString("Light FaceSnap"));
        QTRY_COMPARE(opened.size(), 1);
        QVERIFY(opened[0][0].toBool());
        QVERIFY(!followed.isEmpty() && !followed[0][0].toBool()); // it does one of both
        QCOMPARE(shown(*m_panel), QString("Light FaceSnap"));

        m_site->AddFault({"SetManualFaceSnap", "dome", 300, {}, 1, true});
        click("m_pBtnManualFaceSnap");
        emit CPTZWndSyncManager::Instance()->NotifyWnds("dome"); // as when another panel has changed something
        QTRY_COMPARE(shown(*m_panel), QString("Light"));
        // The answer to the second click is still on its way, but the panel already shows the
        // capture as off. This click must go by what is shown and start it again.
        click("m_pBtnManualFaceSnap"); // now that means the opposite
        QTRY_COMPARE(shown(*m_panel), QString("Light FaceSnap"));
        QTest::qWait(50);
        QCOMPARE(running(), QString("Face capture, Light"));
        click("m_pBtnMenu");
        QVERIFY(!opened.last()[0].toBool()); // a click into the menu turns nothing
        QTRY_VERIFY(running().contains("Menu"));
    }

    void aRefusedPatrolIsAskedForAgain()
    {
        // Chooses the camera anew before each click, so whether the click starts or stops must
        // come from what runs there, not from the click before.
        const auto patrol = [&](const char* camera) {
            choose(*m_panel, camera);
            click("m_pBtnCurise");
            QTest::qWait(100);
        };
        m_site->AddFault({"OneTouchCurise", "dome", 0, {50, 7}, 1});
        patrol("dome");
        QCOMPARE(takeMessages(), QStringList("Dome: ControllingPTZFailed NoConnection"));
        patrol("dome");
        QCOMPARE(running(), QString("One-touch patrol"));
        patrol("dome");
        QCOMPARE(running(), QString());
        patrol("dome");
        // The first 1 was refused, so nothing ran and the next click sent 1 again; the third found
        // the patrol running and sent 0; the fourth started it once more.
        QCOMPARE(orders("OneTouchCurise"), QString("1 1 0 1"));
        m_site->Change<site::Dome>("dome", [](site::Dome& dome) { dome.presets.clear(); });
        // The first round stops the patrol left running above and tells nothing. The second would
        // start one, but without presets it is refused, hence a single message.
        for (int i = 0; i < 2; ++i) patrol("dome"); // it ends, and can't begin again
        QCOMPARE(takeMessages(), QStringList("Dome: ControllingPTZFailed NoPresetThere"));
        kest7310::IPTZState* state = m_site->FindCamera("other")->GetPTZState();
        // Only the client's own flag is set here. Starting the one-touch patrol must clear it, and
        // so must the menu and the automatic cruise below.
        state->Set(kest7310::IPTZState::PatrolRunning, 1);
        patrol("other");
        QCOMPARE(running("other"), QString("One-touch patrol"));
        QVERIFY(!state->Get(kest7310::IPTZState::PatrolRunning)); // it goes round in one way only
        state->Set(kest7310::IPTZState::AutoScan, 1);
        for (const char* button : {"m_pBtnMenu", "m_pBtnAutomaticCruise"}) {
            state->Set(kest7310::IPTZState::PatrolRunning, 1);
            click(button);
            QTRY_VERIFY2(!state->Get(kest7310::IPTZState::PatrolRunning), button);
        }
        QVERIFY(!state->Get(kest7310::IPTZState::AutoScan));
    }

    void aOneTouchPatrolEndsWithTheNextOrder()
    {
        // Camera and panel must agree, and nothing else may run or be shown.
        const auto patrols = [&] { return running() == "One-touch patrol" && shown(*m_panel) == "Curise"; };
        const std::pair<const char*, std::function<void()>> orders[] = {
            {"clicked again", [&] { click("m_pBtnCurise"); }},
            {"steered",
                [&] {
                    // The second call, with true, ends the movement that the first began.
                    m_panel->KeyboardPTZControl(CPTZControlWnd::Right, false, -1, 0, false, {});
                    m_panel->KeyboardPTZControl(CPTZControlWnd::Right, true, -1, 0, false, {});
                }},
            {"preset",
                [&] { QTRY_VERIFY(m_panel->KeyboardPTZControl(CPTZControlWnd::GoToPreset, false, 2, 0, false, {})); }},
            {"zoomed in", [&] { m_panel->SelZoomIn(0, 0, 127, 127); }},
            {"patrol", [&] { m_panel->KeyboardPTZControl(CPTZControlWnd::RunPatrol, false, 1, 0, false, {}); }},
            {"scan", [&] { m_panel->KeyboardPTZControl(CPTZControlWnd::AutoScan, false, -1, 0, false, {}); }},
        };
        for (const auto& [name, order] : orders) {
            click("m_pBtnCurise");
            QTRY_VERIFY2(patrols(), name);
            // The other camera must not inherit the picture, and on return the panel has to find
            // out again that the dome patrols.
            choose(*m_panel, "other");
            QCOMPARE(shown(*m_panel), QString());
            choose(*m_panel, "dome"); // which still patrols
            QTRY_VERIFY2(patrols(), name);
            order();
            // Some orders start something else, such as a scan, so the camera need not be idle;
            // just the one-touch patrol must be gone.
            QTRY_VERIFY2(!running().contains("One-touch patrol") && shown(*m_panel).isEmpty(), name);
        }
    }

    void anAnswerOfTheFormerCameraChangesNothing()
    {
        QTest::qWait(50); // until it has told what runs
        for (const char* call : {"FocusOnePush", "SetManualFaceSnap", "SetAutomaticCruise", "GetManualDeicingStatus"})
            m_site->AddFault({call, "dome", 100, {50, 10}, 1});
        int ended = 0;
        // Ends the connection with the test: the lambda writes to a local, and the listener,
        // declared after it, is destroyed first.
        QObject listener;
        connect(CPTZWndSyncManager::Instance(), &CPTZWndSyncManager::NotifyWnds, &listener,
            [&](const std::string& camera) { ended += camera == "dome"; });
        QElapsedTimer clock;
        clock.start();
        const char* const buttons[] = {
            "m_pBtnKeyFocus", "m_pBtnManualFaceSnap", "m_pBtnAutomaticCruise", "m_pBtnDeicing"};
        for (const char* button : buttons) click(button);
        choose(*m_panel, "other");
        for (const char* button : buttons) click(button); // nobody waits for the former one
        // Less than one delayed answer takes, so none of the eight clicks waited for the dome.
        QVERIFY(clock.elapsed() < 100);
        // Three of the four delayed calls are orders; the fourth merely reads the heater's state.
        // One after the other they take about 300 ms.
        QTRY_COMPARE(ended, 3); // the orders go one after the other
        QTRY_COMPARE(running("other"), QString("Automatic cruise, Face capture, Lens heater"));
        QCOMPARE(orders("FocusOnePush", "other"), QString("0"));
        QCOMPARE(shown(*m_panel), QString("Deicing FaceSnap Cruise"));
        // The dome's heater status was still awaited when the camera changed, so only the other
        // camera's heater is asked about.
        QCOMPARE(m_questions, 1);
        QVERIFY(takeMessages().value(0).startsWith("Dome: ControllingPTZFailed")); // but it is told
    }

    void theCameraParksAfterFiveToSevenHundredTwentySeconds()
    {
        // Typed text and the time taken from it. In "721" the last digit would exceed 720 and is
        // not accepted, which leaves 72; a leading 0 and a minus sign are dropped. "1" can be
        // typed but lies below 5, so like an empty field it can't be confirmed.
        const std::pair<const char*, const char*> cases[] = {
            {"5", "5"}, {"720", "720"}, {"300", "300"}, {"721", "72"}, {"05", "5"}, {"-9", "9"}, {"1", ""}, {"", ""}};
        QString expected;
        for (const auto& [typed, taken] : cases) {
            click("m_pBtnLighthouse");
            const QPointer<CLightHouseConfig> dialog = m_window->findChild<CLightHouseConfig*>();
            auto* seconds = dialog->findChild<QLineEdit*>();
            QCOMPARE(dialog->GetParkTime(), 5);
            seconds->clear();
            // Typed key by key, since setText would bypass the check of the single characters.
            QTest::keyClicks(seconds, typed);
            dialog->GetConfirmBtn()->click();
            // The dialog stays open exactly when no time was taken. It may already be deleted
            // after a confirmation, hence the guarded pointer.
            QCOMPARE(dialog && dialog->isVisible(), !*taken);
            if (dialog) dialog->reject();
            QTest::qWait(20);
            QVERIFY(!dialog);
            if (*taken) expected += QString(" ") + taken;
        }
        const auto park = [&](int seconds) { // 0: never
            click("m_pBtnLighthouse");
            // An earlier dialog may not be deleted yet, so the newest one is taken.
            auto* dialog = m_window->findChildren<CLightHouseConfig*>().last();
            dialog->findChild<QLineEdit*>()->setText(seconds ? QString::number(seconds) : "");
            if (!seconds) dialog->findChild<QCheckBox*>()->click();
            dialog->GetConfirmBtn()->click();
        };
        const auto parksAfter = [&] {
            QTest::qWait(10); // for the answer
            return running().remove("Parks after ");
        };
        park(0);
        QTRY_COMPARE(parksAfter(), QString());
        park(60);
        QTRY_COMPARE(parksAfter(), QString("60 s"));
        m_site->AddFault({"OneTouchLightHouse", "dome", 100, {}, 1});
        park(90);
        // The order for 90 is still held up for 100 ms. Both have to reach the camera, in this
        // order, so that 120 is what remains.
        park(120); // a new time arrives also while the camera is late
        QTRY_COMPARE(parksAfter(), QString("120 s"));
        m_site->AddFault({"OneTouchLightHouse", "dome", 0, {50, 10}, 1});
        park(0);
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Dome: ControllingPTZFailed NoAnswer"));
        // Adds the later orders, including the refused 0 and the default 5 confirmed below. The
        // full text is " 5 720 300 72 5 9 0 60 90 120 0 5"; its leading space is why the
        // comparison puts one before the orders.
        expected += " 0 60 90 120 0 5";
        click("m_pBtnLighthouse");
        choose(*m_panel, "other");
        // The dialog was opened for the dome, so its time goes there although the panel has moved
        // on.
        m_window->findChildren<CLightHouseConfig*>().last()->GetConfirmBtn()->click(); // for the former one
        QTRY_COMPARE(' ' + orders("OneTouchLightHouse"), expected);
        QCOMPARE(orders("OneTouchLightHouse", "other"), QString());
    }
};

// Widgets need the QApplication that this main creates. The moc file is included below because the
// class with Q_OBJECT is declared in a .cpp file.
QTEST_MAIN(FunctionButtonsTest)
#include "FunctionButtonsTest.moc"
