/*
 * Checks a bridge that takes notices posted by a foreign thread and hands them to a function in
 * the main thread. init() makes a new bridge for each test, post() feeds it, and QTRY_COMPARE runs
 * the event loop until what was queued has reached m_heard. Begin() parts the notices of one start
 * from those of the next.
 */
#include "PlayWindow/NoticeBridge.h"
#include <QTest>
#include <QThread>
#include <thread>

class NoticeBridgeTest : public QObject {
    Q_OBJECT

    using Bridge = KestPlayWindow::NoticeBridge<QString>;
    QStringList m_heard;
    std::unique_ptr<Bridge> m_bridge;

    static bool isEnd(const QString& notice) { return notice.startsWith("end"); }
    void post(const QStringList& notices) // as the host's objects do: from a thread of their own
    {
        // Joined at once, so that a Begin() after post() surely comes later than these notices.
        std::thread([&] {
            for (const QString& notice : notices) m_bridge->Post(notice);
        }).join();
    }

private slots:
    void init()
    {
        m_heard.clear();
        m_bridge = std::make_unique<Bridge>(
            [this](const QString& notice) {
                QCOMPARE(QThread::currentThread(), thread());
                m_heard += notice;
            },
            isEnd);
    }

    void ofAnEarlierStartOnlyTheEndArrives()
    {
        m_bridge->Begin();
        post({"picture 1", "end 1"});
        m_bridge->Begin();
        post({"picture 2", "end 2"});
        QCOMPARE(m_heard, QStringList()); // nobody is called at once
        QTRY_COMPARE(m_heard, QStringList({"end 1", "picture 2", "end 2"}));
    }

    void aFirstNoticeTellsWhichStartItBelongsTo()
    {
        m_bridge = std::make_unique<Bridge>([this](const QString& notice) { m_heard += notice; }, isEnd,
            [](const QString& notice) { return notice.startsWith("open"); });
        m_bridge->Begin();
        post({"open 1"});
        m_bridge->Begin(); // the former start has not ended yet
        // "picture 1" comes before "open 2" and so still counts for the first start, whose notices
        // are dropped. The third Begin() is taken back by Refused(), which is why "picture 3"
        // still arrives for the second start.
        post({"picture 1", "open 2", "picture 2"});
        m_bridge->Begin();
        m_bridge->Refused();
        post({"picture 3"});
        QTRY_COMPARE(m_heard, QStringList({"open 2", "picture 2", "picture 3"}));
    }

    void nothingArrivesOnceTheBridgeHasGone()
    {
        post({"end 1", "end 2"});
        m_bridge.reset();
        bool isOver = false;
        // Marks the place behind both notices: once this has run, their turn has passed.
        KestPlayWindow::CallOnGui([&] { isOver = true; });
        QTRY_VERIFY(isOver);
        QCOMPARE(m_heard, QStringList());
    }

    void aNoticeMayEndTheBridge()
    {
        const auto text = std::make_shared<QString>("heard ");
        m_bridge = std::make_unique<Bridge>(
            [this, text](const QString& notice) {
                m_bridge.reset();
                m_heard += *text + notice;         // what the function holds is still there
                QCoreApplication::processEvents(); // as a question to the user does: the other one comes to nobody
            },
            isEnd);
        post({"1", "2"});
        QTRY_COMPARE(m_heard, QStringList("heard 1"));
    }
};

QTEST_GUILESS_MAIN(NoticeBridgeTest)
#include "NoticeBridgeTest.moc"
