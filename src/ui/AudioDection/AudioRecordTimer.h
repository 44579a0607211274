#pragma once
#include <QTimer>
#include <QWidget>
#include <memory>

class Ui_AudioRecordTimer;

namespace KestPlayWindow {

class AudioRecordTimer : public QWidget { // for how long something has been recorded
    Q_OBJECT

public:
    explicit AudioRecordTimer(QWidget* parent); // hidden
    ~AudioRecordTimer() override;
    void Start(); // shows it, from 00:00 on
    void Stop();  // hides it

signals:
    void timeout(); // an hour is over; once more each second

private:
    void Tick();
    void ShowTime();

    const std::unique_ptr<Ui_AudioRecordTimer> m_ui;
    QTimer m_tick{this};
    int m_seconds = 0;
};

} // namespace KestPlayWindow
