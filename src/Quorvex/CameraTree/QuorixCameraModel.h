#pragma once
#include "Panelstore/LogicModel.h"

namespace quorvex {

class CQuorixCameraModel : public Panelstore::CLogicModel { // groups and cameras, with the mark of those that play
    Q_OBJECT

public:
    explicit CQuorixCameraModel(QObject* parent);
    void SetCameraPlayState(const QModelIndex& index, bool playing);
};

} // namespace quorvex
