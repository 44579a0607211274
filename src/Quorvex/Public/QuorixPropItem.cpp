#include "Quorvex/Public/QuorixPropItem.h"
#include "ui_QuorixPropItem.h"
#include <QPainter>

namespace quorvex {

CQuorixPropItem::CQuorixPropItem(QWidget* parent)
    : QWidget(parent), m_ui(std::make_unique<Ui_QuorixPropItem>()), m_swatch(new QLabel(this))
{
    m_ui->setupUi(this);
    m_swatch->hide();
    m_ui->m_pImage->SetScreenSizeType(s_screen);
    NameTitle(false);
    SetIcon(QStringLiteral(":/others/Images/Quorvex/others/unknown.svg"), false);
}

CQuorixPropItem::~CQuorixPropItem() = default;

void CQuorixPropItem::NameTitle(bool selected)
{
    NameByScreen(m_ui->m_pLabelTitle, selected ? QStringLiteral("m_pLabelTitleSet") : QStringLiteral("m_pLabelTitle"));
}

void CQuorixPropItem::SetAttribute(const QString& text, bool selected)
{
    m_swatch->hide();
    NameTitle(selected);
    m_ui->m_pLabelTitle->setText(text);
    m_ui->m_pImage->setToolTip(text);
}

void CQuorixPropItem::SetIcon(const QString& svgPath, bool selected)
{
    m_swatch->hide();
    m_ui->m_pImage->SetSvgFile(svgPath);
    if (!svgPath.isEmpty()) ShowTile(selected);
}

void CQuorixPropItem::ShowTile(bool selected) // the style sheet has one for both
{
    if (m_ui->m_PicLabel->property("selected") == selected) return;
    m_ui->m_PicLabel->setProperty("selected", selected);
    Repolish(m_ui->m_PicLabel);
}

void CQuorixPropItem::SetNumber(int value)
{
    m_swatch->hide();
    const bool shown = value >= 1 && value <= 255;
    m_ui->m_pImage->SetText(shown ? QString::number(value) : QString(), false);
    if (shown) ShowTile(true);
}

void CQuorixPropItem::SetIconText(const QString& text)
{
    m_swatch->hide();
    m_ui->m_pImage->SetTextOnly(text, true);
}

void CQuorixPropItem::SetTitle(const QString& text)
{
    m_swatch->hide();
    NameTitle(false);
    m_ui->m_pLabelTitle->setText(text);
}

static void SetVisible(QWidget* part, bool visible)
{
    // The parts of a new item will be shown with it. To say so now would apply the style sheet twice.
    if (!visible || part->testAttribute(Qt::WA_WState_ExplicitShowHide)) part->setVisible(visible);
}

void CQuorixPropItem::SetTitleVisible(bool visible) { SetVisible(m_ui->m_pLabelTitle, visible); }

void CQuorixPropItem::SetPictureVisible(bool visible)
{
    SetVisible(m_ui->widget, visible);
    if (!visible) m_swatch->hide();
}

void CQuorixPropItem::ColorStyleSheet(int colourCode)
{
    static constexpr QRgb colours[] = {0xffffff, 0xc0c0c0, 0x808080, 0x000000, 0xcd2222, 0x00008b, 0x225df3, 0xeac41a,
        0x22ac38, 0x7e4308, 0xe6a8b3, 0xab33ad, 0x2f4f4f, 0x00ffff, 0xffa500, 0x221f35};
    const bool known = colourCode >= 1 && colourCode <= int(std::size(colours));
    m_swatch->setVisible(known);
    if (!known) return;

    const int side = int(width() * 0.18181819f);
    QPixmap colour(side, side);
    colour.fill(Qt::white);
    QPainter(&colour).fillRect(1, 1, side - 2, side - 2, QColor(colours[colourCode - 1]));
    m_swatch->setPixmap(colour);
    m_swatch->setGeometry(width() - side - 6, width() - side - 4, side, side);
    m_swatch->raise();
}

} // namespace quorvex
