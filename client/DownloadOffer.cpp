/*
 * Keeps the spans of time that the user wants to download and orders them when the button is
 * clicked. Selected rows, marks on the time line and a place chosen in the player end in Choose(),
 * which replaces m_chosen; Tell() then updates marks, button and tip. m_chosen stays as it was
 * wished for, and FindSpans() cuts it to what is recorded when that is needed, so a choice can
 * outlast a change of camera. Use() must come before Show(), as Tell() needs the bar. After
 * ShowNothing(), choices are still kept but not offered.
 */
#include "DownloadOffer.h"
#include "Device/Errors.h"
#include "Hubstore/Hubstore.h"
#include "PlayWindow/ActionSet.h"
#include "PlayWindow/ClockText.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/ShowInfo.h"
#include "RecordingsModel.h"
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
using Span = DownloadOffer::Span;

enum Kind { Video, VideoWithSound, Sound, VideoOverHttp, AlarmPictures };

static QString SpanText(Span span) { return KestPlayWindow::SpanText(span.first, span.second, "HH:mm:ss"); }

static Span GetSpan(const QModelIndex& row)
{
    return {row.data(BeginRole).toLongLong(), row.data(EndRole).toLongLong()};
}

static std::string NameFile(const kest7310::IElement& element, Span span, const char* addition = "")
{
    return KestPlayWindow::NameBySpan(element.GetName(), span.first, span.second).toStdString() + addition;
}

DownloadOffer::DownloadOffer(const Ui_VideoWindow& ui, const RecordingsModel& recordings, QObject* parent)
    : QObject(parent), m_ui(ui), m_recordings(recordings)
{
    ui.boxDownload->hide();
    connect(ui.viewFiles->selectionModel(), &QItemSelectionModel::selectionChanged, this, &DownloadOffer::ChooseRows);
    connect(ui.boxDownload, qOverload<int>(&QComboBox::currentIndexChanged), this, [this] {
        m_kind = m_ui.boxDownload->currentData().toInt();
        Tell();
    });
    connect(ui.btnDownload, &QPushButton::clicked, this, &DownloadOffer::Download);
    KestPlayWindow::TakeDoubleClickForOne(ui.btnDownload);
}

void DownloadOffer::Use(Player& player, Bar& bar)
{
    m_player = &player;
    m_bar = &bar;
    // Use() may be called again with the same pair without a second connection, which would choose
    // twice.
    connect(&player, &Player::SignalPlaceChosen, this, &DownloadOffer::ChoosePlace, Qt::UniqueConnection);
    connect(&bar, &Bar::SignalCutTimeChanged, this, &DownloadOffer::ChooseSpan, Qt::UniqueConnection);
}

void DownloadOffer::Show(kest7310::IElement& element, time_t place)
{
    m_element = &element;
    OfferKinds();
    // The choice is kept if it begins on the day shown. Rows of which this element has nothing
    // give way to the given place; a marked span stays even then.
    const bool isOfDay =
        !m_chosen.isEmpty() && QDateTime::fromSecsSinceEpoch(m_chosen[0].first).date() == m_ui.editDay->date();
    if (!isOfDay || (!m_isSpan && FindSpans().isEmpty())) ChoosePlace(place);
    else SelectRows();
    Tell();
}

void DownloadOffer::ShowNothing()
{
    m_element = nullptr;
    m_ui.boxDownload->setEnabled(false);
    m_ui.btnDownload->setEnabled(false);
    m_ui.btnDownload->setText(tr("Download"));
    m_ui.btnDownload->setToolTip({});
}

void DownloadOffer::OfferKinds()
{
    auto* camera = dynamic_cast<kest7310::ICamera*>(m_element);
    const bool isHeard = camera && SimulatedSite::FindMicrophone(*camera),
               isServed = SimulatedSite::ServesHttp(m_element->GetDeviceID()),
               isSound = m_element->GetType() == kest7310::AudioElement;
    const struct {
        Kind kind;
        QString name;
        bool isThere;
    } kinds[] = {
        {Video, tr("Video"), !isSound},
        {VideoWithSound, tr("Video with sound"), isHeard},
        {Sound, tr("Sound"), isHeard || isSound},
        {VideoOverHttp, tr("Video over HTTP"), camera && isServed},
        {AlarmPictures, tr("Alarm pictures"), camera != nullptr},
    };
    QComboBox* box = m_ui.boxDownload;
    // Refilling the box would report other indexes and overwrite m_kind. As m_kind stays, a camera
    // without a microphone falls back to the first kind, and the next one with a microphone has
    // Video with sound again.
    const QSignalBlocker silence(box);
    box->clear();
    for (const auto& kind : kinds)
        if (kind.isThere) box->addItem(kind.name, kind.kind);
    box->setCurrentIndex(qMax(0, box->findData(m_kind)));
    box->setVisible(box->count() > 1);
    box->setEnabled(true);
}

