// The direction pad: eight directions around a button that lets the camera look around. Style sheets colour its shapes.
#pragma once
#include <QFrame>
#include <QPainterPath>
#include <array>

class CPathWithStatus : public QWidget { // one shape; never shown itself
    Q_OBJECT
    Q_PROPERTY(QColor m_colorNormal MEMBER m_colorNormal)
    Q_PROPERTY(QColor m_colorHover MEMBER m_colorHover)
    Q_PROPERTY(QColor m_colorPress MEMBER m_colorPress)
    Q_PROPERTY(QColor m_colorCheck MEMBER m_colorCheck)
    Q_PROPERTY(QColor m_colorDisable MEMBER m_colorDisable)
    Q_PROPERTY(QColor m_colorForePress MEMBER m_colorForePress)

public:
    enum State { Normal, Hover, Pressed, Checked, Disabled };
    CPathWithStatus(QWidget* parent, const char* name, const QPainterPath& path);
    QColor GetColor() const;
    bool IsFree() const { return state != Checked && state != Disabled; } // it follows the pointer

    const QPainterPath path;
    State state = Normal;
    QColor m_colorNormal, m_colorHover, m_colorPress, m_colorCheck, m_colorDisable;
    QColor m_colorForePress; // of the outer edge while the pointer is there
};

class CPTZCloud : public QFrame {
    Q_OBJECT
    Q_PROPERTY(QColor m_colorCircle2InnerShadow MEMBER m_colorCircle2InnerShadow)
    Q_PROPERTY(QColor m_colorCircle2OuterShadow MEMBER m_colorCircle2OuterShadow)
    Q_PROPERTY(QColor m_colorCircle3InnerShadow MEMBER m_colorCircle3InnerShadow)
    Q_PROPERTY(QColor m_colorCircle3OuterShadow MEMBER m_colorCircle3OuterShadow)
    Q_PROPERTY(QColor m_colorCuttingLine MEMBER m_colorCuttingLine)

public:
    enum enClickSection {
        TopLeft = 1,
        TopMiddle,
        TopRight,
        MiddleLeft,
        Center,
        MiddleRight,
        BottomLeft,
        BottomMiddle,
        BottomRight
    };
    Q_ENUM(enClickSection)

    explicit CPTZCloud(QWidget* parent);
    void SetSectionChecked(int section, bool checked);
    void SetSectionsEnabled(const std::vector<int>& sections, bool enabled);
    void SetHoverSection(int section); // shows its tip
    void LetGo();                      // of what is pressed, without a signal

signals:
    void signalPressSection(QMouseEvent* event, int section);
    void signalReleaseSection(QMouseEvent* event, int section); // the pressed one, wherever the pointer is

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    CPathWithStatus* Section(int section) const { return m_sections[size_t(section - 1)]; }
    int FindSection(QPointF place) const; // 0: none
    void OnMousePress(QMouseEvent* event);
    void OnMouseRelease(QMouseEvent* event);
    void Hover(QPointF place);

    QColor m_colorCuttingLine;                                   // between the directions
    QColor m_colorCircle2InnerShadow, m_colorCircle2OuterShadow; // of their ring; none unless a style sheet wants it
    QColor m_colorCircle3InnerShadow, m_colorCircle3OuterShadow; // of the disc within it
    std::array<CPathWithStatus*, 9> m_sections{};
    CPathWithStatus *m_xorPath, *m_circle3Path, *m_circle4Path; // outer ring, and the discs around the centre
    int m_pressed = 0;
};
