// A face on its way into the library of a device.
#include "Device/DeviceKinds.h"
#include "Hubrix/Hubrix.h"
#include "Quorvex/ShowCard/AddFace/Enrolment.h"
#include "Site/Host.h"
#include "Support/LoadSite.h"
#include <QTest>
#include <QtConcurrent>

using namespace quorvex;
using namespace std::chrono_literals;

// Runs the enrolment functions against a simulated site that init() loads anew before each test. A
// test first shapes the device "recorder" through its face store, a raw configuration block or
// faults placed on named SDK calls. It then calls FetchEnrolmentOptions or UploadFace and compares
// the outcome with what the store holds afterwards. Faults queue up, so the order in which a test
// adds them decides which exchange each one hits. The cancel flag is shared by the tests and the
// uploads they start.
class EnrolmentTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Atomic because cancelled() sets it on the test's thread while UploadFace reads it on a
    // worker.
    std::atomic<bool> m_isCancelled{false};

    static FaceUpload face(const std::string& libraryID = "a/b %")
    {
        // The length 10 is explicit (2 + 1 + 7 bytes); without it the string would end at the zero
        // byte and hold only two.
        FaceUpload face{"recorder", libraryID, std::string("\xFF\xD8\0picture", 10), Featurix::FaceDataRecordCfg("")};
        // The name is held in escaped form. A second escaping on the way would leave entities in
        // the name that everythingArrives() reads back.
        face.person.name = "&amp;&lt;&gt;&quot;&apos;";
        return face;
    }
    void change(const std::function<void(site::FaceStore&)>& change)
    {
        m_site->Change<site::FaceStore>("recorder", change);
    }
    // Returns a copy, so later changes of the store don't reach it. The library must exist, as the
    // result of FindLibrary is dereferenced unchecked; options() removes it and so can't call this
    // afterwards.
    std::vector<site::Person> persons() const
    {
        return m_site->Get<site::FaceStore>("recorder").FindLibrary("a/b %")->persons;
    }

