/*
 * Checks the texts and the window mask of the title that lies over a live picture. Each test gets
 * a new title widget, feeds it stream data, a name or a note, and reads the result from the label
 * that shown() finds by its object name. The last test also varies the width and the room beside
 * the picture, and compares the mask once the events have been processed.
 */
#include "ui/LiveView/LiveViewWndTitle.h"
#include <QLabel>
#include <QTest>

class LiveViewWndTitleTest : public QObject {
    Q_OBJECT

    CLiveViewWndTitle* m_title = nullptr;

    QString shown() const { return m_title->findChild<QLabel*>("m_pAnalyzeResultLabel")->text(); }

private slots:
    // The title remembers a frame rate between calls, so each data row has to start with a new
    // one.
    void init()
    {
        m_title = new CLiveViewWndTitle(nullptr);
        m_title->resize(800, 24);
    }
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
        // 126 bytes/s are 1008 bit/s. Above 1000 the unit is kbps, with two decimals that are cut
        // off, not rounded: 1.008 gives 1.00, and the 131 bytes/s below give 1.048 and so 1.04.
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
        m_title->SetStreamInfo({1920, 1080, byteRate, frameRate, isFraction}, streamType);
        QTEST(shown(), "text");
    }

    // A frame rate of 0 keeps the 12 from before in the text. After ClearText() there is nothing
    // to keep, and the same 0 leaves no number before "fps".
    void frameRateIsKeptForTheCamera()
    {
        m_title->SetStreamInfo({1920, 1080, 0, 12, 0});
        m_title->SetStreamInfo({1920, 1080, 0, 0, 0});
        QCOMPARE(shown(), QString("0bps, 1920*1080, 12fps"));
        m_title->ClearText();
        QCOMPARE(shown(), QString());
        m_title->SetStreamInfo({1920, 1080, 0, 0, 0});
        QCOMPARE(shown(), QString("0bps, 1920*1080, fps"));
    }

    void itLeavesThePictureFree()
    {
        m_title->SetTitleText("Door");
        m_title->SetStreamInfo({1920, 1080, 518400, 25, 0}, 1);
        const QString whole = "Sub-stream(4147.20kbps, 1920*1080, 25fps)";
        // Room for the name and 20 pixels more shows just the name, 700 pixels show the whole
        // text. With 0 the width of the window decides: 1200 is enough for all of it, 400 for the
        // name, 100 for nothing.
        const int nameWidth = m_title->fontMetrics().horizontalAdvance("Sub-stream") + 20;
        const struct {
            int width, beside; // the picture
            QString shown;
        } cases[] = {{1200, 0, whole}, {1200, nameWidth, "Sub-stream"}, {1200, 700, whole}, {400, 0, "Sub-stream"},
            {100, 0, ""}};
        for (const auto& c : cases) {
            m_title->resize(c.width, 24);
            m_title->SetRoomBesidePicture(c.beside);
            m_title->show();
            QCoreApplication::processEvents();
            QCOMPARE(shown(), c.shown);
            const QRegion seen = m_title->mask();
            QVERIFY(seen.contains(QPoint(5, 12)));
            // The mask reaches the right edge just when there is a text there.
            QCOMPARE(seen.contains(QPoint(c.width - 6, 12)), !c.shown.isEmpty());
            QVERIFY(c.width == 100 || !seen.contains(QPoint(c.width / 2, 12)));
        }
        m_title->resize(1200, 24);
        const QString longer = "Door of the long hall"; // whose label grows later
        m_title->SetTitleText(longer);
        QCoreApplication::processEvents();
        QVERIFY(m_title->mask().contains(QPoint(m_title->fontMetrics().horizontalAdvance(longer), 12)));
        m_title->SetNote("stopped after many minutes. Press play to go on"); // is never cut down to a name
        QVERIFY(shown().endsWith("go on"));
    }
};

QTEST_MAIN(LiveViewWndTitleTest)
#include "LiveViewWndTitleTest.moc"
