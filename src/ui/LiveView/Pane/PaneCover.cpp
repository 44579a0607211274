#include "ui/LiveView/Pane/PaneCover.h"
#include "PlayWindow/StackLevel.h"
#include "PlayWindow/VideoSheet.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/LiveViewEventTip.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/StreamKeyConfigWindow.h"
#include <QGridLayout>
#include <QPushButton>
#include <QTimer>

using KestPlayWindow::CStreamKeyConfigWindow;
using KestPlayWindow::StackLevel;

void PaneCover::ShowTip(const QString& text)
{
    if (!m_tip) {
        m_tip = new CLiveViewEventTip(m_pane.Frame());
        new StackLevel(m_tip, StackLevel::Cover);
    }
    m_tip->SetTipText(text);
    Show(m_tip);
}

void PaneCover::AskForKey(kest7310::ICamera* camera, bool isKnownOneWrong, const std::function<void()>& whenKnown)
{
    if (!m_key) {
        m_key = new CStreamKeyConfigWindow(m_pane.traits.frame, m_pane.Frame());
        new StackLevel(m_key, StackLevel::Cover);
        m_key->installEventFilter(m_pane.Frame());
        for (auto* control : m_key->findChildren<QWidget*>())
            if (control->focusPolicy() & Qt::ClickFocus) control->installEventFilter(m_pane.Frame());
    }
    m_key->SetStreamKey(camera, m_pane.ui.preview->GetPlinqStreamGUID());
    if (isKnownOneWrong) m_key->TellWrongKey();
    Show(m_key);
    m_whenKnown = whenKnown;
}

unsigned PaneCover::GetUses() const { return m_key && m_key->IsTyping() ? Typing : Unused; }

void PaneCover::PreviewStops()
{
    if (m_key) m_key->SetStreamKey(nullptr); // nobody goes on with what was half typed
}

void PaneCover::OfferToGoOn()
{
    if (!m_play) {
        m_play = new QFrame(m_pane.Frame());
        m_play->setObjectName("m_pContinueCover");
        new StackLevel(m_play, StackLevel::Cover);
        m_play->setStyleSheet(KestPlayWindow::VideoSheet());
        auto* button = new QPushButton(m_play);
        button->setObjectName("m_pContinueBtn");
        button->setCursor(Qt::PointingHandCursor);
        (new QGridLayout(m_play))->addWidget(button, 0, 0, Qt::AlignCenter);
        QObject::connect(button, &QPushButton::clicked, m_pane.Frame(), [this] { m_pane.Continue(); });
    }
    Show(m_play);
}

void PaneCover::Clear() { Show(nullptr); }

void PaneCover::ForgetCamera(const std::string& cameraID)
{
    if (m_shown && m_shown == m_key && m_key->GetCamera()->GetID() == cameraID) Clear();
}

void PaneCover::Show(QWidget* cover)
{
    if (std::exchange(m_whenKnown, {})) // nobody has answered
        QTimer::singleShot(0, m_pane.Frame(), [this] { m_pane.PlaybackResult(false); });
    if (m_shown && m_shown != cover) m_shown->hide();
    m_shown = cover;
    if (cover) Place();
    Follow();
}

void PaneCover::Follow()
{
    if (m_shown) m_shown->setHidden(m_pane.showsPast);
    m_hover.SetCovered(m_shown && !m_pane.showsPast);
}

void PaneCover::Place()
{
    const QRect picture = m_pane.Frame()->rect().adjusted(1, m_pane.traits.frame, -1, -m_pane.traits.frame);
    if (m_tip) m_tip->setGeometry(picture);
    if (m_key) m_key->AdjustGeometry();
    if (m_play) m_play->setGeometry(picture);
}

bool PaneCover::Event(QEvent* event)
{
    if (event->type() == QEvent::Resize) Place();
    return false;
}

bool PaneCover::ChildEvent(QObject* child, QEvent* event) // field and buttons keep their clicks for themselves
{
    // It also hides when the key was typed beside the window.
    if (child == m_key && event->type() == QEvent::Hide && m_key->isHidden() && m_whenKnown)
        QTimer::singleShot(0, m_pane.Frame(), std::exchange(m_whenKnown, {}));
    if (event->type() != QEvent::MouseButtonPress || !m_key) return false;
    if (m_key->isAncestorOf(static_cast<QWidget*>(child))) m_pane.Selected(); // the focus stays in the field
    return false;
}
