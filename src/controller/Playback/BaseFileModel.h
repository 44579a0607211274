#pragma once
#include "KestGUIToolkit/TreeModels.h"

namespace KestPlayWindow {

// A list of what a search has found. Each table chooses its columns.
class CBaseFileModel : public KestGUIToolkit::CStandardItemModel {
    Q_OBJECT

public:
    enum Kind { // of a column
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
    enum Role {              // of items
        RowNumberRole = 396, // first column
        SizeRole = 1256,     // CheckedIndex: bytes
        BeginRole = 1264     // Location: seconds since 1970
    };
    CBaseFileModel(const QList<Kind>& columns, QObject* parent);
    int FindColumn(uint kind) const;           // -1: it has none
    QModelIndex GetFirstCheckedIndex() const;  // invalid: none is checked
    void SetIndexCheckable(bool bIsCheckable); // of tables with a CheckedIndex

private:
    void OnUpdateIndex(); // rows are counted from 1
};

} // namespace KestPlayWindow
