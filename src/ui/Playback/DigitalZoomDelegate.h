#pragma once
#include "PlayWindow/PictureZoom.h"
#include "ui/Playback/AbstractDrawDelegate.h"

namespace KestPlayWindow {

void TellHowToZoom(QWidget* window); // once: later the pointer is enough

// Enlarges what is framed in a recorded picture, or what the wheel turns over. A click shows the whole picture.
class CDigitalZoomDelegate : public CAbstractDrawDelegate {
    Q_OBJECT

public:
    using CAbstractDrawDelegate::CAbstractDrawDelegate;
    int GetType() const override { return DigitalZoom; }
    bool Attach(QWidget* picture) override;
    void Detach() override; // the whole picture is seen again
    void Reset() override;  // the whole picture is seen again
    const QRectF& GetRegion() const { return m_region; }
    void Show(const QRectF& region);                     // fractions of the picture
    void SetEndsWhole(bool ends) { m_endsWhole = ends; } // as soon as the user sees the whole picture again
    void TurnWheel(const QWheelEvent& wheel);

signals:
    void SignalDigitalZoomChanged(bool bOpened);
    void SignalBackToWhole(); // it is to end
    // Fractions of the picture, which fill the window from now on; -1 four times: all of it.
    void SignalDigitalZoomRegion(float fLefPer, float fTopPer, float fRightPer, float fBottomPer);

private:
    bool eventFilter(QObject* picture, QEvent* event) override;
    QSize Size() const; // of the window; never empty
    QPoint Clamp(const QPoint& place) const;
    void Draw(const QPoint& to);
    void Choose(const QRectF& region); // by the user

    QRectF m_region = wholePicture;
    QPoint m_from; // of the frame that is drawn
    bool m_isPressed = false, m_endsWhole = false;
};

} // namespace KestPlayWindow
