/*
 * Ties each kind of card to fixed data: how the card is built and sized, what a click opens and
 * which pictures are kept. The strips look a kind up through FindCardKind and call the function
 * pointers of its row, so they need not know the concrete classes. A check at compile time makes
 * sure that the lookup finds a row for each kind below Count.
 */
#include "Quorvex/CardKinds.h"
#include "Quorvex/PersonFrequency/HFPDShowDetailWid.h"
#include "Quorvex/ShowCard/Face/CmpFailShowDetailWnd.h"
#include "Quorvex/ShowCard/Face/FaceNoPropWid.h"
#include "Quorvex/ShowCard/Face/FacePropertyWid.h"
#include "Quorvex/ShowCard/Face/FaceShowDeatilWid.h"
#include "Quorvex/ShowCard/Face/FaceSnapShowDetailWnd.h"
#include "Quorvex/ShowCard/Face/SingleFacePropertyWid.h"
#include "Quorvex/ShowCard/HFPD/HFPDNoPropShowWid.h"
#include "Quorvex/ShowCard/HFPD/HFPDShowWid.h"
#include "Quorvex/ShowCard/Object/HumanShowDeatilWid.h"
#include "Quorvex/ShowCard/Object/ObjNoPropWid.h"
#include "Quorvex/ShowCard/Object/ObjectPropertyWid.h"
#include "Quorvex/ShowCard/Vehicle/VehiclePropertyWid.h"
#include "Quorvex/ShowCard/Vehicle/VehicleWithDetailWnd.h"

namespace quorvex {

// The caller tells by comparing pointers whether the used card came back. When that is null or of
// another class, a new card is made and the used one stays as it was, so the caller still has to
// remove it.
template <class Card> static AlarmCard* Make(QWidget* parent, AlarmCard* used)
{
    Card* card = qobject_cast<Card*>(used);
    return card ? card : new Card(parent);
}
template <class Window> static DetailWindow* Open(QWidget* parent, const CardContent&) { return new Window(parent); }

static DetailWindow* OpenCapture(QWidget* parent, const CardContent& card)
{
    if (card.showElectricalInfo) return new CFaceShowDeatilWid(parent);
    return new CFaceSnapShowDetailWnd(parent);
}

static DetailWindow* OpenFrequentVisitor(QWidget* parent, const CardContent& card)
{
    const protocol::IntelAlarmFaceContrastInfo& comparison = card.alarm->alarmInfo.FaceContrast;
    const protocol::IntelAlarmPeopleInfo& person = comparison.IntelAlarmPeopleInfo;
    // Holds copies of both values, so that the window can ask even after the card's content is
    // gone.
    const auto ask = [deviceID = card.alarm->deviceID, index = comparison.RecordDataIndex] {
        return SearchRecordData(deviceID, index);
    };
    return new CHFPDShowDetailWid(
        parent, {person.Name, person.Phone, person.Sex, comparison.Occurrences, !person.Name.empty()}, ask);
}

// The strip multiplies this by the screen's width and cuts it to whole pixels: 0.171875 of 1920
// gives 330.
static double FindBodyWidth(const CardContent&) { return 0.171875; }
// Depends on the content, so two vehicle cards can differ in width; the strip fills a used card
// again only when the size is the same.
static double FindVehicleWidth(const CardContent& card) { return CVehiclePropertyWid::FindLayout(card).cardWidth; }
static double FindSnapshotWidth(const CardContent&) { return 0.09375; }

static constexpr CardLooks s_face{
    Strip::Faces, nullptr, {Make<CFacePropertyWid>, 0.2324074}, {Make<CFaceNoPropWid>, 0.16666667}};
static constexpr CardLooks s_frequent{
    Strip::Frequent, nullptr, {Make<CHFPDShowWid>, 0.2324074}, {Make<CHFPDNoPropShowWid>, 0.14814815}};
// No height is given, so it stays 0 and the strip takes its own: on a screen 1080 high,
// int(0.15925926 * 1080 - 10) = 162.
static constexpr CardLooks s_body{Strip::Humans, FindBodyWidth, {Make<CObjectPropertyWid>}, {Make<CObjNoPropWid>}};
static constexpr CardLooks s_vehicle{
    Strip::Vehicles, FindVehicleWidth, {Make<CVehiclePropertyWid>}, {Make<CVehiclePropertyWid>}};
static constexpr CardLooks s_snapshot{
    Strip::Snapshots, FindSnapshotWidth, {Make<SingleFacePropertyWid>}, {Make<SingleFacePropertyWid>}};

// Rows may stand in any order, since they are found by kind. FaceWithBody has the place of Match,
// and both smart kinds have that of their plain ones, so their windows replace each other.
// Snapshot has no window: test makeWindow before calling it.
static constexpr CardKindRow s_rows[] = {
    {CardKind::Match, s_face, Open<CFaceShowDeatilWid>, CardKind::Match, FindComparisonPictures},
    {CardKind::Failed, s_face, Open<CCmpFailShowDetailWnd>, CardKind::Failed, FindComparisonPictures},
    {CardKind::Stranger, s_face, Open<CCmpFailShowDetailWnd>, CardKind::Stranger, FindComparisonPictures},
    {CardKind::FaceWithBody, s_face, Open<CFaceShowDeatilWid>, CardKind::Match, FindFaceWithBodyPictures},
    {CardKind::FaceCapture, s_face, OpenCapture, CardKind::FaceCapture, FindFaceCapturePictures},
    {CardKind::Frequent, s_frequent, OpenFrequentVisitor, CardKind::Frequent, FindFrequentVisitorPictures},
    {CardKind::Body, s_body, Open<CHumanShowDeatilWid>, CardKind::Body, FindBodyPictures},
    {CardKind::SmartBody, s_body, Open<CHumanShowDeatilWid>, CardKind::Body, FindSmartEventPictures},
    {CardKind::Vehicle, s_vehicle, Open<CVehicleWithDetailWnd>, CardKind::Vehicle, FindVehiclePictures},
    {CardKind::SmartVehicle, s_vehicle, Open<CVehicleWithDetailWnd>, CardKind::Vehicle, FindSmartEventPictures},
    {CardKind::Snapshot, s_snapshot, nullptr, CardKind::Snapshot, FindSnapshotPictures},
};

static constexpr const CardKindRow* FindRow(CardKind kind)
{
    for (const CardKindRow& row : s_rows)
        if (row.kind == kind) return &row;
    return nullptr;
}
// Counts up from 0, so the kinds must be numbered without gaps and Count must stay last. A kind
// added before Count without a row stops the build.
static constexpr bool HasAllKinds()
{
    for (int kind = 0; kind < int(CardKind::Count); ++kind)
        if (!FindRow(CardKind(kind))) return false;
    return true;
}
static_assert(HasAllKinds(), "Each kind of card needs a row.");

// The result is not tested for null, so Count itself, or a number cast from outside the range,
// must not be passed.
const CardKindRow& FindCardKind(CardKind kind) { return *FindRow(kind); }

} // namespace quorvex
