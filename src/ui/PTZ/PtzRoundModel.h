#pragma once
#include <QAbstractTableModel>
#include <QPixmap>
#include <array>

namespace KestPlayWindow {

enum PtzRowRole { RunsRole = 1256, IsSetRole = 1257 /* of a pattern: it is recorded */, PatternNumberRole = 1258 };

QPixmap FindRowPicture(const char* name); // of a button in a row of the panel's tables

// What a camera does by itself, one row each: its number, its name, and three buttons. One of them runs at most.
class PtzRoundModel : public QAbstractTableModel {
    Q_OBJECT

public:
    using QAbstractTableModel::QAbstractTableModel;
    void SetRunningRow(int row); // -1: none

    int rowCount(const QModelIndex& parent = {}) const override { return parent.isValid() ? 0 : m_count; }
    int columnCount(const QModelIndex& = {}) const override { return 3; }
    QVariant data(const QModelIndex& index, int role) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;

protected:
    struct Button {
        int role, tipRole;
        const char *picture, *tip; // no picture: there is nothing to do
    };
    using Buttons = std::array<Button, 3>;
    virtual const char* Name() const = 0; // of each, before its number
    virtual Buttons ButtonsOf(int row) const = 0;
    virtual bool IsSet(int row) const = 0;
    virtual bool IsFaint(int) const { return false; }

    void Reset(int first, int count); // numbers; none runs
    void RowsChanged();
    QString Text(const char* key) const;
    int m_first = 1, m_count = 0, m_runningRow = -1;
};

} // namespace KestPlayWindow
