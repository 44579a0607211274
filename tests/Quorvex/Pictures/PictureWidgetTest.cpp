// What the view of an alarm's picture shows, and how much it decodes for that.
#include "KestGUIToolkit/Singletons.h"
#include "Quorvex/Pictures/PictureLoader.h"
#include "Quorvex/Pictures/PictureWidget.h"
#include "Site/Site.h"
#include "Support/EncodedPicture.h"
#include "Support/LinkIcons.h"
#include "Support/Logged.h"
#include <QPainter>
#include <QTemporaryDir>
#include <QTest>
#include <cmath>

using namespace quorvex;
using protocol::PictureRect;

// Parts are fractions of the picture: left, top, width, height.
static const PictureRect s_whole(0, 0, 1, 1);

// Blue, with a red target that takes half of its width and height, a quarter of them from the left and the top.
static QImage scene(QSize size)
{
    QImage image = plain(size, Qt::blue);
    // The painter is a temporary, so it has finished with the image before that is returned. For
    // 1280 x 960 the target is 640 x 480 at (320, 240).
    QPainter(&image).fillRect(
        size.width() / 4, size.height() / 4, size.width() / 2, size.height() / 2, QColor(Qt::red));
    return image;
}

static QString shown(const QLabel& view) // "100x75 red blue"
{
    // A view without a picture gives a null image; the loops then do nothing and the result is
    // "0x0".
    const QImage image = view.pixmap(Qt::ReturnByValue).toImage();
    bool red = false, blue = false;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x) {
            // Comparing the channels instead of exact colours tolerates what JPEG and scaling do
            // to the pixels.
            const QRgb pixel = image.pixel(x, y);
            (qRed(pixel) > qBlue(pixel) ? red : blue) = true;
        }
    return QString("%1x%2%3%4").arg(image.width()).arg(image.height()).arg(red ? " red" : "", blue ? " blue" : "");
}

// Pictures become ready while events are processed, so the tests poll with QTRY_COMPARE. Where
// nothing may appear, they wait for a fixed time and check once.
class PictureWidgetTest : public QObject {
    Q_OBJECT

private slots:
    void sizesAndParts()
    {
        const double nan = std::nan(""), huge = 1e300;
        const PictureRect target(0.25, 0.25, 0.5, 0.5);
        // Scale mode 1 keeps the proportions, 0 fills the view. The part {0.25, 0.25, 0.25, 0.5}
        // of 1280 x 960 is 320 x 480, which fits into 100 x 100 as 66 x 100. {0.75, 0, 1, 1} is
        // cut to the last quarter, 320 x 960, hence 33 x 100. A part that is empty, not finite or
        // outside the picture gives the whole.
        const struct {
            QSize picture, view;
            int scaleMode;
            PictureRect part;
            const char* expected;
        } cases[] = {
            {{1280, 960}, {100, 100}, 1, s_whole, "100x75 red blue"},
            {{300, 400}, {100, 100}, 1, s_whole, "75x100 red blue"},
            {{1280, 960}, {100, 80}, 1, s_whole, "100x75 red blue"}, // nothing is cut off
            {{1280, 960}, {120, 50}, 0, s_whole, "120x50 red blue"},
            {{1600, 1200}, {100, 100}, 1, s_whole, "100x75 red blue"},
            {{1603, 1205}, {400, 301}, 0, s_whole, "400x301 red blue"},
            {{1280, 960}, {0, 100}, 1, s_whole, "0x0"},
            {{1280, 960}, {100, 100}, 2, s_whole, "0x0"},
            {{1280, 960}, {100, 100}, 1, target, "100x75 red"},
            {{1280, 960}, {800, 700}, 0, target, "800x700 red"},
            {{1600, 1200}, {100, 100}, 1, target, "100x75 red"},
            {{1280, 960}, {100, 100}, 1, {0.25, 0.25, 0.25, 0.5}, "66x100 red"}, // its own shape, not the scene's
            {{1280, 960}, {100, 100}, 1, {0.75, 0, 1, 1}, "33x100 blue"},        // what lies in the picture
            {{1280, 960}, {100, 100}, 1, {1.5, 0, 1, 1}, "100x75 red blue"},
            {{1280, 960}, {100, 100}, 1, PictureRect(), "100x75 red blue"},
            {{1280, 960}, {100, 100}, 1, {nan, 0.25, 0.5, 0.5}, "100x75 red blue"},
            {{1280, 960}, {100, 100}, 1, {0.25, 0.25, huge, huge}, "100x75 red blue"},
        };
        for (const char* format : {"png", "jpg"}) {
            // Widgets can be neither copied nor moved, so the vector gets its final size at once.
            std::vector<CPictureWidget> views(std::size(cases));
            for (CPictureWidget& view : views) {
                // These views are never shown, yet each must get its picture.
                view.SetAutoRefresh(false);
                view.resize(8, 6);
                view.ShowPictureByBuffer(binary(encode(scene({80, 60}), format)), s_whole, PictureView::CutOut);
            }
            // All views must hold the small picture before the next loop, which checks that it
            // stays.
            for (const CPictureWidget& view : views) QTRY_COMPARE(shown(view), QString("8x6 red blue"));
            for (size_t i = 0; i < views.size(); ++i) {
                views[i].resize(cases[i].view);
                views[i].SetScaleMode(cases[i].scaleMode);
                views[i].ShowPictureByBuffer(
                    binary(encode(scene(cases[i].picture), format)), cases[i].part, PictureView::CutOut);
                // No events are processed since the call, so a plain QCOMPARE is right: neither
                // the new size, the scale mode nor the request may empty the view.
                QCOMPARE(shown(views[i]), QString("8x6 red blue")); // until the new one is ready
            }
            for (size_t i = 0; i < views.size(); ++i) QTRY_COMPARE(shown(views[i]), QString(cases[i].expected));
        }
    }

