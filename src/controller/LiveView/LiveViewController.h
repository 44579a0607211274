// Runs the live view of one play window: starts and stops its preview, and tells what becomes of it.
#pragma once
#include "Livecast/StreamCycle.h"
#include "controller/LiveView/PreviewController.h"
#include "controller/LiveView/TargetLabels.h"
#include <QElapsedTimer>
#include <QTimer>

class CLiveViewController : public PreviewController {
    Q_OBJECT

public:
    CLiveViewController(QWidget* parent, QWidget* videoWidget, CLiveViewControllerPlugin* plugin);
    ~CLiveViewController() override;

    bool StartLiveView(const std::string& cameraID, int streamType, bool) override;
    void StopLiveView() override;
    kest7310::ICamera* FindCamera(const std::string& cameraID) const;           // null when unknown
    std::string GetPlinqSession() const { return m_preview.GetPlinqSession(); } // empty: not through the cloud
    kest7310::ICamera* GetPreviewCamera() const;                                // null when no preview runs
    kest7310::IElement* GetElement() const override { return GetPreviewCamera(); }
    std::string GetPlinqStreamGUID() const { return m_preview.GetPlinqStreamGUID(); } // empty: not through the cloud
    int GetLastStreamType() const override;
    // What runs goes on with another stream, and so do all cameras that take turns here. False: refused, the last error
    // is set, and the streams stay.
    bool SetStreamType(int streamType, bool unused = false);
    bool StartAgain();                                          // the camera that is shown; its turn goes on
    int GetPlayPort() const { return m_preview.GetPlayPort(); } // -1 when no preview runs
    // Digital zoom: fractions of the picture; 1, 1, 0, 0 shows all of it.
    bool SetDisplayRegion(float left, float top, float right, float bottom)
    {
        return m_preview.SetDisplayRegion(left, top, right, bottom);
    }

    // What lies over the picture belongs to the preview, and ends with it. False: refused, the last error is set.
    bool ShowTemperatures(bool on); // shows the rules by which a thermal camera measures
    void TemperaturesEnd() { m_temperatureTexts.hasRules = false; } // with the preview
    Mediora::TemperatureData Measure(const QSize& picture, const QPointF& place) const
    {
        return m_temperatures.Measure(m_preview, picture, place);
    }
    bool SetFirePointInfo(int kinds, bool on) { return m_preview.SetFirePointInfo(kinds, on); }
    bool SetEnableShowShieldedArea(bool on) { return m_preview.SetEnableShowShieldedArea(on, 1); }
    bool SetEnableShowWasteGasInfo(bool on) { return m_preview.SetEnableShowWasteGasInfo(on, 2); }
    bool OpenSmartRule(bool on) { return m_preview.OpenSmartRule(on); } // the camera draws its rules
    bool ShowTargetLabels(bool on); // labels the people and cars that the camera finds
    using DrawFun = Livecast::CBasePreview::DrawFun;
    bool RegisterDrawFun(DrawFun draw, void* user); // the host's, over all that is drawn here

    // The values of a thermal camera's rules also come to these, until the user hides them or the preview ends.
    bool RegisterThermometricDataFun(CThermometricData& values);
    void UnregisterThermometricDataFun();

    // Of the camera that is shown; false, or 0: there is none, or it is unknown.
    bool GetPreviewRecords(kest7310::CameraChannelData& channel, kest7310::CameraDeviceData& device) const;
    bool IsSupportManualThermometry() const;
    bool IsSupportCancelAlarm() const;
    // These wait for the device.
    int GetTrackEnable() const;                          // 2: the camera follows people by itself, 1: it doesn't
    bool GetZeroChannelState() const;                    // of a recorder's cameras, one is enlarged, or none is there
    bool GetZeroChannelStateSwapped() const;             // none is there
    bool Scaling(float x, float y, bool isEnlarged);     // the camera there; a failure is told
    bool IsAudioDetection() const;                       // its device listens for unusual sounds
    bool SetAudioDetection(bool isOn, int voiceChannel); // isOn: as it is, and not as it shall be

