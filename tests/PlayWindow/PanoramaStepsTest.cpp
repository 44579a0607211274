#include "PlayWindow/PanoramaSteps.h"
#include "QXNetSDK/PtzRecords.h"
#include <QtTest>

using namespace KestPlayWindow;

static QString Text(const PanoramaStep& step) // in degrees, and as a part of a doubling
{
    const auto degrees = [](float quarters) {
        return QString::number(qRadiansToDegrees(double(quarters) / 4), 'f', 2);
    };
    return degrees(step.right) + ' ' + degrees(step.down) + ' ' + QString::number(double(step.zoom), 'f', 4);
}

class PanoramaStepsTest : public QObject {
    Q_OBJECT

private slots:
    void whatIsSeenGoesWithThePointer() // the picture shows 90 degrees, and half of them at a zoom of 1
    {
        const QSize picture(800, 450);
        QCOMPARE(Text(DragPanorama({800, 0}, picture, 0)), QString("-90.00 0.00 0.0000"));
        QCOMPARE(Text(DragPanorama({-80, 45}, picture, 0)), QString("9.00 -5.06 0.0000"));
        QCOMPARE(Text(DragPanorama({-80, 45}, picture, 1)), QString("4.50 -2.53 0.0000"));
        QCOMPARE(Text(DragPanorama({0, 0}, {}, 0)), QString("0.00 0.00 0.0000"));
    }

    void theWheelAndTwoFingersZoom()
    {
        QCOMPARE(Text(TurnWheel(-120)), QString("0.00 0.00 -0.3000"));
        QCOMPARE(Text(TurnWheel(40)), QString("0.00 0.00 0.1000"));
        QCOMPARE(Text(Pinch(220.9, 100)), QString("0.00 0.00 0.1000"));
        QCOMPARE(Text(Pinch(100.4, 100)), QString("0.00 0.00 0.0000"));
    }

    void whatIsHeldMovesBySpeed()
    {
        const struct {
            uint32_t command;
            int speed;
            float zoom;
            const char* step;
        } cases[] = {
            {PtzCommand::Right, 7, 0, "0.65 0.00 0.0000"}, // once round in 17 seconds
            {PtzCommand::Right, 7, 2, "0.22 0.00 0.0000"}, {PtzCommand::UpLeft, -7, 0, "-0.65 -0.65 0.0000"},
            {PtzCommand::Down, 1, 0, "0.00 0.09 0.0000"}, {PtzCommand::Scan, 7, 0, "0.65 0.00 0.0000"},
            {PtzCommand::ZoomIn, 7, 1, "0.00 0.00 0.0375"}, {PtzCommand::ZoomOut, 1, 0, "0.00 0.00 -0.0075"},
            {PtzCommand::Right, 8, 0, "0.00 0.00 0.0000"}, {PtzCommand::Right, 0, 0, "0.00 0.00 0.0000"},
            {PtzCommand::FocusNear, 4, 0, "0.00 0.00 0.0000"}, // it has no focus
        };
        for (const auto& c : cases) QCOMPARE(Text(HoldCommand(c.command, c.speed, c.zoom)), QString(c.step));
    }
};

QTEST_APPLESS_MAIN(PanoramaStepsTest)
#include "PanoramaStepsTest.moc"
