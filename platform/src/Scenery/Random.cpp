/*
 * Mixes the three numbers into 64 bits, whose upper 53 make a fraction below 1.
 */
#include "Scenery/Random.h"

double scenery::Random(uint seed, int a, int b)
{
    quint64 bits = (quint64(seed) << 32 | quint32(a)) + quint64(b) * 0x9E3779B97F4A7C15;
    for (const int shift : {30, 27, 31}) bits = (bits ^ bits >> shift) * 0xBF58476D1CE4E5B9;
    return double(bits >> 11) / double(quint64(1) << 53);
}
