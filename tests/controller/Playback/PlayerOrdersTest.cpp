/*
 * Checks the queue that gives orders to a player one after the other. The orders are fakes that
 * succeed or fail with a chosen error, and their second function notes the outcome in m_heard, so
 * the tests read the sequence of results from that list. Covered are repeating while the player is
 * busy, refusal, replacing orders that wait, and deletion from within a callback.
 */
#include "controller/Playback/PlayerOrders.h"
#include "Support/LastError.h"
#include <QTest>

using KestPlayWindow::PlayerOrders;

class PlayerOrdersTest : public QObject {
    Q_OBJECT

    Rewindo::CPlaybackCamera m_player{false};
    // Declared behind the player it is built with, so it is destroyed first.
    std::unique_ptr<PlayerOrders> m_orders;
    QStringList m_heard;

    PlayerOrders::Order order(const QString& name, const Fundo::Error::ErrorCode& error = {}, bool isSteady = false)
    {
        // The error is set anew at each attempt, so an order with an error code never succeeds,
        // however often it is tried.
        const auto give = [=] {
            if (error.code) Fundo::Error::SetLastError(error);
            return !error.code;
        };
        return {give, [=](bool isDone) { m_heard += name + (isDone ? "" : " fails with " + lastError()); }, isSteady};
    }

private slots:
    void init()
    {
        m_orders = std::make_unique<PlayerOrders>(m_player);
        m_heard.clear();
    }

    void busyPlayer()
    {
        // Error 54 31 counts as busy: Add accepts the order and tries again for about two seconds
        // before it reports a failure.
        QVERIFY(m_orders->Add(order("forgotten", {54, 31})));
        QTest::qWait(100);
        m_orders->Forget(); // the next one has all the time, too
        QElapsedTimer timer;
        timer.start();
        QVERIFY(m_orders->Add(order("frame", {54, 31})));
        QVERIFY(m_orders->Add(order("next frame")));
        QCOMPARE(m_heard, QStringList());
        QTRY_COMPARE(m_heard, QStringList("frame fails with 54 31")); // the next one would build on it
        QVERIFY(timer.elapsed() >= 2000 && timer.elapsed() < 2500);
        QVERIFY(m_orders->Add(order("later")));
        QCOMPARE(m_heard.mid(1), QStringList("later"));
    }

    void refusedOrder()
    {
        // Another error, here 54 1, is final: Add returns false, the failure is heard at once, and
        // the next order isn't held up.
        QVERIFY(!m_orders->Add(order("frame", {54, 1})));
        QVERIFY(m_orders->Add(order("frame")));
        QCOMPARE(m_heard, QStringList({"frame fails with 54 1", "frame"}));
    }

    void newestTakesThePlaceOfThoseThatWait()
    {
        QVERIFY(m_orders->Replace(order("seek 1", {}, true)));
        // The second seek waits behind the first and is replaced by the third before its turn, so
        // nobody hears of it.
        QVERIFY(m_orders->Replace(order("seek 2", {}, true)) && m_orders->Replace(order("seek 3", {}, true)));
        QCOMPARE(m_heard, QStringList("seek 1"));
        QTRY_COMPARE(m_heard, QStringList({"seek 1", "seek 3"}));
        m_orders->Replace(order("seek 4", {}, true)); // given at once if the last one was long ago
        m_orders->Replace(order("seek 5", {}, true));
        m_orders->Forget();
        QTest::qWait(60);
        QVERIFY(!m_heard.contains("seek 5"));
    }

    void whoeverHearsOfItMayDeleteThem()
    {
        // The callback destroys the queue while Add is still running, so Add must not touch a
        // member after the call.
        m_orders->Add({[] { return true; }, [this](bool) { m_orders.reset(); }});
        QVERIFY(!m_orders);
    }
};

QTEST_MAIN(PlayerOrdersTest)
#include "PlayerOrdersTest.moc"
