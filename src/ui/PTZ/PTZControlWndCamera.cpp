// Which camera the panel has, and its pages.
#include "Device/DeviceKinds.h"
#include "Device/Errors.h"
#include "Device/Panorama.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/PTZ/FunctionButtons.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui/PTZ/PatrolPage.h"
#include "ui/PTZ/PatternPage.h"
#include "ui/PTZ/PresetPage.h"
#include "ui_PTZControlWnd.h"
#include <QApplication>
#include <QLineEdit>
#include <QMetaMethod>

using KestPlayWindow::CPTZControl;

// Order matters here. The old camera gets its stops before m_control changes over, and the old
// abilities, modes and pages go before the new camera is asked, so nothing of the former camera is
// shown or steered for the next one. A null camera takes the same way and ends at the check of
// now, with empty pages and no queue to wait for.
void CPTZControlWnd::SetCamera(kest7310::ICamera* camera, const std::string& cloudSession)
{
    const auto before = m_control.Now();
    // The same camera with the same session changes nothing. Whoever wants it asked anew must
    // first set a null camera, as UpdateEnabled does.
    if (before && &before->camera == camera && before->cloudSession == cloudSession) return;
    StopAll();
    m_control.SetCamera(camera, cloudSession);
    // Empty abilities carry no failure, which also keeps the UpdateEnabled below from calling
    // SetCamera again.
    m_abilities = PtzAbilities();
    m_functions->Reset();
    OnUpdateBtnsState();
    ClearPages();
    m_ui->m_pTabWidget->setCurrentIndex(0); // a page that is opened reads what it shows
    const auto now = m_control.Now();       // null also for a camera that is steered elsewhere
    m_wait->SetQueue(now ? &now->queue : nullptr);
    UpdateEnabled();
    if (!now) return;
    m_abilities.isPanoramic = device::IsPanorama(now->camera);

    const int fastest = now->device.accessMode == device::cloud ? 2 : 7;
    QSlider* speed = m_ui->m_pSliderSpeed;
    // Only a slider that reaches 7 tells the user's own choice, and it must be read before
    // setRange cuts it down. With 5 chosen, a cloud camera saves 5 and shows 2 of 2. The next
    // direct camera finds a maximum of 2, leaves m_speed alone and shows 5 again.
    if (speed->maximum() == 7) m_speed = speed->value();
    speed->setRange(1, fastest);
    speed->setValue(fastest == 7 ? m_speed : fastest);
    AskAbilities(m_bUseAbilityCache);
}

// The first function asks through the connection it is given and returns plain data; the second
// takes that data and alone changes the panel. With onlyCache the answer may be that abilities are
// missing, which is passed on as SignalNeedGetAbilityFromDevice.
void CPTZControlWnd::AskAbilities(bool onlyCache)
{
    if (!m_control.GetCamera()) return;
    m_control.Ask(
        this,
        [=](const PtzConnection& connection) {
            PtzAbilities abilities = PtzAbilities::Ask(connection, onlyCache);
            abilities.linkage = connection.stream.GetLinkageStatus();
            // A negative linkage rules the dome out only if the error is notSupported; after
            // another error linking stays possible. The error has to be read right after the
            // status, before another call can replace it.
            abilities.canLinkDome = abilities.linkage >= 0 || !(Fundo::Error::GetLastError() == device::notSupported);
            return abilities;
        },
        [this](const PtzAbilities& abilities) {
            m_abilities = abilities;
            m_control.Now()->queue.canLinkDome = abilities.canLinkDome;
            if (abilities.linkage == 1) emit SignalBallLinked();
            const bool canTurn = m_control.CanTurn(m_bFishEye); // the camera may have just told it
            if (canTurn) FillPages();
            else ClearPages();
            // After a failure of a camera that can turn, UpdateEnabled is left out: on a disabled
            // panel it would set the camera again, which asks again, and so on for as long as the
            // asking fails.
            if (abilities.failure && canTurn)
                KestPlayWindow::TellFailure(
                    this, m_control.GetCamera()->GetName(), tr("FailedToGetThePTZCapability"), *abilities.failure);
            else UpdateEnabled();
            if (abilities.areMissing) emit SignalNeedGetAbilityFromDevice();
            else if (!abilities.failure) emit SignalUpdateAbility();
        });
}

