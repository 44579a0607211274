/*
 * Fills a frameless full-screen window with a dashboard got from a factory function, lays three
 * buttons over its top right corner and carries the dashboard's records of cameras from one run to
 * the next in a JSON file. The constructor loads the records into m_vecState, and Open() has the
 * dashboard read its state once the window is shown. A timer saves the records after a change;
 * closing saves them in any case. The Close button and the window system's order both go through
 * close() to closeEvent().
 */
#include "DashboardWindow.h"
#include "StateFile.h"
#include <QGridLayout>
#include <QJsonObject>
#include <QPushButton>
#include <QScreen>
#include <QTimer>
#include <QWindow>

static const char* const stateFile = "cameras.json"; // of the dashboard's play windows

DashboardWindow::DashboardWindow(hubstore::IAIWidget* (*getAIWidget)(QWidget* parent))
{
    setWindowTitle("Quorvex");
    setWindowFlag(Qt::FramelessWindowHint);
    m_dashboard = getAIWidget(this);
    ReadState();
    // Taken right after reading, so that the first tick of the timer writes only if the records
    // have changed since.
    m_state = GetState();
    auto* clock = new QTimer(this);
    connect(clock, &QTimer::timeout, this, &DashboardWindow::KeepState); // the power may fail
    clock->start(2000);

    auto* buttons = m_buttons = new QWidget(this);
    auto* row = new QHBoxLayout(buttons);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(0);
    const auto add = [&](const QString& icon, const QString& name, auto clicked) {
        auto* button = new QPushButton(buttons);
        button->setStyleSheet(QString("QPushButton { image: url(:/Quorvex/Look/%1.svg); }"
                                      "QPushButton:hover { image: url(:/Quorvex/Look/%1_on.svg); }")
                                  .arg(icon));
        button->setToolTip(name);
        button->setFocusPolicy(Qt::TabFocus); // a click leaves the keys to the dashboard
        button->setAutoDefault(true);         // for Enter
        connect(button, &QPushButton::clicked, this, clicked);
        row->addWidget(button);
    };
    add("setup", "Settings", [this] { m_dashboard->onConfigBtnClicked(); });
    add("minimize", "Minimize", [this] { Minimize(); });
    add("close", "Close", [this] { close(); });

    auto* layout = new QGridLayout(this); // one above the other
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_dashboard, 0, 0);
    // Both widgets share one cell. The alignment leaves the buttons at their own size in the
    // corner; without it they would be stretched over the dashboard and take its clicks.
    layout->addWidget(buttons, 0, 0, Qt::AlignTop | Qt::AlignRight);
}

bool DashboardWindow::event(QEvent* event)
{
    const bool isDone = QWidget::event(event);
    // The dashboard has the size of another screen; a window manager that sees to it may be missing.
    if (event->type() == QEvent::LayoutRequest) setGeometry(screen()->geometry());
    return isDone;
}

void DashboardWindow::resizeEvent(QResizeEvent*)
{
    // At a height of 1080, side is 40 and line is 1: a button has a padding of 8, or with the
    // focus a border of 1 and a padding of 7. The sum is the same, so the icon keeps its size when
    // the focus comes.
    const int side = height() / 27, line = qMax(1, side / 40);
    m_buttons->setStyleSheet(QString(R"(
        QPushButton { border: none; padding: %1px; outline: none; }
        QPushButton:hover { background-color: #363A41; }
        QPushButton:focus { border: %2px solid #C3D90A; padding: %3px; }
        QToolTip { background-color: #292C30; color: #F2F4F5; border: %2px solid #32353C; padding: %5px %6px;
            font-size: %4px; })")
                                 .arg(side / 5)
                                 .arg(line)
                                 .arg(side / 5 - line)
                                 .arg(qMax(12, side / 3))
                                 .arg(qMax(3, side / 13))
                                 .arg(qMax(5, side / 8)));
    for (auto* button : m_buttons->findChildren<QPushButton*>()) button->setFixedSize(side, side);
}

void DashboardWindow::Open()
{
    // Must be read before showFullScreen(). A minimised window counts as visible in Qt.
    const bool wasClosed = !isVisible(); // else its cameras go on
    setWindowState(Qt::WindowNoState);   // a window that was once minimised would open minimised again
    showFullScreen();
    // The native window exists only once the widget was shown. Installing the same filter again at
    // the next Open() does not double it.
    windowHandle()->installEventFilter(this);
    raise();
    activateWindow();
    if (wasClosed) m_dashboard->readState();
}

void DashboardWindow::Minimize()
{
    m_dashboard->onMinmumBtnClicked();
    showMinimized();
}

bool DashboardWindow::eventFilter(QObject*, QEvent* event)
{
    if (event->type() != QEvent::Close) return false;
    close();
    return true;
}

void DashboardWindow::closeEvent(QCloseEvent*)
{
    m_dashboard->saveState();                         // first: closing stops the cameras that it remembers
    WriteState(stateFile, QJsonDocument(GetState())); // unchanged, too: it takes along what was refused
    m_dashboard->onCloseBtnClicked();
    emit closing();
}

void DashboardWindow::ReadState()
{
    for (const QJsonValue window : ::ReadState(stateFile).array()) {
        // An entry that is a plain string has no member "camera", so the string itself is the
        // camera and the record gets no values.
        const QString camera = window["camera"].toString(window.toString()); // all that earlier versions have stored
        AIWidgetStateRecord record{camera.toStdString(), {}};
        for (const QJsonValue value : window["values"].toArray()) record.values.push_back(value.toInt());
        m_dashboard->m_vecState.push_back(record);
    }
}

// The shape must stay the one that ReadState() takes apart. Records in another order make another
// array, which KeepState() counts as a change.
QJsonArray DashboardWindow::GetState() const
{
    QJsonArray windows;
    for (const AIWidgetStateRecord& record : m_dashboard->m_vecState) {
        QJsonArray values;
        for (const int value : record.values) values << value;
        windows << QJsonObject{{"camera", QString::fromStdString(record.text)}, {"values", values}};
    }
    return windows;
}

void DashboardWindow::KeepState()
{
    const QJsonArray state = GetState();
    if (std::exchange(m_state, state) != state) WriteState(stateFile, QJsonDocument(state));
}
