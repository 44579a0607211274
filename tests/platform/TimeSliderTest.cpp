/*
 * Drives the time slider with mouse, wheel and tooltip events and checks the times it reports
 * through its signals. Nearly all tests use Line, a slider of fixed width that shows one day, so a
 * pixel translates into a time by plain arithmetic. Signal spies record clicks, moved cut marks
 * and questions for a play time, and the tests compare their last entry or their count. Some steps
 * depend on the zoom, the marks or the play time that earlier steps have left in the slider.
 */
#include "KestGUIToolkit/TimeSlider.h"
#include <QSignalSpy>
#include <QTest>
#include <QToolTip>

using KestGUIToolkit::CMultiTimeSlider;

// 960 pixels for 24 hours make 90 seconds a pixel and 40 pixels an hour, so x = 480 is noon. The
// pixel numbers in the tests rest on this width and on the hidden zoom buttons.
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
    // One step is a wheel delta of 120. Positive steps zoom in around the pointer.
    static void Turn(QWidget& widget, QPoint at, int steps)
    {
        QWheelEvent event(at, widget.mapToGlobal(at), {}, {0, 120 * steps}, {}, {}, Qt::NoScrollPhase, false);
        QApplication::sendEvent(&widget, &event);
    }
    // Built by hand so that the move reports the left button as held and may lie outside the
    // widget, as x = 3000 does.
    static void Drag(QWidget& widget, int x)
    {
        QMouseEvent event(QEvent::MouseMove, QPointF(x, 12), Qt::NoButton, Qt::LeftButton, {});
        QApplication::sendEvent(&widget, &event);
    }

    static QString Tip(QWidget& widget, QPoint at)
    {
        QHelpEvent event(QEvent::ToolTip, at, widget.mapToGlobal(at));
        QApplication::sendEvent(&widget, &event);
        return QToolTip::text();
    }
    static QDateTime Clock(int hour, int minute = 0, int second = 0)
    {
        return QDateTime(Line::Day(), {hour, minute, second});
    }

