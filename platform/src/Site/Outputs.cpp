/*
 * Keeps the alarm outputs of a device: they are first read from the site's file, then added or
 * taken away while the program runs. Both edits go through Site::Change for the device's
 * OutputStore, and Report tells of them afterwards.
 */
#include "Site/Outputs.h"
#include "Site/JsonNode.h"
#include "Site/Site.h"
#include <algorithm>

namespace site {

Output* OutputStore::Find(const std::string& id)
{
    const auto output = std::find_if(outputs.begin(), outputs.end(), [&](const Output& each) { return each.id == id; });
    // Points into the vector, so it holds only until the next output is added.
    return output == outputs.end() ? nullptr : &*output;
}

OutputStore ReadOutputStore(const JsonNode& node)
{
    OutputStore store;
    for (const JsonNode& item : node.Items())
        store.outputs.push_back({item["id"].Identifier(), item["name"].Identifier(), item["on"].Flag(false)});
    return store;
}

void AddOutput(const std::string& deviceID, const Output& output)
{
    Site::Instance()->Change<OutputStore>(deviceID, [&](OutputStore& store) { store.outputs.push_back(output); });
    Site::Instance()->Report({Change::PartAdded, output.id, deviceID});
}

void RemoveOutput(const std::string& deviceID, const std::string& outputID)
{
    Site::Instance()->Change<OutputStore>(deviceID, [&](OutputStore& store) {
        // An unknown id leaves the store as it is.
        if (Output* output = store.Find(outputID)) output->isRemoved = true;
    });
    Site::Instance()->Report({Change::PartRemoved, outputID, deviceID});
}

} // namespace site
