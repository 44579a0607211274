#pragma once
#include "Quorvex/CameraTree/QuorixCameraModel.h"
#include "Quorvex/Setup/AttributeConfigInfo.h"
#include <functional>

namespace quorvex {

// The groups and cameras with check boxes, from which the user chooses whose alarms are shown; a group's box stands
// for its cameras.
class CCameraConfigModel : public CQuorixCameraModel {
    Q_OBJECT

public:
    static constexpr int limit = 100; // of checked cameras

    explicit CCameraConfigModel(QObject* parent);
    QVariant data(const QModelIndex& index, int role = Qt::DisplayRole) const override;

    int FreePlaces() const; // for further checked cameras
    int CameraCount() const;
    void SetCheckState(const QModelIndex& index, int state); // by the user: Qt::Checked or Qt::Unchecked
    void CheckAll(bool checked);                             // or as many as may be checked
    bool GetCheckedCameras(std::vector<QuorletCameraInfo>& cameras, const QModelIndex& parent) const;
    bool SetCheckedCameras(const std::vector<QuorletCameraInfo>& cameras, const QModelIndex& parent); // and no others

signals:
    void Chosen(); // by the user

private:
    // Those of its groups, too, until the visitor returns false.
    bool VisitCameras(const QModelIndex& parent, const std::function<bool(const QModelIndex& row)>& visit) const;
    void Check(const QModelIndex& index, bool checked, int& freePlaces);
};

} // namespace quorvex
