/*
 * Joins the panel's patrol table and point editor to the camera. Clicks in the table and the
 * opening of the tab lead to Ask, which reads, or to Change, which writes. An answer to Ask is
 * dropped once m_question is ended or renewed, while a Change is carried through on its own
 * connection even if the panel has moved on. m_edited keeps what the editor was opened with, and
 * changes are found by comparing its points with the editor's. SetFishEye has to come before
 * SetAbilities, as it picks the store and clears the abilities.
 */
#include "ui/PTZ/PatrolPage.h"
#include "Device/DeviceKinds.h"
#include "Hubrix/Hubrix.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include "ui/PTZ/PanelQuestion.h"
#include "ui/PTZ/PanelWait.h"
#include "ui/PTZ/PanelText.h"
#include "ui_PTZControlWnd.h"
#include <QApplication>
#include <QEvent>
#include <QTimer>

using namespace KestPlayWindow;
using ptz::panel;
using ptz::Text;

static QString NameOf(int patrol) { return Text("Patrol") + QString::number(patrol); }

PatrolPage::PatrolPage(const Ui_CPTZControlClass& ui, const Control& control)
    : m_ui(ui), m_control(control), m_patrols(nullptr), m_editor(ui)
{
    CPatrolTableView* view = ui.m_pPatrolView;
    view->setModel(&m_patrols);
    connect(view, &CPatrolTableView::signalPlayControl, this,
        [this](const QModelIndex& cell, bool isStart) { onPatrolPlayCtl(cell.row() + 1, isStart); });
    connect(view, &CPatrolTableView::signalPatrolEdit, this,
        [this](const QModelIndex& cell) { onPatrolEdit(cell.row() + 1); });
    connect(
        view, &CPatrolTableView::signalPatrolDelete, this,
        [this](const QModelIndex& cell) { onPatrolDelete(cell.row() + 1); },
        Qt::QueuedConnection); // the table still works with the click, and may be gone after the question
    connect(ui.m_pTabWidget, &QTabWidget::currentChanged, this, [this] {
        if (m_ui.m_pTabWidget->currentWidget() == m_ui.m_pTabCruise) Open();
    });
    connect(ui.m_pConfirmBtn, &QPushButton::clicked, this, [this] {
        // A copy, as CloseEditor resets m_edited once the save has succeeded, while Save still
        // needs the values.
        Edited edited = *m_edited;
        edited.path = m_editor.GetPath();
        Save(edited, [] {});
    });
    connect(ui.m_pCancelBtn, &QPushButton::clicked, this, &PatrolPage::CloseEditor);

    const auto readAgain = [this](const std::string& cameraID) {
        // A hidden list isn't read here: opening the tab reads it anyway.
        const bool isListShown = m_ability && m_ui.m_pPatrolView->isVisible();
        if (isListShown && m_control.GetCamera()->GetID() == cameraID) Open();
    };
    const CPTZWndSyncManager* panels = CPTZWndSyncManager::Instance();
    connect(panels, &CPTZWndSyncManager::PresetsChanged, this, readAgain); // points go with their presets
    connect(panels, &CPTZWndSyncManager::PatrolsChanged, this, [=](const std::string& cameraID, const QObject* by) {
        if (by != this) readAgain(cameraID);
    });
    Clear();
}

void PatrolPage::Clear()
{
    // Has to come before m_edited is reset, and before m_change ends: while a save is under way
    // FindChanges reports nothing, so the user isn't asked about what is already being saved.
    // AskToSave takes its own copy and asks later, so clearing goes on at once.
    if (const auto changes = FindChanges()) AskToSave(*changes, [] {});
    m_ability.reset();
    m_question.End();
    m_change.End();
    m_isFishEyeRunning = false;
    m_fishEyePath.clear();
    m_patrols.ResetPatrols(0);
    CloseEditor();
    SetWaiting(false);
}

void PatrolPage::SetFishEye(bool isFishEye)
{
    // Both are set before Clear, whose SetWaiting looks at m_isFishEye. Changes that are still
    // unsaved aren't misdirected by the new store, as Edited carries the one it was read from.
    m_isFishEye = isFishEye;
    m_store = &CameraPatrols::Of(isFishEye);
    Clear();
}

void PatrolPage::SetAbilities(const Featurix::PTZAbility& ability)
{
    m_ability = ability;
    m_limits = PatrolLimits(ability.patrol, m_isFishEye);
    // With 0 patrols RequestDevicePatrols sends nothing and HasAny is false.
    if (!CameraPatrols::HasAny(*m_control.Now())) m_limits.patrols = 0;
    if (m_ui.m_pTabWidget->currentWidget() == m_ui.m_pTabCruise) Open();
}

