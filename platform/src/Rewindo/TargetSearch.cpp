// The search for whoever crossed a line or was in an area: it follows all who move through the camera's scene.
#include "Rewindo/TargetSearch.h"
#include "Livecast/MakeScene.h"
#include "Site/Intelligence.h"
#include "Site/Site.h"
#include <algorithm>

namespace Rewindo {
namespace {

bool ReadRule(const std::string& text, site::SmartRule& rule)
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

// The seconds in which a rule is broken, as spans.
std::vector<std::pair<int64_t, int64_t>> FindHits(const Livecast::Scene& scene,
    const std::vector<site::SmartRule>& rules, int64_t begin, int64_t end, const std::function<bool()>& isInterrupted)
{
    constexpr int stepsPerSecond = int(1 / Livecast::stepSeconds);
    std::vector<std::pair<int64_t, int64_t>> hits;
    std::vector<QLineF> steps;
    const auto isBroken = [&](const site::SmartRule& rule, double seconds) {
        const bool isArea = rule.points.size() > 2; // any part of a body lies in it, but only feet cross a line
        for (const double height : {0., .5, 1., 1.5}) {
            if (height > 0 && !isArea) break;
            scene.FindSteps(steps, seconds, height);
            if (std::any_of(steps.begin(), steps.end(), [&](auto& step) { return site::IsBroken(rule, step); }))
                return true;
        }
        return false;
    };
    for (int64_t i = 1; i <= (end - begin) * stepsPerSecond; ++i) {
        if (i % 10000 == 0 && isInterrupted()) return {};
        const double now = double(begin) + double(i) / stepsPerSecond;
        if (std::none_of(rules.begin(), rules.end(), [&](auto& rule) { return isBroken(rule, now); })) continue;
        const int64_t second = begin + (i - 1) / stepsPerSecond;
        if (hits.empty() || hits.back().second < second) hits.emplace_back(second, second);
        hits.back().second = second + 1;
    }
    return hits;
}

int64_t ReadTime(const std::string& text)
{
    return QDateTime::fromString(QString::fromStdString(text), Qt::ISODate).toSecsSinceEpoch();
}

} // namespace

bool CSearchFileTarget::SearchRecordFilesTarget(const SearchTargetRecordFilesParam& param)
{
    if (!param.camera) return site::Site::Fail(site::elementGone);
    struct Part {
        std::vector<site::SmartRule> rules;
        int64_t begin, end;
    };
    std::vector<Part> parts;
    for (const SearchFilesTargetCond& condition : param.conditions) {
        std::vector<site::SmartRule> rules(condition.conditions.size());
        for (size_t i = 0; i < rules.size(); ++i)
            if (!ReadRule(condition.conditions[i], rules[i])) return site::Site::Fail(site::invalidRequest);
        for (const SearchFilesTargetTime& time : condition.times)
            parts.push_back({rules, ReadTime(time.begin), ReadTime(time.end)});
    }
    m_conditions = param.conditions;
    const std::string id = param.camera->GetID(), name = param.camera->GetName();
    SetClearFilesAll();
    return Search("SearchRecordFilesTarget", *param.camera, [=](Found& found) {
        const std::unique_ptr<Livecast::Scene> scene = Livecast::MakeScene(id, name); // as the camera records it
        for (const Part& part : parts)
            for (const auto& [begin, end] :
                FindHits(*scene, part.rules, part.begin, part.end, [this] { return IsInterrupted(); }))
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
