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
    bool IsShown() const { return m_shown; }
    bool IsQuestion() const { return m_shown && m_shown != static_cast<const void*>(m_tip); }
    bool IsOffer() const { return m_shown && m_shown == m_play; } // to go on
    void Follow();                                                // it waits while the past is shown
    void ShowTip(const QString& text);                            // why there is no picture
    // Once the host has the right one, the picture comes by itself, or by whoever is told of it.
    void AskForKey(kest7310::ICamera* camera, bool isKnownOneWrong, const std::function<void()>& whenKnown = {});
    void OfferToGoOn(); // a button that raises the pane's Continue
    void Clear();
    void ForgetCamera(const std::string& cameraID); // it was removed: nobody needs its key

private:
    bool Event(QEvent* event) override;
    bool ChildEvent(QObject* child, QEvent* event) override;
    unsigned GetUses() const override;
    void PreviewStops() override;
    void PreviewStarted(const kest7310::ICamera&) override { Clear(); }
    void Show(QWidget* cover);
    void Place();

    PaneHover& m_hover;
    CLiveViewEventTip* m_tip = nullptr;
    KestPlayWindow::CStreamKeyConfigWindow* m_key = nullptr;
    QFrame* m_play = nullptr;
    std::function<void()> m_whenKnown;
    QWidget* m_shown = nullptr; // one of these
};
