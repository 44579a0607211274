#pragma once
#include "Site/Site.h"
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QTemporaryFile>

// Replaces the simulated site by what the text describes. The error, if any, is without the file's name.
inline QString LoadSite(const QByteArray& json)
{
    QTemporaryFile file;
    if (!file.open()) return file.errorString();
    file.write(json);
    file.close();
    QString error;
    const bool loaded = site::Site::Instance()->Load(file.fileName(), &error);
    return loaded == error.isEmpty() ? error.remove(file.fileName() + ": ") : "result and error differ";
}

// Ends the faults that were ordered. Those that never struck come back: with them, a test doesn't test what it says.
inline QString idleFaults()
{
    QStringList idle;
    for (const site::Fault& fault : site::Site::Instance()->ClearFaults())
        idle << QString::fromStdString(fault.call + " at " + fault.target);
    return idle.join(", ");
}

// The same with one device, "recorder", and one group, "hall", of these channels.
inline QString LoadHall(const QByteArray& channels)
{
    QJsonParseError error;
    QJsonArray list = QJsonDocument::fromJson("[" + channels + "]", &error).array();
    for (QJsonValueRef channel : list) {
        QJsonObject object = channel.toObject();
        object["deviceID"] = "recorder";
        channel = object;
    }
    const QJsonObject recorder{{"id", "recorder"}, {"name", "Recorder"}, {"address", "127.0.0.1"}},
        hall{{"id", "hall"}, {"name", "Hall"}, {"channels", list}};
    const QJsonObject site{{"devices", QJsonArray{recorder}}, {"groups", QJsonArray{hall}}};
    return error.error ? error.errorString() : LoadSite(QJsonDocument(site).toJson());
}
