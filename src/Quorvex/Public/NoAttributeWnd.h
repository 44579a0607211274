// Stands in the place of attributes when none are chosen.
#pragma once
#include <QPixmap>
#include <QWidget>
#include <memory>

class Ui_NoAttributeWnd;

namespace quorvex {

class CNoAttributeWnd : public QWidget {
    Q_OBJECT

public:
    explicit CNoAttributeWnd(QWidget* parent = nullptr);
    ~CNoAttributeWnd() override;

    bool m_bShiftPicture = false; // on small screens the picture stands further to the right

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void FitToScreen();

    std::unique_ptr<Ui_NoAttributeWnd> m_ui;
    const QPixmap m_picture;
    int m_screen = -1; // the screen class that it is fitted to
};

} // namespace quorvex
