// What devices tell of their cameras.
#include "Device/FisheyeDevice.h"
#include "Device/Panorama.h"
#include "Device/PrivacyMask.h"
#include "Site/HttpAccess.h"
#include "Site/Recordings.h"
#include "Support/LoadSite.h"
#include <QTest>

using domeview::MountType;

class CameraQuestionsTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Used with channels 1 and 3, the numbers of door and round below.
    int login() const { return m_site->FindCamera("door")->GetUserID(0); }

private slots:
    void init()
    {
        // The cameras differ in where a panorama is told of: told has it among its features, wide
        // in its abilities, narrow has abilities without it, and door has neither.
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Door", "no": 1}, {"id": "yard", "name": "Yard", "no": 2},
                             {"id": "round", "name": "Round", "no": 3, "features": ["fisheye"]},
                             {"id": "wide", "name": "Wide", "no": 4, "abilities": {"ChannelInfoAbility": {"eagleEye": true}}},
                             {"id": "told", "name": "Told", "no": 6, "features": ["eagleEye"]},
                             {"id": "narrow", "name": "Narrow", "no": 5, "abilities": {"ChannelInfoAbility": {}}})"),
            QString());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void howAFisheyeHangs()
    {
        for (const MountType::Type mount : {MountType::Floor, MountType::Wall, MountType::Ceiling}) {
            device::SetMount(login(), 3, mount);
            const device::FisheyeCamera camera = device::AskFisheye(login(), 3);
            QVERIFY(camera.mayUnfold);
            QCOMPARE(int(*camera.mount), int(mount));
        }
    }

    void whichPicturesMayBeRound()
    {
        QVERIFY(!device::AskFisheye(login(), 1).mayUnfold);
        // A fault that says nothing about the camera leaves the picture possibly round, while 23
        // settles it as not round. Without a fault this camera answers no, so the yes comes from
        // the fault alone.
        for (const auto& [error, mayUnfold] :
            {std::pair(7, true), {23, false}}) { // no connection; it knows no such thing
            m_site->AddFault({"GetFishEyeAbility", "door", 0, {50, error}, 1});
            QCOMPARE(device::AskFisheye(login(), 1).mayUnfold, mayUnfold);
        }
    }

    void aPanoramaIsAskedOnce()
    {
        // Makes a new question on each call, so what a later one knows must have been kept outside
        // of the object.
        const auto question = [this](
                                  const char* camera) { return device::PanoramaQuestion(*m_site->FindCamera(camera)); };
        QVERIFY(question("told").IsKnown()); // by the host
        // IsKnown comes before Ask in both loops, as asking may change it.
        for (const auto& [camera, isWide] : {std::pair("wide", true), {"narrow", false}}) {
            QVERIFY(!question(camera).IsKnown());
            QCOMPARE(question(camera).Ask(), isWide);
        }
        m_site->SetOnline("recorder", false);
        // Only a yes is kept. With the recorder offline, wide is still known and true from the
        // loop above; narrow was answered with no, yet is unknown again and yields false, just as
        // door does, which was never asked.
        for (const auto& [camera, isWide] : {std::pair("wide", true), {"narrow", false}, {"door", false}}) {
            QCOMPARE(question(camera).IsKnown(), isWide);
            QCOMPARE(question(camera).Ask(), isWide);
        }
    }

    void whoMayRemoveAMask()
    {
        const std::string user = m_site->Get<site::HttpAccess>("recorder").user;
        for (const bool may : {true, false}) {
            m_site->Change<site::Recorder>("recorder", [may](auto& recorder) { recorder.unmasks = may; });
            QCOMPARE(device::MayRemoveMask(login(), 1, user), std::optional(may));
            // Another user is refused even while the recorder allows unmasking.
            QCOMPARE(device::MayRemoveMask(login(), 1, "somebody else"), std::optional(false));
        }
        m_site->AddFault({"NET_DVR_SDKChannelToKorva", "recorder", 0, {50, 7}, 1});
        // The negation tests for an empty optional, not for a no: an optional that holds false
        // would fail here. So a failed call and an offline recorder must both give no answer at
        // all.
        QVERIFY(!device::MayRemoveMask(login(), 1, user)); // it doesn't know
        m_site->SetOnline("recorder", false);
        QVERIFY(!device::MayRemoveMask(login(), 1, user));
    }
};

QTEST_GUILESS_MAIN(CameraQuestionsTest)
#include "CameraQuestionsTest.moc"
