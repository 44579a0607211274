#pragma once
#include "ui/LiveView/Pane/PlayPane.h"
#include <QTimer>
#include <bitset>

class CCameraStateParentBar;
class PaneHover;

// What is to be known of the camera while its live picture is seen: that its recorder records, which alarm is on, that
// its siren or light runs. The marks float over the picture.
class PaneMarks : public PanePart {
public:
    PaneMarks(PlayPane& pane, const PaneHover& hover);
    ~PaneMarks() override;
    // Takes the alarms of all cameras. CStreamPlayWindowAlarmListener remembers them already.
    void ShowCameraAlarm(
        const std::string& channelID, kest7310::Alarm::AlarmType type, bool begins, const QString& name);

    enum Reason { Forbidden, Suppressed, Held }; // to keep them away; the last one until the window moves
    void KeepAway(Reason reason, bool isKeptAway);

private:
    bool Event(QEvent* event) override;
    bool ChildEvent(QObject* child, QEvent* event) override;
    void PreviewStops() override;

    void Follow(); // the live picture
    void Watch(const kest7310::ICamera* camera);
    void SetState(int kind, bool isOn); // of MarkWindow::Kind
    void ShowLastingAlarm();
    void ShowSirenAndLight();
    void onTimeUpdateStateBar();

    const PaneHover& m_hover;
    CCameraStateParentBar* const m_marks;
    const kest7310::ICamera* m_camera = nullptr; // null: none is seen that has marks
    std::pair<int, std::string> m_channel;       // of the camera, and its recorder
    QTimer m_retry;                              // until the client is on the screen
    std::bitset<3> m_keptAway;                   // by reason
};
