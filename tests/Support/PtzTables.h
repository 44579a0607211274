// The tables of the PTZ panel, as a user sees and clicks them.
#pragma once
#include "Site/Dome.h"
#include "Site/Site.h"
#include "Support/PtzNames.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <QDialog>
#include <QTabWidget>
#include <QTest>
#include <QTimer>
#include <QTreeView>

// Takes the object name of a tab page. The camera must be on the loaded site, and the page must
// exist.
inline std::unique_ptr<CPTZControlWnd> openPtzPanel(const char* camera, const char* page)
{
    auto panel = std::make_unique<CPTZControlWnd>(nullptr, false, false, false);
    panel->SetPanelOpen(true);
    panel->SetCamera(site::Site::Instance()->FindCamera(camera), {});
    panel->SetPTZControlEnabled(true);
    panel->show();
    panel->findChild<QTabWidget*>()->setCurrentWidget(panel->findChild<QWidget*>(page));
    return panel;
}

enum TableButton { LastButton, MiddleButton, FirstButton }; // from the right
inline void clickTable(QTreeView& table, int row, TableButton button)
{
    // The buttons sit in column 2, 28 pixels apart, counted from the right edge. With that edge at
    // 200, FirstButton is clicked at 200 - 12 - 56 = 132.
    const QRect cell = table.visualRect(table.model()->index(row, 2));
    QTest::mouseClick(table.viewport(), Qt::LeftButton, {}, QPoint(cell.right() - 12 - 28 * button, cell.center().y()));
}

inline void answerQuestion(const std::function<void()>& meanwhile = [] {}) // with yes, when it comes
{
    // Call this before the click that asks: the timer fires inside the question's own event loop.
    // Until a modal dialog is there, it tries again after 5 ms. The lambda copies meanwhile, which
    // may be a temporary of the caller.
    QTimer::singleShot(5, [=] {
        auto* question = qobject_cast<QDialog*>(QApplication::activeModalWidget());
        if (!question) return answerQuestion(meanwhile);
        meanwhile();
        question->accept();
    });
}

inline bool isAskedSoon() // the answer is no
{
    bool isAsked = false;
    QTimer look;
    QObject::connect(&look, &QTimer::timeout, [&] {
        auto* question = qobject_cast<QDialog*>(QApplication::activeModalWidget());
        if (!question) return;
        isAsked = true;
        question->reject();
    });
    // Looks about every 5 ms while qWait() runs events. The timer ends with this function, so no
    // later question is rejected.
    look.start(5);
    QTest::qWait(50);
    return isAsked;
}

inline QString findOrders(const char* camera, std::initializer_list<const char*> calls) // that were obeyed
{
    QStringList all;
    for (const site::DomeOrder& order : site::Site::Instance()->Get<site::Dome>(camera).orders)
        for (const char* call : calls)
            if (order.isDone && QByteArray(order.call) == call)
                all += QString("%1:%2").arg(nameOf(order.command)).arg(order.value);
    return all.join(' ');
}
