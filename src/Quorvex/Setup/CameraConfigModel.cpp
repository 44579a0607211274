/*
 * Turns the check boxes of a tree of groups into a list of channel and device ids, and such a list
 * back into checks, within a limit of 100. Changes of boxes go through Check, which walks down
 * from a row and uses up the free places that its caller got from FreePlaces. Reading and
 * restoring walk the groups with VisitCameras. SetCheckState alone emits Chosen, so restoring a
 * list doesn't pass for a choice of the user's.
 */
#include "Quorvex/Setup/CameraConfigModel.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/TreeModels.h"
#include <QSet>
#include <set>

using namespace KestGUIToolkit;

namespace quorvex {

CCameraConfigModel::CCameraConfigModel(QObject* parent) : CQuorixCameraModel(parent, GroupsWithCameras, false)
{
    setHeaderData(0, Qt::Horizontal, tr("All"), Qt::DisplayRole);
    setHeaderData(0, Qt::Horizontal, Qt::Unchecked, Qt::CheckStateRole);
    setHeaderData(0, Qt::Horizontal, true, CheckableRole);
    SetMaxCheckCount(limit);
}

QVariant CCameraConfigModel::data(const QModelIndex& index, int role) const
{
    const QVariant value = CQuorixCameraModel::data(index, role);
    // Views draw no box for a row without a check state, so a missing one becomes unchecked.
    return role == Qt::CheckStateRole && !value.isValid() ? QVariant(Qt::Unchecked) : value;
}

int CCameraConfigModel::FreePlaces() const
{
    return headerData(0, Qt::Horizontal, CheckLimitRole).toInt()
        - GetCheckCount(this, QModelIndex(), NodeTypeRole, CameraNode);
}

void CCameraConfigModel::SetCheckState(const QModelIndex& index, int state)
{
    int freePlaces = FreePlaces();
    if (state != Qt::PartiallyChecked) Check(index, state == Qt::Checked, freePlaces);
    emit Chosen();
}

void CCameraConfigModel::Check(const QModelIndex& index, bool checked, int& freePlaces)
{
    // With 98 cameras checked, 2 places are free: checking a group of five unchecked ones checks
    // the first two and passes over the rest.
    const bool isIdle = checked ? freePlaces <= 0 : index.data(Qt::CheckStateRole).toInt() == Qt::Unchecked;
    if (isIdle) return; // below an unchecked row there are no checked ones
    for (int row = 0; row < rowCount(index); ++row) Check(this->index(row, 0, index), checked, freePlaces);
    const bool isChecked = index.data(Qt::CheckStateRole).toInt() == Qt::Checked;
    // Groups only lead to their cameras. A camera already in the wanted state costs no place.
    if (index.data(NodeTypeRole) != CameraNode || checked == isChecked) return;
    setData(index, checked ? Qt::Checked : Qt::Unchecked, Qt::CheckStateRole);
    freePlaces -= checked ? 1 : -1;
}

static QuorletCameraInfo CameraOf(const QModelIndex& row)
{
    return {row.data(CameraIDRole).toString().toStdString(), row.data(DeviceIDRole).toString().toStdString()};
}

bool CCameraConfigModel::VisitCameras(
    const QModelIndex& parent, const std::function<bool(const QModelIndex& row)>& visit) const
{
    for (int i = 0, count = rowCount(parent); i < count; ++i) {
        const QModelIndex row = index(i, 0, parent);
        const int type = row.data(NodeTypeRole).toInt();
        if (type == CameraNode && !visit(row)) return false;
        // A false from a nested group ends the walk on the levels above, too.
        if (type == GroupNode && !VisitCameras(row, visit)) return false;
    }
    return true;
}

int CCameraConfigModel::CameraCount() const
{
    int count = 0;
    VisitCameras({}, [&](const QModelIndex&) { return ++count > 0; });
    return count;
}

bool CCameraConfigModel::GetCheckedCameras(std::vector<QuorletCameraInfo>& cameras, const QModelIndex& parent) const
{
    cameras.clear();
    return VisitCameras(parent, [&](const QModelIndex& row) {
        if (row.data(Qt::CheckStateRole).toBool()) cameras.push_back(CameraOf(row));
        return true;
    });
}

void CCameraConfigModel::CheckAll(bool checked)
{
    int freePlaces = FreePlaces();
    for (int row = 0; row < rowCount(); ++row) Check(index(row, 0), checked, freePlaces);
}

bool CCameraConfigModel::SetCheckedCameras(const std::vector<QuorletCameraInfo>& cameras, const QModelIndex& parent)
{
    std::set<std::pair<std::string, std::string>> wanted;
    QSet<QString> ids; // of them: most rows need no further look
    for (const QuorletCameraInfo& camera : cameras) {
        wanted.emplace(camera.ChannelGUID, camera.GUID);
        ids.insert(QString::fromStdString(camera.ChannelGUID));
    }

    // Before the places are counted, so that the old choice takes none of them from the new one.
    CheckAll(false);
    int freePlaces = FreePlaces();
    const auto isWanted = [&](const QModelIndex& row) {
        // Spares the other rows the conversion of two ids to std::string.
        if (!ids.contains(row.data(CameraIDRole).toString())) return false;
        const QuorletCameraInfo camera = CameraOf(row);
        return wanted.count({camera.ChannelGUID, camera.GUID}) > 0;
    };
    if (cameras.empty()) return true;
    VisitCameras(parent, [&](const QModelIndex& row) { // a camera may stand in several groups
        if (isWanted(row)) Check(row, true, freePlaces);
        // Ends the walk at the hundredth checked camera.
        return freePlaces > 0;
    });
    return true;
}

} // namespace quorvex
