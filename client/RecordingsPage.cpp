/*
 * Runs the page "Recordings": somebody chooses a camera and a day, the page searches what was
 * recorded, lists it and plays it. ChooseCamera, a new date and Open lead to Search, which starts
 * the player; its signals, connected in HearPlayer, then fill the list through ShowFound or
 * explain in ShowNothing why it is empty. Cameras and tasks have their own menu, picture and bar,
 * made when first needed and kept in m_tools, while m_menu, m_picture, m_bar and m_player point to
 * those in use. m_time carries the place from one camera, day or visit to the next, so KeepTime
 * has to run before a player is stopped or exchanged.
 */
#include "RecordingsPage.h"
#include "Device/DeviceKinds.h"
#include "DownloadOffer.h"
#include "Hubrix/Hubrix.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "PlayWindow/RecorderClocks.h"
#include "PlayWindow/ShowInfo.h"
#include "PlayWindow/StackLevel.h"
#include "SceneList.h"
#include "TagList.h"
#include "controller/Playback/TaskPlaybackController.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/StreamKeyConfigWindow.h"
#include "ui/LiveView/StreamPlayStateBar.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include "ui/Playback/StreamPlayBackStateBarSupportTimeSlider.h"
#include "ui_VideoWindow.h"
#include <QContextMenuEvent>
#include <QHeaderView>
#include <QScrollBar>
#include <QTimer>

using namespace KestPlayWindow;
using Player = CInstantPlaybackController;

static const int frame = 2; // around the picture

static QString GetID(const QModelIndex& row) { return row.data(KestGUIToolkit::ElementIDRole).toString(); }

static kest7310::IElement* FindElement(const QString& rowID) // null: it is a group, or was removed
{
    hubrix::CGroupManagerDeletage site;
    auto* element = site.FindElement(rowID.toStdString());
    const auto* channel = dynamic_cast<const kest7310::IAnalyzeChannel*>(element);
    return channel ? site.FindElement(channel->GetTaskID()) : element; // a task is recorded, not its channels
}

// The date is set before its signal is connected, so nothing is searched yet. The offer has to
// exist before ShowNothing, which passes the news on to it. The player is made later, when the
// page is first shown.
RecordingsPage::RecordingsPage(const Ui_VideoWindow& ui, const std::function<std::string()>& findWatched)
    : m_ui(ui), m_findWatched(findWatched)
{
    ui.viewFiles->setModel(&m_recordings);
    ui.viewFiles->setHeaderHidden(true);
    ui.viewFiles->header()->setSectionResizeMode(RecordingsModel::Kind, QHeaderView::Stretch);
    ui.viewFiles->header()->setResizeContentsPrecision(0); // the other columns are as wide as the rows that are seen
    auto* scrolled = new QTimer(this);
    scrolled->setSingleShot(true);
    scrolled->setInterval(100);
    // Each movement starts the 100 milliseconds anew, so the columns are measured once scrolling
    // pauses, and not at every step.
    connect(ui.viewFiles->verticalScrollBar(), &QScrollBar::valueChanged, scrolled, qOverload<>(&QTimer::start));
    connect(scrolled, &QTimer::timeout, this, [&ui] {
        for (const int column : {RecordingsModel::Times, RecordingsModel::Size})
            ui.viewFiles->resizeColumnToContents(column);
    });
    ui.editDay->setDate(QDate::currentDate());
    OfferNextDay();
    m_offer = new DownloadOffer(ui, m_recordings, this);
    ShowNothing(tr("Choose a camera"));

    ui.pageRecordings->installEventFilter(this);
    ui.paneRecording->installEventFilter(this);
    ui.paneRecording->setFocusPolicy(Qt::ClickFocus); // Escape is meant for it then, not for the camera tree
    connect(ui.cameraTree, &QTreeView::clicked, this, &RecordingsPage::ChooseCamera);
    connect(ui.cameraTree, &QTreeView::doubleClicked, this, &RecordingsPage::ChooseCamera); // Enter does the same
    for (const auto& [button, days] : {std::pair(ui.btnDayBefore, -1), {ui.btnDayAfter, 1}})
        connect(button, &QPushButton::clicked, this, [day = ui.editDay, days = days] {
            day->FinishText();
            day->setDate(day->date().addDays(days));
        });
    connect(ui.editDay, &QDateTimeEdit::dateChanged, this, &RecordingsPage::Search);
    connect(RecorderClocks::Instance(), &RecorderClocks::Answered, this, &RecordingsPage::OfferNextDay);
    connect(ui.viewFiles, &QTreeView::clicked, this, &RecordingsPage::PlayRecording);
    connect(ui.viewFiles, &QTreeView::activated, this, &RecordingsPage::PlayRecording);
}

