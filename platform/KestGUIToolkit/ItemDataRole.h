#pragma once

namespace KestGUIToolkit {

enum CItemDataRole : int { // what the host's models tell of a row, beside Qt's own roles
    ElementIDRole = 662
};

}
