/*
 * Keeps two lines for each camera: steps, which wait while a call is unanswered, and questions, of
 * which several may be open. Each Sent needs one Answered, and each question that returned true
 * needs one Told, or the counters stay up and hold the line back.
 */
#include "ui/PTZ/PtzQueue.h"
#include "Kest7310/Kest7310.h"
#include "PlayWindow/InBackground.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include <algorithm>

PtzQueue::ByCamera& PtzQueue::All()
{
    static auto* const queues = new ByCamera; // calls to a camera that hangs outlast the program's end
    return *queues;
}

PtzQueue& PtzQueue::To(const kest7310::ICamera& camera)
{
    if (All().empty()) // a preset that was just saved would be missing
        KestPlayWindow::AwaitAtEnd([] {
            return std::none_of(All().begin(), All().end(), [](const auto& queue) { return queue.second.IsBusy(); });
        });
    return All()[{&camera, camera.GetID()}]; // another one may lie where it was removed
}

PtzQueue::Axes PtzQueue::AxesOf(uint32_t command)
{
    // Relies on the order of the PtzCommand values, tested from the top: what lies above FocusFar
    // and below Up is Iris.
    return command >= PtzCommand::Up      ? PanAndTilt
        : command <= PtzCommand::ZoomOut  ? Zoom
        : command <= PtzCommand::FocusFar ? Focus
                                          : Iris;
}

void PtzQueue::Enqueue(std::function<void()> begin)
{
    m_waiting.push_back(std::move(begin));
    SendNext();
    TellWhetherBusy();
}

void PtzQueue::Answered()
{
    --m_unanswered;
    // Before the busy state is told, so that going straight on to the next call does not report a
    // pause.
    SendNext();
    TellWhetherBusy();
}

void PtzQueue::Sent()
{
    ++m_unanswered;
    TellWhetherBusy();
}

void PtzQueue::TellWhetherBusy()
{
    if (std::exchange(m_wasBusy, IsBusy()) != IsBusy()) emit CPTZWndSyncManager::Instance()->BusyChanged(this);
}

void PtzQueue::SendNext()
{
    // A step that sends nothing lets the loop go on; one that calls Sent makes the count 1 and
    // ends it until Answered. Each step is taken out before it runs, because it may call Enqueue
    // and so come back here.
    while (!m_unanswered && !m_waiting.empty()) {
        const auto begin = std::move(m_waiting.front());
        m_waiting.pop_front();
        begin();
    }
}

void PtzQueue::Ask(std::function<bool()> ask)
{
    m_questions.push_back(std::move(ask));
    AskNext();
}

void PtzQueue::Told()
{
    --m_untold;
    AskNext();
}

void PtzQueue::AskNext()
{
    const int most = 5; // what the camera can do, and what runs there
    while (m_untold < most && !m_questions.empty()) {
        const auto ask = std::move(m_questions.front());
        m_questions.pop_front();
        // A question that is no longer wanted returns false, adds 0 and takes no place. With five
        // open, the sixth waits until Told makes it four.
        m_untold += ask();
    }
}
