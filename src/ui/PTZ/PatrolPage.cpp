#include "ui/PTZ/PatrolPage.h"
#include "Device/DeviceKinds.h"
#include "Hubrix/Hubrix.h"
#include "KestGUIToolkit/ItemDelegates.h"
#include "KestGUIToolkit/WarningDlg.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include "ui/PTZ/PanelText.h"
#include "ui_PTZControlWnd.h"
#include <QApplication>
#include <QHeaderView>

using namespace KestPlayWindow;
using ptz::panel;
using ptz::Text;

PatrolPage::PatrolPage(const Ui_CPTZControlClass& ui, const Control& control)
    : m_ui(ui), m_control(control), m_patrols(nullptr), m_points(nullptr)
{
    CPatrolTableView* view = ui.m_pPatrolView;
    view->setModel(&m_patrols);
    connect(view, &CPatrolTableView::signalPlayControl, this,
        [this](const QModelIndex& cell, bool isStart) { Play(cell.row() + 1, isStart); });
    connect(view, &CPatrolTableView::signalPatrolEdit, this, [this](const QModelIndex& cell) { Edit(cell.row() + 1); });
    connect(
        view, &CPatrolTableView::signalPatrolDelete, this, [this](const QModelIndex& cell) { Delete(cell.row() + 1); },
        Qt::QueuedConnection); // the table still works with the click, and may be gone after the question
    connect(ui.m_pTabWidget, &QTabWidget::currentChanged, this, [this] {
        if (m_ui.m_pTabWidget->currentWidget() == m_ui.m_pTabCruise) Open();
    });
    connect(
        CPTZWndSyncManager::Instance(), &CPTZWndSyncManager::PresetsChanged, this, [this](const std::string& cameraID) {
            const bool isListShown = m_ability && m_ui.m_pPatrolView->isVisible();
            if (isListShown && m_control.GetCamera()->GetID() == cameraID) Open(); // points go with their presets
        });
    ConnectEditor();
    Clear();
}

void PatrolPage::ConnectEditor()
{
    QTreeView* view = m_ui.m_pPatrolEditView;
    view->setModel(&m_points);
    view->setItemDelegate(new KestGUIToolkit::CTableDelegate(view));
    view->setEditTriggers(QTreeView::DoubleClicked | QTreeView::SelectedClicked | QTreeView::EditKeyPressed);
    view->header()->setSectionResizeMode(0, QHeaderView::Stretch);
    connect(view->selectionModel(), &QItemSelectionModel::currentChanged, this, &PatrolPage::UpdateButtons);
    connect(&m_points, &QAbstractItemModel::rowsInserted, this, &PatrolPage::UpdateButtons);
    connect(&m_points, &QAbstractItemModel::rowsRemoved, this, &PatrolPage::UpdateButtons);

    connect(m_ui.m_pAddBtn, &QToolButton::clicked, this, &PatrolPage::AddPoint);
    connect(m_ui.m_pDelBtn, &QToolButton::clicked, this, [this] { ChangePoint(0); });
    connect(m_ui.m_pUpBtn, &QToolButton::clicked, this, [this] { ChangePoint(-1); });
    connect(m_ui.m_pDownBtn, &QToolButton::clicked, this, [this] { ChangePoint(1); });
    connect(m_ui.m_pConfirmBtn, &QPushButton::clicked, this, &PatrolPage::Save);
    connect(m_ui.m_pCancelBtn, &QPushButton::clicked, this, &PatrolPage::CloseEditor);
}

void PatrolPage::Clear()
{
    m_ability.reset();
    Forget();
}

void PatrolPage::Forget()
{
    ++m_question;
    m_isChanging = false;
    m_isFishEyeRunning = false;
    m_fishEyePath.clear();
    m_patrols.ResetPatrols(0);
    CloseEditor();
    SetWaiting(false);
}

void PatrolPage::SetFishEye(bool isFishEye)
{
    if (isFishEye == m_isFishEye) return;
    m_isFishEye = isFishEye;
    m_store = &CameraPatrols::Of(isFishEye);
    Forget();
    if (m_ability) SetAbilities(Featurix::PTZAbility(*m_ability));
}

void PatrolPage::SetAbilities(const Featurix::PTZAbility& ability)
{
    m_ability = ability;
    m_limits = PatrolLimits(ability.patrol, m_isFishEye);
    if (m_control.GetLink().Now()->device.accessMode == device::cloud) m_limits.patrols = 0;
    if (m_ui.m_pTabWidget->currentWidget() == m_ui.m_pTabCruise) Open();
}

