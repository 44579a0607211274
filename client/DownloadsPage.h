// The page "Downloads": what the download centre knows of them, whoever has asked for them.
#pragma once
#include <QList>
#include <QObject>

class DownloadRow;
class QModelIndex;
class Ui_VideoWindow;

class DownloadsPage : public QObject { // works with the widgets that the window's form has for it
    Q_OBJECT

public:
    DownloadsPage(const Ui_VideoWindow& ui, QObject* window);

private:
    void Add(int first, int last);
    void Remove(int first, int last);
    void Count();

    const Ui_VideoWindow& m_ui;
    QList<DownloadRow*> m_rows;
};
