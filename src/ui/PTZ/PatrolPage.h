#pragma once
#include "ui/PTZ/PTZControl.h"
#include "ui/PTZ/PatrolEditor.h"
#include "ui/PTZ/PatrolTableModel.h"

class Ui_CPTZControlClass;

class PatrolPage : public QObject { // the panel's page of patrols: runs, edits and deletes those of its camera
    Q_OBJECT

public:
    PatrolPage(const Ui_CPTZControlClass& ui, const KestPlayWindow::CPTZControl& control);
    void Clear();                                           // the panel has another camera, or none
    void SetAbilities(const Featurix::PTZAbility& ability); // the camera has told them since
    void SetFishEye(bool isFishEye); // whether its picture is shown in views; then the abilities are to come anew
    bool HasAny() const { return m_limits.patrols; }
    bool IsEditing() const { return m_edited.has_value(); }
    bool HasChanges() const { return FindChanges().has_value(); } // in the editor, and not saved
    void MarkRunningPatrolRow();

    // A fisheye camera's patrols lead through views that a play window shows: where to, and whether it does.
    const std::vector<Livecast::FishEyeCruisePoint>& GetFishEyePath() const { return m_fishEyePath; }
    void ShowFishEyeRunning(bool isRunning);

signals:
    void Asks(const QObject* page, bool isAsking); // the user waits for what the camera tells
    void SignalRunPratrol();
    void SinalStopPratrol();

private:
    using Control = KestPlayWindow::CPTZControl;
    using Path = KestPlayWindow::CruisePathStruct;
    using Connection = std::shared_ptr<PtzConnection>;
    struct Edited { // its camera gets it, whatever the panel has by then
        Connection connection;
        const KestPlayWindow::CameraPatrols* store;
        int mostPoints;
        Path before, path;
    };

    bool eventFilter(QObject* window, QEvent* event) override; // notices when the window closes
    void Open();
    void RequestDevicePatrols();
    void onPatrolPlayCtl(int number, bool isStart);
    void PlayFishEye(int number);
    void onPatrolDelete(int number);
    void onPatrolEdit(int number);
    void CloseEditor();
    std::optional<Edited> FindChanges() const; // what leaving the editor would lose
    void Save(const Edited& edited, const std::function<void()>& leave);
    void AskToSave(const Edited& edited, const std::function<void()>& leave); // leave follows unless the user stays
    bool IsInEditor(const Edited& edited) const { return m_edited && m_edited->connection == edited.connection; }

    template <class Work, class Answer> void Ask(Work work, Answer answer);
    using Changed = std::function<void(bool isDone, bool isShown)>; // the page still waits for it
    void Change(const Connection& connection, PtzConnection::Call call, const char* failure, Changed answer);
    void TellChange(const Connection& connection, bool isShown) const; // to panels of this camera; shown: to the others
    void ReturnKeys() const;
    void SetWaiting(bool isWaiting);

    const Ui_CPTZControlClass& m_ui;
    const Control& m_control;
    KestPlayWindow::CPatrolTableModel m_patrols;
    PatrolEditor m_editor;
    std::optional<Edited> m_edited; // what the editor shows
    const KestPlayWindow::CameraPatrols* m_store = &KestPlayWindow::CameraPatrols::Of(false);
    std::optional<Featurix::PTZAbility> m_ability; // once it is known
    KestPlayWindow::PatrolLimits m_limits{Featurix::Patrol(), false};
    KestPlayWindow::AnswerOwner m_question, m_change;
    bool m_isFishEye = false, m_isAsking = false;
    bool m_isFishEyeRunning = false;
    const PtzConnection* m_patrolling = nullptr; // on whose camera one ran when it was shown last
    std::vector<Livecast::FishEyeCruisePoint> m_fishEyePath;
};
