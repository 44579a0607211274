#include "Quorvex/Pictures/DevicePictures.h"
#include "Linkspan/Linkspan.h"
#include "PlayWindow/InBackground.h"
#include "Quorvex/Pictures/PictureReader.h"

namespace quorvex {

struct DevicePictures::Job {
    const std::string deviceID;
    const std::vector<std::string> urls;
    size_t next = 0;
};

static DevicePictures::Failure Download(const std::string& deviceID, const std::string& url, std::string& bytes)
{
    std::string contentType;
    if (url.empty()) return DevicePictures::NotAPicture;
    if (!linkspan::CDeviceDownloadsComm::request(bytes, contentType, deviceID, url))
        return DevicePictures::NotDownloaded;
    return PictureReader(bytes)->canRead() ? DevicePictures::None : DevicePictures::NotAPicture;
}

void DevicePictures::DownloadPictures(const std::string& deviceID, const std::vector<std::string>& urls)
{
    m_job.reset(new Job{deviceID, urls});
    m_left = int(urls.size());
    m_failures = 0;
    for (int i = 0; i < 4; ++i) FetchNext();
}

void DevicePictures::FetchNext()
{
    if (m_job->next == m_job->urls.size()) return;
    const size_t position = m_job->next++;
    KestPlayWindow::InBackground(
        this,
        [deviceID = m_job->deviceID, url = m_job->urls[position]] {
            const auto picture = std::make_shared<protocol::PicBinary>();
            const Failure failure = Download(deviceID, url, picture->data);
            if (failure) picture->data.clear();
            return std::pair<Picture, Failure>(picture, failure);
        },
        [this, job = m_job, position](const auto& answer) {
            if (job != m_job) return; // cancelled
            FetchNext();
            Take(int(position), answer.first, answer.second);
        });
}

void DevicePictures::Take(int position, const Picture& picture, Failure failure)
{
    m_failures |= failure;
    if (failure == NotDownloaded) m_error = Fundo::Error::GetLastError();
    --m_left;
    emit Arrived(position, picture);
    if (m_left > 0) return;
    Fundo::Error::SetLastError(m_error);
    emit Ended(m_failures);
}

} // namespace quorvex
