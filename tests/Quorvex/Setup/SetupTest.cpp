// The settings dialog, by clicks, with a real database: what it saves, what it refuses, and what it keeps.
#include "Hubrix/Hubrix.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/Singletons.h"
#include "KestGUIToolkit/TreeModels.h"
#include "Lumdb/Lumdb.h"
#include "PlayWindow/InBackground.h"
#include "Quorvex/CameraTree/QuorixCameraModel.h"
#include "Quorvex/QuorvexDlg.h"
#include "Quorvex/SavePicToLocal/QuorixSavePicMgr.h"
#include "Quorvex/Setup/AlarmSettings.h"
#include "Quorvex/Setup/AlarmSettingsStore.h"
#include "Quorvex/Setup/CameraConfigModel.h"
#include "Quorvex/Setup/DeviceCombinationModel.h"
#include "Quorvex/Setup/QuorixSetupWid.h"
#include "Quorvex/Setup/SettingsColumns.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include <QFileDialog>
#include <QLabel>
#include <QLineEdit>
#include <QScrollArea>
#include <QTreeView>
#include <QtTest>
#include <optional>

using namespace quorvex;

struct Settings { // as a dashboard has them
    CQuorixCameraModel site{nullptr, CQuorixCameraModel::GroupsWithCameras, false};
    AlarmSettings settings{site, nullptr};
};
struct Dialog : Settings, CQuorixSetupWid {
    Dialog() : CQuorixSetupWid(nullptr, settings) {}
};

class SetupTest : public QObject {
    Q_OBJECT

    std::optional<QTemporaryDir> m_data;