    bool MaySteer(bool tell) const; // may the user steer the camera that is shown? tell: a lack of rights is told

    // Cameras that take turns, each for so many seconds; those that the user may not see are left out. A camera that
    // has its turn is previewed as any other.
    enum CycleState { CycleStopped, Cycling, CyclePaused };
    using Cameras = std::list<kest7310::ICamera*>;
    bool StartCycle(const std::vector<std::string>& cameraIDs, const std::vector<int>& streamTypes, int seconds);
    bool IsCycling() const { return m_cycle.IsCycle(); }
    Cameras GetCycleQueue() const;
    bool PauseOrResumeCycle();
    bool IsCyclePaused() const { return m_isCyclePaused; }
    bool NextCycle(); // false: nobody can be shown
    bool PrevCycle();
    void SetCycleTime(int seconds);
    // Asked several times a second: while it is true, the camera that has its turn keeps it, as in a pause that nobody
    // is told of, and then has a whole one.
    void KeepTurnWhile(const std::function<bool()>& isUsed) { m_isUsed = isUsed; }
    bool IsAlone() const; // nobody else takes turns
    int GetCycleTime() const { return m_cycle.GetCycleTime(); }
    int GetCycleStream() const { return m_cycleStream; }                 // as it was chosen last
    bool InsertCycleCamera(const std::string& cameraID, int streamType); // its turn comes last
    bool TemporaryPreview(const std::string& cameraID, int streamType);  // shows a camera until the next turn
    bool RemoveCamera(const std::string& cameraID); // also a camera that is gone; false: nobody else takes turns

signals:
    void SignalUpdateCycleState(CLiveViewController::CycleState enumCycleState);
    void SignalStartsAgain(); // the new start ends a recording
    void SignalCycleSteps();  // the picture of a camera is about to make room for another one's

public slots:
    void OnDrawDigitalZoom(const QVector<Mediora::Sharp>& vssharp); // drawn over every picture from now on

private:
    void OnUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView) override;
    bool StartCamera(kest7310::ICamera* camera, int streamType);
    void ReadRecords(const kest7310::ICamera& camera, kest7310::CameraChannelData& channel,
        kest7310::CameraDeviceData& device) const; // as the preview knows them, or else the camera
    void StartOtherStream(kest7310::ICamera* camera, bool hasPlayed);
    kest7310::ICamera* FindZeroChannel() const;    // null: another kind of camera is shown, or none
    std::pair<bool, bool> ReadZeroChannel() const; // one is enlarged, and none is there
    int NameStream(const kest7310::ICamera& camera, int streamType) const; // as its device does
    kest7310::ICamera* FindForCycle(const std::string& cameraID) const;    // null: unknown, or the user may not see it
    bool Step(bool (Livecast::CPreviewStreamCycle::*step)());
    bool ShowInCycle(const std::function<bool()>& show);
    void StopCycle();
    void OnClock();
    bool FollowDrawings();
    bool ReceiveTemperatures(bool on);
    static void Draw(int port, HDC context, void* controller);
    void WriteCycleLog(kest7310::OperationLogStruct::LogType type) const;

    KestPlayWindow::Overlay m_overlay; // painted by the preview, which must end first
    DrawFun m_draw = nullptr;          // the host's; null: it draws nothing
    void* m_drawUser = nullptr;
    CThermometricData m_temperatures; // filled by the preview, which must end first
    KestPlayWindow::TemperatureTexts m_temperatureTexts{m_overlay, m_temperatures};
    Livecast::CPreviewICamera m_cameraPreview;
    Livecast::CPreviewStreamCycle m_cycle; // starts and stops the preview by turns
    QTimer m_clock;                        // ticks while turns are taken
    QElapsedTimer m_turn;                  // how long it has been without a pause
    std::function<bool()> m_isUsed;
    bool m_isCyclePaused = false;
    int m_cycleStream = fittingStream;
    kest7310::CameraDeviceData m_device; // the device of the camera that was started last
    bool m_otherStreamTried = false;     // another stream was tried since the last picture
};
