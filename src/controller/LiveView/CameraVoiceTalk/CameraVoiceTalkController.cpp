#include "controller/LiveView/CameraVoiceTalk/CameraVoiceTalkController.h"
#include "Device/DeviceKinds.h"
#include "Panelstore/Messages.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/OperationLog.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ShowInfo.h"
#include <QApplication>
#include <QDeadlineTimer>
#include <QEventLoop>

using KestPlayWindow::VoiceIntercom;
using KestPlayWindow::WriteCameraLog;

template <>
QPointer<CCameraVoiceTalkController> KestGUIToolkit::CObjectSingleton<CCameraVoiceTalkController>::s_object{};

CCameraVoiceTalkController::CCameraVoiceTalkController(QObject* parent) : QObject(parent)
{
    m_cloudEnd.setSingleShot(true);
    m_cloudEnd.setInterval(1000);
    connect(&m_cloudEnd, &QTimer::timeout, this, &CCameraVoiceTalkController::OnClosed);
    connect(qApp, &QCoreApplication::aboutToQuit, this, &CCameraVoiceTalkController::EndWithProgram);
}

bool CCameraVoiceTalkController::IsTalkingWith(const kest7310::ICamera& camera, Kind kind) const
{
    return m_wanted && &m_wanted->camera == &camera && m_wanted->kind == kind;
}

void CCameraVoiceTalkController::StartVoiceTalk(const Talk& talk)
{
    Choose();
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
    const QString name = KestPlayWindow::PlainText(talk.camera.GetName());
    KestPlayWindow::ShowInfo(window, name + ": " + QObject::tr("The talk has ended"));
}

void CCameraVoiceTalkController::OnPreviewStops(const QWidget* window)
{
    if (m_wanted && m_wanted->window == window) Want(nullptr);
    if (m_present && m_present->window == window) OnEndTold();
}

void CCameraVoiceTalkController::NotifyVoiceTalkException(const std::string& cameraID)
{
    if (!m_intercom || m_present->place.accessMode != device::cloud || m_present->camera.GetID() != cameraID) return;
    if (m_wanted == m_present) OnSessionLost(m_present->camera); // it has ended by itself
    OnEndTold();
}

void CCameraVoiceTalkController::OnEndTold()
{
    m_present->isEndTold = true;
    if (m_cloudEnd.isActive()) OnClosed();
}

void CCameraVoiceTalkController::Want(std::shared_ptr<Talk> talk)
{
    m_wanted = std::move(talk);
    Proceed();
}

void CCameraVoiceTalkController::Proceed()
{
    if (m_isAsking || m_wanted == m_present) return;
    m_isAsking = true;
    if (m_present) Close();
    else Open();
}

void CCameraVoiceTalkController::Open()
{
    m_present = m_wanted;
    KestPlayWindow::InBackground(
        this, [place = m_present->place] { return Intercom(VoiceIntercom::StartVoice(place)); },
        [this](const Intercom& intercom) { OnOpened(intercom); });
}

void CCameraVoiceTalkController::OnOpened(const Intercom& intercom)
{
    const Fundo::Error::ErrorCode error = Fundo::Error::GetLastError();
    const std::shared_ptr<Talk> talk = m_present;
    const bool isMissed = !intercom && m_wanted == talk;
    m_isAsking = false;
    m_intercom = intercom;
    if (!intercom) m_present.reset();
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

void CCameraVoiceTalkController::Close()
{
    KestPlayWindow::InBackground(
        this, [intercom = m_intercom] { return intercom->StopVoice(); },
        [this](bool isClosed) {
            if (!isClosed)
                KestPlayWindow::Messages()->ShowInfoAtRightBottomANDAddEvent(
                    KestPlayWindow::PlainText(m_present->camera.GetName()) + ": "
                        + tr("The device did not end the talk and may still be listening"),
                    m_present->window);
            if (m_present->place.accessMode == device::cloud && !m_present->isEndTold) m_cloudEnd.start();
            else OnClosed();
        });
}

void CCameraVoiceTalkController::OnClosed()
{
    m_cloudEnd.stop();
    m_isAsking = false;
    m_intercom.reset();
    const std::shared_ptr<Talk> talk = std::exchange(m_present, nullptr);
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

void CCameraVoiceTalkController::EndWithProgram() // else the device would go on listening
{
    Want(nullptr);
    for (const QDeadlineTimer patience(1000); m_present && !patience.hasExpired();) {
        QEventLoop wait;
        QTimer::singleShot(10, &wait, &QEventLoop::quit);
        wait.exec();
    }
}
