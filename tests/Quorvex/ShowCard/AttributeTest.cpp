// What people see of a target's attributes: rows of a picture and a title each, and what stands in their place.
#include "KestGUIToolkit/File.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/Public/NoAttributeWnd.h"
#include "Quorvex/Public/QuorixPropItem.h"
#include "Quorvex/Setup/AttributeConfigInfo.h"
#include "Quorvex/ShowCard/AttributeTexts.h"
#include "Quorvex/ShowCard/ElectricalInfoModel.h"
#include "Quorvex/ShowCard/SetAttribute.h"
#include "Site/Host.h"
#include "Support/ColourArea.h"
#include <QHBoxLayout>
#include <QLabel>
#include <QTest>

using namespace quorvex;
using Face = protocol::IntelAlarmFaceInfo;
using Human = protocol::IntelAlarmHumanInfo;

static constexpr uint32_t everything = ~0u;
static constexpr QRgb lime = 0xffc3d90a;

struct Card : QWidget { // with rows that lie beside each other
    explicit Card(int count)
    {
        setStyleSheet(
            KestGUIToolkit::CFile::ReadAll({"ShowCard.qss"}, QStringLiteral(":/Quorvex/Qss/QuorixDetectionAlarm/")));
        auto* layout = new QHBoxLayout(this);
        for (int i = 0; i < count; ++i) {
            rows.push_back(new CQuorixPropItem);
            rows.back()->setFixedSize(44, 65);
            layout->addWidget(rows.back());
        }
    }

    void Show(const Face& face, uint32_t attributes)
    {
        Fill(CSetAttribute::BuildFacePropItems, face, &AttrDisplayConfig::AttributeForFace, attributes);
    }
    void ShowPerson(const Human& human, uint32_t attributes)
    {
        Fill(CSetAttribute::BuildPersonPropItems, human, &AttrDisplayConfig::AttributeForPerson, attributes);
    }
    void ShowRider(const Human& human, uint32_t attributes)
    {
        Fill(CSetAttribute::BuildHumanPropItems, human, &AttrDisplayConfig::AttributeForBike, attributes);
    }

    void ShowCapture(uint32_t attributes)
    {
        Featurix::HFPDSearchFaceResult::Item capture;
        capture.age = "young", capture.gender = "female", capture.glasses = "no", capture.mask = "yes";
        Fill(CSetAttribute::BuildFaceTextPropItems, std::vector{capture}, &AttrDisplayConfig::AttributeForFace,
            attributes);
    }

    QString Titles() const // those of unknown attributes in brackets, "-" where a row shows nothing
    {
        QStringList titles;
        for (CQuorixPropItem* row : rows) {
            const auto* title = row->findChild<QLabel*>();
            if (!title || !title->isVisible()) titles += "-";
            else if (title->objectName().startsWith("m_pLabelTitleSet")) titles += title->text();
            else titles += "(" + title->text() + ")";
        }
        return titles.join(", ");
    }
    QImage Picture(int row) const { return rows[row]->grab(QRect(7, 7, 30, 28)).toImage(); } // within the tile
    QColor Colour(int row) const // that lies in the corner; not valid without one
    {
        if (!rows[row]->isVisible()) return {};
        const QRect corner(30, 32, 8, 8);
        const QImage swatch = rows[row]->grab(corner).toImage();
        return swatch.pixelColor(0, 0) == Qt::white ? swatch.pixelColor(4, 4) : QColor();
    }

    CSetAttribute::Rows rows;

private:
    template <class Build, class Target>
    void Fill(Build build, const Target& target, uint32_t AttrDisplayConfig::*mask, uint32_t attributes)
    {
        AttrDisplayConfig config;
        config.*mask = attributes;
        build(target, config, rows);
        show();
    }
};

struct PaintCounter : QObject {
    int count = 0;
    bool eventFilter(QObject*, QEvent* event) override
    {
        count += event->type() == QEvent::Paint;
        return false;
    }
};

class AttributeTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        site::InstallLook();
        SetScreenClass(1920);
    }

    void chosenAttributesFillTheRows_data()
    {
        QTest::addColumn<QString>("target");
        QTest::addColumn<uint>("attributes");
        QTest::addColumn<int>("rowCount");
        QTest::addColumn<QString>("titles");
        const auto add = [](const char* target, uint attributes, int rowCount, const char* titles) {
            QTest::addRow("%s %x %d", target, attributes, rowCount) << target << attributes << rowCount << titles;
        };
        add("face", everything, 7, "Age, Female, No glasses, Mask, Young, Hat, -");
        add("person", everything, 12,
            "Long sleeve, Trousers, Female, No glasses, Backpack, Handbag, Hat, Mask, Long hair, Riding, Young, -");
        add("rider", everything, 12,
            "Long sleeve, Trousers, Female, No glasses, Backpack, Handbag, Hat, Mask, Long hair, Two-wheeler, "
            "More riders, Young");
        add("capture", everything, 5, "Young, Female, No glasses, Mask, -");
        add("face", 0x4108, 6, "Mask, Young, Hat, -, -, -");
        add("person", everything, 3, "Long sleeve, Trousers, Female");
        add("rider", 0x10, 2, "-, -"); // whether they ride is no question
        add("person", 0x300000, 2, "-, -");
        add("face", 0, 2, "-, -");
        add("face", everything, 0, "");
    }
    void chosenAttributesFillTheRows()
    {
        QFETCH(QString, target);
        QFETCH(uint, attributes);
        QFETCH(int, rowCount);
        Card card(rowCount);
        Face face;
        face.age = 30;
        face.Sex = face.Glass = face.Mask = face.AgeGroup = face.Hat = 2;
        Human human;
        for (auto member :
            {&Human::LongShirt, &Human::TrousersType, &Human::Sex, &Human::Glass, &Human::Bag, &Human::Things,
                &Human::Hat, &Human::Mask, &Human::LongHair, &Human::Ride, &Human::MultiRider, &Human::AgeGroup})
            human.*member = 2;

        if (target == "face") card.Show(face, attributes);
        if (target == "person") card.ShowPerson(human, attributes);
        if (target == "rider") card.ShowRider(human, attributes);
        if (target == "capture") card.ShowCapture(attributes);
        QTEST(card.Titles(), "titles");
    }

    // The titles of the codes from 0 on. Each has a picture of its own.
    void everyValueCanBeSeen()
    {
        struct Attribute {
            uint32_t bit;
            int Face::*ofFace;
            int Human::*ofPerson;
            int Human::*ofRider;
            const char* titles;
        };
        const Attribute attributes[] = {
            {0x20, &Face::Sex, &Human::Sex, &Human::Sex, "(Unknown), Male, Female, (Unknown)"},
            {0x4, &Face::Glass, &Human::Glass, &Human::Glass, "(Unknown), Glasses, No glasses, Shades, (Unknown)"},
            {0x4000, &Face::Mask, &Human::Mask, &Human::Mask, "(Unknown), No mask, Mask, (Unknown)"},
            {0x100, &Face::Hat, &Human::Hat, &Human::Hat, "(Unknown), No hat, Hat, (Unknown), Helmet, (Unknown)"},
            {0x8, &Face::AgeGroup, &Human::AgeGroup, &Human::AgeGroup,
                "(Unknown), Preteen, Young, Middle-aged, Elderly, Infant, Child, Teen, Adult, Mature, (Unknown)"},
            {0x1, nullptr, &Human::LongShirt, &Human::LongShirt, "(Unknown), Short sleeve, Long sleeve, (Unknown)"},
            {0x2, nullptr, &Human::TrousersType, &Human::TrousersType, "(Unknown), Shorts, Trousers, Skirt, (Unknown)"},
            {0x40, nullptr, &Human::Bag, &Human::Bag, "(Unknown), No backpack, Backpack, (Unknown)"},
            {0x80, nullptr, &Human::Things, &Human::Things, "(Unknown), Empty hands, Handbag, (Unknown)"},
            {0x8000, nullptr, &Human::LongHair, &Human::LongHair, "(Unknown), Short hair, Long hair, (Unknown)"},
            {0x10, nullptr, &Human::Ride, nullptr, "(Unknown), On foot, Riding, (Unknown)"},
            {0x100000, nullptr, nullptr, &Human::MultiRider, "(Unknown), One rider, More riders, (Unknown)"},
        };
        for (const Attribute& attribute : attributes) {
            const QString titles = attribute.titles;
            const auto check = [&](auto show, auto target, auto member) {
                if (!member) return;
                Card card(1);
                QStringList shown;
                QMap<QString, QImage> pictures;
                for (int code = 0; code <= titles.count(','); ++code) {
                    target.*member = code;
                    (card.*show)(target, attribute.bit);
                    shown += card.Titles();
                    const QImage picture = card.Picture(0);
                    QCOMPARE(pictures.key(picture, shown.last()), shown.last());
                    QImage emptyTile = picture;
                    emptyTile.fill(picture.pixelColor(0, 0));
                    QVERIFY2(picture != emptyTile, qPrintable(shown.last()));
                    pictures[shown.last()] = picture;
                }
                QCOMPARE(shown.join(", "), titles);
            };
            check(&Card::Show, Face(), attribute.ofFace);
            check(&Card::ShowPerson, Human(), attribute.ofPerson);
            check(&Card::ShowRider, Human(), attribute.ofRider);
        }

        Card card(1);
        Human human;
        card.ShowRider(human, 0x200000);
        QCOMPARE(card.Titles(), QString("Two-wheeler"));
        const QImage twoWheeler = card.Picture(0);
        human.ThreeWheel = true;
        card.ShowRider(human, 0x200000);
        QCOMPARE(card.Titles(), QString("Tricycle"));
        QVERIFY(card.Picture(0) != twoWheeler);
    }

    void anAgeIsANumber()
    {
        Card card(1);
        Face face;
        card.Show(face, 0x400000);
        const QImage unknown = card.Picture(0);
        QCOMPARE(card.Titles(), QString("(Age)"));
        for (int age : {1, 42, 255}) {
            face.age = age;
            card.Show(face, 0x400000);
            QCOMPARE(card.Titles(), QString("Age"));
            const QRect number = area(*card.rows[0], lime);
            QVERIFY(number.width() > 2);
            QVERIFY(QRect(8, 8, 28, 28).contains(number)); // not cut
            QVERIFY(qAbs(number.center().x() - 21) <= 2);
        }
        face.age = 300;
        card.Show(face, 0x400000);
        QCOMPARE(card.Titles(), QString("Age"));
        QVERIFY(area(*card.rows[0], lime).isEmpty());

        // The row now shows somebody else.
        face.age = 42;
        card.Show(face, 0x400000);
        face.age = 0;
        card.Show(face, 0x400000);
        QCOMPARE(card.Picture(0), unknown);
        face.age = 42;
        card.Show(face, 0x400000);
        card.Show(face, 0x20);
        QVERIFY(area(*card.rows[0], lime).isEmpty());
    }

    void clothesShowTheirColour()
    {
        Card card(2);
        Human human;
        const auto colours = [&](int top, int topColour, int bottom, int bottomColour) {
            human.LongShirt = top;
            human.UpColor = topColour;
            human.TrousersType = bottom;
            human.DownColor = bottomColour;
            card.ShowPerson(human, 0x3);
            return std::pair(card.Colour(0), card.Colour(1));
        };
        QCOMPARE(colours(2, 5, 1, 13), std::pair(QColor(205, 34, 34), QColor(47, 79, 79)));
        QCOMPARE(colours(2, 0, 1, 17), std::pair(QColor(), QColor()));
        QCOMPARE(colours(1, 1, 3, 16), std::pair(QColor(255, 255, 255), QColor(34, 31, 53)));
        QCOMPARE(colours(0, 5, 4, 5), std::pair(QColor(), QColor())); // nobody saw what has that colour
        QCOMPARE(colours(1, 5, 1, 5), std::pair(QColor(205, 34, 34), QColor(205, 34, 34)));
        card.ShowPerson(human, 0x20);
        QCOMPARE(card.Colour(0), QColor());
        QCOMPARE(card.Colour(1), QColor());
    }

    void textsOfDevices()
    {
        struct Case {
            int (*parse)(std::string_view);
            const char* texts; // of the codes from 0 on
            int otherwise;
        };
        const Case cases[] = {
            {ParseGender, "unknown male female", 0},
            {ParseGlasses, "unknown yes no sunglasses", 0},
            {ParseMask, "unknown no yes", 0},
            {ParseSmile, "unknown no yes", 0},
            {ParseExpression, "unknown poker-faced happy surprised disgusted sad angry contemptuous panic", 0},
            {ParseAgeGroup, "unknown child young middle old infant kid teenager prime middleAged", 10},
            {ParseBeard, "yes", 0},
        };
        for (const Case& c : cases) {
            const QByteArrayList texts = QByteArray(c.texts).split(' ');
            for (int code = 0; code < texts.size(); ++code) QCOMPARE(c.parse(texts[code].constData()), code);
            for (const char* text : {"", "Young", "male "}) QCOMPARE(c.parse(text), c.otherwise);
        }
    }

    void headersOfPhones()
    {
        CElectricalInfoModel model;
        const auto headers = [&] {
            QStringList texts;
            for (int i = 0; i < model.columnCount(); ++i) texts += model.headerData(i, Qt::Horizontal).toString();
            return texts.join(", ");
        };
        QCOMPARE(headers(), QString("Seen at, IMSI, IMEI, Carrier"));
        model.clear();
        model.appendRow({new QStandardItem, new QStandardItem, new QStandardItem, new QStandardItem});
        QCOMPARE(headers(), QString("Seen at, IMSI, IMEI, Carrier"));
        QCOMPARE(model.headerData(0, Qt::Vertical), QVariant());
        QCOMPARE(model.headerData(5, Qt::Horizontal), QVariant());
        QCOMPARE(model.headerData(2, Qt::Horizontal, Qt::TextAlignmentRole).toInt(), 129);
    }

    void thePlaceholderFollowsTheScreen()
    {
        struct Case {
            int screenWidth;
            bool shift;
            int centre, side; // of the picture
            const char* text;
        };
        const Case cases[] = {
            {1366, false, 22 + 24, 48, "m_pText_VQTRA_1366"},
            {1366, true, 32 + 24, 48, "m_pText_VQTRA_1366"},
            {1600, false, 24 + 28, 56, "m_pText_VQTRA_1600"},
            {1600, true, 34 + 28, 56, "m_pText_VQTRA_1600"},
            {1920, false, 86, 60, "m_pText_VQTRA_1920"},
            {2560, true, 86, 60, "m_pText_VQTRA_2k"},
            {7680, false, 86, 60, "m_pText_VQTRA_4k"},
            {1366, false, 22 + 24, 48, "m_pText_VQTRA_1366"},
        };
        const QRgb ink = 0xff5e646e;
        QWidget dashboard;
        auto* placeholder = new CNoAttributeWnd(&dashboard);
        placeholder->resize(172, 142);
        dashboard.show();
        PaintCounter paints;
        placeholder->installEventFilter(&paints);
        for (const Case& c : cases) {
            SetScreenClass(c.screenWidth);
            placeholder->m_bShiftPicture = c.shift;
            dashboard.setStyleSheet("QLabel { color: white }");
            paints.count = 0;
            QTest::qWait(50);
            QVERIFY(paints.count > 0 && paints.count < 4); // and not again and again
            const auto* text = placeholder->findChild<QLabel*>(c.text);
            QVERIFY2(text, c.text);
            QCOMPARE(text->text(), QString("No attributes chosen"));
            const QRect picture = area(*placeholder, ink);
            QCOMPARE(picture.width(), c.side / 2); // of which the drawing takes the half
            QVERIFY(qAbs(picture.center().x() - c.centre) <= 1);
        }
    }
};

QTEST_MAIN(AttributeTest)
#include "AttributeTest.moc"
