#pragma once
#include <QTemporaryFile>
#include <unistd.h>

// Keeps what is logged while it lives, in place of the standard error stream.
class Logged {
public:
    Logged()
    {
        if (!m_file.open()) qFatal("%s", qPrintable(m_file.errorString()));
        dup2(m_file.handle(), STDERR_FILENO);
    }
    ~Logged()
    {
        dup2(m_before, STDERR_FILENO);
        close(m_before);
    }
    Logged(const Logged&) = delete;

    QByteArray Text() // so far
    {
        m_file.seek(0);
        return m_file.readAll();
    }

private:
    QTemporaryFile m_file;
    const int m_before = dup(STDERR_FILENO);
};
