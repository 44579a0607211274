/*
 * Tells the library where to keep its data: in the site's dataFolder or, if that is empty, below
 * the user's generic data location. The folder is created on each call.
 */
#include "UtiloLib/UtiloLib.h"
#include "Site/Site.h"
#include <QDir>
#include <QStandardPaths>

std::string utilolib::CUserDataPath::componentPath() const
{
    QString folder = site::Site::Instance()->Setting("dataFolder").toString();
    if (folder.isEmpty()) folder = QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + "/Quorvex";
    QDir().mkpath(folder);
    return folder.toStdString() + "/";
}

template <> utilolib::CUserDataPath* Fundo::CSingleton<utilolib::CUserDataPath>::Instance()
{
    static utilolib::CUserDataPath path;
    return &path;
}
