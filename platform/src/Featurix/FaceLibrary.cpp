#include "Featurix/FaceLibrary.h"
#include <QJsonDocument>
#include <QJsonObject>
#include <QXmlStreamReader>

namespace Featurix {
namespace {

const struct {
    const char* name;
    bool FaceDataLibraryCap::*isSupported;
    int32_t FaceDataLibraryCap::*minLength;
    int32_t FaceDataLibraryCap::*maxLength;
} capabilityFields[] = {
    {"name", &FaceDataLibraryCap::supportName, nullptr, &FaceDataLibraryCap::nameMaxLength},
    {"phone", &FaceDataLibraryCap::supportPhone, nullptr, &FaceDataLibraryCap::phoneMaxLength},
    {"idNumber", &FaceDataLibraryCap::supportIDNumber, &FaceDataLibraryCap::idNumberMinLength,
        &FaceDataLibraryCap::idNumberMaxLength},
    {"sex", &FaceDataLibraryCap::supportSex, nullptr, nullptr},
    {"idType", &FaceDataLibraryCap::supportIDType, nullptr, nullptr},
    {"birthDate", &FaceDataLibraryCap::supportBirthDate, nullptr, nullptr},
    {"province", &FaceDataLibraryCap::supportProvince, nullptr, nullptr},
    {"city", &FaceDataLibraryCap::supportCity, nullptr, nullptr},
    {"custom", &FaceDataLibraryCap::supportCustom, nullptr, nullptr},
};

const struct {
    const char* element;
    std::string FaceDataRecordCfg::*text;
    bool FaceDataRecordCfg::*isGiven; // null: given unless it is empty
} personTexts[] = {
    {"name", &FaceDataRecordCfg::name, nullptr},
    {"sex", &FaceDataRecordCfg::sex, nullptr},
    {"birthDate", &FaceDataRecordCfg::birthDate, nullptr},
    {"province", &FaceDataRecordCfg::province, nullptr},
    {"city", &FaceDataRecordCfg::city, nullptr},
    {"idType", &FaceDataRecordCfg::idType, nullptr},
    {"idNumber", &FaceDataRecordCfg::idNumber, &FaceDataRecordCfg::hasIDNumber},
    {"phone", &FaceDataRecordCfg::phone, &FaceDataRecordCfg::hasPhone},
};

std::string ReadText(QXmlStreamReader& xml) { return xml.readElementText().toStdString(); }

int32_t ReadNumber(const QXmlStreamReader& xml, const char* attribute) // 0 when there is none
{
    return std::max(0, xml.attributes().value(attribute).toInt());
}

// Each reads the element that the reader stands on, to its end.

void Read(QXmlStreamReader& xml, FaceDataLibraryCap& capability)
{
    capability.supportFaceLib = xml.attributes().value("supported") == "true";
    while (xml.readNextStartElement()) {
        if (xml.name() == "idType") {
            capability.idTypes.push_back(ReadText(xml));
            continue;
        }
        for (const auto& field : capabilityFields) {
            if (xml.attributes().value("name") != field.name) continue;
            capability.*field.isSupported = true;
            if (field.minLength) capability.*field.minLength = ReadNumber(xml, "min");
            if (field.maxLength) capability.*field.maxLength = ReadNumber(xml, "max");
        }
        xml.skipCurrentElement();
    }
}

void Read(QXmlStreamReader& xml, FDLibBaseCfg& library)
{
    while (xml.readNextStartElement()) {
        if (xml.name() == "id") library.id = ReadText(xml);
        else if (xml.name() == "name") library.name = ReadText(xml);
        else if (xml.name() == "type") library.type = ReadText(xml);
        else xml.skipCurrentElement();
    }
}

void Read(QXmlStreamReader& xml, PersonInfoExtendCfg& field)
{
    field.id = ReadNumber(xml, "id");
    field.enabled = xml.attributes().value("enabled") == "true";
    while (xml.readNextStartElement()) {
        if (xml.name() == "name") field.name = ReadText(xml);
        else if (xml.name() == "value") field.value = ReadText(xml);
        else xml.skipCurrentElement();
    }
}

template <class R> void Append(QXmlStreamReader& xml, std::vector<R>& records)
{
    Read(xml, records.emplace_back());
    records.back().valid = true;
}

void Read(QXmlStreamReader& xml, FaceDataLibraryCfg& list)
{
    while (xml.readNextStartElement()) {
        if (xml.name() == "library") Append(xml, list.libraries);
        else xml.skipCurrentElement();
    }
}

void Read(QXmlStreamReader& xml, PersonnalInfoExtendListConfig& list)
{
    while (xml.readNextStartElement()) {
        if (xml.name() == "customField") Append(xml, list.fields);
        else xml.skipCurrentElement();
    }
}

void Read(QXmlStreamReader& xml, FaceDataRecordCfg& person)
{
    while (xml.readNextStartElement()) {
        if (xml.name() == "customField") {
            Append(xml, person.custom);
            continue;
        }
        const auto text = std::find_if(std::begin(personTexts), std::end(personTexts),
            [&](const auto& known) { return xml.name() == known.element; });
        if (text == std::end(personTexts)) {
            xml.skipCurrentElement();
            continue;
        }
        person.*text->text = ReadText(xml);
        if (text->isGiven) person.*text->isGiven = true;
    }
}

template <class R> bool ParseXml(R& record, const std::string& text, const char* root)
{
    R read;
    QXmlStreamReader xml(QByteArray::fromStdString(text));
    while (!xml.atEnd() && !xml.isStartElement())
        if (xml.readNext() == QXmlStreamReader::DTD) xml.raiseError("Devices declare no entities.");
    if (xml.name() == root) {
        Read(xml, read);
        while (!xml.atEnd()) xml.readNext();
        read.valid = !xml.hasError();
    }
    record = read.valid ? std::move(read) : R();
    return record.valid;
}

std::string Element(const std::string& name, const std::string& escaped)
{
    return "<" + name + ">" + escaped + "</" + name + ">";
}

} // namespace

bool FaceDataLibraryCap::Parse(const std::string& text) { return ParseXml(*this, text, "faceLibraryCapability"); }
bool FDLibBaseCfg::Parse(const std::string& text) { return ParseXml(*this, text, "library"); }
bool FaceDataLibraryCfg::Parse(const std::string& text) { return ParseXml(*this, text, "libraries"); }
bool PersonInfoExtendCfg::Parse(const std::string& text) { return ParseXml(*this, text, "customField"); }
bool PersonnalInfoExtendListConfig::Parse(const std::string& text) { return ParseXml(*this, text, "customFields"); }
bool FaceDataRecordCfg::Parse(const std::string& text) { return ParseXml(*this, text, "person"); }

std::string FaceDataRecordCfg::StructToXML(const FaceDataRecordCfg& person)
{
    std::string content;
    for (const auto& text : personTexts) {
        const std::string& value = person.*text.text;
        if (text.isGiven ? person.*text.isGiven : !value.empty()) content += Element(text.element, value);
    }
    for (const PersonInfoExtendCfg& field : person.custom)
        content += "<customField id=\"" + std::to_string(field.id) + "\">" + Element("name", field.name)
            + Element("value", field.value) + "</customField>";
    return Element("person", content);
}

// {"provinces": {"11": {"name": "...", "cities": {"01": "..."}}}}
bool CityCodeCapability::Parse(const std::string& text)
{
    const QJsonValue list = QJsonDocument::fromJson(QByteArray::fromStdString(text)).object().value("provinces");
    valid = list.isObject();
    provinces.clear();
    const QJsonObject codes = list.toObject();
    for (auto code = codes.begin(); code != codes.end(); ++code) {
        Province& province = provinces[code.key().toStdString()];
        province.name = code.value()["name"].toString().toStdString();
        const QJsonObject cities = code.value()["cities"].toObject();
        for (auto city = cities.begin(); city != cities.end(); ++city)
            province.cities[city.key().toStdString()] = city.value().toString().toStdString();
    }
    return valid;
}

} // namespace Featurix
