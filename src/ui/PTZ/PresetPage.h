#pragma once
#include "ui/PTZ/PTZControl.h"
#include "ui/PTZ/PresetStore.h"

class QModelIndex;
class Ui_CPTZControlClass;

class PresetPage : public QObject { // the panel's page of presets: goes to, saves, names and clears those of its camera
    Q_OBJECT

public:
    PresetPage(const Ui_CPTZControlClass& ui, const KestPlayWindow::CPTZControl& control);
    void Clear();                                       // another camera, or none
    void SetAbilities(const Featurix::Preset& ability); // which the camera has told
    void SetFishEye(bool isFishEye);                    // presets are views into its picture
    bool GoTo(int number);                              // also before they are listed; false: nobody knows yet how

    // For the play window that shows these views.
    std::vector<Livecast::FishEyePresetInfo> GetFishEyePresets() const;
    void AddFishEyePreset(const Livecast::FishEyePresetInfo& view);

signals:
    void SignalSetPreset(int iPresetNum);  // with the present view; numbers from 0
    void SignalCallPreset(int iPresetNum); // its place in the list
    void RoundsMustEnd();                  // scan, pattern and patrol

private:
    using Preset = KestPlayWindow::PresetStruct;
    using Binding = std::shared_ptr<PtzBinding>;
    using Answer = std::function<void(bool isDone)>;
    struct Button;
    static const Button s_buttons[3];

    bool eventFilter(QObject* watched, QEvent* event) override; // of the table
    const Binding& Now() const { return m_control.GetLink().Now(); }
    const KestPlayWindow::PresetStore& Store() const;
    void Read();
    void Show();
    void SetBlankText(const QString& text);
    QWidget* Panel() const;

    void OnClicked(int row, int role);
    void OnRenamed(const QModelIndex& cell);
    QString WhyNot(const QString& name, int number) const; // it can't be the name of this one; empty: it can
    bool IsTaken(const QString& name, int number) const;   // by another one
    void AddPreset();

    void GoTo(const Preset& preset);
    void Save(const Preset& preset);
    void Remove(const Preset& preset);
    void Change(const Binding& binding, PtzBinding::Call call, Answer answer);

    const Ui_CPTZControlClass& m_ui;
    const KestPlayWindow::CPTZControl& m_control;
    std::optional<Featurix::Preset> m_ability; // once it is known
    bool m_isFishEye = false;
    bool m_isRead = false; // or will soon be
    int m_question = 0;    // the last one: others are answered for nothing
    std::vector<Preset> m_presets;
};
