// The downloads on their page, and what the user does with them by mouse and keyboard.
#pragma once
#include "DownloadDelegate.h"
#include <QTreeView>

class DownloadList : public QTreeView {
    Q_OBJECT

public:
    explicit DownloadList(QWidget* parent);

protected:
    bool viewportEvent(QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    bool focusNextPrevChild(bool next) override; // its buttons come before whatever follows

private:
    using Place = DownloadDelegate::Place;
    Place FindPlace(const QPoint& point) const;
    void Hover(const Place& place);
    void Focus(DownloadDelegate::Part part);
    void Do(const Place& place); // what a click there does, or Enter
    void Delete(const QPersistentModelIndex& download);

    DownloadDelegate* const m_looks;
};
