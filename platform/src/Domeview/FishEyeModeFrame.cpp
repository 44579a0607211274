#include "Domeview/FishEyeModeFrame.h"
#include "Site/Host.h"
#include <QButtonGroup>
#include <QFile>
#include <QGridLayout>
#include <QPainter>
#include <QToolButton>
#include <QXmlStreamReader>

namespace domeview {

static std::vector<DisplayMode> ReadModes(const QString& path)
{
    constexpr double units = 24; // of the window's width and height
    QFile file(path);
    std::vector<DisplayMode> modes;
    QXmlStreamReader xml(file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray());
    xml.readNextStartElement();
    while (xml.readNextStartElement()) {
        DisplayMode mode{xml.attributes().value("mode").toInt(), {}};
        while (xml.readNextStartElement()) {
            const QStringList area = xml.attributes().value("area").toString().split(' ');
            const DisplayMode::Kind kind = xml.name() == "fisheye" ? DisplayMode::Fisheye
                : xml.name() == "panorama"                         ? DisplayMode::Panorama
                                                                   : DisplayMode::Ptz;
            if (area.size() == 4)
                mode.views.push_back({kind,
                    {area[0].toInt() / units, area[1].toInt() / units, area[2].toInt() / units,
                        area[3].toInt() / units}});
            xml.skipCurrentElement();
        }
        if (!mode.views.empty()) modes.push_back(mode);
    }
    if (modes.empty()) modes.emplace_back(); // the window's own
    return modes;
}

// Pictures of twice the size, so that they stay sharp on large screens.
static QPixmap Draw(QSize size, const std::function<void(QPainter&)>& draw)
{
    QPixmap picture(size * 2);
    picture.setDevicePixelRatio(2);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(QColor("#B6BBC3"), 1.5));
    draw(painter);
    return picture;
}

static QPixmap DrawMode(const DisplayMode& mode)
{
    return Draw({32, 22}, [&mode](QPainter& painter) {
        for (const DisplayMode::View& view : mode.views) {
            const QRectF area(
                1 + view.area.x() * 30, 1 + view.area.y() * 20, view.area.width() * 30, view.area.height() * 20);
            const double side = std::min(area.width(), area.height()) / 2 - 1;
            if (view.kind == DisplayMode::Fisheye) painter.drawEllipse(area.center(), side, side);
            else painter.drawRect(area.adjusted(1, 1, -1, -1));
        }
    });
}

static QPixmap DrawMount(MountType::Type type) // a dome at its ceiling, wall or floor
{
    return Draw({20, 20}, [type](QPainter& painter) {
        painter.translate(10, 10);
        painter.rotate(type == MountType::Ceiling ? 0 : type == MountType::Wall ? -90 : 180);
        painter.drawLine(-8, -6, 8, -6);
        painter.drawChord(QRectF(-6, -9, 12, 14), 180 * 16, 180 * 16);
        painter.drawLine(QPointF(-6, -6), QPointF(-6, -2));
        painter.drawLine(QPointF(6, -6), QPointF(6, -2));
    });
}

FishEyeModeFrame::FishEyeModeFrame(
    const QString& layoutFile, Domeview* window, const QVector<QWidget*>&, QWidget* parent)
    : QFrame(parent), m_window(window), m_modes(ReadModes(layoutFile)), m_mountButtons(new QButtonGroup(this)),
      m_modeButtons(new QButtonGroup(this))
{
    const int factor = site::SizeFactor(), gap = 8 * factor;
    setFixedWidth(148 * factor);
    auto* rows = new QVBoxLayout(this);
    rows->setContentsMargins(gap, gap, gap, gap);
    rows->setSpacing(gap);
    auto* mounts = new QHBoxLayout;
    mounts->setSpacing(4 * factor);
    rows->addLayout(mounts);
    const std::pair<MountType::Type, QString> types[] = {
        {MountType::Ceiling, tr("Ceiling")}, {MountType::Wall, tr("Wall")}, {MountType::Floor, tr("Floor")}};
    for (const auto& [type, name] : types) {
        QAbstractButton* button = AddButton(m_mountButtons, type, DrawMount(type), {41, 32});
        button->setToolTip(name);
        mounts->addWidget(button);
    }
    auto* grid = new QGridLayout;
    grid->setSpacing(4 * factor);
    rows->addLayout(grid);
    for (int i = 0; i < int(m_modes.size()); ++i) {
        QAbstractButton* button = AddButton(m_modeButtons, i, DrawMode(m_modes[size_t(i)]), {64, 44});
        button->setToolTip(Describe(m_modes[size_t(i)]));
        grid->addWidget(button, i / 2, i % 2);
    }

    connect(m_mountButtons, &QButtonGroup::idClicked, this,
        [this](int type) { emit signalMountChanged(MountType::Type(type)); });
    connect(m_modeButtons, &QButtonGroup::idClicked, this, [this](int mode) {
        m_window->SetMode(m_modes[size_t(mode)], MountType::Type(m_mountButtons->checkedId()));
        emit signalExpandModeTriggered();
    });
    setFisheyeState({});
}

QString FishEyeModeFrame::Describe(const DisplayMode& mode)
{
    int rounds = 0, panoramas = 0, parts = 0;
    bool isLarge = false;
    for (const DisplayMode::View& view : mode.views) {
        ++(view.kind == DisplayMode::Fisheye ? rounds : view.kind == DisplayMode::Panorama ? panoramas : parts);
        isLarge |= view.kind == DisplayMode::Panorama && view.area.height() > .5;
    }
    QStringList names;
    if (rounds) names += tr("Round picture");
    if (panoramas)
        names += panoramas > 1 ? tr("%1 panoramas").arg(panoramas) : isLarge ? tr("Large panorama") : tr("Panorama");
    if (parts) names += parts > 1 ? tr("%1 views").arg(parts) : tr("1 view");
    return names.join(" + ");
}

QAbstractButton* FishEyeModeFrame::AddButton(QButtonGroup* group, int number, const QPixmap& picture, QSize size)
{
    auto* button = new QToolButton;
    button->setCheckable(true);
    button->setIcon(picture);
    button->setIconSize(picture.size() / 2 * site::SizeFactor());
    button->setFixedSize(size * site::SizeFactor());
    group->addButton(button, number);
    return button;
}

void FishEyeModeFrame::getFisheyeState(FisheyeStateInfo& state) const
{
    state.mountType = m_mountButtons->checkedId();
    state.displayMode = m_modes[size_t(m_modeButtons->checkedId())].number;
    state.views = m_window->GetViews();
}

void FishEyeModeFrame::setFisheyeState(const FisheyeStateInfo& state)
{
    const int mount = std::clamp(state.mountType, 0, int(MountType::Floor));
    const auto found =
        std::find_if(m_modes.begin(), m_modes.end(), [&state](auto& mode) { return mode.number == state.displayMode; });
    const int mode = found == m_modes.end() ? 0 : int(found - m_modes.begin());
    m_mountButtons->button(mount)->setChecked(true);
    m_modeButtons->button(mode)->setChecked(true);
    m_window->SetMode(m_modes[size_t(mode)], MountType::Type(mount), state.views);
}

// While one view fills the window, its mode waits.
void FishEyeModeFrame::onNormal()
{
    for (QAbstractButton* button : m_modeButtons->buttons()) button->setEnabled(true);
}
void FishEyeModeFrame::onMaximized(QWidget*)
{
    for (QAbstractButton* button : m_modeButtons->buttons()) button->setEnabled(false);
}

} // namespace domeview
