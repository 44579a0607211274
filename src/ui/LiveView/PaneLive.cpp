/*
 * Starts and ends the live preview of a window and turns the preview's events into title, tips,
 * states and notices. OnUpdate looks up the camera of an event and Show picks the case; starts and
 * ends go on to the other parts through PaneBody::Each, with lambdas that answer false so that no
 * part stops the round. m_wanted names the camera that the window is meant to show, even while it
 * fails or waits for the user, and ContinuePlay and StopCamera go by it. EndPicture clears it, so
 * it has to be set after StopPreview, not before.
 */
#include "ui/LiveView/PaneLive.h"
#include "Linkspan/Linkspan.h"
#include "Panelstore/Panelstore.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/PaneBody.h"
#include "ui/LiveView/PaneCover.h"
#include "ui/LiveView/PaneHover.h"
#include "ui/LiveView/StreamPlayStateBar.h"
#include <QLabel>

using KestPlayWindow::CLiveViewEvent;
using Panelstore::CErrorInfoMgr;

static const int fittingStream = 100;

static void AddEvent(const kest7310::ICamera& camera, const QString& text) // to the host's list
{
    KestPlayWindow::Messages()->ShowEventInformation(QString::fromStdString(camera.GetName()) + ' ' + text);
}

PaneLive::PaneLive(PlayPane& pane, const PaneBody& body, PaneHover& hover, PaneCover& cover)
    : PanePart(pane), m_body(body), m_hover(hover), m_cover(cover)
{
    // A cycle steps to its next camera without StopPreview, so the end of the old picture is told
    // to the parts from here.
    QObject::connect(pane.ui.preview, &CLiveViewController::SignalCycleSteps, pane.Frame(), [this] { EndPicture(); });
}

bool PaneLive::Event(QEvent* event)
{
    if (event->type() == QEvent::Paint && m_pane.ui.preview->IsPlaying()) m_pane.ui.preview->RefreshPlay();
    return false;
}

bool PaneLive::StartPreview(const std::string& cameraID, int streamType)
{
    const int liveView = 1;
    CLiveViewController* preview = m_pane.ui.preview;
    auto* rights = KestGUIToolkit::CObjectSingleton<Panelstore::CPermissionManager>::Instance();
    const kest7310::ICamera* camera = preview->FindCamera(cameraID);
    // The right is checked before anything is stopped, so a refusal leaves a running picture
    // alone.
    if (!rights->verityResPermission(2, liveView, cameraID, m_pane.Frame(), Panelstore::NotShow)) {
        ShowRefusal(m_pane.Text("TheUserHasNoPermission"), camera);
        return false;
    }
    // An unknown camera stops nothing here, and StartLiveView decides what to answer.
    if (camera) {
        StopPreview();
        m_wanted = camera->GetID();
    }
    return preview->StartLiveView(cameraID, streamType, false);
}

bool PaneLive::StartCycle(const std::vector<std::string>& cameraIDs, const std::vector<int>& streamTypes, int seconds)
{
    if (m_pane.ui.preview->StartCycle(cameraIDs, streamTypes, seconds)) return true;
    ShowRefusal(m_pane.Text("TheUserHasNoPermission"), nullptr);
    return false;
}

void PaneLive::EndPicture()
{
    // The parts are told only if there is a live or past picture to end. The cover and m_wanted
    // are cleared in either case.
    if (m_pane.ui.preview->GetPreviewCamera() || m_pane.showsPast)
        m_body.Each([](PanePart& part) {
            part.PreviewStops();
            return false;
        });
    m_cover.Clear();
    m_wanted.clear();
}

void PaneLive::StopPreview()
{
    // The parts must hear of the end while the preview still has its camera and port, which
    // PaneFisheye uses to close its views.
    EndPicture();
    m_pane.ui.preview->StopLiveView();
}

void PaneLive::StopCamera(const std::string& cameraID)
{
    CLiveViewController* preview = m_pane.ui.preview;
    // In a cycle only this camera is taken out, and the preview stops if RemoveCamera answers
    // false. Otherwise the preview stops only if this is the wanted camera, even one that has not
    // come to play.
    if (preview->IsCycling() ? !preview->RemoveCamera(cameraID) : m_wanted == cameraID) StopPreview();
}

void PaneLive::StopByUser()
{
    // What covers a picture that plays concerns the past.
    if (m_cover.IsShown() && m_pane.ui.preview->IsPlaying() && !m_pane.showsPast) return m_cover.Clear();
    StopPreview();
    // Select may lead to the end of the window, so the guard is made before it and asked after it.
    const QPointer<QFrame> window = m_pane.Frame();
    m_hover.Select();
    if (window) m_pane.ClosedByUser();
}

bool PaneLive::Act(int entry, int, unsigned)
{
    if (entry != CLiveViewMenuMgr::StopLiveView) return false;
    StopByUser();
    return true;
}

void PaneLive::ContinuePlay()
{
    if (!m_wanted.empty()) StartPreview(std::string(m_wanted), fittingStream); // which clears it first
}

