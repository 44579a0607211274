// Runs the live view of one play window: starts and stops its preview, and tells what becomes of it.
#pragma once
#include "Livecast/StreamCycle.h"
#include "PlayWindow/LiveViewControllerPlugin.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/NoticeBridge.h"
#include "PlayWindow/Overlay.h"
#include "PlayWindow/PlayWindowEvents.h"
#include <QPointer>
#include <QTimer>
#include <QWidget>

class CThermometricData;

class CLiveViewController : public QObject, private Livecast::CPreviewObserver {
    Q_OBJECT

public:
    CLiveViewController(QWidget* parent, QWidget* videoWidget, CLiveViewControllerPlugin* plugin);
    ~CLiveViewController() override;
    void ForgetPlugin() { m_plugin = nullptr; } // no camera is found and nothing is told any more

    bool StartLiveView(const std::string& cameraID, int streamType, bool); // 100: the stream that fits
    void StopLiveView();
    kest7310::ICamera* FindCamera(const std::string& cameraID) const;           // null when unknown
    std::string GetPlinqSession() const { return m_preview.GetPlinqSession(); } // empty: reached directly
    kest7310::ICamera* GetPreviewCamera() const;                                // null when no preview runs
    bool IsPlaying() const { return m_isPlaying; }                              // a picture, and no failure since
    bool IsLocalRecording() const { return m_preview.IsRecord(); }
    bool IsSoundOpen() const { return m_preview.IsOpenSound(); }
    std::string GetPlinqStreamGUID() const { return m_preview.GetPlinqStreamGUID(); } // empty: not of the cloud
    int GetLastStreamType() const;                                                    // 0 main, also of a cloud device
    bool GetPictureSize(int& width, int& height) const { return m_preview.GetPictureSize(width, height); }
    int GetPlayPort() const { return m_preview.GetPlayPort(); } // -1 when no preview runs
    void RefreshPlay() { m_preview.RefreshPlay(); }             // draws the last picture again
    void SetDisplayed(bool isDisplayed);                        // else it runs on unseen
    // Digital zoom: fractions of the picture; 1, 1, 0, 0 shows all of it.
    bool SetDisplayRegion(float left, float top, float right, float bottom)
    {
        return m_preview.SetDisplayRegion(left, top, right, bottom);
    }

    // What lies over the picture belongs to the preview, and ends with it. False: refused, the last error is set.
    bool ShowTemperatures(CThermometricData* rules); // those by which the device measures; null: no more
    bool GetTemperatureData(Mediora::TemperatureData& data, const QSize& picture, const QPointF& place) const
    {
        return m_preview.GetTemperatureData(
            data, picture.width(), picture.height(), float(place.x()), float(place.y()));
    }
    bool SetFirePointInfo(int kinds, bool on) { return m_preview.SetFirePointInfo(kinds, on); }
    bool SetEnableShowShieldedArea(bool on) { return m_preview.SetEnableShowShieldedArea(on, 1); }
    bool SetEnableShowWasteGasInfo(bool on) { return m_preview.SetEnableShowWasteGasInfo(on, 2); }

    bool MaySteer(bool tell) const; // the camera that is shown; tell: of a lack of rights

    // These ask for the user's rights and tell why they fail.
    bool StartRecord(); // true also when it records already; each file is filed, whatever becomes of this
    void StopRecord() { m_preview.StopRecord(); }
    bool OpenSound();
    void CloseSound() { m_preview.CloseSound(); }
    // Takes what is seen now. Written hears of the complete file, on any thread and also after this has gone.
    using Written = std::function<void(const KestPlayWindow::MediaOwner& media, const std::string& path)>;
    bool Capture(const Written& written);
    bool CaptureToFile(const Written& written = {}); // the same; the picture is filed before
    // The same of what take writes at once: it returns the path that is to be filed; empty: it has failed.
    void CaptureViews(const std::function<std::string()>& take);

