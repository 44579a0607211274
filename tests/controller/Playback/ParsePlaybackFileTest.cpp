#include "controller/Playback/ParsePlaybackFile.h"
#include <QtTest>

using namespace KestPlayWindow;

using Record = std::shared_ptr<Rewindo::CPlaybackFile>;
Q_DECLARE_METATYPE(Record)

class ParsePlaybackFileTest : public QObject {
    Q_OBJECT

    template <class File> static Record Make(int type, int recordType)
    {
        auto file = std::make_shared<File>(0, "1", type, 100, 200, 0);
        file->recordType = recordType;
        return file;
    }
    static Record MakePlain(int type) { return std::make_shared<Rewindo::CPlaybackFile>(0, "1", type, 100, 200, 0); }
    static Record MakeCash(int recordType)
    {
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
        QTest::newRow("timed") << Make<CDVRContinuousFile>(1, 0) << "Timming #8f959f 0 1";
        QTest::newRow("alarm") << Make<CNVRContinuousFile>(5, 2) << "Alarm #f2f4f5 2 4";
        QTest::newRow("by hand") << Make<CNASContinuousFile>(4, 6) << "ManualRecording #8f959f 6 8";
        QTest::newRow("cloud") << Make<CPlinqFile>(8, 5) << "Command #8f959f 5 6";
        QTest::newRow("analysis") << Make<CDVRContinuousFile>(1, 37) << "VCADetection #f2f4f5 37 19";
        QTest::newRow("all") << Make<CDVRContinuousFile>(1, 255) << "All #8f959f 255 -1";
        QTest::newRow("unknown") << Make<CDVRContinuousFile>(1, 14) << " #f2f4f5 14 -1";
        QTest::newRow("cash out") << MakeCash(3) << "Cash-outAlarm #f2f4f5 3 15";
        QTest::newRow("unknown of a cash machine") << MakeCash(14) << " #8f959f 14 -1";
        QTest::newRow("tag") << MakePlain(3) << "1 #f2f4f5 1000 26";
        QTest::newRow("rule") << MakePlain(7) << "VCADetection #f2f4f5 19 27";
        QTest::newRow("event") << MakePlain(9) << " #f2f4f5 9 28";
        QTest::newRow("motion") << MakePlain(11) << "MotionDetection #f2f4f5 11 29";
        QTest::newRow("no record of this type") << MakePlain(1) << " #8f959f 1 -1";
        QTest::newRow("another type") << MakePlain(12) << " #8f959f 12 -1";
    }
    void kinds()
    {
        QFETCH(Record, file);
        const CParsePlaybackFile::Segment segment = CParsePlaybackFile::GetSegments({file.get()}).value(0);
        QCOMPARE(segment.begin.secsTo(segment.end), 100);
        QTEST(QString("%1 %2 %3 %4")
                  .arg(segment.name, segment.brush.color().name())
                  .arg(segment.type)
                  .arg(CParsePlaybackFile::GetFileTypeIndex(*file)),
            "expected");
    }
};

QTEST_MAIN(ParsePlaybackFileTest)
#include "ParsePlaybackFileTest.moc"
