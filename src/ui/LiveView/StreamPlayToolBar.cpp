#include "ui/LiveView/StreamPlayToolBar.h"
#include "KestGUIToolkit/Action.h"
#include <QEvent>

using KestGUIToolkit::CAction;
using KestPlayWindow::ActionSet;
using LiveViewActionType = CLiveViewMenuMgr::LiveViewActionType;

enum ButtonFlag : uint8_t {
    OfCamera = 1, // only some cameras have it
    OpensMenu = 2
};

struct CStreamPlayToolBar::Button {
    int id, entry, icon; // in the user's settings, in the menu, in the icon cache
    uint8_t flags = 0;
    const char* iconOn = nullptr; // while the entry is on; null: the same
};

const CStreamPlayToolBar::Button CStreamPlayToolBar::s_buttons[] = {
    {1, 4, 168},                                      // snapshot
    {2, 9, 169, {}, "RecordStop_sli"},                // recording
    {4, 15, 171, OpensMenu, "TalkStop_nor"},          // two-way talk, by one of several voice channels
    {5, 11, 172, {}, "EZoom_sli"},                    // digital zoom
    {6, 14, 173, OpensMenu},                          // instant playback
    {7, 23, 174, OfCamera},                           // fisheye
    {15, 13, 184, OpensMenu},                         // stream
    {16, 12, 185, OfCamera, "Track_sli"},             // tracking
    {17, 37, 186, OfCamera | OpensMenu},              // fire
    {18, 38, 187, OfCamera},                          // panorama
    {19, 39, 188, OfCamera, "ManualThermometry_sli"}, // temperatures
    {20, 40, 189, OfCamera},                          // end of an alarm
    {21, 42, 190, OfCamera},                          // linked door
    {22, 56, 191, OfCamera},                          // shielded area
    {23, 57, 192, OfCamera},                          // exhaust gas
    {24, 400, 193, OfCamera | OpensMenu},             // locks
    {25, 58, 194, OfCamera},                          // alarm outputs
};

static bool IsAnyShown(const QList<QWidget*>& widgets)
{
    return std::any_of(widgets.begin(), widgets.end(), [](const QWidget* widget) { return !widget->isHidden(); });
}

CStreamPlayToolBar::CStreamPlayToolBar(CLiveViewMenuMgr* liveMenu, QWidget* parent)
    : CPlayWndToolBar(parent), m_liveMenu(liveMenu), m_separator(new QFrame(this))
{
    setAttribute(Qt::WA_NoMousePropagation); // the picture below it is not meant
    m_separator->setObjectName("m_pSeparator");
    m_separator->setFixedSize(1, 12);
    connect(liveMenu, &CLiveViewMenuMgr::SignalMenuClosed, this, &CStreamPlayToolBar::onMenuAboutToHide);
}

void CStreamPlayToolBar::SetToolbarConfig(const kest7310::ToolbarStruct& config)
{
    QMap<int, QToolButton*> before = std::exchange(m_buttons, {});
    m_ofCamera.clear();
    m_always.clear();
    for (size_t position = 0; position < std::size(config.buttonID); ++position) {
        const auto* kind = std::find_if(std::begin(s_buttons), std::end(s_buttons),
            [id = config.buttonID[position]](const Button& each) { return each.id == id; });
        if (kind == std::end(s_buttons) || !config.show[position] || m_buttons.contains(kind->id)) continue;
        auto* entry = qobject_cast<CAction*>(m_liveMenu->GetAction(LiveViewActionType(kind->entry)));
        if (!entry) continue;
        QToolButton* button = before.take(kind->id);
        m_buttons[kind->id] = button = button ? button : MakeButton(*kind, entry);
        if (kind->flags & OfCamera) m_ofCamera.prepend(button);
        else m_always.append(button);
    }
    for (QToolButton* button : before) RemoveButton(button);
    const QList<QWidget*> order = m_ofCamera + QList<QWidget*>{m_separator} + m_always;
    DeleteWidgets(order);
    AddWidgets(1, order);
    ShowSeparator();
}

QToolButton* CStreamPlayToolBar::MakeButton(const Button& kind, CAction* entry)
{
    static const QString toolBarIcons(":/Kest7310/Toolbar/Images/Public/Control/Toolbar/%1.svg");
    auto* button = new QToolButton(this);
    button->setFixedSize(25, 24);
    entry->SetLinkButton(button);
    const auto follow = [=] {
        const bool isOn = kind.iconOn && ActionSet::IsOn(*entry);
        button->setIcon(isOn ? QIcon(toolBarIcons.arg(kind.iconOn)) : KestPlayWindow::FindIcon(kind.icon));
        ShowSeparator();
    };
    follow();
    connect(entry, &QAction::changed, button, follow);
    if (kind.flags & OpensMenu)
        connect(button, &QToolButton::clicked, this, [=] { OpenMenu(button, LiveViewActionType(kind.entry)); });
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

bool CStreamPlayToolBar::IsEmpty() const { return !IsAnyShown(m_ofCamera) && !IsAnyShown(m_always); }
void CStreamPlayToolBar::ShowSeparator() { m_separator->setVisible(IsAnyShown(m_ofCamera) && IsAnyShown(m_always)); }

void CStreamPlayToolBar::OpenMenu(const QToolButton* button, LiveViewActionType entry)
{
    m_bPopupOpen = true;
    m_liveMenu->ShowSubmenu(entry, *button);
    m_bPopupOpen = m_liveMenu->IsOpen();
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
