#pragma once
#include "KestGUIToolkit/TableView.h"

class QStandardItemModel;

namespace KestGUIToolkit {

class CTableWidget : public CTableView { // a table that has its rows itself
    Q_OBJECT

public:
    explicit CTableWidget(QWidget* parent = nullptr);
    void SetTable(int rows, int columns); // all of them empty, and only for reading
    int AddBottomLevelItem();             // an empty row at the end; its number
    // A role of Qt or of the toolkit. No value takes it away.
    void SetUserDefineData(int row, int column, const QVariant& value, int role);
    void SetButtonState(int row, int column, const QPixmap& picture); // the whole cell is a button

private:
    QStandardItemModel* const m_rows;
};

} // namespace KestGUIToolkit
