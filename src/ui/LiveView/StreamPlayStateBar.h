// What runs in a play window, as small pictures at its upper right corner.
#pragma once
#include <QFrame>
#include <QMap>

class QLabel;

class CStreamPlayStateBar : public QFrame {
    Q_OBJECT

public:
    enum StateType { // others have no picture
        Playback = 0,
        Sound = 1,
        Talk = 2,
        ManualRecord = 8,
        Steering = 9
    };

    CStreamPlayStateBar(int margin, QWidget* parent, int topOffset = 0);
    void AddState(int state);
    void RemoveState(int state);
    void ClearStates();
    void SetPlaybackSpeed(int level); // -4 to 4: 1/16 to 16 times; shown beside the picture of a playback
    void SetRightMargin(int margin);  // what others need there
    void SetBarEnabled(bool enabled); // else it stays hidden
    void UpdateGeometry();            // whoever resizes the parent calls it
    bool IsEmpty() const;

signals:
    void signalSizeChange();

private:
    QLabel* AddLabel(const char* name);
    void RefreshVisibility(bool showWhenEmpty);

    const int m_margin, m_topOffset;
    int m_rightMargin = 0;
    bool m_isEnabled = true;
    QMap<int, QLabel*> m_pictures; // by StateType
    QLabel* m_speed;
};
