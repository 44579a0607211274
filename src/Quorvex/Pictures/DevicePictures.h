// Fetches pictures that devices have kept, some at a time, in the background. They arrive on the GUI thread, in any
// order.
#pragma once
#include "Fundo/Fundo.h"
#include "JSONStruct/Alarm/Picture.h"
#include <QObject>

namespace quorvex {

class DevicePictures : public QObject {
    Q_OBJECT

public:
    using Picture = std::shared_ptr<const protocol::PicBinary>;
    enum Failure { None, NotDownloaded = 1, NotAPicture = 2 };

    using QObject::QObject;
    // Nothing else arrives any more.
    void DownloadPictures(const std::string& deviceID, const std::vector<std::string>& urls);
    void Cancel() { m_job.reset(); }

signals:
    void Arrived(int position, const quorvex::DevicePictures::Picture& picture); // of its URL; empty when it has failed
    void Ended(int failures); // all kinds that have occurred; the last error tells why one was not downloaded

private:
    struct Job;
    void FetchNext();
    void Take(int position, const Picture& picture, Failure failure);

    std::shared_ptr<Job> m_job;
    int m_left = 0, m_failures = 0;
    Fundo::Error::ErrorCode m_error{};
};

} // namespace quorvex
