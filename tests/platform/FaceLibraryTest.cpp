#include "Featurix/FaceLibrary.h"
#include "Linkspan/Linkspan.h"
#include "QXNetSDK/QXNetSDK.h"
#include "Support/LastError.h"
#include "Support/LoadSite.h"
#include <QTest>
#include <QtEndian>

using linkspan::CDataStatisticsComm;
using protocol::BatchPassThroughReq;

class FaceLibraryTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

    // The body of the reply, or why there is none.
    static std::string ask(const std::string& line, const std::string& body = {}, int timeOut = 30000)
    {
        protocol::KorvaPassThroughReq request;
        request.requestUrl = line;
        request.inBuffer = body;
        request.recvTimeOut = timeOut;
        protocol::KorvaPassThroughRspData reply;
        if (!CDataStatisticsComm::korvaRequest("recorder", reply, request))
            return ("error " + lastError()).toStdString();
        const protocol::KorvaPassThroughRsp& answer = reply.korvaPassThroughRsp;
        return answer.statusBuffer.empty() ? answer.outBuffer : "refused: " + answer.statusBuffer;
    }

    static std::string base64(const QByteArray& bytes) { return bytes.toBase64().toStdString(); }
    static std::string condition(const std::string& libraryID)
    {
        NET_DVR_FACELIB_COND condition{sizeof condition, {}, {}};
        libraryID.copy(condition.libraryID, sizeof condition.libraryID);
        return base64(QByteArray(reinterpret_cast<const char*>(&condition), sizeof condition));
    }
    static BatchPassThroughReq upload(const std::string& person, const std::string& libraryID = "staff")
    {
        protocol::SendParamIn item;
        item.sendData = base64("picture");
        item.picType = 1;
        item.sendAppendData = person;
        const protocol::JsonTree json(cJSON_CreateObject());
        cJSON_AddItemToObject(json.get(), item.jsonName(), item.toJson());

        BatchPassThroughReq request;
        request.command = 9005;
        request.condBuffer = condition(libraryID);
        request.condBufferEncoding = "base64";
        request.batchSendDataList.emplace_back().inBuffer = protocol::JsonText(json.get());
        return request;
    }
    // One exchange: "goes on", the state of the picture at the end of the batch, or the error. The request is then
    // ready for the next one.
    static QString send(BatchPassThroughReq& request)
    {
        bool isFinished = false;
        std::vector<protocol::UploadResult> results;
        if (!CDataStatisticsComm::uploadToFaceLibSDKRequest(isFinished, request.guid, "recorder", results, request))
            return "error " + lastError();
        request.batchSendDataList.clear();
        if (!isFinished) return "goes on";
        return results.empty() ? "no result" : QString("state %1").arg(results[0].uploadState);
    }
    static QString send(BatchPassThroughReq&& request) { return send(request); }

    std::vector<site::Person> staff() const
    {
        return m_site->Get<site::FaceStore>("recorder").FindLibrary("staff")->persons;
    }

