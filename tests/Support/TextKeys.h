#pragma once
#include <QCoreApplication>
#include <QTranslator>

// Shows by which class and key each text is asked for: hosts have texts of their own.
struct TextKeys : QTranslator {
    TextKeys() { QCoreApplication::installTranslator(this); }
    QString translate(const char* context, const char* key, const char*, int) const override
    {
        return QString(context) + ' ' + key;
    }
    bool isEmpty() const override { return false; }
};
