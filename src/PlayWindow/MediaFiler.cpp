/*
 * Turns finished recordings and pictures into entries that users can find. A record's file goes
 * from OpenRecord::File through finishRecordFile to a worker thread, where FileRecord opens it in
 * a player, takes a picture, converts it if the host wants AVI, renames it by its times, and
 * writes catalogue and log; the window hears of it through CallOnGui. Pictures skip the worker and
 * are filed on the calling thread. Open records and waiting pictures are shared between threads
 * under m_mutex. When the program ends, Finish hurries what is left and waits for it a limited
 * time.
 */
#include "PlayWindow/MediaFiler.h"
#include "Device/DeviceKinds.h"
#include "Device/Errors.h"
#include "Mediora/FormatConverter.h"
#include "Mediora/PlayLocalFile.h"
#include "PlayWindow/CallOnGui.h"
#include "PlayWindow/ClockText.h"
#include "PlayWindow/Leftovers.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/ShowInfo.h"
#include <QCoreApplication>
#include <QDateTime>
#include <QElapsedTimer>
#include <QFileInfo>
#include <QRegularExpression>
#include <QSemaphore>
#include <QTextBoundaryFinder>
#include <QThread>
#include <QtConcurrentRun>
#include <algorithm>
#include <cstdio>
#include <ctime>

namespace OperationLogStruct = kest7310::OperationLogStruct;

template <> KestPlayWindow::MediaFiler* Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance()
{
    // Never deleted: a job that still hangs on a disk after Finish has given up goes on using it.
    static auto* const instance = new KestPlayWindow::MediaFiler;
    return instance;
}

