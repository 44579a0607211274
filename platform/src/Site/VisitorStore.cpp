/*
 * Turns the visitors in the site's file into what the devices remember of them. A person's
 * pictures are read once; then each device gets visits of its own, made from the pictures that its
 * cameras can have taken, and these are given times. They go to AddSightings for each of its
 * cameras and, with the person's data, into its FaceStore. Content must already hold its groups,
 * devices and cameras, as they are looked up here.
 */
#include "Site/VisitorStore.h"
#include "Site/JsonNode.h"
#include "Site/Sightings.h"
#include "Site/Tree.h"
#include <QDateTime>
#include <QRegularExpression>
#include <random>

namespace site {
namespace {

struct Picture {
    QRegularExpression cameras; // matches the names of those that can have taken it
    std::string face, scene;
    protocol::PictureRect rect;
};

std::vector<Picture> ReadPictures(const JsonNode& list)
{
    std::vector<Picture> pictures;
    for (const JsonNode& item : list.Items()) {
        const QRegularExpression cameras(
            QString::fromStdString(item["cameras"].Text()), QRegularExpression::CaseInsensitiveOption);
        // An invalid expression matches nothing, so without this test the visitor would just be
        // missing.
        if (!cameras.isValid()) item["cameras"].Fail(cameras.errorString().toStdString());
        pictures.push_back(
            {cameras, item["face"].Identifier(), item["scene"].Text(), item["rect"].Record<protocol::PictureRect>()});
    }
    return pictures;
}

// So many visits, or one for each picture that these cameras can have taken; once all are used, they return mirrored.
std::vector<Visit> MakeVisits(
    const std::vector<Picture>& pictures, const std::vector<const Camera*>& cameras, int count)
{
    std::vector<Visit> visits;
    for (const Picture& picture : pictures) {
        std::vector<std::string> channels;
        for (const Camera* camera : cameras)
            if (QString::fromStdString(camera->GetName()).contains(picture.cameras))
                channels.push_back(std::to_string(FirstSdkChannel + camera->GetChannelNo() - 1));
        // The number of visits so far picks the channel, which spreads the pictures: if two
        // cameras match them all, visits alternate between the two.
        if (!channels.empty())
            visits.push_back(
                {channels[visits.size() % channels.size()], {}, picture.face, picture.scene, picture.rect});
    }
    const size_t taken = visits.size();
    // A count of 0 keeps one visit for each picture. With no visits there is nothing to repeat,
    // and the remainder below would divide by zero.
    if (count && taken) visits.resize(size_t(count));
    // Copies only the first round, so the suffix is added once: with 3 taken and a count of 7,
    // visits 3 and 6 both repeat visit 0.
    for (size_t i = taken; i < visits.size(); ++i) {
        visits[i] = visits[i % taken];
        visits[i].face += "?mirrored";
    }
    return visits;
}

// Once or twice a day, and never at night.
void TellTimes(std::vector<Visit>& visits, const std::string& visitorID)
{
    std::seed_seq seed(visitorID.begin(), visitorID.end()); // no two visitors come together, and all come again
    std::mt19937 random(seed);
    // A plain remainder, as the numbers of std::mt19937 are the same with every standard library,
    // while those of its distributions are not.
    const auto upTo = [&](int hours) { return int(random() % uint(hours * 3600)); };
    const int opens = 7, closes = 20;
    QDateTime time = QDateTime::currentDateTime();
    // A fixed offset keeps a change to summer time out of the steps back, and the text below then
    // includes the offset.
    time = time.toOffsetFromUtc(time.offsetFromUtc());
    for (Visit& visit : visits) {
        // Goes back 3 to 18 hours from the visit before, so the newest comes first.
        time = time.addSecs(-3 * 3600 - upTo(15));
        // A time before opening moves to the afternoon before, between 16:00:00 and 19:59:59:
        // 03:00 on Tuesday becomes such a time on Monday. One after closing moves back within its
        // own day, so the order holds.
        if (time.time().hour() < opens) time = time.addDays(-1);
        if (time.time().hour() < opens || time.time().hour() >= closes)
            time.setTime(QTime(closes, 0).addSecs(-1 - upTo(4)));
        visit.time = time.toString(Qt::ISODate).toStdString();
    }
}

} // namespace

void AddVisitors(const JsonNode& root, Content& content)
{
    std::map<std::string, std::vector<const Camera*>> cameras; // by device
    for (const Group& group : content.groups)
        for (const auto& camera : content.Find(kest7310::CameraElement, group.id))
            cameras[camera->Get()->GetDeviceID()].push_back(static_cast<const Camera*>(camera.get()));
    for (const JsonNode& node : root["visitors"].Items()) {
        const std::vector<Picture> pictures = ReadPictures(node["pictures"]);
        for (const auto& device : content.devices) {
            std::vector<Visit> visits = MakeVisits(pictures, cameras[device->data.id], node["visits"].Number(0));
            if (visits.empty() && !pictures.empty()) continue; // without pictures, everybody looks for the person
            // The device is part of the seed, so the same person comes to each at other times.
            TellTimes(visits, device->data.id + node["id"].Identifier());
            for (const Camera* camera : cameras[device->data.id]) AddSightings(*camera, visits, content.topics);
            content.topics.Get<FaceStore>(device->data.id)
                .visitors.people.push_back({node["id"].Identifier(), node["name"].Text(), node["sex"].Text(),
                    node["phone"].Text(), node["picture"].Text(), node["age"].Text(), node["glasses"].Text(),
                    node["mask"].Text(), visits});
        }
    }
}

} // namespace site
