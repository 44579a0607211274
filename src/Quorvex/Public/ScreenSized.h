#pragma once
#include <QStyle>
#include <QWidget>

namespace quorvex {

// Applies the rules of the style sheets again, after a name or a property that they select on has changed.
inline void Repolish(QWidget* widget)
{
    if (!widget->testAttribute(Qt::WA_WState_Polished)) return; // that is still to come
    widget->style()->unpolish(widget);
    widget->style()->polish(widget);
}

// Base of a widget class T whose looks depend on the width of the screen; one width holds for all objects of T.
template <class T> class ScreenSized {
public:
    // 0 to 4: up to 1366, 1600 and 1920 pixels, below 4096, and wider. Objects that exist keep their looks.
    static void SetScreenSizeType(int type) { s_screen = type < 0 || type > 4 ? 4 : type; }

protected:
    static QString ScreenSuffix()
    {
        static constexpr const char* suffixes[] = {"1366", "1600", "1920", "2k", "4k"};
        return suffixes[s_screen];
    }
    static void NameByScreen(QWidget* child, const QString& base) // the style sheets have a rule for each suffix
    {
        child->setObjectName(base + ScreenSuffix());
        Repolish(child);
    }

    static inline int s_screen = 0;
};

} // namespace quorvex
