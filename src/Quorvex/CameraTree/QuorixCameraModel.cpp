/*
 * Lays the dashboard's look over a tree of groups and cameras and reads the check marks back out
 * of it. data() adds plain names, search colours and preview buttons to what the base model
 * returns; play marks and hints are stored through setData. The checked group IDs come from the
 * top rows, the camera IDs from the rows below a group, and copies of the cameras are then made by
 * ID. The kind given to the constructor decides whether cameras have rows.
 */
#include "Quorvex/CameraTree/QuorixCameraModel.h"
#include "Cortexkit/ColorManager.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "PlayWindow/ActionSet.h"
#include "PlayWindow/PlainText.h"
#include <QPixmap>
#include <QSignalBlocker>

using namespace KestGUIToolkit;

namespace quorvex {

static QString PublicIcon(const char* name)
{
    return QString(":/publicIcon/Images/public/PublicIcon/%1.svg").arg(name);
}
static bool IsChecked(const QModelIndex& index) { return index.data(Qt::CheckStateRole).toInt() != Qt::Unchecked; }

static Panelstore::LogicNodeParam NodeParam(uint32_t modelKind)
{
    Panelstore::LogicNodeParam param;
    param.options[Panelstore::LogicNodeParam::Cameras] = modelKind != CQuorixCameraModel::GroupsOnly;
    return param;
}

CQuorixCameraModel::CQuorixCameraModel(QObject* parent, uint32_t modelKind, bool previewButtons)
    : CLogicModel(NodeParam(modelKind), std::make_shared<hubrix::CGroupManagerDeletage>(), parent, {}),
      m_nModelKind(modelKind), m_bPreviewButtons(previewButtons), m_button(PublicIcon("PlaywithBg"))
{
    InitModel();
}

void CQuorixCameraModel::InitModel()
{
    SetColumnCount(1);
    setHeaderData(0, Qt::Horizontal, tr("All"));
    setHeaderData(0, Qt::Horizontal, int(Qt::AlignLeft | Qt::AlignVCenter), Qt::TextAlignmentRole);
    connect(this, &CQuorixCameraModel::rowsAboutToBeRemoved, this, &CQuorixCameraModel::OnRowsAboutToBeRemoved,
        Qt::UniqueConnection); // the host's model may have connected it already
    if (m_bPreviewButtons) connect(this, &CQuorixCameraModel::rowsInserted, this, &CQuorixCameraModel::OnGroupRowsAdd);
}

// A group can arrive with cameras already below it, so the children of new rows are covered too.
// iEnd belongs to the range: 4 to 6 means three rows.
void CQuorixCameraModel::OnGroupRowsAdd(const QModelIndex& miParent, int iStart, int iEnd)
{
    const QSignalBlocker blocker(this); // filters over this model do not know the rows yet
    const QString hint = tr("ViewAllCamerasInGroup");
    for (int row = iStart; row <= iEnd; ++row) {
        const QModelIndex index = this->index(row, 0, miParent);
        if (miParent.isValid()) setData(index, hint, RightPixmapTipRole);
        for (int camera = 0; camera < rowCount(index); ++camera)
            setData(this->index(camera, 0, index), hint, RightPixmapTipRole);
    }
}

QVariant CQuorixCameraModel::data(const QModelIndex& index, int role) const
{
    const auto name = [&] { return CLogicModel::data(index, Qt::DisplayRole).toString(); };
    if (role == Qt::DisplayRole) return KestPlayWindow::PlainText(name());
    if (role == Qt::EditRole) return name(); // whole: it is searched for
    if (role == Qt::ForegroundRole) {
        const QString text = name();
        // A null keyword would be found in every name and colour every row. Without a hit the base
        // model decides.
        for (const QString& keyword : headerData(0, Qt::Horizontal, KeywordsRole).toStringList())
            if (!keyword.isNull() && text.contains(keyword, Qt::CaseInsensitive))
                return CUiSingleton<cortexkit::CAIColorManager>::Instance()->getFilterTextClr();
    }
    const QVariant value = CLogicModel::data(index, role);
    const bool isOfButton = m_bPreviewButtons && (role == RightPixmapRole || role == RightPixmapTipRole);
    // What the base model holds wins; the button and its tip only fill the gap, and only for
    // cameras.
    if (!isOfButton || value.isValid() || CLogicModel::data(index, NodeTypeRole) != CameraNode) return value;
    return role == RightPixmapRole ? QVariant(m_button) : QVariant(tr("Preview"));
}

static std::string NodeID(const QModelIndex& index, int nodeType, int idRole)
{
    return index.data(NodeTypeRole) == nodeType ? index.data(idRole).toString().toStdString() : std::string();
}

std::string CQuorixCameraModel::GetCameraIDByIndex(const QModelIndex& index) const
{
    return NodeID(index, CameraNode, ElementIDRole);
}

std::string CQuorixCameraModel::GetGroupIDByIndex(const QModelIndex& index) const
{
    return NodeID(index, GroupNode, GroupIDRole);
}

// The index must be one of this model, so a filter's index has to be mapped first.
kest7310::ICamera* CQuorixCameraModel::FindCamera(const QModelIndex& index) const
{
    kest7310::IElement* element = FindElementByElementIndex(index);
    return element && element->GetType() == kest7310::CameraElement ? dynamic_cast<kest7310::ICamera*>(element)
                                                                    : nullptr;
}

QIcon CQuorixCameraModel::GetCameraIcon(bool online, bool enabled, bool playing)
{
    // Offline or disabled beats playing, so an offline camera marked as playing still gets
    // CameraOffline.
    const char* const picture = !online || !enabled ? "CameraOffline" : playing ? "CameraPlaying" : "Camera";
    return KestPlayWindow::FindIcon(PublicIcon(picture));
}

void CQuorixCameraModel::SetCameraPlayState(const QModelIndex& index, bool playing)
{
    const kest7310::ICamera* camera = FindCamera(index);
    if (!camera) return;
    const QVariant marked = GetCameraIcon(camera->IsOnline(), camera->IsEnabled(), true);
    setData(index, playing ? marked : QVariant(), Qt::DecorationRole); // none: the host has its own
}

// Kept in the header data; the GetChecked methods do not look at it.
void CQuorixCameraModel::SetMaxCheckCount(int count) { setHeaderData(0, Qt::Horizontal, count, CheckLimitRole); }

// Goes one level deep. Where cameras have rows, pass a group's index: from the root, checked
// groups add nothing. Where only groups have rows, pass the root, and a checked group adds the IDs
// of its elements.
QVector<std::string> CQuorixCameraModel::GetCheckedCameraGUIDs(const QModelIndex& parent) const
{
    QVector<std::string> cameras;
    for (int row = 0; row < rowCount(parent); ++row) {
        const QModelIndex index = this->index(row, 0, parent);
        if (!IsChecked(index)) continue;
        if (index.data(NodeTypeRole) == CameraNode) cameras.append(index.data(CameraIDRole).toString().toStdString());
        const auto* group = m_nModelKind == GroupsOnly ? FindAreaModelByAreaID(GetGroupIDByIndex(index)) : nullptr;
        if (!group) continue;
        for (const kest7310::IElement* element : group->GetAllElements()) cameras.append(element->GetID());
    }
    return cameras;
}

// Replaces what the list held and reads the top rows only. The result is true even when nothing is
// checked.
bool CQuorixCameraModel::GetCheckedGroupIDs(QVector<std::string>& groupIDs) const
{
    groupIDs.clear();
    for (int row = 0; row < rowCount(); ++row) {
        const std::string id = GetGroupIDByIndex(index(row, 0));
        if (!id.empty() && IsChecked(index(row, 0))) groupIDs.append(id);
    }
    return true;
}

// Duplicates stay: a camera checked in two groups comes back twice.
CQuorixCameraModel::Elements CQuorixCameraModel::GetCheckedCameraObjects() const
{
    Elements cameras;
    QVector<std::string> groupIDs;
    if (m_nModelKind == GroupsWithCameras) GetCheckedGroupIDs(groupIDs);
    for (const std::string& groupID : groupIDs) cameras += GetCheckedCameraObjectsInGroup(groupID);
    return cameras;
}

CQuorixCameraModel::Elements CQuorixCameraModel::GetCheckedCameraObjectsInGroup(const std::string& groupID) const
{
    hubrix::CGroupManagerDeletage groups;
    Elements cameras;
    // The group's check mark is not asked for here, so the caller has to pass a checked one.
    if (m_nModelKind == GroupsOnly)
        for (const auto& camera : groups.CreateAllElementCopys(groupID)) cameras.append(camera);
    for (int row = 0; row < rowCount(); ++row) {
        const QModelIndex group = index(row, 0);
        if (GetGroupIDByIndex(group) != groupID || !IsChecked(group)) continue;
        // An ID that yields no copy is left out, so there can be fewer objects than checked
        // cameras.
        for (const std::string& id : GetCheckedCameraGUIDs(group))
            if (const auto camera = groups.CreateElementCopy(groupID, id)) cameras.append(camera);
    }
    return cameras;
}

// An ID may be a checked camera's or that of its group, whose name the first camera in it
// supplies. Groups-only trees have no camera objects, so there the name comes from the group
// itself, as it does for a checked group that gave no objects.
std::string CQuorixCameraModel::FindCheckedItemString(const std::string& id) const
{
    for (const auto& camera : GetCheckedCameraObjects()) {
        if (camera->GetID() == id) return camera->GetName();
        if (camera->GetParentID() == id) return camera->GetParentName();
    }
    QVector<std::string> groupIDs;
    GetCheckedGroupIDs(groupIDs);
    const auto group = groupIDs.contains(id) ? hubrix::CGroupManagerDeletage().CreateGroupCopy(id) : nullptr;
    return group ? group->GetName() : std::string();
}

} // namespace quorvex
