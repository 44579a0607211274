#include "PlayWindow/Leftovers.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/PlayWndHostContext.h"
#include <QDateTime>
#include <QDirIterator>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRegularExpression>
#include <QSysInfo>
#include <QTemporaryFile>
#include <csignal>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace KestPlayWindow {

static const char* const noteEnding = ".recording";

static bool LockFile(const QFile& file) // false: somebody holds it, or the drive can't
{
    return flock(file.handle(), LOCK_EX | LOCK_NB) == 0;
}

static bool HasItsName(const QFile& file) // else it was removed or renamed after it was opened
{
    struct stat open, named;
    return fstat(file.handle(), &open) == 0 && stat(QFile::encodeName(file.fileName()), &named) == 0
        && open.st_dev == named.st_dev && open.st_ino == named.st_ino;
}

bool MakeUnfinished(QFile& file)
{
    while (file.open(QIODevice::WriteOnly | QIODevice::NewOnly | QIODevice::Unbuffered)) {
        flock(file.handle(), LOCK_EX); // waits for whoever has just taken it for a leftover, and removes it
        if (HasItsName(file)) return true;
        file.close();
    }
    return false;
}

static const char waits[] = "\nwaits for client ";

static QByteArray WaitMark(int client) // of this computer; at the end of a file. Downloads of the host have it, too
{
    const int longest = 64;
    return waits + QByteArray::number(client).rightJustified(10, '0') + " on "
        + QSysInfo::machineHostName().toLocal8Bit().leftJustified(longest, ' ', true);
}

static QByteArray ReadMark(QFile& file) // of whatever length there is
{
    const int length = WaitMark(0).size();
    file.seek(qMax<qint64>(0, file.size() - length));
    return file.read(length);
}

void SetAside(QFile& file)
{
    const qint64 size = file.size();
    const QByteArray mark = WaitMark(getpid());
    if (file.seek(size) && file.write(mark) == mark.size()) file.close();
    else file.resize(size); // the disk is full: it stays locked
}

bool TakeAgain(QFile& file)
{
    if (file.isOpen()) return HasItsName(file);
    if (!file.open(QIODevice::ReadWrite | QIODevice::ExistingOnly | QIODevice::Unbuffered)) return false;
    const bool isOurs = ReadMark(file) == WaitMark(getpid()); // else somebody has made another one of that name
    if (isOurs) flock(file.handle(), LOCK_EX);
    if (isOurs && HasItsName(file)) return file.resize(file.size() - WaitMark(0).size());
    file.close();
    return false;
}

static bool IsAwaited(QFile& file) // by a client that runs; nobody knows that of other computers
{
    const QByteArray mark = ReadMark(file);
    const int client = mark.mid(int(std::size(waits)) - 1, 10).toInt();
    return mark.startsWith(waits) && (mark != WaitMark(client) || kill(client, 0) == 0 || errno == EPERM);
}

void RemoveUnfinished(const QString& folder, const QRegularExpression& names)
{
    const QStringList unfinished(QString("*") + unfinishedEnding);
    for (QDirIterator files(folder, unfinished, QDir::Files | QDir::Hidden); files.hasNext();) {
        QFile file(files.next());
        if (names.match(files.fileName()).hasMatch() && file.open(QIODevice::ReadWrite | QIODevice::ExistingOnly)
            && LockFile(file) && HasItsName(file) && !IsAwaited(file))
            QFile::remove(file.fileName()); // while it is locked
    }
}

static QString FindCaptureFolder(kest7310::ILocalDataManager* host)
{
    const auto* config = host ? host->GetVideoSystemConfig() : nullptr;
    return QString::fromStdString(config ? config->GetCaptureFolder() : std::string());
}

std::shared_ptr<void> NoteRecord(const MediaOwner& media)
{
    const std::shared_ptr<QTemporaryFile> note(
        new QTemporaryFile, [](QTemporaryFile* file) { InBackground([file] { delete file; }); });
    const QJsonObject record{{"id", QString::fromStdString(media.elementID)},
        {"name", QString::fromStdString(media.name)}, {"begin", QDateTime::currentMSecsSinceEpoch()}};
    InBackground([note, record, host = media.host] {
        const QString folder = FindCaptureFolder(host.get());
        if (folder.isEmpty()) return; // nobody would look for the note
        QDir().mkpath(folder);        // somebody may have deleted it
        note->setFileTemplate(folder + ".XXXXXX" + noteEnding);
        const bool isNoted = note->open() && LockFile(*note) && note->write(QJsonDocument(record).toJson()) > 0
            && note->flush() && !note->fileName().isEmpty(); // fileName() gives the note its place in the folder
        if (!isNoted) FUNDO_LOG(Warn, "a record isn't noted: %s", qPrintable(note->errorString()));
    });
    return note;
}

