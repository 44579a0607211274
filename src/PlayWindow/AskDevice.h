// Questions to devices, which may take their time to answer: the user never has to wait for them.
#pragma once
#include "Fundo/Fundo.h"
#include <QString>
#include <atomic>
#include <functional>
#include <memory>
#include <optional>

class QWidget;

namespace KestPlayWindow {

// GUI thread. Runs the work in the DevicePool, under a wait dialog with a cancel button. False: the user has cancelled,
// or the parent has been deleted; the work then ends by itself.
bool WaitForDevice(QWidget* parent, const QString& text, std::function<void()> work);

template <class Content> struct DeviceAnswer {
    std::optional<Content> content; // none: the device has failed, as the last error tells, or the user has cancelled
    bool isCancelled = false;
};

// GUI thread. Asks what returns the content, or nothing after it has set the last error. Whoever owns the parent may
// have deleted it when this comes back.
template <class Content> DeviceAnswer<Content> AskDevice(QWidget* parent, const QString& text,
    const std::function<std::optional<Content>(const std::atomic<bool>& isCancelled)>& ask)
{
    struct Job {
        std::atomic<bool> isCancelled{false};
        std::optional<Content> content;
        Fundo::Error::ErrorCode error;
    };
    const auto job = std::make_shared<Job>();
    const bool isAnswered = WaitForDevice(parent, text, [job, ask] {
        job->content = ask(job->isCancelled);
        job->error = Fundo::Error::GetLastError();
    });
    job->isCancelled = !isAnswered;
    if (!isAnswered) return {{}, true};
    if (!job->content) Fundo::Error::SetLastError(job->error);
    return {std::move(job->content)};
}

} // namespace KestPlayWindow
