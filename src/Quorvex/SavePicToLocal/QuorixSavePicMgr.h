// Where pictures of alarms are saved, and whether they are. They wait in memory, and are written one by one in the
// background.
#pragma once
#include "JSONStruct/Alarm/Picture.h"
#include <QHash>
#include <QObject>
#include <QTimer>
#include <chrono>
#include <deque>

struct SavePicRequest {
    QString folder; // below the chosen one: the camera's name
    QString file;   // without its ending
    std::shared_ptr<protocol::PicBinary> picture;
    protocol::PictureRect crop = protocol::PictureRect(); // all zero: the picture is written as it came
};

namespace quorvex {

class PictureWriter;
struct SavingResult;

struct SavingLimits {
    std::chrono::milliseconds answer = std::chrono::seconds(10); // until a drive counts as hanging
    std::chrono::milliseconds end = std::chrono::seconds(2);     // for what still waits when the client ends
    size_t waitingBytes = 500'000'000;
};

class QuorixSavePicMgr : public QObject { // through KestGUIToolkit::CObjectSingleton; GUI thread
    Q_OBJECT

public:
    explicit QuorixSavePicMgr(QObject* parent = nullptr, const SavingLimits& limits = {});

    void SetSavePath(const QString& root); // also for the pictures that wait
    QString GetSavePath() const { return m_root; }
    void SetSaveEnable(bool enable) { m_enabled = enable; }
    void AddSavePicTask(const SavePicRequest& request); // the first one that works for a picture counts

signals:
    void AllWritten();

private:
    bool MakeRoom(const protocol::PicBinary& picture);
    void DropOldest();
    void WriteNext();
    void Note(const SavingResult& result);
    void TellFailure(const QString& camera, const QString& reason);
    void TellDropped() const;
    void Finish();

    const SavingLimits m_limits;
    bool m_enabled = false;
    QString m_root;
    std::shared_ptr<PictureWriter> m_writer; // another one for each folder: the former may hang for ever
    bool m_isWriting = false;
    QTimer m_patience; // runs while a picture is written, until its drive counts as hanging

    std::deque<SavePicRequest> m_waiting;              // the first one is being written
    QHash<const protocol::PicBinary*, int> m_requests; // how many wait for each picture: cards share them
    size_t m_waitingBytes = 0;

    // Why pictures are refused, and by whose folder; an empty name: by all. Told again once that one takes them.
    QHash<QString, QString> m_told;
    int m_dropped = 0; // told with the first one, and when the others are written
};

} // namespace quorvex