// The answer comes unless the panel has another camera by then, or something else was asked since.
template <class Work, class Answer> void PatrolPage::Ask(Work work, Answer answer)
{
    SetWaiting(true);
    // A dropped answer doesn't unlock the page, so whoever ends or renews m_question has to see to
    // the waiting state: Clear lifts it, Change and a further Ask keep it on.
    m_control.Ask(m_question.Renew(), work, [this, answer](const auto& result) {
        SetWaiting(false);
        answer(result);
    });
}

// The camera gets it whole, and the user hears of a refusal, also when the panel has another camera by then.
void PatrolPage::Change(const Connection& connection, PtzConnection::Call call, const char* failure, Changed answer)
{
    // Tells later whether the page still waits for this change. It stays null if the panel has
    // another camera from the start, and turns null when Clear ends m_change.
    QPointer<QObject> shown;
    if (connection == m_control.Now()) {
        SetWaiting(true);
        // An answer that was read before the change would show the old state, so it is dropped.
        m_question.End();
        shown = m_change.Renew();
    }
    const auto tell = [=, page = QPointer<PatrolPage>(this)](bool isDone) {
        // Comes before the test of page: the connection is held by the callback itself, so a
        // failure is shown even when the page has been deleted.
        if (!isDone) connection->ShowFailure(failure, panel);
        if (!page) return;
        // Taken before m_change.End(), after which shown would no longer tell.
        const bool isStillShown = shown;
        if (isStillShown) {
            m_change.End();
            SetWaiting(false);
        }
        answer(isDone, isStillShown);
    };
    connection->Send(std::move(call), tell); // a patrol that is to run first runs as it was
}

// What is hidden or disabled would leave the focus to the next button of the window, and the arrow keys with it.
void PatrolPage::ReturnKeys() const
{
    const bool hasThem = m_ui.m_pFramePatrol->isAncestorOf(QApplication::focusWidget());
    if (hasThem) m_ui.m_pTabWidget->parentWidget()->setFocus(); // where they steer
}

void PatrolPage::SetWaiting(bool isWaiting)
{
    // Focus has to move before the frame is disabled, or Qt would pass it on by itself.
    if (isWaiting) ReturnKeys();
    // Rows keep their looks while they are locked; an empty table has none to keep and shows the
    // blank text set below.
    if (isWaiting && m_patrols.rowCount()) PanelWait::KeepLooks(m_ui.m_pFramePatrol);
    else PanelWait::ShowLooks(m_ui.m_pFramePatrol);
    m_ui.m_pFramePatrol->setDisabled(isWaiting);
    emit Asks(this, isWaiting && m_patrols.rowCount());
    // Each change of the waiting state puts the button's text back, which is why Save sets its own
    // text only after Change.
    m_ui.m_pConfirmBtn->setText(Text("Confirm"));
    const bool canTurn = m_control.CanTurn(m_isFishEye);
    PanelWait::SetBlankText(m_ui.m_pPatrolView, Text(canTurn ? "ReadingThePatrols" : ptz::noneToTurn), canTurn);
}

bool PatrolPage::eventFilter(QObject* object, QEvent* event)
{
    // The first close is held back until the question is answered. Saving or discarding closes the
    // editor and then calls close() again; by then FindChanges is empty, so that the second close
    // passes.
    const bool isClosed = event->type() == QEvent::Close && !qApp->isSavingSession(); // a session ends at once
    const auto changes = isClosed ? FindChanges() : std::nullopt;
    if (!changes) return false;
    event->ignore();
    AskToSave(*changes, [window = QPointer<QWidget>(static_cast<QWidget*>(object))] {
        if (window) window->close();
    });
    return true;
}

void PatrolPage::Open()
{
    if (m_change.IsWaiting() || !m_ability || FindChanges()) return; // the answer comes here, the changes stay here
    CloseEditor();
    RequestDevicePatrols();
}

void PatrolPage::RequestDevicePatrols()
{
    const int count = m_limits.patrols;
    if (!count) return;
    // The work gets copies of the store and the limits, so it doesn't touch the page while it
    // runs.
    Ask([=, store = m_store, points = m_limits.points](
            const PtzConnection& connection) { return store->ReadAll(connection, count, points); },
        [=](const CameraPatrols::Paths& paths) {
            if (!paths) m_control.Now()->ShowFailure("FailedToGetPatrolInformation", panel);
            // If the first reading of 16 patrols fails, the table still gets 16 rows without
            // points, so that they can be edited. If a later one fails, the row count already fits
            // and the rows keep what was read before.
            if (paths || m_patrols.rowCount() != count) m_patrols.ResetPatrols(count); // else they stay as they were
            if (paths) m_patrols.SetPatrolPaths(*paths);
            MarkRunningPatrolRow();
        });
}

