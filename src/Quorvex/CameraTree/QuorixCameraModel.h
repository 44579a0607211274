#pragma once
#include "Panelstore/Panelstore.h"

namespace quorvex {

class CQuorixCameraModel : public Panelstore::CLogicModel { // groups and cameras, with the mark of those that play
    Q_OBJECT

public:
    using Panelstore::CLogicModel::CLogicModel;
    void SetCameraPlayState(const QModelIndex& index, bool playing);
};

} // namespace quorvex
