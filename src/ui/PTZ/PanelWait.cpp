/*
 * Makes a wait visible only once it has lasted as long as unnoticed, 500 ms. The panel waits while
 * a page is in m_asking or the queue is busy; changes to either lead to Follow, which starts or
 * stops the clock, and the clock's end calls Show. The static functions need no PanelWait: they
 * keep their state as named children beside or below the widget.
 */
#include "ui/PTZ/PanelWait.h"
#include "KestGUIToolkit/AbstractItemView.h"
#include "PlayWindow/ScreenClass.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include "ui/PTZ/PanelText.h"
#include "ui/PTZ/PtzQueue.h"
#include <QLabel>
#include <QTabWidget>

void PanelWait::SetBlankText(KestGUIToolkit::CAbstractItemView* table, const QString& text, bool isWait)
{
    const char* const name = "blankText";
    // A timer left from an earlier wait would later write its old text over the new one.
    delete table->findChild<QTimer*>(name, Qt::FindDirectChildrenOnly);
    const auto show = [=](const QString& shown) {
        table->setProperty(name, shown);
        table->updateBlankPage();
    };
    show(isWait ? QString() : text);
    if (!isWait) return;
    auto* clock = new QTimer(table);
    clock->setObjectName(name);
    clock->setSingleShot(true);
    connect(clock, &QTimer::timeout, table, [=] { show(text); });
    clock->start(unnoticed);
}

// The cover is found by name among the widget's siblings, so the widget needs a parent and an
// object name of its own.
static QLabel* FindLooks(const QWidget* widget)
{
    return widget->parentWidget()->findChild<QLabel*>(widget->objectName() + "Looks", Qt::FindDirectChildrenOnly);
}

void PanelWait::KeepLooks(QWidget* widget)
{
    // Call this before disabling the widget, since the picture is taken now. A cover that is
    // already there stays, with its earlier picture.
    if (!widget->isVisible() || FindLooks(widget)) return;
    const QPixmap picture = widget->grab();
    auto* cover = new QLabel(widget->parentWidget()); // enabled, whatever the widget is
    cover->setObjectName(widget->objectName() + "Looks");
    cover->setAttribute(Qt::WA_TransparentForMouseEvents);
    cover->setPixmap(picture);
    cover->setGeometry(widget->geometry());
    cover->show();
    // The cover is the timer's context, so nothing happens if ShowLooks has deleted it sooner.
    QTimer::singleShot(unnoticed, cover, &QObject::deleteLater);
}

void PanelWait::ShowLooks(QWidget* widget) { delete FindLooks(widget); }

PanelWait::PanelWait(QTabWidget* pages, QWidget* buttons)
    : m_pages(pages), m_buttons(buttons), m_sign(new QLabel(ptz::Text("Waiting for the camera…"), pages))
{
    m_sign->setObjectName("labelWaiting");
    m_sign->setAlignment(Qt::AlignCenter);
    m_sign->setAttribute(Qt::WA_TransparentForMouseEvents);
    m_sign->hide();
    m_clock.setSingleShot(true);
    m_clock.setInterval(unnoticed);
    connect(&m_clock, &QTimer::timeout, this, &PanelWait::Show);
    connect(CPTZWndSyncManager::Instance(), &CPTZWndSyncManager::BusyChanged, this, [this](const PtzQueue* queue) {
        if (queue == m_queue) Follow();
    });
}

// Pages that waited for the former camera are forgotten, and a new wait gets its full 500 ms.
void PanelWait::SetQueue(const PtzQueue* queue)
{
    m_queue = queue;
    m_asking.clear();
    m_sign->hide();
    m_clock.stop();
    Follow();
}

void PanelWait::SetAsking(const QObject* page, bool isAsking)
{
    if (isAsking) m_asking.insert(page);
    else m_asking.erase(page);
    Follow();
}

void PanelWait::Follow()
{
    const bool isWaiting = !m_asking.empty() || (m_queue && m_queue->IsBusy());
    if (!isWaiting) {
        m_clock.stop();
        m_sign->hide();
    } else if (!m_clock.isActive() && m_sign->isHidden()) {
        // A running clock is not started again: if a second order comes after 300 ms, the sign
        // still appears at 500.
        m_clock.start();
    }
}

void PanelWait::Show()
{
    const bool hasButtons = m_buttons->isVisible();
    if (hasButtons && m_buttons->isEnabled()) return; // somebody edits the page, whatever the camera does
    const int height = 28 * quorvex::SizeFactor();
    const QPoint buttons = m_buttons->mapTo(m_pages, {});
    // Without buttons the sign takes the last strip: pages 400 high and a height of 28 give a top
    // of 372. With disabled buttons it starts where they do and covers them.
    const int top = hasButtons ? buttons.y() : m_pages->height() - height;
    m_sign->setGeometry(0, top, m_pages->width(), m_pages->height() - top);
    m_sign->show();
    m_sign->raise();
}
