// The search for whoever crossed a line or was in an area: it follows all who move through the camera's scene.
#include "Rewindo/TargetSearch.h"
#include "Livecast/Scene.h"
#include "Site/Site.h"
#include <QPolygonF>
#include <algorithm>

namespace Rewindo {
namespace {

// An area is hit by each step that ends inside it, not just by the one that enters. A line is hit
// only when the way between two steps crosses it, so somebody who has just appeared, with both
// points equal, can't hit one.
struct Rule {
    QPolygonF points; // two: a line
    bool IsHit(const QPointF& from, const QPointF& to) const
    {
        if (points.size() > 2) return points.containsPoint(to, Qt::WindingFill);
        return QLineF(points[0], points[1]).intersects(QLineF(from, to), nullptr) == QLineF::BoundedIntersection;
    }
};

bool ReadRule(const std::string& text, Rule& rule)
{
    const QStringList words = QString::fromStdString(text).split(' ', Qt::SkipEmptyParts);
    bool isValid = words.size() > 2;
    for (const QString& word : words.mid(1)) {
        bool isX = false, isY = false;
        rule.points << QPointF(word.section(',', 0, 0).toDouble(&isX), word.section(',', 1).toDouble(&isY));
        isValid &= isX && isY;
    }
    return isValid && words[0] == (words.size() == 3 ? "line" : "area");
}

constexpr int stepsPerSecond = 5;

// The seconds between the two in which a rule is hit, as spans.
std::vector<std::pair<int64_t, int64_t>> FindHits(const Livecast::Scene& scene, const std::vector<Rule>& rules,
    int64_t begin, int64_t end, const std::function<bool()>& isInterrupted)
{
    std::vector<std::pair<int64_t, int64_t>> hits;
    std::vector<Livecast::Passer> before, now;
    scene.FindPassers(before, double(begin));
    // Looks at the scene every 200 ms and compares each look with the one before. An end that is
    // not after the begin gives no steps and no hits.
    for (int64_t step = 1; step <= (end - begin) * stepsPerSecond; ++step) {
        // Asked once per 2000 seconds of the scene. The empty result does no harm, as Run drops
        // the files of an interrupted search.
        if (step % 10000 == 0 && isInterrupted()) return {};
        scene.FindPassers(now, double(begin) + double(step) / stepsPerSecond);
        const auto isHit = [&](const Livecast::Passer& passer) {
            // The round must match, too: the same number in another round is a new passage, and
            // joining the two places would cross lines that nobody crossed.
            const auto last = std::find_if(before.begin(), before.end(),
                [&](const auto& other) { return other.number == passer.number && other.round == passer.round; });
            const QPointF from = last == before.end() ? passer.foot : last->foot;
            return std::any_of(
                rules.begin(), rules.end(), [&](const Rule& rule) { return rule.IsHit(from, passer.foot); });
        };
        if (std::any_of(now.begin(), now.end(), isHit)) {
            // Steps 1 to 5 belong to the first second. Hits in the seconds 1000, 1001 and 1003
            // become the spans 1000–1002 and 1003–1004.
            const int64_t second = begin + (step - 1) / stepsPerSecond;
            if (hits.empty() || hits.back().second < second) hits.emplace_back(second, second);
            hits.back().second = second + 1;
        }
        std::swap(before, now);
    }
    return hits;
}

// A text without an offset is read as local time.
int64_t ReadTime(const std::string& text)
{
    return QDateTime::fromString(QString::fromStdString(text), Qt::ISODate).toSecsSinceEpoch();
}

} // namespace

bool CSearchFileTarget::SearchRecordFilesTarget(const SearchTargetRecordFilesParam& param)
{
    if (!param.camera) return site::Site::Fail({17, 4514});
    struct Part {
        std::vector<Rule> rules;
        int64_t begin, end;
    };
    // All conditions are read before anything is changed, so a bad one leaves the former
    // conditions and files alone. Each time span gets all rules of its condition, and a hit of any
    // one of them is enough.
    std::vector<Part> parts;
    for (const SearchFilesTargetCond& condition : param.conditions) {
        std::vector<Rule> rules(condition.conditions.size());
        for (size_t i = 0; i < rules.size(); ++i)
            if (!ReadRule(condition.conditions[i], rules[i])) return site::Site::Fail({50, 17});
        for (const SearchFilesTargetTime& time : condition.times)
            parts.push_back({rules, ReadTime(time.begin), ReadTime(time.end)});
    }
    m_conditions = param.conditions;
    const std::string id = param.camera->GetID(), name = param.camera->GetName();
    // Makes the result replace the former files instead of adding to them; it also lifts the
    // range.
    SetClearFilesAll();
    return Search("SearchRecordFilesTarget", *param.camera, [=](Found& found) {
        const Livecast::Scene scene(id, name);
        for (const Part& part : parts)
            for (const auto& [begin, end] :
                FindHits(scene, part.rules, part.begin, part.end, [this] { return IsInterrupted(); }))
                found.push_back(std::make_unique<CDVRContinuousFile>(int(found.size()), name, 1, begin, end, 0));
    });
}

PlaybackFiles CSearchFileTarget::GetSearchTargetFiles() const
{
    PlaybackFiles files;
    GetFiles(files);
    return files;
}

} // namespace Rewindo
