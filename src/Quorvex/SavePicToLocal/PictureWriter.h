// Writes pictures of alarms as files: complete ones or none, and never over another.
#pragma once
#include "Quorvex/SavePicToLocal/QuorixSavePicMgr.h"
#include <QHash>
#include <QSet>

class QFile;

namespace quorvex {

struct SavingResult {
    bool isSaved = false;
    QString reason; // why the disk refuses it; empty, too, when the picture cannot be cut
    QString camera; // the camera whose folder this is about; empty: all of them
};

class PictureWriter { // on one thread at a time
public:
    static constexpr int neededGiB = 2; // so much space has to be free
    explicit PictureWriter(const QString& root) : m_root(root) {}
    SavingResult Write(const SavePicRequest& request);

private:
    void TidyUp(const QString& folder);
    int MakeFile(const QString& base, QFile& file); // returns the number of its name; -1: it can't be made
    SavingResult Deny(const QString& camera, const QString& reason) const;

    const QString m_root;
    QHash<QString, int> m_numbers; // the next one for each name that is taken
    QSet<QString> m_tidied;        // folders
};

} // namespace quorvex
