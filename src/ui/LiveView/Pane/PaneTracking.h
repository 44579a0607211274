#pragma once
#include "PlayWindow/InBackground.h"
#include "ui/LiveView/Pane/PlayPane.h"

class PaneTracking : public PanePart { // a camera that follows people by itself
public:
    explicit PaneTracking(PlayPane& pane);

private:
    enum State { Unknown, Off, On };

    bool Act(int entry, const EntryDetails&) override;
    void MenuOpens(const kest7310::ICamera& camera) override;
    void PreviewStops() override;

    bool Follows() const; // as the entry says; it may be otherwise by now
    void UpdateTrackMenu(const kest7310::ICamera& camera);
    void Switch(const kest7310::ICamera& camera, bool on, bool zoomsOut);
    void OnSwitched(const kest7310::ICamera& camera, State state, const QPointer<QObject>& picture);
    void onShowTrackEnableResult(State state);

    bool m_isSupported = false;                      // by the camera that plays
    KestPlayWindow::AnswerOwner m_question, m_order; // its state, another one
};
