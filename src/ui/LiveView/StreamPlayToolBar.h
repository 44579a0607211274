// The buttons over a live or a recorded picture. Each hangs on an entry of its menu: a click is the entry's, and the
// button is seen, enabled and dressed as the entry is.
#pragma once
#include "Kest7310/Kest7310.h"
#include "KestGUIToolkit/PlayWndToolBar.h"
#include "PlayWindow/BasePlayWndMenu.h"

namespace KestGUIToolkit {
class CAction;
}

class CStreamPlayToolBar : public KestGUIToolkit::CPlayWndToolBar {
    Q_OBJECT

public:
    enum Picture { Live, Recorded, Unfolded }; // Unfolded: a live fisheye, shown by its views
    enum ButtonID {                            // as the user's settings know them
        Unlisted = -1,                         // the settings don't know the button
        Stop = 0,                              // only over analysis tasks; hidden unless a host shows it
        Snapshot = 1,
        Recording = 2,
        Talk = 4,
        Zoom = 5,
        LookBack = 6,
        Fisheye = 7,
        RecordedSnapshot = 8,
        RecordedClip = 9,
        RecordedZoom = 10,
        RecordedDownload = 11,
        Stream = 15,
        Tracking = 16,
        FireSources = 17,
        Panorama = 18,
        Measuring = 19,
        SilenceAlarm = 20,
        LinkToDoor = 21,
        ShieldedArea = 22,
        ExhaustGas = 23,
        Locks = 24,
        AlarmOutputs = 25
    };
    static QIcon FindIcon(ButtonID live); // only for buttons over live pictures
    CStreamPlayToolBar(
        Picture picture, KestPlayWindow::CBasePlayWndMenu* menu, QWidget* parent); // its entries are made
    void SetPicture(Picture picture); // with the same menu; there are no buttons until SetToolbarConfig
    void SetToolbarConfig(const kest7310::ToolbarStruct& config);    // at any moment, also while a button is pressed
    void ShowTools(bool on);                                         // off: there is only the left side
    bool IsEmpty() const;                                            // there is nothing to press
    QRegion FindUsed() const;                                        // where buttons are, at its two ends
    bool IsExtended() const { return m_pExtendWidget->isVisible(); } // the dots have opened their list

signals:
    void SignalToolButtonPressed(); // or the ground beside it. The bar may be gone afterwards

private:
    struct Button;
    struct Kind;
    void Place(const Button& kind, QMap<int, QToolButton*>& before);
    QToolButton* MakeButton(const Button& kind, KestGUIToolkit::CAction* entry);
    void RemoveButton(QToolButton* button);
    void OpenMenu(const QToolButton* button, int entry);
    void onMenuAboutToHide();
    QList<QWidget*> RightSide() const;
    void ShowSeparator();
    bool eventFilter(QObject* watched, QEvent* event) override;
    void mousePressEvent(QMouseEvent*) override { emit SignalToolButtonPressed(); }

    static const Button s_live[], s_recorded[], s_unfolded[];
    static const Kind s_kinds[];
    const Kind* m_kind;
    KestPlayWindow::CBasePlayWndMenu* const m_menu;
    QFrame* const m_separator;
    bool m_hasTools = true;
    QMap<int, QToolButton*> m_buttons;            // the wanted ones, by their entry
    QList<QWidget*> m_left, m_ofCamera, m_always; // the wanted buttons; m_separator is between the last two
};
