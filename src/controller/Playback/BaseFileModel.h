#pragma once
#include "KestGUIToolkit/TreeModels.h"

namespace KestPlayWindow {

// A list of what a search has found. Each table chooses its columns.
class CBaseFileModel : public KestGUIToolkit::CStandardItemModel {
    Q_OBJECT

public:
    enum Kind { // what a column tells
        CheckedIndex = 1,
        Index,
        Camera,
        TagName,
        Time,
        StartTime,
        EndTime,
        Size,
        Status,
        Edit,
        Remove,
        Location
    };
    enum Role {              // what items know beside their texts
        RowNumberRole = 396, // items of the first column
        SizeRole = 1256,     // items of CheckedIndex: bytes
        BeginRole = 1264     // items of Location: seconds since 1970
    };
    CBaseFileModel(const QList<Kind>& columns, QObject* parent);
    int FindColumn(uint kind) const;           // -1: there is no such column
    QModelIndex GetFirstCheckedIndex() const;  // invalid: no row is checked
    void SetIndexCheckable(bool bIsCheckable); // for tables with a column CheckedIndex

private:
    void OnUpdateIndex(); // counts the rows anew, from 1
};

} // namespace KestPlayWindow
