// Which keys are held. X11 tells of a held key by releases, each with a press of the same time. Qt takes them for new
// ones where it reads the release before the press has come.
#pragma once
#include <QKeyEvent>
#include <functional>
#include <map>

class HeldKeys : public QObject {
public:
    using Act = std::function<void(int key, bool isPress)>;
    explicit HeldKeys(Act act) : m_act(std::move(act)) {}
    void Take(const QKeyEvent& event);

private:
    void Press(int key, ulong time);
    void Release(int key, ulong time);

    const Act m_act;
    struct LastRelease {
        ulong time = 0;      // as the screen tells it
        bool isOpen = false; // the key may be held all the same
    };
    std::map<int, LastRelease> m_released; // by their keys
};
