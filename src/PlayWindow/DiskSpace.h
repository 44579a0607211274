// Whether there is room for what users keep, and what they are told when there is none.
#pragma once
#include "Panelstore/SystemStatusMonitor.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/ShowInfo.h"
#include <QCoreApplication>
#include <QEventLoop>
#include <QTemporaryFile>
#include <QTimer>

namespace disk {

using Config = kest7310::IVideoSystemConfig;
struct Use {
    bool isPicture;             // the host may keep pictures on another disk than records
    const char *context, *text; // what users are told
    bool isEvent;               // the host's list of events tells it, too
    std::string (Config::*folder)() const = &Config::GetCaptureFolder;
};
inline constexpr Use livePicture{true, "QObject", "NoEnoughHDDSpace", true};
inline constexpr Use liveRecord{false, "QObject", "InsufficientHDDSpaceForFiles", false};
inline constexpr Use recordedPicture{true, "CPlaybackString", "NoEnoughHDDSpace", true};
inline constexpr Use clip{false, "CPlaybackString", "NoEnoughHDDSpace", true};
inline constexpr Use download{false, "CPlaybackString", "NoEnoughHDDSpace", false, &Config::GetDownloadFolder};

// Returns a function that tells whether there is room. Made on the GUI thread, called on any: a drive may take its time
// to answer.
inline auto Question(const Use& use)
{
    const auto* monitor = KestGUIToolkit::CObjectSingleton<Panelstore::CSystemStatusMonitor>::Instance();
    return [monitor, isPicture = use.isPicture] {
        return isPicture ? monitor->IsSnapshotSpaceEnough() : monitor->IsRecordSapceEnough();
    };
}

// For whoever has to know something of a drive before he begins. Events go on meanwhile, but no clicks: they would ask
// once more. When the drive takes longer, in milliseconds, the answer is the usual one.
template <class Work> auto Ask(Work work, decltype(work()) usual, int longest)
{
    QEventLoop waiting;
    KestPlayWindow::InBackground(&waiting, work, [&](const auto& answer) {
        usual = answer;
        waiting.quit();
    });
    QTimer::singleShot(longest, &waiting, &QEventLoop::quit);
    waiting.exec(QEventLoop::ExcludeUserInputEvents);
    return usual;
}

// A drive that takes longer is left to what notices it later.
inline bool HasRoom(const Use& use, int longest) { return Ask(Question(use), true, longest); }

inline void Show(QWidget* widget, const Use& use, const QString& text)
{
    if (use.isEvent) KestPlayWindow::Messages()->ShowInfoAtRightBottomANDAddEvent(text, widget);
    else KestPlayWindow::ShowInfo(widget, text);
}

inline QString TextOf(const Use& use) { return QCoreApplication::translate(use.context, use.text); }
inline void ShowFull(QWidget* widget, const Use& use) { Show(widget, use, TextOf(use)); }

// Somebody has deleted its file, or the folder. It goes on in another.
inline void ShowLost(QWidget* widget, const Use& use, const std::string& name)
{
    Show(widget, use,
        KestPlayWindow::PlainText(name) + ": "
            + QObject::tr("The recording's file was deleted. It goes on in a new file."));
}

// The host has one notice for a full disk and for a folder that can't be written to: the folder tells which it is. GUI
// thread; comes back at once.
inline void FindWhyNotSaved(const Use& use, const std::function<void(const QString& reason)>& tell)
{
    const auto findLocked =
        [hasRoom = Question(use), find = use.folder,
            host = Fundo::CSingleton<KestPlayWindow::CPlayWndHostContext>::Instance()->GetLocalDataManager()] {
            const auto* config = host && hasRoom() ? host->GetVideoSystemConfig() : nullptr;
            if (!config) return QString();
            const QString folder = QString::fromStdString((config->*find)());
            return QTemporaryFile(folder + ".XXXXXX").open() ? QString() : folder;
        };
    KestPlayWindow::InBackground(qApp, findLocked, [=](const QString& locked) {
        tell(
            locked.isEmpty() ? TextOf(use) : QObject::tr("Nothing is saved: files can't be written to %1").arg(locked));
    });
}

inline void ShowWhyNotSaved(QWidget* widget, const Use& use)
{
    FindWhyNotSaved(use, [=, window = QPointer<QWidget>(widget)](const QString& reason) { Show(window, use, reason); });
}

} // namespace disk
