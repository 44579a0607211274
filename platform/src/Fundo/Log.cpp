#include "Fundo/Fundo.h"
#include <array>
#include <cstdarg>
#include <cstdio>
#include <log4cxx/consoleappender.h>
#include <log4cxx/logger.h>
#include <log4cxx/patternlayout.h>

namespace Fundo {

struct CLog::Backend {
    log4cxx::LoggerPtr logger = log4cxx::Logger::getLogger("Host");
};

CLog::CLog() : m_backend(std::make_unique<Backend>())
{
    const auto layout = std::make_shared<log4cxx::PatternLayout>("%d{HH:mm:ss.SSS} %-5p %F:%L %M: %m%n");
    const auto console = std::make_shared<log4cxx::ConsoleAppender>(layout, log4cxx::ConsoleAppender::getSystemErr());
    m_backend->logger->setAdditivity(false); // whatever else the process logs stays as it is
    m_backend->logger->addAppender(console);
    m_backend->logger->setLevel(log4cxx::Level::getInfo());
}

CLog::~CLog() = default;

template <> CLog* CSingleton<CLog>::Instance()
{
    static CLog* const log = new CLog;
    return log;
}

void CLog::Write(LogLevel level, const char* file, const char* function, int line, const char* format, ...)
{
    static const auto& levels = *new std::array<log4cxx::LevelPtr, 4>{// threads may still write when the program ends
        log4cxx::Level::getDebug(), log4cxx::Level::getInfo(), log4cxx::Level::getWarn(), log4cxx::Level::getError()};
    const log4cxx::LevelPtr& priority = levels[size_t(level)];
    if (!m_backend->logger->isEnabledFor(priority)) return;

    va_list arguments, again;
    va_start(arguments, format);
    va_copy(again, arguments);
    std::string text(size_t(std::max(0, std::vsnprintf(nullptr, 0, format, arguments))), '\0');
    std::vsnprintf(text.data(), text.size() + 1, format, again);
    va_end(again);
    va_end(arguments);
    for (char& c : text)
        if (c == '\n' || c == '\r') c = ' '; // what a device sent must not look like a line of the log
    m_backend->logger->forcedLog(priority, text, log4cxx::spi::LocationInfo(file, file, function, line));
}

} // namespace Fundo
