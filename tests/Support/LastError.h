/*
 * Puts module and code of Fundo's last error into one comparable string.
 */
#pragma once
#include "Fundo/Fundo.h"
#include <QString>

inline QString lastError() // of this thread: "50 10"
{
    const Fundo::Error::ErrorCode error = Fundo::Error::GetLastError();
    return QString("%1 %2").arg(error.module).arg(error.code);
}
