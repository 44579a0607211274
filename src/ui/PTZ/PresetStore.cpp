/*
 * Provides the calls by which presets are read, reached, saved, renamed and cleared, in four
 * variants for the places where cameras keep them. PresetStore::Of picks the variant; the stores
 * hold no state, and the camera comes in with the connection given to each call. Methods that
 * change or steer something only return a function, which the caller sends later, so these
 * functions copy the presets and names they need. An empty function means that there is nothing to
 * send. An empty name stands for a preset that is not set.
 */
#include "ui/PTZ/PresetStore.h"
#include "Device/DeviceKinds.h"
#include "ui/PTZ/FishEyeModeCheck.h"
#include "ui/PTZ/PanelText.h"
#include <QTextCodec>
#include <array>

// A list told by the camera decides alone; the fixed ranges, ends included, hold only without one
// or when it is empty. So 40 is special by default, but not if the camera lists just 95.
bool CFishEyeModeCheck::IsSpecialPreset(int number, const Featurix::Preset& ability)
{
    const std::vector<int32_t>& list = ability.specialPresets;
    if (ability.hasSpecialList && !list.empty()) return std::find(list.begin(), list.end(), number) != list.end();
    return (number >= 33 && number <= 44) || (number >= 92 && number <= 105);
}

namespace KestPlayWindow {

QString PresetNameToQString(const char* name, QTextCodec* codec)
{
    // A name that fills the whole field has no terminating zero, so the search stops at the
    // field's size. A null name gives an empty string.
    const int length = name ? int(qstrnlen(name, sizeof NET_DVR_PRESET_NAME::name)) : 0;
    return codec ? codec->toUnicode(name, length) : QString::fromUtf8(name, length);
}

namespace {

using Presets = std::vector<PresetStruct>;
using Ability = Featurix::Preset;

int CountPresets(const Ability& ability, int most)
{
    const int usual = 255;
    // Without a count from the camera 255 is assumed. With most at 300, a count of 500 gives 300
    // and a negative one gives 0.
    return qBound(0, ability.hasCount ? ability.count : usual, most);
}

// The name decides whether a preset counts as set: without one, 7 is listed as "Preset 7" and can
// only be saved or renamed; with one, it can also be reached, cleared and visited.
PresetStruct MakePreset(int number, const QString& name)
{
    PresetStruct preset{number, name, PresetStruct::Save | PresetStruct::Rename};
    if (name.isEmpty()) preset.name = ptz::Text("Preset") + ' ' + QString::number(number);
    else preset.can |= PresetStruct::GoTo | PresetStruct::Clear | PresetStruct::Visit;
    return preset;
}

bool Steer(const PtzConnection& connection, PtzCommand::Code command, int number)
{
    // Only a command that succeeded is logged.
    if (!connection.stream.Preset(command, uint32_t(number))) return false;
    connection.WriteLog();
    return true;
}

class HostPresets : public PresetStore { // the places at the camera, their names at the host
    std::optional<Presets> Read(const PtzConnection& connection, const Ability& ability) const override
    {
        const int most = 1000; // a camera that tells more is not believed
        Presets presets;
        for (int number = 1; number <= CountPresets(ability, most); ++number) {
            const std::string name = connection.camera.GetPTZState()->GetPresetName(number);
            presets.push_back(MakePreset(number, QString::fromStdString(name)));
            presets.back().can |= PresetStruct::Visit; // it may have been set elsewhere
            // Assigned, not masked: a special preset can be reached even if the host has no name
            // for it. It has to come after the line above, whose Visit it takes away again.
            if (CFishEyeModeCheck::IsSpecialPreset(number, ability)) presets.back().can = PresetStruct::GoTo;
        }
        return presets;
    }
    Call GoTo(const PresetStruct& preset) const override
    {
        return
            [=](const PtzConnection& connection) { return Steer(connection, PtzCommand::CallPreset, preset.number); };
    }
    Call Save(const PresetStruct& preset) const override
    {
        return [=](const PtzConnection& connection) {
            // The host gets the name only after the camera has taken the place; otherwise the next
            // reading would list a preset that was never set.
            return Steer(connection, PtzCommand::SetPreset, preset.number)
                && SaveHostPresetName(connection, preset.number, preset.name);
        };
    }
    Call Rename(const PresetStruct& preset, const QString& name) const override
    {
        return [=](const PtzConnection& connection) { return SaveHostPresetName(connection, preset.number, name); };
    }
    Call Clear(const PresetStruct& preset) const override
    {
        return [=](const PtzConnection& connection) {
            return Steer(connection, PtzCommand::ClearPreset, preset.number)
                && SaveHostPresetName(connection, preset.number, {});
        };
    }
    // Returns true so that it can end the conditions above.
    static bool SaveHostPresetName(const PtzConnection& connection, int number, const QString& name)
    {
        connection.camera.GetPTZState()->SetPresetName(number, name.toStdString());
        return true;
    }
};

// Going to a preset and clearing it are inherited from HostPresets; reading, saving and renaming
// use the device's records.
class DevicePresets : public HostPresets { // the names at the device, too
    using Record = NET_DVR_PRESET_NAME;
    static constexpr int most = 300;