RecordingsPage::~RecordingsPage() // while the window still lives
{
    // An entry whose tools were never needed has a null picture, and deleting that does nothing.
    for (const Tools& tools : m_tools) delete tools.picture;
}

// Visibility is asked first because there is no picture until the page has been shown once.
bool RecordingsPage::EndGesture() { return m_ui.pageRecordings->isVisible() && m_picture->EndGesture(); }

// Always returns false, so the watched widgets still get their events. The pane may be resized
// before there is a picture, and PlacePicture then returns at once.
bool RecordingsPage::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == m_ui.paneRecording && event->type() == QEvent::Resize) PlacePicture();
    if (watched == m_ui.paneRecording && event->type() == QEvent::ContextMenu && m_picture && m_picture->isVisible())
        m_menu->ShowMenu(static_cast<QContextMenuEvent*>(event)->globalPos());
    if (watched != m_ui.pageRecordings || event->spontaneous()) return false; // a minimised window plays on
    if (event->type() == QEvent::Show) Open();
    if (event->type() == QEvent::Hide && m_player) Leave();
    return false;
}

void RecordingsPage::Leave() // a picture that somebody has chosen waits there, and a clip goes on
{
    KeepTime();
    // The player has stopped, but there is still a time of a picture: Open will then search again
    // and hold the picture instead of playing.
    if (!m_player->IsPlaybacking() && m_player->GetOSDTime() != -1) m_wasStopped = true;
    // Normal playing ends here unless a clip is being recorded. If it is paused or a clip runs,
    // the player is left alone, but not when the whole window is hidden.
    const bool stays = m_player->IsPlaybacking() && (!m_player->IsNormalPlaying() || m_player->IsClips());
    if (!stays || !m_ui.pageRecordings->window()->isVisible()) {
        // m_scenes exists whenever there is a player, for Begin makes the tools for cameras first.
        m_scenes->Keep();
        return m_player->StopPlayback();
    }
    m_opensSound = m_player->IsOpenSound(); // when it is seen again
    if (m_opensSound) m_player->CloseSound();
}

// It may be called before the page was ever shown, when there is no player. The place is kept, so
// that a later search goes on there.
void RecordingsPage::Stop()
{
    if (!m_player || !m_player->IsPlaybacking()) return;
    KeepTime();
    m_player->StopPlayback();
}

std::string RecordingsPage::GetPlaying() const
{
    return m_player && m_player->IsPlaybacking() ? m_chosenRow.toStdString() : std::string();
}

void RecordingsPage::KeepTime()
{
    // -1 means that the player has no place, and then the last known one stays.
    if (m_player->GetPlace() != -1) m_time = m_player->GetPlace();
}