private slots:
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "bare", "name": "Bare"}, {"id": "recorder", "name": "Recorder",
            "modelCode": 160, "faces": {
                "fields": [{"name": "name", "max": 8}, {"name": "phone", "max": 5}, {"name": "custom"},
                           {"name": "idNumber", "min": 3, "max": 6}, {"name": "idType"}],
                "idTypes": ["ID", "other"],
                "customFields": [{"name": "Badge"}, {"name": "Room", "enabled": false}],
                "cityCodes": {"provinces": {"05": {"name": "North", "cities": {"01": "Alba"}}}},
                "libraries": [
                    {"id": "staff", "name": "Staff", "persons": [{"id": "1", "name": "Mei & Co"}]},
                    {"id": "a/b %", "name": "A < B", "customFields": [{"name": "Firm"}]},
                    {"id": "strangers", "name": "Strangers", "type": "stranger"}]}}]})"),
            QString());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void capability()
    {
        const Featurix::FaceDataLibraryCap all(ask("GET /Korva/Intelligent/FDLib/capabilities\r\n"));
        QVERIFY(all.valid && all.supportFaceLib);
        QVERIFY(all.supportName && all.supportPhone && all.supportIDNumber && all.supportIDType && all.supportCustom);
        QVERIFY(!all.supportSex && !all.supportBirthDate && !all.supportProvince && !all.supportCity);
        QCOMPARE((std::vector{all.nameMaxLength, all.phoneMaxLength, all.idNumberMinLength, all.idNumberMaxLength}),
            (std::vector{8, 5, 3, 6}));
        QCOMPARE(all.idTypes, (std::vector<std::string>{"ID", "other"}));

        m_site->Change<site::FaceStore>("recorder", [](site::FaceStore& faces) { faces = {}; });
        const Featurix::FaceDataLibraryCap none(ask("GET /Korva/Intelligent/FDLib/capabilities\r\n"));
        QVERIFY(none.valid && !none.supportFaceLib);
    }

    void librariesAndTheirFields()
    {
        const Featurix::FaceDataLibraryCfg list(ask("GET /Korva/Intelligent/FDLib\r\n"));
        QVERIFY(list.valid);
        QCOMPARE(list.libraries.size(), size_t(3));
        QCOMPARE(list.libraries[1].id, std::string("a/b %"));
        QCOMPARE(list.libraries[1].name, std::string("A < B"));
        QCOMPARE(list.libraries[2].type, std::string("stranger"));

        const std::string line = "GET /Korva/Intelligent/faceContrast/personInfoExtend";
        const Featurix::PersonnalInfoExtendListConfig ofAll(ask(line + "\r\n")), ofOne(ask(line + "/FDID/a%2Fb%20%25"));
        QVERIFY(ofAll.valid && ofOne.valid);
        QCOMPARE(ofAll.fields.size(), size_t(2));
        QCOMPARE(ofAll.fields[0].name, std::string("Badge"));
        QVERIFY(ofAll.fields[0].enabled && !ofAll.fields[1].enabled);
        QCOMPARE(ofAll.fields[1].id, 2);
        QCOMPARE(ofOne.fields.size(), size_t(1));
        QCOMPARE(ofOne.fields[0].name, std::string("Firm"));
        QCOMPARE(ask(line + "/FDID/staff"), ask(line + "\r\n")); // it has none of its own
    }

    void cityCodes()
    {
        const Featurix::CityCodeCapability codes(ask("GET /Korva/System/cityCode?format=json\r\n"));
        QVERIFY(codes.valid);
        QCOMPARE(codes.provinces.at("05").name, std::string("North"));
        QCOMPARE(codes.provinces.at("05").cities.at("01"), std::string("Alba"));
    }

    void onePerson()
    {
        const std::string line = "/Korva/Intelligent/FDLib/staff/picture/1",
                          search = "POST /Korva/Intelligent/FDLib/FDSearch\r\n";
        const Featurix::FaceDataRecordCfg person(ask("GET " + line));
        QCOMPARE(person.name, std::string("Mei & Co"));

        const auto isFound = [&](const std::string& name) {
            return ask(search, "<person><name>" + name + "</name></person>").find("<match>") != std::string::npos;
        };
        QVERIFY(isFound("Mei &amp; Co"));
        QVERIFY(!isFound("Mei"));
        QCOMPARE(ask("DELETE " + line), std::string());
        QVERIFY(!isFound("Mei &amp; Co"));
        QCOMPARE(ask("DELETE " + line), std::string("refused: unknown person"));
    }

    void refusedRequests_data()
    {
        QTest::addColumn<QString>("line");
        QTest::addColumn<QString>("reply");
        QTest::newRow("other") << "GET /Korva/Else\r\n"
                               << "refused: unknown request";
        QTest::newRow("method") << "PUT /Korva/Intelligent/FDLib\r\n"
                                << "refused: unknown request";
        QTest::newRow("no name") << "DELETE /Korva/Intelligent/FDLib/staff/picture/"
                                 << "refused: unknown request";
        QTest::newRow("bare blank") << "GET /Korva/Intelligent/FDLib/a b/picture/1"
                                    << "refused: unknown request";
        QTest::newRow("library") << "GET /Korva/Intelligent/faceContrast/personInfoExtend/FDID/none"
                                 << "refused: unknown library";
        QTest::newRow("search") << "POST /Korva/Intelligent/FDLib/FDSearch\r\n"
                                << "refused: not a person";
    }
    void refusedRequests()
    {
        QFETCH(QString, line);
        QTEST(QString::fromStdString(ask(line.toStdString())), "reply");
    }

    void slowDevice()
    {
        const std::string line = "GET /Korva/Intelligent/FDLib\r\n", libraries = ask(line);
        m_site->AddFault({"korvaRequest", "recorder", 200, {}});
        QElapsedTimer timer;
        timer.start();
        QCOMPARE(ask(line, {}, 50), std::string("error 50 10"));
        QVERIFY(timer.elapsed() < 200);
        QCOMPARE(NET_DVR_GetLastError(), 10u);
        QCOMPARE(ask(line), libraries);
    }

    void modelOfTheDevice()
    {
        protocol::NetsdkPassThroughReq request;
        request.func = "NET_DVR_GetDVRConfig";
        request.command = 1100;
        request.outBufferLen = 180;
        const auto model = [&request](const char* deviceID) {
            protocol::NetsdkPassThroughRspData reply;
            if (!CDataStatisticsComm::qxNetSDKrequest(deviceID, reply, request)) return -1;
            const QByteArray block =
                QByteArray::fromBase64(QByteArray::fromStdString(reply.netsdkPassThroughRsp.outBuffer));
            return block.size() == 180 ? qFromLittleEndian<uint16_t>(block.data() + 172) : -2;
        };
        QCOMPARE(model("recorder"), 160);
        QCOMPARE(model("bare"), 0);
        request.command = 1101;
        QCOMPARE(model("recorder"), -1);
    }

    void malformedDocuments_data()
    {
        QTest::addColumn<QByteArray>("document");
        QTest::newRow("empty") << QByteArray();
        QTest::newRow("text") << QByteArray("not found");
        QTest::newRow("list") << QByteArray(R"({"provinces": [1]})");
        QTest::newRow("other") << QByteArray("<html><name>A</name></html>");
        QTest::newRow("cut") << QByteArray("<person><name>A</name>");
        QTest::newRow("more") << QByteArray("<person><name>A</name></person><person/>");
        QTest::newRow("not escaped") << QByteArray("<person><name>A & B</name></person>");
        QTest::newRow("element in a text") << QByteArray("<person><name>A <b>B</b></name></person>");
        QTest::newRow("zero") << QByteArray("<person><name>A\0B</name></person>", 34);
        QTest::newRow("entity") << QByteArray("<!DOCTYPE p [<!ENTITY e 'A'>]><person><name>&e;</name></person>");
        QTest::newRow("file") << QByteArray("<!DOCTYPE p [<!ENTITY e SYSTEM 'file:///etc/hostname'>]>"
                                            "<person><name>&e;</name></person>");
        QTest::newRow("deep") << QByteArray("<person>" + QByteArray("<a>").repeated(100000));
    }
    void malformedDocuments()
    {
        QFETCH(QByteArray, document);
        Featurix::FaceDataRecordCfg person("<person><name>Before</name></person>");
        QVERIFY(person.valid);
        QVERIFY(!person.Parse(document.toStdString()));
        QVERIFY(!person.valid);
        QCOMPARE(person.name, std::string());
        QVERIFY(!Featurix::CityCodeCapability(document.toStdString()).valid);
    }

    void wholePerson()
    {
        Featurix::FaceDataRecordCfg person;
        person.name = "&amp;&lt;&gt;&quot;&apos;";
        person.hasPhone = true; // given, but empty
        person.sex = "female";
        Featurix::PersonInfoExtendCfg& field = person.custom.emplace_back();
        field.id = 3;
        field.name = "R&amp;D";
        field.value = "&lt;1&gt;";

        BatchPassThroughReq request = upload(Featurix::FaceDataRecordCfg::StructToXML(person));
        QCOMPARE(send(request), QString("state 1"));
        QCOMPARE(staff().size(), size_t(2));
        QCOMPARE(staff()[1].picture, std::string("picture"));
        const Featurix::FaceDataRecordCfg kept(ask("GET /Korva/Intelligent/FDLib/staff/picture/" + staff()[1].id));
        QCOMPARE(kept.name, std::string("&<>\"'"));
        QVERIFY(kept.hasPhone && !kept.hasIDNumber);
        QCOMPARE(kept.sex, std::string("female"));
        QCOMPARE(kept.custom.size(), size_t(1));
        QCOMPARE(kept.custom[0].id, 3);
        QCOMPARE(kept.custom[0].name, std::string("R&D"));
        QCOMPARE(kept.custom[0].value, std::string("<1>"));
    }

    void severalExchanges()
    {
        m_site->Change<site::FaceStore>("recorder", [](site::FaceStore& faces) { faces.exchanges = 3; });
        BatchPassThroughReq first = upload("<person><name>A</name></person>"), second = first;
        QCOMPARE(send(first), QString("goes on"));
        QCOMPARE(send(second), QString("goes on")); // two at once
        QCOMPARE(send(first), QString("goes on"));
        QCOMPARE(staff().size(), size_t(1));
        QCOMPARE(send(first), QString("state 1"));
        QCOMPARE(staff().size(), size_t(2));
        QCOMPARE(send(first), QString("error 50 17")); // it is over

        second.cancel = true;
        QCOMPARE(send(second), QString("no result"));
        QCOMPARE(staff().size(), size_t(2));

        m_site->Change<site::FaceStore>("recorder", [](site::FaceStore& faces) { faces.exchanges = 0; });
        BatchPassThroughReq endless = upload("<person/>");
        for (int exchange = 0; exchange < 100; ++exchange) QCOMPARE(send(endless), QString("goes on"));
        endless.cancel = true;
        QCOMPARE(send(endless), QString("no result"));
        QVERIFY(m_site->Get<site::FaceStore>("recorder").batches.empty());
    }

    void reportedStates()
    {
        for (const int state : {-1, 0, 2, 10, 33}) {
            m_site->Change<site::FaceStore>("recorder", [state](site::FaceStore& faces) { faces.uploadState = state; });
            QCOMPARE(send(upload("<person/>")), QString("state %1").arg(state));
        }
        m_site->Change<site::FaceStore>("recorder", [](site::FaceStore& faces) { faces.uploadState.reset(); });
        QCOMPARE(send(upload("<person/>")), QString("no result"));
        QCOMPARE(staff().size(), size_t(1));
    }

    void refusedUploads()
    {
        const struct {
            const char* what;
            std::function<void(BatchPassThroughReq&)> change;
            QString outcome = "error 50 17";
        } cases[] = {
            {"command", [](auto& request) { request.command = 9004; }},
            {"encoding", [](auto& request) { request.condBufferEncoding = "raw"; }},
            {"short condition", [](auto& request) { request.condBuffer = base64(QByteArray(387, '\0')); }},
            {"size in the condition", [](auto& request) { request.condBuffer = base64(QByteArray(388, '\0')); }},
            {"no Base64", [](auto& request) { request.condBuffer[5] = '*'; }},
            {"no item", [](auto& request) { request.batchSendDataList.clear(); }},
            {"empty item", [](auto& request) { request.batchSendDataList[0].inBuffer = "{}"; }},
            {"no JSON", [](auto& request) { request.batchSendDataList[0].inBuffer = "{"; }},
            {"batch", [](auto& request) { request.guid = "other"; }},
            {"person", [](auto& request) { request = upload("<person><name>A & B</name></person>"); }},
            {"library", [](auto& request) { request = upload("<person/>", "none"); }, "state 3"},
            {"strangers", [](auto& request) { request = upload("<person/>", "strangers"); }, "state 3"},
            {"name", [](auto& request) { request = upload("<person><name>Nine char</name></person>"); }, "state 26"},
            {"phone", [](auto& request) { request = upload("<person><phone>123456</phone></person>"); },
                "error 50 2123"},
            {"ID number", [](auto& request) { request = upload("<person><idNumber>12</idNumber></person>"); },
                "error 50 2124"},
        };
        for (const auto& refused : cases) {
            BatchPassThroughReq request = upload("<person/>");
            refused.change(request);
            QVERIFY2(send(request) == refused.outcome, refused.what);
        }
        m_site->AddFault({"uploadToFaceLibSDKRequest", "recorder", 0, {50, 873}});
        QCOMPARE(send(upload("<person/>")), QString("error 50 873"));
        QCOMPARE(staff().size(), size_t(1));
    }
};

QTEST_GUILESS_MAIN(FaceLibraryTest)
#include "FaceLibraryTest.moc"
