// What a simulated camera sees: a place, whoever moves through it, the clock and the camera's name.
#pragma once
#include "Livecast/Traffic.h"
#include <QDateTime>
#include <QRegion>
#include <memory>

class QPainter;

namespace Livecast {

class Passer;
struct WidePart;

struct Seen {    // a person or a car of which the camera sees more than an edge
    QRectF area; // as fractions of the camera's picture
    bool isCar;
    QLineF step = {}; // of its feet in the last half second
};

class Scene { // used by one thread
public:
    Scene(const std::string& cameraID, const std::string& name);
    virtual ~Scene();

    void Look(const QDateTime& now);           // Paint does it, too
    virtual std::vector<Seen> GetSeen() const; // then; the farthest first

    // Brings the picture to any moment and tells what has changed: all of it after a change of size.
    virtual QRegion Paint(QSize size, const QDateTime& now);
    const QImage& GetPicture() const { return m_picture; }
    // Of a wide picture: the parts that are seen of it, and those that are to be from now on. Others have none.
    virtual std::vector<WidePart> GetParts() const;
    virtual void SetParts(const std::vector<WidePart>&) {}
    // Of all who are there at that moment, seconds since 1970; as fractions of this picture, also beside it. They are
    // those of their feet, or of what is so many metres above the ground.
    virtual void FindSteps(std::vector<QLineF>& steps, double seconds, double height = 0) const;

protected:
    Scene(const std::string& cameraID, const std::string& name, const QRectF& view); // a part of the place's picture
    void PaintSurroundings(QPainter& painter, const QDateTime& now); // what is told of the devices there
    void PaintTexts(QPainter& painter, const QDateTime& now, const QString& aboveClock = {}); // and the camera's name
    void PaintText(QPainter& painter, const QString& text, Qt::Alignment corner);

    const std::string m_cameraID;
    QImage m_picture;
    QRegion m_painted; // over the background

private:
    void PaintBackground(QSize size);
    void PaintFigure(QPainter& painter, const Figure& figure);
    void PaintPassers(QPainter& painter, const QDateTime& now);
    bool IsPast(const QDateTime& now) const; // else the picture is live

    const uint m_seed; // makes cameras at the same kind of place differ
    const QString m_name;
    const Place& m_place;
    const QRectF m_view; // the part of the place's picture that the camera shows
    QImage m_background;
    std::vector<Figure> m_figures;
    std::vector<std::unique_ptr<Passer>> m_passers;
};

} // namespace Livecast
