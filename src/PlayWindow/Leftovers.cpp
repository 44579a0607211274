#include "PlayWindow/Leftovers.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/PlayWndHostContext.h"
#include <QDateTime>
#include <QDirIterator>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRegularExpression>
#include <QTemporaryFile>
#include <sys/file.h>

namespace KestPlayWindow {

static const char* const noteEnding = ".recording";

bool LockFile(const QFile& file) { return flock(file.handle(), LOCK_EX | LOCK_NB) == 0; }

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
        {"name", QString::fromStdString(media.name)}, {"begin", QDateTime::currentSecsSinceEpoch()}};
    InBackground([note, record, host = media.host] {
        note->setFileTemplate(FindCaptureFolder(host.get()) + ".XXXXXX" + noteEnding);
        const bool isNoted = note->open() && LockFile(*note) && note->write(QJsonDocument(record).toJson()) > 0
            && note->flush() && !note->fileName().isEmpty(); // which gives it its place in the folder
        if (!isNoted) FUNDO_LOG(Warn, "a record isn't noted: %s", qPrintable(note->errorString()));
    });
    return note;
}

// Those that a camera's records and clips have until they are filed.
static QStringList FindUnfiled(const QString& folder, const QString& name, qint64 begin)
{
    const QString start = QString::fromStdString(Fundo::StringUtil::StringReplaceInvalidChar(name.toStdString()));
    static const QRegularExpression rest("^(_\\d+| \\d{4}-\\d\\d-\\d\\d \\d\\d-\\d\\d-\\d\\d.*)$");
    QStringList unfiled;
    for (const QFileInfo& file : QDir(folder).entryInfoList({"*.mp4", "*.wav"}, QDir::Files))
        if (file.completeBaseName().startsWith(start)
            && rest.match(file.completeBaseName().mid(start.size())).hasMatch()
            && file.lastModified().toSecsSinceEpoch() >= begin)
            unfiled += file.filePath();
    return unfiled;
}

static void FileRecord(const QString& path, const std::string& elementID, const std::string& name)
{
    const auto* context = Fundo::CSingleton<CPlayWndHostContext>::Instance();
    RecordJob job;
    if (auto* elements = context->GetElementManager())
        if (const kest7310::IElement* element = elements->FindElement(elementID)) job.media = MediaOwner(*element);
    if (job.media.elementID.empty()) { // it was removed
        job.media.elementID = elementID;
        job.media.name = job.media.owner.name = name;
        job.media.host = context->GetLocalDataManager();
        if (path.endsWith(".wav")) job.media.elementType = kest7310::LocalLog::AudioInput;
    }
    job.path = path.toStdString();
    job.closed = QFileInfo(path).lastModified().toSecsSinceEpoch();
    job.isLeftover = true;
    Fundo::CSingleton<MediaFiler>::Instance()->FinishRecord(job);
}

static void FileRecords(const QString& folder)
{
    std::vector<std::pair<std::unique_ptr<QFile>, QJsonObject>> left;
    QStringList running; // cameras that another client records: nobody knows which file is whose
    for (const QFileInfo& info : QDir(folder).entryInfoList({QString(".*") + noteEnding}, QDir::Files | QDir::Hidden)) {
        auto note = std::make_unique<QFile>(info.filePath());
        if (!note->open(QIODevice::ReadWrite)) continue;
        const QJsonObject record = QJsonDocument::fromJson(note->readAll()).object();
        if (LockFile(*note)) left.emplace_back(std::move(note), record);
        else running += record["name"].toString();
    }
    std::map<QString, QJsonObject> records; // by their paths: several windows may have recorded one camera
    for (const auto& [note, record] : left) {
        const QString name = record["name"].toString();
        if (running.contains(name)) continue;
        for (const QString& path : FindUnfiled(folder, name, record["begin"].toVariant().toLongLong()))
            records.emplace(path, record);
        note->remove();
    }
    for (const auto& [path, record] : records)
        CallOnGui([path = path, id = record["id"].toString(), name = record["name"].toString()] {
            FileRecord(path, id.toStdString(), name.toStdString());
        });
}

static void RemoveDownloads(const QString& folder)
{
    const QStringList names(QString(".*") + unfinishedEnding);
    for (QDirIterator files(folder, names, QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
         files.hasNext();) {
        QFile file(files.next());
        if (file.open(QIODevice::ReadWrite) && LockFile(file)) file.remove();
    }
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
