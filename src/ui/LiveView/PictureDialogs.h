#pragma once
#include "PlayWindow/Snapshot.h"
#include <QDateTime>

namespace KestGUIToolkit {
class CPrintCaptureDialog;
}

namespace Rewindo {
class CBasePlayback;
}

namespace KestPlayWindow {

class CCustomCaptureDialog;
class CInstantPlaybackController;
class CInstantPlaybackDisplayWnd;

// What becomes of a picture that was just taken: it is named, printed or mailed. The window goes on meanwhile, unlike
// with OpenDialog: the user may take more pictures, and look at the camera while writing.
class PictureDialogs {
public:
    explicit PictureDialogs(QWidget* window) : m_window(window) {}
    // Lets the menu of recorded pictures in a host's own page do the same. Play windows do it by themselves.
    static void Offer(CInstantPlaybackDisplayWnd& past);
    void TakePast(int entry, CInstantPlaybackController& player); // of that menu; others are left alone

    using Show = void (PictureDialogs::*)(const PictureJob& picture, const QDateTime& taken);
    // Calls show once the picture is complete, unless the window has been closed.
    PictureWritten WhenWritten(Show show, const QDateTime& taken = QDateTime::currentDateTime());
    void Name(const PictureJob& picture, const QDateTime&);
    void Print(const PictureJob& picture, const QDateTime& taken);
    void Mail(const PictureJob& picture, const QDateTime& taken);
    void Leave(); // closes them with the window

private:
    const QPointer<QWidget> m_window;
    Rewindo::CBasePlayback* m_past = nullptr; // hears of the new name of its picture
    // Made when they are first needed; children of the window.
    CCustomCaptureDialog* m_naming = nullptr;
    KestGUIToolkit::CPrintCaptureDialog* m_printing = nullptr;
};

} // namespace KestPlayWindow
