#include "Quorvex/SavePicToLocal/PictureWriter.h"
#include "PlayWindow/Leftovers.h"
#include "PlayWindow/MediaFiler.h"
#include "Quorvex/Pictures/CutOut.h"
#include "Quorvex/SavePicToLocal/SetupText.h"
#include <QDir>
#include <QRegularExpression>

namespace quorvex {

namespace {

QString FileName(const QString& text) // cameras and plates are called whatever somebody or some device has written
{
    const int longest = 200; // bytes: a file's name has 255, and a number and an ending may follow
    return KestPlayWindow::CleanName(text.toStdString(), longest);
}

bool HasSpace(const QString& folder)
{
    uint64_t total = 0, free = 0;
    const std::string path = folder.toLocal8Bit().toStdString();
    return Fundo::DiskDriveUtil::GetLocalDriveSpace(path, total, free) == 0 && free >> 30 >= PictureWriter::neededGiB;
}

bool WriteAll(QFile& file, const QByteArray& bytes)
{
    qint64 done = 0, step = 1;
    for (; done < bytes.size() && step > 0; done += step) // a full disk tells its error only to the second call
        step = file.write(bytes.constData() + done, bytes.size() - done);
    return done == bytes.size();
}

QString PictureName(const QString& base, int number) // 0: none
{
    return base + (number ? QString::number(number) : QString()) + ".jpg";
}

} // namespace

SavingResult PictureWriter::Write(const SavePicRequest& request)
{
    const QString camera = FileName(request.folder), folder = m_root + '/' + camera;
    if (QDir().mkpath(m_root) && !HasSpace(m_root))
        return {false, SetupText("StorageSpaceShouldBeGreaterThan%1G").arg(PictureWriter::neededGiB), {}};
    if (!QDir().mkpath(folder)) return Deny(camera, SetupText("NoAccessToThisFolder"));
    const QByteArray bytes = CutOutJpeg(request.picture->data, request.crop);
    if (bytes.isEmpty()) return {false, {}, camera};

    TidyUp(folder);
    QFile file;
    const QString base = folder + '/' + FileName(request.file);
    const int number = MakeFile(base, file);
    if (number < 0) return Deny(camera, file.errorString());
    if (!WriteAll(file, bytes)) {
        const QString reason = file.errorString();
        file.remove();
        return {false, reason, {}};
    }
    // Another program may have taken the name meanwhile.
    const auto name = [&](int further) { return PictureName(base, number + further); };
    if (!KestPlayWindow::GiveFreeName(file.fileName(), name).isEmpty()) return {true, {}, camera};
    file.remove();
    return Deny(camera, SetupText("NoAccessToThisFolder"));
}

// A client that was killed has left a part of its last picture.
void PictureWriter::TidyUp(const QString& folder)
{
    if (m_tidied.contains(folder)) return;
    m_tidied.insert(folder);
    static const QRegularExpression names("_\\d{14}_\\d{3}\\d*\\.jpg\\.part$"); // pictures of alarms bear their time
    KestPlayWindow::RemoveUnfinished(folder, names);
}

// Another client may write to the same folder: a name belongs to whoever has made the partial file for it.
int PictureWriter::MakeFile(const QString& base, QFile& file)
{
    if (m_numbers.size() > 1000) m_numbers.clear();
    int& number = m_numbers[base];
    if (number && !QFile::exists(PictureName(base, number - 1))) number = 0; // somebody has cleared up

    for (;; ++number) {
        const QString name = PictureName(base, number);
        file.setFileName(name + KestPlayWindow::unfinishedEnding);
        if (KestPlayWindow::MakeUnfinished(file)) {
            file.setPermissions(QFile::ReadOwner | QFile::WriteOwner); // it shows people
            if (!QFile::exists(name)) return number++;
            file.remove();
        } else if (!file.exists() && !QFile::exists(name)) { // in this order: it may just be renamed
            return -1;
        }
    }
}

SavingResult PictureWriter::Deny(const QString& camera, const QString& reason) const
{
    const QFileInfo root(m_root);
    return {false, reason, root.isDir() && root.isWritable() ? camera : QString()};
}

} // namespace quorvex