    static void click(QWidget& dialog, const char* name)
    {
        auto* button = dialog.findChild<QAbstractButton*>(name);
        QVERIFY2(button, name);
        button->click();
    }
    static QString text(const QWidget& dialog, const char* name) { return dialog.findChild<QLabel*>(name)->text(); }
    static QString stored() // all settings as the database has them now
    {
        AttributeConfigInfo config;
        if (!AlarmSettingsStore::Load(config)) return "not readable";
        QString all;
        for (const SettingsColumn& column : settingsColumns)
            std::visit([&](auto member) { all += QString("%1 ").arg(config.*member); }, column.member);
        for (const QuorletCameraInfo& camera : config.Cameras)
            all += QString::fromStdString(camera.ChannelGUID + '@' + camera.GUID + ' ');
        return all;
    }

private slots:
    void initTestCase()
    {
        QByteArray channels;
        for (int i = 0; i < 120; ++i)
            channels +=
                QString(R"(%1{"id": "c%2", "name": "Camera %2", "deviceID": "d"})").arg(i ? "," : "").arg(i).toUtf8();
        QCOMPARE(LoadSite(R"({"devices": [{"id": "d", "name": "D"}],
                       "groups": [{"id": "g", "name": "G", "channels": [)"
                     + channels + "]}]}"),
            QString());
    }

    void init() // each test starts without a database
    {
        m_data.emplace();
        site::Site::Instance()->SetSetting("dataFolder", m_data->path());
        takeMessages();
    }

    void theFirstStartStoresTheDefaults()
    {
        const Dialog dialog;
        QCOMPARE(dialog.settings.Current().Cameras.size(), size_t(100));
        QCOMPARE(dialog.settings.Current().SavePicPath, m_data->filePath("Alarm Data"));
        QVERIFY(QFileInfo(m_data->filePath("Alarm Data")).isDir());
        QVERIFY(stored().contains(" c99@d ") && !stored().contains(" c100@d "));
        QCOMPARE(text(dialog, "labelFace"), QString("FeatureInFaceDetection(4/6)"));
        QCOMPARE(text(dialog, "labelHuman"), QString("FeatureInHumanBodyDetection(6/6)"));
        QCOMPARE(text(dialog, "labelCar"), QString("FeatureInMotorVehicleDetection(4/4)"));
        QCOMPARE(text(dialog, "labelTwoWheel"), QString("FeatureInNonMotorVehicleDetection(6/6)"));
        QCOMPARE(text(dialog, "label_6"), QString("ButtomTargetDisplay(2/2)"));
        QCOMPARE(takeMessages(), QStringList());
    }

    void theDashboardFollowsWhatIsSavedAndRemembersIt()
    {
        auto dashboard = std::make_unique<CQuorvexDlg>(nullptr);
        dashboard->SetScreenGeometry({0, 0, 1920, 1040}, {0, 0, 1920, 1080});
        dashboard->show();
        const auto shown = [&] {
            QString parts;
            for (const char* part : {"framePreviewRight", "framePreviewRightBottom", "widgetHuman", "widgetVehicle",
                     "widgetRealSnap", "m_pHFPDScrollArea", "btnH"})
                parts += dashboard->findChild<QWidget*>(part)->isHidden() ? '-' : '+';
            return parts;
        };
        QCOMPARE(shown(), QString("+-++-++"));
        const QPointer<QLabel> card = new QLabel;
        dashboard->findChild<QScrollArea*>("m_pScrollAreaVehicle")->widget()->layout()->addWidget(card);
        dashboard->OnBtnSetUp();
        for (const char* button : {"radioFourView", "btnShowCar", "btnShowFaceSnap", "btnHigh"})
            click(*dashboard, button);
        QCOMPARE(shown(), QString("+-++-++"));
        click(*dashboard, "btnSaveBasic");
        QCOMPARE(shown(), QString("+++-+--"));
        QCOMPARE(takeMessages(), QStringList("SavingBasicSettingsSucceeded"));
        QTRY_VERIFY(!card); // its strip is hidden
        click(*dashboard, "btnCancelBasic");
        QTRY_VERIFY(!dashboard->findChild<CQuorixSetupWid*>());

        dashboard = std::make_unique<CQuorvexDlg>(nullptr);
        dashboard->SetScreenGeometry({0, 0, 1920, 1040}, {0, 0, 1920, 1080});
        QCOMPARE(shown(), QString("+++-+--"));
    }

    void aTabSavesWhatItShows_data()
    {
        QTest::addColumn<QStringList>("clicks");
        QTest::addColumn<QString>("save");
        QTest::addColumn<QString>("message");
        QTest::newRow("general") << QStringList{"radioSingleView", "btnBlackList", "btnLow", "checkBoxSavePic"}
                                 << "btnSaveBasic"
                                 << "SavingBasicSettingsSucceeded";
        QTest::newRow("attributes") << QStringList{"m_pBtnAge_Face", "m_pBtnVehicleLogo", "m_pBtnSafe", "checkBoxHuman"}
                                    << "btnSaveProp"
                                    << "SavingCaptureParameterSettingsSucceeded";
    }
    void aTabSavesWhatItShows()
    {
        QFETCH(QStringList, clicks);
        QFETCH(QString, save);
        QFETCH(QString, message);
        Dialog dialog;
        QSignalSpy saved(&dialog.settings, &AlarmSettings::Changed);
        const QString before = stored();
        const auto states = [](const QWidget& dialog) {
            QString checked;
            for (const auto* button : dialog.findChildren<QAbstractButton*>())
                checked += button->isChecked() ? '1' : '0';
            return checked;
        };
        for (const QString& button : clicks) click(dialog, qPrintable(button));
        QCOMPARE(stored(), before);
        click(dialog, qPrintable(save));
        QVERIFY(stored() != before);
        QCOMPARE(saved.count(), 1);
        QCOMPARE(takeMessages(), QStringList(message));
        QCOMPARE(states(Dialog()), states(dialog));
    }

    void theSmallPictureFollowsTheChoices()
    {
        Dialog dialog;
        dialog.show();
        const auto shown = [&] {
            QStringList parts;
            for (const auto* label : dialog.findChild<QWidget*>("widgetLayoutPreview")->findChildren<QLabel*>())
                if (label->isVisible()) parts += label->text().replace('\n', '+');
            return parts.join(' ');
        };
        QCOMPARE(shown(),
            QString("LiveView LiveView HumanBodyNon-MotorVehicle MotorVehicle "
                    "FaceRecognition+HighFrequencyDetection+LowFrequencyDetection"));
        for (const char* button : {"radioSingleView", "btnShowHuman", "btnHigh"}) click(dialog, button);
        QCOMPARE(shown(), QString("LiveView MotorVehicle FaceRecognition+LowFrequencyDetection"));
        for (const char* button : {"radioFourView", "btnShowFaceSnap", "btnLow", "btnFaceContrastSucc",
                 "btnFaceContrastFail", "btnBlackList", "btnShowFace", "btnFaceSnap", "btnFaceMonitor"})
            click(dialog, button);
        QCOMPARE(shown(), QString("LiveView LiveView LiveView LiveView MotorVehicle CapturedFaceAnalysis"));
    }

    void dashboardsShareWhatIsStored()
    {
        Settings mine, others;
        QSignalSpy changed(&mine.settings, &AlarmSettings::Changed);
        AttributeConfigInfo config = others.settings.Current();
        config.SavePicEnable = true;
        config.SavePicPath = m_data->path();
        config.Cameras.pop_back();
        QVERIFY(others.settings.Save(config, nullptr));
        const auto* pictures = KestGUIToolkit::CObjectSingleton<QuorixSavePicMgr>::Instance();
        QVERIFY(pictures->IsSaveEnabled());
        QCOMPARE(pictures->GetSavePath(), m_data->path());

        for (int opened = 0; opened < 2; ++opened) CQuorixSetupWid(nullptr, mine.settings);
        QCOMPARE(mine.settings.Current().Cameras.size(), size_t(99));
        QCOMPARE(changed.count(), 1);
    }

    void hangingDevicesDelayNoSaving()
    {
        const auto end = std::make_shared<QSemaphore>();
        const int devices = 2 * QThread::idealThreadCount();
        for (int i = 0; i < devices; ++i)
            KestPlayWindow::InBackground(
                this, [end] { return end->tryAcquire(1, 10000); }, [](bool) {});
        Dialog dialog;
        QElapsedTimer timer;
        timer.start();
        click(dialog, "btnSaveBasic");
        QVERIFY(timer.elapsed() < 5000);
        end->release(devices);
        QCOMPARE(takeMessages(), QStringList("SavingBasicSettingsSucceeded"));
    }

    void whatIsBeingSavedOutlivesTheDialog()
    {
        Settings dashboard;
        auto* dialog = new CQuorixSetupWid(nullptr, dashboard.settings);
        click(*dialog, "radioFourView");
        QTimer::singleShot(0, dialog, [&] { delete dialog; });
        click(*dialog, "btnSaveBasic");
        QVERIFY(stored().startsWith('2'));
        QCOMPARE(dashboard.settings.Current().PreviewMode, 2);
        QCOMPARE(takeMessages(), QStringList());
    }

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
    }
    void limits()
    {
        QFETCH(QString, button);
        QFETCH(QString, message);
        Dialog dialog;
        click(dialog, qPrintable(button));
        QCOMPARE(dialog.findChild<QAbstractButton*>(button)->isChecked(), message.isEmpty());
        QCOMPARE(takeMessages().join(' '), message);
    }

    void whatWasCancelledIsForgotten()
    {
        Dialog dialog;
        dialog.show();
        QSignalSpy changed(&dialog.settings, &AlarmSettings::Changed);
        click(dialog, "m_pBtnVehicleLogo");
        click(dialog, "radioFourView");
        click(dialog, "btnCancelProp");
        QVERIFY(!dialog.isVisible());
        QCOMPARE(changed.count(), 0);
        QCOMPARE(dialog.settings.Current().AttributeForCar, 0x4Bu);

        CQuorixSetupWid next(nullptr, dialog.settings);
        QVERIFY(next.findChild<QAbstractButton*>("m_pBtnVehicleLogo")->isChecked());
        QVERIFY(next.findChild<QAbstractButton*>("radioMultiView")->isChecked());
        click(next, "btnSaveProp");
        QCOMPARE(dialog.settings.Current().AttributeForCar, 0x4Bu);
    }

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
        const QScopedValueRollback language(host->language);
        for (const int number : {0, 1}) {
            host->language = number;
            Dialog dialog;
            dialog.findChild<QTabWidget*>("tabWidget")->setCurrentIndex(1);
            dialog.show();
            for (const char* part : {"labelOtherProp", "checkBoxOther", "m_pBtnTelecomInfo_Human"})
                QCOMPARE(dialog.findChild<QWidget*>(part)->isVisible(), number == 1);
        }
    }

