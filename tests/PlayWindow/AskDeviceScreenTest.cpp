// Questions and orders to devices while the user waits: what a cancel does, and what becomes of work that is left.
#include "PlayWindow/AskDevice.h"
#include <QApplication>
#include <QPushButton>
#include <QSemaphore>
#include <QTest>
#include <QTimer>
#include <QWidget>

using namespace KestPlayWindow;

// Runs a piece of work through AskDevice and checks what the asker gets back when it is answered,
// cancelled, closed or abandoned. The call blocks, so each test first schedules what shall happen
// meanwhile, then asks, then looks at the answer and at the flags of the Work. The asking test and
// the worker share that Work: the semaphore lets the worker finish, the flags tell how it ended.
// Fresh ones are made before each test, because a worker that was left may still hold the old one.
struct Work { // runs until it may end, or until it is asked to stop; shared with what is left behind
    QSemaphore mayEnd;
    std::atomic<bool> wasStopped{false}, hasEnded{false}, hangs{false};
};

class AskDeviceScreenTest : public QObject {
    Q_OBJECT

    std::shared_ptr<Work> m_work;
    std::unique_ptr<QWidget> m_window;

    DeviceAnswer<int> ask(OnCancel onCancel)
    {
        // The lambda keeps its own share of the Work, so it may go on after ask has returned. It
        // looks every 5 ms whether it may end; a cancel ends the loop too, unless hangs is set.
        const auto work = [work = m_work](const std::atomic<bool>& isCancelled) -> std::optional<int> {
            while (!work->mayEnd.tryAcquire(1, 5) && (!isCancelled || work->hangs)) continue;
            work->wasStopped = isCancelled.load();
            work->hasEnded = true;
            if (!isCancelled) return 7;
            // Set in the worker's thread; anOrderIsAwaited expects to read the 10 in the asker's.
            Fundo::Error::SetLastError({50, 10});
            return {};
        };
        return AskDevice<int>(m_window.get(), "Asking", work, onCancel);
    }
    // The timer fires in the event loop that runs while ask blocks, so it has to be set before the
    // call.
    template <class Act> void meanwhile(const Act& act) { QTimer::singleShot(100, qApp, act); }
    static void cancel() { QApplication::activeModalWidget()->findChild<QPushButton*>("m_pCancelBtn")->click(); }

private slots:
    void init()
    {
        m_work = std::make_shared<Work>();
        m_window = std::make_unique<QWidget>();
    }

    void anAnswerArrives()
    {
        meanwhile([&] { m_work->mayEnd.release(); });
        const auto answer = ask(OnCancel::Leave);
        QVERIFY(!answer.isCancelled);
        QCOMPARE(answer.content, std::optional(7));
    }

    void aQuickAnswerLeavesTheKeyboardWithWhoeverAsked()
    {
        m_window->show();
        m_window->activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(m_window.get()));
        // One permit for each of the five questions below, so no worker has to wait.
        m_work->mayEnd.release(5);
        // Static, as a message handler is a plain function pointer and its lambda can't capture
        // anything.
        static QStringList warnings; // such as that the focus went to a window that isn't shown
        const auto before =
            qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& text) { warnings += text; });
        for (int i = 0; i < 5; ++i) ask(OnCancel::Leave);
        // Gives late focus events time to warn before the old handler is back.
        QTest::qWait(50);
        qInstallMessageHandler(before);
        QCOMPARE(warnings, QStringList());
        QVERIFY(m_window->isActiveWindow());
    }

    void theNoticeIsSeenWhenTheAnswerTakesLong()
    {
        QList<bool> seen;
        const auto look = [&] { seen += QApplication::activeModalWidget()->mask().isEmpty(); }; // else it is cut away
        QTimer::singleShot(50, qApp, look);
        QTimer::singleShot(600, qApp, [&] {
            look();
            m_work->mayEnd.release();
        });
        ask(OnCancel::Leave);
        // After 50 ms the notice has a mask, after 600 ms it has none.
        QCOMPARE(seen, QList<bool>({false, true}));
    }

    void aQuestionIsLeftBehindAndStops()
    {
        // The worker now ignores the cancel, so ask can return only by leaving it behind; hasEnded
        // is still false then.
        m_work->hangs = true;
        meanwhile(cancel);
        QTimer::singleShot(1000, [work = m_work] { work->hangs = false; });
        const auto answer = ask(OnCancel::Leave);
        QVERIFY(answer.isCancelled && !answer.content && !m_work->hasEnded);
        QTRY_VERIFY(m_work->wasStopped);
    }

    void anOrderIsAwaited()
    {
        meanwhile(cancel);
        // Clears the asker's own error, so that the 10 can't be an earlier one.
        Fundo::Error::SetLastError({});
        const auto answer = ask(OnCancel::Await);
        QVERIFY(m_work->hasEnded && answer.isCancelled);
        QCOMPARE(Fundo::Error::GetLastError().code, 10); // the worker's
    }

    void whoeverClosesTheNoticeStillWaits()
    {
        bool isOpen = false;
        meanwhile([&] {
            QApplication::activeModalWidget()->close();
            // A modal widget that is still there after close() shows that the notice didn't give
            // way.
            isOpen = QApplication::activeModalWidget();
            m_work->mayEnd.release();
        });
        QCOMPARE(ask(OnCancel::Await).content, std::optional(7));
        QVERIFY(isOpen);
    }

    void whoeverAskedMayGo()
    {
        meanwhile([&] { m_window.reset(); });
        QVERIFY(ask(OnCancel::Leave).isCancelled);
        QTRY_VERIFY(m_work->wasStopped);

        // The window is gone and the Work is used up, so the second half needs new ones.
        init();
        meanwhile([&] {
            m_window.reset();
            m_work->mayEnd.release();
        });
        QCOMPARE(ask(OnCancel::Await).content, std::optional(7)); // what has come of it still counts
    }
};

QTEST_MAIN(AskDeviceScreenTest)
#include "AskDeviceScreenTest.moc"
