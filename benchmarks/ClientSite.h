// The site that the client shows, with its cameras and their streams.
#pragma once
#include "Site/Site.h"
#include <QCoreApplication>

inline void LoadClientSite()
{
    QString error;
    if (!site::Site::Instance()->Load(QCoreApplication::applicationDirPath() + "/site.json", &error))
        qFatal("%s", qPrintable(error));
}
