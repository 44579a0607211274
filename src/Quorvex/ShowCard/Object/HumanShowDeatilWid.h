#pragma once
#include "Quorvex/ShowCard/DetailWindow.h"

class Ui_HumanShowDetailWid;

namespace quorvex {

class CHumanShowDeatilWid : public DetailWindow { // of a person or a rider
    Q_OBJECT

public:
    // Of a face with its body one can also open only the scene of one of them, as large as it gets.
    enum Use { Details, FaceScene, BodyScene };
    explicit CHumanShowDeatilWid(QWidget* parent, Use use = Details);
    ~CHumanShowDeatilWid() override;

protected:
    void ShowContent() override;

private:
    void ShowDetails();

    const Use m_use;
    std::unique_ptr<Ui_HumanShowDetailWid> m_ui;
};

} // namespace quorvex
