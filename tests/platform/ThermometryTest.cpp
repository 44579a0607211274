/*
 * Checks temperatures from several sides: the block of rule values, the painted heat picture,
 * readings in live and recorded pictures, streamed measuring points and the silencing of a
 * detector. Before each test init loads three cameras on channels 1 to 3: one without the thermal
 * feature, one with three rules, one thermal without rules. Tests change the state of the site
 * through Change, or provoke failures with AddFault, and then poll, as streams and pictures
 * deliver through callbacks at their own pace. What callbacks write is therefore atomic or guarded
 * by a mutex.
 */
#include "Featurix/JsonConfigApp.h"
#include "Livecast/HeatScene.h"
#include "Livecast/Livecast.h"
#include "QXNetSDK/QXNetSDK.h"
#include "QXNetSDK/Thermometry.h"
#include "Rewindo/Playback.h"
#include "Support/Glow.h"
#include "Support/LoadSite.h"
#include <QLabel>
#include <QScreen>
#include <QTest>
#include <QtEndian>
#include <cstring>
#include <mutex>

using site::Thermometry;

static int GetLogin() { return site::Site::Instance()->GetLogin("recorder"); }

class Records { // what a stream of measuring points has sent; each batch as text
public:
    // The stream starts in the body, when the mutex and the strings declared further down are
    // already constructed, so a callback may come in before Start has returned.
    explicit Records(int channel = 2) { handle = Start(channel, this); }
    ~Records()
    {
        // A refused start leaves -1 here, and then there is nothing to stop.
        if (handle >= 0) NET_DVR_StopRemoteConfig(handle);
    }
    QString Last() const
    {
        std::lock_guard lock(m_mutex);
        return m_last;
    }

    int handle = -1;
    std::atomic<bool> isStoppedByCall{false};

private:
    static int Start(int channel, Records* records)
    {
        // 18 words of 4 bytes make 72 bytes. The first holds that size, the second the channel,
        // and the rest are zero.
        uint32_t condition[18]{sizeof condition, uint32_t(channel)};
        return NET_DVR_StartRemoteConfig(GetLogin(), 6706, condition, sizeof condition, &Records::Take, records);
    }
    // Gathers points in m_batch and publishes them as a whole: points 1 and 2 build up "1 2 ", and
    // the record with dataState 2 moves that, trimmed, to m_last. Readers of Last thus don't see
    // half a batch. A point that isn't above zero gets "cold" behind its number.
    static void Take(uint32_t, const void* data, uint32_t size, void* user)
    {
        auto& records = *static_cast<Records*>(user);
        // Comes before the lock, so the mutex is not held while the library stops the stream.
        if (records.isStoppedByCall) NET_DVR_StopRemoteConfig(records.handle);
        // Zeroed, so data of a wrong size leaves dataState at 0 and the text about its size isn't
        // overwritten by the last line.
        NET_SDK_MANUAL_THERMOMETRY record{};
        if (size == sizeof record) std::memcpy(&record, data, size);
        std::lock_guard lock(records.m_mutex);
        if (size != sizeof record) records.m_last = QString("%1 bytes").arg(size);
        else if (!record.ruleID) records.m_last = "none";
        else records.m_batch += QString::number(record.ruleID) + (record.pointTemperature > 0 ? " " : " cold ");
        if (record.dataState == 2) records.m_last = std::exchange(records.m_batch, {}).trimmed();
    }

    mutable std::mutex m_mutex;
    QString m_batch, m_last;
};

class ThermometryTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

    // Starts from 0, so 0 means that no error was reported. Without a channel the point goes to
    // the warm camera.
    static uint32_t addPoint(float x, float y, int channel = 2) // the error
    {
        Featurix::JsonStatus status;
        Featurix::ManualClickThermometry point;
        point.x = x;
        point.y = y;
        uint32_t error = 0;
        Featurix::JsonConfigApp::SetMaunalClickThermomtry(status, point, error, GetLogin(), channel);
        return error;
    }
    static bool deletePoint(uint8_t id)
    {
        uint32_t condition[18]{sizeof condition, 2, id};
        return NET_DVR_STDControl(GetLogin(), 6778, {condition, sizeof condition});
    }

