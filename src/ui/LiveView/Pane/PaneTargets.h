#pragma once
#include "ui/LiveView/Pane/PlayPane.h"

// What a camera finds in its picture by itself: people and cars, which get labels, and whoever breaks its rules, which
// it draws. The rules are switched at the camera, for all who watch it.
class PaneTargets : public PanePart {
public:
    explicit PaneTargets(PlayPane& pane);
    // They stay on from one camera to the next. Small pictures show none, for they would hide the people. False: there
    // is no picture.
    bool ShowLabels(bool on);

private:
    bool ChildEvent(QObject* child, QEvent* event) override;
    bool Act(int entry, const EntryDetails&) override;
    void FindRefused(const kest7310::ICamera& camera, QSet<int>& entries) override;
    void ShowFound(kest7310::ICamera& camera);
    bool FollowRules(const kest7310::ICamera& camera); // false: there are none to be drawn

    bool m_hasLabels = false, m_hasRoom = false;
};
