/*
 * Hands out the one shared sender, made on first use.
 */
#include "ui/PTZ/PTZWndSyncManager.h"

CPTZWndSyncManager* CPTZWndSyncManager::Instance()
{
    static CPTZWndSyncManager manager;
    return &manager;
}
