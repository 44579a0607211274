#pragma once
#include <QtGlobal>

namespace scenery {

double Random(uint seed, int a, int b = 0); // from 0 to 1, always the same for the same numbers

} // namespace scenery
