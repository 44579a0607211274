#include "DownloadsPage.h"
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
    connect(centre, &CDownloadCentre::rowsInserted, this, &DownloadsPage::Count);
    connect(centre, &CDownloadCentre::rowsRemoved, this, &DownloadsPage::Count);
    connect(centre, &CDownloadCentre::dataChanged, this,
        [this](const QModelIndex&, const QModelIndex&, const QVector<int>& roles) {
            if (roles.contains(CDownloadCentre::StateRole)) Count();
        });
    const QString folder =
        QString::fromStdString(hubstore::CLocalDataManagerDelegate().GetVideoSystemConfig()->GetDownloadFolder());
    ui.labelDownloads->setTextFormat(Qt::PlainText);
    ui.labelDownloads->setText(tr("Downloads are saved in %1").arg(QDir::toNativeSeparators(QDir(folder).path())));
    connect(ui.btnDownloadFolder, &QPushButton::clicked, this,
        [folder] { QDesktopServices::openUrl(QUrl::fromLocalFile(folder)); });
    Count();
}

void DownloadsPage::Count()
{
    const CDownloadCentre* centre = CDownloadCentre::Instance();
    const int all = centre->rowCount();
    int count = 0;
    for (int row = 0; row < all; ++row)
        count += centre->index(row).data(CDownloadCentre::StateRole) != CDownloadCentre::Done;
    m_ui.btnDownloads->setText(count ? tr("Downloads") + QString(" %1").arg(count) : tr("Downloads"));
    m_ui.frameNoDownloads->setVisible(!all);
    m_ui.listDownloads->setVisible(all);
}
