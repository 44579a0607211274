#pragma once
#include "Windows/Windows.h"
#include <QObject>

namespace KestPlayWindow {

// What drives a player, as the window sees it that shows the pictures.
class CAbstractPlaybackController : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;
    virtual int GetPort() const = 0; // -1: there is no player
    // Draws on each picture, on the player's thread. Null removes it.
    virtual void RegisterDrawFun(void (*callback)(long port, HDC context, void* user), void* user, uint32_t type) = 0;
    // Fractions of the whole picture; -1 four times: all of it.
    virtual bool SetDisplayRegion(float left, float top, float right, float bottom) = 0;
};

} // namespace KestPlayWindow
