// The dashboard's settings.
#pragma once
#include <QString>
#include <string>
#include <vector>

struct QuorletCameraInfo { // a camera whose alarms are shown
    std::string ChannelGUID;
    std::string GUID; // of its device
};

struct AttributeConfigInfo {
    // kinds of alarms that are shown
    bool ShowHuman = false; // and non-motor vehicles
    bool ShowCar = false;
    bool ShowSnap = false; // the strip of captured faces
    bool ShowHumanToFace = false;
    bool ShowFrequency = false;
    bool ShowLowFrequency = false;
    bool ShowComtractSuc = false;
    bool ShowComtractFail = false;
    bool ShowStranger = false;
    bool ShowFaceSnap = false; // captured faces in the face column
    bool ShowFaceMonitor = false;
    int32_t PreviewMode = 0; // play windows: 0 one, 1 two, 2 four
    // attributes on the cards
    bool AttrEnable = false;
    bool AttributeForFaceEnable = false;
    bool AttributeForPersonEnable = false;
    bool AttributeForCarEnable = false;
    bool AttributeForBikeEnable = false;
    bool AttributeForOtherEnable = false;
    // pictures of alarms are kept
    bool SavePicEnable = false;
    QString SavePicPath;
    // masks of the attributes that are shown
    uint32_t AttributeForFace = 0;
    uint32_t AttributeForPerson = 0;
    uint32_t AttributeForCar = 0;
    uint32_t AttributeForBike = 0;
    uint32_t AttributeForOther = 0;
    std::vector<QuorletCameraInfo> Cameras;
};
