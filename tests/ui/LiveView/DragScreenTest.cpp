// A play window that is dragged onto another one.
#include "Support/LoadSite.h"
#include "Support/PlayWindow.h"
#include <QDrag>
#include <QtTest>

class DragScreenTest : public QObject {
    Q_OBJECT

    using Window = CStreamPlayWindowWithTask;

    static void dragOut(QWidget* window) // comes back when the drag has ended
    {
        QTest::mousePress(window, Qt::LeftButton, {}, {50, 50});
        QMouseEvent move(QEvent::MouseMove, {90, 90}, window->mapToGlobal({90, 90}), Qt::NoButton, Qt::LeftButton, {});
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
        const auto window = makePlayWindow();
        for (const bool mayLeave : {true, false}) {
            window->dragOut = mayLeave;
            dragOut(window.get()); // nothing plays, then it must not
            window->StartPreview("door", 100, false);
        }
        QVERIFY(!window->findChild<QDrag*>());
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
