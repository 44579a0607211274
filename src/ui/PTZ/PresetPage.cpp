/*
 * Runs the preset table of the PTZ panel: reads the list from the store that suits the camera,
 * fills the rows, and turns clicks and edited names into calls sent over the camera's connection.
 * Reading waits until the ability is known and the table is shown, and a change that was sent ends
 * in PresetsChanged, which has the list read again. Answers can arrive when the panel has another
 * camera or is gone, so they carry their own connection, compare it with the present one, and hold
 * the page by QPointer where they need it.
 */
#include "ui/PTZ/PresetPage.h"
#include "Device/Errors.h"
#include "KestGUIToolkit/ItemDelegates.h"
#include "KestGUIToolkit/ToolTip.h"
#include "PlayWindow/OpenDialog.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/PTZ/InputPresetInfoDlg.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui/PTZ/PanelQuestion.h"
#include "ui/PTZ/PanelText.h"
#include "ui/PTZ/PanelWait.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include "ui/PTZ/PtzRoundModel.h"
#include "ui_PTZControlWnd.h"
#include <QApplication>
#include <QFocusEvent>
#include <QHeaderView>
#include <QHelpEvent>
#include <algorithm>

using KestPlayWindow::About;
using KestPlayWindow::FindRowPicture;
using KestPlayWindow::PlainText;
using KestPlayWindow::PresetStore;
using KestPlayWindow::PresetStruct;
using KestPlayWindow::ShowInfo;
using ptz::Text;

enum Column { Number, Name, Operation, ColumnCount };

struct PresetPage::Button { // of each row, and once for the chosen one
    int can;                // shown for presets that can do it
    KestGUIToolkit::CItemDataRole picture, tip;
    const char *icon, *text;
    void (PresetPage::*act)(const Preset& preset);
    // Pointer to a member of the form class, so that the static table can name a button before
    // there is a form.
    QToolButton* Ui_CPTZControlClass::*ofChosen;
};
// A click is matched to its action by the picture role, so each entry needs a role of its own.
const PresetPage::Button PresetPage::s_buttons[] = {
    {Preset::GoTo, KestGUIToolkit::ThirdPixmapRole, KestGUIToolkit::ThirdPixmapTipRole, "Preview", "CallBQA8YLFY",
        &PresetPage::CallPreset, &Ui_CPTZControlClass::m_pBtnPresetRun},
    {Preset::Save, KestGUIToolkit::GroupPixmapRole, KestGUIToolkit::GroupPixmapTipRole, "save", "Save",
        &PresetPage::OnClickBtnPresetEdit, &Ui_CPTZControlClass::m_pBtnPresetEdit},
    {Preset::Clear, KestGUIToolkit::RightPixmapRole, KestGUIToolkit::RightPixmapTipRole, "Clear", "ClearAway",
        &PresetPage::OnClickBtnPresetRemove, &Ui_CPTZControlClass::m_pBtnPresetRemove},
};

namespace {
struct PresetDelegate : KestGUIToolkit::CRightToLeftPixmapDelegate {
    using CRightToLeftPixmapDelegate::CRightToLeftPixmapDelegate;
    void setEditorData(QWidget* editor, const QModelIndex& index) const override
    { // once: what is typed stays, whatever the camera tells meanwhile
        // std::exchange notes the editor and returns the one before, so the base class fills an
        // editor at the first call only; later changes of the model leave the typing alone.
        if (std::exchange(m_filled, editor) != editor) CRightToLeftPixmapDelegate::setEditorData(editor, index);
    }
    bool helpEvent(QHelpEvent* event, QAbstractItemView* view, const QStyleOptionViewItem& option,
        const QModelIndex& index) override
    {
        const QString tip = index.data(Qt::ToolTipRole).toString();
        const bool isCutOff = sizeHint(option, index).width() > option.rect.width(); // then the name is told
        // The tip is shown here only if the name fits its cell. A name that needs 150 pixels in a
        // cell of 120 goes to the base class instead.
        if (event->type() != QEvent::ToolTip || tip.isEmpty() || isCutOff)
            return CRightToLeftPixmapDelegate::helpEvent(event, view, option, index);
        KestGUIToolkit::CToolTip::ShowText(event->globalPos(), tip, view->parentWidget());
        return true;
    }
    // Becomes null when the editor is deleted, so a new editor is filled even if it gets the same
    // address. Mutable because setEditorData is const.
    mutable QPointer<QWidget> m_filled;
};
}

