// The small card of a captured face. It opens no window; its time appears while the mouse is on it.
#pragma once
#include "Quorvex/ShowCard/AlarmCard.h"

class Ui_SingleFacePropertyWid;

namespace quorvex {

class SingleFacePropertyWid : public AlarmCard {
    Q_OBJECT

public:
    explicit SingleFacePropertyWid(QWidget* parent);
    ~SingleFacePropertyWid() override;

protected:
    void mousePressEvent(QMouseEvent*) override {}
    void enterEvent(QEvent*) override;
    void leaveEvent(QEvent*) override;

private:
    void ShowContent() override;

    std::unique_ptr<Ui_SingleFacePropertyWid> m_ui;
    QLabel* m_time;
};

} // namespace quorvex
