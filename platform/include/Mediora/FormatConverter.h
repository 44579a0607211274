// Turns records into files of another kind.
#pragma once
#include "Fundo/Fundo.h"
#include <atomic>
#include <thread>

namespace Mediora {

struct CFormatConvertObserver {
    struct Param {
        int32_t state = 0; // each accepted start ends with one notice: 1 finished, 2 failed; a stop sends none
        std::string targetPath, sourcePath;
        Fundo::Error::ErrorCode error{4, 0}; // state 2: why it has failed
    };
    virtual ~CFormatConvertObserver() = default;
    virtual void UpdateConvertState(const Param& param) = 0; // on the converter's thread
};

class CFormatConverter : public Fundo::CObserverableWrap<CFormatConverter, CFormatConvertObserver> {
public:
    virtual ~CFormatConverter();                    // stops a conversion that runs
    void inputHeader(const char* header, int size); // 40 bytes: the header of the stream that was recorded
    void setConvertParam(const std::string& source, const std::string& target);
    void setDecryptKey(const std::string&) {} // the simulated records are not encrypted
    // Not to be started or stopped from a notice. False: a conversion runs already, or the header is missing.
    bool startConvert(bool);
    void stopConvert(); // waits until it has ended; an unfinished file is deleted

private:
    void Run();

    std::string m_header;
    CFormatConvertObserver::Param m_job;
    std::thread m_thread;
    std::atomic<bool> m_isRunning{false}, m_isStopping{false};
};
class CAVIConverter : public CFormatConverter {};

} // namespace Mediora
