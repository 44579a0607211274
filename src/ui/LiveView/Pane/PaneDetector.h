#pragma once
#include "ui/LiveView/Pane/PlayPane.h"
#include <QSet>

class PaneDetector : public PanePart { // what a camera watches for, as it draws it over its picture, and its alarm
public:
    explicit PaneDetector(PlayPane& pane);

private:
    struct Mark;
    static const Mark s_marks[];

    bool Act(int entry, const EntryDetails&) override;
    void FindRefused(const kest7310::ICamera&, QSet<int>& entries) override;
    void MenuOpens(const kest7310::ICamera&) override;
    void PreviewStarted(const kest7310::ICamera&) override;
    void PreviewStops() override { m_changed.clear(); }

    bool IsShown(const Mark& mark) const;
    void Switch(const Mark& mark, const kest7310::ICamera& camera);
    void CancelAlarm(const kest7310::ICamera& camera);

    QSet<int> m_changed; // entries of the marks that are not as every preview begins with them
};
