#pragma once
#include "KestGUIToolkit/Singletons.h"
#include <QColor>

namespace cortexkit {

struct CAIColorManager {             // through KestGUIToolkit::CUiSingleton
    QColor getFilterTextClr() const; // of rows that were searched for
};

} // namespace cortexkit

template <> cortexkit::CAIColorManager* KestGUIToolkit::CUiSingleton<cortexkit::CAIColorManager>::Instance();
