// Runs a test with windows for many cameras, too.
#pragma once
#include "Support/PlayWindow.h"
#include <QApplication>
#include <QTest>

template <class Test> int testBothKinds(int argc, char** argv)
{
    QApplication app(argc, argv);
    int failed = 0;
    for (const bool kind : {false, true}) {
        isForMany = kind;
        Test test;
        failed += QTest::qExec(&test, argc, argv);
    }
    return failed;
}
