// What a click on a card opens.
#include "KestGUIToolkit/ComboBox.h"
#include "KestGUIToolkit/LineEdit.h"
#include "Quorvex/Pictures/PictureWidget.h"
#include "Quorvex/Public/NoAttributeWnd.h"
#include "Quorvex/Public/QuorixPropItem.h"
#include "Quorvex/ShowCard/AddFace/AddFaceWnd.h"
#include "Quorvex/ShowCard/DetailWindow.h"
#include "Quorvex/ShowCard/SceneWindow.h"
#include "Site/FaceStore.h"
#include "Site/Host.h"
#include "Site/Site.h"
#include "Support/Controls.h"
#include "Support/EncodedPicture.h"
#include "Support/ListeningDashboard.h"
#include "Support/Messages.h"
#include "Support/Seen.h"
#include "Support/TextKeys.h"
#include <QComboBox>
#include <QLabel>
#include <QPainter>
#include <QPushButton>
#include <QRegularExpression>
#include <QTest>
#include <QTextDocument>
#include <QTreeView>
#include <QWindow>

using namespace quorvex;
using protocol::IntelAlarmInfoStruct;

static protocol::AlarmPictureInfo picture(Qt::GlobalColor colour)
{
    protocol::AlarmPictureInfo picture = encoded(plain({160, 90}, colour));
    picture.PictureRectList.emplace_back(0.25, 0.2, 0.1, 0.3);
    return picture;
}

static IntelAlarmInfoStruct everything()
{
    IntelAlarmInfoStruct alarm;
    protocol::IntelAlarmFaceInfo& face = alarm.FaceContrast.SnapFace;
    face.SubPic = picture(Qt::red);
    face.bkPic = picture(Qt::green);
    alarm.FaceContrast.IntelAlarmPeopleInfo.Pic = picture(Qt::blue);
    return alarm;
}
static IntelAlarmInfoStruct capture()
{
    IntelAlarmInfoStruct alarm;
    alarm.IntelAlarmFaceInfoList = {everything().FaceContrast.SnapFace};
    return alarm;
}
static IntelAlarmInfoStruct withPhone(IntelAlarmInfoStruct alarm)
{
    alarm.IntelAlarmMEFInfoList.resize(2);
    alarm.IntelAlarmMEFInfoList[0].IMSI = "262<b>01";
    alarm.IntelAlarmMEFInfoList[0].bandIdx = 13;
    alarm.IntelAlarmMEFInfoList[1].bandIdx = 14;
    return alarm;
}
static IntelAlarmInfoStruct person()
{
    IntelAlarmInfoStruct alarm = capture();
    alarm.IntelAlarmHumanInfoList.resize(1);
    alarm.IntelAlarmHumanInfoList[0].MatchFace = true;
    alarm.IntelAlarmHumanInfoList[0].bkPic = picture(Qt::yellow);
    return alarm;
}
static IntelAlarmInfoStruct rider()
{
    IntelAlarmInfoStruct alarm;
    alarm.IntelAlarmNonMotorInfoList.resize(1);
    return alarm;
}
static IntelAlarmInfoStruct vehicle()
{
    IntelAlarmInfoStruct alarm;
    alarm.IntelAlarmVehicleInfoList.resize(1);
    alarm.IntelAlarmVehicleInfoList[0].Plate = "DM 7725";
    return alarm;
}
static IntelAlarmInfoStruct smart(int target)
{
    IntelAlarmInfoStruct alarm;
    alarm.VCASmart.TargetType = target;
    return alarm;
}

static constexpr auto s_faces = "m_pFaceContrastScrollArea", s_bodies = "m_pScrollAreaHumanBody",
                      s_vehicles = "m_pScrollAreaVehicle";

// Answers the form for a new face, as soon as the window has opened it: the first library takes the face.
static void addFaceWhenAsked(QWidget* window)
{
    auto* watch = new QTimer(window);
    QObject::connect(watch, &QTimer::timeout, window, [=] {
        auto* form = window->findChild<CAddFaceWnd*>();
        if (!form || !form->isActiveWindow()) return;
        watch->stop();
        form->findChild<QComboBox*>("m_pCboxFaceLib")->setCurrentIndex(0);
        QTimer::singleShot(0, form->findChild<QPushButton*>("m_pAddFaceBtn"), &QPushButton::click);
    });
    watch->start(10);
}

class DetailWindowTest : public QObject {
    Q_OBJECT

    std::unique_ptr<CQuorvexDlg> m_dialog;

