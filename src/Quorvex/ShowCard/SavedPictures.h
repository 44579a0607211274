// Which pictures of a card are kept and how their files are called, in the order in which they are written.
#pragma once
#include "Quorvex/SavePicToLocal/QuorixSavePicMgr.h"
#include "Quorvex/ShowCard/CardContent.h"

namespace quorvex {

using SavedPictures = std::vector<SavePicRequest>;
SavedPictures FindComparisonPictures(const CardContent& card);
SavedPictures FindFaceWithBodyPictures(const CardContent& card);
SavedPictures FindFaceCapturePictures(const CardContent& card);
SavedPictures FindFrequentVisitorPictures(const CardContent& card);
SavedPictures FindBodyPictures(const CardContent& card);
SavedPictures FindSmartEventPictures(const CardContent& card);
SavedPictures FindVehiclePictures(const CardContent& card);
SavedPictures FindSnapshotPictures(const CardContent& card);

} // namespace quorvex
