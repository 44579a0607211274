/*
 * Grants or withdraws one right for one resource on the simulated site.
 */
#pragma once
#include "PlayWindow/Rights.h"
#include "Site/Site.h"

using KestPlayWindow::Right;

inline void setRight(Right right, const std::string& resourceID, bool isGiven)
{
    site::Site::Instance()->SetRight(ModuleOf(right), NumberOf(right), resourceID, isGiven);
}
