// What all live pictures have in common: they are recorded, kept and heard, and told of. Microphones do it in their own
// way.
#pragma once
#include "Livecast/Livecast.h"
#include "PlayWindow/LiveViewControllerPlugin.h"
#include "PlayWindow/NoticeBridge.h"
#include "PlayWindow/PlayWindowEvents.h"
#include "PlayWindow/Rights.h"
#include "PlayWindow/SeenStream.h"
#include "PlayWindow/Snapshot.h"
#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QPointer>
#include <QWidget>

class PreviewController : public QObject, public KestPlayWindow::SeenStream, protected Livecast::CPreviewObserver {
    Q_OBJECT

public:
    CLiveViewControllerPlugin* GetPlugin() const { return m_plugin; }
    void ForgetPlugin() { m_plugin = nullptr; }                          // nobody is found and nothing is told any more
    kest7310::IElement* FindElement(const std::string& elementID) const; // null when unknown

    static constexpr int fittingStream = 100; // a stream type: the one that fits the window
    // Unknown element: what runs goes on. False: a signal tells why.
    virtual bool StartLiveView(const std::string& elementID, int streamType, bool unused = false) = 0;
    virtual void StopLiveView() = 0;
    void LeaveLiveView(); // comes back at once; StopLiveView then waits less: see PaneWindow::LeavePreview
    virtual int GetLastStreamType() const { return m_preview.GetLastStreamTypeOfRealStream(); } // 0 main
    bool IsPlaying() const { return m_isPlaying; } // a picture was shown, and nothing has failed since
    virtual bool IsLocalRecording() const { return m_preview.IsRecord(); }
    bool IsOpenSound() const override { return m_preview.IsOpenSound(); }
    uint16_t GetVolume() const override { return m_preview.GetVolume(); }
    bool SetVolume(uint16_t volume) override { return m_preview.SetVolume(volume); }
    bool GetPictureSize(int& width, int& height) const { return m_preview.GetPictureSize(width, height); }
    void RefreshPlay() { m_preview.RefreshPlay(); }                       // draws the last picture again
    void ClearAllBuffer() { m_preview.ClearAllBuffer(); }                 // drops the pictures that still wait
    bool GetPreviewStateFlag() const { return m_preview.GetStateFlag(); } // a picture has played since the start
    // From the next start on, pictures are drawn on this window in place of ours; 0: on ours.
    void DrawOn(HWND window) { m_window = window; }
    void SetDisplayed(bool isDisplayed); // false: the preview runs on unseen

    // Recording, sound and snapshots ask for the user's rights and tell why they fail.
    bool StartRecord(); // true also when it records already; each file is filed, also after this object has gone
    void StopRecord();
    bool SwitchRecord() // begins one, or ends it
    {
        if (!IsLocalRecording()) return StartRecord();
        StopRecord();
        return true;
    }
    void TellRecordEnds(const QString& reason) { m_recordNotice->AddReason(reason); } // without its user's order
    bool OpenSound() override;
    void CloseSound() override { m_preview.CloseSound(); }
    // Takes what is seen now. Written hears of the complete file, also after this has gone.
    using PictureWritten = KestPlayWindow::PictureWritten;
    using PictureTaker = KestPlayWindow::PictureTaker;
    bool Capture(const PictureWritten& written);            // written files the picture
    bool CaptureToFile(const PictureWritten& written = {}); // the picture is filed before
    void CaptureViews(const PictureTaker& views);           // files what others show of the picture

signals: // all on the GUI thread, in the order of the preview's notices
    void SignalUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView);
    void SignalShowErrorInfo(int iFirstErrorCode, int iSecondErrorCode); // a start failed at once
    void signalPlaySucceed(bool bSucceed);
    void SignalRecordFinishFileState(); // a record's file is complete and filed

protected:
    // The preview belongs to what is derived, which lets this observe it as long as both live.
    PreviewController(
        QWidget* parent, QWidget* video, Livecast::CBasePreview& preview, CLiveViewControllerPlugin* plugin);
    bool Start(int streamType); // false: a signal tells why
    void Stop();
    virtual bool BeginRecord(const Livecast::CBasePreview::Written& written) { return m_preview.StartRecord(written); }
    virtual void EndRecord() { m_preview.StopRecord(); }
    void LeaveRecord(); // before it is stopped: it closes its file by itself
    virtual void OnUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView); // hears of it first
    void TellRefusal(const Fundo::Error::ErrorCode& error) { emit SignalShowErrorInfo(error.module, error.code); }
    // Finds the element that is shown; null: there is none, or the user lacks the right.
    const kest7310::IElement* FindAllowed(KestPlayWindow::Right right, bool tellsRefusal = true) const;

    using Notice = Livecast::CPreviewObserver::Param;
    void UpdatePreviewState(const Notice& notice) override;

    QWidget* const m_parent;
    QWidget* const m_video; // its native window shows the picture
    CLiveViewControllerPlugin* m_plugin;
    KestPlayWindow::NoticeBridge<Notice> m_notices;
    Livecast::CBasePreview& m_preview;
    HWND m_window = 0; // the host's, which shows the picture instead; 0: none does
    bool m_isPlaying = false;
    bool m_errorReported = false; // since the last start or recovery

private:
    void OnNotice(const Notice& notice);
    void ShowReconnected(const kest7310::IElement* element);
    bool TakePicture(const PictureTaker& take, const PictureWritten& written);
    QString Text(const char* key) const { return QCoreApplication::translate(metaObject()->className(), key); }

    KestPlayWindow::MediaFiler* const m_filer = Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance();
    std::weak_ptr<KestPlayWindow::OpenRecord> m_record; // the last one
    std::shared_ptr<KestPlayWindow::RecordNotice> m_recordNotice;
    Fundo::Error::ErrorCode m_lastError;
    std::string m_returned;  // ID of the element whose stream came back last
    QDeadlineTimer m_steady; // it counts as steady from then on
};
