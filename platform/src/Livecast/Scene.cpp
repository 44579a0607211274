/*
 * Composes a camera's picture in layers: the place's background, figures, passers if the moment is
 * past, signs and texts. The camera's ID seeds the view and the tint, so the same ID gets the same
 * ones again. The background is made only when the size changes; m_painted gathers what a Paint
 * lays over it, and the next Paint restores just those areas. GetSeen describes the figures of the
 * last Look, so Look or Paint has to come first.
 */
#include "Livecast/Scene.h"
#include "Livecast/PaintSigns.h"
#include "Livecast/Passer.h"
#include "Scenery/Random.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <QImageReader>
#include <QLocale>
#include <QPainter>
#include <QTransform>
#include <cmath>

namespace Livecast {

using scenery::Random;

static QRectF ChooseView(uint seed)
{
    // As long as Random gives 0 to 1, the view stays inside the whole picture. With .5 each time,
    // size is .95 - .15 = .8, x is .2 * .5 = .1, and y is half of that, .05.
    const double size = .95 - .3 * Random(seed, -1);
    return {(1 - size) * Random(seed, -2), (1 - size) * Random(seed, -3) / 2, size, size};
}

// From fractions of a whole picture to where they lie when the view fills the given size.
static QTransform ViewToPixels(const QRectF& view, QSize size)
{
    // Qt applies the left factor first: shift, then scale. A view from x = .1 and .8 wide, shown
    // on 640 pixels, scales by 800, so .5 lands at .4 * 800 = 320.
    return QTransform::fromTranslate(-view.x(), -view.y())
        * QTransform::fromScale(size.width() / view.width(), size.height() / view.height());
}

static uint MakeSeed(const std::string& cameraID) { return qHash(QByteArray::fromStdString(cameraID)); }

Scene::Scene(const std::string& cameraID, const std::string& name)
    : Scene(cameraID, name, ChooseView(MakeSeed(cameraID)))
{
}

// m_place is found with m_seed and m_name, which must therefore stay declared before it. It is a
// reference, so the place has to outlive the Scene.
Scene::Scene(const std::string& cameraID, const std::string& name, const QRectF& view)
    : m_cameraID(cameraID), m_seed(MakeSeed(cameraID)), m_name(QString::fromStdString(name)),
      m_place(FindPlace(m_name, m_seed)), m_view(view)
{
}

// Defined here, where Passer is a complete type: the header only declares it, and unique_ptr can't
// delete one without its definition.
Scene::~Scene() = default;

void Scene::Look(const QDateTime& now)
{
    m_figures = FindFigures(m_place, m_seed, double(now.toMSecsSinceEpoch()) / 1000);
}

std::vector<Seen> Scene::GetSeen() const
{
    std::vector<Seen> seen;
    const QRectF picture(0, 0, 1, 1);
    for (const Figure& figure : m_figures) {
        const QTransform toPicture = ViewToPixels(m_view, QSize(1, 1));
        const double feet = figure.step.x2(); // a shadow falls to one side of them
        // Takes the shorter side for both: an area from .2 to .5 with feet at .3 gives a reach of
        // .1 and a body from .2 to .4.
        const double reach = std::min(feet - figure.area.left(), figure.area.right() - feet);
        const QRectF body(feet - reach, figure.area.y(), 2 * reach, figure.area.height());
        const QRectF whole = toPicture.mapRect(body);
        // Whoever has the middle of the body outside is left out. The area is clipped to the
        // picture, the step is not.
        if (picture.contains(whole.center()))
            seen.push_back({whole & picture, figure.isCar, toPicture.map(figure.step)});
    }
    return seen;
}

QRegion Scene::Paint(QSize size, const QDateTime& now)
{
    const bool isFirst = m_picture.isNull() && !AreFiguresLoaded(); // it does not wait for them
    // What was painted last time changes too, as the background comes back there.
    QRegion changed = m_painted;
    if (m_picture.size() != size) {
        PaintBackground(size);
        m_picture = m_background.copy();
        changed = m_picture.rect();
    }

    QPainter painter(&m_picture);
    for (const QRect& area : m_painted) painter.drawImage(area.topLeft(), m_background, area);
    m_painted = {};
    if (!isFirst) Look(now);
    for (const Figure& figure : m_figures) PaintFigure(painter, figure);
    if (IsPast(now)) PaintPassers(painter, now);
    PaintSurroundings(painter, now);
    PaintTexts(painter, now);
    return changed + m_painted;
}

void Scene::FindSteps(std::vector<QLineF>& steps, double seconds, double height) const
{
    Livecast::FindSteps(steps, m_place, m_seed, seconds, height);
    const QTransform toPicture = ViewToPixels(m_view, QSize(1, 1));
    for (QLineF& step : steps) step = toPicture.map(step);
}

void Scene::PaintBackground(QSize size)
{
    QImageReader file(QString(":/Livecast/%1.jpg").arg(m_place.file));
    // For 640 x 360 and a view of .8 by .8, the whole place is 800 x 450. A file that is no wider
    // is read at its own size and scaled after the cut.
    const QSize whole = QSizeF(size.width() / m_view.width(), size.height() / m_view.height()).toSize();
    if (whole.width() < file.size().width()) file.setScaledSize(whole); // a fraction of the work and memory
    const QImage place = file.read();
    const QRectF view = QTransform::fromScale(place.width(), place.height()).mapRect(m_view);
    m_background = place.copy(view.toRect())
                       .scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation)
                       .convertToFormat(QImage::Format_RGB32);

