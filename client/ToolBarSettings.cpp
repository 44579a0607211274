/*
 * Lets the user set up the tool bars of play windows in a pop-up: whether and how they show, and
 * which buttons they have in which order. Open copies the host's present settings into the
 * controls, and each change by the user goes straight back through SimulatedSite::SetSetting, so
 * there is nothing to confirm. The rows of the list are the only record of the order while it is
 * open; Store merges them with the host's tool bar. UpdateControls must run after a change of the
 * row or of the check boxes.
 */
#include "ToolBarSettings.h"
#include "CameraWall.h"
#include "Hubstore/Hubstore.h"
#include "SimulatedSite.h"
#include "ui/LiveView/StreamPlayToolBar.h"
#include "ui_ToolBarSettings.h"

using Bar = CStreamPlayToolBar;

// Names for the rows of the list. A button that isn't here gets no row, and Store leaves it where
// it is. The order here has no meaning, since the host's tool bar gives the order of the rows.
static const struct {
    Bar::ButtonID id;
    const char* name;
} buttons[] = {{Bar::Snapshot, "Snapshot"}, {Bar::Recording, "Recording"}, {Bar::Talk, "Talk"}, {Bar::Zoom, "Zoom"},
    {Bar::LookBack, "Look back"}, {Bar::Fisheye, "Fisheye"}, {Bar::Stream, "Stream"}, {Bar::Tracking, "Tracking"},
    {Bar::FireSources, "Fire sources"}, {Bar::Panorama, "Panorama"}, {Bar::Measuring, "Measuring"},
    {Bar::SilenceAlarm, "Silence alarm"}, {Bar::LinkToDoor, "Link to a door"}, {Bar::ShieldedArea, "Shielded area"},
    {Bar::ExhaustGas, "Exhaust gas"}, {Bar::Locks, "Lock"}, {Bar::AlarmOutputs, "Alarm outputs"}};

static bool IsListed(int id)
{
    return std::any_of(std::begin(buttons), std::end(buttons), [id](const auto& button) { return button.id == id; });
}

static kest7310::ToolbarStruct GetToolbar()
{
    return hubstore::CLocalDataManagerDelegate().GetToolbarConfig()->GetToolbar();
}

ToolBarSettings::ToolBarSettings(QPushButton* button)
    : QFrame(button->window(), Qt::Popup), m_ui(std::make_unique<Ui_ToolBarSettings>())
{
    m_ui->setupUi(this);
    connect(button, &QPushButton::clicked, this, [=] { Open(*button); });
    // clicked comes only from the user, not from setChecked, so Open can fill the boxes without
    // writing the settings back.
    for (const auto& [box, setting] :
        {std::pair(m_ui->checkBoxToolBar, "playWindowToolBar"), std::pair(m_ui->checkBoxDocked, "toolBarDocked"),
            std::pair(m_ui->checkBoxWheel, "wheelPTZ"), std::pair(m_ui->checkBoxLabels, CameraWall::labelSetting)})
        connect(box, &QCheckBox::clicked, this, [this, setting = setting](bool isOn) {
            SimulatedSite::SetSetting(setting, isOn);
            UpdateControls();
        });
    connect(m_ui->listButtons, &QTreeWidget::currentItemChanged, this, &ToolBarSettings::UpdateControls);
    // A tick can be set in a row that isn't the current one, so that row is made current first and
    // the arrows then act on it.
    connect(m_ui->listButtons, &QTreeWidget::itemChanged, this, [this](QTreeWidgetItem* item) {
        m_ui->listButtons->setCurrentItem(item);
        Store();
    });
    connect(m_ui->btnUp, &QPushButton::clicked, this, [this] { MoveButton(-1); });
    connect(m_ui->btnDown, &QPushButton::clicked, this, [this] { MoveButton(1); });
}

ToolBarSettings::~ToolBarSettings() = default;