namespace KestPlayWindow {

// Takes from the element all that filing needs, since the worker thread has only the job and never
// asks the element.
MediaOwner::MediaOwner(const kest7310::IElement& element)
    : parentName(element.GetParentName()), name(element.GetName()), elementID(element.GetID()),
      owner(element.GetChannelRecord()), host(Fundo::CSingleton<CPlayWndHostContext>::Instance()->GetLocalDataManager())
{
    const ElementDeviceRecord device = element.GetDeviceRecord();
    deviceID = device.deviceID;
    category = kest7310::Device::DeviceCategory(device.category);
    if (const auto* camera = dynamic_cast<const kest7310::ICamera*>(&element))
        streamKey = camera->GetDeviceData().streamKey;
    // A task's files are entered under the task's own record, in place of the channel's.
    if (const auto* task = dynamic_cast<const kest7310::ITask*>(&element)) {
        elementType = kest7310::LocalLog::Task;
        owner = task->GetTaskRecord();
    }
    if (element.GetType() == kest7310::AudioElement) elementType = kest7310::LocalLog::AudioInput;
}

// Without a separator find_last_of gives npos, and npos + 1 is 0: the whole path is the name.
static std::string FileName(const std::string& path) { return path.substr(path.find_last_of("/\\") + 1); }

static void WriteLog(const MediaOwner& media, int64_t time, OperationLogStruct::LogType type, const std::string& text1,
    const std::string& text2 = {})
{
    Fundo::CSingleton<Panelstore::CLocalLogManager>::Instance()->writeOperationLogWithTime(time, type, media.deviceID,
        media.category, media.parentName, media.name, media.elementType, media.elementID, text1, text2, {});
}

QString NameBySpan(const std::string& name, int64_t begin, int64_t end)
{
    // The rest takes 34 bytes with seconds: 2 for the comma and space, 10 for the day, 1 for a
    // space, 8 for each time and 5 for the dash with its spaces. That makes 214, which leaves room
    // for zones and an ending.
    const int longest = 180;                                           // bytes: a file's name has 255
    // One odd second is enough to write both times with seconds: 12:00:00 to 13:00:00 gives "12.00
    // – 13.00", but 12:00:00 to 13:00:05 gives "12.00.00 – 13.00.05".
    const char* clock = begin % 60 || end % 60 ? "HH.mm.ss" : "HH.mm"; // a colon isn't allowed everywhere
    const QString day = QDateTime::fromSecsSinceEpoch(begin).date().toString(Qt::ISODate);
    return CleanName(name, longest) + ", " + day + ' ' + SpanText(begin, end, clock);
}

// Counts bytes of UTF-8 but cuts only between whole characters as users see them: "naïve" cut to 3
// bytes is "na", as the ï takes two.
QString CutName(const QString& name, int bytes)
{
    // Each UTF-16 unit takes at least one byte. The two units more keep the character behind the
    // last possible cut whole, so that the finder knows whether the cut is a real boundary.
    const QString start = name.left(bytes + 2); // no more can fit, and a name may be endless
    QTextBoundaryFinder end(QTextBoundaryFinder::Grapheme, start);
    end.toEnd();
    while (start.left(end.position()).toUtf8().size() > bytes) end.toPreviousBoundary();
    return start.left(end.position());
}

QString CleanName(const std::string& name, int bytes)
{
    return CutName(QString::fromStdString(Fundo::StringUtil::StringReplaceInvalidChar(name)), bytes);
}

// False if the name is taken or the renaming fails. Callers tell these apart by asking whether the
// name exists afterwards.
bool RenameFile(const QString& path, const QString& name)
{
    QFile place(name); // QFile::rename asks first, and another program may come between
    if (!place.open(QIODevice::WriteOnly | QIODevice::NewOnly)) return false;
    place.close();
    // Replaces the empty placeholder in one step; QFile::rename would refuse a name that exists.
    if (std::rename(QFile::encodeName(path), QFile::encodeName(name)) == 0) return true;
    // Without this the placeholder would look like somebody's file, and callers would try number
    // after number.
    place.remove();
    return false;
}

// Tries numbers from 0 on. The function has to give another name for each number, or a taken one
// is tried forever. An empty answer means that the file couldn't be renamed and keeps its path.
QString GiveFreeName(const QString& path, const std::function<QString(int number)>& name)
{
    for (int number = 0;; ++number) {
        const QString next = name(number);
        if (RenameFile(path, next)) return next;
        if (!QFile::exists(next)) return {};
    }
}

// Returns the path of the file that remains: the new one, or the source when the conversion fails
// or is stopped. Blocks until then.
std::string ConvertToAvi(
    const std::string& path, const std::string& header, const std::string& key, const std::function<bool()>& isStopping)
{
    struct : Mediora::CFormatConvertObserver {
        void UpdateConvertState(const Param& param) override
        {
            // Set before the release, so that whoever is woken sees it. Other states end the wait,
            // too, but count as failures.
            isConverted = param.state == 1;
            ended.release();
        }
        std::atomic<bool> isConverted{false};
        QSemaphore ended;
    } observer;
    const QFileInfo source(QString::fromStdString(path));
    if (source.suffix() == "avi") return path;
    const QString base = source.path() + '/' + source.completeBaseName();
    QFile target(base + ".avi"); // it belongs to whoever has made it
    // A taken name is followed by "NAME-1.avi", "NAME-2.avi" and so on. It also ends when the file
    // neither can be made nor exists, as in a folder that is locked.
    for (int number = 1; !target.open(QIODevice::WriteOnly | QIODevice::NewOnly) && target.exists(); ++number)
        target.setFileName(QString("%1-%2.avi").arg(base).arg(number));
    target.close();
    Mediora::CAVIConverter converter;
    converter.RegisterObserver(&observer);
    converter.inputHeader(header.data(), int(header.size()));
    converter.setConvertParam(Fundo::UTF8ToLocal(path), Fundo::UTF8ToLocal(target.fileName().toStdString()));
    if (!key.empty()) converter.setDecryptKey(key);
    const bool isStarted = !isStopping() && converter.startConvert(true);
    // Nobody wakes this wait when the program ends, so isStopping is asked every 50 ms.
    while (isStarted && !observer.ended.tryAcquire(1, 50) && !isStopping()) {
    }
    converter.stopConvert();
    // One of the two files goes: the source once it is converted, otherwise the incomplete target.
    QFile::remove(observer.isConverted ? source.filePath() : target.fileName());
    return observer.isConverted ? target.fileName().toStdString() : path;
}

// "NAME_1" becomes "NAME_BEGIN_END_1", or the next number of which there is no file yet. Its new path.
static QString NameByTimes(const QFileInfo& file, int64_t begin, int64_t end)
{
    const int longest = 210; // bytes: a file's name has 255, and the times follow
    // Only the last number is split off: "Door_1_3" gives "Door_1" and 3. "Door" has none, and its
    // numbering begins at 1.
    static const QRegularExpression form("^(.*?)(?:_(\\d+))?$");
    const QRegularExpressionMatch name = form.match(file.completeBaseName());
    const auto write = [](int64_t time) {
        // The zone keeps names apart in the hour that comes twice.
        return QString::fromStdString(Fundo::TimeUtil::TimeT2StrShortDatetime(time)) + ZoneText(time);
    };
    const QString start =
        QString("%1/%2_%3_%4_").arg(file.path(), CutName(name.captured(1), longest), write(begin), write(end));
    // A number counts as taken by a file of any of these endings, because the record and its
    // picture are to share one base name.
    const auto isTaken = [](const QString& base) {
        const auto endings = {".mp4", ".avi", ".wav", ".jpg"};
        return std::any_of(endings.begin(), endings.end(), [&](const char* end) { return QFile::exists(base + end); });
    };
    for (int number = qMax(1, name.captured(2).toInt());; ++number) {
        const QString base = start + QString::number(number), path = base + '.' + file.suffix();
        if (isTaken(base)) continue;
        if (RenameFile(file.filePath(), path)) return path;
        // The name is free and still can't be had, so other numbers wouldn't help: the file keeps
        // its old path and is filed under it.
        if (!QFile::exists(path)) return file.filePath();
    }
}

// Only noRecord denies it. A file that fails to open for another reason, such as a missing key,
// still counts as a record.
bool IsRecord(const std::string& path)
{
    return Mediora::CPlayLocalFile().StartPlay(path, 0, {}) || !(Fundo::Error::GetLastError() == device::noRecord);
}

static void TellUnusable(const RecordJob& job)
{
    // Read first, as later calls may replace it, and handed over by value, because the GUI thread
    // has a last error of its own.
    const Fundo::Error::ErrorCode error = Fundo::Error::GetLastError();
    FUNDO_LOG(Error, "%s: the record can't be opened", job.path.c_str());
    const QFileInfo file(QString::fromStdString(job.path)); // another player may read what this one can't
    if (file.exists() && file.size() == 0) QFile::remove(file.filePath());
    // Nobody at this client is waiting for a leftover.
    if (job.isLeftover) return;
    CallOnGui([told = error == device::noRecord ? device::recordNotUsable : error, name = job.media.name,
                  window = job.window] {
        TellFailure(window, name, QCoreApplication::translate("CLiveViewController", "RecordingFailed"), told);
    });
}

QString DescribeEnd(const std::string& name, const QString& reason)
{
    const QString text = QObject::tr("The recording has ended") + (reason.isEmpty() ? "" : '\n' + reason);
    return name.empty() ? text : PlainText(name) + ": " + text;
}

// Reason and file may come in either order; each call shows all that is known by then.
void RecordNotice::AddReason(const QString& text)
{
    if (!m_reason.isEmpty()) m_reason += '\n';
    else if (!m_record.expired()) m_path.clear(); // of an earlier file, after which it went on
    m_reason += text;
    Show();
}

void RecordNotice::AddFile(const QString& path)
{
    m_path = path;
    Show();
    if (m_whenFiled) m_whenFiled();
}

void RecordNotice::Show() const
{
    if (m_path.isEmpty()) return ShowInfo(m_window, m_reason);
    const QString text = m_reason.isEmpty() ? m_path : m_reason + '\n' + m_path;
    Messages()->ShowInformationAtScreenRightBottom(text, m_window, true, false, false);
}

MediaFiler::MediaFiler()
{
    // One thread files the records one after the other, in the order in which they were handed
    // over.
    m_worker.setMaxThreadCount(1);
    qAddPostRoutine([] { Fundo::CSingleton<MediaFiler>::Instance()->Finish(); }); // the last windows have gone by then
}

void MediaFiler::finishRecordFile(const RecordJob& job)
{
    QtConcurrent::run(&m_worker, [this, job] { FileRecord(job); });
}

// The list holds only weak pointers: a record counts as open for as long as the caller keeps the
// answer. Those that have gone are swept out at the next call.
std::shared_ptr<OpenRecord> MediaFiler::Open(const RecordJob& job)
{
    RecordJob noted = job;
    noted.note = NoteRecord(job.media);
    const auto record = std::make_shared<OpenRecord>(noted);
    noted.notice->SetRecord(record);
    std::lock_guard lock(m_mutex);
    m_records.erase(std::remove_if(m_records.begin(), m_records.end(), [](auto& known) { return known.expired(); }),
        m_records.end());
    m_records.push_back(record);
    return record;
}

void OpenRecord::SetHeader(const std::string& header)
{
    std::lock_guard lock(m_mutex);
    m_job.streamHeader = header;
}

void OpenRecord::File(const std::string& path) const
{
    // The job is copied under the lock, as SetHeader may change it meanwhile. The copy also holds
    // the note, which thus outlasts the OpenRecord until the file is filed.
    std::unique_lock lock(m_mutex);
    RecordJob job = m_job;
    lock.unlock();
    job.path = path;
    job.closed = std::time(nullptr);
    Fundo::CSingleton<MediaFiler>::Instance()->finishRecordFile(job);
}

// The question is asked with m_mutex held, so Open and waiting pictures are held up by a slow one.
int MediaFiler::CountRecords(const std::function<bool(const OpenRecord&)>& isMeant)
{
    std::lock_guard lock(m_mutex);
    return int(std::count_if(m_records.begin(), m_records.end(), [&](const std::weak_ptr<OpenRecord>& known) {
        const auto record = known.lock();
        return record && isMeant(*record);
    }));
}

std::vector<std::string> MediaFiler::FindRunning(const QWidget* window, bool clips)
{
    std::vector<std::string> names;
    // Used as a loop over the records; the count itself isn't needed.
    CountRecords([&](const OpenRecord& record) {
        const bool isMeant = !record.IsEnding() && record.IsOf(window) && record.IsClip() == clips;
        if (isMeant) names.push_back(record.GetName());
        return isMeant;
    });
    return names;
}

void MediaFiler::Finish()
{
    const int longest = 4000; // ms; downloads have had one more second
    QElapsedTimer timer;
    timer.start();
    // From here on FileRecord takes no more pictures, and a running conversion stops and leaves
    // the source to be filed.
    m_isEnding = true;
    std::unique_lock lock(m_mutex);
    // Taken out under the lock and filed without it. Calls from FilePictureUnless that arrive
    // later find their entry gone and do nothing.
    const auto waiting = std::exchange(m_waiting, {});
    lock.unlock();
    for (const auto& [path, file] : waiting) file();
    while (CountRecords(std::mem_fn(&OpenRecord::IsEnding)) && timer.elapsed() < longest) QThread::msleep(5);
    // The worker comes after the open records, since these may still hand it jobs. It gets what is
    // left of the time: 2500 ms if they took 1500. A negative number would make Qt wait without
    // limit, hence the 0.
    if (!m_worker.waitForDone(qMax(0, longest - int(timer.elapsed()))))
        FUNDO_LOG(Error, "records are not filed: the disk doesn't answer");
    m_isEnding = false;
}

static bool WritePicture(Mediora::CPlayLocalFile& player, const std::string& path) // the player logs why it fails
{
    const QString file = QString::fromStdString(path);
    const bool isTaken = player.SnapshotByCBFunc(path, 0) && QFileInfo(file).size() > 0;
    if (!isTaken) QFile::remove(file); // what a full disk has left of it
    return isTaken;
}

void MediaFiler::FileRecord(const RecordJob& job)
{
    Mediora::CPlayLocalFile player;
    if (!player.StartPlay(job.path, 0, job.media.streamKey)) return TellUnusable(job);
    int64_t begin = player.GetBegTime(), end = player.GetEndTime();
    if (!begin) { // a converted file tells only how long it is
        // Here end is still the length, so begin has to be set first: closed at 13:00:00 with a
        // length of 600 gives 12:50:00 to 13:00:00.
        begin = job.closed - end;
        end = job.closed;
    }
    std::string picture = job.path + ".jpg", path = job.path;
    const bool isSeen = job.media.elementType != kest7310::LocalLog::AudioInput;
    // Sound has no picture, and at the program's end there is no time for one. An empty path tells
    // the catalogue so.
    if (m_isEnding || !isSeen) picture.clear();
    else if (!WritePicture(player, picture)) {
        if (Fundo::Error::GetLastError() == device::noRecord) return TellUnusable(job); // it has no picture at all
        picture.clear();
    }
    player.StopPlay();
    const auto* config = job.media.host ? job.media.host->GetVideoSystemConfig() : nullptr;
    if (config && config->GetRecordFileFormat() == host::avi)
        path = ConvertToAvi(path, job.streamHeader, job.media.streamKey, [this] { return m_isEnding.load(); });

    // Last: a record that still has its first name was not filed, as the next client knows if this one is killed.
    const QFileInfo file(NameByTimes(QFileInfo(QString::fromStdString(path)), begin, end));
    path = file.filePath().toStdString();
    const QString shown = file.path() + '/' + file.completeBaseName() + ".jpg";
    // If this fails, the picture keeps its first name, and the catalogue gets that one.
    if (!picture.empty() && RenameFile(QString::fromStdString(picture), shown)) picture = shown.toStdString();

    std::string entry;
    const int64_t now = std::time(nullptr);
    if (auto* catalogue = job.media.GetCatalogue())
        entry = catalogue->AddRecordFile(
            job.media.elementID, job.media.owner, FileName(path), path, picture, now, begin, end);
    // A start that nobody noted is reckoned back from the end by the length of the record. Without
    // a catalogue the entry stays empty, but both log lines are written.
    WriteLog(job.media, job.started ? job.started : job.closed - (end - begin), job.startLog, entry);
    WriteLog(job.media, job.closed, job.stopLog, entry);
    CallOnGui([path, notice = job.notice] { notice->AddFile(QString::fromStdString(path)); });
}

void MediaFiler::FilePicture(const PictureJob& picture)
{
    const MediaOwner& media = picture.media;
    std::string entry;
    const int64_t now = std::time(nullptr);
    if (auto* catalogue = media.GetCatalogue())
        entry = catalogue->AddPicture(media.elementID, media.owner, FileName(picture.path), picture.path, now);
    WriteLog(media, now, picture.log, {}, entry);
    CallOnGui([path = picture.path, window = picture.window] {
        Messages()->ShowSnapshotAtScreenRightBottom(QString::fromStdString(path), window);
    });
}

// Makes the call on the GUI thread, unless Finish comes first and files the picture itself. The
// path is the key, so each waiting picture needs a path of its own.
void MediaFiler::FilePictureUnless(const PictureJob& picture, const std::function<void()>& call)
{
    {
        std::lock_guard lock(m_mutex);
        m_waiting[picture.path] = [=] { FilePicture(picture); };
    }
    CallOnGui([=, path = picture.path] {
        std::unique_lock lock(m_mutex);
        // Nothing left to erase means that Finish has taken it. As both look under the lock, the
        // picture isn't handled twice.
        const bool isFiled = !m_waiting.erase(path);
        lock.unlock();
        if (!isFiled) call();
    });
}

} // namespace KestPlayWindow
