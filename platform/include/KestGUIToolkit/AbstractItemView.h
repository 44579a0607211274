// What the host's tables and trees have in common: pictures in cells can be clicked, and a page tells why there are no
// rows.
#pragma once
#include "KestGUIToolkit/ItemDataRole.h"
#include <QTreeView>

namespace KestGUIToolkit {

class CAbstractItemView : public QTreeView {
    Q_OBJECT
    Q_PROPERTY(QString blankText MEMBER m_blankText) // what the blank page says; empty: there is no such page

public:
    explicit CAbstractItemView(QWidget* parent = nullptr);
    void updateBlankPage(); // after a change of blankText
    using QTreeView::edit;

signals:
    // The role is that of the picture that was clicked; with a CRightToLeftPixmapDelegate, TextRole for a click
    // elsewhere.
    void SignalClicked(const QModelIndex& index, KestGUIToolkit::CItemDataRole role);
    void SignalEditingFinished(const QModelIndex& index); // the model has the new value, the editor has gone

protected:
    bool edit(const QModelIndex& index, EditTrigger trigger, QEvent* event) override;
    void commitData(QWidget* editor) override;
    void closeEditor(QWidget* editor, QAbstractItemDelegate::EndEditHint hint) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    CItemDataRole RoleAt(const QPoint& place) const;

    QString m_blankText;
    QPersistentModelIndex m_edited;
    bool m_isCommitted = false;
    CItemDataRole m_pressed = TextRole; // where the button went down, then where it went up, too
};

} // namespace KestGUIToolkit
