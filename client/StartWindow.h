// The host's start page: the product's name and one large button for the plug-in.
#pragma once
#include "Hubstore/Hubstore.h"

class StartWindow : public QWidget {
    Q_OBJECT

public:
    explicit StartWindow(const hubstore::IAIInterface& plugin);

signals:
    void openClicked();
};
