/*
 * Turns the files that a search has found into rows with their times, kind and size, and answers
 * the view's questions about them. Show replaces all rows at once and cuts them to the given span;
 * sizes are left out there and worked out by Text when a cell is first drawn. FindRow, Trim and
 * MarkPlaying work on the same rows, whose ends are exclusive, and MarkPlaying needs them ordered
 * by their beginning.
 */
#include "RecordingsModel.h"
#include "PlayWindow/ClockText.h"
#include "PlayWindow/ScreenClass.h"
#include "SizeText.h"
#include "controller/Playback/ParsePlaybackFile.h"
#include <QGuiApplication>
#include <QIcon>
#include <QPainter>
#include <QPalette>
#include <QPixmap>
#include <QSet>
#include <algorithm>

using KestPlayWindow::CParsePlaybackFile;

void RecordingsModel::Show(const Rewindo::PlaybackFiles& files, int64_t first, int64_t last, const FindSize& findSize)
{
    using Reason = CParsePlaybackFile;
    static const QSet<int> alarms{Reason::AlarmOrMotion, Reason::Alarm, Reason::AlarmAndMotion, Reason::PIRAlarm,
        Reason::WirelessAlarm, Reason::EmergencyAlarm};
    beginResetModel();
    m_rows.clear();
    m_playing.clear();
    m_findSize = findSize;
    // The loop takes segment i for file i, so there must be one segment for each file, in the same
    // order.
    const QList<CParsePlaybackFile::Segment> segments = CParsePlaybackFile::GetSegments(files);
    for (size_t i = 0; i < files.size(); ++i) {
        const Rewindo::CPlaybackFile& file = *files[i];
        const bool isSound = dynamic_cast<const Rewindo::CAudioContinuousFile*>(&file);
        m_rows.push_back({qMax<int64_t>(file.GetFileBegTime(), first), qMin<int64_t>(file.GetFileEndTime(), last),
            isSound ? tr("Sound") : segments[int(i)].name, segments[int(i)].brush.color(),
            alarms.contains(CParsePlaybackFile::GetFileTypeIndex(file)), {}});
    }
    endResetModel();
}

// Takes the first row that ends after the time, so a time in a gap gives the next recording. With
// rows 100 to 200 and 300 to 400, both 200 and 250 give row 1, and 400 gives -1.
int RecordingsModel::FindRow(int64_t time) const
{
    const auto row = std::find_if(m_rows.begin(), m_rows.end(), [=](const Row& each) { return time < each.end; });
    return row == m_rows.end() ? -1 : int(row - m_rows.begin());
}

QPair<qint64, qint64> RecordingsModel::Trim(int64_t begin, int64_t end) const
{
    // It starts the wrong way round, so that without any overlap the end stays before the
    // beginning. With rows 100 to 200 and 300 to 400, a span of 50 to 350 becomes 100 to 350, with
    // the gap still in it, and 210 to 290 comes back as 290 and 210.
    QPair<qint64, qint64> trimmed(end, begin);
    for (const Row& row : m_rows) {
        if (row.end <= begin || row.begin >= end) continue;
        trimmed.first = qMin<qint64>(trimmed.first, qMax(begin, row.begin));
        trimmed.second = qMax<qint64>(trimmed.second, qMin(end, row.end));
    }
    return trimmed;
}

void RecordingsModel::MarkPlaying(int64_t time)
{
    std::vector<int> playing;
    // Rows are in the order of their beginnings, so the first one that begins later ends the
    // search.
    for (int row = 0; row < rowCount() && m_rows[size_t(row)].begin <= time; ++row)
        if (time < m_rows[size_t(row)].end) playing.push_back(row);
    if (playing == m_playing) return;
    m_playing.swap(playing);
    // After the swap, playing holds the former rows, so both those that lose the colour and those
    // that get it are drawn again.
    for (const auto* rows : {&playing, &m_playing})
        for (const int row : *rows) emit dataChanged(index(row, Times), index(row, Times), {Qt::ForegroundRole});
}

static QIcon MakeIcon(const QColor& colour)
{
    const int gap = quorvex::SizeFactor() == 1 ? 0 : 6; // the style's own one is of one width on all screens
    QPixmap picture(16 + gap, 16);
    picture.fill(Qt::transparent);
    QPainter(&picture).fillRect(0, 0, 16, 16, colour);
    QIcon icon(picture);
    icon.addPixmap(picture, QIcon::Selected); // else the style tints it in a selected row
    return icon;
}

QString RecordingsModel::Text(const Row& row, int column) const
{
    if (column == Times) return KestPlayWindow::SpanText(row.begin, row.end, m_clock);
    if (column == Kind) return row.kind;
    // A null size means that nobody has asked yet. The answer is kept in the row, as summing it up
    // again at each repaint would be slow.
    if (row.size.isNull() && m_findSize) { // scenes have none
        const auto bytes = qint64(m_findSize(row.begin, row.end));
        row.size = bytes ? SizeText(bytes) : QString("");
    }
    return row.size;
}

QVariant RecordingsModel::TextColour(int row, int column) const
{
    const QPalette colours = QGuiApplication::palette();
    if (column == Size) return colours.placeholderText();
    // An empty variant leaves the colour to the view.
    if (column == Kind) return m_rows[size_t(row)].isAlarm ? colours.text() : QVariant();
    const bool isPlaying = std::find(m_playing.begin(), m_playing.end(), row) != m_playing.end();
    return isPlaying ? colours.link() : colours.text();
}

QVariant RecordingsModel::data(const QModelIndex& cell, int role) const
{
    if (!cell.isValid()) return {};
    const Row& row = m_rows[size_t(cell.row())];
    const int column = cell.column();
    switch (role) {
    case Qt::DisplayRole: return Text(row, column);
    case Qt::ForegroundRole: return TextColour(cell.row(), column);
    case Qt::DecorationRole: return column == Times ? MakeIcon(row.colour) : QVariant();
    case Qt::TextAlignmentRole: return column == Size ? int(Qt::AlignRight | Qt::AlignVCenter) : QVariant();
    // Other columns give nothing for these two roles, so a caller has to go to the first column of
    // the row.
    case BeginRole: return column == Times ? qlonglong(row.begin) : QVariant();
    case EndRole: return column == Times ? qlonglong(row.end) : QVariant();
    default: return {};
    }
}
