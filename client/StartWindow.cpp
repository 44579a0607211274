#include "StartWindow.h"
#include <QIcon>
#include <QLabel>
#include <QScreen>
#include <QStyle>
#include <QToolButton>
#include <QVBoxLayout>

StartWindow::StartWindow(const hubstore::IAIInterface& plugin)
{
    setWindowTitle("Quorvex");
    setWindowIcon(QIcon(plugin.getAIIconUrl()));
    const int unit = screen()->size().height() / 90; // everything grows with the screen, as the dashboard does
    setStyleSheet(QString(R"(
        StartWindow { background-color: #0C0E11; }
        QLabel { color: #F2F4F5; font-size: %1px; font-weight: 300; }
        QToolButton { color: #F2F4F5; background-color: #17191D; border: 1px solid #17191D; border-radius: %2px;
            font-size: %3px; padding: %4px %5px %5px; }
        QToolButton:hover { background-color: #1F2227; border-color: #1F2227; }
        QToolButton:pressed { background-color: #0C0E11; border-color: #32353C; }
        QToolButton:focus { border-color: #C3D90A; })")
                      .arg(unit * 8 / 3)
                      .arg(unit * 2 / 3)
                      .arg(unit * 3 / 2)
                      .arg(unit * 5 / 2)
                      .arg(unit * 3 / 2));

    auto* name = new QLabel("Quorvex", this);
    auto* button = new QToolButton(this);
    button->setObjectName(plugin.getObjectName());
    button->setText(plugin.getAIName());
    button->setIcon(QIcon(plugin.getAIIconUrl()));
    button->setIconSize(QSize(8, 8) * unit);
    button->setToolButtonStyle(Qt::ToolButtonTextUnderIcon);
    button->setFixedSize(QSize(22, 18) * unit);
    button->setCursor(Qt::PointingHandCursor);
    button->setShortcut(Qt::Key_Return);
    connect(button, &QToolButton::clicked, this, &StartWindow::openClicked);

    auto* layout = new QVBoxLayout(this);
    layout->setSpacing(unit * 3);
    layout->addStretch();
    layout->addWidget(name, 0, Qt::AlignHCenter);
    layout->addWidget(button, 0, Qt::AlignHCenter);
    layout->addStretch();
    setGeometry(QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, QSize(64, 40) * unit, screen()->geometry()));
}
