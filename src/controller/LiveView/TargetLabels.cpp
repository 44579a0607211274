/*
 * Turns the targets that come with a frame into points, lines and texts and paints them over the
 * picture. Targets are given in fractions of the picture, which become pixels of the drawing
 * context. The places of temperature texts are gathered first, and the labels are then laid out
 * around them. Nothing is kept from frame to frame; targets that come earlier in the list choose
 * their rows first.
 */
#include "controller/LiveView/TargetLabels.h"
#include "PlayWindow/ScreenClass.h"
#include <QTextCodec>
#include <algorithm>

namespace KestPlayWindow {

static constexpr QRgb classColours[] = {0x8B572A, 0xB63F6D, 0xFA3239, 0x032F5E, 0x574D4D, 0x9EBF66, 0x516372, 0xCEB954,
    0x18B2B5, 0xFA6032, 0xFAAC32, 0xFACA32, 0xEACA32, 0xFA8432, 0x3273FA, 0x329DFA, 0x323EFA, 0xBDFA32, 0xEEFA32,
    0x45BA67};

static COLORREF GetColour(const INTEL_TARGET& target)
{
    const bool isKnown = target.targetClass >= 0 && target.targetClass < int(std::size(classColours));
    return RefFromColor(
        isKnown ? QColor(classColours[target.targetClass]) : QColor(target.red, target.green, target.blue));
}

static QString ReadText(const INTEL_TARGET& target)
{
    const int utf8 = 106;
    // The text ends at its first zero byte, at the length given or at the end of the array,
    // whichever comes first, so it needs no closing zero.
    const size_t length = qstrnlen(target.text, std::min<size_t>(target.textLength, sizeof target.text));
    QTextCodec::ConverterState state; // keeps the beginning of a character that was cut off
    QString text = QTextCodec::codecForMib(utf8)->toUnicode(target.text, int(length), &state);
    return text.remove(QChar::ReplacementCharacter).simplified();
}

static int GetStep(int height) // from one label to the next below it
{
    if (height > 1080 && height < 2160) return 48;
    return height > 500 && height < 1080 ? 32 : 24;
}

static bool Overlap(const QRect& a, const QRect& b) // x is taken as their middle
{
    // Doubling the distance keeps the halves of odd widths: labels 49 and 34 wide overlap while
    // their x are less than 41.5 apart.
    return 2 * std::abs(a.x() - b.x()) < a.width() + b.width() && std::abs(a.y() - b.y()) < a.height();
}

static Mediora::Sharp MakeShape(int kind, const QPoint& from, const QPoint& to, COLORREF colour)
{
    Mediora::Sharp shape;
    shape.kind = kind;
    shape.points = {{from.x(), from.y()}, {to.x(), to.y()}};
    shape.color = colour;
    return shape;
}

static const INTEL_TARGET* FindEnd(const _INTEL_INFO_EX& targets)
{
    const uint32_t most = 64; // whatever the device counts
    // Without an array, begin and end are both null and the callers' loops do not run at all.
    return targets.targets + (targets.targets ? std::min(targets.count, most) : 0);
}

static bool IsIn(double x, double y) { return x >= 0 && x < 1 && y >= 0 && y < 1; } // false: or no number at all

Shapes PlaceLabels(const _INTEL_INFO_EX& targets, const QSize& picture, const QVector<QRect>& below)
{
    // A picture 720 high gives a step of 32 and labels 29 high, so 3 pixels stay free between
    // rows.
    const int belowTitle = 25, step = GetStep(picture.height()), height = step * 11 / 12;
    const INTEL_TARGET* const end = FindEnd(targets);
    Shapes marks, texts;
    QVector<QRect> taken;
    for (const INTEL_TARGET* target = targets.targets; target != end; ++target) {
        const float x = target->x + target->width / 2, y = target->y + target->height / 2;
        if (!IsIn(x, y)) continue;
        const QPoint centre(int(x * float(picture.width())), int(y * float(picture.height())));
        const COLORREF colour = GetColour(*target);
        marks += MakeShape(EllipseShape, centre - QPoint(3, 3), centre + QPoint(3, 3), colour);
        marks.last().fill = true;

        const QString text = ReadText(*target);
        const QSize size = GetTextSize(text, height);
        // Near the right edge the label moves left until its text fits: at x 1900 of 1920, a text
        // 100 wide starts at 1820. Three characters reserve 15 * 3 + 4 = 49 pixels, whatever their
        // measured width.
        QRect label(std::min(centre.x(), picture.width() - size.width()), taken.isEmpty() ? belowTitle : step,
            15 * text.size() + 4, height); // the width for which others make room
        const auto isTaken = [&] {
            const QRect plate(label.topLeft(), size);
            return std::any_of(taken.begin(), taken.end(), [&](const QRect& other) { return Overlap(label, other); })
                || std::any_of(below.begin(), below.end(), [&](const QRect& text) { return plate.intersects(text); });
        };
        while (label.bottom() < picture.height() && isTaken()) label.translate(0, step);
        // Only the point stays then; the label is not added to taken, so it keeps no room from
        // later ones.
        if (text.isEmpty() || label.bottom() >= picture.height()) continue;
        taken += label;
        // In a picture 720 high, a target with y 0.5 has its head at 360: a label that ends above
        // gets a line from there, one that reaches lower gets a line from the centre.
        const int head = int(qBound(0.f, target->y, 1.f) * float(picture.height()));
        const int lower = label.bottom() < head ? head : centre.y(); // a face is not crossed out
        marks += MakeShape(LineShape, {centre.x(), lower}, {centre.x(), label.y()}, colour);
        texts += MakeShape(TextShape, label.topLeft(), QRect(label.topLeft(), size).bottomRight(), colour);
        texts.last().text = text.toStdString();
    }
    return marks + texts; // no line crosses a text
}

QVector<QRect> TemperatureTexts::Find(const _INTEL_INFO_EX& targets, const QSize& picture) const
{
    QVector<QRect> texts;
    if (!isThermal) return texts;
    for (const Mediora::Sharp& shape : points.Get())
        if (shape.kind == TextShape)
            texts += {QPoint(shape.points[0].first, shape.points[0].second),
                QPoint(shape.points[1].first, shape.points[1].second)};
    const int factor = quorvex::SizeFactor(), arm = 13 * factor;
    const QSize usual = GetTextSize("000.0 °C", 22 * factor) + QSize(arm, arm);
    const auto addBeside = [&](const QRectF& measured) {
        const QPointF corner(measured.right() * picture.width(), measured.bottom() * picture.height());
        // The text starts at the lower right corner of what is measured: with a height of 35 and
        // an arm of 13 it reaches from 22 above that corner to 13 below.
        QRect text(corner.toPoint() - QPoint(0, usual.height() - arm), usual);
        text.moveRight(std::min(text.right(), picture.width() - 1));
        texts += text;
    };
    if (hasRules)
        for (const MeasuringRule& rule : rules.GetRules()) addBeside(rule.places.boundingRect());
    const INTEL_TARGET* const end = FindEnd(targets);
    for (const INTEL_TARGET* target = targets.targets; target != end; ++target) { // the hottest place is one of them
        const QPointF centre(double(target->x + target->width / 2), double(target->y + target->height / 2));
        if (IsIn(centre.x(), centre.y())) addBeside({centre, QSizeF(0, 0)});
    }
    return texts;
}

void DrawTargets(int, HDC context, FRAME_INFO* frame, _INTEL_INFO_EX* targets, void* texts)
{
    if (!frame || !targets) return;
    const QSize picture(context->width, context->height);
    // This may be null, and then labels avoid only one another; otherwise the object is read at
    // each call and must live as long as the callback is registered with it.
    const auto* temperatures = static_cast<const TemperatureTexts*>(texts);
    PaintShapes(*context->painter,
        PlaceLabels(*targets, picture, temperatures ? temperatures->Find(*targets, picture) : QVector<QRect>()));
}

} // namespace KestPlayWindow
