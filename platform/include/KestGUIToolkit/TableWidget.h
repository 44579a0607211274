#pragma once
#include "KestGUIToolkit/TableView.h"

class QStandardItemModel;

namespace KestGUIToolkit {

class CTableWidget : public CTableView { // a table that has its rows itself
    Q_OBJECT

public:
    explicit CTableWidget(QWidget* parent = nullptr);
    void SetColumnCount(int count);
    int AddBottomLevelItem(); // an empty row at the end, only for reading; its number
    void RemoveAll();
    void SetEditable(int row, int column, bool editable);
    // A role of Qt or of the toolkit. No value takes it away.
    void SetUserDefineData(int row, int column, const QVariant& value, int role);
    void SetButtonState(int row, int column, const QPixmap& picture); // the whole cell is a button

private:
    QStandardItemModel* const m_rows;
};

} // namespace KestGUIToolkit
