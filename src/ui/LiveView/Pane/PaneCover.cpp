/*
 * Decides which widget stands where the picture would be. The cover for the live picture is kept
 * in m_live; a question for a past's key is kept apart, in m_whenKnown, and goes before it. Follow
 * turns both into one visible cover at most and must run after either changes. When the past's key
 * window hides, the stored function goes on; if the preview stops first, the pane is told of
 * failure instead.
 */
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

CStreamKeyConfigWindow* PaneCover::MakeKeyWindow()
{
    auto* window = new CStreamKeyConfigWindow(m_pane.traits.frame, m_pane.Frame());
    new StackLevel(window, StackLevel::Cover);
    window->installEventFilter(m_pane.Frame());
    for (auto* control : window->findChildren<QWidget*>())
        if (control->focusPolicy() & Qt::ClickFocus) control->installEventFilter(m_pane.Frame());
    return window;
}

void PaneCover::AskForKey(kest7310::ICamera* camera, bool isKnownOneWrong)
{
    if (!m_key) m_key = MakeKeyWindow();
    m_key->SetStreamKey(camera, m_pane.ui.preview->GetPlinqStreamGUID());
    if (isKnownOneWrong) m_key->TellWrongKey();
    Show(m_key);
}

void PaneCover::AskForPast(kest7310::ICamera* camera, bool isKnownOneWrong, const std::function<void()>& whenKnown)
{
    if (!m_pastKey) m_pastKey = MakeKeyWindow();
    m_pastKey->NameCamera();
    m_pastKey->SetStreamKey(camera);
    if (isKnownOneWrong) m_pastKey->TellWrongKey();
    // Must be set before Follow, which reads it through AsksForPast; an empty function would count
    // as no question. m_live stays as it was, so its cover comes back afterwards.
    m_whenKnown = whenKnown;
    Place();
    Follow();
}

kest7310::ICamera* PaneCover::GetPast() const { return AsksForPast() ? m_pastKey->GetCamera() : nullptr; }

void PaneCover::ForgetPast()
{
    // Emptied before the key window changes, so that a Hide of it finds no question open and does
    // not go on. Without a question m_pastKey may be null, hence the return.
    if (!std::exchange(m_whenKnown, {})) return;
    m_pastKey->SetStreamKey(nullptr); // nobody goes on with what was half typed
    Follow();
}

void PaneCover::GiveUpPast()
{
    if (!AsksForPast()) return;
    ForgetPast();
    // Told from the event loop, after the caller is done, and not at all if this part is gone by
    // then. The question is already forgotten, so a second call tells nothing.
    QTimer::singleShot(0, this, [this] { m_pane.PlaybackResult(false); });
}

unsigned PaneCover::GetUses() const
{
    const bool isTyping = (m_key && m_key->IsTyping()) || (m_pastKey && m_pastKey->IsTyping());
    return (isTyping ? Typing : Unused) | (AsksForPast() ? LookingBack : Unused);
}

void PaneCover::PreviewStops()
{
    if (m_key) m_key->SetStreamKey(nullptr);
    GiveUpPast();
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
        connect(button, &QPushButton::clicked, this, [this] { m_pane.Continue(); });
    }
    Show(m_play);
}

void PaneCover::Clear() { Show(nullptr); }

void PaneCover::Show(QWidget* cover)
{
    m_live = cover;
    if (cover) Place();
    Follow();
}

void PaneCover::Follow()
{
    // While the past is shown every cover hides but stays remembered: a tip in m_live is seen
    // again when Follow runs after showsPast has become false.
    QWidget* const seen = m_pane.showsPast ? nullptr : AsksForPast() ? m_pastKey : m_live;
    for (QWidget* cover : std::initializer_list<QWidget*>{m_tip, m_key, m_play, m_pastKey})
        if (cover) cover->setHidden(cover != seen);
    m_hover.SetCovered(seen);
}

void PaneCover::Place()
{
    // With traits.frame at 20, a window of 400 by 300 leaves 398 by 260 for the cover.
    const QRect picture = m_pane.Frame()->rect().adjusted(1, m_pane.traits.frame, -1, -m_pane.traits.frame);
    if (m_tip) m_tip->setGeometry(picture);
    for (CStreamKeyConfigWindow* window : {m_key, m_pastKey})
        if (window) window->AdjustGeometry();
    if (m_play) m_play->setGeometry(picture);
}

bool PaneCover::Event(QEvent* event)
{
    if (event->type() == QEvent::Resize) Place();
    return false;
}

// A Hide also comes when a parent is hidden; isHidden is then false, and the question stays open.
bool PaneCover::ChildEvent(QObject* child, QEvent* event) // field and buttons keep their clicks for themselves
{
    // It also hides when the key was typed beside the window.
    if (child == m_pastKey && event->type() == QEvent::Hide && m_pastKey->isHidden() && AsksForPast())
        QTimer::singleShot(0, this, [this] {
            // Copied because ForgetPast empties it, and called last because it may ask for another
            // key, which must not be forgotten. If the question ended before the timer fired, the
            // copy is empty and nothing goes on.
            const auto goOn = m_whenKnown;
            ForgetPast();
            if (goOn) goOn();
        });
    const auto* pressed = event->type() == QEvent::MouseButtonPress ? static_cast<QWidget*>(child) : nullptr;
    if ((m_key && m_key->isAncestorOf(pressed)) || (m_pastKey && m_pastKey->isAncestorOf(pressed)))
        m_pane.Selected(); // the focus stays in the field
    return false;
}
