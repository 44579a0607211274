// The dashboard's settings.
#pragma once
#include <QString>
#include <string>
#include <vector>

struct QuorletCameraInfo { // a camera whose alarms are shown
    std::string ChannelGUID;
    std::string GUID; // of its device
    bool operator==(const QuorletCameraInfo& other) const
    {
        return ChannelGUID == other.ChannelGUID && GUID == other.GUID;
    }
};
inline constexpr char everyCamera[] = "*"; // in place of a channel: all count. It stands behind what was chosen before

struct AttrDisplayConfig { // masks of the attributes that cards show
    uint32_t AttributeForFace = 0x80602C;
    uint32_t AttributeForPerson = 0x7D;
    uint32_t AttributeForCar = 0x4B;
    uint32_t AttributeForBike = 0x300027;
    uint32_t AttributeForOther = 1;
};

struct AttributeConfigInfo : AttrDisplayConfig { // as it is until the user saves other settings
    // kinds of alarms that are shown
    bool ShowHuman = true; // and non-motor vehicles
    bool ShowCar = true;
    bool ShowSnap = false; // the strip of captured faces
    bool ShowHumanToFace = true;
    bool ShowFrequency = true;
    bool ShowLowFrequency = true;
    bool ShowComtractSuc = true;
    bool ShowComtractFail = true;
    bool ShowStranger = true;
    bool ShowFaceSnap = true; // captured faces in the face column
    bool ShowFaceMonitor = true;
    int32_t PreviewMode = 1; // play windows: 0 one, 1 two, 2 four
    // attributes on the cards
    bool AttrEnable = true;
    bool AttributeForFaceEnable = true;
    bool AttributeForPersonEnable = true;
    bool AttributeForCarEnable = true;
    bool AttributeForBikeEnable = true;
    bool AttributeForOtherEnable = true;
    // pictures of alarms are kept
    bool SavePicEnable = false;
    QString SavePicPath;
    std::vector<QuorletCameraInfo> Cameras{{everyCamera, ""}};
};
