#include "ui/LiveView/StreamPlayToolBar.h"
#include "KestGUIToolkit/Action.h"
#include <QEvent>

using KestGUIToolkit::CAction;
using KestPlayWindow::ActionSet;

enum ButtonFlag : uint8_t {
    OfCamera = 1, // only some cameras have it
    OpensMenu = 2,
    Left = 4, // this and the next are no matter of the settings
    Last = 8,
    Wide = 16 // as its icon
};

struct CStreamPlayToolBar::Button {
    int id, entry, icon; // in the user's settings (0: not there), in the menu, in the icon cache
    uint8_t flags = 0;
    const char* iconOn = nullptr; // while the entry is on; null: the same
};

struct CStreamPlayToolBar::Kind {
    const Button *begin, *end;
    size_t firstPosition, lastPosition; // in the user's settings; elsewhere, these buttons are not meant
};

const CStreamPlayToolBar::Button CStreamPlayToolBar::s_live[] = {
    {1, 4, 168},                                      // snapshot
    {2, 9, 169, {}, "RecordStop_sli"},                // recording
    {4, 15, 171, OpensMenu, "TalkStop_nor"},          // two-way talk, by one of several voice channels
    {5, 11, 172, {}, "EZoom_sli"},                    // digital zoom
    {6, 14, 173, OpensMenu},                          // instant playback
    {7, 23, 174, OfCamera},                           // fisheye
    {15, 13, 184, OpensMenu},                         // stream
    {16, 12, 185, OfCamera, "Track_sli"},             // tracking
    {17, 37, 186, OfCamera | OpensMenu},              // fire
    {18, 38, 187, OfCamera, "Eagle_sli"},             // panorama
    {19, 39, 188, OfCamera, "ManualThermometry_sli"}, // temperatures
    {20, 40, 189, OfCamera},                          // end of an alarm
    {21, 42, 190, OfCamera},                          // linked door
    {22, 56, 191, OfCamera},                          // shielded area
    {23, 57, 192, OfCamera},                          // exhaust gas
    {24, 400, 193, OfCamera | OpensMenu},             // locks
    {25, 58, 194, OfCamera},                          // alarm outputs
    {0, 59, 169, Last, "RecordStop_sli"},             // recording of a microphone, which has nothing else
};

const CStreamPlayToolBar::Button CStreamPlayToolBar::s_recorded[] = {
    {0, 1, 198, Left},                  // backwards
    {0, 2, 199, Left},                  // forwards
    {0, 3, 200, Left},                  // pause
    {0, 4, 201, Left},                  // stop
    {0, 6, 203, Left},                  // slower
    {0, 5, 202, Left},                  // faster
    {0, 8, 204, Left},                  // next picture
    {0, 7, 205, Left},                  // previous picture
    {0, 401, 176, Left | Wide},         // views of a fisheye
    {8, 17, 177},                       // snapshot
    {9, 22, 178, {}, "RecordStop_sli"}, // clip
    {10, 9, 172, {}, "EZoom_sli"},      // digital zoom
    {11, 23, 180},                      // download
    {0, 28, 206, Last},                 // live view
};

const CStreamPlayToolBar::Button CStreamPlayToolBar::s_unfolded[] = {
    {0, 401, 176, Left | Wide}, // views
    {0, 4, 168, Last},          // snapshot
    {0, 23, 175, Last},         // no fisheye
};

const CStreamPlayToolBar::Kind CStreamPlayToolBar::s_kinds[] = {{std::begin(s_live), std::end(s_live), 0, 25},
    {std::begin(s_recorded), std::end(s_recorded), 8, 14}, {std::begin(s_unfolded), std::end(s_unfolded), 1, 0}};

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

void CStreamPlayToolBar::SetPicture(Picture picture)
{
    m_kind = &s_kinds[picture];
    for (QToolButton* button : std::exchange(m_buttons, {})) RemoveButton(button);
}

