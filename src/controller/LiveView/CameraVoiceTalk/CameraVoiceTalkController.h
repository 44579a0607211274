// Two-way audio with whoever stands at a camera: one talk for the whole client. GUI thread; the devices are asked in
// the background. The old talk has ended when the new one begins, but a silent device holds up no talk with another: a
// start that was given up is closed when its answer comes.
#pragma once
#include "Kest7310/Kest7310.h"
#include "KestGUIToolkit/Singletons.h"
#include "controller/LiveView/CameraVoiceTalk/VoiceIntercom.h"
#include <QWidget>

class CCameraVoiceTalkController : public QObject { // see CObjectSingleton; it lives until the program ends
    Q_OBJECT

public:
    enum Kind { ToDevice, ToCamera, BesideCamera }; // the loudspeaker; BesideCamera: the device's, near the camera
    using Intercom = std::shared_ptr<KestPlayWindow::VoiceIntercom>;
    struct Talk {
        const kest7310::ICamera& camera;
        const kest7310::CameraDeviceData device;
        const Kind kind;
        const KestPlayWindow::VoicePlace place;
        const QPointer<QWidget> window; // the talk ends with this window's live picture

        enum State { Opening, Open, Stopping, Stopped } state = Opening;
        Intercom intercom = {}; // null: it isn't open yet
        bool isEndTold = false; // the cloud has told the end; the end of the picture is as good
    };

    explicit CCameraVoiceTalkController(QObject* parent = nullptr);
    // The session is that of the live picture; empty: it isn't through the cloud.
    static Talk Describe(const kest7310::ICamera& camera, Kind kind, int voiceChannel, const std::string& cloudSession,
        QWidget* window, bool pausesDetection = false);
    void StartVoiceTalk(const Talk& talk); // ends the talk that runs, unless the same loudspeaker goes on
    void StopVoiceTalk(const kest7310::ICamera& camera);
    void StopCurrentVoiceTalk() { Want(nullptr); }
    void StopVoiceOfUser(kest7310::UserID userID); // the talk with this device, by its login
    void EndBehind(QWidget* cover);      // a window over all pictures: nobody would know that the microphone is open
    int Choose() { return ++m_choices; } // for a talk whose place a device must tell first
    bool IsLastChoice(int choice) const { return choice == m_choices; } // nobody has chosen another one since
    void OnPreviewStops(const QWidget* window);
    void OnSessionLost(const kest7310::ICamera& camera);        // to the cloud
    void NotifyVoiceTalkException(const std::string& cameraID); // the preview tells that the cloud has ended the talk

    // These tell what the user wants; the device may still be asked.
    bool IsTalking() const { return bool(m_wanted); }
    bool IsTalkingIn(const QWidget* window) const { return m_wanted && m_wanted->window == window; }
    bool IsTalkingWith(const kest7310::ICamera& camera, Kind kind) const;
    bool IsOpen(const kest7310::ICamera& camera) const; // until its device has ended it

signals: // when the device has obeyed; each names the camera whose talk it is
    void SignalCameraVoiceTalkStateChanged(const std::string& strCameraGuid, bool bTalk);
    void SignalIPCameraVoiceTalkStateChanged(const std::string& strCameraGuid, bool bTalk);
    void SignalAnalogChannelVoiceTalkStateChanged(const std::string& strCameraGuid, bool bTalk);
    // The reason, the camera's name and what has failed. The user was told.
    void SignalVoiceTalkFailed(const QString& strErrorInfo, const QString& strObjectName, const QString& strUnitInfo);

private:
    using TalkPtr = std::shared_ptr<Talk>;

    bool GoOn(const Talk& talk); // false: it is another loudspeaker
    void Want(TalkPtr talk);
    void Proceed(); // takes the next steps towards what is wanted
    void Open();
    void OnOpened(const TalkPtr& talk, const Intercom& intercom);
    void Close(const TalkPtr& talk);
    void OnStopped(const TalkPtr& talk, bool isStopped);
    void OnClosed(const TalkPtr& talk);
    void OnEndTold(const TalkPtr& talk);
    void Tell(const Talk& talk, bool isOpen);
    static void TellEnd(const Talk& talk, QWidget* window); // for a talk that ends without an order

    TalkPtr m_wanted;
    std::vector<TalkPtr> m_talks; // whatever devices were asked for, until they have ended it
    int m_choices = 0;            // how often Choose was called
};
template <> QPointer<CCameraVoiceTalkController> KestGUIToolkit::CObjectSingleton<CCameraVoiceTalkController>::s_object;
