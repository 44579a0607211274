// What the host's preview library reports, as a value that queued signals carry from its threads to the GUI thread.
#pragma once
#include <QEvent>
#include <QMetaType>
#include "Livecast/Livecast.h"

namespace KestPlayWindow {

class CLiveViewEvent : public QEvent {
public:
    enum EventType : int32_t {
        Started = 0,
        Stopped = 1,
        RecordStarted = 2,
        RecordStopped = 3,
        RecordFileWritten = 4,
        DiskFull = 5,
        Restored = 6, // after Lost
        Lost = 7,     // the preview connects again by itself, also after the next
        ConnectFailed = 8,
        Playing = 9,
        SoundOpened = 10,
        SoundClosed = 11,
        PictureSizeKnown = 13,
        StreamKeyWrong = 14,
        StreamKeyNeeded = 15,
        StreamInfoChanged = 17,
        TwoWayAudioFailed = 18,
        PTZException = 19,
        PTZFailed = 20,
        VoiceTalkException = 22,
        RestartRequested = 24,
        TimeLimitReached = 25, // of a cloud preview
    };

    explicit CLiveViewEvent(const Livecast::CPreviewObserver::Param& param = {});
    CLiveViewEvent(int32_t type, const std::string& cameraID, const std::string& text = {}, int32_t firstErrorCode = 4,
        int32_t secondErrorCode = 0);

    int32_t GetState() const { return m_param.type; }
    int32_t GetEventType() const { return m_param.type; }
    const std::string& GetCameraID() const { return m_param.elementID; }
    const std::string& GetText() const { return m_param.text; }
    int32_t GetValue() const { return m_param.value; } // RestartRequested: 0 leaves the preview as it is
    const Livecast::StreamInfo& GetValueBlock() const { return m_param.streamInfo; } // StreamInfoChanged
    int32_t GetFirstErrorCode() const { return m_param.error.module; }
    int32_t GetSecondErrorCode() const { return m_param.error.code; }

private:
    Livecast::CPreviewObserver::Param m_param;
};

} // namespace KestPlayWindow
Q_DECLARE_METATYPE(KestPlayWindow::CLiveViewEvent)
