// What a camera shows that turns: the panorama through its lens, who walks there, and what the camera itself puts over
// it.
#pragma once
#include "Livecast/Scene.h"
#include "Site/Dome.h"

namespace Livecast {

class DomeScene : public Scene {
public:
    using Scene::Scene;
    QRegion Paint(QSize size, const QDateTime& now) override;
    std::vector<Seen> GetSeen() const override;
    void FindSteps(std::vector<QLineF>& steps, double seconds, double height) const override;

private:
    bool Update(const QDateTime& now); // asks the camera. True: the background has changed
    void PaintBackground(QImage& picture);
    QRegion PaintFront(QPainter& painter, QSize size) const; // returns what it has covered
    QString Describe() const;                                // where the camera looks and what runs
    bool IsPlain() const; // neither blurred nor of another brightness: else people are part of the background
    void Expose(QImage& picture) const;

    site::DomeLook m_look;
    double m_seconds = 0;
    bool m_isFine = false; // else the background is painted again
    QImage m_background;
};

} // namespace Livecast
