#pragma once
#include <QObject>
#include <string>

class PtzQueue;

class CPTZWndSyncManager : public QObject { // tells all panels of a camera what one of them has changed
    Q_OBJECT

public:
    static CPTZWndSyncManager* Instance();

signals:
    void NotifyWnds(const std::string& cameraID);
    void PresetsChanged(const std::string& cameraID);
    void PatrolsChanged(const std::string& cameraID, const QObject* by);
    void BusyChanged(const PtzQueue* queue); // whether its camera has yet to answer orders
};
