#include "Quorvex/Public/NoDataPanel.h"
#include "ui_NoDataColPanel.h"
#include "ui_NoDataRowPanel.h"

namespace quorvex {

NoDataPanel::NoDataPanel(QWidget* parent) : QWidget(parent), m_corner(new QLabel(this))
{
    setAttribute(Qt::WA_TranslucentBackground);
    m_corner->setFixedSize(15, 15);
}

void NoDataPanel::ShowText(QLabel* label, const QString& text)
{
    label->setStyleSheet(QString()); // the form's own would win over the dashboard's, which has a size for each screen
    label->setText(text);
}

void NoDataPanel::resizeEvent(QResizeEvent* event)
{
    m_corner->move(width() - m_corner->width(), height() - m_corner->height());
    QWidget::resizeEvent(event);
}

CNoDataColPanel::CNoDataColPanel(QWidget* parent) : NoDataPanel(parent)
{
    Ui_NoDataColPanel ui;
    ui.setupUi(this);
    ShowText(ui.m_pNoDataText, tr("NoDataInfo"));
}

CNoDataRowPanel::CNoDataRowPanel(QWidget* parent) : NoDataPanel(parent)
{
    Ui_NoDataRowPanel ui;
    ui.setupUi(this);
    ShowText(ui.m_pNoDataText, tr("NoDataInfo"));
}

} // namespace quorvex
