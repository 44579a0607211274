#pragma once
#include <QPersistentModelIndex>
#include <QPointer>
#include <QTreeView>

class QLineEdit;

namespace KestGUIToolkit {

class CLocationViewWidget : public QWidget { // the search line over a tree view: finds while the user types
    Q_OBJECT

public:
    explicit CLocationViewWidget(QWidget* parent = nullptr);
    void SetView(QTreeView* view); // its model must be a QSortFilterProxyModel

private:
    void Find(const QString& text);

    QLineEdit* m_line;
    QPointer<QTreeView> m_view;
    QString m_keyword;
    // Rows of the model behind the filter: the one that was chosen last, and those that were expanded before the
    // search.
    QPersistentModelIndex m_current;
    QList<QPersistentModelIndex> m_expanded;
};

} // namespace KestGUIToolkit
