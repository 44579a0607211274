// Lists of tags, which follow their search.
#pragma once
#include "controller/Playback/BaseFileModel.h"
#include "controller/Playback/SearchLabelFileController.h"
#include <QPointer>
#include <map>

namespace KestPlayWindow {

class CBaseTagFileModel : public CBaseFileModel {
    Q_OBJECT

public:
    // Records tell how large each tag's moment is; null: nobody asks for it.
    CBaseTagFileModel(const QList<Kind>& columns, CAbstractSearchFileController* tags,
        CAbstractSearchFileController* records, QObject* parent);

private:
    void OnInsertLabelFile(uint uIndex);
    void OnDeleteLabelFile(uint uIndex) { removeRow(int(uIndex)); }
    void OnModifyLabelName(uint uIndex, const std::string& strName);
    void OnReLoadFileModel();
    QList<QStandardItem*> MakeRow(uint row, const Rewindo::CPlaybackFile& tag) const;
    QStandardItem* MakeItem(int kind, uint row, const Rewindo::CPlaybackFile& tag) const;

    const QPointer<CAbstractSearchFileController> m_tags, m_records;
    std::map<int, QStandardItem> m_blanks; // by kind of column: what all rows have in common, such as buttons
};

class CEditTagFileModel : public CBaseTagFileModel { // tags can be renamed and deleted
    Q_OBJECT

public:
    CEditTagFileModel(CSearchLabelFileController* tags, QObject* parent);
    QString GetTagName(uint row) const; // as it was given
    // RemoveTag and ModifyTag wait for the device: the model may be gone afterwards.
    bool RemoveTag(uint row) { return m_tags && m_tags->DeleteLabel(row); }
    bool ModifyTag(uint row, const std::string& name) { return m_tags && m_tags->ModifyLabel(row, name); }

private:
    const QPointer<CSearchLabelFileController> m_tags;
};

} // namespace KestPlayWindow
