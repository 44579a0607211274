// The host's start page: the product's name, and a large button for each window that can be opened.
#pragma once
#include "Hubstore/Hubstore.h"

class QToolButton;

class StartWindow : public QWidget {
    Q_OBJECT

public:
    explicit StartWindow(const hubstore::IAIInterface& plugin);

signals:
    void dashboardClicked();
    void videoClicked();

private:
    QToolButton* AddButton(const QString& name, const QString& icon);
    void keyPressEvent(QKeyEvent* event) override;
};
