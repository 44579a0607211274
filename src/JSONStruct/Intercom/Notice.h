// Notices with pictures for intercom units.
#pragma once
#include "JSONStruct/Record.h"

namespace protocol {

struct Pic : IInboundData {
    std::string picData;
    int32_t picDataLen = 0;
    JSON_NAME("pic")
    JSON_RECORD(Pic, bulky(picData), picDataLen)
};

struct NoticeInfo : IInboundData {
    std::string noticeNumber, time, theme, detail;
    int32_t type = 0, picNum = 0;
    std::vector<Pic> picList;
    JSON_NAME("noticeInfo")
    JSON_RECORD(NoticeInfo, noticeNumber, time, theme, detail, type, picNum, picList)
};

} // namespace protocol
