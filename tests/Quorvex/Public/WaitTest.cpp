// Waiting: what the user can do while work runs in the background, and what the caller finds when it goes on.
#include "Quorvex/Public/WaitChase.h"
#include "Support/LinkIcons.h"
#include <QLabel>
#include <QMovie>
#include <QSemaphore>
#include <QSignalSpy>
#include <QTest>
#include <QTimer>

using namespace quorvex;

// Runs work behind a modal wait dialog and checks what holds when the caller goes on. Work::Wait
// keeps the caller in the dialog while Work::Run goes on in the background; a timer set beforehand
// acts as the user in the meantime and then releases the semaphore that lets the work end. The
// later tests open a CWaitShowWid directly and stop it in different ways.
static const char* const s_animation = ":/Kest7310/Dialog/Images/Public/Control/Dialog/Loading.gif";

struct Work {
    void Run()
    {
        // A test that does not release it goes on after 5 seconds and does not hang.
        mayEnd.tryAcquire(1, 5000);
        QThread::msleep(milliseconds);
        done = true;
    }
    void Wait(QWidget* parent)
    {
        KestGUIToolkit::CUiSingleton<CWaitChase>::Instance()->RunWithWaitDialog(
            this, &Work::Run, parent, s_animation, "");
    }

    QSemaphore mayEnd;
    int milliseconds = 0;
    // Atomic, because the work sets it in the background while the test reads it.
    std::atomic<bool> done{false};
};

using Stop = std::function<void(CWaitShowWid&)>;
// addColumn and QFETCH need the type to be known to Qt's meta type system.
Q_DECLARE_METATYPE(Stop)

class WaitTest : public QObject {
    Q_OBJECT

private slots:
    void theUserCannotLeaveWorkBehind()
    {
        QWidget parent;
        Work work;
        bool stayed = false;
        QTimer::singleShot(100, &parent, [&] {
            QWidget* dialog = QApplication::activeModalWidget();
            QTest::keyClick(dialog, Qt::Key_Escape);
            dialog->close();
            stayed = dialog->isVisible() && QApplication::activeModalWidget() == dialog;
            // Released after the checks, so the dialog cannot have gone merely because the work
            // had ended.
            work.mayEnd.release();
        });
        work.Wait(&parent);
        QVERIFY(stayed);
        QVERIFY(work.done);
        QVERIFY(parent.findChildren<QDialog*>().isEmpty());
    }

    void workEndsAlthoughTheParentIsGone()
    {
        auto* parent = new QWidget;
        Work work;
        // The work outlasts the parent by this much. It lives on the stack here, so Wait must not
        // return while Run still uses it.
        work.milliseconds = 300;
        QTimer::singleShot(100, parent, [&] {
            delete parent;
            work.mayEnd.release();
        });
        work.Wait(parent);
        QVERIFY(work.done);
    }

    void quickWorkShowsTheDialogLongEnoughToBeSeen()
    {
        Work work;
        // The work can end at once, so the time measured below is what the dialog adds.
        work.mayEnd.release();
        QElapsedTimer timer;
        timer.start();
        work.Wait(nullptr);
        QVERIFY(work.done);
        QVERIFY(timer.elapsed() > 400);
    }

    void stops_data()
    {
        QTest::addColumn<Stop>("stop");
        QTest::addColumn<int>("result");
        QTest::addColumn<bool>("atOnce");
        QTest::newRow("accept") << Stop([](auto& dialog) { dialog.OnStopChaseByAccept(); }) << 1 << false;
        QTest::newRow("reject") << Stop([](auto& dialog) { dialog.OnStopChaseByReject(); }) << 0 << false;
        QTest::newRow("the latest counts") << Stop([](auto& dialog) {
            dialog.OnStopChaseByAccept();
            dialog.OnStopChaseByReject();
        }) << 0 << false;
        QTest::newRow("immediately") << Stop([](auto& dialog) { dialog.OnImmediatelyStopChase(); }) << 1 << true;
        QTest::newRow("Escape") << Stop([](auto& dialog) { QTest::keyClick(&dialog, Qt::Key_Escape); }) << 0 << true;
    }
    void stops() // a dialog of one's own
    {
        QFETCH(Stop, stop);
        QFETCH(int, result);
        QFETCH(bool, atOnce);
        CWaitShowWid dialog(nullptr, s_animation, "");
        QSignalSpy cancelled(&dialog, &CWaitShowWid::SignalCancel);
        QTimer::singleShot(0, &dialog, [&] {
            stop(dialog);
            // Accepting or rejecting leaves the dialog open for the moment; the immediate stop and
            // Escape hide it before the call returns.
            QCOMPARE(dialog.isVisible(), !atOnce);
        });
        QCOMPARE(dialog.exec(), result);
        // exec gives 1 for accepted and 0 for rejected. A rejection is signalled once, even when
        // an accept came before it.
        QCOMPARE(cancelled.count(), result ? 0 : 1);
    }

    void tellsWhatIsGoingOn()
    {
        linkIcons();
        for (const QString text : {"", "Saving"}) {
            CWaitShowWid dialog(nullptr, s_animation, text);
            QCOMPARE(dialog.findChild<QLabel*>("label_2")->text(), text.isEmpty() ? "Processing" : text);
            QCOMPARE(dialog.findChild<QLabel*>("label")->movie()->currentPixmap().size(), QSize(54, 54));
        }
    }
};

QTEST_MAIN(WaitTest)
#include "WaitTest.moc"