void DownloadOffer::ChooseSpan(time_t begin, time_t end)
{
    // Comes first, as it can call ChooseRows(), which ignores an empty selection and leaves the
    // choice to the next line.
    m_ui.viewFiles->clearSelection();
    Choose({{begin, end}}, true);
}

void DownloadOffer::ChooseRows()
{
    QVector<Span> spans;
    for (const QModelIndex& row : m_ui.viewFiles->selectionModel()->selectedRows()) spans += GetSpan(row);
    // By time, not in the order of the clicks: Download() names a folder by the first begin and
    // the last end.
    std::sort(spans.begin(), spans.end());
    if (!spans.isEmpty()) Choose(spans); // else something else is being chosen
}

void DownloadOffer::ChoosePlace(time_t place)
{
    const int minutes = 5 * 60, row = m_recordings.FindRow(place);
    QItemSelectionModel* list = m_ui.viewFiles->selectionModel();
    // True if the place is the begin of the one selected row; that row then stays chosen in its
    // whole length.
    const bool isOfList = list->hasSelection() && m_chosen.size() == 1 && m_chosen[0].first == place;
    if (isOfList || row == -1) return; // nothing is recorded so late, and it plays on where it is
    list->setCurrentIndex(m_recordings.index(row, 0), QItemSelectionModel::Clear);
    if (m_isSpan && m_chosen[0].first <= place && place <= m_chosen[0].second) return; // to check its end, for instance
    // A place at 10:00 before a row that begins at 10:02 asks for 10:02 to 10:07, which Trim() may
    // shorten.
    const qint64 begin = qMax<qint64>(place, GetSpan(m_recordings.index(row, 0)).first); // gaps are jumped over
    Choose({m_recordings.Trim(begin, begin + minutes)});
}

void DownloadOffer::Choose(const QVector<Span>& spans, bool isSpan)
{
    m_chosen = spans;
    m_isSpan = isSpan;
    Tell();
}

void DownloadOffer::SelectRows()
{
    // Collected first and selected in one go: the selection calls ChooseRows(), which replaces the
    // m_chosen that the loop compares with.
    QItemSelection rows;
    for (int i = 0; i < m_recordings.rowCount(); ++i)
        if (const QModelIndex row = m_recordings.index(i, 0); m_chosen.contains(GetSpan(row))) rows.select(row, row);
    m_ui.viewFiles->selectionModel()->select(rows, QItemSelectionModel::Select | QItemSelectionModel::Rows);
}

QVector<Span> DownloadOffer::FindSpans() const
{
    if (m_ui.boxDownload->currentData() == AlarmPictures) return m_chosen; // kept also where nothing is recorded
    QVector<Span> spans;
    // A span with nothing recorded in it comes back empty and is left out.
    for (const Span& span : m_chosen)
        if (const Span there = m_recordings.Trim(span.first, span.second); there.first < there.second) spans += there;
    return spans;
}

void DownloadOffer::Tell()
{
    if (!m_element) return; // the time line can be clicked all the same
    // A changed choice is a new order, even right after a click.
    m_ordered.invalidate();
    // The marks show what is recorded of the choice, or the choice itself if nothing is.
    const QVector<Span> spans = FindSpans(), &marked = spans.isEmpty() ? m_chosen : spans;
    const Span marks = marked.size() == 1 ? marked[0] : Span(-1, -1); // they can shorten one
    m_bar->AddCutTime(QDateTime::fromSecsSinceEpoch(marks.first), QDateTime::fromSecsSinceEpoch(marks.second));

    const QString name = Describe(spans);
    m_ui.btnDownload->setEnabled(!name.isEmpty());
    m_ui.btnDownload->setText(!name.isEmpty()                  ? tr("Download %1").arg(name)
            : m_ui.boxDownload->currentData() == AlarmPictures ? tr("No alarm at that time")
                                                               : tr("Nothing recorded then"));
    const int most = 12; // lines
    QStringList lines;
    for (const Span& span : spans.mid(0, most)) lines += SpanText(span);
    // With 13 spans, 11 are shown and the ellipsis is the twelfth line.
    if (spans.size() > most) lines.last() = "…";
    // A single span is already the button's text. A name needs at least one span, so lines[0]
    // exists where it is compared.
    m_ui.btnDownload->setToolTip(name.isEmpty() || name == lines[0] ? QString() : lines.join('\n'));
}