private slots:
    void init()
    {
        // Rule corners are in thousandths of the picture: the first rule covers all of it, the
        // second is a line at half height, and the third is the point that ruleBlock looks up at
        // .7, .3.
        QCOMPARE(LoadHall(R"(
            {"id": "plain", "name": "Hall", "no": 1},
            {"id": "warm", "name": "Hall", "no": 2, "features": ["thermal"], "thermometry": {
                    "unit": 1, "room": 3,
                    "rules": [[[0, 0], [1000, 0], [1000, 1000], [0, 1000]], [[0, 500], [999, 500]], [[700, 300]]]}},
            {"id": "free", "name": "Hall", "no": 3, "features": ["thermal"]})"),
            QString());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    // The values of the rules are those of the picture, in the camera's unit.
    void ruleBlock()
    {
        Livecast::HeatPicture picture("warm", "Hall");
        picture.Update(QDateTime::fromSecsSinceEpoch(1'800'000'000));
        const QImage& heat = picture.Get();
        double lowest = 999, highest = -999, sum = 0;
        for (int y = 0; y < heat.height(); ++y)
            for (int x = 0; x < heat.width(); ++x) {
                // Half a pixel is added to hit the middle of each pixel instead of its corner,
                // where rounding could pick a neighbour.
                const double celsius =
                    Livecast::TemperatureAt(heat, {(x + .5) / heat.width(), (y + .5) / heat.height()});
                lowest = std::min(lowest, celsius);
                highest = std::max(highest, celsius);
                sum += celsius;
            }
        QVERIFY(lowest > 0 && lowest < 15);
        QVERIFY(highest > 32 && highest < 40); // somebody is there

        const std::string block = Livecast::RuleBlock(heat, m_site->Get<Thermometry>("warm"));
        // Reads at a byte offset into the block; the Qt function accepts unaligned addresses.
        const auto value = [&block](int at) { return qFromLittleEndian<float>(&block[size_t(at)]); };
        const auto number = [&block](int at) { return qFromLittleEndian<int32_t>(&block[size_t(at)]); };
        const auto fahrenheit = [](double celsius) { return float(celsius * 1.8 + 32); };
        QCOMPARE(block.size(), size_t(8540));
        QCOMPARE(number(40), 1);
        // The number of rules. The rules themselves start at byte 116 and are 208 bytes apart, so
        // the second is at 324 and the third at 532.
        QCOMPARE(int(block[71]), 3);
        QCOMPARE(number(116), 1);
        // The first rule covers the whole picture, so its lowest, highest and mean values must be
        // those the loop above found, converted to Fahrenheit. The mean gets a tenth of a degree
        // of tolerance because the order and precision of the sum may differ.
        QCOMPARE(value(156), fahrenheit(lowest));
        QCOMPARE(value(160), fahrenheit(highest));
        QVERIFY(std::abs(value(164) - fahrenheit(sum / heat.width() / heat.height())) < .1F);
        QCOMPARE(value(168), value(160) - value(156));
        QCOMPARE(number(188), 4);
        QCOMPARE((std::vector{number(200), number(204)}), (std::vector{1000, 0})); // its second corner
        QCOMPARE(number(116 + 208), 2);
        QCOMPARE(number(116 + 2 * 208), 3);
        QCOMPARE(value(164 + 2 * 208), fahrenheit(Livecast::TemperatureAt(heat, {.7, .3})));
    }

    void whoIsSeenIsWarm() // for rules, targets and exhaust gas
    {
        Livecast::HeatScene scene("free", "Hall");
        Livecast::HeatPicture picture("free", "Hall");
        int people = 0;
        for (int second = 0; second < 60; second += 10) {
            const QDateTime time = QDateTime::fromSecsSinceEpoch(1'800'000'000 + second);
            scene.Paint({960, 540}, time);
            picture.Update(time);
            for (const Livecast::Seen& seen : scene.GetSeen()) {
                // Skips cars, people less than a fifth of the picture high, and those cut off by
                // the lower edge, whose chest can't be placed reliably.
                if (seen.isCar || seen.area.height() < .2 || seen.area.bottom() > .99) continue;
                // 30 percent down from the top: an area from .4 with a height of .4 gives .52.
                const QPointF chest(seen.area.center().x(), seen.area.top() + seen.area.height() * .3);
                QVERIFY(Livecast::TemperatureAt(picture.Get(), chest) > 28);
                ++people;
            }
        }
        // Without this the test would pass when the scene showed nobody in any of the six moments.
        QVERIFY(people > 0);
    }

    void readout() // what glows is warm
    {
        QLabel pane;
        pane.resize(960, 540);
        // Keeps Qt from painting the label over the picture that the preview draws into its
        // window.
        pane.setUpdatesEnabled(false);
        pane.show();
        Livecast::CPreviewICamera preview;
        Mediora::TemperatureData data;
        preview.SetParam(m_site->FindCamera("free"));
        QVERIFY(!preview.GetTemperatureData(data, 960, 540, .5F, .5F));
        QVERIFY(preview.StartPreview(pane.winId(), 0, 0, false));
        QTRY_VERIFY(preview.GetTemperatureData(data, 960, 540, .5F, .5F));

        const auto grab = [&pane] { return pane.screen()->grabWindow(pane.winId()).toImage(); };
        QPoint glow;
        // The reading counts if the same place still glows 100 ms later; otherwise the person may
        // have left between the grab and the measurement, and the loop looks for the next one.
        do { // somebody comes by, and may have gone on when he is measured
            QTRY_VERIFY_WITH_TIMEOUT((glow = findGlow(grab())) != QPoint(), 30000);
            QVERIFY(preview.GetTemperatureData(data, 960, 540, float(glow.x()) / 960, float(glow.y()) / 540));
            QTest::qWait(100);
        } while (!glowsAt(grab(), glow));
        QVERIFY2(data.current > 28 && data.current < 39, qPrintable(QString::number(double(data.current))));
        QCOMPARE(data.ruleType, 3);
        QVERIFY(preview.GetTemperatureData(data, 960, 540, .5F, .95F));
        QVERIFY(data.current < 25);

        // The same call has just succeeded, so its failure now comes from the fault.
        m_site->AddFault({"GetTemperatureData", "free", 0, {50, 10}, 1});
        QVERIFY(!preview.GetTemperatureData(data, 960, 540, .5F, .95F));
        preview.SetParam(m_site->FindCamera("warm"));
        QVERIFY(preview.StartPreview(pane.winId(), 0, 0, false));
        QTRY_VERIFY(preview.GetStateFlag());
        QVERIFY(!preview.GetTemperatureData(data, 960, 540, .5F, .95F)); // a rule covers everything
        preview.SetParam(m_site->FindCamera("plain"));
        QVERIFY(preview.StartPreview(pane.winId(), 0, 0, false));
        QVERIFY(!preview.OpenShowRegion());
    }

    void streamedRules()
    {
        // The callback is a plain function pointer, so its lambda can't capture and has to reach
        // these as statics. They are reset because statics outlast a run of the test.
        static std::atomic<int> first, last, calls; // sizes of the blocks
        first = last = calls = 0;
        QLabel pane;
        pane.show();
        Livecast::CPreviewICamera preview;
        preview.SetParam(m_site->FindCamera("warm"));
        QVERIFY(preview.StartPreview(pane.winId(), 0, 0, false));
        const int port = preview.GetPlayPort();
        m_site->Change<Thermometry>("warm", [](Thermometry& kept) { kept.ruleBlocks = {std::string(100, '\xFF')}; });
        // The first call writes first and later ones write last. The 100 bytes put in above must
        // arrive once, followed by regular blocks of 8540.
        QVERIFY(preview.RegisterThermometricDataFun(
            port, [](int, AdditionDataInfo* data, void*) { (calls++ ? last : first) = data->size; }, nullptr));
        QTRY_COMPARE(last.load(), 8540);
        QCOMPARE(first.load(), 100);
        QVERIFY(preview.RegisterThermometricDataFun(port, nullptr, nullptr));
        // Read after the callback was removed, so one more call within the next half second shows
        // as a difference.
        const int before = calls;
        QTest::qWait(500);
        QCOMPARE(calls.load(), before);
    }

    void recordedPictures()
    {
        const int64_t noon = 1767268800; // 2026-01-01 12:00 UTC
        // Declared before the player, which gets its address, and so destroyed after it.
        Rewindo::CDVRContinuousFile file(0, "1", 1, noon, noon + 3600, 0);
        QLabel pane;
        pane.resize(960, 540);
        pane.setUpdatesEnabled(false);
        pane.show();
        Rewindo::CPlaybackCamera player(false);
        const auto show = [&](const char* camera) { // its first picture, which stays
            Rewindo::PlaybackParam param;
            param.startTime = noon;
            player.SetParams(pane.winId(), m_site->FindCamera(camera), {&file});
            return player.StartSequencePlayback(param, true) && player.Pause(true)
                && QTest::qWaitFor([&] { return player.GetOSDTime() > 0 && !player.IsAbortToPlayback(); });
        };
        const auto picture = [&pane] { return pane.screen()->grabWindow(pane.winId()).toImage(); };

        Mediora::TemperatureData data;
        QVERIFY(!player.GetTemperatureData(data, 960, 540, .5F, .5F));
        QVERIFY(show("free"));
        QPoint glow;
        // Seeks onwards in steps of 5 seconds until somebody glows. The check of second fails the
        // test before a seek could reach the end of the hour.
        for (int second = 5; (glow = findGlow(picture())).isNull(); second += 5) {
            QVERIFY(second < 3600 && player.SetPlaybackTime(noon + second, false, false));
            QTRY_VERIFY(!player.IsAbortToPlayback());
        }
        QVERIFY(player.GetTemperatureData(data, 960, 540, float(glow.x()) / 960, float(glow.y()) / 540));
        QVERIFY2(data.current > 28 && data.current < 39, qPrintable(QString::number(double(data.current))));

        static std::atomic<int> rules, calls;
        rules = calls = 0;
        const auto take = [](int, AdditionDataInfo* block, void*) {
            // Byte 71 is the number of rules, as in ruleBlock; -1 marks a block of the wrong size.
            rules = block->size == 8540 ? block->data[71] : -1;
            ++calls;
        };
        QVERIFY(show("warm"));
        // The second rule is a line at 500 thousandths of the height, which is row 270 of 540, and
        // it runs across column 100.
        const auto showsLine = [&] { return picture().pixelColor(100, 270) == Qt::white; };
        QVERIFY(!showsLine());
        QVERIFY(player.OpenShowRegion());
        QTRY_VERIFY(showsLine());
        QVERIFY(player.ReisterPlaybackThermometricDataFun(player.GetPort(), take, nullptr));
        QTRY_COMPARE(rules.load(), 3); // of a picture that stands still, too
        QVERIFY(player.Pause(false));
        QTRY_VERIFY(calls > 2);
        QVERIFY(player.ReisterPlaybackThermometricDataFun(player.GetPort(), nullptr, nullptr));
        const int before = calls;
        QVERIFY(player.CloseShowRegion());
        QTRY_VERIFY(!showsLine());
        QCOMPARE(calls.load(), before);
        QVERIFY(show("plain"));
        QVERIFY(!player.OpenShowRegion());
    }

    // Points get the lowest free number, and the camera keeps three. A fourth is refused with 3006
    // until point 1 is deleted; the next one then takes number 1 but is listed last, as "2 3 1".
    void measuringPoints()
    {
        QCOMPARE(addPoint(.5F, .5F, 1), 23U); // not a thermal camera
        QCOMPARE(addPoint(.1F, .1F), 0U);
        QCOMPARE(addPoint(.5F, .9F), 0U);
        {
            Records records, others;
            QTRY_COMPARE(records.Last(), QString("1 2"));
            QCOMPARE(addPoint(.2F, .9F), 0U);
            QCOMPARE(addPoint(.3F, .9F), 3006U);
            QCOMPARE(Fundo::Error::GetLastError().code, 3006);
            QVERIFY(deletePoint(1));
            QVERIFY(!deletePoint(1));
            QTRY_COMPARE(records.Last(), QString("2 3"));
            QCOMPARE(addPoint(.3F, .9F), 0U);
            QTRY_COMPARE(others.Last(), QString("2 3 1"));

            m_site->Change<Thermometry>("warm", [](Thermometry& kept) { kept.pointRecords = {"short"}; });
            // Either stream may pick up the short record, so both are looked at.
            QTRY_VERIFY(records.Last() == "5 bytes" || others.Last() == "5 bytes");
            records.isStoppedByCall = true; // from inside the call, which must not wait for itself
            // Stopping fails once the handle has been closed. The other stream must go on
            // regardless.
            QTRY_VERIFY(!NET_DVR_StopRemoteConfig(records.handle));
            QTRY_COMPARE(others.Last(), QString("2 3 1"));
        }
        QTRY_VERIFY(m_site->Get<Thermometry>("warm").points.empty()); // they went with the last stream
        Records records;
        QTRY_COMPARE(records.Last(), QString("none"));
        // The temporary lives until the end of the line. With -1 its destructor makes no call, so
        // below the last error is still that of the failed start.
        QCOMPARE(Records(1).handle, -1);
        m_site->AddFault({"NET_DVR_StartRemoteConfig", "recorder", 0, {50, 10}, 1});
        QCOMPARE(Records().handle, -1);
        QCOMPARE(NET_DVR_GetLastError(), 10U);
    }

    void silencedDetector()
    {
        const auto sound = [this] {
            m_site->Change<Thermometry>("warm", [](Thermometry& kept) { kept.isSounding = true; });
        };
        const auto silence = [this](const char* command, int channel) {
            Featurix::JsonStatus status;
            Featurix::DetectorSilence request;
            request.command = command;
            uint32_t error = 0;
            Featurix::JsonConfigApp::SetDetectorSilence(status, request, error, GetLogin(), 1, channel);
            return QString("%1 %2").arg(error).arg(m_site->Get<Thermometry>("warm").isSounding ? "sounds" : "silent");
        };
        sound();
        QCOMPARE(silence("other", 2), QString("17 sounds"));
        // Channel 3 is another camera, so the request succeeds but the warm one goes on sounding.
        QCOMPARE(silence("clearAlarm", 3), QString("0 sounds"));
        QCOMPARE(silence("clearAlarm", 2), QString("0 silent"));
        // Sounds again, or the check for channel -1 would pass on the silence left by the previous
        // request.
        sound();
        QCOMPARE(silence("clearAlarm", -1), QString("0 silent"));
    }
};

QTEST_MAIN(ThermometryTest)
#include "ThermometryTest.moc"
