#pragma once
#include <QWidget>
#include <memory>

class Ui_QuorixCameraShrinkWid;

namespace quorvex {

class CQuorixCameraShrinkWid : public QWidget { // the strip whose button slides the camera tree in and out
    Q_OBJECT

public:
    explicit CQuorixCameraShrinkWid(QWidget* parent);
    ~CQuorixCameraShrinkWid() override;

signals:
    void SignalShrinkBtnCk();

private:
    std::unique_ptr<Ui_QuorixCameraShrinkWid> m_ui;
};

} // namespace quorvex
