/*
 * Checks the spans of time that LookBack(), SpanUpTo() and DayFrom() work out, each compared as
 * one line of text.
 */
#include "ui/LiveView/Pane/LookBack.h"
#include <QTest>

using namespace KestPlayWindow;

class LookBackTest : public QObject {
    Q_OBJECT

    static QString text(const PlaySpan& span)
    {
        return QString("%1 to %2, %3 s from %4").arg(span.begin).arg(span.end).arg(span.length).arg(span.position);
    }

private slots:
    void spans()
    {
        QCOMPARE(text(LookBack(30, 10000)), QString("2800 to 10000, 30 s from 9970"));
        // The position is 30 s before the host's 4000. In the next case the begin, 4500, lies
        // after that position, so the span is widened to start at 3970.
        QCOMPARE(text(LookBack(30, HostTimes{1000, 5000, 4000})), QString("1000 to 5000, 30 s from 3970"));
        QCOMPARE(text(LookBack(30, HostTimes{4500, 5000, 4000})), QString("3970 to 5000, 30 s from 3970"));
        QCOMPARE(text(SpanUpTo(10000, 30)), QString("9970 to 10000, 30 s from 9970"));
        // The bounds of a day depend on the time zone, so it is set before DayFrom() is called.
        qputenv("TZ", "UTC");
        QCOMPARE(text(DayFrom(86400 + 10000)), QString("86400 to 172799, 300 s from 96400"));
    }
};

QTEST_GUILESS_MAIN(LookBackTest)
#include "LookBackTest.moc"
