#pragma once
#include <QWidget>

class AudioPlayController;

namespace KestPlayWindow {

class AudioRecordTimer;
class CAudioWaveWidget;
class CLiveViewEvent;

// What is seen of a microphone while it is heard: how loud it is, and for how long it has been recorded.
class AudioStreamPlayWnd : public QWidget {
    Q_OBJECT

public:
    AudioStreamPlayWnd(AudioPlayController& microphone, QWidget* parent); // comes when the microphone starts
    void Leave();                                                         // it is about to stop

private:
    void onUpdatePreviewStat(const CLiveViewEvent& event);
    void ShowRecordTimer();
    void EndRecord(); // after the longest time, and tells why
    void PlaceRecordTimer();
    void resizeEvent(QResizeEvent*) override { PlaceRecordTimer(); }

    AudioPlayController& m_microphone;
    CAudioWaveWidget* const m_wave;
    AudioRecordTimer* m_timer = nullptr; // from the first record on
};

} // namespace KestPlayWindow
