// What play windows ask of the camera when somebody draws on their picture.
#include "Featurix/JsonConfigApp.h"
#include "ui/PTZ/FunctionButtons.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui_PTZControlWnd.h"

static const char *const notSteered = "ControllingPTZFailed", *const notTracked = "ManualTrackingFailed";

void CPTZControlWnd::MouseModeChanged() { m_functions->ForgetMode(); }
// This and the setters below only show a state that came about elsewhere. In Qt setChecked emits
// toggled but not clicked.
void CPTZControlWnd::Set3DPositionState(bool on) { m_ui->m_pBtn3D->setChecked(on); }
void CPTZControlWnd::SetManualTrackState(bool on) { m_ui->m_pBtnManualTrack->setChecked(on); }
void CPTZControlWnd::SetManualPersonTrackState(bool on) { m_ui->m_pBtnManualPersonTrack->setChecked(on); }
void CPTZControlWnd::SetRegionalExposureState(bool on) { m_ui->m_pBtnRegionalExposure->setChecked(on); }
void CPTZControlWnd::SetRegionalFocusState(bool on) { m_ui->m_pBtnRegionalFocus->setChecked(on); }

// The panel notes the new state at once, the queue only after the camera has agreed. A linkage
// below 0 stays as it is, so a camera without a known status does not seem to have one.
void CPTZControlWnd::SetBallLinkState(bool on)
{
    const std::shared_ptr<PtzConnection> connection = m_control.Now();
    if (!connection) return;
    if (m_abilities.linkage >= 0) m_abilities.linkage = on;
    const auto link = [on](const PtzConnection& connection) {
        const bool isFree = connection.stream.SetLinkageStatus(false); // else one that is linked stays as it is
        // For linking only the second order counts, even if the release before it failed; for
        // unlinking the release is the result.
        return on ? connection.stream.SetLinkageStatus(true) : isFree;
    };
    // The answer's function holds its own share of the connection, so the queue and the failure
    // notice still belong to the camera that was asked, even if the panel has another by then.
    connection->Send(link, [=](bool isDone) {
        if (isDone) connection->queue.isDomeAlone = !on;
        else connection->ShowFailure(notSteered);
    });
}

// For orders that move this camera: rounds end first, or a patrol would go on against the new
// position. Orders that leave the position alone go to m_control.Adjust directly.
void CPTZControlWnd::Turn(PtzConnection::Call call, const char* failure)
{
    if (!m_control.GetCamera()) return;
    m_control.EndRounds();
    m_control.Turn(std::move(call), failure);
}

// True says only that the frame was handed on, not that the camera obeyed; a failure is told
// through notSteered. False means there was no frame, it was a stop, or 3D is not among the
// abilities.
bool CPTZControlWnd::Position3D(const tagKB3DPTZCONTROL* frame, bool stop)
{
    if (!frame || stop || !m_abilities.has3D) return false;
    // The frame is copied into the call, which may then outlive the caller's pointer.
    Turn([frame = *frame](const PtzConnection& connection) { return connection.stream.Control(&frame, false); },
        notSteered);
    return true;
}

void CPTZControlWnd::SelZoomIn(int xStart, int yStart, int xEnd, int yEnd)
{
    const NET_DVR_POINT_FRAME frame{xStart, yStart, xEnd, yEnd, 0};
    Turn([frame](const PtzConnection& connection) { return connection.stream.SelZoomIn(&frame); }, notSteered);
}

void CPTZControlWnd::ManualTrack(float xStart, float yStart, float xEnd, float yEnd, int type)
{
    const auto track = [=](const PtzConnection& connection) {
        return connection.stream.ManualTrack(xStart, yStart, xEnd, yEnd, type);
    };
    // With type 0 this camera turns itself, so its rounds end; with another type they are not
    // ended here.
    if (type) m_control.Adjust(track, notTracked); // another one turns
    else Turn(track, notTracked);
}

void CPTZControlWnd::ManualPersonTrack(float xStart, float yStart, float xEnd, float yEnd)
{
    Featurix::ManualPersonArmingTrack frame;
    frame.startX = xStart, frame.startY = yStart, frame.endX = xEnd, frame.endY = yEnd;
    const auto track = [frame](const PtzConnection& connection) {
        uint32_t error = 0;
        // User and channel come from the connection the call is given, not from whatever camera
        // the panel has at that moment.
        const kest7310::ICamera& camera = connection.camera;
        return Featurix::JsonConfigApp::setManualPersonTrack(frame, error, camera.GetUserID(0), camera.GetChannelNo());
    };
    Turn(track, notTracked);
}

void CPTZControlWnd::RegionalExposure(int xStart, int yStart, int xEnd, int yEnd)
{
    const auto expose = [=](const PtzConnection& connection) {
        return connection.stream.RegionalExposure(xStart, yStart, xEnd, yEnd);
    };
    // Exposure, like focus below, does not move the camera, so EndRounds is not called for it.
    m_control.Adjust(expose, notSteered);
}

void CPTZControlWnd::RegionalFocus(int xStart, int yStart, int xEnd, int yEnd)
{
    const auto focus = [=](const PtzConnection& connection) {
        return connection.stream.RegionalFocus(xStart, yStart, xEnd, yEnd);
    };
    m_control.Adjust(focus, notSteered);
}
