#pragma once
#include "KestGUIToolkit/MultiPairData.h"
#include "KestGUIToolkit/TreeModels.h"
#include "ui/PTZ/CameraPatrols.h"
#include "ui/PTZ/PatrolLimits.h"
#include "ui/PTZ/PresetStore.h"

namespace KestPlayWindow {

class CPatrolTableEditModel : public KestGUIToolkit::CStandardItemModel { // the points of a patrol that is edited
    Q_OBJECT

public:
    explicit CPatrolTableEditModel(QObject* parent);
    void SetChoices(const std::vector<PresetStruct>& presets, const PatrolLimits& limits);
    void SetCruisePath(const CruisePathStruct& path); // without points whose preset is not among the choices
    CruisePathStruct GetCruisePath() const;
    bool AppendPoint();        // with the first preset; false: there is none
    int Move(int row, int by); // its new row; as before at the end

private:
    enum { Preset, Speed, StayTime, ColumnCount };
    QVariant data(const QModelIndex& index, int role) const override;
    void Append(const CruisePointStruct& point);

    int m_number = 0; // of the patrol
    CruisePointStruct m_newPoint;
    QList<KestGUIToolkit::CMultiPairData> m_presets;
    QStringList m_speeds, m_stayTimes;
};

} // namespace KestPlayWindow
