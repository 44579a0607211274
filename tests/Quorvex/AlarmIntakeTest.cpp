// Which cards an alarm gives, in which strips, and what the title counts.
#include "Quorvex/CameraTree/QuorixCameraTreeWidget.h"
#include "Quorvex/PersonFrequency/LFPDAlarmReportTip.h"
#include "Quorvex/Pictures/PictureWidget.h"
#include "Quorvex/Public/QuorixTitle.h"
#include "Quorvex/Setup/AlarmSettings.h"
#include "Quorvex/ShowCard/DetailWindow.h"
#include "Site/Host.h"
#include "Support/EncodedPicture.h"
#include "Support/ListeningDashboard.h"
#include "Support/PlayWindow.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QLabel>
#include <QPushButton>
#include <QScrollBar>
#include <QTest>
#include <ctime>

using namespace protocol;
using quorvex::AlarmCard;
using quorvex::CQuorvexDlg;
using quorvex::DetailWindow;
using Settings = AttributeConfigInfo;
using Show = bool Settings::*;

// Raises alarms at a listening dashboard and reads back what it shows: the cards in its strips,
// the counts in its title, the button for cards that wait, and the window of an opened card. The
// functions at the top make the contents of alarms, and Strip lets a test run on the column of
// faces and the row of bodies alike. The time of an alarm serves as the name of its card. Pointer,
// wheel and keys play the viewer, while skip shortens timers instead of waiting for them. Each
// test makes its own dashboards, as cards and counts add up.
static IntelAlarmInfoStruct faces(std::initializer_list<bool> isMatched)
{
    IntelAlarmInfoStruct content;
    for (const bool matched : isMatched) {
        content.IntelAlarmFaceInfoList.emplace_back();
        content.IntelAlarmFaceInfoList.back().IsMatchedFace = matched;
    }
    return content;
}
// The face of a comparison lies in FaceContrast and not in the list of faces. A row that needs
// both wraps this in andFace.
static IntelAlarmInfoStruct comparison(const char* picture, int32_t status = 0)
{
    IntelAlarmInfoStruct content;
    content.FaceContrast.SnapFace.SubPic.url = picture;
    content.FaceContrast.ContrastStatus = status;
    return content;
}
// MatchFace claims a face while the list of faces stays empty. The claim is enough for a card: two
// such people give two cards of faces and count as two faces and two people.
static IntelAlarmInfoStruct people(bool matchFace, size_t count = 1)
{
    IntelAlarmInfoStruct content;
    content.IntelAlarmHumanInfoList.resize(count);
    for (IntelAlarmHumanInfo& human : content.IntelAlarmHumanInfoList) human.MatchFace = matchFace;
    return content;
}
// Riders have their own list and their own count in the title: one without a face gives "0 0 1 0".
static IntelAlarmInfoStruct rider(bool matchFace)
{
    IntelAlarmInfoStruct content;
    content.IntelAlarmNonMotorInfoList.resize(1);
    content.IntelAlarmNonMotorInfoList[0].x.MatchFace = matchFace;
    return content;
}
static IntelAlarmInfoStruct vehicles(size_t count)
{
    IntelAlarmInfoStruct content;
    content.IntelAlarmVehicleInfoList.resize(count);
    return content;
}
// Takes a copy, so the content that is passed in stays without the face.
static IntelAlarmInfoStruct andFace(IntelAlarmInfoStruct content)
{
    content.IntelAlarmFaceInfoList.emplace_back();
    return content;
}
// In the rows below, target 1 gives a card of a person and 2 one of a vehicle, while 3 gives none
// even with both switches on.
static IntelAlarmInfoStruct smart(int32_t target)
{
    IntelAlarmInfoStruct content;
    content.VCASmart.TargetType = target;
    return content;
}

static void movePointer(const QWidget* widget, QPoint place) // which may lie beyond the screen of the test
{
    // For the place (60, 60) this goes to (59, 60) and then to (60, 60), so there is a real
    // movement even if the pointer was at the place before.
    for (const int missing : {1, 0}) // a hand does not jump
        QTest::mouseMove(widget->window()->windowHandle(), widget->mapTo(widget->window(), place - QPoint(missing, 0)));
}

// One step is a notch of 120. Positive steps lead towards the newest cards and bring those that
// wait, negative ones lead to older cards. The strip must be in view, since the event goes to
// whatever lies at (60, 60).
static void turnWheel(const QScrollArea* area, int steps)
{
    const QPointF place(60, 60);
    QWheelEvent event(place, area->viewport()->mapToGlobal(place.toPoint()), {}, {0, 120 * steps}, Qt::NoButton,
        Qt::NoModifier, Qt::NoScrollPhase, false);
    QSpontaneKeyEvent::setSpontaneous(&event); // else it stays with the widget
    qApp->notify(area->viewport()->childAt(60, 60), &event);
}

static void skip(QTimer* timer, int milliseconds) // as if so much time had passed for it
{
    // A timer that isn't running has no remaining time and is left alone. With 900 ms left,
    // skipping 500 leaves 400; skipping more than is left gives 0, and the timer fires as soon as
    // events are handled. Note that start also changes the interval, which a later start without a
    // time would use.
    if (timer->isActive()) timer->start(qMax(0, timer->remainingTime() - milliseconds));
}
static void skip(const QScrollArea* strip, int milliseconds) // for its cards
{
    // These are the object names of the timers in a strip and must change together with them: a
    // name that isn't found gives null, and the other skip asks the timer without a check.
    for (const char* name : {"m_coming", "m_pointed", "m_keyed", "m_slid"})
        skip(strip->findChild<QTimer*>(name), milliseconds);
    QTest::qWait(50); // for those that come now
}

// Tests that loop over s_strips do the same with both strips. What differs is kept here or chosen
// by isColumn: the kind of alarm, the scroll bar and the arrow keys.
struct Strip {
    const char* name;
    bool isColumn;

    // The dashboard must listen with ShowFaceSnap for the column and ShowHuman for the row, else
    // no card comes.
    void Raise(int time) const
    {
        if (isColumn) raise(100101, faces({false}), time);
        else raise(100509, people(false), time);
    }
    // Cards come one after another, so the turn of the wheel brings the rest at once. Beyond the
    // limit of 50 the oldest are dropped: after filling with 52, the cards 3 to 52 are left.
    void Fill(const CQuorvexDlg& dialog, int count) const // with cards of the times from 1 on, all at once
    {
        for (int i = 1; i <= count; ++i) Raise(i);
        turnWheel(dialog.findChild<QScrollArea*>(name), 1);
        QCOMPARE(Newest(dialog), count);
        QTest::qWait(20); // for their places
    }
    // The last card in the list is the newest, though it lies first in the strip. An empty strip
    // gives 0, which is why the times in these tests start at 1.
    int Newest(const CQuorvexDlg& dialog) const // its time
    {
        const auto shown = cards(dialog, name);
        return shown.isEmpty() ? 0 : int(shown.last()->GetContent().alarm->alarmTime);
    }
    // There are several buttons of this name, and the first visible one is taken, whichever strip
    // it belongs to. Tests therefore let cards wait in one strip at a time.
    static QPushButton* Button(const CQuorvexDlg& dialog) // that brings what has come meanwhile; null: there is none
    {
        for (auto* button : dialog.findChildren<QPushButton*>("m_pNewCards"))
            if (button->isVisible()) return button;
        return nullptr;
    }
    // Drops a plus in front, so "+3" reads "3", but keeps the one behind "99+". Without a visible
    // button the text is null.
    static QString News(const CQuorvexDlg& dialog)
    {
        const QPushButton* button = Button(dialog);
        if (!button) return {};
        const QString text = button->text();
        return text.startsWith('+') ? text.mid(1) : text;
    }
};
// Tests that need one certain strip take it by its index: 0 is the column of faces, 1 the row of
// bodies.
static constexpr Strip s_strips[] = {{"m_pFaceContrastScrollArea", true}, {"m_pScrollAreaHumanBody", false}};

