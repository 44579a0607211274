/*
 * Paints several cameras into one picture, as a grid or, when one is enlarged, as that one alone.
 * The constructor makes a scene for each camera through MakeScene; Paint has the shown ones paint
 * at the size of a cell and copies what changed into m_picture. The set of cameras stays as
 * constructed, while the enlarged one is looked up at each Paint.
 */
#include "Livecast/MosaicScene.h"
#include "Livecast/MakeScene.h"
#include "Site/Mosaic.h"
#include <QPainter>

namespace Livecast {

MosaicScene::MosaicScene(const kest7310::ICamera& zeroChannel)
    : Scene(zeroChannel.GetID(), zeroChannel.GetName()), m_deviceID(zeroChannel.GetDeviceID()),
      m_channel(zeroChannel.GetChannelNo())
{
    for (const kest7310::ICamera* camera : site::FindMosaicCameras(m_deviceID))
        m_scenes.emplace_back(camera, MakeScene(camera->GetID(), camera->GetName()));
}

QRegion MosaicScene::Paint(QSize size, const QDateTime& now)
{
    const kest7310::ICamera* enlarged = site::FindEnlargedCamera(m_deviceID, m_channel);
    const bool isNew = m_picture.size() != size || enlarged != m_enlarged;
    if (isNew) {
        m_picture = QImage(size, QImage::Format_RGB32);
        m_picture.fill(Qt::black);
        m_enlarged = enlarged;
    }
    const int columns = enlarged ? 1 : site::CountMosaicColumns(m_scenes.size());
    const QSize cell = size / columns;
    QPainter painter(&m_picture);
    QRegion changed;
    int index = 0;
    for (const auto& [camera, scene] : m_scenes) {
        if (enlarged && camera != enlarged) continue;
        // With two columns in 1920x1080, index 3 lies at (960, 540). Skipped cameras are not
        // counted, so an enlarged one lies at (0, 0).
        const QPoint at(index % columns * cell.width(), index / columns * cell.height());
        const QRegion painted = scene->Paint(cell, now);
        // A new picture is black, so it needs the whole of each scene, even where the scene
        // reports no change.
        for (const QRect& area : isNew ? QRegion(scene->GetPicture().rect()) : painted)
            painter.drawImage(at + area.topLeft(), scene->GetPicture(), area);
        changed += painted.translated(at);
        ++index;
    }
    return isNew ? QRegion(m_picture.rect()) : changed;
}

} // namespace Livecast
