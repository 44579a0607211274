#include "KestGUIToolkit/VolumeButton.h"
#include "KestGUIToolkit/Slider.h"
#include <QFrame>
#include <QHBoxLayout>
#include <QScreen>
#include <QStyle>

namespace KestGUIToolkit {

CVolumeButton::CVolumeButton(QWidget* parent)
    : CPushButton(parent), m_frame(new QFrame(this, Qt::ToolTip)), m_volume(new CSlider(Qt::Horizontal, m_frame))
{
    m_frame->setObjectName("volumeFrame");
    m_volume->setRange(0, 65535);
    m_volume->setPageStep(6553);
    (new QHBoxLayout(m_frame))->addWidget(m_volume);
    m_watch.setInterval(300);
    connect(&m_watch, &QTimer::timeout, this, [this] {
        if (underMouse() || m_frame->underMouse() || m_volume->isSliderDown()) return;
        m_frame->hide();
        m_watch.stop();
    });
    connect(this, &QPushButton::clicked, this, [this] { emit SignalSoundOpened(!m_isOpened); });
    connect(m_volume, &QSlider::valueChanged, this, [this](int volume) {
        if (!m_isOpened) emit SignalSoundOpened(true); // whoever turns it up wants to hear it
        emit SignalVolumeValueChanged(volume);
    });
}

void CVolumeButton::Show(bool isOpened)
{
    if (std::exchange(m_isOpened, isOpened) == isOpened) return;
    style()->unpolish(this);
    style()->polish(this);
}

void CVolumeButton::SetVolumeValue(int volume)
{
    const QSignalBlocker blocker(m_volume);
    if (!m_volume->isSliderDown()) m_volume->setValue(volume);
}

void CVolumeButton::enterEvent(QEvent* event)
{
    CPushButton::enterEvent(event);
    if (isEnabled()) ShowSlider();
}

void CVolumeButton::ShowSlider()
{
    m_frame->adjustSize();
    QPoint place = mapToGlobal({width() - m_frame->width(), -m_frame->height()});
    if (place.y() < screen()->geometry().top()) // below it, the tip would cover the slider
        place = mapToGlobal({-m_frame->width(), (height() - m_frame->height()) / 2});
    m_frame->move(place);
    m_frame->show();
    m_watch.start();
}

void CVolumeButton::hideEvent(QHideEvent* event)
{
    m_frame->hide();
    CPushButton::hideEvent(event);
}

} // namespace KestGUIToolkit
