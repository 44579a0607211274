/*
 * Holds the points of an edited patrol as table items and offers the choices for each cell.
 * SetChoices has to come before SetCruisePath and AppendPoint, as Append takes a preset's name
 * from m_names. The number of the preset is kept beside its name under NumberRole; speed and stay
 * time exist only as the text of their cells. GetCruisePath builds the path from these, so the
 * items are the one place where edits are kept.
 */
#include "ui/PTZ/PatrolTableEditModel.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/MultiPairData.h"
#include "PlayWindow/PlainText.h"
#include <QGuiApplication>
#include <QPalette>

using KestGUIToolkit::CMultiPairData;

namespace KestPlayWindow {

CPatrolTableEditModel::CPatrolTableEditModel(QObject* parent) : CStandardItemModel(0, ColumnCount, parent)
{
    setHorizontalHeaderLabels({tr("Preset"), tr("Speed"), tr("StayTime")});
}

static QStringList Numbers(const PatrolLimits::Range& range)
{
    QStringList numbers;
    for (int i = range.min; i <= range.max; ++i) numbers += QString::number(i);
    return numbers;
}

void CPatrolTableEditModel::SetChoices(
    const std::vector<PresetStruct>& presets, const PatrolLimits& limits, const CruisePathStruct& path)
{
    m_names.clear();
    m_unknown.clear();
    m_newPoint = {0, limits.speed.usual, limits.dwell.usual, {}};
    // Names for the patrol's own presets come first, so that one the camera doesn't list still has
    // a name; for listed ones the loop below replaces it.
    for (const CruisePointStruct& point : path.points)
        m_names[point.preset] = tr("Preset") + ' ' + QString::number(point.preset);
    const auto isKnown = [](const PresetStruct& preset) { return preset.IsSet() && preset.can & PresetStruct::Visit; };
    const bool isAnyKnown = std::any_of(presets.begin(), presets.end(), isKnown);
    for (const PresetStruct& preset : presets) {
        const bool isPlace = preset.can & PresetStruct::Visit;
        // Takes the first preset that is set, or, if none is, the first that could be. With 1
        // unset and 2 set a new point gets 2; with both unset it gets 1.
        if (!m_newPoint.preset && isPlace && isKnown(preset) == isAnyKnown) m_newPoint.preset = preset.number;
        // What can't be visited isn't offered, unless the patrol already uses it.
        if (!isPlace && !m_names.count(preset.number)) continue;
        const bool isMissing = !isPlace && !preset.IsSet();
        m_names[preset.number] = isMissing ? tr("Missing: %1").arg(preset.number) : PlainText(preset.name);
        if (!preset.IsSet()) m_unknown.insert(preset.number);
    }
    m_speeds = Numbers(limits.speed);
    m_stayTimes = Numbers(limits.dwell);
}

QVariant CPatrolTableEditModel::data(const QModelIndex& index, int role) const
{
    const auto colourOf = [this](int preset) {
        const QBrush faint = QGuiApplication::palette().brush(QPalette::PlaceholderText);
        return m_unknown.count(preset) ? faint : QVariant();
    };
    // Asks the base class, as asking this method for NumberRole would come back to this line
    // without end. Other columns get 0, for no preset.
    const int preset =
        index.column() == Preset ? CStandardItemModel::data(index, KestGUIToolkit::NumberRole).toInt() : 0;
    if (role == Qt::ForegroundRole) return colourOf(preset);
    if (role == Qt::ToolTipRole && m_unknown.count(preset)) return tr("No place is known for this preset");
    if (role == KestGUIToolkit::HandCursorRole) return true; // a click opens the choices
    if (role != KestGUIToolkit::ChoicesRole) return CStandardItemModel::data(index, role);
    if (index.column() != Preset) return index.column() == Speed ? m_speeds : m_stayTimes;
    QList<CMultiPairData> choices;
    for (const auto& [number, name] : m_names) {
        CMultiPairData choice;
        choice.SetValue(Qt::DisplayRole, name);
        choice.SetValue(KestGUIToolkit::NumberRole, number);
        choice.SetValue(Qt::ForegroundRole, colourOf(number));
        choices += choice;
    }
    return QVariant::fromValue(choices);
}

void CPatrolTableEditModel::Append(const CruisePointStruct& point)
{
    // The lookup adds an empty name if the number is missing, so SetChoices has to know the same
    // path.
    auto* preset = new QStandardItem(m_names[point.preset]);
    preset->setData(point.preset, KestGUIToolkit::NumberRole);
    appendRow(
        {preset, new QStandardItem(QString::number(point.speed)), new QStandardItem(QString::number(point.dwell))});
}

bool CPatrolTableEditModel::AppendPoint()
{
    if (!HasChoices()) return false;
    Append(m_newPoint);
    return true;
}

void CPatrolTableEditModel::SetCruisePath(const CruisePathStruct& path)
{
    removeRows(0, rowCount());
    m_number = path.number;
    for (const CruisePointStruct& point : path.points) Append(point);
}

CruisePathStruct CPatrolTableEditModel::GetCruisePath() const
{
    CruisePathStruct path{m_number, {}};
    // The order of the rows is the order of the points. The view of a point isn't kept in the
    // table and comes back empty.
    for (int row = 0; row < rowCount(); ++row)
        path.points.push_back({index(row, Preset).data(KestGUIToolkit::NumberRole).toInt(),
            index(row, Speed).data().toInt(), index(row, StayTime).data().toInt(), {}});
    return path;
}

int CPatrolTableEditModel::Move(int row, int by)
{
    const int target = row + by;
    if (target < 0 || target >= rowCount()) return row;
    // The row is taken out before insertRow runs, so target counts without it. Moving row 1 of 4
    // by 1 leaves three rows and inserts at 2, which is one place further down.
    insertRow(target, takeRow(row));
    return target;
}

} // namespace KestPlayWindow
