// What reaches a device, and what becomes of answers that the simulated ones never give.
#include "Quorvex/ShowCard/AddFace/Enrolment.h"
#include "Quorvex/ShowCard/AddFace/FaceLibraryRequests.h"
#include "Site/KorvaApi.h"
#include "Support/LoadSite.h"
#include <QTest>

class FaceLibraryRequestsTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    uint32_t m_error = 0;

    void answer(const std::string& line, const std::string& body)
    {
        m_site->Change<site::KorvaApi>("device", [&](site::KorvaApi& api) { api.answers = {{line, body}}; });
    }
    std::vector<protocol::KorvaPassThroughReq> requests() const
    {
        return m_site->Get<site::KorvaApi>("device").requests;
    }

private slots:
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "device", "name": "Device", "faces": {
            "fields": [{"name": "city"}, {"name": "custom"}], "customFields": [{"name": "Badge"}],
            "cityCodes": {"provinces": {}},
            "libraries": [{"id": "1", "name": "Staff", "customFields": [{"name": "Room"}]}]}}]})"),
            QString());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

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
            answer(c.line.substr(0, c.line.find('\r')), "");
            QVERIFY2(c.send(), c.line.c_str());
            const protocol::KorvaPassThroughReq request = requests().back();
            QCOMPARE(request.requestUrl, c.line);
            QCOMPARE(request.inBuffer, c.body);
            QCOMPARE(request.recvTimeOut, 30000);
        }
    }

    void deletion()
    {
        QVERIFY(!quorvex::DeleteFaceDataRecord(m_error, "1", "", "device"));
        QVERIFY(!quorvex::DeleteFaceDataRecord(m_error, "", "1", "device"));
        QVERIFY(requests().empty());
        QVERIFY(!quorvex::DeleteFaceDataRecord(m_error, "1", "2", "device")); // it has no such picture
        QCOMPARE(requests().size(), size_t(1));
    }

    void noAnswerClearsTheRecord()
    {
        m_site->SetOnline("device", false);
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
        QTest::addColumn<QString>("afterNonsense");
        QTest::addColumn<QString>("afterSilence");
        const auto add = [](const char* question, const char* afterNonsense, const char* afterSilence) {
            QTest::newRow(question) << question << afterNonsense << afterSilence;
        };
        add("GET /Korva/Intelligent/FDLib/capabilities", "SenselessAnswer", "NoConnection");
        add("GET /Korva/Intelligent/FDLib", "SenselessAnswer", "NoConnection");
        add("GET /Korva/System/cityCode?format=json", "Staff", "Staff");
    }
    void options()
    {
        QFETCH(QString, question);
        QCOMPARE(fetch(), QString("Staff, cities"));
        for (const char* nonsense : {"", "<html>", "{}", "<libraries><library>"}) {
            answer(question.toStdString(), nonsense);
            QTEST(fetch(), "afterNonsense");
        }
        m_site->AddFault({question.toStdString(), "device", 0, {50, 7}});
        QTEST(fetch(), "afterSilence");
    }

    void customFields()
    {
        const auto fetch = [] {
            const auto fields = quorvex::FetchCustomFields("device", "1");
            return fields.empty() ? QString("none") : QString::fromStdString(fields.front().name);
        };
        const std::string all = "GET /Korva/Intelligent/faceContrast/personInfoExtend", ofLibrary = all + "/FDID/1";
        QCOMPARE(fetch(), QString("Room"));
        answer(ofLibrary, "<html>"); // it tells only those of all libraries
        QCOMPARE(fetch(), QString("Badge"));
        m_site->AddFault({ofLibrary, "device", 0, {50, 23}});
        QCOMPARE(fetch(), QString("Badge"));
        answer(all, "<html>");
        QCOMPARE(fetch(), QString("none"));
    }

    void oldDevicesKnowNoFaces()
    {
        m_site->AddFault({"korvaRequest", "device", 0, {50, 23}});
        QCOMPARE(fetch(), QString("NoFacePictureLibrary"));
    }

private:
    static QString fetch()
    {
        const quorvex::EnrolmentOptions options = quorvex::FetchEnrolmentOptions("device");
        if (!options.canEnrol) return options.obstacle;
        QStringList found;
        for (const auto& library : options.libraries) found += QString::fromStdString(library.name);
        if (options.cities.valid) found += "cities";
        return found.join(", ");
    }
};

QTEST_GUILESS_MAIN(FaceLibraryRequestsTest)
#include "FaceLibraryRequestsTest.moc"
