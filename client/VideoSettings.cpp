/*
 * Shows the user's video settings in a pop-up and keeps them in a file for the next run. Restore
 * checks what the file holds and hands the good values to SimulatedSite; Open copies the present
 * settings into the controls. Each change by the user ends in Choose, which makes it count at once
 * and writes it to the file. The list of buttons is filled in the order of the host's tool bar,
 * and Store merges its rows back into that order. The arrows that move a row float over the
 * current one, and PlaceArrows keeps them there.
 */
#include "VideoSettings.h"
#include "CameraWall.h"
#include "Hubstore/Hubstore.h"
#include "PlayWindow/ScreenClass.h"
#include "SimulatedSite.h"
#include "StateFile.h"
#include "ui/LiveView/StreamPlayToolBar.h"
#include "ui_VideoSettings.h"
#include <QDir>
#include <QJsonArray>
#include <QJsonObject>
#include <QPainter>
#include <QScreen>
#include <QScrollBar>
#include <algorithm>
#include <set>

using Bar = CStreamPlayToolBar;

// Names for the rows of the list. A button without an entry gets no row and keeps its place in
// Store.
static const struct {
    Bar::ButtonID id;
    const char* name;
} buttons[] = {{Bar::Snapshot, "Snapshot"}, {Bar::Recording, "Record to this computer"}, {Bar::Talk, "Talk"},
    {Bar::Zoom, "Zoom"}, {Bar::LookBack, "Look back"}, {Bar::Fisheye, "Fisheye"}, {Bar::Stream, "Stream"},
    {Bar::Tracking, "Tracking"}, {Bar::FireSources, "Fire sources"}, {Bar::Panorama, "Panorama"},
    {Bar::Measuring, "Measuring"}, {Bar::SilenceAlarm, "Silence alarm"}, {Bar::LinkToDoor, "Door to open from here"},
    {Bar::ShieldedArea, "Shielded area"}, {Bar::ExhaustGas, "Exhaust gas"}, {Bar::Locks, "Door lock"},
    {Bar::AlarmOutputs, "Alarm outputs"}};

static bool IsListed(int id)
{
    return std::any_of(std::begin(buttons), std::end(buttons), [id](const auto& button) { return button.id == id; });
}

static kest7310::ToolbarStruct GetToolbar()
{
    return hubstore::CLocalDataManagerDelegate().GetToolbarConfig()->GetToolbar();
}

static const char* const settingsFile = "settings.json";

// What stands in the file; whatever else a site has as settings is not the user's.
static const struct {
    // The name is both the key in the file and the name by which the host's settings are asked.
    const char* name;
    int choices; // counted from 0; 0: it lists buttons
} stored[] = {{"scaleMode", 4}, {"snapshotFormat", 2}, {"recordFormat", 2}, {"downloadFormat", 2}, {"wheelPTZ", 2},
    {CameraWall::labelSetting, 2}, {"playWindowToolBar", 2}, {"toolBarDocked", 2}, {"toolBarOrder", 0},
    {"toolBarButtons", 0}};

// Sets the values for this run and stores them for the next. Keys that aren't among the chosen
// ones stay in the file as they are.
static void Choose(const QMap<QString, QVariant>& chosen)
{
    QJsonObject state = ReadState(settingsFile).object(); // another client may have changed others meanwhile
    for (auto setting = chosen.begin(); setting != chosen.end(); ++setting) {
        SimulatedSite::SetSetting(setting.key(), setting.value());
        state[setting.key()] = QJsonValue::fromVariant(setting.value());
    }
    // Written once for all values, so that settings that belong together, such as order and
    // buttons of the tool bar, reach the file together.
    WriteState(settingsFile, QJsonDocument(state));
}

// False and true count as 0 and 1. A text, a fraction such as 1.5 or a missing value becomes -1
// and is refused. With 4 choices, 0 to 3 pass.
static bool IsChoice(const QJsonValue& value, int choices)
{
    const int number = value.isBool() ? value.toBool() : value.toInt(-1);
    return number >= 0 && number < choices;
}

static bool AreButtons(const QJsonValue& value) // each at most once
{
    // Anything but a list becomes an empty one here, and is refused only by the last line. A list
    // that is really empty passes: no button is chosen.
    const QJsonArray list = value.toArray();
    std::set<int> found;
    for (const QJsonValue button : list)
        if (!IsChoice(button, int(std::size(kest7310::ToolbarStruct().buttonID)))
            || !found.insert(button.toInt()).second)
            return false;
    return value.isArray();
}

