// Decodes the pictures of all views: off the GUI thread, in the size that is shown, the newest first, and once for all
// views that ask for the same picture within a moment.
#pragma once
#include "JSONStruct/Alarm/Picture.h"
#include <QDeadlineTimer>
#include <QFuture>
#include <QObject>
#include <QPixmap>
#include <QTimer>
#include <functional>
#include <vector>

namespace quorvex {

struct PictureFit { // what a view shows of a picture, and how large
    protocol::PictureRect part;
    QSize room; // of the view
    int scaleMode = 1;
    qreal pixelRatio = 1;
    bool cutEdges = false; // to fill the room, if only little is lost
};

struct PictureWish { // lives as long as its view waits for it
    std::shared_ptr<const protocol::PicBinary> picture;
    PictureFit fit;
    std::function<void(const QPixmap&)> show;
    QDeadlineTimer gathered{50}; // until then the other cards of an alarm, which are made one by one, may join
};

class PictureLoader : public QObject { // one for all views, see CObjectSingleton; GUI thread
public:
    explicit PictureLoader(QObject* parent);
    void Load(const std::shared_ptr<const PictureWish>& wish); // forgotten once nobody else keeps it

private:
    using Wishes = std::vector<std::weak_ptr<const PictureWish>>;
    struct Job {
        Wishes wishes;
        QFuture<std::vector<QImage>> images; // one for each wish
    };
    void Work();
    void ShowDecoded();
    Wishes TakeNext();

    Wishes m_waiting; // the oldest first
    std::vector<Job> m_jobs;
    QTimer m_timer{this}; // runs while there is anything to do
};

} // namespace quorvex
