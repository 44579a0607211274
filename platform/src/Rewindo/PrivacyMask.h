// What a camera's privacy mask hides: recorders send no picture without it, unless somebody with the right asks for
// one.
#pragma once
#include <QImage>
#include <string>

namespace Rewindo {

class PrivacyMask {
public:
    PrivacyMask() = default; // hides nothing
    explicit PrivacyMask(const std::string& cameraID);
    bool IsEmpty() const { return m_area.isEmpty(); }
    QImage Cover(const QImage& picture) const; // the same picture when there is nothing to hide

private:
    QRectF m_area; // as fractions of the picture
};

} // namespace Rewindo
