#include "controller/LiveView/AudioPlayController.h"
#include "Device/Errors.h"
#include "PlayWindow/OperationLog.h"
#include "PlayWindow/ShowInfo.h"

namespace OperationLogStruct = kest7310::OperationLogStruct;
using KestPlayWindow::CLiveViewEvent;

static const float loudest = 0xFFFF;

// What live pictures would tell, by the microphone's status.
static const std::initializer_list<int32_t> events[] = {{CLiveViewEvent::Started}, {CLiveViewEvent::Stopped},
    {CLiveViewEvent::RecordStarted}, {CLiveViewEvent::RecordFileWritten, CLiveViewEvent::RecordStopped}, {},
    {CLiveViewEvent::DiskFull, CLiveViewEvent::RecordFileWritten, CLiveViewEvent::RecordStopped},
    {CLiveViewEvent::DiskFull}, // a file is lost
    {CLiveViewEvent::Lost}, {CLiveViewEvent::ConnectFailed, CLiveViewEvent::Stopped},
    {CLiveViewEvent::Playing, CLiveViewEvent::SoundOpened}, {CLiveViewEvent::SoundNotPlayed}};

AudioPlayController::AudioPlayController(QWidget* parent, CLiveViewControllerPlugin* plugin)
    : PreviewController(parent, nullptr, m_noPicture, plugin),
      m_levels([this](float level) { emit signalInsertDBPoint(level); }, nullptr)
{
    m_microphone.RegisterObserver(this);
    m_microphone.RegistDBCallback(
        [](float* level, void* self) { static_cast<AudioPlayController*>(self)->m_levels.Post(*level); }, this);
}

AudioPlayController::~AudioPlayController()
{
    StopLiveView();
    m_microphone.RegistDBCallback(nullptr, nullptr);
    m_microphone.AsyncUnregisterObserver(this);
}

bool AudioPlayController::StartLiveView(const std::string& elementID, int, bool)
{
    auto* input = dynamic_cast<kest7310::IAudioInput*>(FindElement(elementID));
    if (!input) {
        TellRefusal(device::noMicrophone);
        return false;
    }
    StopLiveView();
    m_microphone.SetParam(input);
    m_notices.Begin();
    m_levels.Begin();
    if (!m_microphone.StartAudioPreview()) {
        const Fundo::Error::ErrorCode error = Fundo::Error::GetLastError();
        m_microphone.SetParam(nullptr);
        TellRefusal(error);
        return false;
    }
    m_isHeard = m_isHeard || SetVolume(m_volume);
    KestPlayWindow::WriteElementLog(OperationLogStruct::LiveViewStart, kest7310::LocalLog::AudioInput, *input);
    return true;
}

void AudioPlayController::StopLiveView()
{
    const kest7310::IAudioInput* input = m_microphone.GetIAudioInput();
    if (!input) return;
    LeaveRecord();
    m_microphone.StopAudioPreview();
    m_notices.Begin(); // what it has told last comes too late
    m_levels.Begin();
    m_isPlaying = false;
    m_microphone.SetParam(nullptr);
    KestPlayWindow::WriteElementLog(OperationLogStruct::LiveViewStop, kest7310::LocalLog::AudioInput, *input);
}

void AudioPlayController::UpdateAudioPreviewState(const Status& status)
{
    if (status.status >= std::size(events)) return;
    Notice notice;
    notice.elementID = status.elementID;
    notice.text = status.text;
    notice.error = status.error;
    for (const int32_t event : events[status.status]) {
        notice.type = event;
        UpdatePreviewState(notice);
    }
}

void AudioPlayController::OnUpdateLiveViewState(const CLiveViewEvent& eventLiveView)
{
    if (eventLiveView.GetState() == CLiveViewEvent::ConnectFailed) StopLiveView(); // nothing runs any more
    PreviewController::OnUpdateLiveViewState(eventLiveView);
}

bool AudioPlayController::OpenSound()
{
    const kest7310::IElement* element = GetElement();
    if (!element) return false;
    if (!SetVolume(m_volume)) {
        KestPlayWindow::TellFailure(m_parent, *element, QObject::tr("OpeningSoundFailed"));
        return false;
    }
    m_isHeard = true;
    TellSound(CLiveViewEvent::SoundOpened);
    return true;
}

void AudioPlayController::CloseSound()
{
    if (!GetElement() || !m_microphone.SetVolume(0)) return;
    m_isHeard = false;
    TellSound(CLiveViewEvent::SoundClosed);
}

void AudioPlayController::TellSound(int32_t state)
{
    emit SignalUpdateLiveViewState(CLiveViewEvent(state, m_microphone.GetIAudioInput()->GetID()));
}

uint16_t AudioPlayController::GetVolume() const { return uint16_t(m_microphone.GetVolume() * loudest); }

bool AudioPlayController::SetVolume(uint16_t volume)
{
    m_volume = volume;
    return m_microphone.SetVolume(float(volume) / loudest);
}