void PatrolPage::MarkRunningPatrolRow()
{
    const Connection& now = m_control.Now();
    const int fishEye = now && m_isFishEyeRunning ? now->queue.fishEyePatrol : 0;
    const int running = m_control.GetRunning(Control::Patrol);
    // Patrol numbers begin at 1 and rows at 0, so that 0, for none running, becomes -1 and marks
    // no row.
    m_patrols.SetRunningRow((m_isFishEye ? fishEye : running) - 1);
    // The exchange keeps the connection on which a patrol runs now and gives the one from the last
    // call. The stop signal thus comes once, when a patrol ends on the same camera, and not when
    // the panel merely changes cameras. The pointer is only compared, never followed.
    const bool ranHere = std::exchange(m_patrolling, running ? now.get() : nullptr) == now.get();
    if (now && ranHere && !running && !m_isFishEye) emit SinalStopPratrol(); // also when somebody steers
}

void PatrolPage::ShowFishEyeRunning(bool isRunning)
{
    m_isFishEyeRunning = isRunning;
    MarkRunningPatrolRow();
}

void PatrolPage::onPatrolPlayCtl(int number, bool isStart)
{
    // Starting in a fisheye's views needs the path first, so the signal waits for PlayFishEye's
    // answer. Stopping there only emits the signal. For a camera that turns, stopping only calls
    // End, and the signal follows from MarkRunningPatrolRow once nothing runs any more.
    if (m_isFishEye && isStart) return PlayFishEye(number);
    if (isStart) m_control.Begin(Control::Patrol, number);
    else if (!m_isFishEye) m_control.End(Control::Patrol);
    if (isStart) emit SignalRunPratrol();
    else if (m_isFishEye) emit SinalStopPratrol();
}

void PatrolPage::PlayFishEye(int number)
{
    Ask([=, store = m_store, points = m_limits.points](
            const PtzConnection& connection) { return store->Read(connection, number, points); },
        [=](const std::optional<Path>& path) {
            if (!path) return m_control.Now()->ShowFailure("FailedToGetPatrolInformation", panel);
            // Number and path have to be in place before SignalRunPratrol, as receivers may call
            // GetFishEyePath and ShowFishEyeRunning at once.
            m_control.Now()->queue.fishEyePatrol = number;
            m_fishEyePath.clear();
            for (const CruisePointStruct& point : path->points)
                m_fishEyePath.push_back({point.view, uint8_t(point.dwell), uint8_t(point.speed), {}});
            emit SignalRunPratrol();
        });
}

void PatrolPage::TellChange(const Connection& connection, bool isShown) const
{
    // This page has already updated its own row if isShown, so it names itself and skips the
    // reading. Otherwise nullptr lets it read again too, should it show that camera by now.
    emit CPTZWndSyncManager::Instance()->PatrolsChanged(connection->camera.GetID(), isShown ? this : nullptr);
}

void PatrolPage::onPatrolDelete(int number)
{
    if (!m_ability) return; // another camera since the click
    const bool hasQuestionMark = Fundo::CSingleton<hubrix::CConfigMgr>::Instance()->language == host::chinese;
    // Bound to the camera of the click, so that neither the question nor the answer reaches
    // another one that the panel shows meanwhile.
    const Control control = m_control.ForThisCamera();
    const auto clear = [=, store = m_store, points = m_limits.points](const PtzConnection& connection) {
        if (!store->Clear(connection, number, points)) return false;
        // Control is used on the GUI thread, and only after the store has cleared the patrol. A
        // different patrol that runs isn't stopped.
        CallOnGui([=] {
            if (control.GetRunning(Control::Patrol) == number) control.End(Control::Patrol); // else it goes on
        });
        return true;
    };
    const QPointer<PatrolPage> page = this;
    const QString question = Text("WhetherToDeleteTheCruisePath") + (hasQuestionMark ? "?" : "");
    // The page can be deleted while the question is open, so page is tested before a member is
    // used again.
    if (ptz::Ask(m_ui.m_pPatrolView, NameOf(number), question, "DeleteIt") != ptz::Yes || !page) return;
    Change(control.Now(), clear, "FailedToDelete", [=](bool isDone, bool isShown) {
        // Comes before the test of isDone: other panels read again even after a failure, whereas
        // Save tells them only of a success.
        TellChange(control.Now(), isShown);
        if (!isDone || !isShown) return;
        m_patrols.SetRowConfigured(number - 1, false);
        // Control.End doesn't reach a patrol that leads through views, so the play window is told
        // by signal if the deleted one was running.
        if (m_isFishEye && m_patrols.index(number - 1, 2).data(RunsRole).toBool()) emit SinalStopPratrol();
    });
}

