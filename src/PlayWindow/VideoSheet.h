#pragma once
#include <QString>

namespace KestPlayWindow {

// The looks of all that play windows open. What they rarely open reads it when it is made: read by all windows, it
// would delay the start. A widget gets it before its children: else Qt may have chosen their looks already.
QString VideoSheet();

} // namespace KestPlayWindow
