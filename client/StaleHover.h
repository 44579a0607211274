// A pop-up takes the mouse from the widgets below it, and Qt doesn't tell them that it has left: a button that has
// opened one would stay lit. It filters the events of the whole program.
#pragma once
#include <QObject>

class StaleHover : public QObject {
    Q_OBJECT

private:
    bool eventFilter(QObject* object, QEvent* event) override;
    static void End();
};
