// The keys of a camera tree and of the search line above it: Enter shows the first hit, or the row that was chosen in
// the tree, as a double click does; Down goes on in the tree, Up leads back; Escape clears the line, and is for the
// window when there is nothing to clear.
#pragma once
#include <QModelIndex>

class QLineEdit;
class QTreeView;

class CameraSearch : public QObject {
public:
    CameraSearch(QWidget* search, QTreeView* cameras); // the tree owns it

private:
    bool eventFilter(QObject* watched, QEvent* event) override;
    bool OnKey(int key);
    bool OnKeyOfTree(int key);
    QModelIndex FirstCamera() const;

    QLineEdit* const m_line;
    QTreeView* const m_cameras;
};
