// Runs a test with windows for many cameras, too.
#pragma once
#include "Support/PlayWindow.h"
#include "ui/LiveView/PlayWindowsPtzMgr.h"
#include <QApplication>
#include <QTest>

inline void setPlayWindows(CPlayWindowsPtzMgr& manager, const QVector<PaneWindow*>& windows)
{
    QVector<CStreamPlayWindow*> forMany;
    QVector<CStreamPlayWindowWithTask*> others;
    for (PaneWindow* window : windows)
        if (auto* one = qobject_cast<CStreamPlayWindow*>(window)) forMany += one;
        else others += static_cast<CStreamPlayWindowWithTask*>(window);
    manager.SetPlayWindows(forMany);
    manager.SetPlayWindowsWithTask(others);
}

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
