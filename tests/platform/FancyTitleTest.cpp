#include "KestGUIToolkit/FancyTitle.h"
#include <QMouseEvent>
#include <QTest>

class FancyTitleTest : public QObject {
    Q_OBJECT

private slots:
    void drag_data()
    {
        QTest::addColumn<bool>("enabled");
        QTest::addColumn<QPoint>("window");
        QTest::newRow("moves the window") << true << QPoint(130, 90);
        QTest::newRow("switched off") << false << QPoint(100, 100);
    }
    void drag()
    {
        QFETCH(bool, enabled);
        QWidget window(nullptr, Qt::FramelessWindowHint);
        window.setGeometry(100, 100, 200, 200);
        auto* title = new KestGUIToolkit::CFancyTitle(&window);
        title->setGeometry(20, 20, 100, 24);
        title->SetOpenWidgetMoveEnable(enabled);
        window.show();

        const QPoint grip(10, 10), start = title->mapToGlobal(grip);
        QMouseEvent press(QEvent::MouseButtonPress, grip, start, Qt::LeftButton, Qt::LeftButton, {});
        QMouseEvent move(QEvent::MouseMove, grip, start + QPoint(30, -10), Qt::NoButton, Qt::LeftButton, {});
        QCoreApplication::sendEvent(title, &press);
        QCoreApplication::sendEvent(title, &move);
        QTEST(window.pos(), "window");
        QCOMPARE(press.isAccepted(), enabled); // else the widget below gets the click
    }
};

QTEST_MAIN(FancyTitleTest)
#include "FancyTitleTest.moc"
