#include "ui/PTZ/PatrolTableEditModel.h"
#include "KestGUIToolkit/ItemDataRole.h"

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

void CPatrolTableEditModel::SetChoices(const std::vector<PresetStruct>& presets, const PatrolLimits& limits)
{
    m_presets.clear();
    for (const PresetStruct& preset : presets) {
        if (!(preset.can & PresetStruct::Save)) continue; // it is a function of the camera
        CMultiPairData choice;
        choice.SetValue(Qt::DisplayRole, preset.name);
        choice.SetValue(KestGUIToolkit::NumberRole, preset.number);
        m_presets += choice;
    }
    m_speeds = Numbers(limits.speed);
    m_stayTimes = Numbers(limits.dwell);
    const int first = m_presets.isEmpty() ? 0 : m_presets.first().GetValue(KestGUIToolkit::NumberRole).toInt();
    m_newPoint = {first, limits.speed.usual, limits.dwell.usual, {}};
}

QVariant CPatrolTableEditModel::data(const QModelIndex& index, int role) const
{
    if (role != KestGUIToolkit::ChoicesRole) return CStandardItemModel::data(index, role);
    if (index.column() == Preset) return QVariant::fromValue(m_presets);
    return index.column() == Speed ? m_speeds : m_stayTimes;
}

void CPatrolTableEditModel::Append(const CruisePointStruct& point)
{
    for (const CMultiPairData& choice : m_presets) {
        if (choice.GetValue(KestGUIToolkit::NumberRole) != point.preset) continue;
        auto* preset = new QStandardItem(choice.GetValue(Qt::DisplayRole).toString());
        preset->setData(point.preset, KestGUIToolkit::NumberRole);
        return appendRow(
            {preset, new QStandardItem(QString::number(point.speed)), new QStandardItem(QString::number(point.dwell))});
    }
}

bool CPatrolTableEditModel::AppendPoint()
{
    if (!m_presets.isEmpty()) Append(m_newPoint);
    return !m_presets.isEmpty();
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
    for (int row = 0; row < rowCount(); ++row)
        path.points.push_back({index(row, Preset).data(KestGUIToolkit::NumberRole).toInt(),
            index(row, Speed).data().toInt(), index(row, StayTime).data().toInt(), {}});
    return path;
}

int CPatrolTableEditModel::Move(int row, int by)
{
    const int target = row + by;
    if (target < 0 || target >= rowCount()) return row;
    insertRow(target, takeRow(row));
    return target;
}

} // namespace KestPlayWindow
