// Shows a picture of an alarm, whole or cut to its target, and can mark the target with a frame.
#pragma once
#include "JSONStruct/Alarm/Picture.h"
#include <QLabel>

namespace quorvex {

struct PictureWish;
enum class PictureView { Whole, Framed, CutOut }; // the whole picture, also with a frame around its target; only that

class CPictureWidget : public QLabel {
    Q_OBJECT

public:
    explicit CPictureWidget(QWidget* parent = nullptr);

    void SetScaleMode(int mode);           // 0: fills the widget, 1: keeps the picture's shape
    void CutEdges() { m_cutEdges = true; } // a picture of nearly the widget's shape fills it
    // On: the picture is made for every size that the widget gets. Off: once, when it is handed over.
    void SetAutoRefresh(bool on);
    void Clear();
    // What the widget shows stays until the new picture is ready.
    void ShowPictureByBuffer(const protocol::AlarmPictureInfo& picture, PictureView view = PictureView::Whole);
    void ShowPictureByBuffer(std::shared_ptr<const protocol::PicBinary> bytes,
        const protocol::PictureRect& target = protocol::PictureRect(), PictureView view = PictureView::Whole);
    void showImg(QSize size);
    QSize PictureSize() const; // in pixels, of what is to be seen; invalid without a picture
    std::string GetPictureBuffer() const { return m_bytes ? m_bytes->data : std::string(); } // as it came

    QSize minimumSizeHint() const override { return {0, 0}; } // the picture follows the widget, not the other way round
    QSize sizeHint() const override { return {10, 10}; }

signals:
    void SignalDoubleClicked();

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;

private:
    int m_scaleMode = 1;
    bool m_autoRefresh = true, m_cutEdges = false;
    PictureView m_view = PictureView::Whole;
    std::shared_ptr<const protocol::PicBinary> m_bytes;
    protocol::PictureRect m_target;
    std::shared_ptr<const PictureWish> m_wish; // for these bytes; null until they are asked for
    protocol::PictureRect m_frame;             // around the target of the picture that is shown
};

} // namespace quorvex
