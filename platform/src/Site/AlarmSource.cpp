/*
 * Loads alarm files with their pictures and turns them into events, one by one or as a timed
 * stream. Raise and Start leave an order or a Stream behind m_mutex and wake the thread in Run,
 * which picks the next order, prepares its event without the lock and queues it. The queued signal
 * prepared then brings Deliver to the object's own thread, where the event goes out. Stop empties
 * the queues and raises m_round, by which Run knows that an event still in preparation is out of
 * date. m_files stays outside the lock, so Load, Raise and Start belong to one thread.
 */
#include "Site/AlarmSource.h"
#include "Hubstore/AlarmEvent.h"
#include "Hubstore/Hubstore.h"
#include "Site/FaceStore.h"
#include "Site/JsonNode.h"
#include "Site/KnownFaces.h"
#include "Site/Recordings.h"
#include "Site/Sightings.h"
#include "Site/Site.h"
#include <QDateTime>
#include <QDir>
#include <QLocale>
#include <QRegularExpression>
#include <algorithm>

namespace site {

using protocol::PicBinary;
using Clock = std::chrono::steady_clock;

struct AlarmSource::File { // shared by threads, never changed
    QString name;
    int32_t eventType;
    QRegularExpression cameras;
    int weight;
    protocol::IntelAlarmInfoStruct alarm; // its pictures are shared with other files
};

struct AlarmSource::Event : hubstore::IAlarmEvent {
    hubstore::IntelAlarmEventInfo info;
    hubstore::IntelAlarmEventInfo GetAlarmEventInfo() const override { return info; }
};

// Used only under m_mutex once Start has handed it over. Start leaves no entry without a camera
// and no stream without an entry, which Next relies on.
struct AlarmSource::Stream {
    struct Entry {
        std::shared_ptr<const File> file;
        std::vector<const kest7310::ICamera*> cameras;
        double weight;
        double credit = 0;
    };
    std::vector<Entry> entries;
    double rate;
    int atOnce;
    int count = 0; // of the alarms so far
    Clock::time_point start = Clock::now();

    // Counted from the start, not from the last alarm, so that delays don't add up. With rate 2
    // and atOnce 3 the alarms are due at 0, .12, .24, .86 and 1.36 seconds; with atOnce 0 the
    // first one waits half a second.
    Clock::time_point NextTime() const
    {
        const double seconds =
            std::min(count, atOnce) * std::min(.12, 1 / rate) + std::max(0, count - atOnce + 1) / rate;
        return start + std::chrono::microseconds(int64_t(seconds * 1e6));
    }

