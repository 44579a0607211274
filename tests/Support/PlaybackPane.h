/*
 * Sets up a playback window together with its full menu, so that tests can drive the player and
 * choose entries.
 */
#pragma once
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"

inline auto allPlaybackEntries() // of the menu
{
    using Menu = KestPlayWindow::PlaybackMenuParam;
    QList<Menu::PlaybackActionType> all;
    // Relies on an enum without gaps from 1 to PrivacyMask; an entry added behind PrivacyMask
    // would be missing from the menu.
    for (int entry = 1; entry <= Menu::PrivacyMask; ++entry) all += Menu::PlaybackActionType(entry);
    return all;
}

struct PlaybackPane : QWidget { // a window that plays the past, with its menu
    explicit PlaybackPane(QSize size)
    {
        resize(size);
        menu.CreateMenu(allPlaybackEntries());
        window = new KestPlayWindow::CInstantPlaybackDisplayWnd(&menu, this);
        window->setGeometry(rect());
        show();
    }
    KestPlayWindow::CInstantPlaybackController& player() const { return window->GetPlayer(); }

    KestPlayWindow::CPlaybackMenuManager menu{this};
    KestPlayWindow::CInstantPlaybackDisplayWnd* window;
};
