#include "StateFile.h"
#include "PlayWindow/ShowInfo.h"
#include "UtiloLib/UtiloLib.h"
#include <QApplication>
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
    static bool s_isTold = false; // once for all files and changes
    QSaveFile saved(FindPath(file));
    // Unbuffered: else a full disk isn't noticed, and nothing is left.
    const bool isOpen = saved.open(QIODevice::WriteOnly | QIODevice::Unbuffered);
    if (isOpen) saved.write(state.toJson());
    if ((isOpen && saved.commit()) || std::exchange(s_isTold, true)) return;
    FUNDO_LOG(Warn, "%s: %s", qPrintable(saved.fileName()), qPrintable(saved.errorString()));
    KestPlayWindow::showInfo(QApplication::activeWindow(),
        QObject::tr("Cameras and settings won't come back after a restart. %1: %2")
            .arg(saved.fileName(), saved.errorString()));
}