    // The entries take turns, the heavier ones more often: nobody is seen twice in a row by chance.
    Order Next(std::mt19937& random)
    {
        ++count;
        double total = 0;
        for (Entry& entry : entries) {
            // At each turn all gain their weight and the chosen one pays the total, so the credits
            // stay balanced around 0. Weights 2 and 1 give the first entry, the second, then the
            // first again, and both are back at 0.
            entry.credit += entry.weight;
            total += entry.weight;
        }
        Entry& next = *std::max_element(
            entries.begin(), entries.end(), [](const Entry& a, const Entry& b) { return a.credit < b.credit; });
        next.credit -= total;
        const size_t first = random() % next.cameras.size();
        for (size_t i = 0; i < next.cameras.size(); ++i) {
            const kest7310::ICamera* camera = next.cameras[(first + i) % next.cameras.size()];
            if (camera->IsOnline() && camera->IsEnabled()) return {next.file, camera};
        }
        // The turn is spent all the same: count has grown, so Run moves on to the next time
        // instead of trying this one again.
        return {next.file, nullptr};
    }
};

AlarmSource::AlarmSource(QObject* parent) : QObject(parent)
{
    // Queued, because the thread emits while it holds m_mutex, which Deliver locks too. The thread
    // starts last, when it can use all members.
    connect(this, &AlarmSource::prepared, this, &AlarmSource::Deliver, Qt::QueuedConnection);
    m_thread = std::thread(&AlarmSource::Run, this);
}

AlarmSource::~AlarmSource()
{
    {
        std::lock_guard lock(m_mutex);
        m_isEnding = true;
    }
    m_changed.notify_one();
    m_thread.join();
}

// Load fills the pictures through this list and Prepare copies them through it; a record left out
// here gets neither.
void ForEachPicture(
    protocol::IntelAlarmInfoStruct& alarm, const std::function<void(protocol::AlarmPictureInfo&)>& visit)
{
    const auto visitAll = [&](auto&... pictures) { (visit(pictures), ...); };
    const auto face = [&](protocol::IntelAlarmFaceInfo& face) { visitAll(face.bkPic, face.SubPic, face.ThermalPic); };
    const auto human = [&](protocol::IntelAlarmHumanInfo& human) {
        visitAll(human.bkPic, human.SubPic, human.ExtraPic1, human.ExtraPic2, human.ExtraPic3);
    };
    face(alarm.FaceContrast.SnapFace);
    human(alarm.FaceContrast.SnapHuman);
    visitAll(alarm.FaceContrast.IntelAlarmPeopleInfo.Pic, alarm.VCASmart.bkPic);
    for (auto& target : alarm.IntelAlarmFaceInfoList) face(target);
    for (auto& target : alarm.IntelAlarmHumanInfoList) human(target);
    for (auto& target : alarm.IntelAlarmNonMotorInfoList) human(target.x);
    for (auto& target : alarm.IntelAlarmVehicleInfoList)
        visitAll(target.bkPic, target.SubPic, target.PlatebkPic, target.PlateSubPic, target.MixPic);
}

bool AlarmSource::Load(const QString& folder, QString* error)
{
    const QDir dir(folder);
    const QStringList names = dir.entryList({"*.json"}, QDir::Files, QDir::Name);
    std::vector<std::shared_ptr<const File>> files;
    std::map<std::string, std::shared_ptr<PicBinary>> pictures;
    // Follows what is being read, so that the error can name the file or, further down, the
    // picture in it.
    QString reading = folder;
    try {
        if (names.isEmpty()) throw std::runtime_error("no alarm files");
        for (const QString& name : names) {
            reading = dir.filePath(name);
            const JsonNode root = ReadJson(ReadFile(reading));
            auto file = std::make_shared<File>();
            file->name = QFileInfo(name).completeBaseName();
            file->eventType = root["eventType"].Number(0);
            if (!file->eventType) root["eventType"].Fail("missing");
            file->cameras.setPattern(QString::fromStdString(root["cameras"].Text()));
            file->cameras.setPatternOptions(QRegularExpression::CaseInsensitiveOption);
            if (!file->cameras.isValid()) root["cameras"].Fail(file->cameras.errorString().toStdString());
            file->weight = root["weight"].Number(1);
            file->alarm = root["alarm"].Record<protocol::IntelAlarmInfoStruct>();
            ForEachPicture(file->alarm, [&](protocol::AlarmPictureInfo& picture) {
                if (picture.url.empty()) return;
                // One entry for each url across all files, so a picture is read once however many
                // records name it.
                std::shared_ptr<PicBinary>& binary = pictures[picture.url];
                if (!binary) {
                    reading = dir.filePath(name) + ": " + QString::fromStdString(picture.url);
                    binary = std::make_shared<PicBinary>();
                    binary->data = ReadFile(dir.filePath(QString::fromStdString(picture.url))).toStdString();
                }
                picture.picBinary = binary;
            });
            files.push_back(file);
        }
    } catch (const std::runtime_error& reason) {
        *error = reading + ": " + QString::fromStdString(reason.what());
        return false;
    }
    // Only now, with nothing left to fail, are the old files replaced; a running stream and
    // waiting orders hold on to theirs.
    m_files = std::move(files);
    return true;
}

QStringList AlarmSource::Names() const
{
    QStringList names;
    for (const auto& file : m_files) names << file->name;
    return names;
}

bool AlarmSource::Raise(const QString& name, const std::string& cameraID)
{
    const auto file =
        std::find_if(m_files.begin(), m_files.end(), [&](const auto& known) { return known->name == name; });
    const kest7310::ICamera* camera = Site::Instance()->FindCamera(cameraID);
    if (file == m_files.end() || !camera) return false;
    {
        std::lock_guard lock(m_mutex);
        m_orders.push_back({*file, camera});
    }
    m_changed.notify_one();
    return true;
}

bool AlarmSource::Start(double alarmsASecond, const std::map<int32_t, double>& shareByEventType, int atOnce)
{
    // Comes first, so a former stream ends even if no new one can start.
    Stop();
    auto stream = std::make_unique<Stream>();
    std::map<int32_t, double> weightByEventType;
    for (const auto& file : m_files) {
        if (!shareByEventType.empty() && !shareByEventType.count(file->eventType)) continue;
        Stream::Entry entry{file, {}, double(file->weight)};
        for (const Group& group : Site::Instance()->Groups())
            for (const kest7310::ICamera* camera : Site::Instance()->Cameras(group.id))
                if (QString::fromStdString(camera->GetName()).contains(file->cameras)) entry.cameras.push_back(camera);
        // Left out before the sum, so that a file without a camera takes nothing from its event
        // type's share.
        if (entry.cameras.empty()) continue;
        weightByEventType[file->eventType] += entry.weight;
        stream->entries.push_back(std::move(entry));
    }
    if (stream->entries.empty() || alarmsASecond <= 0) return false;

    for (Stream::Entry& entry : stream->entries) {
        const auto share = shareByEventType.find(entry.file->eventType);
        // Splits the share by weight: two files of weights 2 and 1 with a share of .6 get .4 and
        // .2.
        if (share != shareByEventType.end()) entry.weight *= share->second / weightByEventType[share->first];
    }
    // Equal credits go to the entry that stands first, so without this the order of the file names
    // would decide. m_random belongs to the thread, hence another generator.
    std::shuffle(stream->entries.begin(), stream->entries.end(), std::mt19937(std::random_device()()));
    stream->rate = alarmsASecond;
    stream->atOnce = atOnce;
    {
        std::lock_guard lock(m_mutex);
        m_stream = std::move(stream);
    }
    m_changed.notify_one();
    return true;
}

// Needs no wake-up: a thread that still waits for the old stream's time finds nothing to do then
// and looks again.
void AlarmSource::Stop()
{
    std::lock_guard lock(m_mutex);
    ++m_round;
    m_stream.reset();
    m_orders.clear();
    m_events.clear();
}

void AlarmSource::Run()
{
    std::unique_lock lock(m_mutex);
    while (!m_isEnding) {
        // While the GUI thread is far behind, memory would fill with pictures: then the stream waits.
        const bool streams = m_stream && m_events.size() < 100;
        Order order;
        if (!m_orders.empty()) {
            order = m_orders.front();
            m_orders.pop_front();
        } else if (streams && m_stream->NextTime() <= Clock::now()) {
            order = m_stream->Next(m_random);
        } else if (streams) {
            m_changed.wait_until(lock, m_stream->NextTime());
        } else {
            m_changed.wait(lock);
        }
        // Also reached after each wait, since anything may have changed meanwhile: the loop then
        // looks at the state afresh.
        if (!order.camera) continue;

        // Raise, Stop and Deliver needn't wait while the event is prepared; if a stop changed the
        // round meanwhile, the event is dropped.
        const int round = m_round;
        lock.unlock();
        auto event = Prepare(order);
        lock.lock();
        if (round != m_round) continue;
        m_events.push_back(std::move(event));
        emit prepared();
    }
}

void AlarmSource::Deliver()
{
    std::shared_ptr<Event> event;
    {
        std::lock_guard lock(m_mutex);
        if (m_events.empty()) return; // stopped
        event = std::move(m_events.front());
        m_events.pop_front();
    }
    // The stream may have waited for the queue to fall below 100.
    m_changed.notify_one();
    // Sent without the lock, so that a receiver may call Raise or Stop here. The local pointer
    // keeps the event alive meanwhile.
    emit Fundo::CSingleton<hubstore::AlarmTransfer>::Instance()->signalAlarmEventInfo(event.get());
}

// No two alarms are quite alike, but all stay true to their pictures.
static void Vary(protocol::IntelAlarmInfoStruct& alarm, const QDateTime& now, std::mt19937& random)
{
    const auto upTo = [&](int limit) { return int(random() % uint(limit + 1)); };
    protocol::IntelAlarmFaceContrastInfo& comparison = alarm.FaceContrast;
    const double threshold = qMax(1, comparison.IntelAlarmPeopleInfo.FDThresh) * .01;
    // Moves by up to .03 either way but not below the threshold: .81 with a threshold of 80
    // becomes .80 to .84. Zero is left alone.
    if (comparison.Similarity > 0)
        comparison.Similarity = qBound(threshold, comparison.Similarity + upTo(6) * .01 - .03, .99);
    const auto age = [&](protocol::IntelAlarmFaceInfo& face) {
        if (face.age > 2) face.age += upTo(4) - 2;
    };
    age(comparison.SnapFace);
    for (protocol::IntelAlarmFaceInfo& face : alarm.IntelAlarmFaceInfoList) age(face);
    for (protocol::IntelAlarmMEFInfo& phone : alarm.IntelAlarmMEFInfoList)
        phone.time = QLocale::c().toString(now.addSecs(-upTo(20)), "yyyy-MM-dd HH:mm:ss").toStdString();
    // A local time would be written without its offset from UTC; this one carries it.
    if (!alarm.LFPD.time.empty())
        alarm.LFPD.time = now.toOffsetFromUtc(now.offsetFromUtc()).toString(Qt::ISODate).toStdString();
}

// The device remembers the visit that such an alarm tells of as the person's latest.
static void Remember(const kest7310::ICamera& camera, protocol::IntelAlarmInfoStruct& alarm, const QDateTime& now)
{
    protocol::IntelAlarmFaceContrastInfo& comparison = alarm.FaceContrast;
    const std::string& id = comparison.Occurrences ? comparison.RecordDataIndex : alarm.LFPD.LFPDFacelibDataIndex;
    if (id.empty()) return;
    const protocol::AlarmPictureInfo& scene = comparison.SnapFace.bkPic;
    const Visit latest{std::to_string(FirstSdkChannel + camera.GetChannelNo() - 1),
        now.toOffsetFromUtc(now.offsetFromUtc()).toString(Qt::ISODate).toStdString(), comparison.SnapFace.SubPic.url,
        scene.url, scene.PictureRectList.empty() ? protocol::PictureRect() : scene.PictureRectList[0]};
    Site::Instance()->Change<FaceStore>(camera.GetDeviceID(), [&](FaceStore& faces) {
        for (Visitor& person : faces.visitors.people) {
            if (person.id != id) continue;
            std::vector<Visit>& visits = person.visits;
            // The newest stands first, so cutting the list drops the oldest.
            visits.insert(visits.begin(), latest);
            const size_t limit = comparison.Occurrences ? VisitorStore::limit : faces.visitors.seldom;
            if (visits.size() > limit) visits.resize(limit);
            // The alarm then tells the same count as the store, this visit included.
            if (comparison.Occurrences) comparison.Occurrences = int(visits.size());
        }
    });
}

// Runs without m_mutex, on the thread that owns m_random. The event gets its own copy of the
// alarm, since the File must not change, and the same moment serves all steps. Pictures are copied
// last, so that whatever the steps before put in is covered too.
std::shared_ptr<AlarmSource::Event> AlarmSource::Prepare(const Order& order)
{
    const QDateTime now = QDateTime::currentDateTime();
    auto event = std::make_shared<Event>();
    hubstore::IntelAlarmEventInfo& info = event->info;
    info.deviceID = order.camera->GetDeviceID();
    info.cameraID = order.camera->GetID();
    info.eventType = order.file->eventType;
    info.alarmTime = now.toSecsSinceEpoch();
    info.cameraName = order.camera->GetName();
    info.alarmInfo = order.file->alarm;
    AddSightings(info.cameraID, info.alarmInfo);
    KeepAlarmPicture(info.cameraID);
    Recognise(info);
    Vary(info.alarmInfo, now, m_random);
    Remember(*order.camera, info.alarmInfo, now);
    std::map<const PicBinary*, std::shared_ptr<PicBinary>> copies; // a picture that several records name stays one
    ForEachPicture(info.alarmInfo, [&](protocol::AlarmPictureInfo& picture) {
        std::shared_ptr<PicBinary>& copy = copies[picture.picBinary.get()];
        if (!copy) copy = std::make_shared<PicBinary>(*picture.picBinary);
        picture.picBinary = copy;
    });
    return event;
}

} // namespace site