// Brings back what was there when the page was left. If the same element still plays, only its
// sound is opened again; otherwise it is searched anew from m_time, or the page asks for a camera
// when the chosen one is gone.
void RecordingsPage::Open()
{
    if (!m_player) Begin();
    const QAbstractItemModel& cameras = *m_ui.cameraTree->model();
    const QModelIndexList rows = cameras.match(
        cameras.index(0, 0), KestGUIToolkit::ElementIDRole, m_chosenRow, 1, Qt::MatchExactly | Qt::MatchRecursive);
    m_ui.cameraTree->setCurrentIndex(rows.value(0)); // none, when a search hides it: no other one plays
    // The element is looked up again, as it may have been removed while the page was hidden. The
    // former pointer is therefore only compared and never followed.
    const kest7310::IElement* former = std::exchange(m_element, FindElement(m_chosenRow));
    m_title->setVisible(m_element); // else it is an empty box
    if (m_element && m_element == former && m_player->IsPlaybacking()) {
        if (std::exchange(m_opensSound, false)) m_player->OpenSound();
        return;
    }
    if (m_player->IsPlaybacking()) m_player->StopPlayback();
    // Search clears m_wasStopped, because any other search should play. So it is saved before and
    // set again after, for the handler of the found files to pause the player.
    const bool wasStopped = m_element == former && m_wasStopped;
    if (m_element) Search();
    m_wasStopped = wasStopped;
    if (m_element) return;
    m_bar->ResetBar();
    ShowNothing(tr("Choose a camera"));
}

// Chooses where the first visit begins: five minutes ago, with the camera that findWatched names,
// or else the current one of the tree. At 00:03 this is 23:58, so the day is taken from the
// shifted time and is yesterday.
void RecordingsPage::Begin()
{
    const int secondsBack = 5 * 60;
    const QDateTime time = QDateTime::currentDateTime().addSecs(-secondsBack);
    m_time = time.toSecsSinceEpoch();
    // The change of date calls Search, which returns at once because there is no player yet.
    m_ui.editDay->setDate(time.date());
    m_chosenRow = QString::fromStdString(m_findWatched());
    if (m_chosenRow.isEmpty()) m_chosenRow = GetID(m_ui.cameraTree->currentIndex());
    CreatePlayer(false);
}

// Changes between the tools for cameras and those for tasks. The old player is stopped and its
// picture and bar are hidden while the members still point to them; they stay in m_tools for the
// next time. The new picture stays hidden until its playback has started.
void RecordingsPage::UseTools(bool ofTask)
{
    const Tools& next = m_tools[ofTask];
    if (next.picture == m_picture) return;
    m_player->StopPlayback();
    m_picture->hide();
    m_bar->hide();
    if (!next.picture) return CreatePlayer(ofTask);
    m_menu = next.menu;
    m_picture = next.picture;
    m_bar = next.bar;
    m_player = &m_picture->GetPlayer();
    m_bar->show();
    m_offer->Use(*m_player, *m_bar);
}

