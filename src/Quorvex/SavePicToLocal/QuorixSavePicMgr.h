// Where pictures of alarms are saved, and whether they are. A thread of its own writes them.
#pragma once
#include "JSONStruct/Alarm/Picture.h"
#include <QObject>
#include <QString>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

struct SavePicRequest {
    QString folder; // below the chosen one: the camera's name
    QString file;   // without its ending
    std::shared_ptr<protocol::PicBinary> picture;
    protocol::PictureRect crop = protocol::PictureRect(); // all zero: the picture is written as it came
};

namespace quorvex {

class QuorixSavePicMgr : public QObject { // through KestGUIToolkit::CObjectSingleton; GUI thread
    Q_OBJECT

public:
    using QObject::QObject;
    ~QuorixSavePicMgr() override; // lets the picture that is being written be finished, and drops those that wait

    void SetSavePath(const QString& root); // also for the pictures that wait
    QString GetSavePath() const;           // on any thread
    void SetSaveEnable(bool enable) { m_enabled = enable; }
    bool IsSaveEnabled() const { return m_enabled; }
    void AddSavePicTask(const SavePicRequest& request); // blocks while too many wait

private:
    void WritePictures();

    bool m_enabled = false;
    std::thread m_worker;       // runs from the first picture on
    mutable std::mutex m_mutex; // of what follows
    std::condition_variable m_changed;
    QString m_root;
    std::deque<SavePicRequest> m_waiting;
    bool m_stopping = false;
};

} // namespace quorvex
