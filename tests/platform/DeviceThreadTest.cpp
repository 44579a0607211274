#include "Site/DeviceThread.h"
#include <QTest>

using namespace std::chrono_literals;
using site::DeviceThread;
using End = DeviceThread::End;

class DeviceThreadTest : public QObject {
    Q_OBJECT

    struct Told { // once, by the thread
        std::atomic<int> count{0}, code{-1};
        std::atomic<End> end{End::Done};
        void operator()(End how, const DeviceThread::Error& error)
        {
            end = how;
            code = error.code;
            ++count;
        }
    };
    static void waitLong(DeviceThread& thread) { thread.WaitUntil(DeviceThread::Clock::now() + 1h); }

private slots:
    void failures()
    {
        const std::pair<std::function<void()>, int> works[] = {{[] {}, 0},
            {[] {
                 throw DeviceThread::Error{50, 7};
             },
                7},
            {[] { throw std::runtime_error("broken"); }, 574}, {[] { throw 1; }, 574}};
        for (const auto& [work, code] : works) {
            Told told;
            DeviceThread thread;
            QVERIFY(thread.Start(work, std::ref(told)));
            QTRY_COMPARE(told.count.load(), 1);
            QCOMPARE(told.code.load(), code);
            QVERIFY(told.end == (code ? End::Failed : End::Done));
        }
    }

    void stopFromAnywhere()
    {
        Told told;
        DeviceThread thread;
        for (int i = 1; i <= 20; ++i) {
            const auto work = [&thread, isOwn = i % 2 == 0] {
                if (isOwn) thread.Finish();
                waitLong(thread);
            };
            QVERIFY(thread.Start(work, std::ref(told)));
            if (i % 2) thread.Finish();
            QTRY_COMPARE(told.count.load(), i);
            QVERIFY(told.end == End::Stopped);
        }
    }

    void brokenNotice()
    {
        DeviceThread thread;
        QVERIFY(thread.Start([] {}, [](End, const DeviceThread::Error&) { throw std::runtime_error("observer"); }));
        QTRY_VERIFY(!thread.IsRunning());
    }

    void ownedByItsWork()
    {
        auto thread = std::make_shared<DeviceThread>();
        const std::weak_ptr<DeviceThread> observed = thread;
        thread->Start([thread] { waitLong(*thread); }, [](End, const DeviceThread::Error&) {});
        thread->Stop();
        thread.reset();
        QTRY_VERIFY(observed.expired());
    }
};

QTEST_GUILESS_MAIN(DeviceThreadTest)
#include "DeviceThreadTest.moc"
