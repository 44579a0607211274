// How records are read that devices send as JSON: each has a function Read (json, record).
#pragma once
#include "JSONStruct/Record.h"
#include <QJsonDocument>
#include <QJsonObject>
#include <string>

namespace Featurix {

template <class R> bool ParseJson(R& record, const std::string& text)
{
    record = R();
    QJsonDocument document;
    if (!protocol::IsTooLong(text, protocol::longestText))
        document = QJsonDocument::fromJson(QByteArray::fromStdString(text));
    if (document.isObject()) Read(QJsonValue(document.object()), record);
    return record.valid = document.isObject();
}

} // namespace Featurix
