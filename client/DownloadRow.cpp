/*
 * Shows one download of the download centre as a row, with its state, progress, size and time
 * left, and passes the buttons' orders back to the centre. The constructor fills the row through
 * Follow, which has to run again whenever the centre has new data for it. Follow leaves the
 * percentage in the progress bar, and Describe and TimeLeft read it from there, so the bar has to
 * be set before they are asked. An order doesn't touch m_state: that changes when Follow reads
 * another state from the centre.
 */
#include "DownloadRow.h"
#include "Panelstore/DownloadCentre.h"
#include "PlayWindow/Question.h"
#include "PlayWindow/ScreenClass.h"
#include "SizeText.h"
#include "ui_DownloadRow.h"
#include <QDesktopServices>
#include <QFileInfo>
#include <QUrl>

using Panelstore::CDownloadCentre;

// Follow uses the centre's state as the index, so the entries must keep the order of its
// enumeration, and a state added there needs one here.
static constexpr struct { // by their numbers
    const char *name, *sign;
} states[] = {
    {"waiting", "clock_large"}, {"running", "loads"}, {"paused", "pause"}, {"done", "done"}, {"failed", "failed"}};

DownloadRow::DownloadRow(const QModelIndex& download, QWidget* parent)
    : QFrame(parent), m_ui(std::make_unique<Ui_DownloadRow>()), m_download(download)
{
    m_ui->setupUi(this);
    quorvex::SizeRoom(this);
    QSizePolicy place = m_ui->barDone->sizePolicy();
    place.setRetainSizeWhenHidden(true); // all rows are of one height
    m_ui->barDone->setSizePolicy(place);
    connect(m_ui->btnPause, &QPushButton::clicked, this, &DownloadRow::PauseOrContinue);
    connect(m_ui->btnFolder, &QPushButton::clicked, this, &DownloadRow::ShowFolder);
    connect(m_ui->btnDelete, &QPushButton::clicked, this, &DownloadRow::Delete);
    m_ui->btnDelete->installEventFilter(this);
    Follow();
}

// It stands here because the unique_ptr needs the complete Ui_DownloadRow to delete it, and the
// header only declares that class.
DownloadRow::~DownloadRow() = default;

// Swallows the second press of a double click on the delete button, which could otherwise hit the
// row that has moved up and delete that download too. Other events pass.
bool DownloadRow::eventFilter(QObject*, QEvent* event)
{
    return event->type() == QEvent::MouseButtonDblClick; // the first click has deleted the row that was here
}

void DownloadRow::Follow()
{
    const int state = m_download.data(CDownloadCentre::StateRole).toInt(),
              percent = m_download.data(CDownloadCentre::ProgressRole).toInt();
    const bool isDone = state == CDownloadCentre::Done, isActive = state <= CDownloadCentre::Running;
    // Each new state starts a new measurement for TimeLeft, from the percentage reached by then.
    // As m_state begins with -1, the first call comes in here too and sets up the icon, buttons
    // and tooltips.
    if (std::exchange(m_state, state) != state) {
        m_running.start();
        m_firstPercent = percent;
        setProperty("state", states[state].name);
        const QIcon sign(QString(":/Quorvex/Look/%1.svg").arg(states[state].sign));
        m_ui->labelState->setPixmap(sign.pixmap(QSize(24, 24) * quorvex::SizeFactor()));
        m_ui->btnPause->setVisible(!isDone);
        m_ui->btnPause->setChecked(!isActive);
        m_ui->btnPause->setToolTip(isActive ? tr("Pause") : tr("Continue"));
        m_ui->btnFolder->setVisible(isDone);
        m_ui->btnDelete->setToolTip(isDone ? tr("Remove from this list") : tr("Delete")); // the file stays
        m_ui->barDone->setVisible(!isDone);
        // Qt doesn't evaluate a style sheet again by itself when a property it asks for has
        // changed.
        quorvex::Repolish(m_ui->barDone);
    }
    m_ui->labelName->setText(QFileInfo(m_download.data().toString()).fileName()); // pictures tell their folder's path
    m_ui->barDone->setValue(percent);
    const qint64 size = m_download.data(CDownloadCentre::SizeRole).toLongLong();
    m_ui->labelDone->setText(isDone && size ? SizeText(size)
            : !isDone && percent            ? tr("%1 %").arg(percent)
                                            : QString());
    m_ui->labelDetail->setText(Describe(state));
}

QString DownloadRow::Describe(int state) const
{
    if (state == CDownloadCentre::Waiting) return tr("Waits for a free place");
    if (state == CDownloadCentre::Failed)
        return tr("%1. Continue to try again").arg(m_download.data(CDownloadCentre::ReasonRole).toString());
    if (state == CDownloadCentre::Done)
        return tr("Done %1").arg(m_download.data(CDownloadCentre::EndRole).toDateTime().toString("HH:mm"));

    const qint64 size = m_download.data(CDownloadCentre::SizeRole).toLongLong();
    const QString all = SizeText(size);
    // The centre gives the whole size and a percentage, so the fetched part is worked out: 40 % of
    // 800 MB are 320 MB. If both texts have the same unit, it is told once, as in "320 of 800 MB".
    QString fetched = SizeText(size * m_ui->barDone->value() / 100);
    if (fetched.section(' ', 1) == all.section(' ', 1)) fetched = fetched.section(' ', 0, 0);
    QStringList texts;
    if (size) texts << (m_ui->barDone->value() ? tr("%1 of %2").arg(fetched, all) : all);
    if (state == CDownloadCentre::Paused) return (QStringList(tr("Paused")) + texts).join(". ");
    texts += TimeLeft();
    return texts.isEmpty() ? tr("Downloading") : texts.join(", ");
}

// Assumes that the rest goes as fast as what was fetched since the state last changed. From 40 %
// to 50 % in 60 seconds leaves 50 %, which is 60 * 50 / 10 = 300 seconds, or 5 minutes. Without a
// whole percent of progress it returns early, which also avoids a division by zero.
QStringList DownloadRow::TimeLeft() const
{
    const int percent = m_ui->barDone->value() - m_firstPercent;
    const qint64 elapsed = m_running.elapsed(), shortest = 3000; // until then it would jump
    if (percent < 1 || elapsed < shortest) return {};
    const qint64 minutes = elapsed * (100 - m_ui->barDone->value()) / percent / 60'000;
    if (minutes > 120) return {tr("%1 hours left").arg(minutes / 60)};
    return {minutes < 1    ? tr("less than a minute left")
            : minutes == 1 ? tr("1 minute left")
                           : tr("%1 minutes left").arg(minutes)};
}

void DownloadRow::PauseOrContinue()
{
    const bool isActive = m_state <= CDownloadCentre::Running;
    CDownloadCentre::Instance()->Operate(m_download, isActive ? "pause" : "continue");
}

void DownloadRow::ShowFolder() const
{
    const QFileInfo file(m_download.data(CDownloadCentre::PathRole).toString());
    QDesktopServices::openUrl(QUrl::fromLocalFile(file.path()));
}

void DownloadRow::Delete()
{
    const QPersistentModelIndex download = m_download; // this row may have gone when the user has answered
    const QString question = tr("Delete this download? What was fetched so far is lost");
    // A finished download goes without a question. After the question no member may be used, only
    // the local copy of the index.
    if (m_state == CDownloadCentre::Done
        || question::Ask(window(), tr("Download"), question, tr("Delete")) == question::Yes)
        CDownloadCentre::Instance()->Operate(download, "delete");
}
