/*
 * Draws an attribute as a tile with an icon or text from the base class, a title below it and, for
 * colours, a small square in the corner. The setters store what is shown, PlaceParts divides the
 * area, and paintEvent draws from the back to the front. Those for text, icon, number and title
 * clear the colour, so ColorStyleSheet has to come after them.
 */
#include "Quorvex/Public/QuorixPropItem.h"
#include "PlayWindow/ScreenClass.h"
#include <QLabel>
#include <QPainter>
#include <QPixmapCache>

namespace quorvex {

namespace {
class Title : public QLabel { // a long one has narrower letters: cut, it couldn't be read
    using QLabel::QLabel;

    void paintEvent(QPaintEvent* event) override
    {
        // A text of 80 pixels in a width of 60 gives 0.75. The rectangle below is then 80 wide
        // before scaling and fills the 60 exactly. qMax keeps an empty text from dividing by zero.
        const double share = double(width()) / qMax(1, fontMetrics().horizontalAdvance(text()));
        if (share >= 1) return QLabel::paintEvent(event);
        QPainter painter(this);
        painter.scale(share, 1);
        painter.drawText(QRectF(0, 0, width() / share, height()), Qt::AlignCenter, text());
    }
};
} // namespace

CQuorixPropItem::CQuorixPropItem(QWidget* parent) : CSvgImgBgWid(parent)
{
    QSizePolicy policy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    // A hidden item keeps its place, so the others in the layout don't move.
    policy.setRetainSizeWhenHidden(true);
    setSizePolicy(policy);
    SetSvgFile(QStringLiteral(":/others/Images/Quorvex/others/unknown.svg"));
}

void CQuorixPropItem::SetAttribute(const QString& text, bool selected)
{
    m_colourCode = 0;
    setToolTip(text);
    ShowTitle(text, selected);
}

void CQuorixPropItem::SetIcon(const QString& svgPath, bool selected)
{
    m_colourCode = 0;
    // An empty path takes the icon away but leaves the selection as it was.
    if (!svgPath.isEmpty()) m_isSelected = selected;
    SetSvgFile(svgPath);
}

void CQuorixPropItem::SetNumber(int value)
{
    m_colourCode = 0;
    // Numbers outside 1 to 255 show no text; they don't take back a selection that was made
    // before.
    const bool shown = value >= 1 && value <= 255;
    m_isSelected |= shown;
    SetText(shown ? QString::number(value) : QString(), false);
}

void CQuorixPropItem::SetIconText(const QString& text)
{
    m_colourCode = 0;
    SetTextOnly(text, true);
}

void CQuorixPropItem::SetTitle(const QString& text)
{
    m_colourCode = 0;
    ShowTitle(text, false);
}

void CQuorixPropItem::SetTitleVisible(bool visible)
{
    m_isTitleVisible = visible;
    if (m_title) m_title->setVisible(visible);
    if (visible) ShowTitle(m_titleText, m_isTitleSelected);
    PlaceParts();
}

void CQuorixPropItem::SetPictureVisible(bool visible)
{
    if (!visible || testAttribute(Qt::WA_WState_ExplicitShowHide))
        setVisible(visible); // a new item comes with its card
}

void CQuorixPropItem::ColorStyleSheet(int colourCode)
{
    m_colourCode = colourCode;
    update();
}

void CQuorixPropItem::ShowTitle(const QString& text, bool selected)
{
    // Stored even while the title is hidden, so that SetTitleVisible can bring it back.
    m_titleText = text;
    m_isTitleSelected = selected;
    if (!m_isTitleVisible) return update(); // the colour may have gone
    if (!m_title) {
        m_title = new Title(this);
        m_title->setAlignment(Qt::AlignCenter);
        // A child that is added to a visible parent stays hidden until it is shown.
        if (isVisible()) m_title->show();
    }
    NameByScreen(m_title, selected ? QStringLiteral("m_pLabelTitleSet") : QStringLiteral("m_pLabelTitle"));
    m_title->setText(text);
    PlaceParts();
}

void CQuorixPropItem::PlaceParts()
{
    const int gap = 3, margin = 7;
    m_tile = rect();
    // At a height of 131 the tile gets 128 * 44 / 64 = 88, and the title the 40 below the gap.
    if (m_isTitleVisible) m_tile.setHeight((height() - gap) * 44 / 64);
    setContentsMargins(margin, margin, margin, margin + height() - m_tile.height());
    if (m_title) m_title->setGeometry(rect().adjusted(0, m_tile.height() + gap, 0, 0));
    update();
}

void CQuorixPropItem::resizeEvent(QResizeEvent* event)
{
    CSvgImgBgWid::resizeEvent(event);
    PlaceParts();
}

static void DrawTile(QPainter& painter, const QRect& area, bool selected)
{
    const QString path = selected ? QStringLiteral(":/publicIcon/Images/public/PublicIcon/prop_sel.png")
                                  : QStringLiteral(":/publicIcon/Images/public/PublicIcon/prop_nor.png");
    // Scaled and cached in device pixels: 100 x 88 at a ratio of 2 makes a tile of 200 x 176,
    // which stays sharp.
    const QSize size = area.size() * painter.device()->devicePixelRatioF();
    const QString key = QStringLiteral("%1 %2 %3").arg(path).arg(size.width()).arg(size.height());
    QPixmap tile;
    if (!QPixmapCache::find(key, &tile)) {
        tile = QPixmap(path).scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
        QPixmapCache::insert(key, tile);
    }
    painter.drawPixmap(area, tile);
}

void CQuorixPropItem::paintEvent(QPaintEvent* event)
{
    {
        // This painter must end before the base class paints, as a widget can have only one at a
        // time.
        QPainter painter(this);
        DrawTile(painter, m_tile, m_isSelected);
    }
    CSvgImgBgWid::paintEvent(event);

    static constexpr QRgb colours[] = {0xffffff, 0xc0c0c0, 0x808080, 0x000000, 0xcd2222, 0x00008b, 0x225df3, 0xeac41a,
        0x22ac38, 0x7e4308, 0xe6a8b3, 0xab33ad, 0x2f4f4f, 0x00ffff, 0xffa500, 0x221f35};
    // Codes count from 1, and 0 means no colour.
    if (m_colourCode < 1 || m_colourCode > int(std::size(colours))) return;
    const int side = int(width() * 0.18181819f);
    const QRect corner(width() - side - 6, width() - side - 4, side, side);
    QPainter painter(this);
    // The white square below leaves an edge of one pixel, so a dark colour stands out from the
    // tile.
    painter.fillRect(corner, Qt::white);
    painter.fillRect(corner.adjusted(1, 1, -1, -1), QColor(colours[m_colourCode - 1]));
}

} // namespace quorvex