PresetPage::PresetPage(const Ui_CPTZControlClass& ui, const KestPlayWindow::CPTZControl& control)
    : m_ui(ui), m_control(control)
{
    KestGUIToolkit::CTableWidget& table = *m_ui.m_pTreeViewPreset;
    table.SetColumnCount(ColumnCount);
    // setItemDelegate takes no ownership; the table deletes the delegate as its parent.
    table.setItemDelegate(new PresetDelegate(&table));
    table.setEditTriggers(QAbstractItemView::DoubleClicked);
    table.setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    table.setFocusPolicy(Qt::TabFocus); // the arrow keys go on steering
    // For eventFilter, which waits for the table's Show and FocusIn.
    table.installEventFilter(this);
    QHeaderView& header = *table.header();
    header.hide();
    header.setMinimumSectionSize(0);
    header.setSectionResizeMode(QHeaderView::Fixed);
    // Has to follow the call for all sections, which would undo it.
    header.setSectionResizeMode(Name, QHeaderView::Stretch);
    header.resizeSection(Number, 40 * quorvex::SizeFactor());
    header.resizeSection(Operation, 84 * quorvex::SizeFactor());

    connect(&table, &KestGUIToolkit::CTableWidget::SignalClicked, this,
        [this](
            const QModelIndex& cell, KestGUIToolkit::CItemDataRole role) { onPresetTableClicked(cell.row(), role); });
    connect(&table, &KestGUIToolkit::CTableWidget::SignalEditingFinished, this, &PresetPage::OnPresetNameEdited);
    m_ui.m_pFramePreset->hide(); // the rows have the same buttons
    for (const Button& button : s_buttons) {
        (m_ui.*button.ofChosen)->setToolTip(Text(button.text));
        // The reference to button stays valid because s_buttons is static. With no row chosen,
        // row() is -1, which onPresetTableClicked ignores.
        connect(m_ui.*button.ofChosen, &QToolButton::clicked, this,
            [this, &button] { onPresetTableClicked(m_ui.m_pTreeViewPreset->currentIndex().row(), button.picture); });
    }
    m_ui.m_pBtnPresetAdd->setToolTip(Text("AddPreset"));
    connect(m_ui.m_pBtnPresetAdd, &QToolButton::clicked, this, &PresetPage::OnClickBtnPresetAdd);
    connect(
        CPTZWndSyncManager::Instance(), &CPTZWndSyncManager::PresetsChanged, this, [this](const std::string& cameraID) {
            if (!m_ability || Now()->camera.GetID() != cameraID) return;
            // Set for a hidden table as well: its next Show event then reads the list.
            m_isRead = false;
            if (m_ui.m_pTreeViewPreset->isVisible()) OnUpdateTable();
        });
    Clear();
}

QWidget* PresetPage::Panel() const { return m_ui.m_pTabWidget->parentWidget(); }

// Dereferences both the connection and the ability, so callers make sure of m_ability first. The
// stores are static objects, so a reference or pointer to one stays valid after the camera has
// changed.
const PresetStore& PresetPage::Store() const { return PresetStore::Of(*Now(), *m_ability, m_isFishEye); }

// Without an ability, neither a Show event nor PresetsChanged starts a reading, so the page rests
// until SetAbility is called.
void PresetPage::Clear()
{
    m_ability.reset();
    m_isRead = false;
    m_question.End();
    emit Asks(this, false);
    m_presets.clear();
    m_coming.clear();
    const bool isToBeRead = m_control.CanTurn(m_isFishEye);
    m_ui.m_pTreeViewPreset->RemoveAll();
    PanelWait::SetBlankText(
        m_ui.m_pTreeViewPreset, Text(isToBeRead ? "Reading the presets…" : ptz::noneToTurn), isToBeRead);
}

