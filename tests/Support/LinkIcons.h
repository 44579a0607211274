// Has the dashboard's icons linked, for a test of parts that show some and don't name them. The macro works in no
// namespace, and tests that are compiled together have one.
#pragma once
#include <QtGlobal>

inline void linkIcons() { Q_INIT_RESOURCE(quorvex_look); }
