// What an access-control device accepts for its blacklists, of pictures and of IDs.
#pragma once
#include "JSONStruct/AccessCapability/SharedCapability.h"
#include "JSONStruct/CapabilityValue.h"

namespace protocol {

// Kept by value in BlackListPictureParam, so it has to stand before it.
struct BlackListPictureCond : IInboundData {
    PictureNum pictureNum;
    JSON_NAME("BlackListPictureCond")
    JSON_RECORD(BlackListPictureCond, pictureNum)
};

JSON_OPTION(Sex, "sex")
JSON_OPTION(PictureValid, "pictureValid")
JSON_RANGE(PictureLen, "pictureLen")

struct BlackListPictureParam : IInboundData {
    // The member has the same name as its type. Without protocol:: the name would change its
    // meaning within the struct, which C++ doesn't allow.
    protocol::BlackListPictureCond BlackListPictureCond;
    CardNo cardNo;
    NameRange name;
    // Type and member differ in their first letter's case, so no qualification is needed here.
    Sex sex;
    PictureValid pictureValid;
    PictureLen pictureLen;
    JSON_NAME("BlackListPictureParam")
    JSON_RECORD(BlackListPictureParam, BlackListPictureCond, cardNo, name, sex, pictureValid, pictureLen)
};

JSON_RANGE(BlackListNum, "blackListNum")

struct IDBlackListCond : IInboundData {
    BlackListNum blackListNum;
    JSON_NAME("IDBlackListCond")
    JSON_RECORD(IDBlackListCond, blackListNum)
};

JSON_OPTION(BlackListValid, "blackListValid")
JSON_RANGE(IDNum, "IDNum")

struct IDBlackListStatus : IInboundData {
    // IDNum is an upper-case key, so here too the member hides its type and needs protocol::.
    protocol::IDNum IDNum;
    Status status;
    JSON_NAME("IDBlackListStatus")
    JSON_RECORD(IDBlackListStatus, IDNum, status)
};

// Joins condition and status, both defined above, with the option blackListValid between them.
struct IDBlackListParam : IInboundData {
    protocol::IDBlackListCond IDBlackListCond;
    BlackListValid blackListValid;
    protocol::IDBlackListStatus IDBlackListStatus;
    JSON_NAME("IDBlackListParam")
    JSON_RECORD(IDBlackListParam, IDBlackListCond, blackListValid, IDBlackListStatus)
};

} // namespace protocol
