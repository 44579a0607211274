// Base of the windows that open over the dashboard: without a frame of the system, as large as a share of the screen,
// and deleted when they are closed. Escape closes the topmost one, also from the dashboard.
#pragma once
#include <QDialog>

class QLayout;
class QPushButton;

namespace quorvex {

class SizedWindow : public QDialog {
    Q_OBJECT

public:
    // An area of the screen that this window and those that it opens leave free, unless they would cover others for it.
    void KeepFree(const QRect& area) { m_keptFree = area; }
    // For this window, or one that it opens: beside those that are open, or so that their titles stay visible.
    QPoint FindPlace(const QWidget& window) const;
    QPoint FindPlaceAbove(const QWidget& window) const; // for one that has to be answered first: over this one's middle

protected:
    SizedWindow(QWidget* parent, double width, double height); // shares of the screen
    void SetFrame(QPushButton* close, QLayout* room);          // of the form: room has all that stands in the frame
    void FitTo(QSize screen);
    QSize ScreenSize() const { return m_screenSize; }
    QString Translate(const char* key) const; // in the context of the window's own class

    bool event(QEvent* event) override;
    bool eventFilter(QObject* window, QEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;

private:
    int HeadHeight() const; // of the frame with the title
    void TakePlace();       // a single other window steps aside, so that both can be compared
    void ComeToTop();
    const SizedWindow* FindFirst() const; // of those that have opened each other

    const double m_width, m_height;
    QPushButton* m_close = nullptr;
    QLayout* m_room = nullptr;
    QSize m_screenSize;
    QRect m_keptFree;
    QPoint m_grip; // in the head, while the user moves the window
    bool m_isPlacedByUser = false;
};

} // namespace quorvex
