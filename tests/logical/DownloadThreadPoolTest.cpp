// The workers of downloads and the timer that reports them, with downloads that do as they are told.
#include "logical/DownloadThreadPool.h"
#include "logical/IntervalTimer.h"
#include <QTest>

using namespace KestPlayWindow;

// A download that does nothing itself: start() counts and returns at once, and the test plays its
// course by setting progress, where 100 lets the worker go on to the next task.
struct Task : CBaseDownloadTask {
    Task() { ++s_alive; }
    ~Task() override
    {
        // The count goes down just for tasks deleted on the main thread. One that a worker deletes
        // stays counted, and cleanup() then fails.
        if (QThread::currentThread() == QCoreApplication::instance()->thread()) --s_alive;
    }
    bool start() override
    {
        m_worker = std::this_thread::get_id();
        ++starts;
        return true;
    }
    void stop() override { m_bStopped = true; }
    protocol::ProgressD getProgress() const override
    {
        // The thread that asks for the progress has to be the one that called start(); another one
        // here means that two workers hold the task.
        if (m_worker != std::this_thread::get_id()) isShared = true;
        protocol::ProgressD record;
        record.progress = progress;
        return record;
    }
    void UpdateElementState(const Param&) override {}

    static inline std::atomic<int> s_alive{0};
    std::atomic<int> progress{0}, starts{0};
    mutable std::atomic<bool> isShared{false};

private:
    std::atomic<std::thread::id> m_worker{};
};

class DownloadThreadPoolTest : public QObject {
    Q_OBJECT

    static std::vector<std::shared_ptr<Task>> make(int count)
    {
        std::vector<std::shared_ptr<Task>> tasks;
        while (count--) tasks.push_back(MakeDownloadTask<Task>());
        return tasks;
    }

private slots:
    void cleanup() { QTRY_COMPARE(Task::s_alive, 0); }

    void theOthersWaitInOrder()
    {
        CDownloadThreadPool pool;
        pool.Start(0);
        pool.Start(2);
        const auto tasks = make(6);
        const auto started = [&] {
            QString text;
            for (const auto& task : tasks) text += QString::number(task->starts);
            return text;
        };
        for (size_t i = 0; i < 5; ++i) pool.AddTask(tasks[i]);
        QTRY_COMPARE(started(), QString("110000"));
        QCOMPARE(pool.GetTaskCount(), 3);
        // Tasks 2, 3 and 4 wait here. With 5 in front the order is 5, 2, 3, 4; adding 4 and 0
        // again changes nothing, and without 2 it is 5, 3, 4. So 5 starts when 0 is done, 3 when 1
        // stops, and one is left.
        pool.AddTaskToFront(tasks[5]);
        pool.AddTaskToFront(tasks[4]); // it waits already
        pool.AddTask(tasks[0]);        // it runs
        QVERIFY(pool.RemoveTask(tasks[2]));
        QVERIFY(!pool.RemoveTask(tasks[2]));
        tasks[0]->progress = 100;
        QTRY_COMPARE(started(), QString("110001"));
        tasks[1]->stop();
        QTRY_COMPARE(started(), QString("110101"));
        QCOMPARE(pool.GetTaskCount(), 1);
        for (const auto& task : tasks) task->stop();
        pool.Stop();
        // After Stop() the pool takes no more tasks, and task 4, which still waited, is dropped.
        pool.AddTask(tasks[2]);
        QCOMPARE(started(), QString("110101"));
        QCOMPARE(pool.GetTaskCount(), 0);
    }

    void whoeverWaitsGetsHisTurnBeforeTheEnd()
    {
        CDownloadThreadPool pool;
        pool.Start(1);
        const auto tasks = make(3);
        for (const auto& task : tasks) {
            task->progress = 100;
            pool.AddTask(task);
        }
        // Join() lets the waiting tasks have their turn before it returns, unlike Stop(), and the
        // pool can be started again afterwards.
        pool.Join();
        for (const auto& task : tasks) QCOMPARE(task->starts, 1);
        pool.Start(1);
        pool.AddTask(tasks[0]);
        QTRY_COMPARE(tasks[0]->starts, 2);
    }

    void aStoppedTaskComesAgainWhenItsWorkerHasLetGo()
    {
        CDownloadThreadPool pool;
        pool.Start(3);
        const auto task = make(1)[0];
        pool.AddTask(task);
        QTRY_COMPARE(task->starts, 1);
        // Three requests make one new start. The two idle workers must not take the task while the
        // first still holds it, which isShared would show.
        for (int i = 0; i < 3; ++i) { // all of it before the worker looks
            task->stop();
            pool.AddTaskToFront(task);
        }
        QTRY_COMPARE(task->starts, 2);
        QVERIFY(!task->isStopped());
        task->stop();
        pool.AddTaskToFront(task);
        // The task is removed while it waits to come again, so there is no third start.
        QVERIFY(pool.RemoveTask(task));
        QTest::qWait(200);
        QCOMPARE(task->starts, 2);
        QVERIFY(!task->isShared);
    }

    void aWorkerMayBeTheLastToHoldATask()
    {
        CDownloadThreadPool pool;
        pool.Start(4);
        auto tasks = make(20);
        for (const auto& task : tasks) pool.AddTask(task);
        for (const auto& task : tasks) task->progress = 100;
        tasks.clear();
        QTRY_COMPARE(Task::s_alive, 0); // each was deleted on this thread
    }

    void theTimerExpiresAtOnce()
    {
        std::atomic<int> calls{0}, others{0};
        CIntervalTimer timer;
        QElapsedTimer clock;
        clock.start();
        timer.StartTimer(60'000, [&] { ++others; });
        timer.StartTimer(1, [&] { ++others; }); // it runs already
        timer.Expire();
        timer.StartTimer(5, [&] {
            // The timer is ended from within its own callback. The later check for more than 4
            // calls needs new ones after these 3, so it must be able to start again.
            if (++calls == 3) timer.ExpireAsync();
        });
        QTRY_COMPARE(calls, 3);
        QTest::qWait(30);
        timer.StartTimer(5, [&] { ++calls; });
        QTRY_VERIFY(calls > 4);
        timer.Expire();
        // Once Expire() has returned, no further call may come.
        const int end = calls;
        QTest::qWait(30);
        QCOMPARE(calls, end);
        QCOMPARE(others, 0);
        timer.StartTimer(60'000, [] {});
        QVERIFY(clock.elapsed() < 5000);
    }
};

QTEST_GUILESS_MAIN(DownloadThreadPoolTest)
#include "DownloadThreadPoolTest.moc"
