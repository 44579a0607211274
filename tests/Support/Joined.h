// For tests that are compiled as one: Qt hears of their types outside their namespaces.
#pragma once
#include <QMetaType>
#undef Q_DECLARE_METATYPE
#define Q_DECLARE_METATYPE(TYPE)                                                                                       \
    using Declared = TYPE;                                                                                             \
    }                                                                                                                  \
    Q_DECLARE_METATYPE_IMPL(JOINED::Declared)                                                                          \
    namespace JOINED {
