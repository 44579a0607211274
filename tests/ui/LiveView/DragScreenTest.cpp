// A play window that is dragged onto another one.
#include "Support/LoadSite.h"
#include "Support/PlayWindow.h"
#include <QDrag>
#include <QMimeData>
#include <QTest>

class DragScreenTest : public QObject {
    Q_OBJECT

    using Window = PaneWindow;

    // The widget gets a press at (50, 50) and then a move by distance to the right, which decides
    // whether a drag begins.
    static void dragOut(const Window* window, int distance = 40) // comes back when the drag has ended
    {
        QWidget* picture = inside(*window).ui.live;
        const QPoint from(50, 50), to(50 + distance, 50);
        QTest::mousePress(picture, Qt::LeftButton, {}, from);
        // Built by hand so that it reports the left button as held, though no button causes the
        // event.
        QMouseEvent move(QEvent::MouseMove, to, picture->mapToGlobal(to), Qt::NoButton, Qt::LeftButton, {});
        // Nothing may touch window or picture after this line, because itMayGoMeanwhile deletes
        // both while the event is still being handled.
        QCoreApplication::sendEvent(picture, &move);
    }

private slots:
    void init()
    {
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Door"})"), QString());
        QGuiApplication::setQuitOnLastWindowClosed(false);
    }

    void onlyAPictureMayBeDragged()
    {
        // Only the last case meets all four conditions. The others each miss one: no picture, no
        // leave, a move from x 50 to just 52, or another mode.
        const struct {
            bool plays, mayLeave;
            int mode; // of gestures in the picture
            int distance;
            int dragged; // the window's index; -1: nothing is
        } cases[] = {{false, true, 0, 40, -1}, {true, false, 0, 40, -1}, {true, true, 0, 2, -1},
            {true, true, 2, 40, -1}, {true, true, 0, 40, 3}};
        for (const auto& c : cases) {
            const auto window = makePlayWindow();
            if (c.plays) window->StartPreview("door");
            QTRY_COMPARE(inside(*window).ui.preview->IsPlaying(), c.plays);
            inside(*window).ui.gestures->SetMode(c.mode);
            window->SetDragOut(c.mayLeave);
            window->SetIndex(3);
            int dragged = -1;
            QTimer timer;
            // dragOut is blocked while a drag goes on, so the timer looks at it from the drag's
            // own event loop and must cancel it. Without a drag dragOut returns well before the
            // timer fires, and dragged stays -1.
            connect(&timer, &QTimer::timeout, [&] {
                const auto* drag = window->findChild<QDrag*>();
                dragged = drag->mimeData()->property("CStreamPlayWindowWithTaskDragFrom").toInt();
                QDrag::cancel();
            });
            timer.start(100);
            dragOut(window.get(), c.distance);
            QCOMPARE(dragged, c.dragged);
        }
    }

    void itMayGoMeanwhile()
    {
        auto window = makePlayWindow();
        window->StartPreview("door");
        bool isDragged = false;
        QTimer::singleShot(100, this, [&] {
            // Looked up before the window goes, as the drag is found among its children.
            isDragged = window->findChild<QDrag*>();
            window.reset();
        });
        dragOut(window.get());
        QVERIFY(isDragged && !window);
    }
};

QTEST_MAIN(DragScreenTest)
#include "DragScreenTest.moc"
