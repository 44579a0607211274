#pragma once
#include "controller/LiveView/LiveManualThermometryData.h"
#include "ui/LiveView/Pane/PlayPane.h"
#include <QPointer>

class PaneHover;

// Temperatures in the picture of a thermal camera: of the rules that its device keeps, where one presses, and at points
// that a click sets and another one takes away.
class PaneThermometry : public PanePart {
public:
    PaneThermometry(PlayPane& pane, const PaneHover& hover);
    CLiveManualThermometryData& GetPoints() { return m_hosts ? *m_hosts : m_points; }
    void SetPoints(CLiveManualThermometryData* points); // the host's; null: ours

private:
    bool Event(QEvent* event) override;
    bool ChildEvent(QObject* child, QEvent* event) override;
    bool Act(int entry, const EntryDetails&) override;
    unsigned GetUses() const override { return IsMeasuring() ? Measuring : Unused; }
    void MenuOpens(const kest7310::ICamera&) override { Follow(); }
    void PreviewStarted(const kest7310::ICamera& camera) override;
    void PreviewStops() override;
    void PreviewEnded(const kest7310::ICamera*) override { PreviewStops(); }

    bool IsMeasuring() const; // a click sets a point
    void Hear(const CLiveManualThermometryData& points);
    void StartManualThermometry(const kest7310::ICamera& camera);
    void SetTemperatureDisplay(bool on);
    void Follow();
    void OnClicked(const QPoint& at); // of the window
    void BuildRuleShapes();

    const PaneHover& m_hover;
    CLiveManualThermometryData m_points;
    QPointer<CLiveManualThermometryData> m_hosts; // in place of ours
    bool m_isShown = false;                       // the rules are shown; a press tells the temperature
    bool m_isWanted = false;                      // the user wants to see the rules, also while points are set
};
