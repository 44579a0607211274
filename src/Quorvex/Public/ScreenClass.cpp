/*
 * Keeps one screen class for the whole process and makes object names from it that style sheets
 * can select on. SetScreenClass has to come before NameByScreen, because names already given do
 * not follow a later change.
 */
#include "Quorvex/Public/ScreenClass.h"
#include <QStyle>
#include <QWidget>

namespace quorvex {

static int s_class = 0;

int ScreenClass() { return s_class; }

void SetScreenClass(int screenWidth)
{
    // 3840 is still below 4096 and gives 3, suffix 2k; 4096 itself gives 4.
    s_class = screenWidth <= 1366 ? 0 : screenWidth <= 1600 ? 1 : screenWidth <= 1920 ? 2 : screenWidth < 4096 ? 3 : 4;
}

QString ScreenSuffix()
{
    static constexpr const char* suffixes[] = {"1366", "1600", "1920", "2k", "4k"};
    return suffixes[s_class];
}

void NameByScreen(QWidget* child, const QString& base) { Rename(child, base + ScreenSuffix()); }

void Rename(QWidget* widget, const QString& name)
{
    if (widget->objectName() == name) return;
    widget->setObjectName(name);
    Repolish(widget);
}

void Repolish(QWidget* widget)
{
    if (!widget->testAttribute(Qt::WA_WState_Polished)) return; // that is still to come
    widget->style()->unpolish(widget);
    widget->style()->polish(widget);
}

} // namespace quorvex
