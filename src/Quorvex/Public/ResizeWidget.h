#pragma once
#include <QWidget>

namespace quorvex {

class CResizeWidget : public QWidget { // tells of its new sizes
    Q_OBJECT

public:
    using QWidget::QWidget;

signals:
    void SignalResizeEvent();

protected:
    void resizeEvent(QResizeEvent* event) override
    {
        QWidget::resizeEvent(event);
        emit SignalResizeEvent();
    }
};

} // namespace quorvex
