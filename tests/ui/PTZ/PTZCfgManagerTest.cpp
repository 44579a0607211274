// What a panel asks of its camera besides movements, and how it is answered.
#include "Site/Dome.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "ui/PTZ/PTZCfgManager.h"
#include "ui/PTZ/PTZControl.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include <QSignalSpy>
#include <QTest>

using Manager = KestPlayWindow::CPTZCfgManager;

// Posts tasks to a Manager and compares the signals that come back, written as text, with what a
// simulated camera should give. init() loads a site and connects a new manager to m_answers;
// bind() picks the camera, and ask() posts one task and takes the oldest answer. The control lives
// as long as the test object, so its camera has to be taken away between tests. Later tests use a
// CPTZControl directly, and check what happens when the control goes or its camera changes before
// an answer has come.
class PTZCfgManagerTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Declared before m_manager, so that it is destroyed after the manager that was made from it.
    KestPlayWindow::CPTZControl m_control;
    std::unique_ptr<Manager> m_manager;
    QStringList m_answers;

    // Turns each emission of a signal into one string: the name, then a space and the text of each
    // value. An empty value still adds its space, which is why "person true " ends with one.
    template <class Signal> void hear(const char* name, Signal signal)
    {
        // The manager is the sender, so the connections end when init() replaces it. Only the
        // pointer to the name is captured, which is enough for string literals.
        connect(m_manager.get(), signal, [this, name](const auto&... values) {
            QString text = name;
            ((text += ' ' + QVariant(values).toString()), ...);
            m_answers += text;
        });
    }
    void bind(const char* camera) { m_control.SetCamera(m_site->FindCamera(camera), {}); }
    // Waits 200 ms at most, and "nothing" stands for silence. It takes one answer, so a second
    // signal for the same task would stay in the list and be read by the next call.
    QString ask(Manager::Task task, bool on = false)
    {
        m_manager->Post(task, on);
        return QTest::qWaitFor([this] { return !m_answers.isEmpty(); }, 200) ? m_answers.takeFirst() : "nothing";
    }
    // The overloads of tell() let the generic question in aHostWorksWithoutAPanel write down
    // whichever type its callback receives.
    static QString tell(const std::vector<KestPlayWindow::PresetStruct>& presets)
    {
        return QString("%1 presets").arg(presets.size());
    }
    static QString tell(const std::vector<KestPlayWindow::CruisePathStruct>& patrols)
    {
        return QString("%1 patrols").arg(patrols.size());
    }
    // A patrol without points still gives text, such as "3:", so it can't be mistaken for an
    // answer that hasn't come.
    static QString tell(const KestPlayWindow::CruisePathStruct& patrol)
    {
        QString text = QString("%1:").arg(patrol.number);
        for (const auto& point : patrol.points) text += QString(" %1").arg(point.preset);
        return text;
    }
    // Lists refused orders too, in the order in which the camera got them.
    QString orders(const char* camera) const
    {
        QStringList all;
        for (const site::DomeOrder& order : m_site->Get<site::Dome>(camera).orders)
            all << QString("%1 %2%3").arg(order.call).arg(order.value).arg(order.isDone ? "" : " refused");
        return all.join(", ");
    }

