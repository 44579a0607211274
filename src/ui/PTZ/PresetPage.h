#pragma once
#include "ui/PTZ/PTZControl.h"
#include "ui/PTZ/PatrolLimits.h"
#include "ui/PTZ/PresetStore.h"

class CInputPresetInfoDlg;
class QModelIndex;
class Ui_CPTZControlClass;

class PresetPage : public QObject { // the panel's page of presets: goes to, saves, names and clears those of its camera
    Q_OBJECT

public:
    PresetPage(const Ui_CPTZControlClass& ui, const KestPlayWindow::CPTZControl& control);
    void Clear();                                           // another camera, or none
    void SetAbilities(const Featurix::PTZAbility& ability); // which the camera has told
    void SetFishEye(bool isFishEye); // presets are views into its picture; then the abilities are to come anew
    bool GoTo(int number);           // also before they are listed; false: nobody knows yet how

    // For the play window that shows these views.
    std::vector<Livecast::FishEyePresetInfo> GetFishEyePresets() const;
    void AddFishEyePreset(const Livecast::FishEyePresetInfo& view);

signals:
    void Asks(const QObject* page, bool isAsking); // the user waits for what the camera tells
    void SignalSetPreset(int iPresetNum);          // with the present view; numbers from 0
    void SignalCallPreset(int iPresetNum);         // its place in the list
    void RoundsMustEnd();                          // scan, pattern and patrol

private:
    using Preset = KestPlayWindow::PresetStruct;
    using Binding = std::shared_ptr<PtzBinding>;
    using Answer = std::function<void(bool isDone)>;
    struct Button;
    static const Button s_buttons[3];
    struct Place { // of one camera, whatever the panel has by then
        Binding binding;
        Featurix::Preset ability;
        const KestPlayWindow::PresetStore* store;
        Preset seen; // what the user knows to be there
        int changes; // of PtzRoad, that were done when it was read
    };
    using CallIfSet = std::function<bool(const PtzBinding& binding, bool isSet)>;

    bool eventFilter(QObject* watched, QEvent* event) override; // of the table
    const Binding& Now() const { return m_control.GetLink().Now(); }
    const KestPlayWindow::PresetStore& Store() const;
    void Read();
    void Show();
    QWidget* Panel() const;

    void OnClicked(int row, int role);
    void OnRenamed(const QModelIndex& cell);
    void ShowName(int number, const QString& name); // before the camera has it, or again
    void Rename(const Preset& preset, const QString& name);
    void AddPreset();
    CInputPresetInfoDlg* OpenNaming(bool isByNumber);
    void AddByName(const Preset& preset);
    void AddByNumber();

    void GoTo(const Preset& preset);
    void Save(const Preset& preset);
    void Remove(const Preset& preset) { Remove(FindPlace(preset.number)); }

    // What is set is neither replaced nor deleted unasked, also when somebody else has set it since it was listed.
    Place FindPlace(int number) const;
    bool MayLose(const Preset& preset, const char* question, const char* button,
        const QString& consequences = {}); // false also when the page has gone
    void Save(const Place& place, const QString& name);
    Answer TellSaved(const Place& place);
    void Replace(const Place& place, const QString& name, const PtzBinding::Call& save, const Answer& answer);
    void Remove(const Place& place);
    void AskToRemove(const Place& place, const QString& users); // what is to be told of patrols
    void SendIfAsSeen(const Place& place, const QString& name, const CallIfSet& call,
        const std::function<void(const Place& now)>& askAgain, const Answer& answer); // name: that it has then
    void Change(const Binding& binding, PtzBinding::Call call, Answer answer, std::function<void()> begin = {});

    const Ui_CPTZControlClass& m_ui;
    const KestPlayWindow::CPTZControl& m_control;
    std::optional<Featurix::Preset> m_ability; // once it is known
    KestPlayWindow::PatrolLimits m_patrols{Featurix::Patrol(), false};
    bool m_isFishEye = false;
    bool m_isRead = false;           // or will soon be
    int m_question = 0;              // the last one: others are answered for nothing
    std::shared_ptr<int> m_removing; // number of the preset that is to be cleared, until the question comes
    std::vector<Preset> m_presets;
    int m_changes = 0;              // of PtzRoad, when they were read
    std::map<int, QString> m_typed; // names on their way to the camera, which are shown already
};
