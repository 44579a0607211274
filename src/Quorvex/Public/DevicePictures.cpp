/*
 * Downloads a list of pictures with a few pool threads and hands each result to the GUI thread, in
 * the order of arrival, with its position in the list. Each Fetch has its own Job, which the
 * threads keep alive; Cancel only marks it, so a download that runs on ends unheard.
 */
#include "Quorvex/Public/DevicePictures.h"
#include "Linkspan/Linkspan.h"
#include "PlayWindow/CallOnGui.h"
#include "Quorvex/Public/AskDevice.h"
#include <QBuffer>
#include <QImageReader>
#include <QtConcurrentRun>

namespace quorvex {

struct DevicePictures::Job { // shared by the threads that work on it
    const std::string deviceID;
    const std::vector<std::string> urls;
    std::atomic<size_t> next{0};
    std::atomic<bool> isCancelled{false};
};

static DevicePictures::Failure Download(const std::string& deviceID, const std::string& url, std::string& bytes)
{
    std::string contentType;
    if (url.empty()) return DevicePictures::NotAPicture;
    if (!linkspan::CDeviceDownloadsComm::request(bytes, contentType, deviceID, url))
        return DevicePictures::NotDownloaded;
    // The bytes aren't copied here, so they must stay unchanged while the reader looks at them.
    QByteArray data = QByteArray::fromRawData(bytes.data(), int(bytes.size()));
    QBuffer buffer(&data);
    return QImageReader(&buffer).canRead() ? DevicePictures::None : DevicePictures::NotAPicture;
}

void DevicePictures::Fetch(const std::string& deviceID, const std::vector<std::string>& urls)
{
    Cancel();
    m_job.reset(new Job{deviceID, urls});
    m_left = int(urls.size());
    m_failures = 0;
    const auto work = [this, job = m_job] {
        while (!job->isCancelled) {
            // The atomic step gives each position to one thread only.
            const size_t position = job->next++;
            if (position >= job->urls.size()) return;
            const auto picture = std::make_shared<protocol::PicBinary>();
            const Failure failure = Download(job->deviceID, job->urls[position], picture->data);
            if (failure) picture->data.clear();
            KestPlayWindow::CallOnGui([=] {
                if (!job->isCancelled) Take(int(position), picture, failure); // else this may be gone
            });
        }
    };
    // Ten pictures get four workers, two get two.
    for (int i = 0; i < std::min(4, m_left); ++i) QtConcurrent::run(DevicePool::Instance(), work);
}

void DevicePictures::Take(int position, const Picture& picture, Failure failure)
{
    // Runs on the GUI thread only, so these counters need no lock.
    m_failures |= failure;
    --m_left;
    emit Arrived(position, picture);
    if (m_left == 0) emit Ended(m_failures);
}

void DevicePictures::Cancel()
{
    if (m_job) m_job->isCancelled = true;
    m_job.reset();
}

} // namespace quorvex
