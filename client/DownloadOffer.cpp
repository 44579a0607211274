#include "DownloadOffer.h"
#include "Device/Errors.h"
#include "Hubstore/Hubstore.h"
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

static std::string NameFile(const kest7310::IElement& element, Span span, const char* addition = "")
{
    return KestPlayWindow::NameBySpan(element.GetName(), span.first, span.second).toStdString() + addition;
}

DownloadOffer::DownloadOffer(const Ui_VideoWindow& ui, const RecordingsModel& recordings, QObject* parent)
    : QObject(parent), m_ui(ui), m_recordings(recordings)
{
    ui.boxDownload->hide();
    ui.btnUnmark->hide();
    connect(
        ui.viewFiles->selectionModel(), &QItemSelectionModel::selectionChanged, this, &DownloadOffer::ChooseFromList);
    connect(ui.boxDownload, qOverload<int>(&QComboBox::currentIndexChanged), this, [this] {
        m_kind = m_ui.boxDownload->currentData().toInt();
        Tell();
    });
    connect(ui.btnUnmark, &QPushButton::clicked, this, [this] { Mark(0, 0); });
    connect(ui.btnDownload, &QPushButton::clicked, this, &DownloadOffer::Download);
}

void DownloadOffer::Use(Player& player, Bar& bar)
{
    m_player = &player;
    m_bar = &bar;
    connect(&player, &Player::SignalPlaceChosen, this, &DownloadOffer::GoTo, Qt::UniqueConnection);
    connect(&bar, &Bar::SignalCutTimeChanged, this, &DownloadOffer::Mark, Qt::UniqueConnection);
}

void DownloadOffer::Show(kest7310::IElement& element, time_t place)
{
    m_element = &element;
    OfferKinds();
    const bool wasListed = !m_listed.isEmpty(); // on another day, or by a camera that has recorded when this one hasn't
    const auto isRecorded = [this](const Span& span) { return IsRecorded(span); };
    if (std::none_of(m_listed.begin(), m_listed.end(), isRecorded)) m_listed.clear();
    if ((wasListed && m_listed.isEmpty()) || !IsRecorded(m_minutes)) m_minutes = FindMinutes(place);
    SelectListed();
    Tell();
}

void DownloadOffer::ShowNothing()
{
    m_element = nullptr;
    m_ui.boxDownload->setEnabled(false);
    m_ui.btnUnmark->hide();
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
    const QSignalBlocker silence(box);
    box->clear();
    for (const auto& kind : kinds)
        if (kind.isThere) box->addItem(kind.name, kind.kind);
    box->setCurrentIndex(qMax(0, box->findData(m_kind)));
    box->setVisible(box->count() > 1);
    box->setEnabled(true);
}

void DownloadOffer::Mark(time_t begin, time_t end)
{
    m_marks = {begin, end};
    if (IsOfDay(m_marks)) m_ui.viewFiles->clearSelection(); // what is chosen there waits
    else SelectListed();
    Tell();
}

void DownloadOffer::ChooseFromList()
{
    const QModelIndexList rows = m_ui.viewFiles->selectionModel()->selectedRows();
    if (rows.isEmpty()) return; // a place has taken their place
    m_listed.clear();
    for (const QModelIndex& row : rows) m_listed += {row.data(BeginRole).toLongLong(), row.data(EndRole).toLongLong()};
    std::sort(m_listed.begin(), m_listed.end());
    Tell();
}

void DownloadOffer::SelectListed()
{
    QItemSelection rows;
    for (const Span& span : m_listed) {
        const QModelIndex row = m_recordings.index(m_recordings.FindRow(span.first), 0);
        if (Span(row.data(BeginRole).toLongLong(), row.data(EndRole).toLongLong()) != span) return; // another camera's
        rows.select(row, row);
    }
    m_ui.viewFiles->selectionModel()->select(rows, QItemSelectionModel::Select | QItemSelectionModel::Rows);
}

void DownloadOffer::GoTo(time_t place)
{
    QItemSelectionModel* list = m_ui.viewFiles->selectionModel();
    const QModelIndexList rows = list->selectedRows();
    const bool isOfList = rows.size() == 1 && rows[0].data(BeginRole).toLongLong() == place;
    const bool areGathered = rows.size() > 1 && m_ui.viewFiles->isVisible(); // not below the tags
    const int row = m_recordings.FindRow(place); // none: nothing is recorded so late, and it plays on where it is
    if (isOfList || areGathered || row == -1) return;
    m_minutes = FindMinutes(place);
    m_listed.clear();
    list->setCurrentIndex(m_recordings.index(row, 0), QItemSelectionModel::Clear);
    Tell();
}

