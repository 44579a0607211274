#pragma once

class CLiveViewMenuMgr { // the menu of a live picture
public:
    enum LiveViewActionType {
        StopLiveView = 3,
        Screenshot = 4,
        StartRecording = 9,
        OpenPTZControl = 10,
        OpenDigitalZoom = 11,
        AudioOn = 18
    };
};
