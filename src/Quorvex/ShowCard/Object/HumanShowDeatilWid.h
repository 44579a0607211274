#pragma once
#include "Quorvex/ShowCard/DetailWindow.h"

class Ui_HumanShowDetailWid;

namespace quorvex {

class CHumanShowDeatilWid : public DetailWindow { // of a person or a rider
    Q_OBJECT

public:
    explicit CHumanShowDeatilWid(QWidget* parent);
    ~CHumanShowDeatilWid() override;

protected:
    void ShowContent() override;

private:
    std::unique_ptr<Ui_HumanShowDetailWid> m_ui;
};

} // namespace quorvex
