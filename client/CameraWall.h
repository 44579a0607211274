// The page "Live": it lays out its play windows, and fills itself with one of them.
#pragma once
#include "Domeview/FishEyeModeFrame.h"
#include "ui/LiveView/PageWindows.h"
#include "ui/LiveView/StreamPlayWindow.h"
#include <QWidget>
#include <map>

class CameraWall : public QWidget {
    Q_OBJECT

public:
    explicit CameraWall(QWidget* parent); // empty
    ~CameraWall() override;

    // Makes the windows of the last run; what was shown there comes when the page is seen.
    void Begin(const QJsonObject& state);
    QJsonObject GetState() const { return m_page.GetState(); } // for the next run

    void SetCount(int count); // 1, 4, 9 or 16. The first of one or four is the selected one
    QVector<CStreamPlayWindow*> Windows() const { return m_page.Windows<CStreamPlayWindow>(); }
    QVector<CStreamPlayWindow*> Seen() const { return m_page.Seen<CStreamPlayWindow>(); }
    CStreamPlayWindow* Selected() const { return static_cast<CStreamPlayWindow*>(m_page.Selected()); }
    void Show(const std::string& elementID) { m_page.Show(elementID); }
    void ShowPast(kest7310::ICamera& camera, time_t time);
    void Fill(bool on); // with the selected window; the others go on unseen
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
    CStreamPlayWindow* Make(CLiveViewControllerPlugin* site);
    void Listen(CStreamPlayWindow* window);
    void Arrange();
    void resizeEvent(QResizeEvent*) override { Arrange(); }
    void showEvent(QShowEvent*) override { m_page.ShowWaiting(); }

    PageWindows m_page;
    bool m_isFilled = false;
    std::map<std::pair<int, std::string>, domeview::FisheyeStateInfo> m_fisheyes; // by place and camera
};
