#pragma once
#include <QtGlobal>
#include <unistd.h>

// Root may write everywhere, the people who use the client may not.
inline void setRootRights(bool on)
{
    static const bool isRoot = geteuid() == 0;
    if (isRoot && seteuid(on ? 0 : 65534) != 0) qFatal("the user cannot be changed");
}
