// A plug-in like any other, whose own symbols are hidden: it tells which objects it finds.
#include "SharedObjects.h"

extern "C" Q_DECL_EXPORT void Find(std::map<std::string, void*>& objects) { objects = FindSharedObjects(); }
