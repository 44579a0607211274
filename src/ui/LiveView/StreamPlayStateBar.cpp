#include "ui/LiveView/StreamPlayStateBar.h"
#include "PlayWindow/VideoSheet.h"
#include <QHBoxLayout>
#include <QLabel>

CStreamPlayStateBar::CStreamPlayStateBar(int margin, QWidget* parent, int topOffset)
    : QFrame(parent), m_margin(margin), m_topOffset(topOffset)
{
    setStyleSheet(KestPlayWindow::VideoSheet());
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    m_record = AddLabel("m_pLabRecordState");
    m_talk = AddLabel("m_pLabTalkState");
    m_sound = AddLabel("m_pLabVoiceState");
    m_playback = AddLabel("m_pLabPlaybackState");
    m_speed = AddLabel("m_pLabPlaybackSpeed");
    m_speed->setAlignment(Qt::AlignCenter);
    m_record->setToolTip(tr("ManualRecording"));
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

QLabel* CStreamPlayStateBar::FindLabel(int state) const
{
    switch (state) {
    case Playback: return m_playback;
    case Sound: return m_sound;
    case Talk: return m_talk;
    case ManualRecord: return m_record;
    default: return nullptr;
    }
}

void CStreamPlayStateBar::AddState(int state)
{
    if (QLabel* label = FindLabel(state)) label->show();
    RefreshVisibility(true);
}

void CStreamPlayStateBar::RemoveState(int state)
{
    if (QLabel* label = FindLabel(state)) label->hide();
    if (state == Playback) m_speed->hide();
    RefreshVisibility(false);
}

void CStreamPlayStateBar::ClearStates()
{
    for (QLabel* label : {m_record, m_talk, m_sound, m_playback, m_speed}) label->hide();
    hide();
}

void CStreamPlayStateBar::SetPlaybackSpeed(int level)
{
    const bool isKnown = level >= -4 && level <= 4;
    m_speed->setText(isKnown ? (level < 0 ? "1/" : "") + QString::number(1 << qAbs(level)) + 'x' : QString());
    m_speed->setVisible(isKnown && m_playback->isVisible());
    UpdateGeometry();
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
    adjustSize();
    move(parentWidget()->width() - m_rightMargin - m_margin - width(), m_margin + m_topOffset);
}

bool CStreamPlayStateBar::IsEmpty() const
{
    return m_record->isHidden() && m_talk->isHidden() && m_sound->isHidden() && m_playback->isHidden()
        && m_speed->isHidden();
}

void CStreamPlayStateBar::RefreshVisibility(bool showWhenEmpty)
{
    if (!m_isEnabled) return hide();
    UpdateGeometry();
    setVisible(showWhenEmpty || !IsEmpty());
    emit signalSizeChange();
}
