// A list of the site's devices to choose from.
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

} // namespace quorvex
