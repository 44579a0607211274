// A guard adds a face to a library of a device, by keys and clicks.
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/ToolTip.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/WaitShowWid.h"
#include "Quorvex/ShowCard/AddFace/AddFaceWnd.h"
#include "Quorvex/ShowCard/AddFace/CheckedDeviceModel.h"
#include "Site/KorvaApi.h"
#include "Support/ButtonOrder.h"
#include "Support/EncodedPicture.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/Seen.h"
#include <QCalendarWidget>
#include <QComboBox>
#include <QDateTimeEdit>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QTest>
#include <QTextDocument>
#include <QTimer>
#include <QWheelEvent>
#include <QWindow>

using namespace quorvex;

// Drives the real CAddFaceWnd through key presses, clicks and combo choices, against a site whose
// devices are described in JSON. Before a test or data row, init() loads that site and makes an
// owner with the window as its child; cleanup() deletes the owner. A test normally begins with
// open(), which hands over the picture, shows the window and chooses a library. It then fills
// fields by their object names, and compares what persons() reads from the site's FaceStore, what
// obstacle() and labels() find on the screen, and what takeMessages() gives. Questions to a device
// run in nested event loops, so timers must be armed before the step that starts the wait.
class AddFaceTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    const QByteArray m_picture = QByteArray::fromStdString(encode(plain({30, 40}, Qt::gray)));
    // Both pointers turn null when their widget goes. The window goes with its owner, so a test
    // may delete the owner itself, and cleanup() then deletes null, which does nothing.
    QPointer<QWidget> m_owner;
    QPointer<CAddFaceWnd> m_window;

    template <class T> T* find(const char* name) const { return m_window->findChild<T*>(name); }
    bool setPicture() { return m_window->SetFacePicture(m_picture.data(), m_picture.size()); }
    // The picture comes before show(), since SetFacePicture() is where the first form is asked
    // from the device. Row 0 is the first library; -1 leaves none chosen.
    void open(int library = 0)
    {
        QVERIFY(setPicture());
        m_window->show();
        QVERIFY(QTest::qWaitForWindowActive(m_window));
        chooseLibrary(library);
    }
    void chooseLibrary(int row)
    {
        find<QComboBox>("m_pCboxFaceLib")->setCurrentIndex(row);
        QCoreApplication::processEvents(); // comes back when the device has answered
        // A question to the device can put a modal dialog in front. Keys sent before the window is
        // active again could miss its fields.
        QVERIFY(QTest::qWaitForWindowActive(m_window));
    }
    // The key goes to whatever has the focus in the window, not to a named field, so a wrong focus
    // shows up as a wrong result.
    void press(Qt::Key key) { QTest::keyClick(m_window->focusWidget(), key); }
    // Setting the focus this way selects nothing in a line edit, so the text is added to what is
    // there: " L" typed after "Ada" gives "Ada L".
    void type(const char* field, const QString& text)
    {
        auto* widget = find<QWidget>(field);
        widget->setFocus();
        QTest::keyClicks(widget, text);
    }
    void chooseNext(const char* combo, int times = 1)
    {
        find<QWidget>(combo)->setFocus();
        while (times-- > 0) press(Qt::Key_Down);
    }
    void scrollPast(const char* combo)
    {
        auto* box = find<QWidget>(combo);
        const QPoint at = box->rect().center();
        // An angle of -120 is one notch towards the user, which would choose the next entry in an
        // ordinary combo box. Tests send it to see that the choice stays.
        QWheelEvent event(at, box->mapToGlobal(at), {}, {0, -120}, {}, {}, Qt::NoScrollPhase, false);
        QApplication::sendEvent(box, &event);
    }
    QString labels() const // of the fields that can be filled in
    {
        QStringList texts;
        for (const QLabel* label : find<QWidget>("m_pFrameConfig")->findChildren<QLabel*>())
            if (label->isVisible()) texts += label->text();
        // Cuts off everything up to the label of the library, so "FacePictureLibraryName Contact"
        // gives "Contact". With no label behind it the separator isn't found, and the result is
        // empty.
        return texts.join(' ').section("FacePictureLibraryName ", 1);
    }
    // What arrived at a library since the test began.
    QString persons(const std::string& device, const std::string& library) const
    {
        // A person becomes one line: eight fixed fields with bars between them, then the custom
        // ones as "number name=value". A person with nothing filled in still gives seven bars,
        // while an empty library gives an empty string. Two persons are parted by a line break.
        QStringList all;
        site::FaceStore faces = m_site->Get<site::FaceStore>(device);
        for (const site::Person& sent : faces.FindLibrary(library)->persons) {
            const Featurix::FaceDataRecordCfg person(sent.xml);
            QStringList texts;
            for (const std::string& text : {person.name, person.phone, person.sex, person.birthDate, person.province,
                     person.city, person.idType, person.idNumber})
                texts += QString::fromStdString(text);
            // Name and value go in with a single call of arg(), so a percent sign and digit within
            // a name can't be taken for the place of the value.
            for (const auto& field : person.custom)
                texts += QString("%1 %2=%3").arg(field.id).arg(field.name.c_str(), field.value.c_str());
            // A wrong picture changes the text, so a test that compares the whole line checks the
            // picture too without saying so.
            all += texts.join('|') + (sent.picture == m_picture.toStdString() ? "" : " with another picture");
        }
        return all.join('\n');
    }
    QString obstacle() const // that is shown; empty when there is none
    {
        const auto* label = find<QLabel>("m_pLabelObstacle");
        return label->isVisible() ? seen(label->text()) : QString();
    }
    // Call this before the step that starts the wait. The timer then fires inside the event loop
    // of that wait, finds the modal dialog and presses Escape in it. Being bound to the window, it
    // doesn't fire once the window is gone.
    void cancelSoon() const
    {
        QTimer::singleShot(100, m_window, [] {
            const QPointer<QWidget> dialog = QApplication::activeModalWidget();
            QVERIFY(QTest::qWaitForWindowActive(dialog));
            QTest::keyClick(dialog, Qt::Key_Escape);
        });
    }
    // Reaches the store of "full" only; what the function sets there holds for later requests of
    // the same test.
    void change(const std::function<void(site::FaceStore&)>& change)
    {
        m_site->Change<site::FaceStore>("full", change);
    }

