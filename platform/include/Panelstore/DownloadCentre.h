// The host's download centre: what the user sees of the downloads, and how he steers them.
#pragma once
#include "JSONStruct/Download/DownloadCentre.h"
#include <QAbstractListModel>
#include <QDateTime>
#include <QElapsedTimer>
#include <functional>

namespace Panelstore {

struct DownloadComm {
    // Any thread; answers at once. False to an "add": the centre doesn't take the download.
    static bool DownloadProgress(protocol::ShowDownloadProgressRequestData& progress);
    // Who carries out "pause", "continue" and "delete"; called on the GUI thread.
    static void SetOperateHandler(const std::function<void(const protocol::OperateDownloadRequestData&)>& handler);
};

class CDownloadCentre : public QAbstractListModel { // GUI thread; a row for each download, in the order of their coming
    Q_OBJECT

public:
    static CDownloadCentre* Instance();

    enum State { Waiting, Running, Paused, Done, Failed };
    enum Role { // Qt's display role has the file's name, without its ending
        StateRole = Qt::UserRole,
        ProgressRole, // percent
        LeftRole,     // seconds until it is done, if it goes on as it does; -1: not known yet
        SizeRole,     // the whole file's, in bytes
        PathRole,
        EndRole,   // when the download was done, a QDateTime
        ReasonRole // why a download has failed, for the user; may be empty
    };
    int rowCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role) const override;

    void Operate(const QModelIndex& index, const std::string& operation); // the row shows it at once

private:
    friend DownloadComm;
    struct Row {
        protocol::ProgressD progress;
        State state = Waiting;
        int turn = 0;          // the waiting download with the lowest turn is next
        int stops = 0;         // stops that the user has ordered and of which no report has come yet
        QDateTime end;         // when the report of its end came
        QElapsedTimer running; // since it last began to
        int firstPercent = 0;  // of that time
        qint64 reached = 0;    // when in that time it came to its percentage, in ms
    };
    CDownloadCentre();
    static int FindSecondsLeft(const Row& row);
    void Take(const protocol::ShowDownloadProgressRequestData& message);
    void Add(const std::vector<protocol::ProgressD>& downloads);
    void Take(Row& row, const protocol::ProgressD& progress, bool isOwnReport);
    void StartWaiting(int stillWaiting);
    void ShowChanged(Row& row, State before);

    std::vector<Row> m_rows;
    std::function<void(const protocol::OperateDownloadRequestData&)> m_operate;
    int m_lastTurn = 0, m_firstTurn = 0;
    bool m_isOperating = false; // true: a report that arrives now answers the user's command
};

} // namespace Panelstore
