/*
 * Joins the texts of files in the order of their names, skipping those that don't open, and builds
 * paths beside the program.
 */
#include "KestGUIToolkit/File.h"
#include <QCoreApplication>
#include <QFile>

QString KestGUIToolkit::CFile::ReadAll(const QStringList& names, const QString& folder)
{
    QString text;
    for (const QString& name : names) {
        // No separator is added between the two.
        QFile file(folder + name);
        if (file.open(QIODevice::ReadOnly)) text += QString::fromUtf8(file.readAll());
    }
    return text;
}

QString KestGUIToolkit::GetTargetPathFile(const QString& relativePath)
{
    return QCoreApplication::applicationDirPath() + "/" + relativePath;
}
