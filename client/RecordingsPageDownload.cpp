/*
 * Turns stretches of recorded time into a choice and orders their download. The choice comes from
 * rows of the list, from marks on the time line or from the minutes around a place; each way ends
 * in Choose, which fills m_chosen, and in NameDownload, which puts it on the button. Download
 * hands m_chosen over span by span or, for alarm pictures, as one task. Spans count seconds since
 * the epoch, and their end no longer belongs to them. m_marked and m_areMarksMoved decide whether
 * playback may still shift the choice.
 */
#include "Device/Errors.h"
#include "Hubstore/Hubstore.h"
#include "PlayWindow/ClockText.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/ShowInfo.h"
#include "RecordingsPage.h"
#include "SimulatedSite.h"
#include "controller/Playback/InstantPlaybackController.h"
#include "controller/Playback/PlaybackPermission.h"
#include "logical/DownloadInterface.h"
#include "ui/Playback/StreamPlayBackStateBarSupportTimeSlider.h"
#include "ui_VideoWindow.h"
#include <QApplication>
#include <QPointer>
#include <QStyleHints>

using KestPlayWindow::DownloadInterface;
using Span = QPair<qint64, qint64>;

static const int minute = 60; // seconds

enum Kind { Video, VideoWithSound, Sound, VideoOverHttp, AlarmPictures };

static QString ClockText(Span span) { return KestPlayWindow::spanText(span.first, span.second, "HH:mm:ss"); }

static std::string NameFile(const kest7310::IElement& element, Span span, const char* addition = "")
{
    return KestPlayWindow::NameBySpan(element.GetName(), span.first, span.second).toStdString() + addition;
}

// Needs m_element, which decides what the box holds. A microphone is left with Sound alone; the
// box is hidden then, but its current item still tells Download the kind.
void RecordingsPage::OfferDownload()
{
    const bool isHeard = m_camera && SimulatedSite::FindMicrophone(*m_camera),
               isServed = SimulatedSite::ServesHttp(m_element->GetDeviceID());
    const struct {
        Kind kind;
        QString name;
        bool isThere;
    } kinds[] = {
        {Video, tr("Video"), !m_isSound},
        {VideoWithSound, tr("Video with sound"), isHeard},
        {Sound, tr("Sound"), isHeard || m_isSound},
        {VideoOverHttp, tr("Video over HTTP"), m_camera && isServed},
        {AlarmPictures, tr("Alarm pictures"), m_camera != nullptr},
    };
    QComboBox* box = m_ui.boxDownload;
    const QSignalBlocker silence(box);
    box->clear();
    for (const auto& kind : kinds)
        if (kind.isThere) box->addItem(kind.name, kind.kind);
    // findData gives -1 for a kind that this element doesn't have; the first one offered takes its
    // place.
    box->setCurrentIndex(qMax(0, box->findData(m_kind)));
    box->setVisible(box->count() > 1);
    box->setEnabled(true);
}

void RecordingsPage::ChooseRow(time_t time)
{
    const int row = m_recordings.FindRow(time);
    if (row >= 0) m_ui.viewFiles->setCurrentIndex(m_recordings.index(row, 0));
}

// Moves the selection along only if it is a single recording that playback has left; several rows,
// or none, stay as they are. A recording from 100 to 200 holds 199 but not 200.
void RecordingsPage::FollowPlaying(time_t time)
{
    const QModelIndexList rows = m_ui.viewFiles->selectionModel()->selectedRows();
    if (rows.size() != 1) return;
    const bool isThere = rows[0].data(BeginRole).toLongLong() <= time && time < rows[0].data(EndRole).toLongLong();
    if (!isThere) ChooseRow(time);
}

// Widens the marks while playback runs past them. With marks from 300 to 660, a step to 700 asks
// for 300 to 720; a jump to 900 is beyond 780 and starts anew around that place.
void RecordingsPage::GrowMarks(time_t time)
{
    const bool isMarked = m_marked.first <= time && time < m_marked.second;
    if (!AreMarksOffered() || m_areMarksMoved || isMarked) return;
    const int nextTo = 2 * minute; // fast playback tells such steps; what is farther away was not seen on the way there
    const bool playsOn = m_marked.first - nextTo < time && time < m_marked.second + nextTo;
    // OfferSpan ends in NameDownload, which invalidates the timer; put back, it still catches the
    // second of two quick clicks.
    const QElapsedTimer ordered = m_ordered; // nobody has chosen anything
    if (playsOn) OfferMinutes(qMin<qint64>(m_marked.first, time), qMax<qint64>(m_marked.second, time + 1));
    else OfferAround(time);
    m_ordered = ordered;
}

