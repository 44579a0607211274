#include "Quorvex/SavePicToLocal/PictureWriter.h"
#include "PlayWindow/MediaFiler.h"
#include "Quorvex/Pictures/CutOut.h"
#include "Quorvex/SavePicToLocal/SetupText.h"
#include <QDir>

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

} // namespace

SavingResult PictureWriter::Write(const SavePicRequest& request)
{
    const QString camera = FileName(request.folder), folder = m_root + '/' + camera;
    if (!QDir().mkpath(folder)) return Deny(camera, SetupText("NoAccessToThisFolder"));
    if (!HasSpace(folder))
        return {false, SetupText("StorageSpaceShouldBeGreaterThan%1G").arg(PictureWriter::neededGiB), {}};
    const QByteArray bytes = CutOutJpeg(request.picture->data, request.crop);
    if (bytes.isEmpty()) return {false, {}, camera};

    QFile file;
    const QString name = MakeFile(folder + '/' + FileName(request.file), file);
    if (name.isEmpty()) return Deny(camera, file.errorString());
    if (WriteAll(file, bytes) && file.rename(name)) return {true, {}, camera};
    const QString reason = file.errorString();
    file.remove();
    return {false, reason, {}};
}

// Another client may write to the same folder: a name belongs to whoever has made the partial file for it.
QString PictureWriter::MakeFile(const QString& base, QFile& file)
{
    const auto name = [&base](int number) { return base + (number ? QString::number(number) : QString()) + ".jpg"; };
    if (m_numbers.size() > 1000) m_numbers.clear();
    int& number = m_numbers[base];
    if (number && !QFile::exists(name(number - 1))) number = 0; // somebody has cleared up

    for (;; ++number) {
        file.setFileName(name(number) + ".part");
        if (file.open(QIODevice::WriteOnly | QIODevice::NewOnly | QIODevice::Unbuffered)) {
            file.setPermissions(QFile::ReadOwner | QFile::WriteOwner); // it shows people
            if (!QFile::exists(name(number))) return name(number++);
            file.remove();
        } else if (!file.exists() && !QFile::exists(name(number))) { // in this order: it may just be renamed
            return {};
        }
    }
}

SavingResult PictureWriter::Deny(const QString& camera, const QString& reason) const
{
    const QFileInfo root(m_root);
    return {false, reason, root.isDir() && root.isWritable() ? camera : QString()};
}

} // namespace quorvex
