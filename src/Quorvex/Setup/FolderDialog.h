#pragma once
class QString;
class QWidget;

namespace quorvex {

// Asks for a folder, beginning with the given one. Empty: none was chosen. The parent may be gone afterwards.
QString AskForFolder(QWidget* parent, const QString& title, const QString& folder);

} // namespace quorvex
