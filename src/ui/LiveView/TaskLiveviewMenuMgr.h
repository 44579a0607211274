#pragma once
#include "ui/LiveView/LiveViewMenuMgr.h"

class TaskLiveviewMenuMgr : public CLiveViewMenuMgr { // the menu of the live picture of an analysis task
public:
    TaskLiveviewMenuMgr(QWidget* owner, bool looksBack);
};
