// How large the screen is. The looks of everything depend on this one number: all windows are on one screen.
#pragma once
#include <QString>

class QWidget;

namespace quorvex {

int ScreenClass();                    // 0 to 4: up to 1366, 1600 and 1920 pixels, below 4096, and wider
void SetScreenClass(int screenWidth); // widgets that exist keep their looks until they are named or filled again

QString ScreenSuffix();                                 // "1366", "1600", "1920", "2k" or "4k"
void NameByScreen(QWidget* child, const QString& base); // the style sheets have a rule for each suffix

// What a main window has as its property "screen", and the sheet of sizes in its name. A screen of 3840 pixels has the
// names of 2k, but needs the sizes of 4k.
QString ScreenSizes();
int SizeFactor();                   // 2 with the sizes of 4k, else 1: for what no style sheet sizes
void SizeRoom(const QWidget* form); // multiplies the form's margins and gaps by SizeFactor

void Rename(QWidget* widget, const QString& name); // with the looks that the style sheets have for the name
// Applies the rules of the style sheets again, after a property that they select on has changed.
void Repolish(QWidget* widget);

} // namespace quorvex
