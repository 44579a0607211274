/*
 * Lays out a recorder's cameras in a square grid and finds the enlarged one. FindEnlargedCamera
 * counts cells over the same list and columns, so a cell's number is the camera's index.
 */
#include "Site/Mosaic.h"
#include "Site/Site.h"
#include <QtEndian>
#include <algorithm>

namespace site {

std::vector<kest7310::ICamera*> FindMosaicCameras(const std::string& deviceID)
{
    std::vector<kest7310::ICamera*> cameras;
    for (kest7310::IElement* element : Site::Instance()->ElementsOf(deviceID)) {
        auto* camera = dynamic_cast<kest7310::ICamera*>(element);
        if (camera && camera->GetChannelData().channelKind != 2) cameras.push_back(camera);
    }
    if (cameras.size() > 16) cameras.resize(16);
    return cameras;
}

// Four cameras give 2 columns, five give 3, none gives 1.
int CountMosaicColumns(size_t cameras)
{
    int columns = 1;
    while (size_t(columns * columns) < cameras) ++columns;
    return columns;
}

kest7310::ICamera* FindEnlargedCamera(const std::string& deviceID, int zeroChannel)
{
    const std::string block = Site::Instance()->Block(deviceID, 1107, zeroChannel);
    if (block.size() < 76 || !block[12]) return nullptr;
    const std::vector<kest7310::ICamera*> cameras = FindMosaicCameras(deviceID);
    const int columns = CountMosaicColumns(cameras.size());
    const auto cell = [&](int offset) {
        // With 3 columns, 0.5 falls into column 1; 1.0 would give 3 and is held at 2.
        return std::clamp(int(qFromLittleEndian<float>(&block[size_t(offset)]) * float(columns)), 0, columns - 1);
    };
    const size_t index = size_t(cell(8) * columns + cell(4));
    // Five cameras leave the last four of nine cells empty.
    return index < cameras.size() ? cameras[index] : nullptr;
}

} // namespace site
