// What isn't known is a dash, on cards and in windows. The style sheets know it by its text.
#pragma once
#include "PlayWindow/PlainText.h"

namespace quorvex {

inline QString Dash() { return QStringLiteral("\u2013"); }
inline QString OrDash(const QString& text) { return text.isEmpty() ? Dash() : text; }
inline QString OrDash(const std::string& text) { return OrDash(KestPlayWindow::plainText(text)); } // from a device

} // namespace quorvex
