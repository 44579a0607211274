/*
 * Builds the window for live view and playback around a camera tree and three pages, and keeps
 * tree, wall, PTZ panel and volume button in step. Signals drive this: the wall tells which
 * windows it has, which is selected and what changed, and the slots read its state anew. The
 * constructor's order matters, as the tree, the panel and the recordings page get callbacks or
 * connections that use the wall. The wall's state is read from a file at the start, compared by a
 * timer, and written again on closing.
 */
#include "VideoWindow.h"
#include "CameraWall.h"
#include "DownloadsPage.h"
#include "Hubstore/Hubstore.h"
#include "KestGUIToolkit/File.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "Panelstore/LogicModel.h"
#include "Panelstore/Panelstore.h"
#include "PlayWindow/ActionSet.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include "RecordingsPage.h"
#include "SimulatedSite.h"
#include "StateFile.h"
#include "VideoSettings.h"
#include "ui/LiveView/CameraSearch.h"
#include "ui/LiveView/PlayWindowsPtzMgr.h"
#include "ui/LiveView/StreamPlayWindow.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui_VideoWindow.h"
#include <QLineEdit>
#include <QScreen>
#include <QTimer>
#include <algorithm>

static const char* const stateFile = "live.json"; // of the page "Live"

VideoWindow::VideoWindow()
    : m_ui(std::make_unique<Ui_VideoWindow>()), m_found(new KestGUIToolkit::CSecondarySortFilterModel(this))
{
    // Stands before the wall is made, so that the play windows find their host ready.
    KestPlayWindow::InitPlayWindowHost(
        std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
    quorvex::SetScreenClass(screen()->size().width()); // play windows ask for it when they are made
    setWindowFlag(Qt::FramelessWindowHint);
    // A window manager that sees to it may be missing.
    connect(screen(), &QScreen::geometryChanged, this, qOverload<const QRect&>(&QWidget::setGeometry));
    setAttribute(Qt::WA_StyledBackground);
    m_ui->setupUi(this);
    m_searched = m_ui->pageLive;
    connect(m_ui->btnDashboard, &QPushButton::clicked, this, &VideoWindow::dashboardClicked);
    // No pointer is kept: findChild() looks it up again further down, so it has to stay among this
    // window's descendants.
    new VideoSettings(m_ui->btnSetup);
    connect(m_ui->btnMin, &QPushButton::clicked, this, &QWidget::showMinimized);
    connect(m_ui->m_pBtnClose, &QPushButton::clicked, this, &QWidget::close);
    // CreatePtzPanel() and ShowWall() connect to its signals, so it must exist before them.
    m_wall = new CameraWall(this);
    ShowTree();
    CreatePtzPanel();
    ShowWall();
    m_recordings = std::make_unique<RecordingsPage>(*m_ui, [this] { return FindSelected(); });
    new DownloadsPage(*m_ui, this);
    connect(m_recordings.get(), &RecordingsPage::playingChanged, this, &VideoWindow::MarkCameras);
    // click() runs ShowPage() before it returns, so the live page is already in front when
    // ShowPast() is called. Without a camera the signal just changes the page.
    connect(m_recordings.get(), &RecordingsPage::wantedInLive, this, [this](kest7310::ICamera* camera, time_t time) {
        m_ui->btnLive->click();
        if (!camera) return;
        m_wall->ShowPast(*camera, time);
        ScrollTo(camera->GetID());
    });
    // "page = page" makes a copy: a lambda can't capture a structured binding by its name before
    // C++20.
    for (const auto& [button, page] : {std::pair(m_ui->btnLive, m_ui->pageLive),
             std::pair(m_ui->btnRecordings, m_ui->pageRecordings), std::pair(m_ui->btnDownloads, m_ui->pageDownloads)})
        connect(button, &QPushButton::clicked, this, [this, page = page] { ShowPage(page); });
    // The stack sends no signal for the page that is current already, so the first call is made by
    // hand.
    connect(m_ui->pages, &QStackedWidget::currentChanged, this, &VideoWindow::FollowPage);
    FollowPage();

    if (screen()->size().width() <= 1366) m_ui->frameTree->setFixedWidth(208);
    for (QWidget* counting : std::initializer_list<QWidget*>{m_ui->btnDownloads, m_ui->tabFound->tabBar()}) {
        QFont font = counting->font();
        font.setWordSpacing(4 * quorvex::SizeFactor()); // "Downloads 12": the figure stands by itself
        counting->setFont(font);
    }
    // Set before the style sheet: Qt does not look again at rules that select by a property when
    // the property changes later.
    const QString sizes = quorvex::ScreenSizes();
    setProperty("screen", sizes);
    for (const QWidget* part : std::initializer_list<QWidget*>{m_ui->frameHead, m_ui->frameTree, m_ui->framePtz,
             m_ui->frameFound, m_ui->columnDownloads, findChild<VideoSettings*>()})
        quorvex::SizeRoom(part);
    // Among rules of equal weight the last one wins, so VideoSheet() stands above the two files.
    setStyleSheet(KestGUIToolkit::CFile::ReadAll(
                      {"Quorvex.qss", "Screen" + sizes + ".qss"}, ":/Quorvex/Qss/QuorixDetectionAlarm/")
        + KestPlayWindow::VideoSheet());
}

VideoWindow::~VideoWindow() // what the pages tell belongs to a window that lives
{
    // m_recordings is destroyed after this body. A signal from it would then reach MarkCameras(),
    // which asks the wall that is deleted below.
    disconnect(m_recordings.get(), nullptr, this, nullptr);
    // Left to ~QWidget, the wall would go after m_ui and the other members, and its last signals
    // would run slots that use them.
    delete m_wall;
}

// Rows pass from m_cameras through the proxy m_found to the tree. An index of m_cameras must go
// through mapFromSource() before the tree can use it.
void VideoWindow::ShowTree()
{
    using Param = Panelstore::LogicNodeParam;
    Param param;
    for (const auto shown : {Param::Cameras, Param::Microphones, Param::Tasks}) param.options[shown] = true;
    m_cameras = new Panelstore::CLogicModel(param, nullptr, this, {});
    const auto markGroups = [this, folder = QIcon(":/Quorvex/Look/folder.svg")](
                                const QModelIndex& parent, int first, int last) {
        // Groups are the top-level rows; with a valid parent the loop ends at once, so cameras
        // keep their own icons.
        for (int group = first; group <= last && !parent.isValid(); ++group)
            m_cameras->setData(m_cameras->index(group, 0), folder, Qt::DecorationRole);
    };
    // Rows that the model already has send no rowsInserted. With three groups this marks 0 to 2;
    // with none, last is -1 and nothing happens.
    markGroups({}, 0, m_cameras->rowCount() - 1);
    connect(m_cameras, &QAbstractItemModel::rowsInserted, this, markGroups);
    // This signal comes after the removal, so a camera that is gone no longer has an index. Each
    // window is asked for its wanted camera and for those in its cycle.
    connect(m_cameras, &QAbstractItemModel::rowsRemoved, this, [this] {
        for (CStreamPlayWindow* window : m_wall->Windows()) {
            // A set of copied IDs: a camera that is both wanted and in the cycle is stopped once,
            // and StopCamera() may change the queue without disturbing the loop.
            std::set<std::string> shown{window->GetWantedCamera()};
            for (const kest7310::ICamera* camera : window->GetPreviewCycleQueue()) shown.insert(camera->GetID());
            for (const std::string& camera : shown)
                if (!camera.empty() && !m_cameras->GetElementIndexByElementID(camera).isValid())
                    window->StopCamera(camera);
        }
        if (m_wall->IsFilled() && m_wall->Selected()->IsFree()) m_wall->Fill(false); // nothing else is there
    });
    m_found->setSourceModel(m_cameras);
    m_ui->cameraTree->setModel(m_found);
    m_ui->cameraTree->setDragEnabled(true);
    m_ui->cameraTree->expandAll();
    m_ui->cameraSearch->SetView(m_ui->cameraTree);
    new CameraSearch(m_ui->cameraSearch, m_ui->cameraTree);
    connect(m_ui->cameraTree, &QTreeView::doubleClicked, this, [this](const QModelIndex& row) {
        const QString elementID = row.data(KestGUIToolkit::ElementIDRole).toString();
        if (!elementID.isEmpty() && m_ui->pageLive->isVisible()) ShowCamera(elementID.toStdString());
    });
}

void VideoWindow::CreatePtzPanel()
{
    m_ptzPanel = new CPTZControlWnd(m_ui->framePtz);
    m_ptzPanel->SetPanelOpen(true);
    // The label must follow whenever the panel is enabled or disabled, also when SignalFollowed is
    // not sent.
    m_ptzPanel->installEventFilter(this);
    m_ui->layoutPtz->addWidget(m_ptzPanel);
    auto* steering = new CPlayWindowsPtzMgr(this);
    connect(steering, &CPlayWindowsPtzMgr::SignalFollowed, this, &VideoWindow::ShowSteered);
    steering->SetPTZControlWnd(m_ptzPanel);
    connect(m_wall, &CameraWall::windowsChanged, steering, [=] { steering->SetPlayWindows(m_wall->Windows()); });
}

// The connections are made before Begin(), so that what it restores reaches the buttons, the tree
// and the steering like any later change.
void VideoWindow::ShowWall()
{
    m_ui->layoutLive->insertWidget(0, m_wall, 1);
    const std::array buttons{std::pair(m_ui->btnOne, 1), std::pair(m_ui->btnFour, 4), std::pair(m_ui->btnNine, 9),
        std::pair(m_ui->btnSixteen, 16)};
    for (const auto& [button, count] : buttons)
        connect(button, &QPushButton::clicked, m_wall, [=, count = count] { m_wall->SetCount(count); });
    connect(m_wall, &CameraWall::windowsChanged, this, [=] {
        // With four windows seen, btnFour is checked and the other three are not. setChecked()
        // does not send clicked, so this can't call SetCount() again.
        for (const auto& [button, count] : buttons) button->setChecked(count == m_wall->Seen().size());
        for (CStreamPlayWindow* window : m_wall->Windows()) window->SetGroupWidgets({m_ui->cameraTree});
        MarkCameras();
    });
    connect(m_wall, &CameraWall::selected, this, [=] {
        if (m_ui->cameraTree->hasFocus()) return; // it stays where its user is
        m_ui->cameraTree->setAutoScroll(false);   // who may be about to drag the next camera from there
        FollowSelected();
        m_ui->cameraTree->setAutoScroll(true);
    });
    connect(m_wall, &CameraWall::filled, this, [this](bool on) {
        for (QWidget* other : {m_ui->frameHead, m_ui->frameTree, m_ui->framePtz}) other->setVisible(!on);
    });
    connect(m_wall, &CameraWall::selected, this, &VideoWindow::ShowVolume);
    connect(m_wall, &CameraWall::changed, this, &VideoWindow::ShowVolume);
    connect(m_wall, &CameraWall::changed, this, &VideoWindow::MarkCameras);
    connect(m_ui->btnVolume, &KestGUIToolkit::CVolumeButton::SignalSoundOpened, this, [this](bool isOpened) {
        if (isOpened) m_wall->Selected()->OpenSound();
        else m_wall->Selected()->CloseSound();
        ShowVolume(); // it may have been refused
    });
    connect(m_ui->btnVolume, &KestGUIToolkit::CVolumeButton::SignalVolumeValueChanged, this,
        [this](int volume) { m_wall->Selected()->SetVolume(uint16_t(volume)); });
    // Kept as the first value that KeepState() compares with, so the file is not rewritten while
    // the wall's state still equals it.
    m_state = ReadState(stateFile).object();
    m_wall->Begin(m_state);
    auto* clock = new QTimer(this);
    connect(clock, &QTimer::timeout, this, &VideoWindow::KeepState); // the power may fail
    clock->start(2000);
}

// A recording that plays in the window goes before the camera it wants live. The ID can be empty,
// when the window wants none.
std::string VideoWindow::FindSelected() const
{
    const kest7310::IElement* past = m_wall->Selected()->GetPastElement();
    return past ? past->GetID() : m_wall->Selected()->GetWantedCamera();
}

void VideoWindow::FollowSelected()
{
    if (m_ui->pages->currentWidget() != m_ui->pageLive) return; // the tree shows what another page has chosen
    const QModelIndex camera = m_cameras->GetElementIndexByElementID(FindSelected());
    if (camera.isValid()) m_ui->cameraTree->setCurrentIndex(m_found->mapFromSource(camera));
}

void VideoWindow::ScrollTo(const std::string& elementID)
{
    // An ID without a row gives an invalid index, and the tree then stays where it is.
    m_ui->cameraTree->scrollTo(m_found->mapFromSource(m_cameras->GetElementIndexByElementID(elementID)));
}

// Takes everything from the window, not from the button, so a button that was pressed in vain
// springs back.
void VideoWindow::ShowVolume()
{
    const CStreamPlayWindow& window = *m_wall->Selected();
    const bool isOpen = window.IsSoundOpen();
    m_ui->btnVolume->setEnabled(window.IsLiveViewRunning() || window.GetPastElement());
    m_ui->btnVolume->setToolTip(isOpen ? tr("Mute the selected picture") : tr("Hear the selected picture"));
    m_ui->btnVolume->SetVolumeValue(window.GetVolume());
    if (isOpen) m_ui->btnVolume->OpenSound();
    else m_ui->btnVolume->CloseSound();
}

void VideoWindow::ShowPage(QWidget* page)
{
    // Two pages share one search line, and their texts are swapped. With "gate" on Live and "dome"
    // on Recordings, going to Recordings shows "dome" and puts "gate" aside. Downloads has no
    // tree: it leaves m_searched alone, so coming back from it to the same page swaps nothing.
    if (page != m_ui->pageDownloads && std::exchange(m_searched, page) != page) {
        auto* search = m_ui->cameraSearch->findChild<QLineEdit*>();
        const QString before = search->text();
        search->setText(std::exchange(m_otherSearch, before)); // first: the page looks for its camera in the tree
    }
    m_ui->pages->setCurrentWidget(page);
}

void VideoWindow::FollowPage()
{
    QWidget* page = m_ui->pages->currentWidget();
    const bool hasTree = page != m_ui->pageDownloads;
    const QWidget* button = page == m_ui->pageLive ? m_ui->btnLive
        : page == m_ui->pageRecordings             ? m_ui->btnRecordings
                                                   : m_ui->btnDownloads;
    // Asked before the tree is hidden below, as hiding a widget takes the focus from it. Focus
    // stays on the page's button or in a tree that remains.
    const bool isFocusSeen = button->hasFocus() || (hasTree && m_ui->frameTree->isAncestorOf(focusWidget()));
    if (!isFocusSeen)
        (page == m_ui->pageLive ? m_wall->Selected() : page)->setFocus(); // not whatever comes first there
    if (page == m_ui->pageLive) FollowSelected();
    m_ui->frameTree->setVisible(hasTree);
    m_ui->frameCount->setVisible(page == m_ui->pageLive);
    // FindShown() answers differently for each page, so the marks are renewed here, too.
    MarkCameras();
}

void VideoWindow::Open()
{
    setWindowState(Qt::WindowNoState); // a window that was once minimised would open minimised again
    setGeometry(screen()->geometry());
    showFullScreen();
    raise();
    activateWindow();
    m_ui->cameraSearch->findChild<QLineEdit*>()->setFocus();
}

// The slot for the selection switches automatic scrolling off, or does nothing while the tree has
// the focus, so the row is brought into view explicitly.
void VideoWindow::ShowCamera(const std::string& elementID)
{
    m_wall->Show(elementID);
    ScrollTo(elementID);
}

// Recordings counts its own player; both other pages count the wall's windows, where a recording
// goes before the live picture.
std::set<std::string> VideoWindow::FindShown() const
{
    if (m_ui->pages->currentWidget() == m_ui->pageRecordings) return {m_recordings->GetPlaying()};
    std::set<std::string> shown;
    for (const CStreamPlayWindow* window : m_wall->Windows()) {
        const kest7310::IElement* past = window->GetPastElement();
        if (const auto* element = past ? past : window->GetShownElement()) shown.insert(element->GetID());
    }
    return shown;
}

void VideoWindow::MarkCameras()
{
    const std::set<std::string> shown = FindShown();
    // Visits the old marks and the new ones. With A and B marked and B and C shown, A loses its
    // icon, C gets one, and B is left as it is.
    std::set<std::string> changed = std::exchange(m_marked, shown);
    changed.insert(shown.begin(), shown.end());
    for (const std::string& camera : changed) {
        const QModelIndex row = m_cameras->GetElementIndexByElementID(camera);
        const int kind = row.data(KestGUIToolkit::NodeTypeRole).toInt();
        const char* picture = kind == KestGUIToolkit::TaskNode ? "Task"
            : kind == KestGUIToolkit::MicrophoneNode           ? "Microphone"
            : SimulatedSite::CanTurn(camera)                   ? "Dome"
                                                               : "Camera";
        const QIcon playing =
            KestPlayWindow::FindIcon(QString(":/publicIcon/Images/public/PublicIcon/%1Playing.svg").arg(picture));
        // One that was lost has lost its mark, too.
        const bool isPlaying = shown.count(camera) && row.data(KestGUIToolkit::SecondaryFilterRole).toBool();
        // QIcon has no comparison, so the cache keys are compared. This relies on FindIcon()
        // giving copies of one icon for the same path.
        const bool isMarked = row.data(Qt::DecorationRole).value<QIcon>().cacheKey() == playing.cacheKey();
        if (isPlaying != isMarked) m_cameras->setData(row, isPlaying ? playing : QVariant(), Qt::DecorationRole);
    }
}

void VideoWindow::ShowSteered(const kest7310::ICamera* camera, bool isAllowed)
{
    m_steered = camera;
    m_maySteer = isAllowed;
    NameSteered();
}

void VideoWindow::NameSteered()
{
    const bool isSteered = m_ptzPanel->isEnabled(); // views into a fixed camera's picture can be, too
    const bool isFixed = m_steered && !isSteered && PtzAbilities::IsFixed(*m_steered); // it may have just told it
    // The first reason that applies is shown: no camera, no right, then a fixed camera. A fixed
    // "Gate" gives "Can't be steered: Gate"; one that can be steered gives just "Gate".
    const QString reason = !m_steered ? tr("No camera to steer")
        : !m_maySteer                 ? tr("No right to steer ")
        : isFixed                     ? tr("Can't be steered: ")
                                      : QString();
    m_ui->labelSteered->setText(m_steered ? reason + KestPlayWindow::PlainText(m_steered->GetName()) : reason);
    m_ui->labelSteered->setEnabled(isSteered);
}

bool VideoWindow::eventFilter(QObject*, QEvent* event)
{
    if (event->type() == QEvent::EnabledChange) NameSteered();
    // The panel must still get the event itself.
    return false;
}

// The event stays accepted, so the window is hidden but not deleted, and Open() can show it again.
// GetState() is called after Stop() and must still know the cameras then.
void VideoWindow::closeEvent(QCloseEvent*)
{
    m_wall->Stop();
    m_recordings->Stop();
    WriteState(stateFile, QJsonDocument(m_wall->GetState())); // unchanged, too: it takes along what was refused
}

void VideoWindow::KeepState()
{
    const QJsonObject state = m_wall->GetState();
    // m_state takes the new value even if writing fails, so the timer tries again only after the
    // next change; closeEvent() writes in any case.
    if (std::exchange(m_state, state) != state) WriteState(stateFile, QJsonDocument(state));
}

void VideoWindow::keyPressEvent(QKeyEvent* event) // of whoever had no use for it
{
    // Escape goes back one step at a time: it first ends a mouse mode or gesture on the visible
    // page, and the next press leaves the filled view. Other keys go to the PTZ panel only while
    // the selected window has the focus, so that typing elsewhere moves no camera.
    const bool isEscape = event->key() == Qt::Key_Escape, isLive = m_wall->Selected()->isVisible();
    if (isEscape && (isLive ? m_wall->Selected()->EndMouseMode() : m_recordings->EndGesture())) return;
    if (isEscape && m_wall->IsFilled()) return m_wall->Fill(false);
    if (!m_wall->Selected()->hasFocus() || !m_ptzPanel->TakeKey(*event)) QWidget::keyPressEvent(event);
}

// Same condition as for the press, so the panel also learns when a key is let go.
void VideoWindow::keyReleaseEvent(QKeyEvent* event)
{
    if (!m_wall->Selected()->hasFocus() || !m_ptzPanel->TakeKey(*event)) QWidget::keyReleaseEvent(event);
}
