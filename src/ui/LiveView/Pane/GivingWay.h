#pragma once
#include <QFrame>

namespace KestPlayWindow {

class CInstantPlaybackController;

// One camera plays backwards at a time. A pane that nobody sees gives way to another one: it pauses where it is, says
// so when it is seen again, and goes on when its user plays it.
class GivingWay : public QObject { // belongs to the player
public:
    GivingWay(CInstantPlaybackController* player, QFrame* pane);

private:
    bool eventFilter(QObject* pane, QEvent* event) override;
    bool Pause();

    CInstantPlaybackController& m_player;
    QFrame* const m_pane;
    bool m_hasGivenWay = false; // it stands still since then
};

} // namespace KestPlayWindow