// Does nothing until abilities have been told, so it may be called at any change of mode;
// AskAbilities calls it again once they are there.
void CPTZControlWnd::FillPages()
{
    if (!m_abilities.areTold || !m_control.CanTurn(m_bFishEye)) return;
    m_presets->SetAbility(m_abilities.ptz.preset);
    m_patrols->SetAbilities(m_abilities.ptz);
    m_patterns->SetAbility(m_abilities.ptz.pattern);
    OfferPage(m_ui->m_pTabCruise, m_patrols->HasAny());
    OfferPage(m_ui->tab_2, m_patterns->HasAny() || m_abilities.failure); // the page tells a failure
}

void CPTZControlWnd::OfferPage(QWidget* page, bool isThere) // its tab says what the camera cannot do
{
    QTabWidget& pages = *m_ui->m_pTabWidget;
    const int tab = pages.indexOf(page);
    // Only the first line of the tooltip is the name. "Pattern" becomes "Pattern" plus a second
    // line with the reason, and the next call cuts it back to "Pattern", so reasons never pile up.
    const QString name = pages.tabToolTip(tab).section('\n', 0, 0);
    pages.setTabEnabled(tab, isThere);
    pages.setTabToolTip(tab, isThere ? name : name + '\n' + tr("ItIsNotSupportedByTheDevice"));
}

void CPTZControlWnd::ClearPages()
{
    m_presets->Clear();
    m_patrols->Clear();
    m_patterns->Clear();
    // Without an answer no page is marked as unsupported; FillPages decides that later.
    for (QWidget* page : {m_ui->m_pTabCruise, m_ui->tab_2}) OfferPage(page, true);
}

// m_wait must exist before this is called, since the page is connected to it.
void CPTZControlWnd::ConnectPresets()
{
    m_presets = std::make_unique<PresetPage>(*m_ui, m_control);
    connect(m_presets.get(), &PresetPage::SignalSetPreset, this, &CPTZControlWnd::SignalSetPreset);
    connect(m_presets.get(), &PresetPage::SignalCallPreset, this, &CPTZControlWnd::SignalCallPreset);
    connect(m_presets.get(), &PresetPage::Asks, m_wait.get(), &PanelWait::SetAsking);
    connect(m_presets.get(), &PresetPage::RoundsMustEnd, this, [this] {
        if (m_bFishEye) return; // a view turns, which is no matter of the camera's
        m_control.EndRounds();
        // The scan is ended in one of two ways: by the signal if TurnsView says so, else by an
        // order to the camera.
        if (TurnsView(QMetaMethod::fromSignal(&CPTZControlWnd::SignalEagleAutoScanClicked)))
            emit SignalEagleAutoScanClicked(0);
        else m_control.End(CPTZControl::Scan);
    });
}

std::vector<Livecast::FishEyePresetInfo> CPTZControlWnd::GetFishEyePresets() const
{
    return m_presets->GetFishEyePresets();
}

void CPTZControlWnd::AddFishEyePresetToTable(const Livecast::FishEyePresetInfo& preset)
{
    m_presets->AddFishEyePreset(preset);
}

void CPTZControlWnd::ConnectRounds()
{
    m_patrols = std::make_unique<PatrolPage>(*m_ui, m_control);
    m_patterns = std::make_unique<PatternPage>(*m_ui, m_control);
    connect(m_patrols.get(), &PatrolPage::Asks, m_wait.get(), &PanelWait::SetAsking);
    connect(m_patrols.get(), &PatrolPage::SignalRunPratrol, this, &CPTZControlWnd::SignalRunPratrol);
    connect(m_patrols.get(), &PatrolPage::SinalStopPratrol, this, &CPTZControlWnd::SinalStopPratrol);
}

// The number counts for presets and patrols only. A pattern is the one chosen on its page, and
// with none chosen RunPattern takes 1, while RunPatternInPlace returns false.
bool CPTZControlWnd::RunByNumber(int keyCode, int number) // false: there is nothing to run
{
    if (keyCode == GoToPreset) return m_presets->CallPreset(number);
    if (keyCode == RunPatrol) {
        m_control.Begin(CPTZControl::Patrol, number);
        return true;
    }
    int chosen = m_patterns->GetChosen();
    if (!chosen && keyCode == RunPattern) chosen = 1; // many domes have no other one
    if (!chosen || (keyCode != RunPattern && keyCode != RunPatternInPlace)) return false;
    // Only RunPattern is held back by a recording; RunPatternInPlace goes on to Begin.
    if (keyCode == RunPattern && m_control.GetRunning(CPTZControl::Recording)) {
        Tell(tr("PleaseStopRecordingPatternBeforeProceeding"));
        return false;
    }
    m_control.Begin(CPTZControl::Pattern, chosen);
    return true;
}

