#pragma once
#include <QCoreApplication>

namespace KestPlayWindow {

class CPlaybackString { // why something can't be recorded, played or downloaded
public:
    static QString GetNoEnoughHDDSpaceText() { return Translate("NoEnoughHDDSpace"); }
    static QString GetStartTimeErrorText() { return Translate("TheStartTimeCannotBeEqualOrLargerThanTheEndTime"); }
    static QString GetNoRemoteDownloadPermissionText() { return Translate("NoPermissionOnRemoteDownload"); }

private:
    static QString Translate(const char* key) { return QCoreApplication::translate("CPlaybackString", key); }
};

} // namespace KestPlayWindow