// Makes one set of tools, at most once for cameras and once for tasks. The menu comes first
// because the picture needs it, and the title and the states come before PlacePicture, which moves
// both. HearPlayer is last, as it connects to what was made here.
void RecordingsPage::CreatePlayer(bool ofTask)
{
    using Menu = PlaybackMenuParam;
    m_menu = new CPlaybackMenuManager(m_ui.paneRecording);
    m_menu->CreateMenu({Menu::DigitalZoom, Menu::TagControl, Menu::AccuratePositioning, Menu::Screenshot,
        Menu::Recording, Menu::VCASearch, Menu::PrivacyMask, Menu::TemperatureInformation, Menu::PanoramicView});
    m_picture = new CInstantPlaybackDisplayWnd(
        m_menu, m_ui.paneRecording, ofTask ? new TaskPlaybackController(m_ui.paneRecording) : nullptr);
    m_picture->SetTellsOfNothing(false); // the list does so
    m_player = &m_picture->GetPlayer();
    m_player->GetSearch()->SetTellsOfFailures(false);
    if (!ofTask) { // tasks have nothing of this
        new TagList(m_ui, *m_picture, *m_menu, this);
        m_scenes = new SceneList(m_ui, *m_player, this);
        connect(m_scenes, &SceneList::chosen, m_offer, &DownloadOffer::ChooseSpan);
        auto* toLive = new QAction(tr("Play in Live, with more tools"), m_menu);
        toLive->setObjectName("playInLive");
        connect(toLive, &QAction::triggered, this, [this] {
            // The place is read before the player is stopped, as it might be lost then.
            const time_t place = m_player->GetPlace();
            const bool waits = !m_player->IsNormalPlaying() && !m_player->IsClips();
            // The qualified name calls the base class's function directly, and not an override in
            // the player's class.
            if (waits) m_player->CBaseCameraPlaybackController::StopPlayback(); // Live may need its stream
            emit wantedInLive(m_camera, place);
        });
        m_menu->SetExtraAction(toLive);
        connect(m_player, &Player::SignalParamChanged, toLive, // for cameras only
            [toLive, player = m_player] { toLive->setVisible(!player->IsAudioElement()); });
    }
    // Title and states are shared by both sets of tools, so they are made with the first one only.
    if (!m_title) {
        m_title = new CLiveViewWndTitle(m_ui.paneRecording);
        new StackLevel(m_title, StackLevel::Title);
        m_title->SetStreamInfoVisible(false);
        m_states = new CStreamPlayStateBar(frame, m_ui.paneRecording, 0);
        new StackLevel(m_states, StackLevel::States);
    }
    new StackLevel(m_picture, StackLevel::Past);
    m_bar = new CStreamPlayBackStateBarSupportTimeSlider(m_picture, false, m_ui.pageRecordings);
    m_ui.layoutPlay->addWidget(m_bar);
    m_tools[ofTask] = {m_menu, m_picture, m_bar};
    m_bar->SetOstraSearchVisible(true);
    m_bar->AddPictureTools(*m_menu);
    // The button is found by its object name, so this text has to change along with the name in
    // the bar.
    auto* search = m_bar->findChild<QWidget*>("m_pOstraSearchBtn");
    connect(m_bar, &CStreamPlayBackStateBarSupportTimeSlider::SignalClickedOstraSearch, m_menu,
        [=] { m_menu->ShowSubmenu(Menu::VCASearch, *search); });
    PlacePicture();
    m_picture->hide();
    m_offer->Use(*m_player, *m_bar);
    HearPlayer();
}

// Connects a new player to the page, once for each set of tools. Both players stay connected for
// good, and the lambdas use m_player, the one in use; UseTools stops the other before it changes
// over.
void RecordingsPage::HearPlayer()
{
    connect(m_player, &Player::SignalAboutToClear, m_picture, &QWidget::hide);
    connect(m_player, &Player::SignalPlayStateChanged, this, &RecordingsPage::playingChanged);
    // Not before there is a picture, for only the player paints there; and it stays there when the player stops.
    connect(m_player, &Player::SignalPlaybackStarted, m_picture, &QWidget::show);
    connect(m_player, &Player::SignalReadyPlayState, this, [this] {
        time_t begin = 0, end = 0; // nothing as late as the last camera's picture: from the beginning
        // If the last camera was left at 18:00 and this one's recordings end at 17:30, it plays
        // from its first recording. m_time is changed as well, so that the page and the player
        // agree on the place.
        if (m_player->GetFileTimeRange(begin, end) && m_time >= end) m_player->SetPlayTime(m_time = begin);
    });
    connect(
        m_player->GetSearch(), &CSearchCameraFileController::SignalSearchFileSucc, this, &RecordingsPage::PlaySound);
    connect(m_player, &Player::SignalSearchFileSucc, this, [this] {
        if (std::exchange(m_wasStopped, false)) m_player->Pause(true); // else a click until then is lost
        ShowFound();
    });
    connect(m_player, &Player::SignalSearchCameraFileFailed, this, [this] {
        QStringList told{m_player->GetSearch()->GetSearchFailedText(), Panelstore::CErrorInfoMgr::GetErrorInfo(),
            tr("Choose the camera again")};
        // Either of the first two texts may be empty, and joining it would leave a stray full
        // stop.
        told.removeAll({});
        ShowNothing(told.join(". "));
    });
    const CSearchCameraFileController* search = m_player->GetSearch();
    connect(search, &CSearchCameraFileController::SignalSearchFileFailed, this, [this, search] {
        if (m_recordings.rowCount()) // it was for newer ones, and the list stays
            TellFailure(m_picture, search->GetElementName(), search->GetSearchFailedText());
    });
    connect(m_player, &Player::SignalUpdateOSDTime, this, &RecordingsPage::MarkPlaying);
    connect(m_player, &Player::SignalUpdateOSDTime, this, &RecordingsPage::TellZoom);
    connect(m_picture, &CInstantPlaybackDisplayWnd::SignalZoomChanged, this, &RecordingsPage::TellZoom);
    connect(m_player, &Player::SignalRecordChanged, m_states, [this](bool isClipping) {
        if (isClipping) m_states->AddState(CStreamPlayStateBar::ManualRecord);
        else m_states->RemoveState(CStreamPlayStateBar::ManualRecord);
    });
    connect(m_player, &Player::SignalPlaybackStarted, this, [this] {
        // The exchange makes the wish good for one start only, so a later start doesn't open sound
        // that the user has closed since.
        if (std::exchange(m_opensSound, false)) m_player->OpenSound();
    });
    connect(m_player, &Player::SignalPictureSizeChanged, this, &RecordingsPage::PlacePicture);
    connect(m_player, &Player::signalInputStreamKey, this, &RecordingsPage::AskForKey);
}

