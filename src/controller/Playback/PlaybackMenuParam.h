#pragma once

namespace KestPlayWindow::PlaybackMenuParam {

enum PlaybackActionType { // entries in the menu of a recorded picture, and the buttons that hang on them
    BackPlay = 1,
    Play,
    Pause,
    Stop,
    FastForward,
    SlowForward,
    SingleFrameReverse,
    SingleFrame,
    DigitalZoom,
    TagControl,
    AddDefaultTag,
    AddCustomTag,
    EditTag,
    TranscodingPlayback,
    TemperatureInformation,
    AccuratePositioning,
    Screenshot,
    OtherCaptureModes,
    PrintSnapshot,
    SendCaptureFileEmail,
    CustomCapture,
    Recording,
    Download,
    Sound,
    SwitchCamera,
    FisheyeExpansion,
    PanoramicView,
    SwitchToLiveView,
    VCASearch,
    EnableMotionDetection,
    EnableTraversingPlane,
    EnableIntrusionDetection,
    VCAConfig,
    PrivacyMask
};

}
