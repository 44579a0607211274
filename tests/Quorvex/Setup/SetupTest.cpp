// The settings dialog, by clicks, with a real database: what it saves, what it refuses, and what it keeps.
#include "Device/DeviceKinds.h"
#include "Hubrix/Hubrix.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/Singletons.h"
#include "KestGUIToolkit/TreeModels.h"
#include "Lumdb/Lumdb.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/CameraTree/QuorixCameraModel.h"
#include "Quorvex/QuorvexDlg.h"
#include "Quorvex/SavePicToLocal/QuorixSavePicMgr.h"
#include "Quorvex/Setup/AlarmSettings.h"
#include "Quorvex/Setup/AlarmSettingsStore.h"
#include "Quorvex/Setup/CameraConfigModel.h"
#include "Quorvex/Setup/FolderDialog.h"
#include "Quorvex/Setup/QuorixSetupWid.h"
#include "Quorvex/Setup/SettingsColumns.h"
#include "Support/ButtonOrder.h"
#include "Support/EncodedPicture.h"
#include "Support/HangingDrive.h"
#include "Support/ListeningDashboard.h"
#include "Support/Messages.h"
#include "Support/RootRights.h"
#include <QFileDialog>
#include <QLabel>
#include <QLineEdit>
#include <QMenu>
#include <QScopedValueRollback>
#include <QScrollArea>
#include <QSemaphore>
#include <QSignalSpy>
#include <QTest>
#include <QToolTip>
#include <QTreeView>
#include <optional>

using namespace quorvex;

// Members are built in the order of declaration and destroyed in reverse. As settings is built
// from site, site has to stay first.
struct Settings { // as a dashboard has them
    CQuorixCameraModel site{nullptr, CQuorixCameraModel::GroupsWithCameras, false};
    AlarmSettings settings{site, nullptr};
};
// The order of the bases matters: settings must exist before the dialog's constructor gets it, and
// it must outlive the dialog's part of the object. Because both are one object, a test can click
// in the dialog and read dialog.settings beside it.
struct Dialog : Settings, CQuorixSetupWid {
    Dialog() : CQuorixSetupWid(nullptr, settings) {}
};

// QTest::addColumn and QFETCH carry their values as QVariant, so they need a metatype for this
// vector. The comparisons and clicks do not.
Q_DECLARE_METATYPE(std::vector<int>)

class SetupTest : public QObject {
    Q_OBJECT

    std::optional<QTemporaryDir> m_data;

    // Finds the button by its object name below the given widget, so a dashboard works as well as
    // a dialog that is its child. A missing button fails the test but leaves only this helper, so
    // the caller goes on. QAbstractButton::click() does nothing on a disabled button, while a
    // hidden one can be clicked.
    static void click(QWidget& dialog, const char* name)
    {
        auto* button = dialog.findChild<QAbstractButton*>(name);
        QVERIFY2(button, name);
        button->click();
    }
    // The label must exist, as the pointer is used unchecked.
    static QString text(const QWidget& dialog, const char* name) { return dialog.findChild<QLabel*>(name)->text(); }
    // Adds cameras while the test is running, each with its id as its name. The group "g" and the
    // device "d" are those that loadCameras() puts into the site.
    static void addCameras(const std::vector<std::string>& ids)
    {
        std::vector<site::Channel> cameras(ids.size());
        for (size_t i = 0; i < ids.size(); ++i) {
            cameras[i].id = cameras[i].name = ids[i];
            cameras[i].groupID = "g";
            cameras[i].deviceID = "d";
        }
        site::Site::Instance()->Add({}, cameras);
    }
    // The click toggles the box, so this expects a dialog in which all cameras still count. The
    // numbers are rows below the first group, not ids, though with the site of loadCameras() row 7
    // is camera c7. An empty list leaves the dialog without any chosen camera.
    static void choose(const QWidget& dialog, const std::vector<int>& cameras)
    {
        dialog.findChild<QAbstractButton*>("checkBoxAllCameras")->click();
        auto* model = dialog.findChild<CCameraConfigModel*>();
        for (const int camera : cameras) model->SetCheckState(model->index(camera, 0, model->index(0, 0)), Qt::Checked);
    }
    // Looks for the label by the start of its text, since the rest holds the changing numbers.
    // Without such a label the result is a null string, which matches no expected count.
    static QString countText(const QWidget& dialog)
    {
        const QString start = "SelectCameraToReceiveAlarm";
        for (const auto* label : dialog.findChildren<QLabel*>())
            if (label->text().startsWith(start)) return label->text();
        return {};
    }
    // Reads the database itself and not a dialog's copy, so it shows what has really been saved.
    // Each column's value is followed by a space, then each camera as channel@device and a space,
    // such as "c7@d ". Tests rely on this: the first value is the preview mode and the cameras
    // stand at the end.
    static QString stored() // all settings as the database has them now
    {
        AttributeConfigInfo config;
        if (!AlarmSettingsStore::Load(config)) return "not readable";
        QString all;
        // The columns point to config members of different types, so the visitor is generic and
        // QString::arg() picks the overload for each.
        for (const SettingsColumn& column : settingsColumns)
            std::visit([&](auto member) { all += QString("%1 ").arg(config.*member); }, column.member);
        for (const QuorletCameraInfo& camera : config.Cameras)
            all += QString::fromStdString(camera.ChannelGUID + '@' + camera.GUID + ' ');
        return all;
    }

