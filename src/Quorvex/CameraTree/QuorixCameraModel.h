// The groups and cameras of the site as the dashboard lists them: with preview buttons, the mark of those that play,
// and what was searched for in colour.
#pragma once
#include "Panelstore/LogicModel.h"
#include <QPixmap>
#include <QVector>

namespace quorvex {

class CQuorixCameraModel : public Panelstore::CLogicModel {
    Q_OBJECT

public:
    enum Kind : uint32_t { GroupsWithCameras = 1, GroupsOnly = 2 };
    using Elements = QVector<std::shared_ptr<kest7310::IElement>>;

    CQuorixCameraModel(QObject* parent, uint32_t modelKind, bool previewButtons);
    QVariant data(const QModelIndex& index, int role = Qt::DisplayRole) const override;
    std::string GetCameraIDByIndex(const QModelIndex& index) const; // empty unless it is a camera's row
    std::string GetGroupIDByIndex(const QModelIndex& index) const;  // empty unless it is a group's row
    kest7310::ICamera* FindCamera(const QModelIndex& index) const;  // null unless the site has it

    void SetCameraPlayState(const QModelIndex& index, bool playing);
    static QIcon GetCameraIcon(bool online, bool enabled, bool playing);

    // Partly checked groups count as checked. Where only groups have rows, all cameras of a checked group are.
    void SetMaxCheckCount(int count);
    QVector<std::string> GetCheckedCameraGUIDs(const QModelIndex& parent) const; // of the rows directly below
    bool GetCheckedGroupIDs(QVector<std::string>& groupIDs) const;
    Elements GetCheckedCameraObjects() const; // none where only groups have rows
    Elements GetCheckedCameraObjectsInGroup(const std::string& groupID) const;
    std::string FindCheckedItemString(const std::string& id) const; // name of a checked camera or group, or empty

private slots:
    void OnGroupRowsAdd(const QModelIndex& miParent, int iStart, int iEnd);

private:
    void InitModel();

    const uint32_t m_nModelKind;
    const bool m_bPreviewButtons;
    const QPixmap m_button;
};

} // namespace quorvex
