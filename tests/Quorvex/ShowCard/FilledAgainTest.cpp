// Cards are filled again and again: each looks like a new one then, whatever it has shown before.
#include "KestGUIToolkit/File.h"
#include "KestGUIToolkit/Singletons.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/CardKinds.h"
#include "Quorvex/Pictures/PictureLoader.h"
#include "Quorvex/ShowCard/AlarmCard.h"
#include "Site/Host.h"
#include "Support/EncodedPicture.h"
#include <QTest>

using namespace quorvex;
using protocol::IntelAlarmInfoStruct;

static std::shared_ptr<hubstore::IntelAlarmEventInfo> makeAlarm(bool full) // else hardly anything is known
{
    auto alarm = std::make_shared<hubstore::IntelAlarmEventInfo>();
    alarm->cameraName = full ? "Main gate" : "Lift";
    alarm->alarmTime = full ? 1'000'000 : 2'000'000;
    IntelAlarmInfoStruct& info = alarm->alarmInfo;
    info.IntelAlarmHumanInfoList.resize(1);
    info.IntelAlarmVehicleInfoList.resize(1);
    if (!full) return alarm;

    protocol::IntelAlarmFaceContrastInfo& comparison = info.FaceContrast;
    comparison.Similarity = 0.9;
    comparison.Occurrences = 12;
    comparison.IntelAlarmPeopleInfo.Name = "Ann";
    comparison.IntelAlarmPeopleInfo.FDname = "Staff";
    comparison.IntelAlarmPeopleInfo.Prompt = "Greet her";
    comparison.IntelAlarmPeopleInfo.Pic = encoded(plain({40, 30}, Qt::cyan));
    comparison.SnapFace.SubPic = encoded(plain({30, 40}, Qt::red));
    comparison.SnapFace.Sex = comparison.SnapFace.Glass = comparison.SnapFace.AgeGroup = 2;
    protocol::IntelAlarmHumanInfo& human = info.IntelAlarmHumanInfoList[0];
    human.SubPic = encoded(plain({20, 60}, Qt::green));
    human.Sex = human.UpColor = human.LongShirt = 1;
    protocol::IntelAlarmVehicleInfo& vehicle = info.IntelAlarmVehicleInfoList[0];
    vehicle.SubPic = encoded(plain({60, 40}, Qt::blue));
    vehicle.Plate = "AB 123";
    vehicle.Band = "Volvo";
    vehicle.Phone = 2;
    info.VCASmart.bkPic = encoded(plain({60, 40}, Qt::yellow));
    info.IntelAlarmMEFInfoList.resize(1);
    info.IntelAlarmMEFInfoList[0].IMSI = "460";
    return alarm;
}

static CardContent makeContent(CardKind kind, const AlarmPointer& alarm, bool withAttributes)
{
    const IntelAlarmInfoStruct& info = alarm->alarmInfo;
    CardContent content{kind, alarm, &info.FaceContrast.SnapFace};
    if (kind == CardKind::FaceWithBody || kind == CardKind::Body) content.human = &info.IntelAlarmHumanInfoList[0];
    if (kind == CardKind::Vehicle) content.vehicle = &info.IntelAlarmVehicleInfoList[0];
    if (kind == CardKind::Vehicle || kind == CardKind::SmartVehicle) content.targetType = TargetType::Vehicle;
    content.withAttributes = withAttributes;
    content.showElectricalInfo = !info.IntelAlarmMEFInfoList.empty();
    return content;
}

class FilledAgainTest : public QObject {
    Q_OBJECT

    QWidget m_dashboard;

    static const CardForm& FindForm(const CardContent& content)
    {
        const CardLooks& looks = FindCardKind(content.kind).looks;
        return content.withAttributes ? looks.withAttributes : looks.plain;
    }
    std::unique_ptr<AlarmCard> fill(const CardContent& content, std::unique_ptr<AlarmCard> used)
    {
        std::unique_ptr<AlarmCard> card(FindForm(content).make(&m_dashboard, used.release()));
        if (card->GetSize().isEmpty()) card->setFixedSize(380, 250);
        card->Fill(content);
        card->show();
        return card;
    }
    static void waitForPictures() // until all are decoded
    {
        QCoreApplication::processEvents(); // whoever gets its place only now wants one
        const auto* work = KestGUIToolkit::CObjectSingleton<PictureLoader>::Instance()->findChild<QTimer*>();
        QTRY_VERIFY_WITH_TIMEOUT(!work->isActive(), 60'000);
    }

private slots:
    void initTestCase()
    {
        site::InstallLook();
        SetScreenClass(1920);
        m_dashboard.setStyleSheet(KestGUIToolkit::CFile::ReadAll(
            {"Quorvex.qss", "ShowCard.qss", "Screen1920.qss"}, ":/Quorvex/Qss/QuorixDetectionAlarm/"));
        m_dashboard.resize(400, 300);
        m_dashboard.show();
    }

    void looksLikeNew()
    {
        std::vector<CardContent> contents;
        for (const bool full : {true, false}) {
            const AlarmPointer alarm = makeAlarm(full);
            for (int kind = 0; kind <= int(CardKind::Snapshot); ++kind)
                for (const bool withAttributes : {true, false})
                    contents.push_back(makeContent(CardKind(kind), alarm, withAttributes));
        }
        struct Pair {
            CardContent before, after;
            std::unique_ptr<AlarmCard> used, fresh;
        };
        std::vector<Pair> pairs;
        for (const CardContent& before : contents)
            for (const CardContent& after : contents)
                if (FindForm(before).make == FindForm(after).make)
                    pairs.push_back({before, after, fill(before, nullptr), nullptr});
        QVERIFY(pairs.size() > 300);
        waitForPictures();
        for (Pair& pair : pairs) {
            pair.used = fill(pair.after, std::move(pair.used));
            pair.fresh = fill(pair.after, nullptr);
        }
        waitForPictures();
        for (const Pair& pair : pairs)
            QVERIFY2(pair.used->grab().toImage() == pair.fresh->grab().toImage(),
                qPrintable(QString("kind %1 after kind %2").arg(int(pair.after.kind)).arg(int(pair.before.kind))));
    }
};

QTEST_MAIN(FilledAgainTest)
#include "FilledAgainTest.moc"
