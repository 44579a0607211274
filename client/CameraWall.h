// The play windows of the page "Live": one, which shows analysis tasks, too, or many cameras side by side.
#pragma once
#include "Domeview/FishEyeModeFrame.h"
#include <QVector>
#include <QWidget>
#include <array>
#include <map>
#include <memory>

class PaneWindow;
class QDropEvent;
struct CLiveViewControllerPlugin;
namespace KestPlayWindow {
class CLiveViewEvent;
}

class CameraWall : public QWidget {
    Q_OBJECT

public:
    explicit CameraWall(QWidget* parent); // empty
    ~CameraWall() override;

    void SetCount(int count); // 1, 4, 9 or 16. Those that come show what was last seen in their places
    const QVector<PaneWindow*>& Windows() const { return m_windows; } // from the first place to the last
    PaneWindow* Selected() const { return m_selected; }
    // In the window that the user chose last, or else in a free one; a task in a single one, a microphone in one of
    // many.
    void Show(const std::string& elementID);
    void Fill(bool on); // with the selected window; the others go on unseen
    bool IsFilled() const { return m_isFilled; }
    void Stop();

    static constexpr const char* labelSetting = "targetLabels"; // of the site; whether the user wants to see them
    static bool HasLabels();

signals:
    void windowsChanged(); // there are others
    void selected();       // another window, or it shows something else
    void filled(bool on);
    void liveViewChanged(const KestPlayWindow::CLiveViewEvent& event); // in any of them

private:
    int MakeWindows(int count); // tells the first place that has a new one
    void ListenToAlarms();
    void Add(PaneWindow* window);
    void Listen(PaneWindow* window);
    void Remove(int first);   // removes the window with this index and all behind it
    void StopFrom(int first); // stops the window with this index and all behind it
    void Arrange();
    void Exchange(int from, int to);
    void Select(PaneWindow* window);
    PaneWindow* FindFree() const; // the selected one, if there is none
    void ShowIn(PaneWindow* window, const std::string& elementID);
    void ShowInTurns(PaneWindow& window, const std::string& groupID);
    void OnDropped(PaneWindow* window, const QDropEvent& event);
    void FollowScale();
    void FollowLabels();
    void resizeEvent(QResizeEvent*) override { Arrange(); }

    const std::unique_ptr<CLiveViewControllerPlugin> m_plugin;
    QVector<PaneWindow*> m_windows;
    PaneWindow* m_selected = nullptr;
    bool m_isChosen = false; // by the user, since a camera came into a window
    bool m_isFilled = false;
    std::array<std::string, 16> m_cameras;                                        // last seen, by place
    std::map<std::pair<int, std::string>, domeview::FisheyeStateInfo> m_fisheyes; // by place and camera
};
