// The places that simulated cameras see, and who moves through them.
#pragma once
#include <QImage>
#include <QLineF>
#include <QRectF>
#include <QRegularExpression>
#include <QString>
#include <vector>

namespace Livecast {

struct Lane {                      // metres: x to the right of the camera, y away from it
    double fromX, fromY, toX, toY; // people on a lane that is rather long than wide are seen from the front or behind
    int count;                     // on their way at the same time
    double speed = 0;              // of cars, in metres a second; people walk as they like
};

struct Place {
    const char* file;
    QRegularExpression cameras; // matches the names of the cameras there
    double shade;               // how much darker it is than the pictures of people and cars
    std::vector<Lane> lanes;
    double passage = 0; // metres to the right of the middle, and to the left, where one can come from far away
};

struct Figure { // picture of a person or a car
    double distance;
    QRectF area; // as fractions of the place's picture
    const QImage* sheet;
    QRect cell;
    bool isMirrored;
    bool isCar = false;
    QLineF step = {}; // how far its feet or wheels have gone in the last half second; fractions, too
};

struct Spot {      // of the ground, in a place's picture
    QPointF point; // fractions
    double metre;  // there, as a fraction of the width
};
Spot ShowGround(QPointF ground); // metres, as of a lane
QPointF FindGround(QPointF point);

const Place& FindPlace(const QString& cameraName, uint seed);
void LoadFigures(); // takes a third of a second; else whoever needs the first one waits
bool AreFiguresLoaded();
std::vector<Figure> FindFigures(const Place& place, uint seed, double seconds); // the farthest first
constexpr double stepSeconds = .5;
// Only the steps of all these, which takes a hundredth of the time; of their feet, or so many metres above them.
void FindSteps(std::vector<QLineF>& steps, const Place& place, uint seed, double seconds, double height);
QImage PaintFigure(const Figure& figure, QSize size, double shade);
// Somebody in the middle of a step, seen from the front 0, from behind 1, or walking to the right 2. The area is in
// metres around the place where the person stands.
Figure FindPerson(int who, double walked, int view);

} // namespace Livecast
