/*
 * Fills a tool bar from fixed tables of buttons, each tied to a menu entry. SetPicture chooses the
 * table, and SetToolbarConfig walks it: first the left buttons, then the listed ones in the order
 * of the user's settings, then the last ones. Place finds the entry for each and takes an existing
 * button again or makes a new one. What is placed is kept in three lists, from which the two
 * sides, the separator and the used region are worked out.
 */
#include "ui/LiveView/StreamPlayToolBar.h"
#include "KestGUIToolkit/Action.h"
#include "controller/Playback/PlaybackMenuParam.h"
#include "ui/LiveView/TaskLiveviewMenuMgr.h"
#include <QEvent>

using KestGUIToolkit::CAction;
using LiveMenu = CLiveViewMenuMgr;
using PastMenu = KestPlayWindow::PlaybackMenuParam;

enum ButtonFlag : uint8_t {
    OfCamera = 1, // only some cameras have it
    OpensMenu = 2,
    Left = 4, // whatever the settings say
    Last = 8, // right of all others, whatever the settings say
    OfTask = 16
};

struct CStreamPlayToolBar::Button {
    ButtonID id;
    int entry, icon; // in the menu, and in the icon cache
    uint8_t flags = 0;
    const char* iconOn = nullptr; // while the entry is on; null: the same
    const char* name = nullptr;   // in the style sheet, for a width of its own
};

struct CStreamPlayToolBar::Kind {
    const Button *begin, *end;
    size_t firstPosition, lastPosition; // in the user's settings; what stands elsewhere there is not meant
};

// The order of rows counts for those with Left or Last; the rows with an id are ordered by the
// settings instead.
const CStreamPlayToolBar::Button CStreamPlayToolBar::s_live[] = {
    {Unlisted, LiveMenu::PauseTurns, 200, Left, "Play_nor"},
    {Unlisted, LiveMenu::PreviousCamera, 207, Left},
    {Unlisted, LiveMenu::NextCamera, 208, Left},
    {Unlisted, LiveMenu::TurnTime, 0, Left | OpensMenu, {}, "btnTurnTime"},
    {Stop, LiveMenu::StopLiveView, 201, OfTask},
    {Snapshot, LiveMenu::Screenshot, 168},
    {Recording, LiveMenu::StartRecording, 169, {}, "RecordStop_sli"},
    {Talk, LiveMenu::StartAudio, 171, OpensMenu, "TalkStop_nor"},
    {Zoom, LiveMenu::OpenDigitalZoom, 172, {}, "EZoom_sli"},
    {LookBack, LiveMenu::SwitchToInstantPlayback, 173, OpensMenu},
    {Fisheye, LiveMenu::FisheyeExpansion, 174, OfCamera},
    {Stream, LiveMenu::Stream, 184, OpensMenu},
    {Tracking, LiveMenu::AutoTracking, 185, OfCamera, "Track_sli"},
    {FireSources, LiveMenu::FireSource, 186, OfCamera | OpensMenu},
    {Panorama, LiveMenu::PanoramicView, 187, OfCamera, "Eagle_sli"},
    {Measuring, LiveMenu::MeasureTemperature, 188, OfCamera, "ManualThermometry_sli"},
    {SilenceAlarm, LiveMenu::CancelAlarm, 189, OfCamera},
    {LinkToDoor, LiveMenu::LinkToAccessControlPoint, 190, OfCamera},
    {ShieldedArea, LiveMenu::ShieldedArea, 191, OfCamera},
    {ExhaustGas, LiveMenu::ExhaustGas, 192, OfCamera},
    {Locks, LiveMenu::AllLocks, 193, OfCamera | OpensMenu},
    {AlarmOutputs, LiveMenu::AlarmOutputControl, 194, OfCamera},
    {Unlisted, LiveMenu::RecordSound, 169, Last, "RecordStop_sli"},
};

const CStreamPlayToolBar::Button CStreamPlayToolBar::s_recorded[] = {
    {Unlisted, PastMenu::BackPlay, 198, Left},
    {Unlisted, PastMenu::Play, 199, Left},
    {Unlisted, PastMenu::Pause, 200, Left},
    {Unlisted, PastMenu::Stop, 201, Left},
    {Unlisted, PastMenu::SlowForward, 203, Left},
    {Unlisted, PastMenu::FastForward, 202, Left},
    {Unlisted, PastMenu::SingleFrame, 204, Left},
    {Unlisted, PastMenu::SingleFrameReverse, 205, Left},
    {Unlisted, PastMenu::ChooseViews, 176, Left, {}, "m_pFisheyeModeBtn"},
    {RecordedSnapshot, PastMenu::Screenshot, 177},
    {RecordedClip, PastMenu::Recording, 178, {}, "RecordStop_sli"},
    {RecordedZoom, PastMenu::DigitalZoom, 172, {}, "EZoom_sli"},
    {RecordedDownload, PastMenu::Download, 180},
    {Unlisted, PastMenu::SwitchToLiveView, 206, Last},
};

