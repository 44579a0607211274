#include "DownloadsPage.h"
#include "DownloadRow.h"
#include "Hubstore/Hubstore.h"
#include "Panelstore/DownloadCentre.h"
#include "logical/DownloadInterface.h"
#include "ui_VideoWindow.h"
#include <QDesktopServices>
#include <QDir>
#include <QUrl>

using Panelstore::CDownloadCentre;

DownloadsPage::DownloadsPage(const Ui_VideoWindow& ui, QObject* window) : QObject(window), m_ui(ui)
{
    Panelstore::DownloadComm::SetOperateHandler([](const protocol::OperateDownloadRequestData& command) {
        Fundo::CSingleton<KestPlayWindow::DownloadInterface>::Instance()->onDownloadOperate(command);
    });
    const CDownloadCentre* centre = CDownloadCentre::Instance();
    connect(centre, &CDownloadCentre::rowsInserted, this,
        [this](const QModelIndex&, int first, int last) { Add(first, last); });
    connect(centre, &CDownloadCentre::rowsRemoved, this,
        [this](const QModelIndex&, int first, int last) { Remove(first, last); });
    connect(centre, &CDownloadCentre::dataChanged, this, [this](const QModelIndex& first, const QModelIndex& last) {
        for (int row = first.row(); row <= last.row(); ++row) m_rows[row]->Follow();
        Count();
    });
    const QString folder =
        QString::fromStdString(hubstore::CLocalDataManagerDelegate().GetVideoSystemConfig()->GetDownloadFolder());
    ui.labelDownloads->setTextFormat(Qt::PlainText);
    ui.labelDownloads->setText(tr("Downloads are saved in %1").arg(QDir::toNativeSeparators(QDir(folder).path())));
    connect(ui.btnDownloadFolder, &QPushButton::clicked, this,
        [folder] { QDesktopServices::openUrl(QUrl::fromLocalFile(folder)); });
    Add(0, centre->rowCount() - 1);
}

void DownloadsPage::Add(int first, int last)
{
    for (int row = first; row <= last; ++row) {
        m_rows.insert(row, new DownloadRow(CDownloadCentre::Instance()->index(row), m_ui.rowsDownloads));
        m_ui.layoutRows->insertWidget(row, m_rows[row]);
    }
    Count();
}

void DownloadsPage::Remove(int first, int last)
{
    while (last >= first) m_rows.takeAt(last--)->deleteLater(); // its button may have asked for it
    Count();
}

void DownloadsPage::Count()
{
    int count = 0;
    for (int row = 0; row < m_rows.size(); ++row)
        count += CDownloadCentre::Instance()->index(row).data(CDownloadCentre::StateRole) != CDownloadCentre::Done;
    m_ui.btnDownloads->setText(count ? tr("Downloads") + QString(" %1").arg(count) : tr("Downloads"));
    m_ui.frameNoDownloads->setVisible(m_rows.isEmpty());
}
