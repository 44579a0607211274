#pragma once
#include "Panelstore/Panelstore.h"
#include "ui/LiveView/PaneWindow.h"

class PaneMarks;
class PaneTargets;

class CStreamPlayWindow : public PaneWindow { // one of many on a page: a camera, a task or a microphone
    Q_OBJECT

public:
    CStreamPlayWindow(const LiveActions& liveActions, const PlaybackActions& playbackActions,
        CLiveViewControllerPlugin* liveViewPlugin, CLiveViewPlaybackPlugin* playbackPlugin, QWidget* parent,
        bool withPlayback = true, int windowType = 0, bool unusedFlag = false); // type: see CLiveViewMenuMgr
    void SetLayoutWindowCount(int count);       // windows on the page: beside many, the tool bar lies over the picture
    bool ShowTargetLabels(bool on);             // labels people and cars; false: there is no picture
    void SetTitleButtonAllowed(bool isAllowed); // in spite of its name: the title tells what the stream is like
    // The host may keep the marks over the picture away always, for a while, or until the window moves.
    void SetStateBarAllowed(bool isAllowed);
    void SetStateBarSuppressed(bool isSuppressed);
    void HoldStateBar();

    // The sound of what is shown, live or recorded.
    bool OpenSound() { return GetSeen().OpenSound(); }
    void CloseSound() { GetSeen().CloseSound(); }
    bool IsSoundOpen() const { return GetSeen().IsOpenSound(); }
    bool SetVolume(uint16_t volume) { return GetSeen().SetVolume(volume); } // up to 65535
    uint16_t GetVolume() const { return GetSeen().GetVolume(); }

    // End what is shown if it is a microphone.
    void StopAudioPreview()
    {
        if (kind == PaneKind::Sound) StopPreview();
    }
    void StopAudioWindowOfCamera(const std::string& microphoneID)
    {
        if (GetWantedCamera() == microphoneID) StopAudioPreview();
    }

signals:
    void signalStreamChangedLiveView(kest7310::StrGUID strGUID, Panelstore::CItemType enumItemType); // it plays already
    void signalUploadPrevieErrorCode(int iFirstErrorCode, int iSecondErrorCode);

private:
    void StreamChanged(const std::string& cameraID) override
    {
        emit signalStreamChangedLiveView(cameraID, Panelstore::CameraItem);
    }
    void FailureShown(int module, int code) override { emit signalUploadPrevieErrorCode(module, code); }

    PaneTargets& m_targets;
    PaneMarks& m_marks;
};
