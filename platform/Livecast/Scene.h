// What a simulated camera sees: a place, whoever moves through it, the clock and the camera's name.
#pragma once
#include "Livecast/Traffic.h"
#include <QDateTime>
#include <QRegion>

class QPainter;

namespace Livecast {

class Scene { // used by one thread
public:
    Scene(const std::string& cameraID, const std::string& name);

    // Brings the picture to any moment and tells what has changed: all of it after a change of size.
    QRegion Paint(QSize size, const QDateTime& now);
    const QImage& GetPicture() const { return m_picture; }

private:
    void PaintBackground(QSize size);
    void PaintFigure(QPainter& painter, const Figure& figure);
    void PaintText(QPainter& painter, const QString& text, Qt::Alignment corner);

    const uint m_seed; // makes cameras at the same kind of place differ
    const QString m_name;
    const Place& m_place;
    const QRectF m_view; // the part of the place's picture that the camera shows
    QImage m_background, m_picture;
    QRegion m_painted; // over the background
};

} // namespace Livecast
