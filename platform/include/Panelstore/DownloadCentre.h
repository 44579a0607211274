// The host's download centre: what the user sees of the downloads, and how he steers them.
#pragma once
#include "JSONStruct/Download/DownloadCentre.h"
#include <QAbstractListModel>
#include <QDateTime>
#include <functional>

namespace Panelstore {

struct DownloadComm {
    // From any thread; answers at once. False to an "add": the centre doesn't take the download.
    static bool DownloadProgress(protocol::ShowDownloadProgressRequestData& progress);
    // Who carries out "pause", "continue" and "delete"; called on the GUI thread.
    static void SetOperateHandler(const std::function<void(const protocol::OperateDownloadRequestData&)>& handler);
};

class CDownloadCentre : public QAbstractListModel { // GUI thread; a row for each download, in the order of their coming
    Q_OBJECT

public:
    static CDownloadCentre* Instance();

    enum State { Waiting, Running, Paused, Done, Failed };
    enum Role { // beside the display role with the name
        StateRole = Qt::UserRole,
        ProgressRole, // percent
        SizeRole,     // bytes of the whole file
        PathRole,
        EndRole,   // QDateTime, when it is done
        ReasonRole // of a failure, for the user; may be empty
    };
    int rowCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role) const override;

    void Operate(const QModelIndex& index, const std::string& operation); // shows at once

private:
    friend DownloadComm;
    struct Row {
        protocol::ProgressD progress;
        State state = Waiting;
        int turn = 0;  // of those that wait, the lowest is next
        int stops = 0; // that the user has ordered and that will still be told
        QDateTime end; // as it was told
    };
    CDownloadCentre();
    void Take(const protocol::ShowDownloadProgressRequestData& message);
    void Take(Row& row, const protocol::ProgressD& progress, bool isOwnReport);
    void StartWaiting(int stillWaiting);
    void ShowChanged(const Row& row)
    {
        const QModelIndex changed = index(int(&row - m_rows.data()));
        emit dataChanged(changed, changed);
    }

    std::vector<Row> m_rows;
    std::function<void(const protocol::OperateDownloadRequestData&)> m_operate;
    int m_lastTurn = 0, m_firstTurn = 0;
    bool m_isOperating = false; // what arrives now answers the user's command
};

} // namespace Panelstore