private slots:
    void init()
    {
        // Tests choose devices by their row: 0 Full, 1 None, 2 Phone, 3 Strangers, 4 Strict.
        // Adding or moving one shifts those numbers. Full and Strict both have a library with the
        // id "staff". In Full's Staff the disabled "Off" keeps its number 2, so the fields that
        // are shown are 1 and 3. LoadSite() gives an empty string when the text was accepted.
        QCOMPARE(LoadSite(R"({"devices": [
            {"id": "full", "name": "Full", "faces": {
                "fields": [{"name": "name", "max": 20}, {"name": "phone"}, {"name": "sex"}, {"name": "birthDate"},
                    {"name": "province"}, {"name": "city"}, {"name": "idType"}, {"name": "idNumber", "min": 4},
                    {"name": "custom"}],
                "idTypes": ["ID", "passportID"],
                "libraries": [{"id": "staff", "name": "Staff", "customFields":
                        [{"name": "Firm"}, {"name": "Off", "enabled": false}, {"name": "R&D"}]},
                    {"id": "guests", "name": "<i>Guests", "customFields":
                        [{"name": "Host"}, {"name": "Firm"}]}]}},
            {"id": "none", "name": "None"},
            {"id": "phone", "name": "Phone", "faces": {"fields": [{"name": "phone", "max": 70000}],
                "libraries": [{"id": "drivers", "name": "Drivers"}]}},
            {"id": "strangers", "name": "Strangers", "faces": {"fields": [{"name": "name"}],
                "libraries": [{"id": "s", "name": "S", "type": "stranger"}]}},
            {"id": "strict", "name": "Strict", "faces": {
                "fields": [{"name": "name", "max": 4}, {"name": "phone", "max": 4}, {"name": "birthDate"},
                    {"name": "province"}, {"name": "city"}, {"name": "idType"}, {"name": "idNumber", "min": 6},
                    {"name": "custom"}],
                "idTypes": ["passportID"],
                "libraries": [{"id": "staff", "name": "Club", "customFields":
                    [{"name": "R&D"}, {"name": "Town"}, {"name": "Firm"}]}]}}]})"),
            QString());
        // What was told before this point must not count for the test that begins.
        takeMessages();
        m_owner = new QWidget;
        // As a child of the owner, the window is deleted with it and needs no delete of its own.
        m_window = new CAddFaceWnd(m_owner);
    }
    void cleanup()
    {
        delete m_owner;
        QCOMPARE(idleFaults(), QString());
    }
    void cleanupTestCase() { KestPlayWindow::DevicePool::Instance()->waitForDone(); } // some were left behind

    void severalDevicesCanBeChecked()
    {
        DeviceCombinationParam all;
        all.bAddDeviceModel = true;
        CCheckedDeviceModel devices(all, nullptr);
        devices.SetAllTopCheckState(Qt::Checked);
        // Unchecks Full, Strangers and Strict, which leaves rows 1 and 2, "none" and "phone".
        for (const int row : {0, 3, 4}) devices.setData(devices.index(row, 0), Qt::Unchecked, Qt::CheckStateRole);
        QCOMPARE(devices.GetCheckedTopGUIDs(), std::vector<std::string>({"none", "phone"}));
        QCOMPARE(devices.GetCheckedChildIndexes().size(), 0);
        QVERIFY(devices.flags(devices.index(0, 0)) & Qt::ItemIsUserCheckable);
    }

    void everythingThatWasTypedArrives()
    {
        open();
        // The blanks at both ends must not arrive while those inside do. The ampersand, brackets
        // and quotes would break the XML that is sent if they weren't escaped.
        type("m_pLineEditName", "  A & <B> \"C\" 'D'  ");
        type("m_pLineEditPhone", "<+1 & 2>");
        // insert() goes through the field's validator as a paste would. The character must be
        // dropped and the text typed before it kept.
        find<QLineEdit>("m_pLineEditPhone")->insert(QChar(0x4e00)); // no phone number has it
        chooseNext("m_pComboBoxSex");                               // nothing below "Unknown"
        press(Qt::Key_Up);
        find<QDateTimeEdit>("m_pDateTimeBirthdate")->setFocus();
        // No dashes are needed: four digits fill the year, two the month and two the day. 29
        // February is valid here, as 1984 was a leap year.
        QTest::keyClicks(m_window->focusWidget(), "19840229");
        find<QWidget>("m_pComboProvince")->setFocus();
        // Home chooses the first entry. The province comes first because the list of cities
        // depends on it.
        press(Qt::Key_Home);
        find<QWidget>("m_pComboCity")->setFocus();
        press(Qt::Key_Home);
        QVERIFY(!find<QWidget>("m_pLineEditCertificateNo")->isEnabled()); // without a type
        find<QWidget>("m_pComboBoxCertificateType")->setFocus();
        press(Qt::Key_Home);
        // The dash is refused by the field, so "1234x" is what arrives.
        type("m_pLineEditCertificateNo", "12-34x");
        // The names of the fields end in the numbers of the custom fields in the library, so there
        // is none for 2, which is disabled.
        type("m_pLineEditCustomFields1", "'&'");
        type("m_pLineEditCustomFields3", "<3>");
        press(Qt::Key_Return);
        QCOMPARE(persons("full", "staff"),
            QString("A & <B> \"C\" 'D'|<+1 & 2>|female|1984-02-29T00:00:00|11|01|ID|1234x|1 Firm='&'|3 R&D=<3>"));
        QCOMPARE(takeMessages(), QStringList("AddSuccess"));
        QVERIFY(!m_window->isVisible());
    }

    void someModelsTakeAnIDNumberWithoutItsType()
    {
        std::string about(180, 0); // the device tells its model here
        about[172] = char(151);
        m_site->SetBlock("full", 1100, 0, about);
        // What the device tells of itself must be set before this, since open() makes the window
        // ask for the form.
        open();
        type("m_pLineEditName", "Ada");
        type("m_pLineEditCertificateNo", "1234");
        press(Qt::Key_Return);
        // "unlimited" is what is sent when no type is chosen. With the other model the number
        // field is disabled in that case, so no number could go with it.
        QVERIFY2(persons("full", "staff").contains("|unlimited|1234|"), qPrintable(persons("full", "staff")));
        QCOMPARE(takeMessages(), QStringList("AddSuccess"));
    }

    void citiesAreThoseThatTheDeviceKnows()
    {
        change([](site::FaceStore& faces) {
            // The two provinces have different cities, and the codes aren't in the usual list, so
            // a built-in list would fail the test.
            faces.cityCodes = R"({"provinces": {"05": {"name": "North", "cities": {"07": "Harbour"}},
                "11": {"name": "South", "cities": {"08": "Hill"}}}})";
        });
        open();
        type("m_pLineEditName", "Ada");
        // The order matters: "Harbour" is only offered under "North", and setCurrentText() does
        // nothing on a list that lacks the text.
        for (const auto& [combo, place] : {std::pair("m_pComboProvince", "North"), {"m_pComboCity", "Harbour"}})
            find<QComboBox>(combo)->setCurrentText(place);
        press(Qt::Key_Return);
        QVERIFY2(persons("full", "staff").contains("|05|07|"), qPrintable(persons("full", "staff")));
        QCOMPARE(takeMessages(), QStringList("AddSuccess"));
    }

    // The first person fills in as much as possible and goes to Guests, so Staff must hold only
    // Eve. For her, sex and ID type must be back at "unlimited" and the other fields empty.
    void nothingOfAFormerPersonIsSent()
    {
        open();
        type("m_pLineEditName", "Ada");
        type("m_pLineEditPhone", "123");
        for (const char* field : {"m_pLineEditCustomFields1", "m_pLineEditCustomFields3"}) type(field, "Firm");
        find<QDateTimeEdit>("m_pDateTimeBirthdate")->setDate({1984, 2, 29});
        for (const char* combo : {"m_pComboBoxSex", "m_pComboProvince", "m_pComboCity", "m_pComboBoxCertificateType"})
            find<QComboBox>(combo)->setCurrentIndex(0);
        type("m_pLineEditCertificateNo", "1234");
        // Both custom fields hold the text "Firm", but Guests has only Host and Firm, so one text
        // has nowhere to go. It mustn't turn up when Staff is shown again.
        chooseLibrary(1); // which has no place for the second one
        press(Qt::Key_Return);
        QCOMPARE(takeMessages(), QStringList("AddSuccess"));
        open();
        type("m_pLineEditName", "Eve");
        press(Qt::Key_Return);
        QCOMPARE(persons("full", "staff"), QString("Eve||unlimited||||unlimited||1 Firm=|3 R&D="));
        QCOMPARE(takeMessages(), QStringList("AddSuccess"));
        open();
        for (const char* field : {"m_pLineEditCustomFields1", "m_pLineEditCustomFields3"})
            QCOMPARE(find<QLineEdit>(field)->text(), QString());
        // Two steps, because None lies between Full and Phone.
        chooseNext("m_pCboxDevice", 2);
        QTRY_COMPARE(labels(), QString("Contact"));
        // The form is rebuilt for the new device, and someone who steps through the list with keys
        // must not lose the focus to another field.
        QCOMPARE(m_window->focusWidget()->objectName(), QString("m_pCboxDevice"));
        chooseLibrary(0);
        press(Qt::Key_Return); // no name is asked for where none can be given
        // Sex and ID type are empty here, not "unlimited", because this device has no such fields.
        QCOMPARE(persons("phone", "drivers"), QString("|||||||"));
        // No line break means that the later uploads didn't add a second person to Guests.
        QCOMPARE(persons("full", "guests").count('\n'), 0);
        QCOMPARE(takeMessages(), QStringList("AddSuccess"));
    }

    void devicesThatTakeNoFace_data()
    {
        QTest::addColumn<int>("device");
        QTest::addColumn<int>("error");
        QTest::addColumn<QString>("reason");
        QTest::newRow("no libraries at all") << 1 << 0 << "NoFacePictureLibrary";
        // A library of type "stranger" isn't offered, so the device counts as one without
        // libraries.
        QTest::newRow("only for strangers") << 3 << 0 << "NoFacePictureLibrary";
        QTest::newRow("no connection") << 2 << 7 << "NoConnection";
        QTest::newRow("none chosen") << -1 << 0 << "";
    }
    void devicesThatTakeNoFace()
    {
        QFETCH(int, device);
        QFETCH(int, error);
        open();
        // Set after open(), which asks Full and has to succeed.
        if (error) m_site->AddFault({"korvaRequest", "", 0, {50, error}, 1});
        find<QComboBox>("m_pCboxDevice")->setCurrentIndex(device);
        QTRY_VERIFY(!find<QWidget>("m_pAddFaceBtn")->isEnabled());
        QTEST(obstacle(), "reason");
        for (const char* field : {"m_pCboxFaceLib", "m_pLineEditName", "m_pLineEditCertificateNo"})
            QVERIFY(!find<QWidget>(field)->isEnabled());
        QCOMPARE(find<QComboBox>("m_pCboxFaceLib")->count(), 0);
        // Going back to a device that takes faces must undo it: the button works again and the
        // reason is gone.
        find<QComboBox>("m_pCboxDevice")->setCurrentIndex(0);
        QTRY_VERIFY(find<QWidget>("m_pAddFaceBtn")->isEnabled());
        QVERIFY(confirmsAtTheEnd(*m_window, "m_pCancelBtn", "m_pAddFaceBtn"));
        QCOMPARE(obstacle(), QString());
        QCOMPARE(takeMessages(), QStringList());
    }

    void theNextFaceBeginsAtTheDeviceThatWasChosenLast()
    {
        QVERIFY(setPicture());
        QCOMPARE(find<QComboBox>("m_pCboxDevice")->currentText(), QString("Full")); // the first one
        m_window->show();
        find<QComboBox>("m_pCboxDevice")->setCurrentIndex(2);
        QTRY_COMPARE(labels(), QString("Contact"));
        // Both ways of leaving must keep the device. open() then hands over a picture again, and
        // the form must still be that of Phone, not of the first device.
        for (const char* leave : {"m_pBtnClose", "m_pCancelBtn"}) {
            find<QPushButton>(leave)->click();
            QVERIFY(!m_window->isVisible());
            open();
            QCOMPARE(find<QComboBox>("m_pCboxDevice")->currentText(), QString("Phone"));
            QCOMPARE(labels(), QString("Contact"));
        }
        // An id given to the constructor comes before the first device of the list. The window
        // lives on the stack and is gone when the test returns, before cleanup() deletes the
        // owner, so it isn't deleted twice.
        const CAddFaceWnd next(m_owner, "strict"); // which has seen the face
        QCOMPARE(next.findChild<QComboBox*>("m_pCboxDevice")->currentText(), QString("Strict"));
    }

    void questionsCanBeCancelled()
    {
        open();
        // With no device named, the delay of a second holds for each of them until ClearFaults().
        // That leaves cancelSoon() enough time to press Escape.
        m_site->AddFault({"korvaRequest", "", 1000, {}});
        cancelSoon();
        chooseNext("m_pCboxFaceLib");
        QTRY_VERIFY(labels().endsWith("IDNo")); // fields of its own aren't known
        QCOMPARE(seen(find<QComboBox>("m_pCboxFaceLib")->currentText()), QString("<i>Guests"));
        // The device isn't compared at once, but the next steps would tell: if the wheel had moved
        // it by one, two steps down would end at Strangers instead of Phone.
        for (const char* combo : {"m_pCboxFaceLib", "m_pCboxDevice"}) scrollPast(combo);
        QCOMPARE(seen(find<QComboBox>("m_pCboxFaceLib")->currentText()), QString("<i>Guests"));

        cancelSoon();
        // A cancelled question leaves the chosen device in the list, but nothing can be sent, as
        // its form isn't known.
        chooseNext("m_pCboxDevice", 2);
        QTRY_VERIFY(!find<QWidget>("m_pAddFaceBtn")->isEnabled());
        QCOMPARE(find<QComboBox>("m_pCboxDevice")->currentText(), QString("Phone"));

        m_site->ClearFaults();
        chooseNext("m_pCboxDevice");
        QTRY_COMPARE(obstacle(), QString("NoFacePictureLibrary"));
        // Phone was cancelled before. It must be asked again now, not remembered as a device
        // without a form.
        press(Qt::Key_Up);
        QTRY_COMPARE(labels(), QString("Contact"));
        chooseLibrary(0);
        // The limit here is 70000, while a repeat count in Qt's regular expressions goes no
        // further than 65535. The field must take input all the same.
        type("m_pLineEditPhone", "123"); // the device takes more characters than a pattern can count
        press(Qt::Key_Return);
        QCOMPARE(persons("phone", "drivers"), QString("|123||||||"));
        QCOMPARE(takeMessages(), QStringList("AddSuccess"));
    }

    // Phone answers after 200 ms, but at 100 ms the choice goes back to Full. The late answer must
    // not replace Full's form.
    void theFormIsThatOfTheDeviceThatIsShown()
    {
        open();
        m_site->AddFault({"korvaRequest", "phone", 200, {}});
        auto* devices = find<QComboBox>("m_pCboxDevice");
        devices->setCurrentIndex(1);
        QTRY_COMPARE(obstacle(), QString("NoFacePictureLibrary"));
        // Starts with a text of its own, so that the last comparison also fails if the timer never
        // ran. It must end up empty: the reason shown for None has to go as soon as Phone is being
        // asked.
        QString stillShown = "nothing was asked";
        QTimer::singleShot(100, devices, [&] { // while the other one is asked
            stillShown = obstacle();
            devices->setCurrentIndex(0);
        });
        devices->setCurrentIndex(2);
        // Gives the window time to begin asking. Otherwise the next line could find no dialog
        // simply because none had opened yet.
        QTest::qWait(50);
        QTRY_VERIFY(!QApplication::activeModalWidget());
        QCOMPARE(labels(), QString("PersonName Contact Gender DateOfBirth StateProvince City IDType IDNo"));
        QCOMPARE(stillShown, QString());
    }

    void entriesStayForAnotherDevice_data()
    {
        QTest::addColumn<QStringList>("typed"); // name, phone and ID number
        QTest::addColumn<int>("idType");
        // The place %1 stands for sex, birth date, province and city, which are the same in these
        // rows and are filled in at the end of the test.
        QTest::addColumn<QString>("sent");
        QTest::newRow("valid there, too")
            << QStringList{"Ada", "1234", "123456"} << 1 << "Ada|1234|%1|passportID|123456";
        // Strict takes at most 4 characters for a phone and at least 6 for an ID number. "12345"
        // has five, so it fails both and is dropped, while the ID type stays.
        QTest::newRow("too long or too short") << QStringList{"Ada", "12345", "12345"} << 1 << "Ada||%1|passportID|";
        // Entry 0 is "ID", which Strict doesn't know. The type falls back to "unlimited", and the
        // number goes with it although it is long enough.
        QTest::newRow("an unknown type") << QStringList{"Ada", "", "123456"} << 0 << "Ada||%1|unlimited|";
        // "Ada L" has five characters and Strict takes four. The name is left empty rather than
        // cut, and the test types "New".
        QTest::newRow("no name") << QStringList{"Ada L", "", ""} << 1 << "New||%1|passportID|";
    }
    void entriesStayForAnotherDevice()
    {
        QFETCH(QStringList, typed);
        QFETCH(int, idType);
        QFETCH(QString, sent);
        open();
        type("m_pLineEditName", typed[0]);
        type("m_pLineEditPhone", typed[1]);
        find<QComboBox>("m_pComboBoxSex")->setCurrentIndex(0);
        find<QDateTimeEdit>("m_pDateTimeBirthdate")->setDate({1984, 2, 29});
        find<QComboBox>("m_pComboProvince")->setCurrentIndex(2);
        find<QComboBox>("m_pComboCity")->setCurrentIndex(3);
        find<QComboBox>("m_pComboBoxCertificateType")->setCurrentIndex(idType);
        type("m_pLineEditCertificateNo", typed[2]);
        type("m_pLineEditCustomFields1", "ACME");
        auto* devices = find<QComboBox>("m_pCboxDevice");
        devices->setCurrentIndex(1); // takes no face, and costs no entry
        QTRY_VERIFY(!obstacle().isEmpty());
        devices->setCurrentIndex(4);
        QTRY_COMPARE(labels(), QString("PersonName Contact DateOfBirth StateProvince City IDType IDNo"));
        // The way led over a device without libraries, so none is chosen any more.
        chooseLibrary(0);
        QVERIFY(labels().endsWith("IDNo R&D Town Firm"));
        if (find<QLineEdit>("m_pLineEditName")->text().isEmpty()) type("m_pLineEditName", "New");
        find<QPushButton>("m_pAddFaceBtn")->click();
        // The text put in for %1 begins with a bar because Strict has no field for sex. "ACME" was
        // typed into field 1 of Staff and arrives in field 3 of Club: it follows the name "Firm",
        // not the number.
        QCOMPARE(persons("strict", "staff"), sent.arg("|1984-02-29T00:00:00|13|04") + "|1 R&D=|2 Town=|3 Firm=ACME");
        QCOMPARE(takeMessages(), QStringList("AddSuccess"));
    }

    void aLibraryHasItsOwnFields()
    {
        open();
        type("m_pLineEditName", "Ada");
        type("m_pLineEditCustomFields1", "ACME");
        chooseNext("m_pCboxFaceLib");
        QTRY_VERIFY(labels().endsWith("IDNo Host Firm"));
        const auto* library = find<QComboBox>("m_pCboxFaceLib");
        QCOMPARE(seen(library->currentText()), QString("<i>Guests"));
        QCOMPARE(library->currentData(Qt::ToolTipRole).toString(), library->currentText());
        // A tooltip shows text as markup if Qt takes it for rich text, and the bare name
        // "<i>Guests" would be. The entry must therefore hold the name in another form, which is
        // why it is compared through seen().
        QVERIFY(!Qt::mightBeRichText(library->currentText()));
        press(Qt::Key_Return);
        const QString sent = persons("full", "guests");
        // Firm is number 1 in Staff and 2 in Guests; the typed text moves along with the name.
        QVERIFY2(sent.startsWith("Ada|") && sent.endsWith("|1 Host=|2 Firm=ACME"), qPrintable(sent));
    }

    // No chooseLibrary() follows, so the choice of "staff" carries over by its id. The fields must
    // still be asked from the second device: "Firm R&D" would be those of the first.
    void devicesMayNumberTheirLibrariesAlike()
    {
        open();
        find<QComboBox>("m_pCboxDevice")->setCurrentIndex(4);
        QTRY_VERIFY2(labels().endsWith("IDNo R&D Town Firm"), qPrintable(labels()));
    }

    void theFieldsAreThoseOfTheLibraryThatIsShown()
    {
        open();
        m_site->AddFault({"korvaRequest", "full", 300, {}, 1});
        auto* libraries = find<QComboBox>("m_pCboxFaceLib");
        // At 100 ms of the 300 that Guests takes to answer, the choice goes back to Staff. Both
        // the chosen row and the fields must then be those of Staff.
        QTimer::singleShot(100, libraries, [=] { libraries->setCurrentIndex(0); }); // while the other one is asked
        libraries->setCurrentIndex(1);
        QTest::qWait(50);
        QTRY_VERIFY(!QApplication::activeModalWidget());
        QCOMPARE(libraries->currentIndex(), 0);
        QVERIFY2(labels().endsWith("IDNo Firm R&D"), qPrintable(labels()));
    }

    void theButtonWaitsForTheFieldsOfTheChosenLibrary() // else the person comes into the former one
    {
        open();
        type("m_pLineEditName", "Ada");
        // Set directly instead of by chooseLibrary(), which would let the answer come in. The
        // click below thus falls before the new fields are known, and must send nothing.
        find<QComboBox>("m_pCboxFaceLib")->setCurrentIndex(1);
        find<QPushButton>("m_pAddFaceBtn")->click();
        QCOMPARE(persons("full", "staff"), QString());
        QTRY_VERIFY(labels().endsWith("IDNo Host Firm"));
        chooseLibrary(0);
        find<QComboBox>("m_pCboxDevice")->setCurrentIndex(4); // which has a library of the same number
        find<QPushButton>("m_pAddFaceBtn")->click();
        // Joined, so that a person in either library fails the test.
        QCOMPARE(persons("full", "staff") + persons("strict", "staff"), QString());
        QTRY_VERIFY(labels().endsWith("IDNo R&D Town Firm"));
    }

    void aLibraryThatDoesNotTellItsFieldsHasNone()
    {
        open();
        type("m_pLineEditName", "Ada");
        type("m_pLineEditCustomFields1", "ACME");
        m_site->AddFault({"korvaRequest", "full", 0, {50, 7}});
        chooseLibrary(1);
        QVERIFY(labels().endsWith("IDNo")); // not those of the former library
        press(Qt::Key_Return);
        const QString sent = persons("full", "guests");
        // Ending in "unlimited|" means an empty ID number and no custom field behind it, so "ACME"
        // was not sent.
        QVERIFY2(sent.startsWith("Ada|") && sent.endsWith("unlimited|"), qPrintable(sent));
    }

    void theDateOfBirthIsUnknownAtFirst_data()
    {
        // Numbers below 256 are typed as characters; the others are Qt keys such as Backspace or
        // Tab. "date" is what must arrive in the end, and "isPart" says that the first Return only
        // complains of an unfinished date.
        QTest::addColumn<QList<int>>("keys");
        QTest::addColumn<QString>("date");
        QTest::addColumn<bool>("isPart"); // which is told
        const auto add = [](const char* name, const QList<int>& keys, const char* date, bool isPart = false) {
            QTest::newRow(name) << keys << date << isPart;
        };
        const QList<int> digits{'1', '9', '8', '4', '0', '2', '2', '9'};
        add("nothing", {}, "");
        add("typed", digits, "1984-02-29T00:00:00");
        add("behind \"Unknown\"", QList<int>{Qt::Key_End} + digits, "1984-02-29T00:00:00");
        // A dash ends a month or day early, so "2" becomes "02".
        add("with dashes", {'1', '9', '8', '4', '-', '2', '-', '2', '9'}, "1984-02-29T00:00:00");
        add("corrected", {'1', '8', Qt::Key_Backspace, '9', '8', '4', '0', '2', '2', '9'}, "1984-02-29T00:00:00");
        add("not a whole year", {'1', '9', '8'}, "", true);
        add("left unfinished", {'1', '9', '8', Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Tab}, "", true);
        add("a dash too early", {'1', '9', '8', '-'}, "", true);
        add("an arrow too early", {'1', '9', '8', Qt::Key_Right}, "", true);
        // Stepping drops an unfinished entry and begins at 2000-01-01, just as the first step from
        // "Unknown" does; a second step, as in "steps", gives 2001.
        add("a step too early", {'1', '9', '8', Qt::Key_Up}, "2000-01-01T00:00:00");
        add("a step in a part", {'1', '9', '8', '4', '1', Qt::Key_Up}, "2000-01-01T00:00:00");
        add("a year alone", {'1', '9', '9', '0'}, "", true);
        add("without a day", {'1', '9', '9', '0', '-', '5', '-'}, "", true);
        add("a short year", {'8', '8', '-', '0', '5', '-', '0', '4'}, "", true);
        add("the day first", {'2', '4', '-', '1', '2', '-', '1', '9', '9', '0'}, "", true);
        // 2412-10-01 is a whole date, but it lies in the future and is treated like an unfinished
        // one.
        add("in the future", {'2', '4', '1', '2', '1', '0', '0', '1'}, "", true);
        // Up steps the year to 1985, which has no 29 February, so the day becomes 28. Then End and
        // Backspace leave a "2", and the "8" completes the day again.
        add("another day", digits + QList<int>{Qt::Key_Up, Qt::Key_End, Qt::Key_Backspace, '8'}, "1985-02-28T00:00:00");
        add("letters", {'a', '-', Qt::Key_Backspace}, "");
        add("part deleted", digits + QList<int>{Qt::Key_Home, Qt::Key_Delete}, "", true);
        add("steps", {Qt::Key_Up, Qt::Key_Up}, "2001-01-01T00:00:00");
        const QList<int> known = digits + QList<int>{Qt::Key_Up}; // and its year is selected
        add("typed anew", known + QList<int>{'1', '9', '9', '0', '-', '5', '-', '4'}, "1990-05-04T00:00:00");
        // The earlier date was whole, so it comes back when the new one isn't finished, instead of
        // "Unknown".
        add("typed anew in part", known + QList<int>{'1', '9'}, "1985-02-28T00:00:00", true);
        add("deleted", known + QList<int>{Qt::Key_Backspace}, "");
    }
    void theDateOfBirthIsUnknownAtFirst()
    {
        QFETCH(QList<int>, keys);
        QFETCH(bool, isPart);
        open();
        type("m_pLineEditName", "Ada");
        auto* edit = find<QDateTimeEdit>("m_pDateTimeBirthdate");
        QCOMPARE(edit->text(), QString("Unknown"));
        edit->setFocus();
        for (const int key : keys) {
            // Characters go to the date field itself, but keys go to the focus, because Tab may
            // have moved it away.
            if (key < 256) QTest::keyClick(edit, char(key));
            else press(Qt::Key(key));
        }
        // Leaving the field unfinished must bring the hint by itself, so it is looked for before
        // Return could cause it.
        if (isPart && !edit->hasFocus()) QTRY_COMPARE(QToolTip::text(), QString("InputWholeDate"));
        press(Qt::Key_Return);
        // The first Return sends nothing and puts the field back to its last whole date, or to
        // "Unknown". The second one then sends that.
        if (isPart) {
            QCOMPARE(QToolTip::text(), QString("InputWholeDate"));
            QCOMPARE(persons("full", "staff"), QString());
            QFETCH(QString, date);
            QCOMPARE(edit->text(), date.isEmpty() ? QString("Unknown") : date.left(10));
            press(Qt::Key_Return);
        }
        QCOMPARE(takeMessages().size(), 1);
        // Counted from 0, part 3 of the line is the birth date.
        QTEST(persons("full", "staff").section('|', 3, 3), "date");
    }

    void aClosedFormTellsNothing()
    {
        open();
        find<QWidget>("m_pDateTimeBirthdate")->setFocus();
        press(Qt::Key_1);
        press(Qt::Key_Escape);
        QTRY_VERIFY(!m_window->isVisible());
        // Leaving an unfinished date normally brings a hint, perhaps a moment later. This gives it
        // the time to appear where it shouldn't.
        QTest::qWait(50);
        QCOMPARE(QToolTip::text(), QString());
    }

    void theCalendarOpensAtTheYear2000()
    {
        open();
        auto* date = find<QDateTimeEdit>("m_pDateTimeBirthdate");
        // The first round leaves the calendar with Escape and must change nothing; the second
        // takes the day that is offered with Return.
        for (const bool chooses : {false, true}) {
            if (chooses) QTest::keyClicks(date, "198"); // which changes nothing
            // Eight pixels from the right edge is the button that opens the calendar.
            QTest::mouseClick(date, Qt::LeftButton, {}, {date->width() - 8, date->height() / 2});
            QWidget* popup = QApplication::activePopupWidget();
            QVERIFY(popup);
            QCOMPARE(date->calendarWidget()->yearShown(), 2000);
            QTest::keyClick(date->calendarWidget()->focusWidget(), chooses ? Qt::Key_Return : Qt::Key_Escape);
            QTRY_VERIFY(!popup->isVisible());
            QCOMPARE(date->text(), QString(chooses ? "2000-01-01" : "Unknown"));
        }
    }

    void aDateIsTypedInTheCalendar()
    {
        open();
        auto* date = find<QDateTimeEdit>("m_pDateTimeBirthdate");
        QTest::mouseClick(date, Qt::LeftButton, {}, {date->width() - 8, date->height() / 2});
        // The popup is looked for anew at each key, so a key goes to the date field if the
        // calendar has closed in the meantime.
        for (const char key : QByteArray("1985-04-12\r"))
            QTest::keyClick(QApplication::activePopupWidget() ? date->calendarWidget()->focusWidget() : date, key);
        QCOMPARE(date->text(), QString("1985-04-12"));
    }

    void whatIsMissingIsSaidAtTheField()
    {
        open(-1);
        const auto* field = find<QWidget>("m_pCboxFaceLib");
        QVERIFY(field->hasFocus());
        QCOMPARE(find<QComboBox>("m_pCboxFaceLib")->placeholderText(), QString("ChooseLibrary"));
        QCOMPARE(find<QLineEdit>("m_pLineEditName")->placeholderText(), QString("InputName"));
        find<QWidget>("m_pLineEditName")->setFocus();
        // Notes where the hint is at the moment it is shown. Its later place alone wouldn't tell
        // whether it first appeared over the field. Returning false lets the event go on as usual.
        struct : QObject {
            bool eventFilter(QObject* object, QEvent* event) override
            {
                if (event->type() == QEvent::Show && object->inherits("QTipLabel"))
                    place = static_cast<QWidget*>(object)->geometry();
                return false;
            }
            QRect place;
        } first; // under the mouse it would go at once
        qApp->installEventFilter(&first);
        press(Qt::Key_Return);
        QVERIFY(!first.place.isEmpty());
        QVERIFY(!first.place.intersects({field->mapToGlobal({}), field->size()}));
        QCOMPARE(QToolTip::text(), QString("ChooseLibrary"));
        for (const QWidget* tip : QApplication::topLevelWidgets()) // hides no field, and takes no click
            if (tip->isVisible() && tip->inherits("QTipLabel")) {
                QVERIFY(tip->x() > field->mapToGlobal(field->rect().topRight()).x());
                QVERIFY(tip->windowHandle()->flags() & Qt::WindowTransparentForInput);
            }
        // Return was pressed in the name field, so the refusal has moved the focus to the missing
        // entry. The key below therefore chooses the first library.
        QVERIFY(find<QWidget>("m_pCboxFaceLib")->hasFocus());
        press(Qt::Key_Down);
        QTRY_VERIFY(labels().endsWith("IDNo Firm R&D"));
        QVERIFY(QTest::qWaitForWindowActive(m_window));
        // Blanks alone don't count as a name.
        type("m_pLineEditName", "  ");
        find<QPushButton>("m_pAddFaceBtn")->click();
        QCOMPARE(QToolTip::text(), QString("InputName"));
        type("m_pDateTimeBirthdate", "198");
        type("m_pLineEditName", "Ada");
        find<QPushButton>("m_pAddFaceBtn")->click();
        QCOMPARE(QToolTip::text(), QString("InputWholeDate"));
        find<QComboBox>("m_pComboBoxCertificateType")->setCurrentIndex(0);
        // Three characters, while this device asks for at least four.
        type("m_pLineEditCertificateNo", "123");
        find<QWidget>("m_pCboxDevice")->setFocus();
        press(Qt::Key_Return);
        QCOMPARE(QToolTip::text(), QString("InputAnIDNumberLongerThan4Characters"));
        QVERIFY(find<QWidget>("m_pLineEditCertificateNo")->hasFocus());
        QVERIFY(m_window->isVisible());
        // Wrong entries don't keep the window from being closed, and nothing is sent by it.
        press(Qt::Key_Escape);
        QVERIFY(!m_window->isVisible());
        QCOMPARE(persons("full", "staff"), QString());
    }

    void refusals_data()
    {
        QTest::addColumn<int>("state");
        QTest::addColumn<int>("code");
        QTest::addColumn<QString>("message");
        QTest::newRow("no face") << 29 << 0 << "NoTargetIsRecognized";
        QTest::newRow("nobody knows") << 4 << 0 << "NetworkDisconnectedUnknownStatus";
        QTest::newRow("no text for it") << 2 << 0 << "FailedToAddPicture";
        // State 1 is the one with which uploads succeed, so the rows that have it fail through
        // their code alone.
        QTest::newRow("a text of the window") << 1 << 873 << "NoMoreFacePicturesCanBeAdded";
        QTest::newRow("a text of the host") << 1 << 7 << "NoConnection";
        QTest::newRow("it may have arrived") << 1 << 10 << "NetworkDisconnectedUnknownStatus";
    }
    void refusals()
    {
        QFETCH(int, state);
        QFETCH(int, code);
        open();
        change([=](site::FaceStore& faces) { faces.uploadState = state; });
        if (code) m_site->AddFault({"uploadToFaceLibSDKRequest", "full", 0, {50, code}});
        type("m_pLineEditName", "Ada");
        press(Qt::Key_Return);
        // While the window is open, a refusal is shown in it and not as a message.
        QTEST(obstacle(), "message");
        QCOMPARE(takeMessages(), QStringList());

        m_site->ClearFaults();
        change([](site::FaceStore& faces) { faces.uploadState = 1; });
        chooseLibrary(1);
        QCOMPARE(obstacle(), QString()); // it was the other one's
        chooseLibrary(0);
        // The name has stayed after the refusal, so this completes it to "Ada L".
        type("m_pLineEditName", " L");
        press(Qt::Key_Return);
        QVERIFY(persons("full", "staff").startsWith("Ada L|"));
        QCOMPARE(takeMessages(), QStringList("AddSuccess"));
        QVERIFY(!m_window->isVisible());
    }

    void anUploadCanBeCancelled_data()
    {
        QTest::addColumn<int>("exchanges");
        QTest::addColumn<QString>("obstacle");
        QTest::newRow("in time") << 0 << "FailedToAddPicture"; // it never ends by itself
        QTest::newRow("too late") << 1 << "";
    }
    void anUploadCanBeCancelled()
    {
        QFETCH(int, exchanges);
        open();
        change([=](site::FaceStore& faces) { faces.exchanges = exchanges; });
        // The first answer takes 600 ms. Escape comes at about 250, so the request is still under
        // way when it is pressed.
        m_site->AddFault({"uploadToFaceLibSDKRequest", "full", 600, {}, 1});
        type("m_pLineEditName", "Ada");
        QTimer::singleShot(100, m_window, [] {
            const QPointer<QWidget> dialog = QApplication::activeModalWidget();
            const auto* text = dialog->findChild<QLabel*>("label_2");
            QVERIFY(QTest::qWaitForWindowActive(dialog));
            QTest::keyClick(dialog, Qt::Key_Return); // may still be pressed
            QTest::qWait(150);
            QCOMPARE(text->text(), QString("Processing"));
            QTest::keyClick(dialog, Qt::Key_Escape);
            // Escape doesn't close the dialog at once: it stays until the upload has really ended.
            QTRY_COMPARE(text->text(), QString("Cancelling"));
            QVERIFY(dialog->isVisible());
        });
        press(Qt::Key_Return);
        // Nothing half done may be left at the device, whether the upload was stopped or finished.
        QVERIFY(m_site->Get<site::FaceStore>("full").batches.empty());
        // With no exchanges the upload can only end by being cancelled, and no person arrives.
        // With one it is complete before the cancelling takes effect, so it counts as a success
        // and the window closes.
        QCOMPARE(persons("full", "staff").isEmpty(), exchanges == 0);
        QTEST(obstacle(), "obstacle");
        QCOMPARE(m_window->isVisible(), exchanges == 0);
        QCOMPARE(takeMessages(), exchanges == 0 ? QStringList() : QStringList("AddSuccess"));
        QCOMPARE(find<QLineEdit>("m_pLineEditName")->text(), QString("Ada"));
    }

    void theOwnerMayGoDuringAnyWait_data()
    {
        QTest::addColumn<QString>("waitFor");
        for (const char* work : {"the first form", "another device", "another library", "the upload", "a refusal"})
            QTest::newRow(work) << work;
    }
    void theOwnerMayGoDuringAnyWait()
    {
        QFETCH(QString, waitFor);
        // In that case setPicture() is itself the wait to be tested, so open() must not have run
        // before.
        if (waitFor != "the first form") open();
        m_site->AddFault({"", "", 400, {}});
        int beats = 0; // of the rest of the program, which goes on while the upload is awaited
        QTimer heart;
        // Counts only after the owner is gone. It goes at 150 ms and the answer comes at 400 at
        // the earliest, which leaves room for about twelve beats of 20 ms. If the event loop stood
        // still, there would be none.
        connect(&heart, &QTimer::timeout, [&] { beats += !m_owner; });
        heart.start(20);
        QTimer::singleShot(150, m_owner, [this] { delete m_owner; });
        if (waitFor == "the first form") QVERIFY(!setPicture());
        else if (waitFor == "another device") chooseNext("m_pCboxDevice", 2);
        else if (waitFor == "another library") chooseNext("m_pCboxFaceLib");
        else {
            const bool isRefused = waitFor == "a refusal";
            if (isRefused) change([](site::FaceStore& faces) { faces.uploadState = 29; });
            type("m_pLineEditName", "Ada");
            press(Qt::Key_Return);
            // The upload goes on without its window. A refusal, which would otherwise be shown
            // there, is then told as a message.
            QCOMPARE(takeMessages(), QStringList(isRefused ? "NoTargetIsRecognized" : "AddSuccess"));
            QVERIFY(beats > 2);
        }
        // The keys may return before the timer has fired, so the end of the owner is waited for.
        QTRY_VERIFY(!m_owner);
        QCOMPARE(takeMessages(), QStringList());
    }

    void onlyPicturesAreTaken()
    {
        // The last one begins like a picture but is cut off after a third, so looking at its first
        // bytes alone would not be enough.
        for (const QByteArray& bytes : {QByteArray(), QByteArray("no picture"), m_picture.left(m_picture.size() / 3)}) {
            QVERIFY(!m_window->SetFacePicture(bytes.data(), bytes.size()));
            QCOMPARE(takeMessages(), QStringList("PictureNotReadable"));
        }
    }
};

// Makes the application object before the test object, whose fields fetch the site and encode a
// picture. The moc file is included below because the class with Q_OBJECT stands in a source file.
QTEST_MAIN(AddFaceTest)
#include "AddFaceTest.moc"
