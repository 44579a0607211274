#include "Quorvex/ShowCard/SavedPictures.h"
#include "Quorvex/ShowCard/Face/SingleFacePropertyWid.h"
#include "Quorvex/ShowCard/Vehicle/VehiclePropertyWid.h"
#include <QDateTime>

namespace quorvex {

using protocol::AlarmPictureInfo;

namespace {

class Requests { // of one card
public:
    explicit Requests(const hubstore::IntelAlarmEventInfo& alarm)
        : m_folder(QString::fromStdString(alarm.cameraName)),
          m_time(QDateTime::fromSecsSinceEpoch(uint32_t(alarm.alarmTime)).toString("_yyyyMMddHHmmss_zzz"))
    {
    }

    void Add(const QString& name, const TargetPicture& target) // also without a picture, so that its lack is noticed
    {
        SavePicRequest request{m_folder, name + m_time, nullptr};
        if (target.picture) request.picture = target.picture->picBinary;
        if (target.isScene && !target.picture->PictureRectList.empty())
            request.crop = target.picture->PictureRectList[0];
        all.push_back(request);
    }
    void AddWhole(const QString& name, const AlarmPictureInfo& picture)
    {
        if (HasData(picture)) Add(name, {&picture, false});
    }
    template <class Target> void AddTargetAndScene(const QString& type, const Target& target)
    {
        Add(type + "_Sub", FindTargetPicture(target.SubPic, target.bkPic));
        AddWhole(type + "_Bk", target.bkPic);
    }

    std::vector<SavePicRequest> all;

private:
    const QString m_folder, m_time;
};

void AddComparison(Requests& requests, const QString& type, const protocol::IntelAlarmFaceContrastInfo& comparison)
{
    const protocol::IntelAlarmFaceInfo& face = comparison.SnapFace;
    const TargetPicture target = FindTargetPicture(face.SubPic, face.bkPic);
    if (target.picture) requests.Add(type + (target.isScene ? "_Bk" : "_Snap"), target);
    if (target.picture && !target.isScene) requests.AddWhole(type + "_Bk", face.bkPic);
    const AlarmPictureInfo& library = comparison.IntelAlarmPeopleInfo.Pic;
    if (IsPresent(library)) requests.Add(type + "_Lib", {&library, false});
}

void AddFaceCapture(
    Requests& requests, const QString& type, const protocol::IntelAlarmFaceInfo& face, bool withAttributes)
{
    requests.Add(type + "Snap_Sub", FindTargetPicture(face.SubPic, face.bkPic));
    const bool isExcluded = withAttributes && face.bkPic.picBinary && face.bkPic.picBinary->excluded;
    if (!isExcluded) requests.AddWhole(type + "Snap_Bk", face.bkPic);
}

void AddFaceWithBody(Requests& requests, const QString& type, const CardContent& content)
{
    const protocol::IntelAlarmHumanInfo& human = *content.human;
    const QString faceType = GetTargetTypeName(TargetType::Face);
    requests.AddTargetAndScene(type, human);
    if (!human.FaceFromSamePic) requests.AddTargetAndScene(faceType, *content.face);
    else if (IsPresent(human.bkPic)) requests.Add(faceType + "_Sub", {&human.bkPic, true});
}

void AddVehicle(
    Requests& requests, const QString& type, const protocol::IntelAlarmVehicleInfo& vehicle, bool withAttributes)
{
    const QString plate = vehicle.Plate.empty() ? QString() : "_" + QString::fromStdString(vehicle.Plate);
    const TargetPicture target = FindTargetPicture(vehicle.SubPic, vehicle.bkPic);
    const bool isFramed = target.isScene && !vehicle.bkPic.PictureRectList.empty();
    if (!withAttributes || !target.isScene || isFramed) requests.Add(type + "_Sub" + plate, target);
    requests.AddWhole(type + "_Bk" + plate, vehicle.bkPic);

    const QString plateName = CVehiclePropertyWid::tr("LicensePlate") + plate;
    const AlarmPictureInfo& scene = vehicle.PlatebkPic;
    if (HasData(vehicle.PlateSubPic) && (!withAttributes || isFramed))
        requests.Add(plateName, {&vehicle.PlateSubPic, false});
    else if (HasData(scene) && !scene.PictureRectList.empty() && !scene.PictureRectList[0].IsEmpty())
        requests.Add(plateName, {&scene, true});
}

void AddSnapshot(Requests& requests, const CardContent& content)
{
    const protocol::IntelAlarmHumanInfo* human = content.human;
    requests.Add(SingleFacePropertyWid::tr("CapturedFaceAnalysis"),
        human && human->FaceFromSamePic ? FindTargetPicture(human->SubPic, human->bkPic)
                                        : FindTargetPicture(content.face->SubPic, content.face->bkPic));
}

} // namespace

std::vector<SavePicRequest> FindSavedPictures(const CardContent& content)
{
    const protocol::IntelAlarmInfoStruct& info = content.alarm->alarmInfo;
    const QString type = GetTargetTypeName(content.targetType);
    Requests requests(*content.alarm);
    switch (content.kind) {
    case CardKind::Match:
    case CardKind::Failed:
    case CardKind::Stranger: AddComparison(requests, type, info.FaceContrast); break;
    case CardKind::FaceWithBody: AddFaceWithBody(requests, type, content); break;
    case CardKind::FaceCapture: AddFaceCapture(requests, type, *content.face, content.withAttributes); break;
    case CardKind::Frequent:
        if (IsPresent(content.face->SubPic)) requests.Add(type + "_Snap", {&content.face->SubPic, false});
        break;
    case CardKind::Body: requests.AddTargetAndScene(type, *content.human); break;
    case CardKind::SmartBody:
    case CardKind::SmartVehicle: requests.Add(type + "_Sub", {&info.VCASmart.bkPic, false}); break;
    case CardKind::Vehicle: AddVehicle(requests, type, *content.vehicle, content.withAttributes); break;
    case CardKind::Snapshot: AddSnapshot(requests, content); break;
    }
    return requests.all;
}

} // namespace quorvex
