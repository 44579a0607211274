#pragma once
#include <QString>

inline QString seen(QString text) { return text.remove(QChar(0x200B)); } // without spaces that have no width