// A click on a group is ignored, and so is one made while another page is shown. The same element
// isn't searched again while it is being searched or plays, so the second signal of a double click
// does no harm. Nor is it if its list is there and the day is over; on the present day a click
// looks for more.
void RecordingsPage::ChooseCamera(const QModelIndex& row)
{
    kest7310::IElement* element = FindElement(GetID(row));
    if (!element || !m_ui.pageRecordings->isVisible()) return;
    m_ui.cameraTree->setCurrentIndex(row);
    m_chosenRow = GetID(row);
    // Else it is tried again. Today more has been recorded since.
    const QDate today = RecorderClocks::Instance()->GetToday(element->GetDeviceID());
    const bool isShown = m_player->GetSearch()->IsSearching() || m_player->IsPlaybacking()
        || (m_recordings.rowCount() && m_ui.editDay->date() < today);
    if (std::exchange(m_element, element) == element && isShown) OfferNextDay();
    else Search();
}

void RecordingsPage::Search()
{
    if (!m_player || !m_element) return;
    m_wasStopped = false;
    // Null for whatever isn't a camera. AskForKey and the action that leads to Live use it.
    m_camera = dynamic_cast<kest7310::ICamera*>(m_element);
    RecorderClocks::Instance()->AskEarly(m_element->GetDeviceID()); // at its end, "Play" looks for more of its day
    m_isSound = m_opensSound = m_element->GetType() == kest7310::AudioElement;
    const QDate day = m_ui.editDay->date();
    // If the present date is later than the recorder allows, this lowers it, and the signal of
    // that change runs Search from within. The comparison below then ends the outer call, else it
    // would search the former day after that.
    OfferNextDay();
    if (m_ui.editDay->date() != day) return; // it was another recorder's, and today is searched already
    // Both ends belong to the day: it ends at 23:59:59, one second before the next begins. Taking
    // the next day's start instead of adding 24 hours is right also when the clocks change.
    const time_t begin = day.startOfDay().toSecsSinceEpoch(), end = day.addDays(1).startOfDay().toSecsSinceEpoch() - 1;
    // It must come before UseTools, which may stop this player and take another.
    KeepTime();
    if (m_time < begin || m_time > end) m_time = begin; // else another camera goes on where the last one was
    // From here on m_player, m_picture and m_bar are those of the new element.
    UseTools(m_element->GetType() == kest7310::TaskElement);
    if (m_key) m_key->hide();
    m_title->SetTitleText(QString::fromStdString(m_element->GetName()));
    m_title->show();
    PlacePicture();
    m_bar->ResetBar();
    if (!Player::CheckRemotePlaybackPermission(m_element->GetID(), m_picture, false))
        return ShowNothing(tr("You have no right to see recordings of this camera. Ask your administrator"));
    if (m_element->GetDeviceRecord().linkType == device::byTimeOnly)
        return ShowNothing(tr("These recordings play in Live only. Look back there"));
    EmptyList(tr("Searching…"));
    m_ui.labelTags->setText(tr("No tags on this day")); // only a camera's are searched
    m_bar->SetStartTime(QDateTime::fromSecsSinceEpoch(m_time));
    // For sound this only searches, and PlaySound starts playing when files were found. For the
    // others one call does both.
    if (m_isSound) m_player->GetSearch()->SearchAudioRecordFilesByDays(m_element, begin, end, false);
    else m_picture->StartPlayback(m_element, begin, end, m_time);
}

