#include "DownloadsPage.h"
#include "Hubstore/Hubstore.h"
#include "Panelstore/DownloadCentre.h"
#include "PlayWindow/OpenPath.h"
#include "logical/DownloadInterface.h"
#include "ui_VideoWindow.h"
#include <QDir>

using Panelstore::CDownloadCentre;

DownloadsPage::DownloadsPage(const Ui_VideoWindow& ui, QObject* window) : QObject(window), m_ui(ui)
{
    Panelstore::DownloadComm::SetOperateHandler([](const protocol::OperateDownloadRequestData& command) {
        Fundo::CSingleton<KestPlayWindow::DownloadInterface>::Instance()->onDownloadOperate(command);
    });
    const CDownloadCentre* centre = CDownloadCentre::Instance();
    connect(centre, &CDownloadCentre::rowsInserted, this,
        [this](const QModelIndex&, int first, int last) { ShowCount(m_open + last - first + 1); });
    connect(centre, &CDownloadCentre::rowsRemoved, this, &DownloadsPage::Count);
    connect(centre, &CDownloadCentre::dataChanged, this,
        [this](const QModelIndex&, const QModelIndex&, const QVector<int>& roles) {
            if (roles.contains(CDownloadCentre::StateRole)) Count();
        });
    const auto* settings = hubstore::CLocalDataManagerDelegate().GetVideoSystemConfig();
    const auto clean = [](const std::string& path) { return QDir::cleanPath(QString::fromStdString(path)); };
    const QString folder = clean(settings->GetDownloadFolder()), others = clean(settings->GetCaptureFolder());
    ui.labelDownloads->setTextFormat(Qt::PlainText);
    ui.labelDownloads->setText(tr("No downloads yet. They are saved in %1").arg(QDir::toNativeSeparators(folder)) + '\n'
        + tr("Snapshots and recordings of live pictures are in %1").arg(QDir::toNativeSeparators(others)));
    connect(ui.btnDownloadFolder, &QPushButton::clicked, this,
        [=, button = ui.btnDownloadFolder] { KestPlayWindow::OpenPath(button, folder, folder); });
    Count();
}

void DownloadsPage::Count()
{
    const CDownloadCentre* centre = CDownloadCentre::Instance();
    int open = 0;
    for (int row = 0; row < centre->rowCount(); ++row)
        open += centre->index(row).data(CDownloadCentre::StateRole) != CDownloadCentre::Done;
    ShowCount(open);
}

void DownloadsPage::ShowCount(int open)
{
    m_open = open;
    m_ui.btnDownloads->setText(open ? tr("Downloads") + QString(" %1").arg(open) : tr("Downloads"));
    const bool isEmpty = !CDownloadCentre::Instance()->rowCount();
    // A hidden list gives its focus to another page's button, which the next Enter would press. After a question the
    // window isn't active again yet.
    const bool hasFocus = m_ui.listDownloads->window()->focusWidget() == m_ui.listDownloads;
    if (isEmpty && hasFocus) m_ui.btnDownloads->setFocus();
    m_ui.frameNoDownloads->setVisible(isEmpty);
    m_ui.listDownloads->setVisible(!isEmpty);
}
