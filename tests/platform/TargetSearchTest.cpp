// Searches for whoever crossed a line or was in an area, and for tags.
#include "Livecast/MakeScene.h"
#include "Rewindo/TagSearch.h"
#include "Rewindo/TargetSearch.h"
#include "Site/Tags.h"
#include "Support/Heard.h"
#include "Support/LoadSite.h"
#include <QPainter>
#include <QTest>

// A fixed start in seconds since the epoch, so that searches and painted scenes cover the same
// moments in every run.
static const int64_t begin = 1800000000;

// States are collected in the order they come: 0 when a search begins, then 3 when it is complete,
// 1 when a newer one overtakes it or 2 when it fails.
struct Ends : Rewindo::CSearchObserver, Heard { // how the searches have ended
    void UpdateSearchState(const Param& param) override { Add(param.state); }
};

class TargetSearchTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

    // Gives local time without an offset, so whoever reads the text has to take it as local time
    // too.
    static std::string isoTime(int64_t time)
    {
        return QDateTime::fromSecsSinceEpoch(time).toString(Qt::ISODate).toStdString();
    }
    // Asks for one rule in one span of time. A rule is the word line or area followed by its
    // points, each as x,y in fractions of the picture's width and height.
    static Rewindo::SearchTargetRecordFilesParam ask(kest7310::ICamera* camera, const std::string& rule, int seconds)
    {
        return {camera, {}, {{1, {rule}, {{isoTime(begin), isoTime(begin + seconds)}}}}};
    }