    void theFrameDimsWhatIsAroundTheTarget()
    {
        const double nan = std::nan(""), huge = 1e300;
        // White stays 255 inside the target and becomes 155 outside. An empty target dims
        // everything, whereas one of NaN dims nothing. With -huge and huge the right edge is
        // -1e300 + 1e300 = 0, so nothing of the target lies in the picture.
        const struct {
            PictureRect target;
            int centre, corner; // how bright they are
        } cases[] = {
            {s_whole, 255, 255},
            {{0.25, 0.25, 0.5, 0.5}, 255, 155},
            {PictureRect(), 155, 155},
            {{nan, nan, nan, nan}, 255, 255},
            {{-huge, -huge, huge, huge}, 155, 155},
            {{0.25, 0.25, huge, huge}, 255, 155},
        };
        const QImage white = plain({100, 100}, Qt::white);
        for (const auto& c : cases) {
            CPictureWidget view;
            view.resize(100, 100);
            view.show();
            view.ShowPictureByBuffer(binary(encode(white)), c.target, PictureView::Framed);
            QTRY_COMPARE(view.pixmap(Qt::ReturnByValue).size(), white.size());
            // Grabbing before the pixmap is there would show an empty view, hence the wait above.
            const QImage image = view.grab().toImage();
            QCOMPARE(qGray(image.pixel(50, 50)), c.centre);
            QCOMPARE(qGray(image.pixel(1, 1)), c.corner);
        }

        CPictureWidget wide; // the picture stands in its middle
        wide.resize(300, 100);
        wide.show();
        wide.ShowPictureByBuffer(binary(encode(white)), {0.5, 0, 0.5, 1}, PictureView::Framed);
        QTRY_COMPARE(wide.pixmap(Qt::ReturnByValue).size(), white.size());
        const QImage image = wide.grab().toImage();
        // The picture covers x from 100 to 199 of the view and the target its right half, from 150
        // on. So 140 is dimmed and 175 is not.
        QCOMPARE(qGray(image.pixel(140, 50)), 155);
        QCOMPARE(qGray(image.pixel(175, 50)), 255);
    }

    void thePictureFollowsTheView()
    {
        protocol::AlarmPictureInfo picture;
        picture.picBinary = binary(encode(scene({400, 300})));
        CPictureWidget view;
        view.resize(100, 100);
        // The bytes alone are not enough, so the view must still be empty after the wait.
        view.ShowPictureByBuffer(picture); // there is none: it has neither guid nor url
        view.show();
        QTest::qWait(200);
        QCOMPARE(shown(view), QString("0x0"));

        picture.url = "scene";
        view.ShowPictureByBuffer(nullptr); // nobody has brought it
        picture.PictureRectList = {{0.25, 0.25, 0.5, 0.5}};
        view.ShowPictureByBuffer(picture, PictureView::CutOut);
        QTRY_COMPARE(shown(view), QString("100x75 red"));
        QCOMPARE(view.grab().toImage().pixelColor(0, 50).green(), 0); // it has no frame
        // The view must scale the picture anew by itself, as nobody hands it over again: the part
        // of 200 x 150 now fits exactly.
        view.resize(200, 200);
        QTRY_COMPARE(shown(view), QString("200x150 red"));

        view.hide();
        picture.PictureRectList.clear(); // the target stays where it was
        picture.picBinary = binary(encode(scene({300, 400})));
        view.ShowPictureByBuffer(picture, PictureView::CutOut);
        view.show();
        // Half of 300 x 400 is 150 x 200, and the whole picture would be shown in that size too.
        // Only the missing blue proves that the old target was used.
        QTRY_COMPARE(shown(view), QString("150x200 red"));

        view.ShowPictureByBuffer(picture);
        view.Clear(); // before it is ready: the next alarm may have none
        // Long enough for a late result to arrive, which must not fill the cleared view.
        QTest::qWait(200);
        QCOMPARE(shown(view), QString("0x0"));
    }