// An empty text means that there is nothing to fetch; Tell() disables the button by it.
QString DownloadOffer::Describe(const QVector<Span>& spans) const
{
    if (m_ui.boxDownload->currentData() == AlarmPictures) {
        const size_t count = FindPictures(spans).size();
        return !count ? QString() : count == 1 ? tr("1 picture") : tr("%1 pictures").arg(count);
    }
    if (spans.isEmpty()) return {};
    return spans.size() == 1 ? SpanText(spans[0]) : tr("%1 recordings").arg(spans.size());
}

std::map<std::string, int> DownloadOffer::FindPictures(const QVector<Span>& spans) const
{
    // The names are the keys, so a picture found in two spans is counted and fetched once.
    std::map<std::string, int> pictures;
    for (const Span& span : spans)
        for (const std::string& name : SimulatedSite::FindAlarmPictures(m_element->GetID(), span.first, span.second))
            pictures[name] = 0;
    return pictures;
}

static bool Fetch(
    Kind kind, kest7310::IElement& element, Span span, KestPlayWindow::CSearchCameraFileController* search)
{
    auto* downloads = Fundo::CSingleton<DownloadInterface>::Instance();
    auto* camera = dynamic_cast<kest7310::ICamera*>(&element);
    auto* microphone = SimulatedSite::FindMicrophone(element);
    const auto [begin, end] = span;
    // Some kinds add to this name, so that files of the same span differ; sound alone is named
    // after the microphone.
    const std::string name = NameFile(element, span);
    if (!microphone && (kind == Sound || kind == VideoWithSound)) { // it was removed since it was offered
        KestPlayWindow::TellFailure(QApplication::activeWindow(), element.GetName(), {}, device::noMicrophone);
        return false;
    }
    switch (kind) {
    case VideoWithSound:
        return downloads->addDownloadWithAudioTask(
            camera, microphone, begin, end, {}, NameFile(element, span, ", with sound"), search);
    case Sound: return downloads->addDownloadAudioTask(microphone, begin, end, {}, NameFile(*microphone, span), search);
    case VideoOverHttp:
        return downloads->addDownlaodRecordTask({camera, SimulatedSite::FindHttpAddress(*camera, begin, end), begin,
            end, NameFile(element, span, ", over HTTP"), {}, 0});
    default:
        if (auto* task = dynamic_cast<kest7310::ITask*>(&element))
            return downloads->addTaskVideoDownloadTask(task, begin, end, {}, name, search);
        return downloads->addDownloadTask(camera, begin, end, {}, name, search);
    }
}

void DownloadOffer::Download()
{
    const bool isOrdered =
        m_ordered.isValid() && !m_ordered.hasExpired(QGuiApplication::styleHints()->mouseDoubleClickInterval());
    // Started again by refused clicks, too: with an interval of 400 ms, clicks at 0, 300 and 600
    // ms make one order. Tell() ends the wait.
    m_ordered.start();
    if (isOrdered) return; // quick clicks and a held key are one order
    const QVector<Span> spans = FindSpans();
    if (auto* camera = dynamic_cast<kest7310::ICamera*>(m_element);
        camera && m_ui.boxDownload->currentData() == AlarmPictures) {
        // One folder takes the pictures of all spans, named from the first begin to the last end.
        const std::string folder = hubstore::CLocalDataManagerDelegate().GetVideoSystemConfig()->GetDownloadFolder()
            + NameFile(*camera, {spans.first().first, spans.last().second}, ", alarms");
        if (KestPlayWindow::CPlaybackPermission::CheckRemoteDownloadPermission(camera->GetID(), nullptr, true))
            Fundo::CSingleton<DownloadInterface>::Instance()->addDownloadPicTask(
                0, FindPictures(spans), folder, camera->GetChannelRecord());
        return;
    }
    const QPointer<DownloadOffer> self = this; // events go on meanwhile, and another camera may be chosen
    const auto kind = Kind(m_ui.boxDownload->currentData().toInt());
    // Kind and element are taken once, so the remaining spans belong to the same order whatever
    // Show() sets meanwhile.
    kest7310::IElement& element = *m_element;
    // self is tested after each Fetch() and before m_player is read again, as this object may be
    // gone by then.
    for (const Span& span : spans)
        if (!Fetch(kind, element, span, m_player->GetSearch()) || !self) return; // the next would be refused, too
}
