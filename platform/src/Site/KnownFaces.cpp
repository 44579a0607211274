/*
 * Turns an alarm about a face into a match when a library holds a picture of the same visitor.
 * Recognise chooses the face and searches the libraries, FindPictures gathers the pictures that
 * count as this face, and Describe translates the library's entry into the alarm's terms. Pictures
 * are compared by their whole data, not by likeness. Without a match the event stays as it was.
 */
#include "Site/KnownFaces.h"
#include "Featurix/FaceLibrary.h"
#include "Hubstore/AlarmEvent.h"
#include "Site/FaceStore.h"
#include "Site/Site.h"
#include <algorithm>
#include <set>

namespace site {
namespace {

// The alarm's own device comes first: Recognise stops at the first match, so its libraries take
// precedence.
std::vector<FaceStore> AllFaces(const std::string& firstDeviceID)
{
    std::vector<FaceStore> all{Site::Instance()->Get<FaceStore>(firstDeviceID)};
    for (const Device& device : Site::Instance()->Devices())
        if (device.id != firstDeviceID) all.push_back(Site::Instance()->Get<FaceStore>(device.id));
    return all;
}

// The pictures that a guard can have entered of this person: the alarm's own, and those of the visitor's captures.
std::set<std::string> FindPictures(const protocol::AlarmPictureInfo& face, const std::vector<FaceStore>& all)
{
    // The alarm's picture is in from the start, so the result is never empty; Recognise takes an
    // empty set as not yet gathered.
    std::set<std::string> names, pictures{face.picBinary->data};
    for (const FaceStore& faces : all)
        for (const Visitor& visitor : faces.visitors.people) {
            const auto isSeen = [&face](const Visit& visit) { return visit.face == face.url; };
            if (std::none_of(visitor.visits.begin(), visitor.visits.end(), isSeen)) continue;
            // One visit with the alarm's face brings in the others: if a visitor has the captures
            // a, b and c and the alarm shows b, a person entered with c is found.
            for (const Visit& visit : visitor.visits) names.insert(visit.face);
        }
    for (const std::string& name : names) pictures.insert(Site::Instance()->Picture(name));
    return pictures;
}

protocol::IntelAlarmPeopleInfo Describe(const Person& known, const FaceLibrary& library)
{
    const Featurix::FaceDataRecordCfg record(known.xml);
    protocol::IntelAlarmPeopleInfo person;
    person.Name = record.name;
    person.Sex = record.sex == "male" ? 1 : record.sex == "female" ? 2 : 0;
    // "1990-05-01T00:00:00" becomes "1990-05-01"; without a T the text stays whole.
    person.Birth = record.birthDate.substr(0, record.birthDate.find('T'));
    person.Phone = record.phone;
    for (const auto& [code, text] :
        {std::pair("ID", "ID card"), {"passportID", "Passport"}, {"officerID", "Officer ID"}, {"other", "Other"}})
        if (record.idType == code) person.CertType = text; // alarms tell it as people do
    person.CertNum = record.idNumber;
    for (const Featurix::PersonInfoExtendCfg& field : record.custom) {
        protocol::ExtendInfo& info = person.ExtendInfoList.emplace_back();
        info.tag = field.name;
        info.text = field.value;
    }
    person.FDname = library.name;
    person.FDID = library.id;
    person.FDThresh = 80;
    person.Pic.url = known.id;
    person.Pic.picBinary->data = known.picture;
    return person;
}

} // namespace

void Recognise(hubstore::IntelAlarmEventInfo& event)
{
    protocol::IntelAlarmInfoStruct& alarm = event.alarmInfo;
    // A copy, so the alarm is untouched until somebody is found.
    protocol::IntelAlarmFaceContrastInfo comparison = alarm.FaceContrast;
    const bool isCapture = comparison.SnapFace.SubPic.url.empty() && alarm.IntelAlarmFaceInfoList.size() == 1
        && alarm.IntelAlarmHumanInfoList.empty(); // else a card and a count of the body would be missing
    if (isCapture) comparison.SnapFace = alarm.IntelAlarmFaceInfoList[0];
    const protocol::AlarmPictureInfo& face = comparison.SnapFace.SubPic;
    if (face.url.empty() || !comparison.IntelAlarmPeopleInfo.Name.empty()) return; // nobody, or known already
    const std::vector<FaceStore> all = AllFaces(event.deviceID);
    std::set<std::string> pictures; // once somebody was entered
    for (const FaceStore& faces : all)
        for (const FaceLibrary& library : faces.libraries)
            for (const Person& person : library.persons) {
                // An alarm without picture data would otherwise match whoever has no picture.
                if (person.picture.empty()) continue;
                if (pictures.empty()) pictures = FindPictures(face, all);
                if (!pictures.count(person.picture)) continue;
                const int32_t match = 100103, failed = 100114, stranger = 100506;
                if (isCapture || event.eventType == failed || event.eventType == stranger) event.eventType = match;
                comparison.Similarity = .92;
                comparison.IntelAlarmPeopleInfo = Describe(person, library);
                // The single face already stands in the comparison, which as a copy outlives this
                // reset; the list of faces goes.
                if (isCapture) alarm = protocol::IntelAlarmInfoStruct();
                alarm.FaceContrast = comparison;
                return;
            }
}

} // namespace site