    QList<DetailWindow*> windows() const // that are open, also those that another one has opened
    {
        QList<DetailWindow*> windows = m_dialog->findChildren<DetailWindow*>();
        windows.erase(
            std::remove_if(windows.begin(), windows.end(), [](QWidget* w) { return !w->isVisible(); }), windows.end());
        return windows;
    }
    DetailWindow* click(const char* strip)
    {
        QTest::mouseClick(cards(*m_dialog, strip).last(), Qt::LeftButton);
        QCoreApplication::processEvents();
        return windows().isEmpty() ? nullptr : windows().last();
    }
    DetailWindow* open(int32_t eventType, const IntelAlarmInfoStruct& alarm, const char* strip)
    {
        const int before = cards(*m_dialog, strip).size();
        raise(eventType, alarm, 1);
        return QTest::qWaitFor([&] { return cards(*m_dialog, strip).size() > before; }) ? click(strip) : nullptr;
    }
    static DetailWindow* moveTo(QPoint target, DetailWindow* window) // as its user does
    {
        const QPoint grip(window->width() / 2, 5);
        QTest::mousePress(window, Qt::LeftButton, {}, grip);
        QMouseEvent drag(QEvent::MouseMove, grip, target + grip, Qt::NoButton, Qt::LeftButton, {});
        QCoreApplication::sendEvent(window, &drag);
        return window;
    }
    static QString text(const DetailWindow* window, const char* label)
    {
        const auto* found = window->findChild<QLabel*>(label);
        return found && found->isVisible() ? seen(found->text()) : "-";
    }
    static QString colour(QWidget* window, const char* name) // in the middle of a picture
    {
        auto* view = window->findChild<CPictureWidget*>(name);
        if (!view || !view->isVisible()) return "-";
        if (!QTest::qWaitFor([view] { return !view->pixmap(Qt::ReturnByValue).isNull(); }, 1000)) return "none";
        const QImage image = view->pixmap(Qt::ReturnByValue).toImage();
        return image.pixelColor(image.rect().center()).name();
    }

private slots:
    void initTestCase() { site::InstallLook(); }
    void init()
    {
        QCOMPARE(LoadDoor(), QString());
        m_dialog = listening();
        QVERIFY(m_dialog);
    }
    void cleanup() { m_dialog.reset(); }

    void everyKindHasItsWindow()
    {
        const struct {
            int32_t eventType;
            IntelAlarmInfoStruct alarm;
            const char* strip;
            QString window, title;
        } rows[] = {
            {100103, everything(), s_faces, "CFaceShowDeatilWid", "Match"},
            {100510, everything(), s_faces, "CFaceShowDeatilWid", "Match"},
            {100114, everything(), s_faces, "CCmpFailShowDetailWnd", "No match"},
            {100506, everything(), s_faces, "CCmpFailShowDetailWnd", "Stranger"},
            {100101, capture(), s_faces, "CFaceSnapShowDetailWnd", "Face capture"},
            {100101, withPhone(capture()), s_faces, "CFaceShowDeatilWid", "Face capture"},
            {100509, person(), s_faces, "CFaceShowDeatilWid", "Face and body"},
            {100509, person(), s_bodies, "CHumanShowDeatilWid", "Person or cycle"},
            {100104, rider(), s_bodies, "CHumanShowDeatilWid", "Person or cycle"},
            {901, smart(1), s_bodies, "CHumanShowDeatilWid", "Person or cycle"},
            {100501, vehicle(), s_vehicles, "CVehicleWithDetailWnd", "Vehicle"},
            {901, smart(2), s_vehicles, "CVehicleWithDetailWnd", "Vehicle"},
        };
        for (const auto& row : rows) {
            DetailWindow* window = open(row.eventType, row.alarm, row.strip);
            QVERIFY2(window, qPrintable(row.title));
            QCOMPARE(window->metaObject()->className(), "quorvex::" + row.window);
            QStringList texts;
            for (const QLabel* label : window->findChildren<QLabel*>()) texts += label->text();
            QVERIFY2(texts.contains(row.title) && texts.contains("Main door"), qPrintable(texts.join('|')));
            QCOMPARE(findCoveredInside(*window), QString());
            QVERIFY(!window->grab().hasAlphaChannel()); // that is black where nobody blends windows

            QVERIFY(click(row.strip)); // in place of the first one
            QCOMPARE(windows().size(), 1);
            QTRY_VERIFY(windows()[0]->isActiveWindow());
            for (const Qt::Key enter : {Qt::Key_Return, Qt::Key_Enter}) // one too many
                QTest::keyClick(QApplication::focusWidget(), enter);
            QCOMPARE(windows().size(), 1);
            QTest::keyClick(windows()[0], Qt::Key_Escape);
            QVERIFY(windows().isEmpty());
        }
    }

