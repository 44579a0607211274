#pragma once
#include "ui/LiveView/Pane/PlayPane.h"

class PaneTracking : public PanePart { // a camera that follows people by itself
public:
    explicit PaneTracking(PlayPane& pane);

private:
    enum State { Unknown, Off, On };

    bool Act(int entry, const EntryDetails&) override;
    void MenuOpens(const kest7310::ICamera& camera) override;
    void PreviewStops() override { m_isSupported = m_isSwitching = false; }

    bool Follows() const; // as the entry says; it may be otherwise by now
    void UpdateTrackMenu(const kest7310::ICamera& camera);
    void Switch(const kest7310::ICamera& camera, bool on, bool zoomsOut);
    void OnSwitched(const kest7310::ICamera& camera, State state);
    void onShowTrackEnableResult(State state);

    bool m_isSupported = false; // by the camera that plays
    int m_question = 0;         // answers to earlier ones are older than the last switch
    bool m_isSwitching = false; // the camera is being switched; a second choice would ask the user twice
};
