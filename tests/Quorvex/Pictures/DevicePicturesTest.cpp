/*
 * Fetches pictures through DevicePictures from the web site that the test support sets up, and
 * checks what its two signals tell. Arrived gives a position in the requested list and its
 * picture, Ended gives the failures as or-ed flags. Both need a running event loop, so the tests
 * wait instead of checking straight after DownloadPictures.
 */
#include "Quorvex/Pictures/DevicePictures.h"
#include "Support/Visitors.h"
#include <QSignalSpy>
#include <QTest>

using quorvex::DevicePictures;

class DevicePicturesTest : public QObject {
    Q_OBJECT

    const Visitors m_visitors;

private slots:
    void initTestCase() { QCOMPARE(m_visitors.Error(), QString()); }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void fetchesAll()
    {
        const std::string red = m_visitors.Picture("red", Qt::red), blue = m_visitors.Picture("blue", Qt::blue);
        DevicePictures pictures;
        std::map<int, std::string> arrived;
        connect(&pictures, &DevicePictures::Arrived, this,
            [&](int position, const DevicePictures::Picture& picture) { arrived[position] = picture->data; });
        QSignalSpy ended(&pictures, &DevicePictures::Ended);
        site::Site::Instance()->AddFault({red, "", 100, {}, 1}); // the first one comes last
        pictures.DownloadPictures("recorder", {red, "missing", blue, m_visitors.BrokenPicture(), "", blue});
        QVERIFY(ended.wait());
        QCOMPARE(ended[0][0].toInt(), DevicePictures::NotDownloaded | DevicePictures::NotAPicture);
        QCOMPARE(arrived.size(), size_t(6));
        // The size was checked first because operator[] would add a missing position as an empty
        // string, just what a failed one holds.
        for (int failed : {1, 3, 4}) QCOMPARE(arrived[failed], std::string());
        QCOMPARE(QImage::fromData(QByteArray::fromStdString(arrived[0])).pixelColor(0, 0), QColor(Qt::red));
        QCOMPARE(QImage::fromData(QByteArray::fromStdString(arrived[5])).pixelColor(0, 0), QColor(Qt::blue));
        pictures.DownloadPictures("recorder", {red});
        // wait() sees only a signal that comes after it began, so Ended must not be emitted from
        // within DownloadPictures.
        QVERIFY(ended.wait());
        QCOMPARE(ended[1][0].toInt(), int(DevicePictures::None)); // what failed before is told already
    }

    void nothingArrivesAfterTheNextFetchOrTheEnd()
    {
        const std::string red = m_visitors.Picture("red", Qt::red);
        site::Site::Instance()->AddFault({"CDeviceDownloadsComm", "", 30, {}, -1});
        // Stands outside the block because the slot writes to it for as long as pictures lives.
        int arrived = 0;
        {
            DevicePictures pictures;
            connect(&pictures, &DevicePictures::Arrived, this, [&] { ++arrived; });
            pictures.DownloadPictures("recorder", std::vector<std::string>(20, red));
            QTest::qWait(5);
            pictures.DownloadPictures("recorder", {red});
            QTRY_COMPARE(arrived, 1);
            pictures.DownloadPictures("recorder", {red, red});
        }
        QTest::qWait(100);
        // QTRY_COMPARE stopped at the first arrival; this catches later ones.
        QCOMPARE(arrived, 1);
    }
};

QTEST_GUILESS_MAIN(DevicePicturesTest)
#include "DevicePicturesTest.moc"
