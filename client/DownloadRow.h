#pragma once
#include <QElapsedTimer>
#include <QFrame>
#include <QPersistentModelIndex>
#include <QStringList>
#include <memory>

class Ui_DownloadRow;

class DownloadRow : public QFrame { // a download on the page "Downloads"
    Q_OBJECT

public:
    DownloadRow(const QModelIndex& download, QWidget* parent);
    ~DownloadRow() override;
    void Follow(); // what the download centre tells

private:
    bool eventFilter(QObject* watched, QEvent* event) override;
    QString Describe(int state) const;
    QStringList TimeLeft() const; // empty: not known yet
    void PauseOrContinue();
    void ShowFolder() const;
    void Delete();

    const std::unique_ptr<Ui_DownloadRow> m_ui;
    const QPersistentModelIndex m_download;
    int m_state = -1;
    QElapsedTimer m_running; // this time
    int m_firstPercent = 0;  // of it
};