namespace {
struct Left {                    // by a client that was killed
    std::shared_ptr<QFile> note; // goes when all its records are filed: this client may be killed, too
    QString id, name;            // of the camera
    QString start;               // of its files' names, which other cameras may have, too
    QDateTime begin;
    QStringList records;
};
}

// Whether a file is called as records and clips are until they are filed.
static bool IsUnfiled(const QFileInfo& file, const QString& start)
{
    static const QRegularExpression rest("^_\\d+$");
    return file.completeBaseName().startsWith(start)
        && rest.match(file.completeBaseName().mid(start.size())).hasMatch();
}

static void FileRecord(const QString& path, const Left& left)
{
    const auto* context = Fundo::CSingleton<CPlayWndHostContext>::Instance();
    const std::string id = left.id.toStdString(), name = left.name.toStdString();
    RecordJob job;
    if (auto* elements = context->GetElementManager())
        if (const kest7310::IElement* element = elements->FindElement(id)) job.media = MediaOwner(*element);
    if (job.media.elementID.empty()) { // it was removed
        job.media.elementID = id;
        job.media.name = job.media.owner.name = name;
        job.media.host = context->GetLocalDataManager();
        if (path.endsWith(".wav")) job.media.elementType = kest7310::LocalLog::AudioInput;
    }
    job.path = path.toStdString();
    job.closed = QFileInfo(path).lastModified().toSecsSinceEpoch();
    job.note = left.note;
    job.isLeftover = true;
    Fundo::CSingleton<MediaFiler>::Instance()->finishRecordFile(job);
}

// Whose file it is. Of cameras whose files are called the same it is the one that began to record last before the file
// was made. Null: it is no record.
static Left* FindOwner(std::vector<Left>& all, const QFileInfo& file)
{
    const int late = 50; // ms: the clock of file systems
    const QDateTime made = file.birthTime().isValid() ? file.birthTime().addMSecs(late) : file.lastModified();
    Left* owner = nullptr;
    for (Left& left : all)
        if (left.begin <= made && (!owner || owner->begin < left.begin) && IsUnfiled(file, left.start)) owner = &left;
    return owner;
}

static void FileRecords(const QString& folder)
{
    std::vector<Left> all;
    QStringList running; // starts of names that another client records by: nobody knows which file is whose
    for (const QFileInfo& info : QDir(folder).entryInfoList({QString(".*") + noteEnding}, QDir::Files | QDir::Hidden)) {
        const std::shared_ptr<QFile> note(new QFile(info.filePath()), [](QFile* file) {
            InBackground([file] {
                if (file->isOpen()) file->remove();
                delete file;
            });
        });
        if (!note->open(QIODevice::ReadWrite)) continue;
        const QJsonObject record = QJsonDocument::fromJson(note->readAll()).object();
        const QString name = record["name"].toString();
        const QString start = CleanName(name.toStdString(), 200); // as the host cuts it
        if (LockFile(*note)) {
            const QDateTime begin = QDateTime::fromMSecsSinceEpoch(record["begin"].toVariant().toLongLong());
            all.push_back({note, record["id"].toString(), name, start, begin, {}});
        } else {
            running += start;
            note->close();
        }
    }
    for (const QFileInfo& file : QDir(folder).entryInfoList({"*.mp4", "*.wav", "*.avi"}, QDir::Files | QDir::Hidden)) {
        Left* const owner = FindOwner(all, file);
        if (!owner || running.contains(owner->start)) continue;
        const QString source = file.path() + '/' + file.completeBaseName() + ".mp4"; // of a conversion that was killed
        QFile::remove(source + ".jpg");                                              // a new one is taken
        if (file.suffix() == "avi" && QFile::exists(source)) QFile::remove(file.filePath());
        else owner->records += file.filePath();
    }
    for (const Left& left : all) {
        if (running.contains(left.start)) left.note->close(); // it stays for another start
        for (const QString& path : left.records) CallOnGui([=] { FileRecord(path, left); });
    }
}

static void RemoveDownloads(const QString& folder)
{
    RemoveUnfinished(folder, QRegularExpression("^\\..+\\.(mp4|avi|wav)\\.part$"));
    const QRegularExpression pictures("^\\..+\\.(jpg|jpeg|png|bmp)\\.part$"); // each download has a folder for them
    for (const QFileInfo& each : QDir(folder).entryInfoList(QDir::Dirs | QDir::NoDotAndDotDot | QDir::NoSymLinks))
        RemoveUnfinished(each.filePath(), pictures);
}

void TidyUp()
{
    const auto host = Fundo::CSingleton<CPlayWndHostContext>::Instance()->GetLocalDataManager();
    if (!host) return;
    InBackground([host] {
        const auto* config = host->GetVideoSystemConfig();
        if (!config) return;
        FileRecords(FindCaptureFolder(host.get()));
        RemoveDownloads(QString::fromStdString(config->GetDownloadFolder()));
    });
}

} // namespace KestPlayWindow
