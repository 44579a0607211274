/*
 * Lets the user edit the points of one patrol in a table. Open fills the model with the path and
 * its choices and puts the form in place of the list; the buttons then change the model through
 * onPatrolAddPreset and ChangePoint. Changes of the current row or of the number of rows lead to
 * UpdateButtons, which keeps buttons and tooltips in step. Whoever opened the form reads the
 * result with GetPath and calls Close.
 */
#include "ui/PTZ/PatrolEditor.h"
#include "KestGUIToolkit/ItemDelegates.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/PTZ/PanelText.h"
#include "ui_PTZControlWnd.h"
#include <QHeaderView>
#include <QMouseEvent>

using namespace KestPlayWindow;
using ptz::Text;

namespace {
struct ChoiceDelegate : KestGUIToolkit::CTableDelegate { // each cell has an arrow, and a click opens its choices
    explicit ChoiceDelegate(QTreeView* view) : CTableDelegate(view), m_view(view) {}
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override
    {
        static const QIcon arrow(":/Quorvex/Look/down.svg");
        const int size = 12 * quorvex::SizeFactor();
        CTableDelegate::initStyleOption(option, index);
        option->features |= QStyleOptionViewItem::HasDecoration;
        option->icon = arrow;
        // Twice as wide as the arrow is high, which leaves room beside it.
        option->decorationSize = {2 * size, size}; // away from the next cell, whose arrow it would seem to be
        option->decorationAlignment = Qt::AlignLeft | Qt::AlignVCenter;
        option->decorationPosition = QStyleOptionViewItem::Right;
    }
    bool editorEvent(QEvent* event, QAbstractItemModel*, const QStyleOptionViewItem&, const QModelIndex& cell) override
    {
        const bool isClick =
            event->type() == QEvent::MouseButtonRelease && static_cast<QMouseEvent*>(event)->button() == Qt::LeftButton;
        if (!isClick) return false;
        // The call comes later, when rows may have moved; a persistent index follows its cell,
        // where a plain one could point to another.
        const auto open = [view = m_view, cell = QPersistentModelIndex(cell)] { view->edit(cell); };
        QMetaObject::invokeMethod(m_view, open, Qt::QueuedConnection); // the view still works with the click
        // True tells the view that the click has been dealt with.
        return true;
    }
    void updateEditorGeometry(QWidget* editor, const QStyleOptionViewItem& option, const QModelIndex&) const override
    {
        editor->setGeometry(option.rect); // it has an arrow of its own
    }
    QTreeView* const m_view;
};
}

// The tooltip of the delete button is saved first, because UpdateButtons replaces it whenever
// nothing can be taken out. The form is kept by reference and must outlive the editor.
PatrolEditor::PatrolEditor(const Ui_CPTZControlClass& ui)
    : m_ui(ui), m_points(nullptr), m_takeOut(ui.m_pDelBtn->toolTip())
{
    QTreeView* view = m_ui.m_pPatrolEditView;
    // The model comes first: setModel makes the selection model that is connected below, and
    // another model later would bring a new one without that connection.
    view->setModel(&m_points);
    view->setItemDelegate(new ChoiceDelegate(view));
    view->setEditTriggers(QTreeView::EditKeyPressed); // a click opens the choices by itself
    view->header()->setSectionResizeMode(0, QHeaderView::Stretch);
    connect(view->selectionModel(), &QItemSelectionModel::currentChanged, this, &PatrolEditor::UpdateButtons);
    connect(&m_points, &QAbstractItemModel::rowsInserted, this, &PatrolEditor::UpdateButtons);
    connect(&m_points, &QAbstractItemModel::rowsRemoved, this, &PatrolEditor::UpdateButtons);

    connect(m_ui.m_pAddBtn, &QToolButton::clicked, this, &PatrolEditor::onPatrolAddPreset);
    connect(m_ui.m_pDelBtn, &QToolButton::clicked, this, [this] { ChangePoint(0); });
    connect(m_ui.m_pUpBtn, &QToolButton::clicked, this, [this] { ChangePoint(-1); });
    connect(m_ui.m_pDownBtn, &QToolButton::clicked, this, [this] { ChangePoint(1); });
}

