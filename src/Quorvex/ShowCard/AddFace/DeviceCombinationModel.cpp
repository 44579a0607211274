#include "Quorvex/ShowCard/AddFace/DeviceCombinationModel.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "Panelstore/LogicModel.h"
#include <QPixmap>
#include <QSignalBlocker>

using namespace KestGUIToolkit;

namespace quorvex {

CDeviceCombinationModel::CDeviceCombinationModel(const DeviceCombinationParam& param, QObject* parent)
    : CCombination_Model(parent), m_param(param)
{
    connect(this, &QAbstractItemModel::rowsInserted, this, &CDeviceCombinationModel::onModelRowsInserted);
    if (!m_param.bAddDeviceModel) return;
    Panelstore::VideoDeviceNodeParam devices;
    devices.option = m_param.nNodeOption;
    devices.options[2] = m_param.bNodeFlag1;
    devices.options[3] = m_param.bNodeFlag3;
    devices.options[5] = m_param.bNodeFlag2;
    devices.options[9] = m_param.bNodeFlag4;
    AddModel(new Panelstore::CIDeviceManagerModel(
        devices, std::make_shared<hubrix::CDeviceManagerDelegate>(), this, nullptr));
}

Panelstore::CIDeviceManagerModel* CDeviceCombinationModel::GetDeviceManagerModel() const
{
    return findChild<Panelstore::CIDeviceManagerModel*>();
}

void CDeviceCombinationModel::onModelRowsInserted(const QModelIndex& miParent, int iFirst, int iLast)
{
    if (miParent.isValid() || !m_param.bShowRefreshButton) return;
    const QSignalBlocker blocker(this); // the rows are new to everybody
    for (int row = iFirst; row <= iLast; ++row) {
        setData(index(row, 0), QPixmap(":/Panelstore/Images/Public/VideoDevice/Refresh.svg"), RightPixmapRole);
        setData(index(row, 0), tr("Refresh"), RightPixmapTipRole);
    }
}

QVariant CCheckedDeviceModel::data(const QModelIndex& index, int role) const
{
    const QVariant own =
        role == Qt::CheckStateRole ? CDeviceCombinationModel::data(index, OwnCheckStateRole) : QVariant();
    return own.isValid() ? own : CDeviceCombinationModel::data(index, role);
}

bool CCheckedDeviceModel::setData(const QModelIndex& index, const QVariant& value, int role)
{
    return CDeviceCombinationModel::setData(index, value, role == Qt::CheckStateRole ? OwnCheckStateRole : role);
}

Qt::ItemFlags CCheckedDeviceModel::flags(const QModelIndex& index) const
{
    return CDeviceCombinationModel::flags(index) | Qt::ItemIsUserCheckable;
}

static int CheckState(const QModelIndex& index) { return index.data(Qt::CheckStateRole).toInt(); }

QList<QModelIndex> CCheckedDeviceModel::GetCheckedTopIndexes() const
{
    QList<QModelIndex> checked;
    for (int row = 0; row < rowCount(); ++row)
        if (CheckState(index(row, 0)) == Qt::Checked) checked += index(row, 0);
    return checked;
}

QList<QModelIndex> CCheckedDeviceModel::GetCheckedChildIndexes() const
{
    QList<QModelIndex> checked;
    for (int row = 0; row < rowCount(); ++row) {
        const QModelIndex top = index(row, 0);
        if (CheckState(top) == Qt::Unchecked) continue;
        for (int child = 0; child < rowCount(top); ++child)
            if (CheckState(index(child, 0, top)) == Qt::Checked) checked += index(child, 0, top);
    }
    return checked;
}

std::vector<std::string> CCheckedDeviceModel::GetCheckedTopGUIDs() const
{
    std::vector<std::string> devices;
    for (const QModelIndex& top : GetCheckedTopIndexes())
        if (top.data(NodeTypeRole) != DeviceGroupNode)
            devices.push_back(top.data(DeviceIDRole).toString().toStdString());
    return devices;
}

void CCheckedDeviceModel::SetAllTopCheckState(int state)
{
    for (int row = 0; row < rowCount(); ++row) setData(index(row, 0), state, Qt::CheckStateRole);
}

} // namespace quorvex