// Sets the latest day that can be chosen, the later one of today here and today at the recorder.
// If the recorder already has the 2nd while it is still the 1st here, the 2nd is offered. Lowering
// the limit can change the date shown and so start a search.
void RecordingsPage::OfferNextDay()
{
    QDate last = QDate::currentDate();
    if (m_element) last = qMax(last, RecorderClocks::Instance()->GetToday(m_element->GetDeviceID())); // it may be ahead
    if (m_ui.editDay->maximumDate() != last) m_ui.editDay->setMaximumDate(last);
    const bool isThere = m_ui.editDay->date() < last;
    if (!isThere && m_ui.btnDayAfter->hasFocus()) m_ui.paneRecording->setFocus(); // else the next tab would get it
    m_ui.btnDayAfter->setEnabled(isThere);
}

void RecordingsPage::PlaySound()
{
    // The signal comes for every kind of element, and again when newer files are found while it
    // plays.
    if (!m_isSound || m_player->GetElement()) return; // it has searched for newer ones by itself
    const CSearchCameraFileController* search = m_player->GetSearch();
    // The search ends with the last second of the day, so one is added to get an exclusive end. A
    // recording from 23:50 to 00:10 is thus played until 00:00, and on the next day from there.
    const QDateTime begin = QDateTime::fromSecsSinceEpoch(search->GetBeginTime()),
                    end = QDateTime::fromSecsSinceEpoch(search->GetEndTime() + 1);
    QList<CParsePlaybackFile::Segment> ofDay = CParsePlaybackFile::GetSegments(m_player->GetFiles());
    if (ofDay.isEmpty()) return ShowNothing(tr("No recordings on this day"));
    for (CParsePlaybackFile::Segment& segment : ofDay) {
        segment.begin = qMax(segment.begin, begin);
        segment.end = qMin(segment.end, end);
    }
    m_picture->StartSegmentsPlayback(m_element, ofDay, m_time);
}

void RecordingsPage::ShowNothing(const QString& reason)
{
    EmptyList(reason);
    // The text is taken from the other label, where it is already broken into lines, so this has
    // to follow EmptyList.
    m_ui.labelTags->setText(m_ui.labelFiles->text());
}

// Clears the list, the offer and the number on the tab together, so that nothing of the last
// camera can be downloaded while the next one is searched. Search calls it directly, since the
// tags get a text of their own then.
void RecordingsPage::EmptyList(const QString& reason)
{
    m_recordings.Clear();
    m_offer->ShowNothing();
    m_ui.tabFound->setTabText(0, tr("Recordings"));
    // This has to happen before the list is hidden.
    if (m_ui.viewFiles->hasFocus()) m_ui.paneRecording->setFocus(); // else some button would get it
    m_ui.viewFiles->hide();
    m_ui.labelFiles->setText(KestPlayWindow::ToLines(reason));
    m_ui.labelFiles->show();
}

