// What a window shows, from one run of the client to the next: a small file in the user's data folder.
#pragma once
#include <QJsonDocument>

QJsonDocument ReadState(const QString& file); // empty: there is none, or nothing in it; a damaged one is told and kept
// What can't be written, which the user is told, is tried again with the next state of any window.
void WriteState(const QString& file, const QJsonDocument& state);
