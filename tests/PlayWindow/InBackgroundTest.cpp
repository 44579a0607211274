// Work that hangs: nobody waits for it, neither pictures nor the GUI thread.
#include "PlayWindow/InBackground.h"
#include <QElapsedTimer>
#include <QImage>
#include <QSemaphore>
#include <QTest>
#include <QTimer>

using KestPlayWindow::InBackground;

// Checks that work handed to InBackground answers in the GUI thread, and only while its owner
// lives, and that hanging work holds up neither the scaling of pictures nor, beyond a limit, the
// end of the program. The tests let work hang on a semaphore or a flag, measure the time of what
// should go on regardless, and then release it.
class InBackgroundTest : public QObject {
    Q_OBJECT

private slots:
    void answersComeToWhoeverStillLives()
    {
        QStringList answers;
        auto* gone = new QObject;
        QObject owner;
        // The error is set where the work runs and read where the answer arrives: "here" and code
        // 7 make "here7".
        const auto work = [](const char* text) {
            return [text] {
                Fundo::Error::SetLastError({50, 7});
                return QString(text);
            };
        };
        const auto answer = [&](const QString& text) {
            QCOMPARE(QThread::currentThread(), thread());
            answers << text + QString::number(Fundo::Error::GetLastError().code);
        };
        InBackground(gone, work("gone"), answer);
        delete gone;
        InBackground(&owner, work("here"), answer);
        QTRY_COMPARE(answers, QStringList("here7"));
        QTest::qWait(50);
        QCOMPARE(answers, QStringList("here7"));
    }

    void hangingDevicesStopNoPicture()
    {
        const auto end = std::make_shared<QSemaphore>();
        // Twice the ideal thread count, so a pool of that size would be full of hanging work and a
        // scaling that needed it would be stuck.
        const int devices = 2 * QThread::idealThreadCount();
        int answers = 0;
        for (int i = 0; i < devices; ++i)
            InBackground(
                this, [end] { return end->tryAcquire(1, 10000); }, [&](bool) { ++answers; });
        QTest::qWait(50); // all of them hang by now
        QImage scene(3840, 2160, QImage::Format_RGB32);
        scene.fill(Qt::gray);
        QElapsedTimer timer;
        timer.start();
        QCOMPARE(scene.scaled(1000, 700, Qt::IgnoreAspectRatio, Qt::SmoothTransformation).width(), 1000);
        QVERIFY(timer.elapsed() < 1000);
        // One permit for each; without them they would hang for up to 10 s.
        end->release(devices);
        QTRY_COMPARE(answers, devices);
    }

    void theProgramsEndWaitsOnceForAllThatHangs()
    {
        // Static, because the callbacks capture nothing and are still registered when the first
        // quit is over.
        static bool hangs = true, isAsked = false;
        KestPlayWindow::AwaitAtEnd([] { return !hangs; });
        KestPlayWindow::AwaitAtEnd([] { return isAsked = true, !hangs; });
        QTimer::singleShot(3000, [] { QVERIFY(isAsked); }); // it doesn't wait for the other one
        QElapsedTimer timer;
        timer.start();
        QMetaObject::invokeMethod(qApp, "aboutToQuit");
        // Two waits of 3.9 s in a row would take 7.8 s, so less than 6 s means that both share
        // one.
        QVERIFY(timer.elapsed() >= 3900 && timer.elapsed() < 6000);
        hangs = false;
        timer.start();
        QMetaObject::invokeMethod(qApp, "aboutToQuit");
        QVERIFY(timer.elapsed() < 1000);
    }
};

QTEST_MAIN(InBackgroundTest)
#include "InBackgroundTest.moc"
