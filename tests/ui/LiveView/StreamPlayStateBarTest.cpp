/*
 * Checks the small state icons over a live picture: which of them show, and how large they are.
 * The first test takes one bar through a list of steps and after each compares its visible labels
 * and its place in the parent. The steps build on each other, so their order matters. The second
 * test activates three alarm badges, resizes them in both modes and switches them off again.
 */
#include "ui/LiveView/StreamPlayStateBar.h"
#include "ui/LiveView/StreamAlarmStateBar.h"
#include <QLabel>
#include <QTest>

class StreamPlayStateBarTest : public QObject {
    Q_OBJECT

    using Bar = CStreamPlayStateBar;

    static QString shown(const Bar& bar) // what it shows from left to right, or that it is hidden
    {
        if (!bar.isVisible()) return "hidden";
        QString text;
        // A picture has no text, so the label's object name without its prefix stands for it; the
        // speed label adds its text behind.
        for (const QLabel* label : bar.findChildren<QLabel*>())
            if (label->isVisible()) text += label->objectName().remove("m_pLab") + label->text() + " ";
        return text.trimmed();
    }

private slots:
    void whatRunsIsShown()
    {
        // Each picture takes 24 of the width and the speed 32, so three pictures with a speed make
        // 104. Speeds are powers of two: -4 reads 1/16x, 0 reads 1x, and 5 shows none. A state
        // added while the bar is disabled appears once it is enabled.
        const struct {
            std::function<void(Bar&)> act;
            QString shown;
            int width;
        } cases[] = {
            {[](Bar& bar) { bar.SetPlaybackSpeed(2); }, "hidden", 0},
            {[](Bar& bar) { bar.AddState(Bar::Sound); }, "VoiceState", 24},
            {[](Bar& bar) { bar.AddState(Bar::ManualRecord); }, "RecordState VoiceState", 48},
            {[](Bar& bar) { bar.AddState(Bar::Playback); }, "RecordState VoiceState PlaybackState", 72},
            {[](Bar& bar) { bar.SetPlaybackSpeed(-4); }, "RecordState VoiceState PlaybackState PlaybackSpeed1/16x",
                104},
            {[](Bar& bar) { bar.SetPlaybackSpeed(5); }, "RecordState VoiceState PlaybackState", 72},
            {[](Bar& bar) { bar.SetPlaybackSpeed(0); }, "RecordState VoiceState PlaybackState PlaybackSpeed1x", 104},
            {[](Bar& bar) { bar.RemoveState(Bar::Playback); }, "RecordState VoiceState", 48},
            {[](Bar& bar) { bar.SetBarEnabled(false); }, "hidden", 0},
            {[](Bar& bar) { bar.AddState(Bar::Talk); }, "hidden", 0},
            {[](Bar& bar) { bar.SetBarEnabled(true); }, "RecordState TalkState VoiceState", 72},
            {[](Bar& bar) { bar.ClearStates(); }, "hidden", 0},
            {[](Bar& bar) { bar.AddState(3); }, "", 0}, // a state without a picture
            {[](Bar& bar) { bar.RemoveState(3); }, "hidden", 0},
        };
        QWidget window;
        window.resize(400, 300);
        window.show();
        Bar bar(1, &window, 0);
        bar.SetRightMargin(25);
        for (const auto& c : cases) {
            c.act(bar);
            QCOMPARE(shown(bar), c.shown);
            // The margin of 25 and one more pixel stay free on the right: a width of 24 begins at
            // 350. A width of 0 skips this check.
            if (c.width) QCOMPARE(bar.geometry(), QRect(400 - 26 - c.width, 1, c.width, 24));
        }
    }

    void badgesTellOneThingEach()
    {
        CStreamAlarmStateBar alarm(nullptr);
        CStreamAudioAlarmStateBar siren(nullptr);
        CStreamLightAlarmStateBar light(nullptr);
        const CStreamDeviceChannelRecordStateBar record(nullptr);
        QCOMPARE(record.toolTip(), QString("Recording"));
        alarm.SetAlarm(3, "Motion");
        siren.SetAlarmActive(true);
        light.SetAlarmActive(true);
        for (MarkWindow* badge : std::initializer_list<MarkWindow*>{&alarm, &siren, &light}) {
            badge->SetIconSize(24, true);
            QVERIFY(badge->width() > 24 && !badge->toolTip().isEmpty());
            QVERIFY(!badge->grab().hasAlphaChannel()); // it would be darker where nobody blends windows
            // With false the badge is exactly the square asked for; with true it is wider than its
            // icon.
            badge->SetIconSize(15, false);
            QCOMPARE(badge->size(), QSize(15, 15));
        }
        alarm.SetAlarm(3, false, {});
        siren.SetAlarmActive(false);
        light.SetAlarmActive(false);
        QVERIFY(!alarm.IsAnyActive() && !siren.IsAnyActive() && !light.IsAnyActive());
    }
};

QTEST_MAIN(StreamPlayStateBarTest)
#include "StreamPlayStateBarTest.moc"
