#include "Quorvex/ShowCard/AddFace/CheckedDeviceModel.h"
#include "KestGUIToolkit/ItemDataRole.h"

using namespace KestGUIToolkit;

namespace quorvex {

static constexpr int s_ownState = 360; // a role: the host's models may have check states of their own

QVariant CCheckedDeviceModel::data(const QModelIndex& index, int role) const
{
    const QVariant own = role == Qt::CheckStateRole ? CDeviceCombinationModel::data(index, s_ownState) : QVariant();
    return own.isValid() ? own : CDeviceCombinationModel::data(index, role);
}

bool CCheckedDeviceModel::setData(const QModelIndex& index, const QVariant& value, int role)
{
    return CDeviceCombinationModel::setData(index, value, role == Qt::CheckStateRole ? s_ownState : role);
}

Qt::ItemFlags CCheckedDeviceModel::flags(const QModelIndex& index) const
{
    return CDeviceCombinationModel::flags(index) | Qt::ItemIsUserCheckable;
}

void CCheckedDeviceModel::SetAllTopCheckState(int state)
{
    for (int row = 0; row < rowCount(); ++row) setData(index(row, 0), state, Qt::CheckStateRole);
}

QList<QModelIndex> CCheckedDeviceModel::GetCheckedTopIndexes() const
{
    QList<QModelIndex> checked;
    for (int row = 0; row < rowCount(); ++row)
        if (GetState(index(row, 0)) == Qt::Checked) checked += index(row, 0);
    return checked;
}

QList<QModelIndex> CCheckedDeviceModel::GetCheckedChildIndexes() const
{
    QList<QModelIndex> checked;
    for (int row = 0; row < rowCount(); ++row) {
        const QModelIndex top = index(row, 0);
        for (int child = 0; GetState(top) && child < rowCount(top); ++child)
            if (GetState(index(child, 0, top)) == Qt::Checked) checked += index(child, 0, top);
    }
    return checked;
}

std::vector<std::string> CCheckedDeviceModel::GetCheckedTopGUIDs() const
{
    std::vector<std::string> ids;
    for (const QModelIndex& row : GetCheckedTopIndexes())
        if (row.data(NodeTypeRole) != DeviceGroupNode) ids.push_back(row.data(DeviceIDRole).toString().toStdString());
    return ids;
}

} // namespace quorvex
