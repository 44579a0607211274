// What the mouse can do in the picture, chosen with buttons, and what play windows then ask of the camera.
#include "Device/Errors.h"
#include "Device/DeviceKinds.h"
#include "Featurix/JsonConfigApp.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui_PTZControlWnd.h"

using kest7310::CameraDeviceData;
using KestPlayWindow::CPTZCfgManager;

static bool IsCloud(const CameraDeviceData& device) { return device.accessMode == device::cloud; }
static bool HasNoRegions(const CameraDeviceData& device) { return device.category == kest7310::Device::NoRegion; }

static constexpr struct PtzMode {
    const char* button;
    const char* tip;
    void (CPTZControlWnd::*opens)(bool);               // the play window does it, and answers with the state
    bool (*isRefused)(const CameraDeviceData& device); // without asking; null: never
    int question;                                      // task that tells whether the camera can do it; -1: none
} modes[] = {
    {"m_pBtn3D", "3DPositioning", &CPTZControlWnd::SignalOpen3DPos, IsCloud, -1},
    {"m_pBtnManualTrack", "ManualTracking", &CPTZControlWnd::SignalOpenManualTrack, IsCloud, -1},
    {"m_pBtnManualPersonTrack", "MonitorTheTrackingOZvmKmj", &CPTZControlWnd::signalOpenManualPersonTrack, nullptr,
        CPTZCfgManager::ManualPersonTrack},
    {"m_pBtnRegionalExposure", "RegionalExposure", &CPTZControlWnd::SignalOpenRegionalExposure, HasNoRegions,
        CPTZCfgManager::RegionalExposure},
    {"m_pBtnRegionalFocus", "RegionalFocus", &CPTZControlWnd::SignalOpenRegionalFocus, HasNoRegions,
        CPTZCfgManager::RegionalFocus},
};

static const char *const failed = "ControllingPTZFailed", *const notTracked = "ManualTrackingFailed";

void CPTZControlWnd::ConnectModes()
{
    for (const PtzMode& mode : modes) {
        auto* button = findChild<QPushButton*>(mode.button);
        button->setToolTip(tr(mode.tip));
        button->setFocusPolicy(Qt::TabFocus);
        connect(button, &QPushButton::clicked, this, [this, button, mode](bool on) {
            m_question = -1;
            const auto& binding = m_control.GetLink().Now();
            if (!on || !binding) return emit(this->*mode.opens)(false);
            button->setChecked(false); // until it is done
            if (mode.isRefused && mode.isRefused(binding->device)) {
                Fundo::Error::SetLastError(device::neverSupported);
                return binding->ShowFailure(failed);
            }
            if (mode.question < 0) return emit(this->*mode.opens)(true);
            m_question = mode.question;
            m_tasks.Post(CPTZCfgManager::Task(m_question));
        });
    }
    connect(&m_tasks, &CPTZCfgManager::signalSetManualPersonTrackFinished, this,
        [this](bool isPossible, const QString& reason) {
            OpenMode(CPTZCfgManager::ManualPersonTrack, isPossible, reason);
        });
    connect(&m_tasks, &CPTZCfgManager::signalSetRegionalExposureFinished, this,
        [this](bool isPossible) { OpenMode(CPTZCfgManager::RegionalExposure, isPossible, {}); });
    connect(&m_tasks, &CPTZCfgManager::signalRegionalFocusFinished, this,
        [this](bool isPossible) { OpenMode(CPTZCfgManager::RegionalFocus, isPossible, {}); });
}

void CPTZControlWnd::OpenMode(CPTZCfgManager::Task question, bool isPossible, const QString& reason)
{
    if (std::exchange(m_question, -1) != question) return; // something else was chosen since
    if (!isPossible && reason.isEmpty()) return m_control.GetLink().Now()->ShowFailure(failed);
    if (!isPossible) return Tell(reason);
    for (const PtzMode& mode : modes)
        if (mode.question == question) emit(this->*mode.opens)(true);
}

void CPTZControlWnd::CloseModes()
{
    m_question = -1;
    for (const PtzMode& mode : modes) findChild<QPushButton*>(mode.button)->setChecked(false);
}

void CPTZControlWnd::Set3DPositionState(bool on) { m_ui->m_pBtn3D->setChecked(on); }
void CPTZControlWnd::SetManualTrackState(bool on) { m_ui->m_pBtnManualTrack->setChecked(on); }
void CPTZControlWnd::SetManualPersonTrackState(bool on) { m_ui->m_pBtnManualPersonTrack->setChecked(on); }
void CPTZControlWnd::SetRegionalExposureState(bool on) { m_ui->m_pBtnRegionalExposure->setChecked(on); }
void CPTZControlWnd::SetRegionalFocusState(bool on) { m_ui->m_pBtnRegionalFocus->setChecked(on); }

void CPTZControlWnd::Turn(PtzBinding::Call call, const char* failure)
{
    if (!m_control.GetCamera()) return;
    StopRunningActions();
    m_control.Turn(std::move(call), failure);
}

bool CPTZControlWnd::Position3D(const tagKB3DPTZCONTROL* frame, bool stop)
{
    if (!frame || stop || !m_abilities.has3D) return false;
    Turn([frame = *frame](const PtzBinding& binding) { return binding.stream.Control(&frame, false); }, failed);
    return true;
}

void CPTZControlWnd::SelZoomIn(int xStart, int yStart, int xEnd, int yEnd)
{
    const NET_DVR_POINT_FRAME frame{xStart, yStart, xEnd, yEnd, 0};
    Turn([frame](const PtzBinding& binding) { return binding.stream.SelZoomIn(&frame); }, failed);
}

void CPTZControlWnd::ManualTrack(float xStart, float yStart, float xEnd, float yEnd, int type)
{
    const auto track = [=](const PtzBinding& binding) {
        return binding.stream.ManualTrack(xStart, yStart, xEnd, yEnd, type);
    };
    if (type) m_control.Adjust(track, notTracked); // another one turns
    else Turn(track, notTracked);
}

void CPTZControlWnd::ManualPersonTrack(float xStart, float yStart, float xEnd, float yEnd)
{
    Featurix::ManualPersonArmingTrack frame;
    frame.startX = xStart, frame.startY = yStart, frame.endX = xEnd, frame.endY = yEnd;
    const auto track = [frame](const PtzBinding& binding) {
        uint32_t error = 0;
        const kest7310::ICamera& camera = binding.camera;
        return Featurix::JsonConfigApp::setManualPersonTrack(frame, error, camera.GetUserID(0), camera.GetChannelNo());
    };
    Turn(track, notTracked);
}

void CPTZControlWnd::RegionalExposure(int xStart, int yStart, int xEnd, int yEnd)
{
    const auto expose = [=](const PtzBinding& binding) {
        return binding.stream.RegionalExposure(xStart, yStart, xEnd, yEnd);
    };
    m_control.Adjust(expose, failed);
}

void CPTZControlWnd::RegionalFocus(int xStart, int yStart, int xEnd, int yEnd)
{
    const auto focus = [=](const PtzBinding& binding) {
        return binding.stream.RegionalFocus(xStart, yStart, xEnd, yEnd);
    };
    m_control.Adjust(focus, failed);
}