void PatrolPage::onPatrolEdit(int number)
{
    // Presets are read only if the path was, so an empty presets beside a path means that the
    // presets failed.
    struct Answer {
        std::optional<Path> path;
        std::optional<std::vector<PresetStruct>> presets;
    };
    // Edit is clicked on a row, and rows exist only while the abilities are known: Clear removes
    // both.
    const Featurix::Preset ability = m_ability->preset;
    Ask(
        [=, store = m_store, points = m_limits.points, isFishEye = m_isFishEye](const PtzConnection& connection) {
            Answer answer{store->Read(connection, number, points), {}};
            // Done before the path is kept as before in m_edited, so that the fixed speed doesn't
            // count as a change by the user.
            if (answer.path && isFishEye) // all views turn alike
                for (CruisePointStruct& point : answer.path->points) point.speed = 30;
            if (answer.path) answer.presets = PresetStore::Of(connection, ability, isFishEye).Read(connection, ability);
            return answer;
        },
        [=](const Answer& answer) {
            const Connection& connection = m_control.Now();
            if (!answer.path) return connection->ShowFailure("FailedToGetPatrolInformation", panel);
            if (!answer.presets) return connection->ShowFailure("GettingThePresetFailed", panel);
            // The last member, path, stays empty here: FindChanges and the confirm button fill it
            // from the editor in a copy.
            m_edited = {connection, m_store, m_limits.points, *answer.path, {}};
            m_editor.Open(*answer.path, *answer.presets, m_limits, m_isFishEye);
            // Repeated with each edit, which does no harm: Qt keeps one entry for the same filter,
            // so a close is still seen once.
            m_ui.m_pPatrolView->window()->installEventFilter(this);
        });
}

void PatrolPage::CloseEditor()
{
    // Before the editor is closed, while the focus can still be found in it.
    ReturnKeys();
    m_edited.reset();
    m_editor.Close();
}

std::optional<PatrolPage::Edited> PatrolPage::FindChanges() const
{
    // While a change waits for its answer there is nothing to ask about; if it fails, the editor
    // still has the points and they count as changes again.
    if (!m_edited || m_change.IsWaiting()) return {};
    Edited edited = *m_edited;
    edited.path = m_editor.GetPath();
    // Compares results, not steps: a point that was added and removed again leaves no change.
    if (edited.path.points == edited.before.points) return {};
    return edited;
}

void PatrolPage::Save(const Edited& edited, const std::function<void()>& leave)
{
    const int number = edited.path.number;
    const auto write = [=](const PtzConnection& connection) {
        return edited.store->Write(connection, edited.path, edited.mostPoints);
    };
    Change(edited.connection, write, "FailedToModifyPatrol", [=](bool isDone, bool isShown) {
        // The copy in edited is now all that is left of the changes, so the user is asked once
        // more. If the page still shows the editor, a failure just leaves it open, and leave isn't
        // called.
        if (!isDone && !isShown) return AskToSave(edited, leave); // the editor has gone
        if (!isDone) return;
        TellChange(edited.connection, isShown);
        if (isShown) {
            CloseEditor();
            // Saving a patrol without points makes its row faint, as after a deletion.
            m_patrols.SetRowConfigured(number - 1, !edited.path.points.empty());
        }
        leave();
    });
    // After Change, whose SetWaiting has just reset the text. It is left alone if the save is for
    // a camera that the panel no longer shows.
    if (m_change.IsWaiting()) m_ui.m_pConfirmBtn->setText(QObject::tr("Saving"));
}

// A question that opened while a mouse button is held would keep the release from whoever waits for it.
static void CallWithoutButton(QObject* owner, const std::function<void()>& call)
{
    const int pause = 20; // ms
    // Looks again every 20 ms until no button is held. With owner as the timer's context, call is
    // never made after the owner is deleted.
    QTimer::singleShot(pause, owner, [=] {
        if (QApplication::mouseButtons()) CallWithoutButton(owner, call);
        else call();
    });
}

void PatrolPage::AskToSave(const Edited& edited, const std::function<void()>& leave)
{
    // One question at a time: a second request, such as another click on the window's close
    // button, is dropped together with its leave.
    if (std::exchange(m_isAsking, true)) return;
    CallWithoutButton(this, [=] {
        const QPointer<PatrolPage> page = this;
        const ptz::Answer answer =
            ptz::Ask(m_ui.m_pPatrolView, About(edited.connection->camera) + NameOf(edited.path.number),
                Text("SaveChangedPatrol"), "Confirm", "DiscardIt", [=] { return !page || IsInEditor(edited); });
        if (!page) return;
        // Lifted before Save or leave, since a failed save asks again and would otherwise be
        // turned away.
        m_isAsking = false;
        if (answer == ptz::Yes) return Save(edited, leave);
        // No means to stay, so leave isn't called; what remains after it is to discard.
        if (answer == ptz::No) return;
        // By now the editor may show a patrol of another camera, which has to stay open.
        if (IsInEditor(edited)) CloseEditor();
        leave();
    });
}
