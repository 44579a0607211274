#include "Quorvex/Pictures/PictureLoader.h"
#include "Fundo/Fundo.h"
#include "Quorvex/Pictures/CutOut.h"
#include "Quorvex/Pictures/PictureReader.h"
#include "UtiloLib/UtiloLib.h"
#include <QSaveFile>
#include <QtConcurrentRun>
#include <algorithm>
#include <set>

namespace quorvex {

// ---- on any thread: functions of values

static QSize FindShownSize(QSize picture, const PictureFit& fit)
{
    const int width = fit.room.width(), height = fit.room.height();
    if (fit.scaleMode == 0) return fit.room;
    if (fit.scaleMode != 1 || picture.isEmpty() || fit.room.isEmpty()) return {};
    const QSize filling = picture.scaled(fit.room, Qt::KeepAspectRatioByExpanding);
    if (fit.cutEdges && filling.width() * 5 <= width * 6 && filling.height() * 5 <= height * 6) return filling;
    if (float(double(picture.height()) / picture.width()) > float(double(height) / width))
        return {int(qint64(height) * picture.width() / picture.height()), height};
    return {width, int(qint64(width) * picture.height() / picture.width())};
}

namespace {
struct Decoded {
    QSize size; // of the whole picture
    QRect area; // of it that was decoded
    QImage image;
};
}

// Reading a JPEG to a half, a quarter or an eighth of its size or only down to the last row that is needed saves up to
// half of the time. Other steps are slower than the full size, and only the full size can be cut at every pixel.
static Decoded Read(const std::string& bytes, const std::vector<PictureFit>& fits)
{
    PictureReader reader(bytes);
    const QSize size = reader.Size();
    if (!size.isValid()) return {};

    QRect area;
    int divisor = 8;
    for (const PictureFit& fit : fits) {
        const QRect part = CutOut(size, fit.part);
        const QSize shown = FindShownSize(part.size(), fit) * fit.pixelRatio;
        const auto isTooSmall = [&] {
            return size.width() / divisor < shown.width() || size.height() / divisor < shown.height();
        };
        while (divisor > 1 && (part.size() != size || isTooSmall())) divisor /= 2;
        area |= part;
    }
    if (divisor == 1) reader->setClipRect(area);
    else reader->setScaledSize({size.width() / divisor, size.height() / divisor});
    return {size, area, reader->read()};
}

static QImage ReplaceBroken(const std::string& bytes)
{
    FUNDO_LOG(Error, "CPictureWidget::ShowPictureByBuffer: Load Image data failed.dwLength: %d", int(bytes.size()));
    const std::string folder = Fundo::CSingleton<utilolib::CUserDataPath>::Instance()->componentPath();
    QSaveFile copy(QString::fromLocal8Bit(folder.c_str()) + "quib.jpg"); // the latest, for whoever looks for the reason
    if (copy.open(QIODevice::WriteOnly)) {
        copy.setPermissions(QSaveFile::ReadOwner | QSaveFile::WriteOwner); // it may show people
        copy.write(bytes.data(), qint64(bytes.size()));
        copy.commit(); // nothing, if that has failed
    }
    return QImage(":/public/Icon/Public/Icon/empty_picture.png");
}

static std::vector<QImage> MakePictures(
    const std::shared_ptr<const protocol::PicBinary>& picture, const std::vector<PictureFit>& fits)
{
    const Decoded decoded = Read(picture->data, fits);
    if (decoded.image.isNull()) return std::vector<QImage>(fits.size(), ReplaceBroken(picture->data));

    std::vector<QImage> images;
    for (const PictureFit& fit : fits) {
        const QRect part = CutOut(decoded.size, fit.part);
        QImage image =
            part == decoded.area ? decoded.image : decoded.image.copy(part.translated(-decoded.area.topLeft()));
        image = image.scaled(
            FindShownSize(part.size(), fit) * fit.pixelRatio, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
        image = image.convertToFormat( // the one that a pixmap takes over as it is
            image.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32);
        image.setDevicePixelRatio(fit.pixelRatio);
        images.push_back(image);
    }
    return images;
}

// ---- on the GUI thread

static QThreadPool* Decoders() // never deleted: the end of the dashboard waits for no picture, however large
{
    static QThreadPool* const s_decoders = [] {
        auto* pool = new QThreadPool;
        pool->setMaxThreadCount(std::clamp(QThread::idealThreadCount() / 2, 1, 4)); // cameras need the others
        return pool;
    }();
    return s_decoders;
}

PictureLoader::PictureLoader(QObject* parent) : QObject(parent)
{
    m_timer.setInterval(10);
    connect(&m_timer, &QTimer::timeout, this, &PictureLoader::Work);
}

void PictureLoader::Load(const std::shared_ptr<const PictureWish>& wish)
{
    m_waiting.push_back(wish);
    if (!m_timer.isActive()) m_timer.start();
}

void PictureLoader::Work()
{
    ShowDecoded();
    const auto isOver = [](const auto& wish) { return wish.expired(); };
    m_waiting.erase(std::remove_if(m_waiting.begin(), m_waiting.end(), isOver), m_waiting.end());

    while (int(m_jobs.size()) < Decoders()->maxThreadCount()) {
        const Wishes wishes = TakeNext();
        if (wishes.empty()) break;
        std::vector<PictureFit> fits;
        for (const auto& wish : wishes) fits.push_back(wish.lock()->fit);
        m_jobs.push_back({wishes, QtConcurrent::run(Decoders(), MakePictures, wishes.front().lock()->picture, fits)});
    }
    if (m_waiting.empty() && m_jobs.empty()) m_timer.stop();
}

void PictureLoader::ShowDecoded()
{
    for (auto job = m_jobs.begin(); job != m_jobs.end();) {
        if (!job->images.isFinished()) {
            ++job;
            continue;
        }
        const std::vector<QImage> images = job->images.result();
        for (size_t i = 0; i < images.size(); ++i)
            if (const auto wish = job->wishes[i].lock()) wish->show(QPixmap::fromImage(images[i]));
        job = m_jobs.erase(job);
    }
}

// All wishes for one picture: the newest that no other view has asked for just now.
PictureLoader::Wishes PictureLoader::TakeNext()
{
    std::set<const protocol::PicBinary*> gathering;
    const protocol::PicBinary* next = nullptr;
    for (auto newest = m_waiting.rbegin(); newest != m_waiting.rend() && !next; ++newest) {
        const auto wish = newest->lock();
        if (!wish->gathered.hasExpired()) gathering.insert(wish->picture.get());
        else if (!gathering.count(wish->picture.get())) next = wish->picture.get();
    }
    const auto taken = std::stable_partition(
        m_waiting.begin(), m_waiting.end(), [next](const auto& wish) { return wish.lock()->picture.get() != next; });
    const Wishes wishes(taken, m_waiting.end());
    m_waiting.erase(taken, m_waiting.end());
    return wishes;
}

} // namespace quorvex
