#include "Quorvex/SavePicToLocal/PictureWriter.h"
#include "Fundo/Fundo.h"
#include "Quorvex/Pictures/CutOut.h"
#include <QBuffer>
#include <QDir>
#include <QImageReader>

namespace quorvex {

namespace {

// Cameras and plates are called whatever somebody or some device has written; file systems take 255 bytes.
QString FileName(const QString& text)
{
    std::string name = text.toStdString();
    size_t length = std::min<size_t>(name.size(), 200); // a number and an ending may follow
    const auto isInsideCharacter = [&] { return length < name.size() && (name[length] & 0xC0) == 0x80; };
    while (isInsideCharacter()) --length;
    name.resize(length);
    return QString::fromStdString(Fundo::StringUtil::StringReplaceInvalidChar(name));
}

bool HasSpace(const QString& folder)
{
    uint64_t total = 0, free = 0;
    const std::string path = folder.toLocal8Bit().toStdString();
    return Fundo::DiskDriveUtil::GetLocalDriveSpace(path, total, free) == 0 && free >> 30 >= 2;
}

// The bytes themselves when the rectangle frames nothing, none when they are no picture.
QByteArray Cut(QByteArray bytes, const protocol::PictureRect& crop)
{
    if (crop.IsEmpty()) return bytes;
    QBuffer source(&bytes);
    QImageReader reader(&source);
    const QSize size = reader.size();
    const QRect part = CutOut(size, crop);
    if (size.isValid() && part.size() == size) return bytes;
    reader.setClipRect(part); // a large scene is neither decoded to its end nor kept as a whole
    QByteArray cut;
    QBuffer target(&cut);
    reader.read().save(&target, "JPG", 50);
    return cut;
}

bool WriteAll(QFile& file, const QByteArray& bytes)
{
    qint64 done = 0, step = 1;
    for (; done < bytes.size() && step > 0; done += step) // a full disk tells its error only to the second call
        step = file.write(bytes.constData() + done, bytes.size() - done);
    return done == bytes.size();
}

} // namespace

void PictureWriter::Write(const SavePicRequest& request, const QString& root)
{
    if (!request.picture) FUNDO_LOG(Error, "pPic is nullptr, strPicName:%s", qPrintable(request.file));
    else if (!request.picture->saved && !request.picture->data.empty()) request.picture->saved = Save(request, root);
}

bool PictureWriter::Save(const SavePicRequest& request, const QString& root)
{
    const QString folder = root + '/' + FileName(request.folder);
    if (!QDir().mkpath(folder)) return Fail("its folder cannot be made", folder);
    if (!HasSpace(folder)) return Fail("less than 2 GiB are free", folder);
    const std::string& data = request.picture->data;
    const QByteArray bytes = Cut(QByteArray::fromRawData(data.data(), int(data.size())), request.crop);
    if (bytes.isEmpty()) return Fail("it cannot be decoded", request.file);
    return SaveFile(folder + '/' + FileName(request.file), bytes);
}

// Another client may write to the same folder: a name belongs to whoever has made the partial file for it.
bool PictureWriter::SaveFile(const QString& base, const QByteArray& bytes)
{
    const auto name = [&base](int number) { return base + (number ? QString::number(number) : QString()) + ".jpg"; };
    if (m_numbers.size() > 1000) m_numbers.clear();
    int& number = m_numbers[base];
    if (number && !QFile::exists(name(number - 1))) number = 0; // somebody has cleared up

    QFile file;
    for (;; ++number) {
        file.setFileName(name(number) + ".part");
        if (file.open(QIODevice::WriteOnly | QIODevice::NewOnly | QIODevice::Unbuffered)) {
            if (!QFile::exists(name(number))) break;
            file.remove();
        } else if (!file.exists() && !QFile::exists(name(number))) { // in this order: it may just be renamed
            return Fail("its file cannot be made", file);
        }
    }
    if (!WriteAll(file, bytes) || !file.rename(name(number))) {
        Fail("its file cannot be written", file);
        file.remove();
        return false;
    }
    ++number;
    return true;
}

bool PictureWriter::Fail(const std::string& reason, const QFile& file)
{
    return Fail(reason, file.fileName() + ": " + file.errorString());
}

bool PictureWriter::Fail(const std::string& reason, const QString& where)
{
    const auto now = std::chrono::steady_clock::now();
    auto& silentUntil = m_silentUntil[reason];
    if (now < silentUntil) return false;
    silentUntil = now + std::chrono::hours(1); // the next thousand pictures may fail in the same way
    FUNDO_LOG(Error, "A picture is not saved: %s (%s)", reason.c_str(), qPrintable(where));
    return false;
}

} // namespace quorvex
