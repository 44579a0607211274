/*
 * Shows the numeric codes of faces, people and riders as rows of text and icon. Two kinds of
 * constant tables drive it: an Attribute maps codes to texts and icons, a Line ties an attribute
 * to its bit in the user's mask and to the field that holds its code. The public functions pick
 * the lines, the record and the mask, and Show fills the rows from them. Captures that arrive as
 * texts are parsed into a face record first and then go the same way.
 */
#include "Quorvex/ShowCard/SetAttribute.h"
#include "Quorvex/Public/QuorixPropItem.h"
#include "Quorvex/Setup/AttributeConfigInfo.h"
#include "Quorvex/ShowCard/AttributeTexts.h"
#include <QCoreApplication>
#include <algorithm>

namespace quorvex {

namespace {
using Face = protocol::IntelAlarmFaceInfo;
using Human = protocol::IntelAlarmHumanInfo;

// The default folder of a value. The tables name the other one for values that say something is
// absent, and ShowValue takes it for unknown codes.
constexpr char s_selected[] = ":/QuorletPropSel/Images/Quorvex/PropertySelect/";
constexpr char s_normal[] = ":/QuorletPropNor/Images/Quorvex/PropertyNormal/";

// A place that a table leaves empty has code 0 and a null text. The null text is what marks it as
// empty, because 0 can be a real code.
struct Value {
    int code = 0;
    const char* text = nullptr;
    const char* icon = nullptr;
    const char* folder = s_selected;
};

// Nine places are what the longest table, ageGroup, needs; a longer one has to raise the number.
struct Attribute { // codes that are not listed are unknown
    const char* unknownIcon;
    Value values[9];
};

// Returns a changed copy, so the original table stays as it is. A code that isn't listed changes
// nothing, and code 0 would also overwrite the empty places.
constexpr Attribute With(Attribute attribute, Value other) // in place of the value of its code
{
    for (Value& value : attribute.values)
        if (value.code == other.code) value = other;
    return attribute;
}

// The tables hold keys, as a translation can't be known at compile time. QT_TR_NOOP marks them for
// the tools, and ShowValue translates them when a row is filled.
struct Attributes { // a class, so that the tools for translators know whose texts these are
    Q_DECLARE_TR_FUNCTIONS(quorvex::CSetAttribute)

public:
    static constexpr Attribute gender{"gender_unknow.svg",
        {
            {1, QT_TR_NOOP("Male"), "male_sel.svg"},
            {2, QT_TR_NOOP("Female"), "female_sel.svg"},
        }};
    static constexpr Attribute glasses{"glasses_unknow.svg",
        {
            {1, QT_TR_NOOP("WearGlasses"), "glasses_sel.svg"},
            {2, QT_TR_NOOP("DontWearGlassesmIlCdjmf"), "glasses_nor.svg", s_normal},
            {3, QT_TR_NOOP("WithSunglasses"), "darkGlass_sel.svg"},
        }};
    static constexpr Attribute mask{"mask_unknow.svg",
        {
            {1, QT_TR_NOOP("NoGauzeMask"), "mask_nor.svg", s_normal},
            {2, QT_TR_NOOP("WithGauzeMask"), "mask_sel.svg"},
        }};
    // The codes have a gap: 3 isn't listed and is shown as unknown.
    static constexpr Attribute hat{"hat_unknow.svg",
        {
            {1, QT_TR_NOOP("DontWearAHatsatafxnG"), "hat_nor.svg", s_normal},
            {2, QT_TR_NOOP("WearingHat"), "hat_sel.svg"},
            {4, QT_TR_NOOP("WearAHelmetvCkgZAKV"), "hat_helmet.svg"},
        }};
    // Differs from hat in the text of code 2 alone: "WearAHat" for faces, "WearingHat" for bodies.
    static constexpr Attribute faceHat = With(hat, {2, QT_TR_NOOP("WearAHat"), "hat_sel.svg"});
    static constexpr Attribute ageGroup{"ageG_unknow.svg",
        {
            {1, QT_TR_NOOP("Teenage"), "ageG_child_sel.svg"},
            {2, QT_TR_NOOP("Youth"), "ageG_young_sel.svg"},
            {3, QT_TR_NOOP("Middle-aged"), "ageG_middle_sel.svg"},
            {4, QT_TR_NOOP("Elderly"), "ageG_old_sel.svg"},
            {5, QT_TR_NOOP("Infant"), "ageG_infant_sel .svg"},
            {6, QT_TR_NOOP("Child"), "ageG_kid_sel.svg"},
            {7, QT_TR_NOOP("Teenagers"), "ageG_teenager_sel.svg"},
            {8, QT_TR_NOOP("Adult"), "ageG_prime_sel.svg"},
            {9, QT_TR_NOOP("MiddleAndOldAge"), "ageG_middleAged_sel.svg"},
        }};
    static constexpr Attribute riderAgeGroup = With(ageGroup, {5, QT_TR_NOOP("Infant"), "ageG_infant_sel.svg"});
    static constexpr Attribute tops{"tops_unknow.svg",
        {
            {1, QT_TR_NOOP("WithShortSleeves"), "short_Sleeve_sel.svg"},
            {2, QT_TR_NOOP("LongSleeve"), "long_Sleeve_sel.svg"},
        }};
    static constexpr Attribute bottoms{"bottoms_unknow.svg",
        {
            {1, QT_TR_NOOP("Shorts"), "short_trousers_sel.svg"},
            {2, QT_TR_NOOP("Trousers"), "long_trousers_sel.svg"},
            {3, QT_TR_NOOP("TheSkirt"), "skirt_sel.svg"},
        }};
    static constexpr Attribute backpack{"bag_unknow.svg",
        {
            {1, QT_TR_NOOP("DontPackbtojhxBo"), "bag_nor.svg", s_normal},
            {2, QT_TR_NOOP("Backpack"), "bag_sel.svg"},
        }};
    static constexpr Attribute things{"thing_unknow.svg",
        {
            {1, QT_TR_NOOP("DontCarryAnythingoAwudHDj"), "thing_nor.svg", s_normal},
            {2, QT_TR_NOOP("Handbag"), "thing_sel.svg"},
        }};
    static constexpr Attribute hair{"hair_unknow.svg",
        {
            {1, QT_TR_NOOP("ShortHair"), "short_hair_sel.svg"},
            {2, QT_TR_NOOP("LongHair"), "long_hair_sel.svg"},
        }};
    static constexpr Attribute riding{"isbike_unknow.svg",
        {
            {1, QT_TR_NOOP("DontRideABikesmwkuBrc"), "isbike_nor.svg", s_normal},
            {2, QT_TR_NOOP("Riding"), "isbike_sel.svg"},
        }};
    static constexpr Attribute riders{"bike_unknow.svg",
        {
            {1, QT_TR_NOOP("Single"), "bike_single_sel.svg"},
            {2, QT_TR_NOOP("Multitude"), "bike_multi_sel.svg"},
        }};
    // The code is a truth value here, so 0 is known and means the first entry. In the other tables
    // 0 isn't listed and ends up as unknown.
    static constexpr Attribute cycle{"isbike_unknow.svg",
        {
            {false, QT_TR_NOOP("Tumbrel"), "isTwoWheel_sel.svg"},
            {true, QT_TR_NOOP("Tricycle"), "isThreeWheel_sel.svg"},
        }};
};
using A = Attributes;

// One row that a record can fill. The order of the lines in a table is the order of the rows on
// the card, whatever the values of their bits.
template <class Record> struct Line {
    uint32_t bit;               // in the mask of the chosen attributes
    const Attribute* attribute; // null: a number
    int (*code)(const Record&);
    int (*colour)(const Record&) = nullptr;
    uint32_t AttrDisplayConfig::*only = nullptr; // of the targets that have this mask
};

// Makes a plain function out of a field, so that its address fits into a constant table. The field
// is converted to int on return.
template <auto member, class Record> int Get(const Record& record) { return record.*member; }

// If more attributes are chosen than there are rows, the last lines of this table are the ones
// that drop out.
constexpr Line<Face> s_face[] = {
    {0x400000, nullptr, Get<&Face::age>},
    {0x20, &A::gender, Get<&Face::Sex>},
    {0x4, &A::glasses, Get<&Face::Glass>},
    {0x4000, &A::mask, Get<&Face::Mask>},
    {0x8, &A::ageGroup, Get<&Face::AgeGroup>},
    {0x100, &A::faceHat, Get<&Face::Hat>},
};

// Has just the fields that BuildFaceTextPropItems parses; a line for another field would show a
// default as if it had been reported. The bits are those of s_face.
constexpr Line<Face> s_capture[] = {
    {0x8, &A::ageGroup, Get<&Face::AgeGroup>},
    {0x20, &A::gender, Get<&Face::Sex>},
    {0x4, &A::glasses, Get<&Face::Glass>},
    {0x4000, &A::mask, Get<&Face::Mask>},
};

// These do two jobs: they name the mask to test, and Show compares them with "only" to tell people
// from riders.
constexpr auto s_person = &AttrDisplayConfig::AttributeForPerson, s_rider = &AttrDisplayConfig::AttributeForBike;
// People and riders share this table. Bit 0x8 stands in it twice, but "only" lets one of the two
// lines through. With the mask 0x100008 a rider gets the rows riders and riderAgeGroup, a person
// just ageGroup.
constexpr Line<Human> s_human[] = {
    {0x1, &A::tops, Get<&Human::LongShirt>, Get<&Human::UpColor>},
    {0x2, &A::bottoms, Get<&Human::TrousersType>, Get<&Human::DownColor>},
    {0x20, &A::gender, Get<&Human::Sex>},
    {0x4, &A::glasses, Get<&Human::Glass>},
    {0x40, &A::backpack, Get<&Human::Bag>},
    {0x80, &A::things, Get<&Human::Things>},
    {0x100, &A::hat, Get<&Human::Hat>},
    {0x4000, &A::mask, Get<&Human::Mask>},
    {0x8000, &A::hair, Get<&Human::LongHair>},
    {0x10, &A::riding, Get<&Human::Ride>, nullptr, s_person},
    {0x200000, &A::cycle, Get<&Human::ThreeWheel>, nullptr, s_rider},
    {0x100000, &A::riders, Get<&Human::MultiRider>, nullptr, s_rider},
    {0x8, &A::ageGroup, Get<&Human::AgeGroup>, nullptr, s_person},
    {0x8, &A::riderAgeGroup, Get<&Human::AgeGroup>, nullptr, s_rider},
};

void ShowNumber(CQuorixPropItem* row, int number)
{
    // An age of 0 counts as unknown. The number is passed on even so, which clears one that the
    // row showed earlier.
    const bool known = number != 0;
    row->SetAttribute(Attributes::tr("Age"), known);
    row->SetIcon(known ? QString() : QStringLiteral(":/others/Images/Quorvex/others/unknown.svg"), known);
    row->SetNumber(number);
}

void ShowValue(CQuorixPropItem* row, const Attribute& attribute, int code, int colour)
{
    // Without the test of the text, code 0 would find an empty place and its null text and icon
    // would be used. With it, code 0 is unknown for gender and a real value for cycle.
    const auto value = std::find_if(std::begin(attribute.values), std::end(attribute.values),
        [code](const Value& v) { return v.text && v.code == code; });
    const bool known = value != std::end(attribute.values);
    row->SetAttribute(known ? Attributes::tr(value->text) : Attributes::tr("Unknown"), known);
    row->SetIcon(known ? QLatin1String(value->folder) + QLatin1String(value->icon)
                       : QLatin1String(s_normal) + QLatin1String(attribute.unknownIcon),
        known);
    row->SetNumber(0); // the row may have shown one before
    // An unknown value gets colour 0 even if the record names a colour, so a row that is used
    // again doesn't keep its old one.
    row->ColorStyleSheet(known ? colour : 0);
}

// Takes the lines whose bit is set in the given mask and puts them into the rows without gaps.
// With the mask 0x24, s_face gives gender in the first row and glasses in the second, and the rest
// are hidden.
template <class Record, size_t count> void Show(const Line<Record> (&lines)[count], const Record& record,
    const AttrDisplayConfig& config, uint32_t AttrDisplayConfig::*mask, const CSetAttribute::Rows& rows)
{
    size_t used = 0;
    for (const Line<Record>& line : lines) {
        // Must come before a row is taken, or the index would run past the end of rows.
        if (used == rows.size()) break;
        // A line is left out if the user hasn't chosen it, or if it is meant for the other kind of
        // target.
        if (!(config.*mask & line.bit) || (line.only && line.only != mask)) continue;
        CQuorixPropItem* row = rows[used++];
        if (line.attribute) ShowValue(row, *line.attribute, line.code(record), line.colour ? line.colour(record) : 0);
        else ShowNumber(row, line.code(record));
    }
    // Covers all rows, also the filled ones, since an earlier record may have hidden them. An
    // empty mask hides every row.
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->SetPictureVisible(i < used);
}
} // namespace

void CSetAttribute::BuildFacePropItems(const Face& face, const AttrDisplayConfig& config, const Rows& rows)
{
    Show(s_face, face, config, &AttrDisplayConfig::AttributeForFace, rows);
}

void CSetAttribute::BuildPersonPropItems(const Human& human, const AttrDisplayConfig& config, const Rows& rows)
{
    Show(s_human, human, config, s_person, rows);
}

// Reads the same table as BuildPersonPropItems. Passing s_rider selects both the riders' mask and
// the lines that are theirs alone.
void CSetAttribute::BuildHumanPropItems(const Human& human, const AttrDisplayConfig& config, const Rows& rows)
{
    Show(s_human, human, config, s_rider, rows);
}

void CSetAttribute::BuildFaceTextPropItems(const std::vector<Featurix::HFPDSearchFaceResult::Item>& captures,
    const AttrDisplayConfig& config, const Rows& rows)
{
    // Leaves the rows as they are: they are neither filled nor hidden.
    if (captures.empty()) return;
    Face face;
    // The parsed codes must be those of the tables above, because Show looks them up like the
    // codes of an alarm.
    face.AgeGroup = ParseAgeGroup(captures[0].age);
    face.Sex = ParseGender(captures[0].gender);
    face.Glass = ParseGlasses(captures[0].glasses);
    face.Mask = ParseMask(captures[0].mask);
    Show(s_capture, face, config, &AttrDisplayConfig::AttributeForFace, rows);
}

} // namespace quorvex
