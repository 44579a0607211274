#pragma once
#include "Kest7310/Kest7310.h"

namespace KestPlayWindow {

class SeenStream { // what a play window shows and lets hear, live or recorded
public:
    virtual kest7310::IElement* GetElement() const = 0; // whose it is; null: there is none
    virtual bool OpenSound() = 0;                       // false: nothing plays, or the user was told why
    virtual void CloseSound() = 0;
    virtual bool IsOpenSound() const = 0;
    virtual uint16_t GetVolume() const = 0;
    virtual bool SetVolume(uint16_t volume) = 0; // up to 65535
    void SwitchSound() { IsOpenSound() ? CloseSound() : void(OpenSound()); }

protected:
    ~SeenStream() = default;
};

} // namespace KestPlayWindow
