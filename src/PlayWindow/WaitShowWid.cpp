#include "PlayWindow/WaitShowWid.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/WindowShape.h"
#include "ui_WaitShowWid.h"
#include <QMovie>
#include <QPushButton>
#include <QTimer>

namespace quorvex {

CWaitShowWid::CWaitShowWid(QWidget* parent, const QString& animation, const QString& text)
    : QDialog(parent, Qt::Dialog | Qt::FramelessWindowHint)
{
    Ui_WaitShowWid ui;
    ui.setupUi(this);
    SizeRoom(this);
    setFixedSize(QSize(250, 160) * SizeFactor());
    KestPlayWindow::RoundCorners(this);
    if (!text.isEmpty()) ui.label_2->setText(text);

    auto* movie = new QMovie(animation, QByteArray(), this);
    movie->setScaledSize(QSize(54, 54) * SizeFactor());
    ui.label->setMovie(movie);
    movie->start();

    connect(this, &QDialog::rejected, this, &CWaitShowWid::SignalCancel);
    auto* timer = new QTimer(this);
    connect(timer, &QTimer::timeout, this, &CWaitShowWid::OnWaitTimeOut);
    timer->start(500);
}

void CWaitShowWid::AddCancelButton()
{
    auto* button = new QPushButton(tr("Cancel"), this);
    button->setObjectName("m_pCancelBtn");
    button->setShortcut(Qt::Key_Escape);
    button->setAutoDefault(false); // the Enter that has begun the work may still be pressed
    connect(button, &QPushButton::clicked, this, [this, button] {
        button->setEnabled(false);
        findChild<QLabel*>("label_2")->setText(tr("Cancelling"));
        emit SignalCancel();
    });
    findChild<QGridLayout*>("gridLayout_2")->addWidget(button, 2, 0, Qt::AlignCenter);
    setFixedHeight(height() + 2 * button->sizeHint().height());
}

void CWaitShowWid::done(int result)
{
    // A window manager may be missing. After a quick answer, the parent is still active, but about to lose that.
    QWidget* parent = parentWidget();
    if (parent && (isActiveWindow() || parent->isActiveWindow())) parent->activateWindow();
    QDialog::done(result);
    destroy(); // a window hidden before the screen has shown it would still be given the focus then
}

void CWaitShowWid::OnWaitTimeOut()
{
    const Stop stop = std::exchange(m_stop, Stop::No);
    if (stop == Stop::Accept) accept();
    if (stop == Stop::Reject) reject();
}

void CWaitShowWid::OnImmediatelyStopChase()
{
    m_stop = Stop::No;
    accept();
}

} // namespace quorvex
