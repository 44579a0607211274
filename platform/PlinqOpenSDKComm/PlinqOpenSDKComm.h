// Talks with devices that are reached through the cloud.
#pragma once
#include <map>
#include <string>

namespace PlinqOpenSDKComm {

class CPlinqOpenSDKPreview { // both calls wait for the device
public:
    // The session of a running preview, and its device's serial number.
    bool StartVoiceTalk(const std::string& session, const std::string& serialNo, int channel);
    bool StopVoiceTalk(const std::string& session); // the preview tells of it: type 22

private:
    std::map<std::string, int> m_talks; // by session
};

} // namespace PlinqOpenSDKComm
