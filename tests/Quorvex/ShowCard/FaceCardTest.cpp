// The cards of faces: what they show of each kind of alarm, and what they do under the mouse.
#include "Quorvex/Pictures/PictureWidget.h"
#include "Quorvex/ShowCard/Face/FaceNoPropWid.h"
#include "Quorvex/ShowCard/Face/FacePropertyWid.h"
#include "Quorvex/ShowCard/Face/SingleFacePropertyWid.h"
#include "Quorvex/ShowCard/HFPD/HFPDNoPropShowWid.h"
#include "Quorvex/ShowCard/HFPD/HFPDShowWid.h"
#include "Site/Host.h"
#include "Support/EncodedPicture.h"
#include "Support/Seen.h"
#include <QPainter>
#include <QSignalSpy>
#include <QTest>
#include <QToolTip>

using namespace quorvex;

// Its right half, where the target is, has the colour; the left one is black.
static protocol::AlarmPictureInfo picture(Qt::GlobalColor colour)
{
    QImage image = plain({40, 20}, Qt::black);
    // The temporary painter is gone at the end of this statement, so nothing is still drawing on
    // the image when it is encoded.
    QPainter(&image).fillRect(20, 0, 20, 20, colour);
    protocol::AlarmPictureInfo picture = encoded(image);
    // Fractions of the picture: 0.5 of 40 pixels is column 20, where the coloured half begins.
    picture.PictureRectList = {{0.5, 0, 0.5, 1}};
    return picture;
}

static QString shown(QWidget* widget) // the picture's colour; small when only its target is shown
{
    const QImage image = widget->grab().toImage();
    // Takes a point at a fraction of the width, halfway down, so the result doesn't depend on the
    // widget's size.
    const auto colour = [&](double x) { return image.pixelColor(int(image.width() * x), image.height() / 2); };
    const QPair<Qt::GlobalColor, QString> names[] = {
        {Qt::red, "RED"}, {Qt::green, "GREEN"}, {Qt::blue, "BLUE"}, {Qt::yellow, "YELLOW"}, {Qt::cyan, "CYAN"}};
    // 0.7 lies in the right half and 0.3 in the left. A whole green picture is green at 0.7 and
    // black at 0.3, giving "GREEN"; cut to its target it is green at both, giving "green".
    for (const auto& [rgb, name] : names)
        if (colour(0.7) == QColor(rgb)) return colour(0.3) == QColor(Qt::black) ? name : name.toLower();
    // No known colour: the widget is empty, or its picture has not arrived yet.
    return "-";
}

static QString texts(const QWidget& card)
{
    QStringList texts;
    // Labels come in the order of the card's children, so the expected strings depend on that
    // order. Hidden labels are included, since visibility isn't checked.
    for (const QLabel* label : card.findChildren<QLabel*>())
        if (!label->text().isEmpty() && !label->objectName().startsWith("m_pLabelTitle")) texts += label->text();
    return texts.join("|");
}

// Each test fills m_alarm, builds cards from it with make() and reads them back through texts()
// and shown(). The alarm has to be complete before make(), which hands it to the card at once.
// Pictures are compared with QTRY_COMPARE, which repeats the grab until the expected colour
// appears or the time runs out.
class FaceCardTest : public QObject {
    Q_OBJECT

    std::shared_ptr<hubstore::IntelAlarmEventInfo> m_alarm;

