// The picture of a thermal camera, in which what is warm glows. On request it shows what the camera watches for.
#pragma once
#include "Livecast/Callback.h"
#include "Livecast/HeatPicture.h"
#include "Livecast/Scene.h"
#include <atomic>
#include <mutex>

namespace Livecast {

class PlayPort;

class HeatScene : public Scene {
public:
    HeatScene(const std::string& cameraID, const std::string& name);

    enum Mark { FireRegion = 1, HottestPlace = 4, FireTarget = 8, Rules = 16, Shielded = 32 };
    void ShowMarks(int marks, bool on); // from the GUI thread

    // These from any thread.
    // Of a picture of that size. False: none, or a rule is there.
    bool GetTemperature(QPointF place, QSizeF size, Mediora::TemperatureData& data) const;
    // Gets the values of the rules five times in a second of the pictures. Returns when no call runs any more, or at
    // once from inside one.
    using Receiver = Callback<int, AdditionDataInfo*>;
    void SetReceiver(int port, Receiver::Function receiver, void* user);

    QRegion Paint(QSize size, const QDateTime& now) override;

private:
    void SendRules(const QDateTime& now);
    void PaintMarks(QPainter& painter);
    void PaintMark(QPainter& painter, QPolygonF places, const QString& text = {}); // places in fractions

    HeatPicture m_sensor;
    site::Thermometry m_thermometry; // as it was for the last picture
    QImage m_colours;                // of the sensor's pixels
    QDateTime m_sent;
    std::atomic<int> m_marks{0}, m_factor{1}; // what is shown, and how large

    mutable std::mutex m_mutex;
    QImage m_heat; // the last one, guarded
    Receiver m_receiver;
    std::atomic<int> m_port{-1}; // handed to the receiver
    std::atomic<bool> m_isReceiverNew{false};
};

// That a port plays. Null: no thermal camera does, or the call is refused to its element; the last error is set.
HeatScene* FindHeat(const PlayPort* port, const std::string& elementID, const char* call);

} // namespace Livecast
