/*
 * Turns JSON texts into the records of a search for persons and faces, and two of those records
 * back into JSON. Each Parse goes through ParseJson, which empties the record and then calls the
 * Read for its type. The two descriptions also go the other way, through Document, so their keys
 * in Read and in CreatJsonParser must stay the same. A missing key fails nothing: it leaves an
 * empty text or a zero.
 */
#include "Featurix/PersonSearch.h"
#include "Featurix/ParseJson.h"
#include <QJsonArray>

namespace Featurix {

static std::string Field(const QJsonValue& json, const char* key) { return json[key].toString().toStdString(); }

// ParseJson finds each Read by the type of its record, so a new record needs its own overload in
// this namespace.
static void Read(const QJsonValue& json, LFPDSearchTaskDescription& description)
{
    description.facelibDataIndex = Field(json, "facelibDataIndex");
    description.resultPosition = json["resultPosition"].toInt();
    description.maxResults = json["maxResults"].toInt();
}

static void Read(const QJsonValue& json, LFPDSearchTaskResult& result)
{
    result.status = Field(json, "status");
    result.totalMatches = json["totalMatches"].toInt();
    // The values are filled in by position, so their order must follow the fields of the item.
    // Without "persons" the list stays empty.
    for (const QJsonValue& person : json["persons"].toArray())
        result.items.push_back({person["frequency"].toInt(), Field(person, "time"), Field(person, "picture"),
            Field(person, "name"), Field(person, "sex"), Field(person, "phone"), Field(person, "detailKey1"),
            Field(person, "detailKey2")});
}

static void Read(const QJsonValue& json, LFPDDetailDescription& description)
{
    description.facelibDataIndex = Field(json, "facelibDataIndex");
    description.detailKey1 = Field(json, "detailKey1");
    description.detailKey2 = Field(json, "detailKey2");
}

static void Read(const QJsonValue& json, LFPDSearchFaceResult& result)
{
    // A missing progress gives -1, so it can be told from a 0 that was sent.
    result.progress = json["progress"].toInt(-1);
    for (const QJsonValue& capture : json["captures"].toArray()) {
        // Without a "rect" all four numbers are 0, and the capture is still kept.
        const QJsonValue rect = capture["rect"];
        result.items.push_back({Field(capture, "time"), Field(capture, "channel"), Field(capture, "age"),
            Field(capture, "gender"), Field(capture, "glasses"), Field(capture, "smile"), Field(capture, "mask"),
            Field(capture, "expression"), Field(capture, "beard"), Field(capture, "face"), Field(capture, "scene"),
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

// Writes the description that is passed in, not the object it is called on.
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
