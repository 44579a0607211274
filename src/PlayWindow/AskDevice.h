// Work that the user waits for: questions to devices, uploads, saving. It runs in the DevicePool, under a dialog.
#pragma once
#include "Fundo/Fundo.h"
#include <QFuture>
#include <QString>
#include <atomic>
#include <functional>
#include <memory>
#include <optional>

class QWidget;
namespace quorvex {
class CWaitShowWid;
}

namespace KestPlayWindow {

enum class OnCancel {
    Leave, // a question: it ends by itself, and nobody hears of the answer
    Await, // an upload: it is asked to stop, and what has come of it counts
};

// GUI thread. False: the work was left behind, so it owns copies of all that it needs. Whoever owns the parent may have
// deleted it when this comes back.
bool WaitForDevice(QWidget* parent, const QString& text, const std::function<void()>& work,
    std::atomic<bool>& isCancelled, OnCancel onCancel);

template <class Content> struct DeviceAnswer {
    std::optional<Content> content; // none: the device has failed, as the last error tells, or the user has cancelled
    bool isCancelled = false;
};

// Waits for work with an answer: ask returns the content, or nothing after it has set the last error.
template <class Content> DeviceAnswer<Content> AskDevice(QWidget* parent, const QString& text,
    const std::function<std::optional<Content>(const std::atomic<bool>& isCancelled)>& ask,
    OnCancel onCancel = OnCancel::Leave)
{
    struct Job {
        std::atomic<bool> isCancelled{false};
        std::optional<Content> content;
        Fundo::Error::ErrorCode error;
    };
    const auto job = std::make_shared<Job>();
    const auto work = [job, ask] {
        job->content = ask(job->isCancelled);
        job->error = Fundo::Error::GetLastError();
    };
    if (!WaitForDevice(parent, text, work, job->isCancelled, onCancel)) return {{}, true};
    if (!job->content) Fundo::Error::SetLastError(job->error);
    return {std::move(job->content), job->isCancelled};
}

// Waits for an order that can't be called back: whether it was obeyed, else with the last error set. None: the user has
// cancelled, or the parent has gone. The order goes on, and late hears the same on the GUI thread when it has ended.
std::optional<bool> OrderDevice(QWidget* parent, const QString& text, const std::function<bool()>& order,
    const std::function<void(bool isDone)>& late);

// Opens the dialog until the work has ended, whatever the user does, and deletes it. Unfinished only when the
// application quits.
QFuture<void> RunUnderDialog(quorvex::CWaitShowWid* dialog, const std::function<void()>& work);

} // namespace KestPlayWindow
