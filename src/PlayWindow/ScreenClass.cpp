/*
 * Sorts the screen by its width and derives from that the names that style sheets select on and a
 * factor for sizes that code sets itself. SetScreenClass stores the width, and the other functions
 * read it again at each call, so it has to be set before widgets are named or sized.
 */
#include "PlayWindow/ScreenClass.h"
#include <QGridLayout>
#include <QStyle>
#include <QWidget>
#include <atomic>

namespace quorvex {

static std::atomic_int s_width = 0; // pictures are drawn on threads of their own

void SetScreenClass(int screenWidth) { s_width = screenWidth; }

// A width of 0, before any was set, gives class 0.
int ScreenClass() { return s_width <= 1366 ? 0 : s_width <= 1600 ? 1 : s_width <= 1920 ? 2 : s_width < 4096 ? 3 : 4; }

QString ScreenSuffix()
{
    static constexpr const char* suffixes[] = {"1366", "1600", "1920", "2k", "4k"};
    return suffixes[ScreenClass()];
}

QString ScreenSizes() { return s_width < 3200 ? ScreenSuffix() : QStringLiteral("4k"); }

int SizeFactor() { return ScreenSizes() == "4k" ? 2 : 1; }

void SizeRoom(const QWidget* form)
{
    const int factor = SizeFactor();
    if (factor == 1) return;
    // Layouts at any depth are found, those of child widgets too. A second call would multiply
    // them all again: a gap of 10 would become 40 instead of 20.
    for (QLayout* layout : form->findChildren<QLayout*>()) {
        layout->setContentsMargins(layout->contentsMargins() * factor);
        // A grid has two spacings, and its spacing() is -1 when they differ.
        if (auto* grid = qobject_cast<QGridLayout*>(layout)) {
            grid->setHorizontalSpacing(grid->horizontalSpacing() * factor);
            grid->setVerticalSpacing(grid->verticalSpacing() * factor);
        } else {
            layout->setSpacing(layout->spacing() * factor);
        }
        for (int i = 0; i < layout->count(); ++i) {
            QSpacerItem* gap = layout->itemAt(i)->spacerItem();
            if (!gap) continue;
            const QSize size = gap->sizeHint() * factor;
            const QSizePolicy policy = gap->sizePolicy();
            // Without the policies, changeSize would fall back to Minimum, and stretching gaps
            // would no longer stretch.
            gap->changeSize(size.width(), size.height(), policy.horizontalPolicy(), policy.verticalPolicy());
        }
    }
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
    if (!widget->testAttribute(Qt::WA_WState_Polished)) return; // Qt will polish it when it is shown
    widget->style()->unpolish(widget);
    widget->style()->polish(widget);
}

} // namespace quorvex