// The answer comes unless the panel has another camera by then, or something else was asked since.
template <class Work, class Answer> void PatrolPage::Ask(Work work, Answer answer)
{
    SetWaiting(true);
    m_control.GetLink().Ask(this, work, [this, answer, question = ++m_question](const auto& result) {
        if (question != m_question) return;
        SetWaiting(false);
        answer(result);
    });
}

// The camera gets it whole, and the user hears of a refusal, also when the panel has another camera by then.
void PatrolPage::Change(const Control& control, PtzBinding::Call call, const char* failure, std::function<void()> done)
{
    const std::shared_ptr<PtzBinding> binding = control.GetLink().Now();
    const bool isShown = binding == m_control.GetLink().Now();
    if (isShown) {
        SetWaiting(true);
        m_isChanging = true;
        ++m_question;
    }
    InBackground(
        qApp, [=] { return call(*binding); },
        [=, page = QPointer<PatrolPage>(this), question = isShown ? m_question : -1](bool isDone) {
            if (!isDone) binding->ShowFailure(failure, panel);
            if (!page || question != page->m_question) return;
            m_isChanging = false;
            SetWaiting(false);
            if (isDone) done();
        });
}

// What is hidden or disabled would leave the focus to the next button of the window, and the arrow keys with it.
void PatrolPage::ReturnKeys() const
{
    const bool hasThem = m_ui.m_pFramePatrol->isAncestorOf(QApplication::focusWidget());
    if (hasThem) m_ui.m_pTabWidget->parentWidget()->setFocus(); // where they steer
}

void PatrolPage::SetWaiting(bool isWaiting)
{
    if (isWaiting) ReturnKeys();
    m_ui.m_pFramePatrol->setDisabled(isWaiting);
    m_ui.m_pConfirmBtn->setText(Text("Confirm"));
    const bool hasNone = m_ability && !m_limits.patrols;
    m_ui.m_pPatrolView->setProperty("blankText", Text(hasNone ? "ItIsNotSupportedByTheDevice" : "ReadingThePatrols"));
    m_ui.m_pPatrolView->updateBlankPage();
}

void PatrolPage::Tell(const char* text) const { showInfo(m_ui.m_pPatrolView, Text(text)); }

void PatrolPage::Open()
{
    if (m_isChanging || !m_ability) return; // the answer comes here
    CloseEditor();
    Read();
}

void PatrolPage::Read()
{
    const int count = m_limits.patrols;
    if (!count) return SetWaiting(false); // the page says why
    Ask([=, store = m_store, points = m_limits.points](
            const PtzBinding& binding) { return store->ReadAll(binding, count, points); },
        [=](const CameraPatrols::Paths& paths) {
            if (!paths) m_control.GetLink().Now()->ShowFailure("FailedToGetPatrolInformation", panel);
            m_patrols.ResetPatrols(count);
            if (paths) m_patrols.SetPatrolPaths(*paths);
            ShowRunning();
        });
}

void PatrolPage::ShowRunning()
{
    const int fishEye = m_isFishEyeRunning ? m_fishEyePatrol : 0;
    m_patrols.SetRunningRow((m_isFishEye ? fishEye : m_control.GetRunning(Control::Patrol)) - 1);
}

void PatrolPage::ShowFishEyeRunning(bool isRunning)
{
    m_isFishEyeRunning = isRunning;
    ShowRunning();
}

void PatrolPage::Play(int number, bool isStart)
{
    if (m_isFishEye && isStart) return PlayFishEye(number);
    if (!m_isFishEye && isStart) m_control.Begin(Control::Patrol, number);
    if (!m_isFishEye && !isStart) m_control.End(Control::Patrol);
    if (isStart) emit SignalRunPratrol();
    else emit SinalStopPratrol();
}

void PatrolPage::PlayFishEye(int number)
{
    Ask([=, store = m_store, points = m_limits.points](
            const PtzBinding& binding) { return store->Read(binding, number, points); },
        [=](const std::optional<Path>& path) {
            if (!path) return m_control.GetLink().Now()->ShowFailure("FailedToGetPatrolInformation", panel);
            m_fishEyePatrol = number;
            m_fishEyePath.clear();
            for (const CruisePointStruct& point : path->points)
                m_fishEyePath.push_back({point.view, uint8_t(point.dwell), uint8_t(point.speed), {}});
            emit SignalRunPratrol();
        });
}

