// How a download looks on the page "Downloads": its state, name and progress, and two buttons.
#pragma once
#include "PlayWindow/KeyFocus.h"
#include <QIcon>
#include <QPersistentModelIndex>
#include <QStyledItemDelegate>
#include <array>

class QAbstractItemView;
class QPushButton;

class DownloadDelegate : public QStyledItemDelegate {
    Q_OBJECT

public:
    explicit DownloadDelegate(QAbstractItemView* list);

    enum Part { Text, MainButton, DeleteButton }; // the first button pauses or continues, or shows the folder
    struct Place {
        QPersistentModelIndex row;
        Part part = Text;
        bool operator==(const Place& other) const { return row == other.row && part == other.part; }
    };
    Place hovered, pressed; // by the mouse
    Part focused = Text;    // of the current row
    KestPlayWindow::KeyFocus focus;

    Part FindPart(const QRect& row, const QPoint& place) const;
    static QString GetName(const QModelIndex& download);
    static QString DescribeSize(const QModelIndex& download); // beside the name: how much is fetched, or the size
    static QString Describe(const QModelIndex& download);     // below it

    void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override;
    QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override;
    bool helpEvent(QHelpEvent* event, QAbstractItemView* view, const QStyleOptionViewItem& option,
        const QModelIndex& index) override;

private:
    struct Room;
    struct Line;
    static std::array<Line, 2> FindLines( // the name, and what is below it
        const Room& room, const QStyleOptionViewItem& option, const QModelIndex& download);
    bool IsFocused(const Place& place) const;
    void PaintBoxes(QPainter* painter, const Room& room, const QModelIndex& download) const;
    void PaintButton(QPainter* painter, const QRect& room, const QIcon& icon, const Place& place) const;

    const QAbstractItemView* const m_list;
    QPushButton* const m_button; // never shown: it lends its looks to those of the rows
    const QIcon m_signs[5];      // of the states
    const QIcon m_pause, m_continue, m_folder, m_delete;
};
