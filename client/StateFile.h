// What a window shows, from one run of the client to the next: a small file in the user's data folder.
#pragma once
#include <QJsonDocument>

QJsonDocument ReadState(const QString& file); // empty when there is none, or it is damaged
void WriteState(const QString& file, const QJsonDocument& state);