    void textsAreAskedForAsHostsHaveThem()
    {
        const TextKeys keys;
        const DetailWindow* window = open(100509, person(), s_faces);
        QVERIFY(window);
        QCOMPARE(text(window, "label_2"), QString("quorvex::CQuorvexDlg FaceAndHumanDetail"));
        QTest::mouseClick(window->findChild<QWidget*>("m_pImageLabel"), Qt::LeftButton);
        QCOMPARE(window->findChild<SceneWindow*>()->findChild<QPushButton*>("m_pPBtClose")->toolTip(),
            QString("quorvex::CHumanShowDeatilWid Close"));
        window = open(100101, withPhone(capture()), s_faces);
        QVERIFY(window);
        QCOMPARE(text(window, "label_2"), QString("quorvex::CQuorvexDlg FaceSnapDetail"));
        QCOMPARE(window->findChild<QPushButton*>("m_pAddBtn")->toolTip(),
            QString("quorvex::CFaceSnapShowDetailWnd AddToFacePictureLibrary"));
    }

    void whatIsMissingIsFaintOnItsCard()
    {
        const auto colours = [&](const IntelAlarmInfoStruct& alarm) {
            open(100103, alarm, s_faces);
            QStringList colours;
            for (const char* line : {"m_pName1920", "m_pFaceLablabel1920", "m_pPromptlabel1920"}) {
                const auto* label = cards(*m_dialog, s_faces).last()->findChild<QLabel*>(line);
                colours += label->palette().color(label->foregroundRole()).name();
            }
            return colours;
        };
        const QString faint = "#5e646e";
        IntelAlarmInfoStruct alarm = everything();
        QCOMPARE(colours(alarm), QStringList({faint, faint, faint}));
        alarm.FaceContrast.IntelAlarmPeopleInfo.Name = alarm.FaceContrast.IntelAlarmPeopleInfo.FDname = "Ann";
        QCOMPARE(colours(alarm), QStringList({"#f2f4f5", "#b6bbc3", faint}));
    }

    void picturesKeepTheirShape()
    {
        IntelAlarmInfoStruct match = everything(), alone = person(), car = vehicle();
        match.FaceContrast.SnapFace.SubPic = encoded(plain({80, 100}, Qt::red));
        IntelAlarmInfoStruct face;
        face.IntelAlarmFaceInfoList = {match.FaceContrast.SnapFace};
        alone.IntelAlarmHumanInfoList[0].bkPic = protocol::AlarmPictureInfo();
        alone.IntelAlarmHumanInfoList[0].SubPic = encoded(plain({40, 100}, Qt::red));
        car.IntelAlarmVehicleInfoList[0].SubPic = encoded(plain({100, 100}, Qt::red));
        const struct {
            int32_t eventType;
            IntelAlarmInfoStruct alarm;
            const char* strip;
            bool fill; // their places
        } rows[] = {
            {100101, face, s_faces, true},
            {100101, withPhone(face), s_faces, true},
            {100114, match, s_faces, true},
            {100506, match, s_faces, true},
            {100501, alone, s_bodies, false},
            {100501, car, s_vehicles, false},
        };
        const auto shape = [](QSize size) { return double(size.width()) / size.height(); };
        for (const auto& row : rows) {
            DetailWindow* window = open(row.eventType, row.alarm, row.strip);
            QVERIFY(window);
            for (const auto* view : window->findChildren<CPictureWidget*>()) {
                if (!view->isVisible()) continue;
                QTRY_VERIFY(!view->pixmap(Qt::ReturnByValue).isNull());
                const double expected = shape(view->PictureSize());
                QVERIFY(qAbs(shape(view->pixmap(Qt::ReturnByValue).size()) / expected - 1) < 0.02);
                if (row.fill) QVERIFY(qAbs(shape(view->size()) / expected - 1) < 0.02);
            }
        }
    }

