/*
 * Reads a camera's mask as four fractions and paints it as an opaque rectangle onto a copy of a
 * picture.
 */
#include "Rewindo/PrivacyMask.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <QPainter>
#include <QTransform>

namespace Rewindo {

PrivacyMask::PrivacyMask(const std::string& cameraID)
{
    const auto mask = site::Site::Instance()->Get<site::Recordings>(cameraID).mask;
    m_area = {mask[0], mask[1], mask[2], mask[3]};
}

QImage PrivacyMask::Cover(const QImage& picture) const
{
    if (IsEmpty()) return picture;
    QImage covered = picture.copy(); // a scene goes on painting in its own
    // {0.5, 0.5, 0.25, 0.25} on 1920x1080 covers 480x270 pixels from (960, 540).
    const QRectF area = QTransform::fromScale(picture.width(), picture.height()).mapRect(m_area);
    QPainter(&covered).fillRect(area, QColor(40, 42, 48));
    return covered;
}

} // namespace Rewindo