class AlarmIntakeTest : public QObject {
    Q_OBJECT

    static constexpr Show s_shows[] = {&Settings::ShowHuman, &Settings::ShowCar, &Settings::ShowSnap,
        &Settings::ShowHumanToFace, &Settings::ShowFrequency, &Settings::ShowLowFrequency, &Settings::ShowComtractSuc,
        &Settings::ShowComtractFail, &Settings::ShowStranger, &Settings::ShowFaceSnap, &Settings::ShowFaceMonitor};

    // The reason matters: focus that comes by Tab frames a card, focus by a click doesn't. Each
    // Down then goes one card older, in the row too: from 50, twelve presses lead to 38.
    static void chooseOlder(QWidget* area, int steps)
    {
        area->setFocus(Qt::TabFocusReason);
        while (steps-- > 0) QTest::keyClick(area, Qt::Key_Down);
    }
    static int framedCard(const CQuorvexDlg& dialog, const char* strip) // its time; 0: there is none in view
    {
        const QWidget* view = dialog.findChild<QScrollArea*>(strip)->viewport();
        for (const AlarmCard* card : cards(dialog, strip)) {
            const auto* frame = card->findChild<QWidget*>("m_pFocusFrame");
            // A card that is scrolled away still counts as visible for Qt, so its place is
            // compared with the viewport as well.
            const QRect place(card->mapTo(view, QPoint()), card->size());
            if (frame && frame->isVisible() && view->rect().intersects(place))
                return int(card->GetContent().alarm->alarmTime);
        }
        return 0;
    }
    static int openedByClick(const CQuorvexDlg& dialog, const char* strip) // the card's time; 0: none
    {
        QTest::mouseClick(dialog.findChild<QScrollArea*>(strip)->viewport()->childAt(60, 60), Qt::LeftButton);
        QTest::qWait(50);
        // Owning the window here deletes it on return. The next call then can't mistake it for one
        // that its own click has opened.
        const std::unique_ptr<DetailWindow> window(dialog.findChild<DetailWindow*>());
        return window ? int(window->GetContent().alarm->alarmTime) : 0;
    }
    static std::unique_ptr<CQuorvexDlg> listening(std::initializer_list<Show> shows)
    {
        Settings settings;
        // Each switch in s_shows is set one way or the other, so a test doesn't depend on the
        // defaults. A new switch that is missing from the list would keep its default in all these
        // tests.
        for (const Show show : s_shows) settings.*show = std::count(shows.begin(), shows.end(), show) > 0;
        return ::listening(settings);
    }
    // Cards of faces, frequent visitors, bodies, vehicles and snapshots; then the counts of faces, people, riders and
    // vehicles.
    static QString shown(const CQuorvexDlg& dialog)
    {
        QString text;
        for (const char* strip : {"m_pFaceContrastScrollArea", "m_pHFPDScrollArea", "m_pScrollAreaHumanBody",
                 "m_pScrollAreaVehicle", "m_pScrollAreaRealSnap"}) {
            // A strip on a page that is hidden counts as 0, whatever it holds. Numbers stand side
            // by side without a gap: "500000" is 50 cards of faces and none in the other four
            // strips.
            const bool isSeen = dialog.findChild<QScrollArea*>(strip)->isVisibleTo(&dialog);
            text += QString::number(isSeen ? cards(dialog, strip).size() : 0);
        }
        const auto* title = dialog.findChild<quorvex::CQuorixTitle*>();
        for (const char* count : {"labelFace", "labelHuman", "labelTwoWheel", "labelVehicle"})
            text += " " + title->findChild<QLabel*>(count)->text();
        return text;
    }

private slots:
    // QTest runs this once before all tests, and init before each of them; a test whose init fails
    // isn't run.
    void initTestCase() { site::InstallLook(); }
    void init() { QCOMPARE(LoadDoor(), QString()); }

    void alarmsBecomeCards()
    {
        const Show body = &Settings::ShowHuman, car = &Settings::ShowCar, snapshot = &Settings::ShowSnap,
                   withFace = &Settings::ShowHumanToFace, capture = &Settings::ShowFaceSnap,
                   match = &Settings::ShowComtractSuc, failed = &Settings::ShowComtractFail,
                   stranger = &Settings::ShowStranger, monitoring = &Settings::ShowFaceMonitor,
                   frequent = &Settings::ShowFrequency, seldom = &Settings::ShowLowFrequency;
        // Each row is one alarm, the switches that are on, and what shown should say. A matched
        // person with body and withFace on gives "10100 1 1 0 0": a card in the column, one in the
        // row of bodies, and one face and one person in the title. Two faces without bodies count
        // as one, for they come in one alarm. Where no card is expected, the counts are 0 as well.
        const struct {
            int32_t eventType;
            IntelAlarmInfoStruct content;
            std::initializer_list<Show> shows;
            QString expected;
        } rows[] = {
            {100101, faces({false, false}), {capture}, "20000 1 0 0 0"},
            {100102, faces({false, false}), {capture, snapshot}, "20002 1 0 0 0"},
            {100101, faces({}), {capture, snapshot}, "00000 0 0 0 0"},
            {100101, faces({false, true, false}), {snapshot}, "00002 1 0 0 0"}, // a matched one comes with its body
            {100101, people(false), {body, capture}, "00000 0 0 0 0"},
            {100101, andFace(people(true)), {capture}, "10000 1 0 0 0"},
            {100102, faces({false}), {match, snapshot}, "00001 1 0 0 0"},
            {100103, comparison("a"), {match}, "10000 1 0 0 0"},
            {100103, comparison("a", 1), {match}, "10000 1 0 0 0"},
            {100103, comparison("a"), {failed, stranger, monitoring}, "00000 0 0 0 0"},
            {100103, comparison(""), {match, snapshot}, "00000 0 0 0 0"},
            {100103, comparison("a"), {match, snapshot}, "10001 1 0 0 0"},
            {100103, andFace(comparison("a")), {snapshot}, "00001 1 0 0 0"}, // it is the same one
            {100114, comparison("a"), {failed}, "10000 1 0 0 0"},
            {100510, comparison("a"), {monitoring}, "10000 1 0 0 0"},
            {100506, comparison("a"), {stranger}, "10000 1 0 0 0"},
            {100506, comparison("a", 1), {stranger}, "00000 0 0 0 0"}, // known after all
            {100506, comparison("a", 1), {stranger, snapshot}, "00001 1 0 0 0"},
            {100112, comparison(""), {frequent}, "01000 1 0 0 0"},
            {100117, comparison("a"), {seldom}, "00000 0 0 0 0"},
            {100117, comparison("a"), {seldom, snapshot}, "00001 1 0 0 0"},
            {100509, people(false), {body}, "00100 0 1 0 0"},
            {100509, people(false), {withFace, snapshot}, "00000 0 0 0 0"},
            {100509, people(true), {body, withFace}, "10100 1 1 0 0"},
            {100509, people(true, 2), {withFace}, "20000 2 2 0 0"},
            {100104, people(true, 2), {snapshot}, "00002 2 0 0 0"},
            {100104, rider(false), {body}, "00100 0 0 1 0"},
            {100501, rider(true), {body, withFace, snapshot}, "10101 1 0 1 0"},
            {100104, faces({false}), {capture}, "10000 1 0 0 0"},
            {100501, faces({false}), {car, capture}, "00000 0 0 0 0"}, // of a driver
            {100501, andFace(people(false)), {capture}, "10000 1 0 0 0"},
            {100501, andFace(rider(false)), {capture}, "10000 1 0 0 0"},
            {100501, vehicles(2), {car}, "00020 0 0 0 2"},
            {100503, vehicles(2), {body}, "00000 0 0 0 0"},
            {100504, vehicles(0), {car}, "00000 0 0 0 0"},
            {100512, vehicles(2), {car}, "00000 0 0 0 0"}, // unknown
            {901, smart(1), {body}, "00100 0 1 0 0"},
            {1104, smart(2), {car}, "00010 0 0 0 1"},
            {1104, smart(2), {body}, "00000 0 0 0 0"},
            {100004, smart(1), {car}, "00000 0 0 0 0"},
            {100001, smart(3), {body, car}, "00000 0 0 0 0"},
        };
        for (const auto& row : rows) {
            // A new dashboard for each row, so that cards and counts start from nothing.
            const auto dialog = listening(row.shows);
            QVERIFY(dialog);
            raise(row.eventType, row.content);
            // The same alarm from another place must add nothing, or cards and counts would be
            // twice what the row expects.
            raise(row.eventType, row.content, 0, "elsewhere");
            (void)QTest::qWaitFor([&] { return shown(*dialog) == row.expected; }, 1000);
            // The wait above ends with the first match, so a card too many could still be on its
            // way.
            QTest::qWait(15); // until the next card, if one waits
            QVERIFY2(shown(*dialog) == row.expected,
                qPrintable(QString("%1: %2, not %3").arg(row.eventType).arg(shown(*dialog), row.expected)));
        }
    }

