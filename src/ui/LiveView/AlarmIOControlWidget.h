// Switches what is wired to a device, such as horns and lamps, and the device's own siren and light.
#pragma once
#include "PlayWindow/InBackground.h"
#include "ui/LiveView/LiveViewAlarmControlModel.h"
#include <QFrame>

class Ui_AlarmIOControlWidget;

namespace KestPlayWindow {

class CAlarmIOControlWidget : public QFrame { // a window of its own, which goes when the user turns away
    Q_OBJECT

public:
    explicit CAlarmIOControlWidget(QWidget* parent);
    ~CAlarmIOControlWidget() override;
    void SetDeviceGUID(const std::string& deviceID, const QString& name = {}) // messages begin with the name
    {
        m_deviceID = deviceID;
        m_name = name;
    }
    void LoadAlarmOutputList(bool hasAudibleWarning, bool hasLight); // each time before it is shown
    void ShowAt(const QPoint& corner);                               // the lower right one, on the screen

private:
    bool event(QEvent* event) override;
    void Place();
    void OnClickAction(const QModelIndex& index);
    bool IsAllowed(const AlarmOutput& output);
    void ShowSirenAndLight();
    void GetAlarmOutputState();

    const std::unique_ptr<Ui_AlarmIOControlWidget> m_ui;
    CLiveViewAlarmControlModel* const m_model;
    std::string m_deviceID;
    QString m_name;
    AnswerOwner m_question; // about the states
    bool m_isSwitching = false;
    QPoint m_corner;
};

} // namespace KestPlayWindow
