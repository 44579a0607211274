// What a window shows of a camera's picture: all of it, or a part that is enlarged from the camera's own resolution,
// with what somebody draws on it.
#pragma once
#include "Livecast/Callback.h"
#include "Windows/Windows.h"
#include <QImage>
#include <QRectF>
#include <QRegion>

namespace Livecast {

class Magnifier {
public:
    void SetRegion(const QRectF& region); // any thread; fractions of the camera's picture
    Callback<int, HDC> drawing;           // any thread sets it
    Callback<long, HDC> recordDrawing;    // for playback, whose functions take a long; any thread sets it
    std::atomic<int> quarterTurns{0};     // to the right, of recorded pictures; any thread sets it

    // The stream's thread: how large a picture the window needs of the scene, and then what it shows of that picture.
    // Changed is told of the one and becomes that of the other.
    QSize ChooseSize(QSize camera, QSize window);
    const QImage& Show(const QImage& picture, QSize window, int port, QRegion& changed);
    const QRectF& GetRegion() const { return m_region; } // the last one that was shown

private:
    bool IsWhole() const { return m_region == QRectF(0, 0, 1, 1); }
    void Enlarge(const QImage& picture, QSize window, QRegion& changed);

    std::mutex m_mutex; // guards m_nextRegion
    QRectF m_nextRegion{0, 0, 1, 1};

    QRectF m_region{0, 0, 1, 1}, m_enlargedRegion;
    QImage m_enlarged, m_drawn;
};

} // namespace Livecast
