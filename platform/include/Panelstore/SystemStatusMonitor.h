#pragma once
#include "KestGUIToolkit/Singletons.h"

namespace Panelstore {

class CSystemStatusMonitor : public QObject { // through KestGUIToolkit::CObjectSingleton
    Q_OBJECT

public:
    explicit CSystemStatusMonitor(QObject* parent = nullptr);
    bool IsSnapshotSpaceEnough() const; // both from any thread
    bool IsRecordSapceEnough() const;
};

} // namespace Panelstore

template <>
QPointer<Panelstore::CSystemStatusMonitor> KestGUIToolkit::CObjectSingleton<Panelstore::CSystemStatusMonitor>::s_object;