    QPainter painter(&m_background);
    painter.fillRect(
        m_background.rect(), QColor::fromHsvF(Random(m_seed, -4), .6, .45, .08)); // no two lenses are alike
    QRadialGradient corners(m_background.rect().center(), std::hypot(size.width(), size.height()) / 2);
    corners.setColorAt(.5, Qt::transparent);
    corners.setColorAt(1, QColor(0, 0, 0, 90));
    painter.fillRect(m_background.rect(), corners);
}

void Scene::PaintFigure(QPainter& painter, const Figure& figure)
{
    const QRect area = ViewToPixels(m_view, m_picture.size()).mapRect(figure.area).toRect();
    if (area.isEmpty() || !area.intersects(m_picture.rect())) return;
    painter.drawImage(area.topLeft(), Livecast::PaintFigure(figure, area.size(), m_place.shade));
    m_painted += area;
}

// A live picture can't show who will raise an alarm, and nobody must turn up in the midst of it.
void Scene::PaintPassers(QPainter& painter, const QDateTime& now)
{
    const size_t most = 4;
    const int64_t time = now.toMSecsSinceEpoch();
    std::vector<site::Sighting> seen = site::FindSightings(m_cameraID, time - Passer::after, time + Passer::before);
    if (seen.size() > most) seen.resize(most); // the nearest ones
    std::vector<std::unique_ptr<Passer>> passers;
    for (const site::Sighting& sighting : seen) {
        // A Passer from the last Paint is moved over rather than made anew. That leaves a null
        // pointer in m_passers, hence the test of passer before IsOf.
        const auto known = std::find_if(m_passers.begin(), m_passers.end(),
            [&](const std::unique_ptr<Passer>& passer) { return passer && passer->IsOf(sighting); });
        passers.push_back(known == m_passers.end() ? std::make_unique<Passer>(m_place, sighting) : std::move(*known));
    }
    m_passers = std::move(passers);
    const QTransform toPixels = ViewToPixels(m_view, m_picture.size());
    // Backwards, so that the first of the list is painted last and lies on top.
    for (auto passer = m_passers.rbegin(); passer != m_passers.rend(); ++passer)
        m_painted += (*passer)->Paint(painter, toPixels, time) & m_picture.rect();
}

bool Scene::IsPast(const QDateTime& now) const { return site::CameraTime(m_cameraID) - now.toMSecsSinceEpoch() > 1000; }

void Scene::PaintSurroundings(QPainter& painter, const QDateTime& now)
{
    const int64_t age = site::CameraTime(m_cameraID) - now.toMSecsSinceEpoch();
    const kest7310::ICamera* camera = site::Site::Instance()->FindCamera(m_cameraID);
    if (!camera || std::abs(age) > 5000) return; // nobody remembers how the doors stood
    m_painted += PaintSigns(painter, m_picture.rect(), site::FindSigns(*camera));
}

// Above the tool bar of a play window. At the upper edge stand its title, its marks, and the labels of people.
void Scene::PaintTexts(QPainter& painter, const QDateTime& now, const QString& aboveClock)
{
    PaintText(
        painter, aboveClock + QLocale::c().toString(now, "yyyy-MM-dd  HH:mm:ss"), Qt::AlignLeft | Qt::AlignBottom);
    PaintText(painter, m_name.left(longestName), Qt::AlignRight | Qt::AlignBottom);
    // PaintFigure adds whole areas, which may reach over the edge; the next Paint and the caller
    // get only what lies within the picture.
    m_painted &= m_picture.rect();
}

void Scene::PaintText(QPainter& painter, const QString& text, Qt::Alignment corner)
{
    QFont font("Roboto");
    // A height of 1080 gives 41 pixels; 240 would give 9 and gets 11.
    font.setPixelSize(qMax(11, m_picture.height() / 26));
    font.setWeight(QFont::Medium);
    painter.setFont(font);
    const int margin = font.pixelSize() / 2;
    const QRect area = m_picture.rect().adjusted(margin, margin, -margin, -6 * margin);
    QRect used;
    painter.setPen(QColor(0, 0, 0, 170));
    painter.drawText(area.translated(1, 1), int(corner), text);
    painter.setPen(QColor(255, 255, 255, 235));
    painter.drawText(area, int(corner), text, &used);
    // Two pixels around for soft edges, and one more at the right and bottom for the shadow, which
    // used does not include.
    m_painted += used.adjusted(-2, -2, 3, 3);
}

} // namespace Livecast