private slots:
    void initTestCase()
    {
        // Has to be set before times are computed, since clocksChange needs the clock changes of
        // this zone. The registered type lets the spies store time_t arguments.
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
        // After eight steps the view is four hours wide, 15 seconds a pixel, so a tolerance of 10
        // seconds is less than a pixel. The left edge is then near 10:00.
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
        // The right button reports nothing, so the last entry stays that of the drag.
        QTest::mouseClick(&line, Qt::RightButton, {}, {300, 12});
        QCOMPARE(At(times), last);
        // The same call that had no effect during the drag now moves the view towards midnight,
        // and x = 200 means an earlier time than before.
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
        // Taken at once, before the line has scrolled: the time is that of the edge of the view
        // and not of x = 3000, hence before 15:00.
        const qint64 edge = At(times);
        QTRY_VERIFY(At(times) > begin + 24 * 3600 - 10); // no further than the range
        QVERIFY(edge < begin + 15 * 3600);
        QTest::mouseRelease(&line, Qt::LeftButton, {}, {3000, 12});
        // Releasing must end the scrolling, or more times would arrive while waiting.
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
        // Reads the centre of the view by clicking on it, as seconds since midnight.
        const auto middle = [&] {
            QTest::mouseClick(&line, Qt::LeftButton, {}, {480, 12});
            return At(times) - begin;
        };
        line.SetSpanType(13); // an hour
        play(6 * 3600);
        QCOMPARE(middle(), 6 * 3600);
        play(7 * 3600);
        QCOMPARE(middle(), 7 * 3600);
        // From here the user has chosen the view. 07:01 lies inside it, so the centre stays at
        // 07:00; 09:00 lies outside and pulls the view along.
        Turn(line, {480, 12}, 1);
        play(7 * 3600 + 60);
        QCOMPARE(middle(), 7 * 3600); // it plays inside the view that was chosen
        play(9 * 3600);
        QCOMPARE(middle(), 9 * 3600); // and has left it
        // Zooming out and then further in at the right edge shifts the view to later times, away
        // from what plays. One more second of playing must not bring it back.
        Turn(line, {960, 12}, -3);
        Turn(line, {960, 12}, 12);
        play(9 * 3600 + 1);
        QVERIFY(middle() > 9 * 3600 + 600);
    }

    void clocksChange()
    {
        Line line;
        QSignalSpy times(&line, &CMultiTimeSlider::SignalMouseClick);
        // The middle of the line is half of the real length of the day: 23 hours give 41400
        // seconds after midnight, 25 hours give 45000.
        for (const auto& [day, hours] : {std::pair(QDate(2026, 3, 29), 23), std::pair(QDate(2026, 10, 25), 25)}) {
            line.SetTimeRange(day, day);
            QTest::mouseClick(&line, Qt::LeftButton, {}, {480, 12});
            QCOMPARE(At(times) - day.startOfDay().toSecsSinceEpoch(), hours * 1800);
        }
        // The line still shows the day of 25 hours, 93.75 seconds a pixel. x = 96 is 2.5 hours
        // after midnight, x = 120 is 11250 seconds or 3:07:30, which the clock shows as 02:07:30
        // for the second time, and x = 192 is 5 hours, shown as 04:00 without a zone because that
        // time is unique.
        const std::pair<int, const char*> tips[] = {// an hour of that night comes twice
            {96, "02:30:00 CEST"}, {120, "02:07:30 CET"}, {192, "04:00:00"}};
        for (const auto& [x, tip] : tips) QCOMPARE(Tip(line, {x, 12}), QString(tip));
    }

    void cut()
    {
        Line line;
        const QDateTime day = Line::Day().startOfDay();
        // The marks are at x = 240 and x = 480. Dragging the first to 700 stops it one pixel, 90
        // seconds, before the second, at 11:58:30.
        line.AddCutTime(day.addSecs(6 * 3600), day.addSecs(12 * 3600));
        QSignalSpy times(&line, &CMultiTimeSlider::SignalMouseClick),
            cuts(&line, &CMultiTimeSlider::SignalCutTimeChanged);
        QTest::mousePress(&line, Qt::LeftButton, {}, {240, 12});
        Drag(line, 700); // not onto the other one
        QTest::mouseRelease(&line, Qt::LeftButton, {}, {700, 12});
        QCOMPARE(times.size(), 0);
        QCOMPARE(At(cuts), day.addSecs(12 * 3600 - 90).toSecsSinceEpoch()); // a pixel
    }

    void aClickOnAClockTimeGoesThere()
    {
        Line line;
        // Clock times get their places when the line is painted, so a click before that would miss
        // them.
        line.grab(); // now they have their places
        QSignalSpy times(&line, &CMultiTimeSlider::SignalMouseClick);
        // x = 470 alone would be 11:45, but the click lands on the text of 12:00 and takes its
        // time.
        for (const int x : {470, 480, 490}) {
            QTest::mouseClick(&line, Qt::LeftButton, {}, {x, 4});
            QCOMPARE(At(times), Clock(12).toSecsSinceEpoch());
        }
        QTest::mousePress(&line, Qt::LeftButton, {}, {470, 4});
        // Once dragged, the pointer's own place counts: x = 475 is 11:52:30.
        Drag(line, 475); // it does not hold what is dragged
        QVERIFY(At(times) < Clock(12).toSecsSinceEpoch());
    }

    void closeMarksLeaveThePlayingTimeFree()
    {
        Line line;
        const qint64 noon = Clock(12).toSecsSinceEpoch();
        QSignalSpy times(&line, &CMultiTimeSlider::SignalMouseClick),
            cuts(&line, &CMultiTimeSlider::SignalCutTimeChanged);
        // The marks are 180 seconds, or two pixels, apart and the playing time sits on the first.
        // Near the lower edge x = 480 takes hold of the playing time, while the places beside it
        // and those at half height take hold of a mark.
        const int low = line.height() - 3, middle = line.height() / 2;
        for (const auto& [at, isPlaying] : {std::pair(QPoint(480, low), true), {{477, low}, false}, {{485, low}, false},
                 {{480, middle}, false}, {{485, middle}, false}}) {
            // Set again in every round, because the drag before has moved a mark or the playing
            // time.
            line.AddCutTime(Clock(12), Clock(12).addSecs(180)); // it plays from the first one on
            line.SetPlayTime(0, uint32_t(noon), false);
            times.clear();
            cuts.clear();
            QTest::mousePress(&line, Qt::LeftButton, {}, at);
            Drag(line, 600);
            QTest::mouseRelease(&line, Qt::LeftButton, {}, {600, at.y()});
            QCOMPARE(times.isEmpty(), !isPlaying);
            QCOMPARE(cuts.isEmpty(), isPlaying);
        }
    }

    void aMarkOutOfSightWaitsAtItsEndOfTheLine_data()
    {
        QTest::addColumn<QDateTime>("begin");
        QTest::addColumn<QDateTime>("end");
        QTest::addColumn<int>("grip");
        QTest::addColumn<QString>("tip");
        QTest::addColumn<int>("other"); // the argument that stays
        // The view shows 10:00 to 14:00, so these marks lie outside it and wait at x = 2 or 957.
        // If both lie on the same side, the nearer one waits there: the end when both are before,
        // the beginning when both are after.
        QTest::newRow("begin") << Clock(6) << Clock(18) << 2 << "DownloadBeginsAt06:00:00" << 1;
        QTest::newRow("end") << Clock(6) << Clock(18) << 957 << "DownloadEndsAt18:00:00" << 0;
        QTest::newRow("both before") << Clock(2) << Clock(3) << 2 << "DownloadEndsAt03:00:00" << 0;
        QTest::newRow("both after") << Clock(19) << Clock(20) << 957 << "DownloadBeginsAt19:00:00" << 1;
    }
    void aMarkOutOfSightWaitsAtItsEndOfTheLine()
    {
        QFETCH(QDateTime, begin);
        QFETCH(QDateTime, end);
        QFETCH(int, grip);
        QFETCH(int, other);
        Line line;
        line.AddCutTime(begin, end);
        Turn(line, {480, 12}, 8); // four hours
        QSignalSpy times(&line, &CMultiTimeSlider::SignalMouseClick),
            cuts(&line, &CMultiTimeSlider::SignalCutTimeChanged);
        QTEST(Tip(line, {grip, 12}), "tip");
        QTest::mouseClick(&line, Qt::LeftButton, {}, {grip, 12}); // it moves no mark
        QCOMPARE(times.size(), 1);
        times.clear();
        QTest::mousePress(&line, Qt::LeftButton, {}, {grip, 12});
        // Held just beyond the edge, the line scrolls towards the mark. Nothing may be reported
        // until the view has got there or the pointer comes back.
        Drag(line, grip < 480 ? -9 : 969); // the line scrolls, but has not come there yet
        QTest::qWait(100);
        QCOMPARE(times.size() + cuts.size(), 0);
        Drag(line, 480);
        QTest::mouseRelease(&line, Qt::LeftButton, {}, {480, 12});
        QCOMPARE(times.size(), 0);
        const qint64 moved = cuts.last().at(1 - other).value<time_t>(), stays = cuts.last().at(other).value<time_t>();
        // At 15 seconds a pixel 300 seconds are 20 pixels, which leaves room for what the line has
        // scrolled meanwhile.
        QVERIFY(qAbs(moved - Clock(12).toSecsSinceEpoch()) < 300);
        QCOMPARE(stays, (other ? end : begin).toSecsSinceEpoch());
    }

    void thePlayingTimeIsAButtonAndAHandle()
    {
        Line line;
        const qint64 noon = Clock(12).toSecsSinceEpoch();
        line.SetPlayTime(0, uint32_t(noon), false);
        QSignalSpy times(&line, &CMultiTimeSlider::SignalMouseClick);
        const QPoint text(490, 4);
        // Without a receiver for SignalPlayTimeClicked the click counts as one on the line.
        QTest::mouseClick(&line, Qt::LeftButton, {}, text); // nobody would answer
        QCOMPARE(times.size(), 1);
        line.SetPlayTime(0, uint32_t(noon), false);
        times.clear();

        // The spy is a receiver, so from now on the same click asks for a time and reports none.
        QSignalSpy questions(&line, &CMultiTimeSlider::SignalPlayTimeClicked);
        QCOMPARE(Tip(line, text), QString("ClickToTypeATime"));
        QTest::mouseClick(&line, Qt::LeftButton, {}, text);
        QCOMPARE(questions.size(), 1);
        QVERIFY(questions[0][0].toRect().contains(text));
        QCOMPARE(times.size(), 0);
        QTest::mousePress(&line, Qt::LeftButton, {}, text);
        Drag(line, text.x() + 40);
        QTest::mouseRelease(&line, Qt::LeftButton, {}, text + QPoint(40, 0));
        // The distance counts, not the place: 40 pixels add an hour to noon, though x = 530 itself
        // would be 13:15.
        QCOMPARE(At(times), noon + 3600); // it goes as far as the pointer
        QCOMPARE(questions.size(), 1);
    }

    void overAPictureThePlayingTimeTellsItsDay()
    {
        const struct {
            bool isOverPicture;
            QDate day;
            QString text;
        } cases[] = {
            {true, Line::Day(), "2026-06-01 12:00:00"},
            {true, QDate::currentDate(), "12:00:00"},
            {false, Line::Day(), "12:00:00"},
        };
        for (const auto& c : cases) {
            Line line;
            if (c.isOverPicture) line.SetShowSimplifyMode();
            line.SetTimeRange(c.day, c.day);
            line.SetPlayTime(0, uint32_t(QDateTime(c.day, {12, 0}).toSecsSinceEpoch()), false);
            // Has to be connected before the click, as the slider asks only when somebody listens.
            QSignalSpy questions(&line, &CMultiTimeSlider::SignalPlayTimeClicked);
            QTest::mouseClick(&line, Qt::LeftButton, {}, {480, 4});
            QCOMPARE(questions.size(), 1);
            // The signal carries a rectangle and no text, so its width tells whether the date was
            // included.
            QCOMPARE(questions[0][0].toRect().width(), line.fontMetrics().horizontalAdvance(c.text));
        }
    }

    void whatLiesAtAPlace()
    {
        using Segment = KestGUIToolkit::struTimeSliderData::TimeSegmentParam;
        Line line;
        const QBrush blue(Qt::blue);
        // The second segment begins and ends at 04:00, so it has no length of its own and sits at
        // x = 160.
        line.AddTime(
            {Segment{Clock(0), Clock(20), blue, 0, "All day"}, {Clock(4), Clock(4), {Qt::yellow}, 1000, "Bag"}}, 0);
        // Five seconds are less than a pixel, at x = 320. The other covers x = 600 to 640.
        line.AddTime({{Clock(8), Clock(8, 0, 5), blue, 19, "Motion"}, {Clock(15), Clock(16), blue, 19, "Motion"}}, 1);
        line.AddCutTime(Clock(12), Clock(12, 9)); // six pixels
        const struct {
            QPoint at;
            QDateTime clicked;
            // Short things attract the pointer: x = 162 would be 04:03 and x = 318 would be 07:57,
            // but they give 04:00 and 08:00. At y = 22 the long motion gives its beginning, 15:00,
            // while at y = 12 the same x gives 15:30.
            QString tip;
        } cases[] = {
            {{400, 12}, Clock(10), "10:00:00  All day"},
            {{880, 12}, Clock(22), "22:00:00"},
            {{162, 12}, Clock(4), "04:00:00  Bag"},
            {{318, 12}, Clock(8), "Motion, 08:00:00 – 08:00:05"},
            {{322, 22}, Clock(8), "Motion, 08:00:00 – 08:00:05"},
            {{620, 22}, Clock(15), "Motion, 15:00:00 – 16:00:00"},
            {{620, 12}, Clock(15, 30), "15:30:00  Motion, 15:00:00 – 16:00:00"}, // a long one has moments of its own
            {{476, 12}, Clock(11, 54), "DownloadBeginsAt12:00:00"},
            {{484, 12}, Clock(12, 6), "12:06:00  All day"},
            {{490, 12}, Clock(12, 15), "DownloadEndsAt12:09:00"},
        };
        QSignalSpy times(&line, &CMultiTimeSlider::SignalMouseClick),
            cuts(&line, &CMultiTimeSlider::SignalCutTimeChanged);
        for (const auto& c : cases) {
            QCOMPARE(Tip(line, c.at), c.tip);
            times.clear();
            QTest::mousePress(&line, Qt::LeftButton, {}, c.at);
            // Two pixels of movement still make a click, so the time is that of the place pressed
            // and no mark moves.
            if (c.tip.startsWith("Download")) Drag(line, c.at.x() + 2); // no hand is steady
            QTest::mouseRelease(&line, Qt::LeftButton, {}, c.at);
            QCOMPARE(times.size(), 1);
            QCOMPARE(QDateTime::fromSecsSinceEpoch(At(times)), c.clicked);
        }
        QCOMPARE(cuts.size(), 0);
        // Puts the playing time far from the two places that are measured in the picture.
        line.SetPlayTime(0, uint32_t(Clock(22).toSecsSinceEpoch()), false);
        const QImage picture = line.grab().toImage();
        const auto width = [&](int from, int y) { // of what is seen there
            int count = 0;
            // Counts the pixels in a window of ten that differ from the background, taken eight
            // pixels to the left in the same row.
            for (int x = from - 5; x < from + 5; ++x) count += picture.pixel(x, y) != picture.pixel(from - 8, y);
            return count;
        };
        QCOMPARE(width(320, 21), width(160, 14)); // a hit and a tag
    }
};

QTEST_MAIN(TimeSliderTest)
#include "TimeSliderTest.moc"
