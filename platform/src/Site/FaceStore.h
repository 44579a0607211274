// What a device keeps of faces: its libraries with their persons, what it takes of a person, and whom it has seen.
#pragma once
#include "Site/VisitorStore.h"
#include <cstdint>
#include <map>
#include <optional>

namespace site {

struct Person {
    std::string id, xml, picture; // as they were sent
};
struct CustomField {
    std::string name;
    bool enabled = true;
};
struct FaceLibrary {
    std::string id, name, type;            // "stranger": takes no persons
    std::vector<CustomField> customFields; // none: those of the device
    std::vector<Person> persons;
};
struct FieldLength {
    int min = 0, max = 0; // in characters; 0: any
};
struct FaceBatch {
    std::string libraryID;
    Person person;
    int exchanges = 0; // still to come
};

struct FaceStore {
    bool isSupported = false; // else nothing below holds but the visitors
    // "name", "phone", "idNumber", "sex", "idType", "birthDate", "province", "city", "custom"
    std::map<std::string, FieldLength> fields;
    std::vector<std::string> idTypes;
    std::vector<CustomField> customFields; // none: the device tells them for a single library only
    std::string cityCodes;                 // as it tells them
    std::vector<FaceLibrary> libraries;

    std::optional<int32_t> uploadState = 1;   // to report of a picture, 1: it is added; none: nothing is reported
    int exchanges = 1;                        // so many end a batch; 0: it never ends
    std::map<std::string, FaceBatch> batches; // under way, by their identifiers

    VisitorStore visitors;

    FaceLibrary* FindLibrary(const std::string& id); // null when unknown
};
FaceStore ReadFaceStore(const JsonNode& node); // throws std::runtime_error with the place and the reason

} // namespace site
