#pragma once
class QString;
class QWidget;

namespace quorvex {

// Asks for a folder, beginning with the given one. Empty: none was chosen, or the parent has gone.
QString AskForFolder(QWidget* parent, const QString& title, const QString& folder);

} // namespace quorvex
