// Lists of the site's devices to choose from.
#pragma once
#include "KestGUIToolkit/TreeModels.h"

namespace Panelstore {
class CIDeviceManagerModel;
}

namespace quorvex {

struct DeviceCombinationParam {
    bool bAddDeviceModel = false; // without it the list is empty
    bool bShowRefreshButton = false;
    uint32_t nNodeOption = 0; // nNodeOption and the flags choose the devices, as the host's model understands them
    bool bNodeFlag1 = false;
    bool bNodeFlag2 = false;
    bool bNodeFlag3 = false;
    bool bNodeFlag4 = false;
};

class CDeviceCombinationModel : public KestGUIToolkit::CCombination_Model {
    Q_OBJECT

public:
    CDeviceCombinationModel(const DeviceCombinationParam& param, QObject* parent);
    Panelstore::CIDeviceManagerModel* GetDeviceManagerModel() const; // null when there is none

private slots:
    void onModelRowsInserted(const QModelIndex& miParent, int iFirst, int iLast);

private:
    const DeviceCombinationParam m_param;
};

class CCheckedDeviceModel : public CDeviceCombinationModel { // with check boxes, whose states are its own
    Q_OBJECT

public:
    using CDeviceCombinationModel::CDeviceCombinationModel;
    QVariant data(const QModelIndex& index, int role = Qt::DisplayRole) const override;
    bool setData(const QModelIndex& index, const QVariant& value, int role = Qt::EditRole) override;
    Qt::ItemFlags flags(const QModelIndex& index) const override;

    QList<QModelIndex> GetCheckedTopIndexes() const;
    QList<QModelIndex> GetCheckedChildIndexes() const;   // below rows that are checked or partly checked
    std::vector<std::string> GetCheckedTopGUIDs() const; // of devices, not of their groups
    void SetAllTopCheckState(int state);
};

} // namespace quorvex
