// Time lines: what was recorded when, and what plays. The wheel zooms around the pointer; a click or a drag asks for
// the time under the pointer, again and again while it moves, and scrolls while it is held beyond an edge. On a tag or
// a hit it asks for its begin. The two marks of a cut are moved by drags only. They paint with their palette: Window,
// WindowText, AlternateBase (nothing recorded) and Highlight (the playing time).
#pragma once
#include <QBrush>
#include <QDateTime>
#include <QMap>
#include <QPixmap>
#include <QTimer>
#include <QWidget>
#include <ctime>

class QPushButton;

namespace KestGUIToolkit {

namespace struTimeSliderData {
struct TimeSegmentParam {
    QDateTime begin, end;
    QBrush brush;
    int type = 0; // 1000: a tag, which marks its begin
    QString name; // the segment's tool tip
};
} // namespace struTimeSliderData

class CTimeSlider : public QWidget {
    Q_OBJECT

public:
    explicit CTimeSlider(QWidget* parent = nullptr, bool = false);
    void SetShowSimplifyMode(); // for a line over a picture: what plays tells its day, too, unless that is today
    // Nothing to do: this time line has neither calendar nor clock of its own.
    void SetCalendarHide(bool) {}
    void CloseSynTime() {}
    void SetSpanType(int spanType); // what can be seen at once; 9: one day, 13: one hour, 14: thirty minutes
    void ResetSpanMode(int spanType) { SetSpanType(spanType); }
    void ResetByMode(int spanType) { SetSpanType(spanType); }
    int GetHintHeight() const { return 24; }
    void setZoomBtnVisible(bool visible);
    void Reset(); // forgets range, playing time and cut
    void SetTimeRange(const QDate& begin, const QDate& end);
    void SetCurrentTime(const QDateTime& time); // centres the view, unless somebody has chosen it or holds the line

signals:
    void SignalMouseClick(time_t time);
    void SignalPlayTimeClicked(const QRect& text); // of the playing time; without a listener that is like the line
    void SignalCutTimeChanged(time_t begin, time_t end);

public slots:
    void OnSlotZoomIn();
    void OnSlotZoomOut();

protected:
    using Segments = QList<struTimeSliderData::TimeSegmentParam>;

    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void changeEvent(QEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

    void SetPlaying(qint64 time, bool center);
    void UpdateGround(); // after every change but that of the playing time or the cut

    QMap<int, Segments> m_lines;
    qint64 m_cut[2]{-1, -1}; // begin and end, in seconds since 1970, as all times of this class; -1: none

private:
    enum Held { Nothing = -2, Line = -1, CutBegin = 0, CutEnd = 1, PlayTime = 2 };
    using Segment = struTimeSliderData::TimeSegmentParam;
    struct Place { // of the pointer
        qint64 time;
        const Segment* segment; // what lies there; may be null
        int line;               // the segment's
    };

    int LineWidth() const; // the widget's, less its buttons
    double ToX(qint64 time) const;
    qint64 ToTime(double x) const;
    bool IsSeen(qint64 time) const { return m_begin <= double(time) && double(time) < m_begin + m_span; }
    void Zoom(double factor, double x);
    void SetView(double begin, double span); // stays in the range
    void Follow();                           // what the pointer holds goes with it
    void GoTo(const QPoint& at);
    void Drag(Held mark);
    void Scroll();
    void LetGo();
    int LineCount() const;
    int Unit() const; // texts, grips and marks grow with the screen, and the lines have the rest of the height
    int LineHeight() const;
    int LineTop(int line) const;
    int MarkWidth() const { return qMax(2, Unit() / 12); } // of tags, and the least of hits
    QRect GripOf(Held mark) const;
    Held FindGrip(int x) const; // Line: there is none
    Held FindHeld(const QPoint& at) const;
    bool IsAt(const Segment& segment, int line, double x) const;
    bool IsMeant(const Segment& segment, int line, int y) const; // by a click on it: its begin, and no time in it
    Place FindPlace(const QPoint& at) const;
    QString DescribePlace(const QPoint& at) const;
    QRect TimeArea(qint64 time, const QString& text) const;
    QString PlayTimeText() const;
    QRect PlayTimeArea() const; // empty: nothing plays
    void PaintGround();
    void PaintTimes(QPainter& painter);
    void PaintLine(QPainter& painter, int line);
    void PaintGrip(QPainter& painter, Held mark);

    double m_begin, m_span;         // what is seen: seconds since 1970, and how many
    bool m_isChosen = false;        // the user has chosen what is seen
    qint64 m_first = 0, m_last = 0; // the range; both 0: none
    qint64 m_playing = -1;
    bool m_tellsDay = false; // of what plays
    Held m_held = Nothing;
    bool m_isClick = false; // what is held was not moved yet
    QPoint m_pointer;       // where to put what is held
    int m_gripped = 0;      // the pointer's distance from the mark that it holds
    QTimer m_scroll;        // runs while the pointer holds something beyond an edge
    QPixmap m_ground;       // all but the playing time and the cut, which move often; null: to be painted
    QVector<QPair<QRect, qint64>> m_labels; // clock times on the ground, and what they tell
    QPushButton *m_wider, *m_closer;
};

class CMultiTimeSlider : public CTimeSlider { // several lines, counted from 0: records and tags, and below them hits
    Q_OBJECT

public:
    using CTimeSlider::CTimeSlider;
    void SetPlayTime(uint32_t line, uint32_t time, bool center);
    void ClearTime(int line);
    void AddTime(const Segments& segments, int line);
    void AddCutTime(const QDateTime& begin, const QDateTime& end); // two marks that can be dragged
};

} // namespace KestGUIToolkit