    void everyPersonIsShownOnceWithTheirOwnFace() // each known by a colour
    {
        const auto dialog =
            listening({&Settings::ShowHuman, &Settings::ShowSnap, &Settings::ShowHumanToFace, &Settings::ShowFaceSnap});
        const QColor colours[] = {Qt::red, Qt::green, Qt::blue};
        // Cards of earlier alarms stay in the strips; the time tells those of the present round
        // apart.
        int time = 0;
        // Two digits to the base 4: 6 means two faces and one body, 13 one face and three bodies.
        // 0 is left out, as it would be an alarm with nobody in it.
        for (size_t seen = 1; seen < 16; ++seen) { // the faces of so many people, and the bodies of so many
            const size_t faceCount = seen % 4, bodyCount = seen / 4;
            // Odd rounds list the bodies backwards, so a pairing by position would give people the
            // wrong faces.
            const bool reversed = seen % 2; // the bodies
            IntelAlarmInfoStruct content;
            const auto add = [&](auto& target, size_t person, const PictureRect& place) {
                target.SubPic = encoded(plain({40, 40}, colours[person]));
                target.bkPic.url = "street";
                target.bkPic.PictureRectList = {place};
            };
            for (size_t i = 0; i < faceCount; ++i) {
                content.IntelAlarmFaceInfoList.emplace_back();
                // Face i has its middle at 0.3 * i + 0.15, and body i reaches from 0.3 * i to 0.3
                // * i + 0.29. Each face lies within its own body and in no other.
                add(content.IntelAlarmFaceInfoList.back(), i, {0.3 * double(i) + 0.1, 0, 0.1, 0.1});
            }
            for (size_t i = 0; i < bodyCount; ++i) {
                const size_t person = reversed ? bodyCount - 1 - i : i;
                content.IntelAlarmHumanInfoList.emplace_back();
                // Faces go to the people with the lowest numbers. With two faces and three bodies,
                // person 2 has none and must not claim one.
                content.IntelAlarmHumanInfoList.back().MatchFace = person < faceCount;
                add(content.IntelAlarmHumanInfoList.back(), person, {0.3 * double(person), 0.02, 0.29, 0.9});
            }
            raise(100509, content, ++time);

            const auto people = [&](const char* strip) { // by number; a card with two is "?"
                QStringList shown;
                for (const AlarmCard* card : cards(*dialog, strip)) {
                    if (card->GetContent().alarm->alarmTime != time) continue;
                    std::set<int> found;
                    for (const auto* picture : card->findChildren<quorvex::CPictureWidget*>()) {
                        const QImage image = picture->pixmap(Qt::ReturnByValue).toImage();
                        // A picture widget without an image, or one whose image is still to come,
                        // says nothing about the person.
                        if (image.isNull()) continue;
                        // A colour that is none of the three gives the number 3, which no expected
                        // text contains.
                        const auto* colour =
                            std::find(std::begin(colours), std::end(colours), image.pixelColor(image.rect().center()));
                        found.insert(int(colour - colours));
                    }
                    shown << (found.size() == 1 ? QString::number(*found.begin()) : QString("?"));
                }
                // The order of the cards doesn't matter here, just who is on them.
                shown.sort();
                return shown.join("") + ' ';
            };
            const QString all = "012", withFace = all.left(int(faceCount)), withBody = all.left(int(bodyCount));
            // With two faces and one body this expects "01 01 0 ": faces and snapshots for both
            // people, a body for the first. It is asked again and again, since cards and pictures
            // come after the alarm.
            QTRY_COMPARE(people("m_pFaceContrastScrollArea") + people("m_pScrollAreaRealSnap")
                    + people("m_pScrollAreaHumanBody"),
                withFace + ' ' + withFace + ' ' + withBody + ' ');
        }
        // A body with a face counts, and an alarm that has only faces.
        QCOMPARE(dialog->findChild<QLabel*>("labelFace")->text(),
            QString::number((1 + 1 + 1) + (1 + 2 + 2) + (1 + 2 + 3) + 3));
        // One, two and three bodies come four times each, with 0 to 3 faces: 4 + 8 + 12 = 24. The
        // faces above make 17: per alarm the smaller of both numbers, 3 + 5 + 6, and one for each
        // of the three alarms without bodies.
        QCOMPARE(dialog->findChild<QLabel*>("labelHuman")->text(), QString::number(4 * (1 + 2 + 3)));
    }

