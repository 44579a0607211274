// What the host's libraries report, as values that queued signals carry from their threads to the GUI thread.
#pragma once
#include "Device/Errors.h"
#include "Livecast/Livecast.h"
#include "Rewindo/Rewindo.h"
#include <QEvent>
#include <QMetaType>

namespace KestPlayWindow {

// What all events share. Event is the class itself, Param what the library reports.
template <class Event, class Param> class PlayWindowEvent : public QEvent {
public:
    // This is what to compare with our enums. The state within GetParam() still counts as the
    // library does.
    int32_t GetState() const { return m_state; }
    int32_t GetFirstErrorCode() const { return m_param.error.module; }
    int32_t GetSecondErrorCode() const { return m_param.error.code; }
    const Param& GetParam() const { return m_param; } // all that the library has told

protected:
    // The defaults let derived classes have a constructor without arguments, which Qt needs of a
    // metatype. All events share the type QEvent::User, so type() does not tell them apart; their
    // class does.
    explicit PlayWindowEvent(int32_t state = 0, const Param& param = {})
        : QEvent(QEvent::User), m_param(param), m_state(state)
    {
        // Registers the class when its first event is made, hence before a signal can carry one.
        // It compiles only with the Q_DECLARE_METATYPE lines at the end of this header.
        qMetaTypeId<Event>(); // queued signals look it up by name
    }
    // Derived classes change this copy in their constructors: playback and search events put a
    // task's name into the record.
    Param m_param;

private:
    int32_t m_state; // as our enums count; the libraries count differently
};

class CLiveViewEvent : public PlayWindowEvent<CLiveViewEvent, Livecast::CPreviewObserver::Param> {
public:
    // These numbers are compared with the library's own type, which no table translates.
    // Renumbering them would mix up the messages.
    enum EventType : int32_t {
        Started = 0,
        Stopped = 1,
        RecordStarted = 2,
        RecordStopped = 3,
        RecordFileWritten = 4,
        DiskFull = 5,
        Restored = 6, // after Lost
        Lost = 7,     // the preview goes on trying, as after ConnectFailed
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
        TimeLimitReached = 25, // the cloud ends the preview
        SoundNotPlayed = 100,  // nobody hears the microphone; a type of our own
    };

    explicit CLiveViewEvent(const Livecast::CPreviewObserver::Param& param = {});
    // Makes an event without the library. The two codes become the module and the code of the
    // error, 4 and 0 unless told otherwise.
    CLiveViewEvent(int32_t type, const std::string& cameraID, const std::string& text = {}, int32_t firstErrorCode = 4,
        int32_t secondErrorCode = 0);

    const std::string& GetCameraID() const { return m_param.elementID; }
    int32_t GetValue() const { return m_param.value; } // RestartRequested: 0 leaves the preview as it is
    const Livecast::StreamInfo& GetValueBlock() const { return m_param.streamInfo; } // StreamInfoChanged
    bool IsFileLost() const { return m_param.error == device::fileNotWritten; }      // DiskFull: the recording goes on
};

class CPlaybackRemoteEvent : public PlayWindowEvent<CPlaybackRemoteEvent, Rewindo::CPlaybackObserver::Param> {
public:
    // The table playbackStates yields these values, so a change here needs one there. It holds no
    // 24, so the library cannot cause SoundAllowed; 14, 26, 27 and 28 can arrive although they
    // have no name here.
    enum EventType : int32_t {
        Opening = 1,
        Started = 2,
        SwitchesFile = 3,
        Positioned = 4, // the picture is there, after a seek or in another file
        Stopped = 5,
        Ended = 6,
        Failed = 7,
        Paused = 8,
        SyncPaused = 9,
        Resumed = 10,
        SpeedChanged = 11,
        SingleFrame = 12,
        NormalSpeed = 13,
        ClipStarted = 15,
        ClipStopped = 16,
        ClipSaved = 17,
        ClipNotStarted = 18,
        ClipNotSaved = 19,
        SoundOpened = 20,
        SoundClosed = 21,
        VolumeChanged = 22,
        SoundNotOpened = 23,
        SoundAllowed = 24, // a type of our own: GetSwitchFlag tells
        PictureSizeKnown = 25,
        StreamKeyRefused = 29,
        RuleSearchEnded = 30,
        StreamKeyNeeded = 31,
        StreamInfo = 34,
        TimeLimitReached = 35
    };

    // Has state 0, which no EventType names; a state that the table does not know ends as 0, too.
    CPlaybackRemoteEvent() = default;
    explicit CPlaybackRemoteEvent(const Rewindo::CPlaybackObserver::Param& param);
    explicit CPlaybackRemoteEvent(int32_t state); // takes a state as our enum counts

