// What reaches a device, and what becomes of answers that the simulated ones never give.
#include "Linkspan/Linkspan.h"
#include "Quorvex/ShowCard/AddFace/Enrolment.h"
#include "Quorvex/ShowCard/AddFace/FaceLibraryRequests.h"
#include <QtTest>

static protocol::KorvaPassThroughReq s_request;      // the last one
static std::map<std::string, std::string> s_answers; // the bodies by the ends of the request lines; else no answer
static std::string s_status;

// Takes the place of the function in the library.
bool linkspan::CDataStatisticsComm::korvaRequest(
    const std::string&, protocol::KorvaPassThroughRspData& reply, const protocol::KorvaPassThroughReq& request)
{
    s_request = request;
    reply.korvaPassThroughRsp.statusBuffer = s_status;
    const QString line = QString::fromStdString(request.requestUrl).trimmed();
    for (const auto& [end, body] : s_answers) {
        if (!line.endsWith(QString::fromStdString(end))) continue;
        reply.korvaPassThroughRsp.outBuffer = body;
        return true;
    }
    Fundo::Error::SetLastError({50, 7});
    return false;
}

class FaceLibraryRequestsTest : public QObject {
    Q_OBJECT

    uint32_t m_error = 0;

private slots:
    void init()
    {
        s_answers = {{"", ""}};
        s_status.clear();
    }

    void lines()
    {
        Featurix::FaceDataLibraryCap capability;
        Featurix::FaceDataLibraryCfg libraries;
        Featurix::PersonnalInfoExtendListConfig fields;
        Featurix::CityCodeCapability cities;
        Featurix::FaceDataRecordCfg person;
        person.name = "A";
        const std::string device = "device", odd = "a/b?%\r\n\xC3\xA9";
        const struct {
            std::function<bool()> send;
            std::string line, body;
        } cases[] = {
            {[&] { return quorvex::GetFaceDataLibraryCapability(capability, m_error, device); },
                "GET /Korva/Intelligent/FDLib/capabilities\r\n", ""},
            {[&] { return quorvex::GetFaceDataLibraryCfg(libraries, m_error, device); },
                "GET /Korva/Intelligent/FDLib\r\n", ""},
            {[&] { return quorvex::GetPersonnalInfoExtendListCfg(fields, m_error, device); },
                "GET /Korva/Intelligent/faceContrast/personInfoExtend\r\n", ""},
            {[&] { return !quorvex::GetPersonInfoExtendByLib("7A-b_1.x", fields, m_error, device) && m_error == 23; },
                "GET /Korva/Intelligent/faceContrast/personInfoExtend/FDID/7A-b_1.x", ""},
            {[&] { return quorvex::GetCityCodeCapability(cities, m_error, device); },
                "GET /Korva/System/cityCode?format=json\r\n", ""},
            {[&] { return quorvex::SearchFaceDataRecord(person, m_error, device); },
                "POST /Korva/Intelligent/FDLib/FDSearch\r\n", Featurix::FaceDataRecordCfg::StructToXML(person)},
            {[&] { return quorvex::GetFaceDataRecordConfig(person, m_error, "1", "2", device); },
                "GET /Korva/Intelligent/FDLib/1/picture/2", ""},
            {[&] { return quorvex::DeleteFaceDataRecord(m_error, odd, "{2}", device); },
                "DELETE /Korva/Intelligent/FDLib/a%2Fb%3F%25%0D%0A%C3%A9/picture/%7B2%7D", ""},
        };
        for (const auto& c : cases) {
            QVERIFY2(c.send(), c.line.c_str());
            QCOMPARE(s_request.requestUrl, c.line);
            QCOMPARE(s_request.inBuffer, c.body);
            QCOMPARE(s_request.recvTimeOut, 30000);
        }
    }

    void deletion()
    {
        s_request.requestUrl.clear();
        QVERIFY(!quorvex::DeleteFaceDataRecord(m_error, "1", "", "device"));
        QVERIFY(!quorvex::DeleteFaceDataRecord(m_error, "", "1", "device"));
        QCOMPARE(s_request.requestUrl, std::string());
        s_status = "no such picture";
        QVERIFY(!quorvex::DeleteFaceDataRecord(m_error, "1", "2", "device"));
    }

    void noAnswerClearsTheRecord()
    {
        s_answers.clear();
        Featurix::FaceDataRecordCfg person("<person><name>Before</name></person>");
        QVERIFY(!quorvex::GetFaceDataRecordConfig(person, m_error, "1", "2", "device"));
        QCOMPARE(person.name, std::string());
        QCOMPARE(m_error, 23u);
        Featurix::PersonnalInfoExtendListConfig fields;
        QVERIFY(!quorvex::GetPersonInfoExtendByLib("1", fields, m_error, "device"));
        QCOMPARE(m_error, 7u);
    }

    // One question after the other gets no answer, or nonsense: what is left for the user?
    void options_data()
    {
        QTest::addColumn<QString>("question");
        QTest::addColumn<QString>("expected");
        QTest::newRow("all well") << "none"
                                  << "Staff, Badge, cities";
        QTest::newRow("capability") << "/capabilities"
                                    << "";
        QTest::newRow("libraries") << "/FDLib"
                                   << "GettingFacePictureLibraryFailed";
        QTest::newRow("custom fields") << "/personInfoExtend"
                                       << "Staff, Room, cities";
        QTest::newRow("city codes") << "?format=json"
                                    << "Staff, Badge";
    }
    void options()
    {
        QFETCH(QString, question);
        const std::map<std::string, std::string> answers{
            {"/capabilities",
                "<faceLibraryCapability supported='true'><field name='city'/><field name='custom'/>"
                "</faceLibraryCapability>"},
            {"/FDLib", "<libraries><library><id>1</id><name>Staff</name></library></libraries>"},
            {"/personInfoExtend", "<customFields><customField><name>Badge</name></customField></customFields>"},
            {"/FDID/1", "<customFields><customField><name>Room</name></customField></customFields>"},
            {"?format=json", R"({"provinces": {}})"}};
        for (const char* nonsense : {"", "<html>", "{}", "<libraries><library>"}) {
            s_answers = answers;
            s_answers[question.toStdString()] = nonsense;
            QTEST(fetch(), "expected");
        }
        s_answers = answers;
        s_answers.erase(question.toStdString());
        QTEST(fetch(), "expected");
    }

private:
    static QString fetch()
    {
        const quorvex::EnrolmentOptions options = quorvex::FetchEnrolmentOptions("device");
        if (!options.canEnrol) return options.failure;
        QStringList found;
        for (const auto& library : options.libraries) found += QString::fromStdString(library.name);
        for (const auto& field : options.customFields) found += QString::fromStdString(field.name);
        if (options.cities.valid) found += "cities";
        return found.join(", ");
    }
};

QTEST_GUILESS_MAIN(FaceLibraryRequestsTest)
#include "FaceLibraryRequestsTest.moc"
