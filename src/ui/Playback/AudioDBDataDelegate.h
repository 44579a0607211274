#pragma once
#include "PlayWindow/SoundLevels.h"
#include "ui/Playback/AbstractDrawDelegate.h"
#include <QTimer>

namespace KestPlayWindow {

// Where only sound was recorded: how loud it is, as bars that move to the left.
class CAudioDBDataDelegate : public CAbstractDrawDelegate {
    Q_OBJECT

public:
    explicit CAudioDBDataDelegate(QObject* parent);
    int GetType() const override { return AudioLevel; }
    bool Attach(QWidget* picture) override;
    void Detach() override;
    void OnDBData(float level); // any thread

private:
    void OnDrawTimeOut();

    QTimer m_timer;
    std::mutex m_mutex; // guards m_levels
    SoundLevels m_levels;
};

} // namespace KestPlayWindow
