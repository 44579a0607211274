#pragma once

class QWidget;

namespace quorvex {

void ShowFocusFrame(QWidget* widget, bool on); // over all that a card or picture shows: the keys have reached it

} // namespace quorvex
