/*
 * Turns the JSON description of a device's faces into a FaceStore and finds libraries in it by
 * identifier. ReadFaceStore goes from the device's limits down to libraries and persons; the first
 * malformed value throws, so no half-read store is returned.
 */
#include "Site/FaceStore.h"
#include "Featurix/FaceLibrary.h"
#include "Site/JsonNode.h"

namespace site {

// The pointer leads into the vector, so it is valid until libraries are added or removed.
FaceLibrary* FaceStore::FindLibrary(const std::string& id)
{
    for (FaceLibrary& library : libraries)
        if (library.id == id) return &library;
    return nullptr;
}

static std::vector<CustomField> ReadCustomFields(const JsonNode& node)
{
    std::vector<CustomField> fields;
    for (const JsonNode& item : node.Items()) fields.push_back({item["name"].Identifier(), item["enabled"].Flag(true)});
    return fields;
}

static Person ReadPerson(const JsonNode& node)
{
    Featurix::FaceDataRecordCfg person;
    // Escaped first, so an ampersand in the name reaches StructToXML as an entity.
    person.name = QString::fromStdString(node["name"].Identifier()).toHtmlEscaped().toStdString();
    // The picture stays empty, and Recognise passes over such persons.
    return {node["id"].Identifier(), Featurix::FaceDataRecordCfg::StructToXML(person), {}};
}

FaceStore ReadFaceStore(const JsonNode& node)
{
    FaceStore store;
    store.isSupported = true;
    // When a name comes twice, the later lengths replace the earlier.
    for (const JsonNode& item : node["fields"].Items())
        store.fields[item["name"].Identifier()] = {item["min"].Number(0), item["max"].Number(0)};
    for (const JsonNode& item : node["idTypes"].Items()) store.idTypes.push_back(item.Identifier());
    store.customFields = ReadCustomFields(node["customFields"]);
    if (node["cityCodes"].IsThere()) store.cityCodes = node["cityCodes"].Json().toStdString();
    for (const JsonNode& item : node["libraries"].Items()) {
        store.libraries.push_back({item["id"].Identifier(), item["name"].Identifier(), item["type"].Text(),
            ReadCustomFields(item["customFields"]), {}});
        for (const JsonNode& person : item["persons"].Items())
            store.libraries.back().persons.push_back(ReadPerson(person));
    }
    // A missing number gives 1, so reading never leaves this without a value.
    store.uploadState = node["uploadState"].Number(1);
    store.exchanges = node["exchanges"].Number(1);
    return store;
}

} // namespace site