const CStreamPlayToolBar::Button CStreamPlayToolBar::s_unfolded[] = {
    {Unlisted, LiveMenu::ChooseViews, 176, Left, {}, "m_pFisheyeModeBtn"},
    {Unlisted, LiveMenu::Screenshot, 168, Last},
    {Unlisted, LiveMenu::FisheyeExpansion, 175, Last},
};

// Indexed by Picture, so the order has to be that of the enum. The unfolded kind goes from 1 to 0,
// an empty range: its buttons are all Left or Last, and the settings are not read. The live kind
// reads positions up to 25, so the settings need at least 26.
const CStreamPlayToolBar::Kind CStreamPlayToolBar::s_kinds[] = {{std::begin(s_live), std::end(s_live), 0, 25},
    {std::begin(s_recorded), std::end(s_recorded), 8, 14}, {std::begin(s_unfolded), std::end(s_unfolded), 1, 0}};

// The id has to be one in s_live; Snapshot, for example, gives icon 168.
QIcon CStreamPlayToolBar::FindIcon(ButtonID live)
{
    const auto* button =
        std::find_if(std::begin(s_live), std::end(s_live), [live](const Button& each) { return each.id == live; });
    return KestPlayWindow::FindIcon(button->icon);
}

// isHidden rather than isVisible: the answer is also needed while the bar itself is hidden, to
// decide whether to show it.
static bool IsAnyShown(const QList<QWidget*>& widgets)
{
    return std::any_of(widgets.begin(), widgets.end(), [](const QWidget* widget) { return !widget->isHidden(); });
}

CStreamPlayToolBar::CStreamPlayToolBar(Picture picture, KestPlayWindow::CBasePlayWndMenu* menu, QWidget* parent)
    : CPlayWndToolBar(parent), m_kind(&s_kinds[picture]), m_menu(menu), m_separator(new QFrame(this))
{
    setAttribute(Qt::WA_NoMousePropagation); // the picture below it is not meant
    m_separator->setObjectName("m_pSeparator");
    m_separator->setFixedSize(1, 12);
    connect(menu, &KestPlayWindow::CBasePlayWndMenu::SignalMenuClosed, this, &CStreamPlayToolBar::onMenuAboutToHide);
}

// Buttons are reused by their entry alone, and an entry can look different in another table:
// FisheyeExpansion has icon 174 live and 175 unfolded. So none is carried over. The three lists
// still hold the old buttons until SetToolbarConfig clears them, so that call has to follow at
// once, before the deferred deletion.
void CStreamPlayToolBar::SetPicture(Picture picture)
{
    m_kind = &s_kinds[picture];
    for (QToolButton* button : std::exchange(m_buttons, {})) RemoveButton(button);
}

void CStreamPlayToolBar::SetToolbarConfig(const kest7310::ToolbarStruct& config)
{
    // Place takes from this map what is still wanted, so a button that stays is the same object,
    // even while it is pressed. What is left in the map at the end is removed.
    QMap<int, QToolButton*> before = std::exchange(m_buttons, {});
    for (auto* widgets : {&m_left, &m_ofCamera, &m_always}) widgets->clear();
    const auto placeIf = [&](auto isMeant) {
        for (const Button* kind = m_kind->begin; kind != m_kind->end; ++kind)
            if (isMeant(*kind)) Place(*kind, before);
    };
    placeIf([](const Button& kind) { return kind.flags & Left; });
    // The position in the settings gives the order: with Recording at position 0 and Snapshot at
    // 1, both shown, Recording is placed first.
    for (size_t position = m_kind->firstPosition; position <= m_kind->lastPosition; ++position)
        placeIf([&](const Button& kind) { return kind.id == config.buttonID[position] && config.show[position]; });
    placeIf([](const Button& kind) { return kind.flags & Last; });
    for (QToolButton* button : before) RemoveButton(button);
    // This only takes the widgets out of the bar; the same objects are added again below, in their
    // new order.
    DeleteWidgets(m_left + RightSide());
    AddWidgets(0, m_left);
    if (m_hasTools) AddWidgets(1, RightSide());
    ShowSeparator();
}

void CStreamPlayToolBar::ShowTools(bool on)
{
    // Without a change nothing may be done, or the right side would be added a second time.
    if (std::exchange(m_hasTools, on) == on) return;
    if (on) AddWidgets(1, RightSide());
    else DeleteWidgets(RightSide());
    ShowSeparator();
}

QList<QWidget*> CStreamPlayToolBar::RightSide() const { return m_ofCamera + QList<QWidget*>{m_separator} + m_always; }

