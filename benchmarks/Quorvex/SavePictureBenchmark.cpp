// What saving pictures costs the GUI thread at 100 alarms a second: bin/SavePictureBenchmark [SECONDS] [FOLDER]
#include "Quorvex/ShowCard/SavedPictures.h"
#include <QBuffer>
#include <QCoreApplication>
#include <QDateTime>
#include <QDirIterator>
#include <QElapsedTimer>
#include <QImage>
#include <QTemporaryDir>
#include <QThread>

// A noisy picture, as cameras make them at night.
static std::string Encode(int width, int height, int noise)
{
    // The fixed seed makes the same picture in each run. More noise makes the JPEG larger.
    QImage image(width, height, QImage::Format_RGB32);
    uint32_t random = 1;
    for (int y = 0; y < height; ++y) {
        auto* line = reinterpret_cast<QRgb*>(image.scanLine(y));
        for (int x = 0; x < width; ++x) {
            random = random * 1664525 + 1013904223;
            // The gradient stays below 128, and noise of 60 adds at most 59, so the level ends at
            // 186 and fits a byte.
            const int level = (x + y) / 8 % 128 + int(random >> 24) * noise / 256;
            line[x] = qRgb(level, level, level / 2);
        }
    }
    QBuffer bytes;
    image.save(&bytes, "JPG", 80);
    return bytes.data().toStdString();
}

int main(int argc, char** argv)
{
    QCoreApplication app(argc, argv);
    const int seconds = app.arguments().value(1, "60").toInt();
    // Declared before the saver, so the saver is gone before the folder is removed.
    const QTemporaryDir folder(app.arguments().value(2, QDir::tempPath()) + "/pictures-XXXXXX");
    const std::string closeUp = Encode(400, 500, 60), scene = Encode(1920, 1080, 24), large = Encode(3840, 2160, 48);
    std::printf("close-up %zu KB, scene %zu KB, 4K scene %zu KB\n", closeUp.size() >> 10, scene.size() >> 10,
        large.size() >> 10);

    quorvex::QuorixSavePicMgr saver;
    saver.SetSavePath(folder.path());
    saver.SetSaveEnable(true);
    QElapsedTimer timer;
    timer.start();
    qint64 longest = 0, busy = 0;
    int expected = 0;
    for (int i = 0; i < seconds * 100; ++i) {
        // every tenth scene is a 4K one, and for every other one of these there is no close-up
        const auto alarm = std::make_shared<hubstore::IntelAlarmEventInfo>();
        alarm->cameraName = "Camera " + std::to_string(i % 16);
        alarm->alarmTime = QDateTime::currentSecsSinceEpoch();
        protocol::IntelAlarmHumanInfo human;
        human.bkPic.guid = human.SubPic.guid = "picture";
        // Copies the bytes, so each alarm has its own picture data. This happens before the clock
        // is read and doesn't count as a stall.
        human.bkPic.picBinary->data = i % 10 ? scene : large;
        human.bkPic.PictureRectList = {{0.4, 0.4, 0.1, 0.3}};
        if (i % 20) human.SubPic.picBinary->data = closeUp;
        else human.SubPic.guid.clear();
        // Twenty alarms make 39 files, so the default 60 seconds with 6,000 alarms make 11,700.
        expected += i % 20 ? 2 : 1;

        // Each alarm is due 10 ms after the one before, in nanoseconds from the start, so delays
        // don't add up: a late loop skips sleeping until it has caught up. The product needs 64
        // bits, as an int would overflow at alarm 215, after little more than two seconds.
        const qint64 due = qint64(i) * 10'000'000;
        if (timer.nsecsElapsed() < due) QThread::usleep((due - timer.nsecsElapsed()) / 1000);
        // Times only finding the pictures and handing them to the saver.
        const qint64 start = timer.nsecsElapsed();
        for (const SavePicRequest& picture :
            quorvex::FindSavedPictures({quorvex::CardKind::Body, alarm, nullptr, &human, nullptr, 1}))
            saver.AddSavePicTask(picture);
        longest = std::max(longest, timer.nsecsElapsed() - start);
        busy += timer.nsecsElapsed() - start;
    }
    std::printf(
        "longest stall: %.1f ms (budget 50), mean: %.3f ms an alarm\n", longest / 1e6, busy / 1e6 / seconds / 100);

    // Counts the files in the folder itself, including subfolders, not what the saver has
    // accepted.
    const auto count = [&] {
        int files = 0;
        for (QDirIterator i(folder.path(), {"*.jpg"}, QDir::Files, QDirIterator::Subdirectories); i.hasNext(); i.next())
            ++files;
        return files;
    };
    // Taken after the last alarm. The wait ends when all files are there or after ten seconds, so
    // with pictures missing the lateness printed is about 10,000 ms.
    const qint64 end = timer.elapsed();
    while (count() < expected && timer.elapsed() < end + 10'000) QThread::msleep(10);
    std::printf("pictures: %d of %d, the last one %lld ms late\n", count(), expected, timer.elapsed() - end);
}
