// The settings of one dashboard. They also tell where pictures of alarms are saved.
#pragma once
#include "Quorvex/Setup/AttributeConfigInfo.h"
#include <QObject>

class QWidget;

namespace quorvex {

class CQuorixCameraModel;

class AlarmSettings : public QObject { // GUI thread
    Q_OBJECT

public:
    AlarmSettings(const CQuorixCameraModel& site, QWidget* dashboard); // the site's cameras count by default

    const AttributeConfigInfo& Current() const { return m_current; }
    bool IsStored() const { return m_isStored; } // else they stand in for settings that could not be read
    bool Load();                                 // anew: another dashboard may have saved

    // In the background, under a wait dialog. Whoever owns the parent may have deleted it when this comes back.
    bool Save(const AttributeConfigInfo& config, QWidget* parent);

signals:
    void Changed();

private:
    void Set(const AttributeConfigInfo& config);
    void ApplyPictureSaving() const;

    AttributeConfigInfo m_current;
    bool m_isStored = false;
};

} // namespace quorvex
