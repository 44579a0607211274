/*
 * Computes the next visible part from the present one, for a drawn frame or a turn of the wheel.
 * Both ways turn window pixels into fractions of the whole picture with Locate, choose a size and
 * let Fit push the result inside the picture. Nothing is stored here: the caller keeps the part
 * and passes it in again.
 */
#include "PlayWindow/PictureZoom.h"
#include <cmath>

namespace KestPlayWindow {

// The window's sides must not be zero. In a part that begins at .25 and is .5 wide, pixel 400 of
// 800 lies at .5.
static QPointF Locate(const QRectF& part, QPoint place, QSize window) // in the whole picture
{
    return {
        part.x() + part.width() * place.x() / window.width(), part.y() + part.height() * place.y() / window.height()};
}

static bool IsTooSmall(const QRectF& part, QSize window, int smallest)
{
    return part.width() * window.width() < smallest || part.height() * window.height() < smallest;
}

// One side of the picture: where a length begins that keeps to it.
static double Fit(double begin, double length) { return qBound(0., begin, 1 - length); }

QRectF ZoomToFrame(const QRectF& part, QPoint from, QPoint to, QSize window, int smallest)
{
    const int unsteady = 10; // pixels by which a hand moves when it clicks
    const QPoint drawn = to - from;
    if (drawn.x() <= 0 || drawn.y() <= 0 || qMax(drawn.x(), drawn.y()) < unsteady) return wholePicture;
    const QRectF framed(Locate(part, from, window), Locate(part, to, window));
    const double length = qMin(qMax(framed.width(), framed.height()), 1.); // else the picture would be stretched
    const QPointF begin = framed.center() - QPointF(length, length) / 2;
    const QRectF zoomed(Fit(begin.x(), length), Fit(begin.y(), length), length, length);
    return IsTooSmall(zoomed, window, smallest) ? part : zoomed;
}

QRectF ZoomByWheel(const QRectF& part, QPoint at, int delta, QSize window, int smallest)
{
    const bool isIn = delta > 0;
    const double notch = .9, nearlyWhole = .999, change = std::pow(notch, delta / 120.);
    const auto scale = [&](double length) {
        const double scaled = length * change;
        // From .95, one notch out gives about 1.06, which becomes 1: Fit needs a length of at most
        // 1.
        return !isIn && scaled > nearlyWhole ? 1 : scaled;
    };
    const QSizeF size(scale(part.width()), scale(part.height()));
    const QPointF place = Locate(part, at, window);
    // The place less its share of the new size, so it stays under the pointer unless Fit has to
    // shift the part at an edge.
    const QRectF zoomed(QPointF(Fit(place.x() - size.width() * at.x() / window.width(), size.width()),
                            Fit(place.y() - size.height() * at.y() / window.height(), size.height())),
        size);
    return isIn && IsTooSmall(zoomed, window, smallest) ? part : zoomed;
}

} // namespace KestPlayWindow