void CPTZControlWnd::ClearAllPattern()
{
    if (GetCamera()) m_patterns->Delete(0);
}

void CPTZControlWnd::GetSelectedFishEyeCruisePath(std::vector<Livecast::FishEyeCruisePoint>& points) const
{
    points = m_patrols->GetFishEyePath();
}

void CPTZControlWnd::PlaySelectedPattern(bool play) { m_patrols->ShowFishEyeRunning(play); }

// Needs a camera, as its name is put before the text.
void CPTZControlWnd::Tell(const QString& text)
{
    KestPlayWindow::ShowInfo(this, KestPlayWindow::About(*m_control.GetCamera()) + text);
}

bool CPTZControlWnd::IsInUse()
{
    const QWidget* dialog = QApplication::activeModalWidget();
    const bool isAsked = dialog && dialog->parentWidget() == window();
    // If the focus is not in a line edit the cast gives null, which has no ancestor, so this is
    // false.
    const bool isTyping = isAncestorOf(qobject_cast<QLineEdit*>(QApplication::focusWidget()));
    return m_hand.Is(*this) || isAsked || isTyping || !m_pressed.empty() || m_patrols->IsEditing()
        || m_control.GetRunning(CPTZControl::Recording);
}

// Keeps the wish apart from the result: the panel is enabled only if the camera can turn as well,
// and UpdateEnabled can weigh both again when the camera changes.
void CPTZControlWnd::SetPTZControlEnabled(bool enable)
{
    m_isAllowed = enable;
    UpdateEnabled();
}

void CPTZControlWnd::UpdateEnabled()
{
    const bool enable = m_isAllowed && m_control.CanTurn(m_bFishEye);
    if (!enable) {
        StopAll();
        m_functions->CloseModes();
        // A patrol with unsaved changes keeps its page in front.
        if (!m_patrols->HasChanges()) m_ui->m_pTabWidget->setCurrentIndex(0);
    }
    const auto connection = m_control.Now();
    if (enable && !isEnabled() && m_abilities.failure) { // it is back, and may tell now what it can do
        // The null camera is needed because SetCamera returns early for the one it has. The local
        // connection holds camera and session meanwhile, after m_control has let go of them.
        SetCamera(nullptr, {});
        SetCamera(&connection->camera, connection->cloudSession);
    }
    setEnabled(enable);
}

// These parts are disabled one by one, so enabling the whole panel in UpdateEnabled does not bring
// them back.
void CPTZControlWnd::ShowOnlyView(bool isOnlyView)
{
    m_ui->m_pFrameButton->setEnabled(!isOnlyView);
    m_ui->m_pTabWidget->setEnabled(!isOnlyView);
    for (QWidget* button : FindLensButtons()) button->setEnabled(!isOnlyView);
}

void CPTZControlWnd::SetPanelOpen(bool open)
{
    m_bPanelOpen = open;
    m_ui->m_pFrameButton->setVisible(open && !m_bFishEye);
    m_ui->m_pTabWidget->setVisible(open);
}

void CPTZControlWnd::SetPatrolFrameVisible(bool apply, bool visible)
{
    if (apply) m_ui->m_pFramePatrol->setVisible(visible);
}

// What runs is stopped while m_bFishEye still has its old value. The pages learn the new mode
// before FillPages gives them abilities, and UpdateEnabled comes last because CanTurn depends on
// the mode.
void CPTZControlWnd::UpdatePatternTab(bool isFishEye) // a fisheye picture has neither lens nor functions to steer
{
    if (m_bFishEye == isFishEye) return;
    StopAll();
    m_bFishEye = isFishEye;
    m_patrols->SetFishEye(isFishEye);
    m_patterns->SetFishEye(isFishEye);
    m_presets->SetFishEye(isFishEye);
    // The same state again, for the sake of the button frame, whose visibility also depends on
    // m_bFishEye.
    SetPanelOpen(m_bPanelOpen);
    for (QWidget* button : FindLensButtons()) button->setVisible(!isFishEye);
    using Cloud = CPTZCloud;
    m_ui->m_pPTZCloud->SetSectionsEnabled(
        {Cloud::TopLeft, Cloud::TopRight, Cloud::BottomLeft, Cloud::BottomRight}, !isFishEye);
    FillPages();
    UpdateEnabled();
}