    void aMatchTellsWhoItIs()
    {
        IntelAlarmInfoStruct alarm = everything();
        alarm.FaceContrast.Similarity = 0.875;
        protocol::IntelAlarmPeopleInfo& person = alarm.FaceContrast.IntelAlarmPeopleInfo;
        person.Name = "<i>Lena</i>";
        person.City = "Lisbon";
        person.CertType = "Staff card";
        person.FDThresh = 80;
        person.ExtendInfoList.resize(6);
        person.ExtendInfoList[1].tag = "Floor";
        person.ExtendInfoList[2].text = "7";
        DetailWindow* window = open(100103, alarm, s_faces);
        QVERIFY(window);
        const QString time = QDateTime::fromSecsSinceEpoch(1).toString("MM/dd HH:mm:ss"); // as on the card
        const std::pair<const char*, QString> texts[] = {{"m_pTimeLabel1920", time}, {"m_pSimilarityLabel1920", "88%"},
            {"m_pNameLabel", "<i>Lena</i>"}, {"m_pShengfen", "/"}, {"m_pZhengjianType", "Staff card"},
            {"m_pThreshold", "80"}, {"label_13", "Note1"}, {"m_pTag1", "/"}, {"label_15", "Floor"}, {"m_pTag2", "/"},
            {"label_18", "/"}, {"m_pTag3", "7"}};
        for (const auto& [label, expected] : texts) QCOMPARE(text(window, label), expected);
        QCOMPARE(colour(window, "m_pImageLabel"), QColor(Qt::green).name());
        QCOMPARE(colour(window, "m_pFaceLabel"), QColor(Qt::red).name());
        QCOMPARE(colour(window, "m_pContrastImageLabel"), QColor(Qt::blue).name());

        person.Name = "Lena Wilhelmina Okafor-Fitzgerald of Harrow Bay"; // there is room beside it
        window = open(100103, alarm, s_faces);
        const auto* name = window->findChild<QLabel*>("m_pNameLabel");
        QVERIFY(name->width() >= name->sizeHint().width());

        const QString sexes[] = {"/", "Male", "Female", "Unknown", "Unknown"};
        for (int sex = 0; sex < int(std::size(sexes)); ++sex) {
            person.Sex = sex;
            QCOMPARE(text(open(100103, alarm, s_faces), "m_pSex"), sexes[sex]);
        }
    }

    void aFaceIsCutOutOfTheScene() // that it shares with its body
    {
        QImage scene = plain({160, 90}, Qt::yellow);
        QPainter(&scene).fillRect(40, 18, 16, 27, Qt::cyan);
        IntelAlarmInfoStruct alarm = person();
        protocol::IntelAlarmHumanInfo& human = alarm.IntelAlarmHumanInfoList[0];
        human.FaceFromSamePic = true;
        human.bkPic = encoded(scene);
        human.bkPic.PictureRectList.emplace_back(0.5, 0, 0.5, 1);
        DetailWindow* window = open(100509, alarm, s_faces);
        QVERIFY(window);
        QCOMPARE(colour(window, "m_pImageLabel"), QColor(Qt::cyan).name());
        QCOMPARE(colour(window, "m_pContrastImageLabel"), QColor(Qt::yellow).name());
    }

    void onlyMatchesTellThatNoAttributesAreChosen() // captures leave their place empty
    {
        QVERIFY(!open(100103, everything(), s_faces)->findChild<CNoAttributeWnd*>());
        AttributeConfigInfo settings;
        settings.AttributeForFaceEnable = false;
        m_dialog = listening(settings);
        QVERIFY(open(100103, everything(), s_faces)->findChild<CNoAttributeWnd*>());
        QVERIFY(!open(100101, withPhone(capture()), s_faces)->findChild<CNoAttributeWnd*>());
    }

    void phonesAreListed()
    {
        for (const char* strip : {s_vehicles, s_bodies}) {
            DetailWindow* window = open(100501, withPhone(strip == s_bodies ? person() : vehicle()), strip);
            QVERIFY(window);
            const QAbstractItemModel* phones = window->findChild<QTreeView*>("m_pTableViewElectrical")->model();
            QCOMPARE(phones->rowCount(), 2);
            QCOMPARE(seen(phones->index(0, 1).data().toString()), QString("262<b>01"));
            QCOMPARE(phones->index(0, 3).data().toString(), QString("Mobile"));
            QCOMPARE(phones->index(1, 3).data().toString(), QString("Unknown"));
            QVERIFY(!window->findChild<QWidget*>("btn4Ginfo")->isHidden());
            QTest::mouseClick(window->findChild<QWidget*>("btn4Ginfo"), Qt::LeftButton);
            QVERIFY(window->findChild<QTreeView*>("m_pTableViewElectrical")->isVisible());
            if (strip == s_bodies) continue; // they stand below each other
            QTest::mouseClick(window->findChild<QWidget*>("btnBasicInfo"), Qt::LeftButton);
            QVERIFY(!window->findChild<QTreeView*>("m_pTableViewElectrical")->isVisible());
        }
        const auto* none = open(100501, person(), s_bodies)->findChild<QTreeView*>("m_pTableViewElectrical");
        QCOMPARE(none->property("blankText").toString(), QString("None"));
        QVERIFY(none->isHeaderHidden());
    }

