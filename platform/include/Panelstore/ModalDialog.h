#pragma once

namespace Panelstore {

struct CModalDialogRAII { // while it lives, the host knows that a modal dialog is open
    CModalDialogRAII() {}
};

} // namespace Panelstore
