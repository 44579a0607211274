#pragma once
#include "ui/LiveView/MarkWindow.h"
#include <QEvent>

class CCameraStateParentBar : public MarkWindow { // the marks of a play window, whose clicks still reach the picture
    Q_OBJECT

public:
    explicit CCameraStateParentBar(QWidget* playWindow);
    void SetAlarm(int type, const QString& text); // the type that it has already keeps its text
    int GetAlarmType() const { return m_alarmType; }
    void AdjustToWindow(const QSize& playWindow); // chooses how large they are
    void ClearAll();

signals:
    void signalMoved(QEvent::Type how); // the play window or whatever it lies in; also when they come and go

private:
    void Watch();
    bool eventFilter(QObject* above, QEvent* event) override;

    static constexpr int none = 300000;
    int m_alarmType = none;
};
