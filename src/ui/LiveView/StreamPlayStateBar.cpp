/*
 * Shows the states of a play window as a row of labels, which are made once, hidden, and from then
 * on only shown or hidden. The layout leaves hidden labels out, so the size hint is that of what
 * is shown, and the bar has to be placed again when that changes, to keep its right edge. AddState
 * and RemoveState do this through RefreshVisibility, which also emits signalSizeChange.
 */
#include "ui/LiveView/StreamPlayStateBar.h"
#include "PlayWindow/VideoSheet.h"
#include <QHBoxLayout>
#include <QLabel>
#include <algorithm>

CStreamPlayStateBar::CStreamPlayStateBar(int margin, QWidget* parent, int topOffset)
    : QFrame(parent), m_margin(margin), m_topOffset(topOffset)
{
    setStyleSheet(KestPlayWindow::VideoSheet());
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    m_pictures[ManualRecord] = AddLabel("m_pLabRecordState"); // from left to right
    m_pictures[Talk] = AddLabel("m_pLabTalkState");
    m_pictures[Sound] = AddLabel("m_pLabVoiceState");
    m_pictures[Steering] = AddLabel("m_pLabSteeringState");
    m_pictures[Playback] = AddLabel("m_pLabPlaybackState");
    m_speed = AddLabel("m_pLabPlaybackSpeed");
    m_speed->setAlignment(Qt::AlignCenter);
    m_pictures[ManualRecord]->setToolTip(tr("ManualRecording"));
    m_pictures[Steering]->setToolTip(tr("The mouse steers the camera"));
    hide();
}

QLabel* CStreamPlayStateBar::AddLabel(const char* name)
{
    auto* label = new QLabel(this);
    label->setObjectName(name);
    label->hide();
    layout()->addWidget(label);
    return label;
}

void CStreamPlayStateBar::AddState(int state)
{
    if (QLabel* label = m_pictures.value(state)) label->show();
    RefreshVisibility(true);
}

void CStreamPlayStateBar::RemoveState(int state)
{
    if (QLabel* label = m_pictures.value(state)) label->hide();
    if (state == Playback) m_speed->hide();
    RefreshVisibility(false);
}

void CStreamPlayStateBar::ClearStates()
{
    for (QLabel* label : m_pictures) label->hide();
    m_speed->hide();
    hide();
}

void CStreamPlayStateBar::SetPlaybackSpeed(int level)
{
    // Level -3 gives 1/8x, 0 gives 1x and 4 gives 16x; a level outside the range empties and hides
    // the label.
    const bool isKnown = level >= -4 && level <= 4;
    m_speed->setText(isKnown ? (level < 0 ? "1/" : "") + QString::number(1 << qAbs(level)) + 'x' : QString());
    // isHidden tells the label's own state even while the whole bar is hidden. AddState(Playback)
    // has to come first, or the speed stays hidden.
    m_speed->setVisible(isKnown && !m_pictures[Playback]->isHidden());
    UpdateGeometry();
    emit signalSizeChange();
}

void CStreamPlayStateBar::SetRightMargin(int margin)
{
    m_rightMargin = qMax(0, margin);
    UpdateGeometry();
}

void CStreamPlayStateBar::SetBarEnabled(bool enabled)
{
    m_isEnabled = enabled;
    RefreshVisibility(false);
}

void CStreamPlayStateBar::UpdateGeometry()
{
    const QSize size = sizeHint();
    // With a parent 400 wide, 30 for others, a margin of 5 and a bar 60 wide, the left edge is at
    // 305.
    const int left = parentWidget()->width() - m_rightMargin - m_margin - size.width();
    setGeometry({{left, m_margin + m_topOffset}, size}); // at once: what it lay over meanwhile would move with it
}

bool CStreamPlayStateBar::IsEmpty() const
{
    return m_speed->isHidden()
        && std::all_of(m_pictures.begin(), m_pictures.end(), [](const QLabel* label) { return label->isHidden(); });
}

// AddState passes true, so a state without a picture shows the bar too.
void CStreamPlayStateBar::RefreshVisibility(bool showWhenEmpty)
{
    if (!m_isEnabled) return hide();
    UpdateGeometry();
    setVisible(showWhenEmpty || !IsEmpty());
    emit signalSizeChange();
}
