#pragma once

namespace KestPlayWindow::PlaybackMenuParam {

enum PlaybackActionType { Screenshot = 17 }; // entries in the menu of a recorded picture

}
