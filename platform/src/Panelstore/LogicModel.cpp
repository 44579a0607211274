/*
 * Builds the tree that lists a site's groups with their cameras, microphones and tasks, or with
 * their doors, and a plain list of devices. CLogicModel keeps one CAreaModel per group and joins
 * them into one tree. Site changes arrive as signals and end in Follow, which drops, creates or
 * refills the area models concerned. The row signals of the joined tree in turn maintain
 * m_elements, from element ID to item, which state updates and index lookups go by.
 */
#include "Panelstore/LogicModel.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/PlainTip.h"
#include "Site/Dome.h"
#include "Site/Doors.h"
#include "Site/Site.h"
#include <QMimeData>
#include <QSet>
#include <map>
#include <unordered_set>

using namespace KestGUIToolkit;

namespace Panelstore {
namespace {

// Holds a plain pointer and owns nothing. The element must outlive its row, because IDOf asks it
// for its ID even while the row is being removed.
struct ElementItem : QStandardItem { // tells what a row is without storing it: sites have tens of thousands
    // AsElement casts on the strength of this number alone, so no other item class in these models
    // may use it.
    enum { Type = QStandardItem::UserType };
    // IsOnline() already reads element and camera here, so both must stay declared before
    // m_isOnline: members are initialised in the order of declaration.
    explicit ElementItem(const kest7310::IElement* shown)
        : element(shown),
          camera(shown->GetType() == kest7310::CameraElement ? static_cast<const kest7310::ICamera*>(shown) : nullptr),
          m_isOnline(IsOnline())
    {
    }
    int type() const override { return Type; }
    QVariant data(int role) const override
    {
        switch (role) {
        case Qt::DisplayRole:
        case Qt::EditRole:
            if (m_name.isNull()) m_name = ShortName(QString::fromStdString(element->GetName()));
            return m_name;
        case NodeTypeRole:
            // What is neither camera nor microphone counts as a task, including the analyze
            // channels that FindElements adds.
            return camera ? CameraNode : element->GetType() == kest7310::AudioElement ? MicrophoneNode : TaskNode;
        case ElementIDRole: return QString::fromStdString(element->GetID());
        case CameraIDRole: return camera ? QString::fromStdString(element->GetID()) : QVariant();
        case DeviceIDRole: return QString::fromStdString(element->GetDeviceID());
        // Gives the remembered state, not the current one, so that what views read changes only
        // together with the signal from ShowState.
        case SecondaryFilterRole: return int(m_isOnline);
        default: return QStandardItem::data(role);
        }
    }
    // Compares the remembered state with the current one and tells the views only if they differ,
    // so needless calls cost no repaint.
    void ShowState()
    {
        if (m_isOnline == IsOnline()) return;
        // Flipped before any signal goes out, since listeners read the state back through data().
        m_isOnline = !m_isOnline;
        // A stored decoration takes precedence over the online and offline pictures in
        // CLogicModel::data, so it must go for the new state to be seen.
        if (data(Qt::DecorationRole).isValid()) setData({}, Qt::DecorationRole); // what it was marked with is over
        emitDataChanged();
    }

    const kest7310::IElement* const element;
    const kest7310::ICamera* const camera; // null: a microphone or a task

private:
    bool IsOnline() const
    {
        // A camera that is connected but disabled counts as offline.
        return camera ? camera->IsOnline() && camera->IsEnabled() : site::Site::Instance()->IsOnline(element->GetID());
    }

