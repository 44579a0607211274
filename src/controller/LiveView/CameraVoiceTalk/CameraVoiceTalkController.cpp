#include "controller/LiveView/CameraVoiceTalk/CameraVoiceTalkController.h"
#include "Device/DeviceKinds.h"
#include "Panelstore/Messages.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/OperationLog.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ShowInfo.h"
#include <QTimer>

using KestPlayWindow::VoiceIntercom;
using KestPlayWindow::WriteCameraLog;

template <>
QPointer<CCameraVoiceTalkController> KestGUIToolkit::CObjectSingleton<CCameraVoiceTalkController>::s_object{};

CCameraVoiceTalkController::CCameraVoiceTalkController(QObject* parent) : QObject(parent)
{
    KestPlayWindow::AwaitAtEnd([self = QPointer<CCameraVoiceTalkController>(this)] {
        if (self) self->Want(nullptr); // else the device would go on listening
        return !self || self->m_talks.empty();
    });
}

bool CCameraVoiceTalkController::IsTalkingWith(const kest7310::ICamera& camera, Kind kind) const
{
    return m_wanted && &m_wanted->camera == &camera && m_wanted->kind == kind;
}

static int FindOwnChannel(const kest7310::ICamera& camera, const kest7310::CameraDeviceData& device)
{
    const bool isNetworkCamera = device.ipVoiceStart && camera.GetChannelData().channelKind == device::networkCamera;
    return isNetworkCamera ? camera.GetChannelNo() - device.ipChannelStart + device.ipVoiceStart : 0;
}

CCameraVoiceTalkController::Talk CCameraVoiceTalkController::Describe(const kest7310::ICamera& camera, Kind kind,
    int voiceChannel, const std::string& cloudSession, QWidget* window, bool pausesDetection)
{
    kest7310::CameraDeviceData device = camera.GetDeviceData();
    device.password.clear();
    const int channel = kind == ToCamera ? FindOwnChannel(camera, device) : voiceChannel;
    return {camera, device, kind,
        {device.accessMode, camera.GetUserID(0), channel, camera.GetChannelNo(), device.deviceID, device.serialNo,
            cloudSession, pausesDetection},
        window};
}

bool CCameraVoiceTalkController::GoOn(const Talk& talk)
{
    const TalkPtr before = m_wanted;
    const auto isByDevice = [](const Talk& each) { // the cloud has a session for each picture
        return each.kind == ToDevice && each.place.accessMode != device::cloud;
    };
    if (!before || before->state != Talk::Open || &before->camera == &talk.camera || !isByDevice(*before)
        || !isByDevice(talk) || before->device.deviceID != talk.device.deviceID
        || before->place.userID != talk.place.userID // it ended with its login
        || before->place.voiceChannel != talk.place.voiceChannel)
        return false;
    const TalkPtr now = m_wanted = std::make_shared<Talk>(talk);
    now->intercom = std::exchange(before->intercom, nullptr);
    now->state = Talk::Open;
    std::replace(m_talks.begin(), m_talks.end(), before, now);
    WriteCameraLog(kest7310::OperationLogStruct::VoiceTalkStop, before->device, before->camera);
    WriteCameraLog(kest7310::OperationLogStruct::VoiceTalkStart, now->device, now->camera);
    Tell(*before, false);
    Tell(*now, true);
    return true;
}

void CCameraVoiceTalkController::StartVoiceTalk(const Talk& talk)
{
    Choose();
    if (GoOn(talk)) return;
    if (m_wanted && &m_wanted->camera != &talk.camera) TellEnd(*m_wanted, m_wanted->window);
    Want(std::make_shared<Talk>(talk));
}

void CCameraVoiceTalkController::StopVoiceTalk(const kest7310::ICamera& camera)
{
    if (m_wanted && &m_wanted->camera == &camera) Want(nullptr);
}

void CCameraVoiceTalkController::StopVoiceOfUser(kest7310::UserID userID)
{
    if (m_wanted && m_wanted->place.userID == userID) Want(nullptr);
}

void CCameraVoiceTalkController::OnSessionLost(const kest7310::ICamera& camera)
{
    if (!m_wanted || &m_wanted->camera != &camera) return;
    TellEnd(*m_wanted, m_wanted->window);
    Want(nullptr);
}

void CCameraVoiceTalkController::EndBehind(QWidget* cover)
{
    if (m_wanted) TellEnd(*m_wanted, cover);
    Want(nullptr);
}

void CCameraVoiceTalkController::TellEnd(const Talk& talk, QWidget* window)
{
    KestPlayWindow::ShowInfo(window, KestPlayWindow::About(talk.camera) + QObject::tr("The talk has ended"));
}

void CCameraVoiceTalkController::OnPreviewStops(const QWidget* window)
{
    if (m_wanted && m_wanted->window == window) Want(nullptr);
    for (const TalkPtr& talk : std::vector<TalkPtr>(m_talks))
        if (talk->window == window) OnEndTold(talk);
}

