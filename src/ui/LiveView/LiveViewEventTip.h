#pragma once
#include <QFrame>
#include <memory>

class Ui_LiveViewEventTip;

class CLiveViewEventTip : public QFrame { // tells in place of a picture why there is none
    Q_OBJECT

public:
    explicit CLiveViewEventTip(QWidget* parent); // hidden, as after each new text
    ~CLiveViewEventTip() override;
    void SetTipText(const QString& text);

private:
    void resizeEvent(QResizeEvent* event) override;

    std::unique_ptr<Ui_LiveViewEventTip> m_ui;
};
