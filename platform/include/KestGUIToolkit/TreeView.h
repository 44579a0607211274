#pragma once
#include "KestGUIToolkit/AbstractItemView.h"

namespace KestGUIToolkit {

class CTreeView : public CAbstractItemView { // a name of its own for style sheets
    Q_OBJECT

public:
    using CAbstractItemView::CAbstractItemView;
};

} // namespace KestGUIToolkit