    std::optional<Presets> Read(const PtzConnection& connection, const Ability& ability) const override
    {
        std::vector<Record> records(most);
        const int count = CountPresets(ability, most);
        // No value means that the reading failed, which the page tells apart from an empty list.
        // The count is at most 300, so the records have room for it.
        if (!connection.stream.GetPresetName(records.data(), count, true)) return {};
        Presets presets;
        for (int i = 0; i < count; ++i) {
            presets.push_back(MakePreset(i + 1, PresetNameToQString(records[size_t(i)].name)));
            // Masked, unlike in HostPresets: a special preset can be reached only if the device
            // has a name for it, and nothing else can be done with it.
            if (CFishEyeModeCheck::IsSpecialPreset(i + 1, ability)) presets.back().can &= PresetStruct::GoTo;
        }
        return presets;
    }
    Call Save(const PresetStruct& preset) const override
    {
        // The record is empty, without a place, so the device takes the present one.
        return [=](const PtzConnection& connection) { return Write(connection, {}, preset.number, preset.name); };
    }
    Call Rename(const PresetStruct& preset, const QString& name) const override
    {
        return [=](const PtzConnection& connection) {
            std::vector<Record> records(most); // with the place, which would be the present one else
            // Records are read from the first up to this number, so preset 5 reads five and uses
            // the one at index 4.
            return connection.stream.GetPresetName(records.data(), preset.number, true)
                && Write(connection, records[size_t(preset.number - 1)], preset.number, name);
        };
    }
    QString Fit(const QString& name) const override { return QString::fromUtf8(Cut(name)); }
    static QByteArray Cut(const QString& name) // between characters
    {
        const QByteArray text = name.toUtf8();
        int length = qMin(text.size(), int(sizeof Record::name));
        // In UTF-8, bytes of the form 10xxxxxx continue a character. With room for 4 bytes, "abcé"
        // has 5; the byte at 4 continues the é, so the length goes back to 3 and "abc" is left.
        const auto isWithinCharacter = [&] { return length < text.size() && (text[length] & 0xC0) == 0x80; };
        while (isWithinCharacter()) --length;
        return text.left(length);
    }
    static bool Write(const PtzConnection& connection, Record record, int number, const QString& name)
    {
        record.size = sizeof record;
        record.presetNo = uint16_t(number);
        const QByteArray text = Cut(name);
        // The rest is zeroed because a record from Rename still holds the old name: "Gate" written
        // over "Gatehouse" would otherwise change nothing. Cut has made sure that the text fits.
        std::fill(std::copy(text.begin(), text.end(), record.name), std::end(record.name), '\0');
        if (!connection.stream.SetPresetName(&record, 1)) return false;
        connection.WriteLog();
        return true;
    }
};

class CloudPresets : public PresetStore { // the cloud has numbers of its own, which the host keeps by name
    std::optional<Presets> Read(const PtzConnection& connection, const Ability&) const override
    {
        Presets presets;
        // Only the host is asked, for it alone has the names here, so this reading yields a list
        // even if the cloud cannot be reached.
        for (int number = 1; number <= 255; ++number) {
            const std::string name = connection.camera.GetPTZState()->GetPresetName(number);
            presets.push_back(MakePreset(number, QString::fromStdString(name)));
        }
        return presets;
    }
    static uint32_t GetCloudPresetNo(const PtzConnection& connection, int number) // 0: it is not set
    {
        const kest7310::IPTZState& host = *connection.camera.GetPTZState();
        // From the number to the name, and from the name to the cloud's index; so it has to be
        // looked up before a new name is stored.
        return host.GetCloudPresetIndex(host.GetPresetName(number));
    }
    Call GoTo(const PresetStruct& preset) const override
    {
        return [=](const PtzConnection& connection) {
            uint32_t index = GetCloudPresetNo(connection, preset.number);
            return connection.stream.PresetPlinq(PtzCommand::CallPreset, index);
        };
    }
    Call Save(const PresetStruct& preset) const override
    {
        return [=](const PtzConnection& connection) {
            // The index starts as the preset's own number; what it holds after the call is kept as
            // the cloud's.
            uint32_t before = GetCloudPresetNo(connection, preset.number), index = uint32_t(preset.number);
            if (!connection.stream.PresetPlinq(PtzCommand::SetPreset, index)) return false;
            connection.camera.GetPTZState()->SetCloudPreset(preset.name.toStdString(), preset.number, index);
            // If the preset had index 12 and now has 15, 12 is cleared. With 0 there was none, and
            // with an equal index clearing would remove what was just saved. The outcome of this
            // clearing does not alter the result.
            if (before && before != index)
                connection.stream.PresetPlinq(PtzCommand::ClearPreset, before); // nobody needs it any more
            return true;
        };
    }
    Call Rename(const PresetStruct& preset, const QString& name) const override
    {
        return [=](const PtzConnection& connection) {
            // Looked up under the old name, then stored with the new one; the cloud itself is not
            // asked.
            const uint32_t index = GetCloudPresetNo(connection, preset.number);
            connection.camera.GetPTZState()->SetCloudPreset(name.toStdString(), preset.number, index);
            return true;
        };
    }
    Call Clear(const PresetStruct& preset) const override
    {
        return [=](const PtzConnection& connection) {
            uint32_t index = GetCloudPresetNo(connection, preset.number);
            // On failure the host keeps the name, so the preset stays listed as set.
            if (!connection.stream.PresetPlinq(PtzCommand::ClearPreset, index)) return false;
            connection.camera.GetPTZState()->SetCloudPreset({}, preset.number, index);
            return true;
        };
    }
    bool DoesSavingEndRounds() const override { return false; }
};

class FishEyePresets : public PresetStore { // views into the picture: the camera keeps them, a play window shows them
    std::optional<Presets> Read(const PtzConnection& connection, const Ability&) const override
    {
        std::vector<Livecast::FishEyePresetInfo> views;
        if (!connection.fisheye.GetAllPresets(views, true)) return {};
        Presets presets;
        for (const Livecast::FishEyePresetInfo& view : views) {
            // Index 0 becomes preset 1, named by its number, since the views are listed without
            // names.
            presets.push_back(MakePreset(int(view.index) + 1, {}));
            // Replaces what MakePreset gave for an empty name, because each view that was read is
            // set. Without Rename, the page does not let its name be edited.
            presets.back().can = PresetStruct::GoTo | PresetStruct::Save | PresetStruct::Clear | PresetStruct::Visit;
            // Kept whole, because Clear hands it back to the camera and the page passes it to the
            // play window.
            presets.back().view = view;
        }
        return presets;
    }
    // The page takes the empty call as a sign to have the play window show the view.
    Call GoTo(const PresetStruct&) const override { return {}; }
    Call Save(const PresetStruct&) const override { return {}; }
    Call Rename(const PresetStruct&, const QString&) const override { return {}; }
    Call Clear(const PresetStruct& preset) const override
    {
        return [=](const PtzConnection& connection) { return connection.fisheye.RemovePreset(preset.view); };
    }
    // The list holds only views that exist, not every possible number, so the page needs an extra
    // row for adding one.
    bool IsOpen() const override { return true; }
};

} // namespace

// The order decides: a fish-eye view comes before the cloud, and the cloud before the device's
// name table. The stores are static, so pointers to them may be kept by answers that come late.
const PresetStore& PresetStore::Of(const PtzConnection& connection, const Ability& ability, bool isFishEye)
{
    static const HostPresets host;
    static const DevicePresets device;
    static const CloudPresets cloud;
    static const FishEyePresets fishEye;
    if (isFishEye) return fishEye;
    if (connection.device.accessMode == ::device::cloud) return cloud;
    return ability.ownNameTable ? device : static_cast<const PresetStore&>(host);
}

} // namespace KestPlayWindow
