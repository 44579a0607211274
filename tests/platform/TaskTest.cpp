/*
 * Runs analysis tasks through live preview, recording search, playback and the logic tree, against
 * a small hall that init loads afresh before each test. Notices reach the tests through observers
 * that collect names under a mutex, and the tests poll for the outcome because pictures and search
 * results come some time after the call that asks for them. A played picture is traced back to its
 * camera through the port it plays on. The observers are locals, so the tests unregister them
 * before they go out of scope.
 */
#include "KestGUIToolkit/ItemDataRole.h"
#include "Livecast/PlayPort.h"
#include "Panelstore/LogicModel.h"
#include "Rewindo/Playback.h"
#include "Rewindo/Search.h"
#include "Support/LoadSite.h"
#include "Support/PreviewNotices.h"
#include <QLabel>
#include <QTest>

static const int64_t noon = 1767268800; // 2026-01-01 12:00 UTC

template <class Observer> struct Names : Observer { // whom the notices tell of
    void Add(const TaskDownloadFileRecord& task, const std::string& other)
    {
        std::lock_guard lock(mutex);
        names.insert(QString::fromStdString(task.name + '/' + other));
    }
    QStringList Get() const
    {
        std::lock_guard lock(mutex);
        return names.values();
    }
    mutable std::mutex mutex;
    // A set keeps one entry for a pair however many notices carry it, which lets recordedPictures
    // expect exactly one name from each observer.
    QSet<QString> names;
};
struct SearchNames : Names<Rewindo::CSearchObserver> {
    void UpdateSearchState(const Param& param) override
    {
        Add(param.taskRecord, param.record.name);
        // Set after Add, so a test that sees true also finds the name in the set. A later notice
        // with another state turns it back to false.
        hasFound = param.state == 3;
    }
    std::atomic<bool> hasFound{false};
};
struct PlaybackNames : Names<Rewindo::CPlaybackObserver> {
    void UpdatePlaybackState(const Param& param) override { Add(param.taskRecord, param.record.name); }
};

class TaskTest : public QObject { // analysis tasks, and what access devices have recorded
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    QLabel m_window;

    template <class Element> Element* Find(const char* id) const
    {
        return dynamic_cast<Element*>(m_site->FindElement(id));
    }
    // An unknown port gives an empty string, so a comparison with a camera ID fails instead of
    // reading through null.
    static QString SeenThrough(int port) // the camera
    {
        const auto played = Livecast::PlayPort::Find(port);
        return played ? QString::fromStdString(played->cameraID) : QString();
    }

private slots:
    void init()
    {
        // The stairs have two recordings of 30 seconds, noon to noon + 30 and noon + 60 to noon +
        // 90. playedByTime relies on the gap between them. Whatever text LoadHall returns fails
        // the test here.
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Door"}, {"id": "stairs", "name": "Stairs", "recordings": {"list": [
                                 {"begin": 1767268800, "end": 1767268830}, {"begin": 1767268860, "end": 1767268890}]}},
                             {"id": "count", "name": "Counting", "analyses": "door"},
                             {"id": "count-2", "name": "Counting upstairs", "analyses": "stairs", "task": "count"})"),
            QString());
        m_window.resize(320, 180);
        m_window.show();
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void livePictures()
    {
        Livecast::CPreviewITask preview;
        Notices notices(preview);
        preview.RegisterObserver(&notices);
        auto* task = Find<kest7310::ITask>("count");
        preview.SetParam(task);
        QVERIFY(preview.StartPreview(m_window.winId(), 100, 0, false));
        QTRY_COMPARE(notices.Text(), QString("0 13 9 17"));
        QCOMPARE(SeenThrough(preview.GetPlayPort()), QString("door"));
        // The task stays count while the picture moves to the camera that count-2 analyses: door
        // before, stairs after.
        preview.SetParamWithAnalyzeChannel(task, Find<kest7310::IAnalyzeChannel>("count-2"));
        QVERIFY(preview.StartPreview(m_window.winId(), 100, 0, false));
        QCOMPARE(SeenThrough(preview.GetPlayPort()), QString("stairs"));
        QCOMPARE(preview.GetPreviewTask(), task);
        preview.AsyncUnregisterObserver(&notices);
    }

    void recordedPictures()
    {
        auto* task = Find<kest7310::ITask>("count");
        const int64_t now = QDateTime::currentSecsSinceEpoch();
        Rewindo::CSearchFileTask search;
        SearchNames found;
        search.RegisterObserver(&found);
        QVERIFY(search.SearchRecordFiles({task, now - 3600, now}));
        QTRY_VERIFY(found.hasFound);
        Rewindo::PlaybackFiles files;
        QVERIFY(search.GetFiles(files) && !files.empty());

        Rewindo::CPlaybackTask player(true);
        PlaybackNames played;
        player.RegisterObserver(&played);
        QVERIFY(player.SetParams(m_window.winId(), task, files));
        Rewindo::PlaybackParam param;
        param.startTime = files.front()->GetFileBegTime();
        QVERIFY(player.StartSequencePlayback(param, true));
        QTRY_VERIFY(player.GetOSDTime() >= param.startTime);
        QCOMPARE(SeenThrough(player.GetPort()), QString("door"));
        player.AsyncUnregisterObserver(&played);
        search.AsyncUnregisterObserver(&found);
        // Both names end in the slash because the record's own name is empty.
        QCOMPARE(found.Get() + played.Get(), QStringList({"Counting/", "Counting/"}));
    }

    void playedByTime()
    {
        Rewindo::CAccessDevicePlaybackCamera player;
        const auto start = [&](int begin, int end) {
            return player.startPlaybackForAccessDeviceByTime(
                m_site->FindCamera("stairs"), noon + begin, noon + end, m_window.winId());
        };
        // 30 to 60 is exactly the gap, so the start is refused and the time stays -1. 29 to 61
        // reaches one second into both recordings, and the time gets to noon + 60.
        QVERIFY(!start(30, 60)); // nothing was recorded
        QCOMPARE(player.getPlayOSDTime(), int64_t(-1));
        QVERIFY(start(29, 61));
        QTRY_COMPARE(player.getPlayOSDTime(), noon + 60); // behind the gap
        player.stopPlaybackForAccessDevice();
    }

    void theTreeHasThemOnRequest()
    {
        Panelstore::LogicNodeParam param;
        param.options[param.Cameras] = param.options[param.Tasks] = true;
        const Panelstore::CLogicModel tree(param, nullptr, nullptr, {});
        // Two cameras and two tasks make the four rows.
        QCOMPARE(tree.rowCount(tree.index(0, 0)), 4);
        QCOMPARE(tree.GetElementIndexByElementID("count-2").data(KestGUIToolkit::NodeTypeRole).toInt(),
            int(KestGUIToolkit::TaskNode));
    }
};

QTEST_MAIN(TaskTest)
#include "TaskTest.moc"
