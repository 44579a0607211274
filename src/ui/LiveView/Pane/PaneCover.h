#pragma once
#include "ui/LiveView/Pane/PlayPane.h"
#include <functional>

class CLiveViewEventTip;
class PaneHover;
namespace KestPlayWindow {
class CStreamKeyConfigWindow;
}

class PaneCover : public PanePart { // what stands in place of a picture; made when it is first needed
public:
    PaneCover(PlayPane& pane, PaneHover& hover) : PanePart(pane), m_hover(hover) {}
    bool IsShown() const { return m_live || AsksForPast(); }
    bool IsQuestion() const { return AsksForPast() || (m_live && m_live != static_cast<const void*>(m_tip)); }
    bool IsOffer() const { return m_live && m_live == m_play; } // to go on
    void Follow();                                              // it waits while the past is shown

    // In place of the live picture.
    void ShowTip(const QString& text);                               // why there is none
    void AskForKey(kest7310::ICamera* camera, bool isKnownOneWrong); // with the right one the picture comes by itself
    void OfferToGoOn();                                              // a button that raises the pane's Continue
    void Clear();

    // Above all that: the key of a past, which may be another camera's.
    void AskForPast(kest7310::ICamera* camera, bool isKnownOneWrong, const std::function<void()>& whenKnown);
    bool AsksForPast() const { return bool(m_whenKnown); }
    kest7310::ICamera* GetPast() const; // whose key is asked for; null: none is
    void ForgetPast();                  // another one is wanted
    void GiveUpPast();                  // nobody gives the key; that is told

private:
    bool Event(QEvent* event) override;
    bool ChildEvent(QObject* child, QEvent* event) override;
    unsigned GetUses() const override;
    void PreviewStops() override;
    void PreviewStarted(const kest7310::ICamera&) override { Clear(); }
    KestPlayWindow::CStreamKeyConfigWindow* MakeKeyWindow();
    void Show(QWidget* cover);
    void Place();

    PaneHover& m_hover;
    CLiveViewEventTip* m_tip = nullptr;
    KestPlayWindow::CStreamKeyConfigWindow* m_key = nullptr;
    QFrame* m_play = nullptr;
    QWidget* m_live = nullptr; // one of these
    KestPlayWindow::CStreamKeyConfigWindow* m_pastKey = nullptr;
    std::function<void()> m_whenKnown; // while it is asked for
};
