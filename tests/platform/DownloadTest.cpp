// The downloaders of the host, alone and under a pool of workers that treats them as a download engine does.
#include "JSONStruct/Download/DownloadCentre.h"
#include "Mediora/Film.h"
#include "Rewindo/Downloader.h"
#include "Rewindo/PictureDownloader.h"
#include "Rewindo/Search.h"
#include "Site/OpenStream.h"
#include "Site/Recordings.h"
#include "Support/FullDisk.h"
#include "Support/Heard.h"
#include "Support/Hidden.h"
#include "Support/LastError.h"
#include "Support/LoadSite.h"
#include <QTemporaryDir>
#include <QTest>
#include <condition_variable>
#include <deque>
#include <random>
#include <thread>

// Lets a fault be a column of the test data, which Qt keeps as a QVariant.
Q_DECLARE_METATYPE(site::Fault)

static const int64_t noon = 1800000000; // of some day

// One observer for three kinds of downloaders. States are gathered as text in the order they come,
// so a download that goes well reads "2 3 5" and a failed one "2 6(50,7)".
struct Notices : Rewindo::CDownloaderObserver,
                 Rewindo::CTaskDownloaderObserver,
                 Rewindo::CPictureDownloaderObserver,
                 Heard {
    template <class Param> void Tell(const Param& param)
    {
        if (param.state != 1) Add(param.state, param.error); // of 1 there are as many as the time allows
    }
    void UpdateDownloadState(const Rewindo::CDownloaderObserver::Param& param) override { Tell(param); }
    void UpdateDownloadState(const Rewindo::CTaskDownloaderObserver::Param& param) override { Tell(param); }
    void UpdateDownloadState(const Rewindo::CPictureDownloaderObserver::Param& param) override { Tell(param); }
};

struct Download { // of the first camera, as a task of the engine makes it
    // The record covers exactly the given seconds from noon. The observer stays registered for the
    // whole life of the object, so the notices of several starts add up in one text.
    explicit Download(const std::string& name, int seconds = 4) : name(name), file(0, "", 1, noon, noon + seconds, 0)
    {
        downloader.RegisterObserver(&notices);
    }
    // Runs before the members are destroyed, so the downloader does not keep the address of
    // notices that are going away.
    ~Download() { downloader.SyncUnregisterObserver(&notices); }
    // May be called again after a stop or a failure, and then goes on with what has been fetched.
    // False means that the start was refused and the reason is in lastError().
    bool Start()
    {
        // The range asked for is wider than the record on both sides; what is fetched is still
        // bounded by the record.
        return downloader.SetParams(site::Site::Instance()->FindCamera("door"), false, format, nullptr, false)
            && downloader.StartDownloadByTime({&file}, noon - 100, noon + 100, name, sound, "");
    }
    QString Result() // once it has ended
    {
        // Handles events while it waits. "hangs" matches none of the expected texts, so a download
        // that does not end within a minute fails the comparison.
        return QTest::qWaitFor([this] { return !downloader.IsDownload(); }, 60000) ? notices.Text() : "hangs";
    }
    std::string Path() const { return downloader.GetLastDownloadFileInfo().path; }

    const std::string name;
    Rewindo::CDVRContinuousFile file;
    kest7310::IAudioInput* sound = nullptr;
    int format = 0;
    Notices notices;
    Rewindo::CDownloaderCamera downloader;
};

// A file that cannot be read gives the same empty array as an empty one, so callers that compare
// two files first make sure that one of them has content.
static QByteArray Read(const std::string& path)
{
    QFile file(QString::fromStdString(path));
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}
// An MP4 file starts with a box whose type "ftyp" follows a size of four bytes. The "moov" box
// holds the index, without which the file cannot be played.
static bool IsMp4(const QByteArray& bytes) { return bytes.mid(4, 4) == "ftyp" && bytes.contains("moov"); }

