/*
 * Saves a picture as a JPG or BMP file, at once with SaveSnapshot or on a worker thread with
 * TakeSnapshot, which hands the resulting path to a callback.
 */
#include "Livecast/Snapshot.h"
#include "Livecast/Scene.h"
#include "Livecast/Workers.h"
#include "Site/HostDisk.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <QBuffer>
#include <QFile>
#include <cstdio>
#include <thread>

namespace Livecast {

static bool Write(const QImage& picture, const char* format, const std::string& path)
{
    // Encoded in memory first, so that the number of bytes written can be compared with the whole.
    QByteArray bytes;
    QBuffer buffer(&bytes);
    QFile file(QString::fromStdString(path));
    return picture.save(&buffer, format, 90) && file.open(QIODevice::WriteOnly | QIODevice::Unbuffered)
        && file.write(bytes) == bytes.size(); // a full disk takes a part of them
}

std::string SaveSnapshot(
    const QImage& picture, const std::string& name, int64_t time, const std::string& folder, PictureType type)
{
    const int chosen = site::Site::Instance()->Setting("snapshotFormat").toInt();
    const bool isBitmap = type.value_or(Mediora::SnapshotType(chosen)) == Mediora::Bitmap;
    const std::string path = site::CreateCaptureFile(name, time, isBitmap ? ".bmp" : ".jpg", folder);
    if (!path.empty() && !site::IsDiskFull(folder) && Write(picture, isBitmap ? "BMP" : "JPG", path)) return path;
    // A failure after the path was made may leave an empty or partial file behind, so it is
    // removed.
    if (!path.empty()) std::remove(path.c_str());
    site::Site::Fail({54, 3});
    return {};
}

void TakeSnapshot(const Shot& shot, int delayMs, const StreamControls::Written& written)
{
    Workers().start([=] {
        std::this_thread::sleep_for(std::chrono::milliseconds(delayMs));
        LoadFigures();
        // The callback is called in either case, with an empty path when nothing was saved.
        written(SaveSnapshot(shot.paint(), shot.name, shot.time, site::GetCaptureFolder(), shot.type));
    });
}

} // namespace Livecast
