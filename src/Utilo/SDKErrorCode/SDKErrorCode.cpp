#include "Utilo/SDKErrorCode/SDKErrorCode.h"
#include "Fundo/Fundo.h"
#include "QXNetSDK/QXNetSDK.h"
#include <algorithm>
#include <iterator>

namespace utilo {

struct CodeRange {
    int first, last;
};
constexpr CodeRange deviceCodes[]{// those that have a text
    {0x100001, 0x100007}, {0x100100, 0x100105}, {0x200001, 0x20000E}, {0x300001, 0x300005}, {0x400001, 0x40001A},
    {0x500001, 0x500009}, {0x50000C, 0x50000E}, {0x500025, 0x500028}, {0x500030, 0x500030}, {0x500032, 0x50003D},
    {0x500060, 0x50007E}, {0x500080, 0x500083}, {0x600001, 0x600003}, {0x600005, 0x600005}, {0x600007, 0x600007},
    {0x60000A, 0x60000D}, {0x600010, 0x600012}, {0x700001, 0x700005}, {0x700007, 0x700014}, {0x800001, 0x800001},
    {0x900001, 0x900004}, {0xA00001, 0xA00003}, {0xB00001, 0xB00001}, {0xC00001, 0xC00002}, {0xD00001, 0xD00001},
    {0xE00001, 0xE00002}, {0xF00001, 0xF00011}, {0x1100001, 0x1100002}, {0x1400001, 0x1400009}};

void getLastSDKError(int& module, int& code, bool bLog)
{
    const int error = int(NET_DVR_GetLastError());
    int model = -1, self = -1;
    NET_DVR_GetLastErrorModelCode(&model, &self);
    if (bLog) {
        FUNDO_LOG(Error, "NET_DVR_GetLastError: [%d]", error);
        FUNDO_LOG(Error, "NET_DVR_GetLastErrorModelCode, ErrModelCode:[0x%x], MErrDevSelfEx:[0x%x].", model, self);
    }
    const bool known = std::any_of(std::begin(deviceCodes), std::end(deviceCodes),
        [model](const CodeRange& range) { return range.first <= model && model <= range.last; });
    module = known ? 72 : 50;
    code = known ? model : error;
}

} // namespace utilo
