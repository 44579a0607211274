// A pop-up takes the mouse from the widgets below it, and Qt doesn't paint them anew when it has left: a button that
// has opened one would stay lit. It filters the events of the whole program.
#pragma once
#include <QObject>
#include <QPointer>
#include <QVector>
#include <QWidget>

class StaleHover : public QObject {
    Q_OBJECT

public:
    StaleHover();

private:
    bool eventFilter(QObject* object, QEvent* event) override;
    void End(const QWidget* window = nullptr); // null: in all

    QVector<QPointer<QWidget>> m_lit; // since a pop-up has opened
};
