/*
 * Keeps a table of a device's alarm outputs current and offers it to Qt views. ShowDevice binds
 * the model to one device and fills m_outputs from it; from then on the device's notices go
 * through m_notices to OnDeviceEvent, which inserts or removes rows. A wired row starts with an
 * unknown state, which callers fill in through the update methods. Find settles which row an
 * output belongs to.
 */
#include "ui/LiveView/LiveViewAlarmControlModel.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ScreenClass.h"
#include <QGuiApplication>
#include <QPalette>
#include <algorithm>
#include <map>

namespace KestPlayWindow {

CLiveViewAlarmControlModel::CLiveViewAlarmControlModel(QObject* parent)
    : QAbstractTableModel(parent), m_on(":/Tool/Images/VideoC/Tool/on_nor.svg"),
      m_off(":/Tool/Images/VideoC/Tool/off_nor.svg"),
      m_notices([this](const Notice& notice) { OnDeviceEvent(notice); }, [](const Notice&) { return false; })
{
}

// Unregisters from the device, which would otherwise keep a pointer to an observer that no longer
// exists.
CLiveViewAlarmControlModel::~CLiveViewAlarmControlModel() { Observe(nullptr); }

void CLiveViewAlarmControlModel::Observe(std::shared_ptr<kest7310::IDevice> device)
{
    if (m_device) m_device->UnregisterObserver(this);
    m_notices.Begin();
    m_device = std::move(device);
    if (m_device) m_device->RegisterObserver(this);
}

void CLiveViewAlarmControlModel::ShowDevice(const std::string& deviceID)
{
    // Observing starts before the outputs are read, so that an addition in between isn't missed.
    // The check for an existing row in OnDeviceEvent keeps it from appearing twice.
    Observe(m_host.createDeviceCopy(deviceID));
    std::vector<std::shared_ptr<kest7310::IAlarmOutput>> outputs;
    // Describe reads the address from m_device, so nothing is listed for an unknown device: the
    // reset then leaves an empty table.
    if (m_device) m_host.createAllAlarmOutputCopys(outputs, deviceID);
    beginResetModel();
    m_outputs.clear();
    for (const auto& output : outputs) m_outputs.push_back(Describe(*output));
    endResetModel();
}

AlarmOutput CLiveViewAlarmControlModel::Describe(const kest7310::IAlarmOutput& output) const
{
    return {AlarmOutput::Wired, output.GetID(), QString::fromStdString(output.GetName()),
        QString::fromStdString(m_device->GetIP())};
}

void CLiveViewAlarmControlModel::AddAlarmOutputItem(const AlarmOutput& output)
{
    beginInsertRows({}, rowCount(), rowCount());
    m_outputs.push_back(output);
    endInsertRows();
}

void CLiveViewAlarmControlModel::OnDeviceEvent(const Notice& notice)
{
    const int online = 0, added = 39, removed = 40;
    if (notice.event == online) return void(emit signalDeviceOnline(notice.deviceID));
    const auto output = m_host.createAlarmOutputCopy(notice.deviceID, notice.resourceText2, notice.resourceText1);
    // resourceText2 serves as the output's ID, as in the lookup above. A repeated notice changes
    // nothing: adding needs -1 here, removing needs a row that is there.
    const int row = Find({AlarmOutput::Wired, notice.resourceText2});
    if (notice.event == added && output && row < 0) {
        AddAlarmOutputItem(Describe(*output));
        emit outputAppeared();
    } else if (notice.event == removed && row >= 0) {
        beginRemoveRows({}, row, row);
        m_outputs.erase(m_outputs.begin() + row);
        endRemoveRows();
    }
}

int CLiveViewAlarmControlModel::Find(const AlarmOutput& output) const
{
    const auto found = std::find_if(m_outputs.begin(), m_outputs.end(), [&](const AlarmOutput& row) {
        // Siren and light are told by their kind alone, so a second row of either would never be
        // found. Wired ones go by ID, or by name and address if the sought one has no ID.
        if (row.kind != output.kind || row.kind != AlarmOutput::Wired) return row.kind == output.kind;
        return output.id.empty() ? row.name == output.name && row.address == output.address : row.id == output.id;
    });
    return found == m_outputs.end() ? -1 : int(found - m_outputs.begin());
}

QString CLiveViewAlarmControlModel::GetName(int row) const
{
    const QString& name = GetOutput(row).name;
    const auto count = [&](auto end) {
        return std::count_if(m_outputs.begin(), end, [&](const AlarmOutput& output) { return output.name == name; });
    };
    // Of three rows named Door the second gets "Door (2)", since the second count ends just behind
    // the row itself. Removing the first one renumbers the others.
    const bool isAlone = count(m_outputs.end()) == 1;
    return isAlone ? name : QString("%1 (%2)").arg(name).arg(count(m_outputs.begin() + row + 1));
}

void CLiveViewAlarmControlModel::UpdateAlarmOutputState(const AlarmOutput& output)
{
    const int row = Find(output);
    if (row < 0) return;
    m_outputs[size_t(row)].state = output.state;
    emit dataChanged(index(row, Operation), index(row, Operation));
}

void CLiveViewAlarmControlModel::UpdateWiredStates(const std::vector<AlarmOutput>& outputs)
{
    // Built once per call, so that many states don't each search the rows as Find would. emplace
    // keeps the first row for a key, which is also the one that Find returns.
    std::map<std::string, size_t> byID;
    std::map<std::pair<QString, QString>, size_t> byName; // and address; of several, the first one
    for (size_t row = 0; row < m_outputs.size(); ++row) {
        if (m_outputs[row].kind != AlarmOutput::Wired) continue;
        byID.emplace(m_outputs[row].id, row);
        byName.emplace(std::pair(m_outputs[row].name, m_outputs[row].address), row);
    }
    const auto update = [this](const auto& rows, const auto& key, AlarmOutput::State state) {
        const auto row = rows.find(key);
        if (row != rows.end()) m_outputs[row->second].state = state;
    };
    for (const AlarmOutput& output : outputs)
        if (output.id.empty()) update(byName, std::pair(output.name, output.address), output.state);
        else update(byID, output.id, output.state);
    // One signal covers the column from first to last row; without rows there is no valid index to
    // name.
    if (rowCount()) emit dataChanged(index(0, Operation), index(rowCount() - 1, Operation));
}

bool CLiveViewAlarmControlModel::AreStatesKnown() const
{
    // Siren and light count, too, and an empty table counts as known.
    return std::none_of(m_outputs.begin(), m_outputs.end(),
        [](const AlarmOutput& output) { return output.state == AlarmOutput::Unknown; });
}

int CLiveViewAlarmControlModel::rowCount(const QModelIndex& parent) const
{
    return parent.isValid() ? 0 : int(m_outputs.size());
}

int CLiveViewAlarmControlModel::columnCount(const QModelIndex&) const { return ColumnCount; }

QVariant CLiveViewAlarmControlModel::data(const QModelIndex& index, int role) const
{
    const AlarmOutput& output = GetOutput(index.row());
    if (index.column() == Address && role == Qt::ForegroundRole)
        return QGuiApplication::palette().brush(QPalette::PlaceholderText);
    if (index.column() != Operation) {
        const bool isShown = role == Qt::DisplayRole || role == Qt::ToolTipRole; // a long one is cut off
        return !isShown ? QVariant() : PlainText(index.column() == Name ? GetName(index.row()) : output.address);
    }
    // On is 0 in the enum, and an invalid QVariant converts to 0 as well. A reader of StateRole
    // must therefore check that the value is valid before taking 0 for on.
    const bool isOn = output.state == AlarmOutput::On, isKnown = output.state != AlarmOutput::Unknown;
    const QSize size = QSize(40, 20) * quorvex::SizeFactor();
    switch (role) {
    case KestGUIToolkit::RowKindRole: return output.kind;
    case KestGUIToolkit::OutputIDRole: return QString::fromStdString(output.id);
    case KestGUIToolkit::HandCursorRole: return isKnown;
    case KestGUIToolkit::StateRole: return isKnown ? output.state : QVariant();
    case KestGUIToolkit::RightPixmapRole: return isKnown ? (isOn ? m_on : m_off).pixmap(size) : QVariant();
    case Qt::ToolTipRole: return isKnown ? tr(isOn ? "Enable" : "Close") : QVariant();
    default: return {};
    }
}

QVariant CLiveViewAlarmControlModel::headerData(int section, Qt::Orientation, int role) const
{
    // In the order of Column: a new column needs its title at the same place.
    static const char* const titles[] = {"DeviceIO", "IPAddress", "Operation"};
    return role == Qt::DisplayRole ? tr(titles[section]) : QVariant();
}

} // namespace KestPlayWindow
