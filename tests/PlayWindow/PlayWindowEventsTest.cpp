/*
 * Checks how the params of the library's observers become events of the play window. The template
 * states() sends the library's states from 0 on through an event's constructor, and the whole list
 * is compared, so a wrong translation shows by its place. The last test carries an event into
 * another thread by a signal.
 */
#include "PlayWindow/PlayWindowEvents.h"
#include <QTest>
#include <QThread>

using namespace KestPlayWindow;

class PlayWindowEventsTest : public QObject {
    Q_OBJECT

    // The event's states for the library's, in their order from 0 on.
    template <class Event, class Param> static QVector<int> states(int count)
    {
        QVector<int> result;
        for (int state = 0; state < count; ++state) {
            Param param;
            param.state = state;
            result << Event(param).GetState();
        }
        return result;
    }

signals:
    void searched(const KestPlayWindow::CSearchFileEvent& event);

private slots:
    void states()
    {
        // The place is the library's state and the value the event's: 14 becomes 27, 20 and 21
        // both become 17, and the unknown 34 and 35 become 0.
        QCOMPARE((states<CPlaybackRemoteEvent, Rewindo::CPlaybackObserver::Param>(36)),
            (QVector<int>{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 27, 28, 30, 26, 15, 16, 17, 17, 18, 19, 20, 21,
                22, 23, 25, 29, 14, 31, 34, 35, 0, 0}));
        QCOMPARE((states<CSearchFileEvent, Rewindo::CSearchObserver::Param>(17)),
            (QVector<int>{1, 2, 3, 4, 0, 0, 0, 0, 0, 0, 0, 0, 5, 6, 7, 0, 0}));
        QCOMPARE((states<CPlaybackDownloadEvent, Rewindo::CDownloaderObserver::Param>(11)),
            (QVector<int>{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 0}));
        const QVector<int> others{0, 1, 2, 3, 4, 5, 6, 0, 0, 0};
        QCOMPARE((states<CTaskPlaybackDownloadEvent, Rewindo::CTaskDownloaderObserver::Param>(10)), others);
        QCOMPARE((states<CPictureDownloadEvent, Rewindo::CPictureDownloaderObserver::Param>(10)), others);
        QCOMPARE((states<CEventDownloadEvent, Rewindo::CEventDownloaderObserver::Param>(10)), others);

        Rewindo::CSearchObserver::Param negative;
        negative.state = -1;
        QCOMPARE(CSearchFileEvent(negative).GetState(), 0);
        QCOMPARE(CSearchFileEvent().GetState(), 0); // not the search's first
        // A bare number is the event's own state and is kept; as a state of the library, 24 would
        // become 20.
        QCOMPARE(CPlaybackRemoteEvent(24).GetState(), 24);
        QVERIFY(CPlaybackRemoteEvent(24).IsSecondFlagSet());
        QCOMPARE(CLiveViewEvent().GetState(), int(CLiveViewEvent::Stopped));
    }

    // With a receiver in another thread and a connection that decides when the signal is raised.
    void queuedWithoutRegistering()
    {
        QThread thread;
        QObject receiver;
        std::string cameraID;
        connect(this, &PlayWindowEventsTest::searched, &receiver, [&](const CSearchFileEvent& event) {
            cameraID = event.GetFileRecord().cameraID + QString::number(event.GetState()).toStdString();
        });
        receiver.moveToThread(&thread);
        thread.start();

        // Must come before the signal, for Qt has to know the type to copy the event into the
        // other thread's queue.
        qRegisterMetaType<CSearchFileEvent>();
        Rewindo::CSearchObserver::Param param;
        param.state = 3;
        param.record.cameraID = "door";
        emit searched(CSearchFileEvent(param));
        // Runs behind the queued event and blocks until done, so cameraID is written before it is
        // read here. Only the receiver's own thread may move it away, and it has to be back before
        // that thread ends.
        QMetaObject::invokeMethod(
            &receiver, [&] { receiver.moveToThread(this->thread()); }, Qt::BlockingQueuedConnection);
        thread.quit();
        thread.wait();
        QCOMPARE(cameraID, std::string("door4"));
    }
};

QTEST_GUILESS_MAIN(PlayWindowEventsTest)
#include "PlayWindowEventsTest.moc"
