/*
 * Reads the resident pages, statm's second field, and turns them into megabytes.
 */
#pragma once
#include <QFile>
#include <unistd.h>

inline double MemoryInUse() // MB, of this process
{
    QFile file("/proc/self/statm");
    file.open(QIODevice::ReadOnly);
    return file.readAll().split(' ').value(1).toDouble() * double(sysconf(_SC_PAGESIZE)) / 1e6;
}
