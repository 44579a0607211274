// Has the dashboard's icons linked, for a test of parts that show some and don't name them.
#pragma once
#include <QtGlobal>

inline void linkIcons() { Q_INIT_RESOURCE(quorvex_look); }