// Runs after each successful search, also when the player has found newer files of the same day.
// The list is then filled again as a whole, while playback goes on.
void RecordingsPage::ShowFound()
{
    const CSearchCameraFileController* search = m_player->GetSearch();
    // At the first result m_time is still the place that Search wanted, and it has to stay so for
    // the offer below.
    if (m_recordings.rowCount()) KeepTime(); // newer ones were found, and it goes on
    time_t first = 0, last = 0;              // of this day
    m_player->GetFileTimeRange(first, last);
    m_recordings.Show(m_player->GetFiles(), first, last,
        [search](int64_t begin, int64_t end) { return search->CalculateTotalSizeByTime(begin, end); });
    const int count = m_recordings.rowCount();
    if (!count) return ShowNothing(tr("No recordings on this day"));
    m_ui.tabFound->setTabText(0, tr("Recordings") + QString(" %1").arg(count));
    m_ui.labelFiles->hide();
    m_ui.viewFiles->show();
    // The offer looks into the model, so the rows must be there before.
    m_offer->Show(*m_element, m_time);
    m_scenes->ShowAgain();
}

// One selected row is played. Several are left alone, and if a click has taken away the last
// selection, the row is selected again and played.
void RecordingsPage::PlayRecording(const QModelIndex& row)
{
    const int chosen = m_ui.viewFiles->selectionModel()->selectedRows().size();
    if (chosen > 1) return;                            // they are gathered for a download
    if (!chosen) m_ui.viewFiles->setCurrentIndex(row); // one always is
    // The click may have hit another column, and the beginning is told by the first one only.
    m_player->PlayFrom(time_t(row.siblingAtColumn(0).data(BeginRole).toLongLong()));
}

void RecordingsPage::MarkPlaying(time_t time)
{
    m_recordings.MarkPlaying(time);
    // The player's time moves on by itself, so this is where a new day is noticed without any
    // click.
    OfferNextDay(); // after midnight
}

void RecordingsPage::TellZoom()
{
    m_title->SetZoomed(m_picture->IsZoomed(), m_player->GetOSDTime());
    // The zoom changes what the title shows and so its width, which has to be measured again.
    PlaceTitle();
}

void RecordingsPage::PlaceTitle()
{
    m_title->setGeometry(frame, frame, m_title->sizeHint().width(), m_title->height());
}

// Fits the picture into the pane, inside the frame, with its shape kept and centred. 16 by 9
// serves while the player leaves the size as it is: in a pane of 804 by 604 the room is 800 by
// 600, and the picture gets 800 by 450, with 75 above and below.
void RecordingsPage::PlacePicture()
{
    if (!m_picture) return;
    uint32_t width = 16, height = 9;
    m_player->GetPlayback()->GetPictureSize(width, height);
    const QRect room = m_ui.paneRecording->rect().adjusted(frame, frame, -frame, -frame);
    QRect picture(QPoint(), QSize(int(width), int(height)).scaled(room.size(), Qt::KeepAspectRatio));
    picture.moveCenter(room.center());
    if (m_isSound) picture = room; // it has no shape
    m_picture->setGeometry(picture);
    PlaceTitle();
    m_states->UpdateGeometry();
}

// Shows the window for the stream key over the pane. It is made at the first need and used again;
// the right key starts Search, which hides it and tries the same place again.
void RecordingsPage::AskForKey()
{
    if (!m_camera) return;
    if (!m_key) {
        m_key = new CStreamKeyConfigWindow(0, m_ui.paneRecording, false);
        new StackLevel(m_key, StackLevel::Cover);
        connect(m_key, &CStreamKeyConfigWindow::SignalStreamKeyCorrect, this, &RecordingsPage::Search);
    }
    m_key->SetStreamKey(m_camera);
    // A key is stored already and the player still asks for one, so the stored one didn't fit.
    if (!m_camera->GetChannelData().streamKey.empty()) m_key->TellWrongKey();
    m_key->AdjustGeometry();
    m_key->show();
}
