/*
 * Runs the settings dialog: it shows the stored settings, reads the widgets back and saves what
 * the user chose. ShowStoredSettings keeps what the widgets say right after showing in
 * m_unchanged. ChosenSettings compares with it later and puts the differences on the settings as
 * they are by then, so that what was saved elsewhere meanwhile isn't undone. The chosen cameras
 * live in m_chosenCameras, not just in the tree, because rows may come and go while the dialog is
 * open.
 */
#include "Quorvex/Setup/QuorixSetupWid.h"
#include "Fundo/Fundo.h"
#include "KestGUIToolkit/FlowLayout.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/TreeModels.h"
#include "PlayWindow/AskDevice.h"
#include "PlayWindow/Hints.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include "PlayWindow/WindowShape.h"
#include "Quorvex/SavePicToLocal/PictureWriter.h"
#include "Quorvex/SavePicToLocal/SetupText.h"
#include "Quorvex/Setup/AlarmSettings.h"
#include "Quorvex/Setup/CameraConfigModel.h"
#include "Quorvex/Setup/FolderDialog.h"
#include "Quorvex/Setup/SettingsColumns.h"
#include "ui_QuorixSetupWid.h"
#include <QKeyEvent>
#include <QPointer>
#include <QScreen>
#include <QTemporaryFile>
#include <QTimer>
#include <algorithm>

using KestPlayWindow::ShowInfo;

