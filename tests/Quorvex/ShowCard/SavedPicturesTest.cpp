#include "Quorvex/CardKinds.h"
#include <QDateTime>
#include <QRegularExpression>
#include <QTest>

using quorvex::CardKind;

// An alarm with the pictures that a text names. Each has its own name as its bytes, and a rectangle of its own.
struct Alarm {
    std::shared_ptr<hubstore::IntelAlarmEventInfo> event = std::make_shared<hubstore::IntelAlarmEventInfo>();
    protocol::IntelAlarmHumanInfo human;
    protocol::IntelAlarmVehicleInfo vehicle;
    std::map<std::string, protocol::PictureRect> frames;

    explicit Alarm(const QStringList& content)
    {
        event->cameraName = "Door";
        event->alarmTime = QDateTime({2024, 1, 2}, {3, 4, 5}).toSecsSinceEpoch();
        protocol::IntelAlarmFaceContrastInfo& comparison = event->alarmInfo.FaceContrast;
        const std::pair<const char*, protocol::AlarmPictureInfo*> pictures[] = {{"face", &comparison.SnapFace.SubPic},
            {"faceScene", &comparison.SnapFace.bkPic}, {"library", &comparison.IntelAlarmPeopleInfo.Pic},
            {"body", &human.SubPic}, {"bodyScene", &human.bkPic}, {"car", &vehicle.SubPic},
            {"carScene", &vehicle.bkPic}, {"plate", &vehicle.PlateSubPic}, {"plateScene", &vehicle.PlatebkPic},
            {"smart", &event->alarmInfo.VCASmart.bkPic}};
        double x = 0;
        for (const auto& [name, picture] : pictures) {
            if (!content.contains(name)) continue;
            picture->guid = picture->picBinary->data = name;
            frames[name] = {x += 0.01, 0.2, 0.3, 0.4};
            if (!content.contains("unframed")) picture->PictureRectList = {frames[name], {0, 0, 1, 1}};
            if (content.contains("framedNowhere")) picture->PictureRectList = {protocol::PictureRect()};
        }
        comparison.SnapFace.bkPic.picBinary->excluded = content.contains("excluded");
        if (content.contains("samePicture")) human.FaceFromSamePic = true;
        if (content.contains("A1")) vehicle.Plate = "A1";
    }
};

