// A guard works with the presets of a camera, whoever keeps them: the camera or the host, a cloud, or a fisheye camera.
#include "KestGUIToolkit/TableWidget.h"
#include "Site/Dome.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "ui/PTZ/InputPresetInfoDlg.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QSignalSpy>
#include <QTest>
#include <QToolButton>
#include <QToolTip>

using KestGUIToolkit::CTableWidget;

// Drives the preset table of CPTZControlWnd against a simulated site and checks both what the user
// sees and what the camera then holds. init() loads the same cameras before each test, open() puts
// a panel on one of them, and helpers click, rename and answer questions as a user would. Results
// arrive later through the event loop, so a step is followed by a QTRY check or by messages()
// before the next one relies on it. Changes made straight to the site stand for other users.
// cleanup() fails a test that leaves messages untaken, so each test must collect those it causes.
class PresetPageTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Declared before m_panel, so the panel is destroyed first even when it has become a child of
    // this window; the other way round the window would delete it and the unique_ptr would delete
    // it again.
    QWidget m_window; // around the panel, where that matters
    // Assigning open() to it builds the new panel before the old one is destroyed, so for a moment
    // both exist.
    std::unique_ptr<CPTZControlWnd> m_panel;
    QStringList m_asked; // what the questions were, and the buttons that agree

    // Returns as soon as the panel is shown, without waiting for its presets. Callers wait with
    // QTRY_COMPARE on count() or row() before they click.
    std::unique_ptr<CPTZControlWnd> open(const char* camera, bool isFishEye = false) const
    {
        auto panel = std::make_unique<CPTZControlWnd>(nullptr, false, isFishEye, false);
        panel->SetPanelOpen(true);
        panel->SetCamera(m_site->FindCamera(camera), {});
        panel->SetPTZControlEnabled(true);
        panel->show();
        return panel;
    }
    // The table belongs to the panel, so the reference must not be kept across a replacement of
    // m_panel.
    static CTableWidget& table(const CPTZControlWnd& panel) { return *panel.findChild<CTableWidget*>(); }

    // The row's number and name, then what can be clicked: go there, save, clear.
    static QString row(const CPTZControlWnd& panel, int number)
    {
        // The number is a position counted from 1, so 7 reads model row 6. For a fisheye camera
        // position and preset number differ: there row(2) can read "05 Preset 5".
        const auto cell = [&](int column) { return table(panel).model()->index(number - 1, column); };
        QString text = cell(0).data().toString() + ' ' + cell(1).data().toString() + ' ';
        // Each role holds the picture of one button, and a null picture means the button is not
        // offered. A set preset gives "gsc", an empty one "s", and a row without buttons ends in
        // the blank after its name.
        for (const auto& [role, letter] : {std::pair(438, 'g'), std::pair(437, 's'), std::pair(436, 'c')})
            if (!cell(2).data(role).value<QPixmap>().isNull()) text += letter;
        return text;
    }
    QString row(int number) const { return row(*m_panel, number); }
    int count() const { return table(*m_panel).model()->rowCount(); }
    // Clicks where the button would be, whether or not it is shown there. This lets a test click
    // the empty place of a row merely to choose it.
    void click(int number, char button)
    {
        CTableWidget& rows = table(*m_panel);
        const QModelIndex cell = rows.model()->index(number - 1, 2);
        // visualRect() gives a place inside the viewport only for a row that is scrolled into
        // view, so this comes first; most of the 400 rows are not.
        rows.scrollTo(cell);
        const int place = button == 'c' ? 0 : button == 's' ? 1 : 2;
        const QRect rect = rows.visualRect(cell);
        // The buttons are 28 pixels wide and counted from the right edge: clear is hit at right -
        // 14, save at right - 42, go at right - 70.
        QTest::mouseClick(rows.viewport(), Qt::LeftButton, {}, {rect.right() - 14 - 28 * place, rect.center().y()});
    }
    // Hands the editor back through a reference because QVERIFY and QTRY_VERIFY leave the function
    // with a plain return, which only a void function allows.
    void openName(int number, QLineEdit*& editor)
    {
        CTableWidget& rows = table(*m_panel);
        m_panel->activateWindow();
        // Keyboard focus needs an active window; without it the editor might open and not get the
        // keys.
        QTRY_VERIFY(m_panel->isActiveWindow());
        const QModelIndex cell = rows.model()->index(number - 1, 1);
        rows.scrollTo(cell);
        const QPoint place = rows.visualRect(cell).center();
        QTest::mouseClick(rows.viewport(), Qt::LeftButton, {}, place);
        QTest::mouseDClick(rows.viewport(), Qt::LeftButton, {}, place);
        editor = rows.findChild<QLineEdit*>();
        QVERIFY(editor);
    }
    void rename(int number, const QString& name)
    {
        QLineEdit* editor = nullptr;
        openName(number, editor);
        // A failed check inside openName() leaves only that function, so the null editor has to be
        // caught here again before it is used.
        QVERIFY(editor);
        editor->setText(name);
        QTest::keyClick(editor, Qt::Key_Return);
        QTRY_VERIFY(!table(*m_panel).isAncestorOf(QApplication::focusWidget())); // the arrow keys steer again
    }
    using Dialog = KestGUIToolkit::CBaseDialogWithBottom;
    // Has to be called before the step that brings the question up. It polls every 5 ms for a
    // modal dialog of the Dialog type and presses the given button once. If no question comes the
    // timer stays armed and would answer a later one, so it is only for questions that do come.
    void answer(
        QPushButton* (Dialog::*button)(), const std::function<void()>& before = [] {}) // the next question
    {
        auto* wait = new QTimer(this);
        connect(wait, &QTimer::timeout, this, [=] {
            auto* dialog = qobject_cast<Dialog*>(QApplication::activeModalWidget());
            if (!dialog) return;
            // Goes before the callback because that may run the event loop itself, for example in
            // a QTRY_COMPARE; a timer still alive would then answer the same dialog a second time.
            delete wait;
            // Noted before the callback runs, so that a callback can clear m_asked and leave only
            // the question that follows. The result reads like "DeletePresetGate: DeleteIt".
            m_asked +=
                dialog->GetSetUpUiWidget()->findChild<QLabel*>()->text() + ": " + dialog->GetConfirmBtn()->text();
            // Runs while the question is still open. It may change the camera or fill in fields,
            // but the dialog must survive it, as its button is pressed right after.
            before();
            (dialog->*button)()->click();
        });
        wait->start(5);
    }
    void answerYes(const std::function<void()>& before = [] {}) { answer(&Dialog::GetConfirmBtn, before); }
    void answerNo() { answer(&Dialog::GetCancelBtn); }
    // Empties the list as it returns it. Without that, the next call would return the old question
    // at once and not wait for the new one.
    QString takeAsked() // when it comes
    {
        const bool isAsked = QTest::qWaitFor([this] { return !m_asked.isEmpty(); });
        return isAsked ? std::exchange(m_asked, {}).join(", ") : "nothing";
    }
    // Arms the answer first, so that it is already waiting when the click brings up the question.
    void clear(int number)
    {
        answerYes();
        click(number, 'c');
    }
    // For a number that is already set; saving to an empty one asks nothing and would leave the
    // answer armed.
    void replace(int number)
    {
        answerYes();
        click(number, 's');
    }

    // Waits for at least this many messages but takes all that are there, so a surplus one shows
    // in the comparison just as a lacking one does.
    static QString messages(int count) // the next ones
    {
        const bool areAll = QTest::qWaitFor([=] { return findMessages().size() >= count; });
        return takeMessages().join(", ") + (areAll ? "" : " and no more");
    }

    // Moves the dome in the site itself and not through the panel. Only the pan differs between
    // calls, so it alone tells which place a preset was saved from.
    void look(const char* camera, double pan) const
    {
        m_site->Change<site::Dome>(camera, [=](site::Dome& dome) { dome.Place({{pan, 10}, 2}); });
    }
    static double pan(const char* camera) { return site::FindLook(camera)->view.pan; }
    // Covers all preset orders since the site was loaded, done or refused.
    QString told(const char* camera) const // what it was asked about presets, with the number; "!": refused
    {
        QStringList all;
        for (const site::DomeOrder& order : m_site->Get<site::Dome>(camera).orders)
            if (QByteArray(order.call).contains("Preset"))
                all << QString("%1%2 %3%4")
                           .arg(order.isDone ? "" : "!", order.call)
                           .arg(order.command)
                           .arg(order.value);
        // Shortens the text for comparing. GetPresetName with command 0 and value 300 is first
        // "GetPresetName 0300", then "GetName 0300" and at last "GetName300".
        return all.join(", ").remove("Preset").remove(" 0");
    }

