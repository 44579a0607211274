/*
 * Answers the requests about a device's visitors, through the table at the end. A search lists the
 * people with few visits page by page, and gives each an ID as detailKey1. A client sends such an
 * ID back, in the body or in the path, to get the person's visits. Both ways end in TellVisits,
 * which acts as if the visits were gathered over several questions; the count of these is kept per
 * device, not per visitor.
 */
#include "Featurix/PersonSearch.h"
#include "Linkspan/KorvaAnswers.h"
#include "Site/Site.h"
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <algorithm>

namespace linkspan {
namespace {

using Reply = protocol::KorvaPassThroughRsp;
using site::Visit;
using site::Visitor;
using site::VisitorStore;

QString Text(const std::string& text) { return QString::fromStdString(text); }
std::string Document(const QJsonObject& json)
{
    return QJsonDocument(json).toJson(QJsonDocument::Compact).toStdString();
}

// The tasks of a device differ in their index only.
void SearchRareVisitors(const KorvaCall& call, Reply& reply)
{
    const Featurix::LFPDSearchTaskDescription wanted(call.body);
    if (wanted.facelibDataIndex.empty() || wanted.resultPosition < 0 || wanted.maxResults <= 0) {
        reply.statusBuffer = "not a search";
        return;
    }
    // A copy, so the whole page is made from one state of the store.
    const VisitorStore store = site::Site::Instance()->Get<site::FaceStore>(call.deviceID).visitors;
    const size_t first = size_t(wanted.resultPosition), count = size_t(wanted.maxResults);
    QJsonArray persons;
    size_t total = 0;
    for (const Visitor& visitor : store.people) {
        if (visitor.visits.size() > store.seldom) continue;
        // Each seldom visitor counts towards the total, also those outside the page.
        const size_t position = total++;
        // The first test keeps the subtraction from going below zero. Position 20 with at most 10
        // results takes the positions 20 to 29.
        if (position < first || position - first >= count) continue;
        const std::string last = visitor.visits.empty() ? "" : visitor.visits.front().time;
        persons.append(QJsonObject{{"frequency", int(visitor.visits.size())}, {"time", Text(last)},
            {"picture", Text(visitor.picture)}, {"name", Text(visitor.name)}, {"sex", Text(visitor.sex)},
            {"phone", Text(visitor.phone)}, {"detailKey1", Text(visitor.id)}, {"detailKey2", "visits"}});
    }
    // With 25 matches, a page of 10 from position 10 reaches 20 and says MORE; the page from 20
    // holds 5, reaches 25 and says OK. A page past the end is empty and says NO MATCH, though
    // totalMatches is still 25.
    const bool isLast = first + size_t(persons.size()) >= total;
    const char* const status = persons.isEmpty() ? "NO MATCH" : isLast ? "OK" : "MORE";
    reply.outBuffer = Document({{"status", status}, {"totalMatches", int(total)}, {"persons", persons}});
}

QJsonObject Describe(const Visitor& visitor, const Visit& visit)
{
    const protocol::PictureRect& rect = visit.rect;
    return {{"time", Text(visit.time)}, {"channel", Text(visit.channel)}, {"age", Text(visitor.age)},
        {"gender", Text(visitor.sex)}, {"glasses", Text(visitor.glasses)}, {"mask", Text(visitor.mask)},
        {"face", Text(visit.face)}, {"scene", Text(visit.scene)},
        {"rect", QJsonObject{{"x", rect.x}, {"y", rect.y}, {"width", rect.width}, {"height", rect.height}}}};
}

void TellVisits(const KorvaCall& call, const std::string& visitorID, Reply& reply)
{
    // Needs Change even though it only tells something, because each question is counted in the
    // store.
    site::Site::Instance()->Change<site::FaceStore>(call.deviceID, [&](site::FaceStore& faces) {
        VisitorStore& store = faces.visitors;
        const auto visitor = std::find_if(
            store.people.begin(), store.people.end(), [&](const Visitor& known) { return known.id == visitorID; });
        ++store.asked;
        // With questions at 3 the replies show 33, 66 and 100 percent, and the captures come with
        // the last. With 0 the progress stays at 99 and the gathering doesn't end.
        const bool isGathered = store.questions && store.asked >= store.questions;
        QJsonArray captures;
        // An unknown visitor goes through the same progress and ends with an empty list, not with
        // an error.
        if (isGathered && visitor != store.people.end())
            for (const Visit& visit : visitor->visits) captures.append(Describe(*visitor, visit));
        const int progress = isGathered ? 100 : store.questions ? 100 * store.asked / store.questions : 99;
        reply.outBuffer = Document({{"progress", progress}, {"captures", captures}});
        // The next question begins a new gathering, for whichever visitor it asks.
        if (isGathered) store.asked = 0;
    });
}

void TellRareVisitor(const KorvaCall& call, Reply& reply)
{
    TellVisits(call, Featurix::LFPDDetailDescription(call.body).detailKey1, reply);
}
// The line of this request has one *, so there is exactly one name.
void TellFrequentVisitor(const KorvaCall& call, Reply& reply) { TellVisits(call, call.names[0], reply); }

} // namespace

std::vector<KorvaAnswer> VisitorAnswers()
{
    return {
        {"POST /Korva/SDT/LFPD/searchTask/result?format=json", SearchRareVisitors},
        {"POST /Korva/SDT/LFPD/searchTask/result/recordData?format=json", TellRareVisitor},
        {"GET /Korva/SDT/HFPD/searchTask/result/recordData/*?format=json", TellFrequentVisitor},
    };
}

} // namespace linkspan
