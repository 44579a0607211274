#pragma once
#include "Quorvex/ShowCard/DetailWindow.h"

class Ui_CmpFailShowDetailWnd;

namespace quorvex {

class CCmpFailShowDetailWnd : public DetailWindow { // of a stranger, or of a face that matches no library
    Q_OBJECT

public:
    explicit CCmpFailShowDetailWnd(QWidget* parent);
    ~CCmpFailShowDetailWnd() override;

protected:
    void ShowContent() override;

private:
    std::unique_ptr<Ui_CmpFailShowDetailWnd> m_ui;
};

} // namespace quorvex