private slots:
    void initTestCase() { site::InstallLook(); }
    void init()
    {
        // "bare" has no faces at all. In "recorder" the Staff library has to stay last, because
        // options() takes it away with pop_back().
        QCOMPARE(LoadSite(R"({"devices": [{"id": "bare", "name": "Bare"}, {"id": "recorder", "name": "Recorder",
            "modelCode": 151, "faces": {
                "fields": [{"name": "name"}, {"name": "custom"}, {"name": "province"}],
                "cityCodes": {"provinces": {"05": {"name": "North", "cities": {}}}},
                "libraries": [{"id": "strangers", "name": "Strangers", "type": "stranger"},
                    {"id": "a/b %", "name": "Staff", "customFields": [{"name": "Firm"}]}]}}]})"),
            QString());
        // cancelled() leaves the flag set, and a set flag would stop the next test's uploads.
        m_isCancelled = false;
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void options()
    {
        auto* config = Fundo::CSingleton<hubrix::CConfigMgr>::Instance();
        // The recorder lists a province field and a city table in both rounds, yet they count only
        // when the language is Chinese. Of its two libraries only Staff is offered; the one of
        // type "stranger" can't be enrolled into.
        for (const int language : {host::chinese, 0}) {
            config->language = language;
            const EnrolmentOptions options = FetchEnrolmentOptions("recorder");
            QVERIFY(options.canEnrol && options.idNumberWithoutType);
            QCOMPARE(options.libraries.size(), size_t(1));
            QCOMPARE(options.libraries[0].name, std::string("Staff"));
            QCOMPARE(options.cities.valid, language == host::chinese);
            QCOMPARE(options.capability.supportProvince, language == host::chinese);
        }
        // The configuration is a singleton and outlives this test.
        config->language = host::chinese;
        QCOMPARE(FetchCustomFields("recorder", "none").size(), size_t(0));

        const EnrolmentOptions bare = FetchEnrolmentOptions("bare");
        QVERIFY(!bare.canEnrol);
        QCOMPARE(bare.obstacle, QString("This device has no face library"));
        // Only the strangers' library remains, which gives the same obstacle as having none.
        change([](site::FaceStore& faces) { faces.libraries.pop_back(); });
        const EnrolmentOptions strangersOnly = FetchEnrolmentOptions("recorder");
        QVERIFY(!strangersOnly.canEnrol);
        QCOMPARE(strangersOnly.obstacle, QString("This device has no face library"));
    }

    void models()
    {
        // Both ends of the range from 151 to 200 are inside it. The first pair names the type for
        // the braced ones after it.
        for (const auto& [model, expected] : {std::pair(150, false), {151, true}, {200, true}, {201, false}}) {
            std::string block(180, '\0');
            // The cast makes this write two bytes, at 172 and 173; a plain int would write four.
            // 200 becomes C8 00.
            qToLittleEndian(uint16_t(model), &block[172]);
            m_site->SetBlock("recorder", 1100, 0, block);
            QCOMPARE(FetchEnrolmentOptions("recorder").idNumberWithoutType, expected);
        }
        // One byte longer than the block above. 0x97 alone is 151, but two such bytes read
        // together are 0x9797, or 38807, far beyond 200.
        m_site->SetBlock("recorder", 1100, 0, std::string(181, '\x97'));
        QVERIFY(!FetchEnrolmentOptions("recorder").idNumberWithoutType);
        // A failure of this request must not prevent enrolment.
        m_site->AddFault({"qxNetSDKrequest", "recorder", 0, {50, 7}});
        QVERIFY(FetchEnrolmentOptions("recorder").canEnrol);
    }

    void everythingArrives()
    {
        // Several exchanges are needed so that one can be lost in the middle of the upload.
        change([](site::FaceStore& faces) { faces.exchanges = 3; });
        m_site->AddFault({"uploadToFaceLibSDKRequest", "recorder", 1, {}, 1});
        m_site->AddFault({"uploadToFaceLibSDKRequest", "recorder", 0, {50, 10}, 1}); // the second answer is lost
        const FaceUpload sent = face();
        const UploadOutcome outcome = UploadFace(sent, m_isCancelled);
        QVERIFY(outcome.isAdded);
        QCOMPARE(outcome.error.code, 0);
        // Exactly one person: carrying on after the lost answer must not add the face twice.
        QCOMPARE(persons().size(), size_t(1));
        QCOMPARE(persons()[0].picture, sent.picture);
        QCOMPARE(Featurix::FaceDataRecordCfg(persons()[0].xml).name, std::string("&<>\"'"));
    }

    void endStates_data()
    {
        QTest::addColumn<int>("state");
        QTest::addColumn<QString>("text");
        // States with the same meaning share a text, such as 10 and 22. Those in the last group
        // have none and give an empty string.
        const std::pair<std::vector<int>, const char*> texts[] = {{{3}, "Could not send the picture"},
            {{4}, "The connection was lost. Check whether the face was added"}, {{6}, "The device has a disk error"},
            {{8}, "The device's disk is full"}, {{9}, "The device is too busy. Try again later"},
            {{10, 22}, "The face library is full"}, {{11}, "The picture is too large"},
            {{15}, "The device can't read this kind of picture"}, {{19}, "The device can't read this kind of file"},
            {{26}, "The device doesn't accept this name"}, {{27}, "The device doesn't accept this picture size"},
            {{28}, "Too many faces in the picture"}, {{29}, "No face found in the picture"},
            {{30, 32}, "The device could not recognize the face"}, {{31}, "The device's face analysis isn't working"},
            {{33}, "The device could not learn this face. Try a clearer picture"}, {{-1, 0, 2, 5, 34}, ""}};
        for (const auto& [states, text] : texts)
            for (const int state : states) QTest::addRow("%d", state) << state << text;
    }
    void endStates()
    {
        QFETCH(int, state);
        change([state](site::FaceStore& faces) { faces.uploadState = state; });
        const UploadOutcome outcome = UploadFace(face(), m_isCancelled);
        QVERIFY(!outcome.isAdded);
        // The state is handed on unchanged even when it has no text or shares one: 22 stays 22.
        QCOMPARE(outcome.state, state);
        QTEST(GetUploadStateText(outcome.state), "text");
    }

    void failures()
    {
        change([](site::FaceStore& faces) { faces.uploadState.reset(); }); // it ends and reports nothing
        UploadOutcome outcome = UploadFace(face(), m_isCancelled);
        QVERIFY(!outcome.isAdded);
        QCOMPARE(GetUploadStateText(outcome.state), QString());

        change([](site::FaceStore& faces) {
            faces.uploadState = 1;
            faces.exchanges = 2;
        });
        m_site->AddFault({"uploadToFaceLibSDKRequest", "recorder", 1, {}, 1}); // the first exchange is only late
        // Unlike the fault before it, this one isn't limited to one use and stays until
        // ClearFaults().
        m_site->AddFault({"uploadToFaceLibSDKRequest", "recorder", 0, {50, 873}});
        outcome = UploadFace(face(), m_isCancelled);
        QVERIFY(!outcome.isAdded);
        QCOMPARE(outcome.error.module, 50);
        QCOMPARE(outcome.error.code, 873);
        QCOMPARE(outcome.state, UploadOutcome::Unknown); // the device has the picture

        m_site->ClearFaults();
        // With code 7 the upload has plainly failed. After 10 or 11 the device may still have
        // received the picture, so the outcome has to be Unknown.
        for (const auto& [code, isUnknown] : {std::pair(7, false), {10, true}, {11, true}}) { // for the picture itself
            m_site->AddFault({"uploadToFaceLibSDKRequest", "recorder", 0, {50, code}, 1});
            QCOMPARE(UploadFace(face(), m_isCancelled).state == UploadOutcome::Unknown, isUnknown);
        }

        FaceUpload nothing = face();
        nothing.picture.clear();
        QVERIFY(!UploadFace(nothing, m_isCancelled).isAdded);
        // Covers the whole test: none of the uploads above may have left a person behind.
        QCOMPARE(persons().size(), size_t(0));
    }

    void endlessDevice()
    {
        // With 0 exchanges the device never finishes, so only the time limit passed below ends the
        // upload.
        change([](site::FaceStore& faces) { faces.exchanges = 0; });
        const UploadOutcome outcome = UploadFace(face(), m_isCancelled, 300ms);
        QVERIFY(!outcome.isAdded);
        QCOMPARE(outcome.error.code, 10);                                  // no answer in time
        QVERIFY(m_site->Get<site::FaceStore>("recorder").batches.empty()); // it was told to give up
    }

    void cancelled()
    {
        m_isCancelled = true; // before the upload begins
        QVERIFY(!UploadFace(face(), m_isCancelled).isAdded);

        m_isCancelled = false; // while the device works
        change([](site::FaceStore& faces) { faces.exchanges = 0; });
        QFuture<UploadOutcome> upload = QtConcurrent::run([this] { return UploadFace(face(), m_isCancelled); });
        // An open batch proves that the device has begun. Setting the flag earlier could merely
        // repeat the first case.
        QTRY_VERIFY(!m_site->Get<site::FaceStore>("recorder").batches.empty());
        m_isCancelled = true;
        QTRY_VERIFY(upload.isFinished());
        QVERIFY(!upload.result().isAdded);
        // Cancelling is not an error, so the code stays 0.
        QCOMPARE(upload.result().error.code, 0);
        QVERIFY(m_site->Get<site::FaceStore>("recorder").batches.empty());
        QCOMPARE(persons().size(), size_t(0));

        m_isCancelled = false; // while the device falls silent
        upload = QtConcurrent::run([this] { return UploadFace(face(), m_isCancelled); });
        QTRY_VERIFY(!m_site->Get<site::FaceStore>("recorder").batches.empty());
        // Every exchange now comes back late and without an answer, so nobody can tell whether the
        // device gave up the picture.
        m_site->AddFault({"uploadToFaceLibSDKRequest", "recorder", 100, {50, 10}});
        m_isCancelled = true;
        QTRY_VERIFY(upload.isFinished());
        QCOMPARE(upload.result().state, UploadOutcome::Unknown);
        m_site->ClearFaults();
        // Clears by hand what the silent device may have kept, so that the last case starts
        // without a batch.
        change([](site::FaceStore& faces) { faces.batches.clear(); });

        m_isCancelled = false; // too late
        change([](site::FaceStore& faces) { faces.exchanges = 1; });
        m_site->AddFault({"uploadToFaceLibSDKRequest", "recorder", 500, {}});
        upload = QtConcurrent::run([this] { return UploadFace(face(), m_isCancelled); });
        // The cancel falls into the delay of 500, when the device already has the request. The
        // face is added all the same, and the outcome has to say so.
        QTest::qWait(250);
        m_isCancelled = true;
        QVERIFY(upload.result().isAdded);
        QCOMPARE(persons().size(), size_t(1));
    }
};

// The class is declared in a source file, so its moc output must be included after it.
QTEST_MAIN(EnrolmentTest)
#include "EnrolmentTest.moc"
