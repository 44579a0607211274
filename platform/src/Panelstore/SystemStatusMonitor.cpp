#include "Panelstore/SystemStatusMonitor.h"
#include "Site/HostDisk.h"

namespace Panelstore {

CSystemStatusMonitor::CSystemStatusMonitor(QObject* parent) : QObject(parent) {}
bool CSystemStatusMonitor::IsSnapshotSpaceEnough() const { return !site::IsDiskFull(); }

// Of records and downloads, which may have drives of their own: whoever writes to a full one notices it.
bool CSystemStatusMonitor::IsRecordSapceEnough() const
{
    return !site::IsDiskFull() || !site::IsDiskFull(site::GetDownloadFolder());
}

} // namespace Panelstore

template <> QPointer<Panelstore::CSystemStatusMonitor>
    KestGUIToolkit::CObjectSingleton<Panelstore::CSystemStatusMonitor>::s_object{};
