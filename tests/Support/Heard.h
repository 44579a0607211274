#pragma once
#include "Fundo/Fundo.h"
#include <QStringList>
#include <mutex>

// The states that an observer is told, on any thread, as text: "0 8(50,10) 13".
class Heard {
public:
    void Add(int state, const Fundo::Error::ErrorCode& error = {})
    {
        std::lock_guard lock(m_mutex);
        m_states << QString::number(state)
                + (error.code ? QString("(%1,%2)").arg(error.module).arg(error.code) : QString());
    }
    QString Text() const
    {
        std::lock_guard lock(m_mutex);
        return m_states.join(' ');
    }
    QString Take() // what it was told since the last time
    {
        std::lock_guard lock(m_mutex);
        return std::exchange(m_states, {}).join(' ');
    }

private:
    mutable std::mutex m_mutex;
    QStringList m_states;
};
