// Checks the keys of encrypted video.
#pragma once
#include "Fundo/Fundo.h"
#include <map>
#include <mutex>

namespace Livecast {

int SHAEncrypt(
    std::string& digest, const std::string& text, int mode); // mode 1: SHA-256, lower-case hexadecimal; 0: failed

// Checks keys of cloud streams, by CBasePreview::GetPlinqStreamGUID; through Fundo::CSingleton, any thread. A check is
// createOrReset, connect, wait, isStreamKeyCorrect.
class CPlinqDataMgr {
public:
    bool findTackStreamPlinq(const std::string& streamGUID) const;
    void createOrReset(const std::string& streamGUID);
    bool connect(const std::string& streamGUID, const std::string& key, int);
    bool wait(const std::string& streamGUID, int milliseconds); // false: the cloud has not answered in time
    bool isStreamKeyCorrect(const std::string& streamGUID) const;

private:
    struct Check {
        std::string key;
        bool isCorrect = false;
    };
    mutable std::mutex m_mutex;
    std::map<std::string, Check> m_checks;
};

} // namespace Livecast

template <> Livecast::CPlinqDataMgr* Fundo::CSingleton<Livecast::CPlinqDataMgr>::Instance();
