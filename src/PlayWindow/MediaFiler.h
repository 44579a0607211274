// Files records and pictures, whatever has become of the window that they come from.
#pragma once
#include "Fundo/Fundo.h"
#include "Kest7310/Kest7310.h"
#include <QPointer>
#include <QThreadPool>
#include <QWidget>
#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <vector>

namespace KestPlayWindow {

class OpenRecord;

struct MediaOwner { // the owner of a picture or record, as values that any thread may use
    MediaOwner() = default;
    explicit MediaOwner(const kest7310::IElement& element); // GUI thread
    kest7310::ILocalFileCatalogue* GetCatalogue() const { return host ? host->GetLocalFileCatalogue() : nullptr; }

    std::string deviceID, parentName, name, elementID, streamKey;
    kest7310::Device::DeviceCategory category = kest7310::Device::Unknown;
    kest7310::LocalLog::ElementType elementType = kest7310::LocalLog::Camera;
    kest7310::FileOwner owner{std::string()};
    std::shared_ptr<kest7310::ILocalDataManager> host; // may be null
};

// What is told of a record: where its file is, and why it has ended, if not by its user's order. Whatever comes later
// is told with what is known, in one notice. GUI thread.
class RecordNotice {
public:
    explicit RecordNotice(const QPointer<QWidget>& window) : m_window(window) {}
    void SetRecord(const std::weak_ptr<OpenRecord>& record) { m_record = record; }
    void AddReason(const QString& text);
    void AddFile(const QString& path);
    void WhenFiled(const std::function<void()>& call) { m_whenFiled = call; } // after each file

private:
    void Show() const;

    const QPointer<QWidget> m_window;
    std::weak_ptr<OpenRecord> m_record; // while it is written
    QString m_reason, m_path;
    std::function<void()> m_whenFiled;
};

QString DescribeEnd(const std::string& name, const QString& reason); // of a record, for RecordNotice; both may be empty

struct RecordJob {
    MediaOwner media;
    std::string path, streamHeader;  // the header is for a converted file
    int64_t started = 0, closed = 0; // seconds since 1970, by this computer's clock; started 0: as long ago as it lasts
    QPointer<QWidget> window;        // made on the GUI thread; it places the notice
    kest7310::OperationLogStruct::LogType startLog = kest7310::OperationLogStruct::RecordStart,
                                          stopLog = kest7310::OperationLogStruct::RecordStop;
    std::shared_ptr<void> note = nullptr; // see Leftovers.h; it is kept until the record is filed
    bool isLeftover = false; // of a client that was killed: nobody waits for it, and a failure is only logged
    std::shared_ptr<RecordNotice> notice = std::make_shared<RecordNotice>(window);
};

struct PictureJob {
    MediaOwner media;
    std::string path; // of a complete file
    kest7310::OperationLogStruct::LogType log = kest7310::OperationLogStruct::Capture;
    QPointer<QWidget> window; // made on the GUI thread; it places the notice
};

class OpenRecord { // while it is written; whoever writes it holds this, also when its window has gone
public:
    explicit OpenRecord(const RecordJob& job) : m_job(job) {}
    void SetHeader(const std::string& header); // of the stream that goes on in the next file
    void File(const std::string& path) const;  // one of its files is complete; any thread
    void End() { m_isEnding = true; }          // from now on the end of the program waits for it
    bool IsEnding() const { return m_isEnding; }
    const std::shared_ptr<RecordNotice>& GetNotice() const { return m_notice; }
    bool IsOf(const QWidget* window) const { return m_job.window == window; } // GUI thread
    bool IsClip() const { return m_job.startLog == kest7310::OperationLogStruct::ClipStart; }
    const std::string& GetName() const { return m_job.media.name; }

private:
    mutable std::mutex m_mutex; // guards the job
    RecordJob m_job;
    const std::shared_ptr<RecordNotice> m_notice = m_job.notice;
    std::atomic<bool> m_isEnding{false};
};

bool IsRecord(const std::string& path);                    // false: no player can show it, whatever its name says
QString CutName(const QString& name, int bytes);           // as many whole characters as fit into these bytes
QString CleanName(const std::string& name, int bytes);     // cut, and without what a file's name can't have
bool RenameFile(const QString& path, const QString& name); // false: the name is taken, or can't be given
// Gives the file the first name that is free, counted from 0, and returns it. Empty: it can't be given.
QString GiveFreeName(const QString& path, const std::function<QString(int number)>& name);
// Puts a record into an AVI file beside it, which takes its place, and waits. Returns the path that the record then
// has: the old one when nothing has come of it. The header is that of its stream, the key may be empty.
std::string ConvertToAvi(const std::string& path, const std::string& header, const std::string& key,
    const std::function<bool()>& isStopping);
// For a download: whose it is, and from when to when, in seconds since 1970. "Gate, 2026-01-01 12.00 – 12.10"
QString NameBySpan(const std::string& name, int64_t begin, int64_t end);

class MediaFiler { // through Fundo::CSingleton; any thread
public:
    MediaFiler();
    // Comes back at once. In the background the file is named by its times and gets a picture beside it and the format
    // that the user has chosen; then it is entered, logged and told.
    void finishRecordFile(const RecordJob& job);
    std::shared_ptr<OpenRecord> Open(const RecordJob& job); // GUI thread
    // Names of what is recorded there, live or as clips, and would end with it. GUI thread.
    std::vector<std::string> FindRunning(const QWidget* window, bool clips);
    void FilePicture(const PictureJob& picture); // enters, logs and tells it
    // Files a picture, unless the GUI thread gets to the call, which then decides about the picture.
    void FilePictureUnless(const PictureJob& picture, const std::function<void()>& call);
    // The program ends: what waits gets its name, its entry and its log, but no picture and no format. A drive that
    // hangs costs 4 seconds.
    void Finish();

private:
    void FileRecord(const RecordJob& job); // called by the worker
    int CountRecords(const std::function<bool(const OpenRecord&)>& isMeant);

    QThreadPool m_worker; // one record after the other
    std::atomic<bool> m_isEnding{false};
    std::mutex m_mutex;                                     // guards all that follows
    std::map<std::string, std::function<void()>> m_waiting; // functions that file pictures, by the picture's path
    std::vector<std::weak_ptr<OpenRecord>> m_records;
};

} // namespace KestPlayWindow
template <> KestPlayWindow::MediaFiler* Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance();
