// Work that hangs: nobody waits for it, neither pictures nor the GUI thread.
#include "PlayWindow/InBackground.h"
#include <QElapsedTimer>
#include <QImage>
#include <QSemaphore>
#include <QTest>

using KestPlayWindow::InBackground;

class InBackgroundTest : public QObject {
    Q_OBJECT

private slots:
    void answersComeToWhoeverStillLives()
    {
        QStringList answers;
        auto* gone = new QObject;
        QObject owner;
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
        end->release(devices);
        QTRY_COMPARE(answers, devices);
    }
};

QTEST_MAIN(InBackgroundTest)
#include "InBackgroundTest.moc"
