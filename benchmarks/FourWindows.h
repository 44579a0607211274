// Four play windows on a wall of 1920x1080, with live pictures.
#pragma once
#include "../tests/Support/PlayWindow.h"
#include "Pulse.h"

// Shows the windows on construction and returns two seconds later, so a caller starts with running
// streams. The first camera can be chosen, the other three are fixed.
struct FourWindows : QWidget {
    explicit FourWindows(const char* first = "cam-01")
    {
        resize(1920, 1080);
        show();
        for (const char* camera : {first, "cam-15", "cam-22", "cam-30"}) {
            // The count before the push numbers the window: 3 goes to column 1, row 1, at (960,
            // 540).
            const int number = int(windows.size());
            windows.push_back(makePlayWindow(this));
            windows.back()->setGeometry(number % 2 * 960, number / 2 * 540, 960, 540);
            windows.back()->StartPreview(camera, 0);
        }
        RunFor(2000);
    }
    std::vector<WId> LivePictures() const
    {
        std::vector<WId> pictures;
        for (const auto& window : windows) pictures.push_back(inside(*window).ui.live->winId());
        return pictures;
    }

    // They are also children of this widget. As members they go before the base class deletes its
    // children, so none is deleted twice.
    std::vector<std::unique_ptr<PaneWindow>> windows;
};
