/*
 * Reads a recorder's HTTP login from JSON and writes the RTSP address for a span of a camera's
 * records.
 */
#include "Site/HttpAccess.h"
#include "Site/JsonNode.h"
#include "Site/Site.h"
#include <QDateTime>
#include <QLocale>

namespace site {

HttpAccess ReadHttpAccess(const JsonNode& node)
{
    // User and password must be there and not empty; the others have defaults.
    return {node["user"].Identifier(), node["password"].Identifier(), node["isMapped"].Flag(false),
        node["tellsLength"].Flag(true), node["file"].Text()};
}

std::string PlaybackAddress(const kest7310::ICamera& camera, int64_t begin, int64_t end)
{
    const auto time = [](int64_t seconds) {
        return QLocale::c().toString(QDateTime::fromSecsSinceEpoch(seconds, Qt::UTC), httpTimeFormat);
    };
    // Channel 3 gives track 301, and second 0 the time 19700101T000000Z.
    return QString("rtsp://%1/Streaming/tracks/%2?starttime=%3&endtime=%4")
        .arg(QString::fromStdString(camera.GetDeviceData().address))
        .arg(camera.GetChannelNo() * 100 + 1) // its main stream
        .arg(time(begin), time(end))
        .toStdString();
}

} // namespace site
