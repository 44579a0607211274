/*
 * Plays a device's part in adding a person to a face library, which takes a batch of several
 * requests. A request without a guid is decoded and checked, then kept as a batch in the device's
 * FaceStore under a new ID. That request and the later ones that carry the ID each use up one of
 * the batch's exchanges. The person enters the library only with the last exchange, and the batch
 * is erased then. A cancel ends the batch at once and adds nobody.
 */
#include "Featurix/FaceLibrary.h"
#include "Linkspan/Linkspan.h"
#include "QXNetSDK/QXNetSDK.h"
#include "Site/Site.h"
#include <QUuid>
#include <cstring>

namespace linkspan {

using protocol::BatchPassThroughReq;

static const int faceUpload = 9005;
static const Fundo::Error::ErrorCode invalidPhone{50, 2123}, invalidIDNumber{50, 2124};
enum UploadState : int32_t { Added = 1, Failed = 3, InvalidName = 26 };

namespace {
struct Item : protocol::IReturnData {
    protocol::SendParamIn sendParamIn;
    JSON_RECORD(Item, sendParamIn)
};
} // namespace

static bool Reject(const char* what)
{
    // The log alone tells which part was wrong; the caller gets the same error for all of them.
    FUNDO_LOG(Warn, "The device can't read an upload: wrong %s.", what);
    return site::Site::Fail(site::invalidRequest);
}

static std::string NewID() { return QUuid::createUuid().toString(QUuid::WithoutBraces).toStdString(); }

static std::string Decode(const std::string& base64) // empty when it isn't valid
{
    // Without the abort option Qt skips characters that aren't Base64, and a damaged text would
    // decode to some other bytes. Empty input gives an empty result too, so the callers test the
    // size or emptiness of what they get.
    const auto bytes =
        QByteArray::fromBase64Encoding(QByteArray::fromStdString(base64), QByteArray::AbortOnBase64DecodingErrors);
    return bytes ? (*bytes).toStdString() : std::string();
}

// Fills the batch from the request that starts it. Returns what is wrong with the request, or null.
static const char* Read(const BatchPassThroughReq& request, site::FaceBatch& batch)
{
    const std::string block = Decode(request.condBuffer);
    NET_DVR_FACELIB_COND condition;
    // The bytes are copied over the struct below, so the block must have exactly its size.
    if (request.condBufferEncoding != "base64" || block.size() != sizeof condition) return "condition";
    std::memcpy(&condition, block.data(), sizeof condition);
    if (condition.size != sizeof condition) return "size of the condition";
    // An ID that fills the whole array has no closing zero, so the search for its end stops at the
    // array's size.
    batch.libraryID.assign(condition.libraryID, strnlen(condition.libraryID, sizeof condition.libraryID));

    if (request.batchSendDataList.size() != 1) return "number of items";
    Item item;
    if (!ReadRecord(item, request.batchSendDataList[0].inBuffer)) return "item";
    const protocol::SendParamIn& face = item.sendParamIn;
    // The person is filled in before the checks that follow; a request that fails them is dropped
    // together with the caller's local batch.
    batch.person = {NewID(), face.sendAppendData, Decode(face.sendData)};
    if (face.picType != 1) return "type of the picture";
    if (batch.person.picture.empty()) return "picture";
    if (!Featurix::FaceDataRecordCfg(batch.person.xml).valid) return "person";
    return nullptr;
}

// Tells whether a text keeps the device's limits for a field. A field without limits passes, and
// so does an empty text, whatever the minimum. A maximum of 0 means no upper limit: with min 5 and
// max 0, 4 characters fail and 40 pass.
static bool Accepts(const site::FaceStore& faces, const char* field, const std::string& text)
{
    const auto known = faces.fields.find(field);
    // Counted in QString's UTF-16 units and not in bytes: "é" counts as 1, though it takes two
    // bytes in UTF-8.
    const int length = QString::fromStdString(text).size();
    if (known == faces.fields.end() || !length) return true;
    return length >= known->second.min && (!known->second.max || length <= known->second.max);
}

// Checks the phone and the ID number right away, so a bad one fails the first request and leaves
// no batch behind. The name is checked only by AddPerson, and shows up as an upload state instead
// of an error.
static bool Start(std::string& batchID, const std::string& deviceID, const BatchPassThroughReq& request)
{
    site::FaceBatch batch;
    if (const char* wrong = Read(request, batch)) return Reject(wrong);

    const site::FaceStore faces = site::Site::Instance()->Get<site::FaceStore>(deviceID);
    const Featurix::FaceDataRecordCfg person(batch.person.xml);
    if (!Accepts(faces, "phone", person.phone)) return site::Site::Fail(invalidPhone);
    if (!Accepts(faces, "idNumber", person.idNumber)) return site::Site::Fail(invalidIDNumber);

    batchID = NewID();
    // The batch gets its own count, which the requests use up while the store's number stays as it
    // is for the next batch.
    batch.exchanges = faces.exchanges;
    site::Site::Instance()->Change<site::FaceStore>(
        deviceID, [&](site::FaceStore& faces) { faces.batches[batchID] = batch; });
    return true;
}

static int32_t AddPerson(site::FaceStore& faces, const site::FaceBatch& batch) // returns the state to report
{
    // A state other than Added that was set for the device is reported as it is, and nobody is
    // added. The caller has checked that there is one.
    if (faces.uploadState != Added) return *faces.uploadState;
    if (!Accepts(faces, "name", Featurix::FaceDataRecordCfg(batch.person.xml).name)) return InvalidName;
    site::FaceLibrary* library = faces.FindLibrary(batch.libraryID);
    if (!library || library->type == "stranger") return Failed;
    library->persons.push_back(batch.person);
    return Added;
}

bool CDataStatisticsComm::uploadToFaceLibSDKRequest(bool& finished, std::string& batchID, const std::string& deviceID,
    std::vector<protocol::UploadResult>& results, const BatchPassThroughReq& request)
{
    finished = false;
    results.clear();
    if (!site::Site::Instance()->Apply("uploadToFaceLibSDKRequest", deviceID)) return false;
    if (request.command != faceUpload) return Reject("command");
    if (!request.guid.empty()) batchID = request.guid;
    else if (!Start(batchID, deviceID, request)) return false;

    bool isKnown = false;
    site::Site::Instance()->Change<site::FaceStore>(deviceID, [&](site::FaceStore& faces) {
        const auto found = faces.batches.find(batchID);
        isKnown = found != faces.batches.end();
        if (!isKnown) return;
        site::FaceBatch& batch = found->second;
        // With 3 exchanges the requests leave 2, 1 and 0, and the third one finishes, the starting
        // request being the first. A batch that begins with 0 finishes only by a cancel.
        finished = request.cancel || (batch.exchanges > 0 && --batch.exchanges == 0);
        if (!finished) return;
        // If no state is set, the batch finishes with empty results. The erasing comes last
        // because batch refers into the map's element.
        if (!request.cancel && faces.uploadState) results.emplace_back().uploadState = AddPerson(faces, batch);
        faces.batches.erase(found);
    });
    // A finished batch is gone, so asking for its ID once more is rejected like an unknown one.
    return isKnown || Reject("batch");
}

} // namespace linkspan
