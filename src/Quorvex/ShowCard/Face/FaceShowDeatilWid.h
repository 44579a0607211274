#pragma once
#include "Quorvex/ShowCard/DetailWindow.h"

class Ui_FaceShowDetailWid;

namespace quorvex {

// Shows a match: the face and the person of the library. Also a face with its body, or one near which phones were
// caught: its pictures and the phones.
class CFaceShowDeatilWid : public DetailWindow {
    Q_OBJECT

public:
    explicit CFaceShowDeatilWid(QWidget* parent);
    ~CFaceShowDeatilWid() override;

protected:
    void ShowContent() override;

private:
    void ShowMatch();
    void ShowCapture(); // of a face, and perhaps its body
    void ShowPerson(const protocol::IntelAlarmPeopleInfo& person);

    std::unique_ptr<Ui_FaceShowDetailWid> m_ui;
};

} // namespace quorvex
