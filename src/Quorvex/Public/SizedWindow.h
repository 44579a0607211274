// Base of the windows that open over the dashboard: without a frame of the system, as large as a share of the screen,
// and deleted when they are closed.
#pragma once
#include <QDialog>

class QLayout;
class QPushButton;

namespace quorvex {

class SizedWindow : public QDialog {
    Q_OBJECT

protected:
    SizedWindow(QWidget* parent, double width, double height); // shares of the screen
    void SetFrame(QPushButton* close, QLayout* room);          // of the form: room has all that stands in the frame
    void FitTo(QSize screen);
    QSize ScreenSize() const { return m_screenSize; }
    QString Translate(const char* key) const; // in the context of the window's own class
    void keyPressEvent(QKeyEvent* event) override;

private:
    const double m_width, m_height;
    QPushButton* m_close = nullptr;
    QLayout* m_room = nullptr;
    QSize m_screenSize;
};

} // namespace quorvex
