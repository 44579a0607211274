// The user's settings for all play windows, below the button that opens them. They come back in the next run.
#pragma once
#include <QFrame>
#include <memory>

class QPushButton;
class Ui_VideoSettings;

class VideoSettings : public QFrame {
    Q_OBJECT

public:
    explicit VideoSettings(QPushButton* button);
    ~VideoSettings() override;
    static void Restore(); // from the last run, once the site is loaded

private:
    void Open(const QPushButton& button);
    void ShowButtons();
    void UpdateControls(); // what can be pressed now
    void PlaceArrows();    // beside the chosen button
    void MoveButton(int by);
    void Store();
    bool eventFilter(QObject* watched, QEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent*) override {} // its second click would close what the first has opened

    const std::unique_ptr<Ui_VideoSettings> m_ui;
};
