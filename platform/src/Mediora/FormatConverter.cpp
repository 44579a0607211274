/*
 * Converts a film on a thread of its own and tells the observers how it ended. inputHeader and
 * setConvertParam must come before startConvert, which refuses to run without a header of the
 * right length or while a conversion is going on. stopConvert sets a flag that the conversion asks
 * for through goesOn, and waits for the thread.
 */
#include "Mediora/FormatConverter.h"
#include "Mediora/Film.h"
#include <filesystem>
#include <stdexcept>

namespace Mediora {

constexpr size_t headerSize = 40;

CFormatConverter::~CFormatConverter() { stopConvert(); }

void CFormatConverter::inputHeader(const char* header, int size) { m_header.assign(header, size_t(size)); }

void CFormatConverter::setConvertParam(const std::string& source, const std::string& target)
{
    if (m_isRunning) return;
    m_job.sourcePath = source;
    m_job.targetPath = target;
}

bool CFormatConverter::startConvert(bool)
{
    if (m_isRunning || m_header.size() != headerSize) {
        Fundo::Error::SetLastError({54, m_isRunning ? 2 : 16});
        return false;
    }
    FUNDO_LOG(Info, "%s: the header is %.5s", m_job.sourcePath.c_str(), m_header.c_str()); // nothing else looks at it
    // A thread that has ended by itself still has to be joined: assigning over it would end the
    // program.
    if (m_thread.joinable()) m_thread.join();
    m_isStopping = false;
    m_isRunning = true;
    m_thread = std::thread(&CFormatConverter::Run, this);
    return true;
}

void CFormatConverter::stopConvert()
{
    m_isStopping = true;
    if (m_thread.joinable()) m_thread.join();
}

void CFormatConverter::Run()
{
    auto job = m_job;
    const auto goesOn = [this] { return !m_isStopping; };
    try {
        job.state = FilmLibrary::Instance().Convert(job.sourcePath, job.targetPath, goesOn) ? 1 : 0;
    } catch (const std::runtime_error& reason) {
        FUNDO_LOG(Warn, "%s: %s", job.targetPath.c_str(), reason.what());
        job.state = 2;
        job.error = {54, 16};
    }
    std::error_code ignored;
    // Stopped or failed, the target is incomplete. A stop leaves state at 0, of which the
    // observers hear nothing.
    if (job.state != 1) std::filesystem::remove(job.targetPath, ignored);
    m_isRunning = false;
    if (job.state) Notify([&job](CFormatConvertObserver& observer) { observer.UpdateConvertState(job); });
}

} // namespace Mediora
