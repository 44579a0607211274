// Runs a test with windows for many cameras, too: ctest starts it once for each kind, at the same time.
#pragma once
#include "Support/PlayWindow.h"
#include <QApplication>
#include <QTest>

template <class Test> int testBothKinds(int argc, char** argv)
{
    QApplication app(argc, argv);
    isForMany = qEnvironmentVariable("RUN").endsWith("ForMany");
    Test test;
    return QTest::qExec(&test, argc, argv);
}
