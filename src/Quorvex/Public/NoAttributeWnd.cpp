#include "Quorvex/Public/NoAttributeWnd.h"
#include "PlayWindow/ScreenClass.h"
#include "ui_NoAttributeWnd.h"
#include <QEvent>
#include <QPainter>

namespace quorvex {

namespace {
struct Place { // of the picture, from its label
    int side, x, shiftedX;
};
constexpr Place s_places[] = {{48, 22, 32}, {56, 24, 34}}; // on larger screens the label itself shows the picture
} // namespace

CNoAttributeWnd::CNoAttributeWnd(QWidget* parent)
    : QWidget(parent), m_ui(std::make_unique<Ui_NoAttributeWnd>()),
      m_picture(QStringLiteral(":/others/Images/Quorvex/others/NoData.png"))
{
    m_ui->setupUi(this);
    m_ui->m_pText->setText(tr("UnconfiguredProperties"));
    FitToScreen();
}

CNoAttributeWnd::~CNoAttributeWnd() = default;

bool CNoAttributeWnd::event(QEvent* event)
{
    // The dashboard may have come to another screen: then it has a new style sheet.
    if (event->type() == QEvent::Polish || event->type() == QEvent::StyleChange) FitToScreen();
    return QWidget::event(event);
}

void CNoAttributeWnd::FitToScreen()
{
    if (m_screen == ScreenClass()) return;
    m_screen = ScreenClass();
    NameByScreen(m_ui->m_pText, QStringLiteral("m_pText_VQTRA_"));
    const bool painted = m_screen < int(std::size(s_places));
    m_ui->m_labelNoneDataPic->setPixmap(
        painted ? QPixmap() : m_picture.scaled(60, 60, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
}

void CNoAttributeWnd::paintEvent(QPaintEvent*)
{
    if (m_screen >= int(std::size(s_places))) return;
    const Place& place = s_places[m_screen];
    const QPoint offset(m_bShiftPicture ? place.shiftedX : place.x, 5);
    QPainter painter(this);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawPixmap(QRect(m_ui->m_labelNoneDataPic->pos() + offset, QSize(place.side, place.side)), m_picture);
}

} // namespace quorvex
