// The page "Downloads": what the download centre knows of them, whoever has asked for them.
#pragma once
#include <QObject>

class Ui_VideoWindow;

class DownloadsPage : public QObject { // works with the widgets that the window's form has for it
    Q_OBJECT

public:
    DownloadsPage(const Ui_VideoWindow& ui, QObject* window);

private:
    void Count();
    void ShowCount(int open);

    const Ui_VideoWindow& m_ui;
    int m_open = 0; // downloads that aren't done
};
