// The events that play windows raise. They are copied, so that queued signals can carry them.
#pragma once
#include <QEvent>
#include <QMetaType>
#include <string>

namespace KestPlayWindow {

class CLiveViewEvent : public QEvent {
public:
    enum EventType : int32_t { Started = 0, Stopped = 1, Playing = 6 };

    CLiveViewEvent() : CLiveViewEvent(Stopped, std::string()) {}
    CLiveViewEvent(int32_t type, const std::string& cameraID)
        : QEvent(QEvent::User), m_eventType(type), m_cameraID(cameraID)
    {
    }
    int32_t GetEventType() const { return m_eventType; }
    const std::string& GetCameraID() const { return m_cameraID; }

private:
    int32_t m_eventType;
    std::string m_cameraID;
};

} // namespace KestPlayWindow
Q_DECLARE_METATYPE(KestPlayWindow::CLiveViewEvent)
