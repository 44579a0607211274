// Writes pictures of alarms as files: complete ones or none, and never over another.
#pragma once
#include "Quorvex/SavePicToLocal/QuorixSavePicMgr.h"
#include <QHash>
#include <chrono>
#include <map>

class QFile;

namespace quorvex {

class PictureWriter { // belongs to one thread
public:
    void Write(const SavePicRequest& request, const QString& root); // unless the picture is saved already

private:
    bool Save(const SavePicRequest& request, const QString& root);
    bool SaveFile(const QString& base, const QByteArray& bytes);
    bool Fail(const std::string& reason, const QString& where);
    bool Fail(const std::string& reason, const QFile& file);

    QHash<QString, int> m_numbers; // the next one for each name that is taken
    std::map<std::string, std::chrono::steady_clock::time_point> m_silentUntil; // for each reason
};

} // namespace quorvex
