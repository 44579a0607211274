// Texts from outside, such as the names of cameras, tags and persons: devices and other users have written them.
#pragma once
#include <QString>

namespace KestPlayWindow {

// What tips, labels, lists and notices get of such a text, ours and the host's: one line, short enough to be measured
// at once, and never taken for markup, which could open any file. Else it looks the same. To compare, search or store,
// use the text itself.
QString PlainText(const QString& text);
inline QString PlainText(const std::string& text) { return PlainText(QString::fromStdString(text)); }

} // namespace KestPlayWindow