void CStreamPlayToolBar::SetToolbarConfig(const kest7310::ToolbarStruct& config)
{
    QMap<int, QToolButton*> before = std::exchange(m_buttons, {});
    for (auto* widgets : {&m_left, &m_ofCamera, &m_always}) widgets->clear();
    const auto placeIf = [&](auto isMeant) {
        for (const Button* kind = m_kind->begin; kind != m_kind->end; ++kind)
            if (isMeant(*kind)) Place(*kind, before);
    };
    placeIf([](const Button& kind) { return kind.flags & Left; });
    for (size_t position = m_kind->firstPosition; position <= m_kind->lastPosition; ++position)
        placeIf([&](const Button& kind) {
            return kind.id && kind.id == config.buttonID[position] && config.show[position];
        });
    placeIf([](const Button& kind) { return kind.flags & Last; });
    for (QToolButton* button : before) RemoveButton(button);
    const QList<QWidget*> right = m_ofCamera + QList<QWidget*>{m_separator} + m_always;
    DeleteWidgets(m_left + right);
    AddWidgets(0, m_left);
    AddWidgets(1, right);
    ShowSeparator();
}

void CStreamPlayToolBar::Place(const Button& kind, QMap<int, QToolButton*>& before)
{
    auto* entry = qobject_cast<CAction*>(m_menu->FindEntry(kind.entry));
    if (!entry || m_buttons.contains(kind.entry)) return;
    QToolButton* button = before.take(kind.entry);
    m_buttons[kind.entry] = button = button ? button : MakeButton(kind, entry);
    if (kind.flags & OfCamera) m_ofCamera.prepend(button);
    else (kind.flags & Left ? m_left : m_always).append(button);
}

QToolButton* CStreamPlayToolBar::MakeButton(const Button& kind, CAction* entry)
{
    static const QString toolBarIcons(":/Kest7310/Toolbar/Images/Public/Control/Toolbar/%1.svg");
    auto* button = new QToolButton(this);
    button->setFixedSize(25, 24);
    if (kind.flags & Wide) button->setObjectName("m_pFisheyeModeBtn");
    entry->SetLinkButton(button);
    const auto follow = [=] {
        const bool isOn = kind.iconOn && ActionSet::IsOn(*entry);
        button->setIcon(isOn ? QIcon(toolBarIcons.arg(kind.iconOn)) : KestPlayWindow::FindIcon(kind.icon));
        ShowSeparator();
    };
    follow();
    connect(entry, &QAction::changed, button, follow);
    if (kind.flags & OpensMenu) connect(button, &QToolButton::clicked, this, [=] { OpenMenu(button, kind.entry); });
    return button;
}

void CStreamPlayToolBar::RemoveButton(QToolButton* button)
{
    CAction* entry = CAction::Find(button);
    if (entry->menu()) entry->menu()->hide();
    entry->SetLinkButton(nullptr);
    DeleteWidgets({button});
    button->disconnect(); // it may be pressed
    button->deleteLater();
}

bool CStreamPlayToolBar::IsEmpty() const { return !IsAnyShown(m_left + m_ofCamera + m_always); }
void CStreamPlayToolBar::ShowSeparator() { m_separator->setVisible(IsAnyShown(m_ofCamera) && IsAnyShown(m_always)); }

void CStreamPlayToolBar::OpenMenu(const QToolButton* button, int entry)
{
    m_bPopupOpen = true;
    m_menu->ShowSubmenu(entry, *button);
    m_bPopupOpen = m_menu->IsOpen();
}

void CStreamPlayToolBar::onMenuAboutToHide()
{
    m_bPopupOpen = false;
    if (!IsMouseEnterExtend()) m_pExtendWidget->hide();
}

bool CStreamPlayToolBar::eventFilter(QObject* watched, QEvent* event)
{
    const QPointer<QObject> button = watched;
    if (event->type() == QEvent::MouseButtonPress) emit SignalToolButtonPressed();
    return !button || CPlayWndToolBar::eventFilter(watched, event);
}
