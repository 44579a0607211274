#pragma once
#include <QValidator>
#include <QVector>
#include <algorithm>

namespace KestGUIToolkit {

class CRegExpValidator : public QValidator { // at most so many characters, none of which controls anything
    Q_OBJECT

public:
    explicit CRegExpValidator(int maxLength, QObject* parent = nullptr) : QValidator(parent), m_maxLength(maxLength) {}
    State validate(QString& text, int&) const override
    {
        const bool isControlling =
            std::any_of(text.cbegin(), text.cend(), [](QChar c) { return c.category() == QChar::Other_Control; });
        return isControlling || text.toUcs4().size() > m_maxLength ? Invalid : Acceptable;
    }

private:
    const int m_maxLength;
};

} // namespace KestGUIToolkit
