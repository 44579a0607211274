/*
 * Joins the pattern table to the camera's control. Clicks begin or end playing and recording
 * there, and ShowRunning reads back what runs to mark the rows. Patterns are passed on by number,
 * not by row, as the first number comes from the camera's ability. Clear empties the table until
 * SetAbility fills it.
 */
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
    connect(view, &CPatternTableView::signalRecordControl, this, [this](const QModelIndex& cell, bool isStart) {
        if (isStart) m_control.Begin(Control::Recording, GetNumber(cell));
        else m_control.End(Control::Recording);
    });
    connect(view, &CPatternTableView::signalDeleteControl, this, [this](const QModelIndex& cell) {
        // Number and connection are taken at the click. The queued call compares the connection,
        // so that nothing is deleted on a camera that came since.
        const auto deleteIfStillThere = [=, number = GetNumber(cell), connection = m_control.Now()] {
            if (connection == m_control.Now()) Delete(number);
        };
        QMetaObject::invokeMethod(this, deleteIfStillThere, Qt::QueuedConnection); // the table still works with it
    });
}

void PatternPage::Clear()
{
    m_ui.m_pPatternView->setProperty("blankText", m_control.CanTurn(false) ? QString() : Text(ptz::noneToTurn));
    m_patterns.ResetPatterns(Featurix::Pattern());
}

void PatternPage::SetAbility(const Featurix::Pattern& ability)
{
    // The text shows only if the ability leads to no rows.
    m_ui.m_pPatternView->setProperty("blankText", Text("FailedToGetThePTZCapability"));
    m_patterns.ResetPatterns(ability);
    // After the reset, as rows are found by the new first number.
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
}

// With no current cell the index is invalid and its data converts to 0.
int PatternPage::GetChosen() const { return GetNumber(m_ui.m_pPatternView->currentIndex().siblingAtColumn(2)); }

void PatternPage::Delete(int number)
{
    // Fixed before the question, so that the answer goes to the camera it was asked for. No member
    // is used after the question.
    const Control control = m_control.ForThisCamera();
    const QString question = Text(number ? "ConfirmToDelete" : "DeleteAllPatterns");
    if (ptz::Ask(m_ui.m_pPatternView, number ? NameOf(number) : Text("Information"), question, "DeleteIt") == ptz::Yes)
        control.DeletePattern(number);
}

QString PatternPage::NameOf(int number) const
{
    return m_patterns.index(m_patterns.FindRow(number), 1).data().toString();
}
