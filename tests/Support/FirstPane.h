#pragma once
#include "client/CameraWall.h"

inline CStreamPlayWindow* firstPane(const QWidget& client) // of the page "Live"
{
    return client.findChild<CameraWall*>()->Windows().first();
}
