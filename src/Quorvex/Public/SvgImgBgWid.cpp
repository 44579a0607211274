#include "Quorvex/Public/SvgImgBgWid.h"
#include <QPainter>

void CSvgImgBgWid::SetSvgFile(const QString& path)
{
    m_hasPicture = !path.isEmpty();
    if (m_hasPicture) m_picture.load(path);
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

void CSvgImgBgWid::SetScreenSizeType(int type)
{
    m_screen = type;
    update();
}

void CSvgImgBgWid::SetKeepAspect(bool keep)
{
    m_keepAspect = keep;
    update();
}

void CSvgImgBgWid::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    if (!m_text.isEmpty() && m_screen >= 0 && m_screen <= 4) {
        static constexpr int sizes[][2] = {{8, 6}, {11, 9}, {16, 14}, {18, 16}, {20, 18}};
        painter.setPen(m_small ? 0x999999 : 0xC3D90A);
        painter.setFont(QFont("Microsoft YaHei", sizes[m_screen][m_small], QFont::Bold));
        const QFontMetrics metrics = painter.fontMetrics();
        painter.drawText(
            width() / 2 - metrics.horizontalAdvance(m_text) / 2, height() / 2 + metrics.height() / 3, m_text);
    }
    if (!m_hasPicture) return;

    QRectF target = rect();
    if (m_keepAspect) {
        target.setSize(m_picture.viewBox().size().scaled(size(), Qt::KeepAspectRatio));
        target.moveCenter(QRectF(rect()).center());
    }
    m_picture.render(&painter, target);
}

void CSvgImgBgBtn::SetSvgFile(const QString& path)
{
    m_hasPicture = !path.isEmpty();
    if (m_hasPicture) m_picture.load(path);
    update();
}

void CSvgImgBgBtn::paintEvent(QPaintEvent*)
{
    if (!m_hasPicture) return;
    QPainter painter(this);
    m_picture.render(&painter, rect());
}
