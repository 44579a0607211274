// How cameras are steered. Every call waits for the device; several may run at once.
#pragma once
#include "Featurix/PtzAbility.h"
#include "Kest7310/Kest7310.h"
#include "QXNetSDK/PtzRecords.h"
#include <atomic>

namespace Livecast {

class CPTZCtrlStream { // a camera that turns; false: refused, the last error is set
public:
    void SetStream(kest7310::ICamera* camera) { m_camera = camera; } // null: no camera

    // Commands are those of PtzCommand. The camera moves until a stop or a limit; a stop halts its own axes (pan and
    // tilt, zoom, focus or iris), whatever was started on them.
    bool Control(uint32_t command, bool stop, int speed); // speed 1 to 7
    bool Control(const std::string& cloudSession, uint32_t command, bool stop, int speed);
    bool Control(const tagKB3DPTZCONTROL* frame, bool stop); // the framed part fills the picture, a point is centred
    bool SelZoomIn(const NET_DVR_POINT_FRAME* frame);        // the framed part fills the picture, a point is centred
    bool ManualTrack(float x1, float y1, float x2, float y2, int kind); // 0 tracking, 1 ball linkage; fractions
    bool RegionalExposure(int x1, int y1, int x2, int y2);              // thousandths of the picture
    bool RegionalFocus(int x1, int y1, int x2, int y2);                 // thousandths of the picture

    bool Preset(uint32_t command, uint32_t presetNo);
    bool PresetPlinq(uint32_t command, uint32_t& cloudIndex); // of a cloud camera: keep the index that comes back
    bool GetPresetName(NET_DVR_PRESET_NAME* presets, int count, bool); // presets from number 1 on
    bool SetPresetName(const NET_DVR_PRESET_NAME* presets, int count);

    // A patrol none of whose presets is set is not supported.
    bool Cruise(uint32_t command, uint8_t patrol, uint8_t point, uint16_t, bool);
    bool getCruise(NET_DVR_CRUISEPOINT_V50& patrol, long patrolNo, int);
    bool setCruise(const NET_DVR_CRUISEPOINT_V50& patrol, int patrolNo);
    bool getCruiseByKorva(Featurix::CPTZPatrolListCfg& patrols);

    bool TrackEx(uint32_t command, int pattern);

    bool FocusOnePush();
    bool ResetLens();
    bool OneTouchCurise(bool on);
    bool OneTouchLightHouse(bool on, int seconds); // unsteered for so long, the camera returns to where it looks now
    bool IsSupportRegionalExposure();
    bool IsSupportRegionalFocus();
    bool SupportSynchronizeFOV();
    bool SetSynchronizeFOV(bool on);
    bool SetManualFaceSnap(bool on);
    bool GetManualFaceSnap(bool& on);
    bool SetLinkageStatus(bool on);
    int GetLinkageStatus();                      // 1 on, 0 off, -1 unknown
    int GetManualDeicingStatus(uint32_t& error); // 1: the heater is on
    int GetManualPTDeicingStatus(uint32_t& error);
    int SetManualDeicingStatus(bool on); // 0 done, 3001 wrong power mode, 3003 too warm, -1 failed
    bool SetManualPTDeicingStatus(uint32_t& error, bool on);
    int GetAutomaticCruiseState(uint32_t& error); // -1 unknown, 0 off, 1 on
    // Switches the cruise. lockTime becomes what it was before, 0: off; untouched when unknown. Error 4502: not now.
    bool SetAutomaticCruise(uint32_t& error, int& lockTime);

private:
    std::atomic<kest7310::ICamera*> m_camera{nullptr};
};

bool TrackEx(kest7310::ICamera* camera, uint32_t command, int pattern); // CPTZCtrlStream::TrackEx, without a stream

struct FishEyePresetInfo {
    uint32_t index; // counted from 0
    float pan, tilt;
    uint16_t zoom; // thousandths
    uint16_t reserved;
};
static_assert(sizeof(FishEyePresetInfo) == 16);
struct FishEyeCruisePoint {
    FishEyePresetInfo preset;
    uint8_t dwell, speed; // dwell: seconds; 0: the patrol ends before this point
    uint8_t reserved[2];
};
static_assert(sizeof(FishEyeCruisePoint) == 20);
struct FishEyeCruisePathInfo {
    uint32_t index = 0;
    std::vector<FishEyeCruisePoint> points;
};

class CFishEyePTZCtrlStream { // what a fisheye camera keeps of the views into its picture; all numbers from 0
public:
    void SetStream(kest7310::ICamera* camera) { m_camera = camera; }
    bool GetAllPresets(std::vector<FishEyePresetInfo>& presets, bool);
    bool AddPreset(const FishEyePresetInfo& preset); // takes the place of a preset with the same number
    bool RemovePreset(const FishEyePresetInfo& preset);
    bool GetAllCruisePaths(std::vector<FishEyeCruisePathInfo>& paths, bool);
    bool AddPresetToCruise(int patrol, int point, const FishEyePresetInfo& preset, bool);
    bool RemovePresetFromCurisePt(int patrol, int point, bool); // true also when the point was empty
    bool SetCruisePtDwell(int patrol, int point, uint8_t dwell, bool);
    bool SetCruisePtSpeed(int patrol, int point, uint8_t speed, bool);

private:
    std::atomic<kest7310::ICamera*> m_camera{nullptr};
};

} // namespace Livecast
