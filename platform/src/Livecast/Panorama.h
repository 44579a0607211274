// A square as a camera in its middle sees it, all round, with whoever walks there.
#pragma once
#include "Scenery/Lens.h"
#include <QImage>
#include <QRegion>

class QPainter;

namespace Livecast {

using scenery::Lens;

// As seen through the lens. The finest picture is only read when it is needed: until then a softer one stands in.
// False: it does.
bool PaintPanorama(QImage& picture, const Lens& lens);
QRegion PaintWalkers(QPainter& painter, const Lens& lens, QSize size, double seconds); // tells where there are some

} // namespace Livecast