    void theNewestCardsStay()
    {
        const auto dialog = listening({&Settings::ShowFaceSnap});
        for (int i = 1; i <= 60; ++i) {
            raise(100101, faces({false}), i);
            if (i % 7 == 0) QTest::qWait(50); // some are made at once, others wait
        }
        const auto strip = [&] { return cards(*dialog, "m_pFaceContrastScrollArea"); };
        QTRY_VERIFY(!strip().isEmpty() && strip().last()->GetContent().alarm->alarmTime == 60);
        // The title counts all 60 alarms, though the strip keeps 50 cards.
        QCOMPARE(shown(*dialog), QString("500000 60 0 0 0"));
        // Of the times 1 to 60 the last 50 are left, so the oldest is 11.
        QCOMPARE(strip().first()->GetContent().alarm->alarmTime, 11);
        // The newest card lies at the very top, and older ones follow below.
        QTRY_COMPARE(strip().last()->pos(), QPoint());
        QVERIFY(strip().first()->y() > strip().at(1)->y());

        // A new screen size changes the layout but must neither lose cards nor change their order.
        dialog->SetScreenGeometry({0, 0, 1366, 768}, {0, 0, 1366, 768});
        QCOMPARE(strip().size(), 50);
        QCOMPARE(strip().last()->GetContent().alarm->alarmTime, 60);
        for (const auto* card : strip()) QVERIFY(card->width() < 0.2 * 1366); // as wide as the strip
        // The strip is full, so this card has to push out the oldest: there are still 50
        // afterwards.
        raise(100101, faces({false}), 61);
        QTRY_COMPARE(strip().last()->GetContent().alarm->alarmTime, 61);
        QCOMPARE(strip().size(), 50);

        // Closing ends the listening and empties strips and title. The next alarm must leave no
        // trace, even after a while.
        dialog->OnBtnCloseWnd();
        QTRY_COMPARE(shown(*dialog), QString("00000 0 0 0 0"));
        raise(100101, faces({false}));
        QTest::qWait(30);
        QCOMPARE(shown(*dialog), QString("00000 0 0 0 0"));
    }

    void anAlarmOnItsWayGivesNoCardAfterClosing()
    {
        const auto dialog = listening({&Settings::ShowFaceSnap});
        // An alarm that closes the dashboard while it is being asked for its content, and then
        // answers as if nothing had happened. What it returns would give a card if the dashboard
        // didn't notice that it has been closed meanwhile.
        struct Closing : hubstore::IAlarmEvent {
            CQuorvexDlg* dialog;
            hubstore::IntelAlarmEventInfo GetAlarmEventInfo() const override // the host may wait for it
            {
                dialog->OnBtnCloseWnd();
                hubstore::IntelAlarmEventInfo info;
                info.eventType = 100101;
                info.cameraID = "door";
                info.alarmInfo = faces({false});
                return info;
            }
        } alarm;
        alarm.dialog = dialog.get();
        // Emitted directly, as raise would come with an alarm of its own. The alarm is a local
        // object and must live until the wait is over.
        emit Fundo::CSingleton<hubstore::AlarmTransfer>::Instance()->signalAlarmEventInfo(&alarm);
        QTest::qWait(50);
        QCOMPARE(shown(*dialog), QString("00000 0 0 0 0"));
    }

    void aClickOpensTheCardThatWasSeen()
    {
        for (const Strip& strip : s_strips) {
            const auto dialog = listening({&Settings::ShowFaceSnap, &Settings::ShowHuman});
            // More than the 50 that stay, so the strip is full and each new card would move the
            // others.
            strip.Fill(*dialog, 52);
            QWidget* view = dialog->findChild<QScrollArea*>(strip.name)->viewport();
            const QPoint place(60, 60);
            for (int i = 0; i < 10; ++i) {
                // A pointer that keeps moving over the strip holds the cards: the ten new ones
                // must wait, and card 52 stays below it.
                movePointer(view, place + QPoint(i, 0));
                strip.Raise(100 + i);
                QTest::qWait(15);
            }
            QTest::mouseClick(view->childAt(place), Qt::LeftButton);
            QTRY_VERIFY(dialog->findChild<DetailWindow*>());
            QCOMPARE(dialog->findChild<DetailWindow*>()->GetContent().alarm->alarmTime, 52);
            // Else the search for a window in the next round of checks could find this one.
            delete dialog->findChild<DetailWindow*>();

            for (int i = 0; i < 60; ++i) strip.Raise(200 + i); // more than there is room for
            // The 10 from before and these 60. The button counts all that have come, even those
            // that will find no room.
            QCOMPARE(strip.News(*dialog), QString("70"));
            QTest::mouseClick(strip.Button(*dialog), Qt::LeftButton);
            QVERIFY(view->updatesEnabled()); // else nobody would see them
            QCOMPARE(strip.News(*dialog), QString());
            QCOMPARE(strip.Newest(*dialog), 259);
            // From 210 to 259 are 50 cards. The others that waited, and all that were in the
            // strip, are gone.
            QCOMPARE(cards(*dialog, strip.name).first()->GetContent().alarm->alarmTime, 210);
        }
    }

    void aWindowHasTheAttributesThatAreWanted() // a card of a face with a body opens that of the body
    {
        // The third row shows the difference: the card is about the face and has its attributes,
        // but the window is about the body, whose attributes are off. In the fourth it is the
        // other way round.
        const struct {
            int32_t eventType;
            IntelAlarmInfoStruct content;
            Show attributes;
            bool onCard, inWindow;
        } rows[] = {
            {100101, faces({false}), &Settings::AttributeForFaceEnable, true, true},
            {100101, faces({false}), &Settings::AttributeForPersonEnable, false, false},
            {100509, people(true), &Settings::AttributeForFaceEnable, true, false},
            {100509, people(true), &Settings::AttributeForPersonEnable, false, true},
        };
        for (const auto& row : rows) {
            Settings settings;
            settings.ShowFaceSnap = settings.ShowHumanToFace = true;
            // Both are off first, so that the switch of the row is the only one of the two that is
            // on.
            settings.AttributeForFaceEnable = settings.AttributeForPersonEnable = false;
            settings.*row.attributes = true;
            // The function from the support code, since the one of this class takes no settings
            // for attributes.
            const auto dialog = ::listening(settings);
            raise(row.eventType, row.content);
            QTRY_COMPARE(cards(*dialog, s_strips[0].name).size(), 1);
            AlarmCard* card = cards(*dialog, s_strips[0].name).first();
            QCOMPARE(card->GetContent().withAttributes, row.onCard);
            QTest::mouseClick(card, Qt::LeftButton);
            QTRY_VERIFY(dialog->findChild<DetailWindow*>());
            QCOMPARE(dialog->findChild<DetailWindow*>()->GetContent().withAttributes, row.inWindow);
        }
    }

    void aClickOpensNoCardThatHasJustComeBelowThePointer()
    {
        for (const Strip& strip : s_strips) {
            const auto dialog = listening({&Settings::ShowFaceSnap, &Settings::ShowHuman});
            auto* area = dialog->findChild<QScrollArea*>(strip.name);
            strip.Raise(1);
            QTRY_COMPARE(strip.Newest(*dialog), 1);
            QTest::qWait(20);                  // for its place
            movePointer(dialog.get(), {5, 5}); // from outside, or the test's screen tells no one that it enters
            movePointer(area->viewport(), {60, 60});
            // These wait, as the pointer is on the strip; otherwise they would come by themselves
            // before the wheel turns.
            for (int i = 2; i <= 20; ++i) strip.Raise(i);
            turnWheel(area, 1); // brings them
            // The click comes right after the cards have moved, so it was meant for the card that
            // was there before, and nothing may open.
            QCOMPARE(openedByClick(*dialog, strip.name), 0);
            // Half a second later the viewer has had time to see the new card, and the same click
            // opens it.
            skip(area, 500);
            QCOMPARE(openedByClick(*dialog, strip.name), 20);

            turnWheel(area, -5);
            // Lets the effect of the wheel pass, so that what stops the last click is the strip's
            // own way back.
            skip(area, 500);
            // Fires the timer now instead of after its time. The cards then move below a resting
            // pointer, and the click that follows must again open nothing.
            area->findChild<QTimer*>("m_forgotten")->start(0); // a minute later the strip goes back
            QTRY_COMPARE((strip.isColumn ? area->verticalScrollBar() : area->horizontalScrollBar())->value(), 0);
            QCOMPARE(openedByClick(*dialog, strip.name), 0);
        }
    }

