#include "Fundo/LoadModule.h"
#include <dlfcn.h>
#include <stdexcept>
#include <string>

void* Fundo::LoadModule(const char* library, const char* function)
{
    Dl_info self;
    dladdr(reinterpret_cast<const void*>(&LoadModule), &self);
    const std::string path = self.dli_fname;
    void* const module = dlopen((path.substr(0, path.rfind('/') + 1) + library).c_str(), RTLD_NOW);
    void* const found = module ? dlsym(module, function) : nullptr;
    if (!found) throw std::runtime_error(dlerror());
    return found;
}
