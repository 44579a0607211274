// The buttons over a live picture. Each hangs on an entry of its menu: a click is the entry's, and the button is seen,
// enabled and dressed as the entry is.
#pragma once
#include "KestGUIToolkit/PlayWndToolBar.h"
#include "ui/LiveView/LiveViewMenuMgr.h"

namespace KestGUIToolkit {
class CAction;
}

class CStreamPlayToolBar : public KestGUIToolkit::CPlayWndToolBar {
    Q_OBJECT

public:
    CStreamPlayToolBar(CLiveViewMenuMgr* liveMenu, QWidget* parent); // its entries have been made
    void SetToolbarConfig(const kest7310::ToolbarStruct& config);    // at any moment, also while a button is pressed
    bool IsEmpty() const;                                            // there is nothing to press

signals:
    void SignalToolButtonPressed(); // or the ground beside it. The bar may be gone afterwards

private:
    struct Button;
    QToolButton* MakeButton(const Button& kind, KestGUIToolkit::CAction* entry);
    void RemoveButton(QToolButton* button);
    void OpenMenu(const QToolButton* button, CLiveViewMenuMgr::LiveViewActionType entry);
    void onMenuAboutToHide();
    void ShowSeparator();
    bool eventFilter(QObject* watched, QEvent* event) override;
    void mousePressEvent(QMouseEvent*) override { emit SignalToolButtonPressed(); }

    static const Button s_buttons[];
    CLiveViewMenuMgr* const m_liveMenu;
    QFrame* const m_separator;
    QMap<int, QToolButton*> m_buttons;    // that the user wants, by their number in the settings
    QList<QWidget*> m_ofCamera, m_always; // the same, by place: left and right of the separator
};
