// Shows a picture of an alarm, whole or cut to its target, and can mark the target with a frame.
#pragma once
#include "JSONStruct/Alarm/Picture.h"
#include <QLabel>

namespace quorvex {

class CPictureWidget : public QLabel {
    Q_OBJECT

public:
    explicit CPictureWidget(QWidget* parent = nullptr);

    void SetScaleMode(int mode); // 0: fills the widget, 1: keeps the picture's shape
    void SetAutoRefresh(
        bool on); // on: the picture is made when the widget is resized; off: once, when it is handed over
    void ShowPictureByBuffer(const protocol::AlarmPictureInfo& picture, bool crop, bool drawFrame);
    void ShowPictureByBuffer(std::shared_ptr<const protocol::PicBinary> bytes, const protocol::PictureRect& target,
        bool crop, bool drawFrame);
    void showImg(QSize size);

    QSize minimumSizeHint() const override { return {0, 0}; } // the picture follows the widget, not the other way round
    QSize sizeHint() const override { return {10, 10}; }

signals:
    void SignalDoubleClicked();

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;

private:
    int m_scaleMode = 1;
    std::shared_ptr<const protocol::PicBinary> m_bytes;
    protocol::PictureRect m_target;
    bool m_hasPicture = false, m_autoRefresh = true, m_drawFrame = false, m_crop = false;
};

} // namespace quorvex
