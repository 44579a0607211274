// The page "Recordings": what was recorded of a camera on a day, as a list and on a time line, and its pictures.
#pragma once
#include "RecordingsModel.h"
#include <QElapsedTimer>
#include <QObject>
#include <QPair>
#include <QVector>
#include <ctime>
#include <functional>
#include <map>
#include <string>

class CLiveViewWndTitle;
class CStreamPlayStateBar;
class QModelIndex;
class Ui_VideoWindow;
namespace kest7310 {
struct ICamera;
struct IElement;
}
namespace KestPlayWindow {
class CInstantPlaybackController;
class CInstantPlaybackDisplayWnd;
class CPlaybackMenuManager;
class CStreamKeyConfigWindow;
class CStreamPlayBackStateBarSupportTimeSlider;
}

class RecordingsPage : public QObject { // works with the widgets that the window's form has for it
    Q_OBJECT

public:
    // The first time it opens with the camera that is watched then: findWatched returns its ID.
    RecordingsPage(const Ui_VideoWindow& ui, const std::function<std::string()>& findWatched);
    ~RecordingsPage() override;
    std::string GetPlaying() const; // as the camera tree knows it; empty: nothing plays
    void Stop();                    // also what waits or goes on while another page is shown
    bool EndGesture(); // by Escape: what the mouse does in the picture; false: nothing, or the page isn't open

signals:
    void playingChanged();

private:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void Open();
    void Begin(); // when it is first opened
    void UseTools(bool ofTask);
    void CreatePlayer(bool ofTask);
    void HearPlayer();
    void ChooseCamera(const QModelIndex& row);
    void Search();
    void OfferNextDay();
    void PlaySound();
    void Leave();
    void KeepTime(); // of the picture, before the player forgets it
    void ShowFound();
    void ShowNothing(const QString& reason); // in place of the list
    void PlayRecording(const QModelIndex& row);
    void MarkPlaying(time_t time);
    void PlacePicture();
    void PlaceTitle();
    void TellZoom();
    void AskForKey();

    // What is downloaded: the recordings that are chosen in the list, or the span between two marks on the time line:
    // around the place that was chosen last, and longer when more is played, until somebody moves them.
    void OfferDownload();
    void ChooseFromList();
    void ChooseRow(time_t time);               // that plays from there on
    void FollowPlaying(time_t time);           // when it comes to another recording; several rows stay
    void ChoosePlace(time_t time);             // several rows, and marks that somebody has moved, stay
    void ChooseSpan(time_t begin, time_t end); // by hand
    void GrowMarks(time_t time);               // to what plays; anew where it has jumped
    bool OfferAround(time_t place);
    bool OfferMinutes(qint64 begin, qint64 end); // whole ones; false: nothing was recorded then
    void OfferSpan(const QPair<qint64, qint64>& span);
    bool AreMarksOffered() const; // else rows are, and the marks wait for their day
    void MarkSpan(const QPair<qint64, qint64>& span);
    void Choose(const QVector<QPair<qint64, qint64>>& spans, const QString& name);
    void NameDownload();
    std::map<std::string, int> FindPictures() const; // of alarms, as the recorder names them
    void Download();

    struct Tools {
        KestPlayWindow::CPlaybackMenuManager* menu = nullptr;
        KestPlayWindow::CInstantPlaybackDisplayWnd* picture = nullptr;
        KestPlayWindow::CStreamPlayBackStateBarSupportTimeSlider* bar = nullptr;
    };
    const Ui_VideoWindow& m_ui;
    const std::function<std::string()> m_findWatched;
    RecordingsModel m_recordings;
    QString m_chosenRow;                     // ID of the camera's row in the tree
    kest7310::IElement* m_element = nullptr; // that was chosen
    kest7310::ICamera* m_camera = nullptr;   // the same; null: it is none
    bool m_isSound = false;                  // it is a microphone
    bool m_opensSound = false;               // when its recording begins
    bool m_wasStopped = false;               // when the page was left: what begins next stands still
    time_t m_time = 0;                       // that is played first
    QVector<QPair<qint64, qint64>> m_chosen; // begins and ends
    QPair<qint64, qint64> m_marked;          // for whatever is shown of that day; 0, 0: nothing
    bool m_areMarksMoved = false;            // by somebody
    QString m_nameOfChosen;
    QElapsedTimer m_ordered; // since the last click that asked for what is chosen; invalid: there was none
    int m_kind = 0;          // of download, as the user has chosen it; a camera may not offer it
    Tools m_tools[2];        // of cameras and microphones, and of analysis tasks; each from its first use on
    // Those in use, from the first opening on.
    KestPlayWindow::CPlaybackMenuManager* m_menu = nullptr;
    KestPlayWindow::CInstantPlaybackDisplayWnd* m_picture = nullptr;
    KestPlayWindow::CStreamPlayBackStateBarSupportTimeSlider* m_bar = nullptr;
    KestPlayWindow::CInstantPlaybackController* m_player = nullptr;
    CLiveViewWndTitle* m_title = nullptr;
    CStreamPlayStateBar* m_states = nullptr;
    KestPlayWindow::CStreamKeyConfigWindow* m_key = nullptr; // from its first question on
};