    void camerasAreChosenByTheirBoxes()
    {
        Dialog dialog;
        dialog.findChild<QTabWidget*>("tabWidget")->setCurrentIndex(2);
        dialog.show();
        auto* tree = dialog.findChild<QTreeView*>("m_pCameraTreeView");
        tree->expandAll();
        const auto clickRow = [&](int row, int fromLeft) { // of a camera, so many pixels inside it
            const QModelIndex camera = tree->model()->index(row, 0, tree->model()->index(0, 0));
            tree->scrollTo(camera);
            QTest::mouseClick(tree->viewport(), Qt::LeftButton, Qt::NoModifier,
                {tree->visualRect(camera).left() + fromLeft, tree->visualRect(camera).center().y()});
            return camera.data(Qt::CheckStateRole).toInt();
        };
        const int box = 10, name = 60;
        QCOMPARE(clickRow(110, box), int(Qt::Unchecked));
        QCOMPARE(takeMessages(), QStringList("NumberOfCamerasHasReachedItsLimit"));
        QCOMPARE(clickRow(3, name), int(Qt::Checked));
        QCOMPARE(clickRow(3, box), int(Qt::Unchecked));
        QCOMPARE(clickRow(110, box), int(Qt::Checked));
        click(dialog, "m_pBtnSaveCameraSet");
        QCOMPARE(takeMessages(), QStringList("AlarmReceivingConfigured"));
        QVERIFY(stored().contains(" c110@d ") && !stored().contains(" c3@d "));

        clickRow(5, box);
        click(dialog, "m_pBtnCancelCameraSet");
        CQuorixSetupWid next(nullptr, dialog.settings);
        click(next, "m_pBtnSaveCameraSet");
        QVERIFY(stored().contains(" c5@d "));
    }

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
        model.SetCheckedCameras({{"c7", "d"}, {"other", "d"}, {"c8", "another device"}}, {});
        QStringList checked;
        for (const auto& found :
            model.match(model.index(0, 0), Qt::CheckStateRole, Qt::Checked, -1, Qt::MatchExactly | Qt::MatchRecursive))
            if (found.parent().isValid()) checked += found.data(KestGUIToolkit::CameraIDRole).toString();
        QCOMPARE(checked, QStringList({"c7", "c7", "other"}));
    }

    void devicesAreChosenByTheirBoxes()
    {
        CCheckedDeviceModel model({true, true}, nullptr);
        QCOMPARE(model.rowCount(), 1);
        QCOMPARE(model.index(0, 0).data(KestGUIToolkit::RightPixmapTipRole).toString(), QString("Refresh"));
        QVERIFY(model.GetCheckedTopGUIDs().empty());
        model.SetAllTopCheckState(Qt::Checked);
        QCOMPARE(model.GetCheckedTopGUIDs(), std::vector<std::string>{"d"});
    }

    void settingsThatCannotBeReadAreNotOverwritten()
    {
        {
            Dialog dialog;
            click(dialog, "m_pBtnVehicleLogo");
            click(dialog, "btnSaveProp");
            takeMessages();
        }
        const QString before = stored();
        auto other = std::make_unique<Lumdb::CSQLite3Conn>();
        other->Open(m_data->filePath(kQuorletComponentName).toStdString(), false, "");
        other->Execute("BEGIN EXCLUSIVE");

        Dialog dialog;
        QCOMPARE(takeMessages(), QStringList("LoadingSettingsFailed"));
        QCOMPARE(dialog.settings.Current().PreviewMode, 1);
        click(dialog, "radioFourView");
        click(dialog, "btnSaveBasic");
        QCOMPARE(takeMessages(), QStringList("SavingBasicSettingsFailed"));
        other.reset();
        QCOMPARE(stored(), before);

        click(dialog, "btnSaveBasic");
        QCOMPARE(takeMessages(), QStringList("SavingBasicSettingsSucceeded"));
        QCOMPARE(stored(), "2" + before.mid(1)); // the play windows come first
        QVERIFY(!dialog.findChild<QAbstractButton*>("m_pBtnVehicleLogo")->isChecked());
    }

    void picturesNeedRoom()
    {
        Dialog dialog;
        dialog.show();
        click(dialog, "checkBoxSavePic");
        auto* path = dialog.findChild<QLineEdit*>("lineEditPath");
        const auto choose = [&](const QString& folder) {
            QTimer::singleShot(0, &dialog, [&] {
                auto* folders = qobject_cast<QFileDialog*>(QApplication::activeModalWidget());
                folders->selectFile(folder);
                static_cast<QDialog*>(folders)->accept();
            });
            QTest::mouseClick(path, Qt::LeftButton);
            return path->text();
        };
        QDir(m_data->path()).mkdir("Pictures");
        QCOMPARE(choose("/proc"), m_data->filePath("Alarm Data"));
        QCOMPARE(takeMessages(), QStringList("StorageSpaceShouldBeGreaterThan2G"));
        QCOMPARE(choose(m_data->filePath("Pictures")), m_data->filePath("Pictures"));
        QVERIFY(QDir(m_data->filePath("Pictures")).isEmpty());
    }
};

QTEST_MAIN(SetupTest)
#include "SetupTest.moc"
