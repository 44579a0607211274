/*
 * A menu page with a calendar: Offer sets the range and the time it starts from, and the confirm
 * button sends the chosen time as SignalDateChanged, which leaves hiding the menu to the receiver.
 */
#pragma once
#include "KestGUIToolkit/WidgetMenu.h"
#include <QDateTime>
#include <memory>

class Ui_CPrecisePositionMenuWidgetClassUi;

namespace KestPlayWindow {

class CPrecisePositionMenuWidget : public KestGUIToolkit::CWidgetMenu { // asks from when on it is to play
    Q_OBJECT

public:
    explicit CPrecisePositionMenuWidget(QWidget* parent);
    ~CPrecisePositionMenuWidget() override;
    void Offer(const QDateTime& first, const QDateTime& last, const QDateTime& now);

signals:
    void SignalDateChanged(QDateTime dtTime);

private:
    const std::unique_ptr<Ui_CPrecisePositionMenuWidgetClassUi> m_ui;
};

} // namespace KestPlayWindow
