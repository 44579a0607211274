// A file that gets its name when it is complete. Until then it is hidden beside its place, and goes with this object.
#pragma once
#include "Fundo/Fundo.h"
#include <string>

namespace Rewindo {

class NewFile : Fundo::CNoncopyable {
public:
    ~NewFile();
    // "a.mp4" becomes "a-1.mp4" when that is taken, also by a file that is still being written. False: no file can be
    // made there.
    bool Create(const std::string& path);
    // That it will have, unless somebody else takes it before the end; empty until it is created.
    const std::string& Path() const { return m_path; }
    std::string Hidden() const; // where it is written
    bool Finish();

private:
    std::string m_path;
    bool m_isFinished = false;
};

} // namespace Rewindo
