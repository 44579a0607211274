/*
 * Keeps the page's list, its placeholder and the number on the button "Downloads" in step with the
 * download centre. Inserted rows are added to the last count, while removed rows and changed
 * states lead to a new count over all rows. Both ways end in ShowCount, which also switches
 * between the list and the placeholder.
 */
#include "DownloadsPage.h"
#include "Hubstore/Hubstore.h"
#include "Panelstore/DownloadCentre.h"
#include "PlayWindow/OpenPath.h"
#include "logical/DownloadInterface.h"
#include "ui_VideoWindow.h"
#include <QDir>

using Panelstore::CDownloadCentre;

static void ShowFolder(QLabel* label, QPushButton* button, const QString& text, const std::string& path)
{
    // The cleaned path with forward slashes is what gets opened, and the user reads the platform's
    // own form of it. Plain text keeps characters such as < in a folder's name from being taken as
    // markup.
    const QString folder = QDir::cleanPath(QString::fromStdString(path));
    label->setTextFormat(Qt::PlainText);
    label->setText(text.arg(QDir::toNativeSeparators(folder)));
    QObject::connect(button, &QPushButton::clicked, button, [=] { KestPlayWindow::OpenPath(button, folder, folder); });
}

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
            // Progress changes far more often than the state and can't alter the count, so it
            // doesn't cause a walk over all rows.
            if (roles.contains(CDownloadCentre::StateRole)) Count();
        });
    const auto* settings = hubstore::CLocalDataManagerDelegate().GetVideoSystemConfig();
    ShowFolder(ui.labelDownloads, ui.btnDownloadFolder, tr("No downloads. New ones are saved in %1"),
        settings->GetDownloadFolder());
    ShowFolder(ui.labelRecords, ui.btnRecordFolder, tr("Snapshots and recordings of live pictures are in %1"),
        settings->GetCaptureFolder());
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
    // This has to come before the list is hidden below, as hiding it is what moves the focus.
    if (isEmpty && hasFocus) m_ui.btnDownloads->setFocus();
    m_ui.frameNoDownloads->setVisible(isEmpty);
    m_ui.listDownloads->setVisible(!isEmpty);
}
