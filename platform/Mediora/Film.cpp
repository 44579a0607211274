#include "Mediora/Film.h"
#include <dlfcn.h>
#include <stdexcept>

const Mediora::FilmLibrary& Mediora::FilmLibrary::Instance()
{
    static const FilmLibrary* const library = [] {
        Dl_info platform; // it stands beside this library
        dladdr(reinterpret_cast<const void*>(&FilmLibrary::Instance), &platform);
        const std::string path = platform.dli_fname;
        void* const file = dlopen((path.substr(0, path.rfind('/') + 1) + "libFilm.so").c_str(), RTLD_NOW);
        void* const get = file ? dlsym(file, "GetFilmLibrary") : nullptr;
        if (!get) throw std::runtime_error(dlerror());
        return reinterpret_cast<const FilmLibrary* (*)()>(get)();
    }();
    return *library;
}
