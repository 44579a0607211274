// Where pictures of alarms are saved, and whether they are.
#pragma once
#include "JSONStruct/Alarm/Picture.h"
#include <QObject>
#include <QString>
#include <atomic>
#include <mutex>

struct SavePicRequest {
    QString folder; // below the chosen one: the camera's name
    QString file;   // without its ending
    std::shared_ptr<protocol::PicBinary> picture;
    protocol::PictureRect crop; // all zero: the picture is written as it came
};

namespace quorvex {

class QuorixSavePicMgr : public QObject { // through KestGUIToolkit::CObjectSingleton; callable from any thread
    Q_OBJECT

public:
    using QObject::QObject;

    void SetSavePath(const QString& root)
    {
        std::lock_guard lock(m_mutex);
        m_root = root;
    }
    QString GetSavePath() const
    {
        std::lock_guard lock(m_mutex);
        return m_root;
    }
    void SetSaveEnable(bool enable) { m_enabled = enable; }
    bool IsSaveEnabled() const { return m_enabled; }
    void AddSavePicTask(const SavePicRequest&) {}

private:
    mutable std::mutex m_mutex; // of the folder
    QString m_root;
    std::atomic<bool> m_enabled{false};
};

} // namespace quorvex
