/*
 * Puts a page's question over the whole window, with its button keys translated; without a second
 * choice that text is empty.
 */
#include "ui/PTZ/PanelQuestion.h"
#include "ui/PTZ/PanelText.h"
#include <QWidget>

ptz::Answer ptz::Ask(const QWidget* panel, const QString& title, const QString& text, const char* yes,
    const char* instead, const std::function<bool()>& hasWayBack)
{
    QWidget* window = panel->window(); // never disabled, as the panel is
    return question::Ask(window, title, text, Text(yes), instead ? Text(instead) : QString(), hasWayBack);
}