    void attributesThatTheSettingsHideAreNotInTheWindow()
    {
        AttributeConfigInfo settings;
        for (const bool isShown : {true, false}) {
            settings.AttributeForCarEnable = settings.AttributeForFaceEnable = isShown;
            m_dialog = listening(settings);
            const DetailWindow* window = open(100501, vehicle(), s_vehicles);
            QVERIFY(window);
            const auto first = window->findChildren<QLabel*>(QRegularExpression("^m_PropLabel1_"));
            QCOMPARE(first.value(0)->isVisible(), isShown);
            window = open(100101, capture(), s_faces);
            QCOMPARE(window->findChild<CQuorixPropItem*>()->isVisible(), isShown);
        }
    }

    void aFaceThatWasFoundOnABodyOpensTheWindowOfTheBody()
    {
        const auto attributes = [&](const char* strip) {
            QStringList texts;
            for (const auto* item : open(100509, person(), strip)->findChildren<CQuorixPropItem*>())
                for (const auto* label : item->findChildren<QLabel*>())
                    if (label->isVisible()) texts += label->text();
            return texts;
        };
        const QStringList ofBody = attributes(s_bodies);
        QVERIFY(!ofBody.isEmpty());
        QCOMPARE(attributes(s_faces), ofBody);
    }

    void phonesThatTheSettingsHideAreNotListed()
    {
        AttributeConfigInfo settings;
        settings.AttributeForOther = 0;
        m_dialog = listening(settings);
        const DetailWindow* window = open(100501, withPhone(vehicle()), s_vehicles);
        QVERIFY(window);
        QCOMPARE(window->findChild<QTreeView*>("m_pTableViewElectrical")->model()->rowCount(), 0);
    }

    void scenesOpenLarger()
    {
        IntelAlarmInfoStruct car = vehicle(), event = smart(2), withoutScene = capture();
        car.IntelAlarmVehicleInfoList[0].bkPic = event.VCASmart.bkPic = picture(Qt::magenta);
        withoutScene.IntelAlarmFaceInfoList[0].bkPic = protocol::AlarmPictureInfo();
        const struct {
            int32_t eventType;
            IntelAlarmInfoStruct alarm;
            const char *strip, *picture;
            QString scene; // its colour
        } rows[] = {
            {100103, everything(), s_faces, "m_pImageLabel", "#00ff00"},
            {100103, everything(), s_faces, "m_pContrastImageLabel", "-"}, // of the library
            {100506, everything(), s_faces, "m_pImageLabel", "#00ff00"},
            {100101, capture(), s_faces, "m_pImageLabel", "#00ff00"},
            {100101, withPhone(capture()), s_faces, "m_pImageLabel", "#00ff00"},
            {100101, withoutScene, s_faces, "m_pImageLabel", "-"},
            {100509, person(), s_faces, "m_pImageLabel", "#00ff00"},
            {100509, person(), s_faces, "m_pContrastImageLabel", "#ffff00"},
            {100509, person(), s_bodies, "m_pImageLabel", "#ffff00"},
            {100501, car, s_vehicles, "m_pImageLabel", "#ff00ff"},
            {901, event, s_vehicles, "m_pImageLabel", "#ff00ff"},
        };
        for (const auto& row : rows) {
            DetailWindow* window = open(row.eventType, row.alarm, row.strip);
            QVERIFY(window);
            auto* view = window->findChild<QWidget*>(row.picture);
            QTest::mouseClick(view, Qt::RightButton);
            QVERIFY(!window->findChild<SceneWindow*>());
            for (int i = 0; i < 2; ++i) QTest::mouseClick(view, Qt::LeftButton);
            QVERIFY(window->findChildren<SceneWindow*>().size() <= 1);
            auto* scene = window->findChild<SceneWindow*>();
            QCOMPARE(scene ? colour(scene, "m_pImageLabel") : "-", row.scene);
            QVERIFY(!scene || scene->width() > window->width());
            delete scene;
            view->setFocus();
            QTest::keyClick(view, Qt::Key_Shift);
            QVERIFY(!window->findChild<SceneWindow*>());
            QTest::keyClick(view, Qt::Key_Return);
            QCOMPARE(window->findChildren<SceneWindow*>().size(), row.scene == "-" ? 0 : 1);
            QCOMPARE(view->focusPolicy() == Qt::NoFocus, row.scene == "-"); // Tab passes what Enter can't open
            window->close();
            QTRY_VERIFY(windows().isEmpty());
        }
    }

