/*
 * Describes a vehicle as "name: value" texts and as icons with a text. Two constant tables list
 * the attributes with their bits, and the two functions at the end walk through them, keep what is
 * chosen and translate it. The order of the results is that of the tables. A missing vehicle is
 * replaced by an empty record, so the lookups need no case of their own for it.
 */
#include "Quorvex/ShowCard/Vehicle/VehicleAttributes.h"
#include "PlayWindow/PlainText.h"
#include "Quorvex/ShowCard/Vehicle/VehiclePropertyWid.h"

namespace quorvex {

using Vehicle = protocol::IntelAlarmVehicleInfo;

namespace {

// The record is static because a reference to it is returned.
const Vehicle& OrUnknown(const Vehicle* vehicle)
{
    static const Vehicle unknown;
    return vehicle ? *vehicle : unknown;
}

QString Translate(const char* text) { return CVehiclePropertyWid::tr(text); }

QString OrUnknown(const std::string& text)
{
    return text.empty() ? Translate("Unknown") : KestPlayWindow::PlainText(text);
}

// Code 5 of the colours gives names[4], "Red". Codes below 1 or above the length of the table give
// "Unknown". New names belong at the end, as an insertion would shift the codes after it.
template <int count> QString Name(const char* const (&names)[count], int32_t code) // counted from 1
{
    return code >= 1 && code <= count ? Translate(names[code - 1]) : Translate("Unknown");
}

constexpr const char* s_types[] = {"LargeBus", "Truck", "TheCar", "TheVan", "LittleTruck", "Pedestrian", "Bicycle",
    "Tricycle", "SUVMPV", "Medium-SizeBus", "MotorVehicle", "Non-motorVehicle", "CompactCar", "Sub-CompactCar",
    "PickupTruck", "Bus"};
constexpr const char* s_colours[] = {"White", "Silver", "Gray", "Black", "Red", "DarkBlue", "Blue", "Yellow", "Green",
    "Brown", "Pink", "Purple", "DarkGrey", "Cyan", "Orange", "Mixture", "CivilBlack", "Other"};

struct TextAttribute {
    uint32_t bit;
    const char* name;
    QString (*value)(const Vehicle&);
};
// Has a name because FindVehicleTexts must be able to take this bit out of the mask.
constexpr uint32_t s_listName = 0x1000000;
constexpr TextAttribute s_texts[] = {
    {0x8, "VehicleType", [](const Vehicle& v) { return Name(s_types, v.CarType); }},
    {0x2, "VehicleBrand", [](const Vehicle& v) { return OrUnknown(v.Band); }},
    {0x1, "VehicleColor", [](const Vehicle& v) { return Name(s_colours, v.CarColor); }},
    {0x400000, "LicensePlateColor", [](const Vehicle& v) { return Name(s_colours, v.PlateColor); }},
    {0x800000, "PlateType", [](const Vehicle& v) { return OrUnknown(v.PlateType); }},
    {s_listName, "ListName", [](const Vehicle& v) { return OrUnknown(v.ListType); }},
};

// The icons and texts are indexed by the same row, so both must keep the order unknown, no, yes.
struct IconAttribute {
    uint32_t bit;
    int32_t Vehicle::*value;
    const char *icons[3], *texts[3]; // unknown, no, yes
};
constexpr IconAttribute s_icons[] = {
    {0x10, &Vehicle::SafeBelt, {"safebelt_unknow", "safebelt_not", "safebelt_sel"},
        {"Unknown", "NotWearingASeatBeltwSVdaaaM", "BuckledUp"}},
    {0x40, &Vehicle::Phone, {"phone_unknow", "phone_not", "phone_sel"}, {"Unknown", "NotOnThePhone", "MakeAPhoneCall"}},
    {0x80, &Vehicle::SunShield, {"sunshield_unknow", "sunshield_nor", "sunshield_sel"},
        {"Unknown", "WithoutTheVisorWYwYquf", "HaveAVisorVdxocaiL"}},
    {0x800, &Vehicle::Hanging, {"hang_unknow", "hang_not", "hang_sel"}, {"Unknown", "NoHangZRCniHkZ", "HaveAPendant"}},
};

VehicleIcon FindIcon(const IconAttribute& attribute, const Vehicle& vehicle)
{
    // Values other than 1 and 2 fall back to row 0, unknown. Just row 2 takes its icon from the
    // folder of selected ones, while "no" and "unknown" share the other folder.
    const int value = vehicle.*attribute.value, row = value == 1 || value == 2 ? value : 0;
    const QString folder = row == 2 ? QStringLiteral(":/QuorletPropSel/Images/Quorvex/PropertySelect/")
                                    : QStringLiteral(":/QuorletPropNor/Images/Quorvex/PropertyNormal/");
    return {folder + attribute.icons[row] + ".svg", Translate(attribute.texts[row]), row != 0};
}

} // namespace

QStringList FindVehicleTexts(uint32_t chosen, const Vehicle* vehicle)
{
    // Changes the local copy of the mask. The line is dropped here, where the other chosen
    // attributes stay and say "Unknown".
    if (!vehicle) chosen &= ~s_listName; // it is in no list
    QStringList texts;
    // With the mask 0x9 the type comes before the colour, though the colour has the lower bit.
    for (const TextAttribute& attribute : s_texts)
        if (chosen & attribute.bit) texts += Translate(attribute.name) + ": " + attribute.value(OrUnknown(vehicle));
    return texts;
}

std::vector<VehicleIcon> FindVehicleIcons(uint32_t chosen, const Vehicle* vehicle)
{
    std::vector<VehicleIcon> icons;
    // How many icons there are depends on the mask alone, not on the vehicle.
    // CVehiclePropertyWid::FindLayout relies on this when it counts them without one.
    for (const IconAttribute& attribute : s_icons)
        if (chosen & attribute.bit) icons.push_back(FindIcon(attribute, OrUnknown(vehicle)));
    return icons;
}

} // namespace quorvex