    // Builds a card, fills it from m_alarm and shows it. The size is set before Fill(), which may
    // still raise the height, as phonesNearTheFace() expects. Showing matters to snapshots(): a
    // child of a hidden card never counts as visible.
    template <class Card>
    std::unique_ptr<Card> make(CardKind kind, bool withPhones = false, QSize size = {380, 250}) const
    {
        auto card = std::make_unique<Card>(nullptr);
        card->setFixedSize(size);
        // The face is a pointer into m_alarm, so the alarm has to live as long as the content is
        // used.
        CardContent content{kind, m_alarm, &m_alarm->alarmInfo.FaceContrast.SnapFace};
        // Only these two kinds get a body; for the others content.human keeps its default.
        if (kind == CardKind::FaceWithBody || kind == CardKind::Snapshot)
            content.human = &m_alarm->alarmInfo.FaceContrast.SnapHuman;
        // The card's type decides this, not the kind, so one kind can be tested with and without
        // attributes.
        content.withAttributes = std::is_same_v<Card, CFacePropertyWid> || std::is_same_v<Card, CHFPDShowWid>;
        content.showElectricalInfo = withPhones;
        card->Fill(content);
        card->show();
        return card;
    }

private slots:
    void initTestCase() { site::InstallLook(); }
    void init()
    {
        m_alarm = std::make_shared<hubstore::IntelAlarmEventInfo>();
        m_alarm->cameraName = "Gate 2";
        // Built from local time, so the cards show 01/02 03:04:05 in whatever time zone the test
        // runs.
        m_alarm->alarmTime = QDateTime({2024, 1, 2}, {3, 4, 5}).toSecsSinceEpoch();
    }

    void eachKindHasItsTexts()
    {
        // Set for every kind, though a face with a body and a plain capture must still show "/" in
        // both places.
        m_alarm->alarmInfo.FaceContrast.IntelAlarmPeopleInfo.Name = "Ann";
        m_alarm->alarmInfo.FaceContrast.IntelAlarmPeopleInfo.FDname = "Staff";
        const struct {
            CardKind kind;
            // The second picture's widget is looked up by object name, and that name changes with
            // the kind. Only a match ends with a percentage, here 0% because no similarity is set.
            const char *secondPicture, *texts;
        } cases[] = {
            {CardKind::Match, "imgHuman", "Ann|Staff|Gate 2|01/02 03:04:05|/|0%"},
            {CardKind::Failed, "imgHumanCmpFail", "No match|Ann|Staff|Gate 2|01/02 03:04:05|/"},
            {CardKind::Stranger, "imgHumanCmpStranger", "Stranger|Ann|Staff|Gate 2|01/02 03:04:05|/"},
            {CardKind::FaceWithBody, "imgHuman", "/|/|Gate 2|01/02 03:04:05|/"},
            {CardKind::FaceCapture, "imgHumanSet", "/|/|Gate 2|01/02 03:04:05|/"},
        };
        for (const auto& c : cases) {
            const std::unique_ptr<AlarmCard> cards[] = {make<CFacePropertyWid>(c.kind), make<CFaceNoPropWid>(c.kind)};
            for (const auto& card : cards) {
                QCOMPARE(texts(*card), QString(c.texts));
                QVERIFY(card->findChild<CPictureWidget*>(c.secondPicture));
            }
        }
    }

    void similarity()
    {
        // Rounded to the nearest whole percent: 87.4 becomes 87, and 87.5 becomes 88.
        const QPair<double, const char*> cases[] = {{0.874, "87%"}, {0.875, "88%"}, {1, "100%"}};
        for (const auto& [similarity, text] : cases) {
            m_alarm->alarmInfo.FaceContrast.Similarity = similarity;
            // Section -1 is the part after the last separator, where a match has its percentage.
            QCOMPARE(texts(*make<CFaceNoPropWid>(CardKind::Match)).section('|', -1), QString(text));
        }
    }

