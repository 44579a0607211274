// Where the host keeps the user's files.
#pragma once
#include "Fundo/Fundo.h"
#include <string>

namespace utilolib {

struct CUserDataPath {                 // through Fundo::CSingleton
    std::string componentPath() const; // ends with "/"; the folder is made when it is missing
};

} // namespace utilolib

template <> utilolib::CUserDataPath* Fundo::CSingleton<utilolib::CUserDataPath>::Instance();
