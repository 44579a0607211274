/*
 * Lets the user enlarge one camera in a recorder's joint picture, or return to all of them, by a
 * double click with Ctrl. Event reports left double clicks to the window and marks those meant for
 * scaling; Scale sends the place to the device in the background.
 */
#include "ui/LiveView/Pane/PaneZeroChannel.h"
#include "Device/DeviceBlock.h"
#include "Device/DeviceKinds.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/OneByOne.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include <QLabel>
#include <QMouseEvent>
#include <cstring>

static bool IsZeroChannel(const kest7310::ICamera* camera)
{
    return camera && camera->GetChannelData().channelKind == device::zeroChannel;
}

bool PaneZeroChannel::Event(QEvent* event)
{
    if (event->type() != QEvent::MouseButtonDblClick) return false;
    const auto* click = static_cast<QMouseEvent*>(event);
    if (click->button() != Qt::LeftButton) return false;
    const bool isScaling = !m_pane.showsPast && click->modifiers() & Qt::ControlModifier
        && IsZeroChannel(m_pane.ui.preview->GetPreviewCamera());
    // The receiver may close the window, so no member is used after this call.
    m_pane.DoubleClicked(m_pane.ui.live->mapFrom(m_pane.Frame(), click->pos()), isScaling);
    return false;
}

static bool ToggleScale(int login, int channel, const QPointF& at) // waits for the device
{
    return device::ChangeBlock(login, channel, device::zeroChannelBlock, [at](std::string& bytes) {
        const float place[]{float(at.x()), float(at.y())};
        // The two floats fill the bytes 4 to 11; the flag after them changes from 0 to 1 or back.
        std::memcpy(&bytes[4], place, sizeof place);
        bytes[12] = !bytes[12]; // one is enlarged
    });
}

void PaneZeroChannel::Scale(QPoint at)
{
    const kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
    // The camera may be another one than at the click, so its kind is checked here too.
    if (!IsZeroChannel(camera)) return;
    KestPlayWindow::InBackground(this,
        KestPlayWindow::OneByOne(camera->GetID(),
            [login = camera->GetUserID(0), channel = camera->GetChannelNo(),
                place = m_hover.ToPicture(m_pane.ui.live->mapToParent(at))] {
                return ToggleScale(login, channel, place);
            }),
        [this, camera](bool isDone) {
            if (!isDone) KestPlayWindow::TellFailure(m_pane.Frame(), *camera, CLiveViewController::tr("ScalingFailed"));
        });
}