// False for rows of the list, since ChooseFromList empties m_marked, and for an empty choice,
// which isn't equal to a vector with one empty span.
bool RecordingsPage::AreMarksOffered() const { return m_chosen == QVector<Span>{m_marked}; }

// Puts the offer around a chosen place unless another choice stands: the row that begins just
// there, several gathered rows, or marks that were moved.
void RecordingsPage::ChoosePlace(time_t time)
{
    QItemSelectionModel* list = m_ui.viewFiles->selectionModel();
    const QModelIndexList rows = list->selectedRows();
    const bool isOfList = rows.size() == 1 && rows[0].data(BeginRole).toLongLong() == time;
    const bool areGathered = rows.size() > 1 && m_ui.viewFiles->isVisible(); // not below the tags
    if (isOfList || areGathered || (rows.isEmpty() && m_areMarksMoved)) return;
    const time_t place = m_player->FindRecorded(time);
    if (!OfferAround(place)) return;
    m_areMarksMoved = false;
    // Clear makes the row current without selecting it; a selected row would stand for the whole
    // recording.
    list->setCurrentIndex(m_recordings.index(m_recordings.FindRow(place), 0), QItemSelectionModel::Clear);
}

bool RecordingsPage::OfferAround(time_t place) { return OfferMinutes(place - 2 * minute, place + 3 * minute); }

// Rounds outwards to whole minutes before the model trims the span. A place at 450 asks for 330 to
// 630, which becomes 300 to 660. False means that nothing was left, and the former choice stays.
bool RecordingsPage::OfferMinutes(qint64 begin, qint64 end)
{
    const Span span = m_recordings.Trim(begin / minute * minute, (end + minute - 1) / minute * minute);
    if (span.first >= span.second) return false;
    OfferSpan(span);
    return true;
}

void RecordingsPage::ChooseFromList()
{
    QVector<Span> chosen;
    for (const QModelIndex& row : m_ui.viewFiles->selectionModel()->selectedRows())
        chosen += {row.data(BeginRole).toLongLong(), row.data(EndRole).toLongLong()};
    if (chosen.isEmpty()) return; // a span takes its place
    // Rows need not come in the order of time. The tool tip lists them in this order, and Download
    // names the folder of pictures from the first begin to the last end.
    std::sort(chosen.begin(), chosen.end());
    m_marked = {};
    m_areMarksMoved = false;
    const int count = chosen.size();
    MarkSpan(count == 1 ? chosen[0] : Span(-1, -1)); // the marks can shorten one
    Choose(chosen, tr("Download %1").arg(count == 1 ? ClockText(chosen[0]) : tr("%1 recordings").arg(count)));
}

void RecordingsPage::MarkSpan(const Span& span)
{
    m_bar->AddCutTime(QDateTime::fromSecsSinceEpoch(span.first), QDateTime::fromSecsSinceEpoch(span.second));
}

// If begin isn't before end, nothing is chosen any more, and ChoosePlace may offer minutes again.
void RecordingsPage::ChooseSpan(time_t begin, time_t end)
{
    m_ui.viewFiles->selectionModel()->clearSelection();
    m_areMarksMoved = begin < end;
    OfferSpan({begin, end});
}

void RecordingsPage::OfferSpan(const Span& span)
{
    MarkSpan(span);
    const bool isThere = span.first < span.second;
    m_marked = isThere ? span : Span();
    if (isThere) Choose({span}, tr("Download %1").arg(ClockText(span)));
    else Choose({}, {});
}

void RecordingsPage::Choose(const QVector<Span>& spans, const QString& name)
{
    m_chosen = spans;
    m_nameOfChosen = name;
    NameDownload();
}

