#pragma once
#include "Rewindo/PictureDownloader.h"
#include "logical/DownloadTaskBase.h"

namespace KestPlayWindow {

class DownloadPicTask final : public DownloadTaskBase { // pictures of a camera, into a folder
public:
    DownloadPicTask(const DownloadJob& job, const Rewindo::PictureDownloadParam& param); // the job's name is the folder
    ~DownloadPicTask() override { Close(); }
    protocol::ProgressD getProgress() const override;

private:
    bool Begin() override;
    void OnFileFinished(const File&) override;
    void TellFailure(const Error& error) override;

    const Rewindo::PictureDownloadParam m_param;
};

} // namespace KestPlayWindow
