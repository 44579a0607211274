// A file that gets its name when it is complete. Until then it is hidden beside its place, and goes with this object.
// It is locked: what ends with ".part" and isn't was left by a client that was killed, unless its end names one that
// runs.
#pragma once
#include "Fundo/Fundo.h"
#include <string>

namespace Rewindo {

class NewFile : Fundo::CNoncopyable {
public:
    ~NewFile();
    // Makes the folder, too. "a.mp4" becomes "a-1.mp4" when that is taken, also by a file that is still being written.
    // False: no file can be made there.
    bool Create(const std::string& path);
    // That it will have, unless somebody else takes it before the end; empty until it is created.
    const std::string& Path() const { return m_path; }
    std::string Hidden() const; // where it is written
    bool IsThere() const;       // false: somebody has deleted it, or its folder
    void Rest();                // closes the file; nobody takes it for a leftover
    bool GoOn();                // after a rest; false: somebody has deleted it
    bool Finish();

private:
    int m_lock = -1; // the open file that is locked
    std::string m_path;
    bool m_isFinished = false;
};

} // namespace Rewindo
