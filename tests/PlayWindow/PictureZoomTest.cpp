/*
 * Checks the arithmetic of zooming by a drawn frame and by the wheel. The part that is seen is a
 * rectangle in fractions of the whole picture, while the pointer is told in pixels of the window.
 * Each call makes a new part from the former one, so the wheel tests feed results back in.
 */
#include "PlayWindow/PictureZoom.h"
#include <QTest>

using namespace KestPlayWindow;

// The least height of a part, in pixels of the window: 4 of 200 allow 0.02 of the picture, which
// the last frame below just reaches.
static const int smallest = 4;
static const QSize window(400, 200);

static QString Text(const QRectF& part)
{
    return QString("%1 %2 %3 %4").arg(part.left()).arg(part.top()).arg(part.right()).arg(part.bottom());
}

class PictureZoomTest : public QObject {
    Q_OBJECT

private slots:
    void aFrameIsTakenFromWhatIsSeen()
    {
        // The narrow frame is 0.05 wide and 0.5 high, so it grows to 0.5 around its middle at
        // 0.525: from 0.275 to 0.775. In the corner the same growth would pass 1, so the part is
        // shifted back inside.
        const struct {
            QRectF seen;
            QPoint from, to;
            const char* part;
        } cases[] = {
            {wholePicture, {100, 50}, {300, 150}, "0.25 0.25 0.75 0.75"},
            {{.25, .25, .5, .5}, {100, 50}, {300, 150}, "0.375 0.375 0.625 0.625"},
            {wholePicture, {200, 50}, {220, 150}, "0.275 0.25 0.775 0.75"}, // narrow: nothing is stretched
            {wholePicture, {300, 90}, {400, 110}, "0.75 0.375 1 0.625"},    // flat
            {wholePicture, {380, 0}, {400, 100}, "0.5 0 1 0.5"},            // in a corner
            {{.25, .25, .5, .5}, {300, 50}, {100, 150}, "0 0 1 1"},         // to the left
            {{.25, .25, .5, .5}, {100, 150}, {300, 50}, "0 0 1 1"},         // to the top
            {{.25, .25, .5, .5}, {100, 50}, {100, 50}, "0 0 1 1"},
            {{.25, .25, .5, .5}, {100, 50}, {108, 59}, "0 0 1 1"},             // a click by an unsteady hand
            {{.25, .25, .25, .25}, {100, 50}, {110, 60}, "0.25 0.25 0.5 0.5"}, // too small
            {{.25, .25, .5, .5}, {100, 50}, {116, 58}, "0.375 0.375 0.395 0.395"},
        };
        for (const auto& c : cases)
            QCOMPARE(Text(ZoomToFrame(c.seen, c.from, c.to, window, smallest)), QString(c.part));
    }

    void theWheelKeepsWhatIsPointedAt()
    {
        const QPoint pointer(300, 50); // at three quarters and one quarter
        QRectF part = wholePicture;
        for (int i = 0; i < 1000; ++i) {
            part = ZoomByWheel(part, pointer, 120, window, smallest);
            QCOMPARE(part.left() + .75 * part.width(), .75);
            QCOMPARE(part.top() + .25 * part.height(), .25);
        }
        // A notch takes a tenth, so zooming stops between 4 and 4 / 0.9 pixels, where another
        // notch would go below the limit.
        QVERIFY(part.height() * window.height() >= smallest && part.height() * window.height() < smallest / .9);
        for (int i = 0; i < 1000; ++i) {
            part = ZoomByWheel(part, {0, 199}, -120, window, smallest);
            QVERIFY(wholePicture.contains(part));
        }
        QCOMPARE(Text(part), QString("0 0 1 1"));
    }

    void aNotchIsATenthInHoweverManySteps() // a touchpad tells many
    {
        for (const int delta : {120, 40, 8, 1}) {
            QRectF part = wholePicture;
            const auto turn = [&](QPoint at, int step) {
                // Three notches in steps of any size: 0.9 * 0.9 * 0.9 = 0.729.
                for (int turned = 0; turned < 3 * 120; turned += delta)
                    part = ZoomByWheel(part, at, step, window, smallest);
            };
            turn({100, 50}, delta);
            QCOMPARE(part.width(), .729);
            turn({390, 10}, -delta);
            QCOMPARE(part, wholePicture);
        }
    }
};

QTEST_APPLESS_MAIN(PictureZoomTest)
#include "PictureZoomTest.moc"
