#include "Featurix/FaceLibrary.h"
#include "Linkspan/KorvaAnswers.h"
#include "Site/Site.h"
#include <QXmlStreamWriter>
#include <algorithm>

namespace linkspan {
namespace {

using Reply = protocol::KorvaPassThroughRsp;
using Featurix::FaceDataRecordCfg;

site::FaceStore Faces(const KorvaCall& call) { return site::Site::Instance()->Get<site::FaceStore>(call.deviceID); }

std::string Document(const QString& root, const std::function<void(QXmlStreamWriter&)>& write)
{
    QByteArray text;
    QXmlStreamWriter xml(&text);
    xml.writeStartDocument();
    xml.writeStartElement(root);
    write(xml);
    xml.writeEndDocument();
    return text.toStdString();
}

void WriteText(QXmlStreamWriter& xml, const char* element, const std::string& text)
{
    xml.writeTextElement(element, QString::fromStdString(text));
}

void TellCapability(const KorvaCall& call, Reply& reply)
{
    const site::FaceStore faces = Faces(call);
    reply.outBuffer = Document("faceLibraryCapability", [&faces](QXmlStreamWriter& xml) {
        xml.writeAttribute("supported", faces.isSupported ? "true" : "false");
        for (const auto& [name, length] : faces.fields) {
            xml.writeEmptyElement("field");
            xml.writeAttribute("name", QString::fromStdString(name));
            if (length.min) xml.writeAttribute("min", QString::number(length.min));
            if (length.max) xml.writeAttribute("max", QString::number(length.max));
        }
        for (const std::string& type : faces.idTypes) WriteText(xml, "idType", type);
    });
}

void TellLibraries(const KorvaCall& call, Reply& reply)
{
    reply.outBuffer = Document("libraries", [&call](QXmlStreamWriter& xml) {
        for (const site::FaceLibrary& library : Faces(call).libraries) {
            xml.writeStartElement("library");
            WriteText(xml, "id", library.id);
            WriteText(xml, "name", library.name);
            WriteText(xml, "type", library.type);
            xml.writeEndElement();
        }
    });
}

std::string CustomFieldsDocument(const std::vector<site::CustomField>& fields)
{
    return Document("customFields", [&fields](QXmlStreamWriter& xml) {
        int id = 0;
        for (const site::CustomField& field : fields) {
            xml.writeStartElement("customField");
            xml.writeAttribute("id", QString::number(++id));
            xml.writeAttribute("enabled", field.enabled ? "true" : "false");
            WriteText(xml, "name", field.name);
            xml.writeEndElement();
        }
    });
}

void TellCustomFields(const KorvaCall& call, Reply& reply)
{
    const site::FaceStore faces = Faces(call);
    if (faces.customFields.empty()) reply.statusBuffer = "not supported";
    else reply.outBuffer = CustomFieldsDocument(faces.customFields);
}

void TellCustomFieldsOfLibrary(const KorvaCall& call, Reply& reply)
{
    site::FaceStore faces = Faces(call);
    const site::FaceLibrary* library = faces.FindLibrary(call.names[0]);
    if (!library) reply.statusBuffer = "unknown library";
    else
        reply.outBuffer =
            CustomFieldsDocument(library->customFields.empty() ? faces.customFields : library->customFields);
}

void TellCityCodes(const KorvaCall& call, Reply& reply)
{
    reply.outBuffer = Faces(call).cityCodes;
    if (reply.outBuffer.empty()) reply.statusBuffer = "not supported";
}

// Hands over the list that holds the person named by library and picture, and their place in it.
using Persons = std::vector<site::Person>;
void WithPerson(const KorvaCall& call, Reply& reply, const std::function<void(Persons&, Persons::iterator)>& use)
{
    reply.statusBuffer = "unknown person";
    site::Site::Instance()->Change<site::FaceStore>(call.deviceID, [&](site::FaceStore& faces) {
        site::FaceLibrary* library = faces.FindLibrary(call.names[0]);
        if (!library) return;
        Persons& persons = library->persons;
        const auto person = std::find_if(
            persons.begin(), persons.end(), [&](const site::Person& person) { return person.id == call.names[1]; });
        if (person == persons.end()) return;
        reply.statusBuffer.clear();
        use(persons, person);
    });
}

void TellPerson(const KorvaCall& call, Reply& reply)
{
    WithPerson(call, reply, [&reply](Persons&, Persons::iterator person) { reply.outBuffer = person->xml; });
}

void DeletePerson(const KorvaCall& call, Reply& reply)
{
    WithPerson(call, reply, [](Persons& persons, Persons::iterator person) { persons.erase(person); });
}

void SearchPersons(const KorvaCall& call, Reply& reply)
{
    const FaceDataRecordCfg wanted(call.body);
    if (!wanted.valid) {
        reply.statusBuffer = "not a person";
        return;
    }
    const auto fits = [&wanted](const FaceDataRecordCfg& person) {
        for (const auto text : {&FaceDataRecordCfg::name, &FaceDataRecordCfg::idNumber, &FaceDataRecordCfg::phone})
            if (!(wanted.*text).empty() && wanted.*text != person.*text) return false;
        return true;
    };
    reply.outBuffer = Document("matches", [&](QXmlStreamWriter& xml) {
        for (const site::FaceLibrary& library : Faces(call).libraries)
            for (const site::Person& person : library.persons) {
                if (!fits(FaceDataRecordCfg(person.xml))) continue;
                xml.writeStartElement("match");
                WriteText(xml, "library", library.id);
                WriteText(xml, "picture", person.id);
                xml.writeEndElement();
            }
    });
}

} // namespace

std::vector<KorvaAnswer> FaceLibraryAnswers()
{
    return {
        {"GET /Korva/Intelligent/FDLib/capabilities", TellCapability},
        {"GET /Korva/Intelligent/FDLib", TellLibraries},
        {"GET /Korva/Intelligent/FDLib/*/picture/*", TellPerson},
        {"DELETE /Korva/Intelligent/FDLib/*/picture/*", DeletePerson},
        {"POST /Korva/Intelligent/FDLib/FDSearch", SearchPersons},
        {"GET /Korva/Intelligent/faceContrast/personInfoExtend", TellCustomFields},
        {"GET /Korva/Intelligent/faceContrast/personInfoExtend/FDID/*", TellCustomFieldsOfLibrary},
        {"GET /Korva/System/cityCode?format=json", TellCityCodes},
    };
}

} // namespace linkspan