class SavedPicturesTest : public QObject {
    Q_OBJECT

private slots:
    void requests()
    {
        const struct {
            CardKind kind;
            int targetType;
            const char* attributes;         // of the card: "+" with, "-" without, "+-" it makes no difference
            const char *content, *expected; // files with their pictures; [] is cut to the picture's first rectangle
        } cases[] = {
            {CardKind::Match, 2, "+-", "face faceScene library", "Face_Snap=face Face_Bk=faceScene Face_Lib=library"},
            {CardKind::Failed, 2, "+-", "face", "Face_Snap=face"},
            {CardKind::Stranger, 2, "+-", "faceScene", "Face_Bk=faceScene[]"},
            {CardKind::Match, 2, "+-", "library", "Face_Lib=library"},
            {CardKind::Match, 2, "+-", "", ""},

            {CardKind::FaceCapture, 2, "+-", "face faceScene", "FaceSnap_Sub=face FaceSnap_Bk=faceScene"},
            {CardKind::FaceCapture, 2, "+-", "faceScene", "FaceSnap_Sub=faceScene[] FaceSnap_Bk=faceScene"},
            {CardKind::FaceCapture, 2, "+-", "", "FaceSnap_Sub="},
            {CardKind::FaceCapture, 2, "+", "face faceScene excluded", "FaceSnap_Sub=face"},
            {CardKind::FaceCapture, 2, "-", "face faceScene excluded", "FaceSnap_Sub=face FaceSnap_Bk=faceScene"},
            {CardKind::Stranger, 2, "+-", "face faceScene excluded", "Face_Snap=face Face_Bk=faceScene"},

            {CardKind::FaceWithBody, 1, "+-", "face faceScene body bodyScene",
                "Human_Sub=body Human_Bk=bodyScene Face_Sub=face Face_Bk=faceScene"},
            {CardKind::FaceWithBody, 4, "+-", "bodyScene",
                "Non-motorVehicle_Sub=bodyScene[] Non-motorVehicle_Bk=bodyScene Face_Sub="},
            {CardKind::FaceWithBody, 1, "+-", "face body bodyScene samePicture",
                "Human_Sub=body Human_Bk=bodyScene Face_Sub=bodyScene[]"},
            {CardKind::FaceWithBody, 1, "+-", "face body samePicture", "Human_Sub=body"},

            {CardKind::Frequent, 2, "+-", "face faceScene", "Face_Snap=face"},
            {CardKind::Frequent, 2, "+-", "faceScene", ""},

            {CardKind::Body, 1, "+-", "body bodyScene", "Human_Sub=body Human_Bk=bodyScene"},
            {CardKind::Body, 5, "+-", "bodyScene unframed",
                "Non-motorVehicle_Sub=bodyScene Non-motorVehicle_Bk=bodyScene"},
            {CardKind::SmartBody, 1, "+-", "smart", "Human_Sub=smart"},
            {CardKind::SmartVehicle, 3, "+-", "smart", "MotorVehicle_Sub=smart"},

            {CardKind::Vehicle, 3, "+-", "car carScene plate plateScene A1",
                "MotorVehicle_Sub_A1=car MotorVehicle_Bk_A1=carScene LicensePlate_A1=plate"},
            {CardKind::Vehicle, 3, "+-", "car carScene plateScene",
                "MotorVehicle_Sub=car MotorVehicle_Bk=carScene LicensePlate=plateScene[]"},
            {CardKind::Vehicle, 3, "+-", "carScene plate",
                "MotorVehicle_Sub=carScene[] MotorVehicle_Bk=carScene LicensePlate=plate"},
            {CardKind::Vehicle, 3, "+", "carScene plateScene unframed", "MotorVehicle_Bk=carScene"},
            {CardKind::Vehicle, 3, "-", "carScene plateScene unframed",
                "MotorVehicle_Sub=carScene MotorVehicle_Bk=carScene"},
            {CardKind::Vehicle, 3, "+-", "carScene plateScene framedNowhere",
                "MotorVehicle_Sub=carScene MotorVehicle_Bk=carScene"},
            {CardKind::Vehicle, 3, "+-", "", "MotorVehicle_Sub="},

            {CardKind::Snapshot, 2, "+-", "face faceScene", "CapturedFaceAnalysis=face"},
            {CardKind::Snapshot, 2, "+-", "faceScene body bodyScene", "CapturedFaceAnalysis=faceScene[]"},
            {CardKind::Snapshot, 2, "+-", "face bodyScene samePicture", "CapturedFaceAnalysis=bodyScene[]"},
            {CardKind::Snapshot, 2, "+-", "body bodyScene", "CapturedFaceAnalysis=body"},
            {CardKind::Snapshot, 2, "+-", "", "CapturedFaceAnalysis="},
        };
        for (const auto& c : cases) {
            const Alarm alarm(QString(c.content).split(' '));
            for (const char variant : QByteArray(c.attributes)) {
                const quorvex::CardContent card{c.kind, alarm.event, &alarm.event->alarmInfo.FaceContrast.SnapFace,
                    &alarm.human, &alarm.vehicle, c.targetType, variant == '+'};
                QStringList found;
                for (const SavePicRequest& request : quorvex::FindCardKind(card.kind).findSavedPictures(card))
                    found << describe(request, alarm);
                QCOMPARE(c.content + (": " + found.join(' ')), c.content + QString(": ") + c.expected);
            }
        }
    }

private:
    static QString describe(const SavePicRequest& request, const Alarm& alarm)
    {
        const std::string picture = request.picture ? request.picture->data : "";
        QString text = request.folder + '/' + request.file + '=' + QString::fromStdString(picture);
        text.remove(QRegularExpression("^Door/|_20240102030405_000(?==)"));
        if (!request.crop.IsEmpty()) text += request.crop == alarm.frames.at(picture) ? "[]" : "[wrong]";
        return text;
    }
};

QTEST_MAIN(SavedPicturesTest)
#include "SavedPicturesTest.moc"