void ToolBarSettings::Open(const QPushButton& button)
{
    const auto* settings = hubstore::CLocalDataManagerDelegate().GetVideoSystemConfig();
    m_ui->checkBoxToolBar->setChecked(settings->IsPlayWindowToolBarEnabled());
    m_ui->checkBoxDocked->setChecked(settings->IsToolBarDocked());
    m_ui->checkBoxWheel->setChecked(settings->IsWheelPTZEnabled());
    m_ui->checkBoxLabels->setChecked(CameraWall::HasLabels());
    ShowButtons();
    // The style has to be applied before the sizes are read, as the window may never have been
    // shown.
    ensurePolished();
    resize(minimumWidth(), sizeHint().height()); // the list would like to be wider each time
    // The right edges meet: below a button 100 wide, a window 300 wide begins 200 to the left of
    // it.
    move(button.mapToGlobal({button.width() - width(), button.height()}));
    show();
}

void ToolBarSettings::ShowButtons()
{
    // Otherwise each new row would emit itemChanged, and Store would save a list that is only half
    // filled. Changes of the current row aren't heard either, hence the call of UpdateControls at
    // the end.
    const QSignalBlocker silent(m_ui->listButtons);
    m_ui->listButtons->clear();
    const kest7310::ToolbarStruct toolbar = GetToolbar();
    for (size_t position = 0; position < std::size(toolbar.buttonID); ++position)
        for (const auto& button : buttons) {
            if (button.id != toolbar.buttonID[position]) continue;
            auto* item = new QTreeWidgetItem(m_ui->listButtons, {button.name});
            item->setData(0, Qt::UserRole, button.id);
            item->setIcon(0, Bar::FindIcon(button.id));
            item->setCheckState(0, toolbar.show[position] ? Qt::Checked : Qt::Unchecked);
        }
    m_ui->listButtons->setCurrentItem(m_ui->listButtons->topLevelItem(0));
    UpdateControls();
}

void ToolBarSettings::UpdateControls()
{
    const QTreeWidget* list = m_ui->listButtons;
    // This is -1 if no row is current, which disables both arrows.
    const int row = list->indexOfTopLevelItem(list->currentItem());
    const bool isOn = m_ui->checkBoxToolBar->isChecked();
    m_ui->checkBoxDocked->setEnabled(isOn);
    m_ui->listButtons->setEnabled(isOn);
    m_ui->btnUp->setEnabled(isOn && row > 0);
    m_ui->btnDown->setEnabled(isOn && row >= 0 && row < list->topLevelItemCount() - 1);
}

void ToolBarSettings::MoveButton(int by)
{
    QTreeWidget* list = m_ui->listButtons;
    const int from = list->indexOfTopLevelItem(list->currentItem()), to = from + by;
    if (from < 0 || to < 0 || to >= list->topLevelItemCount()) return;
    // Taking the row out makes another one current. Selecting it again lets the next click move
    // the same button on, and updates the arrows for its new place.
    QTreeWidgetItem* item = list->takeTopLevelItem(from);
    list->insertTopLevelItem(to, item);
    list->setCurrentItem(item);
    Store();
}

// Goes through the places of the host's tool bar and puts the next row into each place whose
// button is listed. If the host has A, X, B, where X isn't listed, and the rows are now B, A, the
// new order is B, X, A.
void ToolBarSettings::Store()
{
    const kest7310::ToolbarStruct before = GetToolbar();
    QVariantList order, shown;
    int row = 0;
    for (size_t position = 0; position < std::size(before.buttonID); ++position) {
        int id = before.buttonID[position];
        bool isShown = before.show[position];
        if (IsListed(id) && row < m_ui->listButtons->topLevelItemCount()) { // others keep their places
            const QTreeWidgetItem* item = m_ui->listButtons->topLevelItem(row++);
            id = item->data(0, Qt::UserRole).toInt();
            isShown = item->checkState(0) == Qt::Checked;
        }
        order += id;
        if (isShown) shown += id;
    }
    // The order holds all buttons, hidden ones included, so that a hidden one comes back at its
    // place; the second setting names those that are shown.
    SimulatedSite::SetSetting("toolBarOrder", order);
    SimulatedSite::SetSetting("toolBarButtons", shown);
}
