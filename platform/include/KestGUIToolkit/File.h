#pragma once
#include <QStringList>

namespace KestGUIToolkit {

struct CFile {
    static QString ReadAll(const QStringList& names, const QString& folder); // texts in order; a missing file is empty
};

QString GetTargetPathFile(const QString& relativePath); // where a file is that was installed with the program

} // namespace KestGUIToolkit
