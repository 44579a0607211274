// The dashboard's library, loaded as a host loads it.
#pragma once
#include "Hubstore/Hubstore.h"
#include <QCoreApplication>
#include <QLibrary>
#include <memory>

// The caller owns the interface. Its code stays loaded when the local QLibrary goes, as only an
// explicit unload() releases it. A missing library or function ends the program.
inline std::unique_ptr<hubstore::IAIInterface> LoadPlugin()
{
    QLibrary library(QCoreApplication::applicationDirPath() + "/libQuorvex.so");
    const auto getAIInterface = reinterpret_cast<hubstore::IAIInterface* (*)()>(library.resolve("getAIInterface"));
    if (!getAIInterface) qFatal("%s", qPrintable(library.errorString()));
    return std::unique_ptr<hubstore::IAIInterface>(getAIInterface());
}
