#pragma once
#include "Mediora/Mediora.h"
#include "controller/Download/DownloadController.h"
#include "logical/BaseDownloadTask.h"

namespace KestPlayWindow {

struct DownloadJob {
    std::string name; // the file's name or path
    std::string guid; // names the download to the download centre
    std::string component;
    int64_t begin = 0, end = 0; // seconds since 1970, by the recorder's clock
};
struct DownloadKind { // how the kinds of downloads differ when the downloader reports
    enum Trait {
        StoresFiles = 1,  // in the host's list of downloaded files
        ReportsFiles = 2, // tells the download centre of each file
        Recombines = 4,   // joins pictures and sound
        FailsAt100 = 8,   // tells the download centre of 100 percent when it has failed
        OfTask = 16,      // fetches from an analysis task; else from a camera or a microphone
        TriesFiles = 32   // sees whether a player can show a record before it gives it its name
    };
    const char* context; // the translation context of its texts
    int traits;
    bool Has(Trait trait) const { return traits & trait; }
};

// What all downloads have in common. They own copies of all that they need but the site's cameras, microphones and
// tasks, which stay: whoever asked for them may go, and a new dashboard may bring other managers.
class DownloadTaskBase : public CBaseDownloadTask {
public:
    bool start() override;
    void stop() override;
    protocol::ProgressD getProgress() const override;
    bool IsOver() const override { return m_isComplete && !m_controller->IsDownload(); }
    const std::string& GetElementID() const { return m_record.cameraID; }

protected:
    using Error = Fundo::Error::ErrorCode;
    using File = Mediora::VideoFileInfo; // its text is the path of a picture

    // The record names the element or camera that the download belongs to.
    DownloadTaskBase(const DownloadJob& job, const DownloadKind& kind, const CameraChannelRecord& record,
        std::unique_ptr<DownloadController> controller);
    void Close() { m_controller->Close(); } // called by the kinds' destructors: until then reports arrive
    virtual bool Begin() = 0;               // called on any thread; false: the last error is set
    template <class Controller> Controller& GetController() const { return static_cast<Controller&>(*m_controller); }

    // Takes the reports of the controller's signal, on the controller's thread.
    template <class Controller, class Event> void Follow(void (Controller::*signal)(const Event& event))
    {
        const auto update = [this](const Event& event) {
            onUpdateDownload(event.GetState(), {event.GetFirstErrorCode(), event.GetSecondErrorCode()},
                {event.GetStringField1(), event.GetStringField3(), event.GetInt64Field1(), event.GetInt64Field2()});
        };
        connect(&GetController<Controller>(), signal, this, update, Qt::DirectConnection);
    }
    void onUpdateDownload(int state, const Error& error, const File& file);
    virtual void OnFileFinished(const File& file);
    virtual std::string Convert(const std::string& path) { return path; } // takes a finished file, returns its new path
    virtual void TellFailure(const Error& error);
    virtual bool IsElementGone() const { return false; }
    void TellStopped(const QString& reason, const char* gap = "");
    void WriteLog(kest7310::OperationLogStruct::LogType type, const std::string& entry) const;
    QString GetName() const { return QString::fromStdString(m_record.name); }
    QString Text(const char* key) const;

    const DownloadJob m_job;
    const CameraChannelRecord m_record;
    const std::shared_ptr<kest7310::ILocalDataManager> m_host; // may be null

private:
    void UpdateElementState(const Param&) override {}
    void OnUnusable(const std::string& path);
    void OnFailed(const Error& error);
    void OnRecombined(int state, const Error& error);

    const DownloadKind& m_kind;
    std::atomic<bool> m_isComplete{false}, m_hasAskedForWindows{false};
    std::atomic<bool> m_isUsable{true}; // the last file: a player can show it
    const std::unique_ptr<DownloadController> m_controller;
};

} // namespace KestPlayWindow
