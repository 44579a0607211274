#include "Livecast/Snapshot.h"
#include "Livecast/MakeScene.h"
#include "Livecast/Workers.h"
#include "Site/HostDisk.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <QDir>
#include <cstdio>
#include <thread>

namespace Livecast {

std::string NameSnapshot(const std::string& cameraName, int64_t time)
{
    const bool isBitmap = site::Site::Instance()->Setting("snapshotFormat").toInt() == 1;
    return site::NameCaptureFile(cameraName, time, isBitmap ? ".bmp" : ".jpg");
}

bool SaveSnapshot(const QImage& picture, const std::string& path)
{
    QDir().mkpath(QFileInfo(QString::fromStdString(path)).path()); // somebody may have deleted it
    if (!site::IsDiskFull() && picture.save(QString::fromStdString(path), nullptr, 90)) return true;
    std::remove(path.c_str());
    return site::Site::Fail({54, 3});
}

std::string TakeSnapshot(const Stream& stream, int delayMs, const CBasePreview::Written& written)
{
    const QDateTime now = QDateTime::fromMSecsSinceEpoch(site::CameraTime(stream.GetCameraID()));
    const std::string path = NameSnapshot(stream.GetName(), now.toMSecsSinceEpoch());
    const StreamInfo information = stream.GetInformation();
    const QSize size(int(information.width), int(information.height));
    Workers().start([=, parts = stream.GetPort().GetParts(), id = stream.GetCameraID(), name = stream.GetName()] {
        std::this_thread::sleep_for(std::chrono::milliseconds(delayMs));
        LoadFigures();
        const std::unique_ptr<Scene> scene = MakeScene(id, name);
        scene->SetParts(parts);
        scene->Paint(size, now);
        const bool isDone = SaveSnapshot(scene->GetPicture(), path);
        if (written) written(isDone ? path : std::string());
    });
    return path;
}

} // namespace Livecast
