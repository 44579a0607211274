// A play window that is dragged onto another one.
#include "Support/LoadSite.h"
#include "Support/PlayWindow.h"
#include <QDrag>
#include <QtTest>

class DragScreenTest : public QObject {
    Q_OBJECT

    using Window = CStreamPlayWindowWithTask;

    static void dragOut(QWidget* window, int distance = 40) // comes back when the drag has ended
    {
        const QPoint from(50, 50), to(50 + distance, 50);
        QTest::mousePress(window, Qt::LeftButton, {}, from);
        QMouseEvent move(QEvent::MouseMove, to, window->mapToGlobal(to), Qt::NoButton, Qt::LeftButton, {});
        QCoreApplication::sendEvent(window, &move);
    }

private slots:
    void init()
    {
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Door"})"), QString());
        QGuiApplication::setQuitOnLastWindowClosed(false);
    }

    void onlyAPictureMayBeDragged()
    {
        const struct {
            bool plays, mayLeave;
            int distance;
            bool isDragged;
        } cases[] = {
            {false, true, 40, false}, {true, false, 40, false}, {true, true, 2, false}, {true, true, 40, true}};
        for (const auto& c : cases) {
            const auto window = makePlayWindow();
            if (c.plays) window->StartPreview("door", 100, false);
            window->dragOut = c.mayLeave;
            bool isDragged = false;
            QTimer timer;
            connect(&timer, &QTimer::timeout, [&] {
                isDragged = window->findChild<QDrag*>();
                QDrag::cancel();
            });
            timer.start(100);
            dragOut(window.get(), c.distance);
            QCOMPARE(isDragged, c.isDragged);
        }
    }

    void itMayGoMeanwhile()
    {
        auto window = makePlayWindow();
        window->StartPreview("door", 100, false);
        bool isDragged = false;
        QTimer::singleShot(100, this, [&] {
            isDragged = window->findChild<QDrag*>();
            window.reset();
        });
        dragOut(window.get());
        QVERIFY(isDragged && !window);
    }
};

QTEST_MAIN(DragScreenTest)
#include "DragScreenTest.moc"
