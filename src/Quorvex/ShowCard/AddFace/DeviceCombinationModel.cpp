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
    for (QStandardItemModel* model : GetAllModels())
        if (auto* devices = qobject_cast<Panelstore::CIDeviceManagerModel*>(model)) return devices;
    return nullptr;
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

} // namespace quorvex
