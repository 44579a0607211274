/*
 * Finds the frame by its name among the direct children, so repeated calls reuse one frame and fit
 * it to the widget's present size.
 */
#include "Quorvex/Public/FocusFrame.h"
#include <QWidget>

namespace quorvex {

void ShowFocusFrame(QWidget* widget, bool on)
{
    const auto name = QStringLiteral("m_pFocusFrame");
    auto* frame = widget->findChild<QWidget*>(name, Qt::FindDirectChildrenOnly);
    if (!on) return delete frame;
    if (!frame) frame = new QWidget(widget);
    frame->setObjectName(name);
    frame->setAttribute(Qt::WA_StyledBackground);
    frame->setAttribute(Qt::WA_TransparentForMouseEvents);
    frame->resize(widget->size());
    frame->show();
}

} // namespace quorvex
