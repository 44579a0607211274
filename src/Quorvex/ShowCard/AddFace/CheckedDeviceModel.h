#pragma once
#include "Quorvex/ShowCard/AddFace/DeviceCombinationModel.h"

namespace quorvex {

class CCheckedDeviceModel : public CDeviceCombinationModel { // the same list with check boxes, for several devices
    Q_OBJECT

public:
    using CDeviceCombinationModel::CDeviceCombinationModel;
    QVariant data(const QModelIndex& index, int role = Qt::DisplayRole) const override;
    bool setData(const QModelIndex& index, const QVariant& value, int role = Qt::EditRole) override;
    Qt::ItemFlags flags(const QModelIndex& index) const override;

    void SetAllTopCheckState(int state);
    QList<QModelIndex> GetCheckedTopIndexes() const;
    QList<QModelIndex> GetCheckedChildIndexes() const;   // below rows that are checked themselves, or partly
    std::vector<std::string> GetCheckedTopGUIDs() const; // of devices, not of groups

private:
    int GetState(const QModelIndex& index) const { return data(index, Qt::CheckStateRole).toInt(); }
};

} // namespace quorvex
