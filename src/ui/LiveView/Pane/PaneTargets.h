#pragma once
#include "ui/LiveView/Pane/PlayPane.h"

// What a camera finds in its picture by itself: people and cars, which get labels, and whoever breaks its rules, which
// it draws. The rules are switched at the camera, for all who watch it.
class PaneTargets : public PanePart {
public:
    explicit PaneTargets(PlayPane& pane);
    bool ShowLabels(bool on); // from one camera to the next; false: there is no picture for them

private:
    bool Act(int entry, int, unsigned) override;
    void MenuOpens(const kest7310::ICamera& camera) override { FollowRules(camera); }
    void ShowFound(kest7310::ICamera& camera);
    void FollowRules(const kest7310::ICamera& camera);

    bool m_hasLabels = false;
};
