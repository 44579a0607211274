#include "PlayWindow/PlainText.h"

namespace KestPlayWindow {

QString PlainText(const QString& text)
{
    const int longest = 200;
    const QString unseen(QChar(0x200B)); // a space without a width: behind it, no word is the name of an element
    QString plain = text;
    if (text.size() > longest) {
        const bool isCharacterCut = text[longest - 1].isHighSurrogate();
        plain = text.left(longest - isCharacterCut) + "\u2026";
    }
    for (const QChar end : {QChar('\n'), QChar('\r'), QChar(QChar::LineSeparator), QChar(QChar::ParagraphSeparator)})
        plain.replace(end, ' ');
    return plain.replace('<', '<' + unseen).replace("&lt;", '&' + unseen + "lt;");
}

} // namespace KestPlayWindow
