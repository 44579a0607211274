// What the host reports of playback, of the search for records, and of downloads.
#pragma once
#include "Fundo/Fundo.h"
#include "Kest7310/Records.h"
#include "Mediora/Mediora.h"
#include <array>

namespace Rewindo {

struct CPlaybackObserver {
    struct Param {
        int32_t state = 0;
        int32_t value1 = -1;
        PlaybackFileRecord record;
        TaskDownloadFileRecord taskRecord; // of a task, in place of the other one
        bool reverse = false;
        Mediora::VideoFileInfo fileInfo; // a picture or clip that was saved
        int32_t value2 = -1;
        bool showNotice = false;             // the user is told of the end
        std::array<int32_t, 5> streamInfo{}; // width, height, bytes a second, frame rate, 1 when that is a fraction
        Fundo::Error::ErrorCode error{4, 0};
    };
    virtual ~CPlaybackObserver() = default;
    virtual void UpdatePlaybackState(const Param& param) = 0; // on the player's thread; it must not wait for the GUI
};

struct CSearchObserver {
    struct Param {
        int32_t state = 0; // 0 started, then one of 1 interrupted, 2 failed, 3 succeeded
        CameraChannelRecord record;
        TaskDownloadFileRecord taskRecord; // of a task, in place of the other one
        Fundo::Error::ErrorCode error{4, 0};
    };
    virtual ~CSearchObserver() = default;
    virtual void UpdateSearchState(const Param& param) = 0; // on the search's thread; it must not wait for the GUI
};

template <class Record> struct DownloadParam {
    int32_t state = 0;
    int32_t value1 = -1, value2 = -1;
    Record record;
    std::string filePath, text2, picturePath;
    int64_t begin = -1, end = -1; // the file's times, in seconds since 1970
    int32_t value3 = 0, value4 = 7;
    Fundo::Error::ErrorCode error{4, 0};
};
struct CDownloaderObserver {
    using Param = DownloadParam<CameraChannelRecord>;
    virtual ~CDownloaderObserver() = default;
    virtual void UpdateDownloadState(const Param& param) = 0; // on the download's thread
};
struct CTaskDownloaderObserver {
    using Param = DownloadParam<TaskDownloadFileRecord>;
    virtual ~CTaskDownloaderObserver() = default;
    virtual void UpdateDownloadState(const Param& param) = 0;
};

struct CPictureDownloaderObserver {
    struct Param {
        int32_t state = 0;
        int32_t value1 = -1, value2 = 0;
        CameraChannelRecord record;
        std::string text1, folder;
        Fundo::Error::ErrorCode error{4, 0};
    };
    virtual ~CPictureDownloaderObserver() = default;
    virtual void UpdateDownloadState(const Param& param) = 0;
};

struct CEventDownloaderObserver { // videos of events
    struct Param {
        int32_t state = 0;
        int32_t value1 = -1, value2 = 0;
        CameraChannelRecord record;
        int32_t value4 = 0, value3 = 0;
        std::string text;
        int64_t begin = -1, end = -1;
        Fundo::Error::ErrorCode error{4, 0};
    };
};

} // namespace Rewindo
