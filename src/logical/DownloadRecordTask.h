#pragma once
#include "logical/DownloadTaskBase.h"

namespace KestPlayWindow {

struct RecordDownloadItem;

class DownloadRecordTask final : public DownloadTaskBase { // a record of a camera, over HTTP
public:
    DownloadRecordTask(
        const DownloadJob& job, const RecordDownloadItem& record, const std::string& requestBody, bool isReported);
    ~DownloadRecordTask() override { Close(); }
    protocol::ProgressD getProgress() const override;

private:
    bool Begin() override;

    mutable std::atomic<uint32_t> m_nNotifyIndex{0}; // how often its progress was asked for
};

} // namespace KestPlayWindow
