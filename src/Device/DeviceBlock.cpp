/*
 * Reads and writes configuration blocks through two families of SDK calls, chosen by the kind of
 * the block. ChangeBlock builds on ReadBlock, so that bytes which the change doesn't touch go back
 * as the device gave them. Both hand a failure to ReportFailure before any other SDK call.
 */
#include "Device/DeviceBlock.h"
#include "Fundo/Fundo.h"
#include "QXNetSDK/QXNetSDK.h"
#include "Utilo/SDKErrorCode/SDKErrorCode.h"
#include <cstring>

namespace device {

void ReportFailure(const char* call)
{
    Fundo::Error::ErrorCode error;
    utilo::getLastSDKError(error.module, error.code, true);
    FUNDO_LOG(Error, "%s failed, [%d]-[%d].", call, error.module, error.code);
    Fundo::Error::SetLastError(error);
}

std::string ReadBlock(int userID, int channel, const DeviceBlock& block)
{
    std::string bytes(block.size, '\0');
    // The size fills the first four bytes before the call, for the SDK reads it there. A plain
    // block has no such field and stays all zero.
    if (block.kind != DeviceBlock::Plain) std::memcpy(bytes.data(), &block.size, sizeof block.size);
    const bool isStandard = block.kind == DeviceBlock::Standard;
    const SdkConfigRequest request{&channel, sizeof channel, nullptr, 0, bytes.data(), block.size};
    if (isStandard ? NET_DVR_GetSTDConfig(userID, block.read, request)
                   : NET_DVR_GetDVRConfig(userID, block.read, channel, bytes.data(), block.size, nullptr))
        return bytes;
    ReportFailure(isStandard ? "NET_DVR_GetSTDConfig" : "NET_DVR_GetDVRConfig");
    return {};
}

bool ChangeBlock(
    int userID, int channel, const DeviceBlock& block, const std::function<void(std::string& bytes)>& change)
{
    std::string bytes = ReadBlock(userID, channel, block);
    if (bytes.empty()) return false;
    // The length of the string is what gets written, so the change must edit bytes in place and
    // keep their number.
    change(bytes);
    const bool isStandard = block.kind == DeviceBlock::Standard;
    const SdkConfigRequest request{&channel, sizeof channel, bytes.data(), uint32_t(bytes.size())};
    if (isStandard ? NET_DVR_SetSTDConfig(userID, block.write, request)
                   : NET_DVR_SetDVRConfig(userID, block.write, channel, bytes.data(), uint32_t(bytes.size())))
        return true;
    ReportFailure(isStandard ? "NET_DVR_SetSTDConfig" : "NET_DVR_SetDVRConfig");
    return false;
}

} // namespace device