void PresetPage::SetAbility(const Featurix::Preset& ability)
{
    m_ability = ability;
    // A hidden table is left to eventFilter, which reads at the next Show if m_isRead is false.
    if (m_ui.m_pTreeViewPreset->isVisible()) OnUpdateTable();
}

void PresetPage::SetFishEye(bool isFishEye)
{
    // Before Clear, which hands it to CanTurn to choose the blank text.
    m_isFishEye = isFishEye;
    Clear();
}

bool PresetPage::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::Show && m_ability && !m_isRead)
        OnUpdateTable(); // a page that nobody opens asks no camera
    const bool isFocused = event->type() == QEvent::FocusIn;
    // Closing a name editor gives the focus back to the table with this reason. Reaching the table
    // by the Tab key has another reason, and the focus stays there.
    const bool isNameEdited = isFocused && static_cast<QFocusEvent*>(event)->reason() == Qt::OtherFocusReason;
    if (isNameEdited) Panel()->setFocus(); // where the arrow keys steer
    return QObject::eventFilter(watched, event);
}

void PresetPage::OnUpdateTable()
{
    // Set before the answer comes, so that another Show event meanwhile does not ask a second
    // time.
    m_isRead = true;
    emit Asks(this, !m_presets.empty()); // else the table says so
    // The reading gets a copy of the ability, since Clear may reset m_ability while it is under
    // way.
    m_control.Ask(
        m_question.Renew(),
        [&store = Store(), ability = *m_ability](
            const PtzConnection& connection) { return store.Read(connection, ability); },
        [this](const std::optional<std::vector<Preset>>& presets) {
            emit Asks(this, false);
            // Stays false if PresetsChanged reset it while a hidden table was waiting, and becomes
            // false if the reading failed. In both cases the next Show reads again.
            m_isRead &= presets.has_value(); // they may have changed since
            if (presets) {
                m_presets = *presets;
                // The camera may have answered before it got the latest change: if 7 is being
                // renamed, the 7 just read is replaced by the one with the new name.
                for (const auto& coming : m_coming) List(coming.second);
                PanelWait::SetBlankText(m_ui.m_pTreeViewPreset, Text("ItIsNotSupportedByTheDevice"), false);
                return Show();
            }
            // A failure is told only when there is no older list to show.
            if (!m_presets.empty()) return; // they stay as they were
            const QString failure = Text("GettingThePresetFailed");
            PanelWait::SetBlankText(m_ui.m_pTreeViewPreset, failure, false);
            KestPlayWindow::TellFailure(Panel(), Now()->camera, failure);
        });
}

// Fills the table from m_presets. Rows are made anew only when their number changes; otherwise the
// cells are overwritten in place, so every role set for one preset has to be set or emptied for
// the next.
void PresetPage::Show()
{
    KestGUIToolkit::CTableWidget& table = *m_ui.m_pTreeViewPreset;
    // IsOpen counts as 0 or 1: five presets in an open store make six rows, and row 5 is the one
    // for adding.
    const int count = int(m_presets.size()), rows = count + Store().IsOpen();
    if (table.model()->rowCount() != rows) {
        table.RemoveAll();
        for (int row = 0; row < rows; ++row) table.AddBottomLevelItem();
        if (rows > count) {
            table.SetButtonState(count, Number, FindRowPicture("Add"));
            table.SetUserDefineData(count, Name, Text("AddPreset"), Qt::DisplayRole);
            table.SetEditable(count, Name, false);
        }
    }
    const QPalette colours = QGuiApplication::palette();
    const QBrush faint = colours.brush(QPalette::PlaceholderText);
    for (int row = 0; row < count; ++row) {
        const Preset& preset = m_presets[size_t(row)];
        // At least two digits: 7 becomes "07", while 120 stays as it is.
        table.SetUserDefineData(row, Number, QString("%1").arg(preset.number, 2, 10, QChar('0')), Qt::DisplayRole);
        table.SetUserDefineData(row, Name, PlainText(preset.name), Qt::DisplayRole);
        const bool isNamed = preset.can & Preset::Rename;
        table.SetEditable(row, Name, isNamed);
        table.SetUserDefineData(row, Name, isNamed ? Text("Double-click to name it") : QVariant(), Qt::ToolTipRole);
        table.SetUserDefineData(row, Number, faint, Qt::ForegroundRole);
        // Without a colour of its own, a name is faint, too, while the panel is off.
        table.SetUserDefineData(row, Name, preset.IsSet() ? QVariant() : faint, Qt::ForegroundRole);
        for (const Button& button : s_buttons) {
            const bool isShown = preset.can & button.can;
            // An empty QVariant removes the picture that an earlier preset may have left in this
            // row.
            const QVariant picture = isShown ? FindRowPicture(button.icon) : QVariant();
            table.SetUserDefineData(row, Operation, picture, button.picture);
            table.SetUserDefineData(row, Operation, isShown ? Text(button.text) : QVariant(), button.tip);
        }
    }
}

