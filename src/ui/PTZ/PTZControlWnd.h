#pragma once
#include <QWidget>

class CPTZControlWnd : public QWidget { // the panel that steers the selected window's camera; one for all windows
    Q_OBJECT

public:
    CPTZControlWnd(QWidget* parent, bool, bool, bool);
};
