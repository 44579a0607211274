// The site as lists and trees show it: groups with their elements, and devices. Both follow what happens on the site.
#pragma once
#include "Hubrix/Hubrix.h"
#include "KestGUIToolkit/TreeModels.h"
#include <QIcon>
#include <array>
#include <memory>
#include <set>
#include <unordered_map>

class QWidget;

namespace Panelstore {

struct LogicNodeParam {
    bool flag1 = false, flag2 = true; // without effect
    QString filter;                   // without effect
    // What groups have rows for. Doors that cameras can be linked to are shown without anything else. Other options are
    // without effect.
    enum Rows { Cameras = 1, Microphones, Doors, Tasks };
    std::array<bool, 21> options{};
};
struct StruResouceOfElementParam {};

class CAreaModel : public KestGUIToolkit::CStandardItemModel { // one group: its row, with its elements below
    Q_OBJECT

public:
    CAreaModel(const std::string& groupID, const std::string& name, QObject* parent);
    std::string GetID() const;
    std::vector<kest7310::IElement*> GetAllElements() const;            // also elements without a row
    void SetElements(const std::vector<kest7310::IElement*>& elements); // elements that stay keep their rows
    struct Door {
        QString id, name, deviceID;
    };
    void SetDoors(const std::vector<Door>& doors); // doors that stay keep their rows
    bool setData(const QModelIndex& index, const QVariant& value, int role = Qt::EditRole) override;

private:
    void ShowCheckState();

    int m_checked = 0; // number of checked elements, which decides on the group's check state
};

class CLogicModel : public KestGUIToolkit::CCombination_Model { // all groups
    Q_OBJECT

public:
    CLogicModel(const LogicNodeParam& param,
        std::shared_ptr<hubrix::CGroupManagerDeletage> groupManager, // null: the model makes one
        QObject* parent, const StruResouceOfElementParam& resource);
    CAreaModel* FindAreaModelByAreaID(const std::string& groupID) const;            // null when unknown
    std::vector<kest7310::IElement*> GetAllElements() const;                        // in the order of the rows
    QModelIndex GetElementIndexByElementID(const std::string& elementID) const;     // invalid when it has no row
    kest7310::IElement* FindElementByElementID(const std::string& elementID) const; // null when unknown
    kest7310::IElement* FindElementByElementIndex(const QModelIndex& index) const;
    QVariant data(const QModelIndex& index, int role = Qt::DisplayRole) const override;
    Qt::ItemFlags flags(const QModelIndex& index) const override;
    // The properties "GroupGUID" and "CameraGUID" tell what is dragged; CameraGUID is empty for a whole group.
    QMimeData* mimeData(const QModelIndexList& rows) const override;

public slots:
    void OnRowsAboutToBeRemoved(const QModelIndex& parent, int first, int last); // forgets the elements of these rows

private:
    void OnRowsInserted(const QModelIndex& parent, int first, int last);
    void FollowAll();
    void Follow(const std::set<std::string>& changed); // groups
    std::vector<kest7310::IElement*> FindElements(const std::string& groupID) const;
    void ShowStates(const std::string& id); // id: an element, or a device with all its elements

    const bool m_showsCameras, m_showsMicrophones, m_showsTasks, m_showsDoors;
    const std::shared_ptr<hubrix::CGroupManagerDeletage> m_groupManager;
    const QIcon m_locked, m_offline, m_online, m_dome, m_microphone, m_task;
    std::unordered_map<std::string, CAreaModel*> m_areas;       // by group
    std::unordered_map<std::string, QStandardItem*> m_elements; // by identifier
};

struct VideoDeviceNodeParam {
    bool flag1 = true;
    std::vector<uint32_t> categories;
    bool flag2 = true;
    uint32_t option = 0;
    std::array<bool, 12> options{}; // without effect, as all members: every device is shown
};

class CIDeviceManagerModel : public KestGUIToolkit::CStandardItemModel { // the site's devices, as they were at first
    Q_OBJECT

public:
    CIDeviceManagerModel(const VideoDeviceNodeParam& param, std::shared_ptr<hubrix::CDeviceManagerDelegate> delegate,
        QObject* parent, QWidget* parentWidget);
};

} // namespace Panelstore
