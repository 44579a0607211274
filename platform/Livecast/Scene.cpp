/*
 * Paints a simple moving picture for a camera: a shaded background, a white block that crosses it
 * every eight seconds, the time and the name. Only what was painted last time is restored from the
 * background, and the region returned covers both the old places and the new.
 */
#include "Livecast/Scene.h"
#include <QFont>
#include <QLinearGradient>
#include <QPainter>

namespace Livecast {

Scene::Scene(const std::string& cameraID, const std::string& name)
    : m_seed(qHash(QByteArray::fromStdString(cameraID))), m_name(QString::fromStdString(name))
{
}

QRegion Scene::Paint(QSize size, const QDateTime& now)
{
    QRegion changed = m_painted;
    if (m_picture.size() != size) {
        m_background = QImage(size, QImage::Format_RGB32);
        QLinearGradient light(0, 0, 0, size.height());
        light.setColorAt(0, QColor::fromHsv(int(m_seed % 360), 60, 150));
        light.setColorAt(1, QColor::fromHsv(int(m_seed % 360), 60, 60));
        QPainter(&m_background).fillRect(m_background.rect(), light);
        m_picture = m_background.copy();
        changed = m_picture.rect();
    }

    QPainter painter(&m_picture);
    for (const QRect& area : m_painted) painter.drawImage(area.topLeft(), m_background, area);
    m_painted = {};
    const int unit = size.height() / 20;
    // The part of the eight seconds that has passed, across the width: 2 s in, a block on 1920
    // pixels stands at 480.
    const int x = int((now.toMSecsSinceEpoch() / 8000.0 - now.toMSecsSinceEpoch() / 8000) * size.width());
    const QRect target(x, size.height() / 2, unit * 2, unit * 4);
    painter.fillRect(target, Qt::white);
    m_painted += target;

    QFont font("Roboto");
    font.setPixelSize(qMax(11, unit));
    painter.setFont(font);
    painter.setPen(Qt::white);
    QRect used;
    const QRect area = m_picture.rect().adjusted(unit / 2, unit / 2, -unit / 2, -unit / 2);
    painter.drawText(area, Qt::AlignRight | Qt::AlignTop, now.toString("yyyy-MM-dd HH:mm:ss"), &used);
    m_painted += used;
    painter.drawText(area, Qt::AlignRight | Qt::AlignBottom, m_name, &used);
    m_painted += used;
    // Near the right edge the block reaches beyond the picture; the areas to restore and report
    // stay inside it.
    m_painted &= m_picture.rect();
    return changed + m_painted;
}

} // namespace Livecast
