// Gives each test program a home of its own, which is empty at its start: whoever runs one keeps settings and files.
#include <cstdlib>
#include <filesystem>

static const bool s_isHome = [] {
    namespace fs = std::filesystem;
    const fs::path program = fs::read_symlink("/proc/self/exe"),
                   home = program.parent_path() / "homes" / program.filename();
    const char* const before = std::getenv("HOME");
    if (before) setenv("XAUTHORITY", (std::string(before) + "/.Xauthority").c_str(), false); // the key to the screen
    fs::remove_all(home);
    fs::create_directories(home);
    for (const char* folder : {"XDG_DATA_HOME", "XDG_CONFIG_HOME", "XDG_CACHE_HOME"}) unsetenv(folder);
    return setenv("HOME", home.c_str(), true) == 0;
}();
