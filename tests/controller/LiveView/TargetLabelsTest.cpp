/*
 * Checks how detected targets become drawing shapes: an ellipse for each accepted one, plus a text
 * label and a line to it where there is room. The tests build targets with makeTarget, run them
 * through place, which calls PlaceLabels, and pick the returned shapes apart by kind to compare
 * pixel positions, colours and texts. Target boxes are fractions of the picture, while shapes are
 * in pixels. The tests share no state, so their order does not matter.
 */
#include "controller/LiveView/TargetLabels.h"
#include <QPainter>
#include <QTest>
#include <cmath>

using namespace KestPlayWindow;

class TargetLabelsTest : public QObject {
    Q_OBJECT

    static INTEL_TARGET makeTarget(double x, double y, const std::string& text = "Person", int targetClass = 14)
    {
        INTEL_TARGET target{};
        target.x = float(x) - .05f;
        target.y = float(y) - .1f;
        target.width = .1f;
        target.height = .2f;
        target.red = 1;
        target.green = 2;
        target.blue = 3;
        target.textLength = uint8_t(text.size());
        text.copy(target.text, sizeof target.text);
        target.targetClass = targetClass;
        return target;
    }
    static Shapes place(std::vector<INTEL_TARGET> targets, const QSize& picture)
    {
        return PlaceLabels({uint32_t(targets.size()), targets.data()}, picture);
    }
    // Keeps the order of the shapes, so that label i and line i can be compared as a pair.
    static Shapes select(const Shapes& shapes, int kind)
    {
        Shapes selected;
        std::copy_if(shapes.begin(), shapes.end(), std::back_inserter(selected),
            [kind](const Mediora::Sharp& shape) { return shape.kind == kind; });
        return selected;
    }
    static QString texts(const Shapes& shapes)
    {
        QStringList texts;
        for (const Mediora::Sharp& label : select(shapes, TextShape)) texts += QString::fromStdString(label.text);
        return texts.join(' ');
    }

private slots:
    void labelsMakeRoomForOneAnother()
    {
        const std::vector<double> sameLine{.5, .5, .5}, apart{.2, .6};
        const struct {
            int height;
            std::vector<double> x;
            QVector<int> tops;
        } cases[] = {
            {480, sameLine, {25, 48, 72}},
            {720, sameLine, {25, 64, 96}},
            {1440, sameLine, {25, 96, 144}},
            {90, sameLine, {25, 48}}, // nor is there a line to a label that has no room
            {500, apart, {25, 24}},
            {501, apart, {25, 32}},
            {1079, apart, {25, 32}},
            {1080, apart, {25, 24}},
            {1081, apart, {25, 48}},
            {2159, apart, {25, 48}},
            {2160, apart, {25, 24}},
        };
        for (const auto& c : cases) {
            std::vector<INTEL_TARGET> targets;
            for (const double x : c.x) targets.push_back(makeTarget(x, .9));
            const QSize picture(c.height * 16 / 9, c.height);
            const Shapes shapes = place(targets, picture);
            const Shapes labels = select(shapes, TextShape), lines = select(shapes, LineShape);
            QCOMPARE(select(shapes, EllipseShape).size(), int(c.x.size()));
            // The sizes must match before the loop below indexes lines and tops by label.
            QCOMPARE(labels.size(), c.tops.size());
            QCOMPARE(lines.size(), c.tops.size());
            for (int i = 0; i < labels.size(); ++i) {
                QCOMPARE(labels[i].points[0], std::pair(int(c.x[size_t(i)] * picture.width()), c.tops[i]));
                QCOMPARE(lines[i].points[1], labels[i].points[0]);
                // Being left of an earlier label needs no check, as x never decreases within a
                // case.
                for (int j = 0; j < i; ++j) // no label covers another one
                    QVERIFY(labels[i].points[0].second > labels[j].points[1].second
                        || labels[i].points[0].first > labels[j].points[1].first
                        || labels[i].points[1].second < labels[j].points[0].second);
            }
        }
    }

    void labelsLeaveTemperaturesReadable()
    {
        std::vector<INTEL_TARGET> targets{makeTarget(.5, .9)};
        // Points into targets, so later changes may replace elements but must not make the vector
        // reallocate.
        const _INTEL_INFO_EX found{1, targets.data()};
        const auto top = [&](const QVector<QRect>& below) {
            const Shapes labels = select(PlaceLabels(found, {960, 540}, below), TextShape);
            // 0 stands for no label at all, as when the area to avoid fills the picture.
            return labels.isEmpty() ? 0 : labels[0].points[0].second;
        };
        QCOMPARE(top({}), 25);
        // The label starts at x 480 and would cover the rectangle at 25, so it moves down by a row
        // of 32 to 57. The second rectangle below, from 70 to 84, pushes it on to 89.
        QCOMPARE(top({{490, 30, 60, 20}}), 57);
        QCOMPARE(top({{490, 30, 60, 20}, {400, 70, 90, 15}}), 89);
        QCOMPARE(top({{300, 30, 60, 20}}), 25); // beside it
        QCOMPARE(top({{0, 0, 960, 540}}), 0);

        Overlay points;
        Mediora::Sharp point;
        point.kind = TextShape;
        // Both corners are inclusive: 490 to 549 gives the width 60 and 30 to 49 the height 20
        // expected below.
        point.points = {{490, 30}, {549, 49}};
        points.Set({point});
        const CThermometricData rules;
        TemperatureTexts texts{points, rules};
        QVERIFY(texts.Find(found, {960, 540}).isEmpty());
        texts.isThermal = true;
        QCOMPARE(texts.Find(found, {960, 540}).value(0), QRect(490, 30, 60, 20));
        QVERIFY(texts.Find(found, {960, 540}).value(1).contains(500, 480)); // beside what may be the hottest
        targets[0] = makeTarget(.99, .9);
        QVERIFY(texts.Find(found, {960, 540}).value(1).contains(940, 480)); // moved into the picture
    }