// Serves clicks in the table and on the buttons for the chosen row alike. A row equal to the size
// of the list is the adding row, whichever role was clicked; a picture whose ability the preset
// lacks does nothing.
void PresetPage::onPresetTableClicked(int row, int role)
{
    const auto later = [this](const std::function<void()>& act) { // the table still works with the click
        const auto actIfStillThere = [this, act] {
            if (m_ability) act(); // else there is another camera since the click
        };
        // Runs when control is back in the event loop, and is dropped if the page is deleted
        // before.
        QMetaObject::invokeMethod(this, actIfStillThere, Qt::QueuedConnection);
    };
    if (row < 0) return;
    if (row == int(m_presets.size())) return later([this] { OnClickBtnPresetAdd(); });
    // A copy, because the list may be replaced before the queued action runs.
    const Preset preset = m_presets[size_t(row)];
    for (const Button& button : s_buttons)
        if (button.picture == role && preset.can & button.can) later([=, &button] { (this->*button.act)(preset); });
}

// Null if the number is not listed. The result points into the vector, so it is good only until
// that changes.
static const PresetStruct* FindPreset(const std::vector<PresetStruct>& presets, int number)
{
    const auto found = std::find_if(
        presets.begin(), presets.end(), [=](const PresetStruct& preset) { return preset.number == number; });
    return found == presets.end() ? nullptr : &*found;
}

// A preset may keep its own name, so its number is left out. The comparison heeds upper and lower
// case.
static bool IsTaken(const std::vector<PresetStruct>& presets, const QString& name, int number) // by another one
{
    return std::any_of(presets.begin(), presets.end(),
        [&](const PresetStruct& preset) { return preset.name == name && preset.number != number; });
}

// Empty: it can be the name of this one.
static QString WhyNot(
    const std::vector<PresetStruct>& presets, const Featurix::Preset& ability, const QString& name, int number)
{
    // The device's limit counts only if it has a name table and tells a length, and 64 is the
    // most: 32 gives 32, 100 gives 64, 0 gives 64.
    const int longest = ability.ownNameTable && ability.nameMaxLength ? qMin(64, ability.nameMaxLength) : 64;
    const QString forbidden = "/ \\ : * ? \" < > |";
    if (name.isEmpty()) return Text("NameCanNotBeEmpty");
    // The spaces in the list only separate the characters for the message, so a space in a name is
    // let through.
    if (std::any_of(name.begin(), name.end(), [&](QChar c) { return c != ' ' && forbidden.contains(c); }))
        return Text("InvalidPresetPointName") + Text("TheInputCannotContainAnyOfTheFollowingCharacters") + ' '
            + forbidden;
    if (name.size() > longest)
        return Text("InvalidPresetPointName") + Text("NoMoreThan%1CharactersCanBeInput").arg(longest);
    return IsTaken(presets, name, number) ? Text("PresetNameAlreadyExists") : QString();
}

