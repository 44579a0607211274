#include "Rewindo/Footage.h"
#include "Site/Recordings.h"
#include "Site/Site.h"

namespace Rewindo {

static std::shared_ptr<Livecast::PlayPort> OpenPort(const PlaybackFileRecord& element)
{
    const auto* camera = // a task plays the pictures of its camera
        element.elementType == kest7310::TaskElement ? site::Site::Instance()->FindCameraOf(element.cameraID) : nullptr;
    return camera ? Livecast::PlayPort::Open(camera->GetID(), camera->GetName())
                  : Livecast::PlayPort::Open(element.cameraID, element.name);
}

Footage::Footage(const PlaybackFileRecord& camera, const PlaybackParam& param) : m_port(OpenPort(camera))
{
    if (camera.elementType == kest7310::AudioElement) m_size = {0, 0};
    if (!param.privacy) m_mask = PrivacyMask(m_port->cameraID);
    if (!param.option) return;
    for (const auto& transcoding : site::Site::Instance()->Get<site::Recorder>(camera.deviceID).transcodings)
        if (transcoding.code == param.resolution) m_size = {transcoding.width, transcoding.height};
}

QImage Footage::Paint(QSize size, int64_t time, QRegion* changed)
{
    if (m_size.isEmpty()) {
        if (changed) *changed = QRect(QPoint(), size);
        QImage ground(size, QImage::Format_RGB32);
        ground.fill(QColor(12, 14, 17));
        return ground;
    }
    const bool isCoarse = m_size.width() < size.width();
    const QRegion painted = m_port->scene->Paint(isCoarse ? m_size : size, QDateTime::fromMSecsSinceEpoch(time));
    if (changed) *changed = painted;
    if (!isCoarse && m_mask.IsEmpty()) return m_port->scene->GetPicture();

    if (changed) *changed = QRect(QPoint(), size);
    const QImage& picture = m_port->scene->GetPicture();
    return m_mask.Cover(isCoarse ? picture.scaled(size) : picture);
}

} // namespace Rewindo
