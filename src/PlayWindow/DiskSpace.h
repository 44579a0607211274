// Whether there is room for what users keep, and what they are told when there is none.
#pragma once
#include "Panelstore/SystemStatusMonitor.h"
#include "PlayWindow/ShowInfo.h"
#include <QCoreApplication>

namespace disk {

struct Use {
    bool isPicture;             // the host may keep pictures on another disk than records
    const char *context, *text; // what users are told
    bool isEvent;               // the host's list of events tells it, too
};
inline constexpr Use livePicture{true, "QObject", "NoEnoughHDDSpace", true};
inline constexpr Use liveRecord{false, "QObject", "InsufficientHDDSpaceForFiles", false};
inline constexpr Use recordedPicture{true, "CPlaybackString", "NoEnoughHDDSpace", true};
inline constexpr Use clip{false, "CPlaybackString", "NoEnoughHDDSpace", true};
inline constexpr Use download{false, "CPlaybackString", "NoEnoughHDDSpace", false};

// Returns a function that tells whether there is room. Made on the GUI thread, called on any: a drive may take its time
// to answer.
inline auto Question(const Use& use)
{
    const auto* monitor = KestGUIToolkit::CObjectSingleton<Panelstore::CSystemStatusMonitor>::Instance();
    return [monitor, isPicture = use.isPicture] {
        return isPicture ? monitor->IsSnapshotSpaceEnough() : monitor->IsRecordSapceEnough();
    };
}

inline void ShowFull(QWidget* widget, const Use& use)
{
    const QString text = QCoreApplication::translate(use.context, use.text);
    if (use.isEvent) KestPlayWindow::Messages()->ShowInfoAtRightBottomANDAddEvent(text, widget);
    else KestPlayWindow::showInfo(widget, text);
}

} // namespace disk
