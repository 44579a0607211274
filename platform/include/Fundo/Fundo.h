// The host's base library: singletons, the last error, the log, observers and text helpers. It stands below everything.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace Fundo {

struct CNoncopyable {
    CNoncopyable(const CNoncopyable&) = delete;
    CNoncopyable& operator=(const CNoncopyable&) = delete;

protected:
    CNoncopyable() = default;
    ~CNoncopyable() = default;
};

// The one object of T, made on the first call and kept until the process ends.
// A class of the host must be one object for the program and every plug-in: its header declares the specialisation of
// Instance, its source file holds the body. With this template's own body, each library has an object of its own.
template <class T> class CSingleton {
public:
    static T* Instance()
    {
        static T* const instance = new T;
        return instance;
    }
};

std::string UTF8ToLocal(const std::string& text); // the local code page is UTF-8: both return the text
std::string LocalToUTF8(const std::string& text);

// The last error is kept for each thread: set before a call answers false, left alone by a call that succeeds.
namespace Error {
struct ErrorCode {
    int32_t module = 0;
    int32_t code = 0;
    friend bool operator==(const ErrorCode& a, const ErrorCode& b) { return a.module == b.module && a.code == b.code; }
};
ErrorCode GetLastError();
void SetLastError(const ErrorCode& error);
} // namespace Error

enum class LogLevel { Debug, Info, Warn, Error };
class CLog : CNoncopyable { // writes to the standard error stream; callable from any thread
public:
    CLog();
    ~CLog();
    void Write(LogLevel level, const char* file, const char* function, int line, const char* format, ...)
        __attribute__((format(printf, 6, 7)));

private:
    struct Backend;
    std::unique_ptr<Backend> m_backend;
};
template <> CLog* CSingleton<CLog>::Instance();
#define FUNDO_LOG(level, ...)                                                                                          \
    Fundo::CSingleton<Fundo::CLog>::Instance()->Write(                                                                 \
        Fundo::LogLevel::level, __FILE__, __PRETTY_FUNCTION__, __LINE__, __VA_ARGS__)

namespace StringUtil {
std::string StringEraseInvalidChar(const std::string& text); // removes / : * ? < > | and the left double quotation mark
// Makes a valid name of a file: / \ : * ? < > | " and control characters become _, as do a dot at the begin and a name
// of only dots.
std::string StringReplaceInvalidChar(const std::string& text);
} // namespace StringUtil

namespace GuidUtil {
std::string CreateGuid(); // 36 characters, new on every call
} // namespace GuidUtil

namespace TimeUtil {
std::string TimeT2StrShortDatetime(int64_t time); // seconds since 1970, as local time yyyyMMddHHmmss
} // namespace TimeUtil

namespace DiskDriveUtil {
// Asks the drive that holds an existing folder or file. Returns 0 when done.
int GetLocalDriveSpace(const std::string& path, uint64_t& totalBytes, uint64_t& freeBytes);
} // namespace DiskDriveUtil

namespace details {
class ObserverList : CNoncopyable { // the part of CObserverableWrap that does not depend on its types
public:
    ObserverList();
    ~ObserverList();
    void Add(void* observer);
    void Remove(void* observer);
    void ForEach(const std::function<void(void*)>& call);

private:
    struct State;
    std::unique_ptr<State> m_state;
};
} // namespace details

// Base of whatever can be observed. Both ways to unregister return only after a running call has ended, or at once from
// inside that call; no call follows. Observers are called with no lock held.
template <class Subject, class Observer> class CObserverableWrap : CNoncopyable {
public:
    void RegisterObserver(Observer* observer) { m_observers.Add(observer); } // an observer counts once, however often
    void AsyncUnregisterObserver(Observer* observer) { m_observers.Remove(observer); }
    void SyncUnregisterObserver(Observer* observer) { m_observers.Remove(observer); }

protected:
    void Notify(const std::function<void(Observer&)>& call) // on the calling thread, in order of registration
    {
        m_observers.ForEach([&call](void* observer) { call(*static_cast<Observer*>(observer)); });
    }

private:
    details::ObserverList m_observers;
};

} // namespace Fundo
