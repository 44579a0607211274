// The texts of the settings. Whoever saves pictures tells some of them, too.
#pragma once
#include <QCoreApplication>

namespace quorvex {

inline QString SetupText(const char* key) { return QCoreApplication::translate("quorvex::CQuorixSetupWid", key); }

} // namespace quorvex
