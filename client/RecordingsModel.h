// The list of the page "Recordings": what was recorded on a day, the oldest first. There may be thousands, so that most
// of a row is worked out when it is seen.
#pragma once
#include "Rewindo/PlaybackFile.h"
#include <QAbstractTableModel>
#include <QColor>
#include <QPair>
#include <functional>
#include <vector>

enum RecordingRole { BeginRole = Qt::UserRole, EndRole }; // in the first column

class RecordingsModel : public QAbstractTableModel {
    Q_OBJECT

public:
    enum Column { Times, Kind, Size, ColumnCount };
    explicit RecordingsModel(const QString& clock = "HH:mm") : m_clock(clock) {}

    // Times are seconds since 1970. What lies outside of the span is cut off. findSize tells the bytes between two
    // times.
    using FindSize = std::function<uint64_t(int64_t begin, int64_t end)>;
    void Show(const Rewindo::PlaybackFiles& files, int64_t first, int64_t last, const FindSize& findSize);
    void Clear() { Show({}, 0, 0, {}); }
    void MarkPlaying(int64_t time);
    int FindRow(int64_t time) const;                              // the row that plays from there on; -1: none
    QPair<qint64, qint64> Trim(int64_t begin, int64_t end) const; // to what was recorded; its end isn't later: nothing

    int rowCount(const QModelIndex& parent = {}) const override { return parent.isValid() ? 0 : int(m_rows.size()); }
    int columnCount(const QModelIndex& parent = {}) const override { return parent.isValid() ? 0 : int(ColumnCount); }
    QVariant data(const QModelIndex& cell, int role) const override;

private:
    struct Row {
        int64_t begin, end;
        QString kind;
        QColor colour; // as the time line has it
        bool isAlarm;
        mutable QString size; // from the first question on
    };
    QString Text(const Row& row, int column) const;
    QVariant TextColour(int row, int column) const;

    const QString m_clock; // how times are written
    std::vector<Row> m_rows;
    std::vector<int> m_playing; // rows; several at once: an alarm may lie within a longer recording
    FindSize m_findSize;
};
