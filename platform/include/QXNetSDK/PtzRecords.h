// What the device SDK tells and is told of cameras that turn. Little-endian, in the devices' layout.
#pragma once
#include <cstdint>

struct PtzCommand {
    enum Code : uint32_t {
        Light = 2,
        Wiper = 3,
        SetPreset = 8,
        ClearPreset = 9,
        ZoomIn = 11,
        ZoomOut = 12,
        FocusNear = 13,
        FocusFar = 14,
        IrisOpen = 15,
        IrisClose = 16,
        Up = 21,
        Down = 22,
        Left = 23,
        Right = 24,
        UpLeft = 25,
        UpRight = 26,
        DownLeft = 27,
        DownRight = 28,
        Scan = 29, // looks around until it is stopped
        ClearPatrolPoint = 33,
        RecordPattern = 34,
        EndPatternRecord = 35,
        RunPattern = 36,
        RunPatrol = 37,
        StopPatrol = 38,
        CallPreset = 39,
        StopPattern = 44,
        DeletePattern = 45,
        DeleteAllPatterns = 46,
        Menu = 56
    };
    static constexpr uint32_t menuPreset = 95; // called, it opens the menu of cameras without a command for it
};

struct NET_DVR_PRESET_NAME {
    uint32_t size; // 104
    uint16_t presetNo;
    uint8_t reserved1[2];
    char name[32];            // zero-terminated when shorter
    uint16_t pan, tilt, zoom; // tenths of degrees; tenths. All 0 on writing: the present position is stored
    uint8_t reserved2[58];
};
static_assert(sizeof(NET_DVR_PRESET_NAME) == 104);

struct CruiseSlot {
    uint16_t presetNo, dwell; // seconds
    uint8_t speed, flag;      // preset 0 with flag 1 is a point too
    uint8_t reserved[6];
};
struct NET_DVR_CRUISEPOINT_V50 { // a patrol
    uint32_t size;               // 3140
    CruiseSlot points[256];
    uint8_t reserved[64];
};
static_assert(sizeof(NET_DVR_CRUISEPOINT_V50) == 3140);

struct NET_DVR_POINT_FRAME { // 1/255 of the picture; drawn backwards, the camera sees more
    int32_t startX, startY, endX, endY, reserved;
};
struct tagKB3DPTZCONTROL { // 1/255 of the picture; drawn backwards, the camera sees more
    int32_t startX, startY, endX, endY;
};