private slots:
    // Later tests count on these numbers: presets 1 and 2 are Gate at pan 10 and Ramp at pan 20.
    // For "host" the names stand in hostPresets, apart from the places; for "device" they are
    // stored with the places. "cloud" begins with no presets, and "none" has a preset count of 0.
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"},
                                  {"id": "cloud", "name": "Cloud", "accessMode": 1}],
                      "groups": [{"id": "hall", "name": "Hall", "channels": [
                          {"id": "host", "name": "Host", "deviceID": "recorder", "no": 1, "hostPresets": ["Gate", "Ramp"],
                              "dome": {"presets": [{"no": 1, "pan": 10}, {"no": 2, "pan": 20}]},
                              "abilities": {"PTZAbility": {"preset": {"count": 400}}}},
                          {"id": "device", "name": "Device", "deviceID": "recorder", "no": 2,
                              "dome": {"presets": [{"no": 1, "pan": 10, "name": "Gate"}, {"no": 2, "pan": 20, "name": "Ramp"},
                                                   {"no": 33, "pan": 33, "name": "Flip"}]},
                              "abilities": {"PTZAbility": {"preset": {"count": 400, "special": [], "ownNameTable": true}}}},
                          {"id": "cloud", "name": "Cloud", "deviceID": "cloud", "no": 1, "dome": {}},
                          {"id": "none", "name": "None", "deviceID": "recorder", "no": 4, "dome": {},
                              "abilities": {"PTZAbility": {"preset": {"count": 0}}}},
                          {"id": "fisheye", "name": "Fisheye", "deviceID": "recorder", "no": 3, "features": ["fisheye"]}]}]})"),
            QString());
    }
    // The panel goes first, so that whatever it still does while closing is seen by the two checks
    // below.
    void cleanup()
    {
        m_panel.reset();
        m_asked.clear();
        QCOMPARE(idleFaults(), QString());
        QCOMPARE(takeMessages(), QStringList());
    }

    // The row tags are also the camera ids that the test opens, so they must match those in
    // init().
    void eachKindOfCameraKeepsItsPresets_data()
    {
        QTest::addColumn<int>("rows");
        QTest::addColumn<QString>("first");
        QTest::newRow("host") << 400 << "01 Gate gsc";
        QTest::newRow("device") << 300 << "01 Gate gsc"; // its table ends there
        QTest::newRow("cloud") << 255 << "01 Preset 1 s";
    }
    // Runs one life of a preset through each store: save, name, go there, replace, clear. The
    // camera looks elsewhere before each go, so arriving at the expected pan proves that the
    // stored place was used.
    void eachKindOfCameraKeepsItsPresets()
    {
        QFETCH(const int, rows);
        QFETCH(const QString, first);
        const char* const camera = QTest::currentDataTag();
        // A fresh panel has no memory of the earlier steps, so what it shows must have been stored
        // and not merely kept in the table.
        const auto again = [&] { // as another panel finds it
            m_panel = open(camera);
            QTRY_COMPARE(count(), rows);
        };
        again();
        QCOMPARE(row(1), first);
        QCOMPARE(row(7), QString("07 Preset 7 s"));

        look(camera, 70);
        click(7, 's');
        QTRY_COMPARE(row(7), QString("07 Preset 7 gsc"));
        look(camera, 80);
        // Number 8 has no place yet, so naming it also saves the current look, pan 80, and reports
        // it like a save. The blanks around the name are trimmed, and the umlaut must survive
        // storing.
        rename(8, " Säule 8 ");
        QTRY_COMPARE(row(8), QString("08 Säule 8 gsc"));
        QCOMPARE(messages(2), QString("Index7 AddSuccess, Index8 AddSuccess"));

        // Turning to 90 first would expose a rename that also saves the place. The rename brings
        // no message either, since the next messages() call finds only that of the replacement.
        look(camera, 90);
        rename(7, "Turm");
        QTRY_COMPARE(row(7), QString("07 Turm gsc"));
        again();
        QCOMPARE(row(7), QString("07 Turm gsc"));
        click(7, 'g');
        QTRY_COMPARE(pan(camera), 70.); // not where it looked when the name changed
        click(8, 'g');
        QTRY_COMPARE(pan(camera), 80.);

        look(camera, 75);
        replace(7);
        QCOMPARE(messages(1), QString("Index7 AddSuccess"));
        look(camera, 90);
        click(7, 'g');
        QTRY_COMPARE(pan(camera), 75.);
        clear(7);
        QTRY_COMPARE(row(7), QString("07 Preset 7 s"));
        QCOMPARE(messages(1), QString("DeletingPresetSucceeded"));
        again();
        QCOMPARE(row(7), QString("07 Preset 7 s"));
        QCOMPARE(row(8), QString("08 Säule 8 gsc"));
        // Number 8 remains everywhere, beside what init() gave: the host also has 1 and 2, which
        // makes 3; the device has 1, 2 and 33, which makes 4; the cloud had none, which makes 1.
        size_t left = QByteArray(camera) == "cloud" ? 1 : QByteArray(camera) == "host" ? 3 : 4;
        QCOMPARE(m_site->Get<site::Dome>(camera).presets.size(), left); // nor does the cloud keep old places

        m_site->Change<site::Dome>(camera, [](site::Dome& dome) { dome.presets.clear(); }); // by somebody else
        // The row still shows the preset although its place has gone. Clearing it must count as
        // success, otherwise the user could never get rid of the row.
        clear(8);
        QTRY_COMPARE(row(8), QString("08 Preset 8 s"));
        QCOMPARE(messages(1), QString("DeletingPresetSucceeded"));
    }

    // Saves row 7 at pan 70, empties the cloud behind the panel and saves the row again at 80.
    // Going there must lead to 80, so the row has to follow the new entry and not hold on to the
    // old one.
    void theCloudMayGiveANumberAgain()
    {
        m_panel = open("cloud");
        QTRY_COMPARE(count(), 255);
        look("cloud", 70);
        click(7, 's');
        QCOMPARE(messages(1), QString("Index7 AddSuccess"));
        m_site->Change<site::Dome>("cloud", [](site::Dome& dome) { dome.presets.clear(); }); // by somebody else
        look("cloud", 80);
        replace(7);
        QCOMPARE(messages(1), QString("Index7 AddSuccess"));
        look("cloud", 90);
        click(7, 'g');
        QTRY_COMPARE(pan("cloud"), 80.);
    }

    // An empty reason means that the name is accepted. The lengths sit on both sides of the limit,
    // 64 and 65, and "Gate" is the row's own name, which must not count as taken.
    void aNameThatCannotBeIsTakenBack_data()
    {
        const QString bad = "InvalidPresetPointName";
        const struct {
            const char* row;
            QString name, reason;
        } cases[] = {
            {"blank", "  ", "NameCanNotBeEmpty"},
            {"slash", "a/b", bad + "TheInputCannotContainAnyOfTheFollowingCharacters / \\ : * ? \" < > |"},
            {"65", QString(65, 'x'), bad + "NoMoreThan64CharactersCanBeInput"},
            {"taken", "Ramp", "PresetNameAlreadyExists"},
            {"as it was", "Gate", ""},
            {"64", QString(64, 'x'), ""},
        };
        QTest::addColumn<QString>("name");
        QTest::addColumn<QString>("reason");
        for (const auto& each : cases) QTest::newRow(each.row) << each.name << each.reason;
    }
    void aNameThatCannotBeIsTakenBack()
    {
        QFETCH(const QString, name);
        QFETCH(const QString, reason);
        m_panel = open("host");
        QTRY_COMPARE(count(), 400);
        rename(1, name);
        // For an accepted name the expected text is empty and this can pass at once; the row check
        // below then does the work.
        QTRY_COMPARE(QToolTip::text(), reason);
        // A tooltip left standing could satisfy or spoil the check of the next data row.
        QToolTip::hideText();
        QTRY_COMPARE(row(1), QString("01 %1 gsc").arg(reason.isEmpty() ? name : "Gate"));
        QCOMPARE(told("host"), QString()); // nor does a good name concern the camera
    }

    // The device takes names of at most 32 bytes, and in UTF-8 the ü needs two. 26 letters, 5
    // digits and ü make 33, so the ü is dropped whole and 31 bytes remain; with 4 digits it is
    // exactly 32 and stays.
    void theDeviceGetsWholeCharacters()
    {
        m_site->Change<site::Dome>("device", [](site::Dome& dome) {
            dome.presets[3] = {{{30, 10}, 1}, "abcdefghijklmnopqrstuvwxyz/23456"}; // 32 bytes, a name of somebody else
        });
        m_panel = open("device");
        QTRY_COMPARE(row(3), QString("03 abcdefghijklmnopqrstuvwxyz/23456 gsc"));
        rename(3, "abcdefghijklmnopqrstuvwxyz12345ü");
        QTRY_COMPARE(row(3), QString("03 abcdefghijklmnopqrstuvwxyz12345 gsc"));
        rename(3, "abcdefghijklmnopqrstuvwxyz1234ü");
        QTRY_COMPARE(row(3), QString("03 abcdefghijklmnopqrstuvwxyz1234ü gsc"));
        // Two renames have written the entry anew, and the place must have come through both.
        QCOMPARE(m_site->Get<site::Dome>("device").presets[3].view.pan, 30.);
    }

    // The rows on either side of a border are compared. On the device 44 is the last special
    // number and 45 can be saved; on the host 105 is special and 106 is not. An unnamed special
    // number offers no button on the device but can still be called on the host.
    void specialPresetsCanOnlyBeCalled()
    {
        m_panel = open("device");
        QTRY_COMPARE(row(33), QString("33 Flip g"));
        QCOMPARE(row(44), QString("44 Preset 44 "));
        QCOMPARE(row(45), QString("45 Preset 45 s"));
        m_panel = open("host"); // nobody names them there
        QTRY_COMPARE(row(105), QString("105 Preset 105 g"));
        QCOMPARE(row(106), QString("106 Preset 106 s"));
    }

    // Naming an empty number reaches the two cameras by different calls: the host sends an
    // ordinary preset order, the device writes its name table. The fault has to hit the right one.
    void whatIsRefusedStaysAsItWas_data()
    {
        QTest::addColumn<QString>("camera");
        QTest::addColumn<QString>("call");
        for (const auto& [camera, call] : {std::pair("host", "Preset"), std::pair("device", "SetPresetName")})
            QTest::newRow(camera) << camera << call;
    }
    // After each refusal the user must be told and the row must show what is really stored.
    // Messages are compared by their beginning, since a reason follows.
    void whatIsRefusedStaysAsItWas()
    {
        QFETCH(const QString, camera);
        QFETCH(const QString, call);
        m_panel = open(qPrintable(camera));
        QTRY_COMPARE(row(1), QString("01 Gate gsc"));
        // Every refused step adds its own fault just before it, so that the other orders go
        // through.
        const auto refuse = [&](const QString& what) {
            m_site->AddFault({what.toStdString(), camera.toStdString(), 20, {50, 7}, 1});
        };
        const QString name = m_panel->GetCamera()->GetName().c_str();
        refuse(call);
        rename(6, "Neu");
        QVERIFY(messages(1).startsWith(name + ": SettingThePresetFailed"));
        QCOMPARE(row(6), QString("06 Preset 6 s"));
        refuse("Preset");
        click(1, 'g');
        QVERIFY(messages(1).startsWith(name + ": ControllingPTZFailed"));
        refuse("Preset");
        clear(1);
        QVERIFY(messages(1).startsWith(name + ": DeletingPresetFailedGate"));
        QCOMPARE(row(1), QString("01 Gate gsc"));
        if (camera == "host") return;
        // The failed clearing makes the panel read the list again. Without this wait the next
        // fault would be used up by that reading and not by the rename it is meant for.
        QTRY_VERIFY(told("device").endsWith("GetName300")); // the list is read anew
        refuse("GetPresetName");                            // it would be written without its place
        rename(1, "Neu");
        QVERIFY(messages(1).startsWith(name + ": SettingThePresetFailed"));
        QTRY_COMPARE(row(1), QString("01 Gate gsc"));
        QCOMPARE(m_site->Get<site::Dome>("device").presets[1].view.pan, 10.);
        // The delay of 200 leaves time to take the camera away while the order is still under way.
        m_site->AddFault({"Preset", "device", 200, {50, 7}, 1});
        // The question from the earlier clear(1) is still noted; takeAsked() would return it at
        // once, before the new one had been answered.
        m_asked.clear();
        clear(1);
        QVERIFY(takeAsked().startsWith("DeletePresetGate"));
        m_panel->SetCamera(nullptr, {}); // before the answer
        // The panel has no camera by now, yet the message must still name the one the order went
        // to.
        QVERIFY(messages(1).startsWith("Device: DeletingPresetFailedGate"));
        QCOMPARE(count(), 0);
    }

    // Follows the text of the empty table from silence through reading to failure, then checks
    // that showing the page again, or a change at another panel, brings the current names and
    // never older ones.
    void whoeverOpensThePageAgainReadsThemAgain()
    {
        m_site->AddFault({"GetPresetName", "device", 1000, {50, 7}, 1});
        m_panel = open("device");
        QCOMPARE(table(*m_panel).property("blankText").toString(), QString()); // most cameras answer at once
        QTRY_COMPARE(table(*m_panel).property("blankText").toString(), QString("Reading the presets…"));
        QVERIFY(messages(1).startsWith("Device: GettingThePresetFailed"));
        QCOMPARE(table(*m_panel).property("blankText").toString(), QString("GettingThePresetFailed"));
        // Leaving the preset page and coming back is how the user asks for another try after the
        // failed reading.
        auto* pages = m_panel->findChild<QTabWidget*>("m_pTabWidget");
        pages->setCurrentIndex(1);
        pages->setCurrentIndex(0);
        QTRY_COMPARE(row(1), QString("01 Gate gsc"));
        const auto change = [&](const char* name) { // at another panel
            m_site->Change<site::Dome>("device", [=](site::Dome& dome) { dome.presets[1].name = name; });
            emit CPTZWndSyncManager::Instance()->PresetsChanged("device");
        };
        // The change is told while the page is hidden, so it has to be remembered until the page
        // is shown again.
        pages->setCurrentIndex(1);
        change("Tor");
        pages->setCurrentIndex(0);
        QTRY_COMPARE(row(1), QString("01 Tor gsc"));
        // The reading for "Port" is held up by 200 while that for "Porte", begun 50 ms later,
        // overtakes it. The waits of 50 and 250 ms together outlast the delay, so the last check
        // sees the table after the late answer too.
        m_site->AddFault({"GetPresetName", "device", 200, {}, 1, true});
        change("Port");
        QTest::qWait(50);
        change("Porte");
        QTRY_COMPARE(row(1), QString("01 Porte gsc"));
        QTest::qWait(250);
        QCOMPARE(row(1), QString("01 Porte gsc")); // the first answer came too late
        // The same race with the page hidden in between: the late answer to "Pier" must not mark
        // the list as current, or "Dock" would never be read on return.
        m_site->AddFault({"GetPresetName", "device", 200, {}, 1, true});
        change("Pier");
        QTest::qWait(50);
        pages->setCurrentIndex(1);
        change("Dock");
        QTest::qWait(250); // until the answer has come that is older
        pages->setCurrentIndex(0);
        QTRY_COMPARE(row(1), QString("01 Dock gsc"));
        // A change is still waiting to be read when the camera goes; it must not bring rows back
        // into the empty table.
        pages->setCurrentIndex(1);
        change("Gate");
        m_panel->SetCamera(nullptr, {});
        QCOMPARE(count(), 0);
        QCOMPARE(table(*m_panel).property("blankText").toString(), QString("Choose a camera that can turn"));
        m_panel->SetCamera(m_site->FindCamera("none"), {});
        QTRY_COMPARE(table(*m_panel).property("blankText").toString(), QString("ItIsNotSupportedByTheDevice"));
    }

    // Builds the panel by hand, because open() would open it at once.
    void aClosedPanelAsksNoCamera()
    {
        m_panel = std::make_unique<CPTZControlWnd>(nullptr, false, false, false);
        m_panel->SetPanelOpen(false);
        m_panel->show();
        m_panel->SetCamera(m_site->FindCamera("device"), {});
        // Gives an unwanted order time to be sent; checked at once, the list would be empty in
        // either case.
        QTest::qWait(100);
        QCOMPARE(told("device"), QString());
        for (const site::DomeOrder& order : m_site->Get<site::Dome>("device").orders)
            QVERIFY2(!QByteArray(order.call).startsWith("GetManual"), order.call); // for buttons that nobody sees
        // Opening alone must start the reading, as the camera is not set again.
        m_panel->SetPanelOpen(true);
        QTRY_COMPARE(row(1), QString("01 Gate gsc"));
    }

    // Orders belong to the camera they were given for, even when the panel has moved on. The
    // second panel stays on the device and shows what became of them there.
    void anotherCameraIsChosenMeanwhile()
    {
        m_panel = open("device");
        QTRY_COMPARE(row(1), QString("01 Gate gsc"));
        const auto other = open("device");
        kest7310::IPTZState* state = m_site->FindCamera("host")->GetPTZState();
        state->Set(kest7310::IPTZState::AutoScan, 1);
        // Holds up the rename, so that it is still under way when the answer below changes the
        // camera.
        m_site->AddFault({"SetPresetName", "device", 200, {}, 1});
        rename(6, "Neu");
        // The camera changes while the question is open. Agreeing must clear number 2 of the
        // device, which was asked about, and not Ramp on the host, which is shown by then.
        answerYes([this] { m_panel->SetCamera(m_site->FindCamera("host"), {}); });
        click(2, 'c');
        QTRY_COMPARE(row(*other, 6), QString("06 Neu gsc"));
        QTRY_COMPARE(row(*other, 2), QString("02 Preset 2 s"));
        QTRY_COMPARE(count(), 400);
        QCOMPARE(row(2), QString("02 Ramp gsc"));
        QCOMPARE(row(6), QString("06 Preset 6 s"));
        QCOMPARE(told("host"), QString());
        QTest::qWait(50);
        QVERIFY(state->Get(kest7310::IPTZState::AutoScan)); // nor does it stand still
        QCOMPARE(messages(2), QString("Index6 AddSuccess, DeletingPresetSucceeded"));

        look("device", 70);
        // The click is on row 1 of the host, and the device is chosen right after. Preset 1 of the
        // device lies at pan 10, so a pan still at 70 shows that the click was not passed on to
        // it.
        click(1, 'g');
        m_panel->SetCamera(m_site->FindCamera("device"), {}); // before the table has done with the click
        QTRY_COMPARE(count(), 300);
        QCOMPARE(pan("device"), 70.);
    }

    void aPresetEndsWhatTurnsTheCameraByItself()
    {
        const uint32_t scan = 29;
        kest7310::ICamera* camera = m_site->FindCamera("host");
        // Sets both things that a running scan consists of here: the dome really turns, and the
        // shared state says so.
        const auto start = [&] {
            Livecast::CPTZCtrlStream host;
            host.SetStream(camera);
            QVERIFY(host.Control(scan, false, 4));
            camera->GetPTZState()->Set(kest7310::IPTZState::AutoScan, 1);
        };
        // Both must have ended: the pan stays equal over 30 ms and the flag is down. It reads
        // "host" by name, so it does not serve for the cloud camera further on.
        const auto isStill = [&] {
            const double before = pan("host");
            QTest::qWait(30);
            return pan("host") == before && !camera->GetPTZState()->Get(kest7310::IPTZState::AutoScan);
        };
        m_panel = open("host");
        QTRY_COMPARE(count(), 400);
        start();
        click(1, 'g');
        QTRY_VERIFY(isStill());
        QCOMPARE(pan("host"), 10.);
        // Going, saving and clearing each have to end the scan, so it is started anew before each.
        start();
        click(6, 's');
        QTRY_VERIFY(isStill());
        start();
        clear(6);
        QTRY_VERIFY(isStill());
        QCOMPARE(messages(2), QString("Index6 AddSuccess, DeletingPresetSucceeded"));

        camera = m_site->FindCamera("cloud"); // which only notes where it looks
        m_panel = open("cloud");
        QTRY_COMPARE(count(), 255);
        camera->GetPTZState()->Set(kest7310::IPTZState::AutoScan, 1);
        click(6, 's');
        QCOMPARE(messages(1), QString("Index6 AddSuccess"));
        // Waits until the queue has done its work; before that the flag could still be up only
        // because nothing had happened yet.
        QTRY_VERIFY(!PtzQueue::To(*camera).IsBusy());
        QVERIFY(camera->GetPTZState()->Get(kest7310::IPTZState::AutoScan));
    }

    // For a fisheye camera the table holds only the presets that exist, with a last row for
    // adding. The panel asks the window through signals to keep a view, and the test plays the
    // window.
    void theWindowKeepsTheViewsIntoAFisheyePicture()
    {
        m_panel = open("fisheye", true);
        QSignalSpy set(m_panel.get(), &CPTZControlWnd::SignalSetPreset),
            call(m_panel.get(), &CPTZControlWnd::SignalCallPreset);
        // The number in the signal counts from 0: choosing 5 in the box gives 4, which is kept
        // with pan 40 and shown as "05".
        connect(m_panel.get(), &CPTZControlWnd::SignalSetPreset, this, [this](int number) {
            m_panel->AddFishEyePresetToTable({uint32_t(number), float(10 * number), 5, 1500, 0});
        });
        QTRY_COMPARE(count(), 1); // it adds one
        // The dialog offers the lowest free number. The first round accepts 1; the second is
        // offered 2 and takes 5, which leaves a gap between the rows.
        for (const auto& [offered, number] : {std::pair(1, 1), {2, 5}}) {
            answerYes([first = offered, chosen = number] {
                auto* box = QApplication::activeModalWidget()->findChild<QComboBox*>();
                QCOMPARE(box->currentIndex(), first - 1);
                box->setCurrentIndex(chosen - 1);
            });
            const int before = count();
            QTest::mouseClick(table(*m_panel).viewport(), Qt::LeftButton, {},
                table(*m_panel).visualRect(table(*m_panel).model()->index(count() - 1, 1)).center());
            QTRY_COMPARE(count(), before + 1);
        }
        QTRY_COMPARE(count(), 3);
        QCOMPARE(row(1) + ", " + row(2), QString("01 Preset 1 gsc, 05 Preset 5 gsc"));
        click(2, 'g');
        QTRY_COMPARE(call.size(), 1);
        const Livecast::FishEyePresetInfo called = m_panel->GetFishEyePresets()[call[0][0].toUInt()];
        QCOMPARE(called.pan, 40.f);
        // No view has this number, so the keyboard command must not send a signal for the window
        // to look up.
        const int missing = 7;
        m_panel->KeyboardPTZControl(CPTZControlWnd::GoToPreset, false, missing, -1, false, {});
        QCOMPARE(call.size(), 1);
        replace(1);
        // Two additions and one replacement make three signals. The replacement adds no row, as
        // the count after the clearing shows.
        QTRY_COMPARE(set.size(), 3);
        m_site->FindCamera("fisheye")->GetPTZState()->Set(kest7310::IPTZState::AutoScan, 1); // a view of it turns
        clear(1);
        QTRY_COMPARE(count(), 2);
        // Clearing takes the whole row out here, so preset 5 moves up to position 1, and later
        // steps mean it when they say 1.
        QCOMPARE(row(1), QString("05 Preset 5 gsc"));
        m_site->AddFault({"AddPreset", "fisheye", 0, {50, 7}, 1});
        replace(1);
        QCOMPARE(messages(2), QString("DeletingPresetSucceeded, Fisheye: SettingThePresetFailed NoConnection"));

        set.clear();
        // setParent() hides a widget, hence the second show().
        m_panel->setParent(&m_window); // which waits, while the panel may be off
        m_panel->show();
        m_window.show();
        // Two ways in which the view can vanish while the user is still choosing a number: its tab
        // is turned off, or another camera is set.
        const std::function<void()> endsOfTheView[] = {[this] { m_panel->UpdatePatternTab(false); },
            [this] { m_panel->SetCamera(m_site->FindCamera("host"), {}); }};
        for (const auto& end : endsOfTheView) {
            m_panel->UpdatePatternTab(true);
            QTRY_COMPARE(count(), 2);
            answerYes(end);
            QTest::mouseClick(table(*m_panel).viewport(), Qt::LeftButton, {},
                table(*m_panel).visualRect(table(*m_panel).model()->index(count() - 1, 1)).center());
            // Number 1 is free again since it was cleared, so it is the one offered. The save must
            // fail with a message and send no signal, as the count at the end confirms.
            QCOMPARE(messages(1), QString("Fisheye: Preset 1: SaveFailed"));
        }
        QCOMPARE(set.size(), 0);
    }

    void nobodyLosesAPresetUnasked_data()
    {
        QTest::addColumn<QString>("camera");
        for (const char* camera : {"host", "device"}) QTest::newRow(camera) << camera;
    }
    void nobodyLosesAPresetUnasked()
    {
        const char* const camera = QTest::currentDataTag();
        // at() throws when the preset is gone, so a lost preset cannot pass for one at pan 0.
        const auto placeOf = [&](uint32_t number) {
            return m_site->Get<site::Dome>(camera).presets.at(number).view.pan;
        };
        m_panel = open(camera);
        QTRY_COMPARE(row(1), QString("01 Gate gsc"));
        look(camera, 70);
        answerNo();
        click(1, 's');
        QCOMPARE(takeAsked(), QString("ReplacePresetGate: ReplaceIt"));
        answerNo();
        click(1, 'c');
        QCOMPARE(takeAsked(), QString("DeletePresetGate: DeleteIt"));
        QCOMPARE(placeOf(1), 10.);
        // Presses Return every 5 ms from the moment the question appears, like somebody still
        // typing. The preset must outlast that.
        QTimer hastyHand;
        connect(&hastyHand, &QTimer::timeout, this, [] {
            QWidget* question = QApplication::activeModalWidget();
            if (question && question->focusWidget()) QTest::keyClick(question->focusWidget(), Qt::Key_Return);
        });
        hastyHand.start(5);
        click(1, 'c');
        QTest::qWait(100);
        hastyHand.stop();
        QCOMPARE(placeOf(1), 10.);

        // The panel is switched to the cloud before the answer. The new place, pan 70, must go to
        // the camera whose preset was asked about, and the cloud must stay empty.
        answerYes([&] { m_panel->SetCamera(m_site->FindCamera("cloud"), {}); });
        click(1, 's');
        QTRY_COMPARE(placeOf(1), 70.);
        QCOMPARE(messages(1), QString("Index1 AddSuccess"));
        QVERIFY(m_site->Get<site::Dome>("cloud").presets.empty());
    }

    void aNewPresetIsNamedWhileItIsSaved_data()
    {
        QTest::addColumn<QString>("camera");
        for (const char* camera : {"host", "device", "cloud"}) QTest::newRow(camera) << camera;
    }
    // The user names a preset before its saving is finished. The name has to join that save: one
    // message, no question, and the place from the moment of the click.
    void aNewPresetIsNamedWhileItIsSaved()
    {
        const char* const camera = QTest::currentDataTag();
        m_panel = open(camera);
        QTRY_VERIFY(count());
        m_site->AddFault({"", camera, 50, {}});
        look(camera, 70);
        click(7, 's');
        QLineEdit* editor = nullptr;
        openName(7, editor);
        QVERIFY(editor);
        // The name is typed in two halves, one before and one after the save is reported. An
        // editor closed or refilled in between would lose "Tu" or "rm".
        QTest::keyClicks(editor, "Tu");
        QCOMPARE(messages(1), QString("Index7 AddSuccess"));
        // The name cell is still being edited, so only the buttons at the end of the row are
        // compared.
        QTRY_COMPARE(row(7).right(3), QString("gsc"));
        QTest::keyClicks(editor, "rm"); // the list was read anew meanwhile
        QTest::keyClick(editor, Qt::Key_Return);
        QTRY_COMPARE(row(7), QString("07 Turm gsc"));

        look(camera, 80);
        click(8, 's');
        QTest::qWait(20);
        // If the rename saved the place once more it would do so from here, and a second message
        // for number 8 would give it away.
        look(camera, 90);
        rename(8, "Tor");
        // Watches for about 600 ms, since a name that flickers back or a question that pops up
        // briefly would escape a single look at the end.
        for (int i = 0; i < 60; ++i) {
            QVERIFY(row(8).startsWith("08 Tor") && !QApplication::activeModalWidget());
            QTest::qWait(10);
        }
        QCOMPARE(row(8), QString("08 Tor gsc"));
        QCOMPARE(messages(1), QString("Index8 AddSuccess"));
        m_site->ClearFaults();
        m_panel = open(camera);
        QTRY_COMPARE(row(8), QString("08 Tor gsc"));
        click(7, 'g');
        QTRY_COMPARE(pan(camera), 70.);
    }

    // Quitting must not drop an order that is still waiting, so once the signal has been handled
    // the preset has to be stored, with no further turn of the event loop.
    void aPresetIsSavedAlsoWhenTheProgramEnds()
    {
        m_panel = open("host");
        QTRY_COMPARE(count(), 400);
        m_site->AddFault({"Preset", "host", 300, {}, 1});
        click(7, 's');
        // Lets the click take effect, so that the order is already under way when the program
        // ends.
        QCoreApplication::processEvents();
        // aboutToQuit is a private signal of Qt and cannot be emitted from here, but it can be
        // invoked by name.
        QMetaObject::invokeMethod(qApp, "aboutToQuit");
        QCOMPARE(m_site->Get<site::Dome>("host").presets.count(7), size_t(1));
        QCOMPARE(messages(1), QString("Index7 AddSuccess"));
    }

    // The table still shows Ramp after somebody else has erased it. Going there has to report that
    // and also bring the row up to date.
    void whoeverGoesToAPresetThatHasGoneIsTold()
    {
        m_panel = open("device");
        QTRY_COMPARE(row(2), QString("02 Ramp gsc"));
        m_site->Change<site::Dome>("device", [](site::Dome& dome) { dome.presets.erase(2); }); // by somebody else
        click(2, 'g');
        QCOMPARE(messages(1), QString("Device: Preset2IsNotSet"));
        QTRY_COMPARE(row(2), QString("02 Preset 2 s"));
    }

    void aQuestionCanBeAnsweredWhileThePictureIsLost()
    {
        m_panel = open("host");
        m_panel->setParent(&m_window);
        m_panel->show();
        m_window.show();
        QTRY_COMPARE(count(), 400);
        int answerable = 0;
        // Must run while a question is open, because it uses the active modal widget without
        // checking it. Each run adds 1 if the dialog can still be used, so the two runs must give
        // 2.
        const auto lose = [&] {
            m_panel->SetPTZControlEnabled(false);
            answerable += QApplication::activeModalWidget()->isEnabled();
            m_panel->SetPTZControlEnabled(true);
        };
        answerYes(lose);
        click(2, 'c');
        QTRY_COMPARE(row(2), QString("02 Preset 2 s"));
        answerYes([&] {
            lose();
            QApplication::activeModalWidget()->findChild<QLineEdit*>("m_pEditName")->setText("Neu");
        });
        m_panel->findChild<QToolButton*>("m_pBtnPresetAdd")->click();
        // The dialog was opened without choosing a row anew, so it takes number 2, the row that
        // was just cleared.
        QTRY_COMPARE(row(2), QString("02 Neu gsc"));
        m_panel->findChild<QToolButton*>("m_pBtnPresetAdd")->click();
        QVERIFY(QApplication::activeModalWidget());
        // The dialog is still open here. It has to vanish with the panel, as it would otherwise
        // block the program with nobody behind it.
        m_panel.reset();
        QVERIFY(!QApplication::activeModalWidget());
        QCOMPARE(answerable, 2);
        QCOMPARE(messages(2), QString("DeletingPresetSucceeded, Index2 AddSuccess"));
    }

    void aPresetIsAddedByItsName()
    {
        m_panel = open("host");
        QTRY_COMPARE(count(), 400);
        click(6, 'g'); // chooses it, and does no more
        m_panel->findChild<QToolButton*>("m_pBtnPresetAdd")->click();
        // A QPointer turns null when the dialog is deleted, which is how the check after saving
        // sees that it is gone and not just hidden.
        const QPointer<QWidget> dialog = QApplication::activeModalWidget();
        QVERIFY(dialog);
        auto* name = dialog->findChild<QLineEdit*>("m_pEditName");
        const std::pair<const char*, const char*> refused[] = {
            {" ", "TheNameIsRequired"}, {"Gate", "PresetNameAlreadyExists"}};
        for (const auto& [text, reason] : refused) {
            name->setText(text);
            QTest::keyClick(name, Qt::Key_Return);
            // The reason may come as a tooltip or as a message. Messages are taken only when the
            // tooltip does not match.
            QVERIFY(QToolTip::text() == reason || takeMessages() == QStringList(reason));
            QVERIFY(dialog->isVisible());
        }
        name->setText("Neu");
        // Turned while the dialog is open: the place counts from the moment of confirming, so
        // going there later must lead to 70.
        look("host", 70);
        QTest::keyClick(name, Qt::Key_Return);
        QTRY_COMPARE(row(6), QString("06 Neu gsc"));
        QVERIFY(!dialog);
        QCOMPARE(messages(1), QString("Index6 AddSuccess"));
        look("host", 80);
        m_panel->findChild<QToolButton*>("m_pBtnPresetRun")->click(); // beside the one that adds
        QTRY_COMPARE(pan("host"), 70.);

        // The camera changes while the name is being entered, and number 6 is set already. The
        // inner answerYes() is armed before the outer dialog is confirmed, so it meets the
        // question that follows; clearing m_asked leaves only that question to compare.
        answerYes([&] {
            QApplication::activeModalWidget()->findChild<QLineEdit*>("m_pEditName")->setText("Spät");
            m_panel->SetCamera(m_site->FindCamera("device"), {});
            QTRY_COMPARE(count(), 300);
            m_asked.clear();
            answerYes(); // it is set
        });
        m_panel->findChild<QToolButton*>("m_pBtnPresetAdd")->click();
        QCOMPARE(takeAsked(), QString("ReplacePresetNeu: ReplaceIt"));
        QCOMPARE(messages(1), QString("Index6 AddSuccess"));
        // The panel shows the device by now, and its number 6 must be untouched; the new name
        // belongs to the host.
        QCOMPARE(row(6), QString("06 Preset 6 s"));
        m_panel = open("host"); // which the user has seen
        QTRY_COMPARE(row(6), QString("06 Spät gsc"));
    }
};

// The tests use widgets, for which QTEST_MAIN sets up a QApplication. The moc file is included
// below because the Q_OBJECT class stands in a source file and not in a header.
QTEST_MAIN(PresetPageTest)
#include "PresetPageTest.moc"
