// An empty field is a slash, on cards and in windows. The style sheets know it by its text.
#pragma once
#include "PlayWindow/PlainText.h"

namespace quorvex {

inline QString Slash() { return QStringLiteral("/"); }
inline QString OrSlash(const QString& text) { return text.isEmpty() ? Slash() : text; }
inline QString OrSlash(const std::string& text) { return OrSlash(KestPlayWindow::PlainText(text)); } // from a device

} // namespace quorvex