void PatrolPage::Delete(int number)
{
    if (!m_ability) return; // another camera since the click
    const bool hasQuestionMark = Fundo::CSingleton<hubrix::CConfigMgr>::Instance()->language == host::chinese;
    const Control control = m_control; // of this camera, whatever the panel has after the question
    const auto clear = [=, store = m_store, points = m_limits.points](const PtzBinding& binding) {
        if (!store->Clear(binding, number, points)) return false;
        CallOnGui([=] {
            if (control.GetRunning(Control::Patrol) == number) control.End(Control::Patrol); // else it goes on
        });
        return true;
    };
    const QPointer<PatrolPage> page = this;
    const int answer = KestGUIToolkit::CWarningDlg::CheckMessageInfo(m_patrols.index(number - 1, 1).data().toString(),
        Text("WhetherToDeleteTheCruisePath") + (hasQuestionMark ? "?" : ""), m_ui.m_pPatrolView->window(), {});
    if (!page || answer != 1) return;
    Change(control, clear, "FailedToDelete", [=] {
        m_patrols.SetRowConfigured(number - 1, false);
        if (m_patrols.index(number - 1, 2).data(RunsRole).toBool()) emit SinalStopPratrol();
    });
}

void PatrolPage::Edit(int number)
{
    struct Answer {
        std::optional<Path> path;
        std::optional<std::vector<PresetStruct>> presets;
    };
    const Featurix::Preset ability = m_ability->preset;
    Ask(
        [=, store = m_store, points = m_limits.points, isFishEye = m_isFishEye](const PtzBinding& binding) {
            Answer answer{store->Read(binding, number, points), {}};
            if (answer.path) answer.presets = PresetStore::Of(binding, ability, isFishEye).Read(binding, ability);
            return answer;
        },
        [=](const Answer& answer) {
            const PtzBinding& binding = *m_control.GetLink().Now();
            if (!answer.path) return binding.ShowFailure("FailedToGetPatrolInformation", panel);
            if (!answer.presets) return binding.ShowFailure("GettingThePresetFailed", panel);
            m_points.SetChoices(*answer.presets, m_limits);
            ShowEditor(*answer.path);
        });
}

void PatrolPage::ShowEditor(const Path& path)
{
    const QString number = QString::number(path.number);
    m_ui.m_pPtrolName->setText(number + "  " + Text("Patrol") + number);
    m_points.SetCruisePath(path);
    m_ui.m_pPatrolEditView->setColumnHidden(1, m_isFishEye); // all views turn alike
    m_ui.m_pPatrolEditView->header()->setMinimumSectionSize(60 * quorvex::SizeFactor());
    m_ui.m_pPatrolView->hide();
    m_ui.m_pEditFrame->show();
    UpdateButtons();
}

void PatrolPage::CloseEditor()
{
    ReturnKeys();
    m_ui.m_pEditFrame->hide();
    m_ui.m_pPatrolView->show();
}

void PatrolPage::Save()
{
    const Path path = m_points.GetCruisePath();
    Change(
        m_control,
        [=, store = m_store, points = m_limits.points](
            const PtzBinding& binding) { return store->Write(binding, path, points); },
        "FailedToModifyPatrol",
        [=] {
            CloseEditor();
            m_patrols.SetRowConfigured(path.number - 1, !path.points.empty());
        });
    m_ui.m_pConfirmBtn->setText(QObject::tr("Saving"));
}

void PatrolPage::AddPoint()
{
    if (m_points.rowCount() >= m_limits.points) return Tell("NoMoreKeyPointIsAllowed");
    if (!m_points.AppendPoint()) return Tell("NoPresetPointsAreAvailable");
    m_ui.m_pPatrolEditView->setCurrentIndex(m_points.index(m_points.rowCount() - 1, 0));
}

void PatrolPage::ChangePoint(int by)
{
    QTreeView* view = m_ui.m_pPatrolEditView;
    const int row = view->currentIndex().row();
    if (row < 0) return Tell("SelectAPatrolPoint");
    if (by) view->setCurrentIndex(m_points.index(m_points.Move(row, by), 0));
    else m_points.removeRow(row);
}

void PatrolPage::UpdateButtons()
{
    const int row = m_ui.m_pPatrolEditView->currentIndex().row(), last = m_points.rowCount() - 1;
    m_ui.m_pDelBtn->setEnabled(row >= 0);
    m_ui.m_pUpBtn->setEnabled(row > 0);
    m_ui.m_pDownBtn->setEnabled(row >= 0 && row < last);
    m_ui.m_pConfirmBtn->setEnabled(last >= 0);
}
