#include "ui/LiveView/Pane/PaneDetector.h"
#include "Device/DeviceBlock.h"
#include "Device/DeviceKinds.h"
#include "Device/Errors.h"
#include "Featurix/JsonConfigApp.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/OneByOne.h"
#include "PlayWindow/ShowInfo.h"
#include "QXNetSDK/QXNetSDK.h"
#include "controller/LiveView/LiveViewController.h"

using KestPlayWindow::CLiveViewEvent;
using Menu = CLiveViewMenuMgr;
using Preview = CLiveViewController;

struct PaneDetector::Mark {
    Menu::LiveViewActionType entry;
    bool isShownAtFirst;
    bool (*show)(Preview& preview, bool on);
};
const PaneDetector::Mark PaneDetector::s_marks[] = {
    {Menu::FireRegion, true, [](Preview& preview, bool on) { return preview.SetFirePointInfo(1, on); }},
    {Menu::HottestPlace, true, [](Preview& preview, bool on) { return preview.SetFirePointInfo(4, on); }},
    {Menu::FireTarget, true, [](Preview& preview, bool on) { return preview.SetFirePointInfo(8, on); }},
    {Menu::ShieldedArea, false, [](Preview& preview, bool on) { return preview.SetEnableShowShieldedArea(on); }},
    {Menu::ExhaustGas, false, [](Preview& preview, bool on) { return preview.SetEnableShowWasteGasInfo(on); }},
};

PaneDetector::PaneDetector(PlayPane& pane) : PanePart(pane)
{
    connect(pane.ui.preview, &Preview::SignalUpdateLiveViewState, this, [this](const CLiveViewEvent& event) {
        if (event.GetState() == CLiveViewEvent::Lost && m_changed.contains(Menu::ExhaustGas))
            Act(Menu::ExhaustGas, {}); // what was measured before must not lie over the next picture
        const int dashboards = 1, withoutEntry = 2;
        if (event.GetState() == CLiveViewEvent::Restored && m_pane.ui.liveMenu->GetWindowType() != dashboards)
            m_pane.ui.preview->SetFirePointInfo(withoutEntry, false); // nobody could switch this mark off
    });
}

bool PaneDetector::IsShown(const Mark& mark) const { return mark.isShownAtFirst != m_changed.contains(mark.entry); }

void PaneDetector::PreviewStarted(const kest7310::ICamera&) // another stream of the same camera
{
    for (const Mark& mark : s_marks)
        if (m_changed.contains(mark.entry)) mark.show(*m_pane.ui.preview, IsShown(mark));
}

void PaneDetector::FindRefused(const kest7310::ICamera&, QSet<int>& entries)
{
    const bool isShown = m_changed.contains(Menu::ExhaustGas); // and stays so
    if (!m_pane.ui.preview->SetEnableShowWasteGasInfo(isShown) && Fundo::Error::GetLastError() == device::notSupported)
        entries += Menu::ExhaustGas;
}

void PaneDetector::MenuOpens(const kest7310::ICamera&)
{
    for (const Mark& mark : s_marks) m_pane.ui.liveMenu->SetMarkState(mark.entry, IsShown(mark));
}

bool PaneDetector::Act(int entry, const EntryDetails&)
{
    const kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
    const auto* mark =
        std::find_if(std::begin(s_marks), std::end(s_marks), [entry](const Mark& each) { return each.entry == entry; });
    const bool isMark = mark != std::end(s_marks);
    if (!isMark && entry != Menu::CancelAlarm) return false;
    if (camera && isMark) Switch(*mark, *camera);
    else if (camera) CancelAlarm(*camera);
    return true;
}

void PaneDetector::Switch(const Mark& mark, const kest7310::ICamera& camera)
{
    if (!mark.show(*m_pane.ui.preview, !IsShown(mark)))
        KestPlayWindow::TellFailure(m_pane.Frame(), camera, m_pane.Text("OperationFailed"));
    else if (!m_changed.remove(mark.entry)) m_changed += mark.entry;
    m_pane.ui.liveMenu->SetMarkState(mark.entry, IsShown(mark)); // a click has checked it already
}

static bool ClearAlarm(int login, int sdkChannel, bool all) // waits for the device
{
    uint32_t error = 0;
    Featurix::DetectorSilenceCap ability;
    if (!Featurix::JsonConfigApp::GetDetectorSilenceCap(ability, error, login)) return false;
    const int everyChannel = -1;
    const int channel = all ? everyChannel : NET_DVR_SDKChannelToKorva(login, sdkChannel, true);
    if (!all && channel == everyChannel) { // the translation has failed: other alarms must go on
        device::ReportFailure("NET_DVR_SDKChannelToKorva");
        return false;
    }
    Featurix::DetectorSilence silence;
    silence.command = "clearAlarm";
    Featurix::JsonStatus status;
    return Featurix::JsonConfigApp::SetDetectorSilence(status, silence, error, login, 1, channel);
}

void PaneDetector::CancelAlarm(const kest7310::ICamera& camera)
{
    const bool isOneDetector = device::IsSingleCamera(camera.GetDeviceData().modelCode); // whatever its channels
    KestPlayWindow::InBackground(this,
        KestPlayWindow::OneByOne(camera.GetID(),
            [login = camera.GetUserID(0), channel = camera.GetChannelData().sdkChannel, isOneDetector] {
                return ClearAlarm(login, channel, isOneDetector);
            }),
        [this, &camera](bool isDone) {
            if (!isDone) KestPlayWindow::TellFailure(m_pane.Frame(), camera, m_pane.Text("OperationFailed"));
        });
}
