/*
 * Feeds lists of places to a span that begins at 1000 and is 60 long, then compares its begin and
 * end, joined in one text, with what the row expects.
 */
#include "ui/LiveView/Pane/SeenSpan.h"
#include <QTest>

using KestPlayWindow::SeenSpan;

class SeenSpanTest : public QObject {
    Q_OBJECT

private slots:
    void spans_data()
    {
        QTest::addColumn<QList<int>>("places");
        QTest::addColumn<QString>("seen");
        QTest::newRow("nothing played") << QList<int>() << "1000 to 1060";
        QTest::newRow("on") << QList<int>{1000, 1015, 1030, 1045, 1060, 1075} << "1000 to 1076";
        QTest::newRow("backwards") << QList<int>{1010, 1000, 985} << "985 to 1060";
        // The first two files end at 1100 and the third begins at 2000, so the step from 1099 to
        // 2000 skips nothing recorded and the span goes on. Its end is one past the last place:
        // 2001 + 1.
        QTest::newRow("over a gap") << QList<int>{1000, 1020, 1040, 1060, 1080, 1099, 2000, 2001} << "1000 to 2002";
        QTest::newRow("a jump") << QList<int>{1000, 5000, 5001} << "5000 to 5060";
        QTest::newRow("a jump within it") << QList<int>{1000, 1020, 1040, 1060, 1080, 1020, 1021} << "1020 to 1080";
        QTest::newRow("a jump to the end of a file") << QList<int>{1000, 5000, 1080, 1081} << "1080 to 1100";
    }
    void spans()
    {
        QFETCH(QList<int>, places);
        Rewindo::CPlaybackFile first(0, {}, 1, 0, 1100, 0), within(1, {}, 1, 900, 1100, 0),
            second(2, {}, 1, 2000, 9000, 0);
        const Rewindo::PlaybackFiles files{&first, &within, &second};
        SeenSpan seen(1000, 60);
        for (const int place : places) seen.Follow(place, files);
        QTEST(QString("%1 to %2").arg(seen.GetBegin()).arg(seen.GetEnd(files)), "seen");
    }
};

QTEST_GUILESS_MAIN(SeenSpanTest)
#include "SeenSpanTest.moc"
