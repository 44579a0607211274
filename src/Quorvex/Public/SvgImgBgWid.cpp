/*
 * Paints an SVG picture fitted to the widget, after a text that thus lies beneath it. The setters
 * only store values and ask for a repaint. Both classes draw through DrawSvg, which renders a
 * picture only if QPixmapCache does not hold it and otherwise copies the pixmap.
 */
#include "Quorvex/Public/SvgImgBgWid.h"
#include "PlayWindow/ScreenClass.h"
#include <QPainter>
#include <QPixmapCache>
#include <QSvgRenderer>

// Cards show the same few pictures hundreds of times: each is drawn once in every size.
static void DrawSvg(QPainter& painter, const QString& path, const QRect& area, bool keepAspect)
{
    const QSize size = area.size();
    if (path.isEmpty() || size.isEmpty()) return;
    const qreal ratio = painter.device()->devicePixelRatioF();
    // Whatever changes the pixels has to be in the key, else a picture of the wrong size or shape
    // would come from the cache.
    const QString key =
        QStringLiteral("%1 %2 %3 %4 %5").arg(path).arg(size.width()).arg(size.height()).arg(ratio).arg(keepAspect);
    QPixmap picture;
    if (!QPixmapCache::find(key, &picture)) {
        // Measured in device pixels: 40 by 40 at a ratio of 1.5 gives 60 by 60, drawn as 40 by 40
        // again. A new pixmap has undefined content, hence the transparent fill.
        picture = QPixmap(size * ratio);
        picture.setDevicePixelRatio(ratio);
        picture.fill(Qt::transparent);
        QSvgRenderer renderer(path);
        QRectF target(QPointF(), size);
        if (keepAspect) {
            // A view box of 20 by 10 in an area of 40 by 40 becomes 40 by 20, with 10 free above
            // and below.
            target.setSize(renderer.viewBox().size().scaled(size, Qt::KeepAspectRatio));
            target.moveCenter(QRectF(QPointF(), size).center());
        }
        QPainter drawing(&picture);
        renderer.render(&drawing, target);
        QPixmapCache::insert(key, picture);
    }
    painter.drawPixmap(area.topLeft(), picture);
}

void CSvgImgBgWid::SetSvgFile(const QString& path)
{
    m_path = path;
    update();
}

void CSvgImgBgWid::SetText(const QString& text, bool small)
{
    m_text = text;
    m_small = small;
    update();
}

void CSvgImgBgWid::SetTextOnly(const QString& text, bool small)
{
    SetSvgFile(QString());
    SetText(text, small);
}

void CSvgImgBgWid::SetKeepAspect(bool keep)
{
    m_keepAspect = keep;
    update();
}

void CSvgImgBgWid::paintEvent(QPaintEvent*)
{
    const QRect area = contentsRect();
    QPainter painter(this);
    if (!m_text.isEmpty()) {
        static constexpr int sizes[][2] = {{8, 6}, {11, 9}, {16, 14}, {18, 16}, {20, 18}};
        painter.setPen(m_small ? 0x999999 : 0xC3D90A);
        QFont font("Microsoft YaHei", sizes[quorvex::ScreenClass()][m_small], QFont::Bold);
        const int large = area.height() / (m_small ? 3 : 2); // on tiles that have grown more than the sizes above
        if (QFontInfo(font).pixelSize() < large) font.setPixelSize(large);
        const int room = area.width() - 2, needed = QFontMetrics(font).horizontalAdvance(m_text);
        // Shrinks in proportion: 30 pixels with 80 needed and 58 free gives 21.
        if (needed > room && room > 0) font.setPixelSize(QFontInfo(font).pixelSize() * room / needed); // three digits
        painter.setFont(font);
        const QFontMetrics metrics = painter.fontMetrics();
        // drawText takes the baseline, so the text starts a third of its height below the middle.
        painter.drawText(area.x() + area.width() / 2 - metrics.horizontalAdvance(m_text) / 2,
            area.y() + area.height() / 2 + metrics.height() / 3, m_text);
    }
    DrawSvg(painter, m_path, area, m_keepAspect);
}

void CSvgImgBgBtn::SetSvgFile(const QString& path)
{
    m_path = path;
    update();
}

// The base class is not called, so no button frame appears; the picture is stretched to the whole
// button.
void CSvgImgBgBtn::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    DrawSvg(painter, m_path, rect(), false);
}
