// The play windows of the page "Live". Each has a place and keeps it, with all that runs there, also while the page
// shows fewer windows.
#pragma once
#include "Domeview/FishEyeModeFrame.h"
#include <QJsonObject>
#include <QVector>
#include <QWidget>
#include <array>
#include <map>
#include <memory>

class CStreamPlayWindow;
class QDropEvent;
struct CLiveViewControllerPlugin;
namespace kest7310 {
struct ICamera;
}

class CameraWall : public QWidget {
    Q_OBJECT

public:
    explicit CameraWall(QWidget* parent); // empty
    ~CameraWall() override;

    // Makes the windows of the last run; what was shown there comes when the page is seen.
    void Begin(const QJsonObject& state);
    QJsonObject GetState() const; // for the next run

    void SetCount(int count);                    // 1, 4, 9 or 16. The first of one or four is the selected one
    QVector<CStreamPlayWindow*> Windows() const; // those that were needed until now, by their places
    QVector<CStreamPlayWindow*> Seen() const;    // on the page, the first of them first
    CStreamPlayWindow* Selected() const { return m_selected; }
    // In the window that the user chose last, unless it is in use or has turns; else where it is, or in a free one.
    void Show(const std::string& elementID);
    void ShowPast(kest7310::ICamera& camera, time_t time); // in the window that Show would choose
    void Fill(bool on);                                    // with the selected window; the others go on unseen
    bool IsFilled() const { return m_isFilled; }
    void Stop(); // what is shown then comes back when the page is seen again

    static constexpr const char* labelSetting = "targetLabels"; // of the site; whether the user wants to see them
    static bool HasLabels();

signals:
    void windowsChanged(); // others are seen
    void selected();       // another window, or it shows something else
    void filled(bool on);
    void changed(); // what is seen or heard in any of them

private:
    static constexpr int places = 16;

    int FindPlace(int position) const; // of a window on the page
    void FollowCount();
    CStreamPlayWindow* Make(int place);
    void Listen(CStreamPlayWindow* window);
    void ShowWaiting();
    QJsonValue FindWanted(size_t place) const; // what is shown there, or comes when it is seen
    void Arrange();
    void Exchange(int from, int to);
    void Select(CStreamPlayWindow* window);
    CStreamPlayWindow* FindRoom(const std::string& elementID); // also by showing a further place
    void ShowIn(CStreamPlayWindow* window, const std::string& elementID, bool isDropped = false);
    bool ShowAmongTurns(CStreamPlayWindow& window, const std::string& elementID, bool stays);
    void ShowInTurns(CStreamPlayWindow& window, const std::string& groupID);
    void OnDropped(CStreamPlayWindow* window, const QDropEvent& event);
    void FollowScale();
    void resizeEvent(QResizeEvent*) override { Arrange(); }
    void showEvent(QShowEvent*) override { ShowWaiting(); }

    const std::unique_ptr<CLiveViewControllerPlugin> m_plugin;
    std::array<CStreamPlayWindow*, places> m_windows{}; // null until they are needed
    std::array<QJsonValue, places> m_waiting;           // what comes when its place is seen, as in the state
    int m_count = 0;                                    // on the page
    int m_first = 0; // place of the first one there; the others follow in their order
    CStreamPlayWindow* m_selected = nullptr;
    bool m_isChosen = false; // by the user, since a camera came into a window
    bool m_isFilled = false;
    std::map<std::pair<int, std::string>, domeview::FisheyeStateInfo> m_fisheyes; // by place and camera
};
