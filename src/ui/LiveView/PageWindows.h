// The play windows of a page: which of them are seen, which one is selected, where a camera comes, and what the next
// run shows. Each has a place and keeps it, with all that runs there, also while the page shows fewer.
#pragma once
#include "ui/LiveView/PaneWindow.h"
#include <QJsonObject>
#include <QPointer>
#include <QVector>
#include <functional>

struct PageTraits { // how pages differ
    int places;
    // After each camera the next free window is selected: the selected one is where the next camera comes. Else the
    // camera's own stays selected, and until the user selects one the next camera comes where it ends least.
    bool movesOn = false;
    // So many places that are seen together, this one among them if it can be.
    QVector<int> (*findSeen)(const PageTraits& page, int count, int place) = FindRow;
    static QVector<int> FindRow(const PageTraits& page, int count, int place);
};

class PageWindows : public QObject, private CLiveViewControllerPlugin {
    Q_OBJECT

public:
    // The window's parent is its frame on the page: its property "bSelected" tells style sheets which one is selected.
    using Make = std::function<PaneWindow*(int place, CLiveViewControllerPlugin* site)>;
    PageWindows(QObject* parent, const PageTraits& traits, const Make& make);
    ~PageWindows() override;

    void SetCount(int count, int place); // so many windows are seen, this place among them; they are made when needed
    void SetCount(int count) { SetCount(count, m_windows.indexOf(m_selected)); }

    template <class Window = PaneWindow> QVector<Window*> Windows() const // those that were needed until now
    {
        QVector<Window*> windows;
        for (PaneWindow* window : m_windows)
            if (window) windows += static_cast<Window*>(window);
        return windows;
    }
    template <class Window = PaneWindow> QVector<Window*> Seen() const // in their order on the page
    {
        QVector<Window*> seen;
        for (const int place : m_seen) seen += static_cast<Window*>(m_windows[place].data());
        return seen;
    }
    PaneWindow* Selected() const { return m_selected; }
    void Select(PaneWindow* window); // something has come there: it is seen then; the focus stays where it is
    void MoveOn();                   // after whatever came without Select

    void Show(const std::string& elementID);
    // After a drop. Where cameras take turns, this one gets its own.
    void ShowIn(PaneWindow* window, const std::string& elementID);
    void ShowTurns(PaneWindow* window, const std::vector<std::string>& cameras);
    // Where Show would bring it; it may not be seen until it is selected. An alarm's camera and the past, for which
    // nobody has selected a window, rather come into one that shows the camera or is free.
    enum class For { Camera, Alarm, Past };
    PaneWindow* FindRoom(const std::string& elementID, For purpose);

    QJsonObject GetState() const; // for the next run: "windows" is the count, "first" the first place that is seen
    void SetState(const QJsonObject& state); // the cameras come with ShowWaiting; the count is the owner's
    void ShowWaiting();                      // call it whenever the page is seen
    void Stop();                             // what is shown comes back with ShowWaiting

signals:
    void arranged(); // other windows are seen, or in other places
    void selected();
    void dropped(PaneWindow* window, const std::string& cameraID, const std::string& groupID); // one may be empty

private:
    kest7310::IElement* FindElement(const std::string& elementID) override;
    void MakeWindow(int place);
    void Fit();
    void Exchange(int from, int to);
    void Mark(PaneWindow* window);
    void Start(PaneWindow& window, const std::string& elementID, bool staysInTurns);
    bool StartAmongTurns(PaneWindow& window, const std::string& elementID, bool stays);
    int CountLoss(int place) const;
    QJsonValue FindWanted(int place) const; // what is shown there, or comes when it is seen

    const PageTraits m_traits;
    const Make m_make;
    QVector<QPointer<PaneWindow>> m_windows; // by place; null until they are needed
    QVector<QJsonValue> m_waiting;           // by place: what comes when it is seen, as in the state
    QVector<int> m_seen;                     // places
    PaneWindow* m_selected = nullptr;
    bool m_isMeant = false; // the selected one, for the next camera
};
