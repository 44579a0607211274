#include "Quorvex/Public/SizedWindow.h"
#include <QCoreApplication>
#include <QKeyEvent>
#include <QLabel>
#include <QLayout>
#include <QPushButton>
#include <QScreen>

namespace quorvex {

SizedWindow::SizedWindow(QWidget* parent, double width, double height)
    : QDialog(parent, Qt::Dialog | Qt::FramelessWindowHint), m_width(width), m_height(height)
{
    setAttribute(Qt::WA_TranslucentBackground);
    setAttribute(Qt::WA_DeleteOnClose);
}

void SizedWindow::SetFrame(QPushButton* close, QLayout* room)
{
    m_close = close;
    m_room = room;
    connect(close, &QPushButton::clicked, this, &QWidget::close);
    close->setToolTip(Translate("Close"));
    for (QLabel* label : findChildren<QLabel*>()) label->setTextFormat(Qt::PlainText); // devices write on them
}

void SizedWindow::FitTo(QSize screen)
{
    m_screenSize = screen;
    setFixedSize(int(m_width * screen.width()), int(m_height * screen.height()));
    move(parentWidget()->screen()->geometry().center() - rect().center()); // by itself, a dialog stands too high
    const int side = screen.width() / 52, top = screen.width() / 66, bottom = screen.width() / 56;
    m_room->setContentsMargins(side, top, side, bottom);
    const int button = qMax(24, screen.width() / 80);
    m_close->setFixedSize(button, button);
}

QString SizedWindow::Translate(const char* key) const
{
    return QCoreApplication::translate(metaObject()->className(), key);
}

void SizedWindow::keyPressEvent(QKeyEvent* event)
{
    // A dialog would press its first button, the one that closes it.
    if (event->key() != Qt::Key_Return && event->key() != Qt::Key_Enter) QDialog::keyPressEvent(event);
}

} // namespace quorvex
