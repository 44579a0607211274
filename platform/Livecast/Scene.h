// What a simulated camera sees: a place, whatever moves there, the clock and the camera's name.
#pragma once
#include <QDateTime>
#include <QImage>
#include <QRegion>

namespace Livecast {

class Scene { // used by one thread
public:
    Scene(const std::string& cameraID, const std::string& name);

    // Brings the picture up to date and tells what has changed. After a change of size that is the whole picture.
    QRegion Paint(QSize size, const QDateTime& now);
    const QImage& GetPicture() const { return m_picture; }

private:
    const uint m_seed;
    const QString m_name;
    QImage m_background, m_picture;
    QRegion m_painted; // over the background
};

} // namespace Livecast
