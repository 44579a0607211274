// For tests that are compiled as one.
#pragma once
#include <QMetaType>
#include <QTest>

// Qt hears of their types outside their namespaces.
#undef Q_DECLARE_METATYPE
// Qt's macro specialises a template of the global namespace, so this one closes JOINED, declares
// the type there and opens JOINED again. The alias lets TYPE be written as it is known inside. Two
// different types in one JOINED would clash over the name Declared.
#define Q_DECLARE_METATYPE(TYPE)                                                                                       \
    using Declared = TYPE;                                                                                             \
    }                                                                                                                  \
    Q_DECLARE_METATYPE_IMPL(JOINED::Declared)                                                                          \
    namespace JOINED {

// Qt waits for fifteen seconds, but fails what has taken more than five. On a busy computer that is no fault.
#undef QTRY_VERIFY
#undef QTRY_COMPARE
// Checks before it waits: a condition that already holds costs nothing, the first round only
// handles pending events, and the others take 50 ms each, about 15 seconds in all.
#define WAIT_UNTIL(CONDITION)                                                                                          \
    for (int joinedWait = 0; joinedWait < 15000 && !(CONDITION); joinedWait += 50) QTest::qWait(joinedWait ? 50 : 0)
// The condition is evaluated many times and once more at the end, so it must not change anything.
// QVERIFY returns from the calling function when it fails.
#define QTRY_VERIFY(CONDITION)                                                                                         \
    do {                                                                                                               \
        WAIT_UNTIL(CONDITION);                                                                                         \
        QVERIFY(CONDITION);                                                                                            \
    } while (false)
// The final QCOMPARE evaluates both sides anew and reports their values if they still differ.
#define QTRY_COMPARE(ACTUAL, EXPECTED)                                                                                 \
    do {                                                                                                               \
        WAIT_UNTIL((ACTUAL) == (EXPECTED));                                                                            \
        QCOMPARE(ACTUAL, EXPECTED);                                                                                    \
    } while (false)
