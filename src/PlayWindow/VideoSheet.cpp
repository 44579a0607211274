#include "PlayWindow/VideoSheet.h"
#include "KestGUIToolkit/File.h"
#include "PlayWindow/ScreenClass.h"
#include <QRegularExpression>

QString KestPlayWindow::VideoSheet()
{
    QString sheet = KestGUIToolkit::CFile::ReadAll(
        {QStringLiteral("VideoClient.qss")}, QStringLiteral(":/Kest7310/Qss/Qss/Video.C/"));
    // Every rule costs time whenever a widget is made: those for other screens are left out.
    const QString others = R"((?<=})(?![^{]*"%1")[^{}]*\[screen="[^{}]*{[^}]*})";
    return sheet.remove(QRegularExpression(others.arg(quorvex::ScreenSizes())));
}