    void aPictureIsDecodedOnceForAllViews()
    {
        linkIcons();
        Logged log; // tells every time that the decoding of a broken picture is tried
        const QTemporaryDir data;
        site::Site::Instance()->SetSetting("dataFolder", data.path());
        // Ten bytes, the length that the log tells below. All views get this same buffer.
        const auto broken = binary("no picture");
        const QSize replacement = QPixmap(":/public/Icon/Public/Icon/empty_picture.png").size();
        // An empty replacement would match views that have no picture yet, and the comparison
        // below would prove nothing.
        QVERIFY(!replacement.isEmpty());

        CPictureWidget views[5];
        for (CPictureWidget& view : views) {
            view.resize(100, 100);
            view.show();
            view.ShowPictureByBuffer(broken);
            // The pause lets a decoding end before the next view asks, so a failure has to be
            // remembered too, not only requests that wait together.
            QTest::qWait(10);
        }
        for (const CPictureWidget& view : views) QTRY_COMPARE(view.pixmap(Qt::ReturnByValue).size(), replacement);
        QCOMPARE(log.Text().count("Load Image data failed.dwLength: 10"), 1);
        QFile copy(data.filePath("quib.jpg"));
        QVERIFY(copy.open(QIODevice::ReadOnly));
        // The copy holds the bytes as they came, although they could not be decoded.
        QCOMPARE(copy.readAll(), QByteArray("no picture"));
        QVERIFY(!(copy.permissions() & (QFile::ReadGroup | QFile::ReadOther))); // it may show people
    }

    void aDoubleClickMayCloseTheWindow()
    {
        auto window = std::make_unique<QWidget>();
        auto* view = new CPictureWidget(window.get());
        // The slot deletes the window and with it the view that is just emitting, so the view must
        // not touch its members after this signal.
        connect(view, &CPictureWidget::SignalDoubleClicked, this, [&] { window.reset(); });
        window->show();
        QTest::mouseDClick(view, Qt::LeftButton);
        QVERIFY(!window);
    }

    void nobodyWaitsForTheseAnyMore()
    {
        Logged log;
        const auto broken = binary("no picture");
        for (int i = 0; i < 1000; ++i) {
            CPictureWidget view;
            view.SetAutoRefresh(false);
            // The view dies at the end of this round, before any event is processed.
            view.ShowPictureByBuffer(broken);
        }
        QTest::qWait(200);
        QCOMPARE(log.Text().count("Load Image data failed"), 0);
        // Only the local pointer is left, so no request still holds the buffer.
        QCOMPARE(broken.use_count(), 1);
    }

    void viewsAndLoaderMayGoWhileAPictureIsDecoded()
    {
        const auto large = binary(encode(scene({7680, 4320}), "jpg"));
        QElapsedTimer clock;
        clock.start();
        QVERIFY(!QImage::fromData(QByteArray::fromStdString(large->data)).isNull());
        // One full decoding on this machine is the measure for the endings below, so no fixed time
        // limit is needed.
        const qint64 decodingMs = clock.elapsed();
        qint64 endingMs = 0;
        // Twelve rounds, from 40 to 95 ms, meet the decoding at different points.
        for (int wait = 40; wait < 100; wait += 5) {
            auto view = std::make_unique<CPictureWidget>();
            view->SetAutoRefresh(false);
            view->resize(1000, 1000);
            view->ShowPictureByBuffer(large);
            QTest::qWait(wait);
            // After an odd wait the view goes before the loader; after an even one it outlives the
            // loader until the end of the round.
            if (wait % 2) view.reset();
            clock.start();
            KestGUIToolkit::CObjectSingleton<PictureLoader>::DestroyInstance();
            endingMs += clock.elapsed();
        }
        // All twelve endings together must take less than one decoding, so destroying the loader
        // may not wait until the picture is finished.
        QVERIFY2(endingMs < decodingMs, qPrintable(QString("%1 of %2 ms").arg(endingMs).arg(decodingMs)));
        QTRY_COMPARE(large.use_count(), 1);
    }
};

// Widgets and pixmaps need a QApplication, which the guiless main does not create.
QTEST_MAIN(PictureWidgetTest)
#include "PictureWidgetTest.moc"