class Pool { // sixteen workers; each starts a download and watches it until it has ended
public:
    // The flag is set by the thread that pauses and read by the worker, and the count is changed
    // by workers, hence the atomics.
    struct Task : Download {
        using Download::Download;
        std::atomic<bool> isStopped{false};
        std::atomic<int> workers{0};
    };
    explicit Pool(int count)
    {
        for (int i = 0; i < count; ++i) m_workers.emplace_back([this] { Work(); });
    }
    // The flag is set under the mutex so that a worker about to sleep cannot miss it. Tasks still
    // waiting are dropped, but a worker in the middle of a download finishes or stops that one
    // before it looks at the flag.
    ~Pool()
    {
        {
            std::lock_guard lock(m_mutex);
            m_isStopping = true;
        }
        m_isChanged.notify_all();
        for (std::thread& worker : m_workers) worker.join();
    }
    void Add(const std::shared_ptr<Task>& task)
    {
        std::lock_guard lock(m_mutex);
        // A task that waits or runs is not queued twice, so Add may be repeated freely. It also
        // means that adding a task whose worker is just winding down has no effect and must be
        // tried again later.
        if (m_running.count(task.get()) || std::find(m_waiting.begin(), m_waiting.end(), task) != m_waiting.end())
            return;
        m_waiting.push_back(task);
        m_isChanged.notify_one();
    }
    void Pause(const std::shared_ptr<Task>& task)
    {
        {
            std::lock_guard lock(m_mutex);
            m_waiting.erase(std::remove(m_waiting.begin(), m_waiting.end(), task), m_waiting.end());
        }
        // The flag goes first: if the worker has not yet got through Start, the stop below may
        // find nothing to stop, and the worker then sees the flag and stops the download itself.
        task->isStopped = true;
        task->downloader.StopDownload(false, 4, 0);
    }
    bool IsIdle()
    {
        // A task moves from waiting to running under one hold of the mutex, so it cannot be missed
        // between the two.
        std::lock_guard lock(m_mutex);
        return m_waiting.empty() && m_running.empty();
    }
    // Set if two workers ever hold the same task at once, and checked at the end of the test.
    std::atomic<bool> hasSharedTask{false};

private:
    void Work()
    {
        // The mutex is held except while a download is under way, so that the workers really run
        // side by side.
        std::unique_lock lock(m_mutex);
        while (true) {
            m_isChanged.wait(lock, [this] { return m_isStopping || !m_waiting.empty(); });
            if (m_isStopping) return;
            // A pointer of its own keeps the task alive even if the test replaces it in its list
            // meanwhile.
            const std::shared_ptr<Task> task = m_waiting.front();
            m_waiting.pop_front();
            m_running.insert(task.get());
            // Cleared before the mutex is released. A pause that no longer finds the task in the
            // queue sets the flag after this, so its wish is not lost.
            task->isStopped = false;
            lock.unlock();
            if (++task->workers > 1) hasSharedTask = true;
            // Looks every 10 ms and leaves when the file is complete, the task is paused or the
            // download has ended by itself, as it does on an error.
            if (task->Start())
                while (
                    task->downloader.GetTotalDownloadPos() < 100 && !task->isStopped && task->downloader.IsDownload())
                    std::this_thread::sleep_for(std::chrono::milliseconds(10));
            if (task->isStopped) task->downloader.StopDownload(false, 4, 0); // it may have started just after the pause
            --task->workers;
            lock.lock();
            // From here the task may be queued again, so this comes after its download has been
            // stopped.
            m_running.erase(task.get());
        }
    }

    // Guards the queue, the set of running tasks and the flag for stopping.
    std::mutex m_mutex;
    std::condition_variable m_isChanged;
    std::deque<std::shared_ptr<Task>> m_waiting;
    // Plain pointers are enough, because the worker holds a shared pointer for as long as its
    // entry is in the set.
    std::set<Task*> m_running;
    bool m_isStopping = false;
    // Last of the members, so that what the threads use exists before the constructor starts them.
    std::vector<std::thread> m_workers;
};

class DownloadTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // A new folder for each test; replacing the pointer deletes the former folder with its files.
    std::unique_ptr<QTemporaryDir> m_folder;

    // Leaves out names that begin with a dot, such as those of unfinished downloads, unless
    // QDir::Hidden is passed.
    QStringList files(QDir::Filters hidden = {}) const
    {
        return QDir(m_folder->path()).entryList(QDir::Files | hidden, QDir::Name);
    }

