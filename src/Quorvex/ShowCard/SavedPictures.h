#pragma once
#include "Quorvex/SavePicToLocal/QuorixSavePicMgr.h"
#include "Quorvex/ShowCard/CardContent.h"

namespace quorvex {

// Which pictures of a card are kept and how their files are called, in the order in which they are written.
std::vector<SavePicRequest> FindSavedPictures(const CardContent& content);

} // namespace quorvex