void PaneLive::ShowStartFailure(const device::Error& error)
{
    const QString reason = CErrorInfoMgr::GetErrorInfoByCode(error.module, error.code);
    if (error == device::noCamera) return ShowRefusal(reason, nullptr);
    ShowRefusal(QObject::tr("LiveViewFailed") + ". " + reason, m_pane.ui.preview->FindCamera(m_wanted));
}

// While a preview has a camera, its title and picture stay and the text appears only as a short
// notice. In an idle window the title names the refused camera and the cover shows the text.
void PaneLive::ShowRefusal(const QString& text, const kest7310::ICamera* camera)
{
    const QString name = camera ? QString::fromStdString(camera->GetName()) : QString();
    if (m_pane.ui.preview->GetPreviewCamera()) // it tells about itself in the window
        return KestPlayWindow::showInfo(m_pane.Frame(), camera ? name + ": " + text : text);
    m_pane.ui.title->ClearText();
    m_pane.ui.title->SetTitleText(name);
    if (camera) AddEvent(*camera, text);
    m_cover.ShowTip(text);
}

void PaneLive::OnUpdate(const CLiveViewEvent& event)
{
    kest7310::ICamera* camera = m_pane.ui.preview->FindCamera(event.GetCameraID());
    // The camera may be unknown to the host by now. News of its stream is then dropped, and any
    // other event is shown as an end without a camera.
    if (!camera) {
        if (event.GetState() != CLiveViewEvent::StreamInfoChanged) ShowEnd(nullptr);
        return;
    }
    // Show may lead to the end of the window, and m_pane must not be used after that.
    const QPointer<QFrame> window = m_pane.Frame();
    Show(event, *camera);
    if (window) m_pane.LiveViewChanged(event);
}

void PaneLive::Show(const CLiveViewEvent& event, kest7310::ICamera& camera)
{
    const PaneWidgets& ui = m_pane.ui;
    const QString reason = CErrorInfoMgr::GetErrorInfoByCode(event.GetFirstErrorCode(), event.GetSecondErrorCode());
    const auto tell = [&](const char* key) { KestPlayWindow::showInfo(m_pane.Frame(), m_pane.Text(key) + reason); };
    switch (event.GetState()) {
    case CLiveViewEvent::Started: return ShowStart(camera);
    case CLiveViewEvent::Stopped: return ShowEnd(&camera);
    case CLiveViewEvent::Lost:
    case CLiveViewEvent::ConnectFailed: return ShowFailure(event, camera);
    case CLiveViewEvent::Playing:
        // ShowNoPicture turns the updates on again.
        ui.live->setUpdatesEnabled(false); // the preview draws there
        return m_cover.Clear();
    case CLiveViewEvent::PictureSizeKnown: return m_hover.UpdateDisplayRect();
    case CLiveViewEvent::StreamInfoChanged:
        // While the past is shown or sought, the title does not belong to the live stream.
        if (m_pane.showsPast || m_pane.seeksPast) return;
        return ui.title->SetStreamInfo(event.GetValueBlock(), true, ui.preview->GetLastStreamType());
    case CLiveViewEvent::RecordStarted:
    case CLiveViewEvent::RecordStopped:
    case CLiveViewEvent::SoundOpened:
    case CLiveViewEvent::SoundClosed: return ShowStates();
    case CLiveViewEvent::StreamKeyWrong:
    case CLiveViewEvent::StreamKeyNeeded: return AskForKey(camera, event.GetState() == CLiveViewEvent::StreamKeyWrong);
    case CLiveViewEvent::TwoWayAudioFailed: return tell("Two-wayAudioError");
    case CLiveViewEvent::PTZException: return tell("PTZException");
    case CLiveViewEvent::PTZFailed: return tell("ControllingPTZFailed");
    case CLiveViewEvent::RestartRequested:
        // The request is passed over if its value is zero or if cameras take turns.
        if (event.GetValue() && !ui.preview->IsCycling()) StartPreview(camera.GetID(), fittingStream);
        return;
    case CLiveViewEvent::TimeLimitReached: return ShowCloudLimitNotice(camera, event.GetValue());
    }
}

void PaneLive::ShowStates()
{
    if (m_pane.showsPast) return;
    m_hover.SetState(CStreamPlayStateBar::ManualRecord, m_pane.ui.preview->IsLocalRecording());
    m_hover.SetState(CStreamPlayStateBar::Sound, m_pane.ui.preview->IsSoundOpen());
}

void PaneLive::ShowStart(const kest7310::ICamera& camera)
{
    // In a cycle StartPreview is not called for each camera, and EndPicture has cleared the name
    // at the last step.
    m_wanted = camera.GetID(); // it may have its turn
    m_body.Each([&camera](PanePart& part) {
        part.PreviewStarted(camera);
        return false;
    });
    m_pane.ui.title->ClearText();
    m_pane.ui.title->SetTitleText(QString::fromStdString(camera.GetName()));
    ShowNoPicture();
}

