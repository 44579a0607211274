#pragma once
#include "Livecast/CameraAlarms.h"
#include <QVector>

class PaneWindow;

class PlayWindowAlarms { // hands the site's alarms to play windows
public:
    void SetWindows(const QVector<PaneWindow*>& windows); // whenever there are others

private:
    Livecast::CameraAlarms m_alarms;
    bool m_areHeard = false;
};
