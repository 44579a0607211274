#include "KestGUIToolkit/TimeSlider.h"
#include <QSignalSpy>
#include <QtTest>

using KestGUIToolkit::CMultiTimeSlider;

struct Line : CMultiTimeSlider { // of one day
    Line()
    {
        resize(960, 24);
        setZoomBtnVisible(false);
        SetTimeRange(Day(), Day());
    }
    static QDate Day() { return {2026, 6, 1}; }
};

class TimeSliderTest : public QObject {
    Q_OBJECT

    static qint64 At(const QSignalSpy& spy) { return spy.last().at(0).value<time_t>(); }
    static void Turn(QWidget& widget, QPoint at, int steps)
    {
        QWheelEvent event(at, widget.mapToGlobal(at), {}, {0, 120 * steps}, {}, {}, Qt::NoScrollPhase, false);
        QApplication::sendEvent(&widget, &event);
    }
    static void Drag(QWidget& widget, int x)
    {
        QMouseEvent event(QEvent::MouseMove, QPointF(x, 12), Qt::NoButton, Qt::LeftButton, {});
        QApplication::sendEvent(&widget, &event);
    }

private slots:
    void initTestCase()
    {
        qputenv("TZ", "Europe/Berlin");
        qRegisterMetaType<time_t>("time_t");
    }

    void clickDragAndZoom()
    {
        Line line;
        const qint64 begin = Line::Day().startOfDay().toSecsSinceEpoch();
        QSignalSpy times(&line, &CMultiTimeSlider::SignalMouseClick);

        QTest::mouseClick(&line, Qt::LeftButton, {}, {480, 12});
        QCOMPARE(At(times), begin + 12 * 3600);
        Turn(line, {480, 12}, 8); // what is under the pointer stays there
        QTest::mouseClick(&line, Qt::LeftButton, {}, {480, 12});
        QVERIFY(qAbs(At(times) - begin - 12 * 3600) <= 10);
        QTest::mouseClick(&line, Qt::LeftButton, {}, {0, 12});
        QVERIFY(At(times) > begin + 9 * 3600);

        QTest::mousePress(&line, Qt::LeftButton, {}, {100, 12});
        const qint64 from = At(times);
        line.SetPlayTime(0, uint32_t(begin), true); // whoever holds it is not disturbed
        for (int x = 110; x <= 200; x += 10) Drag(line, x);
        QVERIFY(At(times) > from);
        const qint64 last = At(times);
        QTest::mouseRelease(&line, Qt::LeftButton, {}, {200, 12});
        QTest::mouseClick(&line, Qt::RightButton, {}, {300, 12});
        QCOMPARE(At(times), last);
        line.SetPlayTime(0, uint32_t(begin), true);
        QTest::mouseClick(&line, Qt::LeftButton, {}, {200, 12});
        QVERIFY(At(times) < last);
    }

    void scrollsWhileItIsHeldBeyondAnEdge()
    {
        Line line;
        const qint64 begin = Line::Day().startOfDay().toSecsSinceEpoch();
        Turn(line, {480, 12}, 12);
        QSignalSpy times(&line, &CMultiTimeSlider::SignalMouseClick);
        QTest::mousePress(&line, Qt::LeftButton, {}, {900, 12});
        Drag(line, 3000); // and the pointer rests there
        const qint64 edge = At(times);
        QTRY_VERIFY(At(times) > begin + 24 * 3600 - 10); // no further than the range
        QVERIFY(edge < begin + 15 * 3600);
        QTest::mouseRelease(&line, Qt::LeftButton, {}, {3000, 12});
        const int count = times.size();
        QTest::qWait(100);
        QCOMPARE(times.size(), count);
    }

    void theViewFollowsWhatPlaysUnlessTheUserLooksElsewhere()
    {
        Line line;
        const qint64 begin = Line::Day().startOfDay().toSecsSinceEpoch();
        QSignalSpy times(&line, &CMultiTimeSlider::SignalMouseClick);
        const auto play = [&](qint64 time) {
            line.SetPlayTime(0, uint32_t(begin + time), false);
            line.SetCurrentTime(QDateTime::fromSecsSinceEpoch(begin + time));
        };
        const auto middle = [&] {
            QTest::mouseClick(&line, Qt::LeftButton, {}, {480, 12});
            return At(times) - begin;
        };
        line.SetSpanType(13); // an hour
        play(6 * 3600);
        QCOMPARE(middle(), 6 * 3600);
        play(7 * 3600);
        QCOMPARE(middle(), 7 * 3600);
        Turn(line, {480, 12}, 1);
        play(7 * 3600 + 60);
        QCOMPARE(middle(), 7 * 3600); // it plays inside the view that was chosen
        play(9 * 3600);
        QCOMPARE(middle(), 9 * 3600); // and has left it
        Turn(line, {960, 12}, -3);
        Turn(line, {960, 12}, 12);
        play(9 * 3600 + 1);
        QVERIFY(middle() > 9 * 3600 + 600);
    }

    void clocksChange()
    {
        Line line;
        QSignalSpy times(&line, &CMultiTimeSlider::SignalMouseClick);
        for (const auto& [day, hours] : {std::pair(QDate(2026, 3, 29), 23), std::pair(QDate(2026, 10, 25), 25)}) {
            line.SetTimeRange(day, day);
            QTest::mouseClick(&line, Qt::LeftButton, {}, {480, 12});
            QCOMPARE(At(times) - day.startOfDay().toSecsSinceEpoch(), hours * 1800);
        }
    }

    void cut()
    {
        Line line;
        const QDateTime day = Line::Day().startOfDay();
        line.AddCutTime(day.addSecs(6 * 3600), day.addSecs(12 * 3600));
        QSignalSpy times(&line, &CMultiTimeSlider::SignalMouseClick),
            cuts(&line, &CMultiTimeSlider::SignalCutTimeChanged);
        QTest::mousePress(&line, Qt::LeftButton, {}, {240, 12});
        Drag(line, 700); // not over the other one
        QTest::mouseRelease(&line, Qt::LeftButton, {}, {700, 12});
        QCOMPARE(times.size(), 0);
        QCOMPARE(At(cuts), day.addSecs(12 * 3600).toSecsSinceEpoch());
    }
};

QTEST_MAIN(TimeSliderTest)
#include "TimeSliderTest.moc"