void PaneLive::ShowEnd(const kest7310::ICamera* camera)
{
    if (m_pane.ui.preview->GetPreviewCamera()) return; // the next one runs already
    m_body.Each([camera](PanePart& part) {
        part.PreviewEnded(camera);
        return false;
    });
    if (!m_cover.IsShown() && !m_pane.showsPast) m_pane.ui.title->ClearText(); // else it tells of whom
    ShowNoPicture();
}

// With updates on again the label paints itself, which covers the last picture that the preview
// has drawn there.
void PaneLive::ShowNoPicture() // an old one must not look live
{
    m_pane.ui.live->setUpdatesEnabled(true);
    m_hover.UpdateDisplayRect();
    m_hover.ShowHoverControls();
}

void PaneLive::ShowFailure(const CLiveViewEvent& event, kest7310::ICamera& camera)
{
    if (!m_pane.ui.preview->GetPreviewCamera()) return; // another stream was tried and refused, as the window tells
    const device::Error error{event.GetFirstErrorCode(), event.GetSecondErrorCode()};
    const bool isLost = event.GetState() == CLiveViewEvent::Lost;
    const QString what = m_pane.Text(!isLost ? "ConnectingToTheDevice"
            : error == device::deviceWaits   ? "Kest-7310_Client.8e2cadb8763f48229e0844fb85515672.msg"
                                             : "Reconnecting");
    const QString reason = CErrorInfoMgr::GetErrorInfoByCode(error.module, error.code);
    // A device that waits has a text of its own, which stands without the reason; the other texts
    // get it appended.
    const QString text = error == device::deviceWaits ? what : what + reason;
    ShowNoPicture();
    if (!m_pane.showsPast) m_pane.ui.title->SetNote({}); // what the stream was like
    // This must come before AddEvent, because AskForKey makes its own entry in the list and asks
    // for the key where a tip would stand.
    if (error == device::wrongStreamKey) return AskForKey(camera, true);
    AddEvent(camera, text);
    m_cover.ShowTip(text);
    // Only a failed connection raises the question whether the camera still exists; after a lost
    // one the preview is connecting again.
    if (!isLost) CloseIfRemoved(camera);
}

void PaneLive::CloseIfRemoved(const kest7310::ICamera& camera)
{
    // The flag lets one request run at a time. It is reset as soon as the answer arrives, before
    // any return, so that a later failure can ask again.
    if (std::exchange(m_asksForChannel, true)) return; // a camera that hangs fails again and again
    KestPlayWindow::InBackground(
        m_pane.Frame(),
        [deviceID = camera.GetDeviceID(), cameraID = camera.GetID()] {
            // Only a failed request whose error says that the element was removed counts. Any
            // other failure leaves the camera in the window.
            protocol::ChannelInfoData channel;
            return !linkspan::CGetChannelInfoComm::request(channel, deviceID, cameraID)
                && Fundo::Error::GetLastError() == device::elementRemoved;
        },
        [this, &camera](bool isRemoved) {
            m_asksForChannel = false;
            // The window may have gone on to another camera in the meantime, which must not be
            // closed for this one.
            if (!isRemoved || m_pane.ui.preview->GetPreviewCamera() != &camera) return;
            KestPlayWindow::showInfo(
                m_pane.Frame(), QString::fromStdString(camera.GetName()) + ": " + CErrorInfoMgr::GetErrorInfo());
            // In a cycle only the removed camera drops out, while a single preview ends as if the
            // user had closed it.
            if (m_pane.ui.preview->IsCycling()) StopCamera(camera.GetID());
            else StopByUser();
        });
}

// Both the key events and a failed connection with a wrong key come here, so the entry in the list
// is made in one place.
void PaneLive::AskForKey(kest7310::ICamera& camera, bool isKnownOneWrong)
{
    AddEvent(camera, m_pane.Text("VerificationCodeError"));
    ShowNoPicture();
    m_cover.AskForKey(&camera, isKnownOneWrong);
}

void PaneLive::ShowCloudLimitNotice(const kest7310::ICamera& camera, int minutes)
{
    const bool hasOthers = m_pane.ui.preview->GetCycleQueue().size() > 1;
    // If the cycle cannot step on, the window is treated like one with a single camera.
    if (hasOthers && m_pane.ui.preview->NextCycle()) return; // it has had its turn
    StopPreview();
    // StopPreview has just cleared both the name and the cover, so they are set after it.
    // ContinuePlay needs the name to start this camera again.
    m_wanted = camera.GetID();
    m_cover.OfferToGoOn();
    const int usual = 5;
    const QString reason = m_pane.Text("Kest-7310_Client.35af2e5612ca495d85e468991fe1f653.msg");
    m_pane.ui.title->SetTitleText(QString::fromStdString(camera.GetName()));
    // A limit of 12 is shown as 12, while 0 or less is replaced by 5.
    m_pane.ui.title->SetNote(reason.arg(minutes > 0 ? minutes : usual));
}
