/*
 * Builds a centred start page with a title and two large buttons, and turns their clicks into the
 * signals dashboardClicked and videoClicked; what opens then is up to the receiver. The name and
 * icon of the first button come from the plugin. All sizes are multiples of one unit, which the
 * constructor and AddButton each derive from the screen's height and must derive alike.
 */
#include "StartWindow.h"
#include <QIcon>
#include <QKeyEvent>
#include <QLabel>
#include <QScreen>
#include <QStyle>
#include <QToolButton>
#include <QVBoxLayout>

StartWindow::StartWindow(const hubstore::IAIInterface& plugin)
{
    setWindowTitle("Quorvex");
    setWindowIcon(QIcon(plugin.getAIIconUrl()));
    // A screen 1080 pixels high gives a unit of 12, and so a title of 32 pixels.
    const int unit = screen()->size().height() / 90; // everything grows with the screen, as the dashboard does
    setStyleSheet(QString(R"(
        StartWindow { background-color: #0C0E11; }
        StartWindow > QLabel { color: #F2F4F5; font-size: %1px; font-weight: 300; }
        QToolButton { color: #F2F4F5; background-color: #17191D; border: %6px solid #17191D; border-radius: %2px;
            font-size: %3px; padding: %4px %5px %5px; }
        QToolButton:hover { background-color: #1F2227; border-color: #1F2227; }
        QToolButton:pressed { background-color: #0C0E11; border-color: #32353C; }
        QToolButton:focus { border-color: #C3D90A; })")
                      .arg(unit * 8 / 3)
                      .arg(unit * 2 / 3)
                      .arg(unit * 3 / 2)
                      .arg(unit * 5 / 2)
                      .arg(unit * 3 / 2)
                      .arg(qMax(1, unit / 12)));

    auto* name = new QLabel("Quorvex", this);
    QToolButton* dashboard = AddButton(plugin.getAIName(), plugin.getAIIconUrl());
    dashboard->setObjectName(plugin.getObjectName());
    QToolButton* video = AddButton("Live view and playback", ":/Quorvex/Look/video.svg");
    connect(dashboard, &QToolButton::clicked, this, &StartWindow::dashboardClicked);
    connect(video, &QToolButton::clicked, this, &StartWindow::videoClicked);

    auto* buttons = new QHBoxLayout;
    buttons->setSpacing(unit * 8 / 3);
    // Equal stretches on both sides keep the pair in the middle.
    buttons->addStretch();
    buttons->addWidget(dashboard);
    buttons->addWidget(video);
    buttons->addStretch();
    auto* layout = new QVBoxLayout(this);
    layout->setSpacing(unit * 3);
    layout->addStretch();
    layout->addWidget(name, 0, Qt::AlignHCenter);
    layout->addLayout(buttons);
    layout->addStretch();
    setGeometry(QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, QSize(64, 40) * unit, screen()->geometry()));
}

// The size is fixed, so both buttons are equal whatever their text: 264 by 216 pixels with a unit
// of 12. The window owns the button; the caller still has to put it into a layout.
QToolButton* StartWindow::AddButton(const QString& name, const QString& icon)
{
    const int unit = screen()->size().height() / 90;
    auto* button = new QToolButton(this);
    button->setText(name);
    button->setIcon(QIcon(icon));
    button->setIconSize(QSize(8, 8) * unit);
    button->setToolButtonStyle(Qt::ToolButtonTextUnderIcon);
    button->setFixedSize(QSize(22, 18) * unit);
    button->setCursor(Qt::PointingHandCursor);
    return button;
}

void StartWindow::keyPressEvent(QKeyEvent* event) // Return opens what has the focus
{
    // A tool button leaves Return and Enter to its parent, so they arrive here. The cast gives
    // null if something else, or nothing, has the focus.
    auto* button = qobject_cast<QToolButton*>(focusWidget());
    if (button && (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)) button->click();
    else QWidget::keyPressEvent(event);
}
