#include "ui/AudioDection/AudioRecordTimer.h"
#include "ui_AudioRecordTimer.h"

namespace KestPlayWindow {

AudioRecordTimer::AudioRecordTimer(QWidget* parent) : QWidget(parent), m_ui(std::make_unique<Ui_AudioRecordTimer>())
{
    m_ui->setupUi(this);
    m_tick.setInterval(1000);
    connect(&m_tick, &QTimer::timeout, this, &AudioRecordTimer::Tick);
    hide();
}

AudioRecordTimer::~AudioRecordTimer() = default;

void AudioRecordTimer::Start()
{
    m_seconds = 0;
    ShowTime();
    show();
    m_tick.start();
}

void AudioRecordTimer::Stop()
{
    hide();
    m_tick.stop();
}

void AudioRecordTimer::Tick()
{
    const int longest = 3600;
    ++m_seconds;
    ShowTime();
    if (m_seconds >= longest) emit timeout();
}

void AudioRecordTimer::ShowTime()
{
    m_ui->labelTime->setText(
        QString("%1:%2").arg(m_seconds / 60, 2, 10, QChar('0')).arg(m_seconds % 60, 2, 10, QChar('0')));
}

} // namespace KestPlayWindow
