/*
 * Tells callers through one shared object whether space is left for snapshots and recordings.
 */
#pragma once
#include "KestGUIToolkit/Singletons.h"

namespace Panelstore {

class CSystemStatusMonitor : public QObject { // through KestGUIToolkit::CObjectSingleton; any thread may ask
    Q_OBJECT

public:
    explicit CSystemStatusMonitor(QObject* parent = nullptr);
    bool IsSnapshotSpaceEnough() const;
    bool IsRecordSapceEnough() const;
};

} // namespace Panelstore

// Only declares this pointer; exactly one source file must define it, or linking fails.
template <>
QPointer<Panelstore::CSystemStatusMonitor> KestGUIToolkit::CObjectSingleton<Panelstore::CSystemStatusMonitor>::s_object;
