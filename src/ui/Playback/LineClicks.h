#pragma once
#include <QObject>
#include <ctime>

namespace KestGUIToolkit {
class CMultiTimeSlider;
}

namespace KestPlayWindow {

class CInstantPlaybackController;
class CPlaybackMenuManager;

// Has a player go where somebody clicks on a time line, or drags to. A click on the playing time asks for another one.
class LineClicks : public QObject { // a child of the line
public:
    // The menu may be null.
    LineClicks(KestGUIToolkit::CMultiTimeSlider& line, CInstantPlaybackController& player, CPlaybackMenuManager* menu);

private:
    bool eventFilter(QObject* line, QEvent* event) override;
    void OnTimeSliderClicked(time_t time);

    CInstantPlaybackController& m_player;
    bool m_mayStart = false; // once for each press: when the stream is lost in a drag, that is told once
};

} // namespace KestPlayWindow