void RecordingsPage::NameDownload()
{
    // Another choice may be ordered at once, even within the interval that makes two clicks one
    // order.
    m_ordered.invalidate();
    QString name = m_chosen.isEmpty() ? tr("Download") : m_nameOfChosen;
    bool isThere = !m_chosen.isEmpty();
    if (isThere && m_ui.boxDownload->currentData() == AlarmPictures) {
        // Without pictures the button is disabled, but the spans stay in m_chosen for the other
        // kinds.
        const size_t count = FindPictures().size();
        isThere = count;
        name = !count    ? tr("No alarm at that time")
            : count == 1 ? tr("Download 1 picture")
                         : tr("Download %1 pictures").arg(count);
    }
    m_ui.btnDownload->setEnabled(isThere);
    m_ui.btnDownload->setText(name);
    const int most = 12; // lines
    QStringList spans;
    for (const Span& span : m_chosen.mid(0, most)) spans += ClockText(span);
    // Of 13 spans the first 11 are listed, and the dots take the twelfth line; 12 are shown in
    // full.
    if (m_chosen.size() > most) spans.last() = "…";
    const bool isToldByName = !isThere || (spans.size() == 1 && name.contains(spans[0]));
    m_ui.btnDownload->setToolTip(isToldByName ? QString() : spans.join('\n'));
}

// The names are keys, so a picture that two spans share counts once.
std::map<std::string, int> RecordingsPage::FindPictures() const
{
    std::map<std::string, int> pictures;
    for (const Span& span : m_chosen)
        for (const std::string& name : SimulatedSite::FindAlarmPictures(m_element->GetID(), span.first, span.second))
            pictures[name] = 0;
    return pictures;
}

// Orders one span; false ends the loop in Download. Video takes the default branch, where an
// analysis task is looked for before the element is treated as a camera. AlarmPictures doesn't get
// here, as Download handles it itself.
static bool Fetch(
    Kind kind, kest7310::IElement& element, Span span, KestPlayWindow::CSearchCameraFileController* search)
{
    auto* downloads = Fundo::CSingleton<DownloadInterface>::Instance();
    auto* camera = dynamic_cast<kest7310::ICamera*>(&element);
    auto* microphone = SimulatedSite::FindMicrophone(element);
    const auto [begin, end] = span;
    const std::string name = NameFile(element, span);
    if (!microphone && (kind == Sound || kind == VideoWithSound)) { // it was removed since it was offered
        KestPlayWindow::showFailure(QApplication::activeWindow(), element.GetName(), {}, device::noMicrophone);
        return false;
    }
    switch (kind) {
    case VideoWithSound:
        return downloads->addDownloadWithAudioTask(
            camera, microphone, begin, end, {}, NameFile(element, span, ", with sound"), search, true, true);
    case Sound: return downloads->addDownloadAudioTask(microphone, begin, end, {}, NameFile(*microphone, span), search);
    case VideoOverHttp:
        return downloads->addDownlaodRecordTask({camera, SimulatedSite::FindHttpAddress(*camera, begin, end), begin,
            end, NameFile(element, span, ", over HTTP"), {}, 0});
    default:
        if (auto* task = dynamic_cast<kest7310::ITask*>(&element))
            return downloads->addTaskVideoDownloadTask(task, begin, end, {}, name, search);
        return downloads->addDownloadTask(camera, begin, end, {}, name, search, true, {});
    }
}

void RecordingsPage::Download()
{
    const bool isOrdered =
        m_ordered.isValid() && !m_ordered.hasExpired(QGuiApplication::styleHints()->mouseDoubleClickInterval());
    // Restarted by ignored clicks, too: with an interval of 400 ms, clicks at 0, 300 and 600 are
    // one order, since each is measured from the one before.
    m_ordered.start();
    if (isOrdered) return;                          // quick clicks and a held key are one order
    if (AreMarksOffered()) m_areMarksMoved = false; // they have served
    if (m_ui.boxDownload->currentData() == AlarmPictures) {
        const std::string folder = hubstore::CLocalDataManagerDelegate().GetVideoSystemConfig()->GetDownloadFolder()
            + NameFile(*m_camera, {m_chosen.first().first, m_chosen.last().second}, ", alarms");
        if (KestPlayWindow::CPlaybackPermission::CheckRemoteDownloadPermission(m_camera->GetID(), nullptr, true))
            Fundo::CSingleton<DownloadInterface>::Instance()->addDownloadPicTask(
                0, FindPictures(), folder, m_camera->GetChannelRecord(), {}, false);
        return;
    }
    const QPointer<RecordingsPage> self = this; // events go on meanwhile, and another camera may be chosen
    const auto kind = Kind(m_ui.boxDownload->currentData().toInt());
    kest7310::IElement& element = *m_element;
    // Goes over a copy, as m_chosen can change during a fetch; kind and element are fixed before
    // the loop for the same reason.
    for (const Span& span : QVector<Span>(m_chosen))
        if (!Fetch(kind, element, span, m_player->GetSearch()) || !self) return; // the next would be refused, too
}
