#pragma once
#include "KestGUIToolkit/TreeModels.h"

namespace quorvex {

// The phones that were caught near a target, one a row. The headers outlast clear().
class CElectricalInfoModel : public KestGUIToolkit::CStandardItemModel {
    Q_OBJECT

public:
    explicit CElectricalInfoModel(QObject* parent = nullptr);
    QVariant headerData(int section, Qt::Orientation orientation, int role = Qt::DisplayRole) const override;
};

} // namespace quorvex
