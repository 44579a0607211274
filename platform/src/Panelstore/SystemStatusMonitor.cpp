#include "Panelstore/SystemStatusMonitor.h"
#include "Site/HostDisk.h"

namespace Panelstore {

CSystemStatusMonitor::CSystemStatusMonitor(QObject* parent) : QObject(parent) {}
bool CSystemStatusMonitor::IsSnapshotSpaceEnough() const { return !site::IsDiskFull(); }
bool CSystemStatusMonitor::IsRecordSapceEnough() const { return !site::IsDiskFull(); }

} // namespace Panelstore

template <> QPointer<Panelstore::CSystemStatusMonitor>
    KestGUIToolkit::CObjectSingleton<Panelstore::CSystemStatusMonitor>::s_object{};