private slots:
    void init()
    {
        m_folder = std::make_unique<QTemporaryDir>();
        // The recorder has 16 streams, as many as the pool below has workers. "desk" gives the
        // sound to "door", and "count" is a task that works on its picture.
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder", "recorder": {"streams": 16}}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Main hall", "deviceID": "recorder"},
                           {"id": "desk", "name": "Desk microphone", "deviceID": "recorder", "hears": "door"},
                           {"id": "count", "name": "Counting", "deviceID": "recorder", "analyses": "door"}
                       ]}],
                       "settings": {"downloadPatience": 1}})"),
            QString());
        // Set after loading, since the path is only known at run time.
        m_site->SetSetting("downloadFolder", m_folder->path());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    // Whatever happens on the way, the file is the same, and nothing is fetched twice.
    void interruptedDownloads()
    {
        const int seconds = 8; // enough to strike all faults
        // The undisturbed download whose bytes the other two must match.
        Download quiet("quiet", seconds);
        QVERIFY(quiet.Start());
        QCOMPARE(quiet.Result(), QString("2 3 5"));
        const QByteArray expected = Read(quiet.Path());
        QVERIFY(IsMp4(expected));
        const int64_t sent = m_site->Get<site::Recorder>("recorder").sent;
        QCOMPARE(sent, seconds);

        // More than init sets, as the faults here are to be survived and must not end the
        // download.
        m_site->SetSetting("downloadPatience", 30);
        for (int i = 0; i < 4; ++i) {
            // For i from 0 to 3 this makes 1, 2, 3 and 1 good calls, each run followed by one that
            // fails, so connections break at differing distances.
            m_site->AddFault({"Download", "door", 0, {}, 1 + i % 3}); // so many calls go well
            m_site->AddFault({"Download", "door", 0, {50, 10}, 1});
        }
        Download broken("broken", seconds);
        QVERIFY(broken.Start());
        QCOMPARE(broken.Result(), QString("2 3 5"));
        QCOMPARE(Read(broken.Path()), expected);
        // The count adds up over downloads. Twice the first value means that the broken one
        // fetched its 8 seconds once, despite four failures.
        QCOMPARE(m_site->Get<site::Recorder>("recorder").sent, 2 * sent);

        QCOMPARE(idleFaults(), QString());
        Download paused("paused", seconds);
        for (int i = 0; i < 5; ++i) {
            QVERIFY(paused.Start());
            // The waits grow from 20 to 140 ms, so the stops fall at different stages of the
            // download.
            QTest::qWait(20 + 30 * i);
            // It may have ended by itself during the wait, and then there is no unfinished file to
            // look for.
            if (paused.downloader.IsDownload()) {
                paused.downloader.StopDownload(false, 4, 0);
                // After a stop the data stays under the hidden name, and the final name is not
                // taken yet.
                QCOMPARE(files(QDir::Hidden).filter("paused"), QStringList(".paused.mp4.part"));
            }
            if (paused.downloader.GetTotalDownloadPos() == 100) break;
        }
        if (paused.downloader.GetTotalDownloadPos() < 100) QVERIFY(paused.Start());
        // The notices of the earlier rounds come before, and how many there are depends on the
        // timing, so only the end is compared.
        QVERIFY(paused.Result().endsWith("2 3 5"));
        QCOMPARE(Read(paused.Path()), expected);
    }

    void asTheListTellsIt()
    {
        const int seconds = 10;
        const int64_t begin = 1700000000;                                            // of the past
        m_site->Change<site::Recordings>("door", [=](site::Recordings& recordings) { // an alarm lies within
            // The alarm covers seconds 4 to 6 of a record of 10. A size that counted both would
            // stand for 12 seconds and miss the bound of 3 percent further down.
            recordings.list = {{begin, begin + seconds, 0}, {begin + 4, begin + 6, 2}};
        });
        Rewindo::CSearchFileCamera list;
        QVERIFY(list.SearchRecordFiles({m_site->FindCamera("door"), begin, begin + seconds}));
        Rewindo::PlaybackFiles files;
        // The search goes on after the call has returned, so the list is asked until it is there.
        QTRY_VERIFY(list.GetFiles(files) && files.size() == 2);
        Download whole("whole", seconds);
        const int64_t told = int64_t(list.CalculateTotalSizeByTime(begin, begin + seconds));
        QVERIFY(whole.Start());
        QTRY_VERIFY(whole.downloader.GetTotalDownloadPos() > 20); // and it stays so until the file is complete
        // While the download runs, its total is the estimate of the list, so the user sees the
        // same size in both places.
        QCOMPARE(int64_t(whole.downloader.GetTotalFileSize()), told);
        QCOMPARE(whole.Result(), QString("2 3 5"));
        // Now the total is that of the finished file, and the estimate may be off by less than 3
        // percent.
        const double isTrue = double(whole.downloader.GetTotalFileSize()) / double(told);
        QVERIFY2(qAbs(isTrue - 1) < .03, qPrintable(QString::number(isTrue)));
        QCOMPARE(Mediora::FilmLibrary::Instance().Read(whole.Path())->ReadPicture().size(), QSize(1920, 1080));
    }

    // Each row runs failures() once, with init and cleanup around it. "refused" is expected when
    // the start itself fails; the others start and report state 6 with the error.
    void failures_data()
    {
        QTest::addColumn<site::Fault>("fault");
        QTest::addColumn<QString>("notices");
        QTest::newRow("refused") << site::Fault{"StartDownload", "door", 0, {50, 23}, 1} << "refused 50 23";
        QTest::newRow("no connection") << site::Fault{"Download", "door", 0, {50, 7}, 1} << "2 6(50,7)";
        QTest::newRow("lost for good") << site::Fault{"Download", "door", 0, {50, 10}, -1} << "2 6(50,10)";
    }
    void failures()
    {
        QFETCH(site::Fault, fault);
        // The lasting fault is to strike midway, so two good calls are queued ahead of it.
        if (fault.times < 0) m_site->AddFault({fault.call, fault.target, 0, {}, 2}); // at first it goes well
        m_site->AddFault(fault);
        Download download("name");
        QTEST(download.Start() ? download.Result() : "refused " + lastError(), "notices");
        // Hidden files are not asked for here: nothing may appear under a name the user sees,
        // though fetched data may be kept.
        QCOMPARE(files(), QStringList());

        // The lasting fault would strike again, so the start below can only go well because this
        // call has cleared it.
        QCOMPARE(idleFaults(), QString()); // "continue"
        QVERIFY(download.Start());
        QVERIFY(download.Result().endsWith("2 3 5"));
        // Hidden files are included this time, so the unfinished file must be gone as well.
        QCOMPARE(files(QDir::Hidden), QStringList("name.mp4"));
    }

    void aFullDiskAndTooFewStreams()
    {
        m_site->SetSetting("diskFull", true);
        Download download("name");
        QVERIFY(download.Start());
        QCOMPARE(download.Result(), QString("2 6(4,112)"));
        m_site->SetSetting("diskFull", false);

        m_site->Change<site::Recorder>("recorder", [](site::Recorder& recorder) { recorder.streams = 1; });
        // Takes the one stream that is left and holds it until the end of the test, so the
        // download finds none free.
        const site::OpenStream playing("recorder");
        QVERIFY(download.Start());
        // The first two notices are those of the full disk, as the same object is started twice.
        QCOMPARE(download.Result(), QString("2 6(4,112) 2 6(50,5)"));
    }

    void aFullDiskWhenAllIsFetched() // and becomes an AVI file, which is larger
    {
        Download first("first", 2), second("second", 2);
        first.format = second.format = 1;
        QVERIFY(first.Start());
        QCOMPARE(first.Result(), QString("2 3 5"));
        {
            // One byte less than the finished file needs, so that fetching succeeds and writing
            // the AVI file fails. The limit ends with this block, before the next start.
            const FullDisk full(rlim_t(Read(first.Path()).size()) - 1);
            QVERIFY(second.Start());
            QCOMPARE(second.Result(), QString("2 6(4,112)"));
        }
        QVERIFY(second.Start());
        QCOMPARE(second.Result(), QString("2 6(4,112) 2 3 5"));
        // Two downloads of 2 seconds each: the second start only made the file again from what was
        // there.
        QCOMPARE(m_site->Get<site::Recorder>("recorder").sent, 4); // nothing is fetched again
        QVERIFY(Read(second.Path()) == Read(first.Path()));
    }

    void theSameName()
    {
        Download first("name", 1), second("name", 1), third("name", 1);
        // Both are under way before either is awaited, so they compete for the same name.
        for (Download* download : {&first, &second}) QVERIFY(download->Start());
        for (Download* download : {&first, &second}) QCOMPARE(download->Result(), QString("2 3 5"));
        QVERIFY(third.Start());
        QCOMPARE(third.Result(), QString("2 3 5"));
        // Sorted by name, and a hyphen comes before a dot, hence the numbered files first.
        QCOMPARE(files(QDir::Hidden), QStringList({"name-1.mp4", "name-2.mp4", "name.mp4"}));

        Download late("late", 1);
        QVERIFY(late.Start());
        // The file of somebody else must appear after the start and before the end. The download
        // then has to see that the name is taken when it finishes, not only when it begins.
        QTRY_VERIFY(files(QDir::Hidden).contains(".late.mp4.part"));
        QVERIFY(QFile::copy(QString::fromStdString(third.Path()), m_folder->filePath("late.mp4"))); // by somebody else
        QCOMPARE(late.Result(), QString("2 3 5"));
        QCOMPARE(QString::fromStdString(late.Path()), m_folder->filePath("late-1.mp4"));
    }

    void soundAndTasks()
    {
        auto* microphone = dynamic_cast<kest7310::IAudioInput*>(m_site->FindElement("desk"));
        Download both("both", 2);
        both.sound = microphone;
        QVERIFY(both.Start());
        // With sound, 7 and 8 are added: picture and sound are fetched first and then joined into
        // one file.
        QCOMPARE(both.Result(), QString("2 7 8 3 5"));
        // "avc1" and "mp4a" are the names under which an MP4 file lists H.264 video and AAC sound.
        QVERIFY(Read(both.Path()).contains("mp4a") && Read(both.Path()).contains("avc1"));

        Rewindo::CAudioContinuousFile file(0, "", 1, noon, noon + 3, 0);
        Notices notices;
        Rewindo::CDownloaderAudio audio;
        audio.RegisterObserver(&notices);
        QVERIFY(audio.SetAudioDownloadParams(microphone));
        QVERIFY(audio.StartDownloadByTime({&file}, noon, noon + 3, "sound", nullptr, ""));
        QTRY_COMPARE(notices.Text(), QString("2 3 5"));
        // A WAV header of 44 bytes and 3 seconds of 16000 samples with 2 bytes each: 44 + 96000 =
        // 96044.
        QCOMPARE(audio.GetTotalFileSize(), int64_t(44 + 3 * 16000 * 2));

        Rewindo::CTaskVideoDownloader video;
        Notices taskNotices;
        video.RegisterObserver(&taskNotices);
        QVERIFY(video.SetParams(dynamic_cast<kest7310::ITask*>(m_site->FindElement("count"))));
        // The record is 3 seconds long, but only its first second is asked for.
        QVERIFY(video.StartDownloadByTime({&file}, noon, noon + 1, "task"));
        QTRY_COMPARE(taskNotices.Text(), QString("2 3 5"));
        QVERIFY(IsMp4(Read(video.GetDownloadPath())));
        QCOMPARE(files(QDir::Hidden), QStringList({"both.mp4", "sound.wav", "task.mp4"}));
    }

    void whatTheMaskHides() // stays hidden, whatever is fetched
    {
        // The round without a mask comes first and shows that isHidden can tell the difference;
        // otherwise the second round would prove little.
        for (const bool isMasked : {false, true}) {
            m_site->Change<site::Recordings>("door", [=](site::Recordings& recordings) {
                if (isMasked) recordings.mask = {0, 0, 1, 1};
            });
            Download silent("silent", 1), both("both", 1);
            both.sound = dynamic_cast<kest7310::IAudioInput*>(m_site->FindElement("desk"));
            for (Download* download : {&silent, &both}) {
                QVERIFY(download->Start());
                // Only the end is compared, because the download with sound has two more notices
                // in between.
                QVERIFY(download->Result().endsWith("3 5"));
                QCOMPARE(isHidden(download->Path()), isMasked);
            }

            Rewindo::CTaskVideoDownloader ofTask;
            QVERIFY(ofTask.SetParams(dynamic_cast<kest7310::ITask*>(m_site->FindElement("count"))));
            QVERIFY(ofTask.StartDownloadByTime({&silent.file}, noon, noon + 1, "task"));
            QTRY_COMPARE(ofTask.GetTotalDownloadPos(), 100u);
            QCOMPARE(isHidden(ofTask.GetDownloadPath()), isMasked);

            Rewindo::PictureDownloadParam alarm;
            alarm.pictures = {{"2026-01-01 12.00.00.jpg", 0}};
            alarm.cameraRecord.cameraID = "door";
            // A folder for each round, so that the second round does not look at the picture of
            // the first.
            alarm.folder = m_folder->filePath(isMasked ? "masked" : "open").toStdString();
            Rewindo::CPictureDownloader pictures;
            QVERIFY(pictures.StartDownload(alarm));
            QTRY_VERIFY(!pictures.IsDownload());
            QCOMPARE(isHidden(alarm.folder + "/2026-01-01 12.00.00.jpg"), isMasked);
        }
    }

    void stoppedWhileFilesAreJoined()
    {
        // Has no error code: it only holds up the joining, so that the stop falls between notice 7
        // and notice 8.
        m_site->AddFault({"JoinFiles", "door", 60'000, {}, 1});
        Download both("both", 2);
        both.sound = dynamic_cast<kest7310::IAudioInput*>(m_site->FindElement("desk"));
        QVERIFY(both.Start());
        QTRY_COMPARE(both.notices.Text(), QString("2 7"));
        both.downloader.StopDownload(false, 4, 0); // at once
        // No 8, so the joining was given up and not finished before the stop took effect.
        QCOMPARE(both.Result(), QString("2 7 4"));
        QVERIFY(both.Start());
        // The second start goes through all its states again, yet the count below stays at 2
        // seconds: just the joining is repeated.
        QCOMPARE(both.Result(), QString("2 7 4 2 7 8 3 5"));
        QCOMPARE(m_site->Get<site::Recorder>("recorder").sent, 2); // nothing is fetched again
        QVERIFY(Read(both.Path()).contains("mp4a") && Read(both.Path()).contains("avc1"));
    }

    void picturesStayInTheirFolder()
    {
        QTemporaryDir device;
        // 240 letters and the suffix. The downloader shortens the name to 200 letters and puts the
        // suffix back.
        const QString longName = QString("long").repeated(60) + ".jpg";
        for (const QString& name : {QString("a:b.jpg"), longName}) {
            QFile file(device.filePath(name));
            QVERIFY(file.open(QIODevice::WriteOnly) && file.write("picture") > 0);
        }
        // Lies in the same folder as the pictures, which the site refers to as ".".
        QFile site(device.filePath("site.json"));
        QVERIFY(site.open(QIODevice::WriteOnly));
        site.write(R"({"devices": [{"id": "recorder", "name": "Recorder"}], "pictures": ".", "groups": [
            {"id": "hall", "name": "Hall", "channels": [{"id": "door", "name": "Door", "deviceID": "recorder"}]}]})");
        // Closing writes out what is still buffered, so that Load reads the whole text.
        site.close();
        QString error;
        QVERIFY2(m_site->Load(site.fileName(), &error), qPrintable(error));

        Rewindo::PictureDownloadParam param;
        // The first name tries to climb out of the folder. Its directories are dropped and the
        // colon becomes "_", so the first two names both end up as a_b.jpg and one of them gets a
        // number.
        param.pictures = {{"../../a:b.jpg", 0}, {"a:b.jpg", 0}, {longName.toStdString(), 0}};
        param.cameraRecord.cameraID = "door";
        // Does not exist yet; the downloader has to create it.
        param.folder = m_folder->filePath("new").toStdString();
        Notices notices;
        Rewindo::CPictureDownloader downloader;
        downloader.RegisterObserver(&notices);
        QVERIFY(downloader.StartDownload(param));
        QTRY_COMPARE(notices.Text(), QString("2 3 5"));
        QCOMPARE(QDir(m_folder->filePath("new")).entryList(QDir::Files | QDir::Hidden),
            QStringList({"a_b-1.jpg", "a_b.jpg", longName.left(200) + ".jpg"}));
    }

    void twentyAtOnce()
    {
        // Declared outside the block of the pool, so the tasks are still there when the workers
        // have been joined.
        std::vector<std::shared_ptr<Pool::Task>> tasks;
        {
            Pool pool(16);
            for (int i = 0; i < 20; ++i) {
                tasks.push_back(std::make_shared<Pool::Task>("all", 2)); // all of one name
                pool.Add(tasks.back());
            }
            // A fixed seed repeats the same choices in each run; the timing of the threads still
            // varies.
            std::mt19937 random(4);
            for (int i = 0; i < 150; ++i) {
                // A reference, so that a new task can take this place in the list.
                std::shared_ptr<Pool::Task>& task = tasks[random() % tasks.size()];
                // Of eight values four pause a task, three add one that is unfinished, and the
                // last replaces a task, though only in every fifth round.
                const unsigned what = random() % 8;
                if (what < 4) pool.Pause(task);
                else if (what < 7 && task->downloader.GetTotalDownloadPos() < 100) pool.Add(task);
                else if (what == 7 && i % 5 == 0) { // deleted, and another one comes
                    // Paused before it is let go, as a worker may still hold it and would
                    // otherwise download to the end.
                    pool.Pause(task);
                    task = std::make_shared<Pool::Task>("all", 2);
                    pool.Add(task);
                }
                // Runs while the workers write, so it shows that a half-written file does not
                // appear under its final name.
                for (const QString& name : files()) {
                    const QByteArray bytes = Read(m_folder->filePath(name).toStdString());
                    QVERIFY(bytes.isEmpty() || IsMp4(bytes)); // for a moment, only its name is taken
                }
                QTest::qWait(5);
            }
            // Goes through the whole list without leaving early, so that paused tasks are queued
            // again at each try. Waiting for idle as well matters, since a worker may still be
            // busy with a task that has reached 100.
            const auto isDone = [&] {
                bool isDone = true;
                for (const auto& task : tasks)
                    if (task->downloader.GetTotalDownloadPos() < 100) {
                        isDone = false;
                        pool.Add(task);
                    }
                return isDone && pool.IsIdle();
            };
            QTRY_VERIFY_WITH_TIMEOUT(isDone(), 60000);
            QVERIFY(!pool.hasSharedTask);
        }
        std::set<std::string> paths;
        for (const auto& task : tasks) paths.insert(task->Path());
        // Twenty different paths, although the tasks share one name and started side by side.
        QCOMPARE(paths.size(), size_t(20));
        const QByteArray expected = Read(*paths.begin());
        for (const std::string& path : paths) QVERIFY(Read(path) == expected);
        // The replaced tasks were never completed, so their hidden files must have gone with them.
        // Listing with and without hidden files gives the same result only then.
        tasks.clear();
        QCOMPARE(files(QDir::Hidden), files()); // nothing unfinished is left
        // Each stream that was opened has been given back, including those of paused and deleted
        // downloads.
        QCOMPARE(m_site->Get<site::Recorder>("recorder").playing, 0);
    }
};

QTEST_MAIN(DownloadTest)
#include "DownloadTest.moc"
