/*
 * Tests what is drawn over a live picture: labels that a callback paints on the targets found, and
 * the lines of rules. Each drawing test opens a Pane of 480 by 270, switches the drawing on
 * through its preview and then polls the picture until the expected colours appear or vanish. The
 * camera and its one rule come from init(). The last test needs no picture and checks how the
 * switch for rules is recorded in the camera.
 */
#include "Site/Intelligence.h"
#include "Support/LivePane.h"
#include "Support/LoadSite.h"
#include <QPainter>
#include <QTest>
#include <atomic>

class TargetsTest : public QObject {
    Q_OBJECT

    struct Pane : LivePane {
        Pane() : LivePane("hall", {480, 270})
        {
            show();
            Start();
        }
        bool Has(QRgb colour) // somewhere in the picture
        {
            // In this format a pixel is one QRgb with full alpha, just as qRgb() makes it, and the
            // lines have no padding, so the picture can be counted as one array.
            const QImage picture = Picture().convertToFormat(QImage::Format_RGB32);
            const auto* pixels = reinterpret_cast<const QRgb*>(picture.constBits());
            return std::count(pixels, pixels + picture.width() * picture.height(), colour) > 0;
        }
    };

private slots:
    void init()
    {
        QCOMPARE(LoadHall(R"(
            {"id": "hall", "name": "Hall", "finds": {
                "rules": [{"name": "Door", "points": [10, 90, 90, 90]}]}})"),
            QString());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void labelsFollowPeople()
    {
        struct Labels {
            static void Draw(int, HDC context, FRAME_INFO* frame, _INTEL_INFO_EX* information, void* user)
            {
                auto* self = static_cast<Labels*>(user);
                ++self->calls;
                self->count = information->count;
                // The frame keeps the size of the video while the context has that of the pane, so
                // labels must be placed by the context.
                self->isFrameKnown = frame->width == 1920 && frame->height == 1080 && context->width == 480;
                for (uint32_t i = 0; i < information->count; ++i) {
                    const INTEL_TARGET& target = information->targets[i];
                    // The length is passed along, so the text needn't end with a zero.
                    const QString text = QString::fromUtf8(target.text, target.textLength);
                    if (text != "Person") continue;
                    // Targets are given in fractions of the picture: an x of 0.25 is pixel 120 in
                    // a context 480 wide.
                    const QRectF area(target.x * float(context->width), target.y * float(context->height),
                        target.width * float(context->width), target.height * float(context->height));
                    context->painter->fillRect(area.toAlignedRect(), Qt::magenta);
                }
            }
            std::atomic<int> calls{0};
            std::atomic<uint32_t> count{0};
            std::atomic<bool> isFrameKnown{false};
        } labels;

        Pane pane;
        Livecast::CPreviewICamera& preview = pane.preview;
        // A callback belongs to one play port; any other number is refused.
        QVERIFY(!preview.RegisterGoodsInfoDataFun(preview.GetPlayPort() + 1, Labels::Draw, &labels));
        QVERIFY(preview.RegisterGoodsInfoDataFun(preview.GetPlayPort(), Labels::Draw, &labels));
        QTRY_VERIFY(pane.Has(qRgb(255, 0, 255)));
        QVERIFY(labels.isFrameKnown);
        // Shows only the top fiftieth of the picture. The callback must still run, now with no
        // targets: only that can bring count back to 0 after a label was painted.
        QVERIFY(preview.SetDisplayRegion(0, 0, 1, .02f)); // enlarged, with nobody in it
        QTRY_COMPARE(labels.count.load(), 0u);
        QVERIFY(labels.isFrameKnown);
        QVERIFY(preview.SetDisplayRegion(0, 0, 1, 1));
        QTRY_VERIFY(pane.Has(qRgb(255, 0, 255)));

        // A null function ends the callback. The count is taken after that call has returned, so
        // any later run would show in the comparison.
        QVERIFY(preview.RegisterGoodsInfoDataFun(preview.GetPlayPort(), nullptr, nullptr));
        const int calls = labels.calls;
        QTRY_VERIFY(!pane.Has(qRgb(255, 0, 255))); // and nothing stays on the picture
        QCOMPARE(labels.calls.load(), calls);
        preview.StopPreview();
        QCOMPARE(preview.GetPlayPort(), -1);
    }

    void aCallbackClearsItself()
    {
        struct Once {
            static void Draw(int port, HDC, FRAME_INFO*, _INTEL_INFO_EX* information, void* user)
            {
                auto* self = static_cast<Once*>(user);
                // Both values are stored before the callback is cleared, and count before calls,
                // so the test can read count as soon as it sees calls reach 1. Clearing from
                // inside the callback must neither block nor let a second call through.
                self->count = information->count;
                ++self->calls;
                self->preview->RegisterGoodsInfoDataFun(port, nullptr, nullptr);
            }
            Livecast::CBasePreview* preview;
            std::atomic<int> calls{0};
            std::atomic<uint32_t> count{0};
        };
        // With this set, the callback is told of 1000 targets, which the last check expects.
        // Draw() reads only the count and leaves the targets alone.
        site::Site::Instance()->Change<site::Intelligence>("hall", [](auto& found) { found.isBroken = true; });
        Pane pane;
        Once once{&pane.preview};
        QVERIFY(pane.preview.RegisterGoodsInfoDataFun(pane.preview.GetPlayPort(), Once::Draw, &once));
        QTRY_COMPARE(once.calls.load(), 1);
        // Leaves time for further frames; a callback that was still registered would be called
        // again.
        QTest::qWait(100);
        QCOMPARE(once.calls.load(), 1);
        QCOMPARE(once.count.load(), 1000u);
    }

    void rulesAreDrawn()
    {
        const auto hasLine = [](Pane& pane) { // white, or red while somebody crosses it
            const QImage picture = pane.Picture();
            if (picture.isNull()) return false;
            // The rule runs from 10,90 to 90,90 in hundredths of the picture. In 480 by 270 its
            // middle is at 0.5 * 480 = 240 and 0.9 * 270 = 243.
            const QColor middle = picture.pixelColor(240, 243);
            return middle == QColor("#F2F4F5") || middle == QColor("#FF7D66");
        };
        Pane pane;
        QVERIFY(pane.preview.OpenSmartRule(true));
        QTRY_VERIFY(hasLine(pane));
        QVERIFY(pane.preview.OpenSmartRule(false));
        QTRY_VERIFY(!hasLine(pane));
    }

    void theUserSwitchesRules()
    {
        kest7310::ICamera* camera = site::Site::Instance()->FindCamera("hall");
        // -1 means that nothing has been chosen yet. A switch that fails must leave it so, and
        // only one that succeeds records 1.
        QCOMPARE(camera->GetChannelRecord().smartRuleState, -1);
        site::Site::Instance()->AddFault({"SetSmartRule", "hall", 0, {50, 10}, 1});
        QVERIFY(!camera->SetSmartRule(true));
        QCOMPARE(camera->GetChannelRecord().smartRuleState, -1);
        QVERIFY(camera->SetSmartRule(true));
        QCOMPARE(camera->GetChannelRecord().smartRuleState, 1);
    }
};

QTEST_MAIN(TargetsTest)
#include "TargetsTest.moc"