void CCameraVoiceTalkController::NotifyVoiceTalkException(const std::string& cameraID)
{
    for (const TalkPtr& talk : std::vector<TalkPtr>(m_talks)) {
        if (!talk->intercom || talk->place.accessMode != device::cloud || talk->camera.GetID() != cameraID) continue;
        if (m_wanted == talk) OnSessionLost(talk->camera); // it has ended by itself
        OnEndTold(talk);
    }
}

void CCameraVoiceTalkController::OnEndTold(const TalkPtr& talk)
{
    talk->isEndTold = true;
    if (talk->state == Talk::Stopped) OnClosed(talk);
}

bool CCameraVoiceTalkController::IsOpen(const kest7310::ICamera& camera) const
{
    return std::any_of(m_talks.begin(), m_talks.end(),
        [&](const TalkPtr& talk) { return talk->intercom && &talk->camera == &camera; });
}

void CCameraVoiceTalkController::Want(TalkPtr talk)
{
    m_wanted = std::move(talk);
    Proceed();
}

void CCameraVoiceTalkController::Proceed()
{
    for (const TalkPtr& talk : m_talks)
        if (talk != m_wanted && talk->state == Talk::Open) Close(talk);
    const auto isInTheWay = [this](const TalkPtr& talk) { // the same device may refuse a second one
        return talk->intercom || talk->device.deviceID == m_wanted->device.deviceID;
    };
    if (m_wanted && std::none_of(m_talks.begin(), m_talks.end(), isInTheWay)) Open();
}

void CCameraVoiceTalkController::Open()
{
    m_talks.push_back(m_wanted);
    KestPlayWindow::InBackground(
        this, [place = m_wanted->place] { return Intercom(VoiceIntercom::StartVoice(place)); },
        [this, talk = m_wanted](const Intercom& intercom) { OnOpened(talk, intercom); });
}

void CCameraVoiceTalkController::OnOpened(const TalkPtr& talk, const Intercom& intercom)
{
    const Fundo::Error::ErrorCode error = Fundo::Error::GetLastError();
    const bool isMissed = !intercom && m_wanted == talk;
    talk->intercom = intercom;
    talk->state = Talk::Open;
    if (!intercom) m_talks.erase(std::find(m_talks.begin(), m_talks.end(), talk));
    if (isMissed) m_wanted.reset();
    Proceed(); // nobody may want it any more
    if (intercom) WriteCameraLog(kest7310::OperationLogStruct::VoiceTalkStart, talk->device, talk->camera);
    if (isMissed)
        KestPlayWindow::TellFailure(talk->window, talk->camera.GetName(), tr("FailedToEnableVoiceTalk"), error);
    Tell(*talk, bool(intercom));
    if (isMissed)
        emit SignalVoiceTalkFailed(Panelstore::CErrorInfoMgr::GetErrorInfoByCode(error.module, error.code),
            QString::fromStdString(talk->camera.GetName()), tr("FailedToEnableVoiceTalk"));
}

void CCameraVoiceTalkController::Close(const TalkPtr& talk)
{
    talk->state = Talk::Stopping;
    KestPlayWindow::InBackground(
        this, [intercom = talk->intercom] { return intercom->StopVoice(); },
        [this, talk](bool isStopped) { OnStopped(talk, isStopped); });
    const int patienceMs = 6000; // longer than one that refuses is asked: a silent one holds up nobody
    QTimer::singleShot(patienceMs, this, [this, talk] { OnStopped(talk, false); });
}

void CCameraVoiceTalkController::OnStopped(const TalkPtr& talk, bool isStopped)
{
    if (std::exchange(talk->state, Talk::Stopped) == Talk::Stopped) return; // by its answer, or without
    if (!isStopped)
        KestPlayWindow::Messages()->ShowInfoAtRightBottomANDAddEvent(KestPlayWindow::PlainText(talk->camera.GetName())
                + ": " + tr("The device did not end the talk and may still be listening"),
            talk->window);
    if (talk->place.accessMode != device::cloud || talk->isEndTold) return OnClosed(talk);
    const int patienceMs = 1000; // with the cloud, which tells the end
    QTimer::singleShot(patienceMs, this, [this, talk] { OnClosed(talk); });
}

void CCameraVoiceTalkController::OnClosed(const TalkPtr& talk)
{
    const auto found = std::find(m_talks.begin(), m_talks.end(), talk);
    if (found == m_talks.end()) return; // the cloud has told it
    m_talks.erase(found);
    Proceed();
    WriteCameraLog(kest7310::OperationLogStruct::VoiceTalkStop, talk->device, talk->camera);
    Tell(*talk, false);
}

void CCameraVoiceTalkController::Tell(const Talk& talk, bool isOpen)
{
    const std::string cameraID = talk.camera.GetID();
    switch (talk.kind) {
    case ToDevice: emit SignalCameraVoiceTalkStateChanged(cameraID, isOpen); break;
    case ToCamera: emit SignalIPCameraVoiceTalkStateChanged(cameraID, isOpen); break;
    case BesideCamera: emit SignalAnalogChannelVoiceTalkStateChanged(cameraID, isOpen); break;
    }
}
