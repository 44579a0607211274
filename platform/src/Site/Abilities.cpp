/*
 * Walks through the node's records and keeps each as JSON text under its key, so the result needs
 * no JsonNode.
 */
#include "Site/Abilities.h"
#include "Site/JsonNode.h"

site::Abilities site::ReadAbilities(const JsonNode& node)
{
    Abilities abilities;
    const QVariantMap records = node.Map();
    for (auto record = records.begin(); record != records.end(); ++record)
        abilities.texts[record.key().toStdString()] = node[record.key().toUtf8()].Json().toStdString();
    return abilities;
}
