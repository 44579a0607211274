/*
 * Keeps the picture as encoded bytes and decodes them anew for each size, so that scaling starts
 * from the full picture and not from one already made smaller. The resize event does this with
 * auto refresh on, the handover with it off.
 */
#include "Quorvex/Public/PictureWidget.h"
#include "Quorvex/Public/CutOut.h"
#include <QResizeEvent>

namespace quorvex {

CPictureWidget::CPictureWidget(QWidget* parent) : QLabel(parent) { setAlignment(Qt::AlignCenter); }

void CPictureWidget::SetScaleMode(int mode) { m_scaleMode = mode; }
void CPictureWidget::SetAutoRefresh(bool on) { m_autoRefresh = on; }

void CPictureWidget::ShowPictureByBuffer(const protocol::AlarmPictureInfo& picture, bool crop, bool drawFrame)
{
    // Without guid and url there is nothing to show, and the former picture stays.
    if (picture.guid.empty() && picture.url.empty()) return;
    ShowPictureByBuffer(
        picture.picBinary, picture.PictureRectList.empty() ? m_target : picture.PictureRectList[0], crop, drawFrame);
}

void CPictureWidget::ShowPictureByBuffer(
    std::shared_ptr<const protocol::PicBinary> bytes, const protocol::PictureRect& target, bool crop, bool drawFrame)
{
    m_bytes = std::move(bytes);
    m_target = target;
    m_crop = crop;
    m_hasPicture = true;
    m_drawFrame = drawFrame;
    if (!m_autoRefresh) showImg(size());
}

void CPictureWidget::showImg(QSize size)
{
    // Missing or unreadable bytes leave the label as it is.
    if (!m_bytes || m_bytes->data.empty()) return;
    QPixmap picture;
    if (!picture.loadFromData(reinterpret_cast<const uchar*>(m_bytes->data.data()), uint(m_bytes->data.size()))) return;
    // Cut before scaling, since the target is placed by the size of the whole picture.
    if (m_crop) picture = picture.copy(CutOut(picture.size(), m_target));
    setPixmap(
        picture.scaled(size, m_scaleMode == 1 ? Qt::KeepAspectRatio : Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
}

void CPictureWidget::resizeEvent(QResizeEvent* event)
{
    QLabel::resizeEvent(event);
    if (m_autoRefresh) showImg(event->size());
}

void CPictureWidget::paintEvent(QPaintEvent* event) { QLabel::paintEvent(event); }

void CPictureWidget::mouseDoubleClickEvent(QMouseEvent* event)
{
    emit SignalDoubleClicked();
    QLabel::mouseDoubleClickEvent(event);
}

} // namespace quorvex