    void escapeClosesTheTopmostWindow()
    {
        const QPointer<DetailWindow> match = moveTo({20, 100}, open(100103, everything(), s_faces));
        QVERIFY(open(100501, vehicle(), s_vehicles));
        QTRY_VERIFY(match && !match->isActiveWindow());
        const auto pressEscape = [](QWidget* window) { QTest::keyPress(window->windowHandle(), Qt::Key_Escape); };
        m_dialog->activateWindow();
        QTRY_VERIFY(m_dialog->isActiveWindow());
        pressEscape(m_dialog.get());
        QTRY_COMPARE(windows(), QList<DetailWindow*>{match});

        QTest::mouseClick(match->findChild<QWidget*>("m_pImageLabel"), Qt::LeftButton);
        const QPointer<SceneWindow> scene = match->findChild<SceneWindow*>();
        QTRY_VERIFY(scene && scene->isActiveWindow());
        match->activateWindow(); // the scene stays above it
        QTRY_VERIFY(match->isActiveWindow());
        pressEscape(m_dialog.get());
        QTRY_VERIFY(!scene);
        QVERIFY(match && match->isVisible());
        pressEscape(match);
        QTRY_VERIFY(!match);
        QVERIFY(m_dialog->isActiveWindow());
        pressEscape(m_dialog.get());
        QVERIFY(m_dialog->isVisible());

        moveTo({20, 100}, open(100103, everything(), s_faces));
        QVERIFY(open(100501, vehicle(), s_vehicles));
        for (int i = 0; i < 2; ++i) pressEscape(m_dialog.get()); // faster than a window goes
        QVERIFY(windows().isEmpty());
    }

    void twoWindowsStandBesideEachOther() // to be compared
    {
        for (const QRect screen : {QRect(0, 0, 1366, 768), QRect(0, 0, 1920, 1080)}) {
            m_dialog->SetScreenGeometry(screen, screen);
            DetailWindow* match = open(100103, everything(), s_faces);
            QVERIFY(match->geometry().right() < m_dialog->findChild<QWidget*>(s_faces)->mapToGlobal({}).x());
            const DetailWindow* body = open(100509, person(), s_bodies);
            QVERIFY(screen.contains(match->geometry().united(body->geometry())));
            QVERIFY(!match->geometry().intersects(body->geometry()));
            QVERIFY(qAbs(match->geometry().center().y() - body->geometry().center().y()) <= 1);
            delete match;
            match = open(100103, everything(), s_faces);
            QVERIFY(!match->geometry().intersects(body->geometry()));
            qDeleteAll(windows());
        }
        const DetailWindow* match = moveTo({300, 100}, open(100103, everything(), s_faces));
        QVERIFY(open(100509, person(), s_bodies));
        QCOMPARE(match->pos(), QPoint(300, 100));
        const QRect smaller(0, 0, 1366, 768);
        m_dialog->SetScreenGeometry(smaller, smaller);
        QCOMPARE(windows().size(), 2);
        for (const DetailWindow* window : windows()) {
            QVERIFY(smaller.contains(window->geometry()));
            QVERIFY(window->width() < smaller.width() / 2);
        }
    }

    void oneWindowOfEachKindStaysOpen()
    {
        using Windows = QList<DetailWindow*>;
        DetailWindow* match = open(100103, everything(), s_faces);
        DetailWindow* car = open(100501, vehicle(), s_vehicles);
        DetailWindow* stranger = open(100506, everything(), s_faces);
        QCOMPARE(windows(), Windows({match, car, stranger}));
        const QRect title(match->pos(), QSize(match->width() / 2, 40)); // can be read, and clicked
        QVERIFY(!car->geometry().intersects(title) && !stranger->geometry().intersects(title));

        DetailWindow* nextCar = open(100501, vehicle(), s_vehicles);
        QCOMPARE(windows(), Windows({match, stranger, nextCar}));
        DetailWindow* body = open(100509, person(), s_faces); // with a face: the window of a match
        QCOMPARE(windows(), Windows({stranger, nextCar, body}));
    }

