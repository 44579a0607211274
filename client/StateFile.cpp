#include "StateFile.h"
#include "UtiloLib/UtiloLib.h"
#include <QFile>
#include <QSaveFile>

static QString FindPath(const QString& file)
{
    return QString::fromStdString(Fundo::CSingleton<utilolib::CUserDataPath>::Instance()->componentPath()) + file;
}

QJsonDocument ReadState(const QString& file)
{
    const qint64 enough = 1 << 16;
    QFile state(FindPath(file));
    return state.open(QIODevice::ReadOnly) ? QJsonDocument::fromJson(state.read(enough)) : QJsonDocument();
}

void WriteState(const QString& file, const QJsonDocument& state)
{
    QSaveFile saved(FindPath(file));
    saved.open(QIODevice::WriteOnly | QIODevice::Unbuffered); // else a full disk isn't noticed, and nothing is left
    saved.write(state.toJson());
    if (!saved.commit()) FUNDO_LOG(Warn, "%s: %s", qPrintable(saved.fileName()), qPrintable(saved.errorString()));
}