Span DownloadOffer::FindMinutes(time_t place) const
{
    const int minutes = 5 * 60;
    const QModelIndex row = m_recordings.index(m_recordings.FindRow(place), 0);
    const qint64 begin = qMax<qint64>(place, row.data(BeginRole).toLongLong()); // gaps are jumped over
    const Span recorded = m_recordings.Trim(begin, begin + minutes);
    return recorded.first < recorded.second ? recorded : Span(begin, begin + minutes); // nothing is there
}

bool DownloadOffer::IsOfDay(const Span& span) const
{
    return QDateTime::fromSecsSinceEpoch(span.first).date() == m_ui.editDay->date();
}

bool DownloadOffer::IsRecorded(const Span& span) const
{
    const Span recorded = m_recordings.Trim(span.first, span.second);
    return recorded.first < recorded.second;
}

void DownloadOffer::Tell()
{
    if (!m_element) return; // the time line can be clicked all the same
    m_ordered.invalidate();
    const bool isMarked = IsOfDay(m_marks);
    m_chosen = isMarked ? QVector<Span>{m_marks} : m_listed.isEmpty() ? QVector<Span>{m_minutes} : m_listed;
    const Span marks = m_chosen.size() == 1 ? m_chosen[0] : Span(-1, -1); // they can shorten one
    m_bar->AddCutTime(QDateTime::fromSecsSinceEpoch(marks.first), QDateTime::fromSecsSinceEpoch(marks.second));
    m_ui.btnUnmark->setVisible(isMarked);

    const bool arePictures = m_ui.boxDownload->currentData() == AlarmPictures;
    const auto isMissing = [this](const Span& span) { return !IsRecorded(span); }; // another camera has a gap there
    if (!arePictures) m_chosen.erase(std::remove_if(m_chosen.begin(), m_chosen.end(), isMissing), m_chosen.end());
    const QString name = Describe();
    m_ui.btnDownload->setEnabled(!name.isEmpty());
    m_ui.btnDownload->setText(!name.isEmpty() ? tr("Download %1").arg(name)
            : arePictures                     ? tr("No alarm at that time")
                                              : tr("Nothing recorded then"));
    const int most = 12; // lines
    QStringList spans;
    for (const Span& span : m_chosen.mid(0, most)) spans += SpanText(span);
    if (m_chosen.size() > most) spans.last() = "…";
    m_ui.btnDownload->setToolTip(name.isEmpty() || name == spans[0] ? QString() : spans.join('\n'));
}

QString DownloadOffer::Describe() const
{
    if (m_ui.boxDownload->currentData() == AlarmPictures) {
        const size_t count = FindPictures().size();
        return !count ? QString() : count == 1 ? tr("1 picture") : tr("%1 pictures").arg(count);
    }
    if (m_chosen.isEmpty()) return {};
    return m_chosen.size() == 1 ? SpanText(m_chosen[0]) : tr("%1 recordings").arg(m_chosen.size());
}

std::map<std::string, int> DownloadOffer::FindPictures() const
{
    std::map<std::string, int> pictures;
    for (const Span& span : m_chosen)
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
    const std::string name = NameFile(element, span);
    if (!microphone && (kind == Sound || kind == VideoWithSound)) { // it was removed since it was offered
        KestPlayWindow::TellFailure(QApplication::activeWindow(), element.GetName(), {}, device::noMicrophone);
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

void DownloadOffer::Download()
{
    const bool isOrdered =
        m_ordered.isValid() && !m_ordered.hasExpired(QGuiApplication::styleHints()->mouseDoubleClickInterval());
    m_ordered.start();
    if (isOrdered) return; // quick clicks and a held key are one order
    if (auto* camera = dynamic_cast<kest7310::ICamera*>(m_element);
        camera && m_ui.boxDownload->currentData() == AlarmPictures) {
        const std::string folder = hubstore::CLocalDataManagerDelegate().GetVideoSystemConfig()->GetDownloadFolder()
            + NameFile(*camera, {m_chosen.first().first, m_chosen.last().second}, ", alarms");
        if (KestPlayWindow::CPlaybackPermission::CheckRemoteDownloadPermission(camera->GetID(), nullptr, true))
            Fundo::CSingleton<DownloadInterface>::Instance()->addDownloadPicTask(
                0, FindPictures(), folder, camera->GetChannelRecord(), {}, false);
        return;
    }
    const QPointer<DownloadOffer> self = this; // events go on meanwhile, and another camera may be chosen
    const auto kind = Kind(m_ui.boxDownload->currentData().toInt());
    kest7310::IElement& element = *m_element;
    for (const Span& span : QVector<Span>(m_chosen))
        if (!Fetch(kind, element, span, m_player->GetSearch()) || !self) return; // the next would be refused, too
}
