#include "ui/LiveView/LiveViewWndTitle.h"
#include <QLabel>
#include <QtTest>

class LiveViewWndTitleTest : public QObject {
    Q_OBJECT

    CLiveViewWndTitle* m_title = nullptr;

    QString shown() const { return m_title->findChild<QLabel*>("m_pAnalyzeResultLabel")->text(); }

private slots:
    void init() { m_title = new CLiveViewWndTitle(nullptr); }
    void cleanup() { delete m_title; }

    void streamInfo_data()
    {
        QTest::addColumn<uint>("byteRate");
        QTest::addColumn<uint>("frameRate");
        QTest::addColumn<uint>("isFraction");
        QTest::addColumn<int>("streamType"); // -1: without its name
        QTest::addColumn<QString>("text");
        QTest::newRow("sub-stream") << 256000u << 25u << 0u << 1 << "Sub-stream(2048.00kbps, 1920*1080, 25fps)";
        QTest::newRow("bits") << 125u << 25u << 0u << -1 << "1000bps, 1920*1080, 25fps";
        QTest::newRow("a little more") << 126u << 25u << 0u << -1 << "1.00kbps, 1920*1080, 25fps";
        QTest::newRow("hundredths") << 131u << 25u << 0u << -1 << "1.04kbps, 1920*1080, 25fps";
        QTest::newRow("every 4 s") << 0u << 4u << 1u << -1 << "0bps, 1920*1080, 1/4fps";
        QTest::newRow("rate not known") << 0u << 0u << 0u << -1 << "0bps, 1920*1080, fps";
        QTest::newRow("no name") << 0u << 25u << 0u << 6 << "(0bps, 1920*1080, 25fps)";
        QTest::newRow("last name") << 0u << 25u << 0u << 10 << "TenthStream(0bps, 1920*1080, 25fps)";
        QTest::newRow("beyond") << 0u << 25u << 0u << 11 << "(0bps, 1920*1080, 25fps)";
    }
    void streamInfo()
    {
        QFETCH(uint, byteRate);
        QFETCH(uint, frameRate);
        QFETCH(uint, isFraction);
        QFETCH(int, streamType);
        m_title->SetStreamInfo({1920, 1080, byteRate, frameRate, isFraction}, streamType >= 0, streamType);
        QTEST(shown(), "text");
    }

    void frameRateIsKeptForTheCamera()
    {
        m_title->SetStreamInfo({1920, 1080, 0, 12, 0}, false, 0);
        m_title->SetStreamInfo({1920, 1080, 0, 0, 0}, false, 0);
        QCOMPARE(shown(), QString("0bps, 1920*1080, 12fps"));
        m_title->ClearText();
        QCOMPARE(shown(), QString());
        m_title->SetStreamInfo({1920, 1080, 0, 0, 0}, false, 0);
        QCOMPARE(shown(), QString("0bps, 1920*1080, fps"));
    }
};

QTEST_MAIN(LiveViewWndTitleTest)
#include "LiveViewWndTitleTest.moc"