void PatrolEditor::Open(
    const Path& path, const std::vector<PresetStruct>& presets, const PatrolLimits& limits, bool isFishEye)
{
    m_ui.m_pPtrolName->setText(Text("Patrol") + QString::number(path.number));
    // Read by onPatrolAddPreset; it is 0 before the first Open, so no point could be added until
    // then.
    m_mostPoints = limits.points;
    m_points.SetChoices(presets, limits, path);
    m_points.SetCruisePath(path);
    // HasChoices is asked after SetChoices, so the empty table says either how to begin or that
    // there is no preset to choose.
    m_ui.m_pPatrolEditView->setProperty("blankText",
        m_points.HasChoices() ? Text("Press + for each place, then choose its preset")
                              : Text("NoPresetPointsAreAvailable"));
    m_ui.m_pPatrolEditView->setColumnHidden(1, isFishEye); // all views turn alike
    m_ui.m_pPatrolEditView->header()->setMinimumSectionSize(60 * quorvex::SizeFactor());
    m_ui.m_pPatrolView->hide();
    m_ui.m_pEditFrame->show();
    // Called outright, so the buttons are right even if the new path brought no row signal.
    UpdateButtons();
}

// Only swaps the two views. The points stay in the model, so GetPath still returns them.
void PatrolEditor::Close()
{
    m_ui.m_pEditFrame->hide();
    m_ui.m_pPatrolView->show();
}

void PatrolEditor::Tell(const char* text) const { ShowInfo(m_ui.m_pPatrolEditView, Text(text)); }

void PatrolEditor::onPatrolAddPreset()
{
    // The limit is checked before the model is touched. AppendPoint may still refuse, which is
    // told as a lack of presets.
    if (m_points.rowCount() >= m_mostPoints) return Tell("NoMoreKeyPointIsAllowed");
    if (!m_points.AppendPoint()) return Tell("NoPresetPointsAreAvailable");
    // The new point becomes current, so the buttons act on it: the third one is row 2.
    m_ui.m_pPatrolEditView->setCurrentIndex(m_points.index(m_points.rowCount() - 1, 0));
}

void PatrolEditor::ChangePoint(int by)
{
    QTreeView* view = m_ui.m_pPatrolEditView;
    // Without a current cell the index is invalid and its row is -1.
    const int row = view->currentIndex().row();
    if (row < 0) return Tell("SelectAPatrolPoint");
    // Move returns the row to select, so the selection stays with the point and repeated clicks
    // carry it further.
    if (by) view->setCurrentIndex(m_points.index(m_points.Move(row, by), 0));
    else m_points.removeRow(row);
}

void PatrolEditor::UpdateButtons()
{
    // With three points last is 2: row 0 can only go down, row 2 only up. An empty table gives -1
    // for last, which turns all four buttons off and makes the tooltips say that the patrol is
    // empty.
    const int row = m_ui.m_pPatrolEditView->currentIndex().row(), last = m_points.rowCount() - 1;
    m_ui.m_pDelBtn->setEnabled(row >= 0);
    m_ui.m_pUpBtn->setEnabled(row > 0);
    m_ui.m_pDownBtn->setEnabled(row >= 0 && row < last);
    m_ui.m_pConfirmBtn->setEnabled(last >= 0);
    const QString whyNot = last < 0 ? Text("ThePatrolIsEmpty") : QString();
    m_ui.m_pConfirmBtn->setToolTip(whyNot);
    // The order of the cases matters: an empty patrol also has no row, and should not ask the user
    // to select one.
    m_ui.m_pDelBtn->setToolTip(row >= 0 ? m_takeOut : last < 0 ? whyNot : Text("SelectAPatrolPoint"));
}