    void whichPictureIsWhere()
    {
        protocol::IntelAlarmFaceContrastInfo& info = m_alarm->alarmInfo.FaceContrast;
        // The letters in "missing" are the initials of the colours. In the results, capitals mean
        // the whole picture, small letters only its target, and "-" no picture. Without a close-up
        // the scene steps in: for a match lacking "r", the card with attributes cuts the target
        // out of the scene, while the plain one shows all of it. A face taken from the body's
        // picture uses the body's scene, and if that is missing the place stays empty even though
        // the face has pictures of its own.
        const struct {
            CardKind kind;
            const char* missing; // close-up and scene of the face, close-up and scene of the body, library
            bool faceFromBody;
            const char *withAttributes, *plain;
        } cases[] = {
            {CardKind::Match, "", false, "RED CYAN", "red CYAN"},
            {CardKind::Match, "r", false, "green CYAN", "GREEN CYAN"},
            {CardKind::Stranger, "rgc", false, "- -", "- -"},
            {CardKind::FaceCapture, "", false, "RED -", "RED -"},
            {CardKind::FaceCapture, "r", false, "green -", "green -"},
            {CardKind::FaceWithBody, "", false, "RED BLUE", "RED BLUE"},
            {CardKind::FaceWithBody, "rb", false, "green yellow", "green yellow"},
            {CardKind::FaceWithBody, "", true, "yellow BLUE", "yellow BLUE"},
            {CardKind::FaceWithBody, "y", true, "- BLUE", "- BLUE"},
        };
        for (const auto& c : cases) {
            const auto unlessMissing = [&](char name, Qt::GlobalColor colour) {
                // A letter found in "missing" yields an empty picture, any other the coloured one.
                return strchr(c.missing, name) ? protocol::AlarmPictureInfo() : picture(colour);
            };
            info.SnapFace.SubPic = unlessMissing('r', Qt::red);
            info.SnapFace.bkPic = unlessMissing('g', Qt::green);
            info.SnapHuman.SubPic = unlessMissing('b', Qt::blue);
            info.SnapHuman.bkPic = unlessMissing('y', Qt::yellow);
            info.IntelAlarmPeopleInfo.Pic = unlessMissing('c', Qt::cyan);
            info.SnapHuman.FaceFromSamePic = c.faceFromBody;
            const auto pictures = [](const std::unique_ptr<AlarmCard>& card) {
                const auto widgets = card->findChildren<CPictureWidget*>();
                // Relies on child order: the face's widget comes first, the second picture's after
                // it.
                return shown(widgets[0]) + " " + shown(widgets[1]);
            };
            const std::unique_ptr<AlarmCard> rich = make<CFacePropertyWid>(c.kind),
                                             plain = make<CFaceNoPropWid>(c.kind);
            // The two cards differ only for a match, where the plain one cuts the close-up to its
            // target.
            QTRY_COMPARE(pictures(rich), QString(c.withAttributes));
            QTRY_COMPARE(pictures(plain), QString(c.plain));
        }
    }

    void phonesNearTheFace()
    {
        const auto phone = [](int carrier, const char* number) {
            protocol::IntelAlarmMEFInfo phone;
            phone.bandIdx = carrier;
            phone.IMSI = number;
            return phone;
        };
        // Only the first two phones are expected on the cards. Carrier 1 has a name; 14 has none
        // and becomes "/".
        m_alarm->alarmInfo.IntelAlarmMEFInfoList = {phone(1, "460"), phone(14, "461"), phone(0, "462")};
        const QString phones = u8"|Telecom:|460|/:|461";
        const std::unique_ptr<AlarmCard> cards[] = {
            make<CFacePropertyWid>(CardKind::FaceWithBody, true), make<CFaceNoPropWid>(CardKind::FaceCapture, true)};
        for (const auto& card : cards) {
            QVERIFY2(texts(*card).endsWith(phones), qPrintable(texts(*card)));
            // Two phones make the card taller than the 250 it was given, to 291.
            QCOMPARE(card->height(), 250 + 30 + 11);
        }
        // The alarm still has its phones, but without showElectricalInfo the height stays as it
        // was.
        QCOMPARE(make<CFaceNoPropWid>(CardKind::FaceCapture)->height(), 250);
    }

    void frequentVisitors()
    {
        m_alarm->alarmInfo.FaceContrast.Occurrences = 12;
        m_alarm->alarmInfo.FaceContrast.SnapFace.SubPic = picture(Qt::red);
        // Built while the alarm has no name, so "/" stands in its place.
        const auto unknown = make<CHFPDShowWid>(CardKind::Frequent);
        QCOMPARE(texts(*unknown), QString("Visits  12|/|Gate 2|01/02 03:04:05"));
        m_alarm->alarmInfo.FaceContrast.IntelAlarmPeopleInfo.Name = "Ann";
        QCOMPARE(texts(*make<CHFPDShowWid>(CardKind::Frequent)), QString("Visits  12|Ann|Gate 2|01/02 03:04:05"));
        // The card without attributes leaves the name out altogether, although the alarm has one
        // by now.
        const auto plain = make<CHFPDNoPropShowWid>(CardKind::Frequent);
        QCOMPARE(texts(*plain), QString("Visits  12|Gate 2|01/02 03:04:05"));
        QTRY_COMPARE(shown(unknown->findChild<CPictureWidget*>()), QString("red"));
        QTRY_COMPARE(shown(plain->findChild<CPictureWidget*>()), QString("red"));
    }