void PresetPage::OnPresetNameEdited(const QModelIndex& cell)
{
    const Preset preset = m_presets[size_t(cell.row())];
    // The cell was filled with the PlainText form, so that is what an unchanged name equals.
    if (cell.data() == PlainText(preset.name)) return;
    const QString typed = cell.data().toString().remove(QChar(0x200B)); // PlainText may have put it there
    // Fitted before it is checked, so that the checks see what would be stored: two long names
    // that differ only beyond the cut count as the same.
    const QString name = Store().Fit(typed.trimmed());
    const QString problem = WhyNot(m_presets, *m_ability, name, preset.number);
    if (!problem.isEmpty()) {
        QWidget* rows = m_ui.m_pTreeViewPreset->viewport();
        const QPoint place = m_ui.m_pTreeViewPreset->visualRect(cell).topLeft();
        KestGUIToolkit::CToolTip::ShowText(rows->mapToGlobal(place), problem, Panel());
    }
    // Also reached when nothing is left of the edit: "Gate " is trimmed to "Gate", and Show puts
    // the listed text back into the cell.
    if (!problem.isEmpty() || name == preset.name) return Show(); // as it was
    Rename(preset, name);
}

void PresetPage::Rename(const Preset& preset, const QString& name)
{
    const Place place = FindPlace(preset);
    Preset named = preset;
    named.name = name;
    // A preset that is not set has no place to go with the name, so naming it saves the present
    // one under its number.
    if (!preset.IsSet()) return Put(place, named, place.store->Save(named), TellSaved(place));
    Put(place, named, place.store->Rename(preset, name), [connection = place.connection](bool isDone) {
        if (!isDone) connection->ShowFailure("SettingThePresetFailed");
    });
}

void PresetPage::OnClickBtnPresetAdd() // under a number that the user chooses, else in the chosen row
{
    const int row = m_ui.m_pTreeViewPreset->currentIndex().row();
    // Checked before Store(), which dereferences the ability.
    if (!m_ability) return;
    // Only an open store has a row beyond the list, so in the other branch a row from 0 up is an
    // index into m_presets.
    if (Store().IsOpen()) OpenFishEyePresetDialog();
    else if (row >= 0 && m_presets[size_t(row)].can & Preset::Save) AddByName(m_presets[size_t(row)]);
}

CInputPresetInfoDlg* PresetPage::OpenNaming(bool isByNumber)
{
    auto* dialog = new CInputPresetInfoDlg(Panel(), isByNumber);
    // The dialog deletes itself, so nobody keeps the pointer beyond its closing. Callers connect
    // to it after this returns.
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    dialog->SetTitle(Text("AddPreset"));
    connect(this, &QObject::destroyed, dialog, &QDialog::reject); // it belongs to the window
    KestPlayWindow::OpenDialog(dialog);
    return dialog;
}

void PresetPage::AddByName(const Preset& preset)
{
    auto* dialog = OpenNaming(false);
    // All that the check and the saving need is copied now. If the panel has gone to another
    // camera by the time of the OK, the preset still goes to the one the dialog was opened for.
    const auto take = [=, place = FindPlace(preset), presets = m_presets, ability = *m_ability](const QString& name) {
        const QString problem = WhyNot(presets, ability, name, preset.number);
        // The dialog stays open, so the name can be corrected.
        if (!problem.isEmpty()) return ShowInfo(dialog, problem);
        // Closed first, since Save may put a question of its own.
        dialog->done(QDialog::Accepted);
        Save(place, name);
    };
    connect(dialog, &CInputPresetInfoDlg::ClickedOKSig, this, take);
}

