#pragma once
#include "Site/Site.h"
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
