#pragma once
#include "PlayWindow/PlayWindowEvents.h"
#include <QObject>

namespace KestPlayWindow {

// Adds to what a controller does with the notices of its player.
class CAbstractCameraPlaybackDelegate : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;
    virtual void HandlePlaybackEvent(const CPlaybackRemoteEvent& event) = 0; // after the controller
};

class CCameraPlaybackDelegate : public CAbstractCameraPlaybackDelegate { // tells the user of the end
    Q_OBJECT

public:
    using CAbstractCameraPlaybackDelegate::CAbstractCameraPlaybackDelegate;
    void HandlePlaybackEvent(const CPlaybackRemoteEvent& event) override;
};

} // namespace KestPlayWindow