void PresetPage::OpenFishEyePresetDialog()
{
    auto* dialog = OpenNaming(true);
    // The lowest number not in the list: with 1, 2 and 4 taken it is 3.
    int free = 1;
    while (FindPreset(m_presets, free)) ++free;
    dialog->SetNumber(free);
    connect(dialog, &CInputPresetInfoDlg::ClickedOKSig, this, [=, connection = Now()](const QString&, int number) {
        dialog->done(QDialog::Accepted);
        // The dialog's number is passed on as one counted from 0, hence the + 1 for the text
        // below. The view can only be taken while the panel still shows this camera as a fish-eye.
        if (connection == Now() && m_isFishEye) return emit SignalSetPreset(number);
        const QString preset = Text("Preset") + ' ' + QString::number(number + 1) + ": "; // nobody sees its view now
        ShowInfo(QApplication::activeWindow(), About(connection->camera) + preset + Text("SaveFailed"));
    });
}

// Needs no list: the stores go to a preset by its number, so its can is left unfilled. True means
// that the request was passed on, not that the camera has moved.
bool PresetPage::CallPreset(int number)
{
    if (!m_ability) return false;
    Preset preset;
    preset.number = number;
    preset.name = QString::fromStdString(Now()->camera.GetPTZState()->GetPresetName(number));
    CallPreset(preset);
    return true;
}

void PresetPage::CallPreset(const Preset& preset)
{
    const PtzConnection::Call call = Store().GoTo(preset);
    // An empty call comes from the fish-eye store: there is nothing to send, and the play window
    // is told which view to show.
    if (!call) {
        if (const Preset* listed = FindPreset(m_presets, preset.number))
            emit SignalCallPreset(int(listed - m_presets.data()));
        return;
    }
    emit RoundsMustEnd();
    Now()->Send(call, [number = preset.number, connection = Now()](bool isDone) {
        if (isDone) return connection->ForgetScan();
        // This error is taken to mean that the camera no longer has the preset, so the list is
        // read again. Others are shown as a failure to steer.
        if (!(Fundo::Error::GetLastError() == device::notSupported))
            return connection->ShowFailure("ControllingPTZFailed");
        const QString text = Text("Preset%1IsNotSet").arg(number); // any more
        ShowInfo(QApplication::activeWindow(), About(connection->camera) + text);
        emit CPTZWndSyncManager::Instance()->PresetsChanged(connection->camera.GetID());
    });
}

void PresetPage::OnClickBtnPresetEdit(const Preset& preset)
{
    // Names have to differ even when nobody edits them here, because the cloud store finds a
    // preset by its name.
    if (IsTaken(m_presets, preset.name, preset.number)) return ShowInfo(Panel(), Text("PresetNameAlreadyExists"));
    // The list counts from 1 and the signal from 0, so preset 5 is sent as 4.
    if (m_isFishEye) emit SignalSetPreset(preset.number - 1); // whoever shows the view brings it
    else Save(FindPlace(preset), preset.name);
}

void PresetPage::Save(const Place& place, const QString& name)
{
    Preset preset = place.preset;
    preset.name = place.store->Fit(name);
    // Asks about the preset as it was, under its old name. If the page is deleted during the
    // question the answer is false, and no member is touched after that.
    if (MayReplace(place.preset)) Put(place, preset, place.store->Save(preset), TellSaved(place));
}

PresetPage::Answer PresetPage::TellSaved(const Place& place)
{
    return [=, page = QPointer<PresetPage>(this)](bool isDone) {
        if (!isDone) return place.connection->ShowFailure("SettingThePresetFailed");
        // Rounds are ended only if the panel still has the camera that was saved to; the message
        // below is shown in any case.
        if (place.store->DoesSavingEndRounds() && page && place.connection == page->Now()) emit page->RoundsMustEnd();
        const QString text = Text("Index") + QString::number(place.preset.number) + ' ' + Text("AddSuccess");
        KestPlayWindow::Messages()->ShowInfoAtRightBottomANDAddEvent(text, QApplication::activeWindow());
    };
}

bool PresetPage::MayLose(const Preset& preset, const char* question, const char* button)
{
    const QPointer<PresetPage> page = this;
    const QString title = Text("Preset") + ' ' + QString::number(preset.number);
    // The page is tested after the question has returned, since it may have been deleted while the
    // question was open.
    return ptz::Ask(Panel(), title, Text(question).arg(PlainText(preset.name)), button) == ptz::Yes && page;
}

