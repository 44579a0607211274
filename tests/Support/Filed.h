#pragma once
#include "Mediora/PlayLocalFile.h"
#include "Site/SavedFiles.h"
#include <QStringList>

// What the host's list of files has got since it had so many: for whom, and whether it can be played.
inline QStringList filedSince(size_t before)
{
    QStringList found;
    const auto files = site::GetSavedFiles();
    for (size_t i = before; i < files.size(); ++i)
        found += QString::fromStdString(files[i].ownerID + ' ' + files[i].ownerName)
            + (Mediora::CPlayLocalFile().StartPlay(files[i].path, 0, {}) ? "" : " unusable");
    return found;
}
