// The points at which a thermal camera measures because somebody has set them there.
#pragma once
#include "PlayWindow/InBackground.h"
#include "PlayWindow/ThermometricData.h"
#include <QObject>
#include <memory>

namespace kest7310 {
struct ICamera;
}

class CLiveManualThermometryData : public QObject {
    Q_OBJECT

public:
    void StartCallBack(const kest7310::ICamera& camera); // the device forgets the points without it
    void StopCallBack();
    bool IsCallBackStarted() const { return m_stream != nullptr; } // the device has agreed
    // The points that the device measures. New ones that it hasn't told of yet have no value and no number above 0.
    const KestPlayWindow::MeasuringRules& GetPoints() const { return m_points; }
    void SetManualThermometryPoint(const QPointF& place); // a fraction of the picture
    void DeleteManualTherData(int ruleID);
    void DeleteAllManualTherData(); // that the device has told of
    void ClearData();               // here only: the device goes on, and tells of them again

signals:
    void SignalManualThermometryCancelID(int iRuleID);        // a point is taken away
    void SignalManualThermometryData();                       // there are other points, or other values
    void SignalRefused(const char* key, const QString& more); // the text that tells why, and what stands for its %1

private:
    class Stream;
    using Points = KestPlayWindow::MeasuringRules;
    void OnStream(const std::shared_ptr<Stream>& stream);
    void OnPoints(const Points& points);
    void OnSet(const QPointF& place, bool isDone);
    void TellRefusal(const char* key, const QString& reason);

    const kest7310::ICamera* m_camera = nullptr; // null: stopped
    KestPlayWindow::AnswerOwner m_owner;         // of the newest stream
    std::shared_ptr<Stream> m_stream;
    Points m_points;
};
