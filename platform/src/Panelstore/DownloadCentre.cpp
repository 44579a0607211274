/*
 * Keeps the list of downloads as a Qt model and works out each one's state from the reports that
 * come in. DownloadComm::DownloadProgress checks a report against the limit on the caller's thread
 * and carries it to the application's thread, where Take changes the rows. The user's commands go
 * the other way: Operate changes the row first and then hands the command to the function set by
 * SetOperateHandler. Since reports and commands can cross, a row counts the stops it still expects
 * to hear of.
 */
#include "Panelstore/DownloadCentre.h"
#include "Panelstore/Messages.h"
#include "Site/Site.h"
#include <QCoreApplication>
#include <QDir>
#include <algorithm>
#include <atomic>

namespace Panelstore {

static std::atomic<int> s_count{0}; // of downloads, for those who ask on other threads

bool DownloadComm::DownloadProgress(protocol::ShowDownloadProgressRequestData& progress)
{
    const auto& records = progress.progressDList;
    const auto added = int(std::count_if(
        records.begin(), records.end(), [](const protocol::ProgressD& record) { return record.updateType == "add"; }));
    const QVariant limit = site::Site::Instance()->Setting("downloadLimit");
    // The places are taken before the check, so two threads can't both get the last one. With a
    // limit of 10 and 9 there, a message that adds 2 reaches 11, is refused as a whole and gives
    // both back.
    const int count = s_count += added;
    if (added && limit.isValid() && count > limit.toInt()) {
        s_count -= added;
        return false;
    }
    CDownloadCentre* const centre = CDownloadCentre::Instance();
    // Posted from another thread, run at once on the centre's own. The message is copied, as the
    // caller's may be gone by then.
    QMetaObject::invokeMethod(centre, [centre, progress] { centre->Take(progress); });
    return true;
}

void DownloadComm::SetOperateHandler(const std::function<void(const protocol::OperateDownloadRequestData&)>& handler)
{
    CDownloadCentre::Instance()->m_operate = handler;
}

CDownloadCentre* CDownloadCentre::Instance()
{
    static CDownloadCentre* const centre = new CDownloadCentre;
    return centre;
}

// The first call of Instance may come from any thread, but the model has to live where its views
// are.
CDownloadCentre::CDownloadCentre() { moveToThread(qApp->thread()); }

int CDownloadCentre::rowCount(const QModelIndex& parent) const { return parent.isValid() ? 0 : int(m_rows.size()); }

// The file's, as soon as there is one: several downloads may have been asked for by the same name.
static QString FindName(const protocol::ProgressD& download)
{
    const QString path = QString::fromStdString(download.filePath);
    if (path.isEmpty()) return QFileInfo(QString::fromStdString(download.name)).fileName();
    return path.endsWith('/') ? QDir(path).dirName() : QFileInfo(path).completeBaseName(); // pictures have a folder
}

int CDownloadCentre::FindSecondsLeft(const Row& row)
{
    const qint64 shortest = 3000; // ms; until then it would jump
    const int percent = row.progress.progress, done = percent - row.firstPercent;
    if (row.state != Running || done < 1 || row.reached < shortest) return -1;
    // Started at 10 percent and at 30 after 8000 ms, one percent takes 400 ms; 100 ms later, 400 *
    // 70 - 100 gives 27 seconds. The time since the last percent counts for one percent at most,
    // so a stalled download doesn't run down to nothing.
    const qint64 onePercent = row.reached / done, since = row.running.elapsed() - row.reached;
    return int((onePercent * (100 - percent) - qMin(since, onePercent)) / 1000);
}

QVariant CDownloadCentre::data(const QModelIndex& index, int role) const
{
    if (!index.isValid()) return {};
    const Row& row = m_rows[size_t(index.row())];
    switch (role) {
    case Qt::DisplayRole: return FindName(row.progress);
    case StateRole: return row.state;
    case ProgressRole: return row.state == Done ? 100 : row.progress.progress;
    case LeftRole: return FindSecondsLeft(row);
    case SizeRole: return qlonglong(row.progress.fileSize);
    case PathRole: return QString::fromStdString(row.progress.filePath);
    case EndRole: return row.end;
    case ReasonRole:
        if (row.state != Failed) return {};
        return CErrorInfoMgr::GetErrorInfoByCode(row.progress.firstErrorCode, row.progress.secondErrorCode);
    }
    return {};
}

void CDownloadCentre::Operate(const QModelIndex& index, const std::string& operation)
{
    if (!index.isValid()) return;
    Row& row = m_rows[size_t(index.row())];
    protocol::OperateDownloadRequestData command;
    command.component = row.progress.component;
    command.operationList.emplace_back();
    command.operationList[0].guid = row.progress.guid;
    command.operationList[0].operationType = operation;

    if (operation == "delete") {
        beginRemoveRows({}, index.row(), index.row());
        m_rows.erase(m_rows.begin() + index.row());
        // Rows that are done or failed count against the limit until they are deleted.
        --s_count;
        endRemoveRows();
    } else {
        const State before = row.state;
        // Take lets one manualStop report pass without effect for each stop counted here.
        // Otherwise, after a quick pause and continue, the late report would pause the row again.
        if (operation == "pause" && (before == Waiting || before == Running)) ++row.stops;
        row.state = operation == "pause" ? Paused : Waiting;
        row.turn = --m_firstTurn; // a continued one is next
        ShowChanged(row, before);
    }
    // While the handler runs, a report may come back at once on this thread; Take must not read it
    // as a sign that the download runs.
    m_isOperating = true;
    if (m_operate) m_operate(command);
    m_isOperating = false;
}

void CDownloadCentre::ShowChanged(Row& row, State before)
{
    // The time left is measured afresh from each start, so a pause doesn't count.
    if (row.state == Running && before != Running) {
        row.running.start();
        row.reached = 0;
        row.firstPercent = row.progress.progress;
    }
    // The index is worked out from the address: row must be an element of m_rows.
    const QModelIndex changed = index(int(&row - m_rows.data()));
    QVector<int> roles{Qt::DisplayRole, ProgressRole, LeftRole, SizeRole, PathRole};
    if (row.state != before) roles += {StateRole, EndRole, ReasonRole};
    emit dataChanged(changed, changed, roles);
}

void CDownloadCentre::Add(const std::vector<protocol::ProgressD>& downloads)
{
    if (downloads.empty()) return;
    beginInsertRows({}, rowCount(), rowCount() + int(downloads.size()) - 1);
    for (const protocol::ProgressD& download : downloads) {
        m_rows.emplace_back();
        m_rows.back().progress = download;
        m_rows.back().turn = ++m_lastTurn;
    }
    endInsertRows();
}

void CDownloadCentre::Take(const protocol::ShowDownloadProgressRequestData& message)
{
    std::vector<protocol::ProgressD> added;
    for (const protocol::ProgressD& progress : message.progressDList) {
        if (progress.updateType == "add") {
            added.push_back(progress);
            continue;
        }
        const auto row = std::find_if(
            m_rows.begin(), m_rows.end(), [&](const Row& known) { return known.progress.guid == progress.guid; });
        // The common report tells how many wait, and names them too; a download's own report comes while it runs.
        if (row != m_rows.end()) Take(*row, progress, message.WaitDownloadNum < 0 && !m_isOperating);
    }
    // After the loop, so that beginInsertRows can announce them as one block.
    Add(added);
    if (message.WaitDownloadNum >= 0) StartWaiting(message.WaitDownloadNum);
}

void CDownloadCentre::Take(Row& row, const protocol::ProgressD& progress, bool isOwnReport)
{
    // A report that was on its way when the user gave a command, or the download ended, is late.
    const State before = row.state;
    const bool isActive = before == Waiting || before == Running;
    if (progress.updateType == "update") {
        if (!isActive) return;
        if (isOwnReport) row.state = Running;
    }
    const bool isOrdered = row.stops > 0; // the user may have continued it since
    if (progress.updateType == "manualStop") row.stops -= isOrdered;
    if (progress.updateType == "manualStop" && !isOrdered) row.state = Paused;
    if (progress.updateType == "autoStop") {
        row.state = Done;
        row.end = QDateTime::currentDateTime();
    }
    if (progress.updateType == "exceptionStop") {
        row.state = Failed;
        row.stops = 0;
    }
    const int32_t percent = row.progress.progress;
    row.progress = progress;
    if (row.state == Failed) row.progress.progress = percent; // some tell 100 then
    // Timed only if it was already running; for the report that starts it, ShowChanged sets
    // firstPercent instead.
    if (before == Running && percent != row.progress.progress) row.reached = row.running.elapsed();
    const bool isStillWaiting = before == Waiting && row.state == Waiting; // thousands may be, of which nothing is new
    if (!isStillWaiting || percent != row.progress.progress) ShowChanged(row, before);
}

void CDownloadCentre::StartWaiting(int stillWaiting)
{
    std::vector<Row*> waiting;
    for (Row& row : m_rows)
        if (row.state == Waiting) waiting.push_back(&row);
    std::sort(waiting.begin(), waiting.end(), [](const Row* a, const Row* b) { return a->turn < b->turn; });
    // With 5 waiting and 3 still to wait, the first 2 start. The sum avoids a difference that
    // would wrap around when fewer wait than told.
    for (size_t i = 0; i + size_t(stillWaiting) < waiting.size(); ++i) {
        waiting[i]->state = Running;
        ShowChanged(*waiting[i], Waiting);
    }
}

} // namespace Panelstore
