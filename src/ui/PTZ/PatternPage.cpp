#include "ui/PTZ/PatternPage.h"
#include "ui/PTZ/PanelQuestion.h"
#include "ui/PTZ/PanelText.h"
#include "ui_PTZControlWnd.h"

using namespace KestPlayWindow;
using ptz::Text;

static int GetNumber(const QModelIndex& cell) { return cell.data(PatternNumberRole).toInt(); }

PatternPage::PatternPage(const Ui_CPTZControlClass& ui, const Control& control) : m_ui(ui), m_control(control)
{
    CPatternTableView* view = ui.m_pPatternView;
    view->setModel(&m_patterns);
    connect(view, &CPatternTableView::signalPlayControl, this, [this](const QModelIndex& cell, bool isStart) {
        if (isStart) m_control.Begin(Control::Pattern, GetNumber(cell));
        else m_control.End(Control::Pattern);
    });
    const auto later = [this](void (PatternPage::*act)(int number), const QModelIndex& cell) {
        const auto actIfStillThere = [=, number = GetNumber(cell), binding = m_control.GetLink().Now()] {
            if (binding == m_control.GetLink().Now()) (this->*act)(number);
        };
        QMetaObject::invokeMethod(this, actIfStillThere, Qt::QueuedConnection); // the table still works with the click
    };
    connect(view, &CPatternTableView::signalRecordControl, this, [=](const QModelIndex& cell, bool isStart) {
        if (isStart) later(&PatternPage::Record, cell);
        else m_control.End(Control::Recording);
    });
    connect(view, &CPatternTableView::signalDeleteControl, this,
        [=](const QModelIndex& cell) { later(&PatternPage::Delete, cell); });
}

void PatternPage::Clear()
{
    m_ui.m_pPatternView->setProperty("blankText", m_control.CanTurn(false) ? QString() : Text(ptz::noneToTurn));
    m_patterns.ResetPatterns(Featurix::Pattern());
}

void PatternPage::SetAbilities(const Featurix::Pattern& ability, bool isKnown)
{
    const char* const reason = isKnown ? "ItIsNotSupportedByTheDevice" : "FailedToGetThePTZCapability";
    m_ui.m_pPatternView->setProperty("blankText", Text(reason));
    m_patterns.ResetPatterns(ability);
    ShowRunning();
}

void PatternPage::SetFishEye(bool isFishEye)
{
    m_ui.m_pTabWidget->setTabVisible(m_ui.m_pTabWidget->indexOf(m_ui.tab_2), !isFishEye);
}

void PatternPage::ShowRunning()
{
    m_patterns.SetRunningRow(m_patterns.FindRow(m_control.GetRunning(Control::Pattern)));
    m_patterns.SetRecordingRow(m_patterns.FindRow(m_control.GetRunning(Control::Recording)));
    QSet<int> empty;
    for (int row = 0; row < m_patterns.rowCount(); ++row)
        if (m_control.IsPatternEmpty(GetNumber(m_patterns.index(row, 2)))) empty += row;
    m_patterns.SetEmptyRows(empty);
}

int PatternPage::GetChosen() const { return GetNumber(m_ui.m_pPatternView->currentIndex().siblingAtColumn(2)); }

void PatternPage::Record(int number) // in place of what it holds, which no camera tells unless it is run or deleted
{
    const Control control = m_control; // of this camera, whatever the panel has after the question
    if (control.IsPatternEmpty(number)
        || ptz::Ask(m_ui.m_pPatternView, NameOf(number), Text("RecordOverPattern"), "RecordIt") == ptz::Yes)
        control.Begin(Control::Recording, number);
}

void PatternPage::Delete(int number)
{
    const Control control = m_control;
    const QString question = Text(number ? "ConfirmToDelete" : "DeleteAllPatterns");
    if (ptz::Ask(m_ui.m_pPatternView, number ? NameOf(number) : Text("Information"), question, "DeleteIt") == ptz::Yes)
        control.DeletePattern(number);
}

QString PatternPage::NameOf(int number) const
{
    return m_patterns.index(m_patterns.FindRow(number), 1).data().toString();
}
