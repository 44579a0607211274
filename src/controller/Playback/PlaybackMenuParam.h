#pragma once
#include <QDateTime>
#include <QMetaType>

namespace KestPlayWindow {

struct PlaybackMenuParam { // what was chosen in the menu of a recorded picture, or with a button that hangs on it
    enum PlaybackActionType {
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
        PrivacyMask,
        ChooseViews = 401 // the views of an unfolded picture; only a button has it
    };
    PlaybackActionType action = BackPlay;
    QDateTime time; // for AccuratePositioning
    // For TranscodingPlayback: codes that CBaseCameraPlaybackController takes.
    int resolution = 0, bitRate = 0, frameRate = 0;
};

} // namespace KestPlayWindow

Q_DECLARE_METATYPE(KestPlayWindow::PlaybackMenuParam)