    void aLabelStaysInThePicture()
    {
        const Mediora::Sharp label = select(place({makeTarget(.98, .5)}, {480, 270}), TextShape)[0];
        // 479 is the last pixel column; starting at .98 * 480 = 470, the label has to shift left.
        QCOMPARE(label.points[1].first, 479);
    }

    void aLineEndsAboveTheHead()
    {
        const auto end = [](double y) {
            return select(place({makeTarget(.5, y)}, {1000, 400}), LineShape)[0].points[0];
        };
        // The box starts at .8 - .1 = .7 of the height, which is 280. For .2 it would start at 40,
        // under the label, so the line goes to the centre at 80.
        QCOMPARE(end(.8), std::pair(500, 280));
        QCOMPARE(end(.2), std::pair(500, 80)); // the label lies there: in the middle
    }

    void theColourTellsTheKind()
    {
        const struct {
            int targetClass;
            COLORREF colour;
        } cases[] = {{0, 0x2A578B}, {14, 0xFA7332}, {19, 0x67BA45}, {20, 0x030201}, {-1, 0x030201}};
        for (const auto& c : cases)
            for (const Mediora::Sharp& shape : place({makeTarget(.5, .5, "Car", c.targetClass)}, {480, 270}))
                QCOMPARE(shape.color, c.colour);
    }

    void aTextIsReadAsFarAsItGoes()
    {
        const struct {
            std::string text;
            int length;
            const char* shown;
        } cases[] = {
            {"Vélo", 5, "Vélo"},
            {"Vélo", 2, "V"},                           // ends within a character
            {"行人行人行人行人", 24, "行人行人行人行"}, // two bytes are left of the last one
            {std::string("Car\0\1\2", 6), 6, "Car"},
            {"Car", 255, "Car"},
            {"\xFF\xC3(\x80 Car", 8, "( Car"},
            {"two\nlines", 9, "two lines"},
            {std::string(22, '\xFF'), 22, ""},
            {"", 0, ""},
        };
        for (const auto& c : cases) {
            INTEL_TARGET target = makeTarget(.5, .5, c.text);
            // Replaces the true length, so that it can cut a character or reach past the text.
            target.textLength = uint8_t(c.length);
            const Shapes shapes = place({target}, {960, 540});
            QCOMPARE(texts(shapes), QString(c.shown));
            // A target without readable text still gets its ellipse.
            QCOMPARE(select(shapes, EllipseShape).size(), 1);
        }
    }

    void whatMakesNoSenseIsLeftOut()
    {
        std::vector<INTEL_TARGET> targets(7, makeTarget(.5, .5));
        targets[0].x = NAN;
        targets[1].width = INFINITY;
        targets[2].y = -1e30f;
        targets[3].height = 1e30f;
        // This box begins exactly at the right edge, and the next one ends exactly at the top
        // edge, -.2 + .2 = 0; neither shows any part.
        targets[4].x = 1;
        targets[5].y = -.2f;
        targets[6] = makeTarget(.5, .5, "Car");
        QCOMPARE(texts(place(targets, {480, 270})), QString("Car"));

        const std::vector<INTEL_TARGET> crowd(64, makeTarget(.5, .5)); // and nobody knows what follows
        // The count claims far more than the 64 entries that exist, so reading must stop at 64
        // whatever the count says.
        QCOMPARE(
            select(PlaceLabels({1000000, const_cast<INTEL_TARGET*>(crowd.data())}, {3840, 2000}), EllipseShape).size(),
            64);
        QVERIFY(PlaceLabels({5, nullptr}, {480, 270}).isEmpty());
        QVERIFY(place({}, {480, 270}).isEmpty());

        QImage picture(480, 270, QImage::Format_RGB32);
        QPainter painter(&picture);
        DeviceContext context{&painter, 480, 270};
        // Nothing is compared here: the test passes if the call returns despite a count of 7 with
        // null pointers.
        DrawTargets(7, &context, nullptr, nullptr, nullptr);
    }
};

QTEST_MAIN(TargetLabelsTest)
#include "TargetLabelsTest.moc"
