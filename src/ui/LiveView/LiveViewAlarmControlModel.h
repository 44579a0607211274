// The alarm outputs of a device, and its own siren and light, as rows: name, address, state. They follow the device.
#pragma once
#include "Hubrix/Hubrix.h"
#include "PlayWindow/NoticeBridge.h"
#include <QAbstractTableModel>
#include <QIcon>

namespace KestPlayWindow {

struct AlarmOutput {
    enum Kind { Wired, AudibleWarning, Light };
    enum State { On, Off, Unknown };
    Kind kind = Wired;
    std::string id; // of a wired one; some devices tell none
    QString name = {}, address = {};
    State state = Unknown;
};

class CLiveViewAlarmControlModel : public QAbstractTableModel, private kest7310::IAbstractDeviceObserver {
    Q_OBJECT

public:
    enum Column { Name, Address, Operation, ColumnCount };

    explicit CLiveViewAlarmControlModel(QObject* parent);
    ~CLiveViewAlarmControlModel() override;
    void ShowDevice(const std::string& deviceID); // the outputs that are wired to it, in place of all rows
    void AddAlarmOutputItem(const AlarmOutput& output);
    void UpdateAlarmOutputState(const AlarmOutput& output);          // of the row that it has, if any
    void UpdateWiredStates(const std::vector<AlarmOutput>& outputs); // of all these rows at once
    const AlarmOutput& GetOutput(int row) const { return m_outputs[size_t(row)]; }
    bool AreStatesKnown() const;

    int rowCount(const QModelIndex& parent = {}) const override;
    int columnCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role = Qt::DisplayRole) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role = Qt::DisplayRole) const override;

signals:
    void outputAppeared(); // its state is to be read
    void signalDeviceOnline(const std::string& strDeviceGUID);

private:
    using Notice = kest7310::IAbstractDeviceObserver::Param;
    void UpdateDevice(const Notice& notice) override { m_notices.Post(notice); }
    void OnDeviceEvent(const Notice& notice);
    void Observe(std::shared_ptr<kest7310::IDevice> device);
    AlarmOutput Describe(const kest7310::IAlarmOutput& output) const;
    int Find(const AlarmOutput& output) const; // -1: it has no row
    QString GetName(int row) const;            // equal ones are counted

    const QIcon m_on, m_off;
    hubrix::CDeviceManagerDelegate m_host;
    std::shared_ptr<kest7310::IDevice> m_device; // null when unknown
    NoticeBridge<Notice> m_notices;
    std::vector<AlarmOutput> m_outputs;
};

} // namespace KestPlayWindow
