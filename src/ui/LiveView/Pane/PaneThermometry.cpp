/*
 * Shows temperatures in two ways: the device's rules, drawn by the preview, and points set by
 * clicks, drawn as marks over the picture. A change of the gesture mode passes through
 * SetTemperatureDisplay, Follow and BuildRuleShapes, so that display, menu and marks agree. Points
 * come from the part's own store or the host's, and GetPoints chooses between them; new data,
 * another store or a resize rebuilds the marks.
 */
#include "ui/LiveView/Pane/PaneThermometry.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/OnScreenPtzController.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include <QEvent>
#include <QLabel>

using Gestures = COnScreenPtzController;
using Points = CLiveManualThermometryData;
using KestPlayWindow::CLiveViewEvent;
using KestPlayWindow::MeasuringRule;
using KestPlayWindow::Shapes;

PaneThermometry::PaneThermometry(PlayPane& pane, const PaneHover& hover) : PanePart(pane), m_hover(hover)
{
    const auto hear = [this](const auto* sender, auto signal, auto answer) { connect(sender, signal, this, answer); };
    hear(pane.ui.preview, &CLiveViewController::SignalUpdateLiveViewState, [this](const CLiveViewEvent& event) {
        const kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
        if (event.GetState() == CLiveViewEvent::Restored && camera) StartManualThermometry(*camera);
    });
    hear(pane.ui.gestures, &Gestures::SignalModeChanged, [this] {
        // Measuring needs the display too. Leaving the mode hides it only if the user hadn't asked
        // for it: with m_isWanted set it stays on.
        SetTemperatureDisplay(m_isWanted || IsMeasuring());
        Follow();
        BuildRuleShapes();
    });
    hear(pane.ui.gestures, &Gestures::SignalManualTherData, [this](int x, int y) {
        OnClicked(m_pane.ui.live->mapToParent({x, y}));
    });
    Hear(m_points);
}

void PaneThermometry::Hear(const Points& points)
{
    // The context of these connections is our own store, even for the host's signals, so that
    // SetPoints can drop them all with one disconnect.
    QObject::connect(&points, &Points::SignalManualThermometryData, &m_points, [this] { BuildRuleShapes(); });
    QObject::connect(&points, &Points::SignalRefused, &m_points, [this](const char* key, const QString& more) {
        KestPlayWindow::ShowInfo(m_pane.Frame(), m_pane.Text(key).replace("%1", more));
    });
}

void PaneThermometry::SetPoints(Points* points)
{
    // The old store has to stop first, for GetPoints answers with the new one once m_hosts is
    // assigned.
    GetPoints().StopCallBack();
    // Without this, a host that sets the same store twice would be heard twice.
    if (m_hosts) m_hosts->disconnect(&m_points);
    m_hosts = points == &m_points ? nullptr : points; // ours are heard already
    if (m_hosts) {
        Hear(*m_hosts);
        // QPointer is already null when destroyed is emitted, so this call works on our own store
        // and doesn't touch the dying one.
        QObject::connect(m_hosts, &QObject::destroyed, &m_points, [this] { SetPoints(nullptr); });
    }
    if (const kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera()) StartManualThermometry(*camera);
    BuildRuleShapes();
}

void PaneThermometry::PreviewStarted(const kest7310::ICamera& camera)
{
    StartManualThermometry(camera);
    // The flag is cleared first, or SetTemperatureDisplay would see no change and leave the new
    // stream without its display.
    if (std::exchange(m_isShown, false)) SetTemperatureDisplay(true); // another stream of the same camera
}

void PaneThermometry::StartManualThermometry(const kest7310::ICamera& camera)
{
    if (camera.GetAbilityRecord().manualThermometry) GetPoints().StartCallBack(camera);
}

void PaneThermometry::PreviewStops()
{
    GetPoints().StopCallBack();
    BuildRuleShapes();
    m_isShown = m_isWanted = false; // the preview takes them with it
    m_pane.ui.preview->TemperaturesEnd();
}

bool PaneThermometry::IsMeasuring() const { return m_pane.ui.gestures->GetMode() == Gestures::ManualThermometry; }

bool PaneThermometry::Act(int entry, const EntryDetails&)
{
    Gestures& gestures = *m_pane.ui.gestures;
    if (entry == CLiveViewMenuMgr::MeasureTemperature)
        gestures.SetMode(IsMeasuring() ? Gestures::NoMode : Gestures::ManualThermometry);
    else if (entry == CLiveViewMenuMgr::TemperatureInfo) {
        // This turns round what is seen, not the last wish, as the rules may be shown just because
        // points are being set. It comes before SetMode because the handler of SignalModeChanged
        // reads it.
        m_isWanted = !m_isShown;
        if (IsMeasuring()) gestures.SetMode(Gestures::NoMode);
        SetTemperatureDisplay(m_isWanted);
        Follow();
    } else return false;
    return true;
}

