// Cameras that take turns in one window. Whoever owns it asks for each step; one thread uses it.
#pragma once
#include "Livecast/Livecast.h"
#include <list>
#include <vector>

namespace Livecast {

class CPreviewStreamCycle {
public:
    // One window and one preview; a stream type for each camera. Null cameras are left out. False: none is left.
    bool SetParams(const std::vector<HWND>& windows, const std::vector<int>& streamTypes,
        const std::vector<CPreviewICamera*>& previews, const std::vector<kest7310::ICamera*>& cameras, int seconds);
    bool StartCycle(); // the first step shows the first camera
    void StopCycle();  // ends the picture, too
    void Clear();      // nobody has a turn any more
    bool IsCycle() const { return m_isRunning; }

    // Steps to the nearest camera that can be shown. False: there is none, or no turns are taken.
    bool NextCycle() { return Step(1); }
    bool PrevCycle() { return Step(-1); }
    bool TemporaryPreview(kest7310::ICamera* camera, HWND window, int streamType); // shows a camera until the next step

    bool InsertCamera(kest7310::ICamera* camera, int streamType); // at the end of the turns; false: it is there already
    void RemoveCamera(kest7310::ICamera* camera);                 // its picture goes with it
    void GetICameraQue(std::list<kest7310::ICamera*>& cameras) const;
    bool IsInICameraQue(kest7310::ICamera* camera) const;

    void SetStreamTypes(const std::vector<int>& streamTypes); // one for each camera, from its next turn on
    void SetCycleTime(int seconds) { m_seconds = seconds; }
    int GetCycleTime() const { return m_seconds; }

private:
    struct Turn {
        kest7310::ICamera* camera;
        int streamType;
    };
    bool Step(int direction);
    bool Show(const Turn& turn, HWND window);

    CPreviewICamera* m_preview = nullptr;
    HWND m_window = 0;
    std::vector<Turn> m_turns;
    int m_present = -1; // place in m_turns; -1 before the first step
    int m_seconds = 0;
    bool m_isRunning = false;
};

} // namespace Livecast
