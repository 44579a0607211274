// Switches the sound on and off. While the pointer rests on it, a slider above it, or beside it at the top of the
// screen, chooses how loud the sound is.
#pragma once
#include "KestGUIToolkit/PushButton.h"
#include <QTimer>

class QFrame;
class QSlider;

namespace KestGUIToolkit {

class CVolumeButton : public CPushButton {
    Q_OBJECT
    Q_PROPERTY(bool opened READ IsOpened) // style sheets select on it

public:
    explicit CVolumeButton(QWidget* parent = nullptr);
    void OpenSound() { Show(true); } // as CloseSound and SetVolumeValue, changes only what the button shows
    void CloseSound() { Show(false); }
    void SetVolumeValue(int volume); // 0 to 65535
    bool IsOpened() const { return m_isOpened; }

signals:
    void SignalSoundOpened(bool bOpened);       // the user has switched the sound
    void SignalVolumeValueChanged(int iVolume); // the user has moved the slider

private:
    void Show(bool isOpened);
    void ShowSlider();
    void enterEvent(QEvent* event) override;
    void hideEvent(QHideEvent* event) override;

    bool m_isOpened = false;
    QFrame* m_frame; // a window of its own: the button often stands beside a picture, which would cover it
    QSlider* m_volume;
    QTimer m_watch; // looks where the pointer is: it may leave the button or the slider
};

} // namespace KestGUIToolkit