    void theFaceIsHandedOn()
    {
        QImage image = plain({160, 90}, Qt::blue);
        QPainter(&image).fillRect(40, 18, 16, 27, Qt::cyan);
        QImage near = plain({160, 90}, Qt::red);
        QPainter(&near).fillRect(40, 18, 16, 27, Qt::cyan); // where the scene has its target
        protocol::AlarmPictureInfo scene = encoded(image), closeUp = encoded(near), none;
        scene.PictureRectList.emplace_back(0.25, 0.2, 0.1, 0.3);
        protocol::AlarmPictureInfo whole = scene;
        whole.PictureRectList.clear();
        const struct {
            protocol::AlarmPictureInfo closeUp, scene;
            QString expected; // the colours at the edge and in the middle of what is offered to the library
        } rows[] = {
            {closeUp, scene, "#ff0000 #ff0000"},
            {none, scene, "#00ffff #00ffff"},
            {none, whole, "#0000ff #0000ff"},
            {none, none, "nothing"},
        };
        for (const auto& row : rows) {
            IntelAlarmInfoStruct alarm = capture();
            alarm.IntelAlarmFaceInfoList[0].SubPic = row.closeUp;
            alarm.IntelAlarmFaceInfoList[0].bkPic = row.scene;
            const DetailWindow* window = open(100101, alarm, s_faces);
            QVERIFY(window);
            QString offered = "nothing";
            QPoint distance; // of the form from the middle of its window
            QTimer watch;
            connect(&watch, &QTimer::timeout, this, [&] {
                auto* enrolment = window->findChild<CAddFaceWnd*>();
                if (!enrolment || !enrolment->isVisible()) return;
                const auto* view = enrolment->findChild<CPictureWidget*>();
                const QImage image = view->pixmap(Qt::ReturnByValue).toImage();
                if (image.isNull()) return;
                const auto colour = [&](const QPoint& place) { // a cut-out is a JPEG
                    const QRgb pixel = image.pixel(place);
                    return QColor(qRed(pixel) / 128 * 255, qGreen(pixel) / 128 * 255, qBlue(pixel) / 128 * 255).name();
                };
                offered = colour({2, 2}) + " " + colour(image.rect().center());
                distance = enrolment->geometry().center() - window->geometry().center();
                enrolment->close();
            });
            watch.start(10);
            QTest::mouseClick(window->findChild<QPushButton*>("m_pAddBtn"), Qt::LeftButton);
            QCOMPARE(offered, row.expected);
            QVERIFY(distance.manhattanLength() <= 2);
            QCOMPARE(takeMessages().isEmpty(), offered != "nothing");
        }
    }

    void hintsDoNotLookLikeEntries()
    {
        for (QWidget* field :
            std::initializer_list<QWidget*>{new KestGUIToolkit::CLineEdit, new KestGUIToolkit::CComboBox}) {
            const std::unique_ptr<QWidget> owner(field);
            field->setProperty("placeholderText", "Hint");
            const QImage image = field->grab().toImage();
            int brightest = 0;
            for (int x = 8; x < 40; ++x)
                for (int y = 4; y < image.height() - 4; ++y) brightest = qMax(brightest, qGray(image.pixel(x, y)));
            QVERIFY2(brightest > 100 && brightest < 170, field->metaObject()->className());
        }
    }

    void aFaceMayBeAddedToFurtherLibraries()
    {
        site::Site::Instance()->Change<site::FaceStore>("recorder", [](site::FaceStore& faces) {
            faces.isSupported = true;
            faces.libraries = {{"1", "Staff", "", {}, {}}};
        });
        DetailWindow* window = open(100101, capture(), s_faces);
        QVERIFY(window);
        for (size_t added = 1; added <= 2; ++added) {
            addFaceWhenAsked(window);
            QTest::mouseClick(window->findChild<QPushButton*>("m_pAddBtn"), Qt::LeftButton);
            QCOMPARE(site::Site::Instance()->Get<site::FaceStore>("recorder").libraries[0].persons.size(), added);
            QTRY_VERIFY(window->isActiveWindow()); // it has the keys again
        }
    }

