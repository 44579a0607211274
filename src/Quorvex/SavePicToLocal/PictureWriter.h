// Writes pictures of alarms as files: complete ones or none, and never over another.
#pragma once
#include "Quorvex/SavePicToLocal/QuorixSavePicMgr.h"
#include <QHash>

class QFile;

namespace quorvex {

struct SavingResult {
    bool isSaved = false;
    QString reason; // why the disk refuses it; empty, too, when the picture cannot be cut
    QString camera; // whose folder this is about; empty: all of them
};

class PictureWriter { // on one thread at a time
public:
    static constexpr int neededGiB = 2; // that have to be free
    explicit PictureWriter(const QString& root) : m_root(root) {}
    SavingResult Write(const SavePicRequest& request);

private:
    QString MakeFile(const QString& base, QFile& file); // returns the name that it gets once it is complete
    SavingResult Deny(const QString& camera, const QString& reason) const;

    const QString m_root;
    QHash<QString, int> m_numbers; // the next one for each name that is taken
};

} // namespace quorvex