private slots:
    void init()
    {
        QCOMPARE(LoadHall(R"(
            {"id": "hall-1", "name": "Main hall"},
            {"id": "road-1", "name": "Ring road", "no": 2},
            {"id": "round", "name": "Square", "no": 3, "features": ["fisheye"]},
            {"id": "wide", "name": "Square", "no": 4, "features": ["eagleEye"]},
            {"id": "dome", "name": "Square", "no": 5, "dome": {"pan": 0, "tilt": 20}})"),
            QString());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void hitsAreSeen_data()
    {
        QTest::addColumn<QString>("camera");
        QTest::addColumn<QString>("rule");
        // Two cameras with two rules each make four rows; %.4s puts just the first word of the
        // rule into the row's name.
        for (const char* camera : {"hall-1", "road-1"})
            for (const char* rule : {"line 0.3,0.55 0.7,0.55", "area 0.4,0.5 0.6,0.5 0.6,0.7 0.4,0.7"})
                QTest::addRow("%s %.4s", camera, rule) << camera << rule;
        QTest::newRow("without feet") << "hall-1"
                                      << "area 0.05,0.5 0.25,0.5 0.25,0.65 0.05,0.65";
        const std::pair<const char*, const char*> wide[]{{"round", "line 0.6,0.1 0.6,0.4"},
            {"wide", "area 0.6,0.3 0.63,0.3 0.63,0.4 0.6,0.4"}, {"wide", "line 0.5,0.75 0.5,0.95"}, // ahead, behind
            {"dome", "line 0.6,0.4 0.6,0.9"}};
        for (const auto& [camera, rule] : wide) QTest::addRow("%s %.4s", camera, rule) << camera << rule;
    }
    // The pictures tell: where a rule is hit, somebody covers it; while nobody does, it isn't hit.
    void hitsAreSeen()
    {
        QFETCH(QString, camera);
        QFETCH(QString, rule);
        // Five pictures a second for 150 seconds make 750 pictures, small ones to keep the test
        // quick.
        const int seconds = 150, rate = 5;
        kest7310::ICamera* const element = m_site->FindCamera(camera.toStdString());
        Ends ends;
        Rewindo::CSearchFileTarget search;
        search.RegisterObserver(&ends);
        QVERIFY(search.SearchRecordFilesTarget(ask(element, rule.toStdString(), seconds)));
        QTRY_COMPARE(ends.Text(), QString("0 3"));

        const QSize size(320, 180);
        QPolygonF points;
        // Drops the word in front and scales the points: 0.3,0.55 becomes 96,99 in a picture of
        // 320 by 180.
        for (const QString& point : rule.split(' ').mid(1))
            points << QPointF(
                point.section(',', 0, 0).toDouble() * size.width(), point.section(',', 1).toDouble() * size.height());
        QImage mask(size, QImage::Format_RGB32);
        mask.fill(Qt::black);
        QPainter painter(&mask);
        // A line has no inside to fill, so only the pen makes it visible in the mask; three pixels
        // give a passer-by something to cover.
        painter.setPen(QPen(Qt::white, 3));
        painter.setBrush(Qt::white);
        painter.drawPolygon(points);
        painter.end();

        // Made from the same ID and name as the camera, so that it shows what the search has
        // judged.
        const auto scene = Livecast::MakeScene(camera.toStdString(), element->GetName());
        // The picture at the very beginning stands for the empty scene, so nobody may cover the
        // rule at that moment. The copy keeps its pixels while the scene goes on painting.
        scene->Paint(size, QDateTime::fromSecsSinceEpoch(begin));
        const QImage empty = scene->GetPicture().copy();
        std::vector<bool> isCovered; // in each second
        for (int i = 0; i < seconds * rate; ++i) {
            scene->Paint(size, QDateTime::fromMSecsSinceEpoch(begin * 1000 + i * 1000 / rate));
            bool differs = false;
            // One changed pixel inside the mask is enough, so both loops end at the first.
            for (int y = 0; y < size.height() && !differs; ++y)
                for (int x = 0; x < size.width() && !differs; ++x)
                    differs = mask.pixel(x, y) != qRgb(0, 0, 0) && scene->GetPicture().pixel(x, y) != empty.pixel(x, y);
            // Each second starts uncovered with its first picture, and any of its five pictures
            // can mark it. Picture 12, for example, counts for second 2, which was added at
            // picture 10.
            if (i % rate == 0) isCovered.push_back(false);
            if (differs) isCovered.back() = true;
        }
        const Rewindo::PlaybackFiles hits = search.GetSearchTargetFiles();
        QVERIFY(hits.size() > 2);
        int hitSeconds = 0;
        // The end of a hit is exclusive, so a hit from second 4 to 6 checks seconds 4 and 5.
        for (const Rewindo::CPlaybackFile* hit : hits)
            for (int64_t second = hit->GetFileBegTime(); second < hit->GetFileEndTime(); ++second, ++hitSeconds) {
                const auto at = size_t(second - begin);
                // A hit may be one second off either way, because the pictures are only samples.
                // The checks on at keep the neighbours within the vector at both ends.
                QVERIFY2(isCovered[at] || (at && isCovered[at - 1]) || (at + 1 < isCovered.size() && isCovered[at + 1]),
                    qPrintable(QString::number(at)));
            }
        // A search that reported the whole time would pass the check above, so at least one second
        // has to be without a hit.
        QVERIFY(hitSeconds < seconds);
        QVERIFY(std::count(isCovered.begin(), isCovered.end(), false) > seconds / 10); // else the above says little
    }

    void endings()
    {
        kest7310::ICamera* const camera = m_site->FindCamera("hall-1");
        Ends ends;
        Rewindo::CSearchFileTarget search;
        search.RegisterObserver(&ends);
        // One point makes no line. The search is refused by its return value and reports no state,
        // so it leaves nothing in the texts below.
        QVERIFY(!search.SearchRecordFilesTarget(ask(camera, "line 0.1,0.2", 10)));
        // A thousand days take long enough to be still running when the next search starts, which
        // ends this one with state 1.
        QVERIFY(search.SearchRecordFilesTarget(ask(camera, "line 0,0.5 1,0.5", 1000 * 86400)));
        QVERIFY(search.SearchRecordFilesTarget(ask(camera, "line 0,0.5 1,0.5", 10))); // overtakes it
        QTRY_COMPARE(ends.Text(), QString("0 1 0 3"));
        // With a delay the search is accepted first and fails later, so the error arrives as state
        // 2. Without one, as in the next fault, the call itself returns false and the observer
        // hears nothing.
        m_site->AddFault({"SearchRecordFilesTarget", "hall-1", 10, {50, 10}, 1});
        QVERIFY(search.SearchRecordFilesTarget(ask(camera, "line 0,0.5 1,0.5", 10)));
        QTRY_COMPARE(ends.Text(), QString("0 1 0 3 0 2"));
        m_site->AddFault({"SearchRecordFilesTarget", "hall-1", 0, {50, 23}, 1});
        QVERIFY(!search.SearchRecordFilesTarget(ask(camera, "line 0,0.5 1,0.5", 10)));
        QCOMPARE(ends.Text(), QString("0 1 0 3 0 2"));
    }

    void tags()
    {
        Rewindo::CDVRContinuousFile file(0, "", 1, begin, begin + 3600, 0);
        kest7310::ICamera* const camera = m_site->FindCamera("hall-1");
        Ends ends;
        Rewindo::CSearchLabelFile search, other;
        search.RegisterObserver(&ends);
        const auto names = [](const Rewindo::CSearchLabelFile& of) {
            Rewindo::PlaybackFiles files;
            of.GetFiles(files);
            QStringList names;
            for (const Rewindo::CPlaybackFile* tag : files) names << QString::fromStdString(tag->GetFileName());
            return names.join(' ');
        };
        QVERIFY(search.SearchLabelFiles(camera, {&file}, ""));
        QTRY_COMPARE(ends.Text(), QString("0 3"));
        // Each insertion returns the tag's index in order of time: early goes before late and gets
        // 0 again, middle goes between them and gets 1.
        QCOMPARE(search.InsertLabelFile(begin + 20, 0, "late"), 0);
        QCOMPARE(search.InsertLabelFile(begin + 10, 0, "early"), 0);
        QCOMPARE(search.InsertLabelFile(begin + 15, 0, "middle"), 1);
        QCOMPARE(names(search), QString("early middle late"));

        // The text is looked for anywhere in a name: early, middle and late all contain an l.
        QVERIFY(other.SearchLabelFiles(camera, {&file}, "l"));
        QTRY_COMPARE(names(other), QString("early middle late"));
        // Deletes middle through the other search, while the first one still has it at index 1.
        // Changing it there must fail rather than hit late, and late keeps index 2 until the next
        // search.
        QVERIFY(other.DeleteLabelFiles(1));
        QVERIFY(!search.ModifyLabelFile(1, "gone")); // never another one in its place
        QVERIFY(search.ModifyLabelFile(2, "later"));
        m_site->AddFault({"InsertLabelFile", "hall-1", 0, {50, 23}, 1});
        // The cast makes the comparison hold for a signed result of -1 as well.
        QCOMPARE(uint32_t(search.InsertLabelFile(begin, 0, "refused")), 0xFFFFFFFF);
        // A new search numbers the tags afresh: two are left, with indexes 0 and 1, so 2 is out of
        // range.
        QVERIFY(search.SearchLabelFiles(camera, {&file}, ""));
        QTRY_COMPARE(names(search), QString("early later"));
        QVERIFY(!search.DeleteLabelFiles(2));
    }
};

QTEST_MAIN(TargetSearchTest)
#include "TargetSearchTest.moc"
