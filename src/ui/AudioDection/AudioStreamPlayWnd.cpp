#include "ui/AudioDection/AudioStreamPlayWnd.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/ShowInfo.h"
#include "PlayWindow/VideoSheet.h"
#include "controller/LiveView/AudioPlayController.h"
#include "ui/AudioDection/AudioRecordTimer.h"
#include "ui/AudioDection/AudioWaveWidget.h"
#include <QHBoxLayout>

namespace KestPlayWindow {

AudioStreamPlayWnd::AudioStreamPlayWnd(AudioPlayController& microphone, QWidget* parent)
    : QWidget(parent), m_microphone(microphone), m_wave(new CAudioWaveWidget(this))
{
    setStyleSheet(VideoSheet());
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_wave);
    connect(&microphone, &AudioPlayController::signalInsertDBPoint, m_wave, &CAudioWaveWidget::onDbCallBack);
    connect(
        &microphone, &AudioPlayController::SignalUpdateLiveViewState, this, &AudioStreamPlayWnd::onUpdatePreviewStat);
    hide();
}

void AudioStreamPlayWnd::Leave()
{
    hide();
    m_wave->ClearLevels();
    if (m_timer) m_timer->Stop();
}

void AudioStreamPlayWnd::onUpdatePreviewStat(const CLiveViewEvent& event)
{
    const kest7310::IElement* element = m_microphone.GetElement();
    if (!element) return Leave();
    show();
    if (event.GetState() == CLiveViewEvent::SoundNotPlayed)
        TellFailure(this, element->GetName(), tr("PlayError"), {event.GetFirstErrorCode(), event.GetSecondErrorCode()});
    if (!m_microphone.IsLocalRecording()) {
        if (m_timer) m_timer->Stop();
    } else if (event.GetState() == CLiveViewEvent::RecordStarted) {
        ShowRecordTimer();
    }
}

void AudioStreamPlayWnd::ShowRecordTimer()
{
    if (!m_timer) {
        m_timer = new AudioRecordTimer(this);
        connect(m_timer, &AudioRecordTimer::timeout, this, &AudioStreamPlayWnd::EndRecord);
        m_timer->ensurePolished(); // on large screens the sheet has another size
        PlaceRecordTimer();
    }
    m_timer->Start();
}

void AudioStreamPlayWnd::EndRecord()
{
    m_timer->Stop();
    m_microphone.TellRecordEnds(
        DescribeEnd(m_microphone.GetElement()->GetName(), QObject::tr("It has lasted an hour")));
    m_microphone.StopRecord();
}

void AudioStreamPlayWnd::PlaceRecordTimer()
{
    if (m_timer) m_timer->move(width() - 10 - m_timer->width(), height() - 50 - m_timer->height());
}

} // namespace KestPlayWindow
