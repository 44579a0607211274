/*
 * Decimal units: whole numbers below 1 GB, one decimal from there on.
 */
#pragma once
#include <QLocale>

inline QString SizeText(qint64 bytes) // "418 MB", "1.3 GB"
{
    const int digits = bytes < 1'000'000'000 ? 0 : 1;
    return QLocale::c().formattedDataSize(bytes, digits, QLocale::DataSizeSIFormat);
}
