// Where cameras keep their presets. Each kind of cameras has its way, and nobody else needs to know which one.
#pragma once
#include "ui/PTZ/PtzConnection.h"
#include <optional>

class QTextCodec;

namespace KestPlayWindow {

QString PresetNameToQString(const char* name, QTextCodec* codec = nullptr); // of a NET_DVR_PRESET_NAME; null: UTF-8

struct PresetStruct {
    enum Can { GoTo = 1, Save = 2, Clear = 4, Rename = 8, Visit = 16 /* on a patrol */ };
    int number = 0; // from 1
    QString name;   // "Preset 5" when it has none of its own
    // Of Can. Without GoTo it is not set, or nobody knows it: others set presets, too, and few cameras list them. With
    // nothing else it is a function of the camera.
    int can = 0;
    Livecast::FishEyePresetInfo view{}; // of a fisheye camera

    bool IsSet() const { return can & GoTo; }
};

class PresetStore {
public:
    using Call = PtzConnection::Call; // waits for the camera; false: it was refused, the last error is set

    virtual ~PresetStore() = default;
    virtual std::optional<std::vector<PresetStruct>> Read(
        const PtzConnection& connection, const Featurix::Preset& ability) const = 0; // waits; none: it was refused

    // What is to be sent. Null: the play window does it, which shows a view into the camera's picture.
    virtual Call GoTo(const PresetStruct& preset) const = 0;
    virtual Call Save(const PresetStruct& preset) const = 0;                        // where the camera looks now
    virtual Call Rename(const PresetStruct& preset, const QString& name) const = 0; // one that is set; it stays there
    virtual Call Clear(const PresetStruct& preset) const = 0;

    virtual QString Fit(const QString& name) const { return name; } // as much of it as is kept
    virtual bool IsOpen() const { return false; }                   // the user can add presets by their number
    virtual bool DoesSavingEndRounds() const { return true; }       // patrols, patterns and scans

    static const PresetStore& Of(const PtzConnection& connection, const Featurix::Preset& ability, bool isFishEye);
};

} // namespace KestPlayWindow
