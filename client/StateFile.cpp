/*
 * Keeps JSON documents as files in the user's data folder, and holds in s_unwritten what could not
 * be written. WriteState puts a new state there first and then tries all that is waiting, so that
 * an earlier failure is made good along with it. ReadState looks there before it opens the file,
 * since the file may be older than the last state.
 */
#include "StateFile.h"
#include "PlayWindow/ShowInfo.h"
#include "UtiloLib/UtiloLib.h"
#include <QApplication>
#include <QDateTime>
#include <QFile>
#include <QLocale>
#include <QMap>
#include <QSaveFile>

static QString FindPath(const QString& file)
{
    return QString::fromStdString(Fundo::CSingleton<utilolib::CUserDataPath>::Instance()->componentPath()) + file;
}

static QMap<QString, QByteArray> s_unwritten; // by the path: there may be room the next time

QJsonDocument ReadState(const QString& file)
{
    const QString path = FindPath(file);
    if (s_unwritten.contains(path)) return QJsonDocument::fromJson(s_unwritten[path]);
    // That is 16 MiB. A file cut off there no longer parses and is treated as damaged.
    const qint64 enough = 1 << 24; // for turns of all cameras of a large site
    QFile state(path);
    const QByteArray text = state.open(QIODevice::ReadOnly) ? state.read(enough) : QByteArray();
    QJsonParseError error;
    const QJsonDocument read = QJsonDocument::fromJson(text, &error);
    // A missing, unreadable or empty file gives an empty text. That is no damage, and the null
    // document is returned without a message.
    if (text.isEmpty() || error.error == QJsonParseError::NoError) return read;
    const QString now = QLocale::c().toString(QDateTime::currentDateTime(), " yyyy-MM-dd hh-mm-ss-zzz");
    state.rename(path + " damaged" + now); // else the next state would be written over it
    // After a successful rename, fileName() is the new name, so the message leads to the file that
    // was kept.
    KestPlayWindow::ShowInfo(QApplication::activeWindow(),
        QObject::tr("Cameras or settings don't come back: their file is damaged. %1").arg(state.fileName()));
    return {};
}

static QString Write(const QString& path, const QByteArray& text) // why not; empty: it is written
{
    // The old file stays whole until commit() puts the new one in its place.
    QSaveFile file(path);
    const bool isWritten =
        file.open(QIODevice::WriteOnly | QIODevice::Unbuffered) // buffered, it fails without a reason
        && file.write(text) == text.size() && file.commit();
    return isWritten ? QString() : path + ": " + file.errorString();
}

void WriteState(const QString& file, const QJsonDocument& state)
{
    static bool s_isTold = false; // once, until all is written
    s_unwritten[FindPath(file)] = state.toJson();
    QString failure;
    for (auto each = s_unwritten.begin(); each != s_unwritten.end();) {
        const QString reason = Write(each.key(), *each);
        if (!reason.isEmpty()) failure = reason;
        // erase returns the entry that follows, so the loop itself has no step.
        each = reason.isEmpty() ? s_unwritten.erase(each) : each + 1;
    }
    const bool wasTold = std::exchange(s_isTold, !failure.isEmpty());
    if (wasTold || failure.isEmpty()) return;
    FUNDO_LOG(Warn, "%s", qPrintable(failure));
    KestPlayWindow::ShowInfo(QApplication::activeWindow(),
        QObject::tr("Cameras and settings won't come back after a restart. %1").arg(failure));
}
