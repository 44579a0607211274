#pragma once

namespace KestGUIToolkit {

enum CItemDataRole : int { // what the host's models tell of a row, beside Qt's own roles
    TextRole = 0,
    RowKindRole = 256,
    CheckLimitRole = 365,  // header: most cameras that can be checked
    ChoicesRole = 366,     // what the cell can be set to
    NumberRole = 368,      // the number of what the cell names
    CheckableRole = 386,   // header: the column has a check state
    KeywordsRole = 407,    // header: what is searched for, a list of texts; none when nothing is
    RightPixmapRole = 436, // elements, devices and tables: the button at the right
    GroupPixmapRole = 437, // groups: the button at the right; tables: the second button from the right
    ThirdPixmapRole = 438,
    RightPixmapTipRole = 466, // hint of the button of RightPixmapRole
    GroupPixmapTipRole = 467,
    ThirdPixmapTipRole = 468,
    HandCursorRole = 476, // the pointer is a hand: a click acts
    NodeTypeRole = 657,   // a NodeType
    GroupIDRole = 659,
    ElementIDRole = 662,
    CameraIDRole = 667,
    DeviceIDRole = 706,        // the device of an element
    OutputIDRole = 733,        // identifier of an alarm output
    StateRole = 734,           // alarm outputs: 0 on, 1 off
    SecondaryFilterRole = 767, // elements: 0 offline, 1 online
};

enum CHeaderDataRole : int { // what a table's header tells of a column
    ColumnKindRole = 387,
    WidthRole = 388 // least width in pixels
};

enum NodeType {
    GroupNode = 1,
    CameraNode = 2,
    DeviceNode = 3,
    DeviceGroupNode = 14,
    MicrophoneNode = 256,
    TaskNode = 1003
};

}
