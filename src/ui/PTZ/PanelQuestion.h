// What the pages of the PTZ panel ask before something is lost that somebody has set up.
#pragma once
#include "PlayWindow/Question.h"

namespace ptz {

using namespace question; // its answers

// Waits for the answer. After it whoever asks may be gone, and the panel may have another camera. The buttons say what
// they do, by keys of the panel's texts; without the second one there is the usual "Cancel".
Answer Ask(
    const QWidget* panel, const QString& title, const QString& text, const char* yes, const char* instead = nullptr);

} // namespace ptz
