/*
 * Shows a list of cameras one after another in a single window, with a single preview. SetParams
 * fills the list, StartCycle only makes the cycle ready, and each Step moves on to the next camera
 * that starts. No timer runs here: the seconds are merely kept, and somebody has to call Step.
 */
#include "Livecast/StreamCycle.h"
#include <algorithm>

namespace Livecast {

bool CPreviewStreamCycle::SetParams(const std::vector<HWND>& windows, const std::vector<int>& streamTypes,
    const std::vector<CPreviewICamera*>& previews, const std::vector<kest7310::ICamera*>& cameras, int seconds)
{
    // Checked before anything changes, so that after such a refusal the former cycle goes on.
    if (windows.size() != 1 || previews.size() != 1 || !previews[0] || streamTypes.size() != cameras.size())
        return false;
    // Must come before m_preview is replaced, since it stops the former preview.
    StopCycle();
    m_window = windows[0];
    m_preview = previews[0];
    m_seconds = seconds;
    m_turns.clear();
    // A null camera is left out together with its type, which keeps the other pairs matched.
    for (size_t i = 0; i < cameras.size(); ++i)
        if (cameras[i]) m_turns.push_back({cameras[i], streamTypes[i]});
    return !m_turns.empty();
}

bool CPreviewStreamCycle::StartCycle()
{
    // Before the first turn: a step forward from -1 gives index 0.
    m_present = -1;
    m_isRunning = !m_turns.empty();
    return m_isRunning;
}

void CPreviewStreamCycle::StopCycle()
{
    if (!std::exchange(m_isRunning, false)) return;
    m_preview->StopPreview();
    m_preview->SetParam(nullptr);
}

void CPreviewStreamCycle::Clear() { m_turns.clear(); }

bool CPreviewStreamCycle::Step(int direction)
{
    const int count = int(m_turns.size());
    // The first step may go back: with 3 cameras, 0 - 1 + 3 gives 2, the last one. From -1 it
    // would give 1.
    if (m_present < 0 && direction < 0) m_present = 0;
    // Cameras that do not start are passed over. With steps of 1 or -1 each gets one try, and an
    // empty list never reaches the division by count.
    for (int tried = 0; m_isRunning && tried < count; ++tried) {
        m_present = (m_present + direction + count) % count;
        if (Show(m_turns[size_t(m_present)], m_window)) return true;
    }
    return false;
}

bool CPreviewStreamCycle::Show(const Turn& turn, HWND window)
{
    if (m_preview->IsPreview() && m_preview->GetPreviewCamera() == turn.camera) return true;
    m_preview->StopPreview();
    m_preview->SetParam(turn.camera);
    return m_preview->StartPreview(window, turn.streamType, 0, false);
}

bool CPreviewStreamCycle::TemporaryPreview(kest7310::ICamera* camera, HWND window, int streamType)
{
    return m_isRunning && camera && Show({camera, streamType}, window);
}

bool CPreviewStreamCycle::InsertCamera(kest7310::ICamera* camera, int streamType)
{
    if (!camera || IsInICameraQue(camera)) return false;
    m_turns.push_back({camera, streamType});
    return true;
}

void CPreviewStreamCycle::RemoveCamera(kest7310::ICamera* camera)
{
    // Backwards, so that erasing does not shift the turns still to be looked at.
    for (int i = int(m_turns.size()) - 1; i >= 0; --i) {
        if (m_turns[size_t(i)].camera != camera) continue;
        m_turns.erase(m_turns.begin() + i);
        if (i <= m_present) --m_present; // the next step shows whoever followed
    }
    if (!m_isRunning || m_preview->GetPreviewCamera() != camera) return;
    m_preview->StopPreview();
    m_preview->SetParam(nullptr);
}

void CPreviewStreamCycle::SetStreamTypes(const std::vector<int>& streamTypes)
{
    // Surplus types are ignored, and a camera already on show keeps its stream until it is started
    // again.
    for (size_t i = 0; i < std::min(m_turns.size(), streamTypes.size()); ++i) m_turns[i].streamType = streamTypes[i];
}

void CPreviewStreamCycle::GetICameraQue(std::list<kest7310::ICamera*>& cameras) const
{
    cameras.clear();
    for (const Turn& turn : m_turns) cameras.push_back(turn.camera);
}

bool CPreviewStreamCycle::IsInICameraQue(kest7310::ICamera* camera) const
{
    return std::any_of(m_turns.begin(), m_turns.end(), [&](const Turn& turn) { return turn.camera == camera; });
}

} // namespace Livecast
