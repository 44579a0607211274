#pragma once
#include <QPainter>
#include <QStyleOption>
#include <QWidget>

namespace quorvex {

class CResizeWidget : public QWidget { // tells of its new sizes
    Q_OBJECT

public:
    using QWidget::QWidget;

signals:
    void SignalResizeEvent();

protected:
    void paintEvent(QPaintEvent*) override // its ground in the style sheet
    {
        QStyleOption option;
        option.initFrom(this);
        QPainter painter(this);
        style()->drawPrimitive(QStyle::PE_Widget, &option, &painter, this);
    }
    void resizeEvent(QResizeEvent* event) override
    {
        QWidget::resizeEvent(event);
        emit SignalResizeEvent();
    }
};

} // namespace quorvex
