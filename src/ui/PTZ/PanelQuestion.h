// What the pages of the PTZ panel ask before something is lost that somebody has set up.
#pragma once
#include <QString>

class QWidget;

namespace ptz {

enum Answer { No, Yes, Instead }; // No also by Escape

// Waits for the answer. After it whoever asks may be gone, and the panel may have another camera. The buttons say what
// they do, by keys of the panel's texts; without the second one there is the usual "Cancel".
Answer Ask(const QWidget* panel, const QString& title, const QString& question, const char* yes,
    const char* instead = nullptr);

} // namespace ptz
