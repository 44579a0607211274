#include "controller/Playback/TagFileModels.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "PlayWindow/PlainText.h"
#include <QDateTime>
#include <QLocale>
#include <QPixmap>

namespace KestPlayWindow {

using Tags = CSearchLabelFileController;

CBaseTagFileModel::CBaseTagFileModel(const QList<Kind>& columns, CAbstractSearchFileController* tags,
    CAbstractSearchFileController* records, QObject* parent)
    : CBaseFileModel(columns, parent), m_tags(tags), m_records(records)
{
    connect(tags, &Tags::SignalSearchFileStart, this, &CBaseTagFileModel::OnRemoveAllRows);
    connect(tags, &Tags::SignalClearSearch, this, &CBaseTagFileModel::OnRemoveAllRows);
    connect(tags, &Tags::SignalSearchFileComplete, this, &CBaseTagFileModel::OnReLoadFileModel);
    if (const auto* changed = qobject_cast<Tags*>(tags)) {
        connect(changed, &Tags::SignalInsertLabelFile, this, &CBaseTagFileModel::OnInsertLabelFile);
        connect(changed, &Tags::SignalDeleteLabelFile, this, &CBaseTagFileModel::OnDeleteLabelFile);
        connect(changed, &Tags::SignalModifyLabelName, this, &CBaseTagFileModel::OnModifyLabelName);
    }
    OnReLoadFileModel();
}

void CBaseTagFileModel::OnReLoadFileModel()
{
    OnRemoveAllRows();
    Rewindo::PlaybackFiles files;
    if (m_tags) m_tags->GetFiles(files);
    for (uint row = 0; row < files.size(); ++row) AddRow(row, *files[row]);
}

void CBaseTagFileModel::OnInsertLabelFile(uint uIndex)
{
    Rewindo::PlaybackFiles files;
    if (!m_tags) return;
    m_tags->GetFiles(files);
    if (uIndex < files.size()) AddRow(uIndex, *files[uIndex]);
    else OnReLoadFileModel();
}

void CBaseTagFileModel::AddRow(uint row, const Rewindo::CPlaybackFile& tag)
{
    QList<QStandardItem*> items;
    for (int column = 0; column < columnCount(); ++column)
        items += MakeItem(headerData(column, Qt::Horizontal, KestGUIToolkit::ColumnKindRole).toInt(), row, tag);
    insertRow(int(row), items);
}

static void ShowButton(QStandardItem& item, const char* picture, const QString& tip)
{
    item.setData(tip, KestGUIToolkit::RightPixmapTipRole);
    item.setData(QPixmap(QString(":/Kest7310/Toolbar/Images/Public/Control/Toolbar/%1.png").arg(picture)),
        KestGUIToolkit::RightPixmapRole);
    item.setData(true, KestGUIToolkit::HandCursorRole);
}

QStandardItem* CBaseTagFileModel::MakeItem(int kind, uint row, const Rewindo::CPlaybackFile& tag) const
{
    const int64_t begin = tag.GetStreamBegTime(), end = tag.GetStreamEndTime();
    const auto size = qulonglong(m_records ? m_records->CalculateTotalSizeByTime(begin, end) : 0);
    auto* item = new QStandardItem;
    item->setEditable(false);
    switch (kind) {
    case CheckedIndex:
        item->setCheckable(true);
        item->setData(size, SizeRole);
        [[fallthrough]];
    case Index: item->setText(QString::number(row + 1)); break;
    case TagName: item->setText(plainText(tag.GetFileName())); break;
    case Time:
        item->setText(QDateTime::fromSecsSinceEpoch(tag.GetFileBegTime()).toString("yyyy-MM-dd hh:mm:ss"));
        break;
    case Size: item->setText(QLocale::c().formattedDataSize(qint64(size), 2)); break;
    case Status: item->setText(tr("Wait")); break;
    case Edit: ShowButton(*item, "Edit", CBaseFileModel::tr("Edit")); break;
    case Remove: ShowButton(*item, "Delete", CBaseFileModel::tr("Remove")); break;
    case Location:
        ShowButton(*item, "Switch", CBaseFileModel::tr("Location"));
        item->setData(qlonglong(begin), BeginRole);
        break;
    }
    return item;
}

void CBaseTagFileModel::OnModifyLabelName(uint uIndex, const std::string& strName)
{
    const int column = FindColumn(TagName);
    if (column >= 0) item(int(uIndex), column)->setText(plainText(strName));
}

CEditTagFileModel::CEditTagFileModel(CSearchLabelFileController* tags, QObject* parent)
    : CBaseTagFileModel({Index, TagName, Time, Edit, Remove, Location}, tags, nullptr, parent), m_tags(tags)
{
}

QString CEditTagFileModel::GetTagName(uint row) const
{
    Rewindo::PlaybackFiles files;
    if (m_tags) m_tags->GetFiles(files);
    return row < files.size() ? QString::fromStdString(files[row]->GetFileName()) : QString();
}

} // namespace KestPlayWindow