// A value that is missing or doesn't pass its check is skipped, and its setting stays as it was;
// the others still come back.
void VideoSettings::Restore()
{
    const QJsonObject state = ReadState(settingsFile).object();
    for (const auto& [name, choices] : stored) {
        const QJsonValue value = state[name];
        if (choices ? IsChoice(value, choices) : AreButtons(value)) SimulatedSite::SetSetting(name, value.toVariant());
    }
}

VideoSettings::VideoSettings(QPushButton* button)
    : QFrame(button->window(), Qt::Popup), m_ui(std::make_unique<Ui_VideoSettings>())
{
    m_ui->setupUi(this);
    connect(button, &QPushButton::clicked, this, [=] { Open(*button); });
    // clicked comes only from the user, not from setChecked, so filling the boxes in Open writes
    // nothing to the file.
    for (const auto& [box, setting] :
        {std::pair(m_ui->checkBoxToolBar, "playWindowToolBar"), std::pair(m_ui->checkBoxDocked, "toolBarDocked"),
            std::pair(m_ui->checkBoxWheel, "wheelPTZ"), std::pair(m_ui->checkBoxLabels, CameraWall::labelSetting)})
        connect(box, &QCheckBox::clicked, this, [this, setting = setting](bool isOn) {
            Choose({{setting, isOn}});
            UpdateControls();
        });
    // Stores the chosen row's number under each of the given names. activated, too, comes only
    // from the user, so setCurrentIndex in Open stores nothing.
    const auto listen = [this](QComboBox* box, const QStringList& chosen) { // its rows stand as the host counts them
        connect(box, QOverload<int>::of(&QComboBox::activated), this, [chosen](int row) {
            QMap<QString, QVariant> values;
            for (const QString& setting : chosen) values[setting] = row;
            Choose(values);
        });
    };
    listen(m_ui->boxShape, {"scaleMode"});
    listen(m_ui->boxSnapshots, {"snapshotFormat"});
    // One box serves both: its second row sets each of the two to 1. Open shows the format of
    // recordings for the pair.
    listen(m_ui->boxRecordings, {"recordFormat", "downloadFormat"});
    connect(m_ui->listButtons, &QTreeWidget::currentItemChanged, this, [this] {
        UpdateControls();
        // While the mouse is on the arrows they stay where they are, so that a row can be moved
        // several places by clicking on one spot. When the mouse leaves, eventFilter brings them
        // to the row.
        if (!m_ui->frameArrows->underMouse()) PlaceArrows();
    });
    connect(m_ui->listButtons, &QTreeWidget::itemChanged, this, [this](QTreeWidgetItem* item) {
        m_ui->listButtons->setCurrentItem(item);
        Store();
    });
    // As children of the viewport they lie over the rows and share the coordinates of
    // visualItemRect. setParent hides them until PlaceArrows shows them.
    m_ui->frameArrows->setParent(m_ui->listButtons->viewport());
    m_ui->frameArrows->installEventFilter(this);
    connect(m_ui->listButtons->verticalScrollBar(), &QScrollBar::valueChanged, this, &VideoSettings::PlaceArrows);
    connect(m_ui->btnUp, &QPushButton::clicked, this, [this] { MoveButton(-1); });
    connect(m_ui->btnDown, &QPushButton::clicked, this, [this] { MoveButton(1); });
}

VideoSettings::~VideoSettings() = default;

void VideoSettings::Open(const QPushButton& button)
{
    const auto* settings = hubstore::CLocalDataManagerDelegate().GetVideoSystemConfig();
    m_ui->checkBoxToolBar->setChecked(settings->IsPlayWindowToolBarEnabled());
    m_ui->checkBoxDocked->setChecked(settings->IsToolBarDocked());
    m_ui->checkBoxWheel->setChecked(settings->IsWheelPTZEnabled());
    m_ui->checkBoxLabels->setChecked(CameraWall::HasLabels());
    m_ui->boxShape->setCurrentIndex(settings->GetPictureScaleMode());
    m_ui->boxSnapshots->setCurrentIndex(SimulatedSite::GetSetting("snapshotFormat").toInt());
    m_ui->boxRecordings->setCurrentIndex(settings->GetRecordFileFormat());
    QString folder = QDir::toNativeSeparators(QDir(QString::fromStdString(settings->GetCaptureFolder())).path());
    folder.replace(
        QDir::separator(), QDir::separator() + QString(QChar(0x200B))); // a long one goes on in the next line
    m_ui->labelFolder->setText(tr("Both are saved in %1").arg(folder));
    ShowButtons();
    ensurePolished();
    const QPoint corner = button.mapToGlobal({button.width(), button.height()});
    // The window may reach down to the end of the usable screen: if the button ends at 800 and the
    // screen at 1039, it gets at most 239 pixels, and the list scrolls.
    const int room = button.screen()->availableGeometry().bottom() - corner.y();
    resize(minimumWidth(), std::min(sizeHint().height(), room)); // the list would like to be wider each time
    move(corner - QPoint(width(), 0));
    show();
    // Measured after show(), when the rows have their final layout. An empty list gives a height
    // of 0, which the test below keeps out of the division.
    const int row = m_ui->listButtons->visualItemRect(m_ui->listButtons->topLevelItem(0)).height();
    if (m_ui->listButtons->verticalScrollBar()->maximum() > 0 && row > 0) // it ends with a whole row
        resize(width(), height() - m_ui->listButtons->viewport()->height() % row);
    // Last, because the width of the list and the place of the row have only now settled.
    PlaceArrows();
}

