/*
 * Reads the JSON document of the site into a Content. ReadContent wraps the root in a Node, and
 * each Node reached from it carries its path, so a wrong value throws a std::runtime_error that
 * names a place such as groups[0].channels[2].id. The devices have to be read before the groups,
 * since Content::Add looks up the device of each channel.
 */
#include "Site/Tree.h"
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <algorithm>
#include <stdexcept>

namespace site {

std::shared_ptr<DeviceState> Content::FindDevice(const std::string& id) const
{
    for (const auto& device : devices)
        if (device->data.id == id) return device;
    return nullptr;
}

// All checks come before the first change, so a refused channel leaves the content as it was. The
// map points to the camera that the list owns; the list may grow without moving the camera itself.
void Content::Add(const Channel& channel)
{
    const auto device = FindDevice(channel.deviceID);
    if (!device) throw std::runtime_error("no device \"" + channel.deviceID + "\"");
    if (cameraByID.count(channel.id)) throw std::runtime_error("a second \"" + channel.id + "\"");
    const auto group =
        std::find_if(groups.begin(), groups.end(), [&](const Group& g) { return g.id == channel.groupID; });
    if (group == groups.end()) throw std::runtime_error("no group \"" + channel.groupID + "\"");
    cameras.push_back(std::make_shared<Camera>(channel, group->name, device));
    cameraByID[channel.id] = cameras.back().get();
}

namespace {

// A missing value is undefined and mostly gives a default, while one of the wrong type fails. So
// no "online" means the default, but "online": "yes" or null is an error.
class Node { // a value of the document that knows its place
public:
    Node(const QJsonValue& value, const QString& place) : m_value(value), m_place(place) {}

    [[noreturn]] void Fail(const std::string& reason) const
    {
        throw std::runtime_error((m_place.isEmpty() ? "the document" : m_place.toStdString()) + ": " + reason);
    }
    Node operator[](const char* key) const
    {
        if (!m_value.isObject()) Fail("not an object");
        return {m_value.toObject().value(QLatin1String(key)), m_place + (m_place.isEmpty() ? "" : ".") + key};
    }
    // A missing list is an empty one, so callers can loop without asking first.
    std::vector<Node> Items() const
    {
        if (!m_value.isArray() && !m_value.isUndefined()) Fail("not a list");
        std::vector<Node> items;
        for (const QJsonValue& item : m_value.toArray())
            items.emplace_back(item, QString("%1[%2]").arg(m_place).arg(items.size()));
        return items;
    }
    std::string Text() const // "" when it is not there
    {
        if (!m_value.isString() && !m_value.isUndefined()) Fail("not a text");
        return m_value.toString().toStdString();
    }
    // For what must be there: an empty text fails just like a missing one.
    std::string Identifier() const
    {
        const std::string text = Text();
        if (text.empty()) Fail("missing");
        return text;
    }
    // A number with a fraction also gives the default: 1.5 with the default 1 is read as 1.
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

private:
    QJsonValue m_value;
    QString m_place;
};

void ReadGroup(const Node& node, Content& content)
{
    const Group group{node["id"].Identifier(), node["name"].Identifier()};
    // The group goes in before its channels, because Content::Add looks for it by its ID.
    content.groups.push_back(group);
    for (const Node& item : node["channels"].Items()) {
        Channel channel{item["id"].Identifier(), item["name"].Identifier(), group.id, item["deviceID"].Identifier(),
            item["no"].Number(1), item["online"].Flag(true), item["enabled"].Flag(true), item["kind"].Number(0), {}};
        for (const Node& feature : item["features"].Items()) channel.features.insert(feature.Identifier());
        // Content::Add doesn't know the place in the document, so its reason is thrown again with
        // the channel's path in front.
        try {
            content.Add(channel);
        } catch (const std::runtime_error& error) {
            item.Fail(error.what());
        }
    }
}

} // namespace

Content ReadContent(const QByteArray& json)
{
    QJsonParseError error;
    const QJsonDocument document = QJsonDocument::fromJson(json, &error);
    if (error.error != QJsonParseError::NoError) {
        // Counts bytes, not characters. With an error at offset 12 and the last line break at
        // index 9, the column is 3; on the first line lastIndexOf gives -1, which makes the first
        // column 1.
        const QByteArray before = json.left(error.offset);
        throw std::runtime_error("line " + std::to_string(before.count('\n') + 1) + ", column "
            + std::to_string(before.size() - before.lastIndexOf('\n')) + ": " + error.errorString().toStdString());
    }

    Content content;
    // A document that is a list becomes null here, so the first access below fails with "the
    // document: not an object".
    const Node root(document.isObject() ? QJsonValue(document.object()) : QJsonValue(), QString());
    for (const Node& node : root["devices"].Items()) {
        auto device = std::make_shared<DeviceState>();
        device->data = {node["id"].Identifier(), node["name"].Identifier(), node["address"].Text(), true,
            node["category"].Number(0), node["type"].Number(0), node["accessMode"].Number(2)};
        // The index of the device in the list, from 0.
        device->userID = int(content.devices.size());
        device->online = node["online"].Flag(true);
        content.devices.push_back(device);
    }
    for (const Node& node : root["groups"].Items()) ReadGroup(node, content);
    for (const Node& node : root["faults"].Items()) {
        // Either missing or empty, which leaves the default code, or exactly a pair such as [17,
        // 4514].
        const std::vector<Node> code = node["error"].Items();
        if (!code.empty() && code.size() != 2) node["error"].Fail("not a module and a code");
        content.faults.push_back({node["call"].Text(), node["target"].Text(), node["delayMs"].Number(0),
            code.empty() ? Fundo::Error::ErrorCode{} : Fundo::Error::ErrorCode{code[0].Number(0), code[1].Number(0)},
            node["times"].Number(-1)});
    }
    // Taken over as they are: unknown keys are not refused here.
    content.settings = root["settings"].Map();
    for (const Node& node : root["deniedRights"].Items())
        content.deniedRights.emplace_back(node["module"].Number(0), node["right"].Number(0), node["id"].Identifier());
    return content;
}

} // namespace site
