// The settings of one dashboard. They also tell where pictures of alarms are saved.
#pragma once
#include "Quorvex/Setup/AttributeConfigInfo.h"
#include <QTimer>

class QWidget;

namespace quorvex {

class CQuorixCameraModel;

class AlarmSettings : public QObject { // GUI thread
    Q_OBJECT

public:
    AlarmSettings(const CQuorixCameraModel& site, QWidget* dashboard);

    const AttributeConfigInfo& GetConfig() const { return m_current; }
    bool ShowsCamera(const std::string& cameraID) const; // its alarms
    static bool ShowsEveryCamera(const std::vector<QuorletCameraInfo>& chosen);

    // Both return what the user has to know when they fail, or nothing.

    // Anew: another dashboard may have saved. What another program holds is read as soon as it lets go.
    QString Load();
    // Only what differs from the current ones, for others may have saved the rest. In the background, under a wait
    // dialog. Whoever owns the parent may have deleted it when this comes back.
    QString Save(const AttributeConfigInfo& config, QWidget* parent);

signals:
    void Changed();

private:
    void Set(const AttributeConfigInfo& config);

    const CQuorixCameraModel& m_site;
    AttributeConfigInfo m_current;
    QTimer m_nextTry;
};

} // namespace quorvex
