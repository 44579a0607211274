#include "Quorvex/ShowCard/SavedPictures.h"

namespace quorvex {

std::vector<SavePicRequest> FindSavedPictures(const CardContent&) { return {}; }

} // namespace quorvex
