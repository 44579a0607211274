// The tool bar over a picture: what doesn't fit stands behind a button with dots.
#pragma once
#include <QFrame>
#include <QToolButton>

namespace KestGUIToolkit {

class CPlayWndToolBar : public QFrame {
    Q_OBJECT

public:
    explicit CPlayWndToolBar(QWidget* parent = nullptr);
    ~CPlayWndToolBar() override;
    // The widgets are children of the bar; a tool button that is not added stays hidden. Side 0 left, 1 right: there
    // the first ones go behind the dots when room is short.
    void AddWidgets(int side, const QList<QWidget*>& widgets);
    void DeleteWidgets(const QList<QWidget*>& widgets); // hides them and takes them out; they can be added again
    void LayoutAll();                                   // called by the bar itself when its size or a widget changes
    bool IsMouseEnterExtend() const;                    // the pointer is over what the dots have opened

signals:
    void signalHideToolBarAndTopWidget(); // the pointer has left what the dots have opened

protected:
    bool event(QEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

    bool m_bPopupOpen = false;     // true: something is open, for which the bar stays
    QFrame* const m_pExtendWidget; // what the dots open

private:
    QList<QWidget*> Shown(int side) const;
    void ToggleExtension();

    QList<QWidget*> m_sides[2];
    QToolButton* const m_dots;
    QSize m_behind; // of what the dots open
    bool m_isLayingOut = false;
};

} // namespace KestGUIToolkit