    const PlaybackFileRecord& GetFileRecord() const { return m_param.record; }
    const std::string& GetFileInfoString() const { return m_param.fileInfo.path; }
    const std::string& GetFileInfoExtraString() const { return m_param.fileInfo.text; }
    int64_t GetFileInfoValue1() const { return m_param.fileInfo.begin; }
    int64_t GetFileInfoValue2() const { return m_param.fileInfo.end; }
    const std::array<int32_t, 5>& GetFiveValues() const { return m_param.streamInfo; }
    bool IsFlagSet() const { return m_param.reverse; }
    // True for an event made from a state of our own, else whatever the parameter holds.
    bool IsSecondFlagSet() const { return m_param.showNotice; }
    bool GetSwitchFlag() const { return m_switch; } // for SoundAllowed
    // Call it before the event is emitted: a queued signal carries a copy, which later changes do
    // not reach.
    void SetSwitchFlag(bool on) { m_switch = on; }

private:
    bool m_switch = false;
};

// Its states run from 1 to 7 by the table searchStates; 0 means one that the table leaves out.
class CSearchFileEvent : public PlayWindowEvent<CSearchFileEvent, Rewindo::CSearchObserver::Param> {
public:
    CSearchFileEvent() = default;
    explicit CSearchFileEvent(const Rewindo::CSearchObserver::Param& param);

    const CameraChannelRecord& GetFileRecord() const { return m_param.record; }
};

// The download of records, Record being what they belong to.
template <class Event, class Record> class RecordDownloadEvent
    : public PlayWindowEvent<Event, Rewindo::DownloadParam<Record>> {
public:
    // Without this-> the name would not be found: the base class depends on template parameters,
    // and plain names are not looked up in such a base.
    const Record& GetFileRecord() const { return this->m_param.record; }
    const std::string& GetStringField1() const { return this->m_param.filePath; }
    const std::string& GetStringField3() const { return this->m_param.picturePath; }
    int64_t GetInt64Field1() const { return this->m_param.begin; }
    int64_t GetInt64Field2() const { return this->m_param.end; }

protected:
    using PlayWindowEvent<Event, Rewindo::DownloadParam<Record>>::PlayWindowEvent;
};

class CPlaybackDownloadEvent : public RecordDownloadEvent<CPlaybackDownloadEvent, CameraChannelRecord> {
public:
    // The same numbers as the library's, since recordDownloadStates maps 0 to 9 to themselves. A
    // higher one becomes 0, which has no name here.
    enum StateType : int32_t {
        Progress = 1,
        Started = 2,
        FileFinished = 3,
        StoppedByUser = 4,
        Completed = 5,
        Failed = 6,
        RecombinationStarted = 7,
        RecombinationCompleted = 8,
        RecombinationFailed = 9
    };

    CPlaybackDownloadEvent() = default;
    explicit CPlaybackDownloadEvent(const Rewindo::CDownloaderObserver::Param& param);
};

// Its states run from 0 to 6 by the table downloadStates, so the StateType of
// CPlaybackDownloadEvent, which goes up to 9, does not belong to it.
class CTaskPlaybackDownloadEvent : public RecordDownloadEvent<CTaskPlaybackDownloadEvent, TaskDownloadFileRecord> {
public:
    CTaskPlaybackDownloadEvent() = default;
    explicit CTaskPlaybackDownloadEvent(const Rewindo::CTaskDownloaderObserver::Param& param);
};

class CPictureDownloadEvent
    : public PlayWindowEvent<CPictureDownloadEvent, Rewindo::CPictureDownloaderObserver::Param> {
public:
    CPictureDownloadEvent() = default;
    explicit CPictureDownloadEvent(const Rewindo::CPictureDownloaderObserver::Param& param);

    const CameraChannelRecord& GetFileRecord() const { return m_param.record; }
    // A folder, whereas the download events of records give the path of a file under the same
    // name.
    const std::string& GetStringField1() const { return m_param.folder; }
};

class CEventDownloadEvent : public PlayWindowEvent<CEventDownloadEvent, Rewindo::CEventDownloaderObserver::Param> {
public:
    CEventDownloadEvent() = default;
    explicit CEventDownloadEvent(const Rewindo::CEventDownloaderObserver::Param& param);

    const CameraChannelRecord& GetFileRecord() const { return m_param.record; }
};

} // namespace KestPlayWindow
// These stand outside the namespace, because the macro specialises a template of Qt's. The names
// are written in full, as they are what a lookup by name finds. An event class added above needs
// its own line here, else its constructor does not compile.
Q_DECLARE_METATYPE(KestPlayWindow::CLiveViewEvent)
Q_DECLARE_METATYPE(KestPlayWindow::CPlaybackRemoteEvent)
Q_DECLARE_METATYPE(KestPlayWindow::CSearchFileEvent)
Q_DECLARE_METATYPE(KestPlayWindow::CPlaybackDownloadEvent)
Q_DECLARE_METATYPE(KestPlayWindow::CPlaybackDownloadEvent::StateType)
Q_DECLARE_METATYPE(KestPlayWindow::CTaskPlaybackDownloadEvent)
Q_DECLARE_METATYPE(KestPlayWindow::CPictureDownloadEvent)
Q_DECLARE_METATYPE(KestPlayWindow::CEventDownloadEvent)
