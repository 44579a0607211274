// The tab "Scenes" beside a recorded picture: when somebody has crossed the line, or was in the area, that was
// searched.
#pragma once
#include "RecordingsModel.h"
#include "controller/Playback/RuleSearch.h"
#include <QObject>

class Ui_VideoWindow;
namespace KestPlayWindow {
class CInstantPlaybackController;
}

class SceneList : public QObject {
    Q_OBJECT

public:
    SceneList(const Ui_VideoWindow& ui, KestPlayWindow::CInstantPlaybackController& player, QObject* parent);
    void Keep();      // before the page is left, and the player forgets them
    void ShowAgain(); // once, if it is still the same camera and day

signals:
    void chosen(time_t begin, time_t end); // just before it plays, with what is seen around it

private:
    void Open(); // where it plays
    QString FindKey() const;
    void Follow();
    void Play(const QModelIndex& scene);

    const Ui_VideoWindow& m_ui;
    KestPlayWindow::CInstantPlaybackController& m_player;
    RecordingsModel m_scenes{"HH:mm:ss"};
    KestPlayWindow::RuleSearch::Found m_found;
    QString m_key; // of what is kept; empty: nothing is
    bool m_isOpen = false;
};
