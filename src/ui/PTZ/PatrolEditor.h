#pragma once
#include "ui/PTZ/PatrolTableEditModel.h"
#include <QObject>

class Ui_CPTZControlClass;

class PatrolEditor : public QObject { // the form for the points of one patrol, in place of the list of patrols
    Q_OBJECT

public:
    using Path = KestPlayWindow::CruisePathStruct;

    explicit PatrolEditor(const Ui_CPTZControlClass& ui);
    void Open(const Path& path, const std::vector<KestPlayWindow::PresetStruct>& presets,
        const KestPlayWindow::PatrolLimits& limits, bool isFishEye);
    void Close();
    Path GetPath() const { return m_points.GetCruisePath(); }

private:
    void onPatrolAddPreset();
    void ChangePoint(int by); // moves it; 0: takes it out
    void UpdateButtons();
    void Tell(const char* text) const;

    const Ui_CPTZControlClass& m_ui;
    KestPlayWindow::CPatrolTableEditModel m_points;
    int m_mostPoints = 0;
    const QString m_takeOut; // what the button says that does it
};
