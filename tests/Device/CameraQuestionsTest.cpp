// What devices tell of their cameras.
#include "Device/FisheyeDevice.h"
#include "Device/PrivacyMask.h"
#include "Site/HttpAccess.h"
#include "Site/Recordings.h"
#include "Support/LoadSite.h"
#include <QTest>

using domeview::MountType;

class CameraQuestionsTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    int login() const { return m_site->FindCamera("door")->GetUserID(0); }

private slots:
    void init()
    {
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Door", "no": 1}, {"id": "yard", "name": "Yard", "no": 2},
                             {"id": "round", "name": "Round", "no": 3, "features": ["fisheye"]})"),
            QString());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void howAFisheyeHangs()
    {
        for (const MountType::Type mount : {MountType::Floor, MountType::Wall, MountType::Ceiling}) {
            device::SetMount(login(), 3, mount);
            const device::FisheyeCamera camera = device::AskFisheye(login(), 3);
            QVERIFY(camera.mayUnfold);
            QCOMPARE(int(camera.mount), int(mount));
        }
    }

    void whichPicturesMayBeRound()
    {
        QVERIFY(!device::AskFisheye(login(), 1).mayUnfold);
        for (const auto& [error, mayUnfold] :
            {std::pair(7, true), {23, false}}) { // no connection; it knows no such thing
            m_site->AddFault({"GetFishEyeAbility", "door", 0, {50, error}, 1});
            QCOMPARE(device::AskFisheye(login(), 1).mayUnfold, mayUnfold);
        }
    }

    void whoMayRemoveAMask()
    {
        const std::string user = m_site->Get<site::HttpAccess>("recorder").user;
        for (const bool may : {true, false}) {
            m_site->Change<site::Recorder>("recorder", [may](auto& recorder) { recorder.unmasks = may; });
            QCOMPARE(device::MayRemoveMask(login(), 1, user), std::optional(may));
            QCOMPARE(device::MayRemoveMask(login(), 1, "somebody else"), std::optional(false));
        }
        m_site->SetOnline("recorder", false);
        QVERIFY(!device::MayRemoveMask(login(), 1, user));
    }
};

QTEST_GUILESS_MAIN(CameraQuestionsTest)
#include "CameraQuestionsTest.moc"
