#pragma once
#include "Quorvex/Public/SizedWindow.h"

namespace quorvex {

class CLFPDNoAppearanceDetails : public SizedWindow { // says that somebody was never seen
    Q_OBJECT

public:
    CLFPDNoAppearanceDetails(QWidget* parent, const std::string& name, QSize screen);
};

} // namespace quorvex
