#include "Panelstore/LogicModel.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/PlainTip.h"
#include "Site/Doors.h"
#include "Site/Site.h"
#include <QMimeData>
#include <algorithm>
#include <unordered_set>

using namespace KestGUIToolkit;

namespace Panelstore {
namespace {

struct ElementItem : QStandardItem {
    explicit ElementItem(const kest7310::IElement* shown)
        : QStandardItem(ShortName(QString::fromStdString(shown->GetName()))), element(shown),
          camera(dynamic_cast<const kest7310::ICamera*>(shown))
    {
        setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsDragEnabled | Qt::ItemNeverHasChildren);
        const bool isMicrophone = element->GetType() == kest7310::AudioElement;
        setData(camera ? CameraNode : isMicrophone ? MicrophoneNode : TaskNode, NodeTypeRole);
        setData(QString::fromStdString(element->GetID()), ElementIDRole);
        if (camera) setData(QString::fromStdString(element->GetID()), CameraIDRole);
        setData(QString::fromStdString(element->GetDeviceID()), DeviceIDRole);
        ShowState();
    }
    void ShowState()
    {
        const int online = site::Site::Instance()->IsOnline(element->GetID()) && (!camera || camera->IsEnabled());
        if (data(SecondaryFilterRole) == online) return;
        setData({}, Qt::DecorationRole); // whatever it was marked with is over
        setData(online, SecondaryFilterRole);
    }

    const kest7310::IElement* const element;
    const kest7310::ICamera* const camera; // null: a microphone or a task
};

} // namespace

CAreaModel::CAreaModel(const std::string& groupID, const std::string& name, QObject* parent)
    : CStandardItemModel(parent)
{
    auto* group = new QStandardItem(ShortName(QString::fromStdString(name)));
    group->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsDragEnabled);
    group->setData(GroupNode, NodeTypeRole);
    group->setData(QString::fromStdString(groupID), GroupIDRole);
    appendRow(group);
}

std::string CAreaModel::GetID() const { return item(0)->data(GroupIDRole).toString().toStdString(); }

std::vector<kest7310::IElement*> CAreaModel::GetAllElements() const
{
    const auto cameras = site::Site::Instance()->Cameras(GetID());
    return {cameras.begin(), cameras.end()};
}

void CAreaModel::SetElements(const std::vector<kest7310::IElement*>& elements)
{
    QStandardItem* group = item(0);
    const std::unordered_set<const kest7310::IElement*> known(elements.begin(), elements.end());
    const auto elementOf = [&](int row) { return static_cast<ElementItem*>(group->child(row))->element; };
    const auto stays = [&](int row) { return known.count(elementOf(row)) > 0; };
    for (int row = group->rowCount() - 1; row >= 0; --row) {
        if (stays(row)) continue;
        const int last = row;
        while (row > 0 && !stays(row - 1)) --row;
        group->removeRows(row, last - row + 1);
    }

    std::unordered_set<const kest7310::IElement*> shown;
    for (int row = 0; row < group->rowCount(); ++row) shown.insert(elementOf(row));
    QList<QStandardItem*> added; // new ones follow those that were there
    for (const kest7310::IElement* element : elements)
        if (!shown.count(element)) added.append(new ElementItem(element));
    if (!added.isEmpty()) group->appendRows(added);

    m_checked = GetCheckCount(this, group->index(), NodeTypeRole, CameraNode);
    if (group->data(Qt::CheckStateRole).isValid()) ShowCheckState();
}

void CAreaModel::SetDoors(const std::vector<Door>& doors)
{
    QStandardItem* group = item(0);
    for (int row = group->rowCount() - 1; row >= 0; --row) {
        const QString id = group->child(row)->data(ElementIDRole).toString();
        if (std::none_of(doors.begin(), doors.end(), [&](const Door& door) { return door.id == id; }))
            group->removeRow(row);
    }
    for (size_t i = size_t(group->rowCount()); i < doors.size(); ++i) { // new ones follow
        auto* door = new QStandardItem(ShortName(doors[i].name));
        door->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemNeverHasChildren);
        door->setData(doors[i].id, ElementIDRole);
        door->setData(doors[i].deviceID, DeviceIDRole);
        door->setData(group->data(GroupIDRole), GroupIDRole);
        group->appendRow(door);
    }
}