namespace quorvex {

namespace {
using Ui = Ui_QuorixSetupWid;

// Ties a box to its setting through member pointers, so that layout, showing and reading all loop
// over the same tables.
struct ShowBox {
    QCheckBox* Ui::*box;
    bool AttributeConfigInfo::*field;
};
// Kinds of alarms below and beside the video, as they stand in their rows.
constexpr ShowBox s_below[] = {
    {&Ui::btnShowHuman, &AttributeConfigInfo::ShowHuman},
    {&Ui::btnShowCar, &AttributeConfigInfo::ShowCar},
    {&Ui::btnShowFaceSnap, &AttributeConfigInfo::ShowSnap},
};
// The names are easily mixed up: btnFaceSnap belongs to ShowFaceSnap here, while btnShowFaceSnap
// above belongs to ShowSnap.
constexpr ShowBox s_beside[] = {
    {&Ui::btnFaceContrastSucc, &AttributeConfigInfo::ShowComtractSuc},
    {&Ui::btnFaceContrastFail, &AttributeConfigInfo::ShowComtractFail},
    {&Ui::btnBlackList, &AttributeConfigInfo::ShowStranger},
    {&Ui::btnShowFace, &AttributeConfigInfo::ShowHumanToFace},
    {&Ui::btnHigh, &AttributeConfigInfo::ShowFrequency},
    {&Ui::btnFaceSnap, &AttributeConfigInfo::ShowFaceSnap},
    {&Ui::btnLow, &AttributeConfigInfo::ShowLowFrequency},
    {&Ui::btnFaceMonitor, &AttributeConfigInfo::ShowFaceMonitor},
};
const int s_belowLimit = 2; // there is room for so many rows
} // namespace

CQuorixSetupWid::CQuorixSetupWid(QWidget* parent, AlarmSettings& settings)
    : QDialog(parent, Qt::Dialog | Qt::FramelessWindowHint), m_ui(std::make_unique<Ui_QuorixSetupWid>()),
      m_settings(settings), m_cameras(new CCameraConfigModel(this))
{
    NameByScreen(this, "m_pTreeView_VQTRA_"); // first: the looks of everything in it depend on it
    m_ui->setupUi(this);
    SizeRoom(this);
    KestPlayWindow::RoundCorners(this);
    setAttribute(Qt::WA_ShowModal);
    InitBasicTab();
    InitAttributeTab();
    InitCameraTab();
    m_ui->m_pSetupBtnClose->setToolTip(tr("Close"));
    for (const QPushButton* button : {m_ui->m_pSetupBtnClose, m_ui->btnCancelBasic})
        connect(button, &QPushButton::clicked, this, &QDialog::reject);
    connect(m_ui->btnSaveBasic, &QPushButton::clicked, this, &CQuorixSetupWid::OnBtnSaveBasic);
    if (parent) connect(this, &QDialog::finished, parent, &QWidget::activateWindow); // a window manager may be missing
    m_ui->tabWidget->setFocus();

    // The text is kept so that OnSettingsChanged can tell it from a failure to save.
    m_loadingFailure = m_settings.Load();
    m_ui->labelFailure->setText(m_loadingFailure);
    ShowStoredSettings();
    // Connected last, because OnSettingsChanged compares with m_unchanged, which
    // ShowStoredSettings has just filled.
    connect(&m_settings, &AlarmSettings::Changed, this, &CQuorixSetupWid::OnSettingsChanged);
}

// Defined here, where the class behind m_ui is complete, as unique_ptr needs it for deleting.
CQuorixSetupWid::~CQuorixSetupWid() = default;

void CQuorixSetupWid::InitBasicTab()
{
    // The buttons' ids become 0, 1 and 2, the values of PreviewMode, so ReadBasic can take
    // checkedId as it is.
    int mode = 0;
    for (QRadioButton* view : {m_ui->radioSingleView, m_ui->radioMultiView, m_ui->radioFourView})
        m_ui->buttonGroup->setId(view, mode++);
    connect(m_ui->buttonGroup, QOverload<QAbstractButton*>::of(&QButtonGroup::buttonClicked), this,
        &CQuorixSetupWid::UpdateLayoutPreview);

    const auto fill = [this](QWidget* row, const auto& boxes) {
        auto* layout = new KestGUIToolkit::QFlowLayout(row, 0, 40 * SizeFactor(), 12 * SizeFactor());
        for (const ShowBox& show : boxes) {
            layout->addWidget(m_ui.get()->*show.box);
            // clicked, not toggled: ShowSettings sets these boxes from code, and that must not run
            // into the limit in OnShowObjChanged.
            connect(m_ui.get()->*show.box, &QCheckBox::clicked, this, &CQuorixSetupWid::OnShowObjChanged);
        }
    };
    fill(m_ui->widgetButtom, s_below);
    fill(m_ui->widgetRight, s_beside);

    // The text can't be typed: a new folder comes from OnPicPathClicked, which checks it first.
    m_ui->lineEditPath->setReadOnly(true);
    m_ui->lineEditPath->setCursor(Qt::PointingHandCursor);
    connect(
        m_ui->lineEditPath, &KestGUIToolkit::CLineEdit::SignalCursorPosition, this, &CQuorixSetupWid::OnPicPathClicked);
    connect(m_ui->checkBoxSavePic, &QCheckBox::toggled, m_ui->lineEditPath, &QWidget::setEnabled);

    m_ui->tabWidget->setTabToolTip(0, tr("BasicSettings"));
}

void CQuorixSetupWid::InitCameraTab()
{
    auto* shown = new KestGUIToolkit::CSecondarySortFilterModel(this);
    shown->setDynamicSortFilter(true);
    shown->SetSecondaryFilterRole(KestGUIToolkit::SecondaryFilterRole);
    shown->SetSecondaryFilterRegExp("0|1");
    shown->setSourceModel(m_cameras);
    m_ui->m_pCameraTreeView->setModel(shown);
    m_ui->m_pCameraTreeView->setHeaderHidden(true);
    connect(m_ui->checkBoxAllCameras, &QCheckBox::clicked, this, &CQuorixSetupWid::OnCamerasChosen);
    connect(m_cameras, &CCameraConfigModel::Chosen, this, &CQuorixSetupWid::OnCamerasChosen);
    auto* later = new QTimer(this); // the tree view doesn't know the rows yet, and many may come or go one by one
    later->setSingleShot(true);
    connect(later, &QTimer::timeout, this, &CQuorixSetupWid::ShowCameras);
    // Starting a running timer begins its wait again, so a hundred rows inserted in one go lead to
    // a single ShowCameras, once the event loop runs again.
    connect(m_cameras, &CCameraConfigModel::rowsInserted, later, QOverload<>::of(&QTimer::start));
    connect(m_cameras, &CCameraConfigModel::rowsRemoved, later, QOverload<>::of(&QTimer::start));

    m_ui->tabWidget->setTabToolTip(2, tr("AlarmReceivingConfiguration"));
}

void CQuorixSetupWid::ApplyScreenSize()
{
    NameByScreen(this, "m_pTreeView_VQTRA_");
    const std::pair<QLabel*, const char*> labels[] = {{m_ui->label, ""}, {m_ui->label_5, "_5"}, {m_ui->label_6, "_6"},
        {m_ui->label_9, "_9"}, {m_ui->label_7, "_7"}, {m_ui->label_8, "_8"}, {m_ui->label_2, "_2"},
        {m_ui->labelFace, "Face"}, {m_ui->labelCar, "Car"}, {m_ui->labelHuman, "Human"}};
    for (const auto& [label, name] : labels) NameByScreen(label, QString("m_pLabel%1_VQTRA_").arg(name));

    if (ScreenClass() == 0) setFixedSize(880, 744);
    if (ScreenClass() == 1 || ScreenClass() == 2) setFixedSize(906, 766);
    // The size must be final before rect() is used for centring. On a screen of 1920 x 1080 at the
    // origin, a dialog of 880 x 744 goes to 959 - 439 = 520 and 539 - 371 = 168.
    ensurePolished(); // on larger screens the style sheet gives the size
    if (parentWidget()) move(parentWidget()->screen()->geometry().center() - rect().center());
}

void CQuorixSetupWid::ShowSettings(const AttributeConfigInfo& config)
{
    // A stored mode out of range, such as 7, shows as 2; button() would give null for it.
    m_ui->buttonGroup->button(qBound(0, config.PreviewMode, 2))->setChecked(true);
    for (QAbstractButton* view : m_ui->buttonGroup->buttons()) // Tab leads to the chosen one, as it does later
        view->setFocusPolicy(view->isChecked() ? Qt::StrongFocus : Qt::ClickFocus);
    for (const ShowBox& show : s_below) (m_ui.get()->*show.box)->setChecked(config.*show.field);
    for (const ShowBox& show : s_beside) (m_ui.get()->*show.box)->setChecked(config.*show.field);
    UpdateLayoutPreview();
    m_ui->checkBoxSavePic->setChecked(config.SavePicEnable);
    // toggled comes only when the box changes, so the line needs its state set here for the case
    // that it doesn't.
    m_ui->lineEditPath->setEnabled(config.SavePicEnable);
    m_ui->lineEditPath->setText(config.SavePicPath);

    ShowAttributes(config);
    m_chosenCameras = config.Cameras;
    ShowCameras();
}

// Runs again whenever rows have come or gone, and checks them from m_chosenCameras.
// SetCheckedCameras emits no Chosen, so cameras whose rows are still to come stay in the list.
void CQuorixSetupWid::ShowCameras()
{
    m_ui->checkBoxAllCameras->setChecked(AlarmSettings::ShowsEveryCamera(m_chosenCameras));
    m_cameras->SetCheckedCameras(m_chosenCameras, QModelIndex());
    ShowCameraCount();
}

void CQuorixSetupWid::OnCamerasChosen()
{
    // This clears the list first, so the entry for all cameras has to be added afterwards.
    m_cameras->GetCheckedCameras(m_chosenCameras, QModelIndex());
    if (m_ui->checkBoxAllCameras->isChecked()) m_chosenCameras.push_back({everyCamera, ""});
    ShowCameraCount();
}

void CQuorixSetupWid::ShowCameraCount()
{
    const bool all = m_ui->checkBoxAllCameras->isChecked();
    m_ui->label->setHidden(all);
    m_ui->m_pCameraTreeView->setHidden(all);
    // The limit less the free places is the number checked: 100 - 97 gives 3. The text is set even
    // while hidden, so it is right when the label returns.
    const QString count =
        tr("%1Of%2").arg(CCameraConfigModel::limit - m_cameras->FreePlaces()).arg(m_cameras->CameraCount());
    m_ui->label->setText(
        QCoreApplication::translate("QuorixSetupWid", "SelectCameraToReceiveAlarm") + QString(" (%1)").arg(count));
}

void CQuorixSetupWid::ShowStoredSettings()
{
    m_unchanged = m_settings.GetConfig();
    ShowSettings(m_unchanged);
    // Read back from the widgets, as they may show something else than was stored: a mode of 7 is
    // read as 2 and must not pass for a change by the user. ReadSettings starts from m_unchanged,
    // hence the assignment above.
    m_unchanged = ReadSettings();
}

void CQuorixSetupWid::ReadBasic(AttributeConfigInfo& config) const
{
    config.PreviewMode = m_ui->buttonGroup->checkedId();
    for (const ShowBox& show : s_below) config.*show.field = (m_ui.get()->*show.box)->isChecked();
    for (const ShowBox& show : s_beside) config.*show.field = (m_ui.get()->*show.box)->isChecked();
    config.SavePicEnable = m_ui->checkBoxSavePic->isChecked();
    config.SavePicPath = m_ui->lineEditPath->text();
}

AttributeConfigInfo CQuorixSetupWid::ReadSettings() const
{
    AttributeConfigInfo config = m_unchanged; // with what has no button
    ReadBasic(config);
    ReadAttributes(config);
    config.Cameras = m_chosenCameras;
    return config;
}

// If ShowCar was switched off elsewhere while the user ticked ShowSnap here, the result has both
// changes.
AttributeConfigInfo CQuorixSetupWid::ChosenSettings() const
{
    AttributeConfigInfo config = m_settings.GetConfig();
    CopyChanges(m_unchanged, ReadSettings(), config);
    return config;
}

void CQuorixSetupWid::OnBtnSaveBasic()
{
    // Only an empty list is refused; with the box for all cameras checked it holds at least that
    // entry. The tab is changed first so that the hint appears beside a visible tree.
    if (m_chosenCameras.empty()) {
        m_ui->tabWidget->setCurrentWidget(m_ui->m_pTabRecAlarm);
        return KestPlayWindow::Refuse(m_ui->m_pCameraTreeView, tr("ChooseCamera"));
    }
    const QPointer<CQuorixSetupWid> self = this;
    const QString failure = m_settings.Save(ChosenSettings(), this);
    // The dialog may have been destroyed by the time Save returns, and then no member may be
    // touched.
    if (!self) return;
    m_ui->labelFailure->setText(failure);
    if (failure.isEmpty()) ShowInfo(this, tr("SettingsSaved"));
}

// Somebody has saved them, or they could be read at last. What the user has chosen meanwhile stays.
void CQuorixSetupWid::OnSettingsChanged()
{
    // Taken before ShowStoredSettings, which overwrites both the widgets and m_unchanged. The
    // second ShowSettings leaves m_unchanged alone, so the user's choices still count as changes
    // afterwards.
    const AttributeConfigInfo chosen = ChosenSettings();
    ShowStoredSettings();
    ShowSettings(chosen);
    if (m_ui->labelFailure->text() == m_loadingFailure) m_ui->labelFailure->clear(); // one to save is still true
}

int CQuorixSetupWid::CheckedBelow() const
{
    return int(std::count_if(std::begin(s_below), std::end(s_below),
        [this](const ShowBox& show) { return (m_ui.get()->*show.box)->isChecked(); }));
}

void CQuorixSetupWid::OnShowObjChanged(bool bOpen)
{
    // Works only as a slot of a check box's signal: on a direct call sender() would be null.
    auto* box = static_cast<QCheckBox*>(sender());
    // The box has already changed when clicked arrives and is counted, so a third tick gives 3 > 2
    // and is taken back. The preview needs no update then, as it still shows the state before the
    // click.
    if (bOpen && box->parent() == m_ui->widgetButtom && CheckedBelow() > s_belowLimit) {
        box->setChecked(false);
        return KestPlayWindow::Refuse(box, tr("YouCanOnlySelect%1OfThem").arg(s_belowLimit));
    }
    UpdateLayoutPreview();
}

void CQuorixSetupWid::UpdateLayoutPreview()
{
    AttributeConfigInfo shown;
    // Fills every field used below, so the defaults of shown never reach the preview.
    ReadBasic(shown);
    CLayoutPreviewQuorix* preview = m_ui->widgetLayoutPreview;
    preview->SetPreviewMode(shown.PreviewMode);
    preview->ShowHumanArea(shown.ShowHuman);
    preview->ShowCarArea(shown.ShowCar);
    preview->ShowSnapArea(shown.ShowSnap);
    // Eight bools in the order of s_beside; the compiler wouldn't notice two that changed places.
    preview->SetRightAreas(shown.ShowComtractSuc, shown.ShowComtractFail, shown.ShowStranger, shown.ShowHumanToFace,
        shown.ShowFrequency, shown.ShowFaceSnap, shown.ShowLowFrequency, shown.ShowFaceMonitor);
    m_ui->label_6->setText(tr("ButtomTargetDisplay") + QString("(%1/%2)").arg(CheckedBelow()).arg(s_belowLimit));
}

void CQuorixSetupWid::keyPressEvent(QKeyEvent* event) // the line with the folder has no use for keys
{
    const int key = event->key();
    const bool opens = key == Qt::Key_Space || key == Qt::Key_Return || key == Qt::Key_Enter;
    // QDialog would take Return or Enter for its default button, so it doesn't get these keys
    // while the line has the focus.
    if (opens && focusWidget() == m_ui->lineEditPath) OnPicPathClicked();
    else QDialog::keyPressEvent(event);
}

static QString FindObstacle(const QString& folder) // for the background: the drive may take its time
{
    uint64_t total = 0, free = 0;
    const std::string path = folder.toLocal8Bit().toStdString();
    // Shifting by 30 bits gives whole GiB, rounded down: 5.9 count as 5. If the space can't be
    // found out, the folder isn't refused for it, and the test below decides.
    if (Fundo::DiskDriveUtil::GetLocalDriveSpace(path, total, free) == 0 && free >> 30 < PictureWriter::neededGiB)
        return SetupText("StorageSpaceShouldBeGreaterThan%1G").arg(PictureWriter::neededGiB);
    // Creating a file shows whether the folder can be written to; it is removed again when the
    // temporary object goes, at the end of this statement.
    return QTemporaryFile(folder + "/zorl.XXXXXX").open() ? QString() : SetupText("NoAccessToThisFolder");
}

void CQuorixSetupWid::OnPicPathClicked()
{
    const QPointer<CQuorixSetupWid> self = this;
    const QString folder = AskForFolder(this, tr("ExportPicture"), m_ui->lineEditPath->text());
    if (folder.isEmpty()) return; // also if this dialog has gone
    // The lambda holds its own copy of the folder and uses no widget, since it runs in the
    // background while this dialog may go.
    const auto obstacle =
        KestPlayWindow::AskDevice<QString>(this, {}, [=](const auto&) { return std::optional(FindObstacle(folder)); });
    // Without an answer the old folder stays.
    if (!self || !obstacle.content) return;
    if (obstacle.content->isEmpty()) m_ui->lineEditPath->setText(folder);
    else ShowInfo(this, *obstacle.content);
}

} // namespace quorvex
