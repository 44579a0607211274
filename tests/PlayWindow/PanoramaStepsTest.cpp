/*
 * Checks how drags, wheel turns, pinches and held commands become steps to the right, down and in
 * zoom. Text() rounds each step to fixed decimals, so that floats can be compared as strings.
 */
#include "PlayWindow/PanoramaSteps.h"
#include "QXNetSDK/PtzRecords.h"
#include <QTest>

using namespace KestPlayWindow;

static QString Text(const PanoramaStep& step)
{
    return QString("%1 %2 %3")
        .arg(double(step.right), 0, 'f', 5)
        .arg(double(step.down), 0, 'f', 5)
        .arg(double(step.zoom), 0, 'f', 4);
}

class PanoramaStepsTest : public QObject {
    Q_OBJECT

private slots:
    void aDragCountsByThePicture()
    {
        const QSize picture(800, 450);
        // A drag over the whole width gives 8 pi and over the whole height 4 pi; a tenth of either
        // gives a tenth.
        QCOMPARE(Text(DragPanorama({800, 450}, picture)), QString("25.13274 12.56637 0.0000"));
        QCOMPARE(Text(DragPanorama({-80, 45}, picture)), QString("-2.51327 1.25664 0.0000"));
        QCOMPARE(Text(DragPanorama({0, 0}, {})), QString("0.00000 0.00000 0.0000"));
    }

    void theWheelAndTwoFingersZoom()
    {
        QCOMPARE(Text(TurnWheel(-120)), QString("0.00000 0.00000 -0.3000"));
        QCOMPARE(Text(TurnWheel(40)), QString("0.00000 0.00000 0.1000"));
        // The fraction of 120.9 is dropped, as 120.9 / 1200 would show as 0.1008.
        QCOMPARE(Text(Pinch(220.9, 100)), QString("0.00000 0.00000 0.1000"));
        QCOMPARE(Text(Pinch(100.4, 100)), QString("0.00000 0.00000 0.0000"));
    }

    void whatIsHeldMovesBySpeed()
    {
        // Speeds count from 1 to 7 whatever their sign; 0 and 8 give no step. Moves grow sevenfold
        // from 1 to 7, zoom only fivefold.
        const struct {
            uint32_t command;
            int speed;
            const char* step;
        } cases[] = {{PtzCommand::Right, 7, "0.00455 0.00000 0.0000"},
            {PtzCommand::UpLeft, -7, "-0.00455 -0.00455 0.0000"}, {PtzCommand::Down, 1, "0.00000 0.00065 0.0000"},
            {PtzCommand::Scan, 7, "0.00455 0.00000 0.0000"}, {PtzCommand::ZoomIn, 7, "0.00000 0.00000 0.0375"},
            {PtzCommand::ZoomOut, 1, "0.00000 0.00000 -0.0075"}, {PtzCommand::Right, 8, "0.00000 0.00000 0.0000"},
            {PtzCommand::Right, 0, "0.00000 0.00000 0.0000"},
            {PtzCommand::FocusNear, 4, "0.00000 0.00000 0.0000"}}; // it has no focus
        for (const auto& c : cases) QCOMPARE(Text(HoldCommand(c.command, c.speed)), QString(c.step));
    }
};

QTEST_APPLESS_MAIN(PanoramaStepsTest)
#include "PanoramaStepsTest.moc"
