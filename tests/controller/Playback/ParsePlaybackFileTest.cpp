/*
 * Checks how CParsePlaybackFile turns a record into a named, coloured segment and into a file type
 * index. The rows build records of several classes with chosen type numbers; the test function
 * joins name, colour, segment type and index into one string and compares it with the text of the
 * row. A row therefore pins down the four results together, and a new kind of record needs just a
 * new row.
 */
#include "controller/Playback/ParsePlaybackFile.h"
#include <QTest>

using namespace KestPlayWindow;

using Record = std::shared_ptr<Rewindo::CPlaybackFile>;
// Needed for the shared pointer to travel through a test column and QFETCH. It has to stand at
// global scope, ahead of the first use.
Q_DECLARE_METATYPE(Record)

class ParsePlaybackFileTest : public QObject {
    Q_OBJECT

    template <class File> static Record Make(int type, int recordType)
    {
        // 100 and 200 are begin and end in seconds, hence the length of 100 that kinds() expects.
        auto file = std::make_shared<File>(0, "1", type, 100, 200, 0);
        file->recordType = recordType;
        return file;
    }
    static Record MakePlain(int type) { return std::make_shared<Rewindo::CPlaybackFile>(0, "1", type, 100, 200, 0); }
    static Record MakeCash(int recordType)
    {
        // Make returns a pointer to the base class, so the flag is reached by a cast, which holds
        // because Make has just built that very class.
        const auto file = Make<Rewindo::CDVRContinuousFile>(1, recordType);
        static_cast<Rewindo::CDVRContinuousFile&>(*file).isATM = true;
        return file;
    }

private slots:
    void kinds_data()
    {
        using namespace Rewindo;
        QTest::addColumn<Record>("file");
        QTest::addColumn<QString>("expected"); // name (a tag has its own), colour, type on the line, index
        QTest::newRow("timed") << Make<CDVRContinuousFile>(1, 0) << "Timming #3577b0 0 1";
        QTest::newRow("alarm") << Make<CNVRContinuousFile>(5, 2) << "Alarm #c4405f 2 4";
        QTest::newRow("by hand") << Make<CNASContinuousFile>(4, 6) << "ManualRecording #c49a1a 6 8";
        QTest::newRow("cloud") << Make<CPlinqFile>(8, 5) << "Command #2f9c82 5 6";
        QTest::newRow("analysis") << Make<CDVRContinuousFile>(1, 37) << "VCADetection #c4405f 37 19";
        QTest::newRow("all") << Make<CDVRContinuousFile>(1, 255) << "All #3577b0 255 -1";
        QTest::newRow("unknown") << Make<CDVRContinuousFile>(1, 14) << " #c4405f 14 -1";
        QTest::newRow("cash out") << MakeCash(3) << "Cash-outAlarm #a5622b 3 15";
        // Type 14 is unknown here too, but the cash machine flag changes the colour from #c4405f
        // to #3577b0.
        QTest::newRow("unknown of a cash machine") << MakeCash(14) << " #3577b0 14 -1";
        QTest::newRow("tag") << MakePlain(3) << "1 #ffe45c 1000 26";
        QTest::newRow("rule") << MakePlain(7) << "VCADetection #c4405f 19 27";
        QTest::newRow("event") << MakePlain(9) << " #c25b3c 9 28";
        QTest::newRow("motion") << MakePlain(11) << "MotionDetection #3577b0 11 29";
        QTest::newRow("no record of this type") << MakePlain(1) << " #3577b0 1 -1";
        QTest::newRow("another type") << MakePlain(12) << " #3577b0 12 -1";
    }
    void kinds()
    {
        QFETCH(Record, file);
        // An empty result gives a default segment through value(0), so the next check fails
        // instead of reading past the end.
        const CParsePlaybackFile::Segment segment = CParsePlaybackFile::GetSegments({file.get()}).value(0);
        QCOMPARE(segment.begin.secsTo(segment.end), 100);
        // A record without a name leaves the string beginning with a blank, as in " #c4405f 14
        // -1".
        QTEST(QString("%1 %2 %3 %4")
                  .arg(segment.name, segment.brush.color().name())
                  .arg(segment.type)
                  .arg(CParsePlaybackFile::GetFileTypeIndex(*file)),
            "expected");
    }
};

QTEST_MAIN(ParsePlaybackFileTest)
#include "ParsePlaybackFileTest.moc"
