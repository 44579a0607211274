/*
 * Lays two layers over a camera's picture: the rules and exhaust values that the camera itself
 * shows, and whatever the user's callback draws on the region that is shown. Each layer keeps its
 * own picture, restores in it what has changed below, paints, and finds what was drawn by
 * comparing the two. Each call widens the region of changes it is given, so that it fits the
 * picture returned.
 */
#include "Livecast/Drawings.h"
#include "Livecast/Scene.h"
#include "Site/Intelligence.h"
#include "Site/Site.h"
#include <QPainter>
#include <cmath>
#include <cstring>

namespace Livecast {
namespace {

// Squares in which the pictures differ, as large as they are.
QRegion FindDifference(const QImage& a, const QImage& b)
{
    constexpr int side = 32;
    std::vector<QRect> areas; // as a region wants them: row by row, those that touch in one
    for (int top = 0; top < a.height(); top += side) {
        // The last row of squares is cut to what is left: of 1080 lines, 24.
        const int height = std::min(side, a.height() - top);
        for (int left = 0; left < a.width(); left += side) {
            const int width = std::min(side, a.width() - left);
            // Rows are compared as bytes, so both pictures need the same size and a format with 4
            // bytes a pixel; the first row that differs ends the search.
            bool differs = false;
            for (int y = top; y < top + height && !differs; ++y)
                differs = std::memcmp(a.constScanLine(y) + left * 4, b.constScanLine(y) + left * 4, size_t(width) * 4);
            if (!differs) continue;
            // Squares at 0 and 32 join: the first ends at 31, so the second only moves its right
            // edge to 63.
            const bool touches = !areas.empty() && areas.back().top() == top && areas.back().right() == left - 1;
            if (touches) areas.back().setRight(left + width - 1);
            else areas.emplace_back(left, top, width, height);
        }
    }
    QRegion region;
    region.setRects(areas.data(), int(areas.size()));
    return region;
}

void DrawRules(QPainter& painter, QSize size, const std::vector<site::SmartRule>& rules, const std::vector<Seen>& seen)
{
    const QTransform toPixels = QTransform::fromScale(size.width(), size.height());
    for (const site::SmartRule& rule : rules) {
        QColor colour("#F2F4F5");
        for (const Seen& each : seen) {
            // Step and rule are both in fractions of the picture, so its size doesn't matter here.
            // One step that breaks the rule is enough to colour the whole rule.
            if (!site::IsBroken(rule, each.step)) continue;
            colour = QColor("#FF7D66");
            painter.setPen(QPen(colour, 1));
            painter.drawRect(toPixels.mapRect(each.area));
        }
        const QPolygonF points = toPixels.map(rule.points);
        painter.setPen(QPen(colour, 2));
        if (points.size() > 2) painter.drawPolygon(points);
        else painter.drawPolyline(points);
        // The name hangs on the first point, so a rule needs at least one.
        painter.drawText(points[0] + QPointF(6, -6), QString::fromStdString(rule.name));
    }
}

void DrawExhaust(QPainter& painter, QSize size, const std::vector<Seen>& seen)
{
    painter.setPen(QColor("#F2F4F5"));
    for (const Seen& each : seen) { // it grows as the car comes nearer
        if (!each.isCar) continue;
        const QPointF corner(each.area.left() * size.width(), each.area.bottom() * size.height());
        // The value is the car's height as a fraction of the picture: a quarter of it reads CO
        // 0.25 %.
        painter.drawText(corner, QString("CO %1 %").arg(each.area.height(), 0, 'f', 2));
    }
}

INTEL_TARGET Describe(const Seen& seen)
{
    INTEL_TARGET target{};
    target.x = float(seen.area.x());
    target.y = float(seen.area.y());
    target.width = float(seen.area.width());
    target.height = float(seen.area.height());
    target.red = target.green = target.blue = 90;
    const std::string text = seen.isCar ? "Car" : "Person";
    // copy writes no terminating zero and stops at the size of the array; the length tells where
    // the text ends.
    target.textLength = uint8_t(text.copy(target.text, sizeof target.text));
    target.targetClass = seen.isCar ? 9 : 14;
    return target;
}

std::vector<INTEL_TARGET> MakeBrokenTargets()
{
    std::vector<INTEL_TARGET> targets(1000, Describe({{.4, .4, .1, .2}, false}));
    // Each target starts as an ordinary person and gets one of five kinds of fault in turn, 200 of
    // each.
    for (size_t i = 0; i < targets.size(); ++i) {
        INTEL_TARGET& target = targets[i];
        switch (i % 5) {
        case 0: target.x = NAN; break;
        case 1: target.width = INFINITY; break;
        case 2: target.y = -1e30f; break;
        case 3: target.textLength = 255; break;
        case 4:
            std::memset(target.text, 0xFF, sizeof target.text);
            target.targetClass = -1;
            break;
        }
    }
    return targets;
}

} // namespace

const QImage& Layer::Draw(const QImage& below, QRegion& changed, const std::function<void(QPainter&)>& paint)
{
    // What lay here last time is about to go, even if nothing replaces it.
    changed += std::exchange(m_drawn, {});
    if (!paint) {
        m_picture = {};
        return below;
    }
    const bool isFirst = m_picture.size() != below.size();
    if (isFirst) m_picture = below.copy();
    QPainter painter(&m_picture);
    // Pixels are replaced and not blended, so nothing of the old drawing shows through.
    painter.setCompositionMode(QPainter::CompositionMode_Source);
    for (const QRect& area : isFirst ? QRegion() : changed) painter.drawImage(area.topLeft(), below, area);
    painter.setCompositionMode(QPainter::CompositionMode_SourceOver);
    paint(painter);
    painter.end();
    // Found by comparison, since paint doesn't report where it drew.
    m_drawn = FindDifference(below, m_picture);
    changed += m_drawn;
    return m_picture;
}

const QImage& Drawings::DrawMarks(const Scene& scene, QRegion& changed)
{
    const QImage& picture = scene.GetPicture();
    if (!showsRules && !showsExhaust) return m_marks.Draw(picture, changed, nullptr);
    return m_marks.Draw(picture, changed, [&](QPainter& painter) {
        QFont font("Roboto");
        font.setPixelSize(qMax(11, picture.height() / 40));
        painter.setFont(font);
        const std::vector<Seen> seen = scene.GetSeen();
        const auto rules = site::Site::Instance()->Get<site::Intelligence>(m_cameraID).rules;
        if (showsRules) DrawRules(painter, picture.size(), rules, seen);
        if (showsExhaust) DrawExhaust(painter, picture.size(), seen);
    });
}

const QImage& Drawings::DrawTargets(
    const Scene& scene, const QImage& shown, const QRectF& region, int port, FRAME_INFO frame, QRegion& changed)
{
    if (!targets.IsSet()) return m_labels.Draw(shown, changed, nullptr);
    return m_labels.Draw(shown, changed, [&](QPainter& painter) {
        // Shifts and then scales: with the right half shown, x .75 becomes (.75 - .5) / .5 = .5.
        const QTransform toShown = QTransform::fromTranslate(-region.x(), -region.y())
            * QTransform::fromScale(1 / region.width(), 1 / region.height());
        const double smallest = .05; // of the height: whoever is farther away is a speck, and no camera knows him
        std::vector<INTEL_TARGET> found;
        for (Seen& seen : scene.GetSeen()) {
            seen.area = toShown.mapRect(seen.area);
            const bool isShown = QRectF(0, 0, 1, 1).contains(seen.area.center()) && seen.area.height() >= smallest;
            if (isShown) found.push_back(Describe(seen));
        }
        if (site::Site::Instance()->Get<site::Intelligence>(m_cameraID).isBroken) found = MakeBrokenTargets();
        // The information points into found, and the context at the painter, so both are good only
        // during the call.
        _INTEL_INFO_EX information{uint32_t(found.size()), found.data()};
        DeviceContext context{&painter, shown.width(), shown.height()};
        targets(port, &context, &frame, &information);
    });
}

} // namespace Livecast
