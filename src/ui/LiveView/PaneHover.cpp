/*
 * Keeps the title, close button, state bar and picture area of a window in step with the mouse,
 * the window's size and the preview. Event only watches and answers false, so the parts behind it
 * still get the event. The state bar is made when a state is first switched on, so whatever uses
 * it tests for null. Its width is taken from the title, which is therefore placed again when the
 * bar changes size.
 */
#include "ui/LiveView/PaneHover.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/StreamPlayStateBar.h"
#include <QLabel>
#include <QPushButton>

bool PaneHover::Event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::MouseButtonPress: Select(); break;
    case QEvent::Enter:
    case QEvent::Leave:
        m_mouseInside = event->type() == QEvent::Enter;
        ShowHoverControls();
        break;
    case QEvent::Resize:
        if (m_states) m_states->UpdateGeometry();
        PlaceTitle();
        UpdateDisplayRect();
        break;
    default: break;
    }
    return false;
}

void PaneHover::Select()
{
    m_pane.Frame()->setFocus(Qt::MouseFocusReason);
    m_pane.Selected();
}

void PaneHover::ShowHoverControls()
{
    const CLiveViewController* preview = m_pane.ui.preview;
    // A camera that does not play yet shows the controls even without the mouse. A window without
    // a camera shows them only while it is covered.
    const bool isWatched = preview->GetPreviewCamera() && (m_mouseInside || !preview->IsPlaying());
    const bool show = isWatched || m_isCovered;
    for (QWidget* control : {static_cast<QWidget*>(m_pane.ui.title), static_cast<QWidget*>(m_pane.ui.close)})
        control->setVisible(show);
    if (m_states) m_states->SetRightMargin(show ? m_pane.ui.close->width() : 0);
}

void PaneHover::SetCovered(bool isCovered)
{
    m_isCovered = isCovered;
    ShowHoverControls();
}

void PaneHover::SetState(int state, bool on)
{
    if (!m_states) {
        // Switching off a state that was never on need not create the bar.
        if (!on) return;
        m_states = new CStreamPlayStateBar(m_pane.traits.frame, m_pane.Frame(), 0);
        m_states->setObjectName("Windows_m_pStateBar");
        QObject::connect(m_states, &CStreamPlayStateBar::signalSizeChange, m_pane.Frame(), [this] { PlaceTitle(); });
        // The new bar has no right margin yet, and this call sets it to suit the close button.
        ShowHoverControls();
    }
    if (on) m_states->AddState(state);
    else m_states->RemoveState(state);
}

void PaneHover::PreviewStops() // what is told of it from now on comes too late
{
    if (m_states) m_states->ClearStates();
    PlaceTitle();
}

void PaneHover::PlaceTitle()
{
    const int frame = m_pane.traits.frame, width = m_pane.Frame()->width();
    const QSize button = m_pane.ui.close->size();
    const int states = m_states && !m_states->isHidden() ? m_states->width() : 0;
    m_pane.ui.close->move(width - button.width() - frame, frame);
    // With a width of 400, a frame of 2, a button of 20 and states of 60, the title gets 318 and
    // the button stands at 378.
    m_pane.ui.title->setGeometry(0, frame, width - button.width() - states - frame, button.height());
}

void PaneHover::SetDisplayScale(int mode)
{
    m_scaleMode = mode;
    UpdateDisplayRect();
}

void PaneHover::UpdateDisplayRect()
{
    const QRect room = m_pane.Frame()->rect().adjusted(1, m_pane.traits.frame, -1, -m_pane.traits.frame);
    QSize shape;
    if (m_scaleMode == 1) shape = {4, 3};
    if (m_scaleMode == 2) shape = {16, 9};
    if (m_scaleMode == 3) m_pane.ui.preview->GetPictureSize(shape.rwidth(), shape.rheight());
    QRect picture = room;
    // The shape stays empty in mode 0, and the picture then fills the room. In a room of 800 by
    // 600, 16:9 gives 800 by 450, centered.
    if (!shape.isEmpty()) {
        picture.setSize(shape.scaled(room.size(), Qt::KeepAspectRatio));
        picture.moveCenter(room.center());
    }
    QLabel* live = m_pane.ui.live;
    live->setGeometry(picture);
    live->setText(m_pane.ui.preview->GetPreviewCamera() ? QString() : QObject::tr("DragCameraHere"));
    // A height of 350 gives an indent of 200.
    live->setIndent(picture.height() * 4 / 7); // below the icon, which grows with the window
}