static QIcon WithRoom(const QIcon& sign) // the style's own gaps are of one width on all screens
{
    // At the factor 1 the icon is used as it is. Otherwise it is painted into the middle of a
    // wider, transparent picture: a square one of 36 leaves 8 pixels free on each side.
    if (quorvex::SizeFactor() == 1) return sign;
    QPixmap picture(52, 36);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    sign.paint(&painter, picture.rect());
    return picture;
}

void VideoSettings::ShowButtons()
{
    // Each new row would otherwise emit itemChanged, and Store would write a half-filled list to
    // the file. As the current row changes unheard, too, UpdateControls is called at the end.
    const QSignalBlocker silent(m_ui->listButtons);
    m_ui->listButtons->clear();
    const kest7310::ToolbarStruct toolbar = GetToolbar();
    for (size_t position = 0; position < std::size(toolbar.buttonID); ++position)
        for (const auto& button : buttons) {
            if (button.id != toolbar.buttonID[position]) continue;
            auto* item = new QTreeWidgetItem(m_ui->listButtons, {button.name});
            item->setData(0, Qt::UserRole, button.id);
            item->setIcon(0, WithRoom(Bar::FindIcon(button.id)));
            item->setCheckState(0, toolbar.show[position] ? Qt::Checked : Qt::Unchecked);
        }
    m_ui->listButtons->setCurrentItem(m_ui->listButtons->topLevelItem(0));
    UpdateControls();
}

void VideoSettings::UpdateControls()
{
    const QTreeWidget* list = m_ui->listButtons;
    // Without a current row this is -1, and both arrows are disabled. Of three rows, row 0 can
    // only go down and row 2 only up.
    const int row = list->indexOfTopLevelItem(list->currentItem());
    const bool isOn = m_ui->checkBoxToolBar->isChecked();
    m_ui->checkBoxDocked->setEnabled(isOn);
    m_ui->listButtons->setEnabled(isOn);
    m_ui->btnUp->setEnabled(isOn && row > 0);
    m_ui->btnDown->setEnabled(isOn && row >= 0 && row < list->topLevelItemCount() - 1);
}

// Puts the arrows at the right edge, level with the middle of the current row: for a row from 72
// to 107 and arrows 24 high, their top is at 77. Without a current row the rectangle is empty, and
// they are hidden.
void VideoSettings::PlaceArrows()
{
    const QTreeWidget* list = m_ui->listButtons;
    const QRect row = list->visualItemRect(list->currentItem());
    QWidget* arrows = m_ui->frameArrows;
    arrows->resize(arrows->sizeHint());
    arrows->move(list->viewport()->width() - arrows->width(), row.center().y() - arrows->height() / 2);
    arrows->setVisible(list->currentItem());
}

bool VideoSettings::eventFilter(QObject*, QEvent* event) // of the arrows, which stay under a hand that uses them
{
    if (event->type() == QEvent::Leave) PlaceArrows();
    // False lets the event go on to the arrows themselves.
    return false;
}

// Moves the current row by one place up (-1) or down (1); at either end of the list nothing
// happens.
void VideoSettings::MoveButton(int by)
{
    QTreeWidget* list = m_ui->listButtons;
    const int from = list->indexOfTopLevelItem(list->currentItem()), to = from + by;
    if (from < 0 || to < 0 || to >= list->topLevelItemCount()) return;
    // Another row becomes current when this one is taken out. Selecting it again keeps the arrows
    // acting on the same button.
    QTreeWidgetItem* item = list->takeTopLevelItem(from);
    list->insertTopLevelItem(to, item);
    list->setCurrentItem(item);
    // Moving a row doesn't emit itemChanged, so the new order has to be stored here.
    Store();
}

// Each place of the host's tool bar whose button is listed takes the next row of the list, with
// its tick. From A, X, B in the tool bar, where X has no row, and the rows B, A comes the order B,
// X, A.
void VideoSettings::Store()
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
    // Hidden buttons are in the order but not among the shown ones, so they keep their places for
    // when they are ticked again.
    Choose({{"toolBarOrder", order}, {"toolBarButtons", shown}});
}
