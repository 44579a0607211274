#include "Featurix/PersonSearch.h"
#include "Featurix/ParseJson.h"
#include <QJsonArray>

namespace Featurix {

static std::string Text(const QJsonValue& json, const char* key) { return json[key].toString().toStdString(); }

static void Read(const QJsonValue& json, LFPDSearchTaskDescription& description)
{
    description.facelibDataIndex = Text(json, "facelibDataIndex");
    description.resultPosition = json["resultPosition"].toInt();
    description.maxResults = json["maxResults"].toInt();
}

static void Read(const QJsonValue& json, LFPDSearchTaskResult& result)
{
    result.status = Text(json, "status");
    result.totalMatches = json["totalMatches"].toInt();
    for (const QJsonValue& person : json["persons"].toArray())
        result.items.push_back({person["frequency"].toInt(), Text(person, "picture"), Text(person, "name"),
            Text(person, "sex"), Text(person, "phone"), Text(person, "detailKey1"), Text(person, "detailKey2")});
}

static void Read(const QJsonValue& json, LFPDDetailDescription& description)
{
    description.facelibDataIndex = Text(json, "facelibDataIndex");
    description.detailKey1 = Text(json, "detailKey1");
    description.detailKey2 = Text(json, "detailKey2");
}

static void Read(const QJsonValue& json, LFPDSearchFaceResult& result)
{
    result.progress = json["progress"].toInt(-1);
    for (const QJsonValue& capture : json["captures"].toArray()) {
        const QJsonValue rect = capture["rect"];
        result.items.push_back({Text(capture, "time"), Text(capture, "channel"), Text(capture, "age"),
            Text(capture, "gender"), Text(capture, "glasses"), Text(capture, "smile"), Text(capture, "mask"),
            Text(capture, "expression"), Text(capture, "beard"), Text(capture, "face"), Text(capture, "scene"),
            {rect["x"].toDouble(), rect["y"].toDouble(), rect["width"].toDouble(), rect["height"].toDouble()}});
    }
}

bool LFPDSearchTaskDescription::Parse(const std::string& text) { return ParseJson(*this, text); }
bool LFPDSearchTaskResult::Parse(const std::string& text) { return ParseJson(*this, text); }
bool LFPDDetailDescription::Parse(const std::string& text) { return ParseJson(*this, text); }
bool LFPDSearchFaceResult::Parse(const std::string& text) { return ParseJson(*this, text); }

static std::string Document(const QJsonObject& json)
{
    return QJsonDocument(json).toJson(QJsonDocument::Compact).toStdString();
}

std::string LFPDSearchTaskDescription::CreatJsonParser(const LFPDSearchTaskDescription& description) const
{
    return Document({{"facelibDataIndex", QString::fromStdString(description.facelibDataIndex)},
        {"resultPosition", description.resultPosition}, {"maxResults", description.maxResults}});
}

std::string LFPDDetailDescription::CreatJsonParser(const LFPDDetailDescription& description) const
{
    return Document({{"facelibDataIndex", QString::fromStdString(description.facelibDataIndex)},
        {"detailKey1", QString::fromStdString(description.detailKey1)},
        {"detailKey2", QString::fromStdString(description.detailKey2)}});
}

} // namespace Featurix
