// The page "Recordings": what was recorded of a camera on a day, as a list and on a time line, and its pictures.
#pragma once
#include "RecordingsModel.h"
#include <QObject>
#include <ctime>
#include <functional>
#include <string>

class CLiveViewWndTitle;
class CStreamPlayStateBar;
class DownloadOffer;
class QModelIndex;
class SceneList;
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
    void wantedInLive(kest7310::ICamera* camera, time_t time); // where there are more tools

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
    void ShowNothing(const QString& reason); // in place of recordings and tags
    void EmptyList(const QString& reason);   // of recordings
    void PlayRecording(const QModelIndex& row);
    void MarkPlaying(time_t time);
    void PlacePicture();
    void PlaceTitle();
    void TellZoom();
    void AskForKey();

    struct Tools {
        KestPlayWindow::CPlaybackMenuManager* menu = nullptr;
        KestPlayWindow::CInstantPlaybackDisplayWnd* picture = nullptr;
        KestPlayWindow::CStreamPlayBackStateBarSupportTimeSlider* bar = nullptr;
    };
    const Ui_VideoWindow& m_ui;
    const std::function<std::string()> m_findWatched;
    RecordingsModel m_recordings;
    DownloadOffer* m_offer;
    SceneList* m_scenes = nullptr;           // from the first opening on
    QString m_chosenRow;                     // ID of the camera's row in the tree
    kest7310::IElement* m_element = nullptr; // chosen in the tree
    kest7310::ICamera* m_camera = nullptr;   // m_element, if it is a camera; else null
    bool m_isSound = false;                  // it is a microphone
    bool m_opensSound = false;               // when its recording begins
    bool m_wasStopped = false;               // when the page was left: what begins next stands still
    time_t m_time = 0;                       // where the next playback begins
    Tools m_tools[2]; // of cameras and microphones, and of analysis tasks; each from its first use on
    // Those in use, from the first opening on.
    KestPlayWindow::CPlaybackMenuManager* m_menu = nullptr;
    KestPlayWindow::CInstantPlaybackDisplayWnd* m_picture = nullptr;
    KestPlayWindow::CStreamPlayBackStateBarSupportTimeSlider* m_bar = nullptr;
    KestPlayWindow::CInstantPlaybackController* m_player = nullptr;
    CLiveViewWndTitle* m_title = nullptr;
    CStreamPlayStateBar* m_states = nullptr;
    KestPlayWindow::CStreamKeyConfigWindow* m_key = nullptr; // from its first question on
};
