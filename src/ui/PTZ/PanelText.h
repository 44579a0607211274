// The texts of the PTZ panel, for its pages.
#pragma once
#include <QCoreApplication>

namespace ptz {

inline constexpr char panel[] = "CPTZControlWnd"; // their context
inline constexpr char noneToTurn[] = "Choose a camera that can turn";
inline QString Text(const char* key) { return QCoreApplication::translate(panel, key); }

} // namespace ptz
