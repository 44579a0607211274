// Gives each test program a home of its own, which is empty at its start: whoever runs one keeps settings and files.
// One that runs several times at once has as many homes.
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <string>
#include <sys/file.h>
#include <sys/resource.h>
#include <unistd.h>

static const bool s_isHome = [] {
    namespace fs = std::filesystem;
    const fs::path program = fs::read_symlink("/proc/self/exe"), homes = program.parent_path() / "homes";
    fs::create_directories(homes);
    fs::path home = homes / program.filename();
    for (int number = 2;; ++number) { // the end of the program gives it free
        const int lock = open((home.string() + ".lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
        if (lock < 0 || flock(lock, LOCK_EX | LOCK_NB) == 0) break;
        close(lock);
        home = homes / (program.filename().string() + '-' + std::to_string(number));
    }
    const char* const before = std::getenv("HOME");
    if (before) setenv("XAUTHORITY", (std::string(before) + "/.Xauthority").c_str(), false); // the key to the screen
    fs::remove_all(home);
    fs::create_directories(home);
    for (const char* folder : {"XDG_DATA_HOME", "XDG_CONFIG_HOME", "XDG_CACHE_HOME"}) unsetenv(folder);
    return setenv("HOME", home.c_str(), true) == 0;
}();

// Downloads give way to whatever else the computer does. In a test somebody waits for them.
extern "C" __attribute__((visibility("default"))) int setpriority(__priority_which_t, id_t, int) noexcept { return 0; }
