#pragma once
#include "Quorvex/ShowCard/DetailWindow.h"

class Ui_CmpFailShowDetailWnd;

namespace quorvex {

class CFaceSnapShowDetailWnd : public DetailWindow { // of a captured face near which no phone was caught
    Q_OBJECT

public:
    explicit CFaceSnapShowDetailWnd(QWidget* parent);
    ~CFaceSnapShowDetailWnd() override;

protected:
    void ShowContent() override;

private:
    std::unique_ptr<Ui_CmpFailShowDetailWnd> m_ui;
};

} // namespace quorvex
