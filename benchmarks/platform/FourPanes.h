// Four panes of 1920x1080, made of a camera, a place and a parent, for a screen of 3840x2160.
#pragma once
#include "../ClientSite.h"
#include "BusyTime.h"
#include <QWidget>

template <class Pane> struct FourPanes : QWidget {
    FourPanes()
    {
        resize(3840, 2160);
        setPalette(QPalette(Qt::black, Qt::black));
        for (Pane& pane : panes) pane.winId();
        show();
        RunFor(500);
    }
    std::vector<WId> Windows() const
    {
        return {panes[0].winId(), panes[1].winId(), panes[2].winId(), panes[3].winId()};
    }

    Pane panes[4]{{"cam-01", {0, 0}, this}, {"cam-15", {1920, 0}, this}, {"cam-22", {0, 1080}, this},
        {"cam-30", {1920, 1080}, this}};
};
