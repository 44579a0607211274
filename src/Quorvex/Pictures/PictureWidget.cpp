#include "Quorvex/Pictures/PictureWidget.h"
#include "Fundo/Fundo.h"
#include "KestGUIToolkit/Singletons.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/Pictures/CutOut.h"
#include "Quorvex/Pictures/PictureLoader.h"
#include "Quorvex/Pictures/PictureReader.h"
#include <QApplication>
#include <QPainter>
#include <QPointer>
#include <QResizeEvent>
#include <QStyle>
#include <cmath>

namespace quorvex {

static const protocol::PictureRect s_whole(0, 0, 1, 1);

CPictureWidget::CPictureWidget(QWidget* parent) : QLabel(parent), m_frame(s_whole) { setAlignment(Qt::AlignCenter); }

void CPictureWidget::SetScaleMode(int mode) { m_scaleMode = mode; }
void CPictureWidget::SetAutoRefresh(bool on) { m_autoRefresh = on; }

void CPictureWidget::Clear()
{
    m_wish.reset();
    m_bytes.reset();
    m_target = protocol::PictureRect();
    m_frame = s_whole;
    if (!pixmap(Qt::ReturnByValue).isNull()) clear();
}

void CPictureWidget::ShowPictureByBuffer(const protocol::AlarmPictureInfo& picture, PictureView view)
{
    if (picture.guid.empty() && picture.url.empty()) return;
    ShowPictureByBuffer(
        picture.picBinary, picture.PictureRectList.empty() ? m_target : picture.PictureRectList[0], view);
}

void CPictureWidget::ShowPictureByBuffer(
    std::shared_ptr<const protocol::PicBinary> bytes, const protocol::PictureRect& target, PictureView view)
{
    m_bytes = std::move(bytes);
    m_target = target;
    m_view = view;
    m_wish.reset();
    if (m_bytes && m_bytes->data.size() == 1334) // how long a server's refusal is
        FUNDO_LOG(Error, "CPictureWidget::ShowPictureByBuffer: Load Image data.dwLength: %d %s",
            int(m_bytes->data.size()), m_bytes->data.c_str());
    if (!m_autoRefresh || isVisible()) showImg(size()); // a widget that was laid out before may never be resized again
}

void CPictureWidget::showImg(QSize size)
{
    if (!m_bytes) return;
    if (m_bytes->data.empty()) return setPixmap(QPixmap(":/public/Icon/Public/Icon/empty_picture.png"));
    const auto show = [this, frame = m_view == PictureView::Framed ? m_target : s_whole](const QPixmap& picture) {
        m_frame = frame;
        setPixmap(picture);
    };
    m_wish = std::make_shared<PictureWish>(PictureWish{m_bytes,
        {m_view == PictureView::CutOut ? m_target : s_whole, size, m_scaleMode, devicePixelRatioF(), m_cutEdges},
        show});
    KestGUIToolkit::CObjectSingleton<PictureLoader>::Instance(qApp)->Load(m_wish);
}

QSize CPictureWidget::PictureSize() const
{
    if (!m_bytes) return {};
    return CutOut(PictureReader(m_bytes->data).Size(), m_view == PictureView::CutOut ? m_target : s_whole).size();
}

void CPictureWidget::resizeEvent(QResizeEvent* event)
{
    QLabel::resizeEvent(event);
    if (m_autoRefresh) showImg(event->size());
}

void CPictureWidget::showEvent(QShowEvent* event)
{
    QLabel::showEvent(event);
    if (!m_wish) showImg(size()); // it was handed over while the widget was hidden
}

// Rectangles come from devices as they are.
static int ToPixel(double place) { return std::isnan(place) ? 0 : int(qBound(-1e5, place, 1e5)); }

void CPictureWidget::paintEvent(QPaintEvent* event)
{
    QLabel::paintEvent(event);
    if (m_frame == s_whole) return;

    const QPixmap picture = pixmap(Qt::ReturnByValue); // it may leave room at two sides
    const QSize size = picture.size() / picture.devicePixelRatioF();
    const double x = size.width() * m_frame.x, y = size.height() * m_frame.y;
    const double targetWidth = size.width() * m_frame.width, targetHeight = size.height() * m_frame.height;
    const int left = qBound(0, ToPixel(x), size.width());
    const int top = qBound(0, ToPixel(y), size.height());
    const int right = qMax(left, size.width() - qMax(0, ToPixel(size.width() - (x + targetWidth))));
    const int bottom = qMax(top, size.height() - qMax(0, ToPixel(size.height() - (y + targetHeight))));

    QPainter painter(this);
    painter.translate(QStyle::alignedRect(layoutDirection(), Qt::AlignCenter, size, rect()).topLeft());
    const int thin = SizeFactor(), corner = 10 * thin;
    painter.setPen(QPen(Qt::white, thin, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.drawRect(ToPixel(x), ToPixel(y), ToPixel(targetWidth), ToPixel(targetHeight));

    const QColor shade(0, 0, 0, 100);
    painter.fillRect(0, 0, size.width(), top, shade);
    painter.fillRect(0, bottom, size.width(), size.height() - bottom, shade);
    painter.fillRect(0, top, left, bottom - top, shade);
    painter.fillRect(right, top, size.width() - right, bottom - top, shade);

    painter.setPen(QPen(Qt::white, 2 * thin, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    const struct {
        int x, y, inwardsX, inwardsY;
    } corners[] = {{left, top, corner, corner}, {right, top, -corner, corner}, {right, bottom, -corner, -corner},
        {left, bottom, corner, -corner}};
    for (const auto& at : corners) {
        painter.drawLine(at.x, at.y, at.x + at.inwardsX, at.y);
        painter.drawLine(at.x, at.y, at.x, at.y + at.inwardsY);
    }
}

void CPictureWidget::mouseDoubleClickEvent(QMouseEvent* event)
{
    QLabel::mouseDoubleClickEvent(event); // leaves it to the parents
    const QPointer<QWidget> self = this;
    emit SignalDoubleClicked();
    if (!self) event->accept(); // else Qt would look for them here
}

} // namespace quorvex
