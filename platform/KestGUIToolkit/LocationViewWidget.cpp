/*
 * Puts a single search field into the widget, without margins, so that it fills the widget's whole
 * width.
 */
#include "KestGUIToolkit/LocationViewWidget.h"
#include <QHBoxLayout>
#include <QLineEdit>

namespace KestGUIToolkit {

CLocationViewWidget::CLocationViewWidget(QWidget* parent) : QWidget(parent)
{
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    auto* line = new QLineEdit(this);
    line->setPlaceholderText(tr("Search"));
    layout->addWidget(line);
}

} // namespace KestGUIToolkit
