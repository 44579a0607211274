#include "Rewindo/PictureDownloader.h"
#include "Livecast/MakeScene.h"
#include "Rewindo/DownloadThread.h"
#include "Rewindo/Errors.h"
#include "Rewindo/NewFile.h"
#include "Rewindo/PrivacyMask.h"
#include "Site/HostDisk.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <QBuffer>
#include <QDateTime>
#include <cerrno>
#include <filesystem>
#include <fstream>

namespace Rewindo {

static constexpr Fundo::Error::ErrorCode notFound{50, 9};

CPictureDownloader::CPictureDownloader()
    : m_thread(std::make_unique<DownloadThread>(
        [this](int32_t state, const Fundo::Error::ErrorCode& error) { Tell(state, error); }))
{
}
CPictureDownloader::~CPictureDownloader() = default;

bool CPictureDownloader::StartDownload(const PictureDownloadParam& param)
{
    if (IsDownload()) return site::Site::Fail(isRunning);
    if (param.pictures.empty() || param.folder.empty()) return site::Site::Fail(nothingThere);
    int delayMs = 0;
    if (!site::Site::Instance()->Apply("StartDownload", param.cameraRecord.cameraID, &delayMs)) return false;
    const bool isSame =
        m_next < m_param.pictures.size() && m_param.pictures == param.pictures && m_param.folder == param.folder;
    if (!isSame) m_percent = 0;
    return m_thread->Start([=] {
        if (!isSame) m_next = 0;
        m_param = param;
        Run(delayMs);
    }) || site::Site::Fail(isRunning);
}

void CPictureDownloader::StopDownload(bool, int module, int code) { m_thread->Stop({module, code}); }
bool CPictureDownloader::IsDownload() const { return m_thread->IsRunning(); }

// The last part of a name that a device has given, short enough for a file.
static std::string FileName(const std::string& name)
{
    const std::string last = name.substr(name.find_last_of("/\\") + 1);
    const std::filesystem::path valid = Fundo::StringUtil::StringReplaceInvalidChar(last);
    const std::string ending =
        valid.has_extension() && valid.extension().string().size() < 8 ? valid.extension() : ".jpg";
    const size_t longest = 200; // bytes
    const std::string stem = valid.stem().string();
    size_t length = std::min(stem.size(), longest);
    while (length < stem.size() && (stem[length] & 0xC0) == 0x80) --length; // within a letter
    return stem.substr(0, length) + ending;
}

// One that the devices have, or what the camera has seen when an alarm began. Empty: there is none.
static std::string FindPicture(const std::string& cameraID, const std::string& name)
{
    std::string picture = site::Site::Instance()->Picture(name);
    const kest7310::ICamera* camera = site::Site::Instance()->FindCamera(cameraID);
    const QDateTime alarm = QDateTime::fromString(QString::fromStdString(name), site::alarmPictureFormat);
    if (!picture.empty() || !camera || !alarm.isValid()) return picture;
    Livecast::LoadFigures();
    const std::unique_ptr<Livecast::Scene> scene = Livecast::MakeScene(cameraID, camera->GetName());
    scene->Paint({1920, 1080}, alarm);
    QBuffer file;
    PrivacyMask(cameraID).Cover(scene->GetPicture()).save(&file, "JPG");
    return file.data().toStdString();
}

void CPictureDownloader::Run(int delayMs)
{
    m_thread->Wait(std::chrono::milliseconds(delayMs));
    for (bool isFirst = true; m_next < m_param.pictures.size(); isFirst = false) {
        const std::string& name = m_param.pictures[m_next].first;
        m_thread->Ask("DownloadPicture", m_param.cameraRecord.cameraID, isFirst);
        const std::string picture = FindPicture(m_param.cameraRecord.cameraID, name);
        if (picture.empty()) DownloadThread::Fail(notFound);

        if (site::IsDiskFull(m_param.folder)) DownloadThread::Fail(diskFull);
        NewFile file;
        if (!file.Create(m_param.folder + '/' + FileName(name)))
            DownloadThread::Fail(errno == ENOSPC ? diskFull : notWritten);
        if (!(std::ofstream(file.Hidden(), std::ios::binary) << picture << std::flush) || !file.Finish())
            DownloadThread::Fail(diskFull);
        m_percent = uint32_t(++m_next * 100 / m_param.pictures.size());
        m_thread->Tell(DownloadProgress);
    }
    m_thread->Tell(DownloadFileFinished);
}

void CPictureDownloader::Tell(int32_t state, const Fundo::Error::ErrorCode& error)
{
    CPictureDownloaderObserver::Param param;
    param.state = state;
    param.value1 = int32_t(m_percent);
    param.record = m_param.cameraRecord;
    param.folder = m_param.folder;
    param.error = error;
    Notify([&param](CPictureDownloaderObserver& observer) { observer.UpdateDownloadState(param); });
}

} // namespace Rewindo
