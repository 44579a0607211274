// What is asked before something is lost that somebody has made.
#pragma once
#include <QString>
#include <functional>

class QWidget;

namespace question {

enum Answer { No, Yes, Instead }; // No also by Escape

// Waits for the answer; whoever asks may be gone afterwards. The buttons say what they do; without the second one there
// is the usual "Cancel". While hasWayBack is false, even "No" would lose something: Escape then leaves the question
// open.
Answer Ask(
    QWidget* window, const QString& title, const QString& text, const QString& yes, const QString& instead = {},
    const std::function<bool()>& hasWayBack = [] { return true; });

} // namespace question