private slots:
    void init()
    {
        // "all" and "few" differ in two ways: "few" lacks the listed calls, and its device has an
        // empty ManualPersonTrackCap. An empty text from LoadSite is the expected result.
        QCOMPARE(LoadSite(R"({"devices": [
                {"id": "recorder", "name": "Recorder", "abilities": {"ManualPersonTrackCap": {"supported": true}}},
                {"id": "old", "name": "Old", "abilities": {"ManualPersonTrackCap": {}}},
                {"id": "mast", "name": "Mast", "accessMode": 1}],
            "groups": [{"id": "hall", "name": "Hall", "channels": [
                {"id": "all", "name": "All", "deviceID": "recorder",
                    "dome": {"presets": [{"no": 1}, {"no": 2, "pan": 90}]}},
                {"id": "eye", "name": "Eye", "deviceID": "recorder", "no": 2, "features": ["fisheye"]},
                {"id": "cloud", "name": "Cloud", "deviceID": "mast", "dome": {}},
                {"id": "few", "name": "Few", "deviceID": "old", "dome": {"lacks": ["FocusOnePush", "ResetLens",
                    "SupportSynchronizeFOV", "SetManualFaceSnap",
                    "IsSupportRegionalExposure", "IsSupportRegionalFocus", "SetManualRangingXML"]}}]}]})"),
            QString());
        // The control still has the camera of the test before, and onlyTheCameraOfThePanelAnswers
        // begins by needing none.
        m_control.SetCamera(nullptr, {});
        m_answers.clear();
        m_manager = std::make_unique<Manager>(m_control);
        hear("heats", &Manager::singalGetDeicingStateFinished);
        hear("heats joints", &Manager::signalManualPTDeicingStatusFinished);
        hear("heater", &Manager::signalChangeDeicingFinished);
        hear("heater of joints", &Manager::signalChangePTDeicingFinished);
        hear("captures", &Manager::signalManualFaceSnapStatusFinished);
        hear("capture", &Manager::signalSetManualFaceSnapFinished);
        hear("cruises", &Manager::signalAutomaticCruiseStateFinished);
        hear("cruise", &Manager::signalSetAutomaticCruiseFinished);
        hear("task", &Manager::signalAsyncResultFinished);
        hear("error", &Manager::signalShowErrorInfo);
        hear("person", &Manager::signalSetManualPersonTrackFinished);
        hear("exposure", &Manager::signalSetRegionalExposureFinished);
        hear("focus", &Manager::signalRegionalFocusFinished);
        hear("control", &Manager::signalPTZControlFinished);
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void eachTaskHasItsAnswer()
    {
        // Where both columns are equal, the two cameras answer alike. The order counts: the state
        // of the cruise is read before it is set, and that of the captures after they were
        // switched on.
        const struct {
            Manager::Task task;
            const char *done, *refused;
        } cases[] = {
            {Manager::OneKeyFocus, "task 0 true", "task 0 false"},
            {Manager::ResetPosition, "task 1 true", "task 1 false"},
            {Manager::Menu, "task 2 true", "task 2 true"},
            {Manager::SynchronizeFOV, "task 3 true", "error ControllingPTZFailed"},
            {Manager::GetDeicing, "heats false", "heats false"},
            {Manager::GetPTDeicing, "heats joints false", "heats joints false"},
            {Manager::ChangeDeicing, "heater false 0", "heater false 0"},
            {Manager::ChangePTDeicing, "heater of joints false 0", "heater of joints false 0"},
            {Manager::SetManualFaceSnap, "capture true", "capture false"},
            {Manager::GetManualFaceSnap, "captures true", "captures false"},
            {Manager::GetAutomaticCruise, "cruises 0", "cruises 0"},
            {Manager::SetAutomaticCruise, "cruise true 0 0", "cruise false 3602 0"}, // no presets to go round
            {Manager::RegionalExposure, "exposure true", "exposure false"},
            {Manager::RegionalFocus, "focus true", "focus false"},
            {Manager::ManualPersonTrack, "person true ", "person false ItIsNotSupportedByTheDevice"},
            {Manager::ManualRanging, "nothing", "error Kest-7310_Client.56273f04728b47c8ab498605e029bc4f.msg"},
        };
        for (const char* camera : {"all", "few"}) {
            bind(camera);
            // The QByteArray makes this a comparison of text and not of pointers. A task that is
            // expected to give "nothing" costs the whole 200 ms.
            for (const auto& c : cases)
                QCOMPARE(ask(c.task, true), QString(camera == QByteArray("all") ? c.done : c.refused));
        }
    }

    void whatTakesMoreThanOneCall()
    {
        bind("all");
        // The first Control is refused, once. Menu then tries Preset 95, and since that is done,
        // the task as a whole answers true.
        m_site->AddFault({"Control", "all", 0, {50, 23}, 1});
        QCOMPARE(ask(Manager::Menu), QString("task 2 true"));
        QCOMPARE(orders("all"), QString("Control -1 refused, Preset 95"));
        // With the device out of reach the two tasks fail differently: ranging reports the
        // connection, while tracking a person reports that the ability couldn't be read.
        m_site->SetOnline("recorder", false);
        QCOMPARE(ask(Manager::ManualRanging), QString("error ConnectionFailedDeviceOff-lineOrConnectionTimeout"));
        QCOMPARE(ask(Manager::ManualPersonTrack), QString("person false FailedToGetDeviceFeaturix"));
    }

    void aHostWorksWithoutAPanel()
    {
        bind("all");
        m_manager->PostPTZControl(PtzCommand::Light, false, 1);
        QTRY_COMPARE(m_answers, QStringList("control true false"));

        KestPlayWindow::CPTZControl control;
        bool isRefused = false;
        // Without a camera the callback is still called, with an empty result and before the
        // function returns, so the check can follow at once.
        control.RequestDevicePatrols(this, Featurix::Patrol(), false, [&](const auto& none) { isRefused = !none; });
        QVERIFY(isRefused); // there is no camera
        control.SetCamera(m_site->FindCamera("all"), {});
        // Takes a pointer to one of the control's questions and its arguments. The result is
        // dereferenced, so this is for questions that have a camera; the refused case above has
        // its own callback.
        const auto ask = [&](auto question, const auto&... values) {
            QString told;
            (control.*question)(this, values..., false, [&](const auto& found) { told = tell(*found); });
            return QTest::qWaitFor([&] { return !told.isEmpty(); }) ? told : "nothing";
        };
        using Control = KestPlayWindow::CPTZControl;
        const Featurix::Patrol ability;
        // The receiver of the connection below. The sync manager is a singleton that outlives this
        // test, and the end of this object stops it from counting into a local variable.
        QObject panel;
        int changes = 0;
        connect(CPTZWndSyncManager::Instance(), &CPTZWndSyncManager::PatrolsChanged, &panel, [&] { ++changes; });
        // The site gives this camera two presets, but the answer has 255 entries.
        QCOMPARE(ask(&Control::GetDevicePreset, Featurix::Preset()), QString("255 presets"));
        // The first number of each point is its preset, so patrol 3 reads back as "3: 1 2".
        // Setting doesn't wait for the camera, hence the repeated question after it.
        control.SetDevicePatrol({3, {{1, 30, 15, {}}, {2, 30, 15, {}}}}, ability, false);
        QTRY_COMPARE(ask(&Control::GetDevicePatrolByNo, 3, ability), QString("3: 1 2"));
        control.DelDevicePatrolByNo(3, ability, false);
        // A deleted patrol is still answered for, but without points.
        QTRY_COMPARE(ask(&Control::GetDevicePatrolByNo, 3, ability), QString("3:"));
        QCOMPARE(ask(&Control::RequestDevicePatrols, ability), QString("16 patrols"));
        // One change for setting patrol 3 and one for deleting it; the reads in between add none.
        QCOMPARE(changes, 2); // panels read them again
        control.SetCamera(m_site->FindCamera("cloud"), {});
        // An empty list is an answer, unlike the empty result that a control without a camera
        // gives.
        QCOMPARE(ask(&Control::RequestDevicePatrols, ability), QString("0 patrols"));

        control.SetCamera(m_site->FindCamera("eye"), {});
        control.SetDevicePatrol({1, {{9, 12, 8, {8, 11, 22, 1500, 0}}}}, ability, true); // a view of its own
        Livecast::CFishEyePTZCtrlStream eye;
        eye.SetStream(m_site->FindCamera("eye"));
        std::vector<Livecast::FishEyeCruisePathInfo> paths;
        // The path appears some time after it was sent. The checks run from left to right, so
        // nothing is indexed before it is known to exist.
        QTRY_VERIFY(eye.GetAllCruisePaths(paths, true) && !paths.empty() && !paths[0].points.empty()
            && paths[0].points[0].speed);
        QVERIFY(paths[0].points[0].preset.pan == 11 && paths[0].points[0].speed == 12);

        bool isTold = false;
        {
            // The control is destroyed at the end of this block with its question still open, and
            // the callback must then never run. isTold lives outside because the callback refers
            // to it.
            Control gone; // before its answer
            gone.SetCamera(m_site->FindCamera("all"), {});
            gone.GetDevicePatrolByNo(this, 3, ability, false, [&](const auto&) { isTold = true; });
        }
        auto first = std::make_unique<Control>();
        first->SetCamera(m_site->FindCamera("all"), {});
        Manager left(*first); // it goes on with the camera
        const QSignalSpy answers(&left, &Manager::signalPTZControlFinished);
        left.PostPTZControl(PtzCommand::Light, true, 1);
        // The opposite case: the manager has already posted an order, and must report it although
        // the control it was made from is gone.
        first.reset();
        QTRY_COMPARE(answers.size(), 1);
        // Time for a late answer to the question of the destroyed control, which the last check
        // would then notice.
        QTest::qWait(50);
        QVERIFY(!isTold);
    }

    void onlyTheCameraOfThePanelAnswers()
    {
        QCOMPARE(ask(Manager::OneKeyFocus), QString("nothing")); // it has none
        bind("all");
        // The refusal comes after 30 ms, when the panel already shows "few". The wait of 60 ms
        // below is long enough to catch an answer that wrongly gets through.
        m_site->AddFault({"FocusOnePush", "all", 30, {50, 10}, 1});
        m_manager->Post(Manager::OneKeyFocus);
        m_manager->Post(Manager::SetManualFaceSnap, true);
        m_manager->PostPTZControl(PtzCommand::Light, false, 1);
        bind("few");
        // The first answer heard must be that of "few", though three orders to "all" were posted
        // before it.
        QCOMPARE(ask(Manager::RegionalFocus), QString("focus false"));
        QTest::qWait(60);
        QCOMPARE(m_answers, QStringList());
        const QStringList told = takeMessages(); // a refused order is, all the same
        QCOMPARE(told.size(), 1);
        QVERIFY2(told[0].startsWith("All: ControllingPTZFailed"), qPrintable(told[0]));
    }
};

QTEST_MAIN(PTZCfgManagerTest)
#include "PTZCfgManagerTest.moc"