    void snapshots()
    {
        // The face gets only a scene and the body only a close-up, so the colour tells which one
        // the card chose.
        m_alarm->alarmInfo.FaceContrast.SnapFace.bkPic = picture(Qt::green);
        m_alarm->alarmInfo.FaceContrast.SnapHuman.SubPic = picture(Qt::blue);
        const auto ofFace = make<SingleFacePropertyWid>(CardKind::Snapshot);
        QTRY_COMPARE(shown(ofFace->findChild<CPictureWidget*>()), QString("green"));
        // Now the card must turn to the body's close-up and show it whole, instead of the target
        // in the face's scene.
        m_alarm->alarmInfo.FaceContrast.SnapHuman.FaceFromSamePic = true;
        const auto ofBody = make<SingleFacePropertyWid>(CardKind::Snapshot);
        QTRY_COMPARE(shown(ofBody->findChild<CPictureWidget*>()), QString("BLUE"));

        const QWidget* time = ofFace->findChild<QWidget*>("m_pTime1366");
        QVERIFY(!time->isVisible());
        // The events are sent straight to the card, so the result doesn't depend on where the real
        // mouse is.
        QEvent enter(QEvent::Enter), leave(QEvent::Leave);
        QCoreApplication::sendEvent(ofFace.get(), &enter);
        QVERIFY(time->isVisible());
        QCoreApplication::sendEvent(ofFace.get(), &leave);
        QVERIFY(!time->isVisible());
    }

    void clicks()
    {
        // The number is how many clicks the card should report; the single snapshot reports none.
        const QPair<std::shared_ptr<AlarmCard>, int> cards[] = {{make<CFacePropertyWid>(CardKind::Stranger), 1},
            {make<CHFPDNoPropShowWid>(CardKind::Frequent), 1}, {make<SingleFacePropertyWid>(CardKind::Snapshot), 0}};
        for (const auto& [card, expected] : cards) {
            QSignalSpy clicked(card.get(), &AlarmCard::SignalClicked);
            // The click lands on the picture, a child, while the spy listens to the card, so the
            // card has to pass it on.
            auto* picture = card->findChild<CPictureWidget*>();
            QTest::mouseClick(picture, Qt::RightButton);
            QCOMPARE(clicked.count(), 0);
            QTest::mouseClick(picture, Qt::LeftButton);
            // The count includes the right click before it, so 1 means that the left button alone
            // was reported.
            QCOMPARE(clicked.count(), expected);
        }
    }

    void namesAreNoMarkup() // they come from devices
    {
        // 20 times 19 characters make 380, far too many for one line of a card 380 pixels wide.
        const QString name = QString("<img src='file'> & ").repeated(20);
        m_alarm->alarmInfo.FaceContrast.IntelAlarmPeopleInfo.Name = name.toStdString();
        const auto card = make<CFaceNoPropWid>(CardKind::Match);
        auto* label = card->findChild<QLabel*>("m_pName1366");
        QCOMPARE(label->textFormat(), Qt::PlainText);
        // The tooltip needs its own check: Qt guesses whether a tooltip is rich text, so the
        // label's plain format doesn't protect it.
        QHelpEvent hover(QEvent::ToolTip, {}, {});
        QCoreApplication::sendEvent(label, &hover);
        QVERIFY2(!QToolTip::text().contains("<img"), qPrintable(QToolTip::text()));
        // The check above would also pass with no tooltip at all; this one demands the name in
        // escaped form.
        QVERIFY(seen(QToolTip::text()).contains("&lt;img"));
    }
};

QTEST_MAIN(FaceCardTest)
#include "FaceCardTest.moc"