void PaneThermometry::SetTemperatureDisplay(bool on)
{
    if (on == m_isShown) return;
    const kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
    // The flag follows a success only, so after a failure the next call tries again.
    if (m_pane.ui.preview->ShowTemperatures(on)) m_isShown = on;
    else if (camera) KestPlayWindow::TellFailure(m_pane.Frame(), *camera, m_pane.Text("OperationFailed"));
}

void PaneThermometry::Follow()
{
    m_pane.ui.liveMenu->SetManualTemperatureDisplay(IsMeasuring());
    m_pane.ui.liveMenu->SetTemperatureInfoState(m_isShown);
}

bool PaneThermometry::Event(QEvent* event)
{
    if (m_isShown)
        KestPlayWindow::TellTemperature(m_pane.Frame(), *event, [this](const QPoint& at) {
            const PaneWidgets& ui = m_pane.ui;
            // Another element may cover the picture at this place; then the answer is an empty
            // value.
            const bool isInPicture = m_pane.Frame()->childAt(at) == ui.live;
            return isInPicture ? ui.preview->Measure(ui.live->size(), m_hover.ToPicture(at))
                               : Mediora::TemperatureData();
        });
    return false;
}

void PaneThermometry::OnClicked(const QPoint& at)
{
    const QPointF place = m_hover.ToPicture(at);
    const int reach = 13; // as far as its cross
    const MeasuringRule* point =
        KestPlayWindow::FindRule(GetPoints().GetPoints(), place, m_pane.ui.live->size(), reach);
    if (point) GetPoints().DeleteManualTherData(point->id);
    else GetPoints().SetManualThermometryPoint(place);
}

bool PaneThermometry::ChildEvent(QObject* child, QEvent* event)
{
    // Points are kept as fractions of the picture but marks as pixels, so a new size needs new
    // marks.
    if (child == m_pane.ui.live && event->type() == QEvent::Resize) BuildRuleShapes();
    return false;
}

// Turns one rule into a cross, line or polygon, and into a second shape if it has a text. A place
// of 0.25, 0.5 in a picture of 640 by 480 becomes the pixel 160, 240.
static void AddPoint(Shapes& marks, const MeasuringRule& point, const QSize& picture)
{
    const auto add = [&marks](int kind, const QVector<QPoint>& places, const QString& text = {}) {
        Mediora::Sharp shape;
        shape.kind = kind;
        for (const QPoint& place : places) shape.points.emplace_back(place.x(), place.y());
        shape.text = text.toStdString();
        marks += shape;
    };
    QPolygon places;
    for (const QPointF& place : point.places)
        places += QPoint(int(place.x() * picture.width()), int(place.y() * picture.height()));
    const bool isPoint = places.size() == 1, isLine = places.size() == 2;
    add(isPoint      ? KestPlayWindow::CrossShape
            : isLine ? KestPlayWindow::LineShape
                     : KestPlayWindow::PolygonShape,
        places);

    const QString text = KestPlayWindow::GetRuleText(point.data);
    if (text.isEmpty()) return;
    const int factor = quorvex::SizeFactor(), armLength = isPoint ? 13 * factor : 0, gap = 4 * factor;
    // A point has no extent, so the arms of its cross are added. With a factor of 1, a cross at
    // 160 reaches from 147 to 173, and the label begins at 177.
    const QRect mark = places.boundingRect().adjusted(-armLength, -armLength, armLength, armLength);
    QRect label({mark.right() + gap, mark.bottom()}, KestPlayWindow::GetTextSize(text, 22 * factor));
    // Keeps the label inside at the top and bottom: if it is 30 high and the mark ends at 13, it
    // ends at 30 and begins at 1.
    label.moveBottom(qBound(label.height(), mark.bottom(), picture.height() - 1));
    // At the right edge the label changes to the left side of the mark, with the same gap.
    if (label.right() >= picture.width()) label.moveRight(mark.left() - gap);
    add(KestPlayWindow::TextShape, {label.topLeft(), label.bottomRight()}, text);
}

void PaneThermometry::BuildRuleShapes()
{
    Shapes marks;
    // Outside this mode the list stays empty and SetMarks clears the picture, while the points
    // remain in their store.
    if (IsMeasuring())
        for (const MeasuringRule& point : GetPoints().GetPoints()) AddPoint(marks, point, m_pane.ui.live->size());
    m_pane.ui.gestures->SetMarks(marks);
}
