// Reads the site's files: whatever is wrong in one is told with its place.
#pragma once
#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QVariant>
#include <stdexcept>
#include <vector>

namespace site {

// Wraps a JSON value together with the path that led to it, so that a failed check names the spot,
// such as libraries[0].name. ReadJson gives the root with an empty path; lookups by key and Items
// lengthen it on the way down, and the accessors check the type at the end. An absent value is let
// through by Items, Text, Number, Flag and Map, which give something empty or the caller's
// default, while Identifier, Json and a further lookup by key throw. A JSON null is not absent and
// fails these checks.
class JsonNode { // a value of the document that knows its place
public:
    JsonNode(const QJsonValue& value, const QString& place) : m_value(value), m_place(place) {}

    [[noreturn]] void Fail(const std::string& reason) const
    {
        throw std::runtime_error((m_place.isEmpty() ? "the document" : m_place.toStdString()) + ": " + reason);
    }
    JsonNode operator[](const char* key) const
    {
        if (!m_value.isObject()) Fail("not an object");
        return {m_value.toObject().value(QLatin1String(key)), m_place + (m_place.isEmpty() ? "" : ".") + key};
    }
    bool IsThere() const { return !m_value.isUndefined(); }
    std::vector<JsonNode> Items() const
    {
        if (!m_value.isArray() && !m_value.isUndefined()) Fail("not a list");
        std::vector<JsonNode> items;
        // The size before the insertion is the item's index, from 0.
        for (const QJsonValue& item : m_value.toArray())
            items.emplace_back(item, QString("%1[%2]").arg(m_place).arg(items.size()));
        return items;
    }
    std::string Text() const // "" when it is not there
    {
        if (!m_value.isString() && !m_value.isUndefined()) Fail("not a text");
        return m_value.toString().toStdString();
    }
    std::string Identifier() const
    {
        const std::string text = Text();
        if (text.empty()) Fail("missing");
        return text;
    }
    // A number with a fraction also gives the default: 2.5 read with Number(1) is 1.
    int Number(int missing) const
    {
        if (!m_value.isDouble() && !m_value.isUndefined()) Fail("not a number");
        return m_value.toInt(missing);
    }
    bool Flag(bool missing) const
    {
        if (!m_value.isBool() && !m_value.isUndefined()) Fail("neither true nor false");
        return m_value.toBool(missing);
    }
    QVariantMap Map() const
    {
        if (!m_value.isObject() && !m_value.isUndefined()) Fail("not an object");
        return m_value.toObject().toVariantMap();
    }

    QByteArray Json() const // of an object
    {
        if (!m_value.isObject()) Fail("not an object");
        return QJsonDocument(m_value.toObject()).toJson(QJsonDocument::Compact);
    }
    // ReadRecord depends on R, so the call is resolved where Record is instantiated.
    template <class R> R Record() const // a message record
    {
        R record;
        if (!ReadRecord(record, Json().toStdString())) Fail("too long");
        return record;
    }

private:
    QJsonValue m_value;
    QString m_place;
};

inline QByteArray ReadFile(const QString& path) // throws std::runtime_error with the reason
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) throw std::runtime_error(file.errorString().toStdString());
    return file.readAll();
}

inline JsonNode ReadJson(const QByteArray& json) // an object; throws std::runtime_error, as its nodes do
{
    QJsonParseError error;
    const QJsonDocument document = QJsonDocument::fromJson(json, &error);
    if (error.error != QJsonParseError::NoError) {
        const QByteArray before = json.left(error.offset);
        throw std::runtime_error("line " + std::to_string(before.count('\n') + 1) + ", column "
            + std::to_string(before.size() - before.lastIndexOf('\n')) + ": " + error.errorString().toStdString());
    }
    // A list at the top becomes null, so the first lookup by key throws.
    return {document.isObject() ? QJsonValue(document.object()) : QJsonValue(), QString()};
}

} // namespace site