void CStreamPlayToolBar::Place(const Button& kind, QMap<int, QToolButton*>& before)
{
    auto* entry = qobject_cast<CAction*>(m_menu->FindEntry(kind.entry));
    // A menu without the entry gets no button. If the settings name a button twice, its first
    // position counts.
    if (!entry || m_buttons.contains(kind.entry)) return;
    if (kind.flags & OfTask && !dynamic_cast<const TaskLiveviewMenuMgr*>(m_menu)) return;
    QToolButton* button = before.take(kind.entry);
    m_buttons[kind.entry] = button = button ? button : MakeButton(kind, entry);
    // Buttons that only some cameras have are put in front of each other: Fisheye and then
    // Tracking end up as Tracking, Fisheye.
    if (kind.flags & OfCamera) m_ofCamera.prepend(button);
    else (kind.flags & Left ? m_left : m_always).append(button);
}

QToolButton* CStreamPlayToolBar::MakeButton(const Button& kind, CAction* entry)
{
    auto* button = new QToolButton(this);
    button->setFixedSize(25, 24);
    button->setObjectName(kind.name);
    KestPlayWindow::HangOn(button, entry, kind.icon, kind.iconOn);
    if (!(kind.flags & Left)) KestPlayWindow::TakeDoubleClickForOne(button); // there are steps and speeds
    // The button is shown and hidden along with its entry, and the separator depends on which
    // buttons are shown. With the button as context, the connection ends when the button is
    // deleted.
    connect(entry, &QAction::changed, button, [this] { ShowSeparator(); });
    if (kind.flags & OpensMenu) connect(button, &QToolButton::clicked, this, [=] { OpenMenu(button, kind.entry); });
    return button;
}

void CStreamPlayToolBar::RemoveButton(QToolButton* button)
{
    CAction* entry = CAction::Find(button);
    // The menu was opened from this button, so it closes before the button goes.
    if (entry->menu()) entry->menu()->hide();
    entry->SetLinkButton(nullptr);
    DeleteWidgets({button});
    button->disconnect(); // it may be pressed
    // Deferred, because the new configuration may come from a handler of this button's own press.
    button->deleteLater();
}

bool CStreamPlayToolBar::IsEmpty() const
{
    return !IsAnyShown(m_left) && !(m_hasTools && IsAnyShown(m_ofCamera + m_always));
}

void CStreamPlayToolBar::ShowSeparator()
{
    m_separator->setVisible(m_hasTools && IsAnyShown(m_ofCamera) && IsAnyShown(m_always));
}

void CStreamPlayToolBar::OpenMenu(const QToolButton* button, int entry)
{
    // Set before the menu is shown, so that it already holds during the call. Afterwards the menu
    // itself is asked, in case nothing opened or it has closed again.
    m_bPopupOpen = true;
    m_menu->ShowSubmenu(entry, *button);
    m_bPopupOpen = m_menu->IsOpen();
}

void CStreamPlayToolBar::onMenuAboutToHide()
{
    m_bPopupOpen = false;
    // The list behind the dots was kept open for the menu; it stays only if the pointer is still
    // on it.
    if (!IsMouseEnterExtend()) m_pExtendWidget->hide();
}

// Gives up to two rectangles over the full height, and the gap between them stays free for the
// picture. Left buttons at 0 and 25, each 25 wide, give one from 0 to 50. The dots belong to the
// right side; buttons that have moved into their list have another parent and don't count.
QRegion CStreamPlayToolBar::FindUsed() const
{
    QRegion used;
    const QList<QWidget*> dots{findChild<QToolButton*>("m_pExtendBtn", Qt::FindDirectChildrenOnly)};
    for (const QList<QWidget*>& side : {m_left, dots + RightSide()}) {
        QRect places;
        for (const QWidget* widget : side)
            if (!widget->isHidden() && widget->parentWidget() == this) places |= widget->geometry();
        if (!places.isEmpty()) used += QRect(places.x(), 0, places.width(), height());
    }
    return used;
}

bool CStreamPlayToolBar::eventFilter(QObject* watched, QEvent* event)
{
    // updateGeometry sends a layout request to the parent, which takes its mask anew from
    // FindUsed.
    if (event->type() == QEvent::Move || event->type() == QEvent::ShowToParent || event->type() == QEvent::HideToParent)
        updateGeometry(); // the bar around it shows more or less of the picture
    const QPointer<QObject> button = watched;
    if (event->type() == QEvent::MouseButtonPress) emit SignalToolButtonPressed();
    // If a receiver of the signal has deleted the button, the event ends here and the base class
    // isn't given a dead pointer.
    return !button || CPlayWndToolBar::eventFilter(watched, event);
}
