#pragma once
#include "ui/PTZ/PTZControl.h"
#include "ui/PTZ/PatternTableModel.h"

class Ui_CPTZControlClass;

class PatternPage : public QObject { // the panel's page of patterns: records and repeats movements of its camera
    Q_OBJECT

public:
    PatternPage(const Ui_CPTZControlClass& ui, const KestPlayWindow::CPTZControl& control);
    void Clear();                                      // another camera, or none
    void SetAbility(const Featurix::Pattern& ability); // the camera has told it
    bool HasAny() const { return m_patterns.rowCount(); }
    void SetFishEye(bool isFishEye); // a fisheye's views can't be recorded
    void ShowRunning();
    int GetChosen() const;   // number; 0: none
    void Delete(int number); // 0: all; asks first

private:
    using Control = KestPlayWindow::CPTZControl;
    QString NameOf(int number) const;

    const Ui_CPTZControlClass& m_ui;
    const Control& m_control;
    KestPlayWindow::CPatternTableModel m_patterns;
};
