// The user's settings for the tool bars of play windows, below the button that opens them.
#pragma once
#include <QFrame>
#include <memory>

class QPushButton;
class Ui_ToolBarSettings;

class ToolBarSettings : public QFrame {
    Q_OBJECT

public:
    explicit ToolBarSettings(QPushButton* button);
    ~ToolBarSettings() override;

private:
    void Open(const QPushButton& button);
    void ShowButtons();
    void UpdateControls(); // what can be pressed now
    void MoveButton(int by);
    void Store();
    void mouseDoubleClickEvent(QMouseEvent*) override {} // its second click would close what the first has opened

    const std::unique_ptr<Ui_ToolBarSettings> m_ui;
};