    mutable QString m_name; // as soon as anybody reads it
    bool m_isOnline;
};

const ElementItem* AsElement(const QStandardItem* row) // null: a door, or from somebody else's model
{
    return row && row->type() == ElementItem::Type ? static_cast<const ElementItem*>(row) : nullptr;
}

// The row must not be null: AsElement would bear it, but the fallback for doors reads from it.
std::string IDOf(const QStandardItem* row)
{
    const ElementItem* item = AsElement(row);
    return item ? item->element->GetID() : row->data(ElementIDRole).toString().toStdString();
}

// Walks from the end, so that a removal never shifts rows still to be looked at, and takes each
// run of unwanted rows in one call, which means one signal. With rows A, x, y, B and only A and B
// staying, it meets y at 2, goes back to x at 1, removes two rows from 1 and goes on with A at 0.
template <class Stays> void RemoveOthers(QStandardItem* group, const Stays& stays) // neighbours go together
{
    for (int row = group->rowCount() - 1; row >= 0; --row) {
        if (stays(group->child(row))) continue;
        const int last = row;
        while (row > 0 && !stays(group->child(row - 1))) --row;
        group->removeRows(row, last - row + 1);
    }
}

} // namespace

// The model has exactly one top row, the group, and the other methods rely on item(0) being there.
// The row is also the only place here where the group's ID is kept.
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

// Asks the site for the group's cameras and does not look at the rows, so the result is
// independent of what the tree shows.
std::vector<kest7310::IElement*> CAreaModel::GetAllElements() const
{
    const auto cameras = site::Site::Instance()->Cameras(GetID());
    return {cameras.begin(), cameras.end()};
}

// Brings the rows in line with the list but keeps the items that stay, and with them their check
// marks. The order of the list counts only for new rows: A, B, C with the list C, D, A becomes A,
// C, D.
void CAreaModel::SetElements(const std::vector<kest7310::IElement*>& elements)
{
    QStandardItem* group = item(0);
    // The cast is unchecked: a group filled by SetElements must hold nothing but ElementItems.
    // Follow sees to it by choosing between SetElements and SetDoors with m_showsDoors.
    const auto elementOf = [](const QStandardItem* row) { return static_cast<const ElementItem*>(row)->element; };
    std::unordered_set<const kest7310::IElement*> shown;
    if (group->rowCount()) {
        const std::unordered_set<const kest7310::IElement*> known(elements.begin(), elements.end());
        RemoveOthers(group, [&](const QStandardItem* row) { return known.count(elementOf(row)) > 0; });
        for (int row = 0; row < group->rowCount(); ++row) shown.insert(elementOf(group->child(row)));
    }
    QList<QStandardItem*> added; // new ones follow those that were there
    // The list must name each element once, as shown is not extended in this loop.
    for (const kest7310::IElement* element : elements)
        if (!shown.count(element)) added.append(new ElementItem(element));
    // One call for all new rows gives one rowsInserted signal instead of one for each.
    if (!added.isEmpty()) group->appendRows(added);

    // Writing a check state now would give the group a check box that it did not have.
    if (!group->data(Qt::CheckStateRole).isValid()) return; // nothing was ever checked
    // Counted anew, because rows that were removed above may have been checked and did not pass
    // through setData.
    m_checked = GetCheckCount(this, group->index(), NodeTypeRole, CameraNode);
    ShowCheckState();
}

void CAreaModel::SetDoors(const std::vector<Door>& doors)
{
    QStandardItem* group = item(0);
    QSet<QString> known;
    for (const Door& door : doors) known.insert(door.id);
    // Doors are plain items without a pointer to compare, so they are matched by their ID.
    RemoveOthers(group, [&](const QStandardItem* row) { return known.contains(row->data(ElementIDRole).toString()); });

    QList<QStandardItem*> added;
    for (size_t i = size_t(group->rowCount()); i < doors.size(); ++i) { // new ones follow
        auto* door = new QStandardItem(ShortName(doors[i].name));
        door->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemNeverHasChildren);
        door->setData(doors[i].id, ElementIDRole);
        door->setData(doors[i].deviceID, DeviceIDRole);
        // Repeated on each door, so that a door row can name its group without its parent.
        door->setData(group->data(GroupIDRole), GroupIDRole);
        added.append(door);
    }
    if (!added.isEmpty()) group->appendRows(added);
}

// Keeps m_checked up to date without counting all rows at each click. Only rows below the group
// count: Unchecked to Checked gives 1 - 0 = 1, Checked to Checked gives 0, and anything but
// Unchecked counts as checked.
bool CAreaModel::setData(const QModelIndex& index, const QVariant& value, int role)
{
    const bool checks = role == Qt::CheckStateRole && index.parent().isValid();
    // Must come before the base class writes, since it needs the old value.
    if (checks) m_checked += int(value.toInt() != Qt::Unchecked) - int(index.data(role).toInt() != Qt::Unchecked);
    const bool done = CStandardItemModel::setData(index, value, role);
    if (checks) ShowCheckState();
    return done;
}

// Derives the group's mark from the count: of 5 rows, 0 checked gives Unchecked, 3
// PartiallyChecked and 5 Checked. Zero is tested first, so an empty group is Unchecked although 0
// of 0 would also be all. It writes through the item, not the model's setData, and so does not
// come back here.
void CAreaModel::ShowCheckState()
{
    const bool all = m_checked == item(0)->rowCount();
    item(0)->setData(m_checked == 0 ? Qt::Unchecked : all ? Qt::Checked : Qt::PartiallyChecked, Qt::CheckStateRole);
}

static QIcon PublicIcon(const char* name)
{
    return QIcon(QString(":/publicIcon/Images/public/PublicIcon/%1.svg").arg(name));
}

