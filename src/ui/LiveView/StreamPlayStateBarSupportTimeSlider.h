// The bar at the lower edge of a play window, over the picture: its tool buttons.
#pragma once
#include <QFrame>

class CLiveViewMenuMgr;
class CStreamPlayToolBar;
namespace kest7310 {
struct ToolbarStruct;
}

namespace KestPlayWindow {

class CStreamPlayStateBarSupportTimeSlider : public QFrame {
    Q_OBJECT

public:
    CStreamPlayStateBarSupportTimeSlider(CLiveViewMenuMgr* liveMenu, QWidget* parent); // hidden
    void SetToolbarConfig(const kest7310::ToolbarStruct& config);
    bool IsEmpty() const;
    bool IsHeld() const; // the pointer is over what stands behind the dots

signals:
    void SignalToolButtonPressed();       // the bar may be gone afterwards
    void SignalHideToolBarAndTopWidget(); // it is no longer held

private:
    CStreamPlayToolBar* m_toolBar;
};

} // namespace KestPlayWindow
