#pragma once
#include "ui/Playback/AbstractDrawDelegate.h"
#include <QPolygonF>

class QToolButton;

namespace KestPlayWindow {

// A line or an area on a recorded picture, which can be dragged as a whole or by its corners, and a button beside it
// that searches for whoever was there.
class CRuleSearchDelegate : public CAbstractDrawDelegate {
    Q_OBJECT

public:
    enum RuleType { Area, Line };
    explicit CRuleSearchDelegate(QObject* parent) : CAbstractDrawDelegate(parent) { SetRuleType(Area); }
    int GetType() const override { return RuleSearch; }
    void SetRuleType(int type); // a new rule in the middle of the picture, from the next Attach on
    bool Attach(QWidget* picture) override;
    void Detach() override;                                // the rule stays for the next Attach
    void Reset() override;                                 // the rule goes back to the middle
    QPolygonF GetRulePolygon() const { return m_polygon; } // fractions of the picture
    void SetSearching(bool isSearching);                   // the button waits meanwhile
    void ShowButton(bool isShown);                         // alone, on a last picture

signals:
    void SignalClickedSearchBtn();

private:
    bool eventFilter(QObject* picture, QEvent* event) override;
    void Grab(const QPointF& place);
    void Drag(const QPointF& place);
    void Show();
    void PlaceButton();
    QPointF ToPixels(const QPointF& point) const;

    enum Grabbed { Nothing = -2, Whole = -1 }; // else the number of a corner
    QPolygonF m_polygon, m_grabbedPolygon;
    QPointF m_from; // where it was grabbed, in pixels
    int m_grabbed = Nothing;
    QPointer<QToolButton> m_button; // from the first Attach on
};

} // namespace KestPlayWindow
