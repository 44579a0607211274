// Each mark alone, in a window that its owner places and shows.
#pragma once
#include "ui/LiveView/MarkWindow.h"

// The classes here each settle which mark SetState switches, so their owners only say whether it
// is active.
class CStreamAlarmStateBar : public MarkWindow {
public:
    using MarkWindow::MarkWindow;
    void SetAlarm(const int& type, const QString& text) { SetAlarm(type, true, text); }
    void SetAlarm(const int& type, bool isActive, const QString& text)
    {
        // The base must be named: a plain SetAlarm(type, text) would pick the overload above,
        // which calls this one again without end.
        MarkWindow::SetAlarm(type, text);
        SetState(Alarm, isActive);
    }
};

class CStreamAudioAlarmStateBar : public MarkWindow {
public:
    using MarkWindow::MarkWindow;
    void SetAlarmActive(bool isActive) { SetState(AudibleWarning, isActive); }
};

class CStreamLightAlarmStateBar : public MarkWindow {
public:
    using MarkWindow::MarkWindow;
    void SetAlarmActive(bool isActive) { SetState(Light, isActive); }
};

class CStreamDeviceChannelRecordStateBar : public MarkWindow { // it is never without its mark
public:
    // Inherited constructors would leave the mark off, so this one is written out.
    explicit CStreamDeviceChannelRecordStateBar(QWidget* parent) : MarkWindow(parent) { SetState(Recording, true); }
};
