/*
 * Checks how SearchTask and SearchRecordData turn a recorder's answers into persons, captures or
 * an error, with Visitors standing in for the recorder. The helpers press a result into one
 * string, so a single comparison covers names, totals, times, channels and failures. A failed call
 * leaves its reason with lastError(), which the helpers read straight after the call. The tests
 * either fill the store with visitors, replace an answer by a fixed text with Answer(), or add a
 * fault to the simulated site.
 */
#include "Quorvex/PersonFrequency/PersonSearch.h"
#include "Support/LastError.h"
#include "Support/Visitors.h"
#include <QTest>

using namespace quorvex;
using Result = Featurix::LFPDSearchTaskResult;

class PersonSearchTest : public QObject {
    Q_OBJECT

    static constexpr auto s_search = "POST /Korva/SDT/LFPD/searchTask/result?format=json";
    std::unique_ptr<Visitors> m_visitors;

    // The page size is fixed at two, so position 2 is the start of the second page. Without names
    // the text still begins with the space of " of ".
    QString search(int position, const std::string& deviceID = "recorder") const // "names of total", or the error
    {
        Featurix::LFPDSearchTaskDescription page;
        page.facelibDataIndex = "100%d"; // neither a format nor a path
        page.resultPosition = position;
        page.maxResults = 2;
        const auto result = SearchTask(deviceID, page);
        if (!result) return "error " + lastError();
        QStringList names;
        for (const HFPDSearchTaskInfo& person : result->items) names << QString::fromStdString(person.name);
        return names.join(' ') + " of " + QString::number(result->totalMatches);
    }
    // The three outcomes stay apart: no value gives the error, a progress other than 100 gives the
    // percentage without looking at the items, and a finished search without captures gives an
    // empty string.
    static QString times(const std::optional<Captures>& captures)
    {
        if (!captures) return "error " + lastError();
        if (captures->progress != 100) return QString("%1 %").arg(captures->progress);
        QStringList texts;
        for (const HFPDRecordDataInfo& capture : captures->items)
            texts << QString::fromStdString(capture.time + " at " + capture.channel);
        return texts.join(", ");
    }
    QString frequent(const std::string& index) const { return times(SearchRecordData("recorder", index)); }
    QString rare(const std::string& key) const
    {
        Featurix::LFPDDetailDescription person;
        person.detailKey1 = key;
        return times(SearchRecordData("recorder", person));
    }

private slots:
    void init()
    {
        m_visitors = std::make_unique<Visitors>();
        QCOMPARE(m_visitors->Error(), QString());
    }

    void searchesOnePage()
    {
        for (const char* name : {"Ada", "Ben", "Cleo"}) m_visitors->Add(name);
        QCOMPARE(search(0), QString("Ada Ben of 3"));
        QCOMPARE(site::Site::Instance()->Get<site::KorvaApi>("recorder").requests.size(), size_t(1)); // although "MORE"
        QCOMPARE(search(2), QString("Cleo of 3"));
        // A position behind the last person is no error: the page is empty and the total stays 3.
        QCOMPARE(search(4), QString(" of 3"));
        QCOMPARE(search(0, "unknown"), QString("error 17 4514"));

        // This answer has no totalMatches, which reads as 0, and its three persons are kept
        // although maxResults is 2.
        m_visitors->Answer(s_search, R"({"status": "OK", "persons": [{"name": "A"}, {"name": "B"}, {"name": "C"}]})");
        QCOMPARE(search(0), QString("A B C of 0")); // more than were asked for, and than there are
    }

    void tellsOfASenselessAnswer()
    {
        m_visitors->Add("ada", {Visitors::Visit("33", "2026-01-02")});
        m_visitors->Answer(s_search, "{}");
        QCOMPARE(search(0), QString("error 50 11"));
        // An empty body, a page of HTML, an object without progress, and values just outside 0 to
        // 100 must end alike.
        for (const char* answer : {"", "<html>Busy</html>", "{}", R"({"progress": 101})", R"({"progress": -1})"}) {
            m_visitors->Answer("GET /Korva/SDT/HFPD/searchTask/result/recordData/ada?format=json", answer);
            m_visitors->Answer("POST /Korva/SDT/LFPD/searchTask/result/recordData?format=json", answer);
            QCOMPARE(frequent("ada"), QString("error 50 11"));
            QCOMPARE(rare("ada"), QString("error 50 11"));
        }
    }

    void tellsHowFarTheCapturesAreGathered()
    {
        m_visitors->Add("a/b?c=d e\r\n",
            {Visitors::Visit("33", "2026-01-02T03:04:05+08:00"), Visitors::Visit("33", "2026-01-02T03:04:05-05:00"),
                Visitors::Visit("34", "2026-01-01T00:00:00Z")});
        // The search is finished at the third question, so the calls see 1/3, 2/3 and then the
        // captures: one call asks once and doesn't wait.
        m_visitors->Change([](site::VisitorStore& store) { store.questions = 3; });
        // The offsets +08:00 and -05:00 are dropped rather than converted, so both visits read the
        // same. Channels 33 and 34 become 1 and 2.
        const QString expected = "2026-01-02 03:04:05 at 1, 2026-01-02 03:04:05 at 1, 2026-01-01 00:00:00 at 2";
        for (const QString& answer : {QString("33 %"), QString("66 %"), expected})
            QCOMPARE(frequent("a/b?c=d e\r\n"), answer); // an alarm's text stays one name in the request
        for (const QString& answer : {QString("33 %"), QString("66 %"), expected})
            QCOMPARE(rare("a/b?c=d e\r\n"), answer);
        m_visitors->Change([](site::VisitorStore& store) { store.questions = 1; });
        QCOMPARE(frequent("nobody"), QString());
    }

    void keepsVisitsOfCamerasThatAreGone()
    {
        // A number without a camera, an empty text and a letter all give channel -1, and the
        // capture itself is kept.
        for (const char* unknown : {"39", "", "a"}) {
            m_visitors->Add(unknown, {Visitors::Visit("33", "first"), Visitors::Visit(unknown, "second")});
            const QString expected = "first at 1, second at -1";
            QCOMPARE(frequent(unknown), *unknown ? expected : QString()); // an alarm without an index has nobody
            QCOMPARE(rare(unknown), expected);
        }
        // When the cameras can't be asked for, the call fails as a whole; captures at -1 would
        // wrongly say that the cameras are gone.
        site::Site::Instance()->AddFault({"qxNetSDKrequest", "recorder", 0, {50, 7}, -1}); // this tells of no camera
        QCOMPARE(frequent("39"), QString("error 50 7"));
    }

    void aSlowRecorderHasItsCamerasStill()
    {
        m_visitors->Add("ada", {Visitors::Visit("33", "first")});
        site::Site::Instance()->AddFault({"qxNetSDKrequest", "recorder", 0, {50, 10}, 1});
        QCOMPARE(frequent("ada"), QString("error 50 10"));
    }
};

QTEST_GUILESS_MAIN(PersonSearchTest)
#include "PersonSearchTest.moc"