bool CAreaModel::setData(const QModelIndex& index, const QVariant& value, int role)
{
    const bool checks = role == Qt::CheckStateRole && index.parent().isValid();
    if (checks) m_checked += int(value.toInt() != Qt::Unchecked) - int(index.data(role).toInt() != Qt::Unchecked);
    const bool done = CStandardItemModel::setData(index, value, role);
    if (checks) ShowCheckState();
    return done;
}

void CAreaModel::ShowCheckState()
{
    const bool all = m_checked == item(0)->rowCount();
    item(0)->setData(m_checked == 0 ? Qt::Unchecked : all ? Qt::Checked : Qt::PartiallyChecked, Qt::CheckStateRole);
}

static QIcon PublicIcon(const char* name)
{
    return QIcon(QString(":/publicIcon/Images/public/PublicIcon/%1.svg").arg(name));
}

CLogicModel::CLogicModel(const LogicNodeParam& param, std::shared_ptr<hubrix::CGroupManagerDeletage> groupManager,
    QObject* parent, const StruResouceOfElementParam&)
    : CCombination_Model(parent),
      m_showsCameras(param.options[LogicNodeParam::Cameras] && !param.options[LogicNodeParam::Doors]),
      m_showsMicrophones(param.options[LogicNodeParam::Microphones] && !param.options[LogicNodeParam::Doors]),
      m_showsTasks(param.options[LogicNodeParam::Tasks] && !param.options[LogicNodeParam::Doors]),
      m_showsDoors(param.options[LogicNodeParam::Doors]),
      m_groupManager(groupManager ? std::move(groupManager) : std::make_shared<hubrix::CGroupManagerDeletage>()),
      m_offline(PublicIcon("CameraOffline")), m_online(PublicIcon("Camera")), m_microphone(PublicIcon("Microphone")),
      m_task(PublicIcon("Task"))
{
    connect(this, &QAbstractItemModel::rowsInserted, this, &CLogicModel::OnRowsInserted);
    connect(this, &QAbstractItemModel::rowsAboutToBeRemoved, this, &CLogicModel::OnRowsAboutToBeRemoved);
    FollowSite();
    connect(site::Site::Instance(), &site::Site::changed, this, [this](const site::Change& change) {
        if (change.kind == site::Change::Added || change.kind == site::Change::Removed) FollowSite();
        if (change.kind == site::Change::StateChanged && m_showsCameras) ShowStates(change.id);
        if (m_showsDoors && (change.kind == site::Change::PartAdded || change.kind == site::Change::PartRemoved))
            FollowSite();
    });
}

void CLogicModel::FollowSite()
{
    const std::vector<site::Group> groups = site::Site::Instance()->Groups();
    for (QStandardItemModel* model : GetAllModels()) {
        const std::string id = static_cast<CAreaModel*>(model)->GetID();
        if (std::any_of(groups.begin(), groups.end(), [&](const site::Group& group) { return group.id == id; }))
            continue;
        m_areas.erase(id);
        RemoveModel(model);
        delete model;
    }
    const std::vector<site::DoorPlace> doors = m_showsDoors ? site::FindDoors() : std::vector<site::DoorPlace>();
    for (const site::Group& group : groups) {
        CAreaModel*& area = m_areas[group.id];
        const bool isNew = !area;
        if (isNew) area = new CAreaModel(group.id, group.name, this);
        std::vector<kest7310::IElement*> elements;
        const auto add = [&](const auto& more) { elements.insert(elements.end(), more.begin(), more.end()); };
        if (m_showsCameras) add(site::Site::Instance()->Cameras(group.id));
        if (m_showsMicrophones) add(site::Site::Instance()->Elements(kest7310::AudioElement, group.id));
        for (const auto type : {kest7310::TaskElement, kest7310::AnalyzeChannelElement})
            if (m_showsTasks) add(site::Site::Instance()->Elements(type, group.id));
        if (!m_showsDoors) area->SetElements(elements);
        std::vector<CAreaModel::Door> offered;
        for (const auto& [deviceID, door] : doors)
            if (door.groupID == group.id)
                offered.push_back({QString::fromStdString(door.id), QString::fromStdString(door.name),
                    QString::fromStdString(deviceID)});
        if (m_showsDoors) area->SetDoors(offered);
        if (isNew) AddModel(area);
    }
}

