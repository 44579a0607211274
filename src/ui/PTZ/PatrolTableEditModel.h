#pragma once
#include "KestGUIToolkit/TreeModels.h"
#include "ui/PTZ/CameraPatrols.h"
#include "ui/PTZ/PatrolLimits.h"
#include "ui/PTZ/PresetStore.h"
#include <map>
#include <set>

namespace KestPlayWindow {

class CPatrolTableEditModel : public KestGUIToolkit::CStandardItemModel { // the points of a patrol that is edited
    Q_OBJECT

public:
    explicit CPatrolTableEditModel(QObject* parent);
    // Presets that may be set, and those of the patrol itself: what others have made of it stays.
    void SetChoices(const std::vector<PresetStruct>& presets, const PatrolLimits& limits, const CruisePathStruct& path);
    bool HasChoices() const { return m_newPoint.preset; } // for a new point
    void SetCruisePath(const CruisePathStruct& path);
    CruisePathStruct GetCruisePath() const;
    bool AppendPoint();        // with the first preset; false: none can be set
    int Move(int row, int by); // its new row; as before at the end

private:
    enum { Preset, Speed, StayTime, ColumnCount };
    QVariant data(const QModelIndex& index, int role) const override;
    void Append(const CruisePointStruct& point);

    int m_number = 0;               // of the patrol
    CruisePointStruct m_newPoint;   // its preset is one that is known to be set, if there is any; 0: there is none
    std::map<int, QString> m_names; // of the presets that are offered, by number
    std::set<int> m_unknown;        // of them, those that nobody has set, as far as one knows
    QStringList m_speeds, m_stayTimes;
};

} // namespace KestPlayWindow