    // Cameras that take turns, each for so many seconds; those that the user may not see are left out. A camera that
    // has its turn is previewed as any other.
    enum CycleState { CycleStopped, Cycling, CyclePaused };
    using Cameras = std::list<kest7310::ICamera*>;
    bool StartCycle(const std::vector<std::string>& cameraIDs, const std::vector<int>& streamTypes, int seconds);
    bool IsCycling() const { return m_cycle.IsCycle(); }
    Cameras GetCycleQueue() const;
    bool PauseOrResumeCycle();
    bool NextCycle(); // false: nobody can be shown
    bool PrevCycle();
    void SetCycleTime(int seconds);
    void HoldTurn(bool isHeld); // whoever has it keeps it, as in a pause that nobody is told of
    int GetCycleTime() const { return m_cycle.GetCycleTime(); }
    bool InsertCycleCamera(const std::string& cameraID, int streamType); // as the last one
    bool TemporaryPreview(const std::string& cameraID, int streamType);  // until the next turn
    bool RemoveCamera(const std::string& cameraID); // also one that is gone; false: nobody else takes turns

signals: // all on the GUI thread, in the order of the preview's notices
    void SignalUpdateCycleState(CLiveViewController::CycleState enumCycleState);
    void SignalCycleSteps(); // the picture of a camera is about to make room for another one's
    void SignalUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView);
    void SignalShowErrorInfo(int iFirstErrorCode, int iSecondErrorCode); // a start failed at once
    void signalPlaySucceed(bool bSucceed);

public slots:
    void OnUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView);
    void OnDrawDigitalZoom(const QVector<Mediora::Sharp>& vssharp); // over the next pictures; empty: nothing more

private:
    using Notice = Livecast::CPreviewObserver::Param;
    void UpdatePreviewState(const Notice& notice) override;
    void OnNotice(const Notice& notice);

    bool Start(kest7310::ICamera* camera, int streamType);
    void StartOtherStream(kest7310::ICamera* camera);
    kest7310::ICamera* FindForCycle(const std::string& cameraID) const; // null: unknown, or the user may not see it
    bool Step(bool (Livecast::CPreviewStreamCycle::*step)());
    bool ShowInCycle(const std::function<bool()>& show);
    void StopCycle();
    void FollowHold();
    void WriteCycleLog(kest7310::OperationLogStruct::LogType type) const;
    void ShowReconnected(kest7310::ICamera* camera);
    // The camera, if the user may do this with it.
    const kest7310::ICamera* FindAllowed(int right, bool tell = true) const;
    void ShowFailure(const kest7310::ICamera& camera, const QString& what);
    void FileRecord(const std::string& path);
    using CaptureEnd = std::function<void(const std::string& path)>; // for any thread; empty: the last error tells why
    CaptureEnd EndCapture(const kest7310::ICamera& camera, const Written& written) const;
    Written FilePicture(const Written& written) const; // before it calls written

    QWidget* const m_parent;
    QWidget* const m_video; // its native window shows the picture
    CLiveViewControllerPlugin* m_plugin;
    KestPlayWindow::NoticeBridge<Notice> m_notices;
    KestPlayWindow::Overlay m_overlay; // the preview paints it
    Livecast::CPreviewICamera m_preview;
    Livecast::CPreviewStreamCycle m_cycle; // starts and stops the preview by turns
    QTimer m_turn;
    bool m_isTurnHeld = false, m_isCyclePaused = false;
    kest7310::CameraDeviceData m_device; // of the camera that was started last
    KestPlayWindow::MediaFiler* const m_filer = Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance();
    std::mutex m_recordMutex;           // guards m_record
    KestPlayWindow::RecordJob m_record; // what the files belong to that are closed from now on

    bool m_isPlaying = false;
    bool m_errorReported = false; // since the last start or recovery
    Fundo::Error::ErrorCode m_lastError;
    bool m_otherStreamTried = false; // since a picture has played
};
