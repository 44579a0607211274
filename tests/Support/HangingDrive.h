#pragma once
#include <chrono>
#include <condition_variable>
#include <dlfcn.h>
#include <mutex>
#include <string_view>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <sys/syscall.h>
#include <unistd.h>

// While it lives, no drive answers when it is asked for its room, or given something to keep. What is called "Hangs"
// can't even be found.
class HangingDrive {
public:
    HangingDrive() { Set(true); }
    ~HangingDrive() { Set(false); }
    HangingDrive(const HangingDrive&) = delete;

    static void Wait()
    {
        const auto longest = std::chrono::seconds(20); // a test that waits here itself fails, but ends
        std::unique_lock lock(s_mutex);
        s_changed.wait_for(lock, longest, [] { return !s_hangs; });
    }

private:
    static void Set(bool hangs)
    {
        {
            std::lock_guard lock(s_mutex);
            s_hangs = hangs;
        }
        s_changed.notify_all();
    }

    static inline std::mutex s_mutex;
    static inline std::condition_variable s_changed;
    static inline bool s_hangs = false;
};

// Of this program and all its libraries, in place of the system's.
extern "C" __attribute__((visibility("default"))) int statvfs(const char* path, struct statvfs* room) noexcept
{
    HangingDrive::Wait();
    static const auto ask = reinterpret_cast<decltype(&statvfs)>(dlsym(RTLD_NEXT, "statvfs"));
    return ask(path, room);
}
extern "C" __attribute__((visibility("default"))) int statx(
    int folder, const char* path, int flags, unsigned mask, struct statx* facts) noexcept
{
    if (std::string_view(path).find("/Hangs") != std::string_view::npos) HangingDrive::Wait();
    return int(syscall(SYS_statx, folder, path, flags, mask, facts));
}
extern "C" __attribute__((visibility("default"))) ssize_t write(int file, const void* bytes, size_t size)
{
    struct stat kind {};
    const bool isOnDrive = file > STDERR_FILENO && fstat(file, &kind) == 0 && S_ISREG(kind.st_mode);
    if (isOnDrive) HangingDrive::Wait();
    return syscall(SYS_write, file, bytes, size);
}
