// What the pages of the PTZ panel ask before something is lost that somebody has set up.
#pragma once
#include "PlayWindow/Question.h"

namespace ptz {

using namespace question; // its answers

// Waits for the answer. After it whoever asks may be gone, and the panel may have another camera. The texts of the
// buttons are keys of the panel's; the rest is as it is for every question.
Answer Ask(
    const QWidget* panel, const QString& title, const QString& text, const char* yes, const char* instead = nullptr,
    const std::function<bool()>& hasWayBack = [] { return true; });

} // namespace ptz
