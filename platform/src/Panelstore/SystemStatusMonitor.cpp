#include "Panelstore/SystemStatusMonitor.h"
#include "Site/HostDisk.h"
#include <QFile>

namespace Panelstore {

static bool IsSpaceEnough() // of a folder that can't be reached, room isn't what is missing
{
    const std::string folder = site::GetCaptureFolder();
    return !QFile::exists(QString::fromStdString(folder)) || !site::IsDiskFull(folder);
}

CSystemStatusMonitor::CSystemStatusMonitor(QObject* parent) : QObject(parent) {}
bool CSystemStatusMonitor::IsSnapshotSpaceEnough() const { return IsSpaceEnough(); }
bool CSystemStatusMonitor::IsRecordSapceEnough() const { return IsSpaceEnough(); }

} // namespace Panelstore

template <> QPointer<Panelstore::CSystemStatusMonitor>
    KestGUIToolkit::CObjectSingleton<Panelstore::CSystemStatusMonitor>::s_object{};
