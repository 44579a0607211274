#pragma once
#include <QIntValidator>

namespace KestGUIToolkit {

class CIntValidator : public QIntValidator {
    Q_OBJECT

public:
    using QIntValidator::QIntValidator;
};

} // namespace KestGUIToolkit
