// What the host's widgets show of names, which anybody may have given.
#pragma once
#include <QTextDocument>

namespace KestGUIToolkit {

inline QString ShortName(const QString& name) // measuring all of a very long one would take seconds
{
    const int longest = 200;
    return name.size() > longest ? name.left(longest) + "\u2026" : name;
}

inline QString PlainTip(const QString& text) // markup could open any file
{
    const QString tip = ShortName(text);
    return Qt::mightBeRichText(tip) ? Qt::convertFromPlainText(tip) : tip;
}

} // namespace KestGUIToolkit
