#pragma once
#include "ui/PTZ/PTZControl.h"
#include "ui/PTZ/PatrolTableEditModel.h"
#include "ui/PTZ/PatrolTableModel.h"

class Ui_CPTZControlClass;

class PatrolPage : public QObject { // the panel's page of patrols: runs, edits and deletes those of its camera
    Q_OBJECT

public:
    PatrolPage(const Ui_CPTZControlClass& ui, const KestPlayWindow::CPTZControl& control);
    void Clear();                                           // the panel has another camera, or none
    void SetAbilities(const Featurix::PTZAbility& ability); // which the camera has told since
    void SetFishEye(bool isFishEye);                        // whether its picture is shown in views
    void ShowRunning();

    // A fisheye camera's patrols lead through views that a play window shows: where to, and whether it does.
    const std::vector<Livecast::FishEyeCruisePoint>& GetFishEyePath() const { return m_fishEyePath; }
    void ShowFishEyeRunning(bool isRunning);

signals:
    void SignalRunPratrol();
    void SinalStopPratrol();

private:
    using Control = KestPlayWindow::CPTZControl;
    using Path = KestPlayWindow::CruisePathStruct;

    void ConnectEditor();
    void Forget();
    void Open();
    void Read();
    void Play(int number, bool isStart);
    void PlayFishEye(int number);
    void Delete(int number);
    void Edit(int number);
    void ShowEditor(const Path& path);
    void CloseEditor();
    void Save();
    void AddPoint();
    void ChangePoint(int by); // moves it; 0: takes it out
    void UpdateButtons();

    template <class Work, class Answer> void Ask(Work work, Answer answer);
    void Change(const Control& control, PtzBinding::Call call, const char* failure, std::function<void()> done);
    void SetWaiting(bool isWaiting);
    void Tell(const char* text) const;

    const Ui_CPTZControlClass& m_ui;
    const Control& m_control;
    KestPlayWindow::CPatrolTableModel m_patrols;
    KestPlayWindow::CPatrolTableEditModel m_points;
    const KestPlayWindow::CameraPatrols* m_store = &KestPlayWindow::CameraPatrols::Of(false);
    std::optional<Featurix::PTZAbility> m_ability; // once it is known
    KestPlayWindow::PatrolLimits m_limits{Featurix::Patrol(), false};
    int m_question = 0; // the last one: nobody waits for the others any more
    bool m_isFishEye = false, m_isChanging = false;
    int m_fishEyePatrol = 0; // that was started last
    bool m_isFishEyeRunning = false;
    std::vector<Livecast::FishEyeCruisePoint> m_fishEyePath;
};
