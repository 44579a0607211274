/*
 * Fills the tab of tags beside a recorded picture: it arranges the columns, lets a click on a tag
 * move the player there, and shows either the list or a line that tells why it is empty. Signals
 * of the tag search set the text of that line. Follow runs when rows come or go and when a search
 * ends; it chooses between list and line, counts the rows in the tab's title and refits the column
 * of times. PlaceColumns and Follow need the view to have its model already.
 */
#include "TagList.h"
#include "KestGUIToolkit/ItemDelegates.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include "ui/Playback/TagTable.h"
#include "ui_VideoWindow.h"
#include <QHeaderView>
#include <QStyledItemDelegate>

using namespace KestPlayWindow;
using Model = CEditTagFileModel;
using Tags = CSearchLabelFileController;

static QString Clock(const QVariant& time) // the day stands above the list
{
    // "2026-10-25 02:30:00 CEST"; most have no zone.
    const QStringList parts = time.toString().split(' ');
    // The example becomes "02:30 CEST". Without a zone the third part is empty, and trimming takes
    // off the space left behind.
    return (parts.value(1).left(5) + ' ' + parts.value(2)).trimmed();
}

// Changes only what is painted; the model keeps the full date and time.
struct ClockDelegate : QStyledItemDelegate {
    using QStyledItemDelegate::QStyledItemDelegate;
    QString displayText(const QVariant& value, const QLocale&) const override { return Clock(value); }
};

TagList::TagList(const Ui_VideoWindow& ui, const CInstantPlaybackDisplayWnd& picture, const CPlaybackMenuManager& menu,
    QObject* parent)
    : QObject(parent), m_ui(ui), m_tags(*picture.GetPlayer().GetTags())
{
    CInstantPlaybackController* player = &picture.GetPlayer();
    auto* table = new TagTable(ui.viewTags, player->GetTags());
    PlaceColumns();
    // Only a click on the time or the name moves the player. The moment to play is read from the
    // Location column of the same row, which PlaceColumns hides but the model still answers for.
    connect(ui.viewTags, &QTreeView::clicked, player, [player](const QModelIndex& cell) {
        const int column = cell.column(), time = Model::Time, name = Model::TagName;
        const auto* model = qobject_cast<const Model*>(cell.model());
        const QModelIndex moment = cell.siblingAtColumn(model->FindColumn(Model::Location));
        if (column == model->FindColumn(time) || column == model->FindColumn(name))
            player->PlayFrom(time_t(moment.data(Model::BeginRole).toLongLong()));
    });

    QAction* add = menu.GetAction(PlaybackMenuParam::AddCustomTag);
    connect(ui.btnTag, &QPushButton::clicked, add, &QAction::trigger);
    const auto followEntry = [this, add] { m_ui.btnTag->setEnabled(add->isEnabled()); };
    connect(add, &QAction::changed, this, followEntry);
    // The signal tells of later changes only, so the state at the start is taken here.
    followEntry();
    for (const auto changed : {&QAbstractItemModel::rowsInserted, &QAbstractItemModel::rowsRemoved})
        connect(&table->GetModel(), changed, this, &TagList::Follow);
    for (const auto ended : {&Tags::SignalSearchFileComplete, &Tags::SignalClearSearch})
        connect(&m_tags, ended, this, &TagList::Follow);
    const auto tell = [this](auto signal, const QString& reason) { // why the list is empty
        connect(&m_tags, signal, m_ui.labelTags, [this, reason] { m_ui.labelTags->setText(ToLines(reason)); });
    };
    const QString none = tr("No tags on this day");
    tell(&Tags::SignalClearSearch, none);
    tell(&Tags::SignalSearchFileStart, tr("Searching…"));
    // After a search that has found something this text is set, too, but Follow hides the label as
    // long as there are rows.
    tell(&Tags::SignalSearchFileSucc, none);
    tell(&Tags::SignalSearchFileFailed, m_tags.GetSearchFailedText());
    ui.labelTags->setText(none);
    Follow();
}

void TagList::PlaceColumns()
{
    QHeaderView& header = *m_ui.viewTags->header();
    const auto find = [model = qobject_cast<const Model*>(m_ui.viewTags->model())](
                          Model::Kind kind) { return model->FindColumn(kind); };
    const int buttonWidth = m_ui.viewTags->fontMetrics().height() * 2;
    header.hide();
    // moveSection counts places on the screen, not columns of the model. The two agree here as
    // long as no section has been moved before.
    header.moveSection(find(Model::Time), 0);
    for (const Model::Kind unasked : {Model::Index, Model::Location}) header.hideSection(find(unasked));
    header.setSectionResizeMode(find(Model::TagName), QHeaderView::Stretch);
    header.setMinimumSectionSize(buttonWidth);
    for (const Model::Kind narrow : {Model::Time, Model::Edit, Model::Remove}) {
        header.setSectionResizeMode(find(narrow), QHeaderView::Fixed);
        header.resizeSection(find(narrow), buttonWidth); // times follow what they are
    }
    // A view doesn't own its delegates; as children of the view they are deleted with it.
    m_ui.viewTags->setItemDelegateForColumn(find(Model::Time), new ClockDelegate(m_ui.viewTags));
    auto* buttons = new KestGUIToolkit::CRightToLeftPixmapDelegate(m_ui.viewTags); // only in the row that is meant
    for (const Model::Kind button : {Model::Edit, Model::Remove})
        m_ui.viewTags->setItemDelegateForColumn(find(button), buttons);
}

void TagList::FitTimes() // in the night when the clocks are set back, some have a zone
{
    const auto& model = *qobject_cast<const Model*>(m_ui.viewTags->model());
    const int column = model.FindColumn(Model::Time);
    const QFontMetrics metrics = m_ui.viewTags->fontMetrics();
    // A plain time has five characters and is taken to be as wide as this one. Only longer texts,
    // such as those with a zone, are measured themselves.
    int longest = metrics.horizontalAdvance("00:00");
    for (int row = 0; row < model.rowCount(); ++row)
        if (const QString text = Clock(model.index(row, column).data()); text.size() > 5)
            longest = qMax(longest, metrics.horizontalAdvance(text));
    m_ui.viewTags->header()->resizeSection(column, longest + metrics.height());
}

// The title is "Tags 3" with three rows and plain "Tags" with none. The count also serves as yes
// or no: at 0 the list gives way to the label.
void TagList::Follow()
{
    FitTimes();
    const int count = m_ui.viewTags->model()->rowCount();
    m_ui.tabFound->setTabText(
        m_ui.tabFound->indexOf(m_ui.pageTags), count ? tr("Tags") + QString(" %1").arg(count) : tr("Tags"));
    m_ui.viewTags->setVisible(count);
    m_ui.labelTags->setHidden(count);
}