// Doors exclude all other kinds: with that option set, the other three flags are false. If no
// group manager is passed, one is made, so FindElementByElementID always has one to ask.
CLogicModel::CLogicModel(const LogicNodeParam& param, std::shared_ptr<hubrix::CGroupManagerDeletage> groupManager,
    QObject* parent, const StruResouceOfElementParam&)
    : CCombination_Model(parent),
      m_showsCameras(param.options[LogicNodeParam::Cameras] && !param.options[LogicNodeParam::Doors]),
      m_showsMicrophones(param.options[LogicNodeParam::Microphones] && !param.options[LogicNodeParam::Doors]),
      m_showsTasks(param.options[LogicNodeParam::Tasks] && !param.options[LogicNodeParam::Doors]),
      m_showsDoors(param.options[LogicNodeParam::Doors]),
      m_groupManager(groupManager ? std::move(groupManager) : std::make_shared<hubrix::CGroupManagerDeletage>()),
      m_locked(PublicIcon("CameraLocked")), m_offline(PublicIcon("CameraOffline")), m_online(PublicIcon("Camera")),
      m_dome(PublicIcon("Dome")), m_microphone(PublicIcon("Microphone")), m_task(PublicIcon("Task"))
{
    // Both connections must precede FollowAll, or the first rows would be missing from m_elements.
    connect(this, &QAbstractItemModel::rowsInserted, this, &CLogicModel::OnRowsInserted);
    connect(this, &QAbstractItemModel::rowsAboutToBeRemoved, this, &CLogicModel::OnRowsAboutToBeRemoved);
    FollowAll();
    connect(site::Site::Instance(), &site::Site::changed, this, [this](const site::Change& change) {
        if (change.kind == site::Change::Added || change.kind == site::Change::Removed) Follow(change.groups);
        if (change.kind == site::Change::StateChanged && m_showsCameras) ShowStates(change.id);
        if (m_showsDoors && (change.kind == site::Change::PartAdded || change.kind == site::Change::PartRemoved))
            FollowAll();
    });
}

// Names only groups that exist now, so it refreshes and adds but does not find groups that have
// vanished. Those go when a change names them.
void CLogicModel::FollowAll()
{
    std::set<std::string> groups;
    for (const site::Group& group : site::Site::Instance()->Groups()) groups.insert(group.id);
    Follow(groups);
}

// Splits the IDs into groups that the site still has and groups that are gone. With g1 and g2
// changed and only g1 and g3 on the site, g1 is refilled, g2 is removed and g3 is left alone.
void CLogicModel::Follow(const std::set<std::string>& changed)
{
    std::vector<site::Group> groups;
    std::set<std::string> gone = changed;
    for (site::Group& group : site::Site::Instance()->Groups())
        if (gone.erase(group.id)) groups.push_back(std::move(group));
    for (const std::string& id : gone) {
        const auto area = m_areas.find(id);
        if (area == m_areas.end()) continue;
        CAreaModel* model = area->second;
        // Taken out of the map first, so that nobody who reacts to the removal finds the model
        // there. It is deleted last, because OnRowsAboutToBeRemoved still reads its items.
        m_areas.erase(area);
        RemoveModel(model);
        delete model;
    }

    std::map<std::string, std::vector<CAreaModel::Door>> doors; // by group
    if (m_showsDoors)
        for (const auto& [deviceID, door] : site::FindDoors())
            doors[door.groupID].push_back(
                {QString::fromStdString(door.id), QString::fromStdString(door.name), QString::fromStdString(deviceID)});
    for (const site::Group& group : groups) {
        // A reference into the map: an unknown group gets a null entry here, which the new model
        // then fills.
        CAreaModel*& area = m_areas[group.id];
        const bool isNew = !area;
        if (isNew) area = new CAreaModel(group.id, group.name, this);
        // A group without doors gets an empty list from the map, which clears its rows.
        if (m_showsDoors) area->SetDoors(doors[group.id]);
        else area->SetElements(FindElements(group.id));
        // Joined only after it is filled, so a new group arrives as one row that already has its
        // children.
        if (isNew) AddModel(area);
    }
}

// The order of the pairs is the order in which new rows appear within a group. Analyze channels
// are shown and hidden together with tasks.
std::vector<kest7310::IElement*> CLogicModel::FindElements(const std::string& groupID) const
{
    std::vector<kest7310::IElement*> elements;
    for (const auto& [type, isShown] :
        {std::pair(kest7310::CameraElement, m_showsCameras), std::pair(kest7310::AudioElement, m_showsMicrophones),
            std::pair(kest7310::TaskElement, m_showsTasks), std::pair(kest7310::AnalyzeChannelElement, m_showsTasks)}) {
        if (!isShown) continue;
        const auto more = site::Site::Instance()->Elements(type, groupID);
        elements.insert(elements.end(), more.begin(), more.end());
    }
    return elements;
}

