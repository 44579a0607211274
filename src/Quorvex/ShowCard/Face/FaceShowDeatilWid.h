#pragma once
#include "Quorvex/ShowCard/DetailWindow.h"
#include <QPointer>

class Ui_FaceShowDetailWid;

namespace quorvex {

// Of a match: the face and the person of the library. Of a face with its body, or of one near which phones were caught:
// its pictures and the phones.
class CFaceShowDeatilWid : public DetailWindow {
    Q_OBJECT

public:
    explicit CFaceShowDeatilWid(QWidget* parent);
    ~CFaceShowDeatilWid() override;

protected:
    void ShowContent() override;
    void mousePressEvent(QMouseEvent* event) override;

private:
    void ShowMatch();
    void ShowPerson(const protocol::IntelAlarmPeopleInfo& person);

    std::unique_ptr<Ui_FaceShowDetailWid> m_ui;
    QPointer<DetailWindow> m_scene; // of the picture that was clicked last
};

} // namespace quorvex
