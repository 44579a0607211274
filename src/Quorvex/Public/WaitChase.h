#pragma once
#include "KestGUIToolkit/Singletons.h"
#include "PlayWindow/AskDevice.h"
#include "PlayWindow/WaitShowWid.h"

namespace quorvex {

class CWaitChase : public KestGUIToolkit::CUiSingleton<CWaitChase> {
public:
    // GUI thread. Runs the work in the background, under a wait dialog, and comes back when it has ended. Whoever owns
    // the parent may have deleted it by then; the object must still live.
    template <class T>
    void RunWithWaitDialog(T* object, void (T::*work)(), QWidget* parent, const QString& animation, const QString& text)
    {
        KestPlayWindow::RunUnderDialog(new CWaitShowWid(parent, animation, text), [=] {
            (object->*work)();
        }).waitForFinished();
    }
};

} // namespace quorvex
