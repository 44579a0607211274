// Whatever devices and other users write into an alarm: the dashboard only shows it.
#include "Quorvex/PersonFrequency/LFPDNoAppearanceDetails.h"
#include "Quorvex/ShowCard/AddFace/AddFaceWnd.h"
#include "Quorvex/ShowCard/DetailWindow.h"
#include "Site/FaceStore.h"
#include "Site/Host.h"
#include "Support/EncodedPicture.h"
#include "Support/ListeningDashboard.h"
#include "Support/Messages.h"
#include "Support/Walk.h"
#include <QPushButton>

using namespace quorvex;

// Puts one chosen text into an alarm's fields, raises it on a real dashboard and walks through the
// cards, windows and forms that show it. load() builds the dashboard on a hall and a face library
// carrying the same text, and way() lists the steps as actions, some with a check that they took
// effect. One test uses a bait's name and looks for takers and markup, the other uses a very long
// text and looks for stalls. load() has to succeed before the steps run, since they work on
// m_dialog.
static protocol::AlarmPictureInfo picture()
{
    protocol::AlarmPictureInfo picture = encoded(plain({160, 90}, Qt::blue));
    picture.PictureRectList.emplace_back(0.25, 0.2, 0.1, 0.3);
    return picture;
}

static protocol::IntelAlarmInfoStruct alarmOf(const std::string& text) // with everything that an alarm can tell
{
    protocol::IntelAlarmInfoStruct alarm;
    protocol::IntelAlarmFaceContrastInfo& face = alarm.FaceContrast;
    face.SnapFace.SubPic = face.SnapFace.bkPic = picture();
    protocol::IntelAlarmPeopleInfo& person = face.IntelAlarmPeopleInfo;
    person.Pic = picture();
    // face and person are references into alarm, so writing through these pointers fills the alarm
    // that is returned.
    for (std::string* field : {&person.Name, &person.Province, &person.City, &person.CertType, &person.CertNum,
             &person.Birth, &person.Phone, &person.FDname, &person.FDID, &person.Prompt})
        *field = text;
    person.ExtendInfoList.resize(4);
    for (protocol::ExtendInfo& field : person.ExtendInfoList) field.tag = field.text = text;
    // A copy of the snapped face, so it has to come after its pictures are set above.
    alarm.IntelAlarmFaceInfoList = {face.SnapFace};
    alarm.IntelAlarmHumanInfoList.resize(1);
    alarm.IntelAlarmHumanInfoList[0].bkPic = picture();
    alarm.IntelAlarmVehicleInfoList.resize(1);
    alarm.IntelAlarmVehicleInfoList[0].Plate = alarm.IntelAlarmVehicleInfoList[0].Band = text;
    alarm.IntelAlarmMEFInfoList.resize(1);
    protocol::IntelAlarmMEFInfo& phone = alarm.IntelAlarmMEFInfoList[0];
    phone.time = phone.IMSI = phone.IMEI = text;
    return alarm;
}

class AlarmTextsTest : public QObject {
    Q_OBJECT

    std::unique_ptr<CQuorvexDlg> m_dialog;

    DetailWindow* window() const
    {
        // A hidden detail window doesn't count, so one that was created but not shown can't pass
        // for an opened one.
        for (DetailWindow* each : m_dialog->findChildren<DetailWindow*>())
            if (each->isVisible()) return each;
        return nullptr;
    }
    bool load(const std::string& text)
    {
        // Going through QJsonObject escapes the text, so quotes or backslashes in it can't break
        // the document.
        const QJsonObject door{{"id", "door"}, {"name", QString::fromStdString(text)}};
        if (!LoadHall(QJsonDocument(door).toJson()).isEmpty()) return false;
        // The library is there before the dashboard is built, so its name is part of the site from
        // the start.
        site::Site::Instance()->Change<site::FaceStore>("recorder", [&](site::FaceStore& faces) {
            faces.isSupported = true;
            faces.libraries = {{"1", text, "", {}, {}}};
        });
        m_dialog = listening();
        return m_dialog != nullptr;
    }

    Way way(const std::string& text) // through all that shows texts of an alarm
    {
        static constexpr auto faces = "m_pFaceContrastScrollArea";
        static constexpr struct {
            const char* what;
            int32_t eventType;
            const char* strip;
        } kinds[] = {{"a match", 100103, faces}, {"no match", 100114, faces}, {"a capture", 100101, faces},
            {"a body", 100509, "m_pScrollAreaHumanBody"}, {"a vehicle", 100501, "m_pScrollAreaVehicle"},
            {"a frequent visitor", 100112, "m_pHFPDScrollArea"}};
        Way way;
        for (const auto& kind : kinds) {
            const auto count = [=] { return cards(*m_dialog, kind.strip).size(); };
            // The action and its check are separate lambdas that hold copies, so they share the
            // earlier count through a pointer. The first three kinds use the same strip: if the
            // match left 1 card there, "no match" passes with 2 or more, not with the old one.
            const auto before = std::make_shared<int>();
            way.push_back({kind.what,
                [=] {
                    *before = count();
                    raise(kind.eventType, alarmOf(text), 1, "door", text);
                },
                [=] { return count() > *before; }});
            // Relies on the step before it: last() needs at least one card in the strip.
            way.push_back(
                {"its window", [=] { QTest::mouseClick(cards(*m_dialog, kind.strip).last(), Qt::LeftButton); },
                    [=] { return window() != nullptr; }});
        }
        way.push_back({"a rare visitor who didn't come", [=] {
                           (new CLFPDNoAppearanceDetails(m_dialog.get(), text, {1920, 1080}))->show();
                       }});
        way.push_back({"a new face", [=] {
                           auto* form = new CAddFaceWnd(m_dialog.get());
                           // Taken by value, because picture() returns a temporary that is gone
                           // after this statement.
                           const auto face = picture().picBinary;
                           form->SetFacePicture(face->data.data(), int(face->data.size()));
                           form->show();
                       }});
        way.push_back({"the settings", [=] { m_dialog->findChild<QPushButton*>("btnSetup")->click(); }});
        return way;
    }

private slots:
    void initTestCase() { site::InstallLook(); }
    // The dialog goes before the messages are taken, so those written while it closes are taken
    // along with the rest.
    void cleanup()
    {
        m_dialog.reset();
        takeMessages();
    }

    void noTextOpensAFile()
    {
        const Bait bait;
        // Without a bait in place, finding no takers would prove nothing.
        QVERIFY(bait.IsLaid());
        const std::string text = bait.Name("Gate").toStdString();
        QVERIFY(load(text));
        const QString takers = findTakers(way(text), bait);
        QVERIFY2(takers.isEmpty(), qPrintable(takers));
        // Comes after the walk, when the dashboard has received the alarms; joining the finds
        // makes a failure print them.
        QCOMPARE(findMarkup(*m_dialog).join(", "), QString());
    }

    void noTextIsTooLong()
    {
        const std::string text(200'000, 'x');
        QVERIFY(load(text));
        const QString stalls = findStalls(way(text));
        QVERIFY2(stalls.isEmpty(), qPrintable(stalls));
    }
};

int main(int count, char** arguments) { return runWatched<AlarmTextsTest>(count, arguments); }

#include "AlarmTextsTest.moc"
