/*
 * Turns a card into the list of pictures to write to disk, with folder, file name and an optional
 * crop. A Find function makes one Requests object, which fixes the folder, the time at the end of
 * the names and the usual prefix, and adds pictures to it in the order of writing. The alarm of
 * the card must be set, as must the human, face or vehicle that a function reads. Nothing is saved
 * here; the caller gets the list.
 */
#include "Quorvex/ShowCard/SavedPictures.h"
#include "Quorvex/ShowCard/Face/SingleFacePropertyWid.h"
#include "Quorvex/ShowCard/Vehicle/VehiclePropertyWid.h"
#include <QDateTime>
#include <QLocale>

namespace quorvex {

using protocol::AlarmPictureInfo;

namespace {
class Requests { // of one card
public:
    // Built from whole seconds, so the milliseconds come out as 000: a local time of 14:07:09 on 5
    // March 2024 gives "_20240305140709_000". The C locale keeps the digits the same in every
    // language.
    explicit Requests(const CardContent& card)
        : type(GetTargetTypeName(card.targetType)), m_folder(QString::fromStdString(card.alarm->cameraName)),
          m_time(QLocale::c().toString(
              QDateTime::fromSecsSinceEpoch(uint32_t(card.alarm->alarmTime)), "_yyyyMMddHHmmss_zzz"))
    {
    }

    // Also without a picture, so that its lack is noticed.
    void Add(const QString& name, const TargetPicture& target)
    {
        SavePicRequest request{m_folder, name + m_time, nullptr};
        if (target.picture) request.picture = target.picture->picBinary;
        // A close-up already is the target, so a crop is set for a scene alone, from its first
        // rectangle. Whoever passes isScene must pass a picture too, as it is read here without a
        // test.
        if (target.isScene && !target.picture->PictureRectList.empty())
            request.crop = target.picture->PictureRectList[0];
        all.push_back(request);
    }
    void AddWhole(const QString& name, const AlarmPictureInfo& picture)
    {
        // Without data there is no request at all, unlike in Add. The false keeps the scene
        // uncropped even if it lists rectangles.
        if (HasData(picture)) Add(name, {&picture, false});
    }
    template <class Target> void AddTargetAndScene(const QString& name, const Target& target)
    {
        // This request is made even when no picture was found. If the scene had to stand in for
        // the close-up, it is saved twice: cropped here and whole below.
        Add(name + "_Sub", FindTargetPicture(target.SubPic, target.bkPic));
        AddWhole(name + "_Bk", target.bkPic);
    }

    const QString type; // of the target, with which most names begin
    SavedPictures all;

private:
    const QString m_folder, m_time;
};
}

SavedPictures FindComparisonPictures(const CardContent& card)
{
    Requests requests(card);
    const protocol::IntelAlarmFaceContrastInfo& comparison = card.alarm->alarmInfo.FaceContrast;
    const protocol::IntelAlarmFaceInfo& face = comparison.SnapFace;
    const TargetPicture target = FindTargetPicture(face.SubPic, face.bkPic);
    // A target that comes out of the scene takes the "_Bk" name itself, so the next line adds the
    // whole scene just for a close-up. Otherwise two requests would have the same name.
    if (target.picture) requests.Add(requests.type + (target.isScene ? "_Bk" : "_Snap"), target);
    if (target.picture && !target.isScene) requests.AddWhole(requests.type + "_Bk", face.bkPic);
    const AlarmPictureInfo& library = comparison.IntelAlarmPeopleInfo.Pic;
    if (IsPresent(library)) requests.Add(requests.type + "_Lib", {&library, false});
    return requests.all;
}

SavedPictures FindFaceWithBodyPictures(const CardContent& card)
{
    Requests requests(card);
    const protocol::IntelAlarmHumanInfo& human = *card.human;
    const QString faceType = GetTargetTypeName(TargetType::Face);
    requests.AddTargetAndScene(requests.type, human);
    // When the face comes from the body's picture, the body's scene is used for it and card.face
    // isn't read.
    if (!human.FaceFromSamePic) requests.AddTargetAndScene(faceType, *card.face);
    else if (IsPresent(human.bkPic)) requests.Add(faceType + "_Sub", {&human.bkPic, true});
    return requests.all;
}

SavedPictures FindFaceCapturePictures(const CardContent& card)
{
    Requests requests(card);
    const protocol::IntelAlarmFaceInfo& face = *card.face;
    requests.Add(requests.type + "Snap_Sub", FindTargetPicture(face.SubPic, face.bkPic));
    // HasData has to come first, since picBinary is followed right after it. The mark counts just
    // for cards with attributes.
    const bool isExcluded = card.withAttributes && HasData(face.bkPic) && face.bkPic.picBinary->excluded;
    if (!isExcluded) requests.AddWhole(requests.type + "Snap_Bk", face.bkPic);
    return requests.all;
}

SavedPictures FindFrequentVisitorPictures(const CardContent& card)
{
    Requests requests(card);
    // No scene stands in here: without a close-up the list stays empty.
    if (IsPresent(card.face->SubPic)) requests.Add(requests.type + "_Snap", {&card.face->SubPic, false});
    return requests.all;
}

SavedPictures FindBodyPictures(const CardContent& card)
{
    Requests requests(card);
    requests.AddTargetAndScene(requests.type, *card.human);
    return requests.all;
}

SavedPictures FindSmartEventPictures(const CardContent& card)
{
    Requests requests(card);
    requests.Add(requests.type + "_Sub", {&card.alarm->alarmInfo.VCASmart.bkPic, false});
    return requests.all;
}

SavedPictures FindVehiclePictures(const CardContent& card)
{
    Requests requests(card);
    const protocol::IntelAlarmVehicleInfo& vehicle = *card.vehicle;
    // The underscore belongs to the plate, so an unread plate leaves no trace in the name:
    // "_Sub_AB123" with one, "_Sub" without.
    const QString plate = vehicle.Plate.empty() ? QString() : "_" + QString::fromStdString(vehicle.Plate);
    const TargetPicture target = FindTargetPicture(vehicle.SubPic, vehicle.bkPic);
    // A scene without a rectangle can't be cropped and would equal the "_Bk" picture. Cards with
    // attributes leave it out, others keep it.
    const bool isWholeScene = target.isScene && target.picture->PictureRectList.empty();
    if (!card.withAttributes || !isWholeScene) requests.Add(requests.type + "_Sub" + plate, target);
    requests.AddWhole(requests.type + "_Bk" + plate, vehicle.bkPic);

    const QString plateName = CVehiclePropertyWid::tr("LicensePlate") + plate;
    const AlarmPictureInfo& scene = vehicle.PlatebkPic;
    // The plate's close-up wins. Its scene is taken only if it has a target to cut out.
    if (HasData(vehicle.PlateSubPic)) requests.Add(plateName, {&vehicle.PlateSubPic, false});
    else if (HasData(scene) && HasTarget(scene)) requests.Add(plateName, {&scene, true});
    return requests.all;
}

SavedPictures FindSnapshotPictures(const CardContent& card)
{
    Requests requests(card);
    requests.Add(SingleFacePropertyWid::tr("CapturedFaceAnalysis"), FindSnapshotPicture(card));
    return requests.all;
}

} // namespace quorvex
