/*
 * Fills lists of tags from a search and keeps them in step with it. The rows go when a search
 * starts or is cleared, and are built anew from GetFiles when it completes; single changes of tags
 * touch just their own row. A row's number is the tag's index in the search, which renaming and
 * deleting rely on. Cells are clones of one prepared item per kind of column, to which MakeItem
 * adds what differs between tags.
 */
#include "controller/Playback/TagFileModels.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "PlayWindow/ActionSet.h"
#include "PlayWindow/ClockText.h"
#include "PlayWindow/PlainText.h"
#include <QLocale>

namespace KestPlayWindow {

using Tags = CSearchLabelFileController;

static void ShowButton(QStandardItem& item, const char* picture, const QString& tip)
{
    item.setData(tip, KestGUIToolkit::RightPixmapTipRole);
    item.setData(FindRowButton(QString(":/Kest7310/Toolbar/Images/Public/Control/Toolbar/%1.png").arg(picture)),
        KestGUIToolkit::RightPixmapRole);
    item.setData(true, KestGUIToolkit::HandCursorRole);
}

CBaseTagFileModel::CBaseTagFileModel(const QList<Kind>& columns, CAbstractSearchFileController* tags,
    CAbstractSearchFileController* records, QObject* parent)
    : CBaseFileModel(columns, parent), m_tags(tags), m_records(records)
{
    // Creates an item for each column in use; MakeItem looks them up with at(), which throws for a
    // kind that is missing.
    for (const Kind column : columns) m_blanks[column].setEditable(false);
    ShowButton(m_blanks[Edit], "Edit", CBaseFileModel::tr("Edit"));
    ShowButton(m_blanks[Remove], "Delete", CBaseFileModel::tr("Remove"));
    ShowButton(m_blanks[Location], "Switch", CBaseFileModel::tr("Location"));
    connect(tags, &Tags::SignalSearchFileStart, this, &CBaseTagFileModel::OnRemoveAllRows);
    connect(tags, &Tags::SignalClearSearch, this, &CBaseTagFileModel::OnRemoveAllRows);
    connect(tags, &Tags::SignalSearchFileComplete, this, &CBaseTagFileModel::OnReLoadFileModel);
    // Other searches can fill the list too, but they have no signals for single tags.
    if (const auto* changed = qobject_cast<Tags*>(tags)) {
        connect(changed, &Tags::SignalInsertLabelFile, this, &CBaseTagFileModel::OnInsertLabelFile);
        connect(changed, &Tags::SignalDeleteLabelFile, this, &CBaseTagFileModel::OnDeleteLabelFile);
        connect(changed, &Tags::SignalModifyLabelName, this, &CBaseTagFileModel::OnModifyLabelName);
    }
    // The search may have completed before this model was connected.
    OnReLoadFileModel();
}

void CBaseTagFileModel::OnReLoadFileModel()
{
    OnRemoveAllRows();
    Rewindo::PlaybackFiles files;
    if (m_tags) m_tags->GetFiles(files);
    if (files.empty()) return;
    const int count = int(files.size());
    // Done before signals are blocked, since views must learn of the new rows; only filling them
    // is silent.
    insertRows(0, count);
    {
        const QSignalBlocker silence(this); // one signal for all: whoever follows each cell of thousands stands still
        for (int row = 0; row < count; ++row) {
            const QList<QStandardItem*> items = MakeRow(uint(row), *files[size_t(row)]);
            for (int column = 0; column < items.size(); ++column) setItem(row, column, items[column]);
        }
    }
    emit dataChanged(index(0, 0), index(count - 1, columnCount() - 1));
}

void CBaseTagFileModel::OnInsertLabelFile(uint uIndex)
{
    Rewindo::PlaybackFiles files;
    if (!m_tags) return;
    m_tags->GetFiles(files);
    // GetFiles gives nothing while a search runs, so the index may lie beyond the list: index 3
    // needs at least 4 files.
    if (uIndex < files.size()) insertRow(int(uIndex), MakeRow(uIndex, *files[uIndex]));
    else OnReLoadFileModel();
}

QList<QStandardItem*> CBaseTagFileModel::MakeRow(uint row, const Rewindo::CPlaybackFile& tag) const
{
    QList<QStandardItem*> items;
    // The kinds come from the header, so that cells match the columns in whatever order the model
    // was given them.
    for (int column = 0; column < columnCount(); ++column)
        items += MakeItem(headerData(column, Qt::Horizontal, KestGUIToolkit::ColumnKindRole).toInt(), row, tag);
    return items;
}

QStandardItem* CBaseTagFileModel::MakeItem(int kind, uint row, const Rewindo::CPlaybackFile& tag) const
{
    const int64_t begin = tag.GetStreamBegTime(), end = tag.GetStreamEndTime();
    // Called just for the columns that need a size, as it asks the records anew for each tag.
    const auto findSize = [&] { return qulonglong(m_records ? m_records->CalculateTotalSizeByTime(begin, end) : 0); };
    QStandardItem* item = m_blanks.at(kind).clone();
    switch (kind) {
    case CheckedIndex:
        item->setCheckable(true);
        item->setData(findSize(), SizeRole);
        // A column with check boxes shows the row's number as well, counted from 1.
        [[fallthrough]];
    case Index: item->setText(QString::number(row + 1)); break;
    case TagName: item->setText(PlainText(tag.GetFileName())); break;
    case Time: item->setText(DateText(tag.GetFileBegTime())); break;
    // The C locale gives the same text in any language: 1536 bytes are 1.50 KiB.
    case Size: item->setText(QLocale::c().formattedDataSize(qint64(findSize()), 2)); break;
    case Status: item->setText(tr("Wait")); break;
    case Location: item->setData(qlonglong(begin), BeginRole); break;
    }
    return item;
}

void CBaseTagFileModel::OnModifyLabelName(uint uIndex, const std::string& strName)
{
    const int column = FindColumn(TagName);
    if (column >= 0) item(int(uIndex), column)->setText(PlainText(strName));
}

// No records are given, as none of these columns shows a size.
CEditTagFileModel::CEditTagFileModel(CSearchLabelFileController* tags, QObject* parent)
    : CBaseTagFileModel({Index, TagName, Time, Edit, Remove, Location}, tags, nullptr, parent), m_tags(tags)
{
}

QString CEditTagFileModel::GetTagName(uint row) const
{
    Rewindo::PlaybackFiles files;
    if (m_tags) m_tags->GetFiles(files);
    // Taken from the search, because the cell holds the text after PlainText. Empty if the row is
    // beyond the list, as during a search.
    return row < files.size() ? QString::fromStdString(files[row]->GetFileName()) : QString();
}

} // namespace KestPlayWindow
