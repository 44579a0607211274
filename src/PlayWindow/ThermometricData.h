// What a thermal camera measures, live and recorded: by rules that its device keeps, and at points that users have set.
// Blocks and records are taken as they come from the device, broken ones too.
#pragma once
#include "Mediora/Thermometry.h"
#include <QPolygonF>
#include <QSize>
#include <QString>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

class QEvent;
class QWidget;
struct NET_SDK_MANUAL_THERMOMETRY;

namespace KestPlayWindow {

struct MeasuringRule {
    int id = 0;                    // the rule's place in the block, or the device's number of a point
    QPolygonF places;              // fractions of the picture
    Mediora::TemperatureData data; // not valid: no value
};
using MeasuringRules = std::vector<MeasuringRule>;

MeasuringRules ReadRules(const std::string& block); // leaves out rules without places
MeasuringRule ReadPoint(const NET_SDK_MANUAL_THERMOMETRY& record);

// The first rule at a place of the picture. Points and lines are met up to reach pixels beside them. Null: none.
const MeasuringRule* FindRule(const MeasuringRules& rules, const QPointF& place, const QSizeF& picture, int reach = 5);

QString DescribeTemperature(const Mediora::TemperatureData& data); // a line for each value
QString GetRuleText(const Mediora::TemperatureData& data);         // the value that counts; a line has none

// Shows what is measured where the left button was pressed or released in the window. Nothing for data not valid.
void TellTemperature(
    QWidget* window, const QEvent& event, const std::function<Mediora::TemperatureData(const QPoint& at)>& measure);

} // namespace KestPlayWindow

// The newest values of the rules: the player brings them, the GUI thread asks. Copies share them.
class CThermometricData {
public:
    static void Receive(int port, AdditionDataInfo* block, void* data); // for previews and players, with this as data
    void ProcessThermometricData(const char* block, int size);
    KestPlayWindow::MeasuringRules GetRules() const;
    // Measures at a place of the picture, or takes the value of the rule there. Not valid: no value.
    template <class Player>
    Mediora::TemperatureData Measure(const Player& player, const QSize& picture, const QPointF& place) const
    {
        Mediora::TemperatureData data;
        const bool isMeasured =
            player.GetTemperatureData(data, picture.width(), picture.height(), float(place.x()), float(place.y()));
        return isMeasured ? data : MeasureByRule(picture, place);
    }

private:
    Mediora::TemperatureData MeasureByRule(const QSize& picture, const QPointF& place) const;

    struct Newest {
        std::mutex mutex; // guards the block
        std::string block;
    };
    std::shared_ptr<Newest> m_newest = std::make_shared<Newest>();
};