void CLogicModel::ShowStates(const std::string& id)
{
    const auto element = m_elements.find(id);
    if (element != m_elements.end()) static_cast<ElementItem*>(element->second)->ShowState();
    else // a device's
        for (const auto& each : m_elements) static_cast<ElementItem*>(each.second)->ShowState();
}

void CLogicModel::OnRowsInserted(const QModelIndex& parent, int first, int last)
{
    for (int row = first; row <= last; ++row) {
        const QModelIndex index = this->index(row, 0, parent);
        if (parent.isValid()) m_elements[index.data(ElementIDRole).toString().toStdString()] = Item(index);
        else OnRowsInserted(index, 0, rowCount(index) - 1);
    }
}

void CLogicModel::OnRowsAboutToBeRemoved(const QModelIndex& parent, int first, int last)
{
    for (int row = first; row <= last; ++row) {
        const QModelIndex index = this->index(row, 0, parent);
        if (parent.isValid()) m_elements.erase(index.data(ElementIDRole).toString().toStdString());
        else OnRowsAboutToBeRemoved(index, 0, rowCount(index) - 1);
    }
}

CAreaModel* CLogicModel::FindAreaModelByAreaID(const std::string& groupID) const
{
    const auto area = m_areas.find(groupID);
    return area == m_areas.end() ? nullptr : area->second;
}

std::vector<kest7310::IElement*> CLogicModel::GetAllElements() const
{
    std::vector<kest7310::IElement*> elements;
    for (const QStandardItemModel* model : GetAllModels()) {
        const auto ofGroup = static_cast<const CAreaModel*>(model)->GetAllElements();
        elements.insert(elements.end(), ofGroup.begin(), ofGroup.end());
    }
    return elements;
}

QModelIndex CLogicModel::GetElementIndexByElementID(const std::string& elementID) const
{
    const auto element = m_elements.find(elementID);
    return element == m_elements.end() ? QModelIndex() : IndexOf(element->second);
}

kest7310::IElement* CLogicModel::FindElementByElementID(const std::string& elementID) const
{
    return m_groupManager->FindElement(elementID);
}

kest7310::IElement* CLogicModel::FindElementByElementIndex(const QModelIndex& index) const
{
    return FindElementByElementID(index.data(ElementIDRole).toString().toStdString());
}

QVariant CLogicModel::data(const QModelIndex& index, int role) const
{
    const QVariant value = CCombination_Model::data(index, role);
    if (role != Qt::DecorationRole || value.isValid()) return value;
    const QVariant online = CCombination_Model::data(index, SecondaryFilterRole);
    const QVariant kind = CCombination_Model::data(index, NodeTypeRole);
    if (kind == MicrophoneNode && online.toBool()) return m_microphone;
    if (kind == TaskNode && online.toBool()) return m_task;
    return online.isValid() ? QVariant(online.toBool() ? m_online : m_offline) : value;
}

QMimeData* CLogicModel::mimeData(const QModelIndexList& rows) const
{
    if (rows.isEmpty()) return nullptr;
    const QModelIndex row = rows.first(), group = row.parent().isValid() ? row.parent() : row;
    auto* dragged = new QMimeData;
    dragged->setProperty("GroupGUID", group.data(GroupIDRole));
    dragged->setProperty("CameraGUID", row == group ? QString("") : row.data(ElementIDRole));
    return dragged;
}

CIDeviceManagerModel::CIDeviceManagerModel(
    const VideoDeviceNodeParam&, std::shared_ptr<hubrix::CDeviceManagerDelegate>, QObject* parent, QWidget*)
    : CStandardItemModel(parent)
{
    for (const site::Device& device : site::Site::Instance()->Devices()) {
        auto* row = new QStandardItem(ShortName(QString::fromStdString(device.name)));
        row->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable);
        row->setData(DeviceNode, NodeTypeRole);
        row->setData(QString::fromStdString(device.id), DeviceIDRole);
        appendRow(row);
    }
}

} // namespace Panelstore