    void theCountOfNewCardsLeavesTheTabsFree()
    {
        const Strip& strip = s_strips[0];
        const auto dialog = listening({&Settings::ShowFaceSnap, &Settings::ShowFrequency});
        const auto* tab = dialog->findChild<QPushButton*>("btnH");
        strip.Raise(1);
        QTRY_COMPARE(strip.Newest(*dialog), 1);
        dialog->findChild<QScrollArea*>(strip.name)->setFocus(Qt::TabFocusReason); // else it would go on
        // More than two digits can show, so the button has its widest text, "99+", while it is
        // measured.
        for (int i = 0; i < 200; ++i) strip.Raise(2);
        for (const QSize screen : {QSize(1366, 768), QSize(1600, 900), QSize(1920, 1080), QSize(3840, 2160)}) {
            dialog->SetScreenGeometry({{}, screen}, {{}, screen});
            const QPushButton* button = strip.Button(*dialog);
            const auto room = [&] {
                strip.Raise(2); // the button follows the layout with the next card
                // The gap between the right edge of the second tab and the left edge of the
                // button, both in the coordinates of the button's parent.
                return button->x() - tab->mapTo(button->parentWidget(), tab->rect().bottomRight()).x();
            };
            // Each try calls room again and so raises another card. That changes nothing in the
            // text, which is past 99 already.
            QTRY_VERIFY2(room() > 4, qPrintable(QString("%1 at %2").arg(room()).arg(screen.width())));
            QCOMPARE(strip.News(*dialog), QString("99+"));
        }
    }

    void theTipForARareVisitorWaitsForItsReader()
    {
        const auto dialog = listening({&Settings::ShowLowFrequency});
        const auto isShown = [&] { return dialog->findChild<quorvex::CLFPDAlarmReportTip*>()->isVisible(); };
        QVERIFY(!isShown());
        raise(100117, comparison("a"));
        // The tip comes with the alarm itself, so there is no waiting here, unlike with cards.
        QVERIFY(isShown());
        // Closing and showing the dashboard doesn't count as reading the tip: it has to be there
        // still.
        dialog->OnBtnCloseWnd();
        dialog->show();
        QVERIFY(isShown());
        // Closing has ended the listening; without this the alarms below would reach nobody.
        dialog->Alarms().StartAlarmListening();

        auto* settings = dialog->findChild<quorvex::AlarmSettings*>();
        Settings none = settings->GetConfig();
        none.ShowLowFrequency = false;
        none.ShowSnap = true; // of rare visitors, too
        QCOMPARE(settings->Save(none, dialog.get()), QString());
        // Switching off rare visitors takes the tip away at once, and the next alarm doesn't bring
        // it back, although snapshots still want it.
        QVERIFY(!isShown());
        raise(100117, comparison("a"));
        QVERIFY(!isShown());
        none.ShowLowFrequency = true;
        QCOMPARE(settings->Save(none, dialog.get()), QString());
        raise(100117, comparison("a"));
        QVERIFY(isShown());
        // Its own button is the other way to get rid of it.
        dialog->findChild<QPushButton*>("m_pbtLFPDAlarmClose")->click();
        QVERIFY(!isShown());
    }

    void whatIsSwitchedOffForgetsItsCards() // also those that waited
    {
        const auto dialog =
            listening({&Settings::ShowFaceSnap, &Settings::ShowFrequency, &Settings::ShowHuman, &Settings::ShowCar});
        for (const Strip& strip : s_strips) strip.Raise(1);
        raise(100112, comparison("a"));
        raise(100501, vehicles(1));
        // Unlike shown, this leaves out whether a strip is visible, since forgotten cards must not
        // live on behind another tab.
        const auto count = [&] { // also on pages that are not seen
            int count = 0;
            for (const char* strip :
                {"m_pFaceContrastScrollArea", "m_pHFPDScrollArea", "m_pScrollAreaHumanBody", "m_pScrollAreaVehicle"})
                count += cards(*dialog, strip).size();
            return count;
        };
        QTRY_COMPARE(count(), 4);
        // The focus holds the column, so the second card has to wait. Cards that wait must be
        // forgotten as well.
        dialog->findChild<QScrollArea*>(s_strips[0].name)->setFocus(Qt::TabFocusReason);
        s_strips[0].Raise(2);
        QCOMPARE(s_strips[0].News(*dialog), QString("1"));

        auto* settings = dialog->findChild<quorvex::AlarmSettings*>();
        const Settings all = settings->GetConfig();
        Settings none = all;
        // Leaves the other settings as they were and turns off just what is shown.
        for (const Show show : s_shows) none.*show = false;
        Settings onlyFrequent = none;
        onlyFrequent.ShowFrequency = true;
        QStringList titles; // of the column of faces
        QString isSeen;     // the column, its second tab, and the row of snapshots
        for (const Settings& next : {none, onlyFrequent, all}) {
            QCOMPARE(settings->Save(next, dialog.get()), QString());
            titles += dialog->findChild<QPushButton*>("btnF")->text();
            for (const char* part : {"frame", "btnH", "widgetRealSnap"})
                isSeen += dialog->findChild<QWidget*>(part)->isVisible() ? '+' : '-';
        }
        // Three signs for each of the settings. With none, all is hidden; with frequent visitors
        // alone there is the column but no second tab; with all there are both. The row of
        // snapshots stays hidden, as ShowSnap was never on.
        QCOMPARE(isSeen, QString("---+--++-"));
        // With frequent visitors alone, the first tab stands for them and so has another title
        // than with faces.
        QVERIFY(titles[1] != titles[2]);
        // Switching everything on again brings nothing back.
        QCOMPARE(count(), 0);
        s_strips[0].Raise(3);
        QTRY_COMPARE(s_strips[0].Newest(*dialog), 3);
        // Just the new card: the one with time 2, which had waited, did not come along.
        QCOMPARE(count(), 1);
    }

    void itsWindowLeadsToTheCamera()
    {
        const auto dialog = listening({&Settings::ShowFaceSnap, &Settings::ShowHuman});
        const auto* pane = dialog->findChild<CStreamPlayWindowWithTask*>(); // the selected one
        // Five minutes ago, so that playback has a past moment to go to.
        const int64_t alarm = std::time(nullptr) - 300;
        s_strips[0].Raise(int(alarm));
        QTRY_COMPARE(s_strips[0].Newest(*dialog), int(alarm));
        const auto isOpen = [&] {
            const auto* window = dialog->findChild<DetailWindow*>();
            return window && window->isVisible();
        };
        // Opens the newest card and presses one of the two camera buttons in its window: 0 leads
        // to the live picture, 1 to the playback.
        const auto click = [&](int button) {
            QTest::mouseClick(cards(*dialog, s_strips[0].name).last(), Qt::LeftButton);
            QTRY_VERIFY(isOpen());
            QTest::mouseClick(
                dialog->findChild<DetailWindow*>()->findChildren<QPushButton*>("m_pCameraBtn")[button], Qt::LeftButton);
            QTRY_VERIFY(!isOpen()); // it would cover the picture
        };
        click(1);
        QTRY_VERIFY(pane->IsInstantPlaybacking());
        const int64_t played = inside(*pane).ui.playback->GetPlayer().GetOSDTime();
        // Playback starts shortly before the alarm, so that the viewer sees how it came about: 10
        // to 8 seconds earlier.
        QVERIFY(played >= alarm - 10 && played <= alarm - 8);
        // The window is hidden but still exists. A key for the dashboard must not reach it and
        // close it.
        QTest::keyPress(dialog->windowHandle(), Qt::Key_Escape); // means nobody who is hidden
        QTest::qWait(1);
        QVERIFY(dialog->findChild<DetailWindow*>());
        s_strips[1].Raise(1);
        QTRY_COMPARE(s_strips[1].Newest(*dialog), 1);
        QTest::mouseClick(cards(*dialog, s_strips[1].name).last(), Qt::LeftButton);
        QTRY_VERIFY(isOpen());
        // Opening another card must replace the hidden window, not add a second one.
        QCOMPARE(dialog->findChildren<DetailWindow*>().size(), 1); // the hidden one doesn't come back above it
        // The lambdas look at the first window they find, which has to be the one that click opens
        // next.
        delete dialog->findChild<DetailWindow*>();
        click(0);
        QTRY_VERIFY(!pane->IsInstantPlaybacking());
        // After the playback the pane goes back to live and asks for the camera of the alarm.
        QCOMPARE(pane->GetWantedCamera(), std::string("door"));
    }

