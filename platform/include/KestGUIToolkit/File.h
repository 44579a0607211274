#pragma once
#include <QStringList>

namespace KestGUIToolkit {

struct CFile {
    static QString ReadAll(const QStringList& names, const QString& folder); // joined in order; a missing file is empty
};

QString GetTargetPathFile(const QString& relativePath); // of a file that was installed with the program

} // namespace KestGUIToolkit
