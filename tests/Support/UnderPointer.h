// Who gets a click: the screen knows how native windows are stacked, and Qt doesn't. For a *ScreenTest.
#pragma once
#include "Support/Controls.h"
#include <QCursor>
#include <memory>
#include <xcb/xcb.h>

inline xcb_connection_t* connectToScreen() // as another program
{
    static xcb_connection_t* const screen = xcb_connect(nullptr, nullptr);
    return screen;
}

inline void moveOnScreen(const QWidget& window, QPoint place) // as a window manager does when the user drags it
{
    const int32_t values[]{place.x(), place.y()};
    xcb_configure_window(
        connectToScreen(), xcb_window_t(window.winId()), XCB_CONFIG_WINDOW_X | XCB_CONFIG_WINDOW_Y, values);
    xcb_flush(connectToScreen());
}

inline QWidget* findUnderPointer(QPoint place) // on the screen; null: none of ours
{
    xcb_connection_t* const screen = connectToScreen();
    const xcb_window_t root = xcb_setup_roots_iterator(xcb_get_setup(screen)).data->root;
    QCursor::pos(); // waits until the screen has heard all that Qt told it
    xcb_window_t window = root;
    for (xcb_window_t child = root; child;) {
        window = child;
        const auto request = xcb_translate_coordinates(screen, root, window, int16_t(place.x()), int16_t(place.y()));
        const std::unique_ptr<xcb_translate_coordinates_reply_t, decltype(&free)> reply(
            xcb_translate_coordinates_reply(screen, request, nullptr), free);
        child = reply ? reply->child : 0;
    }
    QWidget* native = QWidget::find(window);
    QWidget* inside = native ? native->childAt(native->mapFromGlobal(place)) : nullptr;
    return inside ? inside : native;
}

inline QStringList findCovered(const QWidget& window) { return findCovered(window, findUnderPointer); }