bool PresetPage::MayReplace(const Preset& preset)
{
    // A preset that is not set has nothing to lose, so it is replaced without a question.
    return !preset.IsSet() || MayLose(preset, "ReplacePreset%1", "ReplaceIt");
}

void PresetPage::OnClickBtnPresetRemove(const Preset& preset)
{
    // Taken before the question, so that a yes deletes at the camera shown then, whatever the
    // panel has by now.
    const Place place = FindPlace(preset);
    if (!MayLose(preset, "DeletePreset%1", "DeleteIt")) return;
    if (place.connection == Now()) emit RoundsMustEnd();
    // Not through Put: the preset stays listed until the reading that follows shows it cleared.
    Change(place.connection, place.store->Clear(preset), [=](bool isDone) {
        if (isDone) return ShowInfo(QApplication::activeWindow(), Text("DeletingPresetSucceeded"));
        const QString failure = About(place.connection->camera) + Text("DeletingPresetFailed") + PlainText(preset.name)
            + '\n' + Panelstore::CErrorInfoMgr::GetErrorInfo();
        KestPlayWindow::Messages()->ShowInfoAtRightBottomANDAddEvent(failure, QApplication::activeWindow());
    });
}

// A number that is not listed is ignored; no row is added.
void PresetPage::List(const Preset& preset)
{
    for (Preset& listed : m_presets)
        if (listed.number == preset.number) listed = preset;
}

void PresetPage::Put(const Place& place, Preset preset, PtzConnection::Call call, const Answer& answer)
{
    // Treated as set from now on, so the list offers to go to it and to clear it.
    preset.can |= Preset::GoTo | Preset::Clear | Preset::Visit;
    if (place.connection == Now()) {
        m_coming[preset.number] = preset;
        List(preset);
    }
    Change(place.connection, std::move(call), [=, page = QPointer<PresetPage>(this)](bool isDone) {
        answer(isDone);
        if (!page || place.connection != page->Now()) return;
        const auto coming = page->m_coming.find(preset.number);
        // If 7 is named A and then B before A is answered, the answer for A finds B here and
        // leaves it; the answer for B removes it.
        if (coming == page->m_coming.end() || coming->second.name != preset.name) return; // there is a newer one
        page->m_coming.erase(coming);
        // Takes the early listing back.
        if (!isDone) page->List(place.preset);
    });
}

void PresetPage::Change(const Connection& connection, PtzConnection::Call call, const Answer& answer)
{
    connection->Send(std::move(call), [=, page = QPointer<PresetPage>(this)](bool isDone) {
        // Comes first: in Put it restores the old preset and forgets the pending one, and only
        // then may Show draw the list and PresetsChanged have it read again.
        answer(isDone);
        if (!isDone && page && connection == page->Now()) page->Show(); // as it was
        // Sent after a failure, too, and even if this page is gone.
        emit CPTZWndSyncManager::Instance()->PresetsChanged(connection->camera.GetID());
    });
}

// In the order of the list, so the place told by SignalCallPreset is an index into this result.
std::vector<Livecast::FishEyePresetInfo> PresetPage::GetFishEyePresets() const
{
    std::vector<Livecast::FishEyePresetInfo> views;
    for (const Preset& preset : m_presets) views.push_back(preset.view);
    return views;
}

void PresetPage::AddFishEyePreset(const Livecast::FishEyePresetInfo& view)
{
    // Kept before the question in MayReplace, during which the panel may change cameras.
    const Connection connection = Now();
    // Views count from 0 and presets from 1: index 4 is preset 5.
    const int number = int(view.index) + 1;
    const Preset* before = FindPreset(m_presets, number);
    if (!connection || (before && !MayReplace(*before))) return;
    const auto add = [view](const PtzConnection& connection) { return connection.fisheye.AddPreset(view); };
    // Not through Put, as List only replaces numbers that are there. A new view enters the list
    // with the next reading.
    Change(connection, add, [=](bool isDone) {
        if (!isDone) connection->ShowFailure("SettingThePresetFailed");
    });
}
