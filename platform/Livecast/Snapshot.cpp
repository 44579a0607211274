#include "Livecast/Snapshot.h"
#include "Livecast/MakeScene.h"
#include "Site/HostDisk.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <QCoreApplication>
#include <QThreadPool>
#include <cstdio>

namespace Livecast {

static QThreadPool& Writers()
{
    static QThreadPool* const pool = [] {
        // The program's end waits for the last pictures, but not for a disk that hangs.
        qAddPostRoutine([] { Writers().waitForDone(2000); });
        return new QThreadPool;
    }();
    return *pool;
}

std::string TakeSnapshot(const Stream& stream, int delayMs, const CBasePreview::Written& written)
{
    const QDateTime now = QDateTime::fromMSecsSinceEpoch(site::CameraTime(stream.GetCameraID()));
    const bool isBitmap = site::Site::Instance()->Setting("snapshotFormat").toInt() == 1;
    const std::string path =
        site::NameCaptureFile(stream.GetName(), now.toMSecsSinceEpoch(), isBitmap ? ".bmp" : ".jpg");

    const StreamInfo& information = stream.GetInformation();
    const QSize size(int(information.width), int(information.height));
    Writers().start([=, id = stream.GetCameraID(), name = stream.GetName()] {
        std::this_thread::sleep_for(std::chrono::milliseconds(delayMs));
        LoadFigures();
        const std::unique_ptr<Scene> scene = MakeScene(id, name);
        scene->Paint(size, now);
        const bool isDone = !site::IsDiskFull()
            && scene->GetPicture().save(QString::fromStdString(path), isBitmap ? "BMP" : "JPEG", 90);
        if (!isDone) std::remove(path.c_str());
        if (!isDone) Fundo::Error::SetLastError({54, 3});
        if (written) written(isDone ? path : std::string());
    });
    return path;
}

} // namespace Livecast
