// The host knows rights by numbers: with two of them exchanged, users could do what they were refused.
#include "PlayWindow/Rights.h"
#include "Site/Site.h"
#include <QTest>

using KestPlayWindow::HasRight;
using KestPlayWindow::Right;

class RightsTest : public QObject {
    Q_OBJECT

private slots:
    // Refuses one right at a time and asks for all 13: just the refused one may be missing. Two
    // exchanged numbers would fail at both.
    void eachIsRefusedByItsNumberAlone()
    {
        const struct {
            int module, number;
            Right right;
        } rights[] = {{2, 1, Right::LiveView}, {2, 2, Right::Steering}, {2, 3, Right::Capture},
            {2, 4, Right::Recording}, {2, 5, Right::RemotePlayback}, {2, 6, Right::Sound},
            {2, 7, Right::RemoteDownload}, {2, 8, Right::Clip}, {2, 9, Right::TwoWayAudio}, {2, 10, Right::PrivacyMask},
            {2, 16, Right::WiredAlarmOutput}, {6, 0, Right::AlarmOutputs}, {1, 1, Right::Mail}};
        site::Site* site = site::Site::Instance();
        for (const auto& refused : rights) {
            // Mail isn't refused for a single camera, yet HasRight() is asked with the camera's id
            // for it too.
            const std::string id = refused.right == Right::Mail ? "" : "door";
            site->SetRight(refused.module, refused.number, id, false);
            for (const auto& asked : rights)
                QCOMPARE(HasRight("door", asked.right, nullptr, false), asked.right != refused.right);
            // Given back before the next round, for the site is shared and refusals would
            // otherwise add up.
            site->SetRight(refused.module, refused.number, id, true);
        }
    }
};

QTEST_MAIN(RightsTest)
#include "RightsTest.moc"
