/*
 * Fills a panel with a form and one text, and keeps a small label in its corner at every size.
 */
#include "Quorvex/Public/NoDataPanel.h"
#include "ui_NoDataColPanel.h"

namespace quorvex {

NoDataPanel::NoDataPanel(QWidget* parent, const QString& text) : QWidget(parent), m_corner(new QLabel(this))
{
    setAttribute(Qt::WA_TranslucentBackground);
    m_corner->setFixedSize(15, 15);
    // May be a local: the widgets it creates belong to the panel.
    Ui_NoDataColPanel ui;
    ui.setupUi(this);
    ui.m_pNoDataText->setText(text);
}

void NoDataPanel::resizeEvent(QResizeEvent* event)
{
    // At 200 x 100 the label goes to 185, 85.
    m_corner->move(width() - m_corner->width(), height() - m_corner->height());
    QWidget::resizeEvent(event);
}

CNoDataColPanel::CNoDataColPanel(QWidget* parent) : NoDataPanel(parent, tr("NoDataInfo")) {}
CNoDataRowPanel::CNoDataRowPanel(QWidget* parent) : NoDataPanel(parent, tr("NoDataInfo")) {}

} // namespace quorvex