    // Replaces the site by one with the cameras c0 to c(count-1), all on device "d" and in group
    // "g". The result is the error text of LoadSite(), which callers compare with an empty string.
    // A count of 0 gives the group an empty list of channels.
    QString loadCameras(int count)
    {
        QStringList channels;
        for (int i = 0; i < count; ++i)
            channels += QString(R"({"id": "c%1", "name": "Camera %1", "deviceID": "d"})").arg(i);
        const QString error = LoadSite(R"({"devices": [{"id": "d", "name": "D"}],
                       "groups": [{"id": "g", "name": "G", "channels": [)"
            + channels.join(',').toUtf8() + "]}]}");
        site::Site::Instance()->SetSetting("dataFolder", m_data->path()); // of which the site knows nothing
        return error;
    }
    // Has to be called before the folder dialog opens, because the call that opens it blocks until
    // it is closed. The timer then fires in the event loop of that dialog. As long as no
    // QFileDialog is the active modal widget, it tries again a millisecond later. The action is
    // copied, but what it captures by reference must live until then, and it has to close the
    // dialog.
    template <class Act> static void whenFoldersOpen(Act act) // once
    {
        QTimer::singleShot(1, qApp, [=] {
            auto* folders = qobject_cast<QFileDialog*>(QApplication::activeModalWidget());
            if (folders) act(folders);
            else whenFoldersOpen(act);
        });
    }

private slots:
    // QTest runs this before each test function and again before each row of a data-driven one.
    // emplace() removes the previous folder with its database and makes a new one. The messages
    // are emptied last, so that what loading or an earlier test left behind does not disturb the
    // comparisons.
    void init() // each test starts without a database
    {
        m_data.emplace();
        QCOMPARE(loadCameras(120), QString());
        takeMessages();
    }

    // The numbers in the labels are the chosen ones and the limit. Of these, only the face starts
    // with free places (4 of 6), and limits() builds on that.
    void theFirstStartHasTheDefaults()
    {
        const Dialog dialog;
        QCOMPARE(dialog.settings.GetConfig().SavePicPath, m_data->filePath("Alarm Data"));
        QVERIFY(QFileInfo(m_data->filePath("Alarm Data")).isDir());
        QCOMPARE(text(dialog, "labelFace"), QString("FeatureInFaceDetection(4/6)"));
        QCOMPARE(text(dialog, "labelHuman"), QString("FeatureInHumanBodyDetection(6/6)"));
        QCOMPARE(text(dialog, "labelCar"), QString("FeatureInMotorVehicleDetection(4/4)"));
        QCOMPARE(text(dialog, "labelTwoWheel"), QString("FeatureInNonMotorVehicleDetection(6/6)"));
        QCOMPARE(text(dialog, "label_6"), QString("ButtomTargetDisplay(2/2)"));
        QCOMPARE(takeMessages(), QStringList());

        // A stored but empty folder must lead to the default folder as well, both when it is read
        // and after pictures are switched on and saved.
        QVERIFY(AlarmSettingsStore::SaveAll({})); // without a folder
        const Dialog next;
        QCOMPARE(next.settings.GetConfig().SavePicPath, m_data->filePath("Alarm Data"));
        next.findChild<QAbstractButton*>("checkBoxSavePic")->click();
        next.findChild<QAbstractButton*>("btnSaveBasic")->click();
        QCOMPARE(next.settings.GetConfig().SavePicPath, m_data->filePath("Alarm Data"));

        // rmdir() succeeds only for an empty folder, so this also shows that nothing has been
        // written there. It has to be gone now, or the last check could not tell whether reading
        // the settings creates it again.
        QVERIFY(QDir(m_data->path()).rmdir("Alarm Data"));
        AttributeConfigInfo elsewhere;
        elsewhere.SavePicPath = m_data->path();
        QVERIFY(AlarmSettingsStore::SaveAll(elsewhere));
        QCOMPARE(Settings().settings.GetConfig().SavePicPath, m_data->path());
        QVERIFY(!QFileInfo::exists(m_data->filePath("Alarm Data"))); // nobody asked for it
    }

    void theDashboardFollowsWhatIsSavedAndRemembersIt()
    {
        auto dashboard = std::make_unique<CQuorvexDlg>(nullptr);
        dashboard->SetScreenGeometry({0, 0, 1920, 1040}, {0, 0, 1920, 1080});
        dashboard->show();
        // One character for each part, in the order of the list: '+' if it is not hidden, '-' if
        // it is. isHidden() asks for the part's own state, so a hidden parent does not change the
        // answer.
        const auto shown = [&] {
            QString parts;
            for (const char* part : {"framePreviewRight", "framePreviewRightBottom", "widgetHuman", "widgetVehicle",
                     "widgetRealSnap", "m_pHFPDScrollArea", "btnH", "labelFace", "labelHuman", "labelVehicle"})
                parts += dashboard->findChild<QWidget*>(part)->isHidden() ? '-' : '+';
            return parts;
        };
        QCOMPARE(shown(), QString("+-++-+++++"));
        dashboard->Alarms().StartAlarmListening();
        protocol::IntelAlarmInfoStruct car;
        car.IntelAlarmVehicleInfoList.resize(1);
        // The list has one vehicle, so one card is expected in the vehicle strip.
        raise(100501, car, 0, "c1");
        QTRY_COMPARE(cards(*dashboard, "m_pScrollAreaVehicle").size(), 1);
        // A QPointer becomes null when its widget is deleted, which is how the test notices later
        // that the card is really gone and not just hidden.
        const QPointer<QWidget> card = cards(*dashboard, "m_pScrollAreaVehicle")[0];
        // The settings dialog becomes a child of the dashboard, so the clicks below find its
        // buttons through the dashboard.
        dashboard->OnBtnSetUp();
        // The order matters: two kinds are shown already and two is the limit, so the vehicles
        // must go before the captured faces can come.
        for (const char* button : {"radioFourView", "btnShowCar", "btnShowFaceSnap", "btnHigh"})
            click(*dashboard, button);
        QCOMPARE(shown(), QString("+-++-+++++"));
        click(*dashboard, "btnSaveBasic");
        // Against the first string, the four views add the second part, the vehicles lose the
        // fourth, the captured faces gain the fifth, and the high frequency loses the sixth and
        // seventh.
        QCOMPARE(shown(), QString("+++-+--+++"));
        QCOMPARE(takeMessages(), QStringList("SettingsSaved"));
        QTRY_VERIFY(!card); // its strip is hidden
        // The dashboard must first lose the focus to the dialog, or the check after closing would
        // prove nothing.
        dashboard->findChild<CQuorixSetupWid*>()->activateWindow();
        QTRY_VERIFY(!dashboard->isActiveWindow());
        click(*dashboard, "btnCancelBasic");
        QTRY_VERIFY(!dashboard->findChild<CQuorixSetupWid*>());
        QVERIFY(dashboard->isActiveWindow()); // it has the keys again
        // A second call while the dialog is open must not make a second dialog.
        for (int i = 0; i < 2; ++i) dashboard->OnBtnSetUp();
        QCOMPARE(dashboard->findChildren<CQuorixSetupWid*>().size(), 1);
        dashboard->OnBtnCloseWnd();
        QVERIFY(!dashboard->findChild<CQuorixSetupWid*>());

        // The right side is evaluated first, so the new dashboard is built while the old one still
        // exists. Nobody clicks in it, so what it shows comes from the saved settings.
        dashboard = std::make_unique<CQuorvexDlg>(nullptr);
        dashboard->SetScreenGeometry({0, 0, 1920, 1040}, {0, 0, 1920, 1080});
        QCOMPARE(shown(), QString("+++-+--+++"));
    }

    void allTabsAreSavedAtOnce()
    {
        Dialog dialog;
        QSignalSpy saved(&dialog.settings, &AlarmSettings::Changed);
        const QString before = stored();
        // Puts the state of every button into one string, in the order of the children. Two
        // dialogs can be compared this way because both are built by the same constructor.
        const auto states = [](const QWidget& dialog) {
            QString checked;
            for (const auto* button : dialog.findChildren<QAbstractButton*>())
                checked += button->isChecked() ? '1' : '0';
            return checked;
        };
        for (const char* button : {"radioSingleView", "btnBlackList", "btnLow", "checkBoxSavePic", "m_pBtnAge_Face",
                 "m_pBtnVehicleLogo", "m_pBtnSafe", "checkBoxHuman"})
            click(dialog, button);
        // Row 7 is camera c7, which has to appear as "c7@d " at the end of the stored text. Until
        // the save button is clicked, the database must not change at all.
        choose(dialog, {7});
        QCOMPARE(stored(), before);
        click(dialog, "btnSaveBasic");
        // Many choices on several tabs still lead to a single signal.
        QCOMPARE(saved.count(), 1);
        QCOMPARE(takeMessages(), QStringList("SettingsSaved"));
        QCOMPARE(states(Dialog()), states(dialog));
        QVERIFY(stored().endsWith(" c7@d "));
    }

    // A number n in "before" stands for camera c<n>, so 500 and 501 are cameras that this site
    // never has. The last row shows that a choice stays a choice even if none of its cameras is
    // left: it must not turn into "all cameras".
    void camerasCountUntilSomebodyChooses_data()
    {
        QTest::addColumn<std::vector<int>>("before"); // stored by an earlier version
        QTest::addColumn<int>("siteThen");            // so many cameras has the site when the settings are read
        QTest::addColumn<QString>("shown");           // of the first, the last, and one that comes later
        QTest::newRow("nothing stored") << std::vector<int>() << 120 << "+++";
        QTest::newRow("chosen") << std::vector<int>{0, 7} << 120 << "+--";
        QTest::newRow("chosen, late site") << std::vector<int>{0, 7} << 0 << "+--";
        QTest::newRow("most are gone") << std::vector<int>{0, 500, 501} << 120 << "+--";
        QTest::newRow("all are gone") << std::vector<int>{500, 501} << 120 << "---";
    }
    void camerasCountUntilSomebodyChooses()
    {
        QFETCH(std::vector<int>, before);
        QFETCH(int, siteThen);
        QFETCH(QString, shown);
        AttributeConfigInfo config;
        // An empty row leaves the list as a new config has it. Only a row with cameras replaces
        // it, as the chosen ones must be the only ones.
        if (!before.empty()) config.Cameras.clear();
        for (const int camera : before) config.Cameras.push_back({"c" + std::to_string(camera), "d"});
        QVERIFY(AlarmSettingsStore::SaveAll(config));

        // The site has to be reloaded before the dialog is built, so that the settings are read
        // with exactly this many cameras.
        QCOMPARE(loadCameras(siteThen), QString());
        Dialog dialog;
        std::vector<std::string> late;
        // The cameras that were missing arrive now: c0 to c119 if the site was empty, none if it
        // had all 120.
        for (int i = siteThen; i < 120; ++i) late.push_back("c" + std::to_string(i));
        addCameras(late);
        // Asks for c0, c119 and "later" in this order. On the first call the site does not know
        // "later" yet, so the answer must not depend on that.
        const auto find = [&] {
            QString found;
            for (const char* camera : {"c0", "c119", "later"}) found += dialog.settings.ShowsCamera(camera) ? '+' : '-';
            return found;
        };
        QTRY_COMPARE(find(), shown);
        addCameras({"later"});
        // Saving another setting must not turn the cameras of this moment into a choice, nor add
        // the new camera to an existing one.
        click(dialog, "btnLow"); // no choice of cameras
        click(dialog, "btnSaveBasic");
        QCOMPARE(find(), shown);
        QCOMPARE(dialog.findChild<QAbstractButton*>("checkBoxAllCameras")->isChecked(), shown == "+++");
    }

    // Follows one choice of 100 cameras through saving, cameras that disappear and return, and
    // switching to all cameras and back.
    void whatIsChosenIsWhatCounts()
    {
        Dialog dialog;
        dialog.findChild<QTabWidget*>("tabWidget")->setCurrentIndex(2);
        dialog.show();
        // The tree can be seen only while the box for all cameras is off.
        QVERIFY(!dialog.findChild<QTreeView*>("m_pCameraTreeView")->isVisible());
        click(dialog, "checkBoxAllCameras");
        QVERIFY(dialog.findChild<QTreeView*>("m_pCameraTreeView")->isVisible());
        QCOMPARE(countText(dialog), QString("SelectCameraToReceiveAlarm (0Of120)")); // there is nothing to take away
        const QString hundred = "SelectCameraToReceiveAlarm (100Of120)";
        auto* cameras = dialog.findChild<CCameraConfigModel*>();
        cameras->SetCheckState(cameras->index(7, 0, cameras->index(0, 0)), Qt::Checked); // takes one place, not two
        // Checking the group fills the free places from the top. Row 7 already has one, so c0 to
        // c99 fit exactly. If it were counted twice, c99 would be left out.
        cameras->SetCheckState(cameras->index(0, 0), Qt::Checked);
        click(dialog, "btnSaveBasic");
        Dialog next;
        QCOMPARE(countText(next), hundred);
        QVERIFY(next.settings.ShowsCamera("c99") && !next.settings.ShowsCamera("c100"));

        // Both cameras were chosen, so the chosen and the present ones each drop by two: 98 of
        // 118.
        site::Site::Instance()->Remove({"c0", "c1"}); // their device is replaced while the dialog is open
        QTRY_COMPARE(countText(next), QString("SelectCameraToReceiveAlarm (98Of118)"));
        // Saves while the two are away. They must stay in the stored choice, or they would be
        // missing when they come back.
        click(next, "btnLow");
        click(next, "btnSaveBasic");
        addCameras({"c0", "c1"});
        QTRY_COMPARE(countText(next), hundred);
        QVERIFY(next.settings.ShowsCamera("c0"));

        click(next, "checkBoxAllCameras");
        click(next, "btnSaveBasic");
        // c119 was not among the chosen 100, so it counts here only because all cameras do.
        QVERIFY(Settings().settings.ShowsCamera("c119"));
        Dialog back;
        click(back, "checkBoxAllCameras");
        QCOMPARE(countText(back), hundred); // what was chosen before
        Lumdb::CSQLite3Conn database;       // an earlier version knows cameras only
        Lumdb::CSQLite3Recordset found;
        database.Open(m_data->filePath(kQuorletComponentName).toStdString(), false, "");
        // All cameras count at this point, yet the 100 chosen ones are still in the table. That is
        // what the dialog above could offer again.
        database.Execute("SELECT count(*) FROM QuorletCamera WHERE GUID='d'", found);
        QCOMPARE(found.GetInt(0), 100);
    }

    // Camera c1 is not in this site, and still its alarm must get a card.
    void alarmsComeFromASiteWithoutCameras()
    {
        QCOMPARE(loadCameras(0), QString());
        auto dashboard = std::make_unique<CQuorvexDlg>(nullptr);
        dashboard->SetScreenGeometry({0, 0, 1920, 1040}, {0, 0, 1920, 1080});
        dashboard->Alarms().StartAlarmListening();
        protocol::IntelAlarmInfoStruct face;
        face.IntelAlarmFaceInfoList.resize(1);
        raise(100101, face, 0, "c1");
        QTRY_COMPARE(cards(*dashboard, "m_pFaceContrastScrollArea").size(), 1);
    }

    // An empty list in the database is read as "all cameras". The dialog refuses to save one, so
    // that nobody who has unchecked everything gets every alarm.
    void noCameraIsNoChoice()
    {
        AttributeConfigInfo silent;
        silent.Cameras.clear();
        QVERIFY(AlarmSettingsStore::SaveAll(silent)); // by an earlier version
        Dialog dialog;
        QVERIFY(dialog.settings.ShowsCamera("c0"));

        const QString before = stored();
        choose(dialog, {});
        dialog.show();
        click(dialog, "btnSaveBasic");
        QCOMPARE(stored(), before);
        QCOMPARE(QToolTip::text(), QString("ChooseCamera"));
        // The test never changed the tab, so the tree is visible only if the refusal has brought
        // the tab with the cameras to the front.
        QVERIFY(dialog.findChild<QTreeView*>("m_pCameraTreeView")->isVisible());
    }

    // Both dialogs are built before either saves, so the second one holds an outdated preview
    // mode. It may write only what was changed in it and has to take over the rest.
    void twoClientsChangeDifferentSettings()
    {
        Dialog mine, others;
        click(mine, "radioFourView");
        click(mine, "btnSaveBasic");
        click(others, "m_pBtnVehicleLogo");
        click(others, "btnSaveBasic");
        QVERIFY(others.findChild<QAbstractButton*>("radioFourView")->isChecked());
        const Settings next;
        QCOMPARE(next.settings.GetConfig().PreviewMode, 2);
        // The default is 0x4B, and the vehicle logo is the bit 0x02 in it: 0x4B without 0x02 is
        // 0x49.
        QCOMPARE(next.settings.GetConfig().AttributeForCar, 0x49u);
    }

    void theSmallPictureFollowsTheChoices()
    {
        Dialog dialog;
        dialog.show();
        // Takes the labels that can be seen, with '+' for each line break, so a label of three
        // lines reads "A+B+C". Hidden labels are left out, which is why the dialog has to be shown
        // first.
        const auto shown = [&] {
            QStringList parts;
            for (const auto* label : dialog.findChild<QWidget*>("widgetLayoutPreview")->findChildren<QLabel*>())
                if (label->isVisible()) parts += label->text().replace('\n', '+');
            return parts.join(' ');
        };
        QVERIFY(!dialog.grab().hasAlphaChannel()); // that is black where nobody blends windows
        QCOMPARE(shown(),
            QString("LiveView LiveView HumanBodyNon-MotorVehicle MotorVehicle "
                    "FaceRecognition+HighFrequencyDetection+LowFrequencyDetection"));
        // These clicks switch off the human body and the high frequency, and leave one view.
        for (const char* button : {"btnShowHuman", "btnHigh", "radioSingleView"}) click(dialog, button);
        QCOMPARE(shown(), QString("LiveView MotorVehicle FaceRecognition+LowFrequencyDetection"));
        // The human body is off since the step before, so there is room for the captured faces.
        // The low frequency and the six face buttons are switched off, and with them the whole
        // label for face recognition disappears.
        for (const char* button : {"radioFourView", "btnShowFaceSnap", "btnLow", "btnFaceContrastSucc",
                 "btnFaceContrastFail", "btnBlackList", "btnShowFace", "btnFaceSnap", "btnFaceMonitor"})
            click(dialog, button);
        QCOMPARE(shown(), QString("LiveView LiveView LiveView LiveView MotorVehicle CapturedFaceAnalysis"));
        // Any one of the six is enough to bring the label back. Both frequency lines are off, so
        // only the line break follows the name, seen here as '+'. The second click switches the
        // button off again, so each is tried alone.
        for (const char* button : {"btnFaceContrastSucc", "btnFaceContrastFail", "btnBlackList", "btnShowFace",
                 "btnFaceSnap", "btnFaceMonitor"}) {
            click(dialog, button);
            QVERIFY2(shown().endsWith(" FaceRecognition+"), button);
            click(dialog, button);
        }
    }

    // Two settings objects use the same database. One saves, and the other learns of it when a
    // dialog is opened on it.
    void dashboardsShareWhatIsStored()
    {
        Settings mine, others;
        QSignalSpy changed(&mine.settings, &AlarmSettings::Changed);
        AttributeConfigInfo config = others.settings.GetConfig();
        config.SavePicEnable = true;
        config.SavePicPath = m_data->path();
        config.Cameras = {{"c5", "d"}};
        QCOMPARE(others.settings.Save(config, nullptr), QString());
        auto* pictures = KestGUIToolkit::CObjectSingleton<QuorixSavePicMgr>::Instance();
        QCOMPARE(pictures->GetSavePath(), m_data->path());
        // Saves first and adds the picture afterwards, so the picture meets the new setting. The
        // picture manager is a singleton, so it follows whichever settings object saves.
        const auto save = [&](bool isEnabled, const char* name) {
            config.SavePicEnable = isEnabled;
            const QString failure = others.settings.Save(config, nullptr);
            pictures->AddSavePicTask({"Door", name, binary("face")});
            return failure;
        };

        // Each dialog is a temporary that is gone at the end of the statement. The first one reads
        // the change and signals it. The second finds nothing new, so there is still only one
        // signal.
        for (int opened = 0; opened < 2; ++opened) CQuorixSetupWid(nullptr, mine.settings);
        QVERIFY(mine.settings.GetConfig().Cameras == config.Cameras);
        QCOMPARE(changed.count(), 1);
        // The first element gives the list its type, and the bare braces of the second are
        // converted to it.
        for (const auto& [isEnabled, name] : {std::pair(false, "1"), {true, "2"}})
            QCOMPARE(save(isEnabled, name), QString());
        // Picture 1 was added while saving was off, so 2.jpg must be the only file.
        QTRY_COMPARE(QDir(m_data->filePath("Door")).entryList(QDir::Files), QStringList("2.jpg"));
    }

    void hangingDevicesDelayNoSaving()
    {
        // Each task holds its own share of the semaphore, so it stays valid even if the test fails
        // and returns early. In that case the tasks end by themselves after ten seconds.
        const auto end = std::make_shared<QSemaphore>();
        // Twice the ideal number of threads, so that some tasks are left waiting even when that
        // many are running.
        const int devices = 2 * QThread::idealThreadCount();
        for (int i = 0; i < devices; ++i) KestPlayWindow::InBackground([end] { end->tryAcquire(1, 10000); });
        Dialog dialog;
        QElapsedTimer timer;
        timer.start();
        click(dialog, "btnSaveBasic");
        // The tasks would block for ten seconds. Less than five means that saving has not waited
        // for them.
        QVERIFY(timer.elapsed() < 5000);
        end->release(devices);
        QCOMPARE(takeMessages(), QStringList("SettingsSaved"));
    }

    // The settings are separate from the dialog here, unlike in Dialog, because they have to
    // survive it.
    void whatIsBeingSavedOutlivesTheDialog()
    {
        Settings dashboard;
        auto* dialog = new CQuorixSetupWid(nullptr, dashboard.settings);
        click(*dialog, "radioFourView");
        // The timer fires as soon as events are processed, and that is while the click below is
        // still saving. From then on the dialog must not be touched, and no message may come from
        // it.
        QTimer::singleShot(0, dialog, [&] { delete dialog; });
        click(*dialog, "btnSaveBasic");
        QVERIFY(stored().startsWith('2'));
        QCOMPARE(dashboard.settings.GetConfig().PreviewMode, 2);
        QCOMPARE(takeMessages(), QStringList());
    }

    // An empty message means that the click is accepted. The other rows try to add one more to a
    // group that the defaults have already filled.
    void limits_data()
    {
        QTest::addColumn<QString>("button");
        QTest::addColumn<QString>("message");
        QTest::newRow("kinds below the video") << "btnShowFaceSnap"
                                               << "YouCanOnlySelect2OfThem";
        QTest::newRow("vehicle") << "m_pBtnSafe"
                                 << "YouCanOnlySelect4OfThem";
        QTest::newRow("human body") << "m_pBtnHat_Human"
                                    << "YouCanOnlySelect6OfThem";
        QTest::newRow("cycle") << "m_pBtnHat_Bike"
                               << "YouCanOnlySelect6OfThem";
        QTest::newRow("a face has room for all") << "m_pBtnHat_Face"
                                                 << "";
        QTest::newRow("phones take no room") << "m_pBtnTelecomInfo_Human"
                                             << "";
    }
    void limits()
    {
        QFETCH(QString, button);
        QFETCH(QString, message);
        Dialog dialog;
        dialog.show();
        // Makes sure that the click tries to switch the button on, whatever its default is.
        dialog.findChild<QAbstractButton*>(button)->setChecked(false);
        click(dialog, qPrintable(button));
        QCOMPARE(dialog.findChild<QAbstractButton*>(button)->isChecked(), message.isEmpty());
        QCOMPARE(QToolTip::text(), message);
        // The tooltip is shared by the whole application, so without this the next row could still
        // find the old text.
        QToolTip::hideText();
    }

    void whatWasCancelledIsForgotten()
    {
        Dialog dialog;
        dialog.show();
        QSignalSpy changed(&dialog.settings, &AlarmSettings::Changed);
        QVERIFY(confirmsAtTheEnd(dialog, "btnCancelBasic", "btnSaveBasic"));
        QCOMPARE(dialog.findChild<QAbstractButton*>("btnCancelBasic")->text(), QString("UndoMerge"));
        click(dialog, "m_pBtnVehicleLogo");
        click(dialog, "radioFourView");
        click(dialog, "btnCancelBasic");
        QVERIFY(!dialog.isVisible());
        QCOMPARE(changed.count(), 0);
        // 0x4B still has the bit 0x02 of the vehicle logo, so the cancelled click has not reached
        // the settings.
        QCOMPARE(dialog.settings.GetConfig().AttributeForCar, 0x4Bu);

        // A new dialog on the same settings must not show the cancelled choices, and saving it
        // must not bring them in either.
        CQuorixSetupWid next(nullptr, dialog.settings);
        QVERIFY(next.findChild<QAbstractButton*>("m_pBtnVehicleLogo")->isChecked());
        QVERIFY(next.findChild<QAbstractButton*>("radioMultiView")->isChecked());
        click(next, "btnSaveBasic");
        QCOMPARE(dialog.settings.GetConfig().AttributeForCar, 0x4Bu);
    }

    // The common switch is on as soon as one kind is on: the face alone sets it, and switching the
    // face off clears it again.
    void oneSwitchTurnsAllAttributesOff()
    {
        Dialog dialog;
        const auto* face = dialog.findChild<QWidget*>("m_pBtnAge_Face");
        const auto* all = dialog.findChild<QAbstractButton*>("checkBoxShowProp");
        click(dialog, "checkBoxShowProp");
        QVERIFY(!face->isEnabled() && !all->isChecked());
        click(dialog, "checkBoxFace");
        QVERIFY(face->isEnabled() && all->isChecked());
        click(dialog, "checkBoxFace");
        QVERIFY(!all->isChecked());
    }

    void someHostsKnowThePhonesNearby()
    {
        auto* host = Fundo::CSingleton<hubrix::CConfigMgr>::Instance();
        // Restores the language at the end of the test, also when a comparison fails and returns
        // early. The host's configuration is a singleton, so other tests would see the change.
        const QScopedValueRollback language(host->language);
        for (const int number : {0, host::chinese}) {
            host->language = number;
            // Built anew for each language, after it has been set.
            Dialog dialog;
            dialog.findChild<QTabWidget*>("tabWidget")->setCurrentIndex(1);
            dialog.show();
            for (const char* part : {"labelOtherProp", "checkBoxOther", "m_pBtnTelecomInfo_Human"})
                QCOMPARE(dialog.findChild<QWidget*>(part)->isVisible(), number == host::chinese);
            // All four visible kinds are switched off. The fifth box is left alone and keeps the
            // common switch on, but only where it is shown.
            for (const char* box : {"checkBoxFace", "checkBoxCar", "checkBoxHuman", "checkBoxTwoWheel"})
                click(dialog, box);
            const auto* any = dialog.findChild<QAbstractButton*>("checkBoxShowProp");
            QCOMPARE(any->isChecked(), number == host::chinese); // what nobody sees doesn't count
        }
    }

    void camerasAreChosenByTheirBoxes()
    {
        Dialog dialog;
        dialog.findChild<QTabWidget*>("tabWidget")->setCurrentIndex(2);
        click(dialog, "checkBoxAllCameras");
        dialog.show();
        auto* tree = dialog.findChild<QTreeView*>("m_pCameraTreeView");
        tree->expandAll();
        tree->setCurrentIndex(tree->model()->index(0, 0));
        QTest::keyClick(tree, Qt::Key_Space); // all of the group, as far as there is room
        // Returns the state of the box after the click. The row has to be scrolled into view
        // first, because visualRect() is relative to the viewport and a row outside it could not
        // be hit.
        const auto clickRow = [&](int row, int fromLeft, Qt::MouseButton button = Qt::LeftButton) {
            // of a camera, so many pixels inside it
            const QModelIndex camera = tree->model()->index(row, 0, tree->model()->index(0, 0));
            tree->scrollTo(camera);
            QTest::mouseClick(tree->viewport(), button, Qt::NoModifier,
                {tree->visualRect(camera).left() + fromLeft, tree->visualRect(camera).center().y()});
            return camera.data(Qt::CheckStateRole).toInt();
        };
        // Pixels from the left edge of the row: 10 is inside the box, 60 is on the name.
        const int box = 10, name = 60;
        // The group took c0 to c99, so there is no place for row 110. The click is refused with a
        // message.
        QCOMPARE(clickRow(110, box), int(Qt::Unchecked));
        QCOMPARE(takeMessages(), QStringList("NumberOfCamerasHasReachedItsLimit"));
        // Neither a click on the name nor the right button changes the box. Only the left button
        // on the box does, and the place this frees is then taken by row 110.
        QCOMPARE(clickRow(3, name), int(Qt::Checked));
        QCOMPARE(clickRow(3, box, Qt::RightButton), int(Qt::Checked));
        QCOMPARE(clickRow(3, box), int(Qt::Unchecked));
        QCOMPARE(clickRow(110, box), int(Qt::Checked));
        // The last click made row 110 the current one, so the key switches it off and on again and
        // the total stays at 100.
        for (const Qt::CheckState state : {Qt::Unchecked, Qt::Checked}) { // the same by the keyboard
            QTest::keyClick(tree, Qt::Key_Space);
            QCOMPARE(tree->currentIndex().data(Qt::CheckStateRole).toInt(), int(state));
        }
        click(dialog, "btnSaveBasic");
        QCOMPARE(takeMessages(), QStringList("SettingsSaved"));
        QVERIFY(stored().contains(" c110@d ") && !stored().contains(" c3@d "));

        // Takes c5 away and cancels. The next dialog saves without any change, and c5 must still
        // be there.
        clickRow(5, box);
        click(dialog, "btnCancelBasic");
        CQuorixSetupWid next(nullptr, dialog.settings);
        click(next, "btnSaveBasic");
        QVERIFY(stored().contains(" c5@d "));
    }

    void theTreeUnfoldsByItsMenu()
    {
        Dialog dialog;
        dialog.findChild<QTabWidget*>("tabWidget")->setCurrentIndex(2);
        click(dialog, "checkBoxAllCameras");
        dialog.show();
        auto* tree = dialog.findChild<QTreeView*>("m_pCameraTreeView");
        for (const auto& [entry, isExpanded] : {std::pair("ExpandAll", true), {"CollapseAll", false}}) {
            // Opening the menu blocks, so the timer is set before it and acts while the menu is
            // open. The entry is copied by name because C++17 lambdas cannot capture structured
            // bindings.
            QTimer::singleShot(0, &dialog, [entry = entry] {
                auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
                QVERIFY(menu);
                for (QAction* action : menu->actions())
                    if (action->text() == entry) menu->setActiveAction(action);
                QTest::keyClick(menu, Qt::Key_Return);
            });
            // Sends the signal directly, with a point in the tree's viewport, instead of a real
            // right click.
            emit tree->customContextMenuRequested(tree->visualRect(tree->model()->index(0, 0)).center());
            QCOMPARE(tree->isExpanded(tree->model()->index(0, 0)), isExpanded);
        }
    }

    // Camera c7 is in the site and also in a second group, so it has to be checked in both places.
    void aCameraMayStandInTwoGroups()
    {
        CCameraConfigModel model(nullptr);
        QStandardItemModel second;
        auto* group = new QStandardItem("second");
        group->setData(KestGUIToolkit::GroupNode, KestGUIToolkit::NodeTypeRole);
        second.appendRow(group);
        for (const char* id : {"c7", "other"}) {
            auto* camera = new QStandardItem(id);
            camera->setData(KestGUIToolkit::CameraNode, KestGUIToolkit::NodeTypeRole);
            camera->setData(id, KestGUIToolkit::CameraIDRole);
            camera->setData("d", KestGUIToolkit::DeviceIDRole);
            group->appendRow(camera);
        }
        model.AddModel(&second);
        model.SetCheckedCameras({{"c3", "d"}}, {}); // it is not chosen any more afterwards
        // The second call replaces the first, so c3 is dropped. A camera is matched by its id and
        // its device together: c8 exists, but on "d", so it stays unchecked.
        model.SetCheckedCameras({{"c7", "d"}, {"other", "d"}, {"c8", "another device"}}, {});
        QStringList checked;
        // Searches from the first group through all levels without a limit of hits. A group can be
        // checked too when its cameras are, so only entries with a parent are collected.
        for (const auto& found :
            model.match(model.index(0, 0), Qt::CheckStateRole, Qt::Checked, -1, Qt::MatchExactly | Qt::MatchRecursive))
            if (found.parent().isValid()) checked += found.data(KestGUIToolkit::CameraIDRole).toString();
        QCOMPARE(checked, QStringList({"c7", "c7", "other"}));
    }

    // Another connection locks the database while a dialog opens and tries to save. Afterwards the
    // dialog has to read what it missed without losing what was clicked meanwhile.
    void whatAnotherProgramHoldsIsReadLater()
    {
        {
            Dialog dialog;
            // Stores something other than the defaults, so that the later checks can tell settings
            // that were read from those that were not.
            for (const char* button : {"m_pBtnVehicleLogo", "btnHigh", "btnSaveBasic"}) click(dialog, button);
            takeMessages();
        }
        const QString before = stored();
        std::unique_ptr<Lumdb::CSQLite3Conn> other;
        // An open exclusive transaction keeps other connections out for as long as this one lives.
        // Resetting the pointer closes the connection, which rolls the transaction back.
        const auto hold = [&] {
            other = std::make_unique<Lumdb::CSQLite3Conn>();
            other->Open(m_data->filePath(kQuorletComponentName).toStdString(), false, "");
            other->Execute("BEGIN EXCLUSIVE");
        };
        hold();

        Dialog dialog;
        QCOMPARE(takeMessages(), QStringList("LoadingSettingsFailedSettingsInUse"));
        QCOMPARE(text(dialog, "labelFailure"), QString("LoadingSettingsFailedSettingsInUse"));
        click(dialog, "radioFourView");
        click(dialog, "btnSaveBasic");
        QCOMPARE(text(dialog, "labelFailure"), QString("SavingSettingsFailedSettingsInUse"));
        QCOMPARE(takeMessages(), QStringList());
        other.reset();
        QCOMPARE(stored(), before);

        // The stored value arrives by itself some time after the lock is gone, so this has to wait
        // for it.
        QTRY_VERIFY(!dialog.findChild<QAbstractButton*>("btnHigh")->isChecked());
        QVERIFY(!dialog.settings.GetConfig().ShowFrequency);
        QVERIFY(dialog.findChild<QAbstractButton*>("radioFourView")->isChecked()); // it was chosen meanwhile
        // Reading has worked by now, but the failed saving is still true. Its text stays until
        // saving succeeds.
        QCOMPARE(text(dialog, "labelFailure"), QString("SavingSettingsFailedSettingsInUse"));
        click(dialog, "btnSaveBasic");
        QCOMPARE(text(dialog, "labelFailure"), QString());
        QCOMPARE(takeMessages(), QStringList("SettingsSaved"));
        // Only the first digit, the preview mode, may differ from what was stored before.
        QCOMPARE(stored(), "2" + before.mid(1)); // the play windows come first

        hold();
        const CQuorixSetupWid next(nullptr, dialog.settings);
        QCOMPARE(text(next, "labelFailure"), QString("LoadingSettingsFailedSettingsInUse"));
        other.reset();
        // The values have not changed, so the dialog cannot rely on a change to clear its text. A
        // successful reading must be enough.
        QTRY_COMPARE(text(next, "labelFailure"), QString()); // though they are what they were
    }

    // Only a damaged file is replaced when the dialog saves. A newer database and a folder stay as
    // they are, and saving reports them again.
    void aFileThatCannotBeReadIsToldOf_data()
    {
        QTest::addColumn<QString>("obstacle");
        QTest::addColumn<QString>("afterOpening");
        QTest::addColumn<QString>("afterSaving");
        QTest::newRow("damaged") << "damaged"
                                 << "LoadingSettingsFailedSettingsDamaged"
                                 << "";
        QTest::newRow("newer") << "newer"
                               << "LoadingSettingsFailedSettingsOfNewerVersion"
                               << "SavingSettingsFailedSettingsOfNewerVersion";
        QTest::newRow("folder") << "folder"
                                << "LoadingSettingsFailedSettingsAreFolder"
                                << "SavingSettingsFailedSettingsAreFolder";
    }
    void aFileThatCannotBeReadIsToldOf()
    {
        QFETCH(QString, obstacle);
        QFETCH(QString, afterOpening);
        QFETCH(QString, afterSaving);
        const QString path = m_data->filePath(kQuorletComponentName);
        const bool isDamaged = obstacle == "damaged";
        if (obstacle == "folder") {
            QVERIFY(QDir().mkpath(path));
        } else if (!isDamaged) {
            // The temporary creates the database and is gone at the end of the statement. Renaming
            // a column afterwards makes a table whose columns no longer match the expected ones.
            Settings();
            Lumdb::CSQLite3Conn database;
            database.Open(path.toStdString(), false, "");
            database.Execute("ALTER TABLE Attribute RENAME COLUMN ShowLowFrequency TO ShowRare");
        } else {
            // The file is closed, and so written completely, at the end of this block, before the
            // dialog opens it.
            QFile file(path);
            QVERIFY(file.open(QIODevice::WriteOnly) && file.write("no database, but long enough for one") > 0);
        }
        Dialog dialog;
        QCOMPARE(takeMessages(), QStringList(afterOpening));
        QCOMPARE(text(dialog, "labelFailure"), afterOpening);
        click(dialog, "radioFourView");
        click(dialog, "btnSaveBasic");
        QCOMPARE(text(dialog, "labelFailure"), afterSaving);
        QCOMPARE(takeMessages(), isDamaged ? QStringList("SettingsSaved") : QStringList());
        // The saved four views must be in the database only if the damaged file was replaced. For
        // a folder there is no database to read.
        if (obstacle != "folder") QCOMPARE(stored().startsWith("2 "), isDamaged);
    }

    void theDialogForAFolderGrowsWithTheScreen()
    {
        QSize sizes[2];
        for (const int width : {1920, 3840}) {
            SetScreenClass(width);
            whenFoldersOpen([&, width](QFileDialog* folders) {
                // The comparison is the index: 0 for 1920 and 1 for 3840.
                sizes[width > 1920] = folders->size();
                const auto* kinds = folders->findChild<QWidget*>("fileTypeCombo");
                QVERIFY(!kinds || !kinds->isVisible()); // there is only one
                folders->reject();
            });
            QCOMPARE(AskForFolder(nullptr, {}, m_data->path()), QString());
        }
        // The screen class is global, so it is set back for the tests that follow. It comes before
        // the comparison, which would return on a failure.
        SetScreenClass(1920);
        QCOMPARE(sizes[1], 2 * sizes[0]);
    }

    void anotherFolderIsChosenWhileADriveHangs()
    {
        QDir(m_data->path()).mkdir("Hangs");
        std::optional<HangingDrive> drive(std::in_place);
        QElapsedTimer time;
        time.start();
        // The drive hangs until the folder dialog is open. The measured time therefore contains
        // the opening, which must not wait for the drive.
        whenFoldersOpen([&](QFileDialog* folders) {
            drive.reset();
            folders->reject();
        });
        AskForFolder(nullptr, {}, m_data->filePath("Hangs"));
        QVERIFY2(time.elapsed() < 5000, qPrintable(QString::number(time.elapsed())));
    }

    void picturesNeedRoom()
    {
        Dialog dialog;
        dialog.show();
        auto* path = dialog.findChild<QLineEdit*>("lineEditPath");
        QVERIFY(!path->isEnabled());
        click(dialog, "checkBoxSavePic");
        // Keys and focus need an active window.
        QVERIFY(QTest::qWaitForWindowActive(&dialog));
        // Tries to choose a folder and returns the text of the line afterwards. The line is
        // changed only if the folder is accepted, so a refusal returns the old path.
        const auto choose = [&](const QString& folder, int key) { // 0: by the mouse
            whenFoldersOpen([=](QFileDialog* folders) {
                folders->selectFile(folder);
                // accept() is protected in QFileDialog but public in QDialog. It is virtual, so
                // the call still runs the version of the file dialog.
                static_cast<QDialog*>(folders)->accept();
            });
            path->setFocus();
            if (key) QTest::keyClick(path, Qt::Key(key));
            else QTest::mouseClick(path, Qt::LeftButton);
            return path->text();
        };
        QDir(m_data->path()).mkdir("Pictures");
        QCOMPARE(choose("/proc", 0), m_data->filePath("Alarm Data"));
        QCOMPARE(takeMessages(), QStringList("StorageSpaceShouldBeGreaterThan2G"));
        // Each digit is for owner, user, group and others. 7 means read, write and enter, and 5
        // means read and enter without writing.
        const QFile::Permissions everybody(0x7777), readers(0x5555);
        const QString locked = m_data->filePath("Locked");
        QVERIFY(QDir().mkdir(locked) && QFile::setPermissions(locked, readers));
        // A temporary folder is open to its owner only. Without root rights the test could not
        // reach the locked folder inside it.
        QVERIFY(QFile::setPermissions(m_data->path(), everybody));
        // Root may write in spite of the permissions, so the refusal needs a process without these
        // rights. The result is kept in a variable because the rights must be back before a
        // comparison can end the test.
        setRootRights(false);
        const QString afterRefusal = choose(locked, Qt::Key_Space);
        setRootRights(true);
        QCOMPARE(afterRefusal, m_data->filePath("Alarm Data"));
        QCOMPARE(takeMessages(), QStringList("NoAccessToThisFolder"));
        QCOMPARE(choose(m_data->filePath("Pictures"), Qt::Key_Return), m_data->filePath("Pictures"));
        // Return on the check box must not open the folder dialog. If it did, this would run
        // inside that dialog and close it, so that the test fails instead of hanging. Otherwise it
        // runs in processEvents() below.
        QTimer::singleShot(0, &dialog, [] {
            auto* folders = qobject_cast<QFileDialog*>(QApplication::activeModalWidget());
            if (folders) folders->reject();
            QVERIFY(!folders); // the key was for another widget
        });
        auto* box = dialog.findChild<QWidget*>("checkBoxSavePic");
        box->setFocus();
        QTest::keyClick(box, Qt::Key_Return);
        QCoreApplication::processEvents();
        // Checking a folder for room and access must leave nothing behind in it.
        QVERIFY(QDir(m_data->filePath("Pictures")).isEmpty());
    }
};

// Supplies main() with a QApplication. The class with Q_OBJECT is defined in this source file and
// not in a header, so the generated moc code has to be included after it.
QTEST_MAIN(SetupTest)
#include "SetupTest.moc"