// The ID may be that of an element or of something that has elements, so both are tried. IDs
// without a row are passed over.
void CLogicModel::ShowStates(const std::string& id)
{
    const auto show = [this](const std::string& elementID) {
        const auto element = m_elements.find(elementID);
        if (element == m_elements.end()) return;
        // Doors and foreign rows are in the map, too, and have no state to show. AsElement would
        // not do, as it gives a const item.
        if (auto* item = dynamic_cast<ElementItem*>(element->second)) item->ShowState();
    };
    show(id);
    for (const kest7310::IElement* element : site::Site::Instance()->ElementsOf(id)) show(element->GetID());
}

// Under a valid parent the rows are elements or doors; at the top they are whole groups, whose
// children are not announced separately and must be gone through here. If an ID comes twice, the
// later row wins.
void CLogicModel::OnRowsInserted(const QModelIndex& parent, int first, int last)
{
    for (int row = first; row <= last; ++row) {
        QStandardItem* item = Item(index(row, 0, parent));
        if (parent.isValid()) m_elements[IDOf(item)] = item;
        else
            for (int i = 0; i < item->rowCount(); ++i) m_elements[IDOf(item->child(i))] = item->child(i);
    }
}

// Works before the removal, while the items can still be asked for their IDs.
void CLogicModel::OnRowsAboutToBeRemoved(const QModelIndex& parent, int first, int last)
{
    const auto forget = [this](const QStandardItem* item) {
        const auto element = m_elements.find(IDOf(item));
        const bool isHere =
            element != m_elements.end() && element->second == item; // else it has moved to another group
        if (isHere) m_elements.erase(element);
    };
    for (int row = first; row <= last; ++row) {
        const QStandardItem* item = Item(index(row, 0, parent));
        if (parent.isValid()) forget(item);
        else
            for (int i = 0; i < item->rowCount(); ++i) forget(item->child(i));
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
        // Holds only as long as each joined model is a CAreaModel, as those from Follow are.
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

// Element rows get their flags here instead of storing them in each item. Groups and doors keep
// those set when they were made.
Qt::ItemFlags CLogicModel::flags(const QModelIndex& index) const
{
    return AsElement(Item(index))
        ? Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsDragEnabled | Qt::ItemNeverHasChildren
        : CCombination_Model::flags(index);
}

enum PictureRight { LiveView = 1, RemotePlayback = 5 };
static bool MaySee(const kest7310::ICamera& camera, PictureRight right)
{
    const int preview = 2;
    return site::Site::Instance()->HasRight(preview, right, camera.GetID());
}

// Chooses picture and tool tip when they are asked for, so a changed right shows at the next
// repaint. The lock comes before even a stored decoration, but only if both rights are missing: a
// camera with playback alone has the tool tip and its normal picture.
QVariant CLogicModel::data(const QModelIndex& index, int role) const
{
    const QVariant value = CCombination_Model::data(index, role);
    if (role != Qt::DecorationRole && role != Qt::ToolTipRole) return value;
    const ElementItem* item = AsElement(Item(index));
    if (item && item->camera && !MaySee(*item->camera, LiveView)) {
        if (role == Qt::ToolTipRole) return tr("NoRightToSeeThisCamera");
        if (!MaySee(*item->camera, RemotePlayback)) return m_locked;
    }
    if (role == Qt::ToolTipRole || value.isValid()) return value;
    // Read through the base class, as only the stored value is wanted.
    const QVariant online = CCombination_Model::data(index, SecondaryFilterRole);
    const QVariant kind = CCombination_Model::data(index, NodeTypeRole);
    if (kind == MicrophoneNode && online.toBool()) return m_microphone;
    if (kind == TaskNode && online.toBool()) return m_task;
    if (item && item->camera && online.toBool() && site::Turns(item->camera->GetID())) return m_dome;
    // Offline microphones, tasks and domes end here, too, with the common offline picture. Rows
    // without an online state, such as groups and doors, get no picture.
    return online.isValid() ? QVariant(online.toBool() ? m_online : m_offline) : value;
}

// Only the first row is dragged. For a group the camera's property is set but empty, which tells
// it from a row inside a group. Both are properties of the object, not data formats, so only a
// receiver in the same process can read them.
QMimeData* CLogicModel::mimeData(const QModelIndexList& rows) const
{
    if (rows.isEmpty()) return nullptr;
    const QModelIndex row = rows.first(), group = row.parent().isValid() ? row.parent() : row;
    auto* dragged = new QMimeData;
    dragged->setProperty("GroupGUID", group.data(GroupIDRole));
    dragged->setProperty("CameraGUID", row == group ? QString("") : row.data(ElementIDRole));
    return dragged;
}

// Lists the devices known at construction; nothing here follows later changes.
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
