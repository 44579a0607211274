// Talks with devices that are reached through the cloud.
#pragma once
#include <map>
#include <mutex>
#include <string>

namespace PlinqOpenSDKComm {

class CPlinqOpenSDKPreview { // both calls wait for the device
public:
    // Takes the session of a running preview, and its device's serial number.
    bool StartVoiceTalk(const std::string& session, const std::string& serialNo, int channel);
    bool StopVoiceTalk(const std::string& session); // the preview tells of the end by a notice of type 22

private:
    int FindTalk(const std::string& session) const; // -1: there is no talk

    mutable std::mutex m_mutex;         // guards m_talks, but is not held while a device is asked
    std::map<std::string, int> m_talks; // by session
};

} // namespace PlinqOpenSDKComm