    void cardsMoveOnWhenThePointerRests()
    {
        const Strip& strip = s_strips[0];
        const auto dialog = listening({&Settings::ShowFaceSnap, &Settings::ShowFrequency});
        auto* area = dialog->findChild<QScrollArea*>(strip.name);
        movePointer(area->viewport(), {50, 50});
        // The pointer is on the strip, but there is no card yet that it could hold, so the first
        // one comes at once.
        strip.Raise(1); // into an empty strip
        QTRY_COMPARE(strip.Newest(*dialog), 1);
        strip.Raise(2);
        QCOMPARE(strip.News(*dialog), QString("1"));
        // Going to the other page and back must not lose the card that waits.
        for (const auto& [page, news] : {std::pair("btnH", ""), std::pair("btnF", "1")}) {
            dialog->findChild<QPushButton*>(page)->click();
            QCOMPARE(strip.News(*dialog), QString(news));
        }
        movePointer(area->viewport(), {60, 50});
        auto* rests = area->findChild<QTimer*>("m_pointed");
        QVERIFY(rests->remainingTime() > 8'000); // time enough to read a card
        // Shortens the rest to one second, which the two skips of 500 below use up.
        rests->start(1000);
        skip(area, 500);
        QHoverEvent rest(QEvent::HoverMove, {60, 50}, {60, 50}); // comes when cards move below the pointer
        // The place is the same as before, so nobody has moved. If this event started the rest
        // anew, the second skip would not be enough and card 2 would not come.
        QCoreApplication::sendEvent(area, &rest);
        QCOMPARE(strip.Newest(*dialog), 1);
        skip(area, 500);
        QTRY_COMPARE_WITH_TIMEOUT(strip.Newest(*dialog), 2, 500);
        QCOMPARE(strip.News(*dialog), QString());
        QCOMPARE(openedByClick(*dialog, strip.name), 0); // the hand has meant the card that was there
        strip.Raise(3);
        skip(area, 500);
        QCOMPARE(strip.News(*dialog), QString("1")); // now it is known to be there
        QCOMPARE(openedByClick(*dialog, strip.name), 2);
    }

    void noMoreCardsWaitThanThereIsRoomFor()
    {
        const Strip& strip = s_strips[0];
        const auto dialog = listening({&Settings::ShowFaceSnap});
        strip.Raise(1);
        QTRY_COMPARE(strip.Newest(*dialog), 1);
        dialog->findChild<QScrollArea*>(strip.name)->setFocus(Qt::TabFocusReason); // else it would go on
        IntelAlarmInfoStruct oldest = faces({false});
        // Watches the picture without keeping it alive, to see when the last one who owns it lets
        // go.
        const std::weak_ptr<PicBinary> picture = oldest.IntelAlarmFaceInfoList[0].SubPic.picBinary;
        raise(100101, oldest, 2);
        // Drops the test's own copy. From here on only the dashboard can keep the picture.
        oldest = IntelAlarmInfoStruct();
        QVERIFY(!picture.expired());
        // As many newer cards as a strip can hold. The oldest waiting one could never be shown any
        // more and must be let go with its picture, or a strip that is held for long would use
        // more and more memory.
        for (int i = 0; i < quorvex::CardStrip::limit; ++i) strip.Raise(3);
        QVERIFY(picture.expired());
    }

    void cardsWaitForAHandThatComes()
    {
        for (const Strip& strip : s_strips) {
            const auto dialog = listening({&Settings::ShowFaceSnap, &Settings::ShowHuman});
            const auto* area = dialog->findChild<QScrollArea*>(strip.name);
            // 40 pixels above the strip, in the coordinates of the dashboard. The steps below lead
            // down to 10 pixels above it.
            const QPoint above = area->mapTo(dialog.get(), QPoint(60, -40)); // and left of the column
            strip.Raise(1);
            QTRY_COMPARE(strip.Newest(*dialog), 1);
            movePointer(dialog.get(), above);
            for (int nearer = 5; nearer <= 30; nearer += 5) {
                movePointer(dialog.get(), above + QPoint(0, nearer));
                strip.Raise(2);
                // Half a second passes after each of the six steps, three seconds in all. Each
                // step nearer has to start the wait anew, or a card would come just before the
                // hand arrives.
                skip(area, 500);
                QCOMPARE(strip.Newest(*dialog), 1);
            }
            QCOMPARE(strip.News(*dialog), QString()); // it may be on its way to something else
            // The hand has stopped, and with this second half the wait since its last step is
            // over.
            skip(area, 500);
            QTRY_COMPARE_WITH_TIMEOUT(strip.Newest(*dialog), 2, 500);
            if (!strip.isColumn) continue;                               // what follows holds for all strips together
            for (int i = 0; i < 60 && strip.Newest(*dialog) == 2; ++i) { // it does something else
                strip.Raise(2 + i);
                // Back and forth by 20 pixels: every other move comes nearer, but the hand never
                // arrives.
                movePointer(dialog.get(), above + QPoint(0, i % 2 * 20));
                // This timer belongs to the dashboard and not to a strip, so skipping those of the
                // strip doesn't reach it.
                skip(dialog->findChild<QTimer*>("m_aiming"), 300);
                skip(area, 300);
            }
            // In 60 rounds of 300 ms the cards must have moved on, or someone who works above the
            // strips would stop them for good.
            QVERIFY(strip.Newest(*dialog) > 2);
            // A hand that goes away holds nothing, so the card after it comes without any skip.
            for (int farther = 30; farther >= 0; farther -= 5) movePointer(dialog.get(), above + QPoint(0, farther));
            strip.Raise(99);
            QTRY_COMPARE_WITH_TIMEOUT(strip.Newest(*dialog), 99, 500);
        }
    }

    void cardsMoveOnWhenTheHandHasLeft()
    {
        for (const Strip& strip : s_strips) {
            const auto dialog = listening({&Settings::ShowFaceSnap, &Settings::ShowHuman});
            auto* area = dialog->findChild<QScrollArea*>(strip.name);
            // Ways to hold a strip and to let go again: by the pointer, by the focus, and by a
            // card chosen far down, from where the strip also has to find its way back.
            const struct {
                std::function<void()> come, leave;
            } hands[] = {
                {[&] {
                     movePointer(area->viewport(), {60, 50});
                 },
                    [&] {
                        movePointer(dialog.get(), {5, 5});
                    }},
                {[&] { area->setFocus(Qt::TabFocusReason); }, [&] { dialog->setFocus(); }},
                {[&] { chooseOlder(area, 30); }, [&] { dialog->setFocus(); }}, // far out of view
            };
            int time = 40;
            strip.Fill(*dialog, time);
            for (const auto& [come, leave] : hands) {
                QTest::qWait(20); // for the places of the cards
                come();
                strip.Raise(++time);
                // Less than the time a resting pointer holds the cards, which is more than 8
                // seconds.
                skip(area, 5000);
                QCOMPARE(strip.News(*dialog), QString("1"));
                leave();
                // Leaving doesn't release the cards at once. After 500 ms they are still held,
                // after another 500 they come, so a hand that slips off for a moment loses
                // nothing.
                skip(area, 500);
                QCOMPARE(strip.News(*dialog), QString("1"));
                skip(area, 500);
                QTRY_COMPARE_WITH_TIMEOUT(strip.Newest(*dialog), time, 500);
                QCOMPARE(strip.News(*dialog), QString());
            }
            chooseOlder(area, 30);
            movePointer(area->viewport(), {60, 50});
            dialog->setFocus();
            skip(area, 1000);
            strip.Raise(++time);
            // Keys and pointer hold the strip independently. Although the focus left a second ago,
            // the card has to wait and the strip stays where the keys have led it.
            QCOMPARE(strip.News(*dialog), QString("1")); // the other hand is still there
            QVERIFY((strip.isColumn ? area->verticalScrollBar() : area->horizontalScrollBar())->value() > 0);
        }
    }

    void tabLeadsFromStripToStrip()
    {
        const auto dialog =
            listening({&Settings::ShowFaceSnap, &Settings::ShowHuman, &Settings::ShowCar, &Settings::ShowFrequency});
        // Without an active window no widget has the focus, and walk would send its keys to null.
        QVERIFY(QTest::qWaitForWindowActive(dialog.get()));
        const auto walk = [&] {
            QStringList reached;
            // Presses Tab until the focus is on btnShrink and notes the stations. The limit of 20
            // ends the walk if that button is never reached.
            do {
                QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
                const QWidget* widget = QApplication::focusWidget();
                reached << (widget->inherits("PaneWindow") ? "pane" : widget->objectName().remove("m_p"));
            } while (reached.last() != "btnShrink" && reached.size() < 20);
            return reached.join(' ');
        };
        // Brings the focus to btnShrink from wherever it was, so that the walks that are compared
        // start at the same place.
        walk();
        // Empty strips are passed over, since there would be nothing to choose in them.
        QCOMPARE(walk(), QString("btnF pane pane btnShrink")); // there is nothing in the strips
        raise(100501, vehicles(1));
        for (const Strip& strip : s_strips) strip.Raise(1);
        QTRY_COMPARE(shown(*dialog).left(5), QString("10110"));
        // Strips with cards are stations now. The second tab, btnH, is none, although it is there,
        // and neither is its strip without cards.
        QCOMPARE(
            walk(), QString("ScrollAreaHumanBody ScrollAreaVehicle btnF FaceContrastScrollArea pane pane btnShrink"));
    }

    void cardsAreOpenedByKeys()
    {
        for (const Strip& strip : s_strips) {
            const auto dialog = listening({&Settings::ShowFaceSnap, &Settings::ShowHuman});
            auto* area = dialog->findChild<QScrollArea*>(strip.name);
            strip.Fill(*dialog, 50);
            const auto framed = [&] { return framedCard(*dialog, strip.name); };
            QTest::mouseClick(area, Qt::LeftButton); // beside the cards
            QCOMPARE(framed(), 0);

            // The click has given the strip the focus already. It has to go away first, or coming
            // by Tab would change nothing.
            dialog->setFocus();
            area->setFocus(Qt::TabFocusReason);
            QCOMPARE(framed(), 50);
            chooseOlder(area, 12);
            // Twelve older than 50.
            QCOMPARE(framed(), 38);
            QTest::keyClick(area, strip.isColumn ? Qt::Key_Up : Qt::Key_Left);
            QCOMPARE(framed(), 39);
            const QScrollBar* bar = strip.isColumn ? area->verticalScrollBar() : area->horizontalScrollBar();
            // Whoever chooses by keys may read longer than one who points: after ten seconds the
            // strip must not have moved.
            const int place = bar->value();
            skip(area, 10'000); // whoever reads it may rest
            QVERIFY(place > 0);
            QCOMPARE(bar->value(), place);
            strip.Raise(51);
            QTest::keyClick(area, Qt::Key_Return);
            QTRY_VERIFY(dialog->findChild<DetailWindow*>());
            auto* window = dialog->findChild<DetailWindow*>();
            QCOMPARE(window->GetContent().alarm->alarmTime, 39);
            QVERIFY(QTest::qWaitForWindowActive(window));
            // While the window is active, the strip has no frame, and the cards are no longer
            // held.
            QCOMPARE(framed(), 0);
            skip(area, 1000);
            QTRY_COMPARE(strip.Newest(*dialog), 51); // meanwhile the strip goes on
            QTest::keyClick(window, Qt::Key_Escape);
            // Closing the window gives the focus back, and the frame is again on the card that was
            // opened, though a newer one has come.
            QTRY_COMPARE(framed(), 39);

            QTest::keyClick(area, Qt::Key_Return);
            QTRY_VERIFY(dialog->findChild<DetailWindow*>());
            QVERIFY(QTest::qWaitForWindowActive(dialog->findChild<DetailWindow*>()));
            // 49 more cards after 51 fill the strip with 51 to 100 and push out card 39, whose
            // window is still open.
            for (int i = 52; i <= 100; ++i) strip.Raise(i);
            skip(area, 1000);
            QTRY_COMPARE(strip.Newest(*dialog), 100);
            QTest::keyClick(dialog->findChild<DetailWindow*>(), Qt::Key_Escape);
            QTRY_VERIFY(area->hasFocus());
            QCOMPARE(framed(), 0);                 // the opened one is gone
            // The key was meant for a card that no longer exists. It opens nothing and only frames
            // the newest, 100.
            QTest::keyClick(area, Qt::Key_Return); // means it, and nobody else
            QTest::qWait(50);
            QVERIFY(!dialog->findChild<DetailWindow*>());
            QCOMPARE(framed(), 100);
            dialog->OnBtnCloseWnd();
            QTest::keyClick(area, Qt::Key_Return); // there is nothing any more
        }
    }

    void keysReachNoCardBelowTheCameraTree()
    {
        const Strip& strip = s_strips[1];
        const auto dialog = listening({&Settings::ShowHuman});
        auto* area = dialog->findChild<QScrollArea*>(strip.name);
        strip.Fill(*dialog, 50);
        const auto framed = [&] { return framedCard(*dialog, strip.name); };
        const auto press = [&](Qt::Key key, int times = 1) {
            while (times-- > 0) QTest::keyClick(area, key);
        };
        // Unfolds the camera tree, which then covers the beginning of the row with the newest
        // card.
        QTest::mouseClick(dialog->findChild<QPushButton*>("btnShrink"), Qt::LeftButton);
        area->setFocus(Qt::TabFocusReason);
        // Card 50 lies below the tree, so 49 is the first that can be chosen, and Left goes no
        // further.
        QCOMPARE(framed(), 49);
        press(Qt::Key_Left);
        QCOMPARE(framed(), 49);
        press(Qt::Key_Right, 20);
        press(Qt::Key_Left, 10);
        // 49 - 20 + 10 = 39.
        QCOMPARE(framed(), 39);
        // The list starts with the oldest, time 1, so index 38 is the card of time 39.
        const QWidget* card = cards(*dialog, strip.name)[38];
        QVERIFY(
            card->mapTo(dialog.get(), QPoint()).x() > dialog->findChild<quorvex::CQuorixCameraTreeWidget*>()->width());
        press(Qt::Key_Home);
        QCOMPARE(framed(), 49);

        // With these 40 the row holds 41 to 90. Card 49 is still there, but far from the
        // beginning.
        for (int i = 51; i <= 90; ++i) strip.Raise(i);
        turnWheel(area, 1);    // brings them all
        QCOMPARE(framed(), 0); // the chosen one is out of view
        press(Qt::Key_Return); // means it, and nobody else
        QTest::qWait(50);
        QVERIFY(!dialog->findChild<DetailWindow*>());
        // The key has only moved the frame to the first card that isn't covered, one before the
        // newest. The next press opens it.
        QCOMPARE(framed(), 89);
        press(Qt::Key_Return);
        QTRY_VERIFY(dialog->findChild<DetailWindow*>());
        QCOMPARE(dialog->findChild<DetailWindow*>()->GetContent().alarm->alarmTime, 89);
    }

    void theWheelHoldsTheCardsToo()
    {
        for (const Strip& strip : s_strips) {
            const auto dialog = listening({&Settings::ShowFaceSnap, &Settings::ShowHuman});
            const auto* area = dialog->findChild<QScrollArea*>(strip.name);
            strip.Raise(1);
            QTRY_COMPARE(strip.Newest(*dialog), 1);
            QTest::qWait(20);    // for its place
            turnWheel(area, -1); // leads nowhere: there is only one
            // Turning the wheel shows that somebody is at the strip, even if nothing could move,
            // so this card must wait.
            strip.Raise(2);
            QCOMPARE(strip.News(*dialog), QString("1"));
            turnWheel(area, 1);
            QCOMPARE(strip.Newest(*dialog), 2);
        }
    }

    void olderCardsStayInView()
    {
        for (const Strip& strip : s_strips) {
            const auto dialog = listening({&Settings::ShowFaceSnap, &Settings::ShowHuman});
            auto* area = dialog->findChild<QScrollArea*>(strip.name);
            QScrollBar* bar = strip.isColumn ? area->verticalScrollBar() : area->horizontalScrollBar();
            strip.Fill(*dialog, 49);
            const auto turnDown = [&] { turnWheel(area, -1); };
            // Each way leaves the newest cards and returns to them by other means: the scroll bar,
            // the wheel, and the wheel with the Home key.
            const struct {
                std::function<void()> leave, goBack;
            } ways[] = {{[&] { bar->setValue(200); }, [&] { bar->setValue(0); }},
                {turnDown, [&] { turnWheel(area, 2); }}, {turnDown, [&] { QTest::keyClick(area, Qt::Key_Home); }}};
            int time = 100;
            for (const auto& [leave, goBack] : ways) {
                QTest::qWait(20); // for the places of the cards
                leave();
                QVERIFY(bar->value() > 0);
                // Some card in view near the beginning. New cards are put in before it, so it
                // would move first if they weren't held back.
                AlarmCard* seen = cards(*dialog, strip.name).at(44);
                const QPoint place = seen->mapTo(area, QPoint());
                for (int i = 0; i < 3; ++i) strip.Raise(++time); // the strip would be full with the first
                QTest::qWait(50);
                QCOMPARE(seen->mapTo(area, QPoint()), place);
                QCOMPARE(strip.News(*dialog), QString("3"));
                // From the second way on the pointer is on the strip as well, at a height of 56
                // and then 59, so it moves each time. Going back to the newest must release the
                // cards in spite of it.
                if (time > 103) movePointer(area->viewport(), {60, time - 50}); // alone, the bar would not be enough
                goBack();
                QCOMPARE(bar->value(), 0);
                QTRY_COMPARE(strip.Newest(*dialog), time);
                QCOMPARE(strip.News(*dialog), QString());
            }
            QTest::qWait(20);
            turnWheel(area, -3);
            strip.Raise(++time);
            turnWheel(area, 1); // not yet to the newest
            // Three steps away and one back is still not the beginning, so the card goes on
            // waiting.
            QVERIFY(bar->value() > 0);
            QCOMPARE(strip.News(*dialog), QString("1"));
        }
    }

    void olderCardsThatNobodyLooksAtGiveWay()
    {
        for (const Strip& strip : s_strips) {
            const auto dialog = listening({&Settings::ShowFaceSnap, &Settings::ShowHuman});
            const auto* area = dialog->findChild<QScrollArea*>(strip.name);
            strip.Fill(*dialog, 20);
            (strip.isColumn ? area->verticalScrollBar() : area->horizontalScrollBar())->setValue(200);
            strip.Raise(21);
            QCOMPARE(strip.News(*dialog), QString("1"));
            auto* minute = area->findChild<QTimer*>("m_forgotten");
            // Neither pointer nor focus is on the strip. Only the place of the scroll bar holds
            // the cards, and this timer limits how long.
            QVERIFY(minute->isActive());
            // Lets the time run out at once. The strip goes back to the beginning and takes in
            // what waited.
            minute->start(0);
            QTRY_COMPARE(strip.Newest(*dialog), 21);
        }
    }

    void oneDashboardGoesAndTheOtherStillGetsItsPictures()
    {
        IntelAlarmInfoStruct content = faces({false});
        content.IntelAlarmFaceInfoList[0].SubPic = encoded(plain({100, 100}, Qt::red));

        auto first = listening({&Settings::ShowFaceSnap});
        const auto second = listening({&Settings::ShowFaceSnap});
        // Both dashboards get the same alarm and so want the same picture.
        raise(100101, content);
        QTRY_COMPARE(shown(*second), QString("10000 1 0 0 0"));
        // Goes away as soon as the other has its card, when the picture may still be on its way.
        // What the two share must not end with the first one.
        first.reset();
        const auto* face = cards(*second, "m_pFaceContrastScrollArea")[0]->findChild<quorvex::CPictureWidget*>();
        QTRY_VERIFY(!face->pixmap(Qt::ReturnByValue).isNull());
    }

    void noCardIsMadeThatNobodyWouldSee()
    {
        // Counts the children that the content widget of a strip gets. Returning false lets the
        // events pass on as usual.
        struct Counter : QObject {
            int cards = 0;
            bool eventFilter(QObject*, QEvent* event) override
            {
                cards += event->type() == QEvent::ChildAdded;
                return false;
            }
        } counter;
        // The counter is declared before the dashboard and so outlives it; the strip can still
        // send it events while it is destroyed.
        const auto dialog = listening({&Settings::ShowHuman});
        dialog->findChild<QScrollArea*>("m_pScrollAreaHumanBody")->widget()->installEventFilter(&counter);
        raise(100509, people(false, 5000));
        // Reads as 0, 0, 50, 0, 0 cards and then 0 faces and 5000 people: the title counts
        // everybody.
        QTRY_COMPARE(shown(*dialog), QString("005000 0 5000 0 0"));
        // Cards that are made and dropped again would count as well, so the other 4950 people
        // never got one.
        QCOMPARE(counter.cards, 50);
    }
};

QTEST_MAIN(AlarmIntakeTest)
#include "AlarmIntakeTest.moc"
