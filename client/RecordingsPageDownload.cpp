#include "PlayWindow/MediaFiler.h"
#include "RecordingsPage.h"
#include "Site/Site.h"
#include "controller/Playback/InstantPlaybackController.h"
#include "logical/DownloadInterface.h"
#include "ui/Playback/StreamPlayBackStateBarSupportTimeSlider.h"
#include "ui_VideoWindow.h"
#include <QPointer>

using KestPlayWindow::DownloadInterface;

enum Kind { Video, VideoWithSound, Sound }; // as boxDownload lists them

// What was chosen, or a microphone of the camera's device: if there is one, of its channel. Null: none.
static kest7310::IAudioInput* FindMicrophone(kest7310::IElement& chosen)
{
    auto* found = dynamic_cast<kest7310::IAudioInput*>(&chosen);
    if (found) return found;
    for (const site::Group& group : site::Site::Instance()->Groups())
        for (kest7310::IElement* element : site::Site::Instance()->Elements(kest7310::AudioElement, group.id)) {
            if (element->GetDeviceID() != chosen.GetDeviceID()) continue;
            const bool isNearest = element->GetChannelRecord().channelNo == chosen.GetChannelRecord().channelNo;
            if (!found || isNearest) found = dynamic_cast<kest7310::IAudioInput*>(element);
            if (isNearest) return found;
        }
    return found;
}

static QString ClockText(QPair<qint64, qint64> span, const char* format)
{
    const auto clock = [=](qint64 time) { return QDateTime::fromSecsSinceEpoch(time).toString(format); };
    return clock(span.first) + " – " + clock(span.second);
}

static std::string NameFile(const kest7310::IElement& element, QPair<qint64, qint64> span)
{
    const QString day = QLocale::c().toString(QDateTime::fromSecsSinceEpoch(span.first), "d MMM yyyy ");
    const bool isShort = span.first / 60 == span.second / 60;
    const QString name = QString::fromStdString(Fundo::StringUtil::StringReplaceInvalidChar(element.GetName()));
    const int longest = 180; // bytes: a file's name has 255
    return (KestPlayWindow::CutName(name, longest) + ", " + day
        + ClockText(span, isShort ? "HH.mm.ss" : "HH.mm")) // a colon isn't allowed everywhere
        .toStdString();
}

void RecordingsPage::OfferDownload()
{
    m_ui.boxDownload->setVisible(m_camera && FindMicrophone(*m_camera));
    int row = 0;
    while (row < m_recordings.rowCount() - 1 && m_recordings.item(row)->data(EndRole).toLongLong() <= m_time) ++row;
    m_ui.viewFiles->setCurrentIndex(m_recordings.index(row, 0)); // it plays first
}

void RecordingsPage::ChooseFromList()
{
    QVector<QPair<qint64, qint64>> chosen;
    for (const QModelIndex& row : m_ui.viewFiles->selectionModel()->selectedRows())
        chosen += {row.data(BeginRole).toLongLong(), row.data(EndRole).toLongLong()};
    if (chosen.isEmpty()) return; // a span takes its place
    std::sort(chosen.begin(), chosen.end());
    const int count = chosen.size();
    const auto [begin, end] = count == 1 ? chosen[0] : QPair<qint64, qint64>(-1, -1); // the marks can shorten one
    m_bar->AddCutTime(QDateTime::fromSecsSinceEpoch(begin), QDateTime::fromSecsSinceEpoch(end));
    Choose(chosen, count == 1 ? tr("Download 1 recording") : tr("Download %1 recordings").arg(count));
}

void RecordingsPage::ChooseSpan(time_t begin, time_t end)
{
    m_ui.viewFiles->selectionModel()->clearSelection();
    const QPair<qint64, qint64> span(begin, end);
    if (begin < end) Choose({span}, tr("Download %1").arg(ClockText(span, "HH:mm:ss")));
    else Choose({}, {});
}

void RecordingsPage::Choose(const QVector<QPair<qint64, qint64>>& spans, const QString& name)
{
    m_chosen = spans;
    m_ui.btnDownload->setEnabled(!spans.isEmpty());
    m_ui.btnDownload->setText(spans.isEmpty() ? tr("Download") : name);
}

void RecordingsPage::Download()
{
    auto* downloads = Fundo::CSingleton<DownloadInterface>::Instance();
    kest7310::ICamera* const camera = m_camera;
    kest7310::IAudioInput* const microphone = FindMicrophone(*m_element);
    const int kind = !camera ? Sound : microphone ? m_ui.boxDownload->currentIndex() : Video;
    const QPointer<RecordingsPage> self = this; // events go on meanwhile
    for (const QPair<qint64, qint64>& span : QVector<QPair<qint64, qint64>>(m_chosen)) {
        auto* search = m_player->GetSearch();
        const auto [begin, end] = span;
        const bool isQueued = kind == Video
            ? downloads->addDownloadTask(camera, begin, end, {}, NameFile(*camera, span), search, true, {})
            : kind == VideoWithSound
            ? downloads->addDownloadWithAudioTask(
                camera, microphone, begin, end, {}, NameFile(*camera, span), search, true, true)
            : downloads->addDownloadAudioTask(microphone, begin, end, {}, NameFile(*microphone, span), search);
        if (!isQueued || !self) return; // the next would be refused, too
    }
}