    void whatIsTypedStaysOnAnotherScreen()
    {
        const DetailWindow* window = open(100101, capture(), s_faces);
        QVERIFY(window);
        bool stays = false;
        QTimer watch;
        connect(&watch, &QTimer::timeout, this, [&] {
            const QPointer<CAddFaceWnd> enrolment = window->findChild<CAddFaceWnd*>();
            if (!enrolment || !enrolment->isVisible()) return;
            watch.stop();
            m_dialog->SetScreenGeometry({0, 0, 1366, 768}, {0, 0, 1366, 768});
            stays = enrolment && enrolment->isVisible();
            if (enrolment) enrolment->close();
        });
        watch.start(10);
        QTest::mouseClick(window->findChild<QPushButton*>("m_pAddBtn"), Qt::LeftButton);
        QVERIFY(stays);
    }

    void theEnrolmentStandsAboveItsWindow()
    {
        struct : QObject { // without a window manager, the dialog that was raised last is the topmost one
            QObject* top = nullptr;
            bool eventFilter(QObject* object, QEvent* event) override
            {
                if (event->type() == QEvent::ZOrderChange && qobject_cast<QDialog*>(object)) top = object;
                return false;
            }
        } screen;
        qApp->installEventFilter(&screen);
        m_dialog->SetScreenGeometry({0, 0, 1366, 728}, {0, 0, 1366, 768}); // a small one
        DetailWindow* window = open(100101, capture(), s_faces);
        QVERIFY(window);
        for (int i = 0; i < 2; ++i) {
            QObject *opened = nullptr, *later = nullptr;
            const QRect besideMatches(0, 0, m_dialog->findChild<QWidget*>(s_faces)->mapToGlobal({}).x(), 768);
            bool isBeside = false;
            QTimer watch;
            connect(&watch, &QTimer::timeout, this, [&] {
                auto* enrolment = window->findChild<CAddFaceWnd*>();
                if (!enrolment || !enrolment->isActiveWindow()) return;
                opened = screen.top;
                isBeside = besideMatches.contains(enrolment->geometry());
                QEvent activated(QEvent::WindowActivate);
                QCoreApplication::sendEvent(window, &activated);
                later = screen.top;
                enrolment->close();
            });
            watch.start(10);
            QTest::mouseClick(window->findChild<QPushButton*>("m_pAddBtn"), Qt::LeftButton);
            QVERIFY(opened && opened == window->findChild<CAddFaceWnd*>());
            QCOMPARE(later, opened);
            QVERIFY(isBeside);
        }
    }

    void onlyCardsThatOpenSomethingLightUp()
    {
        AttributeConfigInfo settings;
        settings.ShowCar = false;
        settings.ShowSnap = true;
        m_dialog = listening(settings);
        raise(100509, person());
        for (const auto& [strip, opens] :
            {std::pair(s_faces, true), {s_bodies, true}, {"m_pScrollAreaRealSnap", false}}) {
            QTRY_VERIFY(!cards(*m_dialog, strip).isEmpty());
            AlarmCard* card = cards(*m_dialog, strip)[0];
            const QImage before = card->grab().toImage();
            card->findChild<QFrame*>(QString(), Qt::FindDirectChildrenOnly)->setAttribute(Qt::WA_UnderMouse);
            QCOMPARE(card->grab().toImage() != before, opens);
        }
    }

    void theClickedCardMayBePushedOut()
    {
        raise(100103, everything(), 1000);
        QTRY_COMPARE(cards(*m_dialog, s_faces).size(), 1);
        const QPointer<AlarmCard> card = cards(*m_dialog, s_faces)[0];
        QTest::mouseClick(card, Qt::LeftButton);
        delete card;
        for (int i = 0; i < 60; ++i) raise(100103, everything(), 2000);
        QTRY_COMPARE(windows().size(), 1);
        QCOMPARE(windows()[0]->GetContent().alarm->alarmTime, 1000);
        QCOMPARE(colour(windows()[0], "m_pImageLabel"), QColor(Qt::green).name());
    }

    void theDashboardTakesItsWindowsAlong()
    {
        moveTo({20, 100}, open(100103, everything(), s_faces));
        QVERIFY(open(100501, vehicle(), s_vehicles));
        QCOMPARE(windows().size(), 2);
        m_dialog->OnBtnCloseWnd();
        QVERIFY(windows().isEmpty());
        QTRY_VERIFY(cards(*m_dialog, s_faces).isEmpty());
        m_dialog->show();
        m_dialog->Alarms().StartAlarmListening();
        QVERIFY(open(100103, everything(), s_faces));
        m_dialog.reset(); // while a window is open
    }
};

QTEST_MAIN(DetailWindowTest)
#include "DetailWindowTest.moc"
