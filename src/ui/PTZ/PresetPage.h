#pragma once
#include "ui/PTZ/PTZControl.h"
#include "ui/PTZ/PresetStore.h"

class CInputPresetInfoDlg;
class QModelIndex;
class Ui_CPTZControlClass;

class PresetPage : public QObject { // the panel's page of presets: goes to, saves, names and clears those of its camera
    Q_OBJECT

public:
    PresetPage(const Ui_CPTZControlClass& ui, const KestPlayWindow::CPTZControl& control);
    void Clear();                                     // another camera, or none
    void SetAbility(const Featurix::Preset& ability); // the camera has told it
    void SetFishEye(bool isFishEye); // presets are views into its picture; then the abilities are to come anew
    bool CallPreset(int number);     // also before they are listed; false: nobody knows yet how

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
    using Connection = std::shared_ptr<PtzConnection>;
    using Answer = std::function<void(bool isDone)>;
    struct Button;
    static const Button s_buttons[3];
    struct Place { // of one camera, whatever the panel has by then
        Connection connection;
        const KestPlayWindow::PresetStore* store;
        Preset preset; // as it is there
    };

    bool eventFilter(QObject* watched, QEvent* event) override; // of the table
    const Connection& Now() const { return m_control.Now(); }
    const KestPlayWindow::PresetStore& Store() const;
    void OnUpdateTable();
    void Show();
    QWidget* Panel() const;

    void onPresetTableClicked(int row, int role);
    void OnPresetNameEdited(const QModelIndex& cell);
    void Rename(const Preset& preset, const QString& name);
    void OnClickBtnPresetAdd();
    CInputPresetInfoDlg* OpenNaming(bool isByNumber);
    void AddByName(const Preset& preset);
    void OpenFishEyePresetDialog();

    void CallPreset(const Preset& preset);
    void OnClickBtnPresetEdit(const Preset& preset);
    void OnClickBtnPresetRemove(const Preset& preset);

    // What is set is neither replaced nor deleted unasked. False also when the page has gone meanwhile.
    bool MayLose(const Preset& preset, const char* question, const char* button);
    bool MayReplace(const Preset& preset);
    Place FindPlace(const Preset& preset) const { return {Now(), &Store(), preset}; }
    void Save(const Place& place, const QString& name);
    Answer TellSaved(const Place& place);
    void List(const Preset& preset); // in place of the one with its number
    // Sets or renames it. It is listed at once: what is read before the camera has it may be older.
    void Put(const Place& place, Preset preset, PtzConnection::Call call, const Answer& answer);
    void Change(const Connection& connection, PtzConnection::Call call, const Answer& answer);

    const Ui_CPTZControlClass& m_ui;
    const KestPlayWindow::CPTZControl& m_control;
    std::optional<Featurix::Preset> m_ability; // once it is known
    bool m_isFishEye = false;
    bool m_isRead = false; // or will soon be
    KestPlayWindow::AnswerOwner m_question;
    std::vector<Preset> m_presets;
    std::map<int, Preset> m_coming; // by their numbers: on their way to the camera
};
