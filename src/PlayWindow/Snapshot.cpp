/*
 * Starts the writing of a picture and tells the user of a failure, whether the player refuses at
 * once or the file fails later. The late result reaches end, which hands the job with its path to
 * written, or goes to the GUI thread with the reason. FileFirst builds a written that files the
 * picture before anything else hears of it.
 */
#include "PlayWindow/Snapshot.h"

namespace KestPlayWindow {

bool TakePicture(const PictureJob& job, const disk::Use& use, const QString& failure, const PictureTaker& take,
    const PictureWritten& written)
{
    // Whether there is room is asked afterwards: a drive may take its time to answer.
    const auto end = [=, hasRoom = disk::Question(use)](const std::string& path) {
        PictureJob picture = job;
        picture.path = path;
        // An empty written would throw here, while FileFirst accepts one.
        if (!path.empty()) return written(picture);
        // Kept before hasRoom can set another one, and carried along because the last error
        // belongs to this thread.
        const Fundo::Error::ErrorCode error = Fundo::Error::GetLastError();
        const bool isFull = !hasRoom();
        CallOnGui([=] {
            if (isFull) disk::ShowFull(job.window, use);
            else TellFailure(job.window, job.media.name, failure, error);
        });
    };
    if (take(end)) return true;
    TellFailure(job.window, job.media.name, failure);
    return false;
}

PictureWritten FileFirst(const PictureWritten& written)
{
    return [=, filer = Fundo::CSingleton<MediaFiler>::Instance()](const PictureJob& picture) {
        filer->FilePicture(picture);
        if (written) written(picture);
    };
}

} // namespace KestPlayWindow
